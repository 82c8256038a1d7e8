#include "terrain/files/LinesOfSurvey.h"

#include "platform/geometry/Curves.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/files/SurveyShift.h"
#include "terrain/model/PlaceIndex.h"

#include <algorithm>
#include <array>
#include <unordered_set>

namespace {

// Metres in the plan and in height.
struct Distance {
    double aside, up;

    bool IsWithin(const Distance& most) const { return aside <= most.aside && up <= most.up; }
};

// Between two vertices of a line, or one of them.
struct Piece {
    Piece(const AcGePoint3d& from, const AcGePoint3d& to, double reach)
        : from(from), to(to), box(from.plan(), to.plan()) {
        box.grow(reach);
    }

    Distance DistanceTo(const AcGePoint3d& p) const {
        const auto [foot, share] = AcGeLineSeg2d(from.plan(), to.plan()).closestPoint(p.plan());
        return {foot.distanceTo(p.plan()), std::abs(from.z + share * (to.z - from.z) - p.z)};
    }

    AcGePoint3d from, to;
    AcGeBoundBlock2d box;
};

struct Surveyed {
    AcGeBoundBlock2d Box() const { return {before.plan(), before.plan()}; }

    AcGePoint3d before, now;
};

class SurveyedPoints {
public:
    SurveyedPoints(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface, const NewPlaces& moves)
        : m_points(Collect(database, surface, moves)) {}

    // The one after which a vertex was drawn, if it lies right beside that.
    std::optional<Surveyed> FindBeside(const AcGePoint3d& vertex) const {
        constexpr Distance Most{0.05, TwiceRounded};
        const Piece place(vertex, vertex, Most.aside);
        const auto distanceTo = [&](const Surveyed& point) { return place.DistanceTo(point.before); };
        const std::vector<Surveyed> beside = m_points.FindNear(
            std::vector{place},
            [&](const Piece&, const Surveyed& point) { return distanceTo(point).IsWithin(Most); });
        if (beside.empty()) return {};
        return *std::ranges::min_element(beside, {},
                                         [&](const Surveyed& point) { return distanceTo(point).aside; });
    }

    // Whether a point by which the line ran there is now elsewhere.
    bool HaveLeft(const AcGePoint3d& from, const AcGePoint3d& to) const {
        constexpr Distance Most{0.5, 0.1};
        const auto hasLeft = [&](const Piece& piece, const Surveyed& point) {
            if (point.now == point.before) return false;
            const Distance before = piece.DistanceTo(point.before), now = piece.DistanceTo(point.now);
            return before.IsWithin(Most) &&
                   !now.IsWithin({before.aside + TwiceRounded, before.up + TwiceRounded});
        };
        return !m_points.FindNear(std::vector{Piece(from, to, Most.aside)}, hasLeft).empty();
    }

    // Ground that has gone up or down as a whole, as by a corrected benchmark.
    struct Raised {
        double by;
        // How high it was there, judged by all around and by those on either side of a line: an edge only
        // lies level with one of them.
        std::array<double, 3> before;
    };
    // For a place on a line that runs in that direction. None where most of the points around it haven't
    // changed by one height.
    std::optional<Raised> FindRaised(const AcGePoint2d& place, const AcGeVector2d& along) const;

private:
    std::vector<Surveyed> FindAround(const AcGePoint2d& place) const;
    static std::vector<Surveyed> Collect(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                                         const NewPlaces& moves) {
        c_RuTrTockaIdArray ids;
        surface.GetTockaIdsOfIncludedGroups(ids);
        std::vector<Surveyed> points;
        for (const c_RuTrTockaId& id : ids)
            if (!moves.contains(id))
                points.push_back({database.FindTocka(id)->point, database.FindTocka(id)->point});
        for (const auto& [id, now] : moves)
            if (const c_RuTrTocka* const tocka = database.FindTocka(id))
                points.push_back({tocka->point, now});
        return points;
    }

