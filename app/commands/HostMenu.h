#pragma once

// The module's menu in the host's menu bar, in which the commands can be found that no item of the palette
// offers. Nothing while the host has no window, or the module no language library.
void AddHostMenu();
void RemoveHostMenu();
