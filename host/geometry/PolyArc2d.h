#pragma once

#include "host/geometry/Point2d.h"

#include <vector>

// A vertex of a plan polyline that may have arcs. The bulge belongs to the segment from this vertex to the
// next: 0 for a straight, else tan(sweep / 4), positive counter-clockwise.
struct c_PolyArcPoint2d {
    double x = 0;
    double y = 0;
    double bulge = 0;

    c_Point2d GetPoint() const { return {x, y}; }

    // The fields in their order: 24 bytes.
    static constexpr std::size_t RecordSize = 24;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

// A plan polyline of straights and arcs.
class c_PolyArc2d : public std::vector<c_PolyArcPoint2d> {
public:
    // Empty, with room for so many vertices.
    explicit c_PolyArc2d(int count = 0);

    bool AddVertex(double x, double y, double bulge);

    // The count (int32) and the vertices. Read replaces the vertices; a record that can't be read leaves
    // none.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};