    PlaceIndex<Surveyed> m_points;
};

// A few, from as near as there are some. None far from the survey.
std::vector<Surveyed> SurveyedPoints::FindAround(const AcGePoint2d& place) const {
    constexpr std::size_t Fewest = 12;
    constexpr double Nearest = 2, Farthest = 64;  // metres
    for (double reach = Nearest; reach <= Farthest; reach *= 2) {
        const AcGePoint3d centre(place.x, place.y, 0);
        std::vector<Surveyed> around =
            m_points.FindNear(std::vector{Piece(centre, centre, reach)}, [](auto&, auto&) { return true; });
        if (around.size() >= Fewest) return around;
    }
    return {};
}

// The height of the plane that lies nearest to the points, at a place among them.
double HeightAmong(const std::vector<Surveyed>& points, const AcGePoint2d& place) {
    const double share = 1 / static_cast<double>(points.size());
    AcGeVector2d centre;  // from the place
    double height = 0;
    for (const Surveyed& point : points) {
        centre = centre + (point.before.plan() - place) * share;
        height += point.before.z * share;
    }
    double xx = 0, xy = 0, yy = 0, xz = 0, yz = 0;
    for (const Surveyed& point : points) {
        const AcGeVector2d v = point.before.plan() - place - centre;
        const double up = point.before.z - height;
        xx += v.x * v.x, xy += v.x * v.y, yy += v.y * v.y, xz += v.x * up, yz += v.y * up;
    }
    const double spread = xx * yy - xy * xy;
    if (spread <= 1e-6 * xx * yy) return height;  // on one line
    return height - ((xz * yy - yz * xy) * centre.x + (yz * xx - xz * xy) * centre.y) / spread;
}

auto SurveyedPoints::FindRaised(const AcGePoint2d& place, const AcGeVector2d& along) const
    -> std::optional<Raised> {
    std::vector<Surveyed> around = FindAround(place);
    if (around.empty()) return {};
    const auto up = [](const Surveyed& point) { return point.now.z - point.before.z; };
    const auto middle = around.begin() + std::ssize(around) / 2;
    std::ranges::nth_element(around, middle, {}, up);
    const double by = up(*middle);
    const std::size_t all = around.size();
    std::erase_if(around, [&](const Surveyed& point) { return std::abs(up(point) - by) > TwiceRounded; });
    if (std::abs(by) <= TwiceRounded || 2 * around.size() <= all) return {};

    const auto isLeft = [&](const Surveyed& point) { return along.cross(point.before.plan() - place) > 0; };
    const double height = HeightAmong(around, place);
    const auto right = std::ranges::partition(around, isLeft).begin();
    const auto heightOf = [&](const std::vector<Surveyed>& side) {
        return side.size() < 3 ? height : HeightAmong(side, place);
    };
    return Raised{by, {height, heightOf({around.begin(), right}), heightOf({right, around.end()})}};
}

// The vertices of a line that stays where the survey around it has changed by one height. None where the line
// fits the new ground, as when it was corrected first.
c_RuTrTockaIdArray FindStaying(const c_RuTrDatabase& database, const c_RuTrNiz& niz,
                               const SurveyedPoints& points) {
    std::vector<const c_RuTrTocka*> vertices;
    for (const c_RuTrTockaId& id : niz.GetTockaIds())
        if (const c_RuTrTocka* const vertex = database.FindTocka(id)) vertices.push_back(vertex);
    c_RuTrTockaIdArray staying;
    double by = 0;  // this and all below are sums over the vertices
    std::array<double, 3> above{};
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const AcGePoint3d& place = vertices[i]->point;
        const AcGePoint2d before = vertices[i - std::min<std::size_t>(i, 1)]->point.plan();
        const AcGePoint2d next = vertices[std::min(i + 1, vertices.size() - 1)]->point.plan();
        const auto raised = points.FindRaised(place.plan(), next - before);
        if (!raised) continue;
        staying.push_back(vertices[i]->id);
        by += raised->by;
        for (std::size_t k = 0; k < above.size(); ++k) above[k] += place.z - raised->before[k];
    }
    double toFormer = INFINITY, toNew = INFINITY;
    for (const double height : above) {
        toFormer = std::min(toFormer, std::abs(height));
        toNew = std::min(toNew, std::abs(height - by));
    }
    return toNew < toFormer && 2 * toNew <= std::abs(by) ? c_RuTrTockaIdArray() : staying;
}

}  // namespace

LinesOfSurvey LeadLinesAlong(c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                             const NewPlaces& moves) {
    std::vector<c_RuTrNizId> lines;
    surface.GetNizIds(lines);
    if (moves.empty() || lines.empty()) return {};

    const SurveyedPoints points(database, surface, moves);
    c_RuTrTockaIdArray vertices;  // that nobody has measured or typed
    std::unordered_set<c_RuTrTockaId> seen, doubtful;
    for (const c_RuTrNizId& line : lines) {
        const c_RuTrNiz* const niz = database.FindNiz(line);
        if (!niz) continue;
        const c_RuTrTocka* before = nullptr;
        for (const c_RuTrTockaId& id : niz->GetTockaIds()) {
            const c_RuTrTocka* const vertex = database.FindTocka(id);
            if (!vertex) continue;
            if (!vertex->isInGroup && !vertex->IsCorrected() && !moves.contains(id) && seen.insert(id).second)
                vertices.push_back(id);
            if (before && points.HaveLeft(before->point, vertex->point)) doubtful.insert({before->id, id});
            before = vertex;
        }
        if (niz->constraint && moves.size() >= FewestShifted) {
            const c_RuTrTockaIdArray staying = FindStaying(database, *niz, points);
            doubtful.insert(staying.begin(), staying.end());
        }
    }

    LinesOfSurvey result;
    for (const c_RuTrTockaId& id : vertices) {
        const AcGePoint3d place = database.FindTocka(id)->point;
        if (const auto point = points.FindBeside(place)) {
            const AcGePoint3d now = place + (point->now - point->before);
            c_RuTrTockaId there;
            if (!surface.FindTockaAtXY(now.x, now.y, there) || there == id) {
                database.SetTockaPoint(id, now);
                continue;
            }
        }
        if (doubtful.contains(id) && result.left++ == 0) result.first = place.plan();
    }
    return result;
}

void LinesOfSurvey::Print() const {
    if (left > 0) PrintZeminText(ZeminText::VerticesLeft, left, first.x, first.y);
}
