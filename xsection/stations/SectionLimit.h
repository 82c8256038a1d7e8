#pragma once

// The most sections at regular intervals that the program can carry: one every metre over 60 km. An interval
// that gives more is a slip, and gives none.
inline constexpr int MostSections = 60'000;
