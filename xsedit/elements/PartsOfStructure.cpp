#include "xsedit/elements/PartsOfStructure.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/geometry/CurveOperations.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// On which the element's first corner hangs in the end, whatever lies between: a corner of one of the road's
// lines, or the axis.
std::optional<BasePoint> FindBaseInRoad(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr int MostSteps = 1000;  // should corners of a damaged file hang on each other
    c_RuMnPrPointReference corner = element.GetFirstPointReference();
    for (int i = 0; i < MostSteps; ++i) {
        const c_RuMnPrElement* const line = profile.FindElement(corner.elementType);
        const c_RuMnPrElemPoint* const point = profile.FindPoint(corner);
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

// All of the user's, but for long ones.
std::vector<const c_RuMnPrElement*> FindTouching(const c_RuMnPrProfil& profile,
                                                 const c_RuMnPrElement& element) {
    std::vector<const c_RuMnPrElement*> touching;
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
        const c_RuMnPrElement* const other = profile.FindElement(type);
        if (type != element.GetElemTipId() && other && IsLine(other->GetKind()) && IsWall(profile, *other) &&
            IsOfUser(profile, type) && Touches(element, *other))
            touching.push_back(other);
    }
    return touching;
}

// A footing may be as wide as its wall is deep, and a sign's panel as its post is high. What is longer lies
// there by itself, as rock or a pipe that a post happens to reach.
bool IsTooLongFor(const c_RuMnPrElement& part, const c_RuMnPrElement& other, const AcGePoint2d& shoulder) {
    constexpr double AnyFooting = 3;  // metres
    AcGeBoundBlock2d box, around;
    if (!part.GetBoundBlock(box) || !other.GetBoundBlock(around)) return false;
    const double reach =
        box.minPoint().y < shoulder.y ? shoulder.y - around.minPoint().y : around.maxPoint().y - shoulder.y;
    return box.maxPoint().x - box.minPoint().x > std::max(AnyFooting, reach);
}

// The shoulder's corner on which all hang that touch the element. None where there are none, or where they
// part when the road gets wider.
std::optional<BasePoint> FindSharedBase(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    std::optional<BasePoint> shared;
    for (const c_RuMnPrElement* const other : FindTouching(profile, element)) {
        const auto base = FindBaseInRoad(profile, *other);
        const c_RuMnPrElement* const strip =
            base ? profile.FindElement(base->reference.elementType) : nullptr;
        if (!strip || !IsBermOrShoulder(*strip)) return std::nullopt;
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

// What comes out of the ground beside a wall, as a trench, a guard rail or a mast, is there for itself. So is
// a railing that was begun on a corner of the road.
bool IsPartOf(const c_RuMnPrElement& other, const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrPointReference below = FindPointBelow(*element.GetFirstPoint());
    if (!below.IsEmpty() && !IsOfUser(profile, below.elementType)) return false;
    AcGeBoundBlock2d box;
    return other.GetBoundBlock(box) && !IsTooLongFor(element, other, box.maxPoint()) &&
           (StandsOn(other, element) || IsBuried(profile, element));
}

// Also parts of parts.
std::vector<const c_RuMnPrElement*> FindPartsOf(const c_RuMnPrElement& wall, const c_RuMnPrProfil& profile) {
    std::vector<const c_RuMnPrElement*> parts{&wall};
    for (std::size_t i = 0; i < parts.size(); ++i)
        for (const c_RuMnPrElement* const other : FindTouching(profile, *parts[i]))
            if (std::ranges::count(parts, other) == 0 && other->GetElemTipId() != wall.GetElemTipId() &&
                IsPartOf(*parts[i], *other, profile))
                parts.push_back(other);
    parts.erase(parts.begin());
    return parts;
}

}  // namespace

void StandWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || dynamic_cast<const MeasuredSection*>(profile.GetProfilDef())) return;
    const auto placed = PlacedCopy(element, profile);
    AcGePoint2dArray outline;
    if (placed->GetPoints2d(outline) == 0) return;
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    if (left.x <= axis->position.x && axis->position.x <= right.x) return;

    std::vector<BasePoint> free;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPoint& corner = *element.GetPointAt(i);
        const DirectedPoint* const built = DirectedPoint::Cast(&corner);
        if (!built) return;
        if (IsFreeCorner(profile, corner))
            free.push_back({element.GetPointReferenceAt(i), outline[i]});
        else if (IsAxisPoint(profile, built->basePoint) || !IsOfUser(profile, built->basePoint.elementType))
            return;
    }
    const auto base = free.empty() ? std::nullopt : FindSharedBase(profile, *placed);
    if (!base) return;
    for (const BasePoint& corner : free)
        element.ReplacePoint(corner.reference, base->OnAnyOfChoice(base->StepTo(corner.position)));
}

void EndWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    if (!IsLine(element.GetKind()) || !profile.GetProfilDef() ||
        std::ranges::none_of(profile.GetElements().Items(), IsBermOrShoulder))
        return;
    const auto placed = PlacedCopy(element, profile);
    if (const auto conditions = FindConditions(element); !conditions.empty()) {
        for (const c_RuMnPrElement* const part : FindPartsOf(*placed, profile)) {
            if (!FindConditions(*part).empty()) continue;
            auto changed = DefinitionOf(*part)->Clone();
            DrawOnlyWhere(conditions, *changed);
            AddToSection(profile, std::move(changed));
        }
        return;
    }
    for (const c_RuMnPrElement* const other : FindTouching(profile, *placed))
        if (const auto conditions = FindConditions(*other);
            !conditions.empty() && IsPartOf(*other, *placed, profile))
            return DrawOnlyWhere(conditions, element);
}
