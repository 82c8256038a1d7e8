#pragma once

#include "alignment/positions/Position.h"
#include "platform/database/entities/Polylines.h"
#include "xsection/calc/Side.h"

#include <optional>

class c_RuMnAlignment;

// The stretch of a section in the plan, within which other axes count.
class Corridor {
public:
    struct Crossing {
        double stac = 0;    // on the other axis
        double offset = 0;  // in the section, positive to the right
    };

    // The place has a point and a direction.
    Corridor(const c_RuMnAlgnPosition& place, double leftWidth, double rightWidth);

    // Of several, the one that is nearest to the section's own axis. An axis that doesn't cross it may end up
    // to so many metres beside it, where an edit that turned the section has left it.
    std::optional<Crossing> CrossingOf(const c_RuMnAlignment& axis, double beside = 0) const;

    c_Point2d At(double offset) const;

private:
    bool HasOnLine(const c_Point2d& point, double beside) const;

    c_Point2d m_centre;
    AcGeVector2d m_right;
    BySide<double> m_widths;
    AcDbPolyline m_line;
};
