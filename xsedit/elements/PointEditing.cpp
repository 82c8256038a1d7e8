#include "xsedit/elements/PointEditing.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/sides/SlopeBreaks.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/profile/LaneTilt.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/points/BoxCorners.h"
#include "xsedit/points/DepthUnderPoints.h"
#include "xsedit/points/PointInput.h"
#include "xsedit/points/RoadLayers.h"
#include "xsedit/points/SidesIntoSlopes.h"
#include "xsedit/points/SlopeCovers.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementDialogs.h"

namespace {

using DistanceMode = c_RuMnPrElemPointVector::DistanceMode;

std::optional<c_Point2d> AskNewPlace(const c_RuMnPrElemPoint& point, const c_Transform2d& view) {
    c_Point2d shown = point.GetPositionRef();
    view.ApplyToPoint(shown);
    const auto place = AskPoint({PointEditText::NewPlace, "", 0}, shown);
    if (!place) return std::nullopt;
    return PlaceInSection(view, place.value);
}

bool MoveFreeCorner(const c_RuMnPrProfil& profile, c_RuMnPrElemPoint& point, const c_Transform2d& view) {
    const auto place = AskNewPlace(point, view);
    if (!place) return false;
    if (auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(&point)) {
        const auto moved = FindAxisPoint(profile)->StepTo(*place);
        step->basePoint = moved->basePoint;
        step->direction = moved->direction;
        step->value = moved->value;
    } else {
        point.SetPosition(*place);
    }
    return true;
}

// For an alternative, as the end of a slope on an additional axis has.
bool MoveSeparate(const c_RuMnPrProfil& profile, c_RuMnPrElemPointSeparateXY& point,
                  const c_Transform2d& view) {
    const auto place = AskNewPlace(point, view);
    if (!place) return false;
    point.SetX(place->x);
    point.SetYFromPoint(MakeFreeCorner(profile, *place));
    return true;
}

// The step as it leads to that place. It's still asked for as it was typed.
std::unique_ptr<c_RuMnPrElemPointVector> StepTo(const AcGePoint2d& place, const BasePoint& base,
                                                const c_RuMnPrElemPointVector& former) {
    auto step = base.StepTo(place);
    const AcGeVector2d way = place - base.position;
    if (former.distanceMode == DistanceMode::DeltaX && way.x != 0) step->SetDeltaX(std::abs(way.x));
    if (former.distanceMode == DistanceMode::DeltaY && way.y != 0) step->SetDeltaY(std::abs(way.y));
    return step;
}

// The same as it leads to that offset, for a point whose height is given otherwise. One with a given width
// keeps its fall.
std::unique_ptr<c_RuMnPrElemPoint> StepAside(double offset, const BasePoint& base,
                                             const c_RuMnPrElemPointVector& former) {
    if (former.distanceMode != DistanceMode::DeltaX)
        return StepTo({offset, former.GetPositionRef().y}, base, former);
    auto step = std::make_unique<c_RuMnPrElemPointVector>(former);
    step->SetValue((offset - base.position.x) * (step->direction.vector.x < 0 ? -1 : 1));
    return step;
}

// Whether the height of the point is that of a grade line, or lies on a lane that is tilted by one.
bool HasHeightOfGradeLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                          const c_RuMnPrElemPointSeparateXY& point) {
    return point.GetYConstructionLine() ||
           (IsTilted(point) &&
            std::ranges::any_of(profile.GetDodatnaOsRedefinicije(), [&](const auto& redefinition) {
                return !redefinition.horizontal && redefinition.point.elementType == element.GetElemTipId();
            }));
}

// Whether the user gave another slope; none for Esc.
std::optional<bool> EditSlope(DirectedPoint& point, const c_Transform2d& view) {
    AcGeVector2d way = point.direction.vector;
    bool typed = false;
    if (!AskSlope(way, view, &typed)) return std::nullopt;
    if (typed) point.SetDirection(way);
    return typed;
}

Wording LabelOf(DistanceMode mode) {
    switch (mode) {
        case DistanceMode::None:
        case DistanceMode::Length:
            return PickText::Length;
        case DistanceMode::DeltaX:
            return PickText::OffsetX;
        case DistanceMode::DeltaY:
            return PickText::OffsetY;
        case DistanceMode::AbsoluteX:
            return PointEditText::X;
        case DistanceMode::AbsoluteY:
            return PointEditText::Y;
        default:
            return "";
    }
}

auto AskValue(DistanceMode mode, double present) {
    const std::string prompt = FormatText("\n%s <%.3lf>:", LabelOf(mode).c_str(), present);
    const bool isLength = mode == DistanceMode::None || mode == DistanceMode::Length;
    return AskNumber({prompt.c_str(), "", isLength ? InitGetNoNegative : 0});
}

bool EditStep(c_RuMnPrElemPointVector& step, const c_Transform2d& view) {
    const auto value = AskValue(step.distanceMode, step.value);
    if (value.IsCancelled()) return false;
    if (value && step.distanceMode == DistanceMode::None)
        step.SetLength(value.value);
    else if (value)
        step.SetValue(value.value);
    const auto hasNewSlope = EditSlope(step, view);
    if (value) DropSecondMinus(step, view);
    return hasNewSlope && (value || *hasNewSlope);
}

