#pragma once

#include "platform/geometry/CurveOperations.h"
#include "xsection/calc/Side.h"
#include "xsection/elements/ElementTypeId.h"

#include <optional>
#include <string_view>

class c_RuMnDesignObject;
class c_RuMnKrivina;
class c_RuRdRoadObject;

// Widenings and additional lanes reach the cross sections as additional axes, each of which a point of the
// asphalt follows. A road with two carriageways has none.

enum class EdgeAxisText { OneCarriagewayOnly = 51107 };
// On the command line, when a road with two carriageways has widenings or lanes all the same.
void TellOfUnusedWidths(const c_RuRdRoadObject& road);

// From the axis to the outer edge of the lanes that go through, on a road with one carriageway. An extra
// width lies beside them, and beside an additional lane; with a minus it makes them narrower.
double GetLanesBeside(const c_RuRdRoadObject& road, Side side);

// None when the object has no such element type.
std::optional<c_RuMnPrElemTipId> FindAsfaltType(const c_RuMnDesignObject& object);

// Replaces the axis of that name. Nothing is drawn, and nothing is added to an object without asphalt.
void SetEdgeAxis(c_RuMnDesignObject& object, std::string_view name, const BulgePath& edge, int pointId,
                 int mode);
// Whether a point follows the axis.
bool HasEdgeAxis(const c_RuMnDesignObject& object, std::string_view name);
void RemoveEdgeAxis(c_RuMnDesignObject& object, std::string_view name);

// The axes of the widenings of a curve and its neighbours; for null, of all. A setting of the road can forbid
// it.
void RebuildWideningsAround(c_RuRdRoadObject& road, const c_RuMnKrivina* changed);
