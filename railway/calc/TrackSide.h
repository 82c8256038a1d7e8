#pragma once

#include "railway/calc/RailwayCalculation.h"
#include "railway/calc/RailwayTypes.h"
#include "xsection/calc/results/Labels.h"

// One side of a railway's section that is being built, and the labels that its builders share.
class TrackSide : public SectionSide {
public:
    using Variant = c_RuMnPrOpisBlockKota::Variant;

    explicit TrackSide(c_RuRlPrecniCalculation2& track, Side side = Side::Left)
        : SectionSide(track, track.GetProfil(), side), track(track) {}

    c_RuRlPrecniCalculation2& track;

    TrackSide On(Side other) const { return TrackSide(track, other); }

    // For the next description. Each track has a thousand of its own.
    int TakeNumber() const;

    // The mark of the height of that place.
    void AddHeight(const TypeName& type, NewPoint place, Variant variant,
                   std::string_view layer = "RUVI_KOTA_VISINSKA") const {
        AddHeight(TakeNumber(), type, std::move(place), variant, layer);
    }
    void AddHeight(int number, const TypeName& type, NewPoint place, Variant variant,
                   std::string_view layer = "RUVI_KOTA_VISINSKA") const;
    void AddBlock(int number, const TypeName& type, const AcGePoint2d& place, const c_BlockDesc& block) const;
};

// The block, which is drawn in metres, at that size whatever the section's scale, and turned by an angle in
// radians.
c_BlockDesc TrueToSize(c_BlockDesc block, double angle);

inline NewPoint Fixed(const AcGePoint2d& place) {
    return Fixed(place.x, place.y);
}
