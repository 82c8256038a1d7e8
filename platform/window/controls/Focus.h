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

// While it stands, a double click in a number selects all of it. The toolkit takes a decimal point for the
// end of a word.
class WholeNumberClicks : public QObject {
public:
    WholeNumberClicks();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;

    const QObject* m_clicked = nullptr;  // until the button is released
};
