#pragma once

#include "host/geometry/Point2d.h"

#include <vector>

struct c_Extents2d;
struct c_Line2d;
class c_PolyLine25d;

// A vertex with a height and the bulge of the segment from here to the next one: 0 for a straight, else
// tan(sweep / 4), positive counter-clockwise.
struct c_PolyArcPoint3d : c_Point25d {
    double bulge = 0;

    c_PolyArcPoint3d() = default;
    c_PolyArcPoint3d(double x, double y, double z, double bulge) : c_Point25d(x, y, z), bulge(bulge) {}

    // Length of the segment from here to `next`, seen from above.
    double GetSegmentLength(const c_PolyArcPoint3d& next) const;

    // x, y, z and the bulge: 32 bytes.
    static constexpr std::size_t RecordSize = 32;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

// A polyline of straights and arcs with heights, as break lines are. Between two vertices the height changes
// evenly with the length travelled in the plan.
class c_PolyArc3d : public std::vector<c_PolyArcPoint3d> {
public:
    using std::vector<c_PolyArcPoint3d>::vector;

    bool AddVertex(double x, double y, double z, double bulge);
    void RemoveAll() { clear(); }
    void CopyFrom(const c_PolyArc3d& other) { *this = other; }

    // The rectangle around vertices and arcs; untouched when there is no vertex.
    void GetExtents(c_Extents2d& extents) const;

    // Appends the points where a plan line crosses this one, with their heights, and gives their number. A
    // crossing at a vertex inside the polyline belongs to both segments there and comes twice.
    int GetLineIntersections(const c_Line2d& line, c_PolyLine25d& out) const;

    // The count (int32) and the vertices. Read replaces the vertices; a record that can't be read leaves
    // none.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};
