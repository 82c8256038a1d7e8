/*
 * Draws lines of the body and the edges beside the axis into the current picture, and finds out
 * whether a picture already holds body lines. What it draws goes through DrawPlanLine. Body lines
 * carry a link to their object, element and point, and ShowsBody recognises them by that link;
 * edges are drawn with an empty one.
 */
#include "road/plan/BodyInPlan.h"

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "design/objects/DesignObject.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/values/FlagList.h"
#include "xsection/body/BodyLines.h"
#include "xsection/links/EntityLinks.h"

#include <algorithm>

void DrawPlanLine(const AcDbPolyline& line, std::string_view layer, const ResultBuffer& link) {
    if (line.numVerts() < 2) return;
    // Callers also pass station polylines, of which only the vertices go into the drawing, as a
    // plain polyline.
    std::unique_ptr<AcDbEntity> copy = std::make_unique<AcDbPolyline>(line.vertices());
    GetGraphicalInterface().AppendEntity(copy, layer, ColourByLayer, link);
}

void DrawOsTrupPolylines(const c_RuMnDesignObject& object) {
    const c_RuMnOsTrupElements& body = object.GetOsTrupElements();
    const c_FlagList& marked = object.GetFlagList(MarkedPoints::InPlan);
    // The count and the access below take the same flag, so that the index fits the count.
    for (int i = 0; i < body.GetCount(true); ++i) {
        const c_RuMnOsTrupElement& element = *body.GetElementAt(i, true);
        GetGraphicalInterface().EnsureLayer(element.name, element.colour);
        for (const auto& line : element.lines)
            if (marked.HasFlag(element.key.number, line->pointId))
                DrawPlanLine(*line->geometry, element.name,
                             BuildXDataTrupLineLink(object, element.key, line->pointId, false));
    }
}

bool ShowsBody(const c_RuMnDesignObject& object, DrawingGroup view) {
    if (FindDrawingGroupItems(object, view).empty()) return false;
    const DrawingGroupScope picture(object, view);
    return std::ranges::any_of(GetGraphicalInterface().GetObjectGroupIds(), [](const AcDbObjectId& entity) {
        // These only receive what the link holds; what matters is whether it can be read.
        SectionedRoute* owner = nullptr;
        c_RuMnPrElemTipId type;
        int line = 0;
        bool inProfile = false;
        return GetXDataTrupLineLink(entity, owner, type, line, inProfile);
    });
}

void DrawEdges(const c_RuMnDesignObject& object, const c_RuMnStacFlagPolyline& left,
               const c_RuMnStacFlagPolyline& right, const std::string& plainLayer,
               const std::string& widenedLayer) {
    c_RuMnAlgnPolyline axis;
    object.GetOs().BuildAlgnPolyline(axis);
    for (const auto& [offsets, side] : {std::pair(&left, "_LEVO"), std::pair(&right, "_DESNO")}) {
        GetGraphicalInterface().EnsureLayer(plainLayer + side, Colour::Grey);
        GetGraphicalInterface().EnsureLayer(widenedLayer + side, Colour::Yellow);
        // The offsets move the line itself, so each side starts from a fresh copy of the axis.
        // When they can't be applied, that side gets no line, though its two layers exist by then.
        c_RuMnAlgnPolyline line = axis;
        if (!line.IntersectWithPolyline(*offsets, false)) continue;
        DrawPlanLine(line, plainLayer + side, {});
        DrawPlanLine(line, widenedLayer + side, {});
    }
}
