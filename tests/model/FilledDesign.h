#pragma once

#include "tests/TestDesign.h"

#include <initializer_list>

struct c_Point2d;
struct c_RuMnPrElemTipId;

// Corners without curves, and breaks as (station, height) without vertical curves.
void LayAxis(c_RuMnAlignment& axis, std::initializer_list<c_Point2d> corners);
void LayGradeLine(c_RuMnAlignment& line, std::initializer_list<c_Point2d> breaks);

// The plane through height 100 at the origin that rises by 2 % to the east, from -100 to 500 both ways.
void LayGround();

// A line of two fixed points.
void AddLine(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, double height);

// Puts something into every member of the object, and every kind of curve, position, element, point and
// description somewhere.
void FillEveryMember(c_RuMnDesignObject& object);

std::string ContentOf(const std::string& path);
void WriteContent(const std::string& path, std::string_view content);
