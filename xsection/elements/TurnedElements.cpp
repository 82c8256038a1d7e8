/*
 * Mirrors the elements of a profile from left to right by changing the sign of x, and reverses the
 * order of the points in a single element. Mirroring runs from the profile through its templates
 * to the active points of each element, where the kind of point decides what else holds an x.
 * Points that contain other points send these through the same function, so the work goes down to
 * any depth. Reversing is a separate step, which leaves the positions alone.
 */
#include "xsection/elements/TurnedElements.h"

#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/GlobalPoints.h"
#include "xsection/profile/Profile.h"

namespace {

void TurnRound(c_RuMnPrElemPoint& point);

void TurnStepRound(c_RuMnPrElemPointVector& step) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    // A reference, so both branches below change the step itself. For DeltaX, direction (0, 1)
    // counts as right; a mere change of sign would leave it so, hence it becomes (-1, 0).
    AcGeVector2d& way = step.direction.vector;
    // A step aside goes to the right when its direction points to neither side.
    if (step.distanceMode == DeltaX && way.x == 0)
        way = {-1, 0};
    else
        way.x = -way.x;
    // An absolute x is itself a coordinate and is mirrored, 3 to -3. In the other modes the value
    // stays, since the direction has already turned.
    if (step.distanceMode == AbsoluteX) step.value = -step.value;
}

void TurnAlternativesRound(c_RuMnPrElemPointIf& point) {
    for (int i = 0; i < std::ssize(point.GetAlternatives()); ++i) {
        // Alternatives are handed out as copies, so the turned copy has to be put back under the
        // same index.
        auto alternative = point.CopyAlternativePoint(i);
        TurnRound(*alternative);
        point.ReplaceAlternativePoint(i, std::move(alternative));
    }
}

void TurnCoordinatesRound(c_RuMnPrElemPointSeparateXY& point) {
    point.xSource.value = -point.xSource.value;
    for (CoordinateSource* const source : {&point.xSource, &point.ySource})
        if (source->point) TurnRound(*source->point);
}

void TurnRound(c_RuMnPrElemPoint& point) {
    // The stored position is mirrored for every kind, the definition only below: (3.5, 0.2)
    // becomes (-3.5, 0.2).
    point.SetPosition(-point.GetPositionRef().x, point.GetPositionRef().y);
    switch (point.GetKind()) {
        case PointKind::Vector:
            return TurnStepRound(static_cast<c_RuMnPrElemPointVector&>(point));
        case PointKind::Intersection: {
            AcGeVector2d& way = static_cast<c_RuMnPrElemPointIntersect&>(point).direction.vector;
            way.x = -way.x;
            return;
        }
        case PointKind::GlobalIntersection: {
            AcGeVector2d& way = static_cast<c_RuMnPrElemPointGlIntersect&>(point).direction;
            way.x = -way.x;
            return;
        }
        case PointKind::RayIntersection: {
            auto& crossing = static_cast<c_RuMnPrElemPointIntersect_Vector&>(point);
            crossing.firstDirection.x = -crossing.firstDirection.x;
            crossing.secondDirection.x = -crossing.secondDirection.x;
            return;
        }
        case PointKind::SeparateXY:
            return TurnCoordinatesRound(static_cast<c_RuMnPrElemPointSeparateXY&>(point));
        case PointKind::Conditional:
            return TurnAlternativesRound(static_cast<c_RuMnPrElemPointIf&>(point));
        case PointKind::Fixed:
        case PointKind::Global:
        case PointKind::Middle:
        case PointKind::ElementIntersection:
            return;
    }
}

}  // namespace

void TurnRound(c_RuMnPrProfil& profile) {
    for (int i = 0; i < profile.GetTmplCount(); ++i)
        for (c_RuMnPrElement& element : profile.GetTmpl(i)->GetElements().Items())
            for (const auto& point : element.GetActivePointArray()) TurnRound(*point);
}

void ReversePoints(c_RuMnPrElement& element) {
    std::vector<std::unique_ptr<c_RuMnPrElemPoint>> points;
    while (const c_RuMnPrElemPoint* const last = element.GetLastPoint()) {
        // Cloned before the removal, because the element owns its points.
        points.push_back(last->Clone());
        element.RemovePoint(element.GetLastPointReference());
    }
    // The numbers are noted before the points are moved away and set again after the last is
    // added, so they hold whatever AddPoint assigns: 4, 7, 9 becomes 9, 7, 4.
    std::vector<std::int32_t> ids;
    for (auto& point : points) {
        ids.push_back(point->GetId());
        element.AddPoint(std::move(point));
    }
    for (std::size_t i = 0; i < ids.size(); ++i) element.GetPointAt(int(i))->SetId(ids[i]);
}
