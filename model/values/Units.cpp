/*
 * Sets up, saves and loads the formats of a design object. Both directions walk the list from
 * StoredFormats: Save for the current file version, Load for that of the file being read. A record
 * carries no names or count of its formats, so the order and the version steps in that list are
 * the file layout and must stay as they are for old files to load.
 */
#include "model/values/Units.h"

#include "model/records/FileVersion.h"
#include "model/records/RecordText.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::size_t MaxAffixCharacters = 64;

bool SetAffix(std::string& affix, std::string_view text) {
    // The limit is in characters, not bytes, so letters that take several bytes count once.
    const bool fits = CountCharacters(text) <= MaxAffixCharacters;
    affix = fits ? text : "";
    return fits;
}

// The formats in the order of the record, as many as a file of that version has.
std::vector<UnitFor> StoredFormats(std::uint32_t version) {
    using enum UnitFor;
    // This order isn't that of UnitFor, where Slopes is 1 and Radii is 3. Looping over the enum's
    // numbers instead would swap formats.
    std::vector<UnitFor> formats{Stations, Radii, Slopes, Angles};
    if (version >= static_cast<std::uint32_t>(FileVersion::UnitKinds)) formats.push_back(Transitions);
    if (version >= static_cast<std::uint32_t>(FileVersion::SixteenUnits))
        formats.insert(formats.end(), {Counts, Numbers, Texts, Lengths, Tangents, ExternalDistances,
                                       Coordinates, Thousandths, Superelevations, ProfileValues, Elevations});
    return formats;
}

}  // namespace

c_RuMnUnit::c_RuMnUnit(UnitKind kind, std::uint32_t unit, std::uint32_t decimals, bool trimZeros,
                       bool trimPoint)
    : kind(kind), unit(unit), decimals(decimals), trimZeros(trimZeros), trimPoint(trimPoint) {}

bool c_RuMnUnit::SetPrefix(std::string_view text) {
    return SetAffix(m_prefix, text);
}

bool c_RuMnUnit::SetSuffix(std::string_view text) {
    return SetAffix(m_suffix, text);
}

bool c_RuMnUnit::Save(RecordWriter& out) const {
    out.UInt32(static_cast<std::uint32_t>(kind));
    out.UInt32(unit);
    out.UInt32(decimals);
    out.Bool(trimZeros);
    out.Bool(trimPoint);
    WriteRecordText(out, m_prefix);
    WriteRecordText(out, m_suffix);
    return true;
}

bool c_RuMnUnit::Load(RecordReader& in) {
    // Older records hold no kind, so the unit keeps the one it had. In a new c_RuMnUnits that is
    // the kind its constructor gave to this use.
    if (LoadingHas(FileVersion::UnitKinds)) kind = static_cast<UnitKind>(in.UInt32());
    unit = in.UInt32();
    decimals = in.UInt32();
    trimZeros = in.Bool();
    trimPoint = in.Bool();
    m_prefix = ReadRecordText(in);
    m_suffix = ReadRecordText(in);
    return in.Ok();
}

c_RuMnUnits::c_RuMnUnits() {
    using enum UnitFor;
    c_RuMnUnits& units = *this;
    units[Stations] = {UnitKind::Station, c_RuMnUnit::KilometresPlusMetres, 3, false, false};
    units[Slopes] = {UnitKind::Slope, c_RuMnUnit::Percent, 3, false, false};
    units[Angles] = {UnitKind::Angle, c_RuMnUnit::Gon, 3, false, false};
    // These two also drop the point, so a radius of 250 is shown without one, while the lengths
    // below keep theirs.
    for (const UnitFor use : {Radii, Transitions})
        units[use] = {UnitKind::Length, c_RuMnUnit::Metres, 3, true, true};
    for (const UnitFor use : {Lengths, Tangents, ExternalDistances, Coordinates, ProfileValues, Elevations})
        units[use] = {UnitKind::Length, c_RuMnUnit::Metres, 3, true, false};
    units[Counts] = {UnitKind::Integer, 1, 0, true, true};
    units[Numbers] = {UnitKind::Number, 1, 3, true, false};
    units[Texts] = {UnitKind::Text, 1, 0, false, false};
    units[Thousandths] = {UnitKind::Thousandths, 1, 3, true, true};
    units[Superelevations] = {UnitKind::Superelevation, 1, 1, true, true};
}

bool c_RuMnUnits::Save(RecordWriter& out) const {
    out.Real(stationOffset);
    for (const UnitFor use : StoredFormats(GetCurrentFileVersion())) (*this)[use].Save(out);
    return true;
}

bool c_RuMnUnits::Load(RecordReader& in) {
    stationOffset = LoadingHas(FileVersion::StationOffset) ? in.Real() : 0;
    // An infinite or NaN offset would spoil all stations, as it is added to each when shown. The
    // failure is reported by Ok() at the end.
    if (!std::isfinite(stationOffset)) in.Fail();
    // Formats that the file's version lacks aren't touched: a file from before UnitKinds sets
    // four, and the other twelve stay as they were.
    for (const UnitFor use : StoredFormats(GetLoadingFileVersion())) (*this)[use].Load(in);
    return in.Ok();
}
