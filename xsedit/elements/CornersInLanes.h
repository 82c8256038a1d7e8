#pragma once

#include "xsection/points/DirectedPoints.h"

#include <vector>

class c_RuMnPrElement;
class c_RuMnPrProfil;

// The corners of a carriageway's surface that the user has drawn inside a section's additional lanes. Another
// section that gets the surface may have a narrower lane, as where it begins, or none: what was drawn farther
// out lies on the lane's edge there.
class CornersInLanes {
public:
    // The surface as it is copied, which must outlast this.
    CornersInLanes(const c_RuMnPrElement& surface, const c_RuMnPrProfil& section);

    // `shown` is the surface that the other section has, and `copy` the one that it gets.
    void FitTo(const c_RuMnPrProfil& section, const c_RuMnPrElement& shown, c_RuMnPrElement& copy) const;

private:
    struct Corner {
        std::int32_t id;
        c_RuMnPrElemPointVector laneEdge;  // as it is laid on the carriageway's
        double laneWidth;                  // to the right
        AcGeVector2d way;                  // from the carriageway's edge
    };
    const c_RuMnPrElement& m_surface;
    std::vector<Corner> m_corners;
};
