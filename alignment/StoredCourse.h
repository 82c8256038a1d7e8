#pragma once

#include "alignment/AxisCourse.h"

class RecordReader;
class RecordWriter;

// A former course of an axis as a file holds it. What hasn't changed since is in the axis' own record, and
// here only by its place in that.
class StoredCourse {
public:
    StoredCourse() = default;
    StoredCourse(const AxisCourse& former, const AxisCourse& now);

    // Nothing has changed.
    bool IsThatOf(const AxisCourse& now) const;
    // `now` is the course that the axis had when this was written, whatever ids it has got since.
    AxisCourse Restore(const AxisCourse& now) const;

    bool operator==(const StoredCourse& other) const = default;

    void Write(RecordWriter& out) const;
    bool Read(RecordReader& in);

private:
    // Elements that are as they were, or one that isn't.
    struct Piece {
        std::int32_t index = 0;      // in the present course, or none
        std::int32_t unchanged = 0;  // so many from there on
        c_Point2d start = {}, end = {}, apex = {};
        double length = 0;

        bool operator==(const Piece& other) const;
    };

    std::vector<Piece> m_pieces;
};
