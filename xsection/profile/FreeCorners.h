#pragma once

#include "xsection/points/DirectedPoints.h"

// A corner that the user puts where there is nothing to build on is a step from the point where axis and
// grade line meet. So it follows the grade line, and has its place in every other section too.

// A calculated point that others are built on.
struct BasePoint {
    c_RuMnPrPointReference reference;
    AcGePoint2d position;

    // Straight to that place.
    std::unique_ptr<c_RuMnPrElemPointVector> StepTo(const AcGePoint2d& place) const;
};

// That point. None for a profile that stands alone, and outside the grade line.
std::optional<BasePoint> FindAxisPoint(const c_RuMnPrProfil& profile);

// Fixed where there is no such point.
std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place);
bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point);

// Makes free corners of the points that are fixed at a height. They stay where they are in this section.
void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
