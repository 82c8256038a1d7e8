#pragma once

#include "platform/geometry/Points.h"

#include <cstdint>

// On which the area lies, of the line as it runs. That stays where the line's ends come out in the other
// order, as of the fill behind a wall. Older files have it of the ground.
enum class LineSide : std::uint8_t { Unknown, UnderGround, OverGround, Left, Right };

// What lies between a line and the ground, from one place where they meet to the next.
struct GroundPart {
    AcGePoint2dArray outline;
    LineSide side = LineSide::Unknown;
};

// Both run from the line's first point to its last.
std::vector<GroundPart> PartsBetween(const AcGePoint2dArray& line, const AcGePoint2dArray& ground);

// The one on which both the first and the last part lie; Unknown when these differ. In between, the ground
// may have a hole that is deeper than the line.
LineSide SideAtEnds(const std::vector<GroundPart>& parts);
