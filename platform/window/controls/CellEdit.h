#pragma once

#include <string>

class QWidget;

// Notes with a view of cells, in its property EditRefused, whether it has taken what was typed. A refused
// decimal comma is explained.
void NoteCellEdit(QWidget& view, const std::string& typed, bool isTaken);
