#include "xsedit/points/RoadLayers.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <limits>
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

// Not on the ground or a slope, nor with a slope that was asked for.
bool IsPutOnLine(const c_RuMnPrElemPoint& corner, const c_RuMnPrProfil& profile) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    if (!met || met->search != HitSearch::FirstListed || met->elementTypes.size() != 1) return false;
    const c_RuMnPrElement* const line = profile.FindElement(met->elementTypes.front());
    return line && !IsSlope(*line) && !IsGround(profile, line->GetElemTipId());
}

// A carriageway and the underside of its base course.
struct Pavement {
    const c_RuMnPrElement& surface;
    const c_RuMnPrElement& underside;
};

// Those that the top and the bottom of a layer follow.
struct RoadLines {
    const c_RuMnPrElement *top, *bottom;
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

double HeightOver(const c_RuMnPrElement& line, const AcGePoint2d& place) {
    return place.y - HeightOfLayer(line.GetPath(PathBuffer()), place.x).value_or(place.y);
}

std::vector<double> HeightsOver(const c_RuMnPrElement& line, const AcGePoint2dArray& places) {
    std::vector<double> heights;
    for (const AcGePoint2d& place : places) heights.push_back(HeightOver(line, place));
    return heights;
}

double TopOver(const c_RuMnPrElement& line, const AcGePoint2dArray& outline) {
    return std::ranges::max(HeightsOver(line, outline));
}

// Whether the side runs straight on where the line has its crown.
bool CutsCrownOff(const c_RuMnPrElement& line, const AcGePoint2d& from, const AcGePoint2d& to) {
    return std::ranges::any_of(line.GetActivePointArray(), [&](const auto& corner) {
        const double share = (corner->GetPositionRef().x - from.x) / (to.x - from.x);
        if (!(0 < share && share < 1)) return false;
        const double even = std::lerp(HeightOver(line, from), HeightOver(line, to), share);
        return std::abs(HeightOver(line, from + (to - from) * share) - even) > Unevenness;
    });
}

// An element with its corners as they lie in this section, and the lines of the carriageway, either of those
// two, along which its top and its bottom may run as those of a layer.
class RoadLayer {
public:
    RoadLayer(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const c_RuMnPrProfil& profile,
              const Pavement& road, const RoadLines& lines, const BasePoint& axis)
        : m_element(element),
          m_outline(outline),
          m_profile(profile),
          m_road(road),
          m_lines(lines),
          m_axis(axis) {
        const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
        m_left = left.x;
        m_right = right.x;
        const std::vector<double> heights = HeightsOver(*lines.top, outline);
        const auto [low, high] = std::ranges::minmax(heights);
        m_thickness = high - low;
        for (const double height : heights) m_isTop.push_back(high - height <= height - low);
    }

    bool IsWhole() const {
        for (int i = 0; i < Count(); ++i)
            if (!IsPutOnPoint(i) && !IsPutAtPlace(i)) return false;
        const bool isBody = EnclosesBody(m_outline);
        return LiesInOrUnderRoad() && (ReachesAcross() ? isBody || IsThin() : isBody && IsSlab()) &&
               (IsAcrossPavement() || FollowsCrown()) &&
               (IsThin() ? IsSide(true) : IsSide(true) && IsSide(false));
    }

    void Follow() {
        std::vector<BasePoint> bases;
        for (int i = 0; i < Count(); ++i) bases.push_back(FindBase(i));
        for (int i = 0; i < Count(); ++i)
            if (IsPutAtPlace(i))
                m_element.ReplacePoint(m_element.GetPointReferenceAt(i),
                                       MakeFollowing(LineOf(i).GetElemTipId(), m_outline[i], bases[i],
                                                     HeightOver(LineOf(i), m_outline[i])));
    }

private:
    int Count() const { return static_cast<int>(m_outline.size()); }
    const c_RuMnPrElement& LineOf(int i) const { return m_isTop[i] ? *m_lines.top : *m_lines.bottom; }
    double Uneven() const { return ReachesAcross() ? Unevenness : Unevenness / 2; }
    bool IsThin() const { return m_thickness <= Uneven(); }
    // Whether its corners lie on a parallel to its line. A layer that hangs on points of the section with a
    // whole side goes with those, unless it fills the base course from some depth down.
    bool IsSide(bool isTop) const {
        std::vector<double> heights;
        bool isHeld = true;
        for (int i = 0; i < Count(); ++i) {
            if (m_isTop[i] != isTop && !IsThin()) continue;
            heights.push_back(HeightOver(LineOf(i), m_outline[i]));
            isHeld = isHeld && IsPutOnPoint(i);
        }
        const auto [low, high] = std::ranges::minmax(heights);
        if (heights.size() < 2 || high - low > Uneven()) return false;
        return m_lines.top == m_lines.bottom ? !isHeld : isTop || std::max(-low, high) <= Unevenness;
    }
    bool IsPutOnPoint(int i) const { return !FindPointBelow(*m_element.GetPointAt(i)).IsEmpty(); }
    // Whether only that tells where the corner is. The bottom of a layer that runs along the surface meets
    // the underside's corner by chance.
    bool IsPutAtPlace(int i) const {
        const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
        return AsPutFreely(&corner) || AsFollowing(corner) || IsPutOnLine(corner, m_profile) ||
               (&LineOf(i) != &m_road.underside &&
                FindPointBelow(corner).elementType == m_road.underside.GetElemTipId());
    }

