#include "terrain/files/LinesOfSurvey.h"

#include "platform/geometry/Curves.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/files/SurveyShift.h"
#include "terrain/model/PlaceIndex.h"

#include <algorithm>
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

private:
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
