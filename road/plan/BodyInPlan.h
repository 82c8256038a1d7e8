#pragma once

#include <string>
#include <string_view>

class AcDbPolyline;
class ResultBuffer;
class c_RuMnDesignObject;
class c_RuMnStacFlagPolyline;
enum class DrawingGroup;

// These draw into the picture that is current.

// A copy of the line, unless it has fewer than two vertices. The link may be empty.
void DrawPlanLine(const AcDbPolyline& line, std::string_view layer, const ResultBuffer& link);

// The body's lines as they were last built, of the points that are marked for the plan.
void DrawOsTrupPolylines(const c_RuMnDesignObject& object);

// Whether the object's plan or profile, as it stands in the drawing, has lines of the body.
bool ShowsBody(const c_RuMnDesignObject& object, DrawingGroup view);

// The strokes on slopes and ditches, in turn long and short, from the upper edge downhill; and both edges.
void DrawOsTrupSrafura(const c_RuMnDesignObject& object);

// The two edges beside the whole axis; see c_RuMnStacFlagPolyline for the offsets. Each is drawn as the plain
// edge and as the widened one, on layers whose names end in its side: "_LEVO" or "_DESNO".
void DrawEdges(const c_RuMnDesignObject& object, const c_RuMnStacFlagPolyline& left,
               const c_RuMnStacFlagPolyline& right, const std::string& plainLayer,
               const std::string& widenedLayer);
