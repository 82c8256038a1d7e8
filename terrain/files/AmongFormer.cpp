#include "terrain/files/AmongFormer.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Surface.h"
#include "terrain/model/GroundMarks.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <optional>
#include <unordered_set>

namespace {

using Points = std::vector<c_Point25d>;

// Points of one survey, or of several, joined by triangles.
class Triangles {
public:
    explicit Triangles(Points points) : m_points(std::move(points)) {
        cdt::c_cdtBuilder builder(m_surface);
        builder.AddPointRun(m_points.data(), m_points.size());
        builder.Build();
    }

    // The points on which the height at a place depends; some come twice.
    using Corners = std::array<std::size_t, 3>;
    struct Place {
        double height;
        Corners corners;
    };
    // None outside.
    std::optional<Place> Find(const c_Point2d& place);
    // Takes those of the members out of `kept` that have no others of it all around, or at least right on
    // both sides, until all that are left hold each other.
    struct Members {
        std::size_t first, end;
    };
    void KeepSurrounded(const Members& members, std::vector<bool>& kept);

private:
    std::optional<Place> FindOnBorder(cdt::c_cdtEdge* outside, const c_Point2d& place) const;
    std::vector<std::size_t> FindNeighbours(std::size_t point);
    bool IsSurrounded(std::size_t point, const std::vector<std::size_t>& others) const;
    std::size_t NumberOf(const c_Point25d* point) const {
        return static_cast<std::size_t>(point - m_points.data());
    }

    Points m_points;
    cdt::c_cdtSurface m_surface;
    cdt::c_cdtEdge* m_hint = nullptr;
};

auto Triangles::Find(const c_Point2d& place) -> std::optional<Place> {
    constexpr double LeastShare = 0.01;
    cdt::c_cdtMesh& mesh = *m_surface.GetMesh();
    int kind = 0;
    cdt::c_cdtEdge* const e = cdt::Locate(mesh, place, m_hint, kind);
    if (!e) return {};
    m_hint = e;
    if (kind == cdt::CDT_AT_ORG && !mesh.IsCorner(e->org)) {
        const std::size_t point = NumberOf(e->org);
        return Place{e->org->z, {point, point, point}};
    }
    if (!e->Has(cdt::CDT_INSIDE)) return FindOnBorder(e, place);
    const std::array<const c_Point25d*, 3> corners{e->org, e->Dest(), cdt::Apex(e)};
    const auto heightWith = [&](double a, double b, double c) {
        return cdt::InterpolateInTriangle({corners[0]->x, corners[0]->y, a},
                                          {corners[1]->x, corners[1]->y, b},
                                          {corners[2]->x, corners[2]->y, c}, place);
    };
    const std::array shares{heightWith(1, 0, 0), heightWith(0, 1, 0), heightWith(0, 0, 1)};
    const auto nearest = static_cast<std::size_t>(std::ranges::max_element(shares) - shares.begin());
    Place found{heightWith(corners[0]->z, corners[1]->z, corners[2]->z), {}};
    for (std::size_t i = 0; i < corners.size(); ++i)
        found.corners[i] = NumberOf(corners[shares[i] > LeastShare ? i : nearest]);
    return found;
}

// As on a single break line, with the place in the triangle outside of it.
auto Triangles::FindOnBorder(cdt::c_cdtEdge* outside, const c_Point2d& place) const -> std::optional<Place> {
    for (cdt::c_cdtEdge* const e : {outside, outside->Lnext(), outside->Lprev()})
        if (e->Has(cdt::CDT_HULL) && cdt::IsOnEdge(place, e)) {
            const std::size_t from = NumberOf(e->org), to = NumberOf(e->Dest());
            return Place{InterpolateHeight(*e->org, *e->Dest(), place), {from, to, to}};
        }
    return {};
}

std::vector<std::size_t> Triangles::FindNeighbours(std::size_t point) {
    std::vector<std::size_t> neighbours;
    if (m_points[point].z == cdt::CDT_DELETED_Z) return neighbours;  // another one stands there
    cdt::c_cdtMesh& mesh = *m_surface.GetMesh();
    m_hint = cdt::FindEdgeFrom(mesh, &m_points[point], m_hint);
    const cdt::c_cdtEdge* e = m_hint;
    do {
        if (!mesh.IsCorner(e->Dest())) neighbours.push_back(NumberOf(e->Dest()));
        e = e->Onext();
    } while (e != m_hint);
    return neighbours;
}

bool Triangles::IsSurrounded(std::size_t point, const std::vector<std::size_t>& others) const {
    constexpr double HalfTurn = std::numbers::pi + 0.002;  // radians
    if (others.size() < 2) return false;
    std::vector<double> directions;
    for (const std::size_t other : others) directions.push_back(m_points[point].GetAngleTo(m_points[other]));
    std::ranges::sort(directions);
    directions.push_back(directions.front() + 2 * std::numbers::pi);
    const auto isWide = [](double from, double to) { return to - from > HalfTurn; };
    return std::ranges::adjacent_find(directions, isWide) == directions.end();
}

void Triangles::KeepSurrounded(const Members& members, std::vector<bool>& kept) {
    std::vector<std::size_t> open;
    for (std::size_t i = members.first; i < members.end; ++i)
        if (kept[i]) open.push_back(i);
    while (!open.empty()) {
        const std::size_t point = open.back();
        open.pop_back();
        if (!kept[point]) continue;
        std::vector<std::size_t> others = FindNeighbours(point);
        std::erase_if(others, [&](std::size_t other) { return !kept[other]; });
        kept[point] = IsSurrounded(point, others);
        if (kept[point]) continue;
        for (const std::size_t other : others)
            if (other >= members.first && other < members.end) open.push_back(other);
    }
}

// How one survey's point lies to the ground of the other survey.
struct Compared {
    double above = 0;  // metres; 0 outside that ground
    Triangles::Corners corners{};
};

std::vector<Compared> Compare(const Points& points, const Points& others) {
    Triangles ground(others);
    std::vector<Compared> compared;
    compared.reserve(points.size());
    for (const c_Point25d& point : points) {
        const auto place = ground.Find(point);
        compared.push_back(place ? Compared{point.z - place->height, place->corners} : Compared());
    }
    return compared;
}

// Whether those around it say that it is the point that is wrong, by about as much. On a bank only some do.
bool IsContradicted(const Compared& point, const std::vector<Compared>& others) {
    constexpr double Least = 0.1;  // metres; other points of the same ground also lie a little beside it
    return std::abs(point.above) > Least && std::ranges::all_of(point.corners, [&](std::size_t corner) {
               const double above = others[corner].above;
               return above * point.above < 0 && 2 * std::abs(above) >= std::abs(point.above);
           });
}

// Those in or beside the box around the others, in an order in which they are found fast.
Points KeepNear(const Points& points, const Points& others) {
    constexpr double Beside = 50;  // metres
    AcGeBoundBlock2d box;
    for (const c_Point25d& other : others) box.extend(other);
    box.grow(Beside);
    std::vector<std::uint32_t> numbers;
    for (std::uint32_t i = 0; i < points.size(); ++i)
        if (box.contains(points[i])) numbers.push_back(i);
    cdt::SortByPlace(points, numbers);
    Points near;
    near.reserve(numbers.size());
    for (const std::uint32_t number : numbers) near.push_back(points[number]);
    return near;
}

// What was measured at other places contradicts nothing, however high or low it lies. So former points only
// count where they are contradicted on all sides, and new ones that stand between such.
AmongFormer FindAmong(const Points& former, const Points& now) {
    constexpr std::int64_t Fewest = 3;
    if (former.size() < Fewest || now.size() < Fewest) return {};
    const std::vector<Compared> formerOnNow = Compare(former, now), nowOnFormer = Compare(now, former);
    std::vector<bool> counts;
    for (const Compared& point : formerOnNow) counts.push_back(IsContradicted(point, nowOnFormer));
    if (std::ranges::find(counts, true) == counts.end()) return {};

    counts.resize(former.size() + now.size(), true);
    Points both = former;
    both.insert(both.end(), now.begin(), now.end());
    Triangles all(std::move(both));
    all.KeepSurrounded({0, former.size()}, counts);
    for (std::size_t i = 0; i < now.size(); ++i)
        counts[former.size() + i] =
            IsContradicted(nowOnFormer[i], formerOnNow) &&
            std::ranges::all_of(nowOnFormer[i].corners, [&](std::size_t corner) { return counts[corner]; });
    all.KeepSurrounded({former.size(), counts.size()}, counts);

    AmongFormer among;
    for (std::size_t i = 0; i < now.size(); ++i)
        if (counts[former.size() + i]) among.Add(now[i]);
    return among.count >= Fewest ? among : AmongFormer();
}

}  // namespace

