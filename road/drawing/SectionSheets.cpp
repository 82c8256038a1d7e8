// The cross sections laid out on sheets.

#include "road/drawing/SectionSheets.h"

#include "design/objects/DrawingGroups.h"
#include "host/drawing/Colours.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/input/Prompts.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/IncompleteSheets.h"
#include "road/drawing/KeptSheetLayout.h"
#include "road/drawing/LeftOnSheets.h"
#include "road/drawing/NewEntities.h"
#include "road/drawing/SheetStack.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "road/sections/SheetLayout.h"
#include "xsection/route/PaperFactor.h"
#include "xsection/stations/StationList.h"

#include <map>
#include <set>

namespace {

// With the number of sections, and the name of the first.
enum class SheetText { TooWide = 51113, TooHigh = 51114 };

// A section that stands on a sheet.
struct PlacedOnSheet {
    c_RuMnPrProfilDef* section = nullptr;  // null for an empty cell
    c_Transform2d placement{};
    AcDbObjectIdArray entities;
    AcGeBoundBlock2d box;  // around them with some air, as seen from the placement

    void Erase() {
        for (const AcDbObjectId& id : std::exchange(entities, {})) GetGraphicalInterface().EraseEntity(id);
    }
};

// A sheet of the layout, in drawing units. Its cells are counted column by column, from the top left. They
// are at least as wide as their sections with the axis in the middle; only one that fits into a usual cell
// goes aside there rather than take a column away. For higher ones the sheet becomes two or more times as
// high, as it is folded.
class Sheet {
public:
    // `factor` makes drawing units of centimetres on paper.
    Sheet(const c_RuRdProfiliListDesc& layout, double factor)
        : m_size(layout.widthFactor * layout.sheetWidth * factor, -layout.sheetHeight * factor),
          m_firstMargins(layout.leftMargin * factor, -layout.topMargin * factor),
          m_secondMargins(layout.rightMargin * factor, -layout.bottomMargin * factor),
          m_rows(std::clamp<std::int64_t>(layout.rows, 1, Most)),
          m_columnWidth(layout.columnWidth == 0 ? DefaultColumnWidth : layout.columnWidth),
          m_widthNeeded(m_columnWidth),
          m_usualWidth(m_columnWidth),
          m_usualHeight(m_size.y) {}

    void PlaceIn(const SheetStack& stack) { m_corner = stack.FindPlace(m_size.x, -m_size.y); }

    void MakeRoom(const AcGeBoundBlock2d& section) {
        if (section.isEmpty()) return;
        const AcGePoint2d &low = section.minPoint(), &high = section.maxPoint();
        const double aroundAxis = 2 * std::max(-low.x, high.x);
        if (high.x - low.x > m_usualWidth) m_widthNeeded = std::max(m_widthNeeded, aroundAxis);
        const std::int64_t columns = GetColumnCount();
        double& widest = m_widest[columns];
        widest = std::max({widest, m_widthNeeded, aroundAxis});
        m_columnWidth = columns > 1 ? std::min(widest, GetInnerWidth() / columns) : widest;
        while (GetCellHeight(m_size.y) < high.y - low.y && m_size.y > MostHeights * m_usualHeight)
            m_size.y += m_usualHeight;
    }

    std::int64_t GetCellCount() const { return m_rows * GetColumnCount(); }
    // Whether the sheet is higher than usual for this section.
    bool IsRaisedFor(const AcGeBoundBlock2d& section) const {
        return !section.isEmpty() &&
               GetCellHeight(m_usualHeight) < section.maxPoint().y - section.minPoint().y;
    }

