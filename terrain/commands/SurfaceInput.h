#pragma once

#include <string_view>

class c_trPovrsina;

// What the user does with a surface that holds its own heights, asking on the command line. Importing tells
// what it found; Esc while it works leaves all as it was.

// Points, 3D faces, lines, polylines and blocks become points and break lines of a TIN. Gives their number; 0
// for a grid and when the user gives up.
int ReadTinFromDrawing(c_trPovrsina& surface);

// Block references become points of a TIN, with the height that one of their attributes has. Gives their
// number.
int ReadPointsFromBlocksInteractive(c_trPovrsina& surface);

// Adds points until the user ends it: where the user says, or on the line between two points. Gives their
// number.
int AddPointsInteractive(c_trPovrsina& surface);

// Tells the surface's height at one place after the other.
void ShowHeightsInteractive(c_trPovrsina& surface);
