#pragma once

#include "host/geometry/Point2d.h"

#include <vector>

// A polyline of straight segments whose points have heights.
class c_PolyLine25d : public std::vector<c_Point25d> {
public:
    using std::vector<c_Point25d>::vector;

    bool AddPoint(const c_Point25d& p);
    bool AddXYZ(double x, double y, double z);
    // Inserts before the point at the index; the count of points appends.
    bool InsertXYZAt(int index, double x, double y, double z);

    // The count (int32) and the points. Read adds its points to those that are there; a record that can't be
    // read adds none.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};
