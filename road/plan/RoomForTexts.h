#pragma once

#include "platform/geometry/Points.h"

#include <array>
#include <optional>

// A text's lower left corner, and on counter-clockwise.
using TextCorners = std::array<AcGePoint2d, 4>;

// What only touches doesn't.
bool Overlap(const TextCorners& a, const TextCorners& b);

struct PlanLine {
    AcGePoint2d from;
    AcGePoint2d to;
};

// Texts that move together, and the ways that they may go. The first ways are the better ones.
struct MovableTexts {
    std::vector<TextCorners> texts;
    std::vector<AcGeVector2d> ways{{}};
};

// Finds a way for each, in order of importance, so that no text lies on another or runs into it, and as few
// as possible lie on a line. None for texts that find no room.
std::vector<std::optional<AcGeVector2d>> FindRoom(const std::vector<MovableTexts>& labels,
                                                  const std::vector<PlanLine>& lines);
