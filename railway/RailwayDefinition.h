#pragma once

#include "road/sections/RoadDefinition.h"
#include "xsection/stations/OwnMeasures.h"

// A cross section of a railway, which may have a cant of its own, and its track off the axis.
class c_RuRlPrProfilDef : public c_RuRdPrProfilDef, public MeasuredSection {
public:
    using c_RuRdPrProfilDef::c_RuRdPrProfilDef;

    PrProfilDefKind GetKind() const override { return PrProfilDefKind::Railway; }

    // In place of the curve's. Metres; positive raises the right rail.
    bool HasNadvisanje() const { return m_cant.isSet; }
    double GetNadvisanje() const { return m_cant.metres; }
    void SetNadvisanje(bool isSet, double metres);
    // Of the track from the axis, positive to the right.
    bool HasOdmik() const { return m_offset.isSet; }
    double GetOdmik() const { return m_offset.metres; }
    void SetOdmik(bool isSet, double metres);
    void SetImportedTrack(double cant, double offset) override;
    SectionProblem FindExistingTrackProblem() const override;

    // The two of them.
    enum Measure { Cant, Offset, MeasureCount };
    OwnMeasures GetOwnMeasures() const override;
    void TakeOwnMeasures(const OwnMeasures& measures) override;
    std::vector<double> GetPlannedMeasuresAt(double stac) const override;
    bool HasMeasureOfCurve() const override { return m_cant.isSet && m_cant.metres != 0; }
    double GetOffsetFromAxis() const override { return m_offset.isSet ? m_offset.metres : 0; }

    // Its own cant or else the curve's, whether or not it has been calculated.
    double GetCantInForce() const;

    // Also the cant, the top of the lower rail, and the stations of the neighbouring tracks.
    bool GetDataVal(DataType type, c_RuMnDataVal& value) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    bool LoadRecord(RecordReader& in, int fileVersion) override;

private:
    double GetCantOfCurve() const;

    // Files keep the value of one that isn't set.
    struct OwnValue {
        bool isSet = false;
        double metres = 0;
    };

    void Change(OwnValue& value, OwnValue to);
    bool LoadOwnValues(RecordReader& in);

    OwnValue m_cant;
    OwnValue m_offset;
};
