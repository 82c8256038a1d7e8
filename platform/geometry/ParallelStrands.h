#pragma once

#include "platform/geometry/PieceContacts.h"

// Shorter pieces have no direction worth following, and places nearer to each other are one.
inline constexpr double SamePlace = 1e-6;

// A piece of the untrimmed parallel of a path: the side of one of its pieces, or an arc around the corner
// where that piece ends.
struct Strand {
    PathPiece piece;
    std::size_t source;
    bool isCorner;
};

// The parallels of all pieces, each moved sideways by itself. Neighbours that overlap are trimmed to where
// they meet, gaps are bridged by an arc around the corner. Together they hold the whole parallel, and more.
std::vector<Strand> StrandsOf(const std::vector<PathPiece>& source, bool closed, double distance);

// Where the parallels of two pieces meet when they go on without end: up to two points.
std::vector<AcGePoint2d> MeetingsOf(const PathPiece& first, const PathPiece& second, double distance);
