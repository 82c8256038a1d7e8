/*
 * Picks out of a calculated section the bodies that the user drew, the road's strips and its
 * slopes, and measures how outlines lie to each other. FindDrawnBodies narrows the user's types
 * step by step and hands out outlines that are closed without repeating the first corner. The
 * measuring functions rely on that form: they walk the sides through ForEachSide, which adds the
 * side back to the start. The elements in the results are pointers into the profile, not copies.
 */
#include "road/sections/DrawnBodies.h"

#include "host/geometry/PolyLine2d.h"
#include "road/sections/SectionProblems.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandIns.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

bool IsClosedLine(const c_RuMnPrElement& element) {
    constexpr double Unnoticed = 0.05;  // metres
    // A triangle that returns to its start has four points, hence more than 3.
    const SectionPath path = element.GetPath(PathBuffer());
    return IsLine(element.GetKind()) && element.IsPolyline() && path.size() > 3 &&
           path.front().distanceTo(path.back()) <= Unnoticed;
}

// Down from the ground and up to it again. What is wider may be rock, or another layer in the ground.
bool IsTrench(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    constexpr double Unnoticed = 0.02, Widest = 3;  // metres
    const c_RuMnPrElement* const line = FindGround(section);
    const AcGePoint2dArray path = PlacesOf(element), ground = line ? PlacesOf(*line) : AcGePoint2dArray();
    if (!IsLine(element.GetKind()) || !element.IsPolyline() || path.size() < 4) return false;
    const auto depthOf = [&](const AcGePoint2d& corner) {
        // Where there is no height to compare with, the depth becomes minus infinity. That fails
        // the test of the ends as well as that of the corners between, so such a line is no
        // trench.
        return -HeightOverTop(ground, corner).value_or(INFINITY);
    };
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    return right.x - left.x <= Widest && std::abs(depthOf(path.front())) <= Unnoticed &&
           std::abs(depthOf(path.back())) <= Unnoticed &&
           std::ranges::all_of(path.begin() + 1, path.end() - 1,
                               [&](const AcGePoint2d& corner) { return depthOf(corner) > Unnoticed; });
}

bool IsOutline(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    return IsClosedLine(element) || IsTrench(section, element);
}

// An area that fills such a line is as thick as that.
bool IsBodyByItself(const c_RuMnPrProfil& section, const c_RuMnPrElement& area) {
    if (!IsDrawnArea(area) || static_cast<const c_RuMnPrPovrsina&>(area).IsClosedWithTerrain()) return false;
    // Where the area follows an outline, that line is already the body, and taking the area too
    // would count it twice.
    const c_RuMnPrElement* const line = section.FindElement(FindLineOf(PointsOf(area)));
    return !line || !IsOutline(section, *line);
}

// Whether the calculation gives it its thickness, as where it reaches from one line of the road to another.
bool LiesBetweenRoadsLines(const c_RuMnPrElement& element, const c_RuMnPrElemTipIdArray& ofUser) {
    // FindDrawnBodies has already erased base courses from ofUser, so here they count as lines of
    // the road, as does any other type that isn't in the list.
    const auto isOfRoad = [&](const c_RuMnPrElemTipId& line) { return !ofUser.Contains(line); };
    return std::ranges::all_of(element.GetActivePointArray(), [&](const auto& corner) {
        if (const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(corner.get()))
            return met->over == 0 && std::ranges::all_of(met->elementTypes, isOfRoad);
        const c_RuMnPrPointReference below = FindPointBelow(*corner);
        return !below.IsEmpty() && isOfRoad(below.elementType);
    });
}

// Calls visit(from, to) for each side.
void ForEachSide(const AcGePoint2dArray& outline, auto visit) {
    // The remainder leads from the last corner back to the first, so three corners give three
    // sides.
    for (std::size_t i = 0; i < outline.size(); ++i) visit(outline[i], outline[(i + 1) % outline.size()]);
}

