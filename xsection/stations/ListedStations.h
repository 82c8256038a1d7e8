#pragma once

#include "alignment/curves/Curve.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ProfileDefinition.h"

#include <limits>

// What the station list's sources share about stations.

inline constexpr std::uint32_t IntervalFlags =
    PrProfilDefFlag::AtInterval | PrProfilDefFlag::TerrainFromSurface;

// Metres within which sections stand at one station: the user sees no more of it.
inline constexpr double SameStation = 0.001;

inline constexpr double NoStation = std::numeric_limits<double>::infinity();

// By which the list is ordered.
inline double StationOf(const c_RuMnPrProfilDef& definition) {
    double stac = 0;
    return definition.GetStac(stac) && !std::isnan(stac) ? stac : NoStation;
}

// Where it stood when the list last followed the axis: while this changes, what stands beside a curve has its
// new station already.
inline double FormerStationOf(const c_RuMnPrProfilDef& definition) {
    const c_RuMnAlgnPosition& stood = definition.GetSampledPosition();
    return stood.HasStac() ? stood.GetStac() : StationOf(definition);
}

// Of a station between two others. 0 where it isn't.
inline double ShareBetween(double stac, double before, double after) {
    const double share = (stac - before) / (after - before);
    return share > 0 && share < 1 ? share : 0;
}

// Of a place beside a curve that is no longer in the axis.
inline bool HasLostItsCurve(const c_RuMnAlgnPosDefinition& place) {
    const c_RuMnKrivina* const curve = place.GetRelativeKrivina();
    return place.GetRelativePos() && (!curve || curve->IsErased());
}

// Whether a section between the two would hold all that either of them has of the user's. Null stands for the
// road's end, where there is nothing.
inline bool HoldSameWork(const c_RuMnPrProfilDef* a, const c_RuMnPrProfilDef* b) {
    if (a && b) return HoldSameWork(*a, *b);
    const c_RuMnPrProfilDef* const only = a ? a : b;
    return !only || !only->HoldsUserWork();
}

// Whether the section holds only what the list gives to one between the two.
inline bool HoldsWhatBothHave(const c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef* before,
                              const c_RuMnPrProfilDef* after, auto stationOf) {
    if (!before || !after) return !section.HoldsUserWork();
    const double share = ShareBetween(stationOf(section), stationOf(*before), stationOf(*after));
    return HoldsWhatBothHave(section, *before, *after, share);
}

// An axis of 100 m has its section at 100 however its length was rounded.
inline bool IsBeyond(double stac, double end) {
    constexpr double Rounding = 1e-6;
    return stac - end >= Rounding;
}
