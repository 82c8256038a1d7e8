#pragma once

#include <string_view>

class AcDbPolyline;
class ResultBuffer;
struct c_Transform2d;

// Draws a polyline as a view with unequal scales shows it: each run of straights as a polyline, each arc as a
// part of an ellipse. All get the link, which may be empty. The drawing interface's origin moves the
// straights only.
void AddTransformedPolyline(const AcDbPolyline& source, const c_Transform2d& view, std::string_view layer,
                            int colour, const ResultBuffer& link);
