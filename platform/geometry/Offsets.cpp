#include "platform/geometry/BoxTree.h"
#include "platform/geometry/PieceContacts.h"

#include <algorithm>
#include <numbers>

// The parallel of a path is found in four steps:
// 1. Each piece moves sideways by itself. Neighbours that overlap are trimmed to where they meet, gaps are
//    bridged by an arc around the corner. The strands that come out hold the whole parallel, and more.
// 2. Strands are cut into runs wherever the path may come nearer than the distance, and the runs to which
//    it does are dropped.
// 3. The remaining runs are joined where they meet.
// 4. Arcs around corners give way to their neighbours, extended until they meet.

namespace {

// Shorter pieces have no direction worth following, and places nearer to each other are one.
constexpr double SamePlace = 1e-6;
// What comes nearer to the path than the distance by no more than this still belongs to the parallel.
constexpr double Nearness = 1e-8;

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

// The parallel of one piece; none when an arc is turned so tightly that nothing is left of it.
std::optional<PathPiece> MovedAside(const PathPiece& piece, double distance) {
    const double scale = 1 + piece.curvature * distance;
    if (scale * piece.length() <= CoordinateNoise) return {};
    return PathPiece{piece.start + piece.direction.right() * distance,
                     piece.end + piece.directionAt(piece.length()).right() * distance,
                     piece.direction,
                     piece.curvature / scale,
                     {0, scale * piece.length()}};
}

// Where the parallels of two neighbouring pieces meet, told by what each must be extended: the first beyond
// its end, the second before its start. Trimming is negative.
struct Meeting {
    AcGePoint2d point;
    double beyond = 0;
    double before = 0;
};

// The meeting that needs the least extending, or trimming, on both sides.
std::optional<Meeting> MeetingOf(const PathPiece& first, const PathPiece& second, double distance,
                                 bool byExtending) {
    // Seen from the corner, so that a slight bend is as precise as a sharp one.
    const AcGePoint2d corner = first.end;
    const auto lineAt = [&](const PathPiece& piece, double along) {
        const AcGeVector2d direction = piece.directionAt(along);
        PathPiece line;
        line.start = AcGePoint2d{} + (piece.pointAt(along) - corner) + direction.right() * distance;
        line.direction = direction;
        line.curvature = piece.curvature / (1 + piece.curvature * distance);
        const double half = line.circumference() / 2;
        line.reach = {-half, half};
        return line;
    };
    const PathPiece firstLine = lineAt(first, first.length());
    const PathPiece secondLine = lineAt(second, 0);

    std::optional<Meeting> best;
    const Crossings crossings = CrossingsOf(firstLine, secondLine);
    for (int i = 0; i < crossings.count && !crossings.touches; ++i) {
        const AcGePoint2d& point = crossings.points[i];
        const Meeting meeting{corner + (point - AcGePoint2d{}), firstLine.footOf(point),
                              -secondLine.footOf(point)};
        const bool isExtending = meeting.beyond + meeting.before > 0;
        if (meeting.beyond * meeting.before < 0 || isExtending != byExtending) continue;
        if (!best || std::abs(meeting.beyond + meeting.before) < std::abs(best->beyond + best->before))
            best = meeting;
    }
    return best;
}

// A piece of the untrimmed parallel: of a piece of the path, or an arc around the corner where that ends.
struct Strand {
    PathPiece piece;
    std::size_t source;
    bool isCorner;
};

// How the parallels of a piece and the next are connected.
struct Corner {
    enum Kind { Apart, Trimmed, Round } kind = Apart;
    Meeting meeting = {};
    double turn = 0;  // of the path, positive to the left
};

Corner CornerBetween(const PathPiece& first, const PathPiece& second, double distance) {
    const AcGeVector2d before = first.directionAt(first.length());
    const AcGePoint2d end = first.end + before.right() * distance;
    const AcGePoint2d start = second.start + second.direction.right() * distance;
    if (end.isEqualTo(start, {SamePlace})) return {Corner::Trimmed, {end + (start - end) * 0.5}};

    const double turn = std::atan2(before.cross(second.direction), before.dot(second.direction));
    // A path that turns back has the whole way round its tip on either side.
    const bool turnsBack = std::abs(turn) > std::numbers::pi - 1e-9;
    if (turn * distance > 0 || turnsBack) return {Corner::Round, {}, std::copysign(turn, distance)};
    if (const auto meeting = MeetingOf(first, second, distance, false)) return {Corner::Trimmed, *meeting};
    return {};
}

std::vector<Strand> StrandsOf(const std::vector<PathPiece>& source, bool closed, double distance) {
    const std::size_t count = source.size();
    std::vector<std::optional<PathPiece>> sides;
    for (const PathPiece& piece : source) sides.push_back(MovedAside(piece, distance));
    std::vector<Corner> corners(count);
    for (std::size_t i = 0; i < (closed ? count : count - 1); ++i)
        corners[i] = CornerBetween(source[i], source[(i + 1) % count], distance);

    // Neighbours can't be trimmed to meet a piece of which nothing remains between them.
    std::vector<bool> isSwallowed(count);
    for (std::size_t i = 0; i < count; ++i) {
        const double extended = corners[(i + count - 1) % count].meeting.before + corners[i].meeting.beyond;
        isSwallowed[i] = !sides[i] || sides[i]->length() + extended < -CoordinateNoise;
    }
    for (std::size_t i = 0; i < count; ++i)
        if (corners[i].kind == Corner::Trimmed && (isSwallowed[i] || isSwallowed[(i + 1) % count]))
            corners[i] = {};

    std::vector<Strand> strands;
    for (std::size_t i = 0; i < count; ++i) {
        const Corner& before = corners[(i + count - 1) % count];
        const Corner& behind = corners[i];
        if (sides[i]) {
            PathPiece side =
                sides[i]->part(-before.meeting.before, sides[i]->length() + behind.meeting.beyond);
            if (before.kind == Corner::Trimmed) side.start = before.meeting.point;
            if (behind.kind == Corner::Trimmed) side.end = behind.meeting.point;
            if (side.length() > CoordinateNoise) strands.push_back({side, i, false});
        }
        if (behind.kind == Corner::Round) {
            const PathPiece& next = source[(i + 1) % count];
            const AcGeVector2d direction = source[i].directionAt(source[i].length());
            const PathPiece arc{source[i].end + direction.right() * distance,
                                next.start + next.direction.right() * distance,
                                direction,
                                1 / distance,
                                {0, behind.turn * distance}};
            strands.push_back({arc, i, true});
        }
    }
    return strands;
}

BoxTree TreeOf(const std::vector<Strand>& strands) {
    std::vector<AcGeBoundBlock2d> boxes;
    for (const Strand& strand : strands) {
        boxes.push_back(strand.piece.box());
        boxes.back().grow(Nearness);
    }
    return BoxTree(boxes);
}

// A part of a strand, by the length travelled on it.
struct Part {
    std::size_t strand;
    double from;
    double to;
    AcGePoint2d start;
    AcGePoint2d end;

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

class Parallel {
public:
    Parallel(const BulgePath& path, bool closed, double distance)
        : m_closed(closed), m_distance(distance), m_source(PiecesToFollow(path, closed)) {
        if (!m_source.empty()) m_strands = StrandsOf(m_source, closed, distance);
    }

