#pragma once

#include "terrain/commands/PointCommands.h"

// Cross sections and long profiles can keep ground of their own: heights that were typed, or measured for
// them. Where the terrain changes, they stand out of it.

// Before the terrain changes. What this gives tells afterwards under which of them the ground has another
// height now, or is gone, and their own doesn't follow.
AfterGroundChange NoteGroundUnderDesign();
