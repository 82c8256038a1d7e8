#pragma once

#include "platform/editor/commands/Commands.h"

#include <algorithm>

// Tells every reactor of the editor. One that leaves while another is told hears nothing more.
template <typename Event, typename... Values>
void TellReactors(Event event, const Values&... values) {
    AcEditor* editor = FindHostService<AcEditor>("AcEditor");
    if (!editor) return;
    for (AcEditorReactor* reactor : editor->reactors()) {
        const auto present = editor->reactors();
        if (std::find(present.begin(), present.end(), reactor) != present.end()) (reactor->*event)(values...);
    }
}
