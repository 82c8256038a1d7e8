/*
 * Keeps a table as a grid of texts with column widths, and turns it into the lines and paragraph
 * texts of a picture block. Row count, breaks, widths and style travel in extended data that
 * storeSizes writes and takeItem reads back. The cell texts are not in that data: each is found in
 * the picture, tagged with its row and column, and fetched when first needed. So a change of
 * layout must fetch the texts before it drops the picture. To draw, partsOfRows shares out the
 * rows and parts sets each share to the right of the one before.
 */
#include "platform/database/Database.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <charconv>
#include <numeric>

namespace {

// Title and headings: the rows that stand over every part of a broken table.
constexpr int TopRows = 2;

// Bits of group 1070 in the table's extended data. Saved drawings hold them, so the values must
// not change; breaks with a repeated top are stored as 3.
enum BreakFlags { Enabled = 1, RepeatTop = 2, RepeatBottom = 4 };

// The style of an id, else what a new style has.
const AcDbTableStyle& StyleOf(const AcDbObjectId& id) {
    // Static, because a reference to it is handed out and must outlive the call.
    static const AcDbTableStyle standard;
    if (const Opened<AcDbTableStyle> style{id}) return *style;
    return standard;
}

// Counts the paragraph marks and adds one: "A\PB" has two lines, and an empty text still has one.
int LinesOf(std::string_view text) {
    int lines = 1;
    for (std::size_t i = text.find("\\P"); i != std::string_view::npos; i = text.find("\\P", i + 2)) ++lines;
    return lines;
}

}  // namespace

const AcRxClass* AcDbTableStyle::desc() {
    static const AcRxClass description =
        HostClass<AcDbTableStyle>("AcDbTableStyle", AcDbObject::desc(), "TABLESTYLE", LateClass, 4095);
    return &description;
}

bool AcDbTableStyle::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // The same codes come again for each kind of row, and a later value replaces an earlier one,
    // so the style ends up with the look of the last kind read.
    switch (item.code) {
        case 7:
            textStyle = filer.readObjectId(item);
            return true;
        case 40:
            horizontalMargin = item.real();
            return true;
        case 41:
            verticalMargin = item.real();
            return true;
        case 62:
            textColour = item.integer();
            return true;
        case 64:
            gridColour = item.integer();
            return true;
        case 140:
            textHeight = item.real();
            return true;
    }
    // The rest of each kind of row, which all look the same here.
    const bool isOfRow = (item.code >= 62 && item.code <= 69) || item.code == 170 || item.code == 283 ||
                         (item.code >= 274 && item.code <= 279) || (item.code >= 284 && item.code <= 289);
    // Known codes of a row are taken without being kept, so that they don't reach the base class.
    return isOfRow || AcDbObject::takeItem(item, filer);
}

ErrorStatus AcDbTableStyle::dxfOutFields(AcDbDxfFiler& filer) const {
    constexpr int MiddleCentre = 5;
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, "AcDbTableStyle");
    filer.writeItem(40, horizontalMargin);
    filer.writeItem(41, verticalMargin);
    // Three equal groups, because the style holds one look for all kinds of row. The names only
    // tell the reader which group is which.
    for ([[maybe_unused]] const char* row : {"data", "title", "heading"}) {
        if (textStyle) filer.writeItem(7, textStyle);
        filer.writeItem(140, textHeight);
        filer.writeItem(170, MiddleCentre);
        filer.writeItem(62, textColour);
        // Codes 64 to 69 all carry the one grid colour. On reading, 64 sets it and the other five
        // are passed over.
        for (int line = 0; line < 6; ++line) filer.writeItem(64 + line, gridColour);
    }
    return filer.filerStatus();
}

const AcRxClass* AcDbTable::desc() {
    // A table is stored as an INSERT of its picture block. What makes it a table again is its
    // extended data.
    static const AcRxClass description =
        HostClass<AcDbTable>("AcDbTable", AcDbPicturedEntity::desc(), "INSERT");
    return &description;
}

// To be called before any change to texts, sizes or style. The order matters: once the picture is
// dropped, texts that were not fetched are lost.
void AcDbTable::assertLayoutEnabled() {
    fetchTexts();
    assertWriteEnabled();
    dropPicture();
}

void AcDbTable::setPosition(const AcGePoint3d& position) {
    // The picture stays, since its lines and texts are laid out from zero and not from the
    // position.
    assertWriteEnabled();
    m_position = position;
}

void AcDbTable::setTableStyle(const AcDbObjectId& style) {
    assertLayoutEnabled();
    m_style = style;
    storeSizes();
}

void AcDbTable::setSize(int rows, int columns) {
    assertLayoutEnabled();
    rows = std::max(rows, 0);
    columns = std::max(columns, 0);
    // Cells lie row by row, so another number of columns shifts them: cell (1, 0) is at index 2
    // with two columns and at 3 with three. The old counts are needed to find the old texts, so
    // they change only after the move.
    std::vector<std::string> texts(std::size_t(rows) * columns);
    for (int row = 0; row < std::min(rows, m_rows); ++row)
        for (int column = 0; column < std::min(columns, numColumns()); ++column)
            texts[std::size_t(row) * columns + column] =
                std::move(m_texts[std::size_t(row) * numColumns() + column]);
    m_texts = std::move(texts);
    m_rows = rows;
    // Columns that stay keep their width, and new ones get ten text heights.
    m_columnWidths.resize(columns, 10 * StyleOf(m_style).textHeight);
    storeSizes();
}

