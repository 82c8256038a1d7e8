#pragma once

#include "platform/geometry/Points.h"

#include <optional>

// The outermost points of a cross section, in the plan.
struct SectionEnds {
    AcGePoint2d left;
    AcGePoint2d right;
};

// Whether the earth between each section and the next is counted with that of others too: where the sections
// cross on the inner side of a tight curve, and where the slopes of a hairpin's legs run over each other.
std::vector<bool> FindOverlaps(const std::vector<std::optional<SectionEnds>>& sections);
