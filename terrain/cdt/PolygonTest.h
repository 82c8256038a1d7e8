#pragma once

#include "host/geometry/Extents2d.h"
#include "host/geometry/PolyLine2d.h"

#include <algorithm>

namespace cdt {

// Whether points lie in one of the polygons, which must outlive it. Most points are outside their extents,
// which is quickly seen.
class PolygonTest {
public:
    explicit PolygonTest(const std::vector<c_PolyLine2d*>& polygons) {
        for (const c_PolyLine2d* polygon : polygons) {
            c_Extents2d extents;
            polygon->GetExtents(extents);
            m_polygons.push_back({polygon, extents});
        }
    }

    bool Contains(const c_Point2d& p) const {
        return std::any_of(m_polygons.begin(), m_polygons.end(), [&](const Polygon& one) {
            return p.x >= one.extents.xmin - PointTolerance && p.x <= one.extents.xmax + PointTolerance &&
                   p.y >= one.extents.ymin - PointTolerance && p.y <= one.extents.ymax + PointTolerance &&
                   one.line->IsPointInside(p);
        });
    }

private:
    struct Polygon {
        const c_PolyLine2d* line;
        c_Extents2d extents;
    };
    std::vector<Polygon> m_polygons;
};

}  // namespace cdt
