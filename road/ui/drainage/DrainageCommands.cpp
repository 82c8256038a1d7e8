/*
 * Provides two drawing commands, one to edit and one to draw the profile of a drain. A launcher
 * leaves the drain in pendingDrain and sends the command, which takes it from there when it runs.
 */
#include "road/ui/drainage/DrainageCommands.h"

#include "design/objects/DesignObjectPointer.h"
#include "host/modules/CommandTable.h"
#include "road/drainage/DrainageObject.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/editors/ProfileEditor.h"

namespace {

constexpr const char* Group = "RURD";
constexpr const char* EditCommand = "RuViRdOdvodnjaVP";
constexpr const char* DrawCommand = "RuViRdDrawOdvodnjaVP";

// Shared by both commands, so a second launch before the first command has run replaces the drain.
DesignObjectPointer pendingDrain;

void Edit() {
    if (c_RuMnDesignObject* const drain = pendingDrain.Take()) EditVpOdvodnja(*drain, drain->GetNiveleta());
}

void Draw() {
    c_RuMnDesignObject* const drain = pendingDrain.Take();
    if (!drain) return;
    drain->DrawVp();
    drain->ZoomVp();
}

constexpr CommandEntry Commands[] = {Named(EditCommand, InDrawing<Edit>),
                                     Named(DrawCommand, InDrawing<Draw>)};

}  // namespace

void RegisterRdCommands() {
    AddCommands(Group, Commands);
}

void RemoveRdCommands() {
    RemoveCommandGroup(Group);
}

void LaunchDrawOdvodnjaVp(c_RuRdOdvodnjaObject& drain) {
    // Must come before the command is sent, or it could run without a drain.
    pendingDrain.Set(&drain);
    SendDesignCommand(DrawCommand);
}

void LaunchEditOdvodnjaVp(c_RuRdOdvodnjaObject& drain) {
    pendingDrain.Set(&drain);
    SendDesignCommand(EditCommand);
}