// The step that the user has typed from another corner of the element, for a point that keeps its own place
// beside what the element is built on. Null for any other.
std::unique_ptr<c_RuMnPrElemPointVector> TypedStep(const c_RuMnPrElement& element,
                                                   const c_RuMnPrElemPointSeparateXY& point) {
    const auto* const aside = dynamic_cast<const c_RuMnPrElemPointVector*>(point.xSource.point.get());
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(point.ySource.point.get());
    const auto base = step ? BaseOf(*step, element) : std::nullopt;
    const c_RuMnPrElemTipId& own = element.GetElemTipId();
    if (!aside || !base || step->basePoint.elementType != own || aside->basePoint.elementType == own)
        return nullptr;
    // That corner may have moved aside since.
    const AcGePoint2d& place = point.GetPositionRef();
    return AreWithin(step->GetPositionRef(), place, PointTolerance)
               ? std::make_unique<c_RuMnPrElemPointVector>(*step)
               : StepTo(place, *base, *step);
}

bool EditMeeting(const c_RuMnPrProfil& profile, c_RuMnPrElemPointIntersectElements& point) {
    c_RuMnPrElemTipId a, b;
    if (!PickMeetingElements(profile, a, b)) return false;
    point.SetElementA(a);
    point.SetElementB(b);
    return true;
}

// Of a conditional point the valid alternative; null when it has none.
std::unique_ptr<c_RuMnPrElemPoint> AsChosen(const c_RuMnPrElemPoint& point) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&point);
    if (!conditional) return point.Clone();
    const int valid = conditional->FindValidAlternative();
    return valid < 0 ? nullptr : conditional->CopyAlternativePoint(valid);
}

bool EditAlternative(const c_RuMnPrProfil& profile, c_RuMnPrElemPointIf& point, int index,
                     const c_Transform2d& view) {
    auto edited = point.CopyAlternativePoint(index);
    const auto before = edited->Clone();
    if (!EditPointDefinition(profile, *edited, view)) return false;
    // It may have the same place on another condition too.
    for (int i = 0; i < std::ssize(point.GetAlternatives()); ++i)
        if (i != index && HaveSameDefinition(*before, *point.GetAlternatives()[i].point)) {
            auto same = edited->Clone();
            same->SetState(point.CopyAlternativePoint(i)->GetState());
            point.ReplaceAlternativePoint(i, std::move(same));
        }
    point.ReplaceAlternativePoint(index, std::move(edited));
    return true;
}

// A wall's foot stays where it was drawn.
bool IsFaceOfWall(const AcGeVector2d& way) {
    constexpr double SteepestSlope = 2;
    return std::abs(way.y) > SteepestSlope * std::abs(way.x);
}

// Whether the line comes to that corner as the slope runs that follows. Paving is too flat to be one.
bool ComesLike(const AcGeVector2d& slope, const c_RuMnPrElement& element, int corner) {
    constexpr double Flattest = 0.2, SameFall = 0.05;
    const double fall = std::abs(slope.normal().y);
    if (corner < 1 || fall < Flattest) return false;
    const AcGeVector2d before =
        element.GetPointAt(corner)->GetPositionRef() - element.GetPointAt(corner - 1)->GetPositionRef();
    return before.length() > 0 && before.dot(slope) > 0 &&
           std::abs(before.normal().cross(slope.normal())) < SameFall * fall;
}

// Rather than of the element itself, or another one of the user's. A carriageway that he has edited is still
// the road's.
bool IsOfRoad(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElement* const there = profile.FindElement(line);
    const c_RuMnPrElemTip* const type = there ? there->GetElemTip() : nullptr;
    return type && line != element.GetElemTipId() &&
           (!profile.FindTmplElement(line) || IsCarriageway(type->name));
}

// As when it's drawn there, but for a base that it keeps.
void PutAnew(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, const c_RuMnPrElemPoint& point,
             const AcGePoint2d& place) {
    const AcGePoint2d meant = PlaceMeant(profile, place, element.GetElemTipId());
    const c_RuMnPrPointReference reference = element.GetPointReference(point.GetId());
    auto corner =
        element.GetFirstPointReference() == reference ? MakeCornerOnLine(profile, meant, &element) : nullptr;
    if (!corner) corner = MakeFreeCorner(profile, meant, BaseToKeep(point, element, meant));
    element.ReplacePoint(reference, std::move(corner));
    LetFeetStandTogether(element, profile);
    LetEditedLayerKeepItsDepth(element, profile);
    LetEditedLayerFollowRoad(element, profile);
}

// The index of the first one that is another now; -1 for none.
int FindEditedCorner(const c_RuMnPrElement& element, const c_RuMnPrElement& before) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        if (const c_RuMnPrElemPoint* const former = before.FindPointById(element.GetPointAt(i)->GetId());
            former && !HaveSameDefinition(*former, *element.GetPointAt(i)))
            return i;
    return -1;
}

