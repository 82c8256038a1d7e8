#include "xsection/points/DirectedPoints.h"

#include "xsection/elements/LineElements.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/RoadLines.h"

namespace {

enum class VectorVersion : std::int32_t { WithDirectionMode = 3 };

enum class IntersectionVersion : std::int32_t {
    WithSearch = 2,
    WithSearchLimit = 3,
    WithDirectionMode = 4,
    WithReach = 5,
    WithGoal = 6,
    WithHeightOver = 7,
    WithLayer = 8,
};

// How far one coordinate moves along a direction while the other moves by `step`.
double Accompanying(double step, double stepPart, double ownPart) {
    return stepPart == 0 ? 0 : std::abs(step / stepPart) * ownPart;
}

AcGePoint2d AtX(const AcGePoint2d& base, const AcGeVector2d& way, double x) {
    return {x, base.y + Accompanying(x - base.x, way.x, way.y)};
}

AcGePoint2d AtY(const AcGePoint2d& base, const AcGeVector2d& way, double y) {
    return {base.x + Accompanying(y - base.y, way.y, way.x), y};
}

// A slope that begins on the ground, within a millimetre, hasn't ended there if it runs on in the earth, or
// over it in a fill: a steeper bank may rise or fall from there. Gives the next place where it meets the
// ground, and else its start.
AcGePoint2d EndOfSlopeFrom(const AcGePoint2d& start, const AcGeVector2d& way, SectionPath ground) {
    constexpr double Ahead = 0.01, Clearly = 0.0001;
    const AcGePoint2d ahead = start + way.normal() * Ahead;
    const double height = HeightOverPath(ground, ahead).value_or(0);
    const bool goesOn = std::abs(height) > Clearly && height * way.y < 0;
    return goesOn ? NearestCrossing(ground, {ahead, ahead + way, c_Line2d::Ray}).value_or(start) : start;
}

// Whether what rises from the height `foot` to `top` is a dyke, a flood wall or an embankment, and no bank:
// behind it the ground falls back steeply by half of that, and doesn't rise so again within a ditch's width.
// Only what is steep over a whole metre counts, so that neither the land's own fall matters nor how uneven it
// is. `outwards` is 1 to the right and -1 to the left.
bool FallsBackBehind(double foot, const AcGePoint2d& top, double outwards, SectionPath ground) {
    constexpr int Widest = 20, DitchWidth = 10;  // metres
    constexpr double Steep = 0.2;
    double height = top.y, risen = top.y - foot;
    int lowFor = 0;
    for (int away = 1; away <= Widest + DitchWidth && lowFor < DitchWidth; ++away) {
        const double next = TopOfPath(ground, top.x + away * outwards).value_or(height);
        if (std::abs(next - height) > Steep) risen += next - height;
        height = next;
        lowFor = risen <= (top.y - foot) / 2 ? lowFor + 1 : 0;
    }
    return lowFor >= DitchWidth;
}

// The ground's lowest height over the new bed, from its edge to the axis, or the new bed itself if that lies
// higher.
double HeightOfOldBed(const AcGePoint2d& edge, SectionPath ground) {
    double lowest = TopOfPath(ground, edge.x).value_or(edge.y);
    for (const AcGePoint2d& corner : ground)
        if (corner.x * edge.x >= 0 && std::abs(corner.x) < std::abs(edge.x))
            lowest = std::min(lowest, corner.y);
    return std::max(lowest, edge.y);
}

// A river's slope that comes out of the ground at `end` goes on where an old bank rises over its line right
// behind that, for the bank would stand in the river. It has ended where the ground falls away from the line
// first: by more than it does before a steeper bank's foot where the slope has come out in the old bed, and
// hardly at all on the meadow. The bank must rise farther over the line than the ground lay beneath it, and
// clearly: a slope doesn't skim a valley's side that is as steep. From a start over the ground, where a flood
// has scoured the bed, the slope goes on to the bank in the same way as from a start on the ground. None
// where it enters that bank and the ground ends before it comes out again. `edge` is that of the new bed,
// from which the slope may have come up over a berm: one from there to the meadow has left the old bed below.
std::optional<AcGePoint2d> EndOfBankSlope(const AcGePoint2d& edge, const AcGePoint2d& start, AcGePoint2d end,
                                          const AcGeVector2d& way, SectionPath ground) {
    constexpr double Clearly = 0.1, InOldBed = 0.5, AwayInOldBed = 0.5, Away = 0.15;  // metres
    if (way.x == 0 || way.y <= 0) return end;
    const c_Line2d slope{start, start + way, c_Line2d::Ray};
    const double oldBed = std::min(start.y, HeightOfOldBed(edge, ground));
    double inAir = std::max(HeightOverPath(ground, start).value_or(0), 0.0), beneath = 0;
    AcGePoint2d last = inAir > 0 ? start : end;
    AcGePoint2dArray corners(ground.begin(), ground.end());
    if (way.x < 0) std::ranges::reverse(corners);
    std::erase_if(corners, [&](const AcGePoint2d& corner) { return (corner.x - last.x) * way.x <= 0; });

    bool cutsBank = false;
    AcGePoint2d top = end;
    for (auto corner = corners.begin(); corner != corners.end(); last = *corner++) {
        const double over = corner->y - AtX(start, way, corner->x).y;
        if (cutsBank && over <= 0) {
            if (FallsBackBehind(end.y, top, std::copysign(1, way.x), ground)) return end;
            end = NearestCrossing(std::array{last, *corner}, slope).value_or(end);
            cutsBank = false;
            inAir = beneath = 0;
            top = end;
        }
        if (corner->y >= top.y) top = *corner;
        beneath = std::max(beneath, -over - inAir);
        if (beneath > (end.y - oldBed <= InOldBed ? AwayInOldBed : Away)) return end;
        cutsBank = cutsBank || over > std::max(Clearly, beneath);
    }
    if (cutsBank && inAir > 0) return std::nullopt;
    return end;
}

// Zero for a path that reaches that far.
double DistanceAside(SectionPath path, double x) {
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    return std::max({left.x - x, x - right.x, 0.0});
}

// As HeightOverPath, also for the slopes on the left, which run from right to left.
std::optional<double> HeightOverLine(SectionPath path, const AcGePoint2d& point) {
    if (path.empty() || path.front().x <= path.back().x) return HeightOverPath(path, point);
    const AcGePoint2dArray turned(path.rbegin(), path.rend());
    return HeightOverPath(turned, point);
}

// What stands on a wall, some way from one of its corners, does so too where that was drawn from its other
// side.
AcGePoint2d PlaceOnWall(const c_RuMnPrElement& wall, const AcGePoint2d& corner, const AcGeVector2d& way) {
    const SectionPath path = wall.GetPath(PathBuffer());
    const auto isWithin = [&](double x) {
        constexpr double Tolerance = 0.0001;
        const auto [left, right] = std::ranges::minmax_element(path, {}, &AcGePoint2d::x);
        return left != path.end() && left->x - Tolerance <= x && x <= right->x + Tolerance;
    };
    const bool isTurned = !isWithin(corner.x + way.x) && isWithin(corner.x - way.x);
    return corner + AcGeVector2d(isTurned ? -way.x : way.x, way.y);
}

// A point that follows an additional axis or grade line lies in another direction than it was defined in.
std::optional<AcGeVector2d> WayToMovedPoint(const c_RuMnPrElemPoint& point, const PointContext& context) {
    const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    if (!moved || !moved->IsCalculated()) return std::nullopt;
    const CoordinateSource& source = moved->xSource.point ? moved->xSource : moved->ySource;
    const DirectedPoint* const definition = DirectedPoint::Cast(source.point.get());
    const c_RuMnPrElemPoint* const base =
        definition ? context.FindPointOrOwn(definition->basePoint) : nullptr;
    if (!base || !base->IsCalculated()) return std::nullopt;
    return moved->GetPositionRef() - base->GetPositionRef();
}

// A slope's end has one of several definitions.
std::optional<AcGeVector2d> WayTo(const c_RuMnPrElemPoint& point, const PointContext& context) {
    if (const DirectedPoint* const directed = DirectedPoint::Cast(&point)) return directed->direction.vector;
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&point);
    if (!conditional) return WayToMovedPoint(point, context);
    const int valid = conditional->FindValidAlternative();
    return valid < 0 ? std::nullopt : WayTo(*conditional->CopyAlternativePoint(valid), context);
}

}  // namespace

