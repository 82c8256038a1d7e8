#pragma once

#include "platform/editor/commands/Commands.h"

// The terrain's commands in the host, as the group "RUVI_ZEMIN".
void RegisterZeminCommands();
void UnregisterZeminCommands();

// Attached to the host's editor while it stands. There is nothing yet that the terrain does when it hears of
// something.
class c_trEditorReactor : public AcEditorReactor {
public:
    c_trEditorReactor();
    ~c_trEditorReactor() override;
};
