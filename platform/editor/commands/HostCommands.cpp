/*
 * Holds the host's own commands for files, view, undo and help, and enters them in the command
 * stack together with those for drawing. The file commands rest on helpers that return false when
 * something failed or was stopped: new, open and quit first pass MayCloseDrawing, which can lead
 * through Save and SaveAs to SaveTo, and a false on that way keeps the drawing open. The layer
 * list, the advice on undo and the room for help come from outside as function pointers.
 */
#include "platform/editor/commands/HostCommands.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/editor/Application.h"
#include "platform/editor/Documents.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/commands/DrawCommands.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/input/Selection.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/editor/view/ObliqueView.h"
#include "platform/editor/view/View.h"
#include "platform/os/Language.h"
#include "platform/os/ShownNames.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// These three are null until their setters are called, and the commands check for that before a
// call.
CommandFunction showLayerList = nullptr;
CommandFunction adviseOnUndo = nullptr;
CommandFunction makeRoomForHelp = nullptr;

std::string Caption() {
    return HostText("Drawing");
}

std::string NameForUser(const AcApDocument& document) {
    const std::string& path = document.path();
    // For "/a/b.dwg" the last slash is at 2, and the name from 3 on is "b.dwg". Without a slash
    // rfind gives npos, and npos + 1 wraps to 0, which keeps the whole path.
    return path.empty() ? HostText("the new drawing") : path.substr(path.rfind('/') + 1);
}

FileQuestion DrawingQuestion(bool save) {
    FileQuestion question;
    question.save = save;
    const std::string mask = DrawingPath("*.dwg");
    // Pairs of a shown text and its pattern, parted by bars; two bars end the list.
    question.filter = FormatText(HostText("Drawings (%s)|%s|All files (*.*)|*.*||"), mask, mask);
    question.defaultExtension = mask;
    if (const AcApDocument* document = GetDocumentManager().curDocument())
        question.fileName = document->path();
    return question;
}

// Who has stopped something himself gets no error.
bool ShowError(const std::string& error) {
    // An empty error means that the user has stopped it. The result is false either way, so a
    // caller can return it as its own failure.
    if (!error.empty())
        GetUserDialogs().showMessage(error, Caption(), MessageButtons::Ok, MessageIcon::Error);
    return false;
}

bool SaveTo(const std::string& path) {
    std::string error;
    if (!GetDocumentManager().saveDrawing(path, error)) return ShowError(error);
    // Shows the path that the document has after saving, not the one asked for.
    acutPrintf(HostText("\nDrawing saved: %s"), GetDocumentManager().curDocument()->path());
    return true;
}

// False when the drawing wasn't saved, for whatever reason.
bool SaveAs() {
    const std::optional<std::string> path = GetUserDialogs().chooseFile(DrawingQuestion(true));
    // The order matters: a dialog left without a choice ends the chain before the path is used,
    // and nothing is written until replacing a file has been agreed to.
    return path && MayReplaceChosenFile(DrawingPath(*path)) && SaveTo(*path);
}

bool Save() {
    const AcApDocument* document = GetDocumentManager().curDocument();
    if (!document) return false;
    // A drawing that has no file yet needs a name first.
    if (document->path().empty()) return SaveAs();
    return MayReplaceKnownFile(document->path()) && SaveTo(document->path());
}

// Asks what to do with unsaved changes; false when the drawing has to stay.
bool MayCloseDrawing() {
    const AcApDocument* document = GetDocumentManager().curDocument();
    if (!document || !document->database().isModified()) return true;
    const std::string question = FormatText(HostText("Save the changes to %s?"), NameForUser(*document));
    switch (GetUserDialogs().showMessage(question, Caption(), MessageButtons::YesNoCancel,
                                         MessageIcon::Question)) {
        case MessageAnswer::Yes:
            // Yes lets the drawing go only if it was really saved; a failed or stopped save keeps
            // it open.
            return Save();
        case MessageAnswer::No:
            return true;
        // Cancel, and whatever else the dialog may return, counts as staying.
        default:
            return false;
    }
}

void NewCommand() {
    if (MayCloseDrawing()) GetDocumentManager().newDrawing();
}

void OpenCommand() {
    if (!MayCloseDrawing()) return;
    const std::optional<std::string> path = GetUserDialogs().chooseFile(DrawingQuestion(false));
    // The old drawing is still open here, so leaving the dialog without a choice loses nothing,
    // even after No to saving.
    if (!path) return;
    std::string error;
    if (!GetDocumentManager().openDrawing(*path, error)) ShowError(error);
}

void SaveCommand() {
    Save();
}
void SaveAsCommand() {
    SaveAs();
}

void QuitCommand() {
    const std::vector<AcEditorReactor*> reactors = FindHostService<AcEditor>("AcEditor")->reactors();
    // Stops at the first refusal: later reactors aren't asked then, and neither is the user about
    // the drawing.
    if (std::ranges::all_of(reactors, &AcEditorReactor::mayQuit) && MayCloseDrawing()) LeaveHost();
}

void ZoomExtents() {
    AcDbDatabase* database = GetCurrentDatabase();
    if (!database) return;
    // Has to come before the extents are read, or the zoom could miss what was drawn since they
    // were last worked out.
    database->updateExtents();
    ZoomToBox(database->extents().plan());
}

