#include "xsection/elements/ElementDrawing.h"

#include "host/drawing/Colours.h"
#include "host/drawing/GraphicalInterface.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/elements/Element.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/route/SectionedRoute.h"

namespace {

// The layer has the colour of the first type that is drawn on it. The user may have given others theirs, and
// where he did not, they are white.
int ColourOnLayer(const c_RuMnPrElemTip& type) {
    const auto* const route = type.id.designObject.GetObjectPtr<SectionedRoute>();
    if (!route || type.colour == Colour::White || type.layer.ends_with(type.name)) return ColourByLayer;
    const c_RuMnPrElemTip* const first = route->GetPrElemTipMap().FindFirstOnLayer(type.layer);
    return !first || first->colour == type.colour ? ColourByLayer : type.colour;
}

}  // namespace

std::unique_ptr<AcDbPolyline> NewPolylineThrough(const AcGePoint2dArray& points) {
    BulgePath vertices;
    vertices.reserve(points.size());
    for (const AcGePoint2d& point : points) vertices.push_back({point});
    return std::make_unique<AcDbPolyline>(std::move(vertices));
}

ElementDrawing::ElementDrawing(const c_RuMnPrElement& element, c_GraphicalInterface& drawing,
                               const c_Transform2d& view)
    : m_element(element), m_drawing(drawing), m_view(view), m_type(element.GetElemTip()) {
    if (m_type) drawing.EnsureLayer(m_type->layer, m_type->colour);
}

ResultBuffer ElementDrawing::Link() const {
    const c_RuMnPrProfil* profile = m_element.GetOwnerProfile();
    return profile ? BuildXDataPrElementLink(*profile, m_element, m_view) : ResultBuffer();
}

AcGePoint3d ElementDrawing::Shown(const AcGePoint2d& position) const {
    return {m_view.GetX(position.x), m_view.GetY(position.y), 0};
}

void ElementDrawing::AddLine(AcGePoint2dArray points) const {
    if (points.size() < 2) return;
    m_view.ApplyToPointArray(points);
    Add(NewPolylineThrough(points));
}

void ElementDrawing::Add(std::unique_ptr<AcDbEntity> entity) const {
    // The interface leaves a finished entity where it is, but all of a section must follow the origin.
    AcGeVector3d origin;
    m_drawing.GetOrigin(origin.x, origin.y);
    entity->move(origin);
    entity->setDatabaseDefaults();
    m_drawing.AppendEntity(entity, m_type->layer, ColourOnLayer(*m_type), Link());
}
