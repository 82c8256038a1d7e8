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

constexpr double BesideLine = 0.02;  // metres, as a height that was typed in centimetres

bool FollowsLayer(const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->reach == HitReach::Layer;
}

bool IsPutOnPoint(const c_RuMnPrElemPoint& corner) {
    return !FindPointBelow(corner).IsEmpty();
}

// Whether nothing tells where a corner is but the place where it was drawn, or what was there. It isn't the
// ground, nor a slope or a length that was typed.
bool IsPutAtPlace(const c_RuMnPrElemPoint& corner) {
    if (IsPutOnPoint(corner) || AsPutFreely(&corner)) return true;
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->search == HitSearch::FirstListed && met->reach != HitReach::Upright &&
           (met->reach != HitReach::Ray || met->elementTypes.size() == 1);
}

// An element with its corners as they lie in this section, beside a line of the carriageway.
class BodyAlongLine {
    int Count() const { return static_cast<int>(m_outline.size()); }
    auto Corners() const { return std::views::iota(0, Count()); }

public:
    BodyAlongLine(c_RuMnPrElement& element, const AcGePoint2dArray& outline, const c_RuMnPrElement& line)
        : m_element(element), m_outline(outline), m_line(line) {
        const SectionPath path = line.GetPath(PathBuffer());
        m_ends = std::ranges::minmax(path | std::views::transform(&AcGePoint2d::x));
        for (const AcGePoint2d& corner : outline)
            if (const auto height = HeightOfLayer(path, corner.x)) m_over.push_back(corner.y - *height);
    }

    // With one side on the line, of which half at least lies before its ends, and the other side nowhere far
    // from it.
    bool IsLayer() const {
        constexpr double LeastForThickness = 4;  // times as wide
        if (m_over.size() != m_outline.size()) return false;
        int begins = 0;
        AcGePoint2dArray on, off;
        for (int i = 0; i < Count(); ++i) {
            const int next = (i + 1) % Count();
            const AcGeVector2d side = m_outline[next] - m_outline[i];
            const bool isStep = std::abs(side.y) > std::abs(side.x);  // as at the web under a deck
            if (!IsOn(i) && !IsOn(next) && isStep) return false;
            begins += IsOn(i) && !IsOn(next);
            (IsOn(i) ? on : off).push_back(m_outline[i]);
        }
        if (begins != 1 || on.size() < 2) return false;
        const auto [left, right] = std::ranges::minmax(on, {}, &AcGePoint2d::x);
        const auto [low, high] = std::ranges::minmax(m_over);
        const double middle = (left.x + right.x) / 2;
        return m_ends.min < middle && middle < m_ends.max && (low >= -BesideLine || high <= BesideLine) &&
               !IsLevelApart(off) && right.x - left.x >= LeastForThickness * std::max(high, -low);
    }

    // `edges` are the carriageway's.
    void Follow(const BasePoint& axis, const std::pair<BasePoint, BasePoint>& edges) {
        for (const int i : Corners()) {
            if (IsPutOnPoint(*m_element.GetPointAt(i))) continue;
            const BasePoint base = FindBase(i, axis, edges);
            const AcGeVector2d way = m_outline[i] - base.position;
            auto corner = std::make_unique<c_RuMnPrElemPointIntersect>(
                base.reference, way.x, way.y, m_line.GetElemTipId(), HitSearch::FirstListed, HitReach::Layer);
            if (std::abs(m_over[i]) > PointTolerance) corner->over = m_over[i];
            m_element.ReplacePoint(m_element.GetPointReferenceAt(i), std::move(corner));
        }
    }

private:
    bool IsOn(int i) const { return std::abs(m_over[i]) <= BesideLine; }

