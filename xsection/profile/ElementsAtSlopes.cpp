#include "xsection/profile/ElementsAtSlopes.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/elements/SameDefinition.h"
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

// Whether it spans from that point to others of the section, as paving does. A wall that holds a cut may
// stand on a footing that the user has drawn before.
bool LiesOnOthers(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                  const c_RuMnPrPointReference& point, bool holdsCut) {
    return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
        const c_RuMnPrPointReference below = FindPointBelow(*corner);
        return !below.IsEmpty() && below != point && below.elementType != element.GetElemTipId() &&
               !(holdsCut && profile.FindTmplElement(below.elementType));
    });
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

// What an element at a slope is there for, as far as its shape tells. One that holds the slope ends with it.
// All others go on, and an unclear one is named there: a wall too many that is named does less harm than a
// lost barrier.
enum class Purpose { Road, Unclear, Slope };

constexpr double HighestKerb = 0.3 + Rounding, HighestBarrier = 1.25 + Rounding,
                 WidestBarrier = 0.8 + Rounding, WidestPost = 0.2 + Rounding, DeepestPost = 2 + Rounding,
                 DeepestLoose = 0.3 + Rounding;

// Walls and gabions are higher than a barrier, or wider. A toe wall may be as low and narrow as a barrier
// that is founded, and anchored concrete nearly as slender as a mast.
Purpose PurposeAtCut(const Build& build) {
    constexpr double LeastOfMast = 21;  // times as high as wide
    constexpr double LeastOfPost = 3;   // likewise, with its footing; the foot of an angle wall is wider
    const bool isKerb = build.up <= HighestKerb;
    const bool isBarrier = build.up <= HighestBarrier && build.width <= WidestBarrier;
    const bool isSlender = build.width <= WidestPost || build.up >= LeastOfMast * build.widthOver - Rounding;
    if (!isKerb && !isBarrier && !isSlender) return Purpose::Slope;
    const bool isPost = std::min(build.widthOver, build.widthUnder) <= WidestPost &&
                        build.width <= std::min(WidestBarrier, (build.up + build.down) / LeastOfPost);
    const bool isLoose = isBarrier && build.up > build.width + Rounding && build.down <= DeepestLoose;
    return build.down <= DeepestPost && (isKerb || isPost || isLoose) ? Purpose::Road : Purpose::Unclear;
}

constexpr double DeepestParapet = 1.25 + Rounding;

// Over a wall that holds a fill there is a parapet at most. What rises higher is a noise barrier, which may
// stand on long piles.
Purpose PurposeAtFill(const Build& build) {
    constexpr double DeepestKerb = 0.5 + Rounding;
    const bool isPost = build.up > HighestKerb && build.widthUnder <= WidestPost && build.down <= DeepestPost;
    if (isPost || build.down <= build.up) return Purpose::Road;
    if (build.up > HighestBarrier) return build.down > 2 * build.up ? Purpose::Slope : Purpose::Unclear;
    return build.down > (build.up > HighestKerb ? DeepestParapet : DeepestKerb) ? Purpose::Slope
                                                                                : Purpose::Road;
}

Purpose PurposeAt(const c_RuMnPrElement& slope, const c_RuMnPrElement& element) {
    const Build build = MeasureAt(slope.GetFirstPoint()->GetPositionRef().y, element);
    return IsCutSlope(slope) ? PurposeAtCut(build) : PurposeAtFill(build);
}

std::unique_ptr<c_RuMnPrElemPoint> OnlyWhere(const c_RuMnPrElemPointIf_ConditionArray& conditions,
                                             std::unique_ptr<c_RuMnPrElemPoint> corner) {
    c_RuMnPrElemPointIf_AlternativeArray places;
    places.emplace_back(std::move(corner), conditions);
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// Behind a ditch a slope is begun in cuts too, in case the land falls there.
c_RuMnPrElemPointIf_ConditionArray IsDrawn(const c_RuMnPrElement& slope) {
    c_RuMnPrElemPointIf_ConditionArray isDrawn;
    isDrawn.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({slope.GetElemTipId()}, true));
    return isDrawn;
}

