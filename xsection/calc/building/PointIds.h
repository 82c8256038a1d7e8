#pragma once

#include "xsection/calc/Side.h"

// The points that builders name in each other's elements. Stored profiles and the lists of marked points name
// them too, so a builder never changes the order in which it says its points.
namespace PointId {

// Of a carriageway's surface, and of the lines under it.
inline constexpr int Crown = 1;
inline constexpr BySide<int> LaneEdge{2, 3};
inline constexpr BySide<int> FirstWideningEdge{4, 5};
inline constexpr BySide<int> SecondWideningEdge{6, 7};

// Of a shoulder, a berm, a slope and a ditch. The breaks of a slope have the numbers after these.
inline constexpr int Start = 1;
inline constexpr int End = 2;

inline constexpr int GutterInnerTop = 1;
inline constexpr int GutterOuterTop = 2;
inline constexpr int KerbOuterTop = 3;
inline constexpr int KerbFoot = 6;
inline constexpr int KerbBedTop = 5;
inline constexpr int KerbBedOuterTop = 6;
inline constexpr int KerbBedOuterBottom = 4;
inline constexpr int EdgingOuterTop = 2;
inline constexpr int EdgingBedInnerTop = 2;
inline constexpr int EdgingBedInnerBottom = 3;
inline constexpr int EdgingBedOuterBottom = 4;
inline constexpr int SwaleOuterEdge = 3;
inline constexpr int TrenchInnerCorner = 3;  // of its bottom
inline constexpr int DitchOuterCorner = 3;   // likewise

}  // namespace PointId
