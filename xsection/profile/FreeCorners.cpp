#include "xsection/profile/FreeCorners.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/StandIns.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

bool IsAxisPoint(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const type = types ? types->FindById(point.elementType) : nullptr;
    return type && (type->name == AxisPointName || type->name == TrackPointName);
}

const c_RuMnPrElement* FindGround(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const ground = profile.FindElementByName("ZEMIN");
    return ground ? ground : profile.FindElementByName("Zemin");
}

// As it is, or stripped of its topsoil.
bool IsGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const ground = FindGround(profile);
    return (ground && ground->GetElemTipId() == type) || IsStrippedGround(profile, type);
}

bool IsOnGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner) {
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return ray && std::ranges::any_of(ray->elementTypes,
                                      [&](const c_RuMnPrElemTipId& type) { return IsGround(profile, type); });
}

// Of one line it's all the same which one is hit: so a search for the nearest tells what was asked for from
// what a click has made.
bool IsSlopeToLine(const c_RuMnPrElemPoint& corner) {
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return ray && ray->reach == HitReach::Ray && ray->search == HitSearch::Nearest;
}

// What stands on a wall goes with that. The calculation's lines aren't the same in all sections, and a long
// one, as of rock, is drawn anew in each.
bool IsWall(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    constexpr double Widest = 3;  // metres
    const c_RuMnPrElemPoint *const left = line.GetLeftmostPoint(), *const right = line.GetRightmostPoint();
    return profile.FindTmplElement(line.GetElemTipId()) && left && right &&
           right->GetPositionRef().x - left->GetPositionRef().x <= Widest;
}

// A shoulder, a sidewalk and all else that borders the carriageway is a row of steps outwards from that, and
// moves with it where the road gets wider.
bool IsBorder(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    return !profile.FindTmplElement(line.GetElemTipId()) &&
           std::ranges::all_of(line.GetActivePointArray(), [&](const auto& point) {
               return point->GetKind() == PointKind::Vector &&
                      !IsAxisPoint(profile, DirectedPoint::Cast(point.get())->basePoint);
           });
}

// As a median's grass.
bool IsAstride(const c_RuMnPrElement& line, const BasePoint& axis) {
    return line.GetLeftmostPoint()->GetPositionRef().x < axis.position.x &&
           axis.position.x < line.GetRightmostPoint()->GetPositionRef().x;
}

// That of a berm or a shoulder must be the one that both have.
const c_RuMnPrElemPoint* FindCornerToStandBeside(const c_RuMnPrElement& line, const AcGePoint2d& place,
                                                 const BasePoint& axis) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    const bool hasStandIn = type && std::ranges::any_of(BermsAndShoulders, [&](const auto& names) {
                                return type->name == names.first || type->name == names.second;
                            });
    return line.FindNearestPoint(hasStandIn ? AcGePoint2d(axis.position.x, place.y) : place);
}

BasePoint AsBase(const c_RuMnPrElement& line, const c_RuMnPrElemPoint& corner) {
    return {line.GetPointReference(corner.GetId()), corner.GetPositionRef()};
}

bool IsOneOf(const c_RuMnPrElement& line, std::initializer_list<std::string_view> names) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    return type && std::ranges::count(names, type->name) > 0;
}

bool IsCutSlope(const c_RuMnPrElement& line) {
    return IsOneOf(line, {"BREZINA_VKOP_LEVO", "BREZINA_VKOP_DESNO"});
}

bool IsSlope(const c_RuMnPrElement& line) {
    return IsCutSlope(line) || IsOneOf(line, {"BREZINA_NASIP_LEVO", "BREZINA_NASIP_DESNO"});
}

// The other line's point on which that one lies; empty for one that lies on none.
c_RuMnPrPointReference FindPointBelow(const c_RuMnPrElemPoint& point) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    return step && step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::None
               ? step->basePoint
               : c_RuMnPrPointReference();
}

