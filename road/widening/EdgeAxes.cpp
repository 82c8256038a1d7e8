/*
 * Ties an edge of the carriageway to the cross sections by two things under one name: an
 * additional axis along the edge, and an entry that lets a point of the asphalt follow it.
 * SetEdgeAxis clears the name, makes the axis and then adds the entry; RemoveEdgeAxis takes both
 * away. The rest works out the width of the lanes and tells the user of widths that have no
 * effect.
 */
#include "road/widening/EdgeAxes.h"

#include "alignment/Alignment.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Polylines.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/widening/Widening.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

#include <algorithm>

namespace {

// An axis joins two arcs by their common tangent, which neighbours that touch or lie on one circle don't
// have. So a corner holds them together. No other vertex comes twice.
BulgePath VerticesForAxis(const BulgePath& edge) {
    BulgePath distinct;
    for (const BulgeVertex& vertex : edge) {
        // Of points that coincide the last stays, since its bulge shapes the piece that leads on.
        // That of the earlier one belongs to a piece without length.
        if (!distinct.empty() && c_Point2d(distinct.back().point).IsEqual(vertex.point)) distinct.pop_back();
        distinct.push_back(vertex);
    }
    if (!distinct.empty()) distinct.back().bulge = 0;

    BulgePath vertices;
    for (const BulgeVertex& vertex : distinct) {
        // Vertices A, B, C with bulges 0.2, 0.3, 0 become A 0.2, B 0, B 0.3, C 0.
        if (vertex.bulge != 0 && !vertices.empty() && vertices.back().bulge != 0)
            vertices.push_back({vertex.point});
        vertices.push_back(vertex);
    }
    return vertices;
}

}  // namespace

void TellOfUnusedWidths(const c_RuRdRoadObject& road) {
    const auto isWidened = [&](const c_RuMnKrivina& curve) {
        return road.GetRazsiritve().FindRazsiritev(&curve);
    };
    // With this setting on, BuildRazsiritevOsi returns before it makes any axis.
    if (!road.IsSetting15007On()) return;
    if (std::ranges::any_of(road.GetOs().Items(), isWidened) ||
        road.GetDodatniPasovi(Side::Left).GetCount() > 0 || road.GetDodatniPasovi(Side::Right).GetCount() > 0)
        GetEditorInterface().Prompt("\n" + road.GetName() + ": " +
                                    LoadRuviString(EdgeAxisText::OneCarriagewayOnly));
}

double GetLanesBeside(const c_RuRdRoadObject& road, Side side) {
    const double extraWidth = road.GetNastavitve().GetDouble(side == Side::Left ? Setting::ExtraWidthLeft
                                                                                : Setting::ExtraWidthRight);
    // Two lanes of 3.5 give 3.5. An extra width of -0.5 makes that 3, while 0.5 leaves it at 3.5.
    return road.GetPolSirinaVozisca() + std::min(0.0, extraWidth);
}

std::optional<c_RuMnPrElemTipId> FindAsfaltType(const c_RuMnDesignObject& object) {
    const c_RuMnPrElemTip* type = object.GetPrElemTipMap().FindByName(Type::SingleCarriageway.surface.left);
    return type ? std::optional(type->id) : std::nullopt;
}

void SetEdgeAxis(c_RuMnDesignObject& object, std::string_view name, const BulgePath& edge, int pointId,
                 int mode) {
    // Comes before the look for asphalt, so an object without it still loses the old axis of this
    // name.
    RemoveEdgeAxis(object, name);
    const auto asphalt = FindAsfaltType(object);
    c_RuMnAlignment* axis = asphalt ? object.AddDodatnaOs(name) : nullptr;
    if (!axis) return;
    axis->CreateFromPolyline(AcDbPolyline(VerticesForAxis(edge)), true, false);
    AddDodatnaOsElementPoint(*object.ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis,
                             {*asphalt, pointId}, mode);
}

// Goes by the follower alone: an axis that has lost its point counts as missing, and
// EnsureRazsiritevOsi then builds the edges anew.
bool HasEdgeAxis(const c_RuMnDesignObject& object, std::string_view name) {
    c_RuMnDodatnaOsElementPointList followers;
    FindDodatnaOsElementPoints(followers, object.GetDodatnaOsElementPoints(), name, AdditionalLine::Axis);
    return !followers.empty();
}

void RemoveEdgeAxis(c_RuMnDesignObject& object, std::string_view name) {
    RemoveDodatnaOsElementPointsByName(*object.ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis);
    object.RemoveDodatnaOs(name);
}
