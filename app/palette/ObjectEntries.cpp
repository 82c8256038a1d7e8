/*
 * Finds what an entry of the workspace palette's menus does for a design object. A table lists
 * entry, kinds of object and action, and the lookup returns the action of the row that fits both.
 * Many actions only launch a command, while others open a dialog or work on the object at once.
 * Small adapters give them all the same signature, whether they need a road, a railway or any
 * design object.
 */
#include "app/palette/ObjectEntries.h"

#include "design/objects/DrawingGroups.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/view/View.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/RoadObject.h"
#include "road/crossfall/ResultantSlopes.h"
#include "road/drawing/SectionSheets.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/drainage/DrainageWindow.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "road/ui/traffic/TrafficCommands.h"
#include "xsedit/table/SectionTableDialog.h"

namespace {

void Copy(c_RuMnDesignObject& object) {
    object.CopyToClipboard();
}

void DrawPlan(c_RuMnDesignObject& object) {
    // Drawing is launched before zooming, so that the zoom meets the new drawing. ZoomToPlan
    // passes true for the flag that is false here, as there zooming is all that was asked for.
    LaunchDrawOs(object, false);
    LaunchZoomOs(object, false);
}

void ZoomToPlan(c_RuMnDesignObject& object) {
    LaunchZoomOs(object, true);
}

void DrawProfile(c_RuMnDesignObject& object) {
    LaunchDrawVp(object);
    LaunchZoomVp(object);
}

void ZoomToSheets(c_RuRdRoadObject& road) {
    const AcGeBoundBlock2d sheets = FindSheets(road);
    // Without sheets there is no extent to zoom to, so the pending window is raised instead of
    // set. Either has to happen before the launch below, since the command takes the window when
    // it runs.
    if (sheets.isEmpty())
        RaisePendingViewWindow();
    else
        SetPendingViewWindow(sheets.minPoint(), sheets.maxPoint());
    LaunchZoomWindow(road);
}

void ShowConstants(c_RuMnDesignObject& object) {
    ShowPrecniKonstantePalette(&object, true, false);
}

// Road objects first have their cross sections recalculated, in a job. Other objects have no such
// step and go straight to the drawing of the plan.
void RecalculateAndRedraw(c_RuMnDesignObject& object) {
    if (c_RuRdRoadObject* const road = ToRoadObject(&object)) {
        const auto recalculate = [road] {
            // The sections come first, because the profile drawn below takes some of its content
            // from them. A profile that isn't in the drawing is not added by this.
            road->RecalcPrecniAll();
            // Some of its rows and lines come from the sections.
            if (IsDrawn(*road, DrawingGroup::Profile)) road->DrawVp();
            // Comes last, so that it also covers what the steps above have queued.
            road->RedrawQueuedPrecni();
        };
        // If the job doesn't run to its end, the plan is neither redrawn nor zoomed to.
        if (!RunJob(recalculate)) return;
    }
    LaunchDrawOs(object, true);
    LaunchZoomOs(object, false);
}

// The slopes are calculated afresh for each drawing and cleared once drawn, so the road keeps no
// results that a later change would make stale. The order matters: clearing earlier would leave
// nothing to draw.
void DrawResultantSlopes(c_RuRdRoadObject& road) {
    RunJob([&] {
        road.CalcRezultirajociNakloni();
        road.DrawRezultirajociNakloni();
        road.GetRezultirajociNakloni().clear();
        road.RedrawQueuedPrecni();
    });
}

void EraseResultantSlopes(c_RuRdRoadObject& road) {
    // The cursor shows waiting until the function returns.
    const WaitCursor wait;
    road.EraseGroup24();
}

// Fixes mode and step at compile time, so that one function serves all the traffic rows:
// Traffic<TrafficMode::Signs, TrafficStep::Add> places a sign, and Traffic<TrafficMode::Any,
// TrafficStep::Delete> deletes whatever the mode.
template <TrafficMode Mode, TrafficStep Step>
void Traffic(c_RuMnDesignObject& object) {
    LaunchPrometneOznake(object, Mode, Step);
}

// For entries whose kinds are all among RoadKinds.
template <auto Action>
void AsRoad(c_RuMnDesignObject& object) {
    // The result of the cast is used without a test, so the kinds in the row are what guarantees a
    // road. A row for AnyKind must take an action on the design object instead.
    Action(*ToRoadObject(&object));
}

// For rows whose kinds are Railways alone, as the cast gives no railway for others.
template <auto Action>
void AsRailway(c_RuMnDesignObject& object) {
    Action(*ToRailwayObject(&object));
}

// An entry that does different things for different kinds has a row for each.
const struct {
    MenuEntry entry;
    // The kinds that the row serves. Rows with the same entry should not overlap in them, since
    // only the first that fits is used.
    ObjectKinds kinds;
    // Takes any design object. Functions that want a road or a railway are wrapped in AsRoad or
    // AsRailway.
    ObjectAction action;
} Actions[] = {
    {MenuEntry::Copy, AnyKind, Copy},
    {MenuEntry::Recalculate, AnyKind, RecalculateAndRedraw},
    {MenuEntry::EraseDrawing, AnyKind, LaunchDeleteDwg},
    {MenuEntry::OtherObjects, RoadKinds, LaunchOpisiObjektov},
    {MenuEntry::AdditionalCourses, AnyKind, LaunchDlgDodatniPotek},
    {MenuEntry::Settings, RoadsAndRivers, AsRoad<OpenRdNastavitveSheet>},
    {MenuEntry::Settings, Railways, AsRailway<OpenRlNastavitveSheet>},
    {MenuEntry::Settings, Sewers, OpenSwNastavitveSheet},
    {MenuEntry::Units, RoadKinds, AsRoad<OpenRdUnitsSheet>},
    {MenuEntry::DistancePoints, RoadsAndRailways, AsRoad<ShowDistancePointsDialog>},

    {MenuEntry::EditAxis, RoadKinds, LaunchEditPlan},
    {MenuEntry::EditAdditionalAxis, RoadKinds, LaunchEditOs2},
    {MenuEntry::AxisFromPolyline, AnyKind, LaunchAlgnFromPoly},
    {MenuEntry::DrawPlan, AnyKind, DrawPlan},
    {MenuEntry::ZoomToPlan, AnyKind, ZoomToPlan},
    {MenuEntry::PlanInfo, AnyKind, LaunchSituInfo},
    {MenuEntry::PlanCurves, RoadKinds, LaunchOsListKrivin},
    {MenuEntry::StakeOut, RoadKinds, LaunchOsZakolidzba},
    {MenuEntry::StakeOutTable, RoadKinds, LaunchAddVisSitTabela},
    {MenuEntry::Lanes, Roads, AsRoad<OpenDlgRdDodatniPasovi>},
    {MenuEntry::Banks, Rivers, LaunchRgVnosBrega},

    {MenuEntry::EditGradeLine, RoadKinds, LaunchEditProfile},
    {MenuEntry::EditAdditionalGradeLine, RoadKinds, LaunchEditVp2},
    {MenuEntry::EditCrossFall, Roads, LaunchPrSklon},
    {MenuEntry::DrawProfile, AnyKind, DrawProfile},
    {MenuEntry::ZoomToProfile, AnyKind, LaunchZoomVp},
    {MenuEntry::ProfileInfo, AnyKind, LaunchVpInfo},
    {MenuEntry::VerticalCurves, RoadKinds, LaunchVpListKrivin},
    {MenuEntry::WrittenProfile, RoadsAndRailways, LaunchPisaniVzdolzni},
    {MenuEntry::TerrainLine, RoadKinds, AsRoad<OpenDlgRdVpZemin>},
    {MenuEntry::Drainage, RoadsAndRailways, AsRoad<OpenDlgRdOdvodnja>},

    {MenuEntry::SectionList, RoadKinds, AsRoad<OpenDlgRdPrecniSeznam>},
    {MenuEntry::Constants, RoadsAndRailways, ShowConstants},
    {MenuEntry::SectionTable, RoadsAndRivers, EditPrTabelaForObject},
    {MenuEntry::SectionTable, Railways, AsRailway<OpenRlNastavitvePrecniSheet>},
    {MenuEntry::DrawSectionMarks, RoadKinds, LaunchDrawOpp},
    {MenuEntry::DrawSectionGround, RoadKinds, LaunchDtpps},
    {MenuEntry::DrawSheets, RoadKinds, LaunchDrawProfiliList},
    {MenuEntry::ZoomToSheets, RoadKinds, AsRoad<ZoomToSheets>},
    {MenuEntry::Volumes, RoadKinds, LaunchProfiliMase},
    {MenuEntry::Totals, RoadKinds, LaunchProfiliMaseTotal},
    {MenuEntry::Areas, RoadKinds, LaunchProfiliPovrsine},
    {MenuEntry::DrawSection, Rivers, LaunchPpDraw},
    {MenuEntry::EditChannel, Rivers, LaunchPpEditElemPoint},
    {MenuEntry::RiverExportPoints, Rivers, LaunchPpEditHecrasExportPoints},
    {MenuEntry::RiverExport, Rivers, LaunchRgHecExp},
    {MenuEntry::WaterLevels, Rivers, LaunchRgHecWaterEl},

    {MenuEntry::PlaceSign, Roads, Traffic<TrafficMode::Signs, TrafficStep::Add>},
    {MenuEntry::PlaceRoadMark, Roads, Traffic<TrafficMode::Marks, TrafficStep::Add>},
    {MenuEntry::PlaceCrossing, Roads, Traffic<TrafficMode::Crossings, TrafficStep::Add>},
    {MenuEntry::DeleteTraffic, Roads, Traffic<TrafficMode::Any, TrafficStep::Delete>},
    {MenuEntry::TrafficOverview, Roads, Traffic<TrafficMode::Any, TrafficStep::Overview>},
    {MenuEntry::TrafficSettings, Roads, Traffic<TrafficMode::Any, TrafficStep::Settings>},

    {MenuEntry::DrawResultantSlopes, Roads, AsRoad<DrawResultantSlopes>},
    {MenuEntry::EraseResultantSlopes, Roads, AsRoad<EraseResultantSlopes>},
    {MenuEntry::ResultantSlopeSettings, Roads, AsRoad<OpenDlgRdRezultirajociNaklon>},
};

}  // namespace

// The settings of a railway show how rows are chosen: the first row for Settings is for roads and
// rivers and is passed over, and the second fits. Banks has a row for rivers only, so for a
// railway the result is null, and callers must check for that. The pointer leads into the constant
// table, so it stays valid and must not be deleted.
const ObjectAction* FindObjectAction(MenuEntry entry, const c_RuMnDesignObject& object) {
    for (const auto& row : Actions)
        if (row.entry == entry && row.kinds.Has(object.GetObjectKind())) return &row.action;
    return nullptr;
}
