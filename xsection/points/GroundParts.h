#pragma once

#include "platform/geometry/Points.h"

#include <cstdint>

enum class GroundSide : std::uint8_t { Unknown, Under, Over };

// What lies between a line and the ground, from one place where they meet to the next.
struct GroundPart {
    AcGePoint2dArray outline;
    GroundSide side = GroundSide::Unknown;  // on which the line lies
};

// Both run from the line's first point to its last. The side is that of a line which runs right, or left,
// though its ends may have changed places.
std::vector<GroundPart> PartsBetween(const AcGePoint2dArray& line, const AcGePoint2dArray& ground,
                                     bool runsRightwards);

// The one on which both the first and the last part lie; Unknown when these differ. In between, the ground
// may have a hole that is deeper than the line.
GroundSide SideAtEnds(const std::vector<GroundPart>& parts);
