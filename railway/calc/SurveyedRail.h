#pragma once

#include "railway/calc/TrackFinder.h"

#include <functional>

// Where a point lies in the plan that is so many metres to the right of the axis at a station.
using PlaceInPlan = std::function<AcGePoint2d(double stac, double offset)>;

// One rail of an existing track.
class SurveyedRail {
public:
    void Add(const MeasuredRail& point);

    // Evenly from one point to the next along the axis, and beyond its ends.
    AcGePoint2d At(double stac) const;
    // The same between points that tell how the rail curves, also where the axis doesn't curve with it. In a
    // gap of the survey nothing tells that.
    double OffsetInCurve(double stac, const PlaceInPlan& inPlan) const;
    // The last point up to the station; beyond the ends the first one, or the last but one.
    const MeasuredRail& PointBefore(double stac) const;
    // False in a gap of the survey, where the points are much farther from each other than around there.
    bool IsMeasuredAt(double stac) const;

    // How badly a point fits in between the others, in metres; infinite when it lies on another rail, or this
    // one was measured anew around it.
    double MisfitOf(const MeasuredRail& point) const;

private:
    int FindBefore(double stac) const;
    const MeasuredRail* FindBeside(int from, int step) const;
    bool IsGap(int from) const;
    double BendAt(int index) const;

    std::vector<MeasuredRail> m_points;  // by station
};
