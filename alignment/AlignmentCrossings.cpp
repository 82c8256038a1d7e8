/*
 * Finds where an alignment meets other geometry: a polyline along its whole length, or an entity
 * along the normal at one station. For a polyline, boxes from the lookup first rule out what can't
 * meet it. The finder then crosses the remaining elements and straights and collects points with
 * stations, which are sorted by distance if asked and evaluated as positions. Elements are crossed
 * by their outlines, in which chords stand for transitions, so a hit is projected back onto the
 * alignment, dropped if it lies too far off, and otherwise corrected along the tangent where
 * needed.
 */
#include "alignment/Alignment.h"
#include "alignment/CurveLookup.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Angles.h"
#include "host/geometry/Line2d.h"

namespace {

struct Crossing {
    c_Point2d point;
    double stac;
};

// How far a crossing with an element's outline may lie off the alignment: the chords of a transition, a
// hundredth of it each, cut its bend short.
double OutlineTolerance(const c_RuMnKrivina& krivina) {
    constexpr double Least = 0.01;
    if (!(krivina.GetRadij() > 0)) return Least;
    // A chord c lies up to c² / 8R off its arc. A transition of 200 m has chords of 2 m, which at
    // radius 20 gives 4 / 160 = 0.025 m; at radius 100 the 0.005 m give way to the least value.
    const double chord = std::max(krivina.GetDolzinaPrehodnice1(), krivina.GetDolzinaPrehodnice2()) / 100;
    return std::max(Least, chord * chord / (8 * krivina.GetRadij()));
}

AcGeBoundBlock2d BoxAround(const AcDbPolyline& polyline) {
    AcGeBoundBlock2d box;
    for (const BulgeVertex& vertex : polyline.vertices()) {
        // An arc can reach beyond the box of its end points, so a single bulge calls for the
        // curve's own box.
        if (vertex.bulge != 0) return polyline.planCurve()->boundBlock();
        box.extend(vertex.point);
    }
    return box;
}

// Collects the places where one polyline crosses the pieces of an alignment.
class CrossingFinder {
public:
    CrossingFinder(const c_RuMnAlignment& alignment, const AcDbPolyline& polyline, Extend extend)
        : m_alignment(alignment),
          m_polyline(polyline),
          m_box(BoxAround(polyline)),
          m_extendPolyline(extend == Extend::First || extend == Extend::Both),
          m_extendPiece(extend == Extend::Second || extend == Extend::Both) {}

    // Only rules out: after true there may still be no crossing. Needs at least two vertices,
    // which IntersectWithPolyline checks. The box of a lone slanting segment is coarse, so its
    // line is tested as well.
    bool MayMeet(const AcGeBoundBlock2d& box) const {
        if (box.isEmpty()) return false;
        const int lastSegment = m_polyline.numVerts() - 2;
        if (m_extendPolyline && (MayRunThrough(0, box) || MayRunThrough(lastSegment, box))) return true;
        return !m_box.isDisjoint(box) && (lastSegment > 0 || m_polyline.isClosed() || MayRunThrough(0, box));
    }

    void CrossCurve(const c_RuMnKrivina& krivina) {
        c_RuMnAlgnPolyline outline;
        krivina.AddToAlgnPolyline(outline);
        const auto curve = outline.planCurve();
        if (!curve) return;
        for (const CurveCrossing2d& hit :
             IntersectExtended(Curve(), m_extendPolyline, *curve, m_extendPiece)) {
            c_Point2d foot;
            double stac = 0;
            if (!m_alignment.GetStacAtPoint(hit.point, foot, stac)) continue;
            // Drops hits that belong to no place on the alignment, such as those far out on an
            // extended piece.
            if (foot.GetDistanceTo(hit.point) >= OutlineTolerance(krivina)) continue;
            crossings.push_back({hit.point, foot.IsEqual(hit.point) ? stac : Refined(stac)});
        }
    }

    void CrossStraightBefore(const c_RuMnKrivina& krivina) {
        const std::optional<c_Line2d> straight = krivina.GetStraightBefore();
        // Some micrometres of straight may part two arcs, and a line can run through them too.
        if (!straight || straight->p1.GetDistanceTo(straight->p2) == 0) return;
        const AcGeLineSeg2d segment(straight->p1, straight->p2);
        // Straights aren't lengthened, whatever the extend mode. A hit 30 m along one that starts
        // at station 120 has station 150.
        for (const CurveCrossing2d& hit : IntersectExtended(Curve(), m_extendPolyline, segment, false))
            crossings.push_back(
                {hit.point, krivina.GetPrev()->GetEndStac() + straight->p1.GetDistanceTo(hit.point)});
    }

    std::vector<Crossing> crossings;

private:
    const AcGeCurve2d& Curve() {
        if (!m_curve) m_curve = m_polyline.planCurve();
        return *m_curve;
    }

