/*
 * Turns drawing polylines into plain points and the host's curves into polylines, and lengthens,
 * offsets or queries such curves. ShapeOf builds on VerticesOf, ExtendCurve2d calls itself for the
 * end pieces of a composite curve, and IsClosestPointInside falls back on GetNormalPoint. No state
 * is kept between calls: new curves belong to the caller, and other results go through output
 * parameters.
 */
#include "host/geometry/CurveUtilities.h"

#include <algorithm>

std::unique_ptr<AcGePolyline2d> NewAcGePolyline2d(const AcGePoint2dArray& points) {
    return std::make_unique<AcGePolyline2d>(points);
}

AcGePoint2dArray VerticesOf(const AcDbPolyline& polyline) {
    AcGePoint2dArray points;
    points.reserve(polyline.vertices().size() + 1);
    for (const BulgeVertex& vertex : polyline.vertices()) points.push_back(vertex.point);
    // Exact comparison: a closed polyline whose last vertex already repeats the first gets no
    // second copy. A closed square of four vertices gives five points.
    if (polyline.isClosed() && points.size() > 1 && points.back() != points.front())
        points.push_back(points.front());
    return points;
}

AcGePoint2dArray ShapeOf(const AcDbPolyline& polyline, double deviation, std::size_t most) {
    const AcGePoint2dArray vertices = VerticesOf(polyline);
    AcGePoint2dArray shape;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        shape.push_back(vertices[i]);
        if (i + 1 == vertices.size()) break;
        // After vertex i the shape holds i + 1 vertices plus the arc points, so the difference is
        // the number of arc points plus one. The check comes before an arc is sampled, so the last
        // one admitted may still run past `most`.
        if (shape.size() - i > most) continue;
        const auto arc = AcGeCircArc2d::ofBulge(vertices[i], vertices[i + 1], polyline.vertices()[i].bulge);
        if (!arc) continue;
        const auto along = SamplePoints(*arc, arc->interval().lower, arc->interval().upper, deviation);
        // The first and last samples are the two vertices, which the outer loop adds itself.
        // Writing k + 1 < size also copes with an empty result, where size - 1 would wrap around.
        for (std::size_t k = 1; k + 1 < along.size(); ++k) shape.push_back(along[k].point);
    }
    return shape;
}

std::unique_ptr<AcDbPolyline> NewAcDbPolylineFromCurve2d(const AcGeCurve2d& curve) {
    auto polyline = std::make_unique<AcDbPolyline>();
    const AcGeCurve2d* last = nullptr;
    const auto append = [&](const AcGeCurve2d& piece) {
        // Each arc or segment gives only its start, because the next piece's start serves as its
        // end. The last piece is remembered so that its end can close the row.
        last = &piece;
        if (piece.kind() == AcGeCurve2d::Kind::Arc)
            polyline->appendVertex(*piece.startPoint(), static_cast<const AcGeCircArc2d&>(piece).bulge());
        else if (piece.kind() == AcGeCurve2d::Kind::Segment)
            polyline->appendVertex(*piece.startPoint());
    };
    if (curve.kind() == AcGeCurve2d::Kind::Composite)
        for (const auto& piece : static_cast<const AcGeCompositeCurve2d&>(curve).pieces()) append(*piece);
    else
        append(curve);
    if (const auto end = last ? last->endPoint() : std::nullopt) polyline->appendVertex(*end);
    return polyline;
}

bool ExtendCurve2d(const AcGeCurve2d& curve, double extendStart, double extendEnd,
                   std::unique_ptr<AcGeCurve2d>& out) {
    if (curve.kind() == AcGeCurve2d::Kind::Segment) {
        const auto& segment = static_cast<const AcGeLineSeg2d&>(curve);
        const AcGeVector2d ahead = segment.direction().normal();
        // The new segment is built before the assignment releases what `out` held. The composite
        // case relies on this: it passes the same piece as source and as target.
        out = std::make_unique<AcGeLineSeg2d>(segment.p1() - ahead * extendStart,
                                              segment.p2() + ahead * extendEnd);
        return true;
    }
    if (curve.kind() != AcGeCurve2d::Kind::Composite) return false;

    AcGeCompositeCurve2d::Pieces pieces;
    for (const auto& piece : static_cast<const AcGeCompositeCurve2d&>(curve).pieces())
        pieces.push_back(piece->copy());
    // Work is done on copies, so a failure leaves `out` alone. With a single piece, front and back
    // are the same one and it is extended twice, once at each end.
    if (pieces.empty() || !ExtendCurve2d(*pieces.front(), extendStart, 0, pieces.front()) ||
        !ExtendCurve2d(*pieces.back(), 0, extendEnd, pieces.back()))
        return false;
    out = std::make_unique<AcGeCompositeCurve2d>(std::move(pieces));
    return true;
}

bool GetNormalPoint(const AcGeCurve2d& curve, const AcGePoint2d& p, AcGePointOnCurve2d& pointOnCurve) {
    const auto foot = curve.normalPoint(p, {1e-4, 1e-4});
    if (foot) pointOnCurve = *foot;
    return foot.has_value();
}

bool IsClosestPointInside(const AcGeCurve2d& curve, const AcGePoint2d& p, AcGePointOnCurve2d& pointOnCurve) {
    pointOnCurve = curve.closestPoint(p);
    const AcGeInterval all = curve.interval();
    // A nearest point between the ends is accepted at once. At an end, the search for a foot
    // decides, and a foot that is found replaces the end.
    const bool isEnd = pointOnCurve.parameter == all.lower || pointOnCurve.parameter == all.upper;
    return !isEnd || GetNormalPoint(curve, p, pointOnCurve);
}

void AppendOffsetPolyline(const AcDbPolyline& source, double distance, AcDbPolyline& target) {
    for (const BulgePath& parallel : OffsetPath(source.vertices(), source.isClosed(), distance))
        for (const BulgeVertex& vertex : parallel) target.appendVertex(vertex.point, vertex.bulge);
}

int GetYAtXInPointArray(const AcGePoint2dArray& points, double x, double& y) {
    if (points.empty() || x < points.front().x) return -1;
    // The search starts at the second point so that there is always one before the hit. A lone
    // point therefore gives 1 even for its own x.
    const auto next =
        std::find_if(points.begin() + 1, points.end(), [&](const AcGePoint2d& p) { return p.x >= x; });
    if (next == points.end()) return 1;
    const AcGePoint2d& before = *(next - 1);
    // For (0, 10) and (10, 20), x = 4 gives a share of 0.4 and y = 14. Equal x values get here
    // only when the line starts with a vertical step, and then the first height counts.
    const double share = next->x == before.x ? 0 : (x - before.x) / (next->x - before.x);
    y = before.y + share * (next->y - before.y);
    return 0;
}
