/*
 * Plan vertices with bulges go to and from binary records here: the list hands its count and loop
 * to ReadPoints and WritePoints, which call back into the vertex's own Read and Write.
 */
#include "host/geometry/PolyArc2d.h"

#include "host/geometry/PointRecords.h"

bool c_PolyArcPoint2d::Read(RecordReader& in) {
    x = in.Real();
    y = in.Real();
    bulge = in.Real();
    return in.Ok();
}

bool c_PolyArcPoint2d::Write(RecordWriter& out) const {
    for (const double value : {x, y, bulge}) out.Real(value);
    return true;
}

c_PolyArc2d::c_PolyArc2d(int count) {
    reserve(count);
}

bool c_PolyArc2d::AddVertex(double x, double y, double bulge) {
    push_back({x, y, bulge});
    return true;
}

bool c_PolyArc2d::Read(RecordReader& in) {
    return ReadPoints(in, *this);
}

bool c_PolyArc2d::Write(RecordWriter& out) const {
    return WritePoints(out, *this);
}
