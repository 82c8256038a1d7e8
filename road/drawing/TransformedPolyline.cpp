/*
 * Cuts a polyline at its arcs and adds the pieces to the drawing in the order of its vertices.
 * Straights are gathered into a run until an arc or the last vertex ends it, while each arc is
 * worked out from its circle, which unequal scales turn into an ellipse.
 */
#include "road/drawing/TransformedPolyline.h"

#include "alignment/polylines/StationPolyline.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Curves.h"

namespace {

AcGePoint2d Shown(AcGePoint2d point, const c_Transform2d& view) {
    view.ApplyToAcGePoint2d(point);
    return point;
}

// Null when the arc has no size in the view.
std::unique_ptr<AcDbEntity> NewEllipse(const AcDbPolyline& source, int index, const c_Transform2d& view) {
    c_Arc2d arc;
    if (!GetPolylineSegmentArc(source, index, arc)) return nullptr;
    const double rx = std::abs(arc.radius * view.scaleX), ry = std::abs(arc.radius * view.scaleY);
    if (!(rx > 0 && ry > 0)) return nullptr;

    // The major axis has to be the longer one, as the ratio may not exceed 1. A radius of 10 under
    // scales 1 and 2 gives the axis (0, 20) and the ratio 0.5.
    const bool isTall = rx <= ry;
    const AcGePoint2d centre = Shown(arc.centre, view);
    // Dividing by the radii gives the ellipse's parameter rather than the angle seen in the view.
    // On a tall one it counts from the top, so the point furthest right has -90 degrees.
    const auto parameterAt = [&](int vertex) {
        const AcGeVector2d way = Shown(source.pointAt(vertex), view) - centre;
        return isTall ? std::atan2(-way.x / rx, way.y / ry) : std::atan2(way.y / ry, way.x / rx);
    };
    // An ellipse runs counter-clockwise, and a view that mirrors reverses the arc.
    const double bulge = source.bulgeAt(index);
    const double start = parameterAt(bulge * view.scaleX * view.scaleY > 0 ? index : index + 1);
    // A bulge is the tangent of a quarter of the arc's angle, so 1 gives a half circle. Scaling
    // leaves this span of the parameter as it is, and adding it to the start keeps the end behind
    // the start.
    const double sweep = 4 * std::atan(std::abs(bulge));
    return std::make_unique<AcDbEllipse>(AcGePoint3d{centre.x, centre.y, 0},
                                         isTall ? AcGeVector3d{0, ry, 0} : AcGeVector3d{rx, 0, 0},
                                         isTall ? rx / ry : ry / rx, start, start + sweep);
}

}  // namespace

void AddTransformedPolyline(const AcDbPolyline& source, const c_Transform2d& view, std::string_view layer,
                            int colour, const ResultBuffer& link) {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcGeVector2d origin;
    drawing.GetOrigin(origin.x, origin.y);

    BulgePath straights;
    for (int i = 0; i < source.numVerts(); ++i) {
        straights.push_back({Shown(source.pointAt(i), view) + origin});
        const bool isLast = i + 1 == source.numVerts();
        // With a bulge at vertex 2 of 0 to 4, the run 0-1-2 is drawn, then the arc 2-3, and vertex
        // 3 begins the run 3-4. Between two adjoining arcs the run has a single vertex and is
        // dropped.
        if (!isLast && source.bulgeAt(i) == 0) continue;

        if (straights.size() > 1) {
            std::unique_ptr<AcDbEntity> run = std::make_unique<AcDbPolyline>(straights);
            drawing.AppendEntity(run, layer, colour, link);
        }
        straights.clear();
        if (auto ellipse = NewEllipse(source, i, view)) drawing.AppendEntity(ellipse, layer, colour, link);
    }
}
