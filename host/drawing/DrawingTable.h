#pragma once

#include "platform/database/entities/Annotations.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The texts of a table. Row 0 holds the title in its first text, row 1 the headings, one a column; the data
// begin with row 2.
using TableRows = std::vector<std::vector<std::string>>;

// Adds a table style to the current drawing, whose texts have their size at 1 : 1000 or so many times that.
// False when the name is taken: the style there stays as it is.
bool CreateTableStyle(std::string_view name, int gridColour, int textColour, double size = 1);

// A table that is built and then added to the drawing, where it replaces the one that the record drew before.
//
//     table.Fill("IXO", rows);
//     table.BreakTable(250, 20);
//     table.AppendTable(layer, ColourByLayer, xdata);
class c_Table {
public:
    // The top left corner in the drawing; the drawing interface's origin isn't added.
    double x = 0;
    double y = 0;

    c_Table() = default;
    // One that was drawn in an earlier sitting.
    explicit c_Table(const AcDbTable& drawn);

    // Builds a table from texts and erases the one drawn before. Without a style of that name it has the
    // drawing's own. Fewer than two rows do nothing.
    void Fill(std::string_view style, const TableRows& rows);

    // The steps of Fill. They give false, and change nothing, when no table is being built or the texts don't
    // fit its size.
    //
    // Begins an empty table; false when the drawing lacks the style.
    bool CreateTable(std::string_view style, int columnCount, int rowCount);
    bool SetHeaderRow(const std::vector<std::string>& row);
    bool SetCellTexts(const TableRows& rows);
    // Makes each column twice as wide as its widest text, headings included, of which no more than `maximum`
    // counts. All together have room for the title.
    bool FitColumnWidths(double maximum);

    // Lets the table go on beside itself where it is higher than that. Title and headings are repeated.
    void BreakTable(double breakHeight, double spacing);
    // Adds the table to the drawing, recorded in the current object group.
    bool AppendTable(std::string_view layer, int colour, const ResultBuffer& xdata);
    // The table in the drawing; null when there is none.
    const AcDbObjectId& GetTableId() const { return m_drawn; }
    void EraseTable();

private:
    bool HasColumns(const std::vector<std::string>& row) const;
    void SetRow(int row, const std::vector<std::string>& texts);
    double WidthOfText(int row, int column) const;

    std::unique_ptr<AcDbTable> m_table;  // while it is being built
    AcDbObjectId m_drawn;
};
