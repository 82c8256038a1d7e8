/*
 * Decides on what a new or rewritten corner is built, so that it moves sensibly from section to
 * section. The usual base is the point FindAxisPoint gives. From a base, a corner becomes either a
 * step with direction and length, or, where it lies on the ground, a ray that keeps its offset and
 * meets that line. Other functions read these forms back: they follow chains of steps inside an
 * element to the corner that carries them, and tell a user's slope or typed length from a plain
 * click. TieToGradeLine rewrites a whole element this way and relies on its points having
 * positions already.
 */
#include "xsection/profile/FreeCorners.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandIns.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

// Only a ray can be on the ground, by one of the lines it may meet. A step that merely ends there
// doesn't count.
bool IsOnGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner) {
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return ray && std::ranges::any_of(ray->elementTypes,
                                      [&](const c_RuMnPrElemTipId& type) { return IsGround(profile, type); });
}

// False without a ground, or where its path doesn't reach the place. The tolerance keeps a corner
// that lies on the line from counting as under it.
bool IsUnder(const c_RuMnPrElement* ground, const AcGePoint2d& place) {
    constexpr double Tolerance = 0.0001;
    const auto height = ground ? HeightOverPath(ground->GetPath(PathBuffer()), place) : std::nullopt;
    return height && *height < -Tolerance;
}

// Whether a corner was put on the ground, or is built on one that was. The element's first one decides for
// all.
bool GoesWithGround(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int index) {
    // Goes down from base to base inside the element. Index 0 ends the search with false, so the
    // first corner never counts, even if it is on the ground itself. The limit on steps stops a
    // chain that closes on itself.
    for (int steps = 0; index > 0 && steps < element.GetPointCount(); ++steps) {
        const c_RuMnPrElemPoint& corner = *element.GetPointAt(index);
        // A slope the user asked for ends the search before the ground test, so that what follows
        // is still built on it.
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
    // The ray stores the whole offset, not a unit direction: from a base at (2, 10) to a place at
    // (5, 9) it is (3, -1).
    const AcGeVector2d way = place - base.position;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, ground,
                                                        HitSearch::FirstListed, HitReach::Upright);
}

// None for one that follows something.
std::optional<double> FixedHeightOf(const CoordinateSource& source) {
    // A line or a point that isn't fixed means the height already follows something, so there is
    // nothing to tie. Otherwise the fixed point's height goes before the plain value.
    if (source.line || (source.point && source.point->GetKind() != PointKind::Fixed)) return std::nullopt;
    return source.point ? source.point->GetPositionRef().y : source.value;
}

// What older files hold at a track's axis goes with the track from then on. Null for any other point.
std::unique_ptr<c_RuMnPrElemPoint> TiedToTrack(const c_RuMnPrProfil& profile,
                                               const c_RuMnPrElemPoint& point) {
    const DirectedPoint* const held = DirectedPoint::Cast(&point);
    const auto track = FindAxisPoint(profile);
    // Leaves alone what already hangs on the point that FindAxisPoint gives, and what isn't built
    // on an axis point at all.
    if (!held || !track || held->basePoint == track->reference || !IsAxisPoint(profile, held->basePoint))
        return nullptr;
    // Only sideways: the new base differs from the old one by the track's offset, while the height
    // is taken as the same.
    const AcGeVector2d aside{track->position.x, 0};
    auto tied = point.Clone();
    if (auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(tied.get())) {
        if (!IsFreeCorner(profile, point)) return nullptr;
        // The stored direction needn't be as long as the step, so it is scaled first. With
        // direction (3, 4), length 10 and a track 2 aside, the step (6, 8) becomes (4, 8).
        const AcGeVector2d way = step->direction.vector.normal() * step->value - aside;
        step->SetDirection(way);
        step->SetLength(way.length());
        step->basePoint = track->reference;
    } else {
        // The cast relies on a directed point that is no step being a ray. One that doesn't keep
        // its distance aside stays as it is, as another start would change where it hits.
        auto& ray = static_cast<c_RuMnPrElemPointIntersect&>(*tied);
        if (!ray.KeepsAside()) return nullptr;
        ray.SetDirection(ray.direction.vector - aside);
        ray.basePoint = track->reference;
    }
    return tied;
}

