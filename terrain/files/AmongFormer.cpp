#include "terrain/files/AmongFormer.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Surface.h"
#include "terrain/cdt/Traversal.h"
#include "terrain/model/GroundMarks.h"

#include <array>
#include <numbers>
#include <ranges>
#include <unordered_set>

namespace {

constexpr double Least = 0.1;  // metres that count as another height

using Corners = std::array<const c_Point25d*, 3>;

bool IsFormer(PointOf of) {
    return of == PointOf::FormerGround || of == PointOf::BothSurveys;
}

// Their places are found fast then.
void SortByPlace(std::vector<const c_RuTrTocka*>& points) {
    std::ranges::sort(points, {}, [](const c_RuTrTocka* tocka) {
        return std::pair(cdt::MortonKey(tocka->point.x, tocka->point.y), tocka->id);
    });
}

// What the former points and break lines make.
class FormerGround {
public:
    void AddPoint(const AcGePoint3d& p) { m_builder.AddPoint(p.x, p.y, p.z); }
    void AddBreakLine(const AcGePoint3d& p1, const AcGePoint3d& p2) {
        m_builder.AddSegment(p1.x, p1.y, p1.z, p2.x, p2.y, p2.z);
    }
    // False where there is none.
    bool Build();
    // Of the triangle there; none where nothing was surveyed.
    std::optional<Corners> FindCorners(const c_Point2d& place);
    // To which triangles join the ground's point at that place.
    std::vector<const c_Point25d*> FindNeighbours(const c_Point2d& place);

private:
    void TakeBaysOff();

    cdt::c_cdtSurface m_surface;
    cdt::c_cdtBuilder m_builder{m_surface};
    cdt::c_cdtEdge* m_hint = nullptr;
};

bool FormerGround::Build() {
    if (m_builder.Build() == 0) return false;
    TakeBaysOff();
    return true;
}

// Triangles also join the points of a road or a river across its bends, where nobody has measured the land.
// Such a triangle lies at the border, and sees it at a wide angle. So do those between the edges of a narrow
// road, but its points lie closer to each other.
void FormerGround::TakeBaysOff() {
    constexpr double Widest = 2 * std::numbers::pi / 3;  // radians
    constexpr double Longest = 40;                       // metres from a point to the next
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
        cdt::c_cdtEdge* const e = border.back()->sym;
        border.pop_back();
        if (!e->Has(cdt::CDT_INSIDE) || !isOfBay(*e)) continue;
        for (cdt::c_cdtEdge* const side : {e, e->Lnext(), e->Lprev()}) {
            side->flags = static_cast<std::uint8_t>(side->flags & ~cdt::CDT_INSIDE);
            border.push_back(side);
        }
    }
}

std::optional<Corners> FormerGround::FindCorners(const c_Point2d& place) {
    int kind = 0;
    cdt::c_cdtEdge* e = cdt::Locate(*m_surface.GetMesh(), place, m_hint, kind);
    if (!e) return {};
    m_hint = e;
    if (kind == cdt::CDT_AT_ORG)
        while (!e->Has(cdt::CDT_INSIDE) && e->Onext() != m_hint) e = e->Onext();
    if (!e->Has(cdt::CDT_INSIDE)) return {};
    return Corners{e->org, e->Dest(), cdt::Apex(e)};
}

std::vector<const c_Point25d*> FormerGround::FindNeighbours(const c_Point2d& place) {
    std::vector<const c_Point25d*> neighbours;
    int kind = 0;
    const cdt::c_cdtMesh& mesh = *m_surface.GetMesh();
    cdt::c_cdtEdge* const first = cdt::Locate(*m_surface.GetMesh(), place, m_hint, kind);
    if (!first || kind != cdt::CDT_AT_ORG) return neighbours;
    m_hint = first;
    const cdt::c_cdtEdge* e = first;
    do {
        if (!mesh.IsCorner(e->Dest())) neighbours.push_back(e->Dest());
        e = e->Onext();
    } while (e != first);
    return neighbours;
}

// Where a survey has corrected some of the former points, and others stay.
class PartlyCorrected {
public:
    PartlyCorrected(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                    const std::unordered_map<c_RuTrTockaId, double>& heightsBefore, FormerGround& ground)
        : m_database(database),
          m_surface(surface),
          m_ofWhich(ofWhich),
          m_heightsBefore(heightsBefore),
          m_ground(ground) {}

