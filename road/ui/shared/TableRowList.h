#pragma once

#include "host/ui/ListControl.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Form.h"

// What the forms of the tables under the longitudinal profile and under the cross sections share. A row of
// either has a title, a layerPart, and a rowHeight, titleHeight and valueHeight.

std::string RowSizeText(double size);
// "2 cm" is read as 2, and what doesn't begin with a number as 0. A decimal comma is refused.
void BindRowSize(Form& form, const char* name, double& size);
c_ListCtrlEx& PlaceRowList(Form& form);

template <typename Row>
void BindRowFields(Form& form, Row& row) {
    form.bindText("title", {[&row] { return ShownName(row.title); },
                            [&row](const std::string& typed) { StoreTypedName(row.title, typed); }});
    form.bindText("layer", row.layerPart);
    BindRowSize(form, "rowHeight", row.rowHeight);
    BindRowSize(form, "titleHeight", row.titleHeight);
    BindRowSize(form, "valueHeight", row.valueHeight);
}

// Works the form's list "rows", its check box "own" and its buttons "add", "edit", "delete", "up" and "down".
// While the check box is on, they change the first rows, at once; while it is off the list only shows the
// second, if there are any.
template <typename Row>
class TableRowList {
public:
    using Rows = std::vector<Row>;
    using ContentName = std::function<std::string(const Row&)>;
    // Lets the user edit a row, or a new one for null. False, with `out` as it was, when he cancels.
    using Editor = std::function<bool(const Row* row, Row& out)>;

    TableRowList(Form& form, bool useFirst, Rows& first, const Rows* second, ContentName name, Editor edit)
        : m_form(form),
          m_first(first),
          m_second(second),
          m_name(std::move(name)),
          m_edit(std::move(edit)),
          m_list(PlaceRowList(form)) {
        form.setChecked("own", useFirst);
        form.enableWhile("own", {"rows", "add", "edit", "delete", "up", "down"});
        form.onChange({"own"}, [this] { Fill(); });
        form.onClick("add", [this] { Add(); });
        form.onClick("edit", [this] { Edit(); });
        form.onClick("delete", [this] { Delete(); });
        form.onClick("up", [this] { Move(-1); });
        form.onClick("down", [this] { Move(1); });
        m_list.onDoubleClick([this] { Edit(); });
        Fill();
    }
    TableRowList(const TableRowList&) = delete;
    TableRowList& operator=(const TableRowList&) = delete;

    // Null when none is.
    Row* Selected() const { return m_list.selectedRow() < 0 ? nullptr : &m_first[m_list.selectedRow()]; }

    void Append(Row row) {
        m_first.push_back(std::move(row));
        Fill();
        m_list.selectRow(m_list.rowCount() - 1);
    }

private:
    void Fill() {
        const Rows* shown = m_form.isChecked("own") ? &m_first : m_second;
        if (!shown) return;
        m_list.refill([&] {
            for (const Row& row : *shown)
                m_list.addRow({m_name(row), ShownName(row.title), RowSizeText(row.rowHeight),
                               RowSizeText(row.titleHeight), RowSizeText(row.valueHeight)});
        });
        if (m_list.selectedRow() < 0) m_list.selectRow(0);
    }

    void Add() {
        if (Row row; m_edit(nullptr, row)) Append(std::move(row));
    }

    void Edit() {
        if (Row* row = Selected(); row && m_edit(row, *row)) Fill();
    }

    void Delete() {
        if (!Selected()) return;
        m_first.erase(m_first.begin() + m_list.selectedRow());
        Fill();
    }

    void Move(int by) {
        const int from = m_list.selectedRow(), to = from + by;
        if (from < 0 || to < 0 || to >= m_list.rowCount()) return;
        std::swap(m_first[from], m_first[to]);
        Fill();
        m_list.selectRow(to);
    }

    Form& m_form;
    Rows& m_first;
    const Rows* m_second;
    ContentName m_name;
    Editor m_edit;
    c_ListCtrlEx& m_list;
};