// On a slope's berm the outer corner of that, which is there only where the whole berm is. Elsewhere the
// corner of the shoulder, or of what else the slope begins at: a section with another slope has that too.
BasePoint FindCornerOfSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                            const AcGePoint2d& place, const BasePoint& axis) {
    using Step = c_RuMnPrElemPointVector;
    for (int i = 1; i < slope.GetPointCount(); ++i) {
        const auto* const outer = dynamic_cast<const Step*>(slope.GetPointAt(i));
        if (!outer || outer->distanceMode != Step::DistanceMode::DeltaX) continue;
        const double from = slope.GetPointAt(i - 1)->GetPositionRef().x, to = outer->GetPositionRef().x;
        if ((from - place.x) * (to - place.x) <= 0) return AsBase(slope, *outer);
    }
    const c_RuMnPrPointReference edge = FindPointBelow(*slope.GetFirstPoint());
    const c_RuMnPrElement* const strip = profile.FindElement(edge.elementType);
    return strip && IsBorder(profile, *strip) ? AsBase(*strip, *FindCornerToStandBeside(*strip, place, axis))
                                              : AsBase(slope, *slope.GetFirstPoint());
}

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

// The cut or fill slope that begins at this point, its own or that of the strip before it. Null for none.
const c_RuMnPrElement* FindSlopeFrom(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& point) {
    if (point.IsEmpty()) return nullptr;
    for (const c_RuMnPrElement& line : profile.GetElements().Items())
        if (IsSlope(line) && line.IsCalculated() && line.GetPointCount() > 1 &&
            (line.GetFirstPointReference() == point || FindPointBelow(*line.GetFirstPoint()) == point))
            return &line;
    return nullptr;
}

// As a wall does that rises in front of a cut or goes deep down at a fill's edge. A fence, the post of a
// guard rail, a mast and a concrete barrier don't. By its shape a noise barrier on long piles is a wall of
// sheet piles: it's taken for one, since what is left out is named and what stands where it mustn't isn't.
bool HoldsSlope(const c_RuMnPrElement& element, const c_RuMnPrElement& slope) {
    constexpr double WidestPost = 0.2, DeepestPost = 2;  // metres
    constexpr double LeastOverGround = 0.25;             // a part of a post's height
    constexpr double WidestMast = 0.75, LowestMast = 5;
    constexpr double HighestBarrier = 1.25, Rounding = 0.001;
    const auto spanOf = [&](double AcGePoint2d::*axis) {
        const auto [least, most] = std::ranges::minmax(
            element.GetActivePointArray() |
            std::views::transform([&](const auto& corner) { return corner->GetPositionRef().*axis; }));
        return std::pair(least, most);
    };
    const auto [left, right] = spanOf(&AcGePoint2d::x);
    const auto [lowest, highest] = spanOf(&AcGePoint2d::y);
    const double foot = slope.GetFirstPoint()->GetPositionRef().y, up = highest - foot, down = foot - lowest;
    const double width = right - left - Rounding;
    const bool isDeep = down > DeepestPost + Rounding;
    const bool isPost = width <= WidestPost && up > LeastOverGround * (up + down);
    const bool isMast = width <= WidestMast && up >= LowestMast;
    if (!isDeep && (isPost || isMast)) return false;
    return IsCutSlope(slope) ? isDeep || up > HighestBarrier + Rounding : down > up;
}

