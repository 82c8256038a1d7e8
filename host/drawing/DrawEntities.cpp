#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"

namespace {

// A dimension shows what it measures.
constexpr std::string_view MeasuredValue = "<>";

std::unique_ptr<AcDbPolyline> MakePolyline(const c_PolyLine2d& points, bool closed) {
    auto polyline = std::make_unique<AcDbPolyline>(BulgePath(), closed);
    points.ToAcDbPolyline(*polyline);
    return polyline;
}

}  // namespace

bool c_ObjectArxGraphInt::AddLine(const AcGePoint3d& p1, const AcGePoint3d& p2, std::string_view layer,
                                  int colour, std::string_view linetype) {
    AcDbObjectId id;
    return AddLineGetId(id, p1, p2, layer, colour, linetype);
}

bool c_ObjectArxGraphInt::AddLineGetId(AcDbObjectId& id, const AcGePoint3d& p1, const AcGePoint3d& p2,
                                       std::string_view layer, int colour, std::string_view linetype) {
    auto line = std::make_unique<AcDbLine>(WithOrigin(p1), WithOrigin(p2));
    line->setLinetype(linetype);
    id = Draw(std::move(line), layer, colour);
    return bool(id);
}

bool c_ObjectArxGraphInt::AddLineToBlock(const AcDbObjectId& block, const AcGePoint3d& p1,
                                         const AcGePoint3d& p2, std::string_view layer, int colour,
                                         std::string_view linetype) {
    std::unique_ptr<AcDbEntity> line = std::make_unique<AcDbLine>(WithOrigin(p1), WithOrigin(p2));
    line->setLinetype(linetype);
    SetLook(*line, layer, colour, {});
    const AcDbObjectId id = AppendToBlock(block, line);
    return id && AddToObjectGroup(id);
}

bool c_ObjectArxGraphInt::AddPolylineEntity(std::unique_ptr<AcDbPolyline>& polyline, std::string_view layer,
                                            int colour) {
    if (!polyline || !GetCurrentDatabase()) return false;
    polyline->move({m_originX, m_originY, 0});
    return bool(Draw(std::move(polyline), layer, colour));
}

bool c_ObjectArxGraphInt::AddPolyline(const c_PolyLine2d& points, bool closed, std::string_view layer,
                                      int colour, double width, std::string_view linetype) {
    if (points.empty()) return false;
    auto polyline = MakePolyline(points, closed);
    polyline->setThickness(width);
    polyline->setLinetype(linetype);
    return AddPolylineEntity(polyline, layer, colour);
}

bool c_ObjectArxGraphInt::AddPolylineWithXData(const c_PolyLine2d& points, bool closed,
                                               const AcDbObjectId& layer, const ResultBuffer& xdata,
                                               int colour) {
    if (points.empty()) return false;
    auto polyline = MakePolyline(points, closed);
    polyline->setLayer(layer);
    if (!xdata.empty()) polyline->setXData(xdata);
    return AddPolylineEntity(polyline, {}, colour);
}

bool c_ObjectArxGraphInt::AddPolyArc(const c_PolyArc2d& vertices, bool closed, const AcDbObjectId& layer,
                                     int colour, double width, std::string_view linetype) {
    if (vertices.empty()) return false;
    c_PolyLine2d points;
    for (const c_PolyArcPoint2d& vertex : vertices) points.AddPoint(vertex.GetPoint());
    auto polyline = MakePolyline(points, closed);
    polyline->setLayer(layer);
    polyline->setThickness(width);
    polyline->setLinetype(linetype);
    return AddPolylineEntity(polyline, {}, colour);
}

bool c_ObjectArxGraphInt::AddLwPolyline(AcDbObjectId& id, const AcGePoint2dArray& points,
                                        std::string_view layer, int colour, double,
                                        std::string_view linetype) {
    id = {};
    if (points.empty()) return false;
    auto polyline = std::make_unique<AcDbPolyline>();
    for (const AcGePoint2d& point : points) polyline->appendVertex(point);
    polyline->setLinetype(linetype);
    id = Draw(std::move(polyline), layer, colour);
    return bool(id);
}

bool c_ObjectArxGraphInt::Add3dPolyline(AcDbObjectId& id, const AcGePoint3dArray& points,
                                        std::string_view layer, int colour, double,
                                        std::string_view linetype) {
    id = {};
    if (points.empty()) return false;
    auto polyline = std::make_unique<AcDb3dPolyline>(points);
    polyline->setLinetype(linetype);
    id = Draw(std::move(polyline), layer, colour);
    return bool(id);
}