// How far the sides of the one reach into the other: between two places where a side crosses that, it's
// deepest about the middle.
double DepthIn(const AcGePoint2dArray& other, const AcGePoint2dArray& outline) {
    c_PolyLine2d ring(other.begin(), other.end());
    ring.push_back(ring.front());
    double depth = 0;
    ForEachSide(outline, [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        const AcGeVector2d way = to - from;
        std::vector<double> places{0, 1};
        ForEachSide(other, [&](const AcGePoint2d& start, const AcGePoint2d& end) {
            // Solves from + way * here = start + (end - start) * there. Parallel sides have no
            // single solution and are passed over; the ends and middles tested below still cover
            // them.
            const double turn = way.cross(end - start);
            if (turn == 0) return;
            const double here = (start - from).cross(end - start) / turn,
                         there = (start - from).cross(way) / turn;
            if (here > 0 && here < 1 && there >= 0 && there <= 1) places.push_back(here);
        });
        std::ranges::sort(places);
        // Crossings at 0.2 and 0.6 make the places 0, 0.2, 0.6 and 1, and this adds 0.8, 0.4 and
        // 0.1. Counting down from the former size keeps the added middles out of the loop.
        for (std::size_t i = places.size() - 1; i > 0; --i) places.push_back((places[i - 1] + places[i]) / 2);
        for (const double place : places)
            if (const AcGePoint2d point = from + way * place; ring.IsPointInside(point))
                depth = std::max(depth, DistanceTo(other, point));
    });
    return depth;
}

}  // namespace

std::vector<DrawnBody> FindDrawnBodies(const c_RuMnPrProfilDef& section) {
    constexpr double Rounding = 0.001;  // metres
    const c_RuMnPrProfil& profile = section.GetProfil();
    c_RuMnPrElemTipIdArray ofUser = TypesOfUser(section);
    // Types without an element or an element type go here, which is why the loop below can use
    // what FindElement returns without a check.
    std::erase_if(ofUser, [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElement* const element = profile.FindElement(type);
        return !element || !element->GetElemTip() || IsBaseCourse(element->GetElemTip()->name);
    });
    std::vector<DrawnBody> bodies;
    for (const c_RuMnPrElemTipId& type : ofUser) {
        const c_RuMnPrElement* const element = profile.FindElement(type);
        const auto* const holder = element->GetTemplate().GetObjectPtr<c_RuMnPrProfilTmpl>();
        const c_RuMnPrElement* const definition = holder ? holder->FindElement(type) : nullptr;
        if (!definition || !element->IsCalculated()) continue;
        // Whatever is no outline is provisionally an area, and IsBodyByItself then has to confirm
        // it.
        const bool isArea = !IsOutline(profile, *element);
        if ((isArea && !IsBodyByItself(profile, *element)) || LiesBetweenRoadsLines(*element, ofUser))
            continue;
        AcGePoint2dArray outline = PlacesOf(*element);
        if (outline.size() < 3) continue;
        // A repeated first corner would add a side of almost no length. A trench keeps both its
        // ends, and the side between them closes it at the top.
        if (outline.front().distanceTo(outline.back()) <= Rounding) outline.pop_back();
        bodies.push_back({element, definition, isArea, std::move(outline)});
    }
    return bodies;
}

std::vector<const c_RuMnPrElement*> FindStrips(const c_RuMnPrProfil& profile) {
    std::vector<std::string_view> names;
    for (const CarriagewayTypes& types : Type::Carriageways) names.push_back(types.surface.left);
    for (const TypeName& border : {Type::Shoulder, Type::Berm, Type::Sidewalk})
        names.insert(names.end(), {border.left, border.right});
    std::vector<const c_RuMnPrElement*> strips;
    // A strip that the profile lacks, or that isn't calculated, is passed over, so the list may be
    // shorter than the names, or empty.
    for (const std::string_view name : names)
        if (const c_RuMnPrElement* const strip = profile.FindElementByName(name);
            strip && strip->IsCalculated())
            strips.push_back(strip);
    return strips;
}

