#pragma once

#include "platform/geometry/Points.h"

#include <array>
#include <optional>

// A text's lower left corner, and on counter-clockwise.
using TextCorners = std::array<AcGePoint2d, 4>;

struct PlanLine {
    AcGePoint2d from;
    AcGePoint2d to;
};

AcGeBoundBlock2d BoxAround(const TextCorners& text);
inline AcGeBoundBlock2d BoxAround(const PlanLine& line) {
    return {line.from, line.to};
}

// What only touches doesn't.
bool Overlap(const TextCorners& a, const TextCorners& b);
bool IsCrossed(const TextCorners& text, const PlanLine& line);

// Texts that move together, and the ways that they may go. The first ways are the better ones. With a single
// way they stand there, whatever they lie on.
struct MovableTexts {
    std::vector<TextCorners> texts;
    std::vector<AcGeVector2d> ways{{}};
    // What the texts belong to, if they could be taken for those of another mark of this kind.
    std::vector<PlanLine> mark{};
    int kindOfMark = 0;
};

// Finds a way for each, in order of importance, so that each text stands nearest to its own mark, none lies
// on another or runs into it, and as few as possible lie on a line. One that finds no room asks those in its
// way to go another one. None for texts that find no room even so.
std::vector<std::optional<AcGeVector2d>> FindRoom(const std::vector<MovableTexts>& labels,
                                                  const std::vector<PlanLine>& lines);
