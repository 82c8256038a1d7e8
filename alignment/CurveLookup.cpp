/*
 * Gathers boxes and limits once in the constructor, and measures feet on the live elements when
 * asked. Each element gives two pieces, its curve at an even index and the straight before it at
 * the next odd one. Nearest measures pieces through the tree over their boxes, while a station or
 * x is searched for in rising limits. WalkTowards takes its first piece from the station limits,
 * then goes from neighbour to neighbour.
 */
#include "alignment/CurveLookup.h"

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "host/geometry/Line2d.h"

namespace {

// An element's own extents let its arcs bow out. A line of a given length between two points stays within
// the ellipse that has them as its foci.
AcGeBoundBlock2d EnclosingBox(const c_RuMnKrivina& krivina) {
    // A cubic parabola is a little longer than it says.
    constexpr double LengthReserve = 1.01;

    AcGeBoundBlock2d box;
    c_Point2d start, end;
    if (krivina.GetZacetek(start) && krivina.GetKonec(end)) {
        const double length = krivina.GetLength() * LengthReserve, chord = start.GetDistanceTo(end);
        box = {start, end};
        // Half the minor axis, which is no less than what the ellipse reaches beyond its foci:
        // length 50 and chord 30 give 20, against 10 past each focus. Rounding can make the chord
        // the longer one, hence the max.
        box.grow(std::sqrt(std::max(0.0, length * length - chord * chord)) / 2);
    }
    c_Extents2d extents;
    krivina.GetExtents(extents);
    box.extend({{extents.xmin, extents.ymin}, {extents.xmax, extents.ymax}});
    box.grow(PointTolerance);
    return box;
}

AcGeBoundBlock2d BoxOfStraightBefore(const c_RuMnKrivina& krivina) {
    const std::optional<c_Line2d> straight = krivina.GetStraightBefore();
    if (!straight) return {};
    AcGeBoundBlock2d box(straight->p1, straight->p2);
    box.grow(2 * PointTolerance);  // a foot may lie just beyond an end
    return box;
}

std::vector<AcGeBoundBlock2d> BoxesOf(const c_RuMnAlignment& alignment) {
    std::vector<AcGeBoundBlock2d> boxes;
    // An element without a straight still gets an empty box, or the indices of all later pieces
    // would shift.
    for (const c_RuMnKrivina& krivina : alignment.Items()) {
        boxes.push_back(EnclosingBox(krivina));
        boxes.push_back(BoxOfStraightBefore(krivina));
    }
    return boxes;
}

// The binary search needs rising limits. Starts at 100 and then 90 both give 100 plus the
// tolerance, and a start of -INFINITY takes over the limit before it.
void AddLimit(std::vector<double>& limits, double start) {
    const double before = limits.empty() ? -INFINITY : limits.back();
    limits.push_back(std::max(before, start + StationTolerance));
}

// For a straight the range runs backwards where the previous element ends beyond this start;
// WalkTowards then takes it for a point.
std::pair<double, double> StationsOf(const c_RuMnKrivina& krivina, bool isStraightBefore) {
    if (!isStraightBefore) return {krivina.GetStac(), krivina.GetEndStac()};
    return {krivina.GetPrev() ? krivina.GetPrev()->GetEndStac() : 0, krivina.GetStac()};
}

CurveLookup::Foot FootOnCurve(c_RuMnKrivina& krivina, const c_Point2d& p) {
    double localStac = 0;
    const c_Point2d point = krivina.GetNearestPoint(p, localStac);
    return {point, krivina.GetStac() + localStac, &krivina};
}

// The station is counted back from the element's start: at 500, a foot 30 before the straight's
// end gets 470.
std::optional<CurveLookup::Foot> FootOnStraightBefore(c_RuMnKrivina& krivina, const c_Point2d& p,
                                                      bool clampToEnds) {
    const std::optional<c_Line2d> straight = krivina.GetStraightBefore();
    c_Point2d point;
    if (!straight || (!straight->GetPerpendicularFoot(p, point, clampToEnds) && !clampToEnds)) return {};
    // Rounding must not put the alignment's start before station 0.
    return CurveLookup::Foot{point, std::max(0.0, krivina.GetStac() - point.GetDistanceTo(straight->p2)),
                             &krivina};
}

}  // namespace

