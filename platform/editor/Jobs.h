#pragma once

#include "platform/os/JobMeter.h"

#include <functional>

// Runs something long that the user has asked for, with the waiting cursor: its JobMeters show how far it is,
// and Esc stops it. False when he has stopped it. The drawing, what can be undone in it and its mark for
// changes are then as before, and he is told so, or what `whenStopped` says instead. Who changes anything
// beside the drawing puts that back himself, as with KeptByJob.
//
// A job within another is part of that one: Esc stops both.
bool RunJob(const std::function<void()>& work, std::string_view whenStopped = {});

// Whether the user has pressed Esc while a job runs.
bool IsJobStopped();
