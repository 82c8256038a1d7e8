// Values to text and back.

#include "host/text/NumberText.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// More say nothing about a double; a file may ask for any number of them.
constexpr std::uint32_t MaxDecimals = 20;
constexpr double MetresInKilometre = 1000;
constexpr double PerMilleInPercent = 10;

std::string NumberText(double number, const c_RuMnUnit& unit) {
    std::string text;
    // The limit is applied before the cast, as a huge unsigned count could become a negative int.
    return FormatDouble(number, static_cast<int>(std::min(unit.decimals, MaxDecimals)), unit.trimZeros,
                        unit.trimPoint, text);
}

// The plus goes into the rounded text, so that 999.9996 becomes 1+000.000.
std::string StationText(double station, const c_RuMnUnit& unit) {
    if (unit.unit == c_RuMnUnit::Kilometres) station /= MetresInKilometre;
    std::string text = NumberText(station, unit);
    // Infinity and NaN have no digits among which a plus could be put.
    if (unit.unit != c_RuMnUnit::KilometresPlusMetres || !std::isfinite(station)) return text;

    constexpr std::size_t MetreDigits = 3;
    const std::size_t firstDigit = text.front() == '-' ? 1 : 0;
    // Digits before the point, without the sign; a text whose point was trimmed counts to its end.
    const std::size_t digits = std::min(text.find('.'), text.size()) - firstDigit;
    // Pads to at least four digits, one for the kilometres and three for the metres. 250.000 has
    // three, gets one zero and becomes 0+250.000. -5.000 has one, gets three and becomes
    // -0+005.000. 12345.600 needs none and becomes 12+345.600.
    const std::size_t zeros = digits > MetreDigits ? 0 : MetreDigits + 1 - digits;
    text.insert(firstDigit, zeros, '0');
    return text.insert(firstDigit + zeros + digits - MetreDigits, 1, '+');
}

// A right angle, pi / 2, gives 100 in gon and 90 in degrees. The fallback in radians has three
// decimals whatever the unit's own count is.
std::string AngleText(double radians, const c_RuMnUnit& unit) {
    if (unit.unit == c_RuMnUnit::Gon) return NumberText(radians * 200 / std::numbers::pi, unit);
    if (unit.unit == c_RuMnUnit::Degrees) return NumberText(radians * 180 / std::numbers::pi, unit);
    return FormatText("%.3lf", radians);
}

std::string BareText(const c_RuMnDataVal& value, const c_RuMnUnit& unit, double stationOffset) {
    const double real = value.GetDouble();
    switch (unit.kind) {
        case UnitKind::Number:
        case UnitKind::Superelevation:
            return NumberText(real, unit);
        case UnitKind::Text:
            return value.GetString();
        case UnitKind::Length:
            return NumberText(unit.unit == c_RuMnUnit::Kilometres ? real / MetresInKilometre : real, unit);
        case UnitKind::Angle:
            return AngleText(real, unit);
        case UnitKind::Station:
            // The offset is added in metres, before StationText divides by 1000 or splits off the
            // kilometres.
            return StationText(real + stationOffset, unit);
        case UnitKind::Slope:
            // Slopes are held in percent, so 2.5 is written as 25 per mille. ParseNaklon does the
            // reverse.
            return NumberText(unit.unit == c_RuMnUnit::PerMille ? real * PerMilleInPercent : real, unit);
        case UnitKind::Thousandths:
            return NumberText(real * 1000, unit);
        case UnitKind::Integer:
            return std::to_string(value.GetInt());
    }
    // Reached by a kind outside the enum, which a file can bring because c_RuMnUnit::Load casts
    // the number unchecked.
    return {};
}

// The main points of a curve begin at every tenth number, each with label, station, x and y.
std::optional<UnitFor> FormatOfMainPoint(DataType type) {
    using enum UnitFor;
    constexpr UnitFor Formats[] = {Texts, Stations, Coordinates, Coordinates};
    // The last digit of the type's number tells the datum: 0 is the label, 1 the station, 2 and 3
    // are x and y. The digits 4 to 9 have no format.
    const std::size_t place = static_cast<std::size_t>(type) % 10;
    if (place >= std::size(Formats)) return std::nullopt;
    return Formats[place];
}

