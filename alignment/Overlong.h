#pragma once

class c_RuMnAlignment;

// A mistyped coordinate makes a line of thousands of kilometres. It is kept and drawn, so that the user can
// put it right, but gets nothing that comes every so many metres: that would take minutes.

// Metres.
inline constexpr double LongestAlignment = 300'000;

enum class OverlongText { Axis = 50200, GradeLine = 50201 };

// Also when its length is no number.
bool IsOverlong(const c_RuMnAlignment& alignment);

// Says on the command line what an overlong one must do without.
void WarnIfOverlong(const c_RuMnAlignment& alignment, OverlongText text);