    // In the middle of the cell, or as near to it as the section has room.
    c_Transform2d GetPlacement(std::int64_t cell, const AcGeBoundBlock2d& section = {}) const {
        const AcGePoint2d first = m_corner + m_firstMargins;
        c_Transform2d place{first.x + (cell / m_rows + 0.5) * m_columnWidth,
                            first.y + (cell % m_rows + 0.5) * m_size.y / m_rows, 1, 1};
        if (section.isEmpty()) return place;
        // A lopsided one may be wider than half the sheet.
        const double left = first.x + cell / m_rows * m_columnWidth;
        const double right = std::min(left + m_columnWidth, GetRightEdge());
        place.originX = std::min(place.originX, right - section.maxPoint().x);
        place.originX = std::max(place.originX, left - section.minPoint().x);
        const double top = first.y - cell % m_rows * GetCellHeight(m_size.y);
        const double bottom = top - GetCellHeight(m_size.y);
        place.originY = std::min(place.originY, top - section.maxPoint().y);
        place.originY = std::max(place.originY, bottom - section.minPoint().y);
        return place;
    }

    double GetRightEdge() const { return (m_corner + m_size - m_secondMargins).x; }
    AcGeBoundBlock2d GetBox() const { return {m_corner, m_corner + m_size}; }

    void DrawFrames() const {
        GetGraphicalInterface().EnsureLayer(SheetStack::FrameLayer, Colour::Red);
        DrawFrame(m_corner, m_corner + m_size);
        DrawFrame(m_corner + m_firstMargins, m_corner + m_size - m_secondMargins);
    }

    // The next one needn't be as high, nor its cells as wide.
    void BeginNext() {
        m_size.y = m_usualHeight;
        m_widthNeeded = m_usualWidth;
    }

private:
    static constexpr double DefaultColumnWidth = 20;
    static constexpr std::int64_t Most = 1'000'000;  // rows, and columns
    static constexpr double MostHeights = 100;

    double GetInnerWidth() const { return (m_size - m_firstMargins - m_secondMargins).x; }
    std::int64_t GetColumnCount() const {
        const double columns = GetInnerWidth() / m_widthNeeded;
        return columns >= 1 ? std::int64_t(std::min<double>(columns, Most)) : 1;
    }
    double GetCellHeight(double sheetHeight) const {
        return (m_firstMargins.y + m_secondMargins.y - sheetHeight) / m_rows;
    }

    static void DrawFrame(const AcGePoint2d& topLeft, const AcGePoint2d& bottomRight) {
        const AcGePoint2d topRight{bottomRight.x, topLeft.y}, bottomLeft{topLeft.x, bottomRight.y};
        for (const auto& [from, to] : {std::pair(topLeft, topRight), std::pair(topLeft, bottomLeft),
                                       std::pair(bottomLeft, bottomRight), std::pair(topRight, bottomRight)})
            GetGraphicalInterface().AddLine({from.x, from.y, 0}, {to.x, to.y, 0}, SheetStack::FrameLayer,
                                            ColourByLayer, {});
    }

    AcGePoint2d m_corner;  // top left; the vectors lead right and down
    AcGeVector2d m_size;
    AcGeVector2d m_firstMargins;
    AcGeVector2d m_secondMargins;
    std::int64_t m_rows;
    double m_columnWidth;
    double m_widthNeeded;  // by the sections on this sheet
    double m_usualWidth;
    std::map<std::int64_t, double> m_widest;  // by the number of columns: those of all such sheets are alike
    double m_usualHeight;
};

// Tells sheets at one place of the drawing from those at another.
long KeyOfPlace(const c_Point2d& origin) {
    constexpr double Prime = 1'000'003, Limit = 2'000'000'011;
    const double key = std::fmod(std::round(origin.x) * Prime + std::round(origin.y), Limit);
    return std::isfinite(key) ? long(key) : 0;
}

PlacedOnSheet DrawOnSheet(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section,
                          const c_Transform2d& placement) {
    const DrawingGroupScope picture(road, DrawingGroup::Sections);
    const NewEntities drawn;
    if (section.IsAutomatic() || !road.DrawPrecniAt(section, placement, false)) return {};
    PlacedOnSheet placed{&section, placement, drawn.Get(), {}};
    const AcGeBoundBlock2d box = BoxAround(placed.entities);
    if (box.isEmpty()) return placed;
    const AcGeVector2d toPlace(-placement.originX, -placement.originY);
    placed.box = {box.minPoint() + toPlace, box.maxPoint() + toPlace};
    placed.box.grow(AirAroundSection * GetPaperFactor(&road));
    return placed;
}

// Draws as many of the sections from `next` on as have room.
std::vector<PlacedOnSheet> FillSheet(c_RuRdRoadObject& road, Sheet& sheet, int& next, JobMeter& meter) {
    const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    std::vector<PlacedOnSheet> cells;
    for (; std::ssize(cells) < sheet.GetCellCount() && next < sections.GetCount(); ++next) {
        meter.next();
        cells.push_back(DrawOnSheet(road, *sections.GetAt(next), sheet.GetPlacement(std::ssize(cells))));
        sheet.MakeRoom(cells.back().box);
    }
    // Those after a wide one may have no room any more.
    for (; std::ssize(cells) > sheet.GetCellCount(); --next) {
        cells.back().Erase();
        cells.pop_back();
    }
    return cells;
}

// Sections that don't fit on a sheet of the size that was chosen.
struct Oversized {
    std::vector<const c_RuMnPrProfilDef*> tooWide, tooHigh;

