#include "road/drawing/IncompleteSheets.h"

#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Texts.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SheetStack.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

#include <map>
#include <set>

namespace {

constexpr std::string_view NewestSection = "RuviNewestSection";
enum GroupCode { ApplicationName = 1001, Int32 = 1071 };

// Of those in the current picture.
std::vector<AcGeBoundBlock2d> FindIncompleteSheets(c_RuRdRoadObject& road) {
    const ResultBuffer kept = GetGraphicalInterface().GetObjectGroupXData(NewestSection);
    if (kept.size() != 2) return {};
    const auto newest = std::uint32_t(kept[1].integer());

    const std::vector<SheetFrame> sheets = FindSheetFrames();
    std::map<const c_RuMnPrProfilDef*, const SheetFrame*> sheetOf;
    for (const c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList())
        for (const SheetFrame& sheet : sheets)
            if (sheet.box.contains(drawn.GetPlace())) sheetOf[drawn.GetProfilDef()] = &sheet;

    // A new section belongs to the sheet of the one before it, or else of the one after it.
    std::set<const SheetFrame*> incomplete;
    const SheetFrame* last = nullptr;
    bool isNewBefore = false;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const auto place = sheetOf.find(&section);
        const bool isDrawn = place != sheetOf.end();
        const bool isNew = !isDrawn && section.GetId().GetId() > newest;
        if (!isNew) last = isDrawn ? place->second : nullptr;
        if (last && (isNew || isNewBefore)) incomplete.insert(last);
        isNewBefore = isNew && !last;
    }
    std::vector<AcGeBoundBlock2d> found;
    for (const SheetFrame& sheet : sheets)
        if (incomplete.contains(&sheet) || (sheetOf.empty() && isNewBefore)) found.push_back(sheet.box);
    return found;
}

}  // namespace

void NoteNewestSection(const c_RuRdRoadObject& road) {
    std::uint32_t newest = 0;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        newest = std::max(newest, section.GetId().GetId());
    GetCurrentDatabase()->registerApplication(NewestSection);
    GetGraphicalInterface().SetObjectGroupXData(
        ResultBuffer().add(ApplicationName, NewestSection).add(Int32, std::int32_t(newest)));
}

void MarkIncompleteSheets(c_RuRdRoadObject& road) {
    for (const long item : FindDrawingGroupItems(road, DrawingGroup::SheetFrames)) {
        const DrawingGroupScope frames(road, DrawingGroup::SheetFrames, item);
        for (const AcDbObjectId& id : GetGraphicalInterface().GetObjectGroupIds())
            if (Opened<AcDbText>(id)) GetGraphicalInterface().EraseEntity(id);
        for (const AcGeBoundBlock2d& sheet : FindIncompleteSheets(road)) {
            constexpr double Height = 1;
            const AcGePoint2d middle((sheet.minPoint().x + sheet.maxPoint().x) / 2,
                                     sheet.maxPoint().y + Height * GetPaperFactor(&road));
            WriteOutOfDate(road, middle, Height);
        }
    }
}