std::string AcDbTable::textString(int row, int column) const {
    fetchTexts();
    if (row < 0 || row >= m_rows || column < 0 || column >= numColumns()) return {};
    return m_texts[std::size_t(row) * numColumns() + column];
}

void AcDbTable::setTextString(int row, int column, std::string_view text) {
    // Tested first, so that a cell outside the table costs no picture. The sizes need no storing
    // afterwards, as texts are not part of them.
    if (row < 0 || row >= m_rows || column < 0 || column >= numColumns()) return;
    assertLayoutEnabled();
    m_texts[std::size_t(row) * numColumns() + column] = text;
}

void AcDbTable::setColumnWidth(int column, double width) {
    assertLayoutEnabled();
    m_columnWidths[column] = width;
    storeSizes();
}

double AcDbTable::textHeight(int, int) const {
    return StyleOf(m_style).textHeight;
}

double AcDbTable::rowHeight(int row) const {
    int lines = 1;
    for (int column = 0; column < numColumns(); ++column)
        lines = std::max(lines, LinesOf(textString(row, column)));
    const AcDbTableStyle& style = StyleOf(m_style);
    return style.textHeight * (4 + 5 * (lines - 1)) / 3 + 2 * style.verticalMargin;
}

void AcDbTable::setBreaks(const Breaks& breaks) {
    assertLayoutEnabled();
    m_breaks = breaks;
    storeSizes();
}

AcGeInterval AcDbTable::heights() const {
    return {m_position.z, m_position.z};
}

void AcDbTable::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    m_position = m_position + by;
}

// Shares out the rows by the break height. With rows of 6, a break height of 20 and a repeated
// top, five rows become {0, 1, 2}, {0, 1, 3} and {0, 1, 4}: a fourth row would make 24. Without
// breaks all rows are in one part.
std::vector<std::vector<int>> AcDbTable::partsOfRows() const {
    const bool breaks = m_breaks.enabled && m_breaks.height > 0;
    const int top = std::min(TopRows, m_rows);
    // There is at least one part, even for a table without rows.
    std::vector<std::vector<int>> parts(1);
    double height = 0;
    bool hasOwnRow = false;  // besides those that are repeated; a part without one would never end
    for (int row = 0; row < m_rows; ++row) {
        const double own = rowHeight(row);
        // A row higher than the limit still gets its place, as the first own row of a part is
        // taken whatever its height. Title and headings never start a part themselves.
        if (breaks && hasOwnRow && row >= top && height + own > m_breaks.height) {
            parts.emplace_back();
            height = 0;
            for (int repeated = 0; m_breaks.repeatTop && repeated < top; ++repeated) {
                parts.back().push_back(repeated);
                height += rowHeight(repeated);
            }
            hasOwnRow = false;
        }
        parts.back().push_back(row);
        height += own;
        hasOwnRow = hasOwnRow || row >= top;
    }
    return parts;
}

AcDbPicturedEntity::Parts AcDbTable::parts() const {
    const double width = std::accumulate(m_columnWidths.begin(), m_columnWidths.end(), 0.0);
    Parts parts;
    double left = 0;
    for (const std::vector<int>& rows : partsOfRows()) {
        // Every part starts at zero and its rows hang down from there.
        double y = 0;
        addGridLine({left, y, 0}, {left + width, y, 0}, parts);
        for (const int row : rows) {
            addRow(row, left, y, parts);
            y -= rowHeight(row);
            addGridLine({left, y, 0}, {left + width, y, 0}, parts);
        }
        left += width + m_breaks.spacing;
    }
    return parts;
}

void AcDbTable::addGridLine(const AcGePoint3d& from, const AcGePoint3d& to, Parts& parts) const {
    parts.push_back(std::make_unique<AcDbLine>(from, to));
    parts.back()->setColour(StyleOf(m_style).gridColour);
}

void AcDbTable::addRow(int row, double left, double top, Parts& parts) const {
    // A title alone in its row has the whole width.
    std::vector<double> widths = m_columnWidths;
    // Reads m_texts directly. They are fetched by now, because partsOfRows has measured the rows
    // through textString.
    if (row == 0 && numColumns() > 1 &&
        std::all_of(m_texts.begin() + 1, m_texts.begin() + numColumns(),
                    [](const std::string& text) { return text.empty(); }))
        widths = {std::accumulate(widths.begin(), widths.end(), 0.0)};

    const double bottom = top - rowHeight(row);
    // Takes left by reference, so each call draws the side at the place the loop has reached.
    const auto addSide = [&] { addGridLine({left, top, 0}, {left, bottom, 0}, parts); };
    addSide();
    for (std::size_t column = 0; column < widths.size(); ++column) {
        addText(row, column, {left + widths[column] / 2, (top + bottom) / 2, 0}, parts);
        left += widths[column];
        addSide();
    }
}

