#include "xsedit/points/RoadLayers.h"

#include "road/RoadObject.h"
#include "road/sections/DrawnBodies.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/BodySizes.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <ranges>
#include <set>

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

const c_RuMnPrElemPointIntersect* AsFollowing(const c_RuMnPrElemPoint& corner,
                                              HitReach reach = HitReach::Layer) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->reach == reach ? met : nullptr;
}

// The line on which a corner was put. Null for the ground, a slope, and a line that it meets with a slope
// that was asked for.
const c_RuMnPrElement* FindLineUnder(const c_RuMnPrElemPoint& corner, const c_RuMnPrProfil& profile) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    if (!met || met->search != HitSearch::FirstListed || met->elementTypes.size() != 1) return nullptr;
    const c_RuMnPrElement* const line = profile.FindElement(met->elementTypes.front());
    return line && !IsSlope(*line) && !IsGround(profile, line->GetElemTipId()) ? line : nullptr;
}

// Whether the line comes up at the carriageway's edge, and so ends what lies in the road there.
bool HasFaceAtEdge(const c_RuMnPrElement& line) {
    using namespace Type;
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    return (type && IsUndersideOfLayer(type->name)) ||
           IsOneOf(line, {Gutter.left, Gutter.right, Kerb.left, Kerb.right, KerbBed.left, KerbBed.right});
}

// A carriageway and the underside of its base course. That of the asphalt is null where the user has deleted
// it.
struct Pavement {
    const c_RuMnPrElement& surface;
    const c_RuMnPrElement* asphalt;
    const c_RuMnPrElement& underside;
};

// Those that the top and the bottom of a layer follow.
struct RoadLines {
    const c_RuMnPrElement *top, *bottom;
};

