#pragma once

#include "alignment/StationHistory.h"

// The elements of an axis as they lay at one time.
struct CourseElement {
    std::uint32_t id = 0;
    c_Point2d start = {}, end = {}, apex = {};
    double stac = 0;
    double length = 0;

    double EndStac() const { return stac + length; }
};

struct CoursePoint {
    c_Point2d point;
    // In which the road leads on; none on an arc of half a circle.
    std::optional<double> direction = {};
};

struct AxisCourse {
    std::vector<CourseElement> elements;

    // Empty where an element lies nowhere.
    static AxisCourse Of(const c_RuMnAlignment& axis);
    double GetLength() const { return elements.empty() ? 0 : elements.back().EndStac(); }
    // Nor is it ahead of that.
    bool Reaches(double stac) const;
    bool RunsAs(const AxisCourse& other) const;
    // One after the other, whatever its curves.
    bool HasApexesOf(const AxisCourse& other) const;
    // Of the road at the end on which that station is; none for one that isn't right on it.
    std::optional<double> GetDirectionOfEnd(double stac) const;
    AxisCourse GetReversed() const;
    // Beyond an end it lies straight on; on a curve with transitions it may be a little beside that.
    CoursePoint GetPointAt(double stac) const;
};

// What has become of the places along one course on a later one.
class CourseChange {
public:
    CourseChange(std::shared_ptr<const AxisCourse> then, std::shared_ptr<const AxisCourse> now);

    StationHistory::Trace Follow(const KnownPlace& place) const;
    // Its station on the new course alone, without the road itself.
    double Locate(const KnownPlace& place) const;
    // As in StationHistory.
    std::optional<double> GetWayBesideRoad(const KnownPlace& place) const;
    // The new road has no apex of the old one.
    bool IsAnotherRoad() const;
    // Nor does it run beside that anywhere.
    bool IsElsewhere() const { return IsAnotherRoad() && m_onBoth.empty(); }

private:
    using Trace = StationHistory::Trace;
    static constexpr int None = -1;

    void FindPartners();
    void FindPartnersBetween(int from, int to, int fromNow, int toNow);
    void FindPlacesOnBoth();
    void FindPlacesBeside();

    bool IsAtLastEnd(const KnownPlace& place) const;
    std::optional<double> FollowEnd(const KnownPlace& place) const;
    bool GoesAlong(const AcGeVector2d& way, bool isLast) const;
    bool IsEndReplaced(const c_Point2d& end, bool isLast, bool wasCutOff) const;
    bool ReachesAsFar(double stac, bool isLast) const;
    bool LedStraightTo(const c_Point2d& point, bool isLast) const;
    bool LeadsPast(const c_Point2d& point, bool isLast) const;
    Trace FollowChange(const KnownPlace& place) const;
    std::optional<Trace> FollowBeyondEnd(double stac) const;
    Trace FollowWaiting(int end, bool isLast, double stac) const;
    double GetWayLedOn(int end, bool isLast) const;
    Trace FollowStraight(int index, double stac) const;
    Trace FollowBetween(int before, int behind, double stac) const;
    double GoAlong(double stac) const;
    // At its distance from the apex of that index, measured along the straight before it, or the one behind.
    double KeepBehind(int index, double stac) const;
    double KeepBefore(int index, double stac) const;
    // Whether the straight behind that element is still one.
    bool IsStillStraight(int index) const;
    AcGeVector2d WayOf(int index) const;  // of its apex

    std::shared_ptr<const AxisCourse> m_then, m_now;
    // For each element of the old course, the index in the new one.
    std::vector<int> m_partners;
    // Stations on both, in order: the ends of the curves that both have, or where a road that has none of
    // them runs beside the old one.
    struct PlaceOnBoth {
        double then = 0, now = 0;
    };
    std::vector<PlaceOnBoth> m_onBoth;
};
