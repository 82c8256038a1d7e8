#pragma once

#include "xsection/points/PointReference.h"

#include <string>
#include <string_view>

class SectionedRoute;
class c_RuMnPrElement;
class c_RuMnPrElementArray;
class c_RuMnPrElemTipMap;
class c_RuMnPrProfil;
struct c_RuMnPrElemTip;

// A section holds one element of each type. So the areas that the user draws have a type of their own for
// each name and line: concrete on a wall is the same area in all sections, and another one than that on a
// kerb. Reports count both as "Concrete".

// The type for an area of that name, which any type of such areas gives. Several on one line are numbered.
c_RuMnPrElemTipId GetOrAddTypeOnLine(c_RuMnPrElemTipMap& types, const c_RuMnPrElemTipId& named,
                                     const c_RuMnPrElemTipId& line, int number = 1);
// The line on which most of these points lie; number 0 for none.
c_RuMnPrElemTipId FindLineOf(const c_RuMnPrPointReferenceArray& points);
// On which the area is built.
c_RuMnPrPointReferenceArray PointsOf(const c_RuMnPrElement& area);
// And not one that the calculation measures.
bool IsDrawnArea(const c_RuMnPrElement& element);
// The drawn areas that go with a line when it is deleted: all that have a corner on one that the user has
// drawn, but of those on a line of the calculation only what lies along that.
c_RuMnPrElemTipIdArray FindAreasGoingWith(const c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& line,
                                          bool isOfUser);

// The name under which an area of the type counts, as it is stored and as the user knows it. That of any
// other type is its own.
std::string_view CountedName(const c_RuMnPrElemTip& type);
std::string ShownCountedName(const c_RuMnPrElemTip& type);

// In older files areas of one name share a type, whatever their lines. Gives them those that they have by
// now.
void TellAreasApart(SectionedRoute& object);
// The area that a drawing from then shows under a type that its profile no longer has. Null when there is
// none.
c_RuMnPrElement* FindAreaOfOldType(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
