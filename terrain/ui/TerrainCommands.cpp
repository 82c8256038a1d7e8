/*
 * Binds command names to functions and adds or removes them in the host as one group. The small
 * functions fetch the surface or application object that a command works on, and some refresh the
 * palettes afterwards. Run wraps each of them with c_Zemin_ResourceOverride before it enters the
 * table. The reactor at the end attaches itself to the host's editor for as long as it lives.
 */
#include "terrain/ui/TerrainCommands.h"

#include "host/modules/CommandTable.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/commands/PointCommands.h"
#include "terrain/commands/SurfaceInput.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/ui/Palettes.h"
#include "terrain/ui/SurfaceCommands.h"
#include "terrain/ui/TinTrialCommands.h"

namespace {

// Registering and removing must use the same group name, or the commands would stay behind.
constexpr const char* Group = "RUVI_ZEMIN";

// The table takes functions as template arguments, so calls on the application object need plain
// functions around them.
void SaveProject() {
    GetZeminApp()->SaveProject();
}
void SaveProjectAs() {
    GetZeminApp()->SaveProjectAs();
}
void OpenProject() {
    GetZeminApp()->OpenProject();
}

void NewPoints() {
    c_RuTrPovrsina* const povrsina = GetZeminApp()->GetDefaultPovrsina();
    // Without a default surface nothing is asked, and a result of 0 leaves the palettes as they
    // are.
    if (povrsina && NewTerrainPoint(*povrsina) > 0) RefreshTrPalettes();
}

void ChangePoint() {
    UpdateTerrainPoint();
}

void DeletePoints() {
    if (DeleteTerrainPoints() > 0) RefreshTrPalettes();
}

void DrawTriangulation() {
    if (c_RuTrPovrsina* const povrsina = GetZeminApp()->GetDefaultPovrsina()) povrsina->DrawTriangles();
}

void MarkConstraints() {
    MarkNiziConstraint();
    RefreshTrPalettes();
}

void EmptyDatabase() {
    EmptyTerrainDatabase();
    RefreshTrPalettes();
}

// Get() is used without a null check: the list must exist while this command can run. Start
// therefore creates it before registering, and Stop removes the commands before destroying it.
void ShowHeights() {
    if (c_trPovrsina* const surface = c_trPovrsinaList::Get()->GetActive()) ShowHeightsInteractive(*surface);
}

template <CommandFunction Body>
constexpr CommandFunction Run = Within<c_Zemin_ResourceOverride, Body>;

// The two names of a row may differ, as with "RuViTrDyn" and "cdt", and several rows may share a
// function, as the two for ShowTrPalette do.
constexpr CommandEntry Commands[] = {
    {"ruvitrsave", "ruvitrsave", Run<SaveProject>},
    {"ruvitrsaveas", "ruvitrsaveas", Run<SaveProjectAs>},
    {"ruvitropen", "ruvitropen", Run<OpenProject>},
    {"ruviterrain", "terrain", Run<ShowTrPalette>},
    {"ruvizemin", "zemin", Run<ShowTrPalette>},
    {"RuViNewTerrainPoint", "RuViZeminNovaTocka", Run<NewPoints>},
    {"RuViTrUpdateTerrainPoint", "RuViTrZeminPopraviTocko", Run<ChangePoint>},
    {"RuViDeleteTerrainPoint", "RuVizeminBrisiTocko", Run<DeletePoints>},
    {"RuViTrTrikotniki", "RuViTrTrikotniki", Run<DrawTriangulation>},
    {"RuViTrNizIsConstraint", "RuViTrNizIsConstraint", Run<MarkConstraints>},
    {"RuViTrZeminDatabaseEmpty", "RuViTrZeminDatabaseEmpty", Run<EmptyDatabase>},
    {"RuViTrInfoHeight", "RuViTrInfoHeight", Run<InfoTerrainHeight>},
    {"RuViTrDyn", "cdt", Run<CdtCommand>},
    {"RuViTrEdgeInfo", "edge", Run<CdtEdgeCommand>},
    {"cdtsample", "cdtsample", Run<CdtSampleCommand>},
    {"cdtpoly", "cdtpoly", Run<IntersectPolyArcCommand>},
    {"vexotrInfoHeight", "vexotrInfoHeight", Run<ShowHeights>},
    {"vexotrDrawPoints", "vexotrDrawPoints", Run<DrawPointsCommand>},
    {"vexotrDrawTrng", "vexotrDrawTrng", Run<DrawTrianglesCommand>},
    {"trndel", "trndel", Run<IntersectPolyLineCommand>},
    {"trnremovepoints", "trnremovepoints", Run<RemovePointsCommand>},
    {"vexotrn_removearea", "vexotrn_removearea", Run<RemoveAreaCommand>},
};

// Can be null, which both the constructor and the destructor of the reactor allow for.
AcEditor* Editor() {
    return FindHostService<AcEditor>("AcEditor");
}

}  // namespace

void RegisterZeminCommands() {
    AddCommands(Group, Commands);
}

void UnregisterZeminCommands() {
    RemoveCommandGroup(Group);
}

c_trEditorReactor::c_trEditorReactor() {
    if (AcEditor* const editor = Editor()) editor->addReactor(this);
}

// The editor holds the bare address of the reactor, so it must be taken out before the object
// goes.
c_trEditorReactor::~c_trEditorReactor() {
    if (AcEditor* const editor = Editor()) editor->removeReactor(this);
}
