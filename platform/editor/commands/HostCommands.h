#pragma once

#include "platform/editor/commands/Commands.h"

// The host's own commands, for files, views, drawing and undoing.
void RegisterHostCommands(AcEdCommandStack& commands);

// What "layers" shows. The window layer registers here.
void SetLayerList(CommandFunction show);
// What "undo" calls where it stops at a change of a module: the module says what else can take that back.
void SetUndoAdvice(CommandFunction advise);
// What "help" calls after its list, which is longer than the command line is high.
void SetRoomForHelp(CommandFunction makeRoom);

// Tells a user who has just started the host what he can do first.
void SayHowToBegin();
