#pragma once

#include "platform/os/Record.h"

// Points or vertices in a file: their count (int32) and one record after the other. What can't be read whole
// leaves an empty list.
template <typename Point>
bool ReadPoints(RecordReader& in, std::vector<Point>& points) {
    const bool isRead = in.List(points, Point::RecordSize, [&] {
        Point point;
        point.Read(in);
        return point;
    });
    if (!isRead) points.clear();
    return isRead;
}

template <typename Point>
bool WritePoints(RecordWriter& out, const std::vector<Point>& points) {
    out.List(points, [&](const Point& point) { point.Write(out); });
    return true;
}
