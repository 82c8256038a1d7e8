#include "xsedit/elements/PartsOfStructure.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/geometry/CurveOperations.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// Whether the corner keeps its distance from a track, and goes up and down with the formation.
bool StandsOnFormation(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner) {
    const auto isFormation = [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrElement* const line = profile.FindElement(type);
        return line && IsFormation(profile, *line);
    };
    if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&corner)) {
        const c_RuMnPrElemPoint* const chosen = conditional->GetValidAlternativePoint();
        return chosen && StandsOnFormation(profile, *chosen);
    }
    if (const auto* const foot = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner))
        return foot->reach == HitReach::Top && IsAxisPoint(profile, foot->basePoint) &&
               std::ranges::any_of(foot->elementTypes, isFormation);
    const auto* const aside = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&corner);
    const DirectedPoint* const height = aside ? DirectedPoint::Cast(aside->ySource.point.get()) : nullptr;
    return height && isFormation(height->basePoint.elementType);
}

// On which the element's first corner hangs in the end, whatever lies between: a corner of one of the road's
// lines, or the axis. What stands beside a track does so on its own foot.
std::optional<BasePoint> FindBaseInRoad(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr int MostSteps = 1000;  // should corners of a damaged file hang on each other
    c_RuMnPrPointReference corner = element.GetFirstPointReference();
    for (int i = 0; i < MostSteps; ++i) {
        const c_RuMnPrElement* const line = profile.FindElement(corner.elementType);
        const c_RuMnPrElemPoint* const point = profile.FindPoint(corner);
        if (point && StandsOnFormation(profile, *point)) return BasePoint{corner, point->GetPositionRef()};
        const auto base = line && point ? BaseOf(*point, *line) : std::nullopt;
        if (!base || IsAxisPoint(profile, base->reference) || !IsOfUser(profile, base->reference.elementType))
            return base;
        corner = base->reference;
    }
    return std::nullopt;
}

// Whether their outlines meet, or the part lies within the other one, as a duct in a wall does.
bool Touches(const c_RuMnPrElement& part, const c_RuMnPrElement& other) {
    constexpr double Gap = 0.02;  // metres, as a hand leaves it
    const auto outline = part.GetCurve2d(), around = other.GetCurve2d();
    if (!outline || !around) return false;
    if (!Intersect(*outline, *around, {Gap, Gap}).empty()) return true;
    AcGePoint2dArray ring;
    if (other.GetPoints2d(ring) == 0) return false;
    ring.push_back(ring.front());
    const auto start = outline->startPoint();
    return start && c_PolyLine2d(ring.begin(), ring.end()).IsPointInside(*start);
}

// That are drawn in the section itself.
std::vector<const c_RuMnPrElement*> FindOthersOfUser(const c_RuMnPrProfil& profile,
                                                     const c_RuMnPrElement& element) {
    std::vector<const c_RuMnPrElement*> others;
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
        const c_RuMnPrElement* const other = profile.FindElement(type);
        if (type != element.GetElemTipId() && other && other->GetFirstPoint() && IsLine(other->GetKind()) &&
            IsOfUser(profile, type) && profile.FindTmplElement(type))
            others.push_back(other);
    }
    return others;
}

// All of the user's, but for long ones.
std::vector<const c_RuMnPrElement*> FindTouching(const c_RuMnPrProfil& profile,
                                                 const c_RuMnPrElement& element) {
    std::vector<const c_RuMnPrElement*> touching = FindOthersOfUser(profile, element);
    std::erase_if(touching, [&](const c_RuMnPrElement* other) {
        return !IsWall(profile, *other) || !Touches(element, *other);
    });
    return touching;
}

constexpr double AnyFooting = 3;  // metres

// A footing may be as wide as its wall is deep, and a sign's panel as its post is high. What is longer lies
// there by itself, as rock or a pipe that a post happens to reach.
bool IsTooLongFor(const c_RuMnPrElement& part, const c_RuMnPrElement& other, const AcGePoint2d& shoulder) {
    AcGeBoundBlock2d box, around;
    if (!part.GetBoundBlock(box) || !other.GetBoundBlock(around)) return false;
    const double reach =
        box.minPoint().y < shoulder.y ? shoulder.y - around.minPoint().y : around.maxPoint().y - shoulder.y;
    return box.maxPoint().x - box.minPoint().x > std::max(AnyFooting, reach);
}

