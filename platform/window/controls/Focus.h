#pragma once

#include <QObject>

class QWidget;

// How the keyboard comes to a field, the same in all dialogs.

// Gives it to a control, with the text of a line selected, so that typing replaces it.
void FocusField(QWidget& control);
// Gives it to the first control in the widget that is no button; none may be there.
void FocusFirstField(QWidget& widget);
// Tab goes through the fields first, and then through the buttons beside and below them.
void PutButtonsLast(QWidget& dialog);

// While it stands, numbers are edited as an engineer expects. A double click selects all of one: the toolkit
// takes a decimal point for the end of a word. The number pad's decimal key gives a point, also where the
// keyboard has a comma there.
class NumberEditing : public QObject {
public:
    NumberEditing();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;

    const QObject* m_clicked = nullptr;  // until the button is released
};