std::unique_ptr<c_RuMnPrElemPoint> WithSlope(const c_RuMnPrElement& slope) {
    return OnlyWhere(IsDrawn(slope),
                     std::make_unique<c_RuMnPrElemPointVector>(slope.GetFirstPointReference()));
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
    const bool holdsSlope = PurposeAt(slope, element) == Purpose::Slope;
    if (LiesOnOthers(profile, element, picked, isCut && holdsSlope)) return nullptr;
    if (holdsSlope) return isCut || picked == foot ? WithSlope(slope) : nullptr;
    if (!isCut) return std::make_unique<Step>(edge);
    c_RuMnPrElemPointIf_AlternativeArray places;
    for (const c_RuMnPrPointReference& place : {foot, edge})
        places.emplace_back(std::make_unique<Step>(place));
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// Where an element comes out of the strip beside the carriageway, or of the slope behind that.
struct Outcrop {
    double height, depth;
    bool isInStrip;  // alone
};

// Its footing may reach in under the carriageway. None for one that is buried or stands elsewhere.
std::optional<Outcrop> FindOutcrop(const c_RuMnPrElement& strip, const c_RuMnPrElement& slope,
                                   const c_RuMnPrElement& element) {
    constexpr double Covered = 0.3, ClickedBeside = 0.05, AtEdge = 0.02;  // metres
    AcGePoint2dArray surface, outline;
    strip.GetPoints2d(surface);
    slope.GetPoints2d(surface);
    element.GetPoints2d(outline);
    const AcGePoint2d inner = surface.front(), outer = surface.back();
    const double way = outer.x < inner.x ? -1 : 1;
    const double edge = strip.GetLastPoint()->GetPositionRef().x * way;
    std::optional<AcGePoint2d> nearest;
    double depth = 0;
    bool isInStrip = true;
    for (const AcGePoint2d& corner : outline) {
        const double height = *TopOfPath(surface, corner.x);
        depth = std::max(depth, height - corner.y);
        isInStrip &= corner.x * way <= edge - AtEdge;
        if (corner.x * way < 0) return std::nullopt;
        if (corner.y < height - Covered || corner.x * way > outer.x * way) continue;
        if (corner.x * way < inner.x * way - ClickedBeside) return std::nullopt;
        if (!nearest || corner.x * way < nearest->x * way) nearest = AcGePoint2d(corner.x, height);
    }
    return nearest ? std::optional(Outcrop{nearest->y, depth, isInStrip}) : std::nullopt;
}

// Of an element that doesn't begin where the fill slope does. A wall reaches out of the strip, and deeper
// than a trench, a gully or a manhole.
Purpose PurposeBeside(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                      const c_RuMnPrElement& element) {
    const c_RuMnPrElement* const strip =
        profile.FindElement(FindPointBelow(*slope.GetFirstPoint()).elementType);
    const auto outcrop = strip && strip->IsCalculated() ? FindOutcrop(*strip, slope, element) : std::nullopt;
    if (!outcrop || outcrop->depth <= DeepestParapet) return Purpose::Road;
    const Purpose purpose = PurposeAtFill(MeasureAt(outcrop->height, element));
    constexpr double DeepestTrench = 2.1;
    const bool isInStrip = outcrop->isInStrip, isDeep = outcrop->depth > DeepestTrench;
    if (purpose != Purpose::Slope) return isInStrip ? Purpose::Road : purpose;
    if (isInStrip == isDeep) return Purpose::Unclear;
    return isDeep ? Purpose::Slope : Purpose::Road;
}

// Whether one of its faces rises from the cut: from the slope or its foot, or from the berm between that and
// a sidewalk or a gutter. A parapet at the sidewalk's edge is on that, and a trench only reaches the surface.
bool StandsInCut(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                 const c_RuMnPrElement& element) {
    constexpr double AtEdge = 0.05;  // metres
    const c_RuMnPrElement* const berm =
        profile.FindElement(FindPointBelow(*slope.GetFirstPoint()).elementType);
    const bool hasBerm = berm && berm->IsCalculated() && IsOneOf(*berm, {"BERMA_LEVO", "BERMA_DESNO"});
    AcGePoint2dArray surface, outline;
    if (hasBerm) berm->GetPoints2d(surface);
    slope.GetPoints2d(surface);
    element.GetPoints2d(outline);
    const double way = surface.back().x < surface.front().x ? -1 : 1;
    surface.front().x += way * (hasBerm ? AtEdge : -AtEdge);
    for (AcGePoint2d& place : surface) place.y += HighestKerb;
    for (std::size_t i = 1; i < outline.size(); ++i) {
        const std::array side{outline[i - 1], outline[i]};
        const AcGeVector2d rise = side[1] - side[0];
        if (std::abs(rise.y) > std::abs(rise.x) && FirstCrossing(side, surface)) return true;
    }
    return false;
}

// Houses, bus shelters and benches stand on the ground, and the footing of a post hardly rises over that.
bool MayHoldCut(const Build& build) {
    constexpr double WidestWall = 3, WidestLoose = 1 + Rounding, LowestLoose = 0.6 + Rounding;
    const bool isLoose = build.down <= DeepestLoose;
    return build.widthOver <= std::min(WidestWall, build.up + Rounding) &&
           !(isLoose && (build.widthOver > WidestLoose || build.up < LowestLoose));
}

// Of an element in a cut that wasn't begun at its foot, and so keeps its distance from the axis: it may as
// well be a noise barrier.
Purpose PurposeInCut(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                     const c_RuMnPrElement& element) {
    return StandsInCut(profile, slope, element) && !RunsAlong(slope, element) &&
                   PurposeAt(slope, element) != Purpose::Road &&
                   MayHoldCut(MeasureAt(slope.GetFirstPoint()->GetPositionRef().y, element))
               ? Purpose::Unclear
               : Purpose::Road;
}

// Where the strip's outer edge lies over the ground, and no ditch beside it. The slope itself doesn't tell:
// the user may have deleted it at his wall, or ended it there.
c_RuMnPrElemPointIf_ConditionArray IsOverGround(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope) {
    const bool isLeft = IsOneOf(slope, {"BREZINA_NASIP_LEVO"});
    const c_RuMnPrElemTip* const bankOfDitch = profile.GetElemTipMap()->FindByName(
        isLeft ? "BREZINA_NASIP_POSTELJICA_LEVO" : "BREZINA_NASIP_POSTELJICA_DESNO");
    c_RuMnPrElemPointIf_ConditionArray isFill;
    isFill.Add(c_RuMnPrElemPointIf_Condition_RelHeight(FindPointBelow(*slope.GetFirstPoint()),
                                                       FindGround(profile)->GetElemTipId(), true, -Rounding));
    if (bankOfDitch) isFill.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({bankOfDitch->id}, false));
    return isFill;
}

