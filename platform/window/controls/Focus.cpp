/*
 * Works on the ring of focusable widgets that Qt keeps for a window. One walk along it gives the
 * tab stops of a widget, from which the first field is chosen and the tab order rebuilt. The event
 * filter is separate: it sees the events of the whole application and remembers the line last
 * double-clicked until a mouse button is released.
 */
#include "platform/window/controls/Focus.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QTabBar>
#include <QToolButton>

#include <algorithm>
#include <vector>

namespace {

bool IsPlainButton(const QWidget& control) {
    return qobject_cast<const QPushButton*>(&control) || qobject_cast<const QToolButton*>(&control);
}

// In the order in which Tab goes through them.
std::vector<QWidget*> TabStops(QWidget& widget) {
    std::vector<QWidget*> stops;
    // The chain is a ring through the whole window, so the walk ends where it began and drops what
    // lies outside the widget. A control with a focus proxy is left out, since its focus goes to
    // another.
    for (QWidget* next = widget.nextInFocusChain(); next != &widget; next = next->nextInFocusChain())
        if (widget.isAncestorOf(next) && (next->focusPolicy() & Qt::TabFocus) && !next->focusProxy())
            stops.push_back(next);
    return stops;
}

// Of several radio buttons, the one that is on stands for all.
bool IsUnchosen(const QWidget& control) {
    return control.property("autoExclusive").toBool() && !control.property("checked").toBool();
}

bool IsField(const QWidget& control) {
    return !IsPlainButton(control) && !qobject_cast<const QTabBar*>(&control) && !IsUnchosen(control) &&
           !control.property("readOnly").toBool();
}

// "250.6000", "1:1.5", "0+120.00".
bool IsNumber(const QString& text) {
    // An empty text passes too, while "1e5" doesn't.
    return std::ranges::none_of(text, [](QChar character) { return character.isLetter(); });
}

bool IsPadComma(const QKeyEvent& key) {
    return key.text() == "," && (key.modifiers() & Qt::KeypadModifier);
}

}  // namespace

void FocusField(QWidget& control) {
    control.setFocus(Qt::TabFocusReason);
    const auto* const combo = qobject_cast<QComboBox*>(&control);
    if (auto* const line = combo ? combo->lineEdit() : qobject_cast<QLineEdit*>(&control)) line->selectAll();
}

void FocusFirstField(QWidget& widget) {
    for (QWidget* control : TabStops(widget))
        if (IsField(*control) && control->isEnabled() && control->isVisibleTo(&widget))
            return FocusField(*control);
}

void PutButtonsLast(QWidget& dialog) {
    std::vector<QWidget*> stops = TabStops(dialog);
    // Stable, so fields and buttons each keep their own order: field A, OK, field B, Cancel
    // becomes A, B, OK, Cancel.
    std::ranges::stable_partition(stops, [](const QWidget* control) { return !IsPlainButton(*control); });
    for (std::size_t i = 1; i < stops.size(); ++i) QWidget::setTabOrder(stops[i - 1], stops[i]);
}

NumberEditing::NumberEditing() {
    qApp->installEventFilter(this);
}

bool NumberEditing::eventFilter(QObject* watched, QEvent* event) {
    if (event->type() == QEvent::KeyPress && IsPadComma(*static_cast<QKeyEvent*>(event))) {
        // The new event passes through this filter as well, but its text is no comma, so it isn't
        // replaced again.
        QKeyEvent point(QEvent::KeyPress, Qt::Key_Period, Qt::KeypadModifier, ".");
        return QCoreApplication::sendEvent(watched, &point);
    }
    // A hand that trembles would select anew.
    if (event->type() == QEvent::MouseMove) return watched == m_clicked;
    if (event->type() == QEvent::MouseButtonRelease) m_clicked = nullptr;
    if (event->type() != QEvent::MouseButtonDblClick) return false;
    auto* const line = qobject_cast<QLineEdit*>(watched);
    if (!line || !IsNumber(line->text())) return false;
    line->event(event);  // lets it know a third click, which also selects all
    line->selectAll();
    m_clicked = line;
    // The line has handled the click above; a second time would shrink the selection to one word.
    return true;
}
