#pragma once

#include "xsection/points/DirectedPoints.h"

// What becomes of a corner that the user puts where there is no point to build on. The first one decides for
// its element. Begun on the ground, a wall keeps its height over that; begun elsewhere, it follows the grade
// line, for the first corner is a step from the point where axis and grade line meet, and each other one a
// step from the one before. Begun on another line of the section, it follows that. Further corners that are
// put on the ground stay on it, and so only what lies under the ground is built on them, as a footing.

// A calculated point that others are built on.
struct BasePoint {
    c_RuMnPrPointReference reference;
    AcGePoint2d position;
    // Where it is one of several, of which each section has another: all of them, the most wanted first.
    c_RuMnPrPointReferenceArray choice{};

    // Straight to that place, from this one alone.
    std::unique_ptr<c_RuMnPrElemPointVector> StepTo(const AcGePoint2d& place) const;
    // What is built on this one, so that it goes on where another one of the choice takes its place.
    std::unique_ptr<c_RuMnPrElemPoint> OnAnyOfChoice(std::unique_ptr<DirectedPoint> point) const;
};

// Those from which a corner goes the same way, whichever of them a section has. Empty for one that has only
// one base.
c_RuMnPrPointReferenceArray FindChoiceOfBases(const c_RuMnPrElemPoint& corner);

// A point at that place that is built on the base: a ray to the same elements where `point` is a ray, else a
// step. Without a base it is fixed.
std::unique_ptr<c_RuMnPrElemPoint> RebuiltPoint(const c_RuMnPrElemPoint* point, const AcGePoint2d& place,
                                                const std::optional<BasePoint>& base);

// The point where axis and grade line meet. None for a profile that stands alone, and outside the grade line.
std::optional<BasePoint> FindAxisPoint(const c_RuMnPrProfil& profile);

// The index of the corner on which the one after `last` is built, at that place.
int FindBaseCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int last,
                   const AcGePoint2d& place);
// Without a base it's the first one. Fixed where the profile has no grade line.
std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                  std::optional<BasePoint> base = std::nullopt);
// Whether the corner was put on that line, or keeps its height over it.
bool GoesWithLine(const c_RuMnPrElemPoint& corner, const c_RuMnPrElement& line);
// With which the element goes: the stripped ground for what was put on that, and else the ground as it is.
// Null for a profile without one.
const c_RuMnPrElement* FindGroundOf(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// One that keeps its height over the ground there, or its depth under it. Null where that doesn't reach.
std::unique_ptr<c_RuMnPrElemPointIntersect> MakeCornerByGround(const c_RuMnPrElement& ground,
                                                               const AcGePoint2d& place,
                                                               const BasePoint& base);
// One on a point of another line. The ground has other points in each section, so what stands on one of those
// keeps its distance from the axis instead.
std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOn(const c_RuMnPrProfil& profile,
                                                const c_RuMnPrPointReference& point);
// A slope that the user asks for, until it meets one of the lines. Where that is the ground, what follows is
// built on this corner: a footing lies as deep under the ground in each section.
std::unique_ptr<c_RuMnPrElemPoint> MakeSlopeToLine(const c_RuMnPrPointReference& base,
                                                   const AcGeVector2d& slope,
                                                   const c_RuMnPrElemTipIdArray& lines);
// Of one line it's all the same which one is hit: so a search for the nearest tells what was asked for from
// what a click has made.
bool IsSlopeToLine(const c_RuMnPrElemPoint& corner);
bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point);
// Null for a corner that wasn't put at a place. A step whose length the user has typed keeps its base: its
// direction is that of a slope, and not as long.
const c_RuMnPrElemPointVector* AsPutFreely(const c_RuMnPrElemPoint* corner);

// With which a free corner goes, over others between them: one of the element, or itself where it is built on
// what lies outside.
int FindCarrier(const c_RuMnPrElement& element, int index);
// Whether the element's corner is free, and stays as high over the grade line.
bool GoesWithGradeLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int index);
// The corner on which the element's first one hangs, also over sides of a typed length. An element that is
// only there on conditions has them in this corner. -1 for none.
int FindHeldCorner(const c_RuMnPrElement& element);

// As the element would stand in the section. Some corners may be built on later ones.
std::unique_ptr<c_RuMnPrElement> PlacedCopy(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// What was built on the picked point, on which the corner was put, goes on from the corner.
void BuildOnCorner(c_RuMnPrElement& element, const c_RuMnPrPointReference& picked,
                   const c_RuMnPrPointReference& corner);

// Makes free corners of the points that are fixed at a height, as in older files, or built on one of the
// ground's, of which each section has others. They stay where they are in this section.
void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
