#include "road/import/GroundOfCopies.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "design/workspace/Workspace.h"

#include <algorithm>

namespace {

bool IsOn(const c_RuMnAlignment& axis, const c_Point2d& place) {
    constexpr double Millimetre = 0.001;
    c_Point2d foot;
    double stac = 0;
    return axis.GetStacAtPoint(place, foot, stac) && foot.GetDistanceTo(place) <= Millimetre;
}

// The axis at a place, and so far before and behind it that another one that only meets or crosses it there
// is off the line.
std::vector<c_Point2d> FindLineAt(const c_RuMnAlignment& axis, const c_Point2d& place) {
    constexpr double Reach = 10;  // metres
    std::vector<c_Point2d> line;
    c_Point2d point;
    double stac = 0;
    if (!axis.GetStacAtPoint(place, point, stac)) return line;
    for (const double there : {stac - Reach, stac, stac + Reach})
        if (axis.GetPointAtStac(std::clamp(there, 0.0, axis.GetEndStac()), point)) line.push_back(point);
    return line;
}

}  // namespace

const c_RuMnDesignObject* FindOriginalAt(const c_RuMnDesignObject& object, const c_Point2d& place) {
    const std::vector<c_Point2d> line = FindLineAt(object.GetOs(), place);
    const auto isOriginal = [&](const c_RuMnDesignObject* other) {
        return other->GetId() < object.GetId() && other->GetObjectKind() == object.GetObjectKind() &&
               std::ranges::all_of(line, [&](const c_Point2d& point) { return IsOn(other->GetOs(), point); });
    };
    const std::vector<c_RuMnDesignObject*> all = GetCurrentWorkspace()->GetAllObjects();
    const auto found = std::ranges::find_if(all, isOriginal);
    return line.empty() || found == all.end() ? nullptr : *found;
}

std::vector<const c_RuMnDesignObject*> FindOriginals(const c_RuMnDesignObject& object,
                                                     const std::vector<std::optional<c_Point2d>>& places) {
    const auto findOriginal = [&](const std::optional<c_Point2d>& place) -> const c_RuMnDesignObject* {
        double angle = 0, stac = 0;
        c_Point2d foot;
        const bool isOnTerrain =
            place && object.GetOs().GetStacAtPoint(*place, foot, stac) &&
            object.GetOs().GetPointAtStac(stac, foot, &angle) &&
            GetHeightInSection(object.GetDefaultPovrsinaId(), foot, {std::cos(angle), std::sin(angle)});
        return isOnTerrain ? FindOriginalAt(object, *place) : nullptr;
    };
    std::vector<const c_RuMnDesignObject*> found;
    std::ranges::transform(places, std::back_inserter(found), findOriginal);
    return found;
}
