#pragma once

#include "platform/geometry/PathPiece.h"

// The coordinates of national grids, up to some million metres, are rounded to less than this. What lies
// nearer together touches.
inline constexpr double CoordinateNoise = 2e-9;

// Where the lines or whole circles cross on which two pieces lie: up to two points. Where they cut each other
// by no more than the noise, they have one point, the middle between the two.
struct Crossings {
    int count = 0;
    AcGePoint2d points[2];
    bool touches = false;  // lines that don't cross but come near: the point is where they are nearest
};
Crossings CrossingsOf(const PathPiece& first, const PathPiece& second, double noise = CoordinateNoise);

// A place that two pieces have in common, told by the length travelled on each.
struct PieceContact {
    AcGePoint2d point;
    double first = 0;
    double second = 0;
    // They cross here, or a stretch begins or ends on which they lie on one another. Otherwise they merely
    // come as near as the tolerance.
    bool isSharp = false;
    // From here to the next contact they stay together.
    bool goesOn = false;
};

// All contacts of two pieces in order along the first.
std::vector<PieceContact> ContactsOf(const PathPiece& first, const PathPiece& second, double tolerance);