    void AddTo(AmongFormer& among);

private:
    bool IsCorrected(const c_RuTrTocka& tocka) const { return m_heightsBefore.contains(tocka.id); }
    double HeightBefore(const c_RuTrTocka& tocka) const {
        const auto before = m_heightsBefore.find(tocka.id);
        return before != m_heightsBefore.end() ? before->second : tocka.point.z;
    }
    std::vector<const c_RuTrTocka*> FindOthersAround(const c_RuTrTocka& tocka);
    double FindStepOverOthers(const c_RuTrTocka& tocka);
    double FindStep(const c_RuTrTocka& corrected);

    const c_RuTrDatabase& m_database;
    const c_RuTrPovrsina& m_surface;
    const std::function<PointOf(const c_RuTrTocka&)>& m_ofWhich;
    const std::unordered_map<c_RuTrTockaId, double>& m_heightsBefore;
    FormerGround& m_ground;
};

// The former ones beside a corrected point, and the corrected ones beside a former point.
std::vector<const c_RuTrTocka*> PartlyCorrected::FindOthersAround(const c_RuTrTocka& tocka) {
    std::vector<const c_RuTrTocka*> others;
    for (const c_Point25d* const place : m_ground.FindNeighbours(tocka.point.plan())) {
        c_RuTrTockaId id;
        if (!m_surface.FindTockaAtXY(place->x, place->y, id)) continue;
        const c_RuTrTocka& neighbour = *m_database.FindTocka(id);
        if (IsCorrected(neighbour) != IsCorrected(tocka) &&
            (IsCorrected(neighbour) || m_ofWhich(neighbour) == PointOf::FormerGround))
            others.push_back(&neighbour);
    }
    return others;
}

// How far the point now lies over others on either side of it. Zero where there are none, or where the ground
// was as uneven before.
double PartlyCorrected::FindStepOverOthers(const c_RuTrTocka& tocka) {
    constexpr double Opposite = 165 * std::numbers::pi / 180;
    const std::vector<const c_RuTrTocka*> others = FindOthersAround(tocka);
    const c_Point2d place = tocka.point.plan();
    double widest = Opposite, step = 0;
    for (const c_RuTrTocka* const a : others)
        for (const c_RuTrTocka* const b : others) {
            const c_Point2d from = a->point.plan(), to = b->point.plan();
            const double angle = place.GetAngleBetween(from, to);
            if (angle <= widest) continue;
            widest = angle;
            const double share =
                place.GetDistanceTo(from) / (place.GetDistanceTo(from) + place.GetDistanceTo(to));
            const double now = tocka.point.z - std::lerp(a->point.z, b->point.z, share);
            const double before = HeightBefore(tocka) - std::lerp(HeightBefore(*a), HeightBefore(*b), share);
            const bool isEven = std::abs(now - before) > std::abs(before);
            step = isEven && std::abs(now) > std::abs(before) + Least ? now : 0;
        }
    return step;
}

// Likewise, or over a former point that stands between corrected ones.
double PartlyCorrected::FindStep(const c_RuTrTocka& corrected) {
    double step = FindStepOverOthers(corrected);
    for (const c_RuTrTocka* const former : FindOthersAround(corrected))
        if (const double over = -FindStepOverOthers(*former); std::abs(over) > std::abs(step)) step = over;
    return step;
}

// Some former points also stick in between those at the border of a stretch that was corrected as a whole.
void PartlyCorrected::AddTo(AmongFormer& among) {
    constexpr std::size_t LeastShare = 10;  // one in so many
    std::vector<const c_RuTrTocka*> corrected;
    for (const auto& [id, before] : m_heightsBefore)
        if (const c_RuTrTocka* const tocka = m_database.FindTocka(id)) corrected.push_back(tocka);
    SortByPlace(corrected);
    std::vector<std::pair<AcGePoint2d, double>> steps;
    for (const c_RuTrTocka* const tocka : corrected)
        if (const double step = FindStep(*tocka); step != 0) steps.emplace_back(tocka->point.plan(), step);
    if (LeastShare * steps.size() < corrected.size()) return;
    for (const auto& [place, step] : steps) among.Add(place, step);
}

// All points of a surface that count as ground, and the break lines.
class SurveyedPoints {
public:
    SurveyedPoints(const c_RuTrDatabase& database, const std::function<PointOf(const c_RuTrTocka&)>& ofWhich)
        : m_database(database), m_ofWhich(ofWhich) {}

    void AddAll(const c_RuTrPovrsina& surface);
    bool HasNew() const { return !m_new.empty(); }
    // Former ones that the new survey lacks.
    bool HasOthers() const { return m_hasOthers; }
    std::vector<const c_RuTrTocka*> TakeNew();
    FormerGround& Former() { return m_former; }

private:
    void AddBreakLine(const c_RuTrNiz& niz);
    PointOf Add(const c_RuTrTocka& tocka);

