#pragma once

// Commands that try out the triangulation engine on a sample, which lasts as long as the program and is drawn
// anew after every change.

// Makes a sample with points and break lines that cross.
void CdtSampleCommand();
// Adds and removes points, adds break lines and crosses the sample with polylines, until the user ends it.
void CdtCommand();
// Prints the engine's records of edges that the user picks or names, such as "E12.sym".
void CdtEdgeCommand();
