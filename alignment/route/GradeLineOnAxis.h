#pragma once

#include <vector>

class c_RuMnAlignment;
class c_RuMnKrivina;
struct c_Extents2d;

// Breaks of a grade line beyond an end of its axis keep their places, for the axis may reach them again.
// Meanwhile the nearest of them only gives the outermost stretch its grade, and the others count for nothing.

// The stations between which a grade line runs.
struct GradeLineSpan {
    double from = 0;
    double to = 0;

    // Whether a break counts. One without a place does.
    bool Holds(const c_RuMnKrivina& gradeBreak) const;
};

// It runs as far as the axis, or to a break that was laid less than a metre beyond.
GradeLineSpan GetSpanOnAxis(const c_RuMnAlignment& gradeLine);
std::vector<const c_RuMnKrivina*> GetBreaksOnAxis(const c_RuMnAlignment& gradeLine);
c_Extents2d GetExtentsOnAxis(const c_RuMnAlignment& gradeLine);