    std::vector<BulgePath> Paths() const {
        std::vector<BulgePath> paths;
        for (Run& run : Joined(ValidRuns())) {
            const bool isLoop = StartOf(run).isEqualTo(EndOf(run), {SamePlace});
            MendCuts(run, isLoop);
            SharpenCorners(run, isLoop);
            const BulgePath path = PathOf(run, m_closed && isLoop);
            if (!isLoop || AreaOfPath(path) > SamePlace) paths.push_back(path);
        }
        return paths;
    }

private:
    struct Cut {
        double along;
        AcGePoint2d point;
    };

    // Whether these places are where a strand goes over into the next.
    bool AreJoined(std::size_t i, double along, std::size_t next, double alongNext) const {
        return next == (i + 1) % m_strands.size() && along > m_strands[i].piece.length() - SamePlace &&
               alongNext < SamePlace;
    }

    // For each strand the places where it may come too near to the path, in order.
    std::vector<std::vector<Cut>> Cuts() const {
        std::vector<std::vector<Cut>> cuts(m_strands.size());
        const BoxTree tree = TreeOf(m_strands);
        tree.forEachPair(tree, [&](std::size_t i, std::size_t j) {
            if (i >= j) return;
            for (const PieceContact& contact : ContactsOf(m_strands[i].piece, m_strands[j].piece, Nearness)) {
                if (AreJoined(i, contact.first, j, contact.second)) continue;
                if (AreJoined(j, contact.second, i, contact.first)) continue;
                cuts[i].push_back({contact.first, contact.point});
                cuts[j].push_back({contact.second, contact.point});
            }
        });
        if (!m_closed) AddCutsAroundEnds(tree, cuts);
        for (std::vector<Cut>& each : cuts)
            std::sort(each.begin(), each.end(), [](const Cut& a, const Cut& b) { return a.along < b.along; });
        return cuts;
    }

