#include "platform/geometry/BoxTree.h"
#include "platform/geometry/ParallelStrands.h"

#include <algorithm>
#include <numbers>

// The parallel of a path is found in four steps:
// 1. Each piece moves sideways by itself. Neighbours that overlap are trimmed to where they meet, gaps are
//    bridged by an arc around the corner. The strands that come out hold the whole parallel, and more.
// 2. Strands are cut into runs wherever the path may come nearer than the distance, and the runs to which
//    it does are dropped. Of runs that lie on one another one stays.
// 3. The remaining runs are joined where they meet.
// 4. Arcs around corners give way to their neighbours, extended until they meet. Where another part cut such
//    an arc short, its tangents stand in for it, so that straights have no parallels but straights.

namespace {

// Strands that come nearer to each other than this meet. It is several times the coordinates' noise: beside a
// slight bend or a tiny piece, what is too near to the path by no more than the noise has to meet the strand
// that belongs there.
constexpr double Nearness = 1e-8;
// By how many distances the sides of a corner may be extended together, until they meet. Where the path all
// but turns back they would run away to nowhere.
constexpr double SharpestCorner = 20;

std::vector<PathPiece> PiecesToFollow(const BulgePath& path, bool closed) {
    std::vector<PathPiece> pieces;
    const std::size_t count = path.size() - (closed ? 0 : 1);
    for (std::size_t i = 0; i < count; ++i) {
        const PathPiece piece =
            PathPiece::between(path[i].point, path[(i + 1) % path.size()].point, path[i].bulge);
        if (piece.length() > SamePlace) pieces.push_back(piece);
    }
    return pieces;
}

// A part of a strand, by the length travelled on it.
struct Part {
    std::size_t strand;
    double from;
    double to;
    AcGePoint2d start;
    AcGePoint2d end;
    // Where the tangents of an arc around a corner meet, when they stand in for it.
    std::optional<AcGePoint2d> tip = {};

    double length() const { return to - from; }
};

// Parts one after the other.
using Run = std::vector<Part>;

AcGePoint2d StartOf(const Run& run) {
    return run.front().start;
}
AcGePoint2d EndOf(const Run& run) {
    return run.back().end;
}

// Joins runs that end where another begins.
std::vector<Run> Joined(const std::vector<Run>& runs) {
    std::vector<std::size_t> byStart(runs.size());
    for (std::size_t i = 0; i < byStart.size(); ++i) byStart[i] = i;
    std::sort(byStart.begin(), byStart.end(),
              [&](std::size_t a, std::size_t b) { return StartOf(runs[a]).x < StartOf(runs[b]).x; });

    constexpr std::size_t None = SIZE_MAX;
    std::vector<std::size_t> next(runs.size(), None);
    std::vector<bool> isReached(runs.size());
    const auto join = [&](std::size_t i, std::size_t j) {
        if (isReached[j] || !StartOf(runs[j]).isEqualTo(EndOf(runs[i]), {SamePlace})) return;
        next[i] = j;
        isReached[j] = true;
    };
    // Where several begin, the next in order along the path goes on.
    for (std::size_t i = 0; i + 1 < runs.size(); ++i) join(i, i + 1);
    for (std::size_t i = 0; i < runs.size(); ++i) {
        const double x = EndOf(runs[i]).x;
        auto each =
            std::lower_bound(byStart.begin(), byStart.end(), x - SamePlace,
                             [&](std::size_t run, double least) { return StartOf(runs[run]).x < least; });
        while (next[i] == None && each != byStart.end() && StartOf(runs[*each]).x <= x + SamePlace)
            join(i, *each++);
    }

    std::vector<Run> joined;
    std::vector<bool> isTaken(runs.size());
    const auto follow = [&](std::size_t i) {
        joined.emplace_back();
        for (; i != None && !isTaken[i]; i = next[i]) {
            isTaken[i] = true;
            joined.back().insert(joined.back().end(), runs[i].begin(), runs[i].end());
        }
    };
    for (std::size_t i = 0; i < runs.size(); ++i)
        if (!isReached[i]) follow(i);
    for (std::size_t i = 0; i < runs.size(); ++i)
        if (!isTaken[i]) follow(i);
    return joined;
}

// A corner where two parts are extended until they meet, in place of the arcs between them. For tangents in
// place of an arc both parts are the arc.
struct SharpCorner {
    std::size_t run;
    std::size_t before;  // the parts, by their index in the run
    std::size_t behind;
    AcGePoint2d point;
    double to = 0;  // where the part before ends then, and the one behind begins
    double from = 0;
    std::vector<PathPiece> extensions = {};
};

// Whether one piece passes through the other, ends aside. Touching doesn't count.
bool CrossInside(const PathPiece& first, const PathPiece& second) {
    for (const PieceContact& contact : ContactsOf(first, second, CoordinateNoise)) {
        const bool isInside = contact.first > SamePlace && contact.first < first.length() - SamePlace;
        const double slant = first.directionAt(contact.first).cross(second.directionAt(contact.second));
        if (contact.isSharp && isInside && std::abs(slant) > 1e-4) return true;
    }
    return false;
}

class Parallel {
public:
    Parallel(const std::vector<PathPiece>& source, bool closed, double distance)
        : m_closed(closed),
          m_distance(distance),
          m_source(source),
          m_sourceTree(source.size(), [&](std::size_t i) { return source[i].box(); }),
          m_strands(StrandsOf(source, closed, distance)),
          m_borders(BordersOf()),
          m_tree(TreeOf(m_strands)),
          m_borderTree(TreeOf(m_borders)) {}

