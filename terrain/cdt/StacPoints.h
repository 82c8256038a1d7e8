#pragma once

#include "host/geometry/Point2d.h"

#include <vector>

// A point of the ground with its station along the line that found it.
struct c_trStacPoint : c_Point25d {
    double stac = 0;
};

// What a section or a path finds on a surface, in the order in which it was found.
class ct_trStacPoints : public std::vector<c_trStacPoint> {
public:
    void AddPoint(double stac, const c_Point25d& p) { push_back({p, stac}); }
    void AddPoint(double stac, double z, const c_Point2d& p) { push_back({c_Point25d(p, z), stac}); }
    void RemoveAll() { clear(); }
};
