#pragma once

#include "xsection/calc/building/SectionSide.h"

// The surfaces of earth beside a road, each from a start point outwards and with the underside of its
// topsoil. Each gives its outer end. That of a slope lies on the ground; it has no place when the slope
// misses the ground.

// Falls by its own least fall, or by the cross-fall where that is steeper.
PointRef BuildBankina(const SectionSide& side, const PointRef& start);
// At the toe of a fill it falls the other way than at the foot of a cut.
PointRef BuildBerma(const SectionSide& side, bool atToe, const PointRef& start);
PointRef BuildBrezinaVkop(const SectionSide& side, const PointRef& start);
PointRef BuildBrezinaNasip(const SectionSide& side, const PointRef& start);
// One down to the berm before a ditch, whose bottom lies so deep under the start. None when the berm would
// lie over that.
std::optional<PointRef> BuildBrezinaNasipToDitch(const SectionSide& side, const PointRef& start,
                                                 double depth);
// One that goes on over both and down to the ground. Gives the point where the berm begins.
PointRef BuildBrezinaNasipOverDitch(const SectionSide& side, const PointRef& start, double depth);
// The short slope from the shoulder down to the formation, or to a height, where a ditch follows.
PointRef BuildBrezinaNasipPosteljica(const SectionSide& side, const PointRef& start,
                                     std::optional<double> height = std::nullopt);

// From the bottom of a ditch: the first meets the ground when that lies higher, the second when it lies
// lower.
PointRef BuildCutBeyondDitch(const SectionSide& side, const PointRef& start);
void BuildFillBeyondDitch(const SectionSide& side, const PointRef& start);
