/*
 * Notes, for an edited surface, the corners between the inner and outer edge of each additional
 * lane, with their offset from the inner edge and the lane's width. When the surface goes to
 * another section, FitTo compares that width with the lane there and lays each affected corner
 * anew in the copy. Offsets are added up from the definitions of the steps, but the other
 * section's width is taken from positions, so the surface shown there must be calculated before.
 */
#include "xsedit/elements/CornersInLanes.h"

#include "xsection/elements/EditedElement.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/StepHeading.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"

#include <algorithm>

namespace {

using Step = c_RuMnPrElemPointVector;

// Widths that differ by less than this count as equal, and a lane narrower than this as none.
constexpr double Rounding = 1e-6;

bool HasLaneAt(const c_RuMnPrProfil& section, const c_RuMnPrPointReference& edge) {
    return std::ranges::any_of(section.GetDodatnaOsRedefinicije(), [&](const auto& redefinition) {
        return redefinition.kind == ElementPointMode::Lane && redefinition.horizontal &&
               redefinition.point == edge;
    });
}

// To the right; 0 where there is none.
double LaneWidth(const c_RuMnPrProfil& section, const c_RuMnPrElement& surface, const Step& laneEdge) {
    // The width carries a sign: with the inner edge at x = -4 and the outer at x = -7 it is -3.
    // Whoever compares it with an offset has to take absolute values.
    const c_RuMnPrPointReference edge = surface.GetPointReference(laneEdge.GetId());
    const c_RuMnPrElemPoint* const inner = surface.FindPointById(laneEdge.basePoint.pointId);
    const c_RuMnPrElemPoint* const outer = surface.FindPointById(edge.pointId);
    return inner && outer && HasLaneAt(section, edge) ? outer->GetPositionRef().x - inner->GetPositionRef().x
                                                      : 0;
}

int IndexOf(const c_RuMnPrElement& element, std::int32_t id) {
    return element.FindPointIndex(element.FindPointById(id));
}

// None where the step's end follows from other points.
std::optional<AcGeVector2d> WayOf(const Step& step) {
    const auto run = RunOf(step);
    const AcGeVector2d& way = step.direction.vector;
    // The direction is stretched until its x equals the run: (2, 1) with a run of 3 becomes (3,
    // 1.5). A vertical direction has no such factor and would divide by zero, so it gives none.
    const bool isKnown = run && step.direction.mode == c_RuMnPrPointDirection::Mode::Vector && way.x != 0;
    return isKnown ? std::optional(way * (*run / way.x)) : std::nullopt;
}

// From one corner to another that is built on it, step by step.
std::optional<AcGeVector2d> WayFrom(int start, const c_RuMnPrElement& element, int corner) {
    AcGeVector2d way;
    // Goes backwards from the corner to its base points and adds up their ways until it meets the
    // start. The step count ends a chain that would run in a circle, and a base point on another
    // element breaks it off, as its index would mean nothing here.
    for (int steps = 0; corner >= 0 && steps < element.GetPointCount(); ++steps) {
        if (corner == start) return way;
        const auto* const step = dynamic_cast<const Step*>(element.GetPointAt(corner));
        const auto further = step ? WayOf(*step) : std::nullopt;
        if (!further || step->basePoint.elementType != element.GetElemTipId()) break;
        way = way + *further;
        corner = IndexOf(element, step->basePoint.pointId);
    }
    return std::nullopt;
}

}  // namespace

CornersInLanes::CornersInLanes(const c_RuMnPrElement& surface, const c_RuMnPrProfil& section)
    : m_surface(surface) {
    const auto* const edited = dynamic_cast<const EditedElement*>(&surface);
    // Without laid points there is nothing to compare with, so the list stays empty and FitTo
    // changes nothing.
    if (!edited) return;
    for (const auto& laid : edited->GetLaid()) {
        const auto* const edge = dynamic_cast<const Step*>(laid.get());
        if (!edge || !HasLaneAt(section, surface.GetPointReference(edge->GetId()))) continue;
        // The outer edge can come before the inner one in the order of points, hence min and max
        // below. With indexes 2 and 5 the corners 3 and 4 are looked at, and the edges themselves
        // are not. A corner whose way can't be followed back to the inner edge is passed over.
        const int inner = IndexOf(surface, edge->basePoint.pointId), outer = IndexOf(surface, edge->GetId());
        const auto lane = WayFrom(inner, surface, outer);
        if (!lane || std::abs(lane->x) < Rounding) continue;  // its width isn't the user's
        for (int i = std::min(inner, outer) + 1; i < std::max(inner, outer); ++i)
            if (const auto way = WayFrom(inner, surface, i))
                m_corners.push_back({surface.GetPointAt(i)->GetId(), *edge, lane->x, *way});
    }
}

void CornersInLanes::FitTo(const c_RuMnPrProfil& section, const c_RuMnPrElement& shown,
                           c_RuMnPrElement& copy) const {
    for (const auto& [id, laneEdge, laneWidth, way] : m_corners) {
        const c_RuMnPrElemPoint* const corner = copy.FindPointById(id);
        // A corner that is missing in the copy, or is defined otherwise there than in the surface,
        // is left as it is. The surface is asked again here, so it must still have the points it
        // had in the constructor.
        const bool isCopied = corner && HaveSameDefinition(*corner, *m_surface.FindPointById(id));
        const double width = LaneWidth(section, shown, laneEdge);
        if (!isCopied || std::abs(width - laneWidth) < Rounding) continue;

        const c_RuMnPrPointReference edge = copy.GetPointReference(laneEdge.GetId());
        // A corner drawn 2.0 out in a lane of 3.0 keeps its offset where the lane is 2.5 wide, but
        // goes to the outer edge where it is 1.5. Without a lane the width is 0, which puts it on
        // the edge as well.
        const bool isInside = std::abs(way.x) <= std::abs(width);
        auto step = std::make_unique<Step>(isInside ? laneEdge.basePoint : edge);
        if (isInside) {
            step->SetDirection(way);
            step->SetLength(way.length());
        } else {
            // The edge gets its laid definition back before the corner is built on it. If the edge
            // were still built on that corner, the two would depend on each other.
            copy.ReplacePoint(edge, laneEdge.Clone());
        }
        copy.ReplacePoint(copy.GetPointReference(id), std::move(step));
    }
}
