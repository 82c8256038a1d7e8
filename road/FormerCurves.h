#pragma once

#include "host/geometry/Point2d.h"
#include "model/objects/ObjectId.h"

#include <any>
#include <vector>

class c_RuMnKrivina;
class c_RuRdRoadObject;

// What was typed for curves that have been taken out of a road's axis: their widenings, cross-falls and
// cants. A curve that is laid in the place of such a one gets it again, as when the axis is taken anew from a
// corrected polyline. Not saved, so the user is told of both.
//
// The first apex has no curve, but holds the cross-fall of the straight behind it. On an axis that runs the
// other way, another element holds that of the same straight.
class FormerCurves {
public:
    // Of an element that has just been taken out, while the road still holds its values.
    void Keep(const c_RuRdRoadObject& road, const c_RuMnKrivina& removed);
    // When the axis has been computed again. True when a curve has got values.
    bool GiveBack(c_RuRdRoadObject& road);
    // When the axis runs the other way: what belongs to one end of a curve will belong to its other.
    void TurnRound();

private:
    struct Curve {
        c_RuMnBaseObjectId id;
        c_RuMnBaseObjectId newestThen;  // of the axis' elements
        bool isByApex;                  // which stays where it is while others are taken out
        c_Point2d place;                // of the apex, or of the arc's middle
        std::any values;
        bool isEnd;                     // of the road
        // The element before it, whose straight it stood in: behind it that went on as before it. Else none.
        c_RuMnBaseObjectId straight;
        bool isTurned = false;

        double DistanceTo(const c_RuMnKrivina& curve) const;
    };

    struct Straight {
        c_Point2d from, to;  // the apexes
        double slope;
        bool isRoof;
        bool isTurned = false;

        // Of the ends of a straight, as the axis runs now.
        double DistanceTo(const c_Point2d& start, const c_Point2d& end) const;
    };

    void KeepStraight(const c_RuRdRoadObject& road, const c_RuMnKrivina* from, const c_RuMnKrivina* to);
    // Whether the curve lies in the straight that began behind that element. This may be gone too, and others
    // may have been laid in between.
    bool IsInStraightBehind(c_RuMnBaseObjectId start, const c_RuMnKrivina& curve) const;
    // True when there was something to give.
    bool GiveCurveBack(c_RuRdRoadObject& road, const c_RuMnKrivina& curve);
    bool GiveStraightBack(c_RuRdRoadObject& road, const c_RuMnKrivina& curve);

    std::vector<Curve> m_curves;
    std::vector<Straight> m_straights;
};
