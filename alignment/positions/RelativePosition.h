#pragma once

#include "alignment/StationHistory.h"
#include "model/objects/ObjectRef.h"

#include <optional>

class c_RuMnAlignment;
class c_RuMnKrivina;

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

// A place on an alignment that moves with one of its elements. When that element goes or comes to stand at an
// end, or the straight beside it is split, it stays where it was in the plan, and is tied to the element
// again when that is back.
class c_RuMnKrivRelativePos {
public:
    c_RuMnKrivRelativePos() = default;
    c_RuMnKrivRelativePos(const c_RuMnKrivina* krivina, RelativeKind kind, double value);

    // Null when there is none, or it is gone.
    c_RuMnKrivina* GetKrivina() const;
    RelativeKind GetKind() const { return m_kind; }
    double GetValue() const { return m_value; }

    // Without an element the value counts as the station.
    bool GetStac(double& stac) const;
    // Without an element false, with (value, 0).
    bool GetPoint(c_Point2d& out) const;

    // The alignment calls these around a change of its list: the first for positions whose element goes or
    // whose straight is split, the second for all, once its elements are calculated.
    void KeepPlace() const;
    void TieAgain() const;

    // A position that has lost its element is written relative to what is there now.
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

private:
    struct Place : KnownPlace {
        c_RuMnObjectRef alignment;
    };

    std::optional<c_Point2d> FindOwnPlace() const;
    double StacOfKeptPlace() const;
    bool WaitsForCurve() const;

    c_RuMnObjectRef m_krivina;
    RelativeKind m_kind = RelativeKind::Start;
    double m_value = 0;
    mutable std::optional<Place> m_kept;
};
