#include "road/import/GroundOfCopies.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "design/workspace/Workspace.h"

#include <algorithm>

namespace {

std::optional<c_RuMnAlgnStacPoint> FindOnAxis(const c_RuMnDesignObject& object, const c_Point2d& place) {
    c_RuMnAlgnStacPoint found;
    c_Point2d foot;
    double stac = 0;
    const bool isFound =
        object.GetOs().GetStacAtPoint(place, foot, stac) && object.GetOs().GetPositionAtStac(found, stac);
    return isFound ? std::optional(found) : std::nullopt;
}

// Also when one of them has been edited since, or runs the other way.
bool IsSameLine(const c_RuMnAlgnStacPoint& one, const c_RuMnAlgnStacPoint& other) {
    constexpr double Farthest = 5, MostAside = 0.2;  // metres and radians
    return one.point.GetDistanceTo(other.point) <= Farthest &&
           std::abs(std::sin(one.angle - other.angle)) <= MostAside;
}

}  // namespace

std::vector<bool> FindGroundOfCopies(const c_RuMnDesignObject& object,
                                     const std::vector<std::optional<c_Point2d>>& places) {
    std::vector<c_RuMnDesignObject*> others = GetCurrentWorkspace()->GetAllObjects();
    std::erase_if(others, [&](const c_RuMnDesignObject* other) {
        return other == &object || other->GetObjectKind() != object.GetObjectKind();
    });
    const auto isOfCopy = [&](const std::optional<c_Point2d>& place) {
        const auto here = place ? FindOnAxis(object, *place) : std::nullopt;
        const auto runsHere = [&](const c_RuMnDesignObject* other) {
            const auto there = FindOnAxis(*other, here->point);
            return there && IsSameLine(*here, *there);
        };
        return here && std::ranges::any_of(others, runsHere) &&
               GetHeightInSection(object.GetDefaultPovrsinaId(), here->point,
                                  {std::cos(here->angle), std::sin(here->angle)});
    };
    std::vector<bool> found;
    std::ranges::transform(places, std::back_inserter(found), isOfCopy);
    return found;
}
