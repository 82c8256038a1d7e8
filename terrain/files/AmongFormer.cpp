#include "terrain/files/AmongFormer.h"

#include "platform/geometry/Curves.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Surface.h"
#include "terrain/cdt/Traversal.h"
#include "terrain/model/GroundMarks.h"

#include <algorithm>
#include <array>
#include <numbers>
#include <numeric>
#include <optional>
#include <unordered_set>

namespace {

using Points = std::vector<c_Point25d>;

// The ground between the points of one survey.
class SurveyedGround {
public:
    explicit SurveyedGround(Points points);

    struct Corner {
        std::size_t point;
        double share;  // of the height at the place
    };
    struct Place {
        double height;
        std::array<Corner, 3> corners;  // of the triangle around it
    };
    // None where nothing was surveyed.
    std::optional<Place> Find(const c_Point2d& place);
    // Also true a little outside: another survey of the same ground doesn't end quite there.
    bool Reaches(const c_Point2d& place);

private:
    void TakeBaysOff();
    // Null far outside.
    cdt::c_cdtEdge* Locate(const c_Point2d& place);

    Points m_points;
    cdt::c_cdtSurface m_surface;
    cdt::c_cdtEdge* m_hint = nullptr;
};

SurveyedGround::SurveyedGround(Points points) : m_points(std::move(points)) {
    cdt::c_cdtBuilder builder(m_surface);
    builder.AddPointRun(m_points.data(), m_points.size());
    builder.Build();
    TakeBaysOff();
}

// Triangles also join the points of a river's bed across its bends, where nobody has measured the banks. Such
// a triangle lies at the border, and sees it at a wide angle.
void SurveyedGround::TakeBaysOff() {
    constexpr double Widest = 2 * std::numbers::pi / 3;  // radians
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
        if (!e->Has(cdt::CDT_INSIDE) || cdt::Apex(e)->GetAngleBetween(*e->org, *e->Dest()) <= Widest)
            continue;
        for (cdt::c_cdtEdge* const side : {e, e->Lnext(), e->Lprev()}) {
            side->flags = static_cast<std::uint8_t>(side->flags & ~cdt::CDT_INSIDE);
            border.push_back(side);
        }
    }
}

cdt::c_cdtEdge* SurveyedGround::Locate(const c_Point2d& place) {
    int kind = 0;
    cdt::c_cdtEdge* e = cdt::Locate(*m_surface.GetMesh(), place, m_hint, kind);
    if (!e) return nullptr;
    m_hint = e;
    if (kind == cdt::CDT_AT_ORG)
        while (!e->Has(cdt::CDT_INSIDE) && e->Onext() != m_hint) e = e->Onext();
    return e;
}

bool SurveyedGround::Reaches(const c_Point2d& place) {
    constexpr double Beside = 1;  // metres
    cdt::c_cdtEdge* const e = Locate(place);
    if (!e || e->Has(cdt::CDT_INSIDE)) return e;
    return std::ranges::any_of(std::array{e, e->Lnext(), e->Lprev()}, [&](const cdt::c_cdtEdge* side) {
        const AcGeLineSeg2d border(*side->org, *side->Dest());
        return side->sym->Has(cdt::CDT_INSIDE) &&
               border.closestPoint(place).point.distanceTo(place) <= Beside;
    });
}

auto SurveyedGround::Find(const c_Point2d& place) -> std::optional<Place> {
    const cdt::c_cdtEdge* const e = Locate(place);
    if (!e || !e->Has(cdt::CDT_INSIDE)) return {};
    const std::array corners{e->org, e->Dest(), cdt::Apex(e)};
    Place found{};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const auto only = [&](std::size_t k) { return c_Point25d(corners[k]->x, corners[k]->y, k == i); };
        const double share = cdt::InterpolateInTriangle(only(0), only(1), only(2), place);
        found.height += share * corners[i]->z;
        found.corners[i] = {static_cast<std::size_t>(corners[i] - m_points.data()), share};
    }
    return found;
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

// How a point of one survey lies to the ground of the other one.
struct Compared {
    // Whether both say that the ground has changed. A survey that only knows more, as of a ditch, lies off
    // the other one's ground, but the other one's points lie on its own.
    bool HasChanged() const {
        constexpr double Least = 0.05;  // metres
        const auto [less, more] = std::minmax({std::abs(above), std::abs(othersAbove)});
        return isAmongKnown && above * othersAbove < 0 && less > Least && 3 * less > more;
    }

