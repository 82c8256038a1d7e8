#pragma once

#include "host/geometry/Transform2d.h"

#include <string_view>

class c_RuMnAlignment;

// A line from each apex to the next; an element without one leaves a gap. The view leads from the alignment's
// plane into the drawing.
void DrawTangents(const c_RuMnAlignment& alignment, std::string_view layer,
                  const c_Transform2d& view = {0, 0, 1, 1});
