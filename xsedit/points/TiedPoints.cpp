/*
 * Turns drawn places into corners that refer to points and lines of a profile. AddTiedPoints first
 * shifts the places onto what PlaceMeant finds beside them, then starts at one that is tied to a
 * point and works outward to both ends. Each corner comes from MakeTiedPoint or MakeUntiedCorner,
 * with the one added before it as base, and is calculated before the next, which may need its
 * position. For an entity of the drawing, GetEntityPlaces supplies the places in the section's
 * coordinates, along with those that only shape an arc.
 */
#include "xsedit/points/TiedPoints.h"

#include "host/geometry/CurveUtilities.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/geometry/Curves.h"
#include "road/ui/shared/Questions.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/picking/PickTexts.h"
#include "xsedit/picking/PointPicks.h"

namespace {

// What lies nearest to a place, of all that is near enough.
class Nearest {
public:
    explicit Nearest(const AcGePoint2d& place, double reach = SamePlace)
        : m_place(place), m_distance(reach) {}

    void Consider(const AcGePoint2d& there) {
        const double distance = m_place.distanceTo(there);
        // The limit shrinks with each find and is itself still allowed, so of two equally near
        // places the later one stays. With a reach of 0 only the very place counts.
        if (distance > m_distance) return;
        m_distance = distance;
        m_found = there;
    }
    const std::optional<AcGePoint2d>& Get() const { return m_found; }

private:
    const AcGePoint2d m_place;
    double m_distance;
    std::optional<AcGePoint2d> m_found;
};

// Straight over or under the place; none where the ground is farther away.
std::optional<AcGePoint2d> PlaceOnGround(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                         double reach) {
    const c_RuMnPrElement* const ground = profile.FindElementByName("ZEMIN");
    const auto height = ground ? HeightOverPath(ground->GetPath(PathBuffer()), place) : std::nullopt;
    if (!height || std::abs(*height) > reach) return std::nullopt;
    // The height is positive above the ground: a place at 102.3 over ground at 102.1 has 0.2 and
    // comes down to 102.1.
    return AcGePoint2d(place.x, place.y - *height);
}

// Whether the line falls otherwise where the road has another cross-fall.
bool FollowsCrossFall(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    return !IsSlope(line) && !IsGround(profile, line.GetElemTipId()) && !IsWall(profile, line);
}

// A corner on the line on which its element begins stands there as the first one does.
bool BeginsOn(const c_RuMnPrElement& element, const c_RuMnPrElemTipId& line) {
    const auto* const first = dynamic_cast<const c_RuMnPrElemPointIntersect*>(element.GetFirstPoint());
    return first && first->reach == HitReach::Top && first->elementTypes.Contains(line);
}

// Whether a corner there, drawn after the base, closes the element's outline.
bool ClosesOutline(const c_RuMnPrElement& element, const AcGePoint2d& place, const BasePoint& base) {
    // With only two corners, going back to the first would retrace the one side there is. The
    // first must be calculated, as its position is compared.
    const c_RuMnPrElemPoint* const first = element.GetFirstPoint();
    return element.GetPointCount() > 2 && first->IsCalculated() &&
           first->GetPositionRef().distanceTo(place) < SamePlace &&
           base.reference != element.GetFirstPointReference();
}

// For a corner at that place.
BasePoint BaseAfter(const BasePoint& last, const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                    const AcGePoint2d& place) {
    const int index = element.FindPointIndex(element.FindPointById(last.reference.pointId));
    // The search goes by pointId alone, so the element's type is compared as well. A base that
    // belongs to another element is used unchanged.
    if (index < 0 || last.reference.elementType != element.GetElemTipId()) return last;
    const int base = FindBaseCorner(profile, element, index, place);
    return {element.GetPointReferenceAt(base), element.GetPointAt(base)->GetPositionRef()};
}

// For a place where an additional axis and an additional grade line cross, as those of a sewer. Null
// elsewhere.
std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOnCrossing(const c_RuMnPrProfil& profile,
                                                        const AcGePoint2d& place) {
    const SectionedRoute* const route = profile.GetDesignObject();
    std::vector<c_RuMnPrElemTipId> axes, gradeLines;
    for (const c_RuMnPrElement& element : profile.GetElements().Items()) {
        const auto* const line = dynamic_cast<const c_RuMnPrElementXline*>(&element);
        const c_RuMnPrElemTip* const type = line ? line->GetElemTip() : nullptr;
        if (!route || !type) continue;
        const AcGeVector2d off = place - line->GetBasePoint().plan();
        if (std::abs(off.x) <= SamePlace && route->FindDodatnaOs(type->name)) axes.push_back(type->id);
        if (std::abs(off.y) <= SamePlace && route->FindDodatnaNiveleta(type->name))
            gradeLines.push_back(type->id);
    }
    // Two axes or two grade lines at the same place leave no single crossing to choose, so there
    // must be exactly one of each.
    if (axes.size() != 1 || gradeLines.size() != 1) return nullptr;
    return std::make_unique<c_RuMnPrElemPointIntersectElements>(axes.front(), gradeLines.front());
}

}  // namespace