CurveLookup::CurveLookup(const c_RuMnAlignment& alignment)
    : m_alignment(alignment),
      m_boxes(BoxesOf(alignment)),
      m_tree(m_boxes.size(), [&](std::size_t i) { return m_boxes[i]; }) {
    for (const AcGeBoundBlock2d& box : m_boxes) m_boxOfAll.extend(box);
    for (const c_RuMnKrivina& krivina : alignment.Items()) {
        m_dependsOnOthers |= krivina.GetType() != CurveKind::HorizontalCurve;
        if (!krivina.GetPrev()) continue;
        c_Point2d start;
        AddLimit(m_stacLimits, krivina.GetStac());
        AddLimit(m_xLimits, krivina.GetZacetek(start) ? start.x : -INFINITY);
    }
}

std::optional<CurveLookup::Foot> CurveLookup::Nearest(const c_Point2d& p, bool withStraights) const {
    Foot best;
    std::pair<double, std::size_t> bestRank{INFINITY, 0};
    const auto distanceOf = [&](std::size_t piece) -> double {
        c_RuMnKrivina& krivina = *m_alignment.GetKrivinaAt(piece / 2);
        const bool isStraight = piece % 2 == 1;
        if (isStraight && !withStraights) return INFINITY;
        const std::optional<Foot> foot =
            isStraight ? FootOnStraightBefore(krivina, p, false) : FootOnCurve(krivina, p);
        if (!foot) return INFINITY;
        // Equal distances go to the lower piece number, whatever order the tree asks in.
        const std::pair rank{foot->point.GetDistanceTo(p), piece};
        // A curve that reaches too far has led over that ground already, and past the next corner.
        const bool hasLength = !isStraight && krivina.GetLength() != 0;
        if (withStraights && !hasLength && rank < bestRank && RunsBackTo(krivina)) return INFINITY;
        if (rank < bestRank) best = *foot, bestRank = rank;
        return rank.first;
    };
    return m_tree.nearest(p, distanceOf) ? std::optional(best) : std::nullopt;
}

std::optional<CurveLookup::Foot> CurveLookup::WalkTowards(const c_Point2d& p, double stac) const {
    // The elements have even numbers here, and the straights between them odd ones.
    const int last = 2 * (m_alignment.GetCount() - 1);
    int piece = 2 * static_cast<int>(std::ranges::upper_bound(m_stacLimits, stac) - m_stacLimits.begin());
    if (piece < last && stac > m_alignment.GetKrivinaAt(piece / 2)->GetEndStac()) ++piece;
    for (int way = 0;;) {
        // Piece 3 is the straight before element 2 here, but the one before element 1 in Nearest.
        c_RuMnKrivina& krivina = *m_alignment.GetKrivinaAt((piece + 1) / 2);
        const bool isStraight = piece % 2 == 1;
        const auto [start, end] = StationsOf(krivina, isStraight);
        const std::optional<Foot> foot =
            isStraight ? FootOnStraightBefore(krivina, p, true) : FootOnCurve(krivina, p);
        if (!foot) return {};

        // As is the way back from a curve that reaches too far.
        const bool isPoint = end - start < StationTolerance || (isStraight && RunsBackTo(krivina));
        int side = 0;
        if (isPoint)
            side = way != 0 ? way : piece < last ? 1 : -1;
        else if (foot->stac - start < StationTolerance)
            side = -1;
        else if (end - foot->stac < StationTolerance)
            side = 1;
        const bool isEnd = piece + side < 0 || piece + side > last;
        // Being sent back to where the walk came from means that p belongs to the corner between;
        // without this test the walk would go to and fro.
        if (side == 0 || side == -way || isEnd) return foot;
        // On the last piece the way back must be kept even for a point, or a point before it would
        // send the walk forward again, endlessly.
        if (!isPoint || piece == last) way = side;  // a point says nothing of where p lies
        piece += side;
    }
}

// There is a limit for each element but the first, so the number of limits not above the value is
// a valid index: limits 100 and 250 give element 1 for 120.
c_RuMnKrivina* CurveLookup::FirstBelow(const std::vector<double>& limits, double value) const {
    return m_alignment.GetKrivinaAt(std::ranges::upper_bound(limits, value) - limits.begin());
}
