#pragma once

#include <QWidget>

#include <functional>

class QBoxLayout;
class QToolButton;

// The picture buttons at the top of a palette. They stand in groups, which go on below where the width ends.
class ButtonRow : public QWidget {
public:
    explicit ButtonRow(QWidget* parent = nullptr);

    // The picture is one of the current language library. The button has its name, for scripts.
    QToolButton* Add(const char* bitmap, std::function<void()> clicked);
    void EndGroup() { m_group = nullptr; }

private:
    QBoxLayout* m_group = nullptr;
};

// Gives a palette its look: the buttons above a tree that takes the rest. It owns both then.
void LayOutPalette(QWidget& palette, ButtonRow* buttons, QWidget* tree);
