#pragma once

#include "platform/geometry/Points.h"
#include "xsection/points/PointReference.h"

// The line in space through one point of section after section. It breaks where a section lacks the point.
struct c_RuMnOsTrupLinePoint {
    struct Piece {
        double startStac = 0;
        double endStac = 0;
        AcGePoint3dArray points;  // one for each section
    };

    explicit c_RuMnOsTrupLinePoint(const c_RuMnPrPointReference& point) : point(point) {}
    void Clear() { pieces.clear(); }

    c_RuMnPrPointReference point;
    std::vector<Piece> pieces;  // in order of station
};

using OsTrup3DLines = std::vector<c_RuMnOsTrupLinePoint>;

// Appends an empty line; false when the point has one already.
bool AddOsTrup3DLine(OsTrup3DLines& lines, const c_RuMnPrPointReference& point);
