#include "xsedit/elements/PartsOfStructure.h"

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

// The shoulder's corner on which all hang that touch the element. None where there are none, or where they
// part when the road gets wider.
std::optional<BasePoint> FindSharedBase(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr double Touching = 0.05;  // metres
    AcGeBoundBlock2d around, box;
    if (!element.GetBoundBlock(around)) return std::nullopt;
    around.grow(Touching);
    std::optional<BasePoint> shared;
    for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
        const c_RuMnPrElement* const other = profile.FindElement(type);
        if (type == element.GetElemTipId() || !other || !IsLine(other->GetKind()) ||
            !IsWall(profile, *other) || !IsOfUser(profile, type) || !other->GetBoundBlock(box) ||
            around.isDisjoint(box))
            continue;
        const auto base = FindBaseInRoad(profile, *other);
        const c_RuMnPrElement* const strip =
            base ? profile.FindElement(base->reference.elementType) : nullptr;
        if (!strip || !IsBermOrShoulder(*strip)) return std::nullopt;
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
