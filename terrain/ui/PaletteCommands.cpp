/*
 * Carries out the commands of the terrain palette on whatever the tree has selected, and says why
 * a command can't be used there. Run offers a command first to the selected c_trPovrsina or else
 * to a c_RuTrPovrsina, then to the selected group of points or lines, and at last to the project;
 * each stage returns false to pass it on. The small helpers above hold the shared steps: asking
 * for files, running jobs, drawing, and confirming a deletion. Changes of the ground follow one
 * order: TellGroundWillChange comes before the change, and what it returns is called only once the
 * change has succeeded.
 */
#include "terrain/ui/PaletteCommands.h"

#include "host/drawing/DrawingUtilities.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/prompts/Deletion.h"
#include "host/prompts/EditorInterface.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/view/Picking.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/ShownNames.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/commands/DrawingImport.h"
#include "terrain/commands/PointCommands.h"
#include "terrain/commands/ProjectPictures.h"
#include "terrain/commands/SurfaceInput.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"
#include "terrain/ui/PointSettingsDialog.h"
#include "terrain/ui/SurfaceDialog.h"
#include "terrain/ui/TerrainTree.h"

#include <algorithm>

using enum PaletteCommand;

namespace {

c_RuTrDatabase& Database() {
    return GetZeminApp()->GetDatabase();
}

// The surface that buttons work on: the selected one, or the only one there is.
c_RuTrPovrsina* PovrsinaOf(const c_DlgTreeZemin& tree) {
    // A selection always wins. Without one, a single surface is taken, but with two or more the
    // answer is null, which WhyNotAsButton turns into the advice to select one first.
    if (c_RuTrPovrsina* const selected = tree.GetSelectedPovrsina()) return selected;
    const auto& surfaces = Database().GetPovrsine();
    return surfaces.size() == 1 ? surfaces.front().get() : nullptr;
}

void Rebuild(c_DlgTreeZemin& tree) {
    tree.Rebuild(Database(), true);
}

std::optional<std::string> AskForPointsFile(bool withPts) {
    FileQuestion question;
    // Labels and patterns alternate between bars, and a double bar ends the list, so a new kind of
    // file has to be added as a pair.
    question.filter = withPts ? "Text files (*.txt)|*.txt|Points (*.pts)|*.pts|Terrain models (*.dmr)|*.dmr|"
                                "All files (*.*)|*.*||"
                              : "Text files (*.txt)|*.txt|Terrain models (*.dmr)|*.dmr|All files (*.*)|*.*||";
    question.defaultExtension = "txt";
    return GetUserDialogs().chooseFile(question);
}

std::optional<std::string> AskForExportFile() {
    FileQuestion question;
    question.save = true;
    question.isForOtherPrograms = true;
    question.title = LoadZeminString(ZeminText::ExportTitle);
    question.filter = "Text files (*.txt)|*.txt|Terrain models (*.dmr)|*.dmr|All files (*.*)|*.*||";
    question.defaultExtension = "txt";
    return GetUserDialogs().chooseFile(question);
}

// Asks for a file and has it read. True when it brought points.
template <typename Read>
bool ReadPoints(bool withPts, Read read) {
    const std::optional<std::string> path = AskForPointsFile(withPts);
    if (!path) return false;
    std::int64_t count = 0;
    // A job that returns false ends this without a message. The message about a file without
    // points is kept for a read that went through and still gave a count below 1.
    if (!RunJob([&] { count = read(*path); })) return false;
    if (count < 1) {
        ZeminErrorBox(FormatText(LoadZeminString(ZeminText::NoPointsRead), *path));
        return false;
    }
    GetZeminApp()->SetModified(true);
    ZeminMessageBoxText(FormatText(LoadZeminString(ZeminText::PointsRead), count), MessageButtons::Ok);
    return true;
}

template <typename Write>
void WritePoints(Write write) {
    const std::optional<std::string> path = AskForExportFile();
    if (!path) return;
    bool isWritten = false;
    // The two failures differ: a job that didn't go through is passed over silently, and only a
    // finished one whose write returned false brings the message.
    if (RunJob([&] { isWritten = write(*path); }) && !isWritten)
        ZeminErrorBox(LoadZeminString(ZeminText::WritingFailed));
}

// Changes what the drawing shows. What comes first into an empty one mostly lies far from the part that is
// seen.
template <typename Draw>
void Show(Draw draw) {
    // Has to be asked before the job, because afterwards the new entities would be in the list and
    // the view would never move to them.
    const bool wasEmpty = EntitiesInDrawingOrder().empty();
    if (RunJob(draw) && wasEmpty) ZoomToEntities(EntitiesInDrawingOrder());
    GetGraphicalInterface().UpdateDisplay();
}

// Its points, and its strings as break lines.
void Copy(const c_RuTrPovrsina& surface, c_trPovrsinaCdt& copy) {
    c_trCdtLoader loader(copy);
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    AcGePoint3dArray points;
    Database().GetTockePoints3d(ids, points);
    for (const AcGePoint3d& p : points) loader.AddPoint(p.x, p.y, p.z);

    std::vector<c_RuTrNizId> nizi;
    surface.GetNizIds(nizi);
    for (const c_RuTrNizId& id : nizi) {
        // The array is shared by all strings. Without this, an id that finds no string would add
        // the segments of the string before it once more.
        points.clear();
        if (const c_RuTrNiz* const niz = Database().FindNiz(id)) niz->GetPoints3d(points);
        // Joins each point to the one before it: a string of 4 points gives 3 segments, for i = 1,
        // 2 and 3. One with a single point or none gives no segment, and the loop doesn't run.
        for (std::size_t i = 1; i < points.size(); ++i) {
            const AcGePoint3d &a = points[i - 1], &b = points[i];
            loader.AddSegment({a.x, a.y, a.z}, {b.x, b.y, b.z});
        }
    }
    // Comes last, when the points and all the segments have been handed to the loader.
    loader.Build();
}

void CopyToTin(const c_RuTrPovrsina& surface) {
    c_trPovrsinaCdt copy;
    // The triangulation is built in a local object first, and the list gets its new surface only
    // when the job went through. A job that returns false therefore leaves no empty surface
    // behind.
    if (!RunJob([&] { Copy(surface, copy); })) return;
    c_trPovrsinaList::Get()
        ->AddCdt(FormatText(HostText("Copy of %s"), surface.GetName()))
        ->TakeTriangulation(std::move(copy));
    GetZeminApp()->SetModified(true);
}

// With what follows: design objects stand on the first surface.
std::string NameInQuestion(const c_RuTrPovrsina& surface) {
    const auto& surfaces = Database().GetPovrsine();
    const std::string name = ShownName(surface.GetName());
    // Only the first of at least two surfaces needs the longer question. With surfaces A and B,
    // deleting A names B as the one that takes over the objects, while deleting B asks with its
    // name alone.
    if (surfaces.size() < 2 || surfaces.front().get() != &surface) return name;
    return FormatText(
        HostText("%s and put roads and all other objects on %s (to survey it anew, delete only its groups)"),
        name, surfaces[1]->GetDisplayName());
}

void DeleteSurface(const c_RuTrPovrsina& surface, c_DlgTreeZemin& tree) {
    if (!MayDelete(NameInQuestion(surface))) return;
    // Taken after the user has agreed but while the surface still exists. If the removal fails,
    // the function returned here is never called and the project isn't marked as changed.
    const AfterGroundChange tellAfterwards = TellGroundWillChange();
    if (!Database().RemovePovrsina(surface.GetId())) return;
    GetZeminApp()->SetModified(true);
    tree.RemoveSelectedItem();
    tellAfterwards();
    ZeminMessageBox(ZeminText::SurfaceDeleted, MessageButtons::Ok);
}

void MakeSurface(c_DlgTreeZemin& tree) {
    c_DlgSurface dialog;
    if (dialog.run() != QDialog::Accepted) return;
    // An accepted dialog has to leave one of its two pointers set: povrsina is tested, and
    // trPovrsina is followed without a test when the first is null.
    tree.setCurrentItem(dialog.povrsina ? tree.AddPovrsinaItem(Database(), *dialog.povrsina, nullptr, false)
                                        : tree.AddTrPovrsinaItem(*dialog.trPovrsina, nullptr, true));
}

// Name and kind of the selected surface.
void EditSurface(c_DlgTreeZemin& tree) {
    // Stays at Rejected when neither branch applies, so the tree is left alone. The second branch
    // also asks for the kind of the item, which keeps the dialog from opening on an item that
    // isn't the surface itself.
    int answer = QDialog::Rejected;
    if (c_trPovrsina* const surface = tree.GetSelectedTrPovrsina())
        answer = c_DlgSurface(surface).run();
    else if (tree.GetSelectedItemOfKind(ZeminItemKind::Povrsina) && tree.GetSelectedPovrsina())
        answer = c_DlgSurface(tree.GetSelectedPovrsina()).run();
    if (answer == QDialog::Accepted) tree.RefreshPovrsinaItem();
}

void StartNewProject() {
    if (!GetZeminApp()->MayDropProject()) return;
    // Made before the project is replaced and asked again after it, since it has to compare the
    // two states. The question whether the project may be dropped comes before all of this, so a
    // refusal changes nothing.
    const ProjectPictures pictures;
    const AfterGroundChange tellAfterwards = TellGroundWillChange();
    c_trPovrsinaList::Get()->RemoveAll();
    GetZeminApp()->NewProject(false, false);
    pictures.EraseIfReplaced();
    tellAfterwards();
}

// Needs a current item, as its text is read without a test. Both callers come here only after the
// tree has given them a selected surface or group.
bool MayDeleteSelected(const c_DlgTreeZemin& tree) {
    return MayDelete(tree.currentItem()->text(0).toStdString());
}

// That of points or lines which is selected.
void DeleteGroup(c_DlgTreeZemin& tree, const std::function<bool()>& remove) {
    if (!MayDeleteSelected(tree)) return;
    const AfterGroundChange tellAfterwards = TellGroundWillChange();
    if (!remove()) return;
    GetZeminApp()->SetModified(true);
    tree.RemoveSelectedItem();
    tellAfterwards();
    ZeminMessageBox(ZeminText::GroupDeleted, MessageButtons::Ok);
}

// Lists the heights that the user had typed there: no file brings them back.
bool DeletePointsOf(const c_RuTrSkupTock& group) {
    // Collected before the removal, while the points can still be looked up, but printed only
    // after it has succeeded. A corrected point 7 at 10, 20 with height 5.5 becomes a line "10.000
    // 20.000 5.500 7".
    std::string typed;
    for (const c_RuTrTockaId& id : group.GetTockaIds())
        if (const c_RuTrTocka* const tocka = Database().FindTocka(id); tocka && tocka->IsCorrected()) {
            const auto& [x, y, z] = tocka->point;
            typed += FormatText("\n%.3lf %.3lf %.3lf %s", x, y, z, tocka->name.Get());
        }
    if (!Database().RemoveSkupTockTocke(group.id)) return false;
    if (!typed.empty()) PrintZeminText(ZeminText::TypedHeightsDeleted, typed);
    return true;
}

// These three tables decide what WhyNotOn refuses. NeedPoints lists what an empty surface can't
// do, NeedTin what a grid can't do, and FitCivil is the reverse: it lists the only commands that a
// civil surface accepts. A new command has to be entered wherever its limits apply.
constexpr PaletteCommand NeedPoints[] = {DrawPoints,    ExportFile, DeletePoints,     ChangePoint,
                                         DrawTriangles, ShowHeight, ChooseBreakLines, DrawOverview,
                                         CopyAsTin,     DeleteAreas};
constexpr PaletteCommand NeedTin[] = {ImportFile, ImportBlocks, ImportEntities, ExportFile,
                                      NewPoint,   DeletePoints, DrawTriangles,  DeleteAreas};
constexpr PaletteCommand FitCivil[] = {ShowHeight, EditSettings, DeletePovrsina};

std::optional<ZeminText> WhyNotOn(PaletteCommand command, const c_trPovrsina& surface) {
    // Tested before emptiness, so an empty grid answers ExportFile, which is in both tables, with
    // GridIsFixed.
    if (surface.GetType() == c_trPovrsina::Grid && std::ranges::count(NeedTin, command))
        return ZeminText::GridIsFixed;
    if (surface.IsEmpty() && std::ranges::count(NeedPoints, command)) return ZeminText::SurfaceIsEmpty;
    return std::nullopt;
}

std::optional<ZeminText> WhyNotOn(PaletteCommand command, const c_RuTrPovrsina& surface) {
    const bool fitsCivil = std::ranges::count(FitCivil, command) > 0;
    // Returns for civil surfaces in either case, so emptiness isn't looked at: ShowHeight is
    // accepted there even though it is also in NeedPoints.
    if (surface.IsCivil()) return fitsCivil ? std::nullopt : std::optional(ZeminText::CivilSurfaceIsFixed);
    if (surface.IsEmpty() && std::ranges::count(NeedPoints, command)) return ZeminText::SurfaceIsEmpty;
    return std::nullopt;
}

// Each of the following is false when the command doesn't belong to such an object.

bool RunOnTrPovrsina(PaletteCommand command, c_trPovrsina& surface, c_DlgTreeZemin& tree) {
    c_trPovrsinaList& list = *c_trPovrsinaList::Get();
    // The sent command gets only its name, so the surface has to be made the active one first.
    // Commands such as those in SurfaceCommands.cpp find it through the list's GetActive.
    const auto send = [&](const char* name) {
        list.SetActiveId(surface.GetId());
        GetEditorInterface().SendCommandToDocument(name, true);
    };
    switch (command) {
        case ImportFile:
            ReadPoints(true, [&](const std::string& path) { return surface.ImportText(path); });
            break;
        case ImportBlocks:
            ReadPointsFromBlocksInteractive(surface);
            break;
        case ImportEntities:
            ReadTinFromDrawing(surface);
            break;
        case ExportFile:
            // A result of 0 still counts as written; only a negative one brings the error message.
            WritePoints([&](const std::string& path) { return surface.ExportText(path) >= 0; });
            break;
        case NewPoint:
            AddPointsInteractive(surface);
            break;
        case DeletePoints:
            send("trnremovepoints\n");
            break;
        case DeleteAreas:
            send("vexotrn_removearea\n");
            break;
        case DrawPoints:
            send("vexotrDrawPoints\n");
            break;
        case DrawTriangles:
            send("vexotrDrawTrng\n");
            break;
        case DrawOverview:
            Show([&] { list.Draw(&surface); });
            break;
        case ErasePoints:
        case EraseTriangles:
        case EraseAll:
            Show([&] { list.EraseDrawing(&surface); });
            break;
        case ShowHeight:
            send("vexotrInfoHeight\n");
            break;
        case EditSettings:
            c_DlgNastavitveZemin(&surface.settings).run();
            break;
        case RemoveTrPovrsina:
            // True although nothing was deleted: the command belongs to this surface, and false
            // would make Run offer it to the groups and the project.
            if (!MayDeleteSelected(tree)) return true;
            // The surface must not be used after this; what follows touches only the project and
            // the tree.
            list.Remove(&surface);
            GetZeminApp()->SetModified(true);
            break;
        default:
            return false;
    }
    // Reached by every case that breaks, also when the user gave up in between, so results such as
    // that of ReadPoints needn't be looked at.
    Rebuild(tree);
    return true;
}

// True only when points came in, whichever the source. The caller passes just the three import
// commands, so what is neither entities nor blocks is read from a file.
bool ReadSurvey(PaletteCommand source, c_RuTrPovrsina& surface) {
    if (source == ImportEntities) return ImportTockeFromDwgEntities(surface) > 0;
    if (source == ImportBlocks)
        return ImportTockeFromDwgBlocks(surface.GetSettings(),
                                        *surface.EnsureSkupTock(SkupTockType::FromBlocks)) > 0;
    return ReadPoints(false, [&](const std::string& path) {
        return GetZeminApp()->ImportPointsFile(surface.GetId(), path);
    });
}

bool RunOnPovrsina(PaletteCommand command, c_RuTrPovrsina& surface, c_DlgTreeZemin& tree) {
    // Like the send of RunOnTrPovrsina, but the surface is handed over as the application's
    // default one.
    const auto send = [&](const char* name) {
        GetZeminApp()->SetDefaultPovrsina(surface.GetId());
        GetEditorInterface().SendCommandToDocument(name, true);
    };
    switch (command) {
        case ImportFile:
        case ImportBlocks:
        case ImportEntities: {
            const AfterGroundChange tellAfterwards = TellGroundWillChange();
            // Without new points the command still counts as done, but nobody is told of a change
            // and the tree stays as it is.
            if (!ReadSurvey(command, surface)) return true;
            tellAfterwards();
            Rebuild(tree);
            return true;
        }
        case ExportFile:
            WritePoints([&](const std::string& path) {
                return GetZeminApp()->ExportPointsFile(surface.GetId(), path);
            });
            return true;
        case NewPoint:
            send("RuViNewTerrainPoint\n");
            return true;
        case ChangePoint:
            UpdateTerrainPoint(&surface);
            return true;
        case DeletePoints:
            if (DeleteTerrainPoints(&surface) > 0) Rebuild(tree);
            return true;
        case ChooseBreakLines:
            send("RuViTrNizIsConstraint\n");
            return true;
        case ShowHeight:
            send("RuViTrInfoHeight\n");
            return true;
        case DrawPoints:
            Show([&] { surface.DrawGroups(); });
            return true;
        case DrawTriangles:
            Show([&] { surface.DrawTriangles(); });
            return true;
        case ErasePoints:
            Show([&] { surface.EraseDrawnGroups(); });
            return true;
        case EraseTriangles:
            Show([&] { surface.EraseTriangles(); });
            return true;
        case EraseAll:
            // Both erasures run as one job with one update of the display.
            Show([&] { surface.EraseDrawnGroups(), surface.EraseTriangles(); });
            return true;
        case EditSettings:
            // The dialog writes into these settings itself and marks the project as changed, so
            // its result isn't needed.
            c_DlgNastavitveZemin(&surface.GetSettings()).run();
            return true;
        case CopyAsTin:
            CopyToTin(surface);
            Rebuild(tree);
            return true;
        case DeletePovrsina:
            DeleteSurface(surface, tree);
            return true;
        default:
            return false;
    }
}

// A group command returns true even when no such group is selected, since it could mean nothing to
// the project either. Both pointers are read once, before any case removes the group.
bool RunOnGroup(PaletteCommand command, c_DlgTreeZemin& tree) {
    const c_RuTrSkupTock* const tocke = tree.GetSelectedSkupTock();
    const c_RuTrSkupNizov* const nizi = tree.GetSelectedSkupNizov();
    switch (command) {
        case DrawSkupTock:
            if (tocke) Show([&] { tocke->Draw(); });
            return true;
        case EraseSkupTock:
            if (tocke) Show([&] { tocke->EraseDrawing(); });
            return true;
        case DeleteSkupTock:
            if (!tocke) ZeminMessageBox(ZeminText::NoPointGroupSelected, MessageButtons::Ok);
            if (tocke) DeleteGroup(tree, [&] { return DeletePointsOf(*tocke); });
            return true;
        case DrawSkupNizov:
            if (nizi) Show([&] { nizi->Draw(); });
            return true;
        case EraseSkupNizov:
            if (nizi) Show([&] { nizi->EraseDrawing(); });
            return true;
        case DeleteSkupNizov:
            if (nizi) DeleteGroup(tree, [&] { return Database().RemoveSkupNizov(nizi->id); });
            return true;
        default:
            return false;
    }
}

void RunOnProject(PaletteCommand command, c_DlgTreeZemin& tree) {
    switch (command) {
        case NewSurface:
            return MakeSurface(tree);
        case EditPovrsina:
            return EditSurface(tree);
        case ImportBreakLines:
            if (Import3dBreakLines() > 0) Rebuild(tree);
            return;
        case RefreshTree:
            return Rebuild(tree);
        case NewProject:
            return StartNewProject();
        case OpenProject:
            GetZeminApp()->OpenProject();
            return;
        case SaveProject:
            GetZeminApp()->SaveProject();
            return;
        case SaveProjectAs:
            GetZeminApp()->SaveProjectAs();
            return;
        default:
            return;
    }
}

// Without the test for trPovrsina, the fallback of PovrsinaOf would act on a surface that isn't
// selected: CopyAsTin, which RunOnTrPovrsina doesn't know, would copy the only c_RuTrPovrsina
// while a c_trPovrsina is selected.
void Run(PaletteCommand command, c_DlgTreeZemin& tree) {
    c_trPovrsina* const trPovrsina = tree.GetSelectedTrPovrsina();
    c_RuTrPovrsina* const povrsina = PovrsinaOf(tree);
    if (trPovrsina && RunOnTrPovrsina(command, *trPovrsina, tree)) return;
    if (!trPovrsina && povrsina && RunOnPovrsina(command, *povrsina, tree)) return;
    if (!RunOnGroup(command, tree)) RunOnProject(command, tree);
}

}  // namespace

