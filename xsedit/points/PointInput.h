#pragma once

#include "host/geometry/Transform2d.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"

// The user defines the points of an element at the command line. What he gives is tied to what is there: a
// pick on a point refers to it, one on an element meets that element, any other is a step from the point
// before. So the element follows when those move.
//
// The element stays the caller's, and needn't be in the profile yet. A point is calculated as it is added.
// Esc at the prompt for the point erases the temporary drawing.

// One step of appending. `current` is the point that the next is built on, and becomes the new one; "Konec"
// and Esc clear `goOn`. False for Esc: the caller then drops a new element.
bool InputPrElementPoint(const c_RuMnPrProfil& profile, c_RuMnPrPointReference& current,
                         c_RuMnPrElement& element, bool& goOn, const c_Transform2d& view, bool isNewElement);

// One step of inserting before a point, on which the new one is built. True when one was inserted.
bool InsertPrElementPoint(const c_RuMnPrProfil& profile, c_RuMnPrPointReference& before,
                          c_RuMnPrElement& element, const c_Transform2d& view);

// A point built on the base, which `element` holds. Null when the user wants the base itself, and when he
// gives up, which sets `gaveUp`.
std::unique_ptr<c_RuMnPrElemPoint> InputRelativePoint(const c_RuMnPrProfil& profile,
                                                      const c_RuMnPrPointReference& base,
                                                      const c_RuMnPrElement& element,
                                                      const c_Transform2d& view, bool* gaveUp = nullptr);

// A point of any element of the section, and then perhaps one relative to it: `point` is that, or null.
bool InputFromElementPoint(const c_RuMnPrProfil& profile, const c_Transform2d& view,
                           c_RuMnPrPointReference& reference, std::unique_ptr<c_RuMnPrElemPoint>& point);

// The same twice: where a point takes its x from, and its y. After true neither is null.
bool InputSeparateXY(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElemPoint>& x,
                     std::unique_ptr<c_RuMnPrElemPoint>& y, const c_Transform2d& view);

// For an offset that was typed. To the left or downwards, as the view shows the section, a minus only says
// once more what the direction says: as a second one it would send the point to the other side.
void DropSecondMinus(c_RuMnPrElemPointVector& step, const c_Transform2d& view);

// Asks for rise:run as the view shows it, with the present way as the default. `typed` is set when the user
// gave another. False for Esc.
bool AskSlope(AcGeVector2d& way, const c_Transform2d& view, bool* typed = nullptr);

// Two elements of different types, for the point of the section where they meet. False when there aren't two,
// and after a message where they are the same or one belongs to another design object.
bool PickMeetingElements(const c_RuMnPrProfil& section, c_RuMnPrElemTipId& a, c_RuMnPrElemTipId& b);