// What is built on a point of the ground, with its height over that. The definition may not know yet where it
// is.
std::unique_ptr<c_RuMnPrElemPoint> TiedToGround(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point,
                                                const BasePoint& base) {
    // Calculated on a copy, so the point in the definition isn't touched. If it can't be placed,
    // or the ground doesn't reach there, null leaves the point as it was.
    const auto placed = point.Clone();
    const c_RuMnPrElement* const ground = FindGround(profile);
    return ground && placed->Calculate(&profile, nullptr, &profile.GetElements()) == PointStatus::Calculated
               ? MakeCornerByGround(*ground, placed->GetPositionRef(), base)
               : nullptr;
}

// Null for a point that needn't be tied.
std::unique_ptr<c_RuMnPrElemPoint> Tied(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point,
                                        const BasePoint& base) {
    // The order of the cases matters: a fixed point has no base to look at, and a point on the
    // axis goes to the track before its hold on the ground is considered.
    if (point.GetKind() == PointKind::Fixed) return MakeFreeCorner(profile, point.GetPositionRef(), base);
    if (auto tied = TiedToTrack(profile, point)) return tied;
    const DirectedPoint* const built = DirectedPoint::Cast(&point);
    if (built && IsGround(profile, built->basePoint.elementType) && IsOnGround(profile, point) &&
        !IsSlopeToLine(point))
        return TiedToGround(profile, point, base);
    if (const auto* const other = dynamic_cast<const c_RuMnPrElemPointVector*>(&point)) {
        if (!IsGround(profile, other->basePoint.elementType)) return nullptr;
        // Without a distance the step is the ground point itself, so only its distance from the
        // axis is kept. With one, it has a place of its own and keeps its height over the ground.
        return other->distanceMode == c_RuMnPrElemPointVector::DistanceMode::None
                   ? MakeCornerOn(profile, other->basePoint)
                   : TiedToGround(profile, *other, base);
    }
    const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    const auto height = separate ? FixedHeightOf(separate->ySource) : std::nullopt;
    if (!height) return nullptr;
    auto tied = std::make_unique<c_RuMnPrElemPointSeparateXY>(*separate);
    // Only the height is tied, and the source of x stays. With the base at (0, 100) and a fixed
    // height of 98.5, y comes from a step of (0, -1.5), and so moves with the base.
    tied->SetYFromPoint(base.StepTo({0, *height}));
    return tied;
}

// From a corner down to that which is no step from another one of the element.
template <typename AsStep>
int FindUnderSteps(const c_RuMnPrElement& element, int index, AsStep asStep) {
    // Returns the index of the corner where the chain stops: no step by the given test, or a step
    // from another element. An empty element passes -1, which comes back unchanged as the loop
    // doesn't run.
    for (int steps = 0; steps < element.GetPointCount(); ++steps) {
        const c_RuMnPrElemPointVector* const step = asStep(element.GetPointAt(index));
        if (!step || step->basePoint.elementType != element.GetElemTipId()) break;
        index = element.FindPointIndex(element.FindPointById(step->basePoint.pointId));
    }
    return index;
}

}  // namespace

std::unique_ptr<c_RuMnPrElemPointVector> BasePoint::StepTo(const AcGePoint2d& place) const {
    auto step = std::make_unique<c_RuMnPrElemPointVector>(reference);
    // The direction keeps its full length, equal to the step's: from (1, 2) to (4, 6) it is (3, 4)
    // with length 5. AsPutFreely recognises a clicked corner by this equality.
    step->SetDirection(place - position);
    step->SetLength(position.distanceTo(place));
    return step;
}

