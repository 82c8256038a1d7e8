/*
 * Triangulates the points and break lines of a new survey by themselves and measures the former
 * ground against those triangles. The constructor builds the triangulation. AddTo then hands
 * `among` the new points that lie off the former ground, and the former points and lines that
 * stick out between new ones. The database, surface, parts and `ofWhich` are kept by reference, so
 * they must outlive the object.
 */
#include "terrain/files/NewGround.h"

#include "terrain/cdt/Heights.h"

#include <algorithm>
#include <cmath>

namespace {

std::pair<double, double> OrderOf(const AcGePoint3d& p) {
    return {p.x, p.y};
}

}  // namespace

NewGround::NewGround(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                     const PartsOfGround& parts, const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                     std::vector<AcGePoint3d> off)
    : m_database(database), m_surface(surface), m_parts(parts), m_ofWhich(ofWhich), m_off(std::move(off)) {
    const auto isOfSurvey = [&](const c_RuTrTocka* tocka) {
        const PointOf of = ofWhich(*tocka);
        return of == PointOf::NewSurvey || of == PointOf::BothSurveys;
    };
    for (const c_RuTrTocka* const tocka : parts.points)
        if (isOfSurvey(tocka)) m_ground.AddPoint(tocka->point);
    // A piece needs both ends in the survey; one with a former end would bring a former height
    // into the new ground.
    for (const auto& [line, from, to] : parts.pieces)
        if (isOfSurvey(from) && isOfSurvey(to)) m_ground.AddBreakLine(from->point, to->point);
    m_ground.Build();
}

void NewGround::AddTo(AmongFormer& among) {
    for (const AcGePoint3d& off : m_off) among.Add(off.plan(), off.z, !JoinsFormer(off.plan()));
    // FindAbove does a binary search in m_off, so this has to come before the first IsLeft.
    std::ranges::sort(m_off, {}, OrderOf);

    const auto isFormer = [&](const c_RuTrTocka* tocka) {
        return m_ofWhich(*tocka) == PointOf::FormerGround;
    };
    std::int64_t lines = 0;
    const c_RuTrNiz* counted = nullptr;
    for (const auto& [line, from, to] : m_parts.pieces) {
        if (!isFormer(from) || !isFormer(to) || !IsLeft(from->point, to->point, among)) continue;
        // Counts a line once however many of its pieces are left, as long as these follow one
        // another: A, A, B gives 2.
        lines += line != counted;
        counted = line;
    }
    std::vector<const c_RuTrTocka*> points;
    for (const c_RuTrTocka* const tocka : m_parts.points)
        if (tocka->isInGroup && isFormer(tocka)) points.push_back(tocka);
    SortByPlace(points);
    const auto isLeft = [&](const c_RuTrTocka* tocka) { return IsLeft(tocka->point, among); };
    among.SetLeft(std::ranges::count_if(points, isLeft), lines);
}

bool NewGround::WasThere(const c_Point2d& place) const {
    c_RuTrTockaId id;
    return m_surface.FindTockaAtXY(place.x, place.y, id) &&
           m_ofWhich(*m_database.FindTocka(id)) == PointOf::BothSurveys;
}

// Where the survey ends, or beside its points that were there before.
bool NewGround::JoinsFormer(const AcGePoint2d& place) {
    const auto wasThere = [&](const c_Point25d* neighbour) { return WasThere(*neighbour); };
    return m_ground.IsAtBorder(place) || std::ranges::any_of(m_ground.FindNeighbours(place), wasThere);
}

// Zero for a point that fits the former ground.
double NewGround::FindAbove(const c_Point2d& place) const {
    const std::pair order(place.x, place.y);
    const auto off = std::ranges::lower_bound(m_off, order, {}, OrderOf);
    return off != m_off.end() && OrderOf(*off) == order ? off->z : 0;
}

// Whether it sticks out between new points.
bool NewGround::IsLeft(const AcGePoint3d& former, AmongFormer& among) {
    const auto corners = m_ground.FindCorners(former.plan());
    if (!corners) return false;
    const auto& [a, b, c] = *corners;
    const double over = former.z - cdt::InterpolateInTriangle(*a, *b, *c, former.plan());
    if (std::abs(over) <= AmongFormer::Least) return false;
    // Told for a former point that is off by more than Least, even if SticksOut then turns it
    // down.
    for (const c_Point25d* const corner : *corners)
        if (FindAbove(*corner) != 0) among.AddFormerBeside({corner->x, corner->y}, over);
    if (!SticksOut(former, over, *corners)) return false;
    among.AddLeft(former.plan(), over);
    return true;
}

bool NewGround::IsLeft(const AcGePoint3d& from, const AcGePoint3d& to, AmongFormer& among) {
    constexpr double Step = 5, MostSteps = 1000;
    // At least one step, so that ends at the same place don't divide by zero. A piece of 12 m gets
    // 3 steps, with samples at 0, 4, 8 and 12 m. Beyond 5000 m the steps grow longer than Step.
    const double steps = std::clamp(std::ceil(from.plan().distanceTo(to.plan()) / Step), 1.0, MostSteps);
    bool isLeft = false;
    for (double i = 0; i <= steps; ++i) {
        const double share = i / steps;
        // No short circuit here: samples behind the first that is left must reach `among` too.
        isLeft |= IsLeft(
            {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share), std::lerp(from.z, to.z, share)},
            among);
    }
    return isLeft;
}

// Around what is left, the new points lie off the former ground to the other side.
bool NewGround::SticksOut(const AcGePoint3d& former, double over,
                          const SurveyedGround::Corners& corners) const {
    constexpr double Uneven = 0.25;  // metres by which two surveys of the same land may differ
    constexpr double Longest = 40;   // metres to a new point, or nobody has measured the land there
    bool isBesideNew = false;
    for (const c_Point25d* const corner : corners) {
        // How far the corner lies to the other side: one 0.6 m under the former ground gives 0.6.
        // With `over` at 0.5 the lesser is 0.5, which passes; with `over` at -0.5 it is -0.6,
        // which fails.
        double under = -FindAbove(*corner);
        isBesideNew |= under != 0;
        // A point of both surveys that isn't off is compared by its own height instead. It doesn't
        // set isBesideNew, so three such corners alone aren't enough.
        if (under == 0 && WasThere(*corner)) under = former.z - corner->z;
        if (std::min(std::abs(over), std::copysign(1, over) * under) < Uneven) return false;
        if (corner->GetDistanceTo(c_Point2d(former.x, former.y)) > Longest) return false;
    }
    return isBesideNew;
}