// Only where the slope is drawn. Behind a ditch one is begun in cuts too, in case the land falls there.
std::unique_ptr<c_RuMnPrElemPoint> WithSlope(const c_RuMnPrElement& slope) {
    c_RuMnPrElemPointIf_ConditionArray isDrawn;
    isDrawn.Add(c_RuMnPrElemPointIf_Condition_ElementExistance({slope.GetElemTipId()}, true));
    c_RuMnPrElemPointIf_AlternativeArray places;
    places.emplace_back(std::make_unique<c_RuMnPrElemPointVector>(slope.GetFirstPointReference()), isDrawn);
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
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
    const c_RuMnPrPointReference foot = slope.GetFirstPointReference();
    c_RuMnPrPointReference edge = FindPointBelow(*slope.GetFirstPoint());
    const c_RuMnPrElement* const strip = profile.FindElement(edge.elementType);
    const bool isBehindDitch = !strip || !IsBorder(profile, *strip);
    if (isBehindDitch) edge = FindEdgeBeforeDitch(profile, slope);
    if (edge.IsEmpty()) return nullptr;
    const bool isCut = IsCutSlope(slope);
    if (RunsAlong(slope, element)) return isCut && !isBehindDitch ? std::make_unique<Step>(foot) : nullptr;
    if (LiesOnOthers(element, picked)) return nullptr;
    if (HoldsSlope(element, slope)) return isCut || picked == foot ? WithSlope(slope) : nullptr;
    if (!isCut) return std::make_unique<Step>(edge);
    c_RuMnPrElemPointIf_AlternativeArray places;
    for (const c_RuMnPrPointReference& place : {foot, edge})
        places.emplace_back(std::make_unique<Step>(place));
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// Empty for a section without a median of shoulders.
c_RuMnPrElemTipIdArray FindMedianGround(const c_RuMnPrProfil& profile) {
    c_RuMnPrElemTipIdArray ground;
    for (const std::string_view name : MedianGround)
        if (const c_RuMnPrElement* const line = profile.FindElementByName(name))
            ground.push_back(line->GetElemTipId());
    return ground;
}

// From which what stands there on the line keeps its distance.
BasePoint FindBaseOnLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line, const AcGePoint2d& place,
                         const BasePoint& axis) {
    constexpr double SameDistance = 0.0001;
    if (IsSlope(line)) return FindCornerOfSlope(profile, line, place, axis);
    const bool isWall = IsWall(profile, line);
    if (!isWall && !IsBorder(profile, line)) return axis;
    const c_RuMnPrElemPoint* const corner = FindCornerToStandBeside(line, place, axis);
    if (!corner) return axis;
    const BasePoint beside = AsBase(line, *corner);
    const auto distanceFrom = [&](const BasePoint& base) { return std::abs(place.x - base.position.x); };
    const bool isMedian = FindMedianGround(profile).Contains(line.GetElemTipId());
    const bool isInMiddle = !isWall && (isMedian || IsAstride(line, axis)) &&
                            distanceFrom(axis) <= distanceFrom(beside) + SameDistance;
    return isInMiddle ? axis : beside;
}

std::unique_ptr<c_RuMnPrElemPoint> StandOnTop(const c_RuMnPrElemTipIdArray& lines, const AcGePoint2d& place,
                                              const BasePoint& base) {
    const AcGeVector2d way = place - base.position;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, lines,
                                                        HitSearch::FirstListed, HitReach::Top);
}

bool IsOnTop(const c_RuMnPrElement& line, const AcGePoint2d& place) {
    constexpr double Tolerance = 0.0001;
    const auto top = TopOfPath(line.GetPath(PathBuffer()), place.x);
    return top && std::abs(*top - place.y) <= Tolerance;
}

// Null for a corner that doesn't stand on a line.
const c_RuMnPrElemPointIntersect* AsFoot(const c_RuMnPrElemPoint* point) {
    const auto* const foot = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point);
    return foot && foot->reach == HitReach::Top ? foot : nullptr;
}

// Whether the corner was put on one of the lines: on top of it, where a side of its element comes down there,
// or on one of its points.
bool IsPutOn(const c_RuMnPrElemTipIdArray& lines, const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    if (!met) return lines.Contains(FindPointBelow(corner).elementType);
    const bool isAskedFor = met->reach != HitReach::Top && met->elementTypes.size() > 1;
    return !isAskedFor && !IsSlopeToLine(corner) && !met->elementTypes.empty() &&
           lines.Contains(met->elementTypes.front());
}

// What was built on the picked point, on which the corner was put, goes on from the corner.
void BuildOnCorner(c_RuMnPrElement& element, const c_RuMnPrPointReference& picked,
                   const c_RuMnPrPointReference& corner) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        if (auto* const other = dynamic_cast<DirectedPoint*>(element.GetPointAt(i));
            other && other->basePoint == picked && element.GetPointReferenceAt(i) != corner)
            other->basePoint = corner;
}

bool IsUnderGround(const c_RuMnPrProfil& profile, const AcGePoint2d& place) {
    constexpr double Tolerance = 0.0001;
    const c_RuMnPrElement* const ground = FindGround(profile);
    const auto height = ground ? HeightOverPath(ground->GetPath(PathBuffer()), place) : std::nullopt;
    return height && *height < -Tolerance;
}

