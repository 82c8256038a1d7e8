#include "railway/calc/SurveyedRail.h"

#include "platform/geometry/Median.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double SharpestBend = 200;  // the radius, in metres

// Those before and behind a place, and the next ones beyond them, of which one may be missing.
struct PointsAround {
    const MeasuredRail *before, &from, &to, *behind;
};

struct PlaceInCurve {
    double aside;
    double unevenness;  // of its bend
};

PlaceInCurve FindInCurve(const PointsAround& points, const auto& placeOf, double x) {
    const AcGePoint2d from = placeOf(points.from), to = placeOf(points.to);
    const double slope = (to.y - from.y) / (to.x - from.x);
    const auto bendTo = [&](const AcGePoint2d& outer) {
        return (outer.y - from.y - slope * (outer.x - from.x)) / ((outer.x - from.x) * (outer.x - to.x));
    };
    const auto placeFor = [&](double bend) { return from.y + (x - from.x) * (slope + (x - to.x) * bend); };
    if (!points.before || !points.behind) {
        const double bend = bendTo(placeOf(points.before ? *points.before : *points.behind));
        return {placeFor(bend), std::abs(bend)};
    }
    const AcGePoint2d before = placeOf(*points.before), behind = placeOf(*points.behind);
    const double first = bendTo(before), last = bendTo(behind);
    return {placeFor(std::lerp(first, last, (x - before.x) / (behind.x - before.x))), std::abs(last - first)};
}

}  // namespace

void SurveyedRail::Add(const MeasuredRail& point) {
    m_points.insert(std::ranges::upper_bound(m_points, point.stac, {}, &MeasuredRail::stac), point);
}

int SurveyedRail::FindBefore(double stac) const {
    const auto behind = std::ranges::upper_bound(m_points, stac, {}, &MeasuredRail::stac);
    return std::max(std::min(int(behind - m_points.begin()), int(m_points.size()) - 1) - 1, 0);
}

const MeasuredRail& SurveyedRail::PointBefore(double stac) const {
    return m_points[FindBefore(stac)];
}

AcGePoint2d SurveyedRail::At(double stac) const {
    const MeasuredRail& from = PointBefore(stac);
    if (m_points.size() < 2) return from.place;
    return PlaceBetween(from, *(&from + 1), stac);
}

// The nearest point on that side of a stretch between two that is far enough from it to tell a bend. Null
// where the rail ends, or wasn't measured for long.
const MeasuredRail* SurveyedRail::FindBeside(int from, int step) const {
    constexpr double Nearest = 0.5, Farthest = 2;  // times the stretch's length
    const double length = m_points[from + 1].stac - m_points[from].stac;
    const int end = step < 0 ? from : from + 1;
    for (int i = end + step; i >= 0 && i < std::ssize(m_points); i += step) {
        const double distance = std::abs(m_points[i].stac - m_points[end].stac);
        if (distance > Farthest * length) break;
        if (distance >= Nearest * length) return &m_points[i];
    }
    return nullptr;
}

// The old track runs on in its own curve, or in that of the axis which renews it: whichever the points around
// there lie on more evenly.
double SurveyedRail::OffsetInCurve(double stac, const PlaceInPlan& inPlan) const {
    const int index = FindBefore(stac);
    if (m_points.size() < 3 || stac < m_points[index].stac || stac > m_points[index + 1].stac || IsGap(index))
        return At(stac).x;
    const PointsAround points{FindBeside(index, -1), m_points[index], m_points[index + 1],
                              FindBeside(index, 1)};
    if (!points.before && !points.behind) return At(stac).x;

    const AcGePoint2d onAxis = inPlan(stac, 0);
    const AcGeVector2d right = inPlan(stac, 1) - onAxis;
    const auto besideAxis = [](const MeasuredRail& point) { return AcGePoint2d(point.stac, point.place.x); };
    const auto fromSection = [&](const MeasuredRail& point) {
        const AcGeVector2d way = inPlan(point.stac, point.place.x) - onAxis;
        return AcGePoint2d(right.cross(way), right.dot(way));
    };
    const PlaceInCurve asAxis = FindInCurve(points, besideAxis, stac),
                       onItsOwn = FindInCurve(points, fromSection, 0);
    return asAxis.unevenness < onItsOwn.unevenness ? asAxis.aside : onItsOwn.aside;
}

// Whether the next point is much farther than they lie from each other around there.
bool SurveyedRail::IsGap(int from) const {
    constexpr double Usual = 25, MuchFarther = 1.5;
    constexpr int Around = 5;  // points to either side
    const auto lengthFrom = [&](int point) { return m_points[point + 1].stac - m_points[point].stac; };
    if (lengthFrom(from) <= Usual) return false;
    std::vector<double> lengths;
    for (int i = std::max(from - Around, 0); i <= from + Around && i + 1 < std::ssize(m_points); ++i)
        lengths.push_back(lengthFrom(i));
    return lengthFrom(from) > MuchFarther * MedianOf(lengths);
}

bool SurveyedRail::IsMeasuredAt(double stac) const {
    constexpr double AtPoint = 0.5;
    const int before = FindBefore(stac);
    const auto isAt = [&](int point) { return std::abs(m_points[point].stac - stac) < AtPoint; };
    return m_points.size() < 2 || !IsGap(before) || isAt(before) || isAt(before + 1);
}

// To the side, as one over the radius. Near its ends the rail may bend as sharply as any.
double SurveyedRail::BendAt(int index) const {
    if (index < 1 || index + 1 >= std::ssize(m_points)) return 1 / SharpestBend;
    const MeasuredRail &before = m_points[index - 1], &point = m_points[index], &behind = m_points[index + 1];
    const double from = point.stac - before.stac, to = behind.stac - point.stac;
    const double straight = std::lerp(before.place.x, behind.place.x, from / (from + to));
    return std::min(1 / SharpestBend, std::abs(point.place.x - straight) * 2 / (from * to));
}

// Where it was measured alone the rail may have sunk, and between distant points it may bend. What lies
// farther to the side than the rail bends around there is another one, as the diverging one of a turnout.
double SurveyedRail::MisfitOf(const MeasuredRail& point) const {
    constexpr double MostSunk = 0.15, MostAside = 0.05, NotInTurn = 0.05;  // metres
    if (m_points.size() < 2) return INFINITY;
    const int index = FindBefore(point.stac);
    const MeasuredRail &from = m_points[index], &to = m_points[index + 1];
    const double before = point.stac - from.stac, after = to.stac - point.stac;
    const bool hasOtherName = from.name == to.name && point.name != from.name;
    const auto [older, newer] = std::minmax(from.number, to.number);
    if (std::min(before, after) < NearestPlace || hasOtherName || point.number < older) return INFINITY;

    const AcGeVector2d off = point.place - PlaceBetween(from, to, point.stac);
    // Twice what the points beside show: where a curve begins, half of it lies before them.
    const double bend = std::max(BendAt(index), BendAt(index + 1)) * before * after;
    const double mostOff = std::min(MostSunk + before * after / 2 / SharpestBend, SameTrack);
    if (std::abs(off.x) > MostAside + bend || off.length() > mostOff) return INFINITY;
    return off.length() + (point.number < newer ? 0 : NotInTurn);
}
