/*
 * Draws cross-sections at points the user picks and records each with its placement in the road's
 * list of sections to redraw. The section is found by station, which comes from a pick on the
 * axis, a pick in the profile or a typed number. Both selecting loops go on until an answer yields
 * no station, and erasing the drawn sections empties the list as well.
 */
#include "road/ui/editors/SectionPlacing.h"
#include "road/drawing/DrawnSections.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "road/RoadObject.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

namespace {

using Text = EditorText;

// A section that moved a little with the axis is still asked for by its former station.
c_RuMnPrProfilDef* SectionAtOrAfter(const c_RuRdRoadObject& road, double stac) {
    constexpr double Tolerance = 0.001;  // a station is typed as lists show it
    constexpr double Moved = 0.5;
    const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    int next = -1;
    const int index = sections.FindByStac(stac, next, Tolerance);
    if (index >= 0) return sections.GetAt(index);
    c_RuMnPrProfilDef* const after = sections.GetAt(next);
    // With no section after the station, the last one is the candidate. Either index can lie
    // outside the list, so GetAt has to give null there.
    c_RuMnPrProfilDef* const before = sections.GetAt((after ? next : sections.GetCount()) - 1);
    const auto distance = [&](const c_RuMnPrProfilDef* section) {
        return section ? std::abs(section->GetPosition().GetStac() - stac) : INFINITY;
    };
    // With sections at 100 and 120, station 100.3 gives the one at 100, as 0.3 is below 0.5, but
    // 100.6 gives the one at 120. Station 120.6 is past the last by too much and gives null.
    return distance(before) < std::min(Moved, distance(after)) ? before : after;
}

bool Draw(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, const c_Point2d& at, const Wording& label) {
    acutPrintf("\n%s '%.3lf'", label.c_str(), road.AddStacOffset(section.GetPosition().GetStac()));
    const c_Transform2d placement{at.x, at.y, 1, 1};
    road.GetDrawnSections().ListEarlier();
    if (!road.DrawPrecniAt(section, placement, true)) return false;
    // Reached only if the drawing succeeded. The list keeps the address of the section, which must
    // therefore outlive its entry.
    road.GetPrecniToRedrawList().emplace_back(&section, placement);
    return true;
}

std::optional<double> AskStation(const c_RuRdRoadObject& road, const Wording& prompt) {
    // Not a recursion: with the question as first argument, this calls the other overload.
    const auto typed = AskStation(Question{prompt}, road);
    return typed ? std::optional(typed.value) : std::nullopt;
}

void PlaceSectionAt(c_RuRdRoadObject& road, double stac) {
    if (c_RuMnPrProfilDef* section = SectionAtOrAfter(road, stac)) PlacePrecniAtPoint(road, *section);
}

}  // namespace

bool PlacePrecniAtPoint(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section) {
    const c_Ruvi_ResourceOverride resources;
    const auto at = AskPoint({Text::PlaceSection});
    return at && Draw(road, section, at.value, Text::SectionStation);
}

void EraseDrawnSections(c_RuRdRoadObject& road) {
    EraseDrawingGroup(road, DrawingGroup::Sections);
    for (const long sheets : FindDrawingGroupItems(road, DrawingGroup::SheetFrames))
        EraseDrawingGroup(road, DrawingGroup::SheetFrames, sheets);
    // Otherwise the list would still name sections that are no longer drawn.
    road.GetPrecniToRedrawList().clear();
}

void SelectPrecniOs(c_RuRdRoadObject& road) {
    for (;;) {
        const auto picked = AskPoint({Text::PickSection, Text::PickSectionKeywords});
        if (picked) {
            c_Point2d foot;
            if (double stac = 0; road.GetOs().GetStacAtPoint(picked.value, foot, stac))
                PlaceSectionAt(road, stac);
            else
                Tell(Text::OffAxis);
        } else if (picked.Is("Brisi")) {
            EraseDrawnSections(road);
        } else {
            // Cancelling either question leaves no station and ends the loop.
            const auto stac = picked.Is("Stacionaza") ? AskStation(road, Text::TypeStation) : std::nullopt;
            if (!stac) return;
            PlaceSectionAt(road, *stac);
        }
    }
}

void SelectPrecniVp(c_RuRdRoadObject& road) {
    // Fetched once, so it holds for the whole loop.
    c_Transform2d profile{};
    road.GetVpTransform(profile);
    for (;;) {
        auto picked = AskPoint({Text::PickInProfile, Text::PickSectionKeywords});
        if (picked.Is("Brisi")) {
            EraseDrawnSections(road);
            continue;
        }
        profile.InvertPoint(picked.value);
        const auto stac = picked                    ? std::optional(picked.value.x)
                          : picked.Is("Stacionaza") ? AskStation(road, Text::TypeStationInProfile)
                                                    : std::nullopt;
        if (!stac) return;
        // Cancelling here only drops this section, and the loop asks for the next.
        const auto at = AskPoint({Text::PlaceFromProfile});
        if (c_RuMnPrProfilDef* section = at ? SectionAtOrAfter(road, *stac) : nullptr)
            Draw(road, *section, at.value, Text::StationFromProfile);
    }
}

bool DrawPrecniForObject(c_RuMnPrProfilDef& section) {
    const c_Ruvi_ResourceOverride resources;
    c_RuRdRoadObject* const road = ToRoadObject(section.GetDesignObject());
    // False without a road, on cancel, or if the drawing fails.
    return road && PlacePrecniAtPoint(*road, section);
}
