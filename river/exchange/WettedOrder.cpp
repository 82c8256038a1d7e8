#include "river/exchange/WettedOrder.h"

#include "platform/geometry/Curves.h"
#include "xsection/calc/Side.h"

#include <algorithm>
#include <functional>
#include <ranges>

// The floor is what the water stands on: a line from left to right, upright at the faces of walls, which
// doesn't go round what juts out over it. The points follow each other as their nearest places on the floor.
namespace {

// Metres within which points lie in one place.
constexpr double SamePlace = 0.001;

// Lets what stands above each other do so exactly.
void AlignOffsets(RankedLines& lines, AcGePoint2dArray& points) {
    std::vector<double*> offsets;
    for (AcGePoint2dArray& line : lines | std::views::join)
        for (AcGePoint2d& corner : line) offsets.push_back(&corner.x);
    for (AcGePoint2d& point : points) offsets.push_back(&point.x);
    std::ranges::sort(offsets, {}, [](const double* offset) { return *offset; });
    double last = -INFINITY;
    for (double* const offset : offsets) {
        if (*offset > last + SamePlace) last = *offset;
        *offset = last;
    }
}

// One side may not be drawn.
bool IsOutline(const AcGePoint2dArray& line) {
    return !line.empty() && line.front().distanceTo(line.back()) <= AcGePolyline2d(line).length() / 2;
}

// What stands beside the water does so whatever its rank, as the wall under a coping. Over the water there
// may be a bridge, or the outline of what was dug.
void RaiseWalls(RankedLines& lines, double water) {
    for (std::size_t rank = 1; rank < lines.size(); ++rank)
        for (const AcGePoint2dArray& line : lines[rank]) {
            if (!IsOutline(line)) continue;
            const auto [left, right] = std::ranges::minmax(line, {}, &AcGePoint2d::x);
            if (right.x < water || water < left.x) lines.front().push_back(line);
        }
}

// Heights at one offset.
struct Solid {
    double bottom;
    double top;
};

// Right beside x. Seen from above, a line's first crossing leads into the solid, the next one out of it: a
// wall has a bottom, a bed has none.
void AddSolids(const AcGePoint2dArray& line, double x, Side side, std::vector<Solid>& solids) {
    std::vector<double> heights;
    for (std::size_t i = 1; i < line.size(); ++i) {
        const auto [from, to] = std::ranges::minmax({line[i - 1], line[i]}, {}, &AcGePoint2d::x);
        if (side == Side::Left ? from.x < x && x <= to.x : from.x <= x && x < to.x)
            heights.push_back(std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x)));
    }
    std::ranges::sort(heights, std::greater());
    for (std::size_t i = 0; i < heights.size(); i += 2)
        solids.push_back({i + 1 < heights.size() ? heights[i + 1] : -INFINITY, heights[i]});
}

// Of the lowest with all that stands on it.
double TopOf(std::vector<Solid> solids) {
    constexpr double Bedding = 0.45;  // metres under a lining that may not be drawn
    std::ranges::sort(solids, {}, &Solid::bottom);
    double top = solids.front().top;
    for (const Solid& solid : solids)
        if (solid.bottom <= top + Bedding) top = std::max(top, solid.top);
    return top;
}

// None where there is no line.
std::optional<double> FloorBeside(double x, Side side, const RankedLines& lines) {
    std::vector<Solid> solids;
    for (const auto& group : lines) {
        for (const AcGePoint2dArray& line : group) AddSolids(line, x, side, solids);
        if (!solids.empty()) return TopOf(std::move(solids));
    }
    return std::nullopt;
}

bool IsBuried(const AcGePoint2d& point, const RankedLines& lines) {
    constexpr double Jut = 0.2;  // metres of a coping, under which a wall's foot isn't buried
    return std::ranges::all_of(BothSides, [&](Side side) {
        const double beside = point.x + OutwardSign(side) * Jut;
        return FloorBeside(beside, side, lines).value_or(-INFINITY) > point.y + SamePlace;
    });
}

