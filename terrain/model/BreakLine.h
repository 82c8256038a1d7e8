#pragma once

#include "host/geometry/Extents2d.h"
#include "host/geometry/PolyArc3d.h"

#include <string>
#include <string_view>

// A break line that the terrain application keeps beside the database: design objects find where they cross
// it.
struct c_RuTrNamed3dBreakLine {
    explicit c_RuTrNamed3dBreakLine(std::string_view name = {}) : name(name) {}

    // Whoever changes the vertices calls this.
    void UpdateExtents() { vertices.GetExtents(extents); }
    // Appends the points where a plan line crosses this one, with their heights, and gives their number.
    int GetLineIntersections(const c_Line2d& line, c_PolyLine25d& out) const {
        return vertices.GetLineIntersections(line, out);
    }

    // Version 2. Read takes all versions.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

    c_PolyArc3d vertices;
    std::string name;
    c_Extents2d extents;  // around vertices and arcs
};

// The nameless break line of old projects: its extents, then its vertices.
c_PolyArc3d ReadOldBreakLine(RecordReader& in);
// No such record is shorter.
inline constexpr std::size_t SmallestOldBreakLine = c_Extents2d::RecordSize + 4;