// Whether a corner was put on the ground, or is built on one that was. The element's first one decides for
// all.
bool GoesWithGround(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int index) {
    for (int steps = 0; index > 0 && steps < element.GetPointCount(); ++steps) {
        const c_RuMnPrElemPoint& corner = *element.GetPointAt(index);
        if (IsSlopeToLine(corner)) return false;
        if (IsOnGround(profile, corner)) return true;
        const DirectedPoint* const built = DirectedPoint::Cast(&corner);
        if (!built || built->basePoint.elementType != element.GetElemTipId()) return false;
        index = element.FindPointIndex(element.FindPointById(built->basePoint.pointId));
    }
    return false;
}

std::unique_ptr<c_RuMnPrElemPointIntersect> StandOn(const c_RuMnPrElemTipId& ground, const AcGePoint2d& place,
                                                    const BasePoint& base) {
    const AcGeVector2d way = place - base.position;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, ground,
                                                        HitSearch::FirstListed, HitReach::Upright);
}

// None for one that follows something.
std::optional<double> FixedHeightOf(const CoordinateSource& source) {
    if (source.line || (source.point && source.point->GetKind() != PointKind::Fixed)) return std::nullopt;
    return source.point ? source.point->GetPositionRef().y : source.value;
}

// What older files hold at a track's axis goes with the track from then on. Null for any other point.
std::unique_ptr<c_RuMnPrElemPoint> TiedToTrack(const c_RuMnPrProfil& profile,
                                               const c_RuMnPrElemPoint& point) {
    const DirectedPoint* const held = DirectedPoint::Cast(&point);
    const auto track = FindAxisPoint(profile);
    if (!held || !track || held->basePoint == track->reference || !IsAxisPoint(profile, held->basePoint))
        return nullptr;
    const AcGeVector2d aside{track->position.x, 0};
    auto tied = point.Clone();
    if (auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(tied.get())) {
        if (!IsFreeCorner(profile, point)) return nullptr;
        const AcGeVector2d way = step->direction.vector.normal() * step->value - aside;
        step->SetDirection(way);
        step->SetLength(way.length());
        step->basePoint = track->reference;
    } else {
        auto& ray = static_cast<c_RuMnPrElemPointIntersect&>(*tied);
        if (ray.reach != HitReach::Upright && ray.reach != HitReach::Top) return nullptr;
        ray.SetDirection(ray.direction.vector - aside);
        ray.basePoint = track->reference;
    }
    return tied;
}

// Null for a point that needn't be tied.
std::unique_ptr<c_RuMnPrElemPoint> Tied(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point,
                                        const BasePoint& base) {
    if (point.GetKind() == PointKind::Fixed) return MakeFreeCorner(profile, point.GetPositionRef(), base);
    if (auto tied = TiedToTrack(profile, point)) return tied;
    if (const auto* const other = dynamic_cast<const c_RuMnPrElemPointVector*>(&point))
        return other->distanceMode == c_RuMnPrElemPointVector::DistanceMode::None &&
                       IsGround(profile, other->basePoint.elementType)
                   ? MakeCornerOn(profile, other->basePoint)
                   : nullptr;
    const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    const auto height = separate ? FixedHeightOf(separate->ySource) : std::nullopt;
    if (!height) return nullptr;
    auto tied = std::make_unique<c_RuMnPrElemPointSeparateXY>(*separate);
    tied->SetYFromPoint(base.StepTo({0, *height}));
    return tied;
}

}  // namespace

bool IsStrippedGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrElement* const stripped = profile.FindElementByName("HUMUS");
    return stripped && stripped->GetElemTipId() == type;
}

std::unique_ptr<c_RuMnPrElemPointVector> BasePoint::StepTo(const AcGePoint2d& place) const {
    auto step = std::make_unique<c_RuMnPrElemPointVector>(reference);
    step->SetDirection(place - position);
    step->SetLength(position.distanceTo(place));
    return step;
}

std::unique_ptr<c_RuMnPrElemPoint> BasePoint::OnAnyOfChoice(std::unique_ptr<DirectedPoint> point) const {
    if (choice.empty()) return point;
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    for (const c_RuMnPrPointReference& base : choice) {
        point->basePoint = base;
        alternatives.emplace_back(point->Clone());
    }
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(alternatives));
}

