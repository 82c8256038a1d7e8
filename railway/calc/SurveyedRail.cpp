#include "railway/calc/SurveyedRail.h"

#include <algorithm>
#include <cmath>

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
    const MeasuredRail& to = *(&from + 1);
    return from.place + (to.place - from.place) * ((stac - from.stac) / (to.stac - from.stac));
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
    const auto median = lengths.begin() + std::ssize(lengths) / 2;
    std::ranges::nth_element(lengths, median);
    return lengthFrom(from) > MuchFarther * *median;
}

bool SurveyedRail::IsMeasuredAt(double stac) const {
    constexpr double AtPoint = 0.5;
    return m_points.size() < 2 || !IsGap(FindBefore(stac)) ||
           std::ranges::any_of(
               m_points, [&](const MeasuredRail& point) { return std::abs(point.stac - stac) < AtPoint; });
}

// Where it was measured alone the rail may have sunk or moved, and between distant points it may bend.
double SurveyedRail::MisfitOf(const MeasuredRail& point) const {
    constexpr double MostMoved = 0.15, SharpestBend = 200, NotInTurn = 0.05;
    const auto next = std::ranges::upper_bound(m_points, point.stac, {}, &MeasuredRail::stac);
    if (next == m_points.begin() || next == m_points.end()) return INFINITY;
    const MeasuredRail &from = *std::prev(next), &to = *next;
    const double before = point.stac - from.stac, after = to.stac - point.stac;
    const bool hasOtherName = from.name == to.name && point.name != from.name;
    const auto [older, newer] = std::minmax(from.number, to.number);
    if (std::min(before, after) < NearestPlace || hasOtherName || point.number < older) return INFINITY;

    const double distance = point.place.distanceTo(At(point.stac));
    if (distance > std::min(MostMoved + before * after / 2 / SharpestBend, SameTrack)) return INFINITY;
    return distance + (point.number < newer ? 0 : NotInTurn);
}
