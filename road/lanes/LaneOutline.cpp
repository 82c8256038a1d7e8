// The outer edge of an additional lane, and the axis by which the cross sections follow it.

#include "alignment/Alignment.h"
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/positions/AxisEnd.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/database/Database.h"
#include "platform/geometry/PathPiece.h"
#include "platform/os/JobMeter.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/lanes/RoundedPath.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/body/BodyLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/profile/Redefinition.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Metres. No part of a lane is shorter.
constexpr double LeastLength = 0.001;

// The four corners, and before and after them as much of the road as the taper there is long.
using Stations = std::array<double, 6>;
// Along the edge, the entry taper, at full width, the exit taper, and along the edge again.
using Legs = std::array<BulgePath, 5>;

std::string AxisName(Side side, std::uint32_t laneId) {
    return (side == Side::Left ? "DodatniPasOsLeva_" : "DodatniPasOsDesna_") + std::to_string(laneId + 1);
}

Stations StationsOf(const c_RuRdDodatniPas& lane) {
    const LaneParameters& shape = lane.GetParameters();
    const double entry = std::max(shape.entryTaper, LeastLength);
    const double exit = std::max(shape.exitTaper, LeastLength);
    const double start = lane.GetStart().GetStac();
    const double narrowing = start + entry + std::max(shape.fullWidthLength, LeastLength);
    return {
        start - std::hypot(entry, shape.width),          start, start + entry, narrowing, narrowing + exit,
        narrowing + exit + std::hypot(exit, shape.width)};
}

// The edge runs from section to section, so those just outside a stretch belong to it.
StationRun OutToSections(const c_RuRdRoadObject& road, double from, double to) {
    StationRun run{0, road.GetOsEndStac()};
    for (const c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        if (section.IsAutomatic() || !section.GetStac(stac)) continue;
        if (stac < from) run.from = std::max(run.from, stac);
        if (stac > to) run.to = std::min(run.to, stac);
    }
    return {run.from - LeastLength, run.to + LeastLength};
}

// The asphalt's edge over some stretch, and from which station to which there is one.
struct Edge {
    BulgePath path;
    StationRun run{INFINITY, -INFINITY};
};

// Only over that stretch: elsewhere the road may cross itself.
Edge AsphaltEdge(const c_RuRdRoadObject& road, const c_RuMnPrElemTipId& asphalt, Side side,
                 const StationRun& run) {
    c_RuMnOsTrupElementArray stretches;
    road.GetOsTrupElements().GetElementsOf(asphalt, stretches, true);
    Edge edge;
    for (const c_RuMnOsTrupElement* stretch : stretches) {
        bool keepRadius = false;
        const c_RuMnAlgnPolyline* line = stretch->FindPolyline(PointId::LaneEdge[side], keepRadius);
        for (int i = 0; line && i < line->numVerts(); ++i) {
            const double stac = line->GetStacAt(i);
            if (stac < run.from || stac > run.to) continue;
            edge.path.push_back(line->vertices()[i]);
            edge.run = {std::min(edge.run.from, stac), std::max(edge.run.to, stac)};
        }
    }
    edge.path = PartOfPath(edge.path);
    return edge;
}

// The lengths along the edge to where the axis's normals at the stations meet it.
std::optional<Stations> LengthsAlong(const AcDbPolyline& edge, const c_RuMnAlignment& axis,
                                     const Stations& stations) {
    constexpr double Reach = 100;
    Stations lengths{};
    for (std::size_t i = 0; i < stations.size(); ++i) {
        c_Point2d point;
        if (!axis.IntersectNormalAtStac(stations[i], edge, point, Extend::None, true, Reach, Reach))
            return {};
        const std::optional<double> length = edge.distAtPoint(point, {PointTolerance, PointTolerance});
        if (!length) return {};
        // A ring ends where it began.
        const bool isEndOfRing =
            stations[i] > stations.front() && *length <= lengths.front() + PointTolerance;
        lengths[i] = isEndOfRing ? edge.length() : *length;
    }
    return lengths;
}