// Whether the side to a free corner of a body begins on a line or at a point of the section, while the corner
// itself is built on another one, with which it goes.
bool IsBuiltAcross(const c_RuMnPrElement& element, int corner) {
    const bool isClosed = FindCornerBefore(element, 0) >= 0;
    const int carrier = FindCarrier(element, corner), start = FindCornerBefore(element, corner);
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    if (profile && start >= 0 && FindCarrierOfEnd(element, *profile, start) == corner) return true;
    if (!isClosed || carrier == corner || carrier == start ||
        (profile && IsHeldAmidSlope(*profile, *element.GetPointAt(carrier))))
        return false;
    const auto chosen = AsChosen(*element.GetPointAt(start));
    const DirectedPoint* const begin = DirectedPoint::Cast(chosen.get());
    return begin && !IsOverGround(*begin) &&
           (begin->GetKind() == PointKind::Intersection ||
            begin->basePoint.elementType != element.GetElemTipId());
}

// The step that gives a side its length. It leads there from the corner before, or across the body.
const c_RuMnPrElemPointVector* SideTo(const c_RuMnPrElement& element, int corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(element.GetPointAt(corner));
    const int from = corner < 0 ? -1 : FindCornerBefore(element, corner);
    return from >= 0 && step &&
                   (step->basePoint == element.GetPointReferenceAt(from) || IsBuiltAcross(element, corner))
               ? step
               : nullptr;
}

// Whether that corner of riprap lies along the slope from the one before.
bool RunsAsSlope(const c_RuMnPrElemPointVector& corner) {
    return corner.direction.mode == c_RuMnPrPointDirection::Mode::OfPoint;
}

// That of riprap. -1 for none.
int FindCornerAmidSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    for (int i = 0; i < element.GetPointCount(); ++i)
        if (IsHeldAmidSlope(profile, *element.GetPointAt(i))) return i;
    return -1;
}

// The free one that is a step from that one. -1 for none.
int FindCornerBuiltOn(const c_RuMnPrElement& element, int base) {
    for (int i = 0; base >= 0 && i < element.GetPointCount(); ++i)
        if (const c_RuMnPrElemPoint* const corner = element.GetPointAt(i);
            AsPutFreely(corner) && corner->IsBasedOn(element.GetPointReferenceAt(base)))
            return i;
    return -1;
}

// Riprap, from that corner on, and with the side opposite, which runs as the slope does.
void LengthenOnSlope(c_RuMnPrElement& element, c_RuMnPrElemPointIntersect& held, const AcGeVector2d& moved) {
    const AcGeVector2d way = held.direction.vector + moved;
    const double longer = std::abs(way.x) - std::abs(held.direction.vector.x);
    held.SetDirection(way);
    for (const auto& corner : element.GetActivePointArray())
        if (auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(corner.get());
            step && RunsAsSlope(*step))
            step->value += longer;
}

// For how long another side runs back along that one, from whose start it begins so far away.
double LengthOpposite(const AcGeVector2d& side, const AcGeVector2d& start, const AcGeVector2d& other) {
    constexpr double MostAside = 0.1;
    const AcGeVector2d way = side.normal();
    if (way.dot(other) >= 0 || std::abs(way.cross(other)) > MostAside * other.length()) return 0;
    return std::min(way.dot(start), side.length()) - std::max(way.dot(start + other), 0.0);
}

// Each once.
int CountCorners(const c_RuMnPrElement& element) {
    return element.GetPointCount() - (FindCornerBefore(element, 0) >= 0);
}

// The corner at which the side ends that leads back along the one up to the edited corner. -1 for none.
int FindEndOfOppositeSide(const c_RuMnPrElement& element, const AcGePoint2dArray& places, int edited,
                          const AcGeVector2d& side) {
    const int start = FindCornerBefore(element, edited), count = CountCorners(element);
    int opposite = -1;
    double most = PointTolerance;
    const auto consider = [&](int corner) {
        const int from = FindCornerBefore(element, corner);
        const double length =
            LengthOpposite(side, places[from] - places[start], places[corner] - places[from]);
        if (length <= most) return;
        most = length;
        opposite = corner;
    };
    for (int i = (edited + 1) % count; i != edited && FindCornerBefore(element, i) >= 0;
         i = (i + 1) % count) {
        consider(i);
        if (!SideTo(element, i)) break;  // it stays by itself, and so does what is built on it
    }
    // Then the edited corner stays too, and the side before it moves away from it.
    const bool isClosed = count < element.GetPointCount();
    if (isClosed && opposite < 0)
        for (int i = start; SideTo(element, i); i = FindCornerBefore(element, i)) consider(i);
    return opposite;
}

