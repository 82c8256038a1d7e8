#include "xsection/profile/ElementsAtSlopes.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"

namespace {

// As its lining does.
bool RunsAlong(const c_RuMnPrElement& slope, const c_RuMnPrElement& element) {
    constexpr double SameFall = 0.01;
    const AcGeVector2d way =
        (slope.GetPointAt(1)->GetPositionRef() - slope.GetFirstPoint()->GetPositionRef()).normal();
    for (int i = 1; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& corner = *element.GetPointAt(i);
        const AcGeVector2d side = corner.GetPositionRef() - element.GetPointAt(i - 1)->GetPositionRef();
        if (side.length() > 0 && std::abs(side.normal().cross(way)) < SameFall) return true;
    }
    return false;
}

// Whether it spans from that point to others of the section, as paving does.
bool LiesOnOthers(const c_RuMnPrElement& element, const c_RuMnPrPointReference& point) {
    return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
        const c_RuMnPrPointReference below = FindPointBelow(*corner);
        return !below.IsEmpty() && below != point && below.elementType != element.GetElemTipId();
    });
}

// Beside a river's bed.
bool IsBankSlope(const c_RuMnPrElement& line) {
    return IsOneOf(line, {"BREZINA_LEVO", "BREZINA_DESNO"});
}

bool BeginsAt(const c_RuMnPrElement& line, const c_RuMnPrPointReference& point) {
    return line.GetFirstPointReference() == point || FindPointBelow(*line.GetFirstPoint()) == point;
}

// The slope that begins at this point, its own or that of the strip or bed before it. What lines a bank may
// also begin at the top. Null for none.
const c_RuMnPrElement* FindSlopeFrom(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    if (point.IsEmpty()) return nullptr;
    for (const c_RuMnPrElement& line : profile.GetElements().Items()) {
        const bool isBank = IsBankSlope(line);
        if ((isBank || IsSlope(line)) && line.IsCalculated() && line.GetPointCount() > 1 &&
            (BeginsAt(line, point) || (isBank && line.GetLastPointReference() == point)))
            return &line;
    }
    return nullptr;
}

// Of the corners between those heights. Zero for none.
double WidthBetween(double low, double high, const c_RuMnPrElement& element) {
    double left = std::numeric_limits<double>::max(), right = -left;
    for (const auto& corner : element.GetActivePointArray()) {
        const AcGePoint2d& place = corner->GetPositionRef();
        if (place.y < low || place.y > high) continue;
        left = std::min(left, place.x);
        right = std::max(right, place.x);
    }
    return std::max(right - left, 0.0);
}

constexpr double Rounding = 0.001;  // metres, as all that follow

// What an element shows of itself where it stands at a slope: how far it reaches up and down from where that
// begins, and how wide it is in all, over that height and under it.
struct Build {
    double up, down, width, widthOver, widthUnder;
};

Build MeasureAt(double foot, const c_RuMnPrElement& element) {
    const auto [lowest, highest] =
        std::ranges::minmax(element.GetActivePointArray() | std::views::transform([](const auto& corner) {
                                return corner->GetPositionRef().y;
                            }));
    return {highest - foot, foot - lowest, WidthBetween(lowest, highest, element),
            WidthBetween(foot + Rounding, highest, element), WidthBetween(lowest, foot + Rounding, element)};
}

constexpr double HighestBarrier = 1.25 + Rounding, WidestPost = 0.2 + Rounding, DeepestPost = 2 + Rounding;

// Also with the guard rail that it carries.
bool IsPost(const Build& build) {
    constexpr double WidestRail = 0.5 + Rounding;
    constexpr double LeastOverGround = 0.25;  // a part of its height
    const bool carriesRail =
        build.up <= HighestBarrier && build.widthUnder <= WidestPost && build.width <= WidestRail;
    return (build.width <= WidestPost || carriesRail) && build.down <= DeepestPost &&
           build.up > LeastOverGround * (build.up + build.down);
}

bool IsMast(const Build& build) {
    constexpr double WidestMast = 0.4 + Rounding, WidestFooting = 1 + Rounding;
    constexpr double LeastOfMast = 21;  // times as high as wide
    return build.widthOver <= WidestMast && build.width <= WidestFooting &&
           build.up >= LeastOfMast * build.widthOver - Rounding && build.up >= 2 * build.down;
}

// A kerb or a gutter, a concrete barrier, which is hardly founded, or a low post on its footing. Gabions and
// walls at a cut's foot may be as low, but are wider or founded deeper.
bool IsLowAtRoad(const Build& build) {
    constexpr double HighestKerb = 0.3 + Rounding, WidestBarrier = 0.8 + Rounding,
                     DeepestBarrier = 0.3 + Rounding, WidestFooting = 0.5 + Rounding;
    if (build.up > HighestBarrier || build.down > DeepestPost) return false;
    return build.up <= HighestKerb || (build.width <= WidestBarrier && build.down <= DeepestBarrier) ||
           (build.widthOver <= WidestPost && build.width <= WidestFooting);
}

