#include "xsection/profile/FreeCorners.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/points/CombinedPoints.h"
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

// That of a berm or a shoulder must be the one that both have.
const c_RuMnPrElemPoint* FindCornerToStandBeside(const c_RuMnPrElement& line, const AcGePoint2d& place,
                                                 const BasePoint& axis) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    const bool hasStandIn = type && std::ranges::any_of(BermsAndShoulders, [&](const auto& names) {
                                return type->name == names.first || type->name == names.second;
                            });
    return line.FindNearestPoint(hasStandIn ? AcGePoint2d(axis.position.x, place.y) : place);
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

std::unique_ptr<c_RuMnPrElemPoint> StandOn(const c_RuMnPrElemTipId& ground, const AcGePoint2d& place,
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
    if (!ground || !ground->IsPointOn(place)) return base->StepTo(place);
    return StandOn(ground->GetElemTipId(), place, *base);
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
    constexpr double Tolerance = 0.0001;
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElement* const ground = FindGround(profile);
    const c_RuMnPrElement* const itself = own ? profile.FindElement(own->GetElemTipId()) : nullptr;
    c_RuMnPrElement* line = nullptr;
    if (!axis || (ground && ground->IsPointOn(place)) ||
        !profile.FindOtherElementAtPoint(place, itself, line) || IsGround(profile, line->GetElemTipId()))
        return nullptr;
    const auto top = TopOfPath(line->GetPath(PathBuffer()), place.x);
    if (!top || std::abs(*top - place.y) > Tolerance) return nullptr;
    const bool hasMovingCorners = IsWall(profile, *line) || IsBorder(profile, *line);
    const c_RuMnPrElemPoint* const corner =
        hasMovingCorners ? FindCornerToStandBeside(*line, place, *axis) : nullptr;
    const BasePoint base =
        corner ? BasePoint{line->GetPointReference(corner->GetId()), corner->GetPositionRef()} : *axis;
    const AcGeVector2d way = place - base.position;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, line->GetElemTipId(),
                                                        HitSearch::FirstListed, HitReach::Top);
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
