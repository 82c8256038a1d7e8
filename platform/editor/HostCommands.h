#pragma once

#include "platform/editor/Commands.h"

// new, open, save, saveas, zoom, erase, undo, redo and quit.
void RegisterHostCommands(AcEdCommandStack& commands);
