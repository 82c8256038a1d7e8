#pragma once

#include "model/values/DataValue.h"

#include <array>

enum class UnitKind : std::uint32_t {
    Number = 0,
    Text = 1,
    Length = 2,
    Angle = 3,  // given in radians
    Station = 4,
    Slope = 5,  // given in percent
    Thousandths = 6,
    Integer = 7,
    Superelevation = 8,
};

// How one sort of value is written.
class c_RuMnUnit {
public:
    // What `unit` may be, by kind. An angle with another one is shown in radians.
    static constexpr std::uint32_t Metres = 1;      // lengths and stations
    static constexpr std::uint32_t Kilometres = 2;  // likewise
    static constexpr std::uint32_t KilometresPlusMetres = 3;
    static constexpr std::uint32_t Gon = 1;
    static constexpr std::uint32_t Degrees = 2;
    static constexpr std::uint32_t PerMille = 1;
    static constexpr std::uint32_t Percent = 2;

    c_RuMnUnit() = default;
    c_RuMnUnit(UnitKind kind, std::uint32_t unit, std::uint32_t decimals, bool trimZeros, bool trimPoint);
    void Reset() { *this = {}; }

    // A text of more than 64 characters is refused, and none is left.
    bool SetPrefix(std::string_view text);
    bool SetSuffix(std::string_view text);
    const std::string& GetPrefix() const { return m_prefix; }
    const std::string& GetSuffix() const { return m_suffix; }

    bool operator==(const c_RuMnUnit&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    UnitKind kind = UnitKind::Number;
    std::uint32_t unit = 1;
    std::uint32_t decimals = 1;
    bool trimZeros = false;  // 2.500 is 2.5
    bool trimPoint = false;  // and 2.000 is 2

private:
    std::string m_prefix;
    std::string m_suffix;
};

// The sixteen formats of a design object, by what they are used for.
enum class UnitFor {
    Stations = 0,
    Slopes = 1,
    Angles = 2,
    Radii = 3,
    Transitions = 4,
    Counts = 5,
    Numbers = 6,
    Texts = 7,
    Lengths = 8,
    Tangents = 9,
    ExternalDistances = 10,
    Coordinates = 11,
    Thousandths = 12,
    Superelevations = 13,
    ProfileValues = 14,
    Elevations = 15,
};

// How a design object shows its values, and reads back what the user types.
class c_RuMnUnits {
public:
    c_RuMnUnits();

    c_RuMnUnit& operator[](UnitFor use) { return m_units[static_cast<std::size_t>(use)]; }
    const c_RuMnUnit& operator[](UnitFor use) const { return m_units[static_cast<std::size_t>(use)]; }

    // With prefix and suffix. Wherever a value is asked for, a plain number will do.
    std::string Format(const c_RuMnDataVal& value, const c_RuMnUnit& unit) const;
    std::string Format(const c_RuMnDataVal& value, UnitFor use) const { return Format(value, (*this)[use]); }
    // Empty for a value that has none, and for a datum that has no format.
    std::string FormatByDataType(DataType type, const c_RuMnDataVal& value) const;

    std::string FormatStac(const c_RuMnDataVal& value) const { return Format(value, UnitFor::Stations); }
    std::string FormatNaklon(const c_RuMnDataVal& value) const { return Format(value, UnitFor::Slopes); }
    std::string FormatKot(const c_RuMnDataVal& value) const { return Format(value, UnitFor::Angles); }
    std::string FormatRadij(const c_RuMnDataVal& value) const { return Format(value, UnitFor::Radii); }
    std::string FormatKota(const c_RuMnDataVal& value) const { return Format(value, UnitFor::Elevations); }
    std::string FormatStacValue(double station) const { return FormatStac(station); }
    std::string FormatNaklonValue(double percent) const { return FormatNaklon(percent); }
    std::string FormatKotaValue(double height) const { return FormatKota(height); }

    // Read a number, or kilometres + metres, between the format's prefix and suffix, which may be missing.
    // `end` is how many bytes were used: the text was understood when that is its size. Without a number
    // they read 0. A station comes without the offset, as the axis counts it, unless `raw`.
    double ParseStac(std::string_view text, std::size_t& end, bool raw = false) const;
    double ParseNaklon(std::string_view text, std::size_t& end) const;
    double ParseKota(std::string_view text, std::size_t& end) const;

    bool operator==(const c_RuMnUnits&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    // Added to every station that is shown, so that an axis can begin at another one than 0.
    double stationOffset = 0;

private:
    std::array<c_RuMnUnit, 16> m_units;
};