// But for gutters, which have no top side, and the corners of whose bottom are among the points.
void CloseOutlines(RankedLines& lines, const AcGePoint2dArray& points) {
    for (AcGePoint2dArray& line : lines.front()) {
        if (!IsOutline(line)) continue;
        const AcGePoint2dArray open = line;
        line.push_back(open.front());
        const auto isBuriedCorner = [&](const AcGePoint2d& point) {
            const auto isHere = [&](const AcGePoint2d& one) { return one.distanceTo(point) <= SamePlace; };
            return std::ranges::any_of(open, isHere) && IsBuried(point, lines);
        };
        if (std::ranges::any_of(points, isBuriedCorner)) line = open;
    }
}

AcGePoint2dArray FindFloor(const RankedLines& lines) {
    std::vector<double> offsets;
    for (const AcGePoint2dArray& line : lines | std::views::join)
        for (const AcGePoint2d& corner : line) offsets.push_back(corner.x);
    std::ranges::sort(offsets);
    offsets.erase(std::ranges::unique(offsets).begin(), offsets.end());

    AcGePoint2dArray floor;
    for (const double x : offsets) {
        const auto left = FloorBeside(x, Side::Left, lines), right = FloorBeside(x, Side::Right, lines);
        if (!left && !right) continue;
        const double from = left.value_or(*right), to = right.value_or(*left);
        std::vector<Solid> upright{{-INFINITY, std::max(from, to)}};  // with sheet piles that are mere lines
        for (const AcGePoint2dArray& line : lines.front())
            for (std::size_t i = 1; i < line.size(); ++i)
                if (const auto [low, high] = std::minmax(line[i - 1].y, line[i].y);
                    line[i - 1].x == x && line[i].x == x)
                    upright.push_back({low, high});
        floor.insert(floor.end(), {{x, from}, {x, TopOf(std::move(upright))}, {x, to}});
    }
    return floor;
}

// Of several the first, as where a lone sheet pile is passed up and down.
AcGePointOnCurve2d NearestPlace(const AcGePolyline2d& floor, const AcGePoint2d& point) {
    const AcGePoint2dArray& corners = floor.points();
    const auto corner = std::ranges::find_if(
        corners, [&](const AcGePoint2d& one) { return one.distanceTo(point) <= SamePlace; });
    if (corner == corners.end()) return floor.closestPoint(point);
    return {*corner, double(corner - corners.begin())};
}

struct PlacedPoint {
    AcGePoint2d point;
    AcGePoint2d aligned;
    AcGePointOnCurve2d onFloor;

    bool IsOnFloor() const { return onFloor.point.distanceTo(aligned) <= SamePlace; }
};

// Those of one side, in their order along the floor, which leads away from the water. The offsets of points
// that lie beside the floor give way to those on it, and then to those of the points before.
AcGePoint2dArray GoOutwards(std::vector<PlacedPoint> placed, Side side) {
    std::ranges::stable_sort(placed, {}, [](const PlacedPoint& one) { return one.onFloor.parameter; });
    AcGePoint2dArray points;
    double least = -INFINITY;
    for (auto here = placed.begin(); here != placed.end(); ++here) {
        const auto outwards = [&](const PlacedPoint& one) { return one.point.x * OutwardSign(side); };
        const auto next = std::find_if(here, placed.end(), std::mem_fn(&PlacedPoint::IsOnFloor));
        const double most = next == placed.end() ? INFINITY : outwards(*next);
        least = std::max(least, std::min(outwards(*here), most));
        points.push_back({least * OutwardSign(side), here->point.y});
    }
    return points;
}

}  // namespace

void PutInWettedOrder(AcGePoint2dArray& points, RankedLines lines, double water) {
    AcGePoint2dArray aligned = points;
    AlignOffsets(lines, aligned);
    RaiseWalls(lines, water);
    CloseOutlines(lines, aligned);
    AcGePoint2dArray floor = FindFloor(lines);
    if (floor.empty()) return;
    const AcGePolyline2d rightwards(floor);
    std::ranges::reverse(floor);
    const AcGePolyline2d leftwards(floor);

    BySide<std::vector<PlacedPoint>> placed;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Side side = aligned[i].x < water ? Side::Left : Side::Right;
        const AcGePolyline2d& way = side == Side::Left ? leftwards : rightwards;
        placed[side].push_back({points[i], aligned[i], NearestPlace(way, aligned[i])});
    }
    points = GoOutwards(std::move(placed.left), Side::Left);
    std::ranges::reverse(points);
    std::ranges::copy(GoOutwards(std::move(placed.right), Side::Right), std::back_inserter(points));
}
