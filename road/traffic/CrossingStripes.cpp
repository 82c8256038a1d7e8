// Where the stripes of a crossing lie.

#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Annotations.h"
#include "road/RoadObject.h"
#include "road/traffic/TrafficEquipment.h"

#include <algorithm>

namespace {

// Metres. Well above the rounding of national grids' coordinates, and far below what can be painted.
constexpr AcGeTol Tolerance{1e-6, 1e-6};
// Only a slip of the hand asks for more, and would keep the program busy for good.
constexpr std::size_t MostStripes = 10000;

// An offset copy of an edge. The point halfway along it stands for the whole line when distances
// between parallels are compared.
struct Parallel {
    std::unique_ptr<AcDbPolyline> line = std::make_unique<AcDbPolyline>();
    AcGePoint2d middle{};
};

std::optional<Parallel> MakeParallel(const AcDbPolyline* edge, double distance) {
    Parallel parallel;
    // A null edge appends nothing. Without a plan curve there is no parallel to return.
    if (edge) AppendOffsetPolyline(*edge, distance, *parallel.line);
    const std::unique_ptr<AcGeCurve2d> curve = parallel.line->planCurve();
    if (!curve) return std::nullopt;
    // Half the length is turned into a parameter first, because parameters needn't run evenly
    // along a polyline.
    parallel.middle = curve->pointAt(curve->parameterAtLength(0, curve->length() / 2));
    return parallel;
}

BulgePath PathThrough(const AcGePoint2dArray& points) {
    BulgePath path;
    for (const AcGePoint2d& point : points) path.push_back({point});
    return path;
}

std::unique_ptr<AcDbEntity> MakeStripe(const AcGePoint2dArray& points, bool asOutline) {
    // The points end with the first one again, so the outline closes by itself.
    if (asOutline) return std::make_unique<AcDbPolyline>(PathThrough(points));
    auto hatch = std::make_unique<AcDbHatch>();
    hatch->appendLoop(PathThrough(points));
    return hatch;
}

}  // namespace

std::optional<AcGePoint2d> FindOnlyCrossing(const AcDbEntity& edge, const AcGeLine2d& line) {
    const std::unique_ptr<AcGeCurve2d> curve = edge.planCurve();
    if (!curve) return std::nullopt;
    const std::vector<CurveCrossing2d> crossings = Intersect(*curve, line);
    // With two crossings, as on a strongly curved edge, it would be unclear which one bounds the
    // stripes, so that counts as none.
    return crossings.size() == 1 ? std::optional(crossings[0].point) : std::nullopt;
}

double GetPolygonArea(const AcGePoint2dArray& points) {
    return points.empty() ? -1 : AreaOfPath(PathThrough(points));
}

bool c_RuRdPrehod::CanHaveStripes() const {
    // The gap may be negative as long as the pitch stays above zero: 0.5 with -0.2 still moves
    // each stripe on by 0.3. A sine near zero means stripes along the line itself, whose length
    // would grow without limit in CalcStripe.
    return m_hasParameters && m_width > 0 && m_stripeWidth > 0 && m_stripeWidth + m_gap > 0 &&
           !m_firstPoint.isEqualTo(m_secondPoint, Tolerance) &&
           std::sin(m_stripeAngle) > Tolerance.equalVector;
}

bool c_RuRdPrehod::CalcBoundary() {
    // Cleared first, so that after a failure the boundary is empty, which CalcStripes takes as no
    // stripes.
    m_boundary.clear();
    const double edgeOffset = m_road.GetPrometneOznake().GetNastavitve().edgeOffset;
    if (!CanHaveStripes() || !CreateOffsetCurves(m_firstOffset, m_secondOffset, edgeOffset, true))
        return false;

    // The long sides run parallel to the line through the two points, half the width to either
    // side: 2 m each for a width of 4 m.
    const AcGeVector2d half = (m_secondPoint - m_firstPoint).normal().right() * (m_width / 2);
    const AcGeLine2d right(m_firstPoint + half, m_secondPoint + half);
    const AcGeLine2d left(m_firstPoint - half, m_secondPoint - half);
    const auto a1 = FindOnlyCrossing(*m_firstOffset, right), a2 = FindOnlyCrossing(*m_firstOffset, left);
    const auto b1 = FindOnlyCrossing(*m_secondOffset, right), b2 = FindOnlyCrossing(*m_secondOffset, left);
    if (!a1 || !a2 || !b1 || !b2) return false;
    // The corners go round in order: along the first edge, down the left side, back along the
    // second edge and up the right side. Another order could make the outline cross itself.
    m_boundary = {*a1, *a2, *b2, *b1, *a1};
    return true;
}

