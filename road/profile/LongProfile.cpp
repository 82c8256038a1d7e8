// A road's longitudinal profile: where it stands, and what it is made of.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/GradeLineOnAxis.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/TransformedPolyline.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/body/BodyLines.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"

namespace {

// Down to the datum, from each apex and from the ends of its curve.
void DrawVerticals(const c_RuRdRoadObject& road, const ProfilePen& pen) {
    // Both ends of a vertical go through the same pen, so it ends at the level where the scale of
    // heights begins.
    double datum = 0, highest = 0;
    road.GetVpVisinaRange(datum, highest);
    const auto drop = [&](const c_Point2d& from) {
        pen.Line(pen.At(from), pen.At({from.x, datum}), "DASHED");
    };
    for (const c_RuMnKrivina* curve : GetBreaksOnAxis(road.GetNiveleta())) {
        c_Point2d point;
        if (curve->GetTeme(point)) drop(point);
        // A break without a rounding gets just the vertical from its apex.
        if (curve->GetLength() <= 0) continue;
        if (curve->GetZacetek(point)) drop(point);
        if (curve->GetKonec(point)) drop(point);
    }
}

// The asphalt's points are even on the left and odd on the right; 1 is its crown.
int ColourOfAsphaltLine(int pointId) {
    // Point 4 is red and point 5 blue, while 1 and 8 keep the layer's colour.
    if (pointId < 2 || pointId > 7) return ColourByLayer;
    return pointId % 2 == 0 ? Colour::Red : Colour::Blue;
}

void DrawBodyLines(const c_RuRdRoadObject& road, const c_Transform2d& view) {
    const c_RuMnOsTrupElements& body = road.GetOsTrupElements();
    const c_FlagList& marked = road.GetFlagList(MarkedPoints::InProfile);
    // Null when the road has no element type of that name; then no line is treated as asphalt.
    const c_RuMnPrElemTip* asphalt = road.GetPrElemTipMap().FindByName(Type::SingleCarriageway.surface.left);
    for (int i = 0; i < body.GetCount(false); ++i) {
        const c_RuMnOsTrupElement& element = *body.GetElementAt(i, false);
        const bool isAsphalt = asphalt && asphalt->id.number == element.key.number;
        // Each body element has its own layer, ensured in the element's colour, which its lines
        // take unless they are asphalt.
        const std::string layer = "VP_" + element.name;
        GetGraphicalInterface().EnsureLayer(layer, element.colour);
        for (const auto& line : element.lines) {
            // Only points marked for the profile are drawn, and the mark is kept for each element
            // and point together.
            if (!marked.HasFlag(element.key.number, line->pointId)) continue;
            AddTransformedPolyline(*line->geometry, view, layer,
                                   isAsphalt ? ColourOfAsphaltLine(line->pointId) : ColourByLayer,
                                   BuildXDataTrupLineLink(road, element.key, line->pointId, true));
        }
    }
}

}  // namespace

// Gives the transform that DrawVp uses for the whole picture. It starts from the settings, then
// shifts the origin by the station offset.
void c_RuRdRoadObject::GetVpTransform(c_Transform2d& out) const {
    out = GetVpTransformOfSettings(GetNastavitve());
    out.originX = AddStacOffset(out.originX);
    // One that stands in no project.
    if (!GetNastavitve().HasKey(Setting::ProfilePlace)) out.originY += GetId().GetId() * ProfileSpacing;
}

