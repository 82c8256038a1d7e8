#pragma once

#include "host/geometry/Point2d.h"

// A rectangle in the plan with sides along the axes. What fills one from geometry overwrites all four
// sides, or leaves them alone when there is no geometry.
struct c_Extents2d {
    double xmin = 0;
    double ymin = 0;
    double xmax = 0;
    double ymax = 0;

    // Widens the rectangle until it holds the point.
    void Include(const c_Point2d& p);

    // The sides in the order above: 32 bytes.
    static constexpr std::size_t RecordSize = 32;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};
