#pragma once

#include "xsection/profile/FreeCorners.h"

// What stands on a line of the section goes up and down with that, and aside with the strip beside the
// carriageway to which the line belongs. In a median, and on the carriageway, it keeps its distance from the
// axis.

// A corner there on top of the lines, which keeps its distance from the base.
std::unique_ptr<c_RuMnPrElemPoint> StandOnTop(const c_RuMnPrElemTipIdArray& lines, const AcGePoint2d& place,
                                              const BasePoint& base);
bool IsOnTop(const c_RuMnPrElement& line, const AcGePoint2d& place);
// Null for a corner that doesn't stand on a line.
const c_RuMnPrElemPointIntersect* AsFoot(const c_RuMnPrElemPoint* point);
// On the side of the track where that place is.
BasePoint FindEdgeOfFormation(const c_RuMnPrElement& formation, const AcGePoint2d& place,
                              const BasePoint& track);

// The first corner of an element, on a line of the section other than its own. It stands on that line in all
// sections, and keeps its distance from the nearest corner of what the user has drawn there or what borders
// the carriageway, on a slope from the strip at which that begins or the corner of its berm, on a river's
// bank from the bed, or else from the axis. Null where there is no such line but the ground, or none whose
// top is there.
std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOnLine(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const c_RuMnPrElement* own);
// Once the element has got new corners: those that stand on the same line as the first one keep their
// distance from each other too, and astride the axis from that.
void LetFeetStandTogether(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Once the element is whole: in a median it keeps its distance from the axis when that gets wider. What has
// its foot a few centimetres beside the line of a shoulder or a berm, and was begun there, goes with that.
// For a track's formation see BodiesOnFormation.h.
void StandOnRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
