#pragma once

#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>

// The controls with which one cell of a tree list is changed where it stands. The list makes and ends them.

// Enter, or going elsewhere, gives the list the text; Esc gives it nothing. It grows with its text, up to the
// list's right edge.
class c_EditCtrlEx : public QLineEdit {
public:
    c_EditCtrlEx(QWidget* list, Qt::Alignment alignment);

private:
    void GrowWithText();
};

// Gives the list an entry, with its number, when the user chooses one.
class c_QelInPlaceComboBox : public QComboBox {
public:
    explicit c_QelInPlaceComboBox(QWidget* list);

    void AddEntry(std::string_view text, int number, bool isCurrent = false);

protected:
    void keyPressEvent(QKeyEvent* event) override;
};

class c_QelInPlaceButton : public QPushButton {
public:
    explicit c_QelInPlaceButton(QWidget* list);

protected:
    void keyPressEvent(QKeyEvent* event) override;
};