    // Around the ends of an open path the parallel may get to the other side of it.
    void AddCutsAroundEnds(const BoxTree& tree, std::vector<std::vector<Cut>>& cuts) const {
        std::vector<Strand> others = StrandsOf(m_source, false, -m_distance);
        for (const AcGePoint2d& end : {m_source.front().start, m_source.back().end})
            others.push_back({PathPiece::arc({end, std::abs(m_distance), 0, 2 * std::numbers::pi}), 0, true});
        tree.forEachPair(TreeOf(others), [&](std::size_t i, std::size_t j) {
            for (const PieceContact& contact : ContactsOf(m_strands[i].piece, others[j].piece, Nearness))
                cuts[i].push_back({contact.first, contact.point});
        });
    }

    std::vector<Run> AllRuns() const {
        const std::vector<std::vector<Cut>> cuts = Cuts();
        std::vector<Run> runs(1);
        for (std::size_t i = 0; i < m_strands.size(); ++i) {
            const PathPiece& piece = m_strands[i].piece;
            if (i > 0 && !m_strands[i - 1].piece.end.isEqualTo(piece.start, {Nearness})) runs.emplace_back();
            Part rest{i, 0, piece.length(), piece.start, piece.end};
            for (const Cut& cut : cuts[i]) {
                const bool isAtEnd = cut.along > piece.length() - Nearness;
                if (isAtEnd) break;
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

    std::vector<Run> ValidRuns() const {
        std::vector<AcGeBoundBlock2d> boxes;
        for (const PathPiece& piece : m_source) boxes.push_back(piece.box());
        const BoxTree tree(boxes);
        const double least = std::abs(m_distance) - Nearness;

        std::vector<Run> runs = AllRuns();
        std::erase_if(runs, [&](const Run& run) {
            // The middle of the longest part is far from the cuts, where the path is as near as it may be.
            const auto byLength = [](const Part& a, const Part& b) { return a.length() < b.length(); };
            const Part& part = *std::max_element(run.begin(), run.end(), byLength);
            const AcGePoint2d middle = m_strands[part.strand].piece.pointAt((part.from + part.to) / 2);
            AcGeBoundBlock2d around(middle, middle);
            around.grow(least);
            return tree.anyNear(around,
                                [&](std::size_t i) { return m_source[i].distanceTo(middle) < least; });
        });
        return runs;
    }

    // Cuts that turned out to be none leave no vertex.
    static void MendCuts(Run& run, bool isLoop) {
        const auto goesOn = [](const Part& a, const Part& b) {
            return a.strand == b.strand && a.to == b.from;
        };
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

    // Extends the neighbours of arcs around corners until they meet, and leaves the arcs out.
    void SharpenCorners(Run& run, bool isLoop) const {
        const std::size_t count = run.size();
        for (std::size_t i = 0; i < count; ++i) {
            if (!isLoop && (i == 0 || i + 1 == count)) continue;
            Part& before = run[(i + count - 1) % count];
            Part& corner = run[i];
            Part& behind = run[(i + 1) % count];
            if (!m_strands[corner.strand].isCorner || !IsWhole(corner) || !IsSideUpTo(before, corner) ||
                !IsSideFrom(behind, corner))
                continue;
            const PathPiece& first = m_source[m_strands[before.strand].source];
            const PathPiece& second = m_source[m_strands[behind.strand].source];
            const auto meeting = MeetingOf(first, second, m_distance, true);
            if (!meeting) continue;
            before.to += meeting->beyond;
            before.end = meeting->point;
            behind.from -= meeting->before;
            behind.start = meeting->point;
            corner.to = corner.from;
        }
        std::erase_if(run, [](const Part& part) { return part.length() <= CoordinateNoise; });
    }

    bool IsWhole(const Part& part) const {
        return part.from == 0 && part.to == m_strands[part.strand].piece.length();
    }
    // Whether a part is the end of the side that leads to a corner.
    bool IsSideUpTo(const Part& part, const Part& corner) const {
        const Strand& strand = m_strands[part.strand];
        return !strand.isCorner && strand.source == m_strands[corner.strand].source &&
               part.to == strand.piece.length();
    }
    // Whether a part is the beginning of the side that leaves a corner.
    bool IsSideFrom(const Part& part, const Part& corner) const {
        const Strand& strand = m_strands[part.strand];
        return !strand.isCorner && strand.source == (m_strands[corner.strand].source + 1) % m_source.size() &&
               part.from <= 0;
    }

    BulgePath PathOf(const Run& run, bool closed) const {
        BulgePath path;
        for (const Part& part : run)
            path.push_back(
                {part.start, std::tan(m_strands[part.strand].piece.curvature * part.length() / 4)});
        if (!closed) path.push_back({EndOf(run)});
        return path;
    }

    bool m_closed;
    double m_distance;
    std::vector<PathPiece> m_source;
    std::vector<Strand> m_strands;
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
    return Parallel(path, closed, distance).Paths();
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