void AmongFormer::Add(const AcGePoint2d& place) {
    if (count++ == 0) first = place;
}

void AmongFormer::Print() const {
    if (count > 0) PrintZeminText(ZeminText::PointsAmongFormer, count, first.x, first.y);
}

AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich) {
    Points former, now;
    std::unordered_set<c_RuTrTockaId> seen;
    const auto add = [&](const c_RuTrTockaId& id, bool isOfLine) {
        const c_RuTrTocka* const tocka = database.FindTocka(id);
        if (!tocka || (!isOfLine && IsGroundMark(*tocka)) || !seen.insert(id).second) return;
        const PointOf of = ofWhich(*tocka);
        if (of != PointOf::Neither)
            (of == PointOf::NewSurvey ? now : former)
                .push_back({tocka->point.x, tocka->point.y, tocka->point.z});
    };
    std::vector<c_RuTrNizId> lines;
    surface.GetNizIds(lines);
    for (const c_RuTrNizId& line : lines)
        if (const c_RuTrNiz* const niz = database.FindNiz(line); niz && niz->constraint)
            for (const c_RuTrTockaId& id : niz->GetTockaIds()) add(id, true);
    for (const c_RuTrSkupTockId& id : surface.GetSkupTockIds()) {
        const c_RuTrSkupTock* const group = database.FindSkupTock(id);
        // Cross sections keep theirs.
        if (group && group->included && group->type != SkupTockType::Imported)
            for (const c_RuTrTockaId& tocka : group->GetTockaIds()) add(tocka, false);
    }
    former = KeepNear(former, now);
    now = KeepNear(now, former);
    return FindAmong(former, now);
}
