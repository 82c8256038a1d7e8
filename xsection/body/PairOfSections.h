#pragma once

#include "alignment/polylines/StationPolyline.h"
#include "xsection/body/BodyPoints.h"
#include "xsection/points/PointReference.h"

class c_RuMnOsTrupElements;
class c_RuMnPrElement;
class c_RuMnPrElemPoint;

// What holds for all sections while the lines of the plan, or those of the long profile, are built.
struct BodyView {
    BodyView(const SectionedRoute& owner, bool allPoints, bool plan);
    // Of the profile, for all points of these types and of no others.
    BodyView(const SectionedRoute& owner, const c_RuMnPrElemTipIdArray& types);

    bool Wants(const c_RuMnPrElemTipId& type, std::int32_t pointId) const;

    const SectionedRoute& owner;
    bool allPoints;
    bool plan;
    c_RuMnPrElemTipIdArray wholeTypes;  // of which all points are wanted
    c_FlagList chosen;                  // grows by the points that chosen ones are built from
    std::vector<std::int32_t> groundTypes;
};

// Builds the pieces of the road-body lines between two neighbouring sections. A piece runs beside what its
// point keeps to in the sections: the line of the point that it is built from, an additional axis or grade
// line, or else the main one. So an edge follows a bend between the sections, and a kerb follows the edge.
class PairOfSections {
public:
    PairOfSections(BodyView& view, const BodySection& first, const BodySection& second);

    // Into an empty container.
    void BuildLines(c_RuMnOsTrupElements& lines);

private:
    // One point as both sections have it.
    struct Point {
        const c_RuMnPrElement* element;
        const c_RuMnPrElemPoint* first;
        const c_RuMnPrElemPoint* second;
    };
    // Where something lies in each section: its offset for the plan, its height for the profile.
    struct Places {
        double first;
        double second;
    };
    enum class Outcome { Waits, ChoseSource, Settled };

    std::vector<Point> FindCommonPoints() const;
    Outcome BuildLine(const Point& point, c_RuMnOsTrupElements& lines);
    Outcome BuildBesideSource(const Point& point, const c_RuMnPrPointReference& source,
                              c_RuMnOsTrupElements& lines);
    void BuildBesideAdditional(const Point& point, int index, c_RuMnOsTrupElements& lines) const;
    void AddBeside(const c_RuMnAlgnPolyline& guide, Places guidePlaces, const Point& point, bool keepRadius,
                   c_RuMnOsTrupElements& lines, bool needsStations = false) const;
    Places PlacesOf(const c_RuMnPrElemPoint& first, const c_RuMnPrElemPoint& second) const;

    BodyView& m_view;
    BodySection m_first;
    BodySection m_second;
    c_RuMnAlgnPolyline m_main;  // the axis or the grade line between them
};
