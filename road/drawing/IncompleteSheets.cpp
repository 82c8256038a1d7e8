/*
 * Finds the sheets of cross sections that no longer match the road and has a note written over
 * them. NoteNewestSection keeps the highest section id with the current picture; later
 * MarkIncompleteSheets goes through the groups of sheet frames, clears old notes, brings the list
 * of waiting sections up to date and then tests each sheet. Both the newest id and the waiting
 * ones are extended data of the group, so the helpers work on whichever picture is current and
 * need the right one to be set before they are called.
 */
#include "road/drawing/IncompleteSheets.h"

#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Texts.h"
#include "platform/geometry/BoxTree.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SheetStack.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// The first is missing in drawings of former versions.
constexpr std::string_view NewestSection = "RuviNewestSection", WaitingSections = "RuviWaitingSections";
enum GroupCode { ApplicationName = 1001, Int32 = 1071 };

double WidthOf(const AcGeBoundBlock2d& box) {
    return box.maxPoint().x - box.minPoint().x;
}

// Between the upright lines of its inner frame.
double WidthForSections(const SheetFrame& sheet) {
    std::vector<double> uprights;
    for (const AcDbObjectId& id : sheet.lines)
        if (const Opened<AcDbLine> line{id}; line && line->startPoint().x == line->endPoint().x)
            uprights.push_back(line->startPoint().x);
    std::ranges::sort(uprights);
    // Uprights at 0, 20, 400 and 420 are two of the outer and two of the inner frame, which leaves
    // 400 - 20 = 380. With any other number of them the whole box counts.
    return uprights.size() == 4 ? uprights[2] - uprights[1] : WidthOf(sheet.box);
}

using SectionIds = std::set<std::uint32_t>;

// What is kept under that name with the sheets of the current picture.
SectionIds GetSections(std::string_view application) {
    SectionIds ids;
    for (const auto& value : GetGraphicalInterface().GetObjectGroupXData(application))
        if (value.code == Int32) ids.insert(std::uint32_t(value.integer()));
    return ids;
}

void SetSections(std::string_view application, const SectionIds& ids) {
    // Extended data is only accepted under an application name that the drawing knows, so this
    // comes first.
    GetCurrentDatabase()->registerApplication(application);
    ResultBuffer kept;
    kept.add(ApplicationName, application);
    // The group code holds signed numbers. An id of 3000000000 is kept as -1294967296, and the
    // cast in GetSections turns it back.
    for (const std::uint32_t id : ids) kept.add(Int32, std::int32_t(id));
    GetGraphicalInterface().SetObjectGroupXData(kept);
}

// A section that waits for the axis to come back has no picture by which the drawing would know it another
// day. It comes as a new one then, or it would pass for one that was left out.
void NoteWaitingSections(c_RuRdRoadObject& road) {
    const AcGeBoundBlock2d sheets = BoxAround(GetGraphicalInterface().GetObjectGroupIds());
    const SectionIds known = GetSections(WaitingSections);
    SectionIds waiting = known;
    for (const c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList()) {
        const c_RuMnPrProfilDef* const section = drawn.GetProfilDef();
        if (!section || !sheets.contains(drawn.GetPlace())) continue;
        // Ids noted earlier stay in the list until their section has a picture on these sheets
        // again.
        if (drawn.GetEntities().empty())
            waiting.insert(section->GetId().GetId());
        else
            waiting.erase(section->GetId().GetId());
    }
    // Written only on a change, so that a mere look doesn't alter the drawing.
    if (waiting != known) SetSections(WaitingSections, waiting);
}

using SectionsOnSheet = std::vector<c_RuMnPrecniToRedraw*>;

// Whether sections lie on each other, or over the edge of a sheet that is wide enough for them. When they are
// drawn anew they get their room.
bool IsOutgrown(const c_RuRdRoadObject& road, const SheetFrame& frame, const SectionsOnSheet& drawnThere) {
    const AcGeBoundBlock2d& sheet = frame.box;
    const double widest = WidthForSections(frame) - 2 * AirAroundSection * GetPaperFactor(&road);
    std::vector<AcGeBoundBlock2d> sections;
    for (c_RuMnPrecniToRedraw* const drawn : drawnThere) {
        // The box stays with the section, so it is measured only once even if several sheets ask
        // for it.
        if (!drawn->box) drawn->box = BoxAround(drawn->GetEntities());
        const AcGeBoundBlock2d& section = *drawn->box;
        if (section.isEmpty()) continue;
        const bool isWithin = sheet.contains(section.minPoint()) && sheet.contains(section.maxPoint());
        // A section wider than the room would stick out again after a redraw, so only those that
        // could fit count against the sheet.
        if (!isWithin && WidthOf(section) <= widest) return true;
        if (std::ranges::any_of(sections, [&](const auto& other) { return !section.isDisjoint(other); }))
            return true;
        sections.push_back(section);
    }
    return false;
}