void RunPaletteCommand(PaletteCommand command, c_DlgTreeZemin& tree) {
    Run(command, tree);
    // Told after every command, whether or not it changed something, because Run gives no result.
    TellPaletteListener();
}

std::optional<ZeminText> WhyNotInMenu(PaletteCommand command, const c_DlgTreeZemin& tree) {
    if (const c_trPovrsina* const surface = tree.GetSelectedTrPovrsina()) return WhyNotOn(command, *surface);
    if (const c_RuTrSkupTock* const group = tree.GetSelectedSkupTock())
        return group->IsEmpty() ? std::optional(ZeminText::GroupIsEmpty) : std::nullopt;
    if (const c_RuTrSkupNizov* const group = tree.GetSelectedSkupNizov()) {
        // An empty group of strings can still be deleted; the other commands on it are refused.
        const bool needsStrings = group->GetNizCount() == 0 && command != DeleteSkupNizov;
        return needsStrings ? std::optional(ZeminText::GroupIsEmpty) : std::nullopt;
    }
    if (const c_RuTrPovrsina* const surface = tree.GetSelectedPovrsina()) return WhyNotOn(command, *surface);
    return std::nullopt;
}

std::optional<ZeminText> WhyNotAsButton(PaletteCommand command, const c_DlgTreeZemin& tree) {
    if (const c_RuTrPovrsina* const surface = PovrsinaOf(tree)) return WhyNotOn(command, *surface);
    if (tree.GetSelectedTrPovrsina()) return ZeminText::UseSurfaceMenu;
    // Left for the case that PovrsinaOf found nothing: with no surfaces the advice is to make one,
    // with for instance three and none selected it is to select one.
    return Database().GetPovrsine().empty() ? ZeminText::MakeSurfaceFirst : ZeminText::SelectSurfaceFirst;
}
