#pragma once

#include "platform/database/objects/ResultBuffer.h"
#include "platform/geometry/Points.h"

#include <memory>

class AcDbEntity;
class AcDbPolyline;
class c_GraphicalInterface;
class c_RuMnPrElement;
struct c_RuMnPrElemTip;
struct c_Transform2d;

std::unique_ptr<AcDbPolyline> NewPolylineThrough(const AcGePoint2dArray& points);

// Puts the entities of one element into a drawn section: on its type's layer, which it makes, and linked to
// the element when that has a profile.
class ElementDrawing {
public:
    ElementDrawing(const c_RuMnPrElement& element, c_GraphicalInterface& drawing, const c_Transform2d& view);

    // False for an element whose type is unknown: nothing can be added then.
    explicit operator bool() const { return m_type != nullptr; }

    ResultBuffer Link() const;
    // Where the view shows a place of the section.
    AcGePoint3d Shown(const AcGePoint2d& position) const;

    // The points are in the section's coordinates. Fewer than two draw nothing.
    void AddLine(AcGePoint2dArray points) const;
    // The entity is where the view shows it.
    void Add(std::unique_ptr<AcDbEntity> entity) const;

private:
    const c_RuMnPrElement& m_element;
    c_GraphicalInterface& m_drawing;
    const c_Transform2d& m_view;
    const c_RuMnPrElemTip* m_type;
};