// Every alternative gets the same direction and differs only in its base, in the order of the
// choice. The point passed in serves as a pattern, and its own base is overwritten.
// FindChoiceOfBases reads this form back.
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
        // Puts this alternative's base into a copy of the first one, so that any other difference
        // shows. Steps of (3, 4) from A and from B give {A, B}, but (3, 4) and (3, 5) give
        // nothing. The cast holds, as the first round has checked the first alternative.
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
    // Copying the ray keeps the lines it may meet and how it searches them; only base and
    // direction change. A null point falls through to a step.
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
    // Without a height of the grade line at this station there is no base, and callers fall back
    // to fixed points or leave the element alone.
    if (!type || !section || !section->GetNiveletaHeight(height)) return std::nullopt;
    return BasePoint{{type->id, 1}, {track ? track->GetOffsetFromAxis() : 0, height}};
}

int FindBaseCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int last,
                   const AcGePoint2d& place) {
    const bool hasFirst = element.GetPointCount() > 0;
    const c_RuMnPrElement* const ground = FindGroundOf(element, profile);
    const bool isBegunUnderGround = hasFirst && IsUnder(ground, element.GetFirstPoint()->GetPositionRef());
    // A place under the ground is built on the last corner, so a footing goes with the ground.
    // Otherwise corners that go with the ground are passed over: with 0 and 1 free and 2 on the
    // ground, a place above it is built on 1. An element begun under the ground always takes this
    // second way. The walk stops at 0 at the latest.
    if (IsUnder(ground, place) && !isBegunUnderGround) return last;
    while (GoesWithGround(profile, element, last)) --last;
    return last;
}

std::unique_ptr<c_RuMnPrElemPoint> MakeSlopeToLine(const c_RuMnPrPointReference& base,
                                                   const AcGeVector2d& slope,
                                                   const c_RuMnPrElemTipIdArray& lines) {
    // IsSlopeToLine knows such a slope by its search for the nearest, so one with several lines
    // isn't recognised as that.
    const HitSearch search = lines.size() == 1 ? HitSearch::Nearest : HitSearch::FirstListed;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base, slope.x, slope.y, lines, search);
}

std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                  std::optional<BasePoint> base) {
    if (!base) base = FindAxisPoint(profile);
    if (!base) return std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y);
    const c_RuMnPrElement* const ground = FindGround(profile);
    // Off the ground, or without one, it becomes a step. On it, a ray keeps the corner on the line
    // when the ground has another height.
    if (!ground || !ground->IsPointOn(place)) return base->OnAnyOfChoice(base->StepTo(place));
    return base->OnAnyOfChoice(StandOn(ground->GetElemTipId(), place, *base));
}

bool GoesWithLine(const c_RuMnPrElemPoint& corner, const c_RuMnPrElement& line) {
    // Each alternative must go with the line, whatever its conditions. The test for none is needed
    // because all_of is true for an empty list.
    if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&corner))
        return !conditional->GetAlternatives().empty() &&
               std::ranges::all_of(conditional->GetAlternatives(),
                                   [&](const auto& place) { return GoesWithLine(*place.point, line); });
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->elementTypes.Contains(line.GetElemTipId());
}

const c_RuMnPrElement* FindGroundOf(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElement* const stripped = FindStrippedGround(profile);
    const auto isOnStripped = [&](const auto& corner) { return GoesWithLine(*corner, *stripped); };
    // One active corner on the stripped ground is enough for the whole element. The null test must
    // come first, as the lambda dereferences that line.
    return stripped && std::ranges::any_of(element.GetActivePointArray(), isOnStripped) ? stripped
                                                                                        : FindGround(profile);
}

std::unique_ptr<c_RuMnPrElemPointIntersect> MakeCornerByGround(const c_RuMnPrElement& ground,
                                                               const AcGePoint2d& place,
                                                               const BasePoint& base) {
    const auto height = HeightOverPath(ground.GetPath(PathBuffer()), place);
    if (!height) return nullptr;
    auto corner = StandOn(ground.GetElemTipId(), place, base);
    // Set only off the line, so that a corner on it isn't given a tiny height from rounding. With
    // the ground at 99, a place at 101 gets 2 and one at 98 gets -1.
    if (!ground.IsPointOn(place)) corner->over = *height;
    return corner;
}

