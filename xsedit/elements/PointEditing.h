#pragma once

#include "xsedit/picking/ElementPicks.h"
#include "xsedit/points/TiedPoints.h"

class c_DlgPpSelectElement;
class c_RuMnPrElemPointSeparateXY;

enum class ElementPick { Nothing = 0, Element = 1, ElementAndPoint = 2 };

// An evaluated element, picked or chosen in the list. Only the list can give a point.
ElementPick PickPrElementWithPoint(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                                   c_RuMnPrElemPoint*& point, c_Transform2d& view,
                                   const Pickable& pickable = AnyElement());

// The same in a list that is given: the first element that was chosen there, and its point.
ElementPick ChooseInList(c_DlgPpSelectElement&& list, const c_RuMnPrProfil& profile,
                         c_RuMnPrElement*& element, c_RuMnPrElemPoint*& point);

// Asks anew for what defines the point: its place, slope, distance or elements. True when it was changed.
bool EditPointDefinition(const c_RuMnPrProfil& profile, c_RuMnPrElemPoint& point, const c_Transform2d& view);

// The same for a corner of an element. One of a body has the length and the slope of the side that leads to
// it, also where it is built on another corner than that side begins at.
bool EditCorner(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, c_RuMnPrElemPoint& point,
                const c_Transform2d& view);

// The same for a corner with which riprap follows its slope: it gets longer or thicker. None for any other.
std::optional<bool> EditRiprap(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                               c_RuMnPrElemPoint& point, const c_Transform2d& view);

// The same for the end at a slope of what leads into the ground there: all of it goes along to that's new
// place. None for any other.
std::optional<bool> MoveWithEndAtSlope(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                                       const c_RuMnPrElemPoint& point, const c_Transform2d& view);

// Whether the changed point has reached or passed one that leads the other way from the same base: as if the
// right end of a river's bed lay on its left end, or to the left of that. `before` is the point as it was.
bool LiesBeyondOpposite(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                        const c_RuMnPrElemPoint& before, const c_RuMnPrElemPoint& changed);

// Whether the point stands on the ground or on a line wherever that is, as a first corner does; and asks for
// its new place, where it may also leave them, or its depth in the ground. False when the user gives up.
bool StandsOnLine(const c_RuMnPrElemPoint& point);
bool MoveFromLine(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, c_RuMnPrElemPoint& point,
                  const c_Transform2d& view);

// A point whose offset and height come from two places, as it is elsewhere: both still do, with other
// measures. One on an additional axis or grade line becomes what it is without that, which is given again at
// each calculation. The bases may have moved too.
using FindBase = std::function<std::optional<BasePoint>(const c_RuMnPrElemPoint&)>;
std::unique_ptr<c_RuMnPrElemPoint> MovedSeparate(const c_RuMnPrProfil& profile,
                                                 const c_RuMnPrElement& element,
                                                 const c_RuMnPrElemPointSeparateXY& point,
                                                 const AcGePoint2d& place, const FindBase& baseOf);
// Asks for its new place, or anew for the step that the user has typed. False when he gives up.
bool EditSeparate(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                  const c_RuMnPrElemPointSeparateXY& point, const c_Transform2d& view);

// The point, of this or another element, that one starts from, if that is calculated.
std::optional<BasePoint> BaseOf(const c_RuMnPrElemPoint& point, const c_RuMnPrElement& element);
// The same for a point that is about to move to that place. None when it hangs on a line of the road, as the
// carriageway's edge, and comes to the other side of the axis: there it mustn't follow that any more.
std::optional<BasePoint> BaseToKeep(const c_RuMnPrElemPoint& point, const c_RuMnPrElement& element,
                                    const AcGePoint2d& place);
// Once a step was changed: builds the point anew where that has led it to the other side.
void LetGoOfOtherSide(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                      const c_RuMnPrElemPoint& before, const c_RuMnPrElemPoint& changed);

// Once the user has made a side of his line longer or shorter, while its other corners are still where they
// were. All that is built behind that side goes along. The side that runs back opposite it takes the
// difference up, so that the rest stays: a footing gets a longer toe under the same stem. Where the body
// hangs on the section right behind that side, what lies before it gives way instead. For `typed` see
// StayAsDeepUnderAll.
void LetOppositeSideTakeUp(c_RuMnPrElement& element, const c_RuMnPrElement& before,
                           const c_RuMnPrElement* typed = nullptr);

// Once the user has typed the fall of the slope that ends at this corner, on the ground, another line or its
// break: it has that from the corner before, also where this was inserted, as on a foot wall. What stands on
// its former way keeps its place. Does nothing to any other corner.
void LetSlopeBeginBefore(c_RuMnPrElement& element, const c_RuMnPrPointReference& end);
// Once a corner was inserted before that one: behind a berm a slope goes on with its fall. Over a foot wall
// it ends where it did, until a fall is typed.
void LetSlopeGoOn(c_RuMnPrElement& element, const c_RuMnPrPointReference& end);

// The element's points that were built on the removed one stay where they are, and follow what that followed.
// But a slope that was given by its fall has that from the corner before. False when there is no such point.
bool RemoveElementPoint(c_RuMnPrElement& element, const c_RuMnPrPointReference& point);
