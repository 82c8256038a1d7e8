#pragma once

#include <string_view>

class AcDbPolyline;
class ResultBuffer;
class c_RuMnDesignObject;
class c_RuMnStacFlagPolyline;

// These draw into the picture that is current.

// A copy of the line, unless it has fewer than two vertices. The link may be empty.
void DrawPlanLine(const AcDbPolyline& line, std::string_view layer, const ResultBuffer& link);

// The body's lines as they were last built, of the points that are marked for the plan.
void DrawOsTrupPolylines(const c_RuMnDesignObject& object);

// The strokes on slopes and ditches, in turn long and short, from the upper edge downhill; and both edges.
void DrawOsTrupSrafura(const c_RuMnDesignObject& object);

// A line beside the whole axis; see c_RuMnStacFlagPolyline for the offsets. A missing layer gets the colour.
void DrawBesideAxis(const c_RuMnDesignObject& object, const c_RuMnStacFlagPolyline& offsets,
                    std::string_view layer, int layerColour);