// A corner of what holds the slope is only there. That of an unclear element is as well elsewhere, but by
// another alternative, which tells it.
std::unique_ptr<c_RuMnPrElemPoint> AtSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                                           const c_RuMnPrElemPoint& corner, Purpose purpose) {
    c_RuMnPrElemPointIf_AlternativeArray places;
    places.emplace_back(corner.Clone(), IsCutSlope(slope) ? IsDrawn(slope) : IsOverGround(profile, slope));
    if (purpose == Purpose::Unclear) places.emplace_back(corner.Clone());
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// As the corner of an unclear element does where its slope is missing.
bool GoesOnInPlace(const c_RuMnPrElemPointIf& corner) {
    const c_RuMnPrElemPointIf_AlternativeArray& places = corner.GetAlternatives();
    return places.size() > 1 && !places.front().preConditions.empty() &&
           HaveSameDefinition(*places.front().point, *places.back().point);
}

// Of one that may stand in several places, and not in the first of them: the slope that was there.
MissedSlope FindMissedSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                            const c_RuMnPrElemPointIf& corner) {
    if (corner.FindValidAlternative() < 1) return MissedSlope::None;
    const c_RuMnPrElemPointIf_AlternativeArray& places = corner.GetAlternatives();
    if (const auto& conditions = places.front().preConditions; !conditions.empty()) {
        if (!GoesOnInPlace(corner)) return MissedSlope::None;
        return conditions.front()->GetKind() == ConditionKind::ElementExistence ? MissedSlope::Cut
                                                                                : MissedSlope::Fill;
    }
    const c_RuMnPrPointReferenceArray bases = FindChoiceOfBases(corner);
    const c_RuMnPrElemTip* const first =
        bases.empty() ? nullptr : profile.GetElemTipMap()->FindById(bases.front().elementType);
    const bool mayHoldCut = first && IsCutSlope(*first) &&
                            PurposeAtCut(MeasureAt(corner.GetPositionRef().y, element)) != Purpose::Road;
    return mayHoldCut ? MissedSlope::Cut : MissedSlope::None;
}

