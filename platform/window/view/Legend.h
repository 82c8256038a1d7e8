#pragma once

class QPainter;

// Draws into the lower left corner of a view where the axes of the drawing go, and a bar with its length in
// drawing units. `height` is the view's in pixels, `unit` how much of the drawing a pixel shows.
void PaintLegend(QPainter& painter, int height, double unit);
