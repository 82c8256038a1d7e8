#pragma once

#include "model/objects/ObjectRef.h"

class c_RuMnKrivina;
struct c_Point2d;

// What the value of a relative position means. Files store these numbers, and may hold others.
enum class RelativeKind : std::uint32_t {
    Station = 0,  // a plain station, without an element
    Start = 1,
    End = 2,
    ArcStart = 3,
    ArcEnd = 4,
    OnElement = 100,       // a fraction of the element's length
    StraightBefore = 101,  // a fraction of the straight before it
    StraightAfter = 102,   // a fraction of the straight after it; behind the last element, metres
};

// A place on an alignment that moves with one of its elements.
class c_RuMnKrivRelativePos {
public:
    c_RuMnKrivRelativePos() = default;
    c_RuMnKrivRelativePos(const c_RuMnKrivina* krivina, RelativeKind kind, double value);

    // Null when there is none, or it is gone.
    c_RuMnKrivina* GetKrivina() const;
    RelativeKind GetKind() const { return m_kind; }
    double GetValue() const { return m_value; }

    // Without an element, or while it is removed from its alignment, the value counts as the station.
    bool GetStac(double& stac) const;
    // Without an element false, with (value, 0).
    bool GetPoint(c_Point2d& out) const;

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    c_RuMnObjectRef m_krivina;
    RelativeKind m_kind = RelativeKind::Start;
    double m_value = 0;
};
