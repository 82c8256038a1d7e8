#pragma once

#include "xsection/calc/building/SectionSide.h"

// The undersides of both layers of a carriageway's base course. Each has a fixed crown, keeps its least falls
// from there, and runs on beyond the asphalt until it meets what borders the road, also what is built later.
// False, with nothing built, when the profile lacks the carriageway's surface or its lowest asphalt layer.
bool BuildTamponCourse(const SectionSide& section, Carriageway carriageway);

// Whether the base course ends at the drain on that side. One with a grade line of its own takes the
// formation's water in the ground and under a low embankment, and where it lies beside the formation also in
// a higher one. Deep under that it only passes, and the base course runs on over it.
bool EndsAtDrain(const SectionSide& side, const AcGePoint2d& edgeOfFormation);