AcGePoint2d PlaceMeant(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                       const c_RuMnPrElemTipId& skipped, double groundReach) {
    const auto onGround = groundReach > 0 ? PlaceOnGround(profile, place, groundReach) : std::nullopt;
    // The third search begins with the distance to the ground as its limit, so it finds something
    // only if that is at least as near. Without ground its limit is 0.
    Nearest point(place), onLine(place), other(place, onGround ? place.distanceTo(*onGround) : 0);
    for (const c_RuMnPrElement& element : profile.GetElements().Items()) {
        if (!IsLine(element.GetKind()) || element.GetKind() == ElementKind::ConstructionLine ||
            element.GetElemTipId() == skipped)
            continue;
        for (const auto& one : element.GetActivePointArray())
            if (one->IsCalculated()) point.Consider(one->GetPositionRef());
        const auto curve = element.GetCurve2d();
        if (!curve) continue;
        const AcGePoint2d nearest = curve->closestPoint(place).point;
        onLine.Consider(nearest);
        // Lines that pass through the place on the ground don't compete with it. The ground itself
        // would otherwise win where it is inclined, since its closest point is nearer than the one
        // straight below.
        if (!onGround || !element.IsPointOn(*onGround)) other.Consider(nearest);
    }
    const AcGePoint2d drawn = onGround && !other.Get() ? *onGround : place;
    return point.Get().value_or(onLine.Get().value_or(drawn));
}

bool FindPointToBuildOn(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                        c_RuMnPrPointReference& point) {
    if (!profile.FindPointAt(place, point)) return false;
    point = PointToBuildOn(*profile.FindElement(point.elementType), point);
    return true;
}

bool FirstMeetsAt(const c_RuMnPrElement& element, const AcGePoint2d& base, const AcGePoint2d& place) {
    constexpr double Tolerance = 0.0001;
    const SectionPath path = element.GetPath(PathBuffer());
    if (IsOnPath(path, base)) return false;
    // The ray takes the nearest crossing, wherever the drawn side ends. From (0, 0) to (2, 0), a
    // line that is also crossed at x = 1 gives false, because a corner made with this ray would
    // stop there.
    const auto crossing = NearestCrossing(path, {base, place, c_Line2d::Ray});
    return crossing && AreWithin(*crossing, place, Tolerance);
}

bool RunsAlong(const c_RuMnPrElement& line, const AcGeVector2d& side, const AcGePoint2d& end,
               double steepest) {
    const SectionPath path = line.GetPath(PathBuffer());
    // Only the parts of the path that contain the end are compared, which at a bend are both
    // neighbours, and one that runs alike is enough.
    for (std::size_t i = 1; i < path.size(); ++i)
        if (IsOnPath(path.subspan(i - 1, 2), end) &&
            std::abs((path[i] - path[i - 1]).normal().cross(side.normal())) < steepest)
            return true;
    return false;
}

bool IsLayerUnder(const c_RuMnPrElement& element, const c_RuMnPrElemTipId& line) {
    const c_RuMnPrElemTip* const own = element.GetElemTip();
    const c_RuMnPrProfil* const profile = element.GetOwnerProfile();
    const c_RuMnPrElemTipMap* const types = profile ? profile->GetElemTipMap() : nullptr;
    const c_RuMnPrElemTip* const type = types ? types->FindById(line) : nullptr;
    return own && type && IsCarriageway(own->name) && IsUndersideOfLayer(type->name);
}

