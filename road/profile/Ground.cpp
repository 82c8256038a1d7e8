// The ground along the axis, in the profile and in the plan, and the scale on which its heights are read.

#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignObject.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "road/drawing/GroundHeights.h"
#include "road/drawing/SeenShapes.h"
#include "road/plan/LabelPlaces.h"
#include "road/profile/ProfileParts.h"
#include "road/profile/ProfilePen.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/links/EntityLinks.h"

namespace {

constexpr double CellHeight = 2;  // metres
// Keeps a stray height from filling the drawing: a reach of 5000 metres would need 2500 cells and
// gets 1000.
constexpr double MostCells = 1000;

// From its first to its last x at a height; empty where it has nothing there.
AcGeBoundBlock2d FindPartAt(double y, const SeenShapes& label) {
    AcGeBoundBlock2d part;
    for (const auto& [from, to] : label.lines) {
        // Level pieces are skipped, as the division below would be by zero.
        if (from.y == to.y || std::min(from.y, to.y) > y || std::max(from.y, to.y) < y) continue;
        // A piece from (0, 0) to (4, 8) is met at height 2 at x = 1.
        part.extend({std::lerp(from.x, to.x, (y - from.y) / (to.y - from.y)), y});
    }
    // A text counts with the full width of its box, however little of it lies at this height.
    for (const AcGeBoundBlock2d& text : label.BoxesOfTexts())
        if (text.minPoint().y <= y && y <= text.maxPoint().y) part.extend(text);
    return part;
}

// A level line from one x to another, but for what the labels have at its height.
void DrawLineBeside(const std::vector<SeenShapes>& labels, double x, double end, double y,
                    const ProfilePen& pen) {
    // Sweeps from left to right, with x as the end of what is done. A line from 0 to 100 with gaps
    // 20 to 40, 30 to 35 and 90 to 120 is drawn from 0 to 20 and from 40 to 90, and then ends
    // inside the last gap.
    std::vector<std::pair<double, double>> gaps;
    for (const SeenShapes& label : labels) {
        const AcGeBoundBlock2d part = FindPartAt(y, label);
        // A label met at a single point has no width here and doesn't break the line.
        if (part.minPoint().x < part.maxPoint().x) gaps.emplace_back(part.minPoint().x, part.maxPoint().x);
    }
    std::ranges::sort(gaps);
    for (const auto& [first, last] : gaps) {
        if (first > x) pen.Line({x, y}, {std::min(first, end), y});
        // The larger value counts, since a gap may end inside the one before it.
        x = std::max(x, last);
        if (x >= end) return;
    }
    pen.Line({x, y}, {end, y});
}

}  // namespace

void DrawVpZeminLine(const c_RuMnDesignObject& object, const ProfilePen& pen) {
    AcGePoint2dArray points;
    object.GetVpZemin().GetPoints()->GetPoints2d(points);
    // Stations and heights become drawing points in place, before the polyline is made from them.
    pen.GetView().ApplyToPointArray(points);
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    if (AcDbObjectId line; drawing.AddLwPolyline(line, points, pen.GetLayer(), ColourByLayer, 0, {}))
        drawing.SetEntityXData(line, BuildXDataDesignObjectLink(object));
}

void DrawVpZeminOznake(const c_RuMnDesignObject& object, const c_Transform2d& view) {
    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    DrawVpZeminLine(object,
                    {object, view, settings.GetProfileLayer(Setting::ProfileTerrainLayer), Colour::White});

    const std::string layer = settings.GetString(Setting::ProfileLayerPrefix) + "VP_ZEMIN_OZNAKE";
    GetGraphicalInterface().EnsureLayer(layer, Colour::White);
    const c_RuTrPovrsina* surface = object.FindDefaultPovrsina();
    // The layer is ensured even when there is no surface or the setting is off; only the points'
    // labels depend on them.
    if (surface && settings.GetInt(Setting::DrawProfileTerrainLabels) == 1)
        DrawGroundHeights(
            *surface, *object.GetVpZemin().GetPoints(), layer,
            {.view = view, .paperScale = settings.GetDouble(Setting::ProfileScale), .hasOrdinates = true});
}

bool ShowsGroundInPlan(const c_RuMnDesignObject& object) {
    return object.GetNastavitve().GetInt(Setting::DrawProfileTerrainLabels) == 1 ||
           IsDrawn(object, DrawingGroup::ProfileGroundInPlan);
}

