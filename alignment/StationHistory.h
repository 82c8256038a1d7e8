#pragma once

#include "host/geometry/Point2d.h"

#include <cstdint>
#include <optional>
#include <vector>

class c_RuMnAlignment;

// Stands for the state in which an alignment was read.
inline constexpr std::uint64_t RevisionOfFile = 0;

// A place in the plan, with the station that it had in one state of its alignment.
struct KnownPlace {
    c_Point2d point;
    double stac = 0;
    std::uint64_t revision = RevisionOfFile;
};

// What the edits of an axis have made of its stations. Where it was left alone a station is followed exactly,
// and so it is beyond an end that was cut off: what waits there keeps its distance along the road that was,
// until the road goes on another way there.
class StationHistory {
public:
    // Where a place can be now. Only a stretch that was laid anew leaves a choice.
    struct Range {
        double from = 0;
        double to = 0;
        double kept = 0;  // the station if the road had only been cut off there, or gone on

        bool IsExact() const { return from == to; }
        // An end of the road was laid anew: the place may lie beyond it.
        bool IsOpen() const;
    };

    // The axis has just been read.
    void Begin(const c_RuMnAlignment& axis, std::uint64_t revision);
    // The axis as it is from this revision on. True when it was laid anew and now runs back along the road
    // that was there: what stood first comes last, and left is right.
    bool Add(const c_RuMnAlignment& axis, std::uint64_t revision);

    // After a new beginning, as long as the road only grows: much of what stood on the old one has no place
    // yet.
    bool IsBeingLaid() const { return m_isBeingLaid; }

    // None when the axis has no state of that number.
    std::optional<Range> Follow(double stac, std::uint64_t since) const;

private:
    struct Element {
        c_Point2d start = {}, end = {}, apex = {};
        double stac = 0;
        double length = 0;
    };
    using Course = std::vector<Element>;

    // One edit: stations below `from` and above `to` have moved by so much, and what lay between lies
    // somewhere in the range now.
    struct Edit {
        std::uint64_t revision = 0;
        double from = 0, to = 0;
        double shiftBelow = 0, shiftAbove = 0;
        double rangeFrom = 0, rangeTo = 0;
        // Of the curves in between, where they ended, and how far the straights behind them have moved along
        // the road: what stands there keeps its distance from the apex.
        std::vector<std::pair<double, double>> straights = {};
        // The road goes on beyond an end, another way than before. What waited there, and is reached by now,
        // lies somewhere along it.
        bool goesOnBefore = false;
        double goesOnTo = 0;
        // A road that was laid anew, perhaps after its apexes had been deleted one by one: stations count
        // from where the old road began, or back from where it ended.
        std::optional<double> laidAnewFrom = {};
        bool isTurned = false;

        double Follow(double stac, double between) const;
        double ShiftBetween(double stac) const;
        Range Follow(const Range& range) const;
    };

    // How far two courses run together from their start.
    struct Common {
        std::size_t elements = 0;
        double length = 0;
        bool isWhole = false;  // the second one only ends earlier, or goes on where the first has ended
    };

    static Course CourseOf(const c_RuMnAlignment& axis);
    static Course Reversed(const Course& course);
    static double LengthOf(const Course& course);
    static Common Compare(const Course& before, const Course& now);
    static Edit EditBetween(const Course& before, const Course& now);
    static bool IsLaidAnew(const Course& before, const Course& now);
    bool RunsBack(const Course& now) const;

    std::uint64_t m_read = RevisionOfFile;  // as which revision; none when that is what it is
    std::vector<Edit> m_edits;
    Course m_course;  // the last that wasn't empty
    Course m_road;    // the last that was more than what is left of it, or a part of it laid anew
    double m_startOfRoad = 0;  // its station now
    bool m_isBeingLaid = false;
};
