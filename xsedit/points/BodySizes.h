#pragma once

// By its size alone, what the user means by a body that he has drawn. Metres.

inline constexpr double WidestGutter = 1.25;  // or kerb
inline constexpr double WidestPath = 3;       // beside the carriageway
inline constexpr double WidestFooting = 2.5;  // or duct bank, under the road
inline constexpr double LeastInGround = 3;    // of a layer there; narrower ones are trenches and footings
// Of a side along the ground that keeps to it, wherever the body was begun: a bedding or a low dyke has a
// shorter one.
inline constexpr double LeastAlongGround = 6;

// A layer is more than so many times as wide as it's thick.
inline constexpr double WidthForThickness = 4;
