/*
 * Sets up the text box, drop-down list and button that edit one cell of a list, and decides how
 * they answer to the keyboard. The text box widens as the user types; the other two turn Enter
 * into the signal that a choice with the mouse would send, so the list has one signal of each to
 * listen to.
 */
#include "host/ui/InPlaceControls.h"

#include <QKeyEvent>

#include <algorithm>

namespace {

constexpr int RoomAroundText = 12;  // pixels, for the frame and the cursor
constexpr int MostEntriesShown = 8;

bool IsEnter(const QKeyEvent& event) {
    return event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
}

}  // namespace

c_EditCtrlEx::c_EditCtrlEx(QWidget* list, Qt::Alignment alignment) : QLineEdit(list) {
    setAlignment(alignment);
    connect(this, &QLineEdit::textEdited, this, &c_EditCtrlEx::GrowWithText);
}

void c_EditCtrlEx::GrowWithText() {
    const int wanted =
        std::min(fontMetrics().horizontalAdvance(text()) + RoomAroundText, parentWidget()->width() - x());
    if (wanted > width()) resize(wanted, height());
}

c_QelInPlaceComboBox::c_QelInPlaceComboBox(QWidget* list) : QComboBox(list) {
    setMaxVisibleItems(MostEntriesShown);
    // The list drops down below the cell and scrolls, in place of covering the screen.
    setStyleSheet("QComboBox { combobox-popup: 0; }");
}

void c_QelInPlaceComboBox::AddEntry(std::string_view text, int number, bool isCurrent) {
    // Qt itself selects the first entry added to an empty box; going back to the old index, -1 at
    // first, leaves none chosen until one is current.
    const int before = currentIndex();
    addItem(QString::fromUtf8(text.data(), text.size()), number);
    setCurrentIndex(isCurrent ? count() - 1 : before);
}

void c_QelInPlaceComboBox::keyPressEvent(QKeyEvent* event) {
    if (!IsEnter(*event)) return QComboBox::keyPressEvent(event);
    if (currentIndex() >= 0) emit activated(currentIndex());
}

c_QelInPlaceButton::c_QelInPlaceButton(QWidget* list) : QPushButton("...", list) {
    setAutoDefault(false);
}

void c_QelInPlaceButton::keyPressEvent(QKeyEvent* event) {
    IsEnter(*event) ? click() : QPushButton::keyPressEvent(event);
}
