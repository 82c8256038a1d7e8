#pragma once

#include "host/geometry/Transform2d.h"
#include "platform/database/objects/ObjectId.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"

// Makes points that are tied to what a profile has at their place.

// Metres. Who types a place by the millimetres of a section's table means what is there.
inline constexpr double SamePlace = 0.001;

// The point of a line that is meant by a place so near to it, else the place on a line, else the place
// itself. The element of type `skipped` doesn't count. A click can't meet the ground as exactly: within
// `groundReach` over or under that, and nearer to it than to other lines, it's on it.
AcGePoint2d PlaceMeant(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                       const c_RuMnPrElemTipId& skipped = {}, double groundReach = 0);

// Whether a corner there follows a point of the section.
bool IsTiedTo(const c_RuMnPrProfil& profile, const AcGePoint2d& place);

// The point there on which a corner is built.
bool FindPointToBuildOn(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                        c_RuMnPrPointReference& point);

// Whether the way from the base ends where it first meets the element, which is at once when the base lies on
// it.
bool FirstMeetsAt(const c_RuMnPrElement& element, const AcGePoint2d& base, const AcGePoint2d& place);

// Whether a side that ends on the line runs so nearly along it there, by the sine of their angle, that it
// would meet it far away, or never, where the road has another cross-fall.
bool RunsAlong(const c_RuMnPrElement& line, const AcGeVector2d& side, const AcGePoint2d& end,
               double steepest);

// Whether the element is a carriageway's surface and the line one of its layers. Those follow its corners,
// and so can't hold them.
bool IsLayerUnder(const c_RuMnPrElement& element, const c_RuMnPrElemTipId& line);

// For a place in the section's coordinates, as PlaceMeant gives it: a reference to the point that is there;
// else the way from the base to the element that is there; else a free corner. The base is the corner of the
// element after which the point comes or, without an element, what the user has chosen to build on.
std::unique_ptr<c_RuMnPrElemPoint> MakeTiedPoint(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                 const std::optional<BasePoint>& base,
                                                 const c_RuMnPrElement* element);
// The same free corner whatever is there.
std::unique_ptr<c_RuMnPrElemPoint> MakeUntiedCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const BasePoint& base, const c_RuMnPrElement* element);

// Appends such a point for each place that is meant. The first that is tied to a point of the section carries
// the others, from whichever end they were drawn: each is built on its neighbour on that side. Without one,
// the first place does. Those within arcs only keep to the curve, and are tied to nothing. Gives the last
// point, empty for none.
c_RuMnPrPointReference AddTiedPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                                     std::span<const AcGePoint2d> places,
                                     std::span<const AcGePoint2d> withinArcs = {});

// Whether a corner goes wherever a point of another element goes.
bool IsPutOnPointOfOther(const c_RuMnPrElement& element, int index);

// Which of its own corners that is. -1 for a point of another element.
int IndexOf(const c_RuMnPrElement& element, const c_RuMnPrPointReference& corner);
// Which corner was drawn before that one; before the first one of a closed outline, the last. -1 for none.
int FindCornerBefore(const c_RuMnPrElement& element, int index);

// Whether the outline leads back to where it begins. The last side of a lining may be left out; a ditch ends
// far from its beginning.
bool EnclosesBody(const AcGePoint2dArray& outline);

// Where a point of the drawing lies in the section that `view` shows.
AcGePoint2d PlaceInSection(const c_Transform2d& view, c_Point2d drawn);

// Metres. Elements are made of straight sides, so an arc gets as many as it takes to keep so near to it.
inline constexpr double ElementDeviation = 0.0005;

struct EntityPlaces {
    AcGePoint2dArray all;
    AcGePoint2dArray withinArcs;  // those of them that are no corners of the entity
};
// The shape of a line or lightweight polyline in the section's coordinates; none for any other entity, and
// after a message for one that is gone.
EntityPlaces GetEntityPlaces(const AcDbObjectId& entity, const c_Transform2d& view);

// Both of the above.
c_RuMnPrPointReference AddPointsFromEntity(const AcDbObjectId& entity, const c_RuMnPrProfil& profile,
                                           c_RuMnPrElement& element, const c_Transform2d& view);
