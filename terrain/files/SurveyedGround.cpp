/*
 * Triangulates the points and break lines that were added, then tells of any place which triangle,
 * height or neighbours the ground has there. Build makes the mesh and unmarks the triangles across
 * bays; only those still marked CDT_INSIDE count as surveyed ground. Each question searches from
 * where the last one ended, so it changes m_hint. CollectGround picks from the database what
 * shapes a surface, and SortByPlace puts near points one after the other, which keeps such
 * searches short.
 */
#include "terrain/files/SurveyedGround.h"

#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Traversal.h"
#include "terrain/model/GroundMarks.h"

#include <algorithm>
#include <numbers>
#include <unordered_set>

bool SurveyedGround::Build() {
    if (m_builder.Build() == 0) return false;
    TakeBaysOff();
    return true;
}

// Triangles also join the points of a road or a river across its bends, where nobody has measured the land.
// Such a triangle lies at the border, and sees it at a wide angle. So do those between the edges of a narrow
// road, but its points lie closer to each other.
void SurveyedGround::TakeBaysOff() {
    constexpr double Widest = 2 * std::numbers::pi / 3;  // radians
    constexpr double Longest = 40;                       // metres from a point to the next
    // Over an edge of 50 m, a third corner 10 m from its middle sees it at about 136 degrees, and
    // the triangle goes; from 20 m it is about 103 degrees, and the triangle stays.
    const auto isOfBay = [](const cdt::c_cdtEdge& e) {
        return e.org->GetDistanceTo(*e.Dest()) > Longest &&
               cdt::Apex(&e)->GetAngleBetween(*e.org, *e.Dest()) > Widest;
    };
    std::vector<cdt::c_cdtEdge*> border;
    for (cdt::c_cdtEdge* const first : cdt::FindHullChains(*m_surface.GetMesh())) {
        cdt::c_cdtEdge* e = first;
        do {
            border.push_back(e);
            e = cdt::NextHullEdge(e);
        } while (e != first);
    }
    while (!border.empty()) {
        // The triangle to judge lies on the other side of the listed half-edge. One that was
        // unmarked before is skipped, so the work comes to an end.
        cdt::c_cdtEdge* const e = border.back()->sym;
        border.pop_back();
        if (!e->Has(cdt::CDT_INSIDE) || !isOfBay(*e)) continue;
        // All three half-edges carry the mark, so they lose it together. The triangles behind them
        // now lie at the border and are judged in turn.
        for (cdt::c_cdtEdge* const side : {e, e->Lnext(), e->Lprev()}) {
            side->flags = static_cast<std::uint8_t>(side->flags & ~cdt::CDT_INSIDE);
            border.push_back(side);
        }
    }
}

auto SurveyedGround::FindCorners(const c_Point2d& place) -> std::optional<Corners> {
    int kind = 0;
    cdt::c_cdtEdge* e = cdt::Locate(*m_surface.GetMesh(), place, m_hint, kind);
    if (!e) return {};
    m_hint = e;
    // Round a corner of the mesh one comes to its outside.
    if (kind == cdt::CDT_AT_ORG && m_surface.GetMesh()->IsCorner(e->org)) return {};
    // At a vertex the half-edge found may belong to an unmarked triangle though others there are
    // ground. One turn around the vertex looks for such a one.
    if (kind == cdt::CDT_AT_ORG)
        while (!e->Has(cdt::CDT_INSIDE) && e->Onext() != m_hint) e = e->Onext();
    if (!e->Has(cdt::CDT_INSIDE)) return {};
    return Corners{e->org, e->Dest(), cdt::Apex(e)};
}

std::optional<double> SurveyedGround::FindHeight(const c_Point2d& place) {
    const auto corners = FindCorners(place);
    if (!corners) return {};
    const auto& [a, b, c] = *corners;
    return cdt::InterpolateInTriangle(*a, *b, *c, place);
}

std::vector<const cdt::c_cdtEdge*> SurveyedGround::FindEdgesFrom(const c_Point2d& place) {
    std::vector<const cdt::c_cdtEdge*> edges;
    int kind = 0;
    cdt::c_cdtEdge* const first = cdt::Locate(*m_surface.GetMesh(), place, m_hint, kind);
    // Empty unless a vertex of the mesh stands exactly there.
    if (!first || kind != cdt::CDT_AT_ORG) return edges;
    m_hint = first;
    const cdt::c_cdtEdge* e = first;
    do {
        edges.push_back(e);
        e = e->Onext();
    } while (e != first);
    return edges;
}

std::vector<const c_Point25d*> SurveyedGround::FindNeighbours(const c_Point2d& place) {
    std::vector<const c_Point25d*> neighbours;
    for (const cdt::c_cdtEdge* const e : FindEdgesFrom(place))
        if (!m_surface.GetMesh()->IsCorner(e->Dest())) neighbours.push_back(e->Dest());
    return neighbours;
}

bool SurveyedGround::IsAtBorder(const c_Point2d& place) {
    // Also false where no vertex stands, since there are no edges to fail the test.
    return !std::ranges::all_of(FindEdgesFrom(place),
                                [](const cdt::c_cdtEdge* e) { return e->Has(cdt::CDT_INSIDE); });
}

PartsOfGround CollectGround(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface) {
    PartsOfGround parts;
    std::unordered_set<c_RuTrTockaId> seen;
    std::vector<c_RuTrNizId> lines;
    surface.GetNizIds(lines);
    for (const c_RuTrNizId& line : lines) {
        const c_RuTrNiz* const niz = database.FindNiz(line);
        if (!niz || !niz->constraint) continue;
        const c_RuTrTocka* before = nullptr;
        for (const c_RuTrTockaId& id : niz->GetTockaIds()) {
            const c_RuTrTocka* const vertex = database.FindTocka(id);
            // A vertex that two lines share is listed once, yet each line gets its own pieces.
            if (vertex && seen.insert(id).second) parts.points.push_back(vertex);
            if (vertex && before) parts.pieces.push_back({niz, before, vertex});
            // Null after a vertex that isn't found, so that no piece bridges the gap.
            before = vertex;
        }
    }
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    // Ground marks are left out only here: one that is a break line's vertex is already listed.
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* const tocka = database.FindTocka(id);
            tocka && !IsGroundMark(*tocka) && seen.insert(id).second)
            parts.points.push_back(tocka);
    return parts;
}

void SortByPlace(std::vector<const c_RuTrTocka*>& points) {
    // The id decides between equal keys, which keeps the order independent of addresses.
    std::vector<std::tuple<std::uint64_t, c_RuTrTockaId, const c_RuTrTocka*>> keyed;
    for (const c_RuTrTocka* const tocka : points)
        keyed.emplace_back(cdt::MortonKey(tocka->point.x, tocka->point.y), tocka->id, tocka);
    std::ranges::sort(keyed);
    std::ranges::transform(keyed, points.begin(), [](const auto& one) { return std::get<2>(one); });
}
