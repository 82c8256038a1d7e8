#pragma once

#include "road/CurveRecords.h"

// Cant is kept in metres, and entered and shown in millimetres.
inline constexpr double MillimetresPerMetre = 1000;

// By how much the outer rail is raised in the arc of one curve.
struct c_RuRlNadvisanje {
    double cant = 0;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

class ct_NadvisanjaMap : public CurveRecords<c_RuRlNadvisanje> {};

// Positive in a left-hand curve, where the right rail is raised.
struct CantsOfCurve {
    double atStart = 0;
    double inArc = 0;
    double atEnd = 0;
};

// It rises evenly along the transitions. Beyond the curve it stays what it is at that end.
double RampCant(const c_RuMnKrivina& curve, const CantsOfCurve& cants, double stac);