    // With which it goes aside. A corner over or under another one, or on a slope beside that, goes with it.
    BasePoint FindBase(int i, const BasePoint& axis, const std::pair<BasePoint, BasePoint>& edges) const {
        constexpr double FlattestSide = 4;  // times as far aside as high
        const int nearest = FindNearestOn(i);
        const double aside = std::abs(m_outline[nearest].x - m_outline[i].x);
        const bool isBeside = aside <= FlattestSide * std::abs(m_over[i]) + SamePlace;
        if (isBeside && IsPutOnPoint(*m_element.GetPointAt(nearest)))
            return {m_element.GetPointReferenceAt(nearest), m_outline[nearest]};
        const double x = m_outline[isBeside ? nearest : i].x;
        return x <= edges.first.position.x + SamePlace    ? edges.first
               : x >= edges.second.position.x - SamePlace ? edges.second
                                                          : axis;
    }
    int FindNearestOn(int corner) const {
        return std::ranges::min(Corners() | std::views::filter([&](int i) { return IsOn(i); }), {},
                                [&](int i) { return std::abs(m_outline[i].x - m_outline[corner].x); });
    }

    // As a structure's underside, which isn't along the line.
    bool IsLevelApart(const AcGePoint2dArray& side) const {
        if (side.size() < 2) return false;
        const auto [low, high] = std::ranges::minmax(side, {}, &AcGePoint2d::y);
        const auto [least, most] =
            std::ranges::minmax(Corners() | std::views::filter([&](int i) { return !IsOn(i); }), {},
                                [&](int i) { return m_over[i]; });
        return high.y - low.y <= SamePlace && m_over[most] - m_over[least] > BesideLine;
    }

    c_RuMnPrElement& m_element;
    const AcGePoint2dArray& m_outline;
    const c_RuMnPrElement& m_line;
    std::vector<double> m_over;
    std::ranges::minmax_result<double> m_ends{};  // of the line
};

// Empty for what has no place here, or encloses nothing.
AcGePoint2dArray OutlineOfBody(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto placed = PlacedCopy(element, profile);
    if (!placed->IsCalculated()) return {};
    AcGePoint2dArray outline;
    for (const auto& corner : placed->GetActivePointArray()) outline.push_back(corner->GetPositionRef());
    return EnclosesBody(outline) ? outline : AcGePoint2dArray();
}

std::pair<BasePoint, BasePoint> EdgesOf(const c_RuMnPrElement& surface) {
    const BasePoint first{surface.GetFirstPointReference(), surface.GetFirstPoint()->GetPositionRef()},
        last{surface.GetLastPointReference(), surface.GetLastPoint()->GetPositionRef()};
    return first.position.x < last.position.x ? std::pair(first, last) : std::pair(last, first);
}

// From the lowest up: where two lie on each other, what was laid under them goes with that.
std::vector<const c_RuMnPrElement*> LinesOf(const c_RuMnPrProfil& profile, const CarriagewayTypes& types) {
    std::vector<const c_RuMnPrElement*> lines;
    for (const TypeName& type : {types.baseCourse, types.upperBaseCourse, types.asphaltUndersides[2],
                                 types.asphaltUndersides[1], types.asphaltUndersides[0], types.surface})
        if (const c_RuMnPrElement* const line = profile.FindElementByName(type.left);
            line && line->IsCalculated())
            lines.push_back(line);
    return lines;
}

}  // namespace

void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || IsBesideTrack(profile) || !IsOfUser(profile, element.GetElemTipId())) return;
    const AcGePoint2dArray outline = OutlineOfBody(element, profile);
    const bool isPutAtPlaces = std::ranges::all_of(element.GetActivePointArray(),
                                                   [](const auto& corner) { return IsPutAtPlace(*corner); });
    if (outline.empty() || !isPutAtPlaces) return;
    for (const CarriagewayTypes& types : Type::Carriageways) {
        const c_RuMnPrElement* const surface = profile.FindElementByName(types.surface.left);
        if (!surface || !surface->IsCalculated() || surface->GetPointCount() < 2) continue;
        for (const c_RuMnPrElement* const line : LinesOf(profile, types))
            if (BodyAlongLine body(element, outline, *line); body.IsLayer())
                return body.Follow(*axis, EdgesOf(*surface));
    }
}

void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    if (std::ranges::any_of(element.GetActivePointArray(),
                            [](const auto& corner) { return FollowsLayer(*corner); }))
        LetLayerFollowRoad(element, profile);
}
