#pragma once

#include "platform/window/dialogs/PagedDialog.h"

class QTabBar;

// Pages behind tabs, with OK and Cancel. OK leaves the current page, tells all that were shown, and then asks
// the sheet's own `check` and `apply`.
class PropertySheet : public PagedDialog {
public:
    explicit PropertySheet(std::string_view caption, QWidget* parent = nullptr);
    // A tab dialog, whose layout holds nothing but its caption.
    explicit PropertySheet(int number, QWidget* parent = nullptr);

    // False when the current page doesn't let the user go.
    bool goToPage(int index);

    void accept() override;

private:
    void arrange();
    void pageAdded(DialogPage& page) override;
    void pageShown() override;

    QTabBar* m_tabs = nullptr;
};
