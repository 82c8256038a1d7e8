#pragma once

// Lists the layers of the current drawing, to be switched on and off. The drawing follows at once; Cancel
// puts them back.
void ShowLayerList();
