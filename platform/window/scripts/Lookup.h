#pragma once

#include <QAbstractItemView>

#include <stdexcept>

// Finds what a script's line names. What can't be found or used is an Obstacle, which says why.
struct Obstacle : std::runtime_error {
    explicit Obstacle(const QString& reason) : std::runtime_error(reason.toStdString()) {}
};

// Where a hand can work, the topmost first: the dialog that runs, or else the modeless ones and the palettes.
std::vector<QWidget*> WindowsInReach();
QWidget& TopmostWindow();

// A control that is shown, by its name or else by its text, its label or its tooltip.
QWidget& FindControl(const QString& name);
// One that is enabled as well.
QWidget& FindUsable(const QString& name);

// Which of the texts is meant, from 0: "#3" is the third; otherwise the one that is the word, or the only one
// that begins with it, whatever the letter case. `kind` says what they are.
int FindText(const QStringList& texts, const QString& word, const char* kind);

// A row by its labels from the root down, unfolding what lies above it. A row of a table is also found by the
// whole text of any of its cells.
QModelIndex FindRow(QAbstractItemView& view, const QStringList& labels);
// By its title, or its number from 1.
int FindColumn(const QAbstractItemView& view, const QString& word);
