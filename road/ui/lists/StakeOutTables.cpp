/*
 * Adds a stake-out table to the road at a picked point, or removes one when the user answers with
 * the keyword, and then draws the stake-out labels again.
 */
#include "host/drawing/DrawingTable.h"
#include "host/prompts/EditorInterface.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadObject.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/shared/Questions.h"

namespace {

enum class StakeOutText {
    Place = 117,
    PlaceKeywords = 50514,
    PickTable = 50515,
};

// Null when the user gives up.
AcDbObjectId PickTable() {
    for (;;) {
        int status = RTCAN;
        const AcDbObjectId table = GetEditorInterface().PickEntityOfClass(
            LoadRuviString(StakeOutText::PickTable), AcDbTable::desc(), {}, &status);
        // A pick that finds no table asks again. Only cancelling ends the loop with a null id.
        if (!table.isNull() || status == RTCAN) return table;
    }
}

}  // namespace

void AddVisSitTabela(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    const auto place = AskPoint({StakeOutText::Place, StakeOutText::PlaceKeywords});
    if (place) {
        c_Table& table = *road.GetVisSitTables().emplace_back(std::make_unique<c_Table>());
        table.x = place.value.x;
        table.y = place.value.y;
    } else {
        // An answer that is neither a point nor the keyword gives a null id as well, so the
        // function ends without drawing.
        const AcDbObjectId table = place.Is("Brisanje") ? PickTable() : AcDbObjectId();
        if (table.isNull()) return;
        road.RemoveVisSitTabela(table);
    }
    road.DrawPrecniOpisi(road.GetNastavitve().GetPlanLayer(Setting::StakeOutLayer));
}
