#pragma once

#include "model/objects/ObjectRef.h"
#include "xsection/calc/Side.h"

class c_RuMnKrivina;

// The stations between which something changes along the axis.
struct StationRun {
    double from = 0;
    double to = 0;
};

// How a widening grows at an end of a curve that has no transition curve. The ratio a : b parts the length
// into what lies inside the curve and what lies on the straight; 0 : 0 is a step.
struct WideningRun {
    double length = 0;
    double a = 0;
    double b = 0;

    bool operator==(const WideningRun&) const = default;
};

// Metres.
struct WideningValues {
    double inner = 0;  // of the edge on the inside of the curve
    double outer = 0;
    WideningRun entry{};
    WideningRun exit{};

    bool IsSet() const { return inner > 0 || outer > 0; }
    bool operator==(const WideningValues&) const = default;
};

// The widening of the carriageway in one curve. Its id names its two axes.
class c_RuRdRazsiritev : public c_RuMnBaseObject {
public:
    explicit c_RuRdRazsiritev(const WideningValues& values = {})
        : c_RuMnBaseObject(ObjectType::Widening), m_values(values) {}

    const WideningValues& GetValues() const { return m_values; }
    void Set(const WideningValues& values) { m_values = values; }
    double GetRazsiritev() const { return m_values.inner; }
    double GetValue2() const { return m_values.outer; }
    bool IsSet() const { return m_values.IsSet(); }

    // 0 on both sides of anything but a horizontal curve that turns.
    BySide<double> GetSides(const c_RuMnKrivina& curve) const;
    // Around the curve's start or end, by length and ratio.
    StationRun GetRun(const c_RuMnKrivina& curve, bool entry) const;

    // The id in the record from which it was read. That of a pasted widening is another.
    c_RuMnBaseObjectId GetStoredId() const { return m_storedId; }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    WideningValues m_values;
    c_RuMnBaseObjectId m_storedId;
};

// The widenings of a road's curves. It owns them.
class c_RuRdRazsiritveList {
public:
    struct Entry {
        c_RuMnObjectRef curve;
        std::unique_ptr<c_RuRdRazsiritev> widening = std::make_unique<c_RuRdRazsiritev>();

        bool Save(RecordWriter& out) const { return curve.Save(out) && widening->Save(out); }
        bool Load(RecordReader& in) { return curve.Load(in) && widening->Load(in); }
    };

    const std::vector<Entry>& GetEntries() const { return m_entries; }
    // Null when the curve has none.
    c_RuRdRazsiritev* FindRazsiritev(const c_RuMnKrivina* curve) const;
    // Changes the curve's widening, or gives it one.
    c_RuRdRazsiritev& SetRazsiritev(const c_RuMnKrivina* curve, const WideningValues& values);
    // Tells the id that it had, for removing its axes.
    bool RemoveRazsiritev(const c_RuMnKrivina* curve, c_RuMnBaseObjectId& id);

    bool Save(RecordWriter& out) const;
    // Drops those that widen nothing.
    bool Load(RecordReader& in);
    // The layout from before the runs. Widenings that are read from it get their ids when the loading ends.
    bool SaveOld(RecordWriter& out) const;
    bool LoadOld(RecordReader& in);

private:
    std::vector<Entry>::const_iterator Find(const c_RuMnKrivina* curve) const;

    std::vector<Entry> m_entries;
};