    std::vector<BulgePath> Paths() const {
        std::vector<Run> runs = Joined(ValidRuns());
        for (Run& run : runs) MendCuts(run);
        SharpenCorners(runs);
        ReplaceArcs(runs);

        std::vector<BulgePath> paths;
        for (const Run& run : runs) {
            const BulgePath path = PathOf(run);
            // A loop without area is what remains when two sides fall into one.
            if (!IsLoop(run) || AreaOfPath(path) > SamePlace) paths.push_back(path);
        }
        return paths;
    }

private:
    struct Cut {
        double along;
        AcGePoint2d point;
    };

    static BoxTree TreeOf(const std::vector<Strand>& strands) {
        return BoxTree(strands.size(), [&](std::size_t i) { return strands[i].piece.box(2 * Nearness); });
    }

    static bool IsLoop(const Run& run) { return StartOf(run).isEqualTo(EndOf(run), {SamePlace}); }

    // Around the ends of an open path the parallel may get to its other side. There it comes too near behind
    // the parallel of that side or a circle around an end.
    std::vector<Strand> BordersOf() const {
        if (m_closed) return {};
        std::vector<Strand> borders = StrandsOf(m_source, false, -m_distance);
        for (const AcGePoint2d& end : {m_source.front().start, m_source.back().end})
            borders.push_back(
                {PathPiece::arc({end, std::abs(m_distance), 0, 2 * std::numbers::pi}), 0, true});
        return borders;
    }

    // Whether these places are where a strand goes over into the next.
    bool AreJoined(std::size_t i, double along, std::size_t next, double alongNext) const {
        return next == (i + 1) % m_strands.size() && along > m_strands[i].piece.length() - SamePlace &&
               alongNext < SamePlace;
    }

    // Where the parallel may come too near to the path.
    AcGePoint2dArray Meetings() const {
        AcGePoint2dArray meetings;
        m_tree.forEachPair(m_tree, [&](std::size_t i, std::size_t j) {
            if (i >= j) return;
            for (const PieceContact& contact : ContactsOf(m_strands[i].piece, m_strands[j].piece, Nearness)) {
                if (AreJoined(i, contact.first, j, contact.second)) continue;
                if (AreJoined(j, contact.second, i, contact.first)) continue;
                meetings.push_back(contact.point);
            }
        });
        m_tree.forEachPair(m_borderTree, [&](std::size_t i, std::size_t j) {
            for (const PieceContact& contact : ContactsOf(m_strands[i].piece, m_borders[j].piece, Nearness))
                meetings.push_back(contact.point);
        });
        return meetings;
    }

