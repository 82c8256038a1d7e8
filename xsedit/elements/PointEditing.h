#pragma once

#include "host/geometry/Transform2d.h"
#include "xsection/profile/Profile.h"

enum class ElementPick { Nothing = 0, Element = 1, ElementAndPoint = 2 };

// An evaluated element, picked or chosen in the list. Only the list can give a point.
ElementPick PickPrElementWithPoint(c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                                   c_RuMnPrElemPoint*& point, c_Transform2d& view);

// Asks anew for what defines the point: its place, slope, distance or elements. True when it was changed.
bool EditPointDefinition(const c_RuMnPrElement& element, c_RuMnPrElemPoint& point, const c_Transform2d& view);

// The element's points that were built on the removed one stay where they are, and follow what that followed.
// False when there is no such point.
bool RemoveElementPoint(c_RuMnPrElement& element, const c_RuMnPrPointReference& point);
