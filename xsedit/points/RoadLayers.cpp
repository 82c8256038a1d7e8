#include "xsedit/points/RoadLayers.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr double Unevenness = 0.02;  // metres, as of heights that were typed in centimetres

// One that keeps its height over a line of the road, whether it lies on that or not.
std::unique_ptr<c_RuMnPrElemPoint> MakeFollowing(const c_RuMnPrElemTipId& line, const AcGePoint2d& place,
                                                 const BasePoint& base, double over) {
    const AcGeVector2d way = place - base.position;
    auto corner = std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, line,
                                                               HitSearch::FirstListed, HitReach::Layer);
    if (std::abs(over) > PointTolerance) corner->over = over;
    return corner;
}

const c_RuMnPrElemPointIntersect* AsFollowing(const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->reach == HitReach::Layer ? met : nullptr;
}

// Not on the ground, nor with a slope that was asked for.
bool IsPutOnLine(const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->search == HitSearch::FirstListed && met->reach != HitReach::Upright &&
           met->elementTypes.size() == 1;
}

// A carriageway and the underside of its base course.
struct Pavement {
    const c_RuMnPrElement& surface;
    const c_RuMnPrElement& underside;

    BasePoint LeftEdge() const { return EdgeAt(surface.GetLeftmostPoint()->GetPositionRef()); }
    BasePoint RightEdge() const { return EdgeAt(surface.GetRightmostPoint()->GetPositionRef()); }

private:
    BasePoint EdgeAt(const AcGePoint2d& place) const {
        BasePoint edge{{}, place};
        surface.FindPointAt(place, edge.reference);
        return edge;
    }
};

std::vector<Pavement> FindPavements(const c_RuMnPrProfil& profile) {
    std::vector<Pavement> found;
    for (const CarriagewayTypes& types : Type::Carriageways) {
        const c_RuMnPrElement *const surface = profile.FindElementByName(types.surface.left),
                                     *const underside = profile.FindElementByName(types.baseCourse.left);
        if (surface && surface->IsCalculated() && underside && underside->IsCalculated())
            found.push_back({*surface, *underside});
    }
    return found;
}

std::vector<double> HeightsOver(const c_RuMnPrElement& line, const AcGePoint2dArray& places) {
    const SectionPath path = line.GetPath(PathBuffer());
    std::vector<double> heights;
    for (const AcGePoint2d& place : places)
        heights.push_back(place.y - HeightOfLayer(path, place.x).value_or(place.y));
    return heights;
}

// An element with its corners as they lie in this section.
class LayerUnderRoad {
public:
    LayerUnderRoad(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const Pavement& road)
        : m_element(element),
          m_outline(outline),
          m_underside(road.underside.GetElemTipId()),
          m_left(road.LeftEdge()),
          m_right(road.RightEdge()),
          m_over(HeightsOver(road.underside, outline)) {}

    // Whether its corners lie on the base course's underside or equally deep under that, from one edge of the
    // carriageway to the other or farther. What begins and ends on points of the section goes with those.
    bool IsWhole() const {
        AcGePoint2dArray top;
        std::vector<double> depths;
        bool isHeld = true;
        for (int i = 0; i < Count(); ++i) {
            if (!IsPutOnPoint(i) && !IsPutAtPlace(i)) return false;
            if (IsOn(i)) {
                top.push_back(m_outline[i]);
                isHeld = isHeld && IsPutOnPoint(i);
            } else {
                depths.push_back(-m_over[i]);
            }
        }
        if (top.size() < 2 || isHeld) return false;
        const auto [left, right] = std::ranges::minmax(top, {}, &AcGePoint2d::x);
        return left.x <= m_left.position.x + SamePlace && right.x >= m_right.position.x - SamePlace &&
               (depths.empty() || (EnclosesBody(m_outline) && AreEven(depths)));
    }

    void Follow(const BasePoint& axis) {
        for (int i = 0; i < Count(); ++i) {
            const std::optional<BasePoint> base = IsPutAtPlace(i) ? FindBase(i, axis) : std::nullopt;
            if (!base) continue;
            m_element.ReplacePoint(m_element.GetPointReferenceAt(i),
                                   MakeFollowing(m_underside, m_outline[i], *base, m_over[i]));
        }
    }

private:
    int Count() const { return static_cast<int>(m_outline.size()); }
    bool IsOn(int i) const { return std::abs(m_over[i]) <= Unevenness; }
    bool IsPutOnPoint(int i) const { return !FindPointBelow(*m_element.GetPointAt(i)).IsEmpty(); }
    // Whether only that tells where the corner is.
    bool IsPutAtPlace(int i) const {
        const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
        return AsPutFreely(&corner) || AsFollowing(corner) || (IsOn(i) && IsPutOnLine(corner));
    }
    static bool AreEven(const std::vector<double>& depths) {
        const auto [least, most] = std::ranges::minmax(depths);
        return least > 0 && most - least <= Unevenness;
    }

    // With which a corner goes aside: the bottom does so with the top.
    std::optional<BasePoint> FindBase(int corner, const BasePoint& axis) const {
        std::optional<int> top;
        const auto isNearer = [&](int i, int than) {
            return std::abs(m_outline[i].x - m_outline[corner].x) <
                   std::abs(m_outline[than].x - m_outline[corner].x);
        };
        for (int i = 0; i < Count(); ++i)
            if (IsOn(i) && (!top || isNearer(i, *top))) top = i;
        if (!top) return std::nullopt;
        const AcGePoint2d& place = m_outline[*top];
        if (IsPutOnPoint(*top)) return BasePoint{m_element.GetPointReferenceAt(*top), place};
        return place.x <= m_left.position.x + SamePlace    ? m_left
               : place.x >= m_right.position.x - SamePlace ? m_right
                                                           : axis;
    }