// A wall between two upright faces that has other corners on these, as where it meets the ground: its faces
// stay even, and the one that hangs on the section stays in its place. False for any other body.
bool MakeWallThicker(c_RuMnPrElement& element, const AcGePoint2dArray& places, int start, int edited,
                     const AcGeVector2d& thicker) {
    const int count = CountCorners(element);
    if (count <= 4 || count == element.GetPointCount()) return false;
    const auto isOnFaceOf = [&](int corner, int other) {
        return std::abs(places[corner].x - places[other].x) <= PointTolerance;
    };
    bool isStartHeld = false, isEditedHeld = false;
    for (int i = 0; i < count; ++i) {
        if (isOnFaceOf(i, start) == isOnFaceOf(i, edited)) return false;
        const DirectedPoint* const built = DirectedPoint::Cast(element.GetPointAt(i));
        if (!built || built->basePoint.elementType != element.GetElemTipId())
            (isOnFaceOf(i, start) ? isStartHeld : isEditedHeld) = true;
    }
    if (isStartHeld == isEditedHeld || std::abs(thicker.y) > PointTolerance) return false;

    const auto movedBy = [&](int corner) {
        if (isOnFaceOf(corner, isEditedHeld ? edited : start)) return AcGeVector2d();
        return isEditedHeld ? -thicker : thicker;
    };
    for (int i = 0; i < count; ++i) {
        auto* const built = dynamic_cast<DirectedPoint*>(element.GetPointAt(i));
        const int base = built ? IndexOf(element, built->basePoint) : -1;
        if (base < 0 || movedBy(i) == movedBy(base)) continue;
        if (const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(built))
            element.ReplacePoint(
                element.GetPointReferenceAt(i),
                StepTo(places[i] + movedBy(i), {step->basePoint, places[base] + movedBy(base)}, *step));
        else
            built->SetDirection(built->direction.vector + movedBy(i) - movedBy(base));
    }
    return true;
}

// On what a point is built aside and in height.
struct Bases {
    std::optional<BasePoint> aside, height;

    bool AreOne() const {
        return aside && height ? aside->reference == height->reference : !aside && !height;
    }
};

Bases BasesOf(const c_RuMnPrElemPoint& point, const c_RuMnPrElement& element) {
    const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    const auto baseOf = [&](const c_RuMnPrElemPoint* source) {
        return source ? BaseOf(*source, element) : std::nullopt;
    };
    return {baseOf(separate ? separate->xSource.point.get() : &point),
            baseOf(separate ? separate->ySource.point.get() : &point)};
}

// Whether a road's slope breaks there, at a height over the corner before.
bool IsBreakOfSlope(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&corner);
    return step && step->distanceMode == DistanceMode::DeltaY && IsSlope(element);
}

// Whether the slope that ends at this corner was given by its fall, as those of road and river are. One that
// was drawn by a click on the ground is meant to end there.
bool IsGivenByFall(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& end) {
    if (end.GetKind() == PointKind::Conditional) return IsSlope(element);
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&end);
    if (!ray || StandsOnLine(*ray)) return IsBreakOfSlope(element, end);
    return IsBankSlope(element) || (IsSlopeToLine(*ray) && !IsFaceOfWall(ray->direction.vector));
}

// The corner from which the slope was given that ends at that one, on the ground, another line or its break.
// Others may have been inserted on its way. -1 for what is no such end, and for a slope from another line.
int FindStartOfSlope(const c_RuMnPrElement& element, int end) {
    const auto corner = end < 0 ? nullptr : AsChosen(*element.GetPointAt(end));
    const bool isEnd =
        corner && (corner->GetKind() == PointKind::Intersection ? !StandsOnLine(*corner)
                                                                : IsBreakOfSlope(element, *corner));
    return isEnd ? IndexOf(element, static_cast<const DirectedPoint&>(*corner).basePoint) : -1;
}

// Whether the line rises or falls to that corner like a wall's face beside the slope that follows.
bool ComesSteeper(const AcGeVector2d& slope, const c_RuMnPrElement& element, int corner) {
    constexpr double SameFall = 0.05;
    const AcGeVector2d before =
        element.GetPointAt(corner)->GetPositionRef() - element.GetPointAt(corner - 1)->GetPositionRef();
    return std::abs(before.normal().y) > std::abs(slope.normal().y) + SameFall;
}

// Whether the slope that ends at the given corner goes on with its fall from the one before, which was
// inserted. Over a foot wall it ends where it did, until another fall is typed. A line that was drawn up to
// the ground only gets a corner more, but for one on its way, and then at the other end of a berm.
bool GoesOnFromCorner(const c_RuMnPrElement& element, int end) {
    const c_RuMnPrElemPoint& corner = *element.GetPointAt(end);
    const AcGeVector2d way = DirectedPoint::Cast(AsChosen(corner).get())->direction.vector;
    if (IsGivenByFall(element, corner)) return !ComesSteeper(way, element, end - 1);
    return corner.GetKind() == PointKind::Intersection && !IsFaceOfWall(way) &&
           corner.IsBasedOn(element.GetPointReferenceAt(end - 2)) &&
           (ComesLike(way, element, end - 1) || ComesLike(way, element, end - 2));
}

