#pragma once

#include "platform/geometry/Points.h"

class AcDbEntity;

// "line": lines from point to point, with their heights.
void LineCommand();
// "pline": a polyline of straights and arcs, at the height of its first point.
void PolylineCommand();

// The vertices that can be moved: those of lines and polylines.
AcGePoint3dArray MovableVertices(const AcDbEntity& entity);
// "movevertex": moves a vertex of what is selected, else of the entity at a point. A grip starts it.
void MoveVertexCommand();
