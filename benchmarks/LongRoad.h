/*
 * Builds the same synthetic road design for each benchmark that includes it. LayRoad starts an
 * empty drawing and workspace, surveys a strip of ground, lays an axis and a grade line over it
 * and calculates the sections. BuildOut can then load that road with lanes, widenings and sheets.
 * Both think in distances along and across the road; Place turns these into plan coordinates. The
 * workspace's project owns the road and callers hold only a reference, so they delete the
 * workspace last.
 */
#pragma once

#include "design/workspace/Workspace.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/Documents.h"
#include "road/RoadObject.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/SheetLayout.h"
#include "road/widening/Widening.h"
#include "tests/TestSite.h"
#include "xsection/stations/StationList.h"

#include <random>

// A road with a curve every 250 m and a section every 20 m, in cut and fill over a survey of a million
// points.

inline constexpr double ApexSpacing = 250;
inline constexpr double CorridorWidth = 200;
inline constexpr int SurveyedPoints = 1'000'000;

// The directions (0.8, 0.6) and (-0.6, 0.8) are perpendicular and of unit length, so distances
// survive: Place(250, 0) lies 200 east and 150 north of Place(0, 0), which is 250 away.
inline c_Point2d Place(double along, double across) {
    return {5'500'000 + 0.8 * along - 0.6 * across, 5'100'000 + 0.6 * along + 0.8 * across};
}

// In a new drawing and workspace.
inline c_RuRdRoadObject& LayRoad(double length, int surveyedPoints = SurveyedPoints) {
    Ruvi_AcListObjects::rxInit();
    Ruvi_AcListProjects::rxInit();
    GetDocumentManager().newDrawing();
    DeleteCurrentWorkspace();
    CreateNewWorkspace();
    c_RuMnDesignProject& project =
        *GetCurrentWorkspace()->AddProject(std::make_unique<c_RuMnDesignProject>());
    project.NewGuid();
    c_RuMnFolderOfObjects& folder = project.GetRootFolder();
    c_RuRdRoadObject& road = *folder.AddObject(std::make_unique<c_RuRdRoadObject>(&folder));

    // The fixed seed gives every run the same ground.
    std::mt19937 random(1);
    std::uniform_real_distribution<double> share(-0.5, 0.5);
    for (int i = 0; i < surveyedPoints; ++i) {
        // As share spans -0.5 to 0.5, points run from 100 before the start to 100 past the end,
        // and 100 to either side.
        const double along = length / 2 + (length + 200) * share(random);
        const double across = CorridorWidth * share(random);
        const c_Point2d point = Place(along, across);
        SurveyPoint({point.x, point.y, 300 + 4 * std::sin(along / 130) + across / 20 + share(random) / 5});
    }

    std::vector<c_Point2d> apexes;
    // Apexes swing 25 to either side, which makes a bend at each inner one; a length of 10,000
    // gives 41.
    for (int i = 0; i * ApexSpacing <= length; ++i)
        apexes.push_back(Place(i * ApexSpacing, i % 2 ? 25 : -25));
    LayAxis(road.GetOs(), apexes, 300, 40);
    road.GetPrProfilDefSeznam().SetAtCurveMainPoints(true);

    const int grades = static_cast<int>(length / 500);
    std::vector<c_Point2d> breaks;
    // Spreads the breaks over the axis's own end station, since the zigzag need not be as long as
    // the length asked for. A length of 10,000 gives 20 grades and 21 breaks.
    for (int i = 0; i <= grades; ++i)
        breaks.push_back({road.GetOsEndStac() * i / grades, i % 2 ? 302.0 : 298.0});
    LayGradeLine(road.GetNiveleta(), breaks, 5000);
    road.ChangeNastavitve()->SetInt(Setting::DrawSlopeHatching, 1);
    road.RecalcPrecniAll();
    return road;
}

// So many additional lanes, widenings in every other one of the first twenty curves, and all sections on
// sheets.
inline void BuildOut(c_RuRdRoadObject& road, int lanes) {
    for (int i = 0; i < lanes; ++i) {
        // With 20 lanes they start at 1.5 %, 6.5 %, 11.5 % and so on of the axis. With none the
        // loop is skipped, so nothing is divided by zero.
        const c_RuMnAlgnPosDefinition start(&road.GetOs(), road.GetOsEndStac() * (i + 0.3) / lanes, true);
        road.AddDodatniPas(i % 2 ? Side::Left : Side::Right)
            .SetParameters(start, {.width = 3, .entryTaper = 30, .fullWidthLength = 100, .exitTaper = 30});
    }
    road.UpdateDodatniPasOsi();
    // Takes curves 1, 3 and so on to 19, so the axis must have that many.
    for (int curve = 1; curve < 20; curve += 2)
        road.SetRazsiritev(*road.GetOs().GetKrivinaAt(curve), {.inner = 0.8, .outer = 0.2});
    road.EnsureRazsiritveOsi();
    AcGePoint2d low, high;
    road.DrawPrecniOkvir({}, low, high);
}