std::optional<UnitFor> FormatOf(DataType type) {
    using enum DataType;
    // The ranges come before the switch, so a type inside one of them is settled here and a case
    // for it below would have no effect.
    if (IsBetween(type, StraightToTransitionLabel, ArcToStraightY)) return FormatOfMainPoint(type);
    if (IsBetween(type, Track1Station, Track8Station)) return UnitFor::Stations;
    if (IsBetween(type, TerrainHeight, GradeLineAboveTerrain)) return UnitFor::Elevations;
    if (IsBetween(type, FirstValueA, LastValueA) || IsBetween(type, FirstValueB, LastValueB) ||
        IsBetween(type, FirstValueC, LastValueC) || IsBetween(type, CutArea, Quantity5))
        return UnitFor::Numbers;

    switch (type) {
        case Name:
        case Description:
        case Text1:
        case Text2:
        case ApexLabel:
            return UnitFor::Texts;
        case Number:
        case Number1:
        case Number2:
        case CurveNumber:
        case ApexNumber:
            return UnitFor::Counts;
        case X:
        case Y:
        case ApexX:
        case ApexY:
            return UnitFor::Coordinates;
        case Station:
        case ApexStation:
        case StartStation:
        case EndStation:
            return UnitFor::Stations;
        case ApexHeight:
        case LeftAsphaltEdgeHeight:
        case RightAsphaltEdgeHeight:
        case BaseCourseHeight:
        case ExistingRailHeight:
        case TrackLift:
        case PoleHeight:
            return UnitFor::Elevations;
        case Angle1:
        case Angle2:
        case Deflection:
            return UnitFor::Angles;
        case TrackShift:
        case PoleDistance:
            return UnitFor::Numbers;
        case CurveLength:
        case ArcLength:
        case DistanceToNextApex:
        case DistanceFromPreviousApex:
            return UnitFor::Lengths;
        case Radius:
            return UnitFor::Radii;
        case EntryTransitionLength:
        case ExitTransitionLength:
        case EntryClothoidParameter:
        case ExitClothoidParameter:
            return UnitFor::Transitions;
        case EntryTangent:
        case ExitTangent:
        case EntryTangentX:
        case ExitTangentX:
            return UnitFor::Tangents;
        case ExternalDistance:
            return UnitFor::ExternalDistances;
        case GradeBefore:
        case GradeAfter:
            return UnitFor::Slopes;
        case Superelevation:
            return UnitFor::Superelevations;
        case RailCant:
            return UnitFor::Thousandths;
        default:
            return std::nullopt;
    }
}

// Walks through what the user typed, and keeps `end` behind what it has used.
class TypedText {
public:
    // Writes straight to the caller's `end`, whose old value doesn't matter. Both the text and
    // `end` must outlive this object.
    TypedText(std::string_view text, std::size_t& end) : m_text(text), m_end(end) { m_end = 0; }

