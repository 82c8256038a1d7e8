#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <string>

// The ways in which a user can say where a command shall work, and what c_AreaSelection::flags allows.
enum AreaChoice {
    AreaCancelled = 0,
    AreaWindow = 1,     // two corners
    AreaAll = 2,        // the whole drawing
    AreaView = 4,       // what is seen
    AreaObject = 8,     // one entity
    AreaPrevious = 16,  // the last window, of whichever command
};

struct c_AreaSelection {
    int flags = 0;
    // How the user is asked: AreaWindow for corners, AreaObject for an entity, anything else for a keyword.
    // Follows the user, who can change it.
    int mode = AreaWindow;
    std::string objectPrompt;  // empty for the usual ones
    std::string areaPrompt;

    // The answer: a window or the previous one is AreaWindow. An entity leaves it as it was.
    int result = AreaCancelled;
    AcGeBoundBlock2d area;  // of AreaWindow and AreaView
    AcDbObjectId entity;    // of AreaObject
};

// Asks until the user has made a choice or gives up, and gives it: AreaCancelled, AreaWindow, AreaAll,
// AreaView or AreaObject.
int PromptAreaSelection(c_AreaSelection& request);

// How a question of that mode begins.
std::string GetAreaPromptText(const c_AreaSelection& request, int mode);

// What the next "Previous" means.
void RememberPreviousArea(const AcGeBoundBlock2d& area);