// The cases go from the closest tie to the loosest, and the first that fits returns. A point or
// line that may not hold the corner is passed over, and the later cases still get their turn.
std::unique_ptr<c_RuMnPrElemPoint> MakeTiedPoint(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                 const std::optional<BasePoint>& base,
                                                 const c_RuMnPrElement* element) {
    // It goes wherever the first corner goes.
    if (element && base && ClosesOutline(*element, place, *base))
        return std::make_unique<c_RuMnPrElemPointVector>(element->GetFirstPointReference());
    const auto mayHold = [&](const c_RuMnPrElemTipId& line) {
        return !IsStrippedGround(profile, line) && !(element && IsLayerUnder(*element, line));
    };
    if (c_RuMnPrPointReference there; FindPointToBuildOn(profile, place, there) && mayHold(there.elementType))
        return MakeCornerOn(profile, there);
    // Without a base there is no way along which to meet a line, so the corner can only stand on a
    // line, lie on a crossing or be free.
    if (!base) {
        auto corner = MakeCornerOnLine(profile, place, element);
        if (!corner) corner = MakeCornerOnCrossing(profile, place);
        return corner ? std::move(corner) : MakeFreeCorner(profile, place);
    }

    const AcGeVector2d way = place - base->position;
    // An element that waits for itself is never calculated.
    const c_RuMnPrElement* const own = profile.FindElement(base->reference.elementType);
    c_RuMnPrElement* met = nullptr;
    const bool isOnLine = profile.FindOtherElementAtPoint(place, own, met) && mayHold(met->GetElemTipId());
    if (isOnLine && element && BeginsOn(*element, met->GetElemTipId()))
        if (auto corner = MakeCornerOnLine(profile, place, element)) return corner;
    // If the way met the line earlier, the corner would jump there from its drawn place, so such a
    // corner is left free.
    const bool endsThere = isOnLine && FirstMeetsAt(*met, base->position, place);
    // A sine, so it takes in sides at less than 30 degrees to the line. These stand on top of it
    // instead of meeting it along the way.
    constexpr double Flat = 0.5;
    if (endsThere && FollowsCrossFall(profile, *met) && IsOnTop(*met, place) &&
        RunsAlong(*met, way, place, Flat))
        return StandOnTop({met->GetElemTipId()}, place, *base);
    if (endsThere)
        return std::make_unique<c_RuMnPrElemPointIntersect>(base->reference, way.x, way.y,
                                                            met->GetElemTipId());
    return MakeUntiedCorner(profile, place, *base, element);
}

bool IsTiedTo(const c_RuMnPrProfil& profile, const AcGePoint2d& place) {
    c_RuMnPrPointReference there;
    // Asks for the corner that would really be made, so that a point which MakeTiedPoint refuses,
    // as on stripped ground, doesn't count as a tie.
    return FindPointToBuildOn(profile, place, there) &&
           MakeTiedPoint(profile, place, std::nullopt, nullptr)->IsBasedOn(there);
}

std::unique_ptr<c_RuMnPrElemPoint> MakeUntiedCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const BasePoint& base, const c_RuMnPrElement* element) {
    return MakeFreeCorner(profile, place, element ? BaseAfter(base, profile, *element, place) : base);
}

