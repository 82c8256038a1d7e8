/*
 * Adds a cant and a track offset of its own to a road cross section. Each value carries a mark
 * whether it is set; without a set cant, the one of the curve is asked from the railway that owns
 * the section. The setters go through `Change`, which tells the owner, while loading and
 * `TakeOwnMeasures` write the fields directly and tell nobody.
 */
#include "railway/RailwayDefinition.h"

#include "platform/os/Format.h"
#include "railway/Cant.h"
#include "railway/RailwayObject.h"
#include "railway/TrackSurvey.h"

namespace {

constexpr std::int32_t ClassVersion = 1;

// None when that entry of the list doesn't cross the section.
std::optional<double> FindTrackStation(const c_RuMnPrProfilDef& section, DataType type) {
    const c_RuRlRailwayObject* railway = ToRailwayObject(section.GetDesignObject());
    if (double stac = 0; railway && section.GetStac(stac))
        for (const NeighbouringTrack& track : railway->FindNeighbouringTracks(stac))
            if (DataType::Track1Station + track.place == type) return track.stac;
    return std::nullopt;
}

}  // namespace

void c_RuRlPrProfilDef::Change(OwnValue& value, OwnValue to) {
    value = to;
    // A section may have no owner yet; then only the value changes.
    if (SectionedRoute* owner = GetDesignObject()) owner->MarkChanged();
}

void c_RuRlPrProfilDef::SetNadvisanje(bool isSet, double metres) {
    Change(m_cant, {isSet, metres});
}

void c_RuRlPrProfilDef::SetOdmik(bool isSet, double metres) {
    Change(m_offset, {isSet, metres});
}

void c_RuRlPrProfilDef::SetImportedTrack(double cant, double offset) {
    // Both flags are cleared before the imported values are set as the section's own.
    SetFlags(GetFlags() & ~(PrProfilDefFlag::HasRunningMeasures | PrProfilDefFlag::HasMeasuresOfAnother));
    SetNadvisanje(true, cant);
    SetOdmik(true, offset);
}

SectionProblem c_RuRlPrProfilDef::FindExistingTrackProblem() const {
    const c_RuRlRailwayObject* const railway = ToRailwayObject(GetDesignObject());
    return railway ? railway->GetTrackSurvey().FindProblemAt(*this, GetOffsetFromAxis())
                   : SectionProblem::None;
}

OwnMeasures c_RuRlPrProfilDef::GetOwnMeasures() const {
    OwnMeasures measures(MeasureCount);
    if (m_cant.isSet) measures[Cant] = m_cant.metres;
    if (m_offset.isSet) measures[Offset] = m_offset.metres;
    return measures;
}

void c_RuRlPrProfilDef::TakeOwnMeasures(const OwnMeasures& measures) {
    // Needs an entry for both measures. One without a value becomes unset with 0, so a number kept
    // behind an unset mark is lost here.
    m_cant = {measures[Cant].has_value(), measures[Cant].value_or(0)};
    m_offset = {measures[Offset].has_value(), measures[Offset].value_or(0)};
}

std::vector<double> c_RuRlPrProfilDef::GetPlannedMeasuresAt(double stac) const {
    // Both start at 0. Only the cant is asked from the railway, so the planned offset is 0.
    std::vector<double> planned(MeasureCount);
    if (const c_RuRlRailwayObject* const railway = ToRailwayObject(GetDesignObject()))
        railway->GetNadvisanjeAtStac(stac, planned[Cant]);
    return planned;
}

double c_RuRlPrProfilDef::GetCantInForce() const {
    // A cant that is set to 0 still counts and takes the place of the curve's.
    return m_cant.isSet ? m_cant.metres : GetCantOfCurve();
}

double c_RuRlPrProfilDef::GetCantOfCurve() const {
    const c_RuRlRailwayObject* railway = ToRailwayObject(GetDesignObject());
    double stac = 0, cant = 0;
    if (railway && GetStac(stac)) railway->GetNadvisanjeAtStac(stac, cant);
    return cant;
}

bool c_RuRlPrProfilDef::GetDataVal(DataType type, c_RuMnDataVal& value) const {
    c_RuRlRailwayObject* const railway = ToRailwayObject(GetDesignObject());
    const bool isOfExistingTrack = type == DataType::TrackShift || type == DataType::ExistingRailHeight;
    // Without a planned height the values of the existing track are measured directly. The answer
    // is then true even if nothing was measured, with the value left cleared.
    if (double height = 0; railway && isOfExistingTrack && !GetNiveletaHeight(height)) {
        value.Clear();
        if (const auto measure = railway->MeasureExistingTrack(*this, type)) value.SetDouble(*measure);
        return true;
    }
    // The base class fills the value first. The cases below replace it only where they have
    // something to give, otherwise its answer stays.
    if (!c_RuRdPrProfilDef::GetDataVal(type, value)) return false;
    if (type == DataType::SectionCant) {
        // Shown without its sign and in millimetres: -0.15 becomes "150.000".
        value.SetString(FormatText("%.3lf", std::abs(GetCantInForce()) * MillimetresPerMetre));
    } else if (type == DataType::ApexHeight) {
        if (double lowerRail = 0; GetNiveletaHeight(lowerRail)) value.SetDouble(lowerRail);
    } else if (IsBetween(type, DataType::Track1Station, DataType::Track8Station)) {
        if (const std::optional<double> stac = FindTrackStation(*this, type)) value.SetDouble(*stac);
    }
    return true;
}

bool c_RuRlPrProfilDef::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    if (!c_RuRdPrProfilDef::Save(out)) return false;
    // Written even when not set, so that the record has the same length in either case.
    // `LoadOwnValues` must read in this order.
    for (const OwnValue& value : {m_cant, m_offset}) {
        out.Bool(value.isSet);
        out.Real(value.metres);
    }
    return true;
}

bool c_RuRlPrProfilDef::Load(RecordReader& in) {
    // The version has to be read to reach what follows, though nothing depends on it yet.
    in.Int32();
    return c_RuRdPrProfilDef::Load(in) && LoadOwnValues(in);
}

bool c_RuRlPrProfilDef::LoadRecord(RecordReader& in, int fileVersion) {
    if (!c_RuRdPrProfilDef::LoadRecord(in, fileVersion)) return false;
    // Older files end before these values; loading then succeeds and leaves both as they were.
    return fileVersion < static_cast<int>(FileVersion::SectionClassMarks) || LoadOwnValues(in);
}

bool c_RuRlPrProfilDef::LoadOwnValues(RecordReader& in) {
    // Pointers, because a list of the values themselves would hold copies. The braces in the
    // assignment guarantee that the mark is read before the number.
    for (OwnValue* value : {&m_cant, &m_offset}) {
        *value = {in.Bool(), in.Real()};
        // Only a value that is set has to be finite, as the others aren't used.
        if (value->isSet && !std::isfinite(value->metres)) in.Fail();
    }
    return in.Ok();
}
