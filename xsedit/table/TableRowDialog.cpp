/*
 * Edits one table row: what it shows, and whether it takes its points by element types or by
 * chosen points. The controls are bound to the dialog's own copy of the row, and the two helpers
 * for types and points write into that copy as well, so the caller's row stays untouched until it
 * fetches the result.
 */
#include "xsedit/table/TableRowDialog.h"

#include "design/objects/DesignObject.h"
#include "model/application/DesignResources.h"
#include "platform/editor/Documents.h"
#include "road/ui/shared/ColumnTitles.h"
#include "road/ui/shared/TableRowList.h"
#include "xsection/elements/ElementTypes.h"
#include "xsedit/masks/PointMasks.h"

#include <QLineEdit>

namespace {

// "Bankina;Berma;...", as far as it fits a line.
std::string JoinedNames(const c_RuMnPrElemTipMap& map, const c_RuMnPrElemTipIdArray& types) {
    constexpr int MostCharacters = 79;
    std::string text;
    for (const c_RuMnPrElemTipId& id : types) {
        const c_RuMnPrElemTip* const type = map.FindById(id);
        // A row may name types that the design object doesn't have; they are left out of the text.
        if (!type) continue;
        const std::string longer = text.empty() ? type->ShownName() : text + ";" + type->ShownName();
        // Counted as `QString`, since in UTF-8 a letter such as š takes two bytes and would count
        // double. The mark comes on top of the 79, so the text can reach 83 characters.
        if (QString::fromStdString(longer).size() > MostCharacters) return text + ";...";
        text = longer;
    }
    return text;
}

// All types of a design object, the newest first. OK puts those that are ticked into `chosen`.
class c_DlgMnSelectPrElemTipArray : public Dialog {
public:
    c_DlgMnSelectPrElemTipArray(const c_RuMnPrElemTipMap& map, c_RuMnPrElemTipIdArray& chosen,
                                QWidget* parent)
        : Dialog(207, parent), m_chosen(chosen) {
        m_list.setColumns({{LoadRuviString(ColumnText::Name), 200}});
        c_RuMnPrElemTipIdArray all;
        map.GetAllIds(all);
        // Each type goes in at the top, which turns the order of the ids around. The ids come from
        // this very map, so looking them up gives no null.
        for (const c_RuMnPrElemTipId& id : all)
            m_list.setChecked(m_list.insertRow(0, {map.FindById(id)->ShownName()}, id), chosen.Contains(id));
    }

private:
    bool apply() override {
        // Filled anew from the list, so the types take its order, and ids that the map lacks drop
        // out. Until then `chosen` is unchanged, which is what Cancel relies on.
        m_chosen.clear();
        for (int row = 0; row < m_list.rowCount(); ++row)
            if (m_list.isChecked(row)) m_chosen.push_back(m_list.rowData<c_RuMnPrElemTipId>(row));
        return true;
    }

    c_RuMnPrElemTipIdArray& m_chosen;
    ReportList& m_list = place<ReportList>("types");
};

}  // namespace

c_DlgMnPrTableVrstica::c_DlgMnPrTableVrstica(const c_RuMnDesignObject& object,
                                             const c_RuMnPrTableVrstica* row, QWidget* parent)
    : Dialog(2223, parent), m_object(object), m_row(row ? *row : c_RuMnPrTableVrstica()) {
    using Kind = c_RuMnPrTableVrstica::Kind;
    using Selection = c_RuMnPrTableVrstica::Selection;
    BindRowFields(*this, m_row);
    bindRadios({{"height", Kind::Height}, {"offset", Kind::Offset}, {"distance", Kind::DistanceFromLeft}},
               m_row.kind);
    bindRadios({{"byTypes", Selection::ElementTypes}, {"byPoints", Selection::Points}}, m_row.selection);
    enableWhile("byTypes", {"types", "chooseTypes"});
    enableWhile("byPoints", {"pickPoints"});
    onClick("chooseTypes", [this] { chooseTypes(); });
    onClick("pickPoints", [this] { pickPoints(); });
    // The types have no binding of their own, so their text is set here and again after each
    // choice.
    showTypes();
}

void c_DlgMnPrTableVrstica::showTypes() {
    setText("types", JoinedNames(m_object.GetPrElemTipMap(), m_row.types));
    // Otherwise the field would show the end of a long text instead of its beginning.
    control<QLineEdit>("types")->setCursorPosition(0);
}

void c_DlgMnPrTableVrstica::chooseTypes() {
    if (c_DlgMnSelectPrElemTipArray(m_object.GetPrElemTipMap(), m_row.types, this).run() == Accepted)
        showTypes();
}

void c_DlgMnPrTableVrstica::pickPoints() {
    // Both guards must last as long as the picking. They end in reverse order, so the document is
    // unlocked first.
    const PickingInDrawing picking;
    const DocumentLock lock;
    EditPointFlags(m_row.points, m_object);
}
