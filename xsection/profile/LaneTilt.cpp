/*
 * Gives the points of a road surface new heights after some of them have been bound to heights
 * from elsewhere. TiltLanes calculates the surface, picks out the points that keep their height,
 * and replaces those between them by points with the old X and an interpolated Y. Its helpers work
 * on indexes into one list of places, which must match the surface's own order of points.
 * IsLaneJoint and IsTilted also recognise points that were replaced before, so a surface can be
 * tilted again.
 */
#include "xsection/profile/LaneTilt.h"

#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"

namespace {

// That of the element on which it stands, or of a grade line.
bool HasOwnHeight(const c_RuMnPrElemPoint& point, const c_RuMnPrElemTipId& surface) {
    // A separate point without a line for its Y doesn't count, so one that got a plain number from
    // AtHeight can be moved by a later call.
    if (const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        return moved->GetYConstructionLine();
    const DirectedPoint* const directed = DirectedPoint::Cast(&point);
    return directed && directed->basePoint.elementType != surface;
}

std::unique_ptr<c_RuMnPrElemPoint> AtHeight(const c_RuMnPrElemPoint& point, double height) {
    auto moved = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    // An already separate point is copied rather than wrapped, so its X keeps one source however
    // often the surface is tilted. IsLaneJoint looks just one level into xSource and relies on
    // that.
    if (const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        *moved = *separate;
    else
        moved->SetXFromPoint(point.Clone());
    moved->SetY(height);
    return moved;
}

double HeightBetween(const AcGePoint2d& from, const AcGePoint2d& to, double x) {
    // Equal X would divide by zero, so the first height stands. From (0, 0) to (4, -0.1), an X of
    // 1 is a quarter of the way and gives -0.025.
    return from.x == to.x ? from.y : std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x));
}

// The carriageway's edges inside of lanes with these outer edges, by their place in the surface.
std::vector<int> FindInnerEdges(const c_RuMnPrElement& surface, const AcGePoint2dArray& places,
                                const std::vector<c_RuMnPrPointReference>& laneEdges) {
    constexpr double LeastWidth = 0.01;  // a narrower lane would stand up like a kerb
    std::vector<int> inner;
    for (const c_RuMnPrPointReference& edge : laneEdges) {
        const bool isOfSurface = edge.elementType == surface.GetElemTipId();
        const int outer = isOfSurface ? surface.FindPointIndex(surface.FindPointById(edge.pointId)) : -1;
        if (outer < 0) continue;
        // This takes the points to run from left to right. With X of -7, -3.5, 0 and 3.5, outer
        // edge 0 gives 1 and outer edge 3 gives 2.
        const int next = places[outer].x < 0 ? outer + 1 : outer - 1;
        if (next >= 0 && next < std::ssize(places) &&
            std::abs(places[outer].x - places[next].x) >= LeastWidth)
            inner.push_back(next);
    }
    return inner;
}

std::optional<int> FindLaneJoint(const c_RuMnPrElementArray& elements, const c_RuMnPrElement& surface) {
    for (int i = 0; i < surface.GetPointCount(); ++i)
        if (IsLaneJoint(elements, surface.GetPointReferenceAt(i))) return i;
    return std::nullopt;
}

}  // namespace

void TiltLanes(c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& type,
               const std::vector<c_RuMnPrPointReference>& laneEdges) {
    c_RuMnPrElement* const surface = elements.FindElement(type);
    if (!surface) return;
    surface->Calculate(&elements, true);
    // Read once, before any point is replaced, so all heights below are interpolated from the same
    // state.
    AcGePoint2dArray places;
    surface->GetPoints2d(places);

    const std::vector<int> innerEdges = FindInnerEdges(*surface, places, laneEdges);
    const std::optional<int> joint = FindLaneJoint(elements, *surface);
    const WithoutIds withoutIds;
    const auto putAt = [&](int index, double height) {
        surface->ReplacePoint(surface->GetPointReferenceAt(index),
                              AtHeight(*surface->GetPointAt(index), height));
    };
    std::vector<int> given;
    // The joint would pass HasOwnHeight through its grade line, so it is left out by index. An
    // empty optional is unequal to every i and leaves out nothing.
    for (int i = 0; i < std::ssize(places); ++i)
        if (std::ranges::find(innerEdges, i) != innerEdges.end() ||
            (i != joint && HasOwnHeight(*surface->GetPointAt(i), type)))
            given.push_back(i);
    // The other edge stays where it was built, though it hung on the joint.
    if (joint && !given.empty() && (given.front() > *joint || given.back() < *joint)) {
        // With three points, the joint at 1 and given {2}, edge is 0 and given becomes {0, 2}, so
        // the joint is interpolated. Inserting at that end keeps given ascending, as the loop
        // below needs.
        const int edge = given.front() > *joint ? 0 : static_cast<int>(places.size()) - 1;
        putAt(edge, places[edge].y);
        given.insert(edge == 0 ? given.begin() : given.end(), edge);
    }
    for (std::size_t k = 1; k < given.size(); ++k) {
        const AcGePoint2d &from = places[given[k - 1]], &to = places[given[k]];
        for (int i = given[k - 1] + 1; i < given[k]; ++i) putAt(i, HeightBetween(from, to, places[i].x));
    }
}

bool IsLaneJoint(const c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& point) {
    const c_RuMnPrElement* const surface = elements.FindElement(point.elementType);
    const c_RuMnPrElemPoint* found = elements.FindPoint(point);
    // A joint that was tilted before is now a separate point. Its directed point survives as the
    // source of X, and without this step a second tilt would not recognise it.
    if (found && IsTilted(*found))
        found = static_cast<const c_RuMnPrElemPointSeparateXY*>(found)->xSource.point.get();
    const DirectedPoint* const crown = DirectedPoint::Cast(found);
    if (!crown || crown->basePoint.elementType == point.elementType) return false;
    const c_RuMnPrElement* const gradeLinePoint = elements.FindElement(crown->basePoint.elementType);
    AcGePoint2dArray places;
    surface->GetPoints2d(places);
    // The product tells whether the surface lies on one side of the axis. Ends at -12 and -4 give
    // 48, a joint; ends at -4 and 4 give -16, an ordinary crown.
    return gradeLinePoint && gradeLinePoint->GetPointCount() == 1 && !places.empty() &&
           places.front().x * places.back().x >= 0;
}

bool IsTilted(const c_RuMnPrElemPoint& point) {
    const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point);
    return moved && moved->xSource.point && !moved->ySource.point && !moved->ySource.line;
}