// As a wall does that rises in front of a cut or goes deep down at a fill's edge. A fence, the post of a
// guard rail, a mast and a concrete barrier don't. By its shape a noise barrier on long piles is a wall of
// sheet piles: it's taken for one, since what is left out is named and what stands where it mustn't isn't.
bool HoldsSlope(const Build& build, bool isCut) {
    constexpr double DeepestKerb = 0.5 + Rounding;
    if (IsPost(build) || IsMast(build)) return false;
    return isCut ? !IsLowAtRoad(build) : build.down > std::max(build.up, DeepestKerb);
}

std::unique_ptr<c_RuMnPrElemPoint> OnlyWhere(const c_RuMnPrElemPointIf_ConditionArray& conditions,
                                             std::unique_ptr<c_RuMnPrElemPoint> corner) {
    c_RuMnPrElemPointIf_AlternativeArray places;
    places.emplace_back(std::move(corner), conditions);
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// Only where the slope is drawn. Behind a ditch one is begun in cuts too, in case the land falls there.
std::unique_ptr<c_RuMnPrElemPoint> WithSlope(const c_RuMnPrElement& slope) {
    c_RuMnPrElemPointIf_ConditionArray isDrawn;
    isDrawn.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({slope.GetElemTipId()}, true));
    return OnlyWhere(isDrawn, std::make_unique<c_RuMnPrElemPointVector>(slope.GetFirstPointReference()));
}

// The slope's ends. Corners that the user has inserted come later, and other sections lack them.
c_RuMnPrPointReferenceArray FirstTwoMade(const c_RuMnPrElement& slope) {
    std::vector<std::int32_t> ids;
    for (const auto& point : slope.GetActivePointArray()) ids.push_back(point->GetId());
    std::ranges::sort(ids);
    return {slope.GetPointReference(ids[0]), slope.GetPointReference(ids[1])};
}

// What lines a river's bank is only where that has a slope: over an old, deeper bed it ends where it begins.
// A dyke, which goes on over the slope, stands there too. Null for all but a lining.
std::unique_ptr<c_RuMnPrElemPoint> WithBank(const c_RuMnPrElement& slope, const c_RuMnPrElement& element,
                                            const c_RuMnPrPointReference& picked) {
    constexpr double LeastSlope = 0.01, HighestOverBank = 0.3;  // metres
    const double height = slope.GetLastPoint()->GetPositionRef().y;
    const bool isDyke = std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
        return corner->GetPositionRef().y > height + HighestOverBank;
    });
    c_RuMnPrElemPointIf_ConditionArray hasSlope;
    hasSlope.Add(c_RuMnPrElemPointIf_Condition_PointDistance(FirstTwoMade(slope), true, LeastSlope));
    if (isDyke || !hasSlope.AllHold({.element = &slope}) || !RunsAlong(slope, element)) return nullptr;
    return OnlyWhere(hasSlope, std::make_unique<c_RuMnPrElemPointVector>(picked));
}

// From which a fill slope begins, as seen from a cut slope behind a ditch. Empty where there is no shoulder.
c_RuMnPrPointReference FindEdgeBeforeDitch(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope) {
    const bool isLeft = IsOneOf(slope, {"BREZINA_VKOP_LEVO"});
    const c_RuMnPrElement* const shoulder =
        profile.FindElementByName(isLeft ? "BANKINA_LEVO" : "BANKINA_DESNO");
    return IsCutSlope(slope) && shoulder ? shoulder->GetLastPointReference() : c_RuMnPrPointReference();
}