    // Whether a segment, were it without ends, could run through the box.
    bool MayRunThrough(int segment, const AcGeBoundBlock2d& box) const {
        if (m_polyline.bulgeAt(segment) != 0) return true;
        const AcGePoint2d start = m_polyline.pointAt(segment);
        const AcGeVector2d along = m_polyline.pointAt(segment + 1) - start;
        const AcGeVector2d half = (box.maxPoint() - box.minPoint()) * 0.5;
        // Half the box's size seen across the segment, scaled by the segment's length as the cross
        // product is. For a box from (0, 0) to (2, 2) and a segment (1, 0) the reach is 1. If the
        // segment starts at (0, 3), the cross product is -2, so its line misses the box.
        const double reach = std::abs(along.x) * half.y + std::abs(along.y) * half.x;
        return std::abs(along.cross(box.minPoint() + half - start)) <= reach;
    }

    // From the crossing with a chord to that with the curve, by way of the curve's tangent.
    double Refined(double stac) {
        // A tangent of half a metre to either side stands for the curve. A hit 0.02 m ahead of
        // station 100 gives 100.02, held within the alignment's ends. With no hit, or several, the
        // station stays as it was.
        constexpr double Reach = 0.5;
        c_Point2d point;
        double angle = 0;
        if (!m_alignment.GetPointAtStac(stac, point, &angle)) return stac;
        const AcGeVector2d along{std::cos(angle), std::sin(angle)};
        const AcGePoint2d middle = point;
        const AcGeLineSeg2d tangent(middle - along * Reach, middle + along * Reach);
        const auto hits = IntersectExtended(Curve(), m_extendPolyline, tangent, false);
        if (hits.size() != 1) return stac;
        return std::max(0.0, std::min(stac + along.dot(hits[0].point - middle), m_alignment.GetEndStac()));
    }

    const c_RuMnAlignment& m_alignment;
    const AcDbPolyline& m_polyline;
    std::unique_ptr<AcGeCurve2d> m_curve;  // made when the first piece comes near it: most axes lie elsewhere
    AcGeBoundBlock2d m_box;
    bool m_extendPolyline;
    bool m_extendPiece;
};

}  // namespace

int c_RuMnAlignment::IntersectWithPolyline(const AcDbPolyline& polyline,
                                           std::span<c_RuMnAlgnStacPoint> results, Extend extend,
                                           const c_Point2d* nearestTo) const {
    if (IsEmpty() || polyline.numVerts() < 2) return 0;
    CrossingFinder finder(*this, polyline, extend);
    if (!finder.MayMeet(Lookup().BoxOfAll())) return 0;
    std::vector<Crossing>& crossings = finder.crossings;
    // The nearest crossing may come with the last element, so with nearestTo the loop runs to the
    // end. Without it the loop stops once the results can be filled; one element may still bring
    // more than fit, hence the minimum below.
    for (int i = 0; i < GetCount() && (nearestTo || crossings.size() < results.size()); ++i) {
        if (finder.MayMeet(Lookup().BoxOfCurve(i))) finder.CrossCurve(*GetKrivinaAt(i));
        if (finder.MayMeet(Lookup().BoxOfStraight(i))) finder.CrossStraightBefore(*GetKrivinaAt(i));
    }
    if (nearestTo)
        std::ranges::stable_sort(crossings, {},
                                 [&](const Crossing& one) { return one.point.GetDistanceTo(*nearestTo); });

    const std::size_t count = std::min(crossings.size(), results.size());
    for (std::size_t i = 0; i < count; ++i) GetPositionAtStac(results[i], crossings[i].stac);
    return static_cast<int>(count);
}

bool c_RuMnAlignment::IntersectNormalAtStac(double stac, const AcDbEntity& entity, c_Point2d& out,
                                            Extend extend, bool nearest, double lengthA,
                                            double lengthB) const {
    c_Point2d point;
    double angle = 0;
    if (!GetPointAtStac(stac, point, &angle)) return false;
    const double across = GetReadableTextAngle(angle + std::numbers::pi / 2);
    const AcGeVector2d forwards{std::cos(across), std::sin(across)};
    const AcGePoint2d base = point;
    // With across at 90°, a base of (100, 0), lengthA 5 and lengthB 10, it runs from (100, 10) to
    // (100, -5).
    const AcDbPolyline normal({{base + forwards * lengthB, 0}, {base - forwards * lengthA, 0}});

    const AcGePoint2dArray hits = IntersectEntities(normal, entity, extend);
    if (hits.empty()) return false;
    const auto distance = [&](const AcGePoint2d& hit) { return hit.distanceTo(base); };
    out = nearest ? std::ranges::min(hits, {}, distance) : hits.front();
    return true;
}
