// The plan of a road as a whole, and the lines of its axis.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/polylines/OffsetProfile.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Curves.h"
#include "platform/geometry/CurveOperations.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/Tangents.h"
#include "road/plan/AxisLabels.h"
#include "road/plan/BodyInPlan.h"
#include "road/plan/LabelPlaces.h"
#include "road/profile/ProfileParts.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/Widening.h"
#include "xsection/calc/SectionCalculation.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <set>

namespace {

// Draws up to three entities, the transitions and the arc between them, all linked to the same
// curve. A part that the curve doesn't have is skipped.
void DrawCurve(const c_RuMnKrivLokPreh& curve, const std::string& layer) {
    const ResultBuffer link = BuildXDataObjectLink(curve);
    // Both transitions are drawn alike and differ only in the method that adds their vertices,
    // which is therefore passed in.
    const auto drawTransition = [&](auto addVertices) {
        AcDbPolyline transition;
        (curve.*addVertices)(transition);
        DrawPlanLine(transition, layer, link);
    };
    if (curve.HasPrehodnica1()) drawTransition(&c_RuMnKrivLokPreh::AddPrehodnica1ToPolyline);
    if (auto arc = std::make_unique<AcDbArc>(); curve.GetAcDbArc(*arc)) {
        std::unique_ptr<AcDbEntity> entity = std::move(arc);
        GetGraphicalInterface().AppendEntity(entity, layer, ColourByLayer, link);
    }
    if (curve.HasPrehodnica2()) drawTransition(&c_RuMnKrivLokPreh::AddPrehodnica2ToPolyline);
}

// Each straight, transition and arc as an entity of its own.
void DrawAxisElements(const c_RuMnAlignment& axis, const std::string& layer) {
    GetGraphicalInterface().EnsureLayer(layer, Colour::Red);
    for (const c_RuMnKrivina& element : axis.Items()) {
        if (const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&element)) DrawCurve(*curve, layer);
        // The straights aren't taken from elements of their own: each runs from the end of the
        // previous element to the start of this one. The first element has none before it and so
        // gets no line.
        if (c_Point2d from, to;
            element.GetPrev() && element.GetPrev()->GetKonec(from) && element.GetZacetek(to))
            GetGraphicalInterface().AddLine(c_Point25d(from), c_Point25d(to), layer, ColourByLayer, {});
    }
}

// Where the axis begins and ends and, since a median may be wider from one section to the next, at those.
std::set<double> StationsOfEdges(const c_RuRdRoadObject& road) {
    // A set keeps the stations in ascending order and drops equal ones. On an axis of 100 m with
    // sections at 0, 50 and 100 it holds 0, 50 and 100, so no edge gets two vertices at one
    // station.
    std::set<double> stations{0, road.GetOsEndStac()};
    if (!road.IsSetting15007On()) return stations;
    // Automatic sections count here too, unlike in GetPlacedSections.
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
        if (double stac = 0; section.GetPosition().IsValid() && section.GetStac(stac)) stations.insert(stac);
    return stations;
}

// The asphalt goes on beyond a lane or a widening, by the extra width.
void DrawEdgesBesideLanes(const c_RuRdRoadObject& road) {
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        const c_RuMnAlignment* const lane = road.FindDodatnaOs(bound.name);
        // A bound without an axis of that name, or without an edge run, has nothing to be offset
        // from.
        if (!lane || !road.FindEdgeRun(bound.name)) continue;
        // Only the left edges of lanes and first widenings count as left; any other point is taken
        // for the right side.
        const bool isLeft = bound.point.pointId == PointId::LaneEdge.left ||
                            bound.point.pointId == PointId::FirstWideningEdge.left;
        const double width =
            road.GetNastavitve().GetDouble(isLeft ? Setting::ExtraWidthLeft : Setting::ExtraWidthRight);
        // Without extra width the line would lie on the lane's own.
        if (width == 0) continue;
        AcDbPolyline outline;
        lane->AddToPolyline(outline);
        // Negative offsets go to the left: an extra width of 0.5 is passed as -0.5 there and as
        // 0.5 on the right. The result may be several paths, each drawn as a line of its own.
        for (const BulgePath& edge : OffsetPath(outline.vertices(), false, isLeft ? -width : width))
            DrawPlanLine(AcDbPolyline(edge), isLeft ? "ASFALTRAZ_LEVO" : "ASFALTRAZ_DESNO", {});
    }
}

// Those that the user has drawn stay. While he edits they would be wrong, and calculating them takes too
// long.
void UpdateResultantSlopes(c_RuRdRoadObject& road, bool isWanted) {
    if (road.GetObjectKind() != DesignObjectKind::Road) return;
    // Slopes already in the drawing are brought up to date even if they aren't wanted now; only
    // when there are none is the work spared.
    if (!isWanted && !IsDrawn(road, DrawingGroup::ResultantSlopes)) return;
    if (road.IsFollowingEdit()) return road.EraseGroup24();
    road.CalcRezultirajociNakloni();
    road.DrawRezultirajociNakloni();
}

}  // namespace

