#pragma once

#include "xsection/calc/Side.h"

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

class c_RuRdPrProfilDef;
class c_RuRdRoadObject;
enum class SuperelevationMode;

// An edge of the asphalt that the user has bound to an additional axis or grade line stays there when the
// road changes beside it. These name each such line on the command line.

// To be called after an edit of the road's axis, before the sections follow that.
void TellOfLinesLeftBehind(const c_RuRdRoadObject& road);
// After an edit of the axis or the grade line, before the sections follow that and are calculated again.
void TellOfHeightsLeftBehind(const c_RuRdRoadObject& road);
// When a section has been read or is calculated: lets it know how the road lies beside those lines there.
void NoteHeightsOfEdges(const c_RuRdRoadObject& road, c_RuRdPrProfilDef& section);

// Where the grade line of an edge ends amid the road, and the edge goes on at the height that the road gives
// it.
class EndsOfGradeLines {
public:
    // Names the lines at whose ends the road tilts otherwise than the last time, and the edge steps. To be
    // called after each edit; of a new line it only notes how the road tilts there.
    void Follow(c_RuRdRoadObject& road);

private:
    struct End {
        std::string gradeLine;
        bool isLast;
        auto operator<=>(const End&) const = default;
    };
    struct Tilt {
        BySide<double> falls;  // percent
        SuperelevationMode mode;

        bool Differs(const Tilt& other) const;
    };
    static Tilt TiltAt(const c_RuRdRoadObject& road, double stac);

    std::map<End, Tilt> m_ends;
};

// After a change of the road's widths on these sides.
void TellOfWidthsLeftBehind(const c_RuRdRoadObject& road, const BySide<bool>& hasChanged);

// Where the edges lie whose heights follow grade lines. To be made before a change of the road's widths or
// cross-falls, or of the lines that its edges follow in the plan.
class PlacesOfEdges {
public:
    explicit PlacesOfEdges(const c_RuRdRoadObject& road) : m_road(road), m_before(FindEdges()) {}
    // Names the grade lines whose edge lies farther out or in since then: at its old height, so that the
    // asphalt falls otherwise. So does an exit lane that has a grade line of its own, where the carriageway
    // beside it tilts otherwise.
    void TellOfMoved() const;

private:
    struct Place {
        std::string gradeLine;
        Side side;
        double stac;
        auto operator<=>(const Place&) const = default;
    };
    struct Edge {
        double distance;  // from the axis
        // Of the carriageway beside an exit lane: its cross-fall, and about what it turns.
        std::optional<std::pair<double, SuperelevationMode>> tiltBeside;
    };
    // In the sections.
    std::map<Place, Edge> FindEdges() const;

    const c_RuRdRoadObject& m_road;
    std::map<Place, Edge> m_before;
};

// After the median has got wider or narrower on that side, and its carriageway should move.
void TellOfMedianLeftBehind(const c_RuRdRoadObject& road, Side side);

// Names the lines that edges have let go, after the road has got two carriageways or one again.
void TellOfEdgesLetGo(const c_RuRdRoadObject& road);
// Then too: that the constants which were typed for the other kind of road don't hold for this one.
void TellOfConstantsLeftBehind(const c_RuRdRoadObject& road);

// Ground that was measured along the axis stays as well, and the longitudinal profile goes on showing it.
// Says how far it lies beside the axis, after an edit that has changed that by metres.
void TellOfGroundLeftBehind(const c_RuRdRoadObject& road);

// Breaks of grade follow the axis, and may come too close to each other for their vertical curves. A message
// for each such curve, also of the road's drains.
std::vector<std::string> FindGradesWithoutRoom(const c_RuRdRoadObject& road);
// Without those that were there before an edit.
void TellOfGradesWithoutRoom(const c_RuRdRoadObject& road, std::span<const std::string> known = {});
