#pragma once

#include "platform/geometry/Curves.h"

// A piece of an alignment as a plane curve of the host: a segment, an arc, or a polyline for a transition.
struct c_RuMnAcGeCurveData {
    std::unique_ptr<AcGeCurve2d> curve;
    double stac = 0;  // of its start
    double length = 0;
};

class c_RuMnAcGeCurveDataArray : public std::vector<c_RuMnAcGeCurveData> {
public:
    void Add(std::unique_ptr<AcGeCurve2d> curve, double stac, double length) {
        push_back({std::move(curve), stac, length});
    }
};
