#include "xsedit/elements/PartsOfStructure.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/geometry/CurveOperations.h"
#include "road/sections/SectionProblems.h"
#include "xsection/elements/LineKinds.h"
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
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
        const c_RuMnPrElement* const other = profile.FindElement(type);
        if (type == element.GetElemTipId() || !other || !IsLine(other->GetKind()) ||
            !IsWall(profile, *other) || !IsOfUser(profile, type) || !Touches(element, *other))
            continue;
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
