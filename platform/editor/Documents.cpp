/*
 * Keeps the one open drawing and carries it through opening, saving and closing. A new drawing and
 * one read from a file both go through show, which closes the old one, makes the new one current,
 * shows its first view and then tells the reactors and the modules. A file is read before that, so
 * a failure leaves the open drawing as it was. Nested locks on a document make one step for
 * undoing.
 */
#include "platform/editor/Documents.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/editor/Application.h"
#include "platform/editor/EditorEvents.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/FirstView.h"
#include "platform/os/Files.h"
#include "platform/os/Language.h"

#include <malloc.h>

namespace {

// Those of a kind that the host doesn't know, and what was drawn on sheets. The unknown ones of a sheet are
// mostly its viewports, which every drawing has.
int CountEntitiesNotShown(AcDbDatabase& drawing) {
    int count = 0;
    for (const AcDbObjectId& blockId : drawing.blocks().ids()) {
        const Opened<AcDbBlockTableRecord> block(blockId);
        // Model space is taken out by hand, so that its entities count like those of an ordinary
        // block.
        const bool isSheet = block->isLayout() && blockId != drawing.modelSpace();
        // An entity whose class is AcDbEntity itself is of an unknown kind. On a sheet the
        // comparison turns round, and the known ones count.
        for (const AcDbObjectId& id : block->entities())
            if (const Opened<AcDbEntity> entity{id})
                count += (entity->isA() == AcDbEntity::desc()) != isSheet;
    }
    return count;
}

}  // namespace

AcApDocument::AcApDocument(std::unique_ptr<AcDbDatabase> database, std::string_view path)
    : m_database(std::move(database)), m_path(path) {}

AcApDocument::~AcApDocument() = default;

void AcApDocument::lock(std::string_view action) {
    // Inner locks only raise the number, so the step bears the action of the outermost.
    if (m_locks++ == 0) m_database->undoJournal().beginStep(action);
}

void AcApDocument::unlock() {
    // One unlock too many does nothing.
    if (m_locks > 0 && --m_locks == 0) m_database->undoJournal().endStep();
}

void AcApDocumentManager::newDrawing() {
    SetFirstView({});
    show(std::make_unique<AcApDocument>(std::make_unique<AcDbDatabase>()));
}

// A drawing can open and still leave a text in `error`, so only the result tells whether it did.
bool AcApDocumentManager::openDrawing(std::string_view path, std::string& error) {
    // Where there is no such file, the ending of another format means the host's own.
    if (DrawingPath(path) != path && FileExists(path)) {
        error = FormatText(HostText("The drawing \"%s\" can't be read: only DXF files are."), path);
        return false;
    }
    const std::string file = NativePath(DrawingPath(path));
    std::unique_ptr<AcDbDatabase> database;
    std::optional<SavedView> view;
    const auto noteAsKnown = LookAtFile(file);
    {
        // Made just before the reading and asked right after it; the block ends its life before
        // the drawing is shown.
        const BlockBudget budget;
        error.clear();
        if (!RunJob([&] { database = ReadDrawing(file, error, &view); }) || !database) return false;
        if (budget.isSpent()) acedPrompt(HostText("\nThe blocks hold too much to be shown whole."));
    }
    if (const int count = CountEntitiesNotShown(*database))
        acutPrintf(HostText("\nEntities that are kept but not shown: %d."), count);
    if (!error.empty()) acutPrintf("\n%s", error);  // an object that its module couldn't read
    noteAsKnown();
    // Must come before show, which calls ShowFirstView.
    SetFirstView(view);
    show(std::make_unique<AcApDocument>(std::move(database), file));
    return true;
}

bool AcApDocumentManager::saveDrawing(std::string_view path, std::string& error) {
    if (!m_document) {
        error = "No drawing is open.";
        return false;
    }
    const std::string file = NativePath(DrawingPath(path));
    error.clear();
    TellReactors(&AcEditorReactor::drawingWillBeSaved);
    // Stays false when the job ends before WriteDrawing has answered.
    bool isWritten = false;
    RunJob([&] { isWritten = WriteDrawing(m_document->database(), file, error, GetViewToSave()); });
    if (!isWritten) return false;
    NoteFileAsKnown(file);
    // From here on the document belongs to this file; after a failed save it keeps its old path.
    m_document->setPath(file);
    TellReactors(&AcEditorReactor::drawingSaved);
    return true;
}

void AcApDocumentManager::closeDrawing() {
    if (!m_document) return;
    // The reactors hear of it while the drawing is still there. The selection and the current
    // database are let go before the document, which owns the database, is destroyed.
    TellReactors(&AcEditorReactor::drawingClosing);
    SetPickFirst({});
    SetCurrentDatabase(nullptr);
    m_document.reset();
    // A large drawing leaves much memory behind in small pieces, which would stay with the program.
    malloc_trim(0);
}

void AcApDocumentManager::show(std::unique_ptr<AcApDocument> document) {
    closeDrawing();
    m_document = std::move(document);
    SetCurrentDatabase(&m_document->database());
    ShowFirstView();
    TellReactors(&AcEditorReactor::drawingOpened);
    if (auto* modules = FindHostService<AcRxDynamicLinker>("DynamicLinker"))
        modules->sendMessage(AcRx::kLoadDwgMsg);
}

ErrorStatus AcApDocumentManager::sendStringToExecute(AcApDocument* document, std::string_view text, bool,
                                                     bool, bool) {
    // The pointer is only compared, so one to a closed drawing isn't followed.
    if (!document || document != m_document.get()) return ErrorStatus::eNotFound;
    GetInputQueue().queue(text);
    return ErrorStatus::eOk;
}

AcApDocumentManager& GetDocumentManager() {
    static AcApDocumentManager manager;
    return manager;
}

// Remembers which document it locked. A drawing that is opened meanwhile isn't locked by it, and
// without a drawing nothing is.
DocumentLock::DocumentLock(std::string_view action) : m_document(GetDocumentManager().curDocument()) {
    if (m_document) m_document->lock(action);
}

DocumentLock::~DocumentLock() {
    // The command may have opened another drawing.
    if (m_document && m_document == GetDocumentManager().curDocument()) m_document->unlock();
}