// --- Direction

void c_RuMnPrPointDirection::SetVector(double dx, double dy) {
    mode = Mode::Vector;
    vector = {dx, dy};
}

void c_RuMnPrPointDirection::SetFromPoint(const c_RuMnPrPointReference& point) {
    mode = Mode::OfPoint;
    first = point;
}

void c_RuMnPrPointDirection::SetFromTwoPoints(const c_RuMnPrPointReference& from,
                                              const c_RuMnPrPointReference& to) {
    mode = Mode::BetweenPoints;
    first = from;
    second = to;
}

bool c_RuMnPrPointDirection::Resolve(const PointContext& context) {
    if (mode == Mode::Vector) return true;
    const c_RuMnPrElemPoint* from = context.FindPointOrOwn(first);
    if (!from) return false;
    if (mode == Mode::OfPoint) {
        const auto way = WayTo(*from, context);
        if (!way) return false;
        vector = *way;
    } else if (mode == Mode::BetweenPoints) {
        const c_RuMnPrElemPoint* to = context.FindPointOrOwn(second);
        if (!to || !from->IsCalculated() || !to->IsCalculated()) return false;
        vector = to->GetPositionRef() - from->GetPositionRef();
    }
    return true;
}

bool c_RuMnPrPointDirection::Save(RecordWriter& out) const {
    out.Int32(static_cast<std::int32_t>(mode));
    if (mode == Mode::Vector) WriteVector(out, vector);
    if (mode == Mode::OfPoint || mode == Mode::BetweenPoints) first.Save(out);
    if (mode == Mode::BetweenPoints) second.Save(out);
    return true;
}