void DrawVpZeminInPlan(const c_RuMnDesignObject& object, bool eraseOnly) {
    const LabelPlacesScope places;
    DrawingGroupScope picture(object, DrawingGroup::ProfileGroundInPlan);
    // Erased in both cases, so a redraw doesn't double the picture.
    picture.Erase();
    if (eraseOnly) return;

    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    const std::string layer = object.GetNastavitve().GetString(Setting::PlanLayerPrefix) + "OS_VP_ZEMIN";
    drawing.EnsureLayer(layer, Colour::Green);
    const c_RuTrTockaIdArray ids = object.GetVpZemin().GetPoints()->GetIdArray();
    DrawGroundHeightsInPlan(object, ids, layer);

    AcGePoint3dArray points;
    // Labels and line use the same ids, so they show the same points.
    GetZeminApp()->GetDatabase().GetTockePoints3d(ids, points);
    if (AcDbObjectId line; drawing.Add3dPolyline(line, points, layer, ColourByLayer, 0, {}))
        drawing.SetEntityXData(line, BuildXDataDesignObjectLink(object));
}

void DrawVpMerilo(const c_RuMnDesignObject& object, const c_Transform2d& view,
                  const std::vector<AcDbObjectId>& labels) {
    // Each label is recorded once here, as every level line below asks for its shapes. One that
    // can't be opened leaves an empty entry and makes no gap.
    std::vector<SeenShapes> drawnLabels(labels.size());
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (const Opened<AcDbEntity> label(labels[i]); label) label->draw(drawnLabels[i]);

    const c_RuMnDesignNastavitve& settings = object.GetNastavitve();
    const std::string layer = settings.GetProfileLayer(Setting::ProfileScaleBarLayer);
    const ProfilePen bar(object, view, layer, Colour::White);
    const ProfilePen grid(object, view, layer + "2", Colour::LightGrey);

    double datum = 0, highest = 0, first = 0, last = 0;
    object.GetVpVisinaRange(datum, highest);
    // Without extents the scale starts at height 0 and the level lines end at station 0.
    if (!object.GetVpExtents(datum, first, last)) datum = last = 0;
    const double reach = highest - datum + settings.GetDouble(Setting::ProfileMarginAbove);
    // Only whole cells are drawn: a reach of 13 metres gives 6 cells, up to 12 metres above the
    // datum. A reach of zero or less gives none.
    const int cells = reach > 0 ? static_cast<int>(std::min(reach / CellHeight, MostCells)) : 0;

    const double right = bar.X(0) - bar.Millimetres(10), half = bar.Millimetres(1);
    const auto levelOf = [&](int cell) { return view.GetY(datum + cell * CellHeight); };
    // The datum is written large.
    const double datumText = bar.Millimetres(6), text = bar.Millimetres(3);
    double freeFrom = -INFINITY;
    for (const double x : {right, right - 2 * half}) bar.Line({x, levelOf(0)}, {x, levelOf(cells)});
    for (int cell = 0; cell < cells; ++cell) {
        // Even cells fill the right half of the bar and odd ones the left. With right at 100 and
        // half at 1, cell 0 lies between 99 and 100 and cell 1 between 98 and 99.
        const double x = right - cell % 2 * half, foot = levelOf(cell), head = levelOf(cell + 1);
        // A solid takes its corners in a zigzag, so both pairs run from right to left; going round
        // the cell would give a bow tie.
        GetGraphicalInterface().AddSolid({x, foot, 0}, {x - half, foot, 0}, {x, head, 0}, {x - half, head, 0},
                                         layer);
        // Heights are left out where they would run into the one below. At a profile scale of 1000
        // the datum text is 6 units high and blocks 7.5, so with cells 2 units high the next text
        // stands at 8.
        if (foot >= freeFrom) {
            const double height = cell == 0 ? datumText : text;
            bar.Text(FormatText("%10.2lf", datum + cell * CellHeight), {right - bar.Millimetres(5), foot},
                     {height, TextHorizontal::Right, TextVertical::Bottom});
            freeFrom = foot + height + text / 2;
        }
        // Drawn at the top of each cell, so the datum itself gets no level line here.
        DrawLineBeside(drawnLabels, x, grid.X(last), head, grid);
    }
}
