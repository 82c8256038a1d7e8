/*
 * Draws a section into the host's drawing, with the table of its values and the horizon line
 * beneath it. CreateDbEntities draws the elements in passes by kind, then hands the rows to
 * DrawTable and ends with DrawHorizon. A Sheet carries the graphics, the view and the section's
 * scale through the helpers, which turn sizes on paper into sizes in the drawing. The table and
 * the horizon line both take their height from GetHorizonUnder, so the table hangs from that line.
 * DrawElements is a separate way, which draws the elements' lines by a base and a direction,
 * without a table.
 */
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/LabelRoom.h"
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/database/entities/Texts.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/MeasuredTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/route/SectionedRoute.h"

#include <algorithm>
#include <numbers>

namespace {

using Row = c_RuMnPrTableVrstica;

constexpr std::string_view TableLayer = "VpTabela";
constexpr std::string_view HorizonLayer = "RUVI_Precni_PrimHorizont";

// Metres on paper.
constexpr double Centimetre = 0.01;
constexpr double Millimetre = 0.001;
constexpr double LeftMargin = 10 * Centimetre;  // holds the titles
constexpr double RightMargin = 5 * Centimetre;

// Draws under a section, in the section's coordinates.
struct Sheet {
    c_ObjectArxGraphInt& graphics;
    const c_Transform2d& view;
    // At 1 : 100 this is 100, so the left margin of 0.1 m on paper takes 10 m.
    double scale;  // metres in the drawing for one on paper

    AcGePoint3d At(double x, double y) const { return {view.GetX(x), view.GetY(y), 0}; }

