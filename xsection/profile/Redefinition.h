#pragma once

#include "xsection/points/PointReference.h"

#include <span>

class c_RuMnPrElementArray;

// Makes one point of a cross section follow an additional axis or grade line, which stands in the section as
// a construction line. Given anew at each station, and never stored.
struct c_RuMnDodatnaOsRedefinicija {
    std::uint32_t kind = 0;      // an ElementPointMode; only a lane's edge may have a slope of its own
    c_RuMnPrElemTipId axisType;  // of the construction line
    c_RuMnPrPointReference point;
    bool horizontal = true;  // the point's X follows; otherwise its Y
    double value = 0;        // the line's offset or height; the evaluation takes it from the line
    double slope = 0;        // percent, rising away from the point's base
    bool hasSlope = false;

    // Replaces the point's definition among the evaluated elements. Nothing happens when the point or the
    // line is missing. What the calculation has built goes on to the line as it runs; a corner of an element
    // of the user's own moves straight there, and a higher or lower one takes no other corner along.
    // `laneEdges` are the points that follow the outlines of additional lanes: what goes on from one of those
    // stays there where its own line lies inside.
    void ApplyTo(c_RuMnPrElementArray& elements, bool isOfUser = false,
                 std::span<const c_RuMnPrPointReference> laneEdges = {}) const;
};
