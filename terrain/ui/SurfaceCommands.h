#pragma once

// Commands that work on the surfaces which hold their own heights: on the one that the user chose in the
// palette, or on the first.

// Draw the points or triangles of an area that the user chooses.
void DrawPointsCommand();
void DrawTrianglesCommand();

// Remove points: those at which selected entities lie, or all within selected outlines.
void RemovePointsCommand();
void RemoveAreaCommand();

// For testing: how often a polyline crosses the surface's edges, with its arcs or without.
void IntersectPolyArcCommand();
void IntersectPolyLineCommand();
