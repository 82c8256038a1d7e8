#pragma once

#include "platform/editor/Commands.h"

// The host's own commands, for files, views, drawing and undoing.
void RegisterHostCommands(AcEdCommandStack& commands);

// What "layers" shows. The window layer registers here.
void SetLayerList(CommandFunction show);

// Tells a user who has just started the host what he can do first.
void SayHowToBegin();
