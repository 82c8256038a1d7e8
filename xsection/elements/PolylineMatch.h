#pragma once

#include "host/geometry/Transform2d.h"

#include <cstdint>
#include <vector>

class c_RuMnPrElement;

// What becomes of one vertex of the polyline.
struct POINT_ENTRY_TYP {
    AcGePoint2d position;      // in the section's coordinates
    int index = 0;             // among the vertices
    std::int32_t pointId = 0;  // of the point that it redefines, unless it is new
    bool coincides = false;    // it lies on that point, whose definition can stay
    bool isNew = false;
};

// The user redraws an element by picking a polyline in a drawn section. This decides which vertex redefines
// which point, so that the points keep their ids and what refers to them stays valid. It changes nothing.
class c_RuMnPrPolylineMatch {
public:
    // `placement` is the view in which the section was drawn.
    c_RuMnPrPolylineMatch(const c_RuMnPrElement& element, const AcDbPolyline& polyline,
                          const c_Transform2d& placement);

    bool MatchPoints();
    // The vertices in the order that the element's points will have. Empty when the polyline has fewer
    // vertices than the element has points. With equal counts, a vertex far from every free point is left
    // out.
    const std::vector<POINT_ENTRY_TYP>& GetResult() const { return m_result; }

private:
    using Entries = std::vector<POINT_ENTRY_TYP>;

    void MatchEndsAndCoinciding(Entries& vertices);
    void MatchMoreVertices(const Entries& vertices);
    void MatchEqualCounts(Entries vertices);
    Entries FreePoints() const;
    void InsertInPointOrder(const Entries& vertices);
    bool ResultHasPoint(std::int32_t pointId) const;
    bool ResultHasVertex(int index) const;
    int IndexOfPoint(std::int32_t pointId) const;

    Entries m_points;
    Entries m_vertices;
    Entries m_result;
};
