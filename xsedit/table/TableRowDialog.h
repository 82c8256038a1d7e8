#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "xsection/profile/TableRows.h"

class c_RuMnDesignObject;

// One row of the table under the cross sections. It works on a copy of the row; for null on a new one.
class c_DlgMnPrTableVrstica : public Dialog {
public:
    c_DlgMnPrTableVrstica(const c_RuMnDesignObject& object, const c_RuMnPrTableVrstica* row,
                          QWidget* parent = nullptr);

    // Whole after OK.
    const c_RuMnPrTableVrstica& row() const { return m_row; }

private:
    void showTypes();
    void chooseTypes();
    void pickPoints();

    const c_RuMnDesignObject& m_object;
    c_RuMnPrTableVrstica m_row;
};
