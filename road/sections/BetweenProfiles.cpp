#include "road/sections/BetweenProfiles.h"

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
    return std::ranges::count_if(section.GetAddedPoints(), isOff) * Part >=
           std::ssize(section.GetAddedPoints());
}

std::vector<const c_RuMnPrProfilDef*> FindOffProfiles(const c_RuRdRoadObject& road) {
    constexpr double FarthestProfiles = 100;  // metres from one to the next
    std::vector<const c_RuMnPrProfilDef*> found, between;
    const c_RuMnPrProfilDef* before = nullptr;
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        if (section.IsAutomatic() || !section.GetPosition().IsValid()) continue;
        if (!section.HasProfile()) {
            if (before && section.GetAddedPoints().empty()) between.push_back(&section);
            continue;
        }
        const bool isNear =
            before && section.GetPosition().GetStac() - before->GetPosition().GetStac() <= FarthestProfiles;
        if (isNear && !between.empty() && (LiesOffTerrain(*before) || LiesOffTerrain(section)))
            found.insert(found.end(), between.begin(), between.end());
        between.clear();
        before = &section;
    }
    return found;
}

}  // namespace

std::optional<SectionProblemRange> FindSectionsOffProfiles(const c_RuRdRoadObject& road,
                                                           const std::set<c_RuMnBaseObjectId>& known) {
    std::optional<SectionProblemRange> range;
    for (const c_RuMnPrProfilDef* const section : FindOffProfiles(road)) {
        if (known.contains(section->GetId())) continue;
        const double stac = section->GetPosition().GetStac();
        if (!range) range = {SectionProblem::OffProfiles, stac, stac};
        range->to = stac;
        AddToList(range->element, section->GetName());
    }
    return range;
}

std::set<c_RuMnBaseObjectId> ListSectionsOffProfiles(const c_RuRdRoadObject& road) {
    std::set<c_RuMnBaseObjectId> ids;
    for (const c_RuMnPrProfilDef* const section : FindOffProfiles(road)) ids.insert(section->GetId());
    return ids;
}
