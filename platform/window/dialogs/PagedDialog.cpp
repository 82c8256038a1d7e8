/*
 * Runs the life of the pages in a dialog: showPage() enters one, leavePage() checks and perhaps
 * stores it, and finishPage() tells it of the OK. m_pages and the stack grow together, so one
 * index serves both. A derived class decides when to move on.
 */
#include "platform/window/dialogs/PagedDialog.h"

#include <QLayout>
#include <QStackedWidget>

#include <algorithm>
#include <utility>

PagedDialog::PagedDialog(QWidget* parent) : Dialog(parent), m_stack(new QStackedWidget(this)) {}

PagedDialog::PagedDialog(int number, QWidget* parent)
    : Dialog(number, parent), m_stack(new QStackedWidget(this)) {}

void PagedDialog::append(DialogPage& page) {
    if (!page.isComplete()) setIncomplete();
    // The dialog has the margin.
    if (page.layout()) page.layout()->setContentsMargins({});
    m_pages.push_back(&page);
    m_stack->addWidget(&page);
    pageAdded(page);
}

void PagedDialog::setVisible(bool visible) {
    // Done at the first showing only, before the window appears; with three pages, a first page of
    // 7 becomes 2.
    if (visible && !m_pages.empty() && !std::exchange(m_hasBegun, true))
        showPage(std::clamp(m_current, 0, pageCount() - 1));
    Dialog::setVisible(visible);
}

bool PagedDialog::leavePage() {
    if (m_pages.empty()) return true;
    DialogPage& left = page(m_current);
    return left.checkAll() && (left.m_storesAtOk || left.storeAll());
}

void PagedDialog::showPage(int index) {
    m_current = index;
    DialogPage& shown = page(index);
    RunHandler(shown, [&] { shown.enter(!std::exchange(shown.m_wasShown, true)); });
    m_stack->setCurrentIndex(index);
    pageShown();
}

bool PagedDialog::finishPage(int index) {
    DialogPage& told = page(index);
    bool isDone = !told.m_wasShown;
    // When the store or finish() refuses or throws, isDone stays false and the page is brought to
    // the front.
    if (!isDone && (!told.m_storesAtOk || told.storeAll())) RunHandler(told, [&] { isDone = told.finish(); });
    if (!isDone && index != m_current) showPage(index);
    return isDone;
}
