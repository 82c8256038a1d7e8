#include "xsection/profile/LaneTilt.h"

#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"

namespace {

// That of the element on which it stands, or of a grade line.
bool HasOwnHeight(const c_RuMnPrElemPoint& point, const c_RuMnPrElemTipId& surface) {
    if (const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        return moved->GetYConstructionLine();
    const DirectedPoint* const directed = DirectedPoint::Cast(&point);
    return directed && directed->basePoint.elementType != surface;
}

std::unique_ptr<c_RuMnPrElemPoint> AtHeight(const c_RuMnPrElemPoint& point, double height) {
    auto moved = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    moved->SetXFromPoint(point.Clone());
    moved->SetY(height);
    return moved;
}

double HeightBetween(const AcGePoint2d& from, const AcGePoint2d& to, double x) {
    return from.x == to.x ? from.y : std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x));
}

// The carriageway's edges inside of additional lanes, by their place in the surface.
std::vector<int> FindInnerEdges(const c_RuMnPrElement& surface, const AcGePoint2dArray& places,
                                const std::vector<c_RuMnPrPointReference>& laneEdges) {
    constexpr double LeastWidth = 0.01;  // a narrower lane would stand up like a kerb
    std::vector<int> inner;
    for (const c_RuMnPrPointReference& edge : laneEdges) {
        const bool isOfSurface = edge.elementType == surface.GetElemTipId();
        const int outer = isOfSurface ? surface.FindPointIndex(surface.FindPointById(edge.pointId)) : -1;
        if (outer < 0) continue;
        const int next = places[outer].x < 0 ? outer + 1 : outer - 1;
        if (next >= 0 && next < std::ssize(places) &&
            std::abs(places[outer].x - places[next].x) >= LeastWidth)
            inner.push_back(next);
    }
    return inner;
}

}  // namespace

void TiltLanes(c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& type,
               const std::vector<c_RuMnPrPointReference>& laneEdges) {
    c_RuMnPrElement* const surface = elements.FindElement(type);
    if (!surface) return;
    surface->Calculate(&elements, true);
    AcGePoint2dArray places;
    surface->GetPoints2d(places);

    const std::vector<int> innerEdges = FindInnerEdges(*surface, places, laneEdges);
    const WithoutIds withoutIds;
    std::optional<int> from;
    for (int to = 0; to < std::ssize(places); ++to) {
        const bool isInnerEdge = std::ranges::find(innerEdges, to) != innerEdges.end();
        if (!isInnerEdge && !HasOwnHeight(*surface->GetPointAt(to), type)) continue;
        for (int i = from.value_or(to) + 1; i < to; ++i)
            surface->ReplacePoint(
                surface->GetPointReferenceAt(i),
                AtHeight(*surface->GetPointAt(i), HeightBetween(places[*from], places[to], places[i].x)));
        from = to;
    }
}

bool IsTilted(const c_RuMnPrElemPoint& point) {
    const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    return moved && moved->xSource.point && !moved->ySource.point && !moved->ySource.line;
}