std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOn(const c_RuMnPrProfil& profile,
                                                const c_RuMnPrPointReference& point) {
    const c_RuMnPrElemPoint* const there = profile.FindPoint(point);
    const auto axis = FindAxisPoint(profile);
    // Points of lines other than the ground can be named directly. The ground's own point is
    // needed only for its present position, so without that or an axis point the plain reference
    // is used too.
    if (!axis || !there || !there->IsCalculated() || !IsGround(profile, point.elementType))
        return std::make_unique<c_RuMnPrElemPointVector>(point);
    return StandOn(point.elementType, there->GetPositionRef(), *axis);
}

bool IsSlopeToLine(const c_RuMnPrElemPoint& corner) {
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return ray && ray->reach == HitReach::Ray && ray->search == HitSearch::Nearest;
}

bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point) {
    if (point.GetKind() == PointKind::Fixed) return true;
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    // Wider than AsPutFreely in that a typed length counts too, but narrower in that the step must
    // start at the axis. Steps from the element's other corners are not free in this sense.
    if (!step || step->distanceMode != c_RuMnPrElemPointVector::DistanceMode::Length) return false;
    return FindAxisPoint(profile) && IsAxisPoint(profile, step->basePoint);
}

const c_RuMnPrElemPointVector* AsPutFreely(const c_RuMnPrElemPoint* corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(corner);
    return step && step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::Length &&
                   std::abs(step->direction.vector.length() - step->value) < PointTolerance
               ? step
               : nullptr;
}

int FindCarrier(const c_RuMnPrElement& element, int index) {
    return FindUnderSteps(element, index, AsPutFreely);
}

bool GoesWithGradeLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, int index) {
    // The carrier must itself be a free step from the axis. A ray from there to the ground also
    // ends the chain, but its height comes from the ground.
    const auto* const step = AsPutFreely(element.GetPointAt(FindCarrier(element, index)));
    return step && IsAxisPoint(profile, step->basePoint);
}

int FindHeldCorner(const c_RuMnPrElement& element) {
    // Takes any step, whatever its length, where FindCarrier stops at a typed one.
    return FindUnderSteps(element, element.GetPointCount() > 0 ? 0 : -1, [](const c_RuMnPrElemPoint* corner) {
        return dynamic_cast<const c_RuMnPrElemPointVector*>(corner);
    });
}

std::unique_ptr<c_RuMnPrElement> PlacedCopy(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    auto placed = c_RuMnPrElement::CreateCopy(element, &profile);
    // Repeated because a corner built on a later one can't be placed until that one is. A pass
    // that changes nothing ends it, so the copy may come back not fully calculated.
    int changed = placed->Calculate(&profile.GetElements(), true);
    while (changed > 0 && !placed->IsCalculated()) changed = placed->Calculate(&profile.GetElements(), false);
    return placed;
}

void BuildOnCorner(c_RuMnPrElement& element, const c_RuMnPrPointReference& picked,
                   const c_RuMnPrPointReference& corner) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        if (auto* const other = dynamic_cast<DirectedPoint*>(element.GetPointAt(i));
            other && other->basePoint == picked && element.GetPointReferenceAt(i) != corner)
            other->basePoint = corner;
}

void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    auto base = FindAxisPoint(profile);
    for (int i = 0; base && i < element.GetPointCount(); ++i) {
        // Read before the point is replaced, because it may become the base's position below.
        const AcGePoint2d place = element.GetPointAt(i)->GetPositionRef();
        auto tied = Tied(profile, *element.GetPointAt(i), *base);
        if (!tied) continue;
        // Has to be asked before the new point is moved into the element.
        const bool isBegunOnGround = i == 0 && IsOnGround(profile, *tied);
        const c_RuMnPrPointReference corner =
            element.ReplacePoint(element.GetPointReferenceAt(i), std::move(tied));
        // Later corners then hang on the first one instead of the axis: with that at (4, 99), a
        // fixed point at (4, 101) off the ground becomes a step of (0, 2) from it, and the wall
        // keeps its height over the ground.
        if (isBegunOnGround) base = BasePoint{corner, place};
    }
}
