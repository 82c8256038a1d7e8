#pragma once

#include "xsection/points/DirectedPoints.h"

struct c_RuMnPrElemTip;
class c_RuMnPrElement;
class c_RuMnPrProfil;

// What the lines of a section are to one who builds on them.

bool IsAxisPoint(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point);
// Null where there is none.
const c_RuMnPrElement* FindGround(const c_RuMnPrProfil& profile);
// The same without its topsoil. A single corner that comes to lie on that line does so by chance.
const c_RuMnPrElement* FindStrippedGround(const c_RuMnPrProfil& profile);
// Either of both.
bool IsGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
bool IsStrippedGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);

// What stands on a wall goes with that. The calculation's lines aren't the same in all sections, and a long
// one, as of rock, is drawn anew in each.
bool IsWall(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line);
// A shoulder, a sidewalk and all else that borders the carriageway is a row of steps outwards from that, and
// moves with it where the road gets wider.
bool IsBorder(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line);
// Whether the line's type has one of these names.
bool IsOneOf(const c_RuMnPrElement& line, std::initializer_list<std::string_view> names);
bool IsBermOrShoulder(const c_RuMnPrElement& line);
bool IsCutSlope(const c_RuMnPrElement& line);
// By its type alone, also in a section that has no such slope.
bool IsCutSlope(const c_RuMnPrElemTip& type);
bool IsSlope(const c_RuMnPrElement& line);
// Beside a river's bed.
bool IsBankSlope(const c_RuMnPrElement& line);

bool IsBesideTrack(const c_RuMnPrProfil& profile);
// Metres from the track's middle. What is closer was placed for the trains, as a platform.
inline constexpr double ClearOfTrack = 2.4;
// A track's formation, or a layer of it.
bool IsFormation(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line);
// Where that breaks. The cant decides on which side of the track.
bool IsBreakOfFormation(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point);

// The other line's point on which that one lies; empty for one that lies on none.
c_RuMnPrPointReference FindPointBelow(const c_RuMnPrElemPoint& point);