std::vector<Pavement> FindPavements(const c_RuMnPrProfil& profile) {
    const auto findLine = [&](const TypeName& type) {
        const c_RuMnPrElement* const line = profile.FindElementByName(type.left);
        return line && line->IsCalculated() ? line : nullptr;
    };
    std::vector<Pavement> found;
    for (const CarriagewayTypes& types : Type::Carriageways) {
        const c_RuMnPrElement* const surface = findLine(types.surface);
        const c_RuMnPrElement* const underside = findLine(types.baseCourse);
        if (surface && underside)
            found.push_back({*surface, findLine(types.asphaltUndersides.back()), *underside});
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

// The next corner at another place, or with a step of -1 the one before.
int FindNext(const AcGePoint2dArray& outline, int corner, int step) {
    const int count = static_cast<int>(outline.size());
    int next = corner;
    do next = (next + step + count) % count;
    while (next != corner && AreWithin(outline[next], outline[corner], SamePlace));
    return next;
}

// How far to the right the outline runs at one of its corners, or to the left, as the flatter of the two
// sides does that meet there.
double RunAt(const AcGePoint2dArray& outline, int corner) {
    const AcGePoint2d &before = outline[FindNext(outline, corner, -1)],
                      &next = outline[FindNext(outline, corner, 1)];
    return ((next - outline[corner]).normal() + (outline[corner] - before).normal()).x;
}

// The corners of an element as those of a layer, whose top runs along one line of the road, and its bottom
// along that or another one. Whatever it's like elsewhere, the bottom runs back as the top came. What
// encloses no body, as a geotextile, is all top.
class LayerCorners {
public:
    LayerCorners(const AcGePoint2dArray& outline, const RoadLines& lines)
        : m_outline(outline),
          m_lines(lines),
          m_isBody(EnclosesBody(outline)),
          m_overTop(HeightsOver(*lines.top, outline)) {
        const auto highest = std::ranges::max_element(m_overTop) - m_overTop.begin();
        const double runOfTop = RunAt(outline, static_cast<int>(highest));
        for (int i = 0; i < std::ssize(outline); ++i)
            m_isTop.push_back(!m_isBody || RunAt(outline, i) * runOfTop > 0);
    }

    bool IsTop(int i) const { return m_isTop[i]; }
    const c_RuMnPrElement& LineOf(int i) const { return m_isTop[i] ? *m_lines.top : *m_lines.bottom; }
    double HeightOverLine(int i) const { return HeightOver(LineOf(i), m_outline[i]); }
    double ThicknessAt(int i) const { return std::ranges::max(m_overTop) - m_overTop[i]; }
    double Thickness() const { return std::ranges::max(m_overTop) - std::ranges::min(m_overTop); }

    // What goes down by so many metres with a corner: the layer as a whole with its top, but only as far as
    // it runs along the same line, or else what is as deep on the same side. Where its bottom has a step, and
    // gets as deep up to there as behind it, only that part does.
    std::set<int> FindAlong(int corner, double by) const {
        const auto isAsHigh = [&](int i, double height) {
            return IsTop(i) == IsTop(corner) && std::abs(HeightOverLine(i) - height) <= Unevenness;
        };
        const double height = HeightOverLine(corner);
        std::set<int> along, part;
        for (int i = 0; i < std::ssize(m_outline); ++i)
            if (&LineOf(i) == &LineOf(corner) && ((m_isBody && IsTop(corner)) || isAsHigh(i, height)))
                along.insert(i);
        if (!m_isBody || IsTop(corner)) return along;
        bool isLikeNext = false;
        for (const int step : {-1, 1}) {
            int next = corner;
            for (auto left = along.size(); left > 0 && along.contains(next); --left) {
                part.merge(FindAllAt(next));
                next = FindNext(m_outline, next, step);
            }
            isLikeNext = isLikeNext || isAsHigh(next, height - by);
        }
        return isLikeNext ? part : along;
    }

    // What goes aside with an upper corner: the lower one at that end.
    std::set<int> FindUnder(int corner) const {
        std::set<int> under;
        for (const int step : {-1, 1})
            if (const int next = FindNext(m_outline, corner, step); IsTop(corner) && !IsTop(next))
                under.merge(FindAllAt(next));
        return under;
    }

private:
    std::set<int> FindAllAt(int corner) const {
        std::set<int> all;
        for (int i = 0; i < std::ssize(m_outline); ++i)
            if (AreWithin(m_outline[i], m_outline[corner], SamePlace)) all.insert(i);
        return all;
    }

    const AcGePoint2dArray m_outline;
    const RoadLines m_lines;
    const bool m_isBody;
    const std::vector<double> m_overTop;
    std::vector<bool> m_isTop;
};

// The outline of a layer with a corner there on each side that runs along its line.
AcGePoint2dArray WithCornersAt(double x, const AcGePoint2dArray& outline, const RoadLines& lines) {
    const LayerCorners corners(outline, lines);
    AcGePoint2dArray all{outline.front()};
    for (int i = 1; i < std::ssize(outline); ++i) {
        const AcGePoint2d &from = outline[i - 1], &to = outline[i];
        const double share = (x - from.x) / (to.x - from.x);
        if (0 < share && share < 1 && !CutsCrownOff(corners.LineOf(i), from, to))
            all.push_back(from + (to - from) * share);
        all.push_back(to);
    }
    return all;
}

// Whether it reaches from the asphalt down to the underside of the base course. Where the road falls so
// steeply that the two are parallel, as in a bend, nothing else tells that they aren't so elsewhere.
bool FillsBaseCourse(const AcGePoint2dArray& outline, const Pavement& road) {
    if (!road.asphalt) return false;
    const LayerCorners corners(outline, {road.asphalt, &road.underside});
    return std::ranges::all_of(std::views::iota(0, std::ssize(outline)),
                               [&](int i) { return std::abs(corners.HeightOverLine(i)) <= Unevenness; });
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
          m_axis(axis),
          m_corners(outline, lines) {
        const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
        m_left = left.x;
        m_right = right.x;
    }

    bool IsLayer() const {
        for (int i = 0; i < Count(); ++i)
            if (!IsPutOnPoint(i) && !IsPutAtPlace(i)) return false;
        const bool isBody = EnclosesBody(m_outline);
        return LiesInOrUnderRoad() && (ReachesAcross() ? isBody || IsThin() : isBody && IsSlab()) &&
               (IsAcrossPavement() || FollowsCrown()) &&
               (IsThin() ? IsSide(true) : IsSide(true) && IsSide(false));
    }
    // A layer that hangs on points of the section with a whole side goes with those, unless it fills the base
    // course from some depth down, or its other side ends at faces, as a binder course does.
    bool GoesWithPoints() const {
        for (int i = 0; i < Count(); ++i)
            if (const c_RuMnPrElement* const line = FindLineUnder(*m_element.GetPointAt(i), m_profile);
                line && HasFaceAtEdge(*line))
                return false;
        return m_lines.top == m_lines.bottom && (IsHeld(true) || (!IsThin() && IsHeld(false)));
    }

    void Follow() {
        std::vector<BasePoint> bases;
        for (int i = 0; i < Count(); ++i) bases.push_back(FindBase(i));
        for (int i = 0; i < Count(); ++i)
            if (IsPutAtPlace(i))
                m_element.ReplacePoint(m_element.GetPointReferenceAt(i),
                                       MakeFollowing(m_corners.LineOf(i).GetElemTipId(), m_outline[i],
                                                     bases[i], m_corners.HeightOverLine(i)));
    }

private:
    int Count() const { return static_cast<int>(m_outline.size()); }
    double Uneven() const { return ReachesAcross() ? Unevenness : Unevenness / 2; }
    bool IsThin() const { return m_corners.Thickness() <= Uneven(); }
    std::vector<int> FindSide(bool isTop) const {
        std::vector<int> side;
        for (int i = 0; i < Count(); ++i)
            if (m_corners.IsTop(i) == isTop || IsThin()) side.push_back(i);
        return side;
    }
    // Whether its corners lie on a parallel to its line.
    bool IsSide(bool isTop) const {
        std::vector<double> heights;
        for (const int i : FindSide(isTop)) heights.push_back(m_corners.HeightOverLine(i));
        if (heights.size() < 2) return false;
        const auto [low, high] = std::ranges::minmax(heights);
        return high - low <= Uneven() &&
               (m_lines.top == m_lines.bottom || isTop || std::max(-low, high) <= Unevenness);
    }
    bool IsHeld(bool isTop) const {
        return std::ranges::all_of(FindSide(isTop), [&](int i) { return IsPutOnPoint(i); });
    }
    bool IsPutOnPoint(int i) const { return !FindPointBelow(*m_element.GetPointAt(i)).IsEmpty(); }
    // Whether only that tells where the corner is.
    bool IsPutAtPlace(int i) const {
        const c_RuMnPrElemPoint& corner = *m_element.GetPointAt(i);
        return AsPutFreely(&corner) || AsFollowing(corner) || FindLineUnder(corner, m_profile) ||
               IsOnPointByChance(i);
    }
    // A point that holds only a part of a side, as the asphalt's crown or that of a layer above, would keep
    // this where it is when the rest gets another depth.
    bool IsOnPointByChance(int i) const {
        if (!IsPutOnPointOfOther(m_element, i)) return false;
        const bool isAmid = m_left + AtEnd < m_outline[i].x && m_outline[i].x < m_right - AtEnd;
        return MeetsUnderside(i) || ((IsPutOnRoad(i) || isAmid) && !IsHeld(m_corners.IsTop(i)));
    }
    const c_RuMnPrElement* FindLineOfPoint(int i) const {
        return m_profile.FindElement(FindPointBelow(*m_element.GetPointAt(i)).elementType);
    }
    // As the bottom of a layer that runs along the surface does with the underside's corner.
    bool MeetsUnderside(int i) const {
        return FindLineOfPoint(i) == &m_road.underside && &m_corners.LineOf(i) != &m_road.underside;
    }
    bool IsPutOnRoad(int i) const {
        const c_RuMnPrElement* const line = FindLineOfPoint(i);
        const c_RuMnPrElemTip* const type = line ? line->GetElemTip() : nullptr;
        return type && (IsCarriageway(type->name) || IsUndersideOfLayer(type->name));
    }

    // Or on it, as an overlay.
    bool LiesInOrUnderRoad() const {
        const auto [low, high] = std::ranges::minmax(HeightsOver(m_road.surface, m_outline));
        return (high <= Unevenness / 2 || std::abs(low) <= SamePlace) &&
               TopOver(m_road.underside, m_outline) >= -DeepestLayer;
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
        const bool isUnderRoad = TopOver(m_road.underside, m_outline) <= Unevenness;
        const double width = m_right - m_left, middle = (m_left + m_right) / 2;
        return width > (isUnderRoad ? WidestFooting : WidestGutter) &&
               width > WidthForThickness * m_corners.Thickness() && LeftEdge() < middle &&
               middle < RightEdge() && !IsLevelUnlikeRoad();
    }
    bool IsLevelUnlikeRoad() const {
        AcGePoint2dArray top;
        for (int i = 0; i < Count(); ++i)
            if (m_corners.IsTop(i)) top.push_back(m_outline[i]);
        const auto [lowest, highest] = std::ranges::minmax(top, {}, &AcGePoint2d::y);
        const auto [low, high] = std::ranges::minmax(HeightsOver(*m_lines.top, top));
        return highest.y - lowest.y <= SamePlace && high - low > SamePlace;
    }

    // With which a corner goes aside. What covers the carriageway gets wider with that, and so does what ends
    // at two points of it. All else keeps its width, and its distance from the one at which it ends, or else
    // from the one next to the axis. But a corner at the axis, as of the crown, stays there, and so does what
    // lies behind it.
    BasePoint FindBase(int corner) const {
        const BasePoint left = FindBaseAt(m_left), right = FindBaseAt(m_right);
        const bool endsLeft = EndsAt(m_left, left), endsRight = EndsAt(m_right, right);
        const double x = m_outline[corner].x, axis = m_axis.position.x;
        if (ReachesAcross() || (endsLeft && endsRight)) return FindBaseAt(x);
        if (!endsLeft && !endsRight) return FindBaseAt(std::clamp(axis, m_left, m_right));
        const bool isBehindAxis = endsLeft ? x > axis - AtEnd : x < axis + AtEnd;
        return isBehindAxis && HasCornerAmidAtAxis() ? FindBaseAt(axis) : endsLeft ? left : right;
    }
    bool HasCornerAmidAtAxis() const {
        const double axis = m_axis.position.x;
        return m_left + AtEnd < axis && axis < m_right - AtEnd &&
               std::ranges::any_of(m_outline, [&](const AcGePoint2d& corner) {
                   return std::abs(corner.x - axis) <= SamePlace;
               });
    }
    bool EndsAt(double end, const BasePoint& base) const {
        return end < LeftEdge() || end > RightEdge() || std::abs(end - base.position.x) <= AtEnd;
    }
    // The point of the section on which the layer was put there, the axis, or the carriageway's nearest
    // corner.
    BasePoint FindBaseAt(double x) const {
        for (int i = 0; i < Count(); ++i) {
            if (!IsPutOnPointOfOther(m_element, i) || std::abs(m_outline[i].x - x) > AtEnd) continue;
            if (!IsPutAtPlace(i)) return {m_element.GetPointReferenceAt(i), m_outline[i]};
            if (IsPutOnRoad(i) && !MeetsUnderside(i))
                return {FindPointBelow(*m_element.GetPointAt(i)), m_outline[i]};
        }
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
    const LayerCorners m_corners;
    double m_left, m_right;
};

struct FollowedRoad {
    Pavement pavement;
    RoadLines lines;
};

// The lines that a new layer may follow, the most likely ones first.
std::vector<FollowedRoad> FindChoice(const c_RuMnPrProfil& profile, const AcGePoint2dArray& outline) {
    std::vector<FollowedRoad> all;
    if (outline.empty()) return all;
    for (const Pavement& road : FindPavements(profile)) {
        const c_RuMnPrElement *const surface = &road.surface, *const underside = &road.underside;
        std::vector<RoadLines> choice{{surface, surface}, {underside, underside}, {surface, underside}};
        if (TopOver(road.underside, outline) <= Unevenness)
            choice = {choice[1], choice[0]};
        else if (FillsBaseCourse(outline, road))
            std::ranges::rotate(choice, choice.end() - 1);
        for (const RoadLines& lines : choice) all.push_back({road, lines});
    }
    return all;
}

// None for what is no such layer.
std::optional<FollowedRoad> FindFollowed(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto goesWith = [&](const c_RuMnPrElement& line, bool isFollowing) {
        return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
            const auto* const following = AsFollowing(*corner);
            return following ? following->elementTypes.Contains(line.GetElemTipId())
                             : !isFollowing && FindPointBelow(*corner).elementType == line.GetElemTipId();
        });
    };
    for (const Pavement& road : FindPavements(profile)) {
        const bool followsSurface = goesWith(road.surface, true);
        if (followsSurface || goesWith(road.underside, true))
            return FollowedRoad{road,
                                {followsSurface ? &road.surface : &road.underside,
                                 goesWith(road.underside, false) ? &road.underside : &road.surface}};
    }
    return std::nullopt;
}

// None for what follows neither the road nor the ground with that corner.
std::optional<LayerCorners> FindLayer(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner,
                                      const c_RuMnPrProfil& profile) {
    const AcGePoint2dArray outline = PlacesOf(element);
    const c_RuMnPrElement* const ground =
        AsFollowing(corner, HitReach::Upright) ? FindGroundOf(element, profile) : nullptr;
    if (ground && EnclosesBody(outline)) return LayerCorners(outline, {ground, ground});
    const auto road = AsFollowing(corner) ? FindFollowed(element, profile) : std::nullopt;
    if (!road || outline.empty()) return std::nullopt;
    return LayerCorners(outline, road->lines);
}

}  // namespace