    void Line(double x1, double y1, double x2, double y2, std::string_view layer) const {
        graphics.AddLine(At(x1, y1), At(x2, y2), layer, ColourByLayer, {});
    }
};

// The sheet keeps references to the graphics and the view, so both must outlive it.
Sheet SheetOf(const SectionedRoute& object, c_ObjectArxGraphInt& graphics, const c_Transform2d& view) {
    return {graphics, view, object.GetNastavitve().GetDouble(Setting::SectionScale)};
}

// The outline of a layer, such as a gutter, comes back under its own beginning. Only its upper side is a
// height to build by.
void DropUnderside(AcGePoint2dArray& outline) {
    const auto isUnder = [](const AcGePoint2d& point, const AcGePoint2d& other) {
        return std::abs(point.x - other.x) < Centimetre && point.y < other.y;
    };
    // An outline whose last point does not lie under its first is an open line, and stays whole.
    if (outline.size() < 4 || !isUnder(outline.back(), outline.front())) return;
    // The points are compared with a copy, because erasing moves them about in `outline` itself.
    // From (0, 0), (2, 0), (2, -0.2), (0, -0.2) the last two go, each having a higher point at its
    // x, and the upper side from (0, 0) to (2, 0) is left.
    std::erase_if(outline, [&, whole = outline](const AcGePoint2d& point) {
        return std::ranges::any_of(whole, [&](const AcGePoint2d& other) { return isUnder(point, other); });
    });
}

// The points come in the order in which the row names its types or points, and may repeat. A type
// without an element here, or a point that is missing or not yet calculated, adds nothing.
AcGePoint2dArray PointsOfRow(const c_RuMnPrProfil& profile, const Row& row) {
    AcGePoint2dArray points;
    if (row.selection == Row::Selection::ElementTypes) {
        for (const c_RuMnPrElemTipId& type : row.types) {
            AcGePoint2dArray line;
            if (const c_RuMnPrElement* element = profile.FindElement(type)) element->GetPoints2d(line);
            DropUnderside(line);
            points.insert(points.end(), line.begin(), line.end());
        }
    } else if (row.selection == Row::Selection::Points) {
        for (const auto& [typeNumber, pointId] : row.points) {
            const c_RuMnPrElemTipId type(c_RuMnObjectRef(), static_cast<std::int32_t>(typeNumber));
            const c_RuMnPrElemPoint* point = profile.FindPoint({type, static_cast<std::int32_t>(pointId)});
            if (point && point->IsCalculated()) points.push_back(point->GetPositionRef());
        }
    }
    return points;
}

// From left to right. Where two elements meet, their point counts once.
AcGePoint2dArray DistinctPointsOfRow(const c_RuMnPrProfil& profile, const Row& row) {
    AcGePoint2dArray points;
    for (const AcGePoint2d& point : PointsOfRow(profile, row)) {
        const auto isSame = [&](const AcGePoint2d& other) { return c_Point2d(point).IsEqual(other); };
        // Of equal points the first is kept, so the order of the row's types decides which one
        // that is.
        if (std::ranges::none_of(points, isSame)) points.push_back(point);
    }
    // Points at one x, as on an upright face, keep their order from the row.
    std::ranges::stable_sort(points, {}, &AcGePoint2d::x);
    return points;
}

// Empty for a kind that there isn't.
std::string ValueText(Row::Kind kind, const AcGePoint2d& point, double leftmost, const c_RuMnUnits& units) {
    switch (kind) {
        case Row::Kind::Height:
            return units.FormatKotaValue(point.y);
        case Row::Kind::Offset:
            return units.Format(point.x, UnitFor::Lengths);
        case Row::Kind::DistanceFromLeft:
            // With the leftmost point at -4 and this one at 3.5, the value is 7.5.
            return units.Format(point.x - leftmost, UnitFor::Lengths);
    }
    return {};
}

// `middle` is the height of the band's middle.
void DrawTableRow(const Sheet& sheet, const c_RuMnPrProfil& profile, const Row& row, double middle) {
    const SectionedRoute& object = *profile.GetDesignObject();
    const std::string layer = object.GetNastavitve().GetString(Setting::SectionLayerPrefix) + row.layerPart;
    sheet.graphics.EnsureLayer(layer, Colour::White);
    sheet.graphics.EnsureLayer(layer + "2", Colour::White);

    double leftmost = 0, rightmost = 0;
    // The distances count from the left end of the section, which may lie farther out than the
    // row's own first point. The other kinds do not use `leftmost`, so it may stay 0 for them.
    if (row.kind == Row::Kind::DistanceFromLeft) profile.GetXRange(leftmost, rightmost);
    const AcGePoint2dArray points = DistinctPointsOfRow(profile, row);
    // The row gives its heights in millimetres on paper: 2.5 at 1 : 100 becomes 0.25 in the
    // drawing.
    const double height = row.valueHeight * Millimetre * sheet.scale;

    // The points of a kerb lie closer together than their values can.
    constexpr double LineSpacing = 1.4;
    std::vector<LabelRoom> rooms;
    // The rooms are in the drawing's coordinates and run parallel to the points. The loop below
    // pairs them by index, so spreading them must not change their order.
    for (const AcGePoint2d& point : points) rooms.push_back({sheet.view.GetX(point.x), LineSpacing * height});
    // Under a view whose scaleX is not positive the values stay at the x of their points, even
    // where they overlap.
    if (sheet.view.scaleX > 0) SpreadApart(rooms, RightMargin * sheet.scale);

    for (std::size_t i = 0; i < points.size(); ++i) {
        const std::string text = ValueText(row.kind, points[i], leftmost, object.GetUnits());
        if (text.empty()) continue;
        // The room's middle has already gone through the view. Sheet::At would transform it a
        // second time, so just the height is converted here.
        const AcGePoint3d place{rooms[i].middle, sheet.view.GetY(middle), 0};
        // The text is turned by a quarter, so along the row it takes up its height and not its
        // length. That is why the rooms above are measured by the height.
        sheet.graphics.AddText(text, place, layer, row.textStyle, height, std::numbers::pi / 2,
                               TextHorizontal::Centre, TextVertical::Baseline, place, {});
    }
}

// A long one is written smaller, so that it ends before the row's first value.
void DrawTitle(const Sheet& sheet, const Row& row, double left, double middle) {
    const std::string title = ShownName(row.title);
    const AcGePoint3d place = sheet.At(left + Centimetre * sheet.scale, middle);
    // One centimetre is kept free at either end, which leaves 8 of the 10 centimetres of the
    // margin.
    const double room = (LeftMargin - 2 * Centimetre) * sheet.scale;
    double height = row.titleHeight * Millimetre * sheet.scale;
    // The width is measured at full height and taken to shrink in step with it. At 1 : 100 the
    // room is 8, so a title 10 wide is written at 0.8 of its height, while min() keeps a short one
    // from growing.
    height *= std::min(1.0, room / MeasureText(title, height).max.x);
    sheet.graphics.AddText(title, place, TableLayer, row.textStyle, height, 0, TextHorizontal::Left,
                           TextVertical::Middle, place, {});
}

void DrawHorizon(const Sheet& sheet, const c_RuMnPrProfil& profile) {
    constexpr double BlockScale = 0.25;  // at 1 : 100

    AcGeBoundBlock2d bounds;
    if (!profile.GetBoundBlock(bounds)) return;
    const double height = profile.GetHorizonUnder(bounds);
    // GetHorizonUnder gives 0 for a section without a grade line, and then there is no horizon to
    // draw.
    if (!(height > 0)) return;

    const double margin = LeftMargin * sheet.scale;
    sheet.graphics.EnsureLayer(HorizonLayer, Colour::White);
    sheet.Line(bounds.minPoint().x - margin, height, bounds.maxPoint().x, height, HorizonLayer);

    const c_BlockDesc mark{.blockName = "Primerjalni_horizont", .fileName = "RUVI_PVP.dwg"};
    // If the block can't be found or imported, the line stands without its mark.
    if (const AcDbObjectId block = mark.FindOrImportBlock(); !block.isNull())
        sheet.graphics.InsertBlockRef(block, sheet.At(-margin, height), 0,
                                      BlockScale * GetPaperFactor(profile.GetDesignObject()), HorizonLayer,
                                      {"KOTA"}, {FormatText("%.3lf", height)}, {});
}

// The points by which a label stands are no line, and what a calculation measures is there only when a report
// has asked for it.
bool IsLineOfBody(const c_RuMnPrElement& element) {
    // An element without a type counts as a line, since it has no name that could mark it as
    // measured.
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return element.GetKind() != ElementKind::Description && !(type && type->name.starts_with(MeasuredPrefix));
}

}  // namespace

