/*
 * Finds where two entities cross in plan by handing their plane curves to IntersectExtended and
 * keeping the points in the order given; the result is empty when either entity has no plane
 * curve.
 */
#include "platform/database/entities/Entity.h"
#include "platform/geometry/CurveOperations.h"

AcGePoint2dArray IntersectEntities(const AcDbEntity& first, const AcDbEntity& second, Extend extend) {
    const auto firstCurve = first.planCurve();
    const auto secondCurve = second.planCurve();
    if (!firstCurve || !secondCurve) return {};

    const bool extendFirst = extend == Extend::First || extend == Extend::Both;
    const bool extendSecond = extend == Extend::Second || extend == Extend::Both;
    AcGePoint2dArray places;
    for (const CurveCrossing2d& crossing :
         IntersectExtended(*firstCurve, extendFirst, *secondCurve, extendSecond))
        places.push_back(crossing.point);
    return places;
}