// Offsets to the right, where a leg begins and where it ends.
struct LegOffsets {
    double from = 0;
    double to = 0;
};

// The path moved sideways by an offset that grows evenly along it.
BulgePath Beside(const BulgePath& path, const LegOffsets& offsets) {
    if (offsets.from == offsets.to) {
        const std::vector<BulgePath> parallels = OffsetPath(path, false, offsets.to);
        return parallels.size() == 1 ? parallels.front() : BulgePath();
    }
    c_RuMnAlgnPolyline line;
    double length = 0;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const PathPiece piece = PathPiece::between(path[i].point, path[i + 1].point, path[i].bulge);
        line.AddVertexBulge(length, piece.start.x, piece.start.y, path[i].bulge, piece.direction.angle());
        length += piece.length();
        if (i + 2 == path.size())
            line.AddVertex(length, piece.end.x, piece.end.y, piece.directionAt(piece.length()).angle());
    }
    c_RuMnStacFlagPolyline profile;
    profile.AddVertex(0, offsets.from, 0, false);
    profile.AddVertex(length, offsets.to, 0, false);
    line.IntersectWithPolyline(profile, false);
    return line.vertices();
}

// A lane that begins or ends with the road has there the width that it has reached, and no leg beyond.
std::optional<Legs> LegsBeside(const Edge& edge, const c_RuMnAlignment& axis, const Stations& stations,
                               double toRight) {
    const auto [first, last] = edge.run;
    Stations within = stations;
    for (double& stac : within) stac = std::clamp(stac, first, last);
    // A step at the very end would leave the last section without the lane.
    if (within[2] - first < SlightMoveOfEnd) within[2] = first;
    if (last - within[3] < SlightMoveOfEnd) within[3] = last;
    const auto lengths = LengthsAlong(AcDbPolyline(edge.path), axis, within);
    if (!lengths || within[1] == within[4]) return {};

    const std::array<double, 6> offsets{0, 0, toRight, toRight, 0, 0};
    Legs legs;
    for (std::size_t i = 0; i < legs.size(); ++i) {
        const BulgePath part = PartOfPath(edge.path, (*lengths)[i], (*lengths)[i + 1]);
        const auto offsetAt = [&](double stac) {
            return std::lerp(offsets[i], offsets[i + 1],
                             (stac - stations[i]) / (stations[i + 1] - stations[i]));
        };
        if (part.empty()) continue;
        legs[i] = Beside(part, {offsetAt(within[i]), offsetAt(within[i + 1])});
        if (legs[i].empty()) return {};
    }
    // Where the edge has a slight kink, the parallel's end lies a little beside the taper's.
    if (!legs[1].empty() && !legs[2].empty()) legs[1].back().point = legs[2].front().point;
    if (!legs[3].empty() && !legs[2].empty()) legs[3].front().point = legs[2].back().point;
    return legs;
}

// A corner that has no room for its arc stays sharp. The result names the first such one.
LaneStatus RoundCorners(Legs legs, c_RuRdDodatniPas& lane, BulgePath& outline) {
    LaneStatus status = LaneStatus::Built;
    for (std::size_t corner = 0; corner < lane.GetParameters().fillets.size(); ++corner) {
        LaneFillet fillet = lane.GetParameters().fillets[corner];
        std::optional<BulgePath> arc = BulgePath();
        const bool isThere = !legs[corner].empty() && !legs[corner + 1].empty();
        if (isThere && !fillet.IsSharp())
            arc = RoundCorner(legs[corner], legs[corner + 1], corner % 2 == 0, fillet);
        if (arc) {
            lane.SetFillet(corner, fillet);
        } else if (status == LaneStatus::Built) {
            const LaneStatus first =
                fillet.byRadius ? LaneStatus::FilletByRadius : LaneStatus::FilletByTangent;
            status = static_cast<LaneStatus>(static_cast<std::size_t>(first) + corner);
        }
        if (corner > 0) outline.insert(outline.end(), legs[corner].begin(), legs[corner].end());
        if (arc) outline.insert(outline.end(), arc->begin(), arc->end());
    }
    return status;
}