    void Tell() const {
        for (const auto& [text, sections] :
             {std::pair(SheetText::TooWide, &tooWide), {SheetText::TooHigh, &tooHigh}})
            if (!sections->empty())
                acutPrintf("\n" + LoadRuviString(text), sections->size(), sections->front()->GetName());
    }
};

// Lists them where they stand. A high one has moved them all, as has another place of the sheet.
void Settle(c_RuRdRoadObject& road, const Sheet& sheet, std::vector<PlacedOnSheet>& cells,
            Oversized& oversized) {
    for (std::size_t i = 0; i < cells.size(); ++i) {
        PlacedOnSheet& cell = cells[i];
        if (!cell.section) continue;
        const c_Transform2d place = sheet.GetPlacement(i, cell.box);
        if (place.originX != cell.placement.originX || place.originY != cell.placement.originY) {
            cell.Erase();
            const NewEntities moved;
            road.DrawPrecniAt(*cell.section, place, false);
            cell.entities = moved.Get();
        }
        road.GetPrecniToRedrawList().emplace_back(cell.section, place).NoteDrawn(std::move(cell.entities));
        ForgetDefinitions(*cell.section);
        if (place.originX + cell.box.maxPoint().x > sheet.GetRightEdge())
            oversized.tooWide.push_back(cell.section);
        if (sheet.IsRaisedFor(cell.box)) oversized.tooHigh.push_back(cell.section);
    }
}

// The sections from `first` up to `end` leave the sheets that were there before, and a sheet goes with its
// last section.
void ClearSheets(c_RuRdRoadObject& road, SheetStack& sheets, int first, int end) {
    if (sheets.HasNone()) return;
    const c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    const bool isAll = first == 0 && end >= sections.GetCount();  // also those that the axis has lost
    std::set<const c_RuMnPrProfilDef*> leaving;
    for (int i = first; i < end; ++i) leaving.insert(sections.GetAt(i));

    c_RuMnPrecniToRedrawList& list = road.GetPrecniToRedrawList();
    std::erase_if(list, [&](const c_RuMnPrecniToRedraw& drawn) {
        if (!sheets.HasSheetAt(drawn.GetPlace()) || !(isAll || leaving.contains(drawn.GetProfilDef())))
            return false;
        for (const AcDbObjectId& entity : drawn.GetEntities()) GetGraphicalInterface().EraseEntity(entity);
        return true;
    });
    sheets.Erase([&](const AcGeBoundBlock2d& sheet) {
        return std::ranges::none_of(
            list, [&](const c_RuMnPrecniToRedraw& drawn) { return sheet.contains(drawn.GetPlace()); });
    });
}

// The first, and one behind the last that has to be on a sheet.
std::pair<int, int> SectionsToDraw(const c_RuRdProfiliListDesc& layout, int count) {
    const int first = std::max(layout.first, 0);
    switch (layout.mode) {
        case c_RuRdProfiliListDesc::Mode::OneSheet:
            return {first, std::min(first + 1, count)};
        case c_RuRdProfiliListDesc::Mode::FirstToLast:
            return {first, layout.last > 0 ? std::min(layout.last, count) : count};
        default:
            return {0, count};
    }
}

}  // namespace

