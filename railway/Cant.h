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

// What a curve with that cant in its arc has at a station: positive in a left-hand curve, where the right
// rail is raised. 0 at the curve's ends and beyond them.
double RampCant(const c_RuMnKrivina& curve, double cant, double stac);
