#pragma once

#include "platform/geometry/Points.h"

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;
struct c_Transform2d;

enum class DrawnSectionText { OffAxis = 50512, Old = 51111, PutOff = 51112 };

// The box around the road's sheets in the drawing; empty when it has none.
AcGeBoundBlock2d FindSheets(const c_RuRdRoadObject& road);

// Lets the sections of the road's list that stand on a sheet change places where an edit of the axis has
// changed their order, as a section at a curve's start moves past a regular one.
void KeepSheetsInOrder(c_RuRdRoadObject& road);

// Where sections were drawn isn't saved. This lists those that stand in the drawing since an earlier session,
// so that drawing the sections again doesn't merely erase them.
void ListDrawnSections(c_RuRdRoadObject& road);

// Writes across each drawn section that is older than the road that it is. Drawing all again takes that away.
void MarkAsOld(const c_RuRdRoadObject& road);

enum class GroundLabels { None, Plain, Mirrored };

// Draws a calculated section into the current picture, with the labels of its terrain points. Their layer is
// made in any case.
void DrawSection(const c_RuRdRoadObject& road, c_RuMnPrProfilDef& section, const c_Transform2d& view,
                 GroundLabels labels);
