#include "host/ui/PaletteActions.h"

#include "host/prompts/EditorInterface.h"
#include "platform/editor/Documents.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/window/Palette.h"

#include <exception>
#include <utility>

bool IsHostBusy() {
    const AcApDocument* const document = GetDocumentManager().curDocument();
    return document && document->lockMode() == DocumentLockMode::Write;
}

PaletteActions::PaletteActions(const ModuleResources& module) : m_module(module) {
    QObject::connect(&m_whenFree, &QTimer::timeout, [this] { RunWhenFree(); });
}

void PaletteActions::Run(std::function<void()> action) {
    m_next = std::move(action);
    if (IsHostBusy()) GetEditorInterface().SendCommandToDocument("", true);
    RunWhenFree();
}

void PaletteActions::RunWhenFree() {
    // A script doesn't pause before its next line.
    if (IsHostBusy() || IsRepainting()) return m_whenFree.start(GetInputSource().isScript() ? 0 : 10);
    m_whenFree.stop();
    const ResourceScope resources(m_module);
    const DocumentLock lock;
    try {
        std::exchange(m_next, nullptr)();
    } catch (const std::exception& fault) {
        // As in a command of the host, what isn't saved yet must outlive a fault.
        ReportFailure(FormatText("%s\n", fault.what()));
    }
    // Else the old picture would stay until the mouse comes over it.
    GetDisplay().update();
}
