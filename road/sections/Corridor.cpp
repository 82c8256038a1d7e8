/*
 * Lays a section's line across the plan and finds where another axis meets it. The constructor
 * fixes the centre, the direction to the right and the line itself. CrossingOf first intersects
 * the axis with that line, then tries the axis's two ends through HasOnLine, and keeps the place
 * with the smallest offset to either side.
 */
#include "road/sections/Corridor.h"

#include "alignment/Alignment.h"

Corridor::Corridor(const c_RuMnAlgnPosition& place, double leftWidth, double rightWidth)
    : m_centre(place.GetPoint()), m_right(RightOf(place.GetAngle())), m_widths{leftWidth, rightWidth} {
    m_line.addVertexAt(0, At(rightWidth));
    m_line.addVertexAt(1, At(-leftWidth));
}

std::optional<Corridor::Crossing> Corridor::CrossingOf(const c_RuMnAlignment& axis, double beside) const {
    std::optional<Crossing> nearest;
    const auto take = [&](double stac, const c_Point2d& point) {
        const double offset = (point.x - m_centre.x) * m_right.x + (point.y - m_centre.y) * m_right.y;
        if (!nearest || std::abs(offset) < std::abs(nearest->offset)) nearest = {stac, offset};
    };
    c_RuMnAlgnStacPoint found[1];
    if (axis.IntersectWithPolyline(m_line, found, Extend::None, &m_centre) > 0)
        take(found->stac, found->point);

    // After a true crossing, an end still competes, but just within HasOnLine's rounding.
    const double reach = nearest ? 0 : beside;
    c_Point2d start, end;
    if (axis.IsEmpty()) return nearest;
    if (axis.GetFirstKrivina()->GetZacetek(start) && HasOnLine(start, reach)) take(0, start);
    if (axis.GetLastKrivina()->GetKonec(end) && HasOnLine(end, reach)) take(axis.GetEndStac(), end);
    return nearest;
}

bool Corridor::HasOnLine(const c_Point2d& point, double beside) const {
    // Rounding decides whether an axis that ends on the section crosses it.
    constexpr double Rounding = 0.005;  // metres, of coordinates that were typed or drawn
    constexpr double Turned = 0.1;      // radians, by the edit of an apex
    const AcGeVector2d way(point.x - m_centre.x, point.y - m_centre.y);
    const double offset = way.dot(m_right);
    // The allowance grows with the offset, as a turned section strays further there. With beside
    // at 2, an end at offset 10 may lie up to 1 m off, and one at offset 0.03 still gets 0.005.
    const double reach = std::max(Rounding, std::min(beside, Turned * std::abs(offset)));
    return std::abs(way.cross(m_right)) < reach && -m_widths.left <= offset && offset <= m_widths.right;
}

c_Point2d Corridor::At(double offset) const {
    return {m_centre.x + offset * m_right.x, m_centre.y + offset * m_right.y};
}