    // The places in which each strand is cut, in order. A meeting of two strands cuts every one that passes
    // there, so that those which lie on one another have their cuts in common.
    std::vector<std::vector<Cut>> Cuts() const {
        const AcGePoint2dArray meetings = Meetings();
        const BoxTree places(meetings.size(),
                             [&](std::size_t i) { return AcGeBoundBlock2d(meetings[i], meetings[i]); });
        std::vector<std::vector<Cut>> cuts(m_strands.size());
        m_tree.forEachPair(places, [&](std::size_t i, std::size_t place) {
            const PathPiece& piece = m_strands[i].piece;
            const double along = piece.nearestTo(meetings[place]);
            if (piece.pointAt(along).isEqualTo(meetings[place], {2 * Nearness}))
                cuts[i].push_back({along, meetings[place]});
        });
        for (std::vector<Cut>& each : cuts)
            std::sort(each.begin(), each.end(), [](const Cut& a, const Cut& b) { return a.along < b.along; });
        return cuts;
    }

    std::vector<Run> AllRuns() const {
        const std::vector<std::vector<Cut>> cuts = Cuts();
        std::vector<Run> runs(1);
        for (std::size_t i = 0; i < m_strands.size(); ++i) {
            const PathPiece& piece = m_strands[i].piece;
            if (i > 0 && !m_strands[i - 1].piece.end.isEqualTo(piece.start, {Nearness})) runs.emplace_back();
            Part rest{i, 0, piece.length(), piece.start, piece.end};
            for (const Cut& cut : cuts[i]) {
                if (cut.along > piece.length() - Nearness) break;
                if (cut.along > rest.from + Nearness) {
                    runs.back().push_back({i, rest.from, cut.along, rest.start, cut.point});
                    rest.from = cut.along;
                    rest.start = cut.point;
                }
                runs.emplace_back();
            }
            runs.back().push_back(rest);
            if (!cuts[i].empty() && cuts[i].back().along > piece.length() - Nearness) runs.emplace_back();
        }
        std::erase_if(runs, [](const Run& run) { return run.empty(); });
        return runs;
    }

    bool KeepsDistance(const AcGePoint2d& p) const {
        const double least = std::abs(m_distance) - CoordinateNoise;
        AcGeBoundBlock2d around(p, p);
        around.grow(least);
        return !m_sourceTree.anyNear(around,
                                     [&](std::size_t i) { return m_source[i].distanceTo(p) < least; });
    }

    // The middle of the longest part: far from the cuts, where the path is as near as it may be.
    AcGePoint2d MiddleOf(const Run& run) const {
        const auto byLength = [](const Part& a, const Part& b) { return a.length() < b.length(); };
        const Part& part = *std::max_element(run.begin(), run.end(), byLength);
        return m_strands[part.strand].piece.pointAt((part.from + part.to) / 2);
    }

    std::vector<Run> ValidRuns() const {
        std::vector<Run> runs = AllRuns();
        std::erase_if(runs, [&](const Run& run) { return !KeepsDistance(MiddleOf(run)); });
        LeaveOutRepeated(runs);
        return runs;
    }

