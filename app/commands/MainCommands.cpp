/*
 * Registers the module's main commands and holds the short functions that they run. The table near
 * the end ties each command name to a function through a wrapper, which supplies the drawing, the
 * object or the road that the function takes. Functions that can take long run as jobs. Some
 * commands get their input from a request that was left pending before they started, such as a
 * window to zoom to, and take it when they run.
 */
#include "app/commands/MainCommands.h"

#include "app/ShellTexts.h"
#include "app/commands/AboutBox.h"
#include "app/palette/ProjectPaletteSet.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/modules/CommandTable.h"
#include "host/prompts/Deletion.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/input/Prompts.h"
#include "platform/window/dialogs/Dialog.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/plan/BodyInPlan.h"
#include "road/ui/commands/BodyLineCommands.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/commands/StationCommands.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/editors/CrossFallEditor.h"
#include "road/ui/editors/EditorCommands.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/shared/AdditionalCourseDialog.h"

namespace {

// Commands are added and removed by this one name, so both calls must use the same.
constexpr const char* Group = "RUVI";

// --- The workspace

void RefreshPalettes() {
    // Both palettes show data of the current workspace, so they are refreshed together once
    // another has taken its place.
    RefreshWorkspacePalette();
    RefreshPrecniKonstantePalette();
}

void NewWorkspace() {
    // Where no new workspace comes about, the palettes keep what they show, but the workspace
    // palette is opened all the same.
    if (CreateNewWorkspace()) RefreshPalettes();
    ShowWorkspacePalette();
}

void OpenChosenWorkspace() {
    if (OpenWorkspace()) RefreshPalettes();
    ShowWorkspacePalette();
}

void SaveWorkspace() {
    GetCurrentWorkspace()->Save();
}

void SaveWorkspaceAs() {
    GetCurrentWorkspace()->SaveAs();
}

// --- Drawing and zooming

// Each may take a while, and the user can stop it.
template <auto Body>
void AsJob(c_RuMnDesignObject& object) {
    // Body is a template argument, so each use gives a plain function that fits the command table,
    // such as AsJob<DrawPlan>.
    RunJob([&] { Body(object); });
}

void EnsureBody(c_RuMnDesignObject& object) {
    // Objects that aren't roads in this sense are passed over, so callers needn't check the kind
    // first.
    if (c_RuRdRoadObject* const road = ToRoadObject(&object)) road->EnsureBody();
}

void DrawPlan(c_RuMnDesignObject& object) {
    // A body that was drawn stays in the plan.
    const bool withBody = ShowsBody(object, DrawingGroup::Plan);
    // The body must be up to date before DrawOs. With a body in the plan it is ensured in full;
    // without one the object is only updated, with false, and drawn without it.
    withBody ? EnsureBody(object) : object.UpdateOsTrup(false);
    object.DrawOs(withBody);
    // Cross sections that were queued for redrawing are dealt with last, when the plan is done.
    object.RedrawQueuedPrecni();
}

// One operation of the object.
template <auto Operation, auto... Arguments>
void Draw(c_RuMnDesignObject& object) {
    // The arguments are fixed with the operation: Draw<&Object::DrawPrecniZemin, false> calls
    // object.DrawPrecniZemin(false), and Draw<&Object::DrawOs3D> calls it with none.
    RunJob([&] { (object.*Operation)(Arguments...); });
}

// The object's DrawOs takes the body as it was last built.
void DrawPlanWithBody(c_RuMnDesignObject& object) {
    EnsureBody(object);
    object.DrawOs(true);
}

// The edges of the body are lines of the profile too.
void DrawProfile(c_RuMnDesignObject& object) {
    EnsureBody(object);
    object.DrawVp();
}

// A road's drains count too, so one drain whose erasing can't be undone makes the answer false. A
// road without drains, or an object that is no road, is judged by itself alone.
bool CanUndoErasingAll(const c_RuMnDesignObject& object) {
    const c_RuRdRoadObject* const road = dynamic_cast<const c_RuRdRoadObject*>(&object);
    return CanUndoErasing(object) && (!road || std::ranges::all_of(GetDrainsOf(*road), [](auto* drain) {
               return CanUndoErasing(*drain);
           }));
}

// The user is asked only when erasing can't be undone, because MayDelete is reached only after the
// first test fails. If they decline, the drawing stays as it is.
void EraseDrawing(c_RuMnDesignObject& object) {
    if (CanUndoErasingAll(object) ||
        MayDelete(FormatText(LoadRuviString(ShellText::DrawingOf), object.GetName())))
        RunJob([&] { object.EraseDrawing(); });
}

void ZoomToPlan() {
    // The flag is taken before the object is required, so it is taken even if no object is found.
    const bool always = TakeZoomAlways();
    if (c_RuMnDesignObject* const object = RequireCommandObject()) object->ZoomOs(always);
}

void ZoomToProfile(c_RuMnDesignObject& object) {
    object.ZoomVp();
}

// Zooms only if a window is pending. The caller has to set it before the command starts, as the
// palette does for the sheets of cross sections.
void ZoomToPendingWindow() {
    AcGePoint2d first, second;
    if (TakePendingViewWindow(first, second))
        GetGraphicalInterface().ZoomWindow({first.x, first.y}, {second.x, second.y});
}

// --- Dialogs

void ShowVolumes(c_RuRdRoadObject& road) {
    // Volumes and areas share one dialog, and the flag chooses between them: true for volumes,
    // false for areas.
    OpenDlgRdProfiliPovrsine(true, road);
}

void ShowAreas(c_RuRdRoadObject& road) {
    OpenDlgRdProfiliPovrsine(false, road);
}

void ShowWrittenProfile(c_RuRdRoadObject& road) {
    // A railway arrives here as a road object too, so it has to be tested for first; otherwise it
    // would get the road's dialog.
    c_RuRlRailwayObject* const railway = ToRailwayObject(&road);
    railway ? OpenDlgRlPisaniVzdolzni(*railway) : OpenDlgRdPisaniVzdolzni(road);
}

// The object comes from a pending request and not from a prompt. Typed by itself, the command
// finds no road there and reports that it works only from the palette.
void EditOtherObjects() {
    c_RuRdRoadObject* const road = ToRoadObject(TakePendingOpisiObjektov());
    road ? OpenDlgMnOtherObjects(*road) : ReportFailure(LoadRuviString(ShellText::OnlyFromPalette));
}

void EditAdditionalCourses(c_RuMnDesignObject& object) {
    // The redrawing is left out when the dialog reports no change.
    if (ShowDlgDodatniPotek(object)) RedrawAfterTrupLineChange();
}

// The flag chooses the alignment to bind: true for the axis in plan, false for the grade line in
// the profile.
void BindToAdditionalAxis() {
    AddAlignmentToTrupLine(true);
}

void BindToAdditionalGradeLine() {
    AddAlignmentToTrupLine(false);
}

// It has nothing to edit yet.
void Add3DElement() {
    constexpr int Layout = 218;
    Dialog(Layout).run();
}

// --- The table

template <CommandFunction Body>
constexpr CommandFunction Plain = Within<c_Ruvi_ResourceOverride, Body>;

using Object = c_RuMnDesignObject;

// The wrapper decides what is at hand when the function starts: Plain sets only the module's
// resources, while OnObject and OnRoad pass an object. Kinds given after the function, such as
// Roads or RoadKinds, name the objects it is for. An entry with two strings can be called by
// either name. A transparent command can run while another is active.
constexpr CommandEntry Commands[] = {
    {"RuViWorkspace", "ruvi", InDrawing<ShowWorkspacePalette>},
    Named("RuViNewWorkspace", Plain<NewWorkspace>),
    Named("RuViOpenWorkspace", Plain<OpenChosenWorkspace>),
    Named("RuViSave", Plain<SaveWorkspace>),
    Named("RuViSaveAs", Plain<SaveWorkspaceAs>),
    {"ruviedplan", "ruos", OnRoad<EditPlanCommand>},
    Named("ruos2", OnRoad<EditAdditionalAxisCommand>),
    {"ruviedprofile", "ruvp", OnRoad<EditProfileCommand>},
    Named("ruvp2", OnRoad<EditAdditionalGradeLineCommand>),
    {"ruviprsklon", "ruprsklon", OnRoad<EditPrecniSklon, Roads>},
    Named("ruvidrawos", OnObject<AsJob<DrawPlan>>),
    Named("ruvios3d", OnObject<Draw<&Object::DrawOs3D>>),
    Named("ruvidrawoswithtrup", OnObject<AsJob<DrawPlanWithBody>>),
    Named("ruvidrawvp", OnObject<AsJob<DrawProfile>>),
    Named("RuViDrawProfiliList", OnRoad<OpenDlgRdZlaganjeProfilov>, CommandTransparent),
    Named("RuViZoomWindow", InDrawing<ZoomToPendingWindow>, CommandTransparent),
    Named("ruvidrawopp", OnObject<Draw<&Object::DrawOsPrecni>, RoadKinds>),
    Named("ruvidtpps", OnObject<Draw<&Object::DrawPrecniZemin, false>, RoadKinds>),
    Named("RuViOsListKrivin", OnRoad<OpenDlgRdOsListKrivin>),
    Named("RuViVpListKrivin", OnRoad<OpenDlgRdVpListKrivin>),
    Named("RuViOsZakolidzba", OnRoad<OpenDlgRdZakolidzba>),
    Named("RuViPisaniVzdolzni", OnRoad<ShowWrittenProfile, RoadsAndRailways>),
    Named("RuViProfiliMase", OnRoad<ShowVolumes>),
    Named("RuViProfiliMaseTotal", OnRoad<OpenDlgRdProfiliMaseTotal>),
    Named("RuViProfiliPovrsine", OnRoad<ShowAreas>),
    Named("ruvizoomos", InDrawing<ZoomToPlan>),
    Named("ruvideletedwg", OnObject<EraseDrawing>),
    Named("ruvisituinfo", OnObject<PlanInfoCommand>),
    Named("ruvivpinfo", OnObject<ProfileInfoCommand>),
    Named("ruvizoomvp", OnObject<ZoomToProfile>),
    Named("RuViNewDistPoint", InDrawing<NewDistancePointCommand>),
    Named("RuViOpisiObjektov", InDrawing<EditOtherObjects>),
    Named("RuViTraktrise", InDrawing<ThreeCentredCurveCommand>),
    Named("RuViVpNovaTt", InDrawing<AddProfileTerrainPointsCommand>),
    Named("RuViVpBrisiTt", InDrawing<RemoveProfileTerrainPointsCommand>),
    Named("RuViAlgnFromPoly", OnObject<AxisFromPolylineCommand>),
    Named("RuViAdd3DElement", InDrawing<Add3DElement>),
    Named("RuViDelete3DElement", NoEffect),
    Named("RuViEdit3DElement", NoEffect),
    Named("RuViAddHAlignmentToTrupLine", InDrawing<BindToAdditionalAxis>),
    Named("RuViAddVAlignmentToTrupLine", InDrawing<BindToAdditionalGradeLine>),
    Named("RuViDeleteAlignmentFromTrupLine", InDrawing<NoEffect>),
    Named("RuViDlgDodatniPotek", OnObject<EditAdditionalCourses>),
    Named("RuViAbout", Plain<ShowAboutBox>),
    Named("RuViAddVisSitTabela", OnRoad<AddVisSitTabela>),
};

}  // namespace

void RegisterRuviCommands() {
    AddCommands(Group, Commands);
}

// Takes away the whole group, so commands that were added to it elsewhere go as well.
void RemoveRuviCommandGroup() {
    RemoveCommandGroup(Group);
}