void AcDbTable::addText(int row, int column, const AcGePoint3d& middle, Parts& parts) const {
    constexpr int MiddleCentre = 5;
    const std::string contents = textString(row, column);
    // An empty cell leaves no text in the picture; fetchTexts gives it back as empty.
    if (contents.empty()) return;
    const AcDbTableStyle& style = StyleOf(m_style);
    auto text = std::make_unique<AcDbMText>();
    text->setContents(contents);
    text->setTextStyle(style.textStyle);
    text->setTextHeight(style.textHeight);
    text->setAttachment(MiddleCentre);
    text->setLocation(middle);
    text->setColour(style.textColour);
    // The tag by which fetchTexts finds the cell again: application name, row and column, three
    // items in this order.
    text->setXData(ResultBuffer().add(1001, TableApplication).add(1071, row).add(1071, column));
    parts.push_back(std::move(text));
}

void AcDbTable::adoptNames(AcDbDatabase& drawing) {
    AcDbPicturedEntity::adoptNames(drawing);
    const AcDbObjectId style = drawing.sameEntry(m_style);
    // With the style unchanged the extended data is still right. Otherwise the handle in it must
    // be written anew.
    if (style == m_style) return;
    m_style = style;
    storeSizes();
}

void AcDbTable::storeSizes() {
    const int flags = (m_breaks.enabled ? Enabled : 0) | (m_breaks.repeatTop ? RepeatTop : 0) |
                      (m_breaks.repeatBottom ? RepeatBottom : 0);
    ResultBuffer data;
    data.add(1001, TableApplication).add(1070, flags).add(1071, m_rows);
    data.add(1040, m_breaks.height).add(1042, m_breaks.spacing);
    // Widths go out in the order of the columns, the only thing that tells them apart on reading.
    for (const double width : m_columnWidths) data.add(1041, width);
    char handle[16];
    // Hexadecimal, as handles are written in DXF. Sixteen digits hold 64 bits, and to_chars adds
    // no terminator, so the length is passed along.
    const char* const end = std::to_chars(handle, std::end(handle), m_style.handle(), 16).ptr;
    if (m_style) data.add(1005, std::string_view(handle, end - handle));
    setXData(data);
}

void AcDbTable::fetchTexts() const {
    const std::size_t cells = std::size_t(m_rows) * m_columnWidths.size();
    // The number of texts tells whether they were fetched: after reading a drawing there are none
    // yet.
    if (m_texts.size() == cells) return;
    // Done before the picture is opened, so that without one the cells count as fetched and are
    // empty.
    m_texts.resize(cells);
    const Opened<AcDbBlockTableRecord> picture(m_picture);
    if (!picture) return;
    for (const AcDbObjectId& id : picture->entities()) {
        const Opened<AcDbMText> text(id);
        const ResultBuffer place = text ? text->xData(TableApplication) : ResultBuffer();
        // Skips whatever is not tagged as a cell.
        if (place.size() != 3) continue;
        const int row = place[1].integer();
        const int column = place[2].integer();
        if (row >= 0 && row < m_rows && column >= 0 && column < numColumns())
            m_texts[std::size_t(row) * numColumns() + column] = text->contents();
    }
}

void AcDbTable::erased(bool erasing) {
    fetchTexts();  // before the picture goes
    AcDbPicturedEntity::erased(erasing);
}

void AcDbTable::wasCopied() {
    fetchTexts();
    AcDbPicturedEntity::wasCopied();
}

bool AcDbTable::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // A 1001 begins the data of one application, and what follows belongs to it until the next
    // 1001.
    if (item.code == 1001) m_readsOwnData = EqualsNoCase(item.text, TableApplication);
    if (m_readsOwnData) {
        switch (item.code) {
            case 1005:
                m_style = filer.readObjectId(item);
                break;
            case 1040:
                m_breaks.height = item.real();
                break;
            case 1041:
                // Appended, so the number of these items becomes the number of columns.
                m_columnWidths.push_back(item.real());
                break;
            case 1042:
                m_breaks.spacing = item.real();
                break;
            case 1070:
                m_breaks.enabled = item.integer() & Enabled;
                m_breaks.repeatTop = item.integer() & RepeatTop;
                m_breaks.repeatBottom = item.integer() & RepeatBottom;
                break;
            case 1071:
                m_rows = std::clamp(item.integer(), 0, 1'000'000);
                break;
        }
    }
    // Items of the table's own data come through here too and go on to the base class, besides
    // being read above.
    if (item.code != 2) return item.isOfPoint(10, m_position) || AcDbEntity::takeItem(item, filer);
    m_picture = filer.readObjectId(item);
    return true;
}

ErrorStatus AcDbTable::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbBlockReference");
    filer.writeItem(2, m_picture);
    filer.writePoint(10, m_position);
    return filer.filerStatus();
}
