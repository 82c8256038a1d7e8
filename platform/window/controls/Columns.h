#pragma once

#include <QAbstractItemView>

#include <any>
#include <string>
#include <vector>

class QHeaderView;

// A column of a list, tree or grid. It grows beyond its width where its title or its texts need more.
struct ListColumn {
    std::string title;
    int width = 80;  // pixels
    Qt::Alignment alignment = Qt::AlignLeft;
};

// Gives the columns of a view their widths and alignments, now and whenever its rows have changed.
class ColumnLayout : public QObject {
public:
    ColumnLayout(QAbstractItemView& view, QHeaderView& header);

    void set(std::vector<ListColumn> columns);
    Qt::Alignment alignment(int column) const;
    // Widens the columns that are too narrow.
    void fit();
    // The size with which the view shows all its columns, within reason.
    QSize sizeHint();

private:
    void fitSoon();

    QAbstractItemView& m_view;
    QHeaderView& m_header;
    std::vector<ListColumn> m_columns;
    bool m_isFitDue = false;
};

// The rows of a view from top to bottom, each by its first cell; of a tree those that are unfolded.
std::vector<QModelIndex> ShownRows(const QAbstractItemView& view);

// Of a view whose rows have no children. A row that there isn't has no text and no data.
std::string CellText(const QAbstractItemView& view, int row, int column);
std::any RowData(const QAbstractItemView& view, int row);
// From the top down.
std::vector<int> SelectedRows(const QAbstractItemView& view);

// For a spreadsheet: a tab after every cell, CR LF after every row, and numbers with the decimal separator of
// the system's regional settings.
std::string TabText(const QAbstractItemView& view, bool allRows, bool withHeader);

// What a caller keeps with a row, an id for one; a T made of nothing where he keeps nothing. Asking for
// another type than he gave is a fault.
template <typename T>
T RowDataAs(const std::any& data) {
    return data.has_value() ? std::any_cast<T>(data) : T{};
}
inline constexpr int RowDataRole = Qt::UserRole;

// A view has this property, set to true, once it has refused what was typed into a cell. Scripts look for it.
inline constexpr char EditRefused[] = "editRefused";
