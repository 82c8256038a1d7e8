#pragma once

#include "road/CurveRecords.h"
#include "road/crossfall/Superelevation.h"

class c_RuRdRoadObject;

// Cross-falls are percent, counted from left to right: a positive one lowers the left edge and raises the
// right one. Lengths are metres.

// Where a run lies beside its transition curve. Files store these numbers.
enum class RunPlacement : std::int32_t { Centred = 0, AtArc = 1, AtStraight = 2 };

// A run of its own length, over which the cross-fall changes. While it is off, the change follows the
// transition curve, or without one the run of the widening.
struct c_RuRdVjcPodaljsaj {
    bool on = false;
    double length = 0;
    RunPlacement placement = RunPlacement::Centred;

    bool operator==(const c_RuRdVjcPodaljsaj&) const = default;
};

// A break of the cross-fall within a transition curve. It is kept and edited, but changes no cross-fall.
struct c_RuRdVjcLomPreh {
    bool on = false;
    double first = 0;
    double second = 0;

    bool operator==(const c_RuRdVjcLomPreh&) const = default;
};

// A change on the straight after the curve, to one cross-fall for both sides.
struct c_RuRdVjcLomPrema {
    bool on = false;
    double distance = 0;  // from the curve's end to where it begins
    double length = 0;
    double slope = 0;

    bool operator==(const c_RuRdVjcLomPrema&) const = default;
};

// How a carriageway falls in one curve and after it. A roof falls from the crown to both edges.
struct c_RuRdPrecniSklonKrivina {
    bool computed = true;              // the slope follows from design speed and radius
    double slope = GreatestCrossFall;  // towards the inside of the curve; a negative one outwards
    bool roof = false;
    double slopeAfter = LeastCrossFall;
    bool roofAfter = false;
    c_RuRdVjcPodaljsaj runEntry;
    c_RuRdVjcPodaljsaj runExit;
    c_RuRdVjcLomPreh breakEntry;
    c_RuRdVjcLomPreh breakExit;
    c_RuRdVjcLomPrema breakStraight;

    bool operator==(const c_RuRdPrecniSklonKrivina&) const = default;
    // Whether it differs from what each new curve gets on a road with this usual fall, and whether that of
    // the straight behind it does.
    bool IsTyped(double usualFall) const;
    bool IsStraightTyped(double usualFall) const;

    // For a curve in the midst of a straight: behind it that goes on as it would end without it, which
    // follows from the record of the curve before.
    void GoOnAfter(const c_RuRdPrecniSklonKrivina& before);
    bool GoesOnAfter(const c_RuRdPrecniSklonKrivina& before) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// That of the road's straights where none was typed: to the left of the axis as it was laid first.
double UsualFall(const c_RuRdRoadObject& road);

class ct_PrSkloniMap : public CurveRecords<c_RuRdPrecniSklonKrivina> {};