// The slope's end, as it is from that corner on. A break stays at its height.
std::unique_ptr<c_RuMnPrElemPoint> EndFrom(const c_RuMnPrPointReference& corner, const c_RuMnPrElemPoint& end,
                                           const c_RuMnPrElement& element) {
    auto moved = GoingOnFrom(corner, end);
    const auto former = BaseOf(end, element), now = BaseOf(*moved, element);
    if (auto* const step = dynamic_cast<c_RuMnPrElemPointVector*>(moved.get()); step && former && now)
        step->value -= std::copysign(1, step->direction.vector.y) * (now->position.y - former->position.y);
    return moved;
}

bool MeetsItsLine(const c_RuMnPrElemPoint& end, const c_RuMnPrElement& element) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    return profile &&
           end.Clone()->Calculate(profile, &element, &profile->GetElements()) == PointStatus::Calculated;
}

// The point where it is, but built on what the one that is gone was built on. One that has only its height or
// its place aside from there keeps the other. Null for a point that isn't built on it.
std::unique_ptr<c_RuMnPrElemPoint> BuiltWithout(const c_RuMnPrPointReference& gone,
                                                const c_RuMnPrElemPoint& point, const Bases& bases) {
    const AcGePoint2d& place = point.GetPositionRef();
    const bool isWhole = point.IsBasedOn(gone);
    if (isWhole) {
        const auto chosen = AsChosen(point);
        const bool isRay = chosen && chosen->GetKind() == PointKind::Intersection;
        if (isRay || bases.AreOne()) return RebuiltPoint(chosen.get(), place, bases.height);
    }
    const auto isStepFromIt = [&](const CoordinateSource& source) {
        return source.point && source.point->GetKind() == PointKind::Vector && source.point->IsBasedOn(gone);
    };
    const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    const bool isAside = isWhole || (separate && isStepFromIt(separate->xSource));
    const bool isHeight = isWhole || (separate && isStepFromIt(separate->ySource));
    if (!isAside && !isHeight) return nullptr;
    auto rebuilt = separate ? std::make_unique<c_RuMnPrElemPointSeparateXY>(*separate)
                            : std::make_unique<c_RuMnPrElemPointSeparateXY>();
    if (isAside) rebuilt->SetXFromPoint(RebuiltPoint(nullptr, place, bases.aside));
    if (isHeight) rebuilt->SetYFromPoint(RebuiltPoint(nullptr, place, bases.height));
    return rebuilt;
}

// What was inserted in a slope keeps its place there: it isn't counted from the slope's end, which lies
// elsewhere in each section.
void CountFromStart(c_RuMnPrElement& element, int start, int end) {
    const c_RuMnPrPointReference top = element.GetPointReferenceAt(end);
    const Bases bases = BasesOf(*element.GetPointAt(end), element);
    for (int i = start + 1; i < end; ++i)
        if (const c_RuMnPrElemPoint& corner = *element.GetPointAt(i); corner.IsCalculated())
            if (auto kept = BuiltWithout(top, corner, bases))
                element.ReplacePoint(element.GetPointReferenceAt(i), std::move(kept));
}

// Where the step leads once the user has typed its length and slope anew. None when he gives up.
std::optional<AcGePoint2d> AskEndOf(c_RuMnPrElemPointVector& step, const c_RuMnPrProfil& profile,
                                    const c_RuMnPrElement& element, const c_Transform2d& view) {
    const bool isPlaced =
        EditStep(step, view) &&
        step.Calculate(&profile, &element, &profile.GetElements()) == PointStatus::Calculated;
    return isPlaced ? std::optional(step.GetPositionRef()) : std::nullopt;
}

// The same for the side that leads from that corner to another one.
std::optional<AcGePoint2d> AskEndOfSide(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                                        int start, const c_RuMnPrElemPoint& end, const c_Transform2d& view) {
    const BasePoint from{element.GetPointReferenceAt(start), element.GetPointAt(start)->GetPositionRef()};
    return AskEndOf(*from.StepTo(end.GetPositionRef()), profile, element, view);
}

}  // namespace

ElementPick ChooseInList(c_DlgPpSelectElement&& list, const c_RuMnPrProfil& profile,
                         c_RuMnPrElement*& element, c_RuMnPrElemPoint*& point) {
    if (list.run() != QDialog::Accepted || list.chosenTypes.empty()) return ElementPick::Nothing;
    element = profile.FindElement(list.chosenTypes.front());
    point = list.chosenPoints.empty() ? nullptr : profile.FindPoint(list.chosenPoints.front());
    if (!element) return ElementPick::Nothing;
    return point ? ElementPick::ElementAndPoint : ElementPick::Element;
}

ElementPick PickPrElementWithPoint(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element,
                                   c_RuMnPrElemPoint*& point, c_Transform2d& view, const Pickable& pickable) {
    point = nullptr;
    const auto picked = PickShownElement({PickText::PickElement, PickText::PickElementKeywords}, pickable);
    if (picked.Is("Seznam") && PickPrProfil(profile, view))
        return ChooseInList(c_DlgPpSelectElement(*profile), *profile, element, point);
    if (!picked) return ElementPick::Nothing;
    picked.value.CopyTo(profile, element, view);
    return ElementPick::Element;
}