StationRun RunOfEdge(const c_RuRdRoadObject& road, const c_RuRdDodatniPas& lane) {
    const Stations stations = StationsOf(lane);
    return OutToSections(road, stations.front(), stations.back());
}

// Beside edges that are calculated.
LaneStatus BuildOutline(c_RuRdRoadObject& road, Side side, c_RuRdDodatniPas& lane, AcDbPolyline& outline) {
    if (road.IsSetting15007On()) return LaneStatus::TwoCarriageways;
    const auto asphalt = FindAsfaltType(road);
    if (!asphalt) return LaneStatus::NoAsphalt;
    const Edge edge = AsphaltEdge(road, *asphalt, side, RunOfEdge(road, lane));
    if (edge.path.empty()) return LaneStatus::NoEdge;
    const double toRight = OutwardSign(side) * lane.GetParameters().width;
    const auto legs = LegsBeside(edge, road.GetOs(), StationsOf(lane), toRight);
    if (!legs) return LaneStatus::OffEdge;
    BulgePath rounded;
    const LaneStatus status = RoundCorners(*legs, lane, rounded);
    for (const auto& [point, bulge] : PartOfPath(rounded)) outline.appendVertex(point, bulge);
    return status;
}

std::array<c_Point2d, 2> EndsInPlan(const c_RuRdRoadObject& road, const StationRun& run) {
    std::array<c_Point2d, 2> ends;
    road.GetOs().GetPointAtStac(run.from, ends.front(), nullptr);
    road.GetOs().GetPointAtStac(run.to, ends.back(), nullptr);
    return ends;
}

// Whether the asphalt's edge is there all along: sections without a grade line have none.
bool HasWholeEdge(const c_RuRdRoadObject& road, const StationRun& run) {
    double height = 0;
    return road.GetVisinaNivelete(run.from + LeastLength, height) &&
           road.GetVisinaNivelete(run.to - LeastLength, height);
}

void SetLaneAxis(c_RuRdRoadObject& road, Side side, c_RuRdDodatniPas& lane, const AcDbPolyline& outline) {
    SetEdgeAxis(road, AxisName(side, lane.GetId()), outline.vertices(), PointId::FirstWideningEdge[side],
                ElementPointMode::Lane);
    lane.builtBetween.reset();
    if (HasWholeEdge(road, RunOfEdge(road, lane))) lane.builtBetween = EndsInPlan(road, lane.GetRun());
}

// No point of a run is farther from its middle than half its length.
bool Touches(const c_RuRdRoadObject& road, const StationRun& run, const c_Extents2d& box) {
    c_Point2d middle;
    road.GetOs().GetPointAtStac((run.from + run.to) / 2, middle, nullptr);
    const double reach = (run.to - run.from) / 2 + 1;
    return box.xmin - reach <= middle.x && middle.x <= box.xmax + reach && box.ymin - reach <= middle.y &&
           middle.y <= box.ymax + reach;
}

// Whether the lane's axis is still its edge after the road's axis has changed within the box, or its grade
// line anywhere: heights alone move no edge in the plan.
bool Holds(const c_RuRdRoadObject& road, Side side, const c_RuRdDodatniPas& lane,
           const c_Extents2d& changed) {
    if (!lane.builtBetween || !HasEdgeAxis(road, AxisName(side, lane.GetId()))) return false;
    constexpr double Rounding = 1e-6;
    const auto isSame = [](const c_Point2d& a, const c_Point2d& b) { return a.GetDistanceTo(b) < Rounding; };
    if (!std::ranges::equal(*lane.builtBetween, EndsInPlan(road, lane.GetRun()), isSame)) return false;
    const StationRun edge = RunOfEdge(road, lane);
    return HasWholeEdge(road, edge) && !Touches(road, edge, changed);
}