bool c_RuRdPrehod::CreateOffsetCurves(std::unique_ptr<AcDbPolyline>& first,
                                      std::unique_ptr<AcDbPolyline>& second, double distance,
                                      bool inner) const {
    first.reset();
    second.reset();
    // Which side a positive distance falls on depends on the direction in which the edge was
    // drawn, so both sides are made for each edge.
    std::optional<Parallel> ofFirst[] = {MakeParallel(m_firstEdge.get(), distance),
                                         MakeParallel(m_firstEdge.get(), -distance)};
    std::optional<Parallel> ofSecond[] = {MakeParallel(m_secondEdge.get(), distance),
                                          MakeParallel(m_secondEdge.get(), -distance)};
    // All four are needed for the comparison below, even though two are handed out.
    if (!ofFirst[0] || !ofFirst[1] || !ofSecond[0] || !ofSecond[1]) return false;

    // The pair whose middles are closest is the inner one. For straight edges at 0 and 7 m and a
    // distance of 0.5, the middles lie 6, 7, 7 and 8 m apart, and the 6 belongs to the lines at
    // 0.5 and 6.5. The outer pair is then -0.5 and 7.5.
    const auto [i, j] = std::ranges::min(
        {std::pair(0, 0), std::pair(0, 1), std::pair(1, 0), std::pair(1, 1)}, {}, [&](const auto& pair) {
            return ofFirst[pair.first]->middle.distanceTo(ofSecond[pair.second]->middle);
        });
    first = std::move(ofFirst[inner ? i : 1 - i]->line);
    second = std::move(ofSecond[inner ? j : 1 - j]->line);
    return true;
}

bool c_RuRdPrehod::CalcStripe(double s, AcGePoint2dArray& clipped, bool& stop) const {
    if (!CanHaveStripes()) return false;
    const AcGeVector2d along = (m_secondPoint - m_firstPoint).normal();
    const AcGeVector2d halfWidth = along * (m_stripeWidth / 2);
    // Dividing by the sine makes a slanting stripe long enough to reach both long sides. With a
    // width of 4 m and a slant of 30 degrees, half the length is 2 / 0.5 = 4 m.
    const AcGeVector2d halfLength = along.rotatedBy(m_stripeAngle) * (m_width / 2 / std::sin(m_stripeAngle));
    const AcGePoint2d centre = m_firstPoint + along * s;
    const AcGePoint2d head = centre + halfLength, foot = centre - halfLength;
    // The ends run parallel to the line between the two points, and the stripe width is measured
    // along that line. At 30 degrees a width of 0.5 m leaves a stripe 0.25 m thick.
    clipped = ClipPolygon(
        {head + halfWidth, foot + halfWidth, foot - halfWidth, head - halfWidth, head + halfWidth},
        m_boundary);

    const auto isKept = [&](const AcGePoint2d& corner) {
        // Clipping may round the coordinates, so corners are compared within the tolerance.
        return std::ranges::any_of(clipped,
                                   [&](const auto& kept) { return kept.isEqualTo(corner, Tolerance); });
    };
    const auto isWholeOnReferenceLine = [&](const AcGePoint2d& end) {
        // One corner is enough to test against the reference line, because that line is a long
        // side and so parallel to the stripe's end.
        return isKept(end + halfWidth) && isKept(end - halfWidth) &&
               m_referenceLine.parameterOf(end + halfWidth, Tolerance);
    };
    // The reference line may be on either side, so head and foot are both tried. A stripe cut only
    // at its other end is still painted.
    stop = !isWholeOnReferenceLine(head) && !isWholeOnReferenceLine(foot);
    return true;
}

std::vector<AcGePoint2dArray> c_RuRdPrehod::CalcRun(double start, double step) const {
    std::vector<AcGePoint2dArray> stripes;
    AcGePoint2dArray stripe;
    bool stop = false;
    // CalcStripe must come first in the condition, as it fills the stripe and the flag that the
    // other tests read. The run ends at the first stripe that fails, and none beyond it is tried.
    for (double s = start; CalcStripe(s, stripe, stop) && !stop && GetPolygonArea(stripe) > 0; s += step) {
        // Past the limit the whole run is dropped, not just its tail.
        if (stripes.size() == MostStripes) return {};
        stripes.push_back(stripe);
    }
    return stripes;
}

std::vector<AcGePoint2dArray> c_RuRdPrehod::CalcStripes() const {
    // A boundary exists only once both offset lines do, so this check also guards their use below.
    if (m_boundary.empty()) return {};
    const double pitch = m_stripeWidth + m_gap;
    // The first stripe has its middle on the first point, and the others follow towards the
    // second.
    if (!m_symmetric) return CalcRun(0, pitch);

    const AcGeLine2d middleLine(m_firstPoint, m_secondPoint);
    const auto from = FindOnlyCrossing(*m_firstOffset, middleLine);
    const auto to = FindOnlyCrossing(*m_secondOffset, middleLine);
    if (!from || !to) return {};
    // The last stripe needs no gap after it, and one that fits exactly does so on a road of any heading.
    const double fitting = std::floor((from->distanceTo(*to) + m_gap + Tolerance.equalPoint) / pitch);
    // Half the distance between the first and last middles. For 6 m between the edges, with
    // stripes and gaps of 0.5, (6 + 0.5) / 1 gives 6 stripes, and their middles run from -2.5 to
    // 2.5 about the first point.
    const double outermost = (fitting - 1) * pitch / 2;
    const std::vector<AcGePoint2dArray> stripes = CalcRun(-outermost, pitch);
    // A run whose very first stripe is cut comes back empty, so a second one starts from the
    // opposite end and steps back.
    return stripes.empty() ? CalcRun(outermost, -pitch) : stripes;
}

bool c_RuRdPrehod::AddStripe(const AcGePoint2dArray& points, std::string_view blockName) const {
    std::unique_ptr<AcDbEntity> stripe =
        MakeStripe(points, m_road.GetPrometneOznake().GetNastavitve().outlineStripes);
    AcDbObjectId block;
    // The stripe is appended only when the block is found; otherwise it is discarded on return.
    return GetGraphicalInterface().GetBlockId(blockName, block) &&
           c_ObjectArxGraphInt::AppendToBlock(block, stripe);
}