bool EditPointDefinition(const c_RuMnPrProfil& profile, c_RuMnPrElemPoint& point, const c_Transform2d& view) {
    if (IsFreeCorner(profile, point)) return MoveFreeCorner(profile, point, view);
    switch (point.GetKind()) {
        case PointKind::SeparateXY:
            return MoveSeparate(profile, static_cast<c_RuMnPrElemPointSeparateXY&>(point), view);
        case PointKind::Intersection:
            return EditSlope(static_cast<DirectedPoint&>(point), view).value_or(false);
        case PointKind::Vector:
            return EditStep(static_cast<c_RuMnPrElemPointVector&>(point), view);
        case PointKind::ElementIntersection:
            return EditMeeting(profile, static_cast<c_RuMnPrElemPointIntersectElements&>(point));
        case PointKind::Conditional: {
            auto& conditional = static_cast<c_RuMnPrElemPointIf&>(point);
            const int valid = conditional.FindValidAlternative();
            if (valid >= 0) return EditAlternative(profile, conditional, valid, view);
            [[fallthrough]];
        }
        default:
            Tell(PointEditText::NotEditable);
            return false;
    }
}

bool EditCorner(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, c_RuMnPrElemPoint& point,
                const c_Transform2d& view) {
    const int corner = element.FindPointIndex(&point), start = FindCornerBefore(element, corner);
    const auto base = IsBuiltAcross(element, corner) ? BaseOf(point, element) : std::nullopt;
    if (!base) return EditPointDefinition(profile, point, view);
    const std::optional<AcGePoint2d> end = AskEndOfSide(profile, element, start, point, view);
    if (!end) return false;
    auto& step = static_cast<c_RuMnPrElemPointVector&>(point);
    const AcGeVector2d way = *end - base->position;
    step.SetDirection(way);
    step.SetLength(way.length());
    // The side begins where it did, also where that corner is met from this one.
    if (LetEndsStay(element, profile, corner, *end - point.GetPositionRef())) return true;
    auto* const begin = dynamic_cast<c_RuMnPrElemPointIntersect*>(element.GetPointAt(start));
    if (begin && begin->IsBasedOn(element.GetPointReferenceAt(corner)))
        if (const AcGeVector2d back = begin->GetPositionRef() - *end;
            std::abs(begin->direction.vector.normal().cross(back)) > PointTolerance)
            begin->SetDirection(back);
    return true;
}

std::optional<bool> EditRiprap(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                               c_RuMnPrElemPoint& point, const c_Transform2d& view) {
    const int corner = element.FindPointIndex(&point), start = FindCornerBefore(element, corner),
              amid = FindCornerAmidSlope(profile, element), upper = FindCornerBuiltOn(element, amid);
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    const bool isLower = step && RunsAsSlope(*step);
    if (start < 0 || upper < 0 || !(corner == amid || corner == upper || isLower)) return std::nullopt;

    const std::optional<AcGePoint2d> end = AskEndOfSide(profile, element, start, point, view);
    if (!end) return false;
    const AcGeVector2d moved = *end - point.GetPositionRef();
    const bool isThickness = isLower ? start != upper : start == upper || start == amid;
    if (isThickness) {
        const AcGePoint2d& place = element.GetPointAt(upper)->GetPositionRef();
        const BasePoint base{element.GetPointReferenceAt(amid), element.GetPointAt(amid)->GetPositionRef()};
        element.ReplacePoint(element.GetPointReferenceAt(upper),
                             base.StepTo(place + (corner == amid ? -moved : moved)));
    } else {
        LengthenOnSlope(element, static_cast<c_RuMnPrElemPointIntersect&>(*element.GetPointAt(amid)),
                        isLower ? -moved : moved);
    }
    return true;
}

std::optional<bool> MoveWithEndAtSlope(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                                       const c_RuMnPrElemPoint& point, const c_Transform2d& view) {
    const int carrier = FindCarrierOfEnd(element, profile, element.FindPointIndex(&point));
    const auto base = carrier < 0 ? std::nullopt : BaseOf(*element.GetPointAt(carrier), element);
    if (!base) return std::nullopt;
    const auto place = AskNewPlace(point, view);
    if (!place) return false;
    const AcGeVector2d moved = AcGePoint2d(*place) - point.GetPositionRef();
    element.ReplacePoint(element.GetPointReferenceAt(carrier),
                         base->StepTo(element.GetPointAt(carrier)->GetPositionRef() + moved));
    return true;
}

bool LiesBeyondOpposite(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                        const c_RuMnPrElemPoint& before, const c_RuMnPrElemPoint& changed) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&before);
    if (!step) return false;
    const auto moved = changed.Clone();
    moved->Calculate(&profile, &element, &profile.GetElements());
    const double outwards = step->direction.vector.x;
    const AcGePoint2d& place = moved->GetPositionRef();
    return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& point) {
        const auto* const other = dynamic_cast<const c_RuMnPrElemPointVector*>(point.get());
        return other && other != &changed && other->basePoint == step->basePoint &&
               other->direction.vector.x * outwards < 0 &&
               ((other->GetPositionRef().x - place.x) * outwards > 0 ||
                AreWithin(other->GetPositionRef(), place, PointTolerance));
    });
}

