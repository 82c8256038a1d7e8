#include "host/drawing/DrawingTable.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Language.h"

#include <algorithm>
#include <numeric>

namespace {

AcDbObjectId FindTableStyle(std::string_view name) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    const Opened<AcDbDictionary> styles(drawing ? drawing->tableStyleDictionary() : AcDbObjectId());
    return styles ? styles->getAt(name) : AcDbObjectId();
}

}  // namespace

bool CreateTableStyle(std::string_view name, int gridColour, int textColour, double size) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing || FindTableStyle(name)) return false;
    auto style = std::make_unique<AcDbTableStyle>();
    style->gridColour = gridColour;
    style->textColour = textColour;
    style->textHeight = 1.65 * size;
    style->horizontalMargin = size;
    style->verticalMargin = size;
    std::unique_ptr<AcDbObject> object = std::move(style);
    return bool(
        Opened<AcDbDictionary>(drawing->tableStyleDictionary(), OpenMode::Write)->setAt(name, object));
}

c_Table::c_Table(const AcDbTable& drawn)
    : x(drawn.position().x), y(drawn.position().y), m_drawn(drawn.objectId()) {}

void c_Table::Fill(std::string_view style, const TableRows& rows) {
    constexpr double WidestText = 500;
    if (rows.size() < 2) return;
    CreateTable(style, static_cast<int>(rows[1].size()), static_cast<int>(rows.size()));
    if (!rows[0].empty()) m_table->setTextString(0, 0, rows[0][0]);
    SetHeaderRow(rows[1]);
    SetCellTexts(rows);
    FitColumnWidths(WidestText);
    m_table->setPosition({x, y, 0});
}

bool c_Table::CreateTable(std::string_view style, int columnCount, int rowCount) {
    EraseTable();
    const AcDbObjectId styleId = FindTableStyle(style);
    m_table = std::make_unique<AcDbTable>();
    m_table->setTableStyle(styleId);
    m_table->setSize(rowCount, columnCount);
    return bool(styleId);
}

bool c_Table::SetHeaderRow(const std::vector<std::string>& row) {
    if (!m_table || row.empty() || !HasColumns(row) || m_table->numRows() < 2) return false;
    SetRow(1, row);
    return true;
}

bool c_Table::SetCellTexts(const TableRows& rows) {
    const bool fits =
        m_table && rows.size() > 2 && HasColumns(rows[2]) && int(rows.size()) == m_table->numRows();
    for (int row = 0; fits && row < m_table->numRows(); ++row) SetRow(row, rows[row]);
    return fits;
}

bool c_Table::HasColumns(const std::vector<std::string>& row) const {
    return static_cast<int>(row.size()) == m_table->numColumns();
}

void c_Table::SetRow(int row, const std::vector<std::string>& texts) {
    for (int column = 0; column < static_cast<int>(texts.size()); ++column)
        m_table->setTextString(row, column, texts[column]);
}

double c_Table::WidthOfText(int row, int column) const {
    const Opened<AcDbTableStyle> style(m_table->tableStyle());
    AcDbMText text;
    text.setContents(m_table->textString(row, column));
    text.setTextHeight(m_table->textHeight(row, column));
    if (style) text.setTextStyle(style->textStyle);
    const auto box = text.geometricExtents();
    return box ? box->max.x - box->min.x : 0;
}

bool c_Table::FitColumnWidths(double maximum) {
    if (!m_table) return false;
    std::vector<double> widths;
    for (int column = 0; column < m_table->numColumns(); ++column) {
        double widest = 0;
        for (int row = 1; row < m_table->numRows(); ++row)  // the title stands over all columns
            widest = std::max(widest, WidthOfText(row, column));
        widths.push_back(2 * std::min(widest, maximum));
    }
    const double whole = std::accumulate(widths.begin(), widths.end(), 0.0), title = 1.1 * WidthOfText(0, 0);
    const double stretch = whole > 0 && whole < title ? title / whole : 1;
    for (int column = 0; column < m_table->numColumns(); ++column)
        m_table->setColumnWidth(column, stretch * widths[column]);
    return true;
}

void c_Table::BreakTable(double breakHeight, double spacing) {
    if (!m_table) return acedPrompt(HostText("\nThat is no table."));
    AcDbTable::Breaks breaks;
    breaks.enabled = breaks.repeatTop = breaks.repeatBottom = true;
    breaks.height = breakHeight;
    breaks.spacing = spacing;
    m_table->setBreaks(breaks);
}

bool c_Table::AppendTable(std::string_view layer, int colour, const ResultBuffer& xdata) {
    AcDbTable* const table = m_table.get();
    std::unique_ptr<AcDbEntity> entity = std::move(m_table);
    if (GetGraphicalInterface().AppendEntity(entity, layer, colour, xdata)) {
        m_drawn = table->objectId();
        return true;
    }
    entity.release();
    m_table.reset(table);
    return false;
}

void c_Table::EraseTable() {
    m_table.reset();
    GetGraphicalInterface().EraseEntity(std::exchange(m_drawn, {}));
}