    const c_RuTrDatabase& m_database;
    const std::function<PointOf(const c_RuTrTocka&)>& m_ofWhich;
    FormerGround m_former;
    std::vector<const c_RuTrTocka*> m_new;
    bool m_hasOthers = false;
    std::unordered_set<c_RuTrTockaId> m_seen;
};

void SurveyedPoints::AddAll(const c_RuTrPovrsina& surface) {
    std::vector<c_RuTrNizId> lines;
    surface.GetNizIds(lines);
    for (const c_RuTrNizId& line : lines)
        if (const c_RuTrNiz* const niz = m_database.FindNiz(line); niz && niz->constraint) AddBreakLine(*niz);
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* const tocka = m_database.FindTocka(id); tocka && !IsGroundMark(*tocka))
            Add(*tocka);
}

void SurveyedPoints::AddBreakLine(const c_RuTrNiz& niz) {
    const c_RuTrTocka* before = nullptr;
    for (const c_RuTrTockaId& id : niz.GetTockaIds()) {
        const c_RuTrTocka* const vertex = m_database.FindTocka(id);
        const bool isFormer = vertex && IsFormer(Add(*vertex));
        if (isFormer && before) m_former.AddBreakLine(before->point, vertex->point);
        before = isFormer ? vertex : nullptr;
    }
}

PointOf SurveyedPoints::Add(const c_RuTrTocka& tocka) {
    const PointOf of = m_ofWhich(tocka);
    if (!m_seen.insert(tocka.id).second) return of;
    if (IsFormer(of)) m_former.AddPoint(tocka.point);
    if (of == PointOf::NewSurvey) m_new.push_back(&tocka);
    m_hasOthers |= of == PointOf::FormerGround;
    return of;
}

std::vector<const c_RuTrTocka*> SurveyedPoints::TakeNew() {
    SortByPlace(m_new);
    return std::move(m_new);
}

}  // namespace

void AmongFormer::Add(const AcGePoint2d& place, double above) {
    constexpr double Square = 20;  // metres, as from a measured profile to the next
    ++m_count;
    Farthest& farthest = m_squares[{std::llround(place.x / Square), std::llround(place.y / Square)}];
    if (std::abs(above) > farthest.off) farthest = {std::abs(above), place};
}

// Squares that touch are one place. From the one that lies farthest off.
std::vector<AmongFormer::Farthest> AmongFormer::FindPlaces() const {
    std::vector<Farthest> places;
    for (auto left = m_squares; !left.empty();) {
        Farthest& farthest = places.emplace_back();
        std::vector<decltype(left)::node_type> next;
        for (next.push_back(left.extract(left.begin())); !next.empty();) {
            const auto square = std::move(next.back());
            next.pop_back();
            if (square.mapped().off > farthest.off) farthest = square.mapped();
            const auto [column, row] = square.key();
            for (const int across : {-1, 0, 1})
                for (const int along : {-1, 0, 1})
                    if (auto beside = left.extract({column + across, row + along}))
                        next.push_back(std::move(beside));
        }
    }
    std::ranges::stable_sort(places, std::greater(), &Farthest::off);
    return places;
}

void AmongFormer::Print() const {
    constexpr std::size_t MostNamed = 5;
    const std::vector<Farthest> places = FindPlaces();
    if (places.empty()) return;
    const auto& [off, place] = places.front();
    PrintZeminText(ZeminText::PointsAmongFormer, m_count, off, place.x, place.y);
    std::string others;
    for (const auto& [off, place] : places | std::views::take(1 + MostNamed) | std::views::drop(1))
        others += FormatText("%s%.3lf, %.3lf (%.2lf m)", others.empty() ? "" : "; ", place.x, place.y, off);
    if (!others.empty()) PrintZeminText(ZeminText::PlacesAmongFormer, places.size() - 1, others);
}

AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                            const std::unordered_map<c_RuTrTockaId, double>& heightsBefore) {
    SurveyedPoints points(database, ofWhich);
    points.AddAll(surface);
    AmongFormer among;
    const bool isPartlyCorrected = !heightsBefore.empty() && points.HasOthers();
    if ((!points.HasNew() && !isPartlyCorrected) || !points.Former().Build()) return among;
    for (const c_RuTrTocka* const tocka : points.TakeNew()) {
        const std::optional<Corners> corners = points.Former().FindCorners(tocka->point.plan());
        if (!corners) continue;
        const auto& [a, b, c] = *corners;
        const double above = tocka->point.z - cdt::InterpolateInTriangle(*a, *b, *c, tocka->point.plan());
        if (std::abs(above) > Least) among.Add(tocka->point.plan(), above);
    }
    if (isPartlyCorrected)
        PartlyCorrected(database, surface, ofWhich, heightsBefore, points.Former()).AddTo(among);
    return among;
}