bool StandsOnLine(const c_RuMnPrElemPoint& point) {
    const auto chosen = AsChosen(point);
    const auto* const ray = dynamic_cast<const c_RuMnPrElemPointIntersect*>(chosen.get());
    return ray && ray->KeepsAside();
}

bool MoveFromLine(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, c_RuMnPrElemPoint& point,
                  const c_Transform2d& view) {
    if (auto* const sunk = dynamic_cast<c_RuMnPrElemPointIntersect*>(&point); sunk && sunk->over < 0) {
        const double present = DepthToEdit(element, *sunk, profile);
        const auto depth = AskValue(DistanceMode::Length, present);
        if (depth.IsCancelled()) return false;
        if (depth) {
            LayDeeper(element, *sunk, depth.value - present, profile);
            return true;
        }
    }
    const auto place = AskNewPlace(point, view);
    if (!place) return false;
    MoveEndAside(element, point, place->x - point.GetPositionRef().x, profile);
    PutAnew(profile, element, point, *place);
    return true;
}

void LetGoOfOtherSide(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                      const c_RuMnPrElemPoint& before, const c_RuMnPrElemPoint& changed) {
    const auto step = AsChosen(before), moved = changed.Clone();
    if (!step || step->GetKind() != PointKind::Vector || !BaseOf(before, element) ||
        moved->Calculate(&profile, &element, &profile.GetElements()) != PointStatus::Calculated ||
        BaseToKeep(before, element, moved->GetPositionRef()))
        return;
    PutAnew(profile, element, before, moved->GetPositionRef());
}

void LetOppositeSideTakeUp(c_RuMnPrElement& element, const c_RuMnPrElement& before,
                           const c_RuMnPrElement* typed) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    const int edited = FindEditedCorner(element, before);
    if (edited < 0 || !profile || !IsOfUser(*profile, element.GetElemTipId())) return;
    StayAsDeepUnderAll(element, edited, *before.FindPointById(element.GetPointAt(edited)->GetId()), typed);
    const c_RuMnPrElemPointVector* const now = SideTo(element, edited);
    if (!now) return;
    const c_RuMnPrElemPoint& former = *before.FindPointById(now->GetId());
    if (!former.IsBasedOn(now->basePoint)) return;

    const auto placeOf = [&](const c_RuMnPrElemPoint& corner) {
        const auto placed = corner.Clone();
        placed->Calculate(profile, &element, &profile->GetElements());
        return placed->GetPositionRef();
    };
    AcGePoint2dArray places;
    for (const auto& corner : element.GetActivePointArray()) places.push_back(corner->GetPositionRef());
    places[edited] = placeOf(former);
    const int start = FindCornerBefore(element, edited);
    const AcGeVector2d longer = placeOf(*now) - places[edited];
    AcGeVector2d side = places[edited] - places[start];
    if (std::abs(side.cross(longer)) > std::abs(side.dot(longer))) return;  // it has another slope
    // Elsewhere the line on which it begins may lie otherwise.
    if (IsBuiltAcross(element, edited) && longer.length() > PointTolerance)
        side = longer.normal() * side.dot(longer.normal());
    if (std::abs(side.normal().cross(longer)) > PointTolerance) return;

    if (MakeWallThicker(element, places, start, edited, longer)) return;
    const int opposite = FindEndOfOppositeSide(element, places, edited, side);
    const c_RuMnPrElemPointVector* const step = SideTo(element, opposite);
    if (!step) return;
    const BasePoint base{step->basePoint, places[IndexOf(element, step->basePoint)] + longer};
    if (side.dot(places[opposite] - places[FindCornerBefore(element, opposite)] - longer) < 0)
        element.ReplacePoint(element.GetPointReferenceAt(opposite), StepTo(places[opposite], base, *step));
}

std::unique_ptr<c_RuMnPrElemPoint> MovedSeparate(const c_RuMnPrProfil& profile,
                                                 const c_RuMnPrElement& element,
                                                 const c_RuMnPrElemPointSeparateXY& point,
                                                 const AcGePoint2d& place, const FindBase& baseOf) {
    const auto* const x = dynamic_cast<const c_RuMnPrElemPointVector*>(point.xSource.point.get());
    const auto* const y = dynamic_cast<const c_RuMnPrElemPointVector*>(point.ySource.point.get());
    const auto xBase = x ? baseOf(*x) : std::nullopt, yBase = y ? baseOf(*y) : std::nullopt;
    if (xBase && HasHeightOfGradeLine(profile, element, point)) return StepAside(place.x, *xBase, *x);
    if (yBase && point.GetXConstructionLine()) return StepTo({y->GetPositionRef().x, place.y}, *yBase, *y);

    auto moved = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    moved->SetX(place.x);
    if (xBase) moved->SetXFromPoint(StepTo(place, *xBase, *x));
    moved->SetYFromPoint(yBase ? StepTo(place, *yBase, *y) : MakeFreeCorner(profile, place));
    return moved;
}