void c_RuRdRoadObject::DrawVp() {
    // Returns before anything is erased, so with an empty axis the picture in the drawing stays as
    // it is.
    if (GetOs().IsEmpty()) return;
    // Has to come before GetVpTransform, which reads the place from the settings; otherwise the
    // picture would be drawn at the old one.
    TakeProfilePlace(*this);
    WarnIfOverlong(GetNiveleta(), OverlongText::GradeLine);
    // Open until the method ends, so that the parts drawn below belong to this group.
    DrawingGroupScope picture(*this, DrawingGroup::Profile);
    picture.Erase();

    c_Transform2d view{};
    GetVpTransform(view);
    // Each call ensures its layer at once, even if nothing is drawn on it later. The pen copies
    // the view, so the view must be filled in before.
    const auto penFor = [&](Setting layer) {
        return ProfilePen(*this, view, GetNastavitve().GetProfileLayer(layer), Colour::Red);
    };
    const ProfilePen gradeLines = penFor(Setting::GradeLineLayer);
    const ProfilePen tangents = penFor(Setting::ProfileTangentsLayer);
    const ProfilePen apexBlocks = penFor(Setting::ProfileApexBlocksLayer);
    const ProfilePen verticals = penFor(Setting::ProfileApexVerticalsLayer);

    // The ground comes before the apex blocks, because they look for the profile's polylines to
    // keep clear of.
    DrawVpZeminOznake(*this, view);
    DrawVpTangente(*this, tangents);
    DrawNiveleta(GetNiveleta(), gradeLines);
    DrawVerticals(*this, verticals);
    // Stays empty when the settings name no block. The scale breaks its lines for these labels and
    // the blocks along the axis make room for them, so both are drawn afterwards.
    std::vector<AcDbObjectId> labels;
    if (const c_BlockDesc* block = GetNastavitve().GetBlockDesc(Setting::GradeBreakBlock))
        labels = DrawVpTemeBloki(*this, *block, apexBlocks);
    DrawVpMerilo(*this, view, labels);
    DrawVpBloki(*this, view, labels);
    DrawVpTabela(*this, view);
    // Drawn after the apex labels, which therefore don't make room for these lines.
    for (const auto& additional : GetDodatneNivelete()) DrawNiveleta(*additional, gradeLines);
    // From older sections, they would show edges where there are none any more.
    if (m_revisionOfBody == GetRevisionOnGround(*this)) DrawBodyLines(*this, view);
    // Left alone, they would stay behind when the profile or its stations move.
    DrawDrainsInProfile(*this);
    m_drawnSections->NoteDrawn(DrawingGroup::Profile);
}

void c_RuRdRoadObject::DrawVpZemin(bool eraseOnly) {
    DrawVpZeminInPlan(*this, eraseOnly);
}

bool c_RuRdRoadObject::ZoomOs(bool always) {
    return ZoomToAxis(GetOs(), always);
}

bool c_RuRdRoadObject::ZoomVp() {
    return ZoomToVp(*this);
}

bool c_RuRdRoadObject::CreateVertLom(c_RuMnAlignment* gradeLine, double stac, double height, double radius) {
    // Without a grade line given, the break goes into the road's main one.
    c_RuMnAlignment& line = gradeLine ? *gradeLine : GetNiveleta();
    // A vertical curve begins before its apex, and the apexes give the order.
    const c_RuMnKrivina* next = line.GetFirstKrivina();
    // Stops at the first apex beyond the station and passes over curves that have none. With
    // apexes at 100, 200 and 300, a new break at 200 goes before the one at 300; past 300, next is
    // null.
    for (c_Point2d apex; next && !(next->GetTeme(apex) && apex.x > stac);) next = line.GetNextKrivina(next);
    c_RuMnAlgnPosDefinition position(&GetOs());
    // While the axis is deleted, it lies with the others on the road that there was.
    const auto* const other = dynamic_cast<const GradePoint*>(line.GetFirstKrivina());
    // The neighbour's definition is borrowed only while the axis is empty and that definition
    // still refers to it. The cast gives null for an empty line or another kind of curve, and then
    // the position stays on the axis.
    if (other && GetOs().IsEmpty() && other->GetPosDefinition().GetAlignment() == &GetOs())
        position = other->GetPosDefinition();
    // Set after the copy above, which would otherwise bring the neighbour's station along.
    position.SetDefStac(stac, true);
    return line.InsertKrivina(next, MakeVertLom(line, position, height, radius), true, true);
}

std::unique_ptr<c_RuMnKrivina> c_RuRdRoadObject::MakeVertLom(c_RuMnAlignment& gradeLine,
                                                             const c_RuMnAlgnPosDefinition& position,
                                                             double height, double radius) const {
    // The curve is told its grade line but isn't in it yet; CreateVertLom hands it on to
    // InsertKrivina.
    return std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, height, radius);
}
