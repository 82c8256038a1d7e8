/*
 * Packs a former course of an axis against the present one and unpacks it again. The constructor
 * matches elements by id and keeps runs of identical ones as an index and a count, changed or
 * vanished ones with their full geometry. Restore walks these pieces beside a present course,
 * which must hold the same elements in the same order as when the pieces were made.
 */
#include "alignment/StoredCourse.h"

#include "platform/os/Record.h"

namespace {

constexpr std::int32_t None = -1;

// To the last digit, as after an undo.
bool IsSame(const auto& a, const auto& b) {
    const auto isAt = [](const c_Point2d& p, const c_Point2d& q) { return p.x == q.x && p.y == q.y; };
    return isAt(a.start, b.start) && isAt(a.end, b.end) && isAt(a.apex, b.apex) && a.length == b.length;
}

}  // namespace

bool StoredCourse::Piece::operator==(const Piece& other) const {
    return index == other.index && unchanged == other.unchanged && IsSame(*this, other);
}

StoredCourse::StoredCourse(const AxisCourse& former, const AxisCourse& now) {
    for (const CourseElement& one : former.elements) {
        const auto found = std::ranges::find(now.elements, one.id, &CourseElement::id);
        const auto index =
            found == now.elements.end() ? None : static_cast<std::int32_t>(found - now.elements.begin());
        // With ids 1, 2, 3, 4 before and 1, 2, 9, 4 now, this gives {0, 2}, then 3 with its
        // geometry and index None, then {3, 1}. A run grows only while the present indices follow
        // on each other, so an insertion splits it.
        if (index == None || !IsSame(one, *found))
            m_pieces.push_back({index, 0, one.start, one.end, one.apex, one.length});
        else if (!m_pieces.empty() && m_pieces.back().unchanged > 0 &&
                 m_pieces.back().index + m_pieces.back().unchanged == index)
            ++m_pieces.back().unchanged;
        else
            m_pieces.push_back({index, 1});
    }
}

bool StoredCourse::IsThatOf(const AxisCourse& now) const {
    if (m_pieces.empty() || now.elements.empty()) return m_pieces.empty() && now.elements.empty();
    // An element added at the end leaves a single piece too, but its count then falls short of the
    // present number.
    return m_pieces.size() == 1 && m_pieces[0].unchanged == std::ssize(now.elements);
}

AxisCourse StoredCourse::Restore(const AxisCourse& now) const {
    AxisCourse course;
    // Stations aren't stored but counted afresh from 0, with the straight gap between two elements
    // included.
    const auto add = [&](CourseElement one) {
        const CourseElement* const before = course.elements.empty() ? nullptr : &course.elements.back();
        one.stac = before ? before->EndStac() + before->end.GetDistanceTo(one.start) : 0;
        course.elements.push_back(one);
    };
    // The order never changes. A damaged file may say otherwise, and would repeat them without end.
    auto next = now.elements.begin();
    for (const Piece& piece : m_pieces) {
        const bool isThere =
            piece.index >= next - now.elements.begin() && piece.index < std::ssize(now.elements);
        if (isThere) next = now.elements.begin() + piece.index;
        // A changed element takes its id from the present one and steps past it; a vanished one
        // gets id 0 and leaves `next` where it is.
        if (piece.unchanged == 0)
            add({isThere ? next++->id : 0, piece.start, piece.end, piece.apex, 0, piece.length});
        else if (isThere)
            for (std::int32_t left = piece.unchanged; left > 0 && next != now.elements.end(); --left)
                add(*next++);
    }
    return course;
}

void StoredCourse::Write(RecordWriter& out) const {
    out.List(m_pieces, [&](const Piece& piece) {
        out.Int32(piece.index);
        out.Int32(piece.unchanged);
        if (piece.unchanged > 0) return;
        for (const c_Point2d& point : {piece.start, piece.end, piece.apex}) point.Write(out);
        out.Real(piece.length);
    });
}

bool StoredCourse::Read(RecordReader& in) {
    return in.List(m_pieces, 2 * sizeof(std::int32_t), [&] {
        // Braces evaluate from left to right, so the index is read before the count, as Write puts
        // them.
        Piece piece{in.Int32(), in.Int32()};
        if (piece.unchanged > 0) return piece;
        for (c_Point2d* const point : {&piece.start, &piece.end, &piece.apex}) point->Read(in);
        piece.length = in.Real();
        return piece;
    });
}