bool c_RuMnPrProfil::CreateDbEntities(c_ObjectArxGraphInt& graphics, const c_Transform2d& view) {
    const SectionedRoute* object = GetDesignObject();
    // Each call walks the elements once and draws the kinds it is asked for, so the order of the
    // calls is the order of drawing. The tests must not overlap, or an element would be drawn
    // twice.
    const auto draw = [&](auto isWanted) {
        for (const c_RuMnPrElement& element : m_elements.Items())
            if (isWanted(element.GetKind())) element.CreateDbEntity(graphics, view);
    };
    // First, or their solid hatches would hide the lines and labels in them.
    if (object && object->GetRisiPovrsine()) draw([](ElementKind kind) { return kind == ElementKind::Area; });
    // A click finds what was drawn last, and a river's bed lies on the line of its grade.
    draw([](ElementKind kind) { return kind == ElementKind::ConstructionLine; });
    // Areas are left out here even when the first pass was skipped, so without that setting they
    // are not drawn at all.
    draw([](ElementKind kind) { return kind != ElementKind::Area && kind != ElementKind::ConstructionLine; });
    // The scale, the layers and the table's rows come from the design object. Without one the
    // elements stand alone.
    if (object) {
        DrawTable(object->GetPrTabela(), graphics, view);
        DrawHorizon(SheetOf(*object, graphics, view), *this);
    }
    return true;
}

bool c_RuMnPrProfil::DrawTable(const c_RuMnPrTableVrsticaList& rows, c_ObjectArxGraphInt& graphics,
                               const c_Transform2d& view) const {
    const SectionedRoute* object = GetDesignObject();
    AcGeBoundBlock2d bounds;
    // Without bounds there is no place for the table, and nothing has been drawn yet.
    if (!object || !GetBoundBlock(bounds)) return false;

    const Sheet sheet = SheetOf(*object, graphics, view);
    const double left = bounds.minPoint().x - LeftMargin * sheet.scale;
    const double right = bounds.maxPoint().x + RightMargin * sheet.scale;
    double top = GetHorizonUnder(bounds);
    graphics.EnsureLayer(TableLayer, Colour::White);
    if (!rows.empty()) sheet.Line(left, top, right, top, TableLayer);

    for (const Row& row : rows) {
        // Sheet::At stretches heights by scaleY, and the division takes that back, so a row keeps
        // its height on paper. A row of 1.5 cm at 1 : 100 with a scaleY of 2 is 0.75 high here and
        // 1.5 in the drawing. scaleY must not be 0.
        const double bottom = top - row.rowHeight * Centimetre * sheet.scale / view.scaleY;
        const double middle = (top + bottom) / 2;
        DrawTitle(sheet, row, left, middle);
        DrawTableRow(sheet, *this, row, middle);
        // A row draws its bottom and sides but not its top, which is the bottom of the row before
        // or the line above the loop.
        sheet.Line(left, bottom, right, bottom, TableLayer);
        sheet.Line(left, bottom, left, top, TableLayer);
        sheet.Line(right, bottom, right, top, TableLayer);
        top = bottom;
    }
    return true;
}

// The elements are drawn in their stored order, since no solid areas have to be put beneath the
// rest by passes.
bool c_RuMnPrProfil::DrawElements(c_ObjectArxGraphInt& graphics, const AcGePoint2d& base,
                                  const AcGeVector2d& direction) {
    for (const c_RuMnPrElement& element : m_elements.Items())
        if (IsLineOfBody(element)) element.Draw(graphics, base, direction);
    return true;
}
