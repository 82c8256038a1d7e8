#pragma once

#include "xsection/calc/building/SectionSide.h"

// The dished, paved gutter beside the carriageway. Gives its outer edge.
PointRef BuildMulda(const SectionSide& side, const PointRef& start);

// A ditch with its bottom at a height, or so deep under its start. From its bottom both a cut and a fill
// slope go on; one of the two meets the ground. Gives the bottom's outer corner.
PointRef BuildJarek(const SectionSide& side, const PointRef& start, double height);
PointRef BuildJarekGlobina(const SectionSide& side, const PointRef& start, double depth);
// One at the toe of a fill, whose slope stays. Gives the end of its outer bank, which has no place when the
// bottom isn't under the ground.
PointRef BuildToeDitch(const SectionSide& side, const PointRef& start, double height);
// Its inner bank and its bottom alone, for one that hangs in a fill slope.
PointRef BuildDitchDownTo(const SectionSide& side, const PointRef& start, double height);

// A drain's trench: without a pipe, half of `distance` outwards from the carriageway's edge, for a drain that
// has a grade line of its own; or with a pipe, `distance` outwards and `depth` under the edge. Where the
// parameters switch the drain off, nothing is built.
void BuildDrenaza(const SectionSide& side, double height, const PointRef& edge, double distance);
void BuildDrenazaCev(const SectionSide& side, const PointRef& edge, double depth, double distance);

// The same in a motorway's median, by the parameters of its folder.
void BuildMedianDrain(const SectionSide& section, const c_RuMnDataValFolder& values, const PointRef& above);