c_RuMnPrPointReference AddTiedPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& element,
                                     std::span<const AcGePoint2d> drawn,
                                     std::span<const AcGePoint2d> withinArcs) {
    if (drawn.empty()) return {};
    // Places are looked up by their coordinates, also after the next loop. Those within arcs must
    // therefore stay unshifted there, or they would no longer be found here.
    const auto isFree = [&](const AcGePoint2d& place) { return std::ranges::count(withinArcs, place) > 0; };
    AcGePoint2dArray places;
    for (const AcGePoint2d& place : drawn)
        places.push_back(isFree(place) ? place : PlaceMeant(profile, place));
    const int start = element.GetPointCount();
    const auto add = [&](int index, const AcGePoint2d& place, const std::optional<BasePoint>& base) {
        // The first corner has no base, which MakeUntiedCorner needs, so it goes through
        // MakeTiedPoint even if it lies within an arc.
        const auto point = element.InsertPointAt(
            index, base && isFree(place) ? MakeUntiedCorner(profile, place, *base, &element)
                                         : MakeTiedPoint(profile, place, base, &element));
        element.FindPointById(point.pointId)->Calculate(&profile, &element, &profile.GetElements());
        return BasePoint{point, place};
    };
    const auto tied =
        std::ranges::find_if(places, [&](auto& place) { return !isFree(place) && IsTiedTo(profile, place); });
    // If C is the tied one of A, B, C, D, then C is added first and D after it. B and then A are
    // inserted at start, each pushing the others on, which restores the drawn order.
    const auto first = tied == places.end() ? places.begin() : tied;
    const BasePoint base = add(start, *first, std::nullopt);
    BasePoint last = base;
    for (const AcGePoint2d& place : std::span(first + 1, places.end()))
        last = add(element.GetPointCount(), place, last);
    BasePoint next = base;
    for (const AcGePoint2d& place : std::span(places.begin(), first) | std::views::reverse)
        next = add(start, place, next);
    LetFeetStandTogether(element, profile);
    // This is the last place as drawn, not the corner inserted last. If the start was the last
    // place, it is the start itself.
    return last.reference;
}

bool IsPutOnPointOfOther(const c_RuMnPrElement& element, int index) {
    const c_RuMnPrPointReference below = FindPointBelow(*element.GetPointAt(index));
    return !below.IsEmpty() && below.elementType != element.GetElemTipId();
}

int IndexOf(const c_RuMnPrElement& element, const c_RuMnPrPointReference& corner) {
    return corner.elementType == element.GetElemTipId()
               ? element.FindPointIndex(element.FindPointById(corner.pointId))
               : -1;
}

int FindCornerBefore(const c_RuMnPrElement& element, int index) {
    const int count = element.GetPointCount();
    // A closed outline has an extra last corner put on its first. With 5 corners, the one before
    // corner 0 is therefore 3, as 4 is the same place; an open outline gives -1.
    const bool isClosed =
        count > 2 && FindPointBelow(*element.GetLastPoint()) == element.GetFirstPointReference();
    return index == 0 && isClosed ? count - 2 : index - 1;
}

bool EnclosesBody(const AcGePoint2dArray& outline) {
    // The gap is measured against the last drawn side: an end 1 away from the beginning after a
    // side of 3 encloses a body, one 5 away doesn't.
    return outline.size() > 2 && outline.back().distanceTo(outline.front()) <
                                     outline.back().distanceTo(outline[outline.size() - 2]);
}

AcGePoint2d PlaceInSection(const c_Transform2d& view, c_Point2d drawn) {
    view.InvertPoint(drawn);
    return drawn;
}

EntityPlaces GetEntityPlaces(const AcDbObjectId& entity, const c_Transform2d& view) {
    const Opened<AcDbEntity> opened(entity);
    if (!opened) {
        Tell(PickText::CantOpenEntity);
        return {};
    }
    AcGePoint2dArray shape, corners;
    if (const auto* line = dynamic_cast<const AcDbLine*>(opened.get())) {
        shape = corners = {line->startPoint().plan(), line->endPoint().plan()};
    } else if (const auto* polyline = dynamic_cast<const AcDbPolyline*>(opened.get())) {
        shape = ShapeOf(*polyline, ElementDeviation);
        corners = VerticesOf(*polyline);
    }
    EntityPlaces places;
    for (const AcGePoint2d& drawn : shape) {
        places.all.push_back(PlaceInSection(view, drawn));
        // Compared in the drawing's coordinates, before the view is undone. The converted place
        // itself goes into both lists, so that AddTiedPoints finds it again by its coordinates.
        if (std::ranges::count(corners, drawn) == 0) places.withinArcs.push_back(places.all.back());
    }
    return places;
}

c_RuMnPrPointReference AddPointsFromEntity(const AcDbObjectId& entity, const c_RuMnPrProfil& profile,
                                           c_RuMnPrElement& element, const c_Transform2d& view) {
    const auto [places, withinArcs] = GetEntityPlaces(entity, view);
    // An entity without a shape gives no places; the element then stays as it was and the
    // reference is empty.
    return AddTiedPoints(profile, element, places, withinArcs);
}
