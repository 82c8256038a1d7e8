#pragma once

// The ends of an axis are touched up last, where it meets another road. What has reached to an end still does
// when that has moved by less than this, in metres along the axis.
inline constexpr double SlightMoveOfEnd = 0.5;

// Places are shown, and typed, to the millimetre: stations that differ by what is lost in that are the same.
inline constexpr double LostInShowing = 0.0006;

// An axis that is to begin or end with a curve has its apexes typed to the millimetre, and that some
// millimetres off. What lies between the curve and the axis' end is then no straight with values of its own.
inline constexpr double LeftBesideEnd = 0.01 + LostInShowing;
