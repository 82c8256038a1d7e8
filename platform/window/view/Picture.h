#pragma once

#include "platform/editor/view/View.h"
#include "platform/window/view/EntityPainter.h"

// The drawing as it is seen in a view. Between two calls it paints only what is new: the strip that came in
// when the view was moved, the places where entities changed, entities that were added.
class Picture {
public:
    explicit Picture(DisplayList& drawing) : m_drawing(drawing) {}

    // Good until the next call.
    QImage show(const ViewState& view);

private:
    void paint(const QRect& area, std::size_t from, std::size_t to, bool clears);

    DisplayList& m_drawing;
    Canvas m_canvas{QSize(0, 0)};
    Placement m_placement;
};
