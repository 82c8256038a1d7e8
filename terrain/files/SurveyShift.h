#pragma once

#include "platform/geometry/Points.h"

#include <cstdint>
#include <optional>
#include <vector>

// Metres by which two readings of one point differ when its coordinates were rounded twice.
constexpr double TwiceRounded = 0.02;

// Points that tell a survey's shift. A house's corners may be numbered as another one's.
constexpr std::int64_t FewestShifted = 10;

// A former point, and a new one that has its name.
struct NamedAlike {
    AcGePoint3d before, now;
};

// How a survey has moved as a whole, as after another transformation of its coordinates, which also turns and
// stretches it a little.
struct SurveyShift {
    AcGePoint2d before, now;  // its centre
    double turn = 0;          // radians
    double stretch = 1;

    double Length() const { return before.distanceTo(now); }
    AcGePoint2d PlaceNow(const AcGePoint2d& former) const {
        return now + (former - before).rotatedBy(turn) * stretch;
    }
    AcGePoint2d PlaceBefore(const AcGePoint2d& place) const {
        return before + (place - now).rotatedBy(-turn) * (1 / stretch);
    }
};

// None unless nearly all of its points, of which there are so many, keep their figure to a rounding,
// heights included, and still cover most of their former place: what was built twice stands beside it.
std::optional<SurveyShift> FindSurveyShift(std::vector<NamedAlike> pairs, std::int64_t points);

constexpr bool AreNearlyAll(std::int64_t count, std::int64_t all) {
    return 10 * count >= 9 * all;
}