// As an arm over the rails or a platform's deck does, whatever the formation under them does.
bool KeepsHeightOverRails(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                          const AcGePoint2d& foot) {
    const auto track = FindAxisPoint(profile);
    AcGeBoundBlock2d box;
    if (!IsBesideTrack(profile) || !track || !element.GetBoundBlock(box)) return false;
    const double middle = track->position.x;
    return box.minPoint().y >= foot.y && box.minPoint().x < middle + ClearOfTrack &&
           box.maxPoint().x > middle - ClearOfTrack;
}

// The corner of the shoulder or of a track's formation, or the foot beside the track, on which all these hang
// that touch the element. None where there are none, or where they part when the road gets wider.
std::optional<BasePoint> FindSharedBase(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                                        const std::vector<const c_RuMnPrElement*>& touching) {
    std::optional<BasePoint> shared;
    for (const c_RuMnPrElement* const other : touching) {
        const auto base = FindBaseInRoad(profile, *other);
        if (!base || IsAxisPoint(profile, base->reference) ||
            KeepsHeightOverRails(profile, element, base->position))
            return std::nullopt;
        if (IsTooLongFor(element, *other, base->position)) continue;
        if (shared && shared->reference != base->reference) return std::nullopt;
        shared = base;
    }
    return shared;
}

// Under the shoulder and the slopes.
bool IsBuried(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr double Cover = 0.3;  // metres
    AcGePoint2dArray outline, surface;
    element.GetPoints2d(outline);
    const auto isCovered = [&](const AcGePoint2d& corner) {
        return HeightOverTop(surface, corner).value_or(-Cover) <= -Cover;
    };
    return std::ranges::all_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& line) {
        if (!IsBermOrShoulder(line) && !IsSlope(line)) return true;
        surface.clear();
        line.GetPoints2d(surface);
        return std::ranges::all_of(outline, isCovered);
    });
}

bool StandsOn(const c_RuMnPrElement& other, const c_RuMnPrElement& element) {
    constexpr double Overlap = 0.1;  // metres
    AcGeBoundBlock2d box, below;
    if (!element.GetBoundBlock(box) || !other.GetBoundBlock(below)) return false;
    const double middle = (box.minPoint().x + box.maxPoint().x) / 2;
    return box.minPoint().y > below.maxPoint().y - Overlap && below.minPoint().x <= middle &&
           middle <= below.maxPoint().x;
}

// As its backfill, or the gravel that drains it. A trench or a gully beside a wall is lower.
bool LeansOn(const c_RuMnPrElement& other, const c_RuMnPrElement& element) {
    constexpr double Unevenness = 0.3, Least = 1.6, WidestPost = 0.25;  // metres
    AcGeBoundBlock2d wall, box;
    if (!other.GetBoundBlock(wall) || !element.GetBoundBlock(box)) return false;
    const AcGePoint2d low = box.minPoint(), high = box.maxPoint();
    const double height = wall.maxPoint().y - wall.minPoint().y;
    return std::abs(low.y - wall.minPoint().y) < Unevenness && high.y < wall.maxPoint().y + Unevenness &&
           high.y - low.y > std::max(Least, height * 2 / 3) && high.x - low.x > WidestPost;
}

// A lamp or a noise barrier on the shoulder stands there for the road, though a wall holds that.
bool IsHighOverShoulder(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr double HighestParapet = 1.5, OnSurface = 0.1;  // metres
    AcGeBoundBlock2d box;
    AcGePoint2dArray outline, surface;
    if (!element.GetBoundBlock(box) || box.maxPoint().y - box.minPoint().y <= HighestParapet) return false;
    element.GetPoints2d(outline);
    const auto isOnSurface = [&](const AcGePoint2d& corner) {
        const auto height = HeightOverTop(surface, corner);
        return height && std::abs(*height) <= OnSurface;
    };
    return std::ranges::any_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& line) {
        surface.clear();
        return IsBermOrShoulder(line) && line.GetPoints2d(surface) > 0 &&
               std::ranges::any_of(outline, isOnSurface);
    });
}

// As its footing, or the drain behind it, also on the footing that was drawn in one with the wall. A sewer or
// a duct higher up lies there for the road.
bool LiesAtFootOf(const c_RuMnPrElement& other, const c_RuMnPrElement& element) {
    constexpr double Above = 0.3;  // metres
    AcGeBoundBlock2d box, wall;
    if (!element.GetBoundBlock(box) || !other.GetBoundBlock(wall)) return false;
    AcGePoint2dArray outline;
    other.GetPoints2d(outline);
    const double bottom = box.minPoint().y;
    const auto overHeel = HeightOverTop(outline, {(box.minPoint().x + box.maxPoint().x) / 2, bottom});
    return bottom < wall.minPoint().y + Above || (overHeel && std::abs(*overHeel) < Above);
}

