/*
 * Finds the sections that have neither a profile nor added points of their own and stand near a
 * profile that lies off. FindBesideProfiles walks along the list once, lets such sections wait in
 * `between` and decides on them when the next profile comes. The two functions for a road both use
 * LiesOffTerrain as the test: the ids from ListSectionsOffProfiles, taken before an edit, are what
 * FindSectionsOffProfiles leaves out afterwards.
 */
#include "road/sections/BetweenProfiles.h"

#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// In a good part of its points by more than two surveys of the same ground differ. Of the section only what
// an edit of the axis leaves alone may be asked, for it may not have followed that yet.
bool LiesOffTerrain(const c_RuMnPrProfilDef& section) {
    constexpr double SameGround = 0.1;  // metres
    constexpr int Part = 4;
    const c_RuTrPovrsinaId surface = section.GetDesignObject()->GetDefaultPovrsinaId();
    const auto isOff = [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        double height = 0;
        return tocka && !IsGroundMark(*tocka) &&
               GetZeminApp()->GetZ(surface, tocka->point.x, tocka->point.y, height) &&
               std::abs(tocka->point.z - height) > SameGround;
    };
    // A quarter is enough: of 8 points 2 will do, as 2 * 4 >= 8. Points that aren't found, ground
    // marks and points where the terrain gives no height don't count as off, but they do count in
    // the total.
    return std::ranges::count_if(section.GetAddedPoints(), isOff) * Part >=
           std::ssize(section.GetAddedPoints());
}

}  // namespace

std::vector<const c_RuMnPrProfilDef*> FindBesideProfiles(
    const c_RuMnDesignObject& object, const std::function<bool(const c_RuMnPrProfilDef&)>& isOff) {
    constexpr double FarthestProfiles = 100;  // metres from one to the next
    constexpr double RightBeside = 1;
    std::vector<const c_RuMnPrProfilDef*> found, between;
    const c_RuMnPrProfilDef* before = nullptr;
    const auto isWithin = [](const c_RuMnPrProfilDef* one, const c_RuMnPrProfilDef* other, double distance) {
        return one && other &&
               std::abs(one->GetPosition().GetStac() - other->GetPosition().GetStac()) <= distance;
    };
    // Settles the waiting sections once the profile behind them is known. With a profile that is
    // off at 0 and the next one at 80, all between them are taken. With the next one at 250, which
    // isn't off, a section is taken up to 1 m from the first and no farther.
    const auto decide = [&](const c_RuMnPrProfilDef* after) {
        if (between.empty()) return;
        const bool isOffBefore = before && isOff(*before), isOffAfter = after && isOff(*after),
                   areNear = isWithin(before, after, FarthestProfiles);
        std::ranges::copy_if(between, std::back_inserter(found), [&](const c_RuMnPrProfilDef* one) {
            return (isOffBefore && (areNear || isWithin(before, one, RightBeside))) ||
                   (isOffAfter && (areNear || isWithin(one, after, RightBeside)));
        });
        between.clear();
    };
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) {
        if (section.IsAutomatic() || !section.GetPosition().IsValid()) continue;
        if (section.HasProfile()) {
            decide(&section);
            before = &section;
        } else if (section.GetAddedPoints().empty()) {
            // A section with added points but no profile neither waits nor ends the stretch.
            between.push_back(&section);
        }
    }
    // Behind the last profile there is no second one to be near, so just the sections right beside
    // it can still be found.
    decide(nullptr);
    return found;
}

void AddToList(std::string& list, const c_RuMnPrProfilDef& section) {
    AddToList(
        list,
        FormatText("%s (%s)", section.GetName(),
                   section.GetDesignObject()->GetUnits().FormatStacValue(section.GetPosition().GetStac())));
}

std::optional<SectionProblemRange> FindSectionsOffProfiles(const c_RuRdRoadObject& road,
                                                           const std::set<c_RuMnBaseObjectId>& known) {
    std::optional<SectionProblemRange> range;
    for (const c_RuMnPrProfilDef* const section : FindBesideProfiles(road, LiesOffTerrain)) {
        if (known.contains(section->GetId())) continue;
        const double stac = section->GetPosition().GetStac();
        // Starts at the first section that counts. The end then moves along with each further one,
        // which relies on their order.
        if (!range) range = {SectionProblem::OffProfiles, stac, stac};
        range->to = stac;
        AddToList(range->element, *section);
    }
    return range;
}

std::set<c_RuMnBaseObjectId> ListSectionsOffProfiles(const c_RuRdRoadObject& road) {
    std::set<c_RuMnBaseObjectId> ids;
    for (const c_RuMnPrProfilDef* const section : FindBesideProfiles(road, LiesOffTerrain))
        ids.insert(section->GetId());
    return ids;
}
