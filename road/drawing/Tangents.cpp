/*
 * Pairs each element of an alignment with its predecessor and joins their apexes in the view. With
 * apexes at the first, second and fourth elements only, a single line is drawn, from the first to
 * the second.
 */
#include "road/drawing/Tangents.h"

#include "alignment/Alignment.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"

void DrawTangents(const c_RuMnAlignment& alignment, std::string_view layer, const c_Transform2d& view) {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    drawing.EnsureLayer(layer, Colour::Red);
    for (const c_RuMnKrivina& curve : alignment.Items()) {
        c_Point2d from, to;
        if (!curve.GetPrev() || !curve.GetPrev()->GetTeme(from) || !curve.GetTeme(to)) continue;
        view.ApplyToPoint(from);
        view.ApplyToPoint(to);
        drawing.AddLine(c_Point25d(from), c_Point25d(to), layer, ColourByLayer, {});
    }
}
