/*
 * Takes down the state of the design objects as text, so that it can be compared before and after
 * some step. Some parts are written out readably and others shortened to a hash of their record,
 * and FindChanges then compares the two maps as plain strings. CountSectionsWithWork and
 * TakePictureOfDesigns go through the same objects for a count and for what is drawn.
 */
#include "tests/walk/Inventory.h"

#include "alignment/Alignment.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "tests/RecordOf.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Enough to tell whether it has changed.
std::string StampOf(const auto& object) {
    // Compare stamps only within one run: the standard library promises equal hashes for equal
    // strings only during a single execution.
    return FormatText("%zx", std::hash<std::string>()(RecordOf(object)));
}

std::string TextOf(const c_RuMnPrProfilDefSeznam& sections) {
    std::string text;
    for (const c_RuMnPrProfilDef& section : sections.Items()) {
        double stac = 0;
        // Three decimals, so 12.5 is written as 12.500, and a shift too small to alter them goes
        // unnoticed. A section for which GetStac fails gets a dash.
        const bool isOnAxis = section.GetStac(stac);
        text += FormatText("%s at %s%s, ", section.GetName(), isOnAxis ? FormatText("%.3f", stac) : "-",
                           section.HoldsUserWork() ? " with work" : "");
    }
    return text;
}

std::string WideningsOf(const c_RuRdRoadObject& road) {
    std::string text;
    for (const auto& [curve, widening] : road.GetRazsiritve().GetEntries())
        text += FormatText("%d: %g inside, %g outside, ", curve.GetId().GetId(), widening->GetValues().inner,
                           widening->GetValues().outer);
    return text;
}

std::string CrossFallsOf(const c_RuRdRoadObject& road) {
    std::string text;
    for (const c_RuMnKrivina& curve : road.GetOs().Items()) {
        // Declared inside the loop so that no curve starts with the values of the one before.
        c_RuRdPrecniSklonKrivina fall;
        road.GetPrecniSklonKrivineRecord(&curve, fall);
        text += FormatText("%g, then %g, ", fall.slope, fall.slopeAfter);
    }
    return text;
}

// What an edit removes from the profile until the sections are calculated again.
bool ComesFromSections(const AcDbEntity& entity) {
    const std::string layer = entity.layer();
    return layer.starts_with("VP_TRUP3D_") || layer.find("RobAsfalta") != std::string::npos;
}

}  // namespace

Inventory TakeInventory() {
    Inventory parts;
    int number = 0;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        // The number keeps objects of the same name apart, as in "2 A, axis". It is the place in
        // the list, so when an object goes, those after it are found under other keys.
        ++number;
        const auto add = [&](std::string_view part, std::string content) {
            parts[FormatText("%d %s, %s", number, object->GetName(), part)] = std::move(content);
        };
        add("axis", StampOf(object->GetOs()));
        add("grade line", StampOf(object->GetNiveleta()));
        for (const auto& line : object->GetDodatneNivelete()) add("line " + line->GetName(), StampOf(*line));
        add("sections", TextOf(object->GetPrProfilDefSeznam()));
        const c_RuRdRoadObject* const road = ToRoadObject(object);
        if (!road) continue;
        // Lines for which an edge run is found are left out, so a change in them isn't reported.
        for (const auto& line : road->GetDodatneOsi())
            if (!road->FindEdgeRun(line->GetName())) add("line " + line->GetName(), StampOf(*line));
        add("widenings", WideningsOf(*road));
        add("cross-falls", CrossFallsOf(*road));
        add("typed cross-falls", StampOf(road->GetPrSkloniOdseki()));
        add("lanes",
            StampOf(road->GetDodatniPasovi(Side::Left)) + StampOf(road->GetDodatniPasovi(Side::Right)));
    }
    return parts;
}

std::string FindChanges(const Inventory& before, const Inventory& after) {
    std::string changes;
    // Only the parts of `before` are looked up, so one that is new in `after` isn't reported,
    // while one that is missing reads as "gone".
    for (const auto& [part, content] : before) {
        const auto found = after.find(part);
        const std::string now = found == after.end() ? "gone" : found->second;
        if (now != content) changes += FormatText("%s: %s\n    is now %s\n", part, content, now);
    }
    return changes;
}

int CountSectionsWithWork() {
    int count = 0;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
        count +=
            std::ranges::count_if(object->GetPrProfilDefSeznam().Items(), &c_RuMnPrProfilDef::HoldsUserWork);
    return count;
}

Picture TakePictureOfDesigns() {
    using enum DrawingGroup;
    std::vector<const AcDbEntity*> drawn;
    // An object's entities come group by group in the order of this list; a group that isn't named
    // here doesn't reach the picture.
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
        for (const DrawingGroup group :
             {Plan, Profile, ProfileApexBand, TrafficItem, SectionMarkers, PlanLeftBank, PlanRightBank,
              ProfileLeftBank, ProfileRightBank, SectionGroundInPlan, ProfileGroundInPlan, ProfileWater,
              StakeOut, ResultantSlopes, Body3d})
            for (const AcDbObjectId& id : GetDrawnEntities(*object, group))
                if (const Opened<AcDbEntity> entity{id}; entity && !ComesFromSections(*entity))
                    drawn.push_back(entity.get());
    return TakePicture(drawn, LabelTexts::Apart);
}