    // Where runs lie on one another the first one goes on; with the others it would end there.
    void LeaveOutRepeated(std::vector<Run>& runs) const {
        const AcGeTol tol{2 * Nearness};
        const BoxTree starts(runs.size(), [&](std::size_t i) {
            AcGeBoundBlock2d box(StartOf(runs[i]), StartOf(runs[i]));
            box.grow(tol.equalPoint);
            return box;
        });
        std::vector<bool> isRepeated(runs.size());
        starts.forEachPair(starts, [&](std::size_t i, std::size_t j) {
            if (i < j && StartOf(runs[i]).isEqualTo(StartOf(runs[j]), tol) &&
                EndOf(runs[i]).isEqualTo(EndOf(runs[j]), tol) &&
                MiddleOf(runs[i]).isEqualTo(MiddleOf(runs[j]), tol))
                isRepeated[j] = true;
        });
        std::size_t index = 0;
        std::erase_if(runs, [&](const Run&) { return isRepeated[index++]; });
    }

    // Cuts that turned out to be none leave no vertex.
    static void MendCuts(Run& run) {
        const auto goesOn = [](const Part& a, const Part& b) {
            return a.strand == b.strand && a.to == b.from;
        };
        const bool isLoop = IsLoop(run);
        Run mended;
        for (const Part& part : run) {
            if (!mended.empty() && goesOn(mended.back(), part)) {
                mended.back().to = part.to;
                mended.back().end = part.end;
            } else {
                mended.push_back(part);
            }
        }
        if (isLoop && mended.size() > 1 && goesOn(mended.back(), mended.front())) {
            mended.front().from = mended.back().from;
            mended.front().start = mended.back().start;
            mended.pop_back();
        }
        run = std::move(mended);
    }

    // Lets sides with nothing but arcs around corners between them meet by extending them, where there is
    // room for it.
    void SharpenCorners(std::vector<Run>& runs) const {
        std::vector<SharpCorner> corners;
        for (std::size_t run = 0; run < runs.size(); ++run) {
            for (std::size_t i = 0; i < runs[run].size(); ++i) {
                auto corner = SharpCornerBehind(run, runs[run], i);
                if (corner && HasRoom(*corner)) corners.push_back(std::move(*corner));
            }
        }
        LeaveOutCrossing(corners);
        for (const SharpCorner& corner : corners) {
            Run& run = runs[corner.run];
            run[corner.before].to = corner.to;
            run[corner.before].end = corner.point;
            run[corner.behind].from = corner.from;
            run[corner.behind].start = corner.point;
            for (std::size_t i = (corner.before + 1) % run.size(); i != corner.behind;
                 i = (i + 1) % run.size())
                run[i].to = run[i].from;
        }
        for (Run& run : runs)
            std::erase_if(run, [](const Part& part) { return part.length() <= CoordinateNoise; });
    }

    // Lets tangents stand in for the arcs around corners that remained, where there is room for them.
    void ReplaceArcs(std::vector<Run>& runs) const {
        std::vector<SharpCorner> corners;
        for (std::size_t run = 0; run < runs.size(); ++run) {
            for (std::size_t i = 0; i < runs[run].size(); ++i) {
                const Part& part = runs[run][i];
                const double tangent = std::abs(m_distance * std::tan(part.length() / m_distance / 2));
                if (!IsCorner(part) || 2 * tangent > SharpestCorner * std::abs(m_distance)) continue;
                const AcGeVector2d ahead = m_strands[part.strand].piece.directionAt(part.from);
                SharpCorner corner{run, i, i, part.start + ahead * tangent};
                corner.extensions = {PathPiece::straight(part.start, corner.point),
                                     PathPiece::straight(corner.point, part.end)};
                if (HasRoom(corner)) corners.push_back(std::move(corner));
            }
        }
        LeaveOutCrossing(corners);
        for (const SharpCorner& corner : corners) runs[corner.run][corner.before].tip = corner.point;
    }

    bool IsCorner(const Part& part) const { return m_strands[part.strand].isCorner; }

    // Whether a side goes over into the arc around its corner, or such an arc into the side behind it.
    bool AreTangent(const Part& before, const Part& behind) const {
        const Strand& strand = m_strands[before.strand];
        const Strand& next = m_strands[behind.strand];
        return strand.isCorner != next.isCorner && before.to == strand.piece.length() && behind.from == 0 &&
               next.source == (strand.source + strand.isCorner) % m_source.size();
    }