bool c_ObjectArxGraphInt::Add3dPolylineFromPoints(const std::vector<c_Point25d>& points,
                                                  const AcDbObjectId& layer, const ResultBuffer& xdata,
                                                  int colour) {
    if (points.empty()) return false;
    auto polyline = std::make_unique<AcDb3dPolyline>(AcGePoint3dArray(points.begin(), points.end()));
    polyline->setLayer(layer);
    return bool(Draw(std::move(polyline), {}, colour, xdata));
}

bool c_ObjectArxGraphInt::AddSolid(const AcGePoint3d& p1, const AcGePoint3d& p2, const AcGePoint3d& p3,
                                   const AcGePoint3d& p4, std::string_view layer) {
    auto solid = std::make_unique<AcDbSolid>(WithOrigin(p1), WithOrigin(p2), WithOrigin(p3), WithOrigin(p4));
    return bool(Draw(std::move(solid), layer));
}

bool c_ObjectArxGraphInt::AddEllipse(const c_Point2d& centre, const c_Point2d& majorAxis, double radiusRatio,
                                     double startAngle, double endAngle, std::string_view layer) {
    const AcGeVector3d axis{majorAxis.x, majorAxis.y, 0};
    // Other programs refuse a drawing with an ellipse that isn't one.
    if (axis == AcGeVector3d() || !(radiusRatio > 0 && radiusRatio <= 1)) return false;
    auto ellipse = std::make_unique<AcDbEllipse>(WithOrigin(centre), axis, radiusRatio, startAngle, endAngle);
    return bool(Draw(std::move(ellipse), layer));
}

AcDbObjectId c_ObjectArxGraphInt::AddCircle(AcDbObjectId& id, const c_Point2d& centre, double radius,
                                            std::string_view layer, int colour, const ResultBuffer& xdata) {
    return id = Draw(std::make_unique<AcDbCircle>(WithOrigin(centre), radius), layer, colour, xdata);
}

bool c_ObjectArxGraphInt::AddArc(const c_Arc2d& arc, std::string_view layer, int colour) {
    // The host would draw an arc without length as a whole circle.
    if (!arc.valid || arc.GetLength() == 0) return false;
    double start = arc.startAngle;
    double end = arc.endAngle;
    if (arc.direction == c_Arc2d::Clockwise) std::swap(start, end);
    return bool(
        Draw(std::make_unique<AcDbArc>(WithOrigin(arc.centre), arc.radius, start, end), layer, colour));
}

bool c_ObjectArxGraphInt::AddAlignedDimension(const AcGePoint3d& p1, const AcGePoint3d& p2,
                                              const AcGePoint3d& dimLinePoint, std::string_view layer, int,
                                              const ResultBuffer& xdata) {
    auto dimension = std::make_unique<AcDbAlignedDimension>(
        WithOrigin(p1), WithOrigin(p2), WithOrigin(dimLinePoint), MeasuredValue, AcDbObjectId());
    return bool(Draw(std::move(dimension), layer, ColourByLayer, xdata));
}

bool c_ObjectArxGraphInt::AddRotatedDimension(double rotation, const AcGePoint3d& p1, const AcGePoint3d& p2,
                                              const AcGePoint3d& dimLinePoint, std::string_view layer, int,
                                              const ResultBuffer& xdata, const AcDbObjectId& style) {
    auto dimension = std::make_unique<AcDbRotatedDimension>(rotation, WithOrigin(p1), WithOrigin(p2),
                                                            WithOrigin(dimLinePoint), MeasuredValue, style);
    return bool(Draw(std::move(dimension), layer, ColourByLayer, xdata));
}

bool c_ObjectArxGraphInt::DrawMarker(const AcGePoint3d& point, std::string_view label, std::string_view layer,
                                     std::string_view style) {
    constexpr double ArrowSize = 0.17;
    constexpr double BarLength = 1.2;
    const AcGePoint3d left = point + AcGeVector3d{-ArrowSize, ArrowSize, 0};
    const AcGePoint3d right = point + AcGeVector3d{ArrowSize, ArrowSize, 0};
    AddLine(left, point, layer, ColourByLayer, {});
    AddLine(right, point, layer, ColourByLayer, {});
    AddLine(left, left + AcGeVector3d{BarLength, 0, 0}, layer, ColourByLayer, {});
    const AcGePoint3d place = point + AcGeVector3d{0.5, 0.2, 0};
    return AddText(label, place, layer, style, 0.2, 0, TextHorizontal::Centre, TextVertical::Bottom, place,
                   {});
}

bool c_ObjectArxGraphInt::RotatePointAbout(const c_Point2d& base, c_Point2d& point, double angle) {
    const AcGePoint2d centre = base;
    point = centre + (AcGePoint2d(point) - centre).rotatedBy(angle);
    return true;
}