c_RuMnPrPointReferenceArray FindChoiceOfBases(const c_RuMnPrElemPoint& corner) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&corner);
    if (!conditional || conditional->GetAlternatives().size() < 2) return {};
    c_RuMnPrPointReferenceArray choice;
    for (const c_RuMnPrElemPointIf_Alternative& one : conditional->GetAlternatives()) {
        const DirectedPoint* const way = DirectedPoint::Cast(one.point.get());
        if (!way || !one.preConditions.empty() || !one.postConditions.empty()) return {};
        const auto first = conditional->GetAlternatives().front().point->Clone();
        static_cast<DirectedPoint&>(*first).basePoint = way->basePoint;
        if (!HaveSameDefinition(*first, *way)) return {};
        choice.push_back(way->basePoint);
    }
    return choice;
}

std::unique_ptr<c_RuMnPrElemPoint> RebuiltPoint(const c_RuMnPrElemPoint* point, const AcGePoint2d& place,
                                                const std::optional<BasePoint>& base) {
    if (!base) return std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y);
    const AcGeVector2d way = place - base->position;
    if (const auto* ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point)) {
        auto turned = std::make_unique<c_RuMnPrElemPointIntersect>(*ray);
        turned->basePoint = base->reference;
        turned->SetDirection(way);
        return base->OnAnyOfChoice(std::move(turned));
    }
    return base->OnAnyOfChoice(base->StepTo(place));
}

std::optional<BasePoint> FindAxisPoint(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    const auto* const track = dynamic_cast<const MeasuredSection*>(section);
    const c_RuMnPrElemTip* const type =
        types ? types->FindByName(track ? TrackPointName : AxisPointName) : nullptr;
    double height = 0;
    if (!type || !section || !section->GetNiveletaHeight(height)) return std::nullopt;
    return BasePoint{{type->id, 1}, {track ? track->GetOffsetFromAxis() : 0, height}};
}

int FindBaseCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int last,
                   const AcGePoint2d& place) {
    const bool hasFirst = element.GetPointCount() > 0;
    const bool isBegunUnderGround =
        hasFirst && IsUnderGround(profile, element.GetFirstPoint()->GetPositionRef());
    if (IsUnderGround(profile, place) && !isBegunUnderGround) return last;
    while (GoesWithGround(profile, element, last)) --last;
    return last;
}

std::unique_ptr<c_RuMnPrElemPoint> MakeSlopeToLine(const c_RuMnPrPointReference& base,
                                                   const AcGeVector2d& slope,
                                                   const c_RuMnPrElemTipIdArray& lines) {
    const HitSearch search = lines.size() == 1 ? HitSearch::Nearest : HitSearch::FirstListed;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base, slope.x, slope.y, lines, search);
}

std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                  std::optional<BasePoint> base) {
    if (!base) base = FindAxisPoint(profile);
    if (!base) return std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y);
    const c_RuMnPrElement* const ground = FindGround(profile);
    if (!ground || !ground->IsPointOn(place)) return base->OnAnyOfChoice(base->StepTo(place));
    return base->OnAnyOfChoice(StandOn(ground->GetElemTipId(), place, *base));
}

std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOn(const c_RuMnPrProfil& profile,
                                                const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemPoint* const there = profile.FindPoint(point);
    const auto axis = FindAxisPoint(profile);
    if (!axis || !there || !there->IsCalculated() || !IsGround(profile, point.elementType))
        return std::make_unique<c_RuMnPrElemPointVector>(point);
    return StandOn(point.elementType, there->GetPositionRef(), *axis);
}

std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOnLine(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const c_RuMnPrElement* own) {
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElement* const ground = FindGround(profile);
    const c_RuMnPrElement* const itself = own ? profile.FindElement(own->GetElemTipId()) : nullptr;
    c_RuMnPrElement* line = nullptr;
    if (!axis || (ground && ground->IsPointOn(place)) ||
        !profile.FindOtherElementAtPoint(place, itself, line) || IsGround(profile, line->GetElemTipId()))
        return nullptr;
    if (!IsOnTop(*line, place)) return nullptr;
    const c_RuMnPrElemTipIdArray median = FindMedianGround(profile);
    const c_RuMnPrElemTipId type = line->GetElemTipId();
    return StandOnTop(median.Contains(type) ? median : c_RuMnPrElemTipIdArray{type}, place,
                      FindBaseOnLine(profile, *line, place, *axis));
}