    c_RuMnPrElement& m_element;
    const AcGePoint2dArray& m_outline;
    const c_RuMnPrElemTipId m_underside;
    const BasePoint m_left, m_right;
    const std::vector<double> m_over;  // the underside
};

// The same for a slab in a carriageway's surface, or on that.
class SlabOnRoad {
public:
    SlabOnRoad(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const Pavement& road)
        : m_element(element), m_outline(outline), m_road(road), m_over(HeightsOver(road.surface, outline)) {}

    // Whether one side lies on the surface, and the other equally far under or over that. A gutter, a kerb or
    // a trench keeps its shape, and what was put on the section's points at both ends goes with those.
    bool IsWhole() const {
        constexpr double WidestGutter = 1.25;  // metres
        constexpr double LeastForDepth = 4;    // times as wide as thick
        std::vector<double> other;
        for (int i = 0; i < Count(); ++i) {
            if (!IsPutAtPlace(i) && FindPointBelow(*m_element.GetPointAt(i)).IsEmpty()) return false;
            if (std::abs(m_over[i]) > SamePlace) other.push_back(m_over[i]);
        }
        if (!EnclosesBody(m_outline) || other.size() < 2 || m_over.size() - other.size() < 2) return false;
        const auto [low, high] = std::ranges::minmax(other);
        const auto [left, right] = std::ranges::minmax(m_outline, {}, &AcGePoint2d::x);
        const double width = right.x - left.x;
        return low * high > 0 && high - low <= Unevenness / 2 && width > WidestGutter &&
               width > LeastForDepth * std::max(-low, high) && IsWithin(left.x, right.x) && IsHeldAtOneEnd();
    }

    void Follow(const BasePoint& axis, const c_RuMnPrProfil& profile) {
        const BasePoint base = FindBase(axis, profile);
        for (int i = 0; i < Count(); ++i)
            if (IsPutAtPlace(i))
                m_element.ReplacePoint(
                    m_element.GetPointReferenceAt(i),
                    MakeFollowing(m_road.surface.GetElemTipId(), m_outline[i], base, m_over[i]));
    }

private:
    int Count() const { return static_cast<int>(m_outline.size()); }
    bool IsPutAtPlace(int i) const {
        const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
        return AsPutFreely(&corner) || AsFollowing(corner) || IsPutOnLine(corner);
    }
    bool IsWithin(double left, double right) const {
        return left >= m_road.LeftEdge().position.x - SamePlace &&
               right <= m_road.RightEdge().position.x + SamePlace;
    }
    // With which it goes aside: the point of the section on which it was put or, without one, that from which
    // its corner nearest to the axis would keep its distance if it alone stood there.
    BasePoint FindBase(const BasePoint& axis, const c_RuMnPrProfil& profile) const {
        if (const std::vector<int> held = FindHeld(); !held.empty())
            return {m_element.GetPointReferenceAt(held.front()), m_outline[held.front()]};
        const AcGePoint2d* nearest = nullptr;
        for (int i = 0; i < Count(); ++i)
            if (std::abs(m_over[i]) <= SamePlace && (!nearest || std::abs(m_outline[i].x - axis.position.x) <
                                                                     std::abs(nearest->x - axis.position.x)))
                nearest = &m_outline[i];
        const auto foot = nearest ? MakeCornerOnLine(profile, *nearest, &m_element) : nullptr;
        const c_RuMnPrElemPointIntersect* const there = AsFoot(foot.get());
        return there ? BasePoint{there->basePoint, *nearest - there->direction.vector} : axis;
    }
    // The corners on points of the section.
    std::vector<int> FindHeld() const {
        std::vector<int> held;
        for (int i = 0; i < Count(); ++i)
            if (IsPutOnPointOfOther(m_element, i)) held.push_back(i);
        return held;
    }
    bool IsHeldAtOneEnd() const {
        const std::vector<int> held = FindHeld();
        return std::ranges::all_of(
            held, [&](int i) { return std::abs(m_outline[i].x - m_outline[held.front()].x) <= SamePlace; });
    }

    c_RuMnPrElement& m_element;
    const AcGePoint2dArray& m_outline;
    const Pavement& m_road;
    const std::vector<double> m_over;  // the surface
};

// Empty for an element that has no place in the section.
AcGePoint2dArray OutlineOf(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    AcGePoint2dArray outline;
    if (PlacedCopy(element, profile)->GetPoints2d(outline) == 0) outline.clear();
    return outline;
}

}  // namespace

void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || !IsOfUser(profile, element.GetElemTipId())) return;
    const AcGePoint2dArray outline = OutlineOf(element, profile);
    for (const Pavement& road : FindPavements(profile)) {
        if (LayerUnderRoad layer(element, outline, road); layer.IsWhole()) return layer.Follow(*axis);
        if (SlabOnRoad slab(element, outline, road); slab.IsWhole()) return slab.Follow(*axis, profile);
    }
}

void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    const auto follows = [&](const c_RuMnPrElement& line) {
        return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
            const auto* const following = AsFollowing(*corner);
            return following && following->elementTypes.Contains(line.GetElemTipId());
        });
    };
    for (const Pavement& road : FindPavements(profile)) {
        const bool isUnder = follows(road.underside);
        if (!axis || !(isUnder || follows(road.surface))) continue;
        const AcGePoint2dArray outline = OutlineOf(element, profile);
        return isUnder ? LayerUnderRoad(element, outline, road).Follow(*axis)
                       : SlabOnRoad(element, outline, road).Follow(*axis, profile);
    }
}
