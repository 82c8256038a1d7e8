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

// Nobody builds on that line: a corner that comes to lie on it does so by chance.
bool IsStrippedGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);

// The point where axis and grade line meet. None for a profile that stands alone, and outside the grade line.
std::optional<BasePoint> FindAxisPoint(const c_RuMnPrProfil& profile);

// The index of the corner on which the one after `last` is built, at that place.
int FindBaseCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int last,
                   const AcGePoint2d& place);
// Without a base it's the first one. Fixed where the profile has no grade line.
std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                  std::optional<BasePoint> base = std::nullopt);
// One on a point of another line. The ground has other points in each section, so what stands on one of those
// keeps its distance from the axis instead.
std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOn(const c_RuMnPrProfil& profile,
                                                const c_RuMnPrPointReference& point);
// The first corner of an element, on a line of the section other than its own. It stands on that line in all
// sections, and keeps its distance from the nearest corner of what the user has drawn there or what borders
// the carriageway, on a slope from the strip at which that begins or the corner of its berm, or else from the
// axis. Null where there is no such line but the ground, or none whose top is there.
std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOnLine(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const c_RuMnPrElement* own);
// Once the element has got new corners: those that stand on the same line as the first one keep their
// distance from each other too, and astride the axis from that.
void LetFeetStandTogether(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Once the element is whole: a fence, a post or a low wall that was begun where a cut slope does goes with
// that, also behind a ditch, and elsewhere stands at the edge of the shoulder. So does one begun where a fill
// slope does. A lining and a wall that holds the cut or the fill are only where their slope is.
void GoWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Once the element is whole: what stands in a median, and on none of its edges, keeps its distance from the
// axis when one half or both get wider, and its feet stand on what lies there then.
void StandInMedian(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// A slope that the user asks for, until it meets one of the lines. Where that is the ground, what follows is
// built on this corner: a footing lies as deep under the ground in each section.
std::unique_ptr<c_RuMnPrElemPoint> MakeSlopeToLine(const c_RuMnPrPointReference& base,
                                                   const AcGeVector2d& slope,
                                                   const c_RuMnPrElemTipIdArray& lines);
bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point);

// Makes free corners of the points that are fixed at a height, or refer to one of the ground's, as in older
// files. They stay where they are in this section.
void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
