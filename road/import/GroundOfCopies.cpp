#include "road/import/GroundOfCopies.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "design/workspace/Workspace.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

constexpr double Millimetre = 0.001;

bool IsOn(const c_RuMnAlignment& axis, const c_Point2d& place) {
    c_Point2d foot;
    double stac = 0;
    return axis.GetStacAtPoint(place, foot, stac) && foot.GetDistanceTo(place) <= Millimetre;
}

// Whether both have the same line at a station of the first, and so far before and behind it that one that
// only meets or crosses the other there is off it. Where the other has ended, it says nothing.
bool RunsOn(const c_RuMnAlignment& axis, double stac, const c_RuMnAlignment& other) {
    constexpr double Reach = 10;  // metres
    c_Point2d place, point;
    if (!axis.GetPointAtStac(stac, place) || !IsOn(other, place)) return false;
    bool isShared = false;
    for (const double there : {stac - Reach, stac + Reach}) {
        if (!axis.GetPointAtStac(std::clamp(there, 0.0, axis.GetEndStac()), point)) return false;
        if (point.GetDistanceTo(place) <= Millimetre) continue;  // the axis ends here
        if (IsOn(other, point))
            isShared = true;
        else if (other.GetStacBeside(point))
            return false;
    }
    return isShared;
}

// The older object of the same kind on whose line the axis runs there, to the millimetre; null when there is
// none. Two tracks, carriageways and roads that meet have lines of their own.
const c_RuMnDesignObject* FindOriginalAt(const c_RuMnDesignObject& object, double stac) {
    const auto isOriginal = [&](const c_RuMnDesignObject* other) {
        return other->GetId() < object.GetId() && other->GetObjectKind() == object.GetObjectKind() &&
               RunsOn(object.GetOs(), stac, other->GetOs());
    };
    const std::vector<c_RuMnDesignObject*> all = GetCurrentWorkspace()->GetAllObjects();
    const auto found = std::ranges::find_if(all, isOriginal);
    return found == all.end() ? nullptr : *found;
}

}  // namespace

std::vector<const c_RuMnDesignObject*> FindOriginals(const c_RuMnDesignObject& object,
                                                     const std::vector<std::optional<c_Point2d>>& places) {
    const auto findOriginal = [&](const std::optional<c_Point2d>& place) -> const c_RuMnDesignObject* {
        double angle = 0, stac = 0;
        c_Point2d foot;
        const bool isOnTerrain =
            place && object.GetOs().GetStacAtPoint(*place, foot, stac) &&
            object.GetOs().GetPointAtStac(stac, foot, &angle) &&
            GetHeightInSection(object.GetDefaultPovrsinaId(), foot, {std::cos(angle), std::sin(angle)});
        return isOnTerrain ? FindOriginalAt(object, stac) : nullptr;
    };
    std::vector<const c_RuMnDesignObject*> found;
    std::ranges::transform(places, std::back_inserter(found), findOriginal);
    return found;
}

bool HasSameProfile(const c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto areSame = [&](const c_RuTrTockaId& one, const c_RuTrTockaId& other) {
        const c_RuTrTocka *const a = terrain.FindTocka(one), *const b = terrain.FindTocka(other);
        return a && b && a->point.plan().distanceTo(b->point.plan()) <= Millimetre &&
               std::abs(a->point.z - b->point.z) <= Millimetre;
    };
    return std::ranges::any_of(object.GetPrProfilDefSeznam().Items(), [&](const c_RuMnPrProfilDef& section) {
        return section.HasProfile() && std::ranges::all_of(points, [&](const c_RuTrTockaId& id) {
                   return std::ranges::any_of(section.GetAddedPoints(),
                                              [&](const c_RuTrTockaId& its) { return areSame(id, its); });
               });
    });
}
