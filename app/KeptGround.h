#pragma once

#include "terrain/commands/PointCommands.h"

// Cross sections can keep ground of their own: heights that were typed in them, or profiles that were
// measured for them. Where the terrain changes, they stand out of it, and the user is told which they are.

// When ground was deleted: all that keep some, for another state of the terrain may be wanted.
void TellKeptGround();

// For a survey that is read over the ground, or another terrain project. Afterwards those are told under
// which the ground has another height now, and whose own doesn't.
AfterSurvey NoteGroundUnderSections();
