/*
 * Finds where an apex must move by crossing two unbounded lines in the station and height plane:
 * one for the path it may take, one for the places where the condition holds. Both come from
 * LineOf, and a missing neighbour passes through as no line and so as no result.
 */
#include "road/ui/curves/ApexConditions.h"

#include "host/geometry/Line2d.h"

namespace {

// Over this length a grade in percent is the rise in metres.
constexpr double Run = 100;

std::optional<c_Line2d> LineFrom(const std::optional<c_Point2d>& from, double run, double rise) {
    if (!from) return {};
    // The second point gives just the direction, as the line runs on both ways.
    return c_Line2d{*from, {from->x + run, from->y + rise}, c_Line2d::Unbounded};
}

std::optional<c_Line2d> LineThrough(const std::optional<c_Point2d>& from, const c_Point2d& to) {
    return from ? LineFrom(from, to.x - from->x, to.y - from->y) : std::nullopt;
}

std::optional<c_Line2d> LineOf(const ApexConditions& at, ApexPath path) {
    switch (path) {
        case ApexPath::KeepStation:
            // No run at all makes the line upright; the length is arbitrary.
            return LineFrom(at.apex, 0, Run);
        case ApexPath::KeepHeight:
            return LineFrom(at.apex, Run, 0);
        case ApexPath::AlongPrevious:
            return LineThrough(at.previous, at.apex);
        case ApexPath::AlongNext:
            return LineThrough(at.next, at.apex);
    }
    return {};
}

std::optional<c_Line2d> LineOf(const ApexConditions& at, DataType condition, double value) {
    switch (condition) {
        case DataType::GradeBefore:
            // A grade of 2.5 from (200, 50) leads through (300, 52.5).
            return LineFrom(at.previous, Run, value);
        case DataType::GradeAfter:
            // The next point lies ahead, but the unbounded line also runs back to the apex: 3
            // percent through (400, 60) is at 57 at station 300.
            return LineFrom(at.next, Run, value);
        case DataType::Station:
            return LineFrom(c_Point2d(value, at.apex.y), 0, Run);
        case DataType::GradeLineHeight:
            return LineFrom(c_Point2d(at.apex.x, value), Run, 0);
        default:
            return {};
    }
}

}  // namespace

// Leaves out what the path already fixes: along the previous straight, for example, the grade
// before can't change.
c_DataDescArray ApexConditions::On(ApexPath path) const {
    c_DataDescArray conditions;
    if (previous && path != ApexPath::AlongPrevious) conditions.push_back(DataType::GradeBefore);
    if (next && path != ApexPath::AlongNext) conditions.push_back(DataType::GradeAfter);
    if (path == ApexPath::AlongPrevious || path == ApexPath::AlongNext)
        conditions.insert(conditions.end(), {DataType::Station, DataType::GradeLineHeight});
    return conditions;
}

std::optional<c_Point2d> ApexConditions::Solve(ApexPath path, DataType condition, double value) const {
    const auto way = LineOf(*this, path), wanted = LineOf(*this, condition, value);
    c_Point2d crossing;
    // Lines without a single crossing, such as parallel ones, give no place.
    if (!way || !wanted || way->Intersect(*wanted, crossing) == 0) return {};
    return crossing;
}
