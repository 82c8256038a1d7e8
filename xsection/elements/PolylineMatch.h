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

    // Several points may then have one vertex, as the edges of lane and widening do where that has no width.
    void LetPointsMeet() { m_mayMeet = true; }
    // Every point gets a vertex, in their order along the line: the first the first, the last the last, and
    // those between so that as few as possible move. The other vertices are new.
    bool MatchPoints();
    // In the order of the vertices, with one for each point of a vertex. Empty when the vertices don't
    // suffice.
    const std::vector<POINT_ENTRY_TYP>& GetResult() const { return m_result; }

private:
    std::vector<int> FindVertices() const;

    bool m_mayMeet = false;
    std::vector<POINT_ENTRY_TYP> m_points;
    std::vector<POINT_ENTRY_TYP> m_vertices;
    std::vector<POINT_ENTRY_TYP> m_result;
};