void c_RuRdRoadObject::DrawOs(bool withTrup) {
    WarnIfOverlong(GetOs(), OverlongText::Axis);
    // The sections and stake-out marks below open scopes of their own. Nested in this one, they
    // leave the texts alone until the whole plan is drawn, so that room is made once and for all
    // labels together.
    const LabelPlacesScope places;
    const c_RuMnDesignNastavitve& settings = GetNastavitve();
    {
        // The braces end this group before the sections, stake-out marks and slopes open theirs,
        // which can be redrawn without the rest of the plan.
        DrawingGroupScope picture(*this, DrawingGroup::Plan);
        picture.Erase();
        DrawTangents(GetOs(), settings.GetPlanLayer(Setting::PlanTangentsLayer));
        DrawAxisElements(GetOs(), settings.GetPlanLayer(Setting::AxisLayer));
        DrawOs2D(GetOs());
        for (const auto& axis : GetDodatneOsi()) DrawOs2D(*axis);

        DrawOsKilometri(*this, settings.GetPlanLayer(Setting::HectometresLayer),
                        settings.GetPlanLayer(Setting::KilometresLayer));
        DrawOsBloki(*this, settings.GetPlanLayer(Setting::PlanApexesLayer));
        DrawOsStacOpisi(*this);
        DrawOsBlokiPolozaji(*this, settings.GetPlanLayer(Setting::PlanGradesLayer));
        DrawOsTrup(withTrup);
        DrawOsBlockObjects(*this, settings.GetString(Setting::PlanLayerPrefix));
        DrawVpZemin(!ShowsGroundInPlan(*this));
    }
    DrawOsPrecni();
    DrawPrecniOpisi(settings.GetPlanLayer(Setting::StakeOutLayer));
    DrawPrometnaOprema();
    m_drawnSections->NoteDrawn(DrawingGroup::Plan);
    // Slopes are wanted only along with the body, but those already drawn are still refreshed in a
    // plan without it.
    UpdateResultantSlopes(*this, withTrup && settings.IsOn(Setting::DrawResultantSlopes));
}

// Serves the main axis and each additional one alike; the link tells which axis a line belongs to.
void c_RuRdRoadObject::DrawOs2D(const c_RuMnAlignment& axis) {
    constexpr std::string_view Layer = "RUVI_OS2";
    AcDbPolyline line;
    axis.AddToPolyline(line);
    GetGraphicalInterface().EnsureLayer(Layer, Colour::LightGrey);
    DrawPlanLine(line, Layer, BuildXDataObjectLink(axis));
}

// Without the body just the asphalt edges are drawn, which takes fewer calculations than whole
// sections would need. Hatching is added only to a drawn body.
void c_RuRdRoadObject::DrawOsTrup(bool withTrup) {
    GetGraphicalInterface().EnsureLayer("RUVI_ZUNANJI", Colour::Green);
    if (!withTrup) return DrawRobAsfalta();
    DrawOsTrupPolylines(*this);
    if (GetNastavitve().IsOn(Setting::DrawSlopeHatching)) DrawOsTrupSrafura(*this);
}

// Widenings and lanes show as additional axes, so the widened edges lie on the plain ones.
void c_RuRdRoadObject::DrawRobAsfalta() {
    // Offsets from the axis by station, for the asphalt's edge and for the median's. Unless
    // setting 15007 is on, they have vertices only where the axis begins and ends.
    BySide<c_RuMnStacFlagPolyline> outer, inner;
    for (const double stac : StationsOfEdges(*this)) {
        c_RuRdPrecniCalculation2 section(*this, nullptr);
        EvalPrecniAtStac(section, stac);
        for (const Side side : BothSides) {
            // Distances and widths are measured outwards on either side; the sign turns them into
            // offsets across the axis.
            const double sign = OutwardSign(side);
            outer[side].AddVertex(stac, sign * section.GetEdgeDistance(side), 0, false);
            inner[side].AddVertex(stac, sign * section.GetMedianWidth(side), 0, false);
        }
    }
    DrawEdges(*this, outer.left, outer.right, "ASFALTROB", "ASFALTRAZ");
    DrawEdgesBesideLanes(*this);
    // The median's edges are gathered in any case but drawn only with this setting, which also
    // adds the stations of the sections.
    if (IsSetting15007On()) DrawEdges(*this, inner.left, inner.right, "ASFALTROB", "ASFALTRAZ");
}

void c_RuRdRoadObject::DrawPrometnaOprema() {
    m_traffic->Draw();
}

void c_RuRdRoadObject::EraseGroup24() {
    EraseDrawingGroup(*this, DrawingGroup::ResultantSlopes);
}

void c_RuRdRoadObject::EraseDrawing() {
    // Stands until the road, its drains and its traffic equipment are all erased, so the labels
    // left in other plans share out the freed room once, at the end.
    const LabelPlacesScope places;
    EraseDrawingGroups(*this);
    for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->EraseDrawing();
    // After this the record of what is drawn starts afresh, as nothing it noted before still
    // holds.
    m_traffic->EraseDrawing();
    *m_drawnSections = DrawnSections(*this);
}