    // The next side of the run, when there is one and arcs around corners lead to it.
    std::optional<std::size_t> SideBehindArcs(const Run& run, std::size_t index) const {
        const std::size_t last = IsLoop(run) ? index + run.size() - 1 : run.size() - 1;
        std::size_t next = index + 1;
        while (next <= last && IsCorner(run[next % run.size()])) ++next;
        if (IsCorner(run[index]) || next == index + 1 || next > last) return {};
        return next % run.size();
    }

    // How a side can meet the one behind the arcs that follow it.
    std::optional<SharpCorner> SharpCornerBehind(std::size_t runIndex, const Run& run,
                                                 std::size_t index) const {
        const auto next = SideBehindArcs(run, index);
        if (!next) return {};
        const Part& before = run[index];
        const Part& behind = run[*next];
        const Strand& side = m_strands[before.strand];
        const Strand& nextSide = m_strands[behind.strand];
        // A side that another part cut short can't be extended.
        const Part& firstArc = run[(index + 1) % run.size()];
        const Part& lastArc = run[(*next + run.size() - 1) % run.size()];
        if (!AreTangent(before, firstArc) || !AreTangent(lastArc, behind)) return {};

        std::vector<AcGePoint2d> meetings =
            MeetingsOf(m_source[side.source], m_source[nextSide.source], m_distance);
        // Sides of one line go over into each other.
        meetings.push_back(behind.start);
        std::optional<SharpCorner> best;
        double least = SharpestCorner * std::abs(m_distance);
        for (const AcGePoint2d& point : meetings) {
            const double to = side.piece.footOf(point);
            const double from = nextSide.piece.footOf(point);
            const bool isOnSide = point.isEqualTo(side.piece.pointAt(to), {CoordinateNoise});
            if (!isOnSide || to < before.to || from > 0 || to - before.to - from > least) continue;
            least = to - before.to - from;
            best = {runIndex, index, *next, point, to, from};
        }
        if (!best) return {};
        if (best->to > before.to) best->extensions.push_back(side.piece.part(before.to, best->to));
        if (best->from < 0) best->extensions.push_back(nextSide.piece.part(best->from, 0));
        return best;
    }

    // Whether the corner and the extensions keep the distance from the path. Where those came too near they
    // would cross its parallel.
    bool HasRoom(const SharpCorner& corner) const {
        if (!KeepsDistance(corner.point)) return false;
        for (const PathPiece& extension : corner.extensions) {
            const AcGeBoundBlock2d box = extension.box();
            const auto meets = [&](const std::vector<Strand>& strands) {
                return [&](std::size_t i) { return CrossInside(extension, strands[i].piece); };
            };
            if (m_tree.anyNear(box, meets(m_strands)) || m_borderTree.anyNear(box, meets(m_borders)))
                return false;
        }
        return true;
    }

    // Corners that point at each other over a narrow gap stay round.
    static void LeaveOutCrossing(std::vector<SharpCorner>& corners) {
        const BoxTree tree(corners.size(), [&](std::size_t i) {
            AcGeBoundBlock2d box;
            for (const PathPiece& extension : corners[i].extensions) box.extend(extension.box());
            return box;
        });
        std::vector<bool> isCrossing(corners.size());
        tree.forEachPair(tree, [&](std::size_t i, std::size_t j) {
            if (i >= j) return;
            for (const PathPiece& a : corners[i].extensions)
                for (const PathPiece& b : corners[j].extensions)
                    if (CrossInside(a, b)) isCrossing[i] = isCrossing[j] = true;
        });
        std::size_t index = 0;
        std::erase_if(corners, [&](const SharpCorner&) { return isCrossing[index++]; });
    }

