/*
 * Gathers surveyed points by name and decides which of them make one cross profile. Add sorts each
 * point into runs, a run being the points of one name with no other name between them. Part, to be
 * called once all points are in, first tests all points of a name together; if they are scattered
 * and there are several runs, it deals out whole runs to the stations where they cross the axis. A
 * run itself is not split.
 */
#include "road/import/NamedProfiles.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisCrossing.h"

#include <algorithm>

namespace {

using Points = std::vector<SectionPoint>;

constexpr double Apart = 5;  // metres along the axis by which no profile jumps

std::optional<double> FindStation(const c_RuMnAlignment& axis, const AcGePoint2d& place) {
    c_Point2d foot;
    double stac = 0;
    return axis.GetStacAtPoint(place, foot, stac) ? std::optional(stac) : std::nullopt;
}

// Where the points cross the axis.
std::optional<double> FindStationOf(const c_RuMnAlignment& axis, const Points& points) {
    AcGePoint2dArray places;
    for (const SectionPoint& point : points) places.push_back(point.place.plan());
    const std::optional<c_Point2d> crossing = FindCrossingWithAxis(axis, places);
    return crossing ? FindStation(axis, *crossing) : std::nullopt;
}

// Whether some lie far along the axis from others that stand beside them. Seen from where they cross it: in a
// bend, the farther ones may lie nearer to another part of the axis.
bool IsScattered(const c_RuMnAlignment& axis, const Points& points) {
    constexpr double Askew = 2;  // metres along the axis for one across
    const std::optional<double> stac = FindStationOf(axis, points);
    c_Point2d origin;
    double direction = 0;
    // Without a crossing there is no place to judge from, so the points count as one profile.
    if (!stac || !axis.GetPointAtStac(*stac, origin, &direction)) return false;
    const AcGeVector2d onwards(std::cos(direction), std::sin(direction));
    AcGePoint2dArray places;  // across and along
    for (const SectionPoint& point : points) {
        const AcGeVector2d way = point.place.plan() - origin;
        places.push_back({way.dot(onwards.right()), way.dot(onwards)});
    }
    std::ranges::sort(places, {}, &AcGePoint2d::x);
    const auto isJump = [](const AcGePoint2d& a, const AcGePoint2d& b) {
        // The points are sorted by their distance across, so b.x - a.x isn't negative. Neighbours
        // 3 m apart across may lie 5 + 2 * 3 = 11 m apart along the axis, which lets a skew
        // profile pass.
        return std::abs(b.y - a.y) > Apart + Askew * (b.x - a.x);
    };
    return std::ranges::adjacent_find(places, isJump) != places.end();
}

// The stations at which single ones cross the axis.
std::vector<double> FindPlaces(const c_RuMnAlignment& axis, const std::vector<Points>& runs) {
    std::vector<double> places;
    for (const Points& run : runs) {
        const std::optional<double> stac = FindStationOf(axis, run);
        const auto isThere = [&](double place) { return std::abs(place - *stac) <= Apart; };
        // The test for stac must come first, as isThere dereferences it. Crossings at 100, 104 and
        // 108 give the places 100 and 108, since 104 is within 5 m of the first.
        if (stac && std::ranges::none_of(places, isThere)) places.push_back(*stac);
    }
    return places;
}

// Each to the nearest place.
std::vector<Points> PartByPlaces(const c_RuMnAlignment& axis, const std::vector<Points>& runs) {
    const std::vector<double> places = FindPlaces(axis, runs);
    std::vector<Points> parts(std::max<std::size_t>(places.size(), 1));
    for (const Points& run : runs) {
        const std::optional<double> crossing = FindStationOf(axis, run);
        // A run on one side of the axis has no crossing, so its first point stands for it. Add
        // opens a run only together with a point, so run[0] exists.
        const double stac = crossing ? *crossing : FindStation(axis, run[0].place.plan()).value_or(0);
        const auto nearest =
            std::ranges::min_element(places, {}, [&](double place) { return std::abs(place - stac); });
        // Where no run crosses the axis, all go to the single part.
        Points& part = parts[places.empty() ? 0 : nearest - places.begin()];
        part.insert(part.end(), run.begin(), run.end());
    }
    return parts;
}

}  // namespace

void NamedProfiles::Add(const std::string& name, SectionPoint point) {
    std::vector<Run>& runs = m_runs[name];
    // The names 1, 1, 2, 1 give two runs for 1. As m_last begins empty, the test for no runs is
    // needed for a first point with an empty name.
    if (runs.empty() || name != m_last) runs.emplace_back();
    runs.back().push_back(std::move(point));
    m_last = name;
}

std::vector<NamedProfiles::Profile> NamedProfiles::Part(const c_RuMnAlignment& axis) const {
    std::vector<Profile> profiles;
    for (const auto& [name, runs] : m_runs) {
        Points all;
        for (const Run& run : runs) all.insert(all.end(), run.begin(), run.end());
        const bool isWhole = !IsScattered(axis, all);
        if (isWhole || runs.size() == 1) {
            profiles.push_back({name, std::move(all), false, !isWhole});
            continue;
        }
        bool isRepeated = false;
        for (Points& part : PartByPlaces(axis, runs)) {
            // To be found before the next line moves the points away.
            const bool isScattered = IsScattered(axis, part);
            profiles.push_back({name, std::move(part), std::exchange(isRepeated, true), isScattered});
        }
    }
    return profiles;
}