AcGeBoundBlock2d FindSheets(const c_RuRdRoadObject& road) {
    AcGeBoundBlock2d box;
    for (const long place : FindDrawingGroupItems(road, DrawingGroup::SheetFrames)) {
        const DrawingGroupScope frames(road, DrawingGroup::SheetFrames, place);
        box.extend(BoxAround(GetGraphicalInterface().GetObjectGroupIds()));
    }
    return box;
}

void KeepSheetsInOrder(c_RuRdRoadObject& road) {
    for (const long item : FindDrawingGroupItems(road, DrawingGroup::SheetFrames)) {
        const DrawingGroupScope frames(road, DrawingGroup::SheetFrames, item);
        const AcGeBoundBlock2d box = BoxAround(GetGraphicalInterface().GetObjectGroupIds());
        std::vector<c_RuMnPrecniToRedraw*> places;
        std::vector<c_RuMnPrecniToRedraw> sections;
        for (c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList()) {
            const c_RuMnPrProfilDef* const section = drawn.GetProfilDef();
            double stac = 0;
            if (!section || !section->GetStac(stac) || !box.contains(drawn.GetPlace())) continue;
            places.push_back(&drawn);
            sections.push_back(drawn);
            sections.back().stac = stac;
        }
        std::ranges::stable_sort(places, {}, &c_RuMnPrecniToRedraw::stac);
        std::ranges::stable_sort(sections, {}, &c_RuMnPrecniToRedraw::stac);
        for (std::size_t i = 0; i < places.size(); ++i) {
            sections[i].isOld = sections[i].isOld || sections[i].definition != places[i]->definition;
            sections[i].placement = places[i]->placement;
            *places[i] = sections[i];
        }
    }
}

bool c_RuRdRoadObject::DrawPrecniOkvir(const c_RuRdProfiliListDesc& layout, AcGePoint2d& minimum,
                                       AcGePoint2d& maximum) {
    const KeptByJob drawnBefore(*m_drawnSections);
    const DrawingGroupScope frames(*this, DrawingGroup::SheetFrames, KeyOfPlace(layout.origin));
    const double scale = GetNastavitve().GetDouble(Setting::SectionScale) / 100;
    SheetStack sheets(layout.origin, layout.sheetHeight * scale);
    auto [next, end] = SectionsToDraw(layout, GetPrProfilDefSeznam().GetCount());

    const bool isFirst = sheets.HasNone(), areCurrent = m_drawnSections->AreEachCurrent();
    m_drawnSections->ListEarlier();
    const LeftOnSheets left(*this);
    m_drawnSections->ForgetOtherStates();
    ClearSheets(*this, sheets, next, end);
    if (!isFirst && !areCurrent) m_drawnSections->RedrawOnlyListed();
    if (m_drawnSections->GetList().empty()) m_drawnSections->NoteCurrent();
    if (sheets.HasNone()) NoteNewestSection(*this);

    Sheet sheet(layout, scale);
    AcGeBoundBlock2d box;
    Oversized oversized;
    JobMeter meter = MeterOfSections(std::max(end - next, 0));
    do {
        sheet.BeginNext();
        sheet.PlaceIn(sheets);
        const int first = next;
        std::vector<PlacedOnSheet> cells = FillSheet(*this, sheet, next, meter);
        ClearSheets(*this, sheets, first, next);  // the last sheet is filled up
        sheet.PlaceIn(sheets);                    // it may have become higher
        Settle(*this, sheet, cells, oversized);
        sheet.DrawFrames();
        sheets.NoteDrawn(sheet.GetBox());
        box.extend(sheet.GetBox());
    } while (next < end);
    KeepSheetLayout(*this);
    MarkIncompleteSheets(*this);
    oversized.Tell();
    left.Tell();
    minimum = box.minPoint();
    maximum = box.maxPoint();
    return true;
}