AcGePoint2dArray WithHiddenCrown(c_RuMnPrElement& element, const AcGePoint2dArray& drawn,
                                 const c_RuMnPrProfil& profile) {
    const c_RuRdRoadObject* const road = ToRoadObject(profile.GetDesignObject());
    const auto axis = FindAxisPoint(profile);
    if (drawn.empty() || !axis || !IsOfUser(profile, element.GetElemTipId()) || !road || !road->HasCrown())
        return drawn;
    const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
    for (const FollowedRoad& choice : FindChoice(profile, outline))
        if (RoadLayer(element, outline, profile, choice.pavement, choice.lines, *axis).IsLayer())
            return WithCornersAt(axis->position.x, drawn, choice.lines);
    return drawn;
}

void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || !IsOfUser(profile, element.GetElemTipId())) return;
    const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
    for (const FollowedRoad& choice : FindChoice(profile, outline))
        if (RoadLayer layer(element, outline, profile, choice.pavement, choice.lines, *axis);
            layer.IsLayer() && !layer.GoesWithPoints())
            return layer.Follow();
}

void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    const auto road = FindFollowed(element, profile);
    if (!axis || !road) return;
    const AcGePoint2dArray outline = PlacesOf(*PlacedCopy(element, profile));
    if (!outline.empty()) RoadLayer(element, outline, profile, road->pavement, road->lines, *axis).Follow();
}