std::vector<const c_RuMnPrElement*> FindSlopes(const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> slopes;
    for (const c_RuMnPrElement& line : profile.GetElements().Items())
        if ((IsSlope(line) || IsBankSlope(line)) && line.IsCalculated()) slopes.push_back(&line);
    return slopes;
}

double BottomOfPath(AcGePoint2dArray path, double x) {
    // Mirrored, the lowest place becomes the top: heights 3 and 5 at x turn into -3 and -5, the
    // top is -3, and the result is 3. The path is a copy, so the caller's stays as it was. There
    // must be a place at x, as the result is dereferenced unchecked.
    for (AcGePoint2d& corner : path) corner.y = -corner.y;
    return -*TopOfPath(path, x);
}

double DistanceTo(const AcGePoint2dArray& outline, const AcGePoint2d& point) {
    double nearest = INFINITY;
    ForEachSide(outline, [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        const AcGeVector2d along = (to - from).normal();
        // Clamping keeps the nearest place on the side itself, not on its extension past a corner.
        // An outline without corners leaves the distance infinite.
        const double way = std::clamp(along.dot(point - from), 0.0, (to - from).length());
        nearest = std::min(nearest, point.distanceTo(from + along * way));
    });
    return nearest;
}

double ClearanceBetween(const AcGePoint2dArray& one, const AcGePoint2dArray& other) {
    // Both directions are needed. For a 1 m square in the middle of a 3 m one, the outer sides
    // never enter the inner square, but the inner ones lie 1 m deep, which gives -1.
    if (const double depth = std::max(DepthIn(one, other), DepthIn(other, one)); depth > 0) return -depth;
    double gap = INFINITY;
    // Between outlines that don't overlap, the shortest gap always has a corner at one of its
    // ends, so measuring from the corners of both is enough.
    for (const AcGePoint2d& corner : one) gap = std::min(gap, DistanceTo(other, corner));
    for (const AcGePoint2d& corner : other) gap = std::min(gap, DistanceTo(one, corner));
    return gap;
}

double DistanceFromSlope(const AcGePoint2dArray& slope, const AcGePoint2dArray& body) {
    constexpr double LeastLength = 1, Shortest = 0.1;  // metres
    constexpr double SteepestSlope = 2;                // what is steeper is a wall's face
    // ForEachSide would close the open slope with a straight side from its last corner to its
    // first, and a body near that chord would seem to touch the slope. Going back along the same
    // corners avoids it.
    AcGePoint2dArray thereAndBack = slope;
    thereAndBack.insert(thereAndBack.end(), slope.rbegin(), slope.rend());
    double longest = 0, nearest = INFINITY;
    ForEachSide(body, [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        longest = std::max(longest, from.distanceTo(to));
    });
    // If the longest side is 6 m, a side counts as long from 3 m; if it's 1.5 m, the lower limit
    // of 1 m holds.
    const double longEnough = std::max(LeastLength, longest / 2);
    ForEachSide(body, [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        const AcGeVector2d way = to - from;
        // A side that goes 0.3 m across and 1 m up is left out as too steep. If every side is left
        // out, the result stays infinite.
        if (way.length() < Shortest || std::abs(way.y) > SteepestSlope * std::abs(way.x)) return;
        // The largest of the three distances counts, so a side that merely touches the slope with
        // one end, or spans a bend in it, isn't taken as lying on it.
        const double distance = std::max({DistanceTo(thereAndBack, from), DistanceTo(thereAndBack, to),
                                          DistanceTo(thereAndBack, from + way * 0.5)});
        nearest = std::min(nearest, way.length() < longEnough ? std::max(distance, LeastChange) : distance);
    });
    return nearest;
}
