// The road in three dimensions: its axis, its sections and the lines of its body.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "road/RoadObject.h"
#include "road/plan/PlacedSections.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"

namespace {

// A polyline needs two points, so an empty or single-point list draws nothing. The id of the new
// line is dropped, as nothing here needs it again.
void AddLine(const AcGePoint3dArray& points, std::string_view layer) {
    AcDbObjectId line;
    if (points.size() > 1) GetGraphicalInterface().Add3dPolyline(line, points, layer, ColourByLayer, 0, {});
}

// A point each metre, as far as the grade line reaches.
void DrawOs3DAxis(const c_RuMnAlignment& axis, const c_RuMnAlignment& gradeLine) {
    // An axis that is too long gets a warning in place of its line. Only this function returns, so
    // the sections and the body lines are still drawn.
    if (IsOverlong(axis)) return WarnIfOverlong(axis, OverlongText::Axis);
    AcGePoint3dArray points;
    const auto add = [&](double stac) {
        c_Point2d inPlan, inProfile;
        // Both lookups must succeed. A station that the grade line doesn't reach adds no point.
        if (axis.GetPointAtStac(stac, inPlan) && gradeLine.GetVisinaAtStac(stac, inProfile))
            points.push_back({inPlan.x, inPlan.y, inProfile.y});
    };
    const double end = axis.GetEndStac();
    // The loop leaves out the end itself, and the line below adds a point just inside it. An axis
    // of 12.4 m gets points at 0, 1, ... 12 and then a tolerance short of 12.4.
    for (double stac = 0; stac < end; ++stac) add(stac);
    if (end > StationTolerance) add(end - StationTolerance);

    constexpr std::string_view Layer = "RUVI_OS3D";
    GetGraphicalInterface().EnsureLayer(Layer, Colour::Cyan);
    AddLine(points, Layer);
}

void DrawPrecni3D(c_RuRdRoadObject& road) {
    const std::vector<PlacedSection> sections = GetPlacedSections(road);
    JobMeter meter = MeterOfSections(sections.size());
    for (const PlacedSection& placed : sections) {
        meter.next();
        // A section that can't be calculated is left out, and the others are still drawn.
        if (road.EnsurePrecni(placed.section, SectionDetail::Whole))
            placed.section.GetProfil().DrawElements(GetGraphicalInterface(), placed.point, placed.Across());
    }
}

void DrawBodyLines(const c_RuRdRoadObject& road) {
    for (const c_RuMnOsTrupLinePoint& line : road.GetOsTrupElements().Get3DLines()) {
        const c_RuMnPrElemTip* type = road.GetPrElemTipMap().FindById(line.point.elementType);
        // Lines whose element type is no longer in the road's map have no layer or colour to take,
        // and are skipped.
        if (!type) continue;
        const std::string layer = "TRUP3D2_" + type->layer;
        GetGraphicalInterface().EnsureLayer(layer, type->colour);
        // Each piece becomes a polyline of its own, so that the gaps between pieces stay open.
        for (const c_RuMnOsTrupLinePoint::Piece& piece : line.pieces) AddLine(piece.points, layer);
    }
}

}  // namespace

void c_RuRdRoadObject::DrawOs3D() {
    // This comes before the erasing, so the old picture stays when there is no body to draw.
    if (!EnsureBody()) return;
    DrawingGroupScope picture(*this, DrawingGroup::Body3d);
    picture.Erase();
    DrawOs3DAxis(GetOs(), GetNiveleta());
    DrawPrecni3D(*this);
    DrawBodyLines(*this);
}