bool EditSeparate(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                  const c_RuMnPrElemPointSeparateXY& point, const c_Transform2d& view) {
    auto typed = TypedStep(element, point);
    std::optional<AcGePoint2d> place;
    if (typed)
        place = AskEndOf(*typed, profile, element, view);
    else
        place = AskNewPlace(point, view);
    if (!place) return false;
    const auto baseOf = [&](const c_RuMnPrElemPoint& source) { return BaseToKeep(source, element, *place); };
    auto moved = MovedSeparate(profile, element, point, *place, baseOf);
    if (typed) static_cast<c_RuMnPrElemPointSeparateXY&>(*moved).SetYFromPoint(std::move(typed));
    element.ReplacePoint(element.GetPointReference(point.GetId()), std::move(moved));
    return true;
}

std::optional<BasePoint> BaseOf(const c_RuMnPrElemPoint& point, const c_RuMnPrElement& element) {
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    const PointContext context{profile, &element, profile ? &profile->GetElements() : nullptr};
    c_RuMnPrPointReference reference;
    if (!c_RuMnPrElemPoint::GetSourcePointReference(point, reference)) return std::nullopt;
    const c_RuMnPrElemPoint* const base = context.FindPointOrOwn(reference);
    if (!base || !base->IsCalculated()) return std::nullopt;
    return BasePoint{reference, base->GetPositionRef(), FindChoiceOfBases(point)};
}

std::optional<BasePoint> BaseToKeep(const c_RuMnPrElemPoint& point, const c_RuMnPrElement& element,
                                    const AcGePoint2d& place) {
    const auto base = BaseOf(point, element);
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    const auto axis = profile ? FindAxisPoint(*profile) : std::nullopt;
    if (!base || !axis || !IsOfRoad(*profile, element, base->reference.elementType)) return base;
    const auto sideOf = [&](const AcGePoint2d& there) {
        const double aside = there.x - axis->position.x;
        return std::abs(aside) < PointTolerance ? 0 : std::copysign(1, aside);
    };
    const bool isBeyond = sideOf(place) * sideOf(base->position) < 0;
    return isBeyond && sideOf(place) != sideOf(point.GetPositionRef()) ? std::nullopt : base;
}

void LetSlopeBeginBefore(c_RuMnPrElement& element, const c_RuMnPrPointReference& end) {
    const int index = IndexOf(element, end), start = FindStartOfSlope(element, index);
    if (start < 0 || start >= index - 1 || !element.GetPointAt(index - 1)->IsCalculated()) return;
    auto begun = EndFrom(element.GetPointReferenceAt(index - 1), *element.GetPointAt(index), element);
    CountFromStart(element, start, index);
    element.ReplacePoint(end, std::move(begun));
}

void LetSlopeGoOn(c_RuMnPrElement& element, const c_RuMnPrPointReference& end) {
    const int index = IndexOf(element, end), start = FindStartOfSlope(element, index);
    if (start < 0 || start >= index - 1) return;
    const c_RuMnPrElemPoint& slope = *element.GetPointAt(index);
    if (GoesOnFromCorner(element, index) &&
        MeetsItsLine(*EndFrom(element.GetPointReferenceAt(index - 1), slope, element), element))
        LetSlopeBeginBefore(element, end);
    else if (IsGivenByFall(element, slope))
        CountFromStart(element, start, index);
}

bool RemoveElementPoint(c_RuMnPrElement& element, const c_RuMnPrPointReference& point) {
    const c_RuMnPrPointReference gone = point;  // `point` may be a member of one that is replaced
    const c_RuMnPrElemPoint* const removed = element.FindPointById(gone.pointId);
    if (!removed) return false;
    const int index = element.FindPointIndex(removed);
    const c_RuMnPrElemPoint* const next = element.GetPointAt(index + 1);
    auto slope = index > 0 && next && next->IsBasedOn(gone) && IsGivenByFall(element, *next)
                     ? EndFrom(element.GetPointReferenceAt(index - 1), *next, element)
                     : nullptr;
    const Bases bases = BasesOf(*removed, element);
    // A corner on a line, met from there, would be met elsewhere from across the body.
    Bases beside = bases;
    if (next && next->IsCalculated() && IsBuiltAcross(element, index))
        beside.height = BasePoint{element.GetPointReferenceAt(index + 1), next->GetPositionRef()};
    const int before = FindCornerBefore(element, index);
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& other = *element.GetPointAt(i);
        if (&other == removed || !other.IsCalculated()) continue;
        const bool isMet = i == before && other.GetKind() == PointKind::Intersection;
        if (auto rebuilt = BuiltWithout(gone, other, isMet ? beside : bases))
            element.ReplacePoint(element.GetPointReferenceAt(i), std::move(rebuilt));
    }
    if (!element.RemovePoint(gone)) return false;
    if (slope && MeetsItsLine(*slope, element))
        element.ReplacePoint(element.GetPointReferenceAt(index), std::move(slope));
    return true;
}