// What comes out of the ground beside a wall, as a trench, a guard rail or a mast, is there for itself. So is
// a railing that was begun on a corner of the road.
bool IsPartOf(const c_RuMnPrElement& other, const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrPointReference below = FindPointBelow(*element.GetPointAt(FindHeldCorner(element)));
    if (!below.IsEmpty() && !IsOfUser(profile, below.elementType)) return false;
    AcGeBoundBlock2d box;
    if (!Touches(element, other) || !other.GetBoundBlock(box) || IsTooLongFor(element, other, box.maxPoint()))
        return false;
    if (StandsOn(other, element)) return !IsHighOverShoulder(profile, element);
    return LeansOn(other, element) || (LiesAtFootOf(other, element) && IsBuried(profile, element));
}

// Whether the element was dug for the other one: it passes close under that and rises beside it, not far off.
// On a hillside it may be open on one side, but rock or an old road falls, or goes on.
bool IsPitOf(const c_RuMnPrElement& other, const c_RuMnPrElement& element) {
    constexpr double MostBed = 1, Gap = 0.02, Unevenness = 0.3, LeastDepth = 0.3, WorkingSpace = 2;  // metres
    constexpr double FlattestSide = 1.5;  // metres aside for each one up
    AcGeBoundBlock2d foot, pit;
    AcGePoint2dArray upsideDown;
    if (!other.GetBoundBlock(foot) || !element.GetBoundBlock(pit)) return false;
    element.GetPoints2d(upsideDown);
    for (AcGePoint2d& corner : upsideDown) corner.y = -corner.y;

    const AcGePoint2d low = foot.minPoint(), high = foot.maxPoint();
    const double width = high.x - low.x;
    const auto height = HeightOverTop(upsideDown, {low.x + width / 2, 0});
    if (width > AnyFooting || pit.maxPoint().x - pit.minPoint().x < width + Gap || !height ||
        *height > low.y + Gap || *height < low.y - MostBed)
        return false;
    const double reach = WorkingSpace + FlattestSide * (pit.maxPoint().y - *height);
    return pit.minPoint().y > *height - Unevenness && pit.maxPoint().y > low.y + LeastDepth &&
           pit.minPoint().x > low.x - reach && pit.maxPoint().x < high.x + reach;
}

// An open line, as no part of the wall itself is.
bool IsPit(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    const auto isOf = [&](const c_RuMnPrElement* other) { return IsPitOf(*other, element); };
    return !element.GetFirstPoint()->GetPositionRef().isEqualTo(element.GetLastPoint()->GetPositionRef()) &&
           std::ranges::any_of(FindOthersOfUser(profile, element), isOf);
}

// Also parts of parts. What else lies in a pit is there for itself, as a sewer.
std::vector<const c_RuMnPrElement*> FindPartsOf(const c_RuMnPrElement& wall, const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> parts{&wall};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (IsPit(profile, *parts[i])) continue;
        for (const c_RuMnPrElement* const other : FindOthersOfUser(profile, wall))
            if (std::ranges::count(parts, other) == 0 &&
                (IsPitOf(*parts[i], *other) || IsPartOf(*parts[i], *other, profile)))
                parts.push_back(other);
    }
    parts.erase(parts.begin());
    return parts;
}

// As the one does of which it is a part.
void EndWithWall(c_RuMnPrElement& element, const c_RuMnPrElement& placed, const c_RuMnPrProfil& profile) {
    for (const c_RuMnPrElement* const other : FindOthersOfUser(profile, element))
        if (const auto conditions = FindConditions(*other);
            !conditions.empty() && !IsPit(profile, *other) &&
            (IsPitOf(*other, placed) || (IsWall(profile, *other) && IsPartOf(*other, placed, profile))))
            return DrawOnlyWhere(conditions, element);
}

// Also where there is no such slope as here. In cuts a shoulder is narrower than in fills, but begins at the
// same place.
std::optional<BasePoint> FindInnerCorner(const c_RuMnPrProfil& profile, const BasePoint& base) {
    const c_RuMnPrElement* line = profile.FindElement(base.reference.elementType);
    if (!line || !(IsSlope(*line) || IsBermOrShoulder(*line))) return base;
    while (line && !IsBermOrShoulder(*line))
        line = profile.FindElement(FindPointBelow(*line->GetFirstPoint()).elementType);
    if (!line) return std::nullopt;
    return BasePoint{line->GetFirstPointReference(), line->GetFirstPoint()->GetPositionRef()};
}

