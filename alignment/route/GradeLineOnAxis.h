#pragma once

#include <vector>

class c_RuMnAlignment;
class c_RuMnKrivina;
struct c_Extents2d;

// Breaks of a grade line beyond the end of its axis keep their places, for the axis may reach them again.
// Meanwhile the first of them only gives the last stretch its grade, and the others count for nothing.

// The station where the grade line ends: with the axis, or at a break that was laid less than a metre beyond.
double GetEndOfGradeLine(const c_RuMnAlignment& gradeLine);
// Up to there.
std::vector<const c_RuMnKrivina*> GetBreaksOnAxis(const c_RuMnAlignment& gradeLine);
c_Extents2d GetExtentsOnAxis(const c_RuMnAlignment& gradeLine);