    // Or on it, as an overlay.
    bool LiesInOrUnderRoad() const {
        constexpr double Deepest = 1.5;  // metres under the base course
        const auto [low, high] = std::ranges::minmax(HeightsOver(m_road.surface, m_outline));
        return (high <= Unevenness / 2 || std::abs(low) <= SamePlace) &&
               TopOver(m_road.underside, m_outline) >= -Deepest;
    }

    double LeftEdge() const { return m_road.surface.GetLeftmostPoint()->GetPositionRef().x; }
    double RightEdge() const { return m_road.surface.GetRightmostPoint()->GetPositionRef().x; }
    bool ReachesAcross() const {
        constexpr double Nearly = 0.5;  // metres
        return m_left <= LeftEdge() + Nearly && m_right >= RightEdge() - Nearly;
    }
    // In the pavement and right under it nothing but a layer does so, also one that was drawn without a
    // crown.
    bool IsAcrossPavement() const {
        return ReachesAcross() && TopOver(m_road.underside, m_outline) >= -Unevenness;
    }
    bool FollowsCrown() const {
        for (int i = 1; i < Count(); ++i)
            if (CutsCrownOff(*m_lines.top, m_outline[i - 1], m_outline[i])) return false;
        return !EnclosesBody(m_outline) || !CutsCrownOff(*m_lines.top, m_outline.back(), m_outline.front());
    }
    // A gutter, a kerb or a trench keeps its shape, and so do a footing and a duct bank under the road.
    bool IsSlab() const {
        constexpr double WidestGutter = 1.25, WidestFooting = 2.5;  // metres
        constexpr double LeastForDepth = 4;                         // times as wide as thick
        const bool isUnderRoad = TopOver(m_road.underside, m_outline) <= Unevenness;
        const double width = m_right - m_left, middle = (m_left + m_right) / 2;
        return width > (isUnderRoad ? WidestFooting : WidestGutter) && width > LeastForDepth * m_thickness &&
               LeftEdge() < middle && middle < RightEdge() && !IsLevelUnlikeRoad();
    }
    bool IsLevelUnlikeRoad() const {
        AcGePoint2dArray top;
        for (int i = 0; i < Count(); ++i)
            if (m_isTop[i]) top.push_back(m_outline[i]);
        const auto [lowest, highest] = std::ranges::minmax(top, {}, &AcGePoint2d::y);
        const auto [low, high] = std::ranges::minmax(HeightsOver(*m_lines.top, top));
        return highest.y - lowest.y <= SamePlace && high - low > SamePlace;
    }

    // With which a corner goes aside. What covers the carriageway gets wider with that, and so does what ends
    // at two points of it. All else keeps its width, and its distance from the one at which it ends, or else
    // from the one next to the axis.
    BasePoint FindBase(int corner) const {
        const BasePoint left = FindBaseAt(m_left), right = FindBaseAt(m_right);
        const bool endsLeft = EndsAt(m_left, left), endsRight = EndsAt(m_right, right);
        if (ReachesAcross() || (endsLeft && endsRight)) return FindBaseAt(m_outline[corner].x);
        return endsLeft    ? left
               : endsRight ? right
                           : FindBaseAt(std::clamp(m_axis.position.x, m_left, m_right));
    }
    bool EndsAt(double end, const BasePoint& base) const {
        return end < LeftEdge() || end > RightEdge() || std::abs(end - base.position.x) <= AtEnd;
    }
    // The point of the section on which the layer was put there, the axis, or the carriageway's nearest
    // corner.
    BasePoint FindBaseAt(double x) const {
        for (int i = 0; i < Count(); ++i)
            if (IsPutOnPointOfOther(m_element, i) && !IsPutAtPlace(i) &&
                std::abs(m_outline[i].x - x) <= AtEnd)
                return {m_element.GetPointReferenceAt(i), m_outline[i]};
        const auto isNearer = [&](const auto& a, const auto& b) {
            return std::abs(a->GetPositionRef().x - x) < std::abs(b->GetPositionRef().x - x);
        };
        BasePoint nearest{
            {},
            (*std::ranges::min_element(m_road.surface.GetActivePointArray(), isNearer))->GetPositionRef()};
        m_road.surface.FindPointAt(nearest.position, nearest.reference);
        const bool isAtAxis = LeftEdge() < m_axis.position.x && m_axis.position.x < RightEdge() &&
                              std::abs(m_axis.position.x - x) <= std::abs(nearest.position.x - x) + SamePlace;
        return isAtAxis ? m_axis : nearest;
    }