// A part goes with its wall. What goes on where that ends with its slope, as a sewer in the backfill, goes
// with others that do, or stays beside the carriageway.
std::optional<BasePoint> FindBaseWithOthers(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                                            const c_RuMnPrElement& placed) {
    auto whole = element.Clone();
    EndWithSlope(*whole, profile);
    EndWithWall(*whole, placed, profile);
    const bool goesOn = FindConditions(*whole).empty();
    const auto partsFrom = [&](const c_RuMnPrElement* other) {
        return FindConditions(*other).empty() != goesOn;
    };
    auto touching = FindTouching(profile, placed);
    const bool isAlone = std::ranges::all_of(touching, partsFrom);
    if (!isAlone) std::erase_if(touching, partsFrom);
    const auto base = FindSharedBase(profile, placed, touching);
    return base && goesOn && isAlone ? FindInnerCorner(profile, *base) : base;
}

}  // namespace

void StandWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis) return;
    const auto placed = PlacedCopy(element, profile);
    AcGePoint2dArray outline;
    if (placed->GetPoints2d(outline) == 0) return;
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    if (left.x <= axis->position.x && axis->position.x <= right.x) return;

    std::vector<BasePoint> free;
    bool hasFoot = false, isHeld = false;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& corner = *element.GetPointAt(i);
        const DirectedPoint* const built = DirectedPoint::Cast(&corner);
        if (!built) return;
        const bool isAtAxis = IsAxisPoint(profile, built->basePoint);
        const bool isFoot = isAtAxis && AsFoot(&corner) && !IsBesideTrack(profile);
        hasFoot |= isFoot;
        if (isFoot || IsFreeCorner(profile, corner))
            free.push_back({element.GetPointReferenceAt(i), outline[i]});
        else if (isAtAxis || !IsOfUser(profile, built->basePoint.elementType))
            return;
        else
            isHeld |= built->basePoint.elementType != element.GetElemTipId();
    }
    const bool isBetween = hasFoot && isHeld;  // the road and another element, as paving up to a kerb
    const auto base =
        free.empty() || isBetween ? std::nullopt : FindBaseWithOthers(profile, element, *placed);
    if (!base) return;
    for (const BasePoint& corner : free) {
        const auto* const foot = AsFoot(element.FindPointById(corner.reference.pointId));
        element.ReplacePoint(corner.reference, RebuiltPoint(foot, corner.position, base));
    }
}

void EndWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    if (!IsLine(element.GetKind()) || !profile.GetProfilDef() ||
        std::ranges::none_of(profile.GetElements().Items(), IsBermOrShoulder))
        return;
    const auto placed = PlacedCopy(element, profile);
    if (FindConditions(element).empty()) EndWithWall(element, *placed, profile);
    const auto conditions = FindConditions(element);
    if (conditions.empty()) return;
    for (const c_RuMnPrElement* const part : FindPartsOf(*placed, profile)) {
        if (!FindConditions(*part).empty()) continue;
        auto changed = DefinitionOf(*part)->Clone();
        DrawOnlyWhere(conditions, *changed);
        AddToSection(profile, std::move(changed));
    }
}

std::vector<const c_RuMnPrElement*> FindPartsEndingWith(const c_RuMnPrElemTipIdArray& walls,
                                                        const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> ending;
    for (const c_RuMnPrElemTipId& type : walls) {
        const c_RuMnPrElement* const wall = profile.FindElement(type);
        if (!wall || FindConditions(*wall).empty()) continue;
        for (const c_RuMnPrElement* const part : FindPartsOf(*wall, profile))
            if (!walls.Contains(part->GetElemTipId()) && !FindConditions(*part).empty())
                ending.push_back(DefinitionOf(*part));
    }
    return ending;
}

void EndAlike(const c_RuMnPrElement& part, const c_RuMnPrProfil& section) {
    const c_RuMnPrElement* const copied = section.FindTmplElement(part.GetElemTipId());
    if (!copied || !FindConditions(*copied).empty()) return;
    auto ended = copied->Clone();
    DrawOnlyWhere(FindConditions(part), *ended);
    if (HaveSameDefinition(*ended, part)) AddToSection(section, std::move(ended));
}
