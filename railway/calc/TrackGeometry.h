#pragma once

#include "platform/geometry/Points.h"
#include "xsection/calc/Side.h"

#include <string_view>

class c_RuMnDataValFolder;

// Between the middles of the two rails, in metres. Cant is the difference of their heights.
inline constexpr double RailSpacing = 1.5;

// A kind of rail on a kind of sleeper.
struct Superstructure {
    double railHeight = 0;  // over the sleeper's top
    double sleeperThickness = 0;
    std::string_view blockName{};  // empty for a kind that isn't known
    std::string_view fileName{};
};

// Half of the formation, from the track's axis: wider on the outside of a curve that is canted enough. The
// parameters are those of the folder Track.
double PlanumWidth(const c_RuMnDataValFolder& parameters, Side side, double cant);

// Where a track lies in its cross section, in offsets and heights.
struct TrackGeometry {
    TrackGeometry() = default;
    // The grade height is that of the lower rail's top; a positive cant raises the right rail. The
    // parameters are those of the folder Track.
    TrackGeometry(double axis, double gradeHeight, double cant, const c_RuMnDataValFolder& parameters);

    // The right one when they are level.
    Side LowerRail() const { return cantAngle > 0 ? Side::Left : Side::Right; }

    Superstructure superstructure;
    double cantAngle = 0;  // radians, counter-clockwise
    AcGePoint2d centre;    // between the rails' tops
    BySide<AcGePoint2d> railTop;
    AcGePoint2d sleeperTop;
    BySide<AcGePoint2d> railSeat;
    BySide<AcGePoint2d> ballastEdge;
    // Under the track's middle, so deep that the ballast has its least depth under one seat, and no less
    // under the other.
    AcGePoint2d formation;
    double formationGradient = 0;  // rise over run from left to right, under the track
};