bool c_RuMnPrPointDirection::Load(RecordReader& in) {
    mode = Mode(in.Int32());
    vector = mode == Mode::Vector ? ReadVector(in) : AcGeVector2d();
    if (mode == Mode::OfPoint || mode == Mode::BetweenPoints) first.Load(in);
    if (mode == Mode::BetweenPoints) second.Load(in);
    return in.Ok();
}

// --- What both kinds share

PointStatus DirectedPoint::Locate(const PointContext& context) {
    const c_RuMnPrElemPoint* base = context.FindPointOrOwn(basePoint);
    if (!base || !direction.Resolve(context)) return PointStatus::Failed;
    return base->IsCalculated() ? LocateFrom(base->GetPositionRef(), context) : StatusOfInput(base);
}

void DirectedPoint::SaveStart(RecordWriter& out) const {
    basePoint.Save(out);
    direction.Save(out);
}

void DirectedPoint::LoadStart(RecordReader& in, bool directionHasMode) {
    basePoint.Load(in);
    if (directionHasMode)
        direction.Load(in);
    else
        SetDirection(ReadVector(in));
}

// --- Vector point

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointVector::Clone() const {
    return std::make_unique<c_RuMnPrElemPointVector>(*this);
}

void c_RuMnPrElemPointVector::SetValue(double newValue) {
    if (!HasTarget()) value = newValue;
}

bool c_RuMnPrElemPointVector::HasTarget() const {
    return distanceMode == DistanceMode::TargetX || distanceMode == DistanceMode::TargetY;
}

void c_RuMnPrElemPointVector::SetDistance(DistanceMode mode, double newValue) {
    distanceMode = mode;
    value = newValue;
}

void c_RuMnPrElemPointVector::SetTarget(DistanceMode mode, const c_RuMnPrPointReference& point) {
    distanceMode = mode;
    target = point;
}

PointStatus c_RuMnPrElemPointVector::LocateFrom(AcGePoint2d base, const PointContext& context) {
    const AcGeVector2d& way = direction.vector;
    switch (distanceMode) {
        case DistanceMode::Length:
            return PlaceAt(base + way.normal() * value);
        case DistanceMode::DeltaX:
            return PlaceAt(base +
                           AcGeVector2d{way.x >= 0 ? value : -value, Accompanying(value, way.x, way.y)});
        case DistanceMode::DeltaY:
            return PlaceAt(base +
                           AcGeVector2d{Accompanying(value, way.y, way.x), way.y >= 0 ? value : -value});
        case DistanceMode::AbsoluteX:
            return PlaceAt(mayTurnBack || (value - base.x) * way.x > 0 ? AtX(base, way, value) : base);
        case DistanceMode::AbsoluteY:
            return PlaceAt(AtY(base, way, value));
        case DistanceMode::TargetX:
        case DistanceMode::TargetY:
            return LocateAtTarget(base, context);
        default:
            return PlaceAt(base);
    }
}

PointStatus c_RuMnPrElemPointVector::LocateAtTarget(const AcGePoint2d& base, const PointContext& context) {
    SetPosition(base);
    const c_RuMnPrElemPoint* goal = context.FindPointOrOwn(target);
    if (!goal || !goal->IsCalculated()) return StatusOfInput(goal);

    const AcGeVector2d& way = direction.vector;
    if (distanceMode == DistanceMode::TargetX) return PlaceAt(AtX(base, way, goal->GetPositionRef().x));
    const AcGePoint2d reached = AtY(base, way, goal->GetPositionRef().y);
    if (way.y * (reached.y - base.y) > 0) return PlaceAt(reached);
    SetPosition(reached.x, base.y);
    return PointStatus::Failed;
}

