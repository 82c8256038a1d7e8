#pragma once

#include "platform/editor/input/UserDialogs.h"

#include <QDialog>
#include <QDialogButtonBox>
#include <QLabel>
#include <QLineEdit>

// Lets the user choose a colour index from a table of all, by its number, or as that of the layer or block.
class ColourDialog : public QDialog {
    Q_OBJECT

public:
    ColourDialog(const ColourQuestion& question, QWidget* parent);

    int colour() const { return m_colour; }

private:
    void takeText(const QString& text);

    ColourQuestion m_question;
    int m_colour = 7;
    QLabel* m_sample;
    QLineEdit* m_text;
    QDialogButtonBox* m_buttons;
};
