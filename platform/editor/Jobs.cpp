/*
 * Runs a piece of work that Esc can end. The outermost RunJob raises a flag, locks the document
 * and calls the work within a step of the drawing; a JobStopped that comes out of the work has
 * that step taken back. A nested RunJob calls its work directly, so the exception passes through
 * it to the outermost one.
 */
#include "platform/editor/Jobs.h"

#include "platform/database/JobStep.h"
#include "platform/editor/Documents.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/os/Language.h"

namespace {

bool isRunning = false;

std::string NameOfStep() {
    const std::string& command = GetCommandContext().name;
    return command.empty() ? "the last action" : command;
}

// False when the user has stopped the work.
bool RunInDrawing(const std::function<void()>& work, AcDbDatabase* drawing) {
    const bool wasModified = drawing && drawing->isModified();
    std::optional<JobStep> step;
    if (drawing) step.emplace(*drawing, NameOfStep());
    try {
        JobMeter whole({}, 1);
        whole.next();
        work();
        return true;
    } catch (const JobStopped&) {
        // The step exists exactly when there is a drawing, so `drawing` isn't null below.
        if (!step) return false;
        step->takeBack();
        drawing->setModified(wasModified);
        return false;
    }
}

}  // namespace

bool IsJobStopped() {
    return isRunning && acedUsrBrk();
}

bool RunJob(const std::function<void()>& work, std::string_view whenStopped) {
    if (isRunning) {
        work();
        return true;
    }
    // The destructor lowers the flag even when the work throws something other than JobStopped.
    struct Running {
        Running() { isRunning = true; }
        ~Running() { isRunning = false; }
    };
    const Running running;
    const WaitCursor wait;
    const DocumentLock lock;
    if (RunInDrawing(work, GetCurrentDatabase())) return true;
    acedPrompt(whenStopped.empty() ? HostText("\nStopped. All is as it was.") : std::string(whenStopped));
    return false;
}