// At which the fill begins where the element is drawn on this condition alone. Null for all other conditions.
const c_RuMnPrElemPoint* FindEdgeOfFill(const c_RuMnPrElemPointIf_Condition& condition,
                                        const c_RuMnPrProfil& profile) {
    if (const auto* const isOver = dynamic_cast<const c_RuMnPrElemPointIf_Condition_RelHeight*>(&condition))
        return profile.FindPoint(isOver->point);
    const auto* const isDrawn =
        dynamic_cast<const c_RuMnPrElemPointIf_Condition_ElementExistance*>(&condition);
    const c_RuMnPrElement* const slope = isDrawn && !isDrawn->elementTypes.empty()
                                             ? profile.FindElement(isDrawn->elementTypes.front())
                                             : nullptr;
    return slope && IsSlope(*slope) && !IsCutSlope(*slope) ? slope->GetFirstPoint() : nullptr;
}

// Which is nearly all of a wall that holds a fill, unlike of a barrier.
bool IsUnderEdge(const Build& build) {
    return build.up <= HighestBarrier && build.down > 2 * build.up;
}

// As a trench does, also a filled one under the topsoil. Gabions and walls have a level top.
bool RunsAlongTop(const AcGePoint2dArray& surface, AcGePoint2dArray outline) {
    constexpr double Uneven = 0.03, UnevenInMiddle = 0.1;  // metres; there the shoulder may end
    outline.push_back(outline.front());
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    const auto depthAt = [&](double x) { return *TopOfPath(surface, x) - *TopOfPath(outline, x); };
    const double depth = depthAt(left.x);
    return std::abs(depthAt(right.x) - depth) < Uneven &&
           std::abs(depthAt((left.x + right.x) / 2) - depth) < UnevenInMiddle;
}

// As gabions of two rows or more, which may be hidden under the topsoil, show in the slope or rise over the
// shoulder. What lies under that alone, as a manhole or a pile, and what is wider, goes with the road.
bool IsWallInFill(const c_RuMnPrElement& slope, const c_RuMnPrProfil& profile,
                  const c_RuMnPrElement& element) {
    constexpr double LeastHeight = 2 - Rounding;
    const c_RuMnPrElement* const strip =
        profile.FindElement(FindPointBelow(*slope.GetFirstPoint()).elementType);
    AcGePoint2dArray surface, outline;
    if (strip && strip->IsCalculated()) strip->GetPoints2d(surface);
    slope.GetPoints2d(surface);
    element.GetPoints2d(outline);
    const AcGePoint2d edge = slope.GetFirstPoint()->GetPositionRef();
    const double way = surface.back().x < edge.x ? -1 : 1;
    const auto [inner, outer] =
        std::ranges::minmax(outline, {}, [&](const AcGePoint2d& corner) { return corner.x * way; });
    const Build build = MeasureAt(edge.y, element);
    return inner.x * way > 0 && outer.x * way > edge.x * way && outer.x * way < surface.back().x * way &&
           build.up + build.down >= std::max(LeastHeight, build.width + Rounding) && IsUnderEdge(build) &&
           PurposeAtFill(build) == Purpose::Slope && !RunsAlongTop(surface, outline);
}

}  // namespace

void GoWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrPointReference picked = FindPointBelow(*element.GetPointAt(i)),
                                     corner = element.GetPointReferenceAt(i);
        const c_RuMnPrElement* const slope = FindSlopeFrom(profile, picked);
        if (!slope) continue;
        auto begun = BeginAtSlope(profile, *slope, *PlacedCopy(element, profile), picked);
        if (!begun) return;
        element.ReplacePoint(corner, std::move(begun));
        BuildOnCorner(element, picked, corner);
        return;
    }
}

void EndWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const int held = FindHeldCorner(element);
    const c_RuMnPrElemPoint* const corner = element.GetPointAt(held);
    if (!IsLine(element.GetKind()) || !corner || corner->GetKind() == PointKind::Conditional ||
        !FindGround(profile))
        return;
    const auto placed = PlacedCopy(element, profile);
    if (!placed->IsCalculated()) return;
    for (const c_RuMnPrElement& slope : profile.GetElements().Items()) {
        if (!IsSlope(slope) || !slope.IsCalculated()) continue;
        const Purpose purpose = IsCutSlope(slope) ? PurposeInCut(profile, slope, *placed)
                                                  : PurposeBeside(profile, slope, *placed);
        if (purpose == Purpose::Road) continue;
        element.ReplacePoint(element.GetPointReferenceAt(held), AtSlope(profile, slope, *corner, purpose));
        return;
    }
}

c_RuMnPrElemPointIf_ConditionArray FindConditions(const c_RuMnPrElement& element) {
    for (const auto& corner : element.GetActivePointArray())
        if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(corner.get());
            conditional && conditional->GetAlternatives().size() == 1 &&
            !conditional->GetAlternatives().front().preConditions.empty())
            return conditional->GetAlternatives().front().preConditions;
    return {};
}

void DrawOnlyWhere(const c_RuMnPrElemPointIf_ConditionArray& conditions, c_RuMnPrElement& element) {
    const int held = FindHeldCorner(element);
    const c_RuMnPrElemPoint* corner = element.GetPointAt(held);
    if (const auto* const unclear = dynamic_cast<const c_RuMnPrElemPointIf*>(corner);
        unclear && GoesOnInPlace(*unclear))
        corner = unclear->GetAlternatives().back().point.get();
    if (corner && corner->GetKind() != PointKind::Conditional)
        element.ReplacePoint(element.GetPointReferenceAt(held), OnlyWhere(conditions, corner->Clone()));
}

MissedSlope FindMissedSlope(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    if (!element.IsCalculated()) return MissedSlope::None;
    for (const auto& corner : element.GetActivePointArray())
        if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(corner.get()))
            if (const MissedSlope missed = FindMissedSlope(profile, element, *conditional);
                missed != MissedSlope::None)
                return missed;
    return MissedSlope::None;
}

bool IsWallInFill(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    return element.IsCalculated() && element.GetPointCount() > 2 &&
           std::ranges::any_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& line) {
               return IsSlope(line) && !IsCutSlope(line) && line.IsCalculated() && line.GetPointCount() > 1 &&
                      IsWallInFill(line, profile, element);
           });
}

bool HoldsFill(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    constexpr double Covered = 0.3;  // metres
    const c_RuMnPrElemPointIf_ConditionArray conditions = FindConditions(element);
    const c_RuMnPrElemPoint* const edge =
        conditions.empty() ? nullptr : FindEdgeOfFill(*conditions.front(), profile);
    if (!edge || !edge->IsCalculated() || !element.IsCalculated()) return false;
    const Build build = MeasureAt(edge->GetPositionRef().y, element);
    return build.up >= -Covered && IsUnderEdge(build);
}
