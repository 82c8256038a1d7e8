#include "xsection/calc/carriageway/BaseCourseShape.h"

#include "host/geometry/CurveUtilities.h"

#include <cmath>
#include <optional>

namespace {

// Places in an outline. The piece of the same number lies to the right of each.
constexpr int LeftEdge = 2;
constexpr int Crown = 3;
constexpr int RightEdge = 4;

// None for a piece without width. Where a lane begins it has a hair's, and its rise is all rounding.
std::optional<double> GradientOf(const CarriagewayOutline& line, int piece) {
    const AcGeVector2d along = line[piece + 1] - line[piece];
    constexpr double NoWidth = 1e-6;
    return std::abs(along.x) < NoWidth ? std::nullopt : std::optional(along.y / along.x);
}

// None when it stays under the surface's crown, and the gradients as they are.
std::optional<double> RoofOffset(BaseCourseBreak place, double distance, const CarriagewayOutline& surface,
                                 double steeper) {
    const double left = surface[LeftEdge].x, right = surface[RightEdge].x;
    if (place == BaseCourseBreak::AtAxis) {
        const double offset = surface[Crown].x + distance;
        return offset < left || offset > right ? surface[Crown].x : offset;
    }
    distance = std::abs(distance);
    if (place != BaseCourseBreak::AtAsphaltEdge || distance == 0 || std::abs(right - left) <= distance)
        return std::nullopt;
    const double leftHalf = GradientOf(surface, LeftEdge).value_or(0),
                 rightHalf = GradientOf(surface, Crown).value_or(0);
    const bool risesToTheRight = (leftHalf * rightHalf > 0 ? rightHalf : steeper) > 0;
    return risesToTheRight ? right - distance : left + distance;
}

}  // namespace

Gradients FollowSurface(const CarriagewayOutline& surface, Gradients least) {
    for (const int piece : {2, 3, 1, 4, 0, 5}) {
        double& gradient = least[piece];
        if (const auto own = GradientOf(surface, piece)) {
            gradient = std::max(std::abs(gradient), std::abs(*own)) * (*own < 0 ? -1 : 1);
        } else if (piece < LeftEdge) {
            gradient = least[piece + 1];
        } else if (piece >= RightEdge) {
            gradient = least[piece - 1];
        }
    }
    return least;
}

CarriagewayOutline BuildTamponShape(BaseCourseBreak crownPlace, double crownDistance,
                                    const CarriagewayOutline& surface, Gradients& gradients) {
    CarriagewayOutline outline = surface;
    const double steeper =
        std::abs(gradients[Crown]) > std::abs(gradients[LeftEdge]) ? gradients[Crown] : gradients[LeftEdge];
    if (const auto roof = RoofOffset(crownPlace, crownDistance, surface, steeper)) {
        outline[Crown].x = *roof;
        gradients[LeftEdge] = std::abs(steeper);
        gradients[Crown] = -std::abs(steeper);
    }
    const auto rise = [&](int piece) {
        return std::abs(outline[piece + 1].x - outline[piece].x) * gradients[piece];
    };
    outline[Crown].y = 0;
    for (int i = Crown - 1; i >= 0; --i) outline[i].y = outline[i + 1].y - rise(i);
    for (int i = Crown + 1; i < std::ssize(outline); ++i) outline[i].y = outline[i - 1].y + rise(i - 1);
    return outline;
}

void FitTamponShape(const AcGePoint2dArray& underside, CarriagewayOutline& outline, double thickness) {
    // With its sign, or a road at or below height 0 would be fitted where the two are farthest apart.
    std::optional<double> leastGap;
    const auto measure = [&](double gap) { leastGap = std::min(gap, leastGap.value_or(gap)); };
    const AcGePoint2dArray line(outline.begin(), outline.end());
    double height = 0;
    for (const AcGePoint2d& point : line)
        if (GetYAtXInPointArray(underside, point.x, height) == 0) measure(height - point.y);
    for (const AcGePoint2d& point : underside)
        if (GetYAtXInPointArray(line, point.x, height) == 0) measure(point.y - height);
    for (AcGePoint2d& point : outline) point.y += leastGap.value_or(0) - thickness;
}
