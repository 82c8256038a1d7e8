#pragma once

#include "platform/geometry/Points.h"

#include <QPainter>

#include <functional>

class AcDbEntity;

// Paints the outline of an entity that is in no drawing, with the painter's pen.
void PaintPreview(QPainter& painter, const AcDbEntity& entity, double unitsPerPixel,
                  const std::function<QPointF(const AcGePoint2d&)>& toPixel);
