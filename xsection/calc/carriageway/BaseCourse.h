#pragma once

#include "xsection/calc/building/SectionSide.h"

// The undersides of both layers of a carriageway's base course. Each has a fixed crown, keeps its least falls
// from there, and runs on beyond the asphalt until it meets what borders the road, also what is built later.
// False, with nothing built, when the profile lacks the carriageway's surface or its lowest asphalt layer.
bool BuildTamponCourse(const SectionSide& section, Carriageway carriageway);

// Whether the base course ends at the drain on that side. One with a grade line of its own may pass deep
// under an embankment, and come up into that: it takes the formation's water only where that lies in the
// ground.
bool EndsAtDrain(const SectionSide& side, const AcGePoint2d& edgeOfFormation);