std::int32_t c_RuMnPrElemPointVector::GetClassVersion() const {
    return static_cast<std::int32_t>(VectorVersion::WithDirectionMode);
}

void c_RuMnPrElemPointVector::SaveDefinition(RecordWriter& out) const {
    SaveStart(out);
    out.Int32(static_cast<std::int32_t>(distanceMode));
    if (HasTarget())
        target.Save(out);
    else
        out.Real(value);
}

void c_RuMnPrElemPointVector::LoadDefinition(RecordReader& in, std::int32_t version) {
    LoadStart(in, VectorVersion(version) >= VectorVersion::WithDirectionMode);
    distanceMode = DistanceMode(in.Int32());
    if (HasTarget())
        target.Load(in);
    else
        value = in.Real();
}

// --- Intersection point

c_RuMnPrElemPointIntersect::c_RuMnPrElemPointIntersect(const c_RuMnPrPointReference& base, double dx,
                                                       double dy, c_RuMnPrElemTipIdArray types,
                                                       HitSearch search, HitReach reach)
    : DirectedPoint(PointKind::Intersection, base),
      elementTypes(std::move(types)),
      search(search),
      reach(reach) {
    SetDirectionXY(dx, dy);
}

std::unique_ptr<c_RuMnPrElemPoint> c_RuMnPrElemPointIntersect::Clone() const {
    return std::make_unique<c_RuMnPrElemPointIntersect>(*this);
}

// What covers a slope from its end isn't there where that has a berm on the way.
PointStatus c_RuMnPrElemPointIntersect::LocateUpright(const AcGePoint2d& end, const PointContext& context) {
    for (const c_RuMnPrElemTipId& type : elementTypes) {
        const c_RuMnPrElement* const element = context.FindElement(type);
        if (!element) continue;
        const SectionPath path = element->GetPath(PathBuffer());
        const auto height = HeightOverLine(path, end);
        if (!height) continue;
        const AcGeVector2d way = direction.vector - AcGeVector2d(0, *height);
        const bool isBehindBerm = (IsSlope(*element) || IsBankSlope(*element)) &&
                                  !IsOnPath(path, end - direction.vector + way * 0.5);
        return isBehindBerm ? PointStatus::Failed : PlaceAt({end.x, end.y - *height + over});
    }
    return PointStatus::Failed;
}

// Of several lines on the nearest. In a section that has none of them it lies at the end itself.
PointStatus c_RuMnPrElemPointIntersect::LocateOnTop(const AcGePoint2d& end, const PointContext& context) {
    bool isThere = false;
    std::optional<double> height;
    double nearest = std::numeric_limits<double>::infinity();
    for (const c_RuMnPrElemTipId& type : elementTypes) {
        const c_RuMnPrElement* const element = context.FindElement(type);
        if (!element) continue;
        isThere = true;
        const SectionPath path = element->GetPath(PathBuffer());
        const auto top = TopOfPath(path, end.x);
        const double distance = top ? DistanceAside(path, end.x) : nearest;
        if (distance >= nearest) continue;
        nearest = distance;
        height = top;
    }
    if (height) return PlaceAt({end.x, *height});
    return isThere ? PointStatus::Failed : PlaceAt(end);
}

// In a section that has none of them it lies at the end itself.
PointStatus c_RuMnPrElemPointIntersect::LocateByLayer(const AcGePoint2d& end, const PointContext& context) {
    bool isThere = false;
    for (const c_RuMnPrElemTipId& type : elementTypes) {
        const c_RuMnPrElement* const element = context.FindElement(type);
        if (!element) continue;
        isThere = true;
        if (const auto height = HeightOfLayer(element->GetPath(PathBuffer()), end.x))
            return PlaceAt({end.x, *height + over});
    }
    return isThere ? PointStatus::Failed : PlaceAt(end);
}