void Tell(const c_RuRdRoadObject& road, const c_RuRdDodatniPas& lane, LaneStatus status) {
    const c_RuMnUnits& units = road.GetUnits();
    GetEditorInterface().Prompt("\n" + road.GetName() + ", " +
                                units.FormatStacValue(lane.GetStart().GetStac()) + " - " +
                                units.FormatStacValue(lane.GetEndStac()) + ": " + DescribeLaneStatus(status));
}

}  // namespace

std::string DescribeLaneStatus(LaneStatus status) {
    // The first is followed by seven more, in the order of the fillets.
    enum class LaneText { FirstFilletFails = 106, NoAsphaltEdge = 114 };
    if (status == LaneStatus::TwoCarriageways) return LoadRuviString(EdgeAxisText::OneCarriagewayOnly);
    const int fillet = static_cast<int>(status) - static_cast<int>(LaneStatus::FilletByRadius);
    return LoadRuviString(fillet < 0 ? LaneText::NoAsphaltEdge
                                     : LaneText(static_cast<int>(LaneText::FirstFilletFails) + fillet));
}

StationRun c_RuRdDodatniPas::GetRun() const {
    const Stations stations = StationsOf(*this);
    return {stations.front(), stations.back()};
}

StationRun c_RuRdDodatniPas::GetRunAtFullWidth() const {
    const Stations stations = StationsOf(*this);
    return {stations[2], stations[3]};
}

c_RuRdDodatniPas& c_RuRdRoadObject::AddDodatniPas(Side side) {
    return ChangeDodatniPasovi(side)->Add(
        std::make_unique<c_RuRdDodatniPas>(m_lanes.left->TakeNewId(*m_lanes.right)));
}

const c_RuRdDodatniPas* c_RuRdRoadObject::FindDodatniPasOfOs(std::string_view axisName) const {
    for (const Side side : BothSides)
        for (const c_RuRdDodatniPas& lane : m_lanes[side]->Items())
            if (AxisName(side, lane.GetId()) == axisName) return &lane;
    return nullptr;
}

bool c_RuRdRoadObject::BuildDodatniPasPolyline(AcDbPolyline& outline, Side side, c_RuRdDodatniPas& lane,
                                               LaneStatus& status) {
    const StationRun run = RunOfEdge(*this, lane);
    if (!IsSetting15007On()) RecalcPrecniRange({&run, 1});
    status = BuildOutline(*this, side, lane, outline);
    return status == LaneStatus::Built;
}

void c_RuRdRoadObject::RemoveDodatniPasOs(Side side, std::uint32_t laneId) {
    RemoveEdgeAxis(*this, AxisName(side, laneId));
}

void c_RuRdRoadObject::UpdateDodatniPasOsi(const c_Extents2d* changed) {
    const Following theRoad(*this);
    std::vector<std::pair<Side, c_RuRdDodatniPas*>> lanes;
    std::vector<StationRun> runs;
    for (const Side side : BothSides) {
        for (c_RuRdDodatniPas& lane : m_lanes[side]->Items()) {
            if (changed && Holds(*this, side, lane, *changed)) continue;
            lanes.emplace_back(side, &lane);
            runs.push_back(RunOfEdge(*this, lane));
        }
    }
    if (lanes.empty()) return;
    NoteModuleDataChanged();  // undo would bring back pictures of axes that are gone
    if (!IsSetting15007On()) {
        // They widen the edge that the sections have without them. Esc may stop this.
        const KeptByJob followersBefore(*ChangeDodatnaOsElementPoints());
        for (const auto& [side, lane] : lanes)
            RemoveDodatnaOsElementPointsByName(*ChangeDodatnaOsElementPoints(), AxisName(side, lane->GetId()),
                                               AdditionalLine::Axis);
        RecalcPrecniRange(runs);
    }
    for (const auto& [side, lane] : lanes) {
        AcDbPolyline outline;
        const LaneStatus status = BuildOutline(*this, side, *lane, outline);
        if (outline.numVerts() > 0)
            SetLaneAxis(*this, side, *lane, outline);
        else
            RemoveDodatniPasOs(side, lane->GetId());
        if (status != LaneStatus::Built && status != LaneStatus::TwoCarriageways) Tell(*this, *lane, status);
    }
}
