#pragma once

#include "platform/geometry/Points.h"

#include <vector>

class c_RuMnPrElement;
class c_RuMnPrProfil;
class c_RuMnPrProfilDef;

// A wall, a layer or another body that the user has drawn into a section, as it stands there. Good until the
// section is calculated again.
struct DrawnBody {
    const c_RuMnPrElement* element;
    const c_RuMnPrElement* definition;
    bool isArea;               // and no closed line
    AcGePoint2dArray outline;  // each corner once
};

// Metres: how near to each other two bodies touch, and what nobody notices of a gap or an overlap.
inline constexpr double Touching = 0.01, LeastChange = 0.02;

// Metres under the base course: what lies deeper is none of the road's layers.
inline constexpr double DeepestLayer = 1.5;

// Of a calculated section, but for what the calculation gives its thickness.
std::vector<DrawnBody> FindDrawnBodies(const c_RuMnPrProfilDef& section);
// What carries the road's traffic and what borders it: the user's bodies stand beside that, or lie in it.
std::vector<const c_RuMnPrElement*> FindStrips(const c_RuMnPrProfil& profile);
// Of cuts, fills and a river's banks.
std::vector<const c_RuMnPrElement*> FindSlopes(const c_RuMnPrProfil& profile);

// As TopOfPath, for the lowest place of a path of two or more points.
double BottomOfPath(AcGePoint2dArray path, double x);
// To the nearest side, from within or without.
double DistanceTo(const AcGePoint2dArray& outline, const AcGePoint2d& point);
// The gap between two outlines. Where they overlap, how far the one reaches into the other, as a negative
// number.
double ClearanceBetween(const AcGePoint2dArray& one, const AcGePoint2dArray& other);
// How far off the slope the body's nearest long side has an end. It's 0 for riprap, which lies on that. A
// short side there gives LeastChange: the slope may have been longer, or the body higher.
double DistanceFromSlope(const AcGePoint2dArray& slope, const AcGePoint2dArray& body);