    bool isKnown = false;    // the other survey reaches there
    bool isCovered = false;  // and has ground there
    double above = 0;        // metres
    std::array<SurveyedGround::Corner, 3> others{};
    double othersAbove = 0;  // the ground of this survey, as a mean
    // This survey reaches to all of them. Else the ground between them may be right but for a new ditch.
    bool isAmongKnown = false;
    // From the former ground to the new one. What lies between the points of either, such as a hill's top,
    // raises both over the other's ground alike, and doesn't count.
    double rise = 0;
};

// The former points, then the new ones.
std::vector<Compared> Compare(const Points& former, const Points& now) {
    std::vector<Compared> all;
    all.reserve(former.size() + now.size());
    const auto add = [&](const Points& points, const Points& others, std::size_t firstOther) {
        SurveyedGround ground(others);
        for (const c_Point25d& point : points) {
            Compared& compared = all.emplace_back();
            compared.isKnown = ground.Reaches(point);
            const auto place = ground.Find(point);
            if (!place) continue;
            compared.isCovered = compared.isAmongKnown = true;
            compared.above = point.z - place->height;
            compared.others = place->corners;
            for (SurveyedGround::Corner& corner : compared.others) corner.point += firstOther;
        }
    };
    add(former, now, former.size());
    add(now, former, 0);
    for (std::size_t i = 0; i < all.size(); ++i) {
        Compared& point = all[i];
        for (const auto& [other, share] : point.others) {
            point.othersAbove += share * all[other].above;
            point.isAmongKnown = point.isAmongKnown && all[other].isKnown;
        }
        point.rise = (point.above - point.othersAbove) / (i < former.size() ? -2 : 2);
    }
    return all;
}

// Parts of the ground that have risen or sunk as one.
class ChangedParts {
public:
    ChangedParts(const std::vector<Compared>& points, std::size_t formers);

    // The points of the survey that has fewer there.
    std::size_t SizeAt(std::size_t point) { return std::min(m_formers[Find(point)], m_news[Find(point)]); }
    std::size_t Find(std::size_t point) {
        while (m_next[point] != point) point = m_next[point] = m_next[m_next[point]];
        return point;
    }

private:
    std::vector<std::size_t> m_next;  // leads to the one point by which the part is known
    std::vector<std::size_t> m_formers, m_news;
};

ChangedParts::ChangedParts(const std::vector<Compared>& points, std::size_t formers)
    : m_next(points.size()), m_formers(points.size()), m_news(points.size()) {
    std::iota(m_next.begin(), m_next.end(), 0);
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (!points[i].HasChanged()) continue;
        for (const SurveyedGround::Corner& other : points[i].others)
            if (points[other.point].HasChanged() && points[other.point].rise * points[i].rise > 0)
                m_next[Find(i)] = Find(other.point);
    }
    for (std::size_t i = 0; i < points.size(); ++i)
        if (points[i].HasChanged()) ++(i < formers ? m_formers : m_news)[Find(i)];
}

// The value below which one in so many of them lies.
double TakeLower(std::vector<double> values, std::ptrdiff_t oneIn) {
    const auto value = values.begin() + std::ssize(values) / oneIn;
    std::ranges::nth_element(values, value);
    return *value;
}

// Two surveys of the same rough ground differ everywhere, now up and now down, and by chance several points
// side by side agree. So the largest change has to stand out from what the surveys differ by elsewhere: where
// they differ least, since nearly half of a river's points may stand on steep banks.
AmongFormer FindAmong(const Points& former, const Points& now) {
    constexpr std::size_t Fewest = 4;
    constexpr double LeastTimes = 7;
    if (former.size() < Fewest || now.size() < Fewest) return {};
    const std::vector<Compared> points = Compare(former, now);
    ChangedParts parts(points, former.size());
    std::size_t largest = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        if (parts.SizeAt(i) > parts.SizeAt(largest)) largest = i;
    if (parts.SizeAt(largest) < Fewest) return {};

    std::vector<double> rises, differences;
    for (std::size_t i = 0; i < points.size(); ++i)
        if (parts.Find(i) == parts.Find(largest)) rises.push_back(points[i].rise);
    const double rise = TakeLower(std::move(rises), 2);
    for (const Compared& point : points)
        if (point.isCovered)
            differences.push_back(std::min(std::abs(point.rise), std::abs(point.rise - rise)));
    if (std::abs(rise) <= LeastTimes * TakeLower(std::move(differences), 3)) return {};

    AmongFormer among;
    for (std::size_t i = 0; i < now.size(); ++i)
        if (parts.SizeAt(former.size() + i) >= Fewest) among.Add(now[i]);
    return among;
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