PointStatus c_RuMnPrElemPointIntersect::LocateFrom(AcGePoint2d base, const PointContext& context) {
    if (reach == HitReach::Upright) return LocateUpright(base + direction.vector, context);
    if (reach == HitReach::Layer) return LocateByLayer(base + direction.vector, context);
    if (reach == HitReach::Top) {
        const c_RuMnPrElement* const wall = elementTypes.Contains(basePoint.elementType)
                                                ? context.FindElement(basePoint.elementType)
                                                : nullptr;
        return LocateOnTop(wall ? PlaceOnWall(*wall, base, direction.vector) : base + direction.vector,
                           context);
    }
    const c_RuMnPrElemPoint* const goalPoint = goal.IsEmpty() ? nullptr : context.FindPointOrOwn(goal);
    if (!goal.IsEmpty() && (!goalPoint || !goalPoint->IsCalculated())) return StatusOfInput(goalPoint);
    const c_Point2d sought = goalPoint ? goalPoint->GetPositionRef() : base;
    const bool looksAhead = reach == HitReach::Segment || reach == HitReach::Ray;
    const c_Line2d line{base, base + direction.vector,
                        reach == HitReach::Ray ? c_Line2d::Ray : c_Line2d::Segment};
    PointStatus status = PointStatus::Failed;
    double nearest = searchLimit;
    for (const c_RuMnPrElemTipId& type : elementTypes) {
        const c_RuMnPrElement* element = context.FindElement(type);
        if (!element) continue;
        const SectionPath path = element->GetPath(PathBuffer());
        const auto isSlopeToGround = [&] {
            return !goalPoint && reach == HitReach::Ray &&
                   dynamic_cast<const c_RuMnPrElementFixPoly*>(element);
        };
        const bool isOnPath = !goalPoint && IsOnPath(path, base);
        if (isOnPath && !isSlopeToGround()) return PlaceAt(base);

        auto crossing = isOnPath     ? EndOfSlopeFrom(base, direction.vector, path)
                        : looksAhead ? NearestCrossing(path, line, sought)
                                     : std::nullopt;
        if (crossing && isSlopeToGround() && context.element && IsBankSlope(*context.element)) {
            const c_RuMnPrElemPoint* const foot = context.element->GetFirstPoint();
            crossing = EndOfBankSlope(foot == this ? base : foot->GetPositionRef(), base, *crossing,
                                      direction.vector, path);
            if (!crossing) return PointStatus::Failed;
        }
        if (isOnPath) return PlaceAt(*crossing);
        if (!crossing || !(sought.GetDistanceTo(*crossing) < nearest)) continue;
        nearest = sought.GetDistanceTo(*crossing);
        status = PlaceAt(*crossing);
        if (search != HitSearch::Nearest) break;
    }
    return status == PointStatus::Failed && IsJustPast(base, context) ? PlaceAt(base) : status;
}

bool c_RuMnPrElemPointIntersect::IsJustPast(const AcGePoint2d& base, const PointContext& context) const {
    const c_Line2d back{base, base - direction.vector, c_Line2d::Ray};
    return leeway > 0 && std::ranges::any_of(elementTypes, [&](const c_RuMnPrElemTipId& type) {
               const c_RuMnPrElement* const element = context.FindElement(type);
               const auto crossing =
                   element ? NearestCrossing(element->GetPath(PathBuffer()), back) : std::nullopt;
               return crossing && crossing->distanceTo(base) < leeway;
           });
}

std::int32_t c_RuMnPrElemPointIntersect::GetClassVersion() const {
    using enum IntersectionVersion;
    return static_cast<std::int32_t>(reach == HitReach::Layer ? WithLayer
                                     : over != 0              ? WithHeightOver
                                     : goal.IsEmpty()         ? WithReach
                                                              : WithGoal);
}

void c_RuMnPrElemPointIntersect::SaveDefinition(RecordWriter& out) const {
    SaveStart(out);
    elementTypes.Save(out);
    out.Int32(static_cast<std::int32_t>(search));
    out.Int32(static_cast<std::int32_t>(reach));
    out.Real(searchLimit);
    const bool hasHeight = over != 0 || reach == HitReach::Layer;
    if (!goal.IsEmpty() || hasHeight) goal.Save(out);
    if (hasHeight) out.Real(over);
}

void c_RuMnPrElemPointIntersect::LoadDefinition(RecordReader& in, std::int32_t version) {
    const auto has = [&](IntersectionVersion needed) { return IntersectionVersion(version) >= needed; };
    LoadStart(in, has(IntersectionVersion::WithDirectionMode));
    elementTypes.Load(in);
    if (has(IntersectionVersion::WithSearch)) search = HitSearch(in.Int32());
    if (has(IntersectionVersion::WithReach)) reach = HitReach(in.Int32());
    if (has(IntersectionVersion::WithSearchLimit)) searchLimit = in.Real();
    if (has(IntersectionVersion::WithGoal)) goal.Load(in);
    if (has(IntersectionVersion::WithHeightOver)) over = in.Real();
}
