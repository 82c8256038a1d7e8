/*
 * Turns the named points of a section into tracks and poles, and answers which of them is nearest
 * to an offset. The constructor of MarkedObjects goes through the points once and pairs rail tops
 * by name; what it keeps are copies of names and places. AddSleeperEnds uses the same pairing to
 * add points to the section that was read. The name tests at the top decide everywhere here what
 * counts as a mark.
 */
#include "railway/calc/MarkedPoints.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

bool IsHook(std::string_view name) {
    return name == "D";
}

AcGePoint2d PlaceOf(const c_RuTrTerrainPoint& point) {
    return {point.x, point.y};
}

BySide<AcGePoint2d> LeftAndRight(const AcGePoint2d& first, const AcGePoint2d& second) {
    return second.x < first.x ? BySide<AcGePoint2d>{second, first} : BySide<AcGePoint2d>{first, second};
}

// Goes down from each rail top by the rail's height and then outwards, both along the tilt of the
// track. For level rails at (-0.75, 300) and (0.75, 300) the ends are (-1.339, 299.83) and (1.339,
// 299.83).
BySide<AcGePoint2d> SleeperEnds(const BySide<AcGePoint2d>& railTop) {
    constexpr double RailHeight = 0.17;
    constexpr double BeyondRail = 0.589;
    const double angle = (railTop.right - railTop.left).angle();
    const AcGeVector2d across(std::cos(angle), std::sin(angle)), down = across.right();
    return {railTop.left + down * RailHeight - across * BeyondRail,
            railTop.right + down * RailHeight + across * BeyondRail};
}

template <typename Object, typename OffsetOf>
const Object* Nearest(const std::vector<Object>& objects, double offset, OffsetOf offsetOf) {
    // The first of equally near objects wins, so the order of the list decides ties. The result
    // points into the vector and is lost when that changes.
    const auto nearest = std::ranges::min_element(
        objects, {}, [&](const Object& one) { return std::abs(offsetOf(one) - offset); });
    return nearest == objects.end() ? nullptr : &*nearest;
}

}  // namespace

bool IsRailTop(std::string_view name) {
    return name.starts_with("GRT");
}

bool IsMark(std::string_view name) {
    return IsRailTop(name) || IsHook(name);
}

GroundMark GroundMarkIn(std::string_view text) {
    if (IsRailTop(text)) return GroundMark::Certain;
    return IsHook(text) ? GroundMark::WhereRaised : GroundMark::None;
}

Side RailToCompare(const BySide<AcGePoint2d>& designed, const ExistingTrack& existing) {
    constexpr double Level = 1e-6;
    // A tiny difference from calculation mustn't pick the side, hence the tolerance. Designed
    // rails at 300.00 and 300.10 give the left one; if both tracks are level, it is the right one.
    const bool isLevel = std::abs(designed.right.y - designed.left.y) < Level;
    const BySide<AcGePoint2d>& rails = isLevel ? existing.railTop : designed;
    return rails.left.y < rails.right.y ? Side::Left : Side::Right;
}

void AddSleeperEnds(ct_TerrainPointsArray& points) {
    // The tracks are complete copies before the first point is added, so the loop may change the
    // array it got them from. A second call would add the same ends again.
    for (const ExistingTrack& track : MarkedObjects(points).tracks) {
        const BySide<AcGePoint2d> ends = SleeperEnds(track.railTop);
        for (const Side side : BothSides) points.AddPoint(ends[side].x, ends[side].y, 0, {}, {});
    }
}

MarkedObjects::MarkedObjects(const ct_TerrainPointsArray& points) {
    // The keys refer to the names inside the points, which must stay unchanged during the loop.
    std::map<std::string_view, AcGePoint2d> waiting;  // for their other rail
    for (const c_RuTrTerrainPoint& point : points) {
        if (IsHook(point.name)) hooks.push_back(PlaceOf(point));
        if (!IsRailTop(point.name)) continue;
        const auto [first, isFirst] = waiting.emplace(point.name, PlaceOf(point));
        if (isFirst) continue;
        tracks.push_back({point.name, LeftAndRight(first->second, PlaceOf(point))});
        // Frees the name for another pair: four points called "GRT" make two tracks, from the
        // first two and the last two. It must follow the use of the first rail's place above.
        waiting.erase(first);
    }
}

const ExistingTrack* MarkedObjects::NearestTrack(double offset) const {
    return Nearest(tracks, offset, [](const ExistingTrack& track) { return track.Centre().x; });
}

const AcGePoint2d* MarkedObjects::NearestHook(double offset) const {
    return Nearest(hooks, offset, [](const AcGePoint2d& hook) { return hook.x; });
}