void LetFeetStandTogether(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemPointIntersect* const first = AsFoot(element.GetFirstPoint());
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElement* const line = first ? profile.FindElement(first->elementTypes.front()) : nullptr;
    const c_RuMnPrElemPoint* const corner = line ? profile.FindPoint(first->basePoint) : nullptr;
    if (!axis || !corner || !corner->IsCalculated()) return;

    const c_RuMnPrElemTipIdArray lines = first->elementTypes;
    std::vector<BasePoint> feet;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPointIntersect* const foot = AsFoot(element.GetPointAt(i));
        if (!foot || foot->elementTypes != lines) continue;
        const auto placed = foot->Clone();
        if (placed->Calculate(&profile, &element, &profile.GetElements()) != PointStatus::Calculated) return;
        feet.push_back({element.GetPointReferenceAt(i), placed->GetPositionRef()});
    }
    const auto [left, right] =
        std::ranges::minmax(feet, {}, [](const BasePoint& foot) { return foot.position.x; });
    const bool areAstride = left.position.x < axis->position.x && axis->position.x < right.position.x;
    const BasePoint base =
        areAstride && !IsWall(profile, *line) ? *axis : BasePoint{first->basePoint, corner->GetPositionRef()};
    for (const BasePoint& foot : feet)
        if (!element.FindPointById(foot.reference.pointId)->IsBasedOn(base.reference))
            element.ReplacePoint(foot.reference, StandOnTop(lines, foot.position, base));
}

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

void StandInMedian(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    constexpr double Tolerance = 0.0001;
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElemTipIdArray ground = FindMedianGround(profile);
    if (!axis || ground.empty() || ground.Contains(element.GetElemTipId())) return;

    std::vector<BasePoint> feet;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        c_RuMnPrElemPoint& corner = *element.GetPointAt(i);
        if (!corner.IsCalculated()) corner.Calculate(&profile, &element, &profile.GetElements());
        const DirectedPoint* const built = DirectedPoint::Cast(&corner);
        if (!built || !corner.IsCalculated()) return;
        const AcGePoint2d& place = corner.GetPositionRef();
        const bool isInMiddle = std::abs(place.x - axis->position.x) <= Tolerance;
        const bool isFoot = IsPutOn(ground, corner) && std::ranges::any_of(ground, [&](const auto& line) {
                                return IsOnTop(*profile.FindElement(line), place);
                            });
        const bool hangsOnAxis = built->basePoint.elementType == element.GetElemTipId() ||
                                 built->basePoint == axis->reference || (isFoot && isInMiddle);
        if (!hangsOnAxis) return;
        if (isFoot) feet.push_back({element.GetPointReferenceAt(i), place});
    }
    for (const BasePoint& foot : feet) {
        const c_RuMnPrPointReference picked = FindPointBelow(*element.FindPointById(foot.reference.pointId));
        element.ReplacePoint(foot.reference, StandOnTop(ground, foot.position, *axis));
        if (!picked.IsEmpty()) BuildOnCorner(element, picked, foot.reference);
    }
}

bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point) {
    if (point.GetKind() == PointKind::Fixed) return true;
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    if (!step || step->distanceMode != c_RuMnPrElemPointVector::DistanceMode::Length) return false;
    return FindAxisPoint(profile) && IsAxisPoint(profile, step->basePoint);
}

void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    auto base = FindAxisPoint(profile);
    for (int i = 0; base && i < element.GetPointCount(); ++i) {
        const AcGePoint2d place = element.GetPointAt(i)->GetPositionRef();
        auto tied = Tied(profile, *element.GetPointAt(i), *base);
        if (!tied) continue;
        const bool isBegunOnGround = i == 0 && IsOnGround(profile, *tied);
        const c_RuMnPrPointReference corner =
            element.ReplacePoint(element.GetPointReferenceAt(i), std::move(tied));
        if (isBegunOnGround) base = BasePoint{corner, place};
    }
}
