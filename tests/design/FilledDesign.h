#pragma once

#include "tests/RecordOf.h"
#include "tests/TestDesign.h"
#include "tests/TestSite.h"

class c_RuMnPrElemTipId;

// The plane through height 100 at the origin that rises by 2 % to the east, from -100 to 500 both ways.
void LayGround();

// A line of two fixed points.
void AddLine(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, double height);

// Puts something into every member of the object, and every kind of curve, position, element, point and
// description somewhere.
void FillEveryMember(c_RuMnDesignObject& object);
