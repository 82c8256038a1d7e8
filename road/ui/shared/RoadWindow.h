#pragma once

#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"

#include <memory>

class c_RuRdRoadObject;

// Shows the one modeless window of its kind, now for this road. It is made when it is first wanted.
template <typename Window>
void ShowRoadWindow(std::unique_ptr<Window>& window, c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    if (!window) window = std::make_unique<Window>();
    if (!window->isComplete()) {
        window.reset();
        return ReportFailure("Unable to create the dialog.");
    }
    window->setRoad(road);
    window->showModeless();
}