    // Nothing when a plus is followed by something else than the metres.
    std::optional<double> Read(const c_RuMnUnit& unit) {
        SkipBlanks();
        SkipMatching(WithoutLeadingBlanks(unit.GetPrefix()));
        double number = 0;
        // Without a number the result is 0, and `end` stays behind the blanks and the prefix.
        if (!TakeNumber(number)) return 0;
        // The plus is understood in every format, not just in stations: 1+250.5 gives 1 * 1000 +
        // 250.5 = 1250.5.
        if (Rest().starts_with('+')) {
            ++m_end;
            if (Rest().empty()) return number;
            double metres = 0;
            if (!TakeNumber(metres)) return std::nullopt;
            // The sign in front is that of the whole, also in -0+250.
            number = number * MetresInKilometre + (std::signbit(number) ? -metres : metres);
        } else if (unit.kind == UnitKind::Station && unit.unit == c_RuMnUnit::Kilometres) {
            // With kilometres as the unit, 1.25 means 1250 metres. In KilometresPlusMetres a
            // number without a plus is already in metres. Text with a plus never comes here, so it
            // isn't scaled twice.
            number *= MetresInKilometre;
        }
        // Blanks behind the number are used up just when the format has a suffix. Without one they
        // remain, and `end` falls short of the text's size.
        if (!unit.GetSuffix().empty()) {
            SkipMatching(unit.GetSuffix());
            SkipBlanks();
        }
        return number;
    }

private:
    // Control characters such as tabs count as blanks too. The cast keeps bytes above 127, as in
    // UTF-8 letters, from being negative where char is signed and so being taken for blanks.
    static std::string_view WithoutLeadingBlanks(std::string_view text) {
        while (!text.empty() && static_cast<unsigned char>(text.front()) <= ' ') text.remove_prefix(1);
        return text;
    }

    // substr throws when m_end is past the end of the text, so no step may advance further than
    // Rest() is long.
    std::string_view Rest() const { return m_text.substr(m_end); }
    void SkipBlanks() { m_end = m_text.size() - WithoutLeadingBlanks(Rest()).size(); }
    // Uses as much as agrees from the start and leaves the remainder: of the suffix "mm", a typed
    // "m" takes one byte. An affix that is missing takes none, which is what makes it optional.
    void SkipMatching(std::string_view expected) {
        m_end += std::ranges::mismatch(expected, Rest()).in1 - expected.begin();
    }
    bool TakeNumber(double& number) {
        const std::size_t taken = ScanReal(Rest(), number);
        m_end += taken;
        return taken > 0;
    }

    std::string_view m_text;
    std::size_t& m_end;
};

}  // namespace

// The offset is handed over for every kind, but BareText adds it to stations alone.
std::string c_RuMnUnits::Format(const c_RuMnDataVal& value, const c_RuMnUnit& unit) const {
    return unit.GetPrefix() + BareText(value, unit, stationOffset) + unit.GetSuffix();
}

std::string c_RuMnUnits::FormatByDataType(DataType type, const c_RuMnDataVal& value) const {
    if (!value.HasValue()) return {};
    // This datum bypasses the formats: it is shown in whole millimetres, so 150 becomes "h=150
    // mm". A number in the value's text takes the place of GetDouble().
    if (type == DataType::SectionCant) {
        double millimetres = value.GetDouble();
        ScanReal(value.GetString(), millimetres);
        return FormatText("h=%.0f mm", millimetres);
    }
    const std::optional<UnitFor> use = FormatOf(type);
    return use ? Format(value, *use) : std::string();
}

double c_RuMnUnits::ParseStac(std::string_view text, std::size_t& end, bool raw) const {
    const std::optional<double> station = TypedText(text, end).Read((*this)[UnitFor::Stations]);
    // With an offset of 1000, a typed 1+250 gives 250, or 1250 if `raw`. When no metres can be
    // read behind a plus, the result is a plain 0 with nothing subtracted.
    return station ? *station - (raw ? 0 : stationOffset) : 0;
}

double c_RuMnUnits::ParseNaklon(std::string_view text, std::size_t& end) const {
    const c_RuMnUnit& unit = (*this)[UnitFor::Slopes];
    const double slope = TypedText(text, end).Read(unit).value_or(0);
    // Back to percent, in which slopes are held: a typed 25 per mille gives 2.5.
    return unit.unit == c_RuMnUnit::PerMille ? slope / PerMilleInPercent : slope;
}

double c_RuMnUnits::ParseKota(std::string_view text, std::size_t& end) const {
    // The 0 for an unreadable text looks like a typed 0, so callers must compare `end` with the
    // text's size to tell them apart.
    return TypedText(text, end).Read((*this)[UnitFor::Elevations]).value_or(0);
}