// In place of the corner that was put on the picked point, where the slope begins. Null where that holds
// everywhere.
std::unique_ptr<c_RuMnPrElemPoint> BeginAtSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                                                const c_RuMnPrElement& element,
                                                const c_RuMnPrPointReference& picked) {
    using Step = c_RuMnPrElemPointVector;
    if (IsBankSlope(slope)) return WithBank(slope, element, picked);
    const c_RuMnPrPointReference foot = slope.GetFirstPointReference();
    c_RuMnPrPointReference edge = FindPointBelow(*slope.GetFirstPoint());
    const c_RuMnPrElement* const strip = profile.FindElement(edge.elementType);
    const bool isBehindDitch = !strip || !IsBorder(profile, *strip);
    if (isBehindDitch) edge = FindEdgeBeforeDitch(profile, slope);
    if (edge.IsEmpty()) return nullptr;
    const bool isCut = IsCutSlope(slope);
    if (RunsAlong(slope, element)) return isCut && !isBehindDitch ? std::make_unique<Step>(foot) : nullptr;
    if (LiesOnOthers(element, picked)) return nullptr;
    if (HoldsSlope(MeasureAt(slope.GetFirstPoint()->GetPositionRef().y, element), isCut))
        return isCut || picked == foot ? WithSlope(slope) : nullptr;
    if (!isCut) return std::make_unique<Step>(edge);
    c_RuMnPrElemPointIf_AlternativeArray places;
    for (const c_RuMnPrPointReference& place : {foot, edge})
        places.emplace_back(std::make_unique<Step>(place));
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// How high the surface of the strip and the slope behind it lies where the element comes out of that. Its
// footing may reach in under the carriageway. None for one that is buried or stands elsewhere, isn't founded
// deeper than a parapet, or lies in the strip alone, as a trench, a gully and a lamp's footing do.
std::optional<double> FindHeightAtElement(const c_RuMnPrElement& strip, const c_RuMnPrElement& slope,
                                          const c_RuMnPrElement& element) {
    constexpr double Covered = 0.3, ClickedBeside = 0.05, AtEdge = 0.02,
                     DeepestFoundation = 1.25 + Rounding;  // metres
    AcGePoint2dArray surface, outline;
    strip.GetPoints2d(surface);
    slope.GetPoints2d(surface);
    element.GetPoints2d(outline);
    const AcGePoint2d inner = surface.front(), outer = surface.back();
    const double way = outer.x < inner.x ? -1 : 1;
    const double edge = strip.GetLastPoint()->GetPositionRef().x * way;
    std::optional<AcGePoint2d> nearest;
    double depth = 0;
    bool reachesOut = false;
    for (const AcGePoint2d& corner : outline) {
        const double height = *TopOfPath(surface, corner.x);
        depth = std::max(depth, height - corner.y);
        reachesOut |= corner.x * way > edge - AtEdge;
        if (corner.x * way < 0) return std::nullopt;
        if (corner.y < height - Covered || corner.x * way > outer.x * way) continue;
        if (corner.x * way < inner.x * way - ClickedBeside) return std::nullopt;
        if (!nearest || corner.x * way < nearest->x * way) nearest = AcGePoint2d(corner.x, height);
    }
    return nearest && reachesOut && depth > DeepestFoundation ? std::optional(nearest->y) : std::nullopt;
}

// Deep piles carry it, and hold nothing.
bool IsNoiseBarrier(const Build& build) {
    return build.up > HighestBarrier && build.down <= 2 * build.up;
}

// The fill slope that it holds, though it doesn't begin where that does. Null for none.
const c_RuMnPrElement* FindHeldFill(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    for (const c_RuMnPrElement& slope : profile.GetElements().Items()) {
        if (!IsSlope(slope) || IsCutSlope(slope) || !slope.IsCalculated()) continue;
        const c_RuMnPrElement* const strip =
            profile.FindElement(FindPointBelow(*slope.GetFirstPoint()).elementType);
        if (!strip || !strip->IsCalculated()) continue;
        const auto height = FindHeightAtElement(*strip, slope, element);
        if (!height) continue;
        const Build build = MeasureAt(*height, element);
        if (HoldsSlope(build, false) && !IsNoiseBarrier(build)) return &slope;
    }
    return nullptr;
}

// The corner only where the strip's outer edge lies over the ground, and no ditch beside it. The slope itself
// doesn't tell: the user may have deleted it at his wall, or ended it there.
std::unique_ptr<c_RuMnPrElemPoint> OnlyOverGround(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                                                  const c_RuMnPrElemPoint& corner) {
    const bool isLeft = IsOneOf(slope, {"BREZINA_NASIP_LEVO"});
    const c_RuMnPrElemTip* const bankOfDitch = profile.GetElemTipMap()->FindByName(
        isLeft ? "BREZINA_NASIP_POSTELJICA_LEVO" : "BREZINA_NASIP_POSTELJICA_DESNO");
    c_RuMnPrElemPointIf_ConditionArray isFill;
    isFill.Add(c_RuMnPrElemPointIf_Condition_RelHeight(FindPointBelow(*slope.GetFirstPoint()),
                                                       FindGround(profile)->GetElemTipId(), true, -Rounding));
    if (bankOfDitch) isFill.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({bankOfDitch->id}, false));
    return OnlyWhere(isFill, corner.Clone());
}

}  // namespace

void GoWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrPointReference picked = FindPointBelow(*element.GetPointAt(i)),
                                     corner = element.GetPointReferenceAt(i);
        const c_RuMnPrElement* const slope = FindSlopeFrom(profile, picked);
        if (!slope) continue;
        auto begun = BeginAtSlope(profile, *slope, element, picked);
        if (!begun) return;
        element.ReplacePoint(corner, std::move(begun));
        BuildOnCorner(element, picked, corner);
        return;
    }
}

void EndWithFill(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemPoint* const first = element.GetFirstPoint();
    if (!IsLine(element.GetKind()) || !first || first->GetKind() == PointKind::Conditional ||
        !FindGround(profile))
        return;
    const auto placed = PlacedCopy(element, profile);
    if (!placed->IsCalculated()) return;
    if (const c_RuMnPrElement* const slope = FindHeldFill(profile, *placed))
        element.ReplacePoint(element.GetFirstPointReference(), OnlyOverGround(profile, *slope, *first));
}
