/*
 * Puts a tab bar over the page stack and lets the user move on only if the current page agrees.
 * Tab clicks and shortcuts both end in goToPage(), which leaves the old page and shows the new
 * one; showPage() then calls pageShown() to move the tab.
 */
#include "platform/window/dialogs/PropertySheet.h"

#include <QBoxLayout>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QShortcut>
#include <QSignalBlocker>
#include <QStackedWidget>
#include <QTabBar>

PropertySheet::PropertySheet(std::string_view caption, QWidget* parent) : PagedDialog(parent) {
    setCaption(caption);
    arrange();
}

PropertySheet::PropertySheet(int number, QWidget* parent) : PagedDialog(number, parent) {
    arrange();
}

void PropertySheet::arrange() {
    m_tabs = new QTabBar(this);
    m_tabs->setExpanding(false);
    m_tabs->setUsesScrollButtons(false);
    auto* const rows = new QVBoxLayout(this);
    rows->setSpacing(10);
    rows->addWidget(m_tabs);
    rows->addWidget(pageStack(), 1);
    rows->addWidget(new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel));
    connectButtons();

    connect(m_tabs, &QTabBar::currentChanged, this, [this](int index) {
        pageShown();  // the tab stays while its page may still refuse
        goToPage(index);
    });
    // Steps wrap around: from page 2 of three, forward gives (2 + 3 + 1) % 3 = 0. Adding the count
    // makes a step back from 0 give 2, not -1.
    for (const auto& [keys, step] : {std::pair("Ctrl+Tab", 1), std::pair("Ctrl+PgDown", 1),
                                     std::pair("Ctrl+Shift+Tab", -1), std::pair("Ctrl+PgUp", -1)})
        connect(new QShortcut(QKeySequence(keys), this), &QShortcut::activated, this,
                [this, by = step] { goToPage((currentPage() + pageCount() + by) % pageCount()); });
}

void PropertySheet::pageAdded(DialogPage& page) {
    // The first tab added becomes current and would signal that like a click.
    const QSignalBlocker silence(m_tabs);
    m_tabs->addTab(page.windowTitle());
}

void PropertySheet::pageShown() {
    const QSignalBlocker silence(m_tabs);
    m_tabs->setCurrentIndex(currentPage());
}

bool PropertySheet::goToPage(int index) {
    if (index == currentPage()) return true;
    if (index < 0 || index >= pageCount() || !leavePage()) return false;
    showPage(index);
    return true;
}

void PropertySheet::accept() {
    if (!leavePage()) return;
    // A refusal midway doesn't undo the pages before it, so their finish() runs again at the next
    // OK.
    for (int index = 0; index < pageCount(); ++index)
        if (!finishPage(index)) return;
    Dialog::accept();
}
