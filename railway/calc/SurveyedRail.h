#pragma once

#include "railway/calc/TrackFinder.h"

// One rail of an existing track. It runs straight from each measured point to the next.
class SurveyedRail {
public:
    void Add(const MeasuredRail& point);

    // Beyond its ends it goes on straight.
    AcGePoint2d At(double stac) const;
    // The last point up to the station; beyond the ends the first one, or the last but one.
    const MeasuredRail& PointBefore(double stac) const;
    // False in a gap of the survey, where the points are much farther from each other than around there.
    bool IsMeasuredAt(double stac) const;

    // How badly a point fits in between the others, in metres; infinite when it lies on another rail, or this
    // one was measured anew around it.
    double MisfitOf(const MeasuredRail& point) const;

private:
    int FindBefore(double stac) const;
    bool IsGap(int from) const;
    double BendAt(int index) const;

    std::vector<MeasuredRail> m_points;  // by station
};
