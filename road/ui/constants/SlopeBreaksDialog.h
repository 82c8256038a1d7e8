#pragma once

class c_RuRdLomiBrezineList;
class QWidget;

// The breaks of a slope as a table. True when the user accepted it; the list has the complete rows then.
bool ShowDlgRdLomiBrezin(QWidget* parent, c_RuRdLomiBrezineList& breaks);
