#include "xsedit/points/RoadLayers.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr double Unevenness = 0.02;  // metres, as of heights that were typed in centimetres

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

// An element with its corners as they lie in this section.
class LayerUnderRoad {
public:
    LayerUnderRoad(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const Pavement& road)
        : m_element(element),
          m_outline(outline),
          m_underside(road.underside.GetElemTipId()),
          m_left(road.LeftEdge()),
          m_right(road.RightEdge()) {
        const SectionPath path = road.underside.GetPath(PathBuffer());
        for (const AcGePoint2d& corner : outline)
            m_over.push_back(corner.y - HeightOfLayer(path, corner.x).value_or(corner.y));
    }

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
            const AcGeVector2d way = m_outline[i] - base->position;
            auto corner = std::make_unique<c_RuMnPrElemPointIntersect>(
                base->reference, way.x, way.y, m_underside, HitSearch::FirstListed, HitReach::Layer);
            if (std::abs(m_over[i]) > PointTolerance) corner->over = m_over[i];
            m_element.ReplacePoint(m_element.GetPointReferenceAt(i), std::move(corner));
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
    std::vector<double> m_over;  // the underside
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
    for (const Pavement& road : FindPavements(profile))
        if (LayerUnderRoad layer(element, outline, road); layer.IsWhole()) return layer.Follow(*axis);
}

void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    const auto follows = [&](const Pavement& road) {
        return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
            const auto* const following = AsFollowing(*corner);
            return following && following->elementTypes.Contains(road.underside.GetElemTipId());
        });
    };
    for (const Pavement& road : FindPavements(profile))
        if (axis && follows(road)) {
            const AcGePoint2dArray outline = OutlineOf(element, profile);
            return LayerUnderRoad(element, outline, road).Follow(*axis);
        }
}
