/*
 * Compares a road's sheets before and after they are drawn anew and counts what lies without a
 * picture where a sheet or section used to be. The constructor notes the frames and the places of
 * the sections; Tell, called after the redraw, finds them again, gathers the rooms that were given
 * up and prints a message if anything lies in them.
 */
#include "road/drawing/LeftOnSheets.h"

#include "host/drawing/PictureData.h"
#include "model/application/DesignResources.h"
#include "platform/database/entities/Entity.h"
#include "platform/editor/input/Prompts.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SheetStack.h"

namespace {

enum class LeftText { StayedBehind = 51122 };

constexpr double SamePlace = 0.001;

std::vector<AcGeBoundBlock2d> FindSheets() {
    std::vector<AcGeBoundBlock2d> sheets;
    for (const SheetFrame& sheet : FindSheetFrames()) sheets.push_back(sheet.box);
    return sheets;
}

// Of the sections that stand on these sheets.
void ForEachOn(const std::vector<AcGeBoundBlock2d>& sheets, c_RuRdRoadObject& road, auto visit) {
    for (const c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList())
        if (drawn.GetProfilDef() && std::ranges::any_of(sheets, [&](const AcGeBoundBlock2d& sheet) {
                return sheet.contains(drawn.GetPlace());
            }))
            visit(drawn);
}

// The room is a copy, so that it can be widened by the tolerance.
bool Contains(AcGeBoundBlock2d room, const AcGeBoundBlock2d& box) {
    room.grow(SamePlace);
    return room.contains(box.minPoint()) && room.contains(box.maxPoint());
}

}  // namespace

LeftOnSheets::LeftOnSheets(c_RuRdRoadObject& road) : m_road(road), m_sheets(FindSheets()) {
    ForEachOn(m_sheets, road, [&](const c_RuMnPrecniToRedraw& drawn) {
        m_sections.emplace(drawn.GetProfilDef(), drawn.GetPlace());
    });
}

void LeftOnSheets::Tell() const {
    const std::vector<AcGeBoundBlock2d> sheets = FindSheets();
    std::vector<AcGeBoundBlock2d> left;
    std::ranges::copy_if(m_sheets, std::back_inserter(left), [&](const AcGeBoundBlock2d& former) {
        return std::ranges::none_of(sheets, [&](const AcGeBoundBlock2d& sheet) {
            // Two boxes that contain each other are the same to within 0.001; a sheet merely
            // enlarged counts as given up.
            return Contains(sheet, former) && Contains(former, sheet);
        });
    });
    ForEachOn(sheets, m_road, [&](const c_RuMnPrecniToRedraw& drawn) {
        const auto former = m_sections.find(drawn.GetProfilDef());
        const AcGeBoundBlock2d box = BoxAround(drawn.GetEntities());
        // Within its cell it may well go a little aside.
        if (former == m_sections.end() || box.isEmpty() || box.contains(former->second)) return;
        // The former box wasn't kept, so today's is shifted back. A section that went from x = 10
        // to 50 and now spans 45 to 55 gives a room from 5 to 15.
        const AcGeVector2d way = former->second - drawn.GetPlace();
        left.push_back({box.minPoint() + way, box.maxPoint() + way});
    });
    if (left.empty()) return;
    const auto isLeft = [&](const AcDbObjectId& entity) {
        // Only what lies wholly inside one such room counts, not what reaches across its edge.
        const AcGeBoundBlock2d box = BoxAround({entity});
        return !box.isEmpty() &&
               std::ranges::any_of(left, [&](const auto& room) { return Contains(room, box); });
    };
    const auto count = std::ranges::count_if(FindEntitiesWithoutPicture(), isLeft);
    if (count > 0) acutPrintf("\n" + LoadRuviString(LeftText::StayedBehind), count);
}
