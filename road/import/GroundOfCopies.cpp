#include "road/import/GroundOfCopies.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "design/workspace/Workspace.h"

#include <algorithm>

namespace {

struct PlaceOnAxis {
    c_Point2d point;
    double direction = 0;
};

std::optional<PlaceOnAxis> FindOnAxis(const c_RuMnDesignObject& object, const c_Point2d& place) {
    PlaceOnAxis found;
    c_Point2d foot;
    double stac = 0;
    if (!object.GetOs().GetStacAtPoint(place, foot, stac) ||
        !object.GetOs().GetPointAtStac(stac, found.point, &found.direction))
        return std::nullopt;
    return found;
}

// Also when one of them has been edited since, or runs the other way.
bool IsSameLine(const PlaceOnAxis& one, const PlaceOnAxis& other) {
    constexpr double Farthest = 5, MostAside = 0.2;  // metres and radians
    return one.point.GetDistanceTo(other.point) <= Farthest &&
           std::abs(std::sin(one.direction - other.direction)) <= MostAside;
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
                                  {std::cos(here->direction), std::sin(here->direction)});
    };
    std::vector<bool> found;
    std::ranges::transform(places, std::back_inserter(found), isOfCopy);
    return found;
}
