#include "road/sections/Corridor.h"

#include "alignment/Alignment.h"

Corridor::Corridor(const c_RuMnAlgnPosition& place, double leftWidth, double rightWidth)
    : m_centre(place.GetPoint()), m_right(RightOf(place.GetAngle())) {
    m_line.addVertexAt(0, At(rightWidth));
    m_line.addVertexAt(1, At(-leftWidth));
}

std::optional<Corridor::Crossing> Corridor::CrossingOf(const c_RuMnAlignment& axis) const {
    c_RuMnAlgnStacPoint found[1];
    if (axis.IntersectWithPolyline(m_line, found, Extend::None, &m_centre) == 0) return std::nullopt;
    return Crossing{found->stac,
                    (found->point.x - m_centre.x) * m_right.x + (found->point.y - m_centre.y) * m_right.y};
}

AcGePoint2d Corridor::At(double offset) const {
    return {m_centre.x + offset * m_right.x, m_centre.y + offset * m_right.y};
}
