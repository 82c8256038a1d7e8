#pragma once

#include "platform/editor/input/ControlLines.h"

#include <memory>

// Carries out the lines of docs/scripts.md on the real controls.
std::unique_ptr<ControlLineDriver> NewScriptDriver();

// What "@print" prints for the control of that name; for one that isn't there, the reason in brackets.
std::string ShownBy(std::string_view name);
// Whether the control is there to be used.
bool IsUsable(std::string_view name);
// The name of the control that has the keyboard in the topmost window.
std::string FocusedControl();
