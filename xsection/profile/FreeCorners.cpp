#include "xsection/profile/FreeCorners.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

// The element that each calculation lays into a section: its one point, number 1, is where both meet.
constexpr std::string_view AxisPoint = "OS1";

// None for one that follows something.
std::optional<double> FixedHeightOf(const CoordinateSource& source) {
    if (source.line || (source.point && source.point->GetKind() != PointKind::Fixed)) return std::nullopt;
    return source.point ? source.point->GetPositionRef().y : source.value;
}

// Null for a point that needn't be tied.
std::unique_ptr<c_RuMnPrElemPoint> Tied(const c_RuMnPrElemPoint& point, const BasePoint& axis) {
    if (point.GetKind() == PointKind::Fixed) return axis.StepTo(point.GetPositionRef());
    const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    const auto height = separate ? FixedHeightOf(separate->ySource) : std::nullopt;
    if (!height) return nullptr;
    auto tied = std::make_unique<c_RuMnPrElemPointSeparateXY>(*separate);
    tied->SetYFromPoint(axis.StepTo({0, *height}));
    return tied;
}

}  // namespace

std::unique_ptr<c_RuMnPrElemPointVector> BasePoint::StepTo(const AcGePoint2d& place) const {
    auto step = std::make_unique<c_RuMnPrElemPointVector>(reference);
    step->SetDirection(place - position);
    step->SetLength(position.distanceTo(place));
    return step;
}

std::optional<BasePoint> FindAxisPoint(const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const type = types ? types->FindByName(AxisPoint) : nullptr;
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    double height = 0;
    if (!type || !section || !section->GetNiveletaHeight(height)) return std::nullopt;
    return BasePoint{{type->id, 1}, {0, height}};
}

std::unique_ptr<c_RuMnPrElemPoint> MakeFreeCorner(const c_RuMnPrProfil& profile, const AcGePoint2d& place) {
    if (const auto axis = FindAxisPoint(profile)) return axis->StepTo(place);
    return std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y);
}

bool IsFreeCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& point) {
    if (point.GetKind() == PointKind::Fixed) return true;
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    if (!step || step->distanceMode != c_RuMnPrElemPointVector::DistanceMode::Length) return false;
    const auto axis = FindAxisPoint(profile);
    return axis && step->basePoint == axis->reference;
}

void TieToGradeLine(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    for (int i = 0; axis && i < element.GetPointCount(); ++i)
        if (auto tied = Tied(*element.GetPointAt(i), *axis))
            element.ReplacePoint(element.GetPointReferenceAt(i), std::move(tied));
}
