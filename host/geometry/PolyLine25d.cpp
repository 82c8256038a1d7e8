/*
 * Collects points with heights and keeps them as binary records; unlike the other polylines, this
 * one adds what it reads to what it holds.
 */
#include "host/geometry/PolyLine25d.h"

#include "host/geometry/PointRecords.h"

bool c_PolyLine25d::AddPoint(const c_Point25d& p) {
    push_back(p);
    return true;
}

bool c_PolyLine25d::AddXYZ(double x, double y, double z) {
    return AddPoint({x, y, z});
}

bool c_PolyLine25d::InsertXYZAt(int index, double x, double y, double z) {
    insert(begin() + index, {x, y, z});
    return true;
}

bool c_PolyLine25d::Read(RecordReader& in) {
    // ReadPoints clears its list when it fails, so it gets a list of its own and the points
    // already here survive.
    std::vector<c_Point25d> points;
    const bool isRead = ReadPoints(in, points);
    insert(end(), points.begin(), points.end());
    return isRead;
}

bool c_PolyLine25d::Write(RecordWriter& out) const {
    return WritePoints(out, *this);
}
