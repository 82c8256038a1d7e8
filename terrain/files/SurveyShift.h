#pragma once

#include "platform/geometry/Points.h"

#include <cstdint>
#include <vector>

// Metres by which two readings of one point differ when its coordinates were rounded twice.
constexpr double TwiceRounded = 0.02;

// A former point, and a new one that has its name.
struct NamedAlike {
    AcGePoint3d before, now;
};

// The way by which a survey has moved as a whole, as after another transformation of its coordinates. Without
// length unless nearly all of its points, of which there are so many, keep their figure to a rounding,
// heights included, and still cover most of their former place: what was built twice stands beside it.
AcGeVector2d FindSurveyShift(std::vector<NamedAlike> pairs, std::int64_t points);

constexpr bool AreNearlyAll(std::int64_t count, std::int64_t all) {
    return 10 * count >= 9 * all;
}