    // Whether a side and the tangent of the arc beside it are one straight.
    bool GoStraightOn(const Part& before, const Part& behind) const {
        const auto isStraight = [&](const Part& part) {
            return IsCorner(part) ? part.tip.has_value() : m_strands[part.strand].piece.curvature == 0;
        };
        return AreTangent(before, behind) && isStraight(before) && isStraight(behind);
    }

    BulgePath PathOf(const Run& run) const {
        const bool isClosed = m_closed && IsLoop(run);
        BulgePath path;
        for (std::size_t i = 0; i < run.size(); ++i) {
            const Part& part = run[i];
            const double turn = m_strands[part.strand].piece.curvature * part.length();
            const bool isFirst = i == 0 && !isClosed;
            if (isFirst || !GoStraightOn(run[(i + run.size() - 1) % run.size()], part))
                path.push_back({part.start, part.tip ? 0 : std::tan(turn / 4)});
            if (part.tip) path.push_back({*part.tip});
        }
        if (!isClosed) path.push_back({EndOf(run)});
        return path;
    }

    bool m_closed;
    double m_distance;
    std::vector<PathPiece> m_source;
    BoxTree m_sourceTree;
    std::vector<Strand> m_strands;
    std::vector<Strand> m_borders;
    BoxTree m_tree;
    BoxTree m_borderTree;
};

// The path along a curve; none along one without both ends.
std::optional<BulgePath> PathAlong(const std::vector<CurvePiece>& pieces) {
    BulgePath path;
    for (const CurvePiece& each : pieces) {
        if (!std::isfinite(each.piece.length())) return {};
        path.push_back({each.piece.start, each.piece.bulge()});
    }
    if (!pieces.empty()) path.push_back({pieces.back().piece.end});
    return path;
}

}  // namespace

std::vector<BulgePath> OffsetPath(const BulgePath& path, bool closed, double distance) {
    if (path.size() < 2) return {};
    if (distance == 0) return {path};
    const std::vector<PathPiece> pieces = PiecesToFollow(path, closed);
    return pieces.empty() ? std::vector<BulgePath>() : Parallel(pieces, closed, distance).Paths();
}

std::vector<std::unique_ptr<AcGeCurve2d>> OffsetCurve(const AcGeCurve2d& curve, double distance) {
    std::vector<std::unique_ptr<AcGeCurve2d>> offsets;
    const auto moved = [&](const auto& straight) {
        const AcGeVector2d aside = straight.direction().normal().right() * distance;
        return std::make_unique<std::decay_t<decltype(straight)>>(straight.p1() + aside,
                                                                  straight.p2() + aside);
    };
    switch (curve.kind()) {
        case AcGeCurve2d::Kind::Line:
            offsets.push_back(moved(static_cast<const AcGeLine2d&>(curve)));
            break;
        case AcGeCurve2d::Kind::Ray:
            offsets.push_back(moved(static_cast<const AcGeRay2d&>(curve)));
            break;
        case AcGeCurve2d::Kind::Segment:
            offsets.push_back(moved(static_cast<const AcGeLineSeg2d&>(curve)));
            break;
        case AcGeCurve2d::Kind::Arc: {
            const auto& arc = static_cast<const AcGeCircArc2d&>(curve);
            const double radius = arc.radius() + (arc.isClockWise() ? -distance : distance);
            if (radius > CoordinateNoise)
                offsets.push_back(
                    std::make_unique<AcGeCircArc2d>(arc.centre(), radius, arc.startAngle(), arc.sweep()));
            break;
        }
        case AcGeCurve2d::Kind::Polyline:
        case AcGeCurve2d::Kind::Composite: {
            std::optional<BulgePath> path = PathAlong(PiecesOf(curve));
            if (!path || path->size() < 2) break;
            const bool closed = path->front().point.isEqualTo(path->back().point, {SamePlace});
            if (closed) path->pop_back();
            for (const BulgePath& offset : OffsetPath(*path, closed, distance))
                offsets.push_back(CurveOfPath(offset, closed));
            break;
        }
    }
    return offsets;
}
