#pragma once

#include "model/objects/DesignObjectKind.h"

class c_RuMnDesignObject;
class c_RuMnKrivVertLom;
class c_RuMnKrivina;
class c_RuRdRoadObject;

// The dialogs of axis and grade line. Those of one element are true when the user has accepted them.

// The dialog that the object's kind has for a curve of an axis, and for an element of a grade line. False,
// with nothing shown, for a kind without one.
bool EditOsKrivina(c_RuMnDesignObject& object, c_RuMnKrivina& curve);
bool EditVpKrivina(c_RuMnDesignObject& object, c_RuMnKrivina& element);
// Makes a new element of the kind that the object's main grade line has.
bool NewVpKrivina(c_RuRdRoadObject& road);

// Roads and rivers have EditOsKrivinaTeme from the start. The other kinds bring their own; null takes one
// out again. CurveEdits.h has what such a dialog needs.
using CurveDialog = bool (*)(c_RuMnDesignObject& object, c_RuMnKrivina& element);
void RegisterPlanCurveDialog(DesignObjectKind kind, CurveDialog open);

// Apex, radius, transitions, widening and cross-fall of a curve.
bool EditOsKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivina& curve);
// Station, height and radius of a break; for null, of a new one on the main grade line.
bool OpenDlgRdVpKrivinaTeme(c_RuRdRoadObject& road, c_RuMnKrivVertLom* gradeBreak);

// The lists of the axis's curves, of the grade line's breaks, and of the ground's points along the axis.
void OpenDlgRdOsListKrivin(c_RuRdRoadObject& road);
void OpenDlgRdVpListKrivin(c_RuRdRoadObject& road);
void OpenDlgRdVpZemin(c_RuRdRoadObject& road);
