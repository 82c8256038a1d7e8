#pragma once

#include "alignment/positions/PositionDefinition.h"
#include "xsection/calc/Side.h"
#include "xsection/route/ElementPoints.h"

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

class Corridor;
class c_RuMnAlignment;
class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// Of several lines to which the user has bound a point, the one that he bound last holds wherever a section
// meets it. Elsewhere the one before does. Where only the ends of two axes overlap, as the tapers of an exit
// and an entry lane, the point goes over where they cross. A sidewalk and its edging have one edge.

// How far to the right of the road an additional axis crosses the section at that station. None where it
// belongs to another part of the road, which has come back beside itself.
std::optional<double> FindOffset(const c_RuRdRoadObject& road, const c_RuMnAlignment& axis, double stac,
                                 const Corridor& section);

// Lets the point follow that line from now on, as the user wishes, who has picked it at that station: whether
// he means an additional lane's edge or the road's own matters for the height.
void BindToLine(c_RuMnDesignObject& object, std::string_view line, AdditionalLine kind,
                const c_RuMnPrPointReference& point, double stac);

using IsLineMet = std::function<bool(const c_RuMnDodatnaOsElementPoint&)>;

// The side of the road on which that is the outer edge, where a section meets the line of an additional lane
// there. None without a lane.
std::optional<Side> FindSideWithLane(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& edge,
                                     const IsLineMet& isMet);
// From the axis to the outer edge of the lanes that go through, as a bend widens them there.
double FindLanesAt(const c_RuRdRoadObject& road, Side side, double stac);

// Whether the point follows that line in a section that meets it. `isMet` says which others this meets.
bool IsFollowed(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double stac,
                const IsLineMet& isMet);
// Whether it did so when the section was last calculated.
bool IsFollowedIn(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound);
// Whether the edge takes its height from that grade line there, as a section would that is calculated now.
bool IsHeightFollowed(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine,
                      double stac);
// Whether the point follows that additional axis there, outside of the lanes that go through.
bool IsLedOutwards(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& bound, double stac);
// How far from the axis the outer edge lies there that takes its height from the grade line: at the line that
// it follows in the plan, or else where it is built. Beside an additional lane that is where the road's own
// edge would lie without it.
double FindEdgeDistance(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine, Side side,
                        double stac);

// An additional axis to which the user has bound a point, and that no section meets.
struct UnmetLine {
    std::string name;
    double from;
    double to;
};
// Of sections at these stations.
std::vector<UnmetLine> FindUnmetLines(const c_RuRdRoadObject& road, std::span<const double> sections);

// Whether that side of the road ends there, and not a carriageway at the median.
bool IsOuterEdge(const c_RuRdRoadObject& road, const c_RuMnPrPointReference& point, Side side);

// As far as a road has ever had heights since a point was bound to a line. Where it goes on from there, the
// point is the road's own again beyond the line's end.
class ReachOfRoad {
public:
    // Tells which lines the road has left behind by getting longer since the last time. Of a new one it only
    // notes how far the road reaches.
    void Follow(const c_RuRdRoadObject& road);

private:
    struct Line {
        c_RuMnDodatnaOsElementPoint bound;
        c_RuMnAlgnPosDefinition start, end;  // of the road
    };
    std::vector<Line> m_lines;
};

// Tells which lines hold the point that was bound last beyond the ends of its new one.
void TellOfFormerLines(const c_RuRdRoadObject& road);
// Tells where any point jumps from one line to another.
void TellOfJumps(const c_RuRdRoadObject& road);
// Tells which grade line holds the height of a point that has just been bound to an axis. Farther out the
// road falls less to it, and where the grade line ends before the axis, its height jumps.
void TellOfHeightThatStays(const c_RuRdRoadObject& road);
// Whether only an exit lane tilts to the grade line, though that runs on beyond the lane.
bool IsLongerThanItsLane(const c_RuRdRoadObject& road, const c_RuMnDodatnaOsElementPoint& gradeLine);
// Tells whether all of a motorway's carriageway or only an exit lane tilts to the grade line of the edge that
// has just been bound, where the user may have meant the other.
void TellOfTiltBesideLane(const c_RuRdRoadObject& road);
// Lets the grade lines of an exit lane be that also of the new line to which its edge has just been bound, so
// that the former one can be deleted.
void KeepGradeLinesOfLane(c_RuRdRoadObject& road);
// An exit lane used to tilt alone also where its edge was bound to the grade line first. For a road that was
// saved then: lets those that are about as long as their grade line stay as they were.
void BindLanesBeforeTheirGradeLines(c_RuRdRoadObject& road);
// An edging used to reach from the sidewalk's line to its own. Of those that were bound then, lets the ones
// that are wider for that anywhere stay so until either is bound anew, and the others lead the sidewalk.
void KeepOnlyWideEdgings(c_RuRdRoadObject& road);