double DepthToEdit(const c_RuMnPrElement& element, const c_RuMnPrElemPointIntersect& corner,
                   const c_RuMnPrProfil& profile) {
    const auto layer = FindLayer(element, corner, profile);
    const int index = element.FindPointIndex(&corner);
    return layer && !layer->IsTop(index) ? layer->ThicknessAt(index) : -corner.over;
}

void LayDeeper(c_RuMnPrElement& element, const c_RuMnPrElemPointIntersect& corner, double by,
               const c_RuMnPrProfil& profile) {
    const auto layer = FindLayer(element, corner, profile);
    const int index = element.FindPointIndex(&corner);
    const HitReach reach = corner.reach;
    LetEditedLayerFollowRoad(element, profile);  // a file may have one whose crown hangs on the asphalt
    for (const int i : layer ? layer->FindAlong(index, by) : std::set{index})
        if (c_RuMnPrElemPoint* const one = element.GetPointAt(i); i == index || AsFollowing(*one, reach))
            static_cast<c_RuMnPrElemPointIntersect*>(one)->over -= by;
}

void MoveEndAside(c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner, double by,
                  const c_RuMnPrProfil& profile) {
    const auto layer = FindLayer(element, corner, profile);
    if (!layer) return;
    for (const int i : layer->FindUnder(element.FindPointIndex(&corner)))
        if (auto* const under = dynamic_cast<c_RuMnPrElemPointIntersect*>(element.GetPointAt(i));
            under && AsFollowing(*under))
            under->SetDirection(under->direction.vector + AcGeVector2d(by, 0));
}