// Of those in the current picture.
std::vector<AcGeBoundBlock2d> FindIncompleteSheets(c_RuRdRoadObject& road) {
    const SectionIds newest = GetSections(NewestSection), waiting = GetSections(WaitingSections);
    const auto cameLater = [&](std::uint32_t id) {
        // With 12 as the newest, section 13 came later, while 9 without a picture passes for one
        // left out unless it is waiting. This rests on new sections getting higher ids than the
        // old ones.
        return (!newest.empty() && id > *newest.begin()) || waiting.contains(id);
    };
    const std::vector<SheetFrame> sheets = FindSheetFrames();
    const BoxTree boxes(sheets.size(), [&](std::size_t i) { return sheets[i].box; });
    std::vector<SectionsOnSheet> sections(sheets.size());
    // The sheets are pointed to by address, which holds because their vector doesn't change any
    // more.
    std::map<const c_RuMnPrProfilDef*, const SheetFrame*> sheetOf;
    for (c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList())
        boxes.anyNear({drawn.GetPlace(), drawn.GetPlace()}, [&](std::size_t i) {
            sections[i].push_back(&drawn);
            sheetOf[drawn.GetProfilDef()] = &sheets[i];
            // False lets the search go on to further sheets; sheetOf then names the last one
            // found.
            return false;
        });

    // A new section belongs to the sheet of the one before it, or else of the one after it.
    std::set<const SheetFrame*> incomplete;
    const SheetFrame* last = nullptr;
    bool isNewBefore = false;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        const auto place = sheetOf.find(&section);
        const bool isDrawn = place != sheetOf.end();
        const bool isNew = !isDrawn && cameLater(section.GetId().GetId());
        // A section that was left out clears the sheet, so a new one right behind it is counted
        // with the next drawn section instead. For sheet 1, new, sheet 2 the mark goes to sheet 1;
        // for left out, new, sheet 2 it goes to sheet 2.
        if (!isNew) last = isDrawn ? place->second : nullptr;
        if (last && (isNew || isNewBefore)) incomplete.insert(last);
        isNewBefore = isNew && !last;
    }
    std::vector<AcGeBoundBlock2d> found;
    // With no section on any sheet there is no neighbour to go by. If the road's list then ends
    // with a new section, all sheets of the picture are reported.
    for (std::size_t i = 0; i < sheets.size(); ++i)
        if (incomplete.contains(&sheets[i]) || (sheetOf.empty() && isNewBefore) ||
            IsOutgrown(road, sheets[i], sections[i]))
            found.push_back(sheets[i].box);
    return found;
}

}  // namespace

void NoteNewestSection(const c_RuRdRoadObject& road) {
    // A road without sections keeps 0, so that any id from 1 on counts as later.
    std::uint32_t newest = 0;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        newest = std::max(newest, section.GetId().GetId());
    SetSections(NewestSection, {newest});
    if (!GetSections(WaitingSections).empty()) SetSections(WaitingSections, {});
}

void MarkIncompleteSheets(c_RuRdRoadObject& road) {
    for (const long item : FindDrawingGroupItems(road, DrawingGroup::SheetFrames)) {
        const DrawingGroupScope frames(road, DrawingGroup::SheetFrames, item);
        // Every text in this group is taken for an old note, so no other text may be kept with the
        // frames.
        for (const AcDbObjectId& id : GetGraphicalInterface().GetObjectGroupIds())
            if (Opened<AcDbText>(id)) GetGraphicalInterface().EraseEntity(id);
        // The old notes must be gone by now, as they would enlarge the box around the group, and
        // FindIncompleteSheets reads the list that is written here.
        NoteWaitingSections(road);
        for (const AcGeBoundBlock2d& sheet : FindIncompleteSheets(road)) {
            constexpr double Height = 1;
            const AcGePoint2d middle((sheet.minPoint().x + sheet.maxPoint().x) / 2,
                                     sheet.maxPoint().y + Height * GetPaperFactor(&road));
            WriteOutOfDate(road, middle, Height);
        }
    }
}
