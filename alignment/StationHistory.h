#pragma once

#include "host/geometry/Point2d.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

class c_RuMnAlignment;
class CourseChange;
class StoredCourse;
struct AxisCourse;

// Stands for the state in which an alignment was read.
inline constexpr std::uint64_t RevisionOfFile = 0;

// Within these metres a road still runs beside the one that was there.
inline constexpr double BesideRoad = 20;

// A place in the plan, with the station that it had in one state of its alignment.
struct KnownPlace {
    c_Point2d point;
    double stac = 0;
    std::uint64_t revision = RevisionOfFile;
    // Of one that was read, and had been given before the road was last changed: the road on which it was.
    std::shared_ptr<const StoredCourse> road = {};
    // Files of earlier versions hold no such road, but of a place right on an end that had been cut off the
    // direction that the road had there.
    std::optional<double> directionOfEnd = {};
};

// The courses that an axis has had, and where a place on one of them is to be looked for on the present one.
// The two are compared with each other, whatever came between: it makes no difference in how many steps a
// road was changed, in which order, or whether it was deleted and laid again.
//
// Where the road was left alone a station is followed exactly, and so it is beyond an end that was cut off:
// what waits there keeps its distance along the road that was, until the road goes on another way there.
class StationHistory {
public:
    // What has become of a place. Unless that is exact, the road itself tells the station: `along` says on
    // which of its legs to look.
    struct Trace {
        // The station if the place had gone along with the road: with its straight, at the distance from the
        // point about which that has swung.
        double kept = 0;
        bool isExact = true;    // that is the station
        bool canSwing = false;  // the road is free at one end there
        // On the same straight or curve as before, in the same share of it.
        double along = 0;
        std::optional<double> direction = {};  // of the road that was there
    };

    StationHistory();
    ~StationHistory();

    // The axis has just been read.
    void Begin(const c_RuMnAlignment& axis, std::uint64_t revision);
    // The axis as it is from this revision on. True when it was laid anew and now runs back along the road
    // that was there: what stood first comes last, and left is right.
    bool Add(const c_RuMnAlignment& axis, std::uint64_t revision);

    // The same place, but for one on a road that was deleted and replaced by another: that is its place on
    // the whole of the former road, or on the new one as it was laid where that leads elsewhere.
    KnownPlace GetPlaceOnRoad(const KnownPlace& place) const;
    // The same place, but for one that had gone along with an end of the road: where that was when the road
    // was led on from there.
    KnownPlace GetPlaceOnceLedOn(const KnownPlace& place) const;

    // The history knows a road for as long as somebody holds it. Null where it has none of that revision.
    std::shared_ptr<const AxisCourse> HoldRoad(std::uint64_t revision) const;

    // None when the axis has no state of that number.
    std::optional<Trace> Follow(const KnownPlace& place) const;
    // Of a place on an end that has gone along with the road: how far from there that end has come to lie,
    // but for the way that the road has gone. None for any other.
    std::optional<double> GetWayBesideRoad(const KnownPlace& place) const;
    // The road along which such a place had its station.
    const AxisCourse& GetRoadOf(const KnownPlace& place) const;

    // As a file of that axis holds it, which has no history: with its road, unless that is the present one.
    KnownPlace GetPlaceToStore(const KnownPlace& place, const c_RuMnAlignment& axis) const;

private:
    // Of a road that was laid in place of another one: the revisions in which that was last whole, and in
    // which this one had been laid.
    struct Replacement {
        std::uint64_t former = 0;
        std::uint64_t laid = 0;
    };
    struct State {
        std::uint64_t revision = 0;
        std::shared_ptr<const AxisCourse> course;
        bool isTurned = false;  // against the first
        std::optional<Replacement> replacement = {};
        std::optional<std::uint64_t> takenBackTo = {};  // the last revision in which the road ran as here
    };

    bool RunsBack(const AxisCourse& now) const;
    const State* FindState(std::uint64_t revision) const;
    const State* FindState(const KnownPlace& place) const;
    // From the one to the other, without what was taken back in between.
    std::vector<const State*> FindSteps(const State& then, const State& now) const;
    const CourseChange& ChangeBetween(const State& then, const State& now) const;
    const State* FindFormerRoad(const State& then, const State& now) const;
    KnownPlace GetPlaceOnRoad(const KnownPlace& place, const State& now) const;
    KnownPlace GetPlaceOnceLedOn(const KnownPlace& place, const State& now) const;
    // Not a number where another road has taken its place.
    double GetStacOnSameRoad(const KnownPlace& place, const State& state) const;
    // With its station counted the way that the road runs now.
    static KnownPlace SeenFrom(const State& now, KnownPlace place, const State& then);
    // The place in another state, in which the road led past it.
    KnownPlace Locate(KnownPlace place, const State& now) const;

    std::uint64_t m_read = RevisionOfFile;  // as which revision; none when that is what it is
    std::vector<State> m_states;  // the last one's course is the present, or the last that wasn't empty
    std::shared_ptr<const AxisCourse> m_road;  // the last that was more than what is left of it
    std::uint64_t m_wholeRevision = 0;         // in which it was there; none before the first
    // After a new beginning, as long as the road only grows: much of what stood on the old one has no place
    // yet.
    bool m_isBeingLaid = false;
    // The states before the axis was read, which only places know that were read too. Equal roads share one.
    mutable std::map<std::shared_ptr<const StoredCourse>, std::shared_ptr<const State>> m_beforeReading;
    // Since the last edit.
    mutable std::map<std::pair<const State*, const State*>, std::unique_ptr<const CourseChange>> m_changes;
};