void ZoomCommand() {
    // Holds for the first corner only, since that question takes the rules with it.
    acedInitGet(InitGetNoEmpty, "Extents");
    AcGePoint3d first, second;
    const int status = acedGetPoint(nullptr, HostText("\nFirst corner or [Extents]: "), first);
    if (status == RTKWORD) return ZoomExtents();
    if (status != RTNORM || acedGetCorner(first, HostText("\nOpposite corner: "), second) != RTNORM) return;
    ZoomToBox({first.plan(), second.plan()});
}

void EraseCommand() {
    AcDbObjectIdArray selection;
    if (acedSSGet("", nullptr, selection) != RTNORM) return;
    // What this takes out stays in the drawing, and the rest is still erased.
    LeaveOutLocked(selection);
    for (const AcDbObjectId& id : selection)
        if (Opened<AcDbEntity> entity{id, OpenMode::Write}) entity->erase();
}

void UndoCommand() {
    AcDbDatabase* const database = GetCurrentDatabase();
    const auto undone = database ? database->undoJournal().undo() : std::nullopt;
    if (undone) return acutPrintf(HostText("\nUndone: %s."), HostText(undone->c_str()));
    // No result has two reasons: the journal has nothing left, or it stands before a step that it
    // can't take back. The name of that step tells them apart, and the advice is given just for
    // the second.
    const std::string stop = database ? database->undoJournal().stoppedAt() : "";
    if (stop.empty()) return acutPrintf(HostText("\nNothing to undo."));
    acutPrintf(HostText("\nUndo stops at %s: it changed data of a plug-in, which the host can't take back."),
               HostText(stop.c_str()));
    if (adviseOnUndo) adviseOnUndo();
}

void RedoCommand() {
    AcDbDatabase* const database = GetCurrentDatabase();
    const auto redone = database ? database->undoJournal().redo() : std::nullopt;
    if (!redone) return acutPrintf(HostText("\nNothing to redo."));
    acutPrintf(HostText("\nRedone: %s."), HostText(redone->c_str()));
}

void LayersCommand() {
    // Without a list to show or a drawing the command does nothing.
    if (showLayerList && GetCurrentDatabase()) showLayerList();
}

void HelpCommand() {
    // The containers do the sorting: groups by name, and the commands within a group without
    // regard to letter case.
    std::map<std::string, std::set<std::string, LessNoCase>> groups;
    for (const auto& command : FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")->commands()) {
        const bool hasTwoNames = !EqualsNoCase(command->globalName, command->localName);
        // The local name is added where it differs: "undo" with the local name "u" is listed as
        // "undo (u)", while "zoom" stays "zoom".
        groups[command->group].insert(command->globalName +
                                      (hasTwoNames ? " (" + command->localName + ")" : ""));
    }
    for (const auto& [group, names] : groups) {
        std::string list;
        for (const std::string& name : names) AddToList(list, name);
        acutPrintf("\n%s: %s", group, list);
    }
    if (makeRoomForHelp) makeRoomForHelp();
}

}  // namespace

void SetLayerList(CommandFunction show) {
    showLayerList = show;
}

void SetUndoAdvice(CommandFunction advise) {
    adviseOnUndo = advise;
}

void SetRoomForHelp(CommandFunction makeRoom) {
    makeRoomForHelp = makeRoom;
}

void SayHowToBegin() {
    acedPrompt(HostText("\nTo begin, choose from the menus or type a command; \"help\" lists them all."));
    // The hint about plug-ins is left out as soon as one application is loaded.
    if (FindHostService<AcRxDynamicLinker>("DynamicLinker")->loadedApplications().empty())
        acedPrompt(HostText("\nNo plug-in is loaded. For one, start with \"cadhost --plugin FILE\"."));
}

void RegisterHostCommands(AcEdCommandStack& commands) {
    struct Entry {
        const char* name;
        int flags;
        CommandFunction function;
    };
    // One name serves as both the global and the local one. The transparent entries can also be
    // typed with an apostrophe while another command asks, and those with CommandUsePickSet start
    // with what is already selected.
    for (const auto& [name, flags, function] :
         {Entry{"new", CommandModal, NewCommand}, Entry{"open", CommandModal, OpenCommand},
          Entry{"save", CommandModal, SaveCommand}, Entry{"saveas", CommandModal, SaveAsCommand},
          Entry{"zoom", CommandTransparent, ZoomCommand}, Entry{"erase", CommandUsePickSet, EraseCommand},
          Entry{"view", CommandModal, ViewCommand}, Entry{"line", CommandModal, LineCommand},
          Entry{"pline", CommandModal, PolylineCommand},
          Entry{"movevertex", CommandUsePickSet, MoveVertexCommand},
          Entry{"layers", CommandModal, LayersCommand}, Entry{"help", CommandTransparent, HelpCommand},
          Entry{"redo", CommandModal, RedoCommand}, Entry{"quit", CommandModal, QuitCommand}})
        commands.addCommand("CADHOST", name, name, flags, function);
    // Stands apart from the table because its two names differ; either of them starts it.
    commands.addCommand("CADHOST", "undo", "u", CommandModal, UndoCommand);
}
