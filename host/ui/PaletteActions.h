#pragma once

#include "host/modules/ModuleResources.h"

#include <QTimer>

#include <functional>

// Whether a command runs. The user can work in a palette while it asks.
bool IsHostBusy();

// Carries out what the buttons and menus of a palette or modeless window do, as a command would be: with the
// module's language library, the document locked, and a fault caught.
class PaletteActions {
public:
    explicit PaletteActions(const ModuleResources& module);

    // A command of the host that runs is ended first, as is an earlier action that still asks: either may
    // hold what this one deletes. The action then runs a moment later, unless another has taken its place.
    void Run(std::function<void()> action);

private:
    void RunWhenFree();

    const ModuleResources& m_module;
    QTimer m_whenFree;
    std::function<void()> m_next;
};