    static constexpr double AtEnd = 0.25;  // metres; beside a kerb or a drain, the road's own layers end so

    c_RuMnPrElement& m_element;
    const AcGePoint2dArray& m_outline;
    const c_RuMnPrProfil& m_profile;
    const Pavement& m_road;
    const RoadLines m_lines;
    const BasePoint& m_axis;
    double m_left, m_right, m_thickness;
    std::vector<bool> m_isTop;
};

// How high the corners of a layer lie over the line of the road that one of them follows.
class HeightsOverLine {
public:
    HeightsOverLine(const c_RuMnPrElement& layer, const c_RuMnPrElement& line) : m_line(line) {
        for (const auto& corner : layer.GetActivePointArray()) {
            if (!corner->IsCalculated()) continue;
            m_low = std::min(m_low, Of(*corner));
            m_high = std::max(m_high, Of(*corner));
        }
    }

    double Of(const c_RuMnPrElemPoint& corner) const { return HeightOver(m_line, corner.GetPositionRef()); }
    double OfTop() const { return m_high; }
    bool IsAtTop(const c_RuMnPrElemPoint& corner) const {
        return m_high - m_low <= Unevenness || m_high - Of(corner) <= Of(corner) - m_low;
    }

private:
    const c_RuMnPrElement& m_line;
    double m_low = std::numeric_limits<double>::max(), m_high = std::numeric_limits<double>::lowest();
};

// Null for a corner that follows none.
const c_RuMnPrElement* FindFollowed(const c_RuMnPrElemPoint& corner, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemPointIntersect* const following = AsFollowing(corner);
    return following && corner.IsCalculated() ? profile.FindElement(following->elementTypes.front())
                                              : nullptr;
}

}  // namespace

void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || !IsOfUser(profile, element.GetElemTipId())) return;
    const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
    if (outline.empty()) return;
    for (const Pavement& road : FindPavements(profile)) {
        const c_RuMnPrElement *const surface = &road.surface, *const underside = &road.underside;
        std::vector<RoadLines> choice{{surface, surface}, {underside, underside}, {surface, underside}};
        if (TopOver(road.underside, outline) <= Unevenness) choice = {choice[1], choice[0]};
        for (const RoadLines& lines : choice)
            if (RoadLayer layer(element, outline, profile, road, lines, *axis); layer.IsWhole())
                return layer.Follow();
    }
}

void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    const auto goesWith = [&](const c_RuMnPrElement& line, bool isFollowing) {
        return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
            const auto* const following = AsFollowing(*corner);
            return following ? following->elementTypes.Contains(line.GetElemTipId())
                             : !isFollowing && FindPointBelow(*corner).elementType == line.GetElemTipId();
        });
    };
    for (const Pavement& road : FindPavements(profile)) {
        const bool followsSurface = goesWith(road.surface, true);
        if (!axis || !(followsSurface || goesWith(road.underside, true))) continue;
        const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
        if (outline.empty()) return;
        const RoadLines lines{followsSurface ? &road.surface : &road.underside,
                              goesWith(road.underside, false) ? &road.underside : &road.surface};
        return RoadLayer(element, outline, profile, road, lines, *axis).Follow();
    }
}

double DepthToEdit(const c_RuMnPrElement& element, const c_RuMnPrElemPointIntersect& corner,
                   const c_RuMnPrProfil& profile) {
    if (const c_RuMnPrElement* const line = FindFollowed(corner, profile))
        if (const HeightsOverLine heights(element, *line); !heights.IsAtTop(corner))
            return heights.OfTop() - heights.Of(corner);
    return -corner.over;
}

void LayDeeper(c_RuMnPrElement& element, c_RuMnPrElemPointIntersect& corner, double by,
               const c_RuMnPrProfil& profile) {
    std::vector<c_RuMnPrElemPointIntersect*> along{&corner};
    if (const c_RuMnPrElement* const line = FindFollowed(corner, profile)) {
        const HeightsOverLine heights(element, *line);
        const auto goesAlong = [&](const c_RuMnPrElemPoint& other) {
            return FindFollowed(other, profile) == line &&
                   (heights.IsAtTop(corner) ||
                    (!heights.IsAtTop(other) &&
                     std::abs(heights.Of(other) - heights.Of(corner)) <= Unevenness));
        };
        for (int i = 0; i < element.GetPointCount(); ++i)
            if (c_RuMnPrElemPoint* const other = element.GetPointAt(i); other != &corner && goesAlong(*other))
                along.push_back(static_cast<c_RuMnPrElemPointIntersect*>(other));
    }
    for (c_RuMnPrElemPointIntersect* const one : along) one->over -= by;
}
