#include "railway/calc/SurveyedRail.h"

#include "platform/geometry/Median.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double SharpestBend = 200;  // the radius, in metres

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
