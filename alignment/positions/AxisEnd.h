#pragma once

// The ends of an axis are touched up last, where it meets another road. What has reached to an end still does
// when that has moved by less than this, in metres along the axis.
inline constexpr double SlightMoveOfEnd = 0.5;
