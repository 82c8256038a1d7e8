/*
 * Keeps a contour as straight pieces ordered from left to right, each with its range in x and the
 * line it lies on. TakeRun turns a path into such pieces, and Sweep goes through two lists at
 * once, in strips where neither changes its piece and the two do not cross. LowerTo and RaiseTo
 * use it through Merge to choose one of the two in each strip, and BandsOver to collect the areas
 * between two contours.
 */
#include "xsection/calc/results/Contour.h"

#include <algorithm>
#include <limits>

namespace {

// What is narrower or thinner than this is the rounding of points that are meant to be one.
constexpr double Sliver = 1e-7;
constexpr double Endless = std::numeric_limits<double>::infinity();

void AddUnlessLast(AcGePoint2dArray& points, const AcGePoint2d& point) {
    if (points.empty() || !AreWithin(points.back(), point, Sliver)) points.push_back(point);
}

}  // namespace

// Takes steps off the front of the path as long as they go the same way in x. At a turn the path
// is left starting with the turning step, so the next call goes on from there.
Contour::Pieces Contour::TakeRun(SectionPath& path) {
    Pieces run;
    run.reserve(path.size());
    bool runsLeft = false;
    for (; path.size() >= 2; path = path.subspan(1)) {
        const AcGeVector2d step = path[1] - path[0];
        // A vertical step has no gradient and is left out. Written this way round, the test also
        // drops a step that is not a number.
        if (!(std::abs(step.x) > Sliver)) continue;
        if (!run.empty() && runsLeft != (step.x < 0)) break;
        runsLeft = step.x < 0;
        const auto [left, right] = std::minmax(path[0].x, path[1].x);
        run.push_back({left, right, path[0], step.y / step.x});
    }
    // A run to the left was gathered from right to left, but Sweep needs its pieces in rising
    // order.
    if (runsLeft) std::ranges::reverse(run);
    return run;
}

template <typename Visit>
void Contour::Sweep(const Pieces& first, const Pieces& second, Visit visit) {
    // Stands in for a list that has run out: it begins nowhere, so the other one alone sets the
    // strips.
    static constexpr Piece Beyond{Endless, Endless, {}, 0};
    const auto visitWide = [&](double left, double right, const Piece* a, const Piece* b) {
        if (right - left > Sliver) visit(left, right, a, b);
    };
    double x = -Endless;
    for (std::size_t i = 0, j = 0; i < first.size() || j < second.size();) {
        const Piece& a = i < first.size() ? first[i] : Beyond;
        const Piece& b = j < second.size() ? second[j] : Beyond;
        // Jumps over a gap in which neither list has a piece.
        x = std::max(x, std::min(a.left, b.left));
        const bool hasA = a.left <= x, hasB = b.left <= x;
        const double end = std::min(hasA ? a.right : a.left, hasB ? b.right : b.left);
        if (hasA && hasB) {
            const double before = a.At(x).y - b.At(x).y, after = a.At(end).y - b.At(end).y;
            if (before * after < 0) {
                // Splits the strip where the lines cross, so that one is higher throughout each
                // part. Heights 1 above at x = 0 and 3 below at x = 4 give 0 + 4 * 1 / (1 + 3) =
                // 1.
                const double crossing = x + (end - x) * before / (before - after);
                visitWide(x, crossing, &a, &b);
                x = crossing;
            }
        }
        visitWide(x, end, hasA ? &a : nullptr, hasB ? &b : nullptr);
        x = end;
        i += a.right <= x;
        j += b.right <= x;
    }
}

template <typename Choose>
void Contour::Merge(const Pieces& other, Choose choose) {
    Pieces merged;
    merged.reserve(m_pieces.size() + 2 * other.size());
    const Piece* last = nullptr;
    Sweep(m_pieces, other, [&](double left, double right, const Piece* a, const Piece* b) {
        const double middle = (left + right) / 2;
        // Since the two do not cross within a strip, comparing them in its middle is enough. Where
        // one is missing, neither counts as higher.
        const Piece* const chosen = choose(a, b, a && b && a->At(middle).y > b->At(middle).y);
        // Strips cut only by the other contour's ends are joined again while the same piece is
        // chosen.
        if (chosen && chosen == last) {
            merged.back().right = right;
        } else if (chosen) {
            // The piece keeps the point and gradient of its source instead of taking them from the
            // cut ends, so repeated merging adds no rounding to the line.
            merged.push_back({left, right, chosen->through, chosen->gradient});
        }
        last = chosen;
    });
    // Replaced only now, as the sweep holds pointers into the old pieces.
    m_pieces = std::move(merged);
}

void Contour::LowerTo(const Pieces& pieces) {
    // The other contour also fills the places where this one has nothing, so lowering can widen
    // it.
    Merge(pieces, [](auto own, auto other, bool isHigher) { return !own || isHigher ? other : own; });
}

void Contour::LowerTo(SectionPath path) {
    while (path.size() >= 2) LowerTo(TakeRun(path));
}

void Contour::RaiseTo(SectionPath path) {
    // Raising changes only places where both exist, so this contour never gets wider.
    Merge(TakeRun(path),
          [](auto own, auto other, bool isHigher) { return own && other && !isHigher ? other : own; });
}

Contour Contour::Between(double left, double right) const {
    Contour part;
    part.m_pieces.reserve(m_pieces.size());
    for (Piece piece : m_pieces) {
        piece.left = std::max(piece.left, left);
        piece.right = std::min(piece.right, right);
        if (piece.left < piece.right) part.m_pieces.push_back(piece);
    }
    return part;
}

std::vector<Band> Contour::BandsOver(const Contour& bottom) const {
    std::vector<Band> bands;
    const Piece *lastTop = nullptr, *lastBottom = nullptr;
    Sweep(m_pieces, bottom.m_pieces, [&](double left, double right, const Piece* a, const Piece* b) {
        const double middle = (left + right) / 2;
        if (!a || !b || a->At(middle).y - b->At(middle).y < Sliver) return;
        // Sweep leaves out slivers, so a strip that starts less than 1e-6 after the last one still
        // belongs to the same band.
        const bool goesOn = !bands.empty() && left - bands.back().top.back().x < 10 * Sliver;
        if (!goesOn) bands.emplace_back();
        const auto follow = [&](AcGePoint2dArray& edge, const Piece* piece, const Piece*& last) {
            if (goesOn && piece == last) {
                // On the same piece the last point is replaced by the new end, which keeps a
                // straight edge at two points. On another piece its start is added, unless it
                // coincides with the last point.
                edge.pop_back();
            } else {
                AddUnlessLast(edge, piece->At(left));
            }
            edge.push_back(piece->At(right));
            last = piece;
        };
        follow(bands.back().top, a, lastTop);
        follow(bands.back().bottom, b, lastBottom);
    });
    return bands;
}
