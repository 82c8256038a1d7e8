/*
 * Checks how numbers become text and text becomes numbers under the unit formats: stations,
 * slopes, angles, radii and the values of single data types. A set of units holds one format for
 * each use plus a station offset, which is added when a station is written and taken off when it
 * is read. Parsing also reports where it stopped, so that a caller can tell leftover text from a
 * full match. The last test covers loading and saving the formats.
 */
#include "model/records/FileVersion.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

// Splitting first would turn 999.9996 into 0+1000.000; rounded first it is 1000.000 and gives
// 1+000.000. Likewise -0.0001 rounds to zero and must lose its minus sign.
TEST(Units, AStationIsRoundedBeforeItIsSplitAndIsReadBack) {
    const struct {
        double station;
        const char* text;
        double readBack;
    } cases[] = {
        {12345.6, "12+345.600", 12345.6}, {5.25, "0+005.250", 5.25},     {1050, "1+050.000", 1050},
        {9.9996, "0+010.000", 10},        {999.9996, "1+000.000", 1000}, {-250, "-0+250.000", -250},
        {-1200.5, "-1+200.500", -1200.5}, {-0.0001, "0+000.000", 0},
    };
    const c_RuMnUnits units;
    for (const auto& [station, text, readBack] : cases) {
        EXPECT_EQ(units.FormatStacValue(station), text);
        std::size_t end = 0;
        EXPECT_DOUBLE_EQ(units.ParseStac(text, end), readBack) << text;
        EXPECT_EQ(end, std::string_view(text).size()) << text;
    }
}

TEST(Units, TypedStationsLoseTheOffsetAndTellHowFarTheyWereUnderstood) {
    c_RuMnUnits units;
    units.stationOffset = 1000;
    units[UnitFor::Stations].SetPrefix(" km ");
    units[UnitFor::Stations].SetSuffix(" m");
    units[UnitFor::Stations].decimals = 0;
    EXPECT_EQ(units.FormatStacValue(20), " km 1+020 m");

    // With the offset of 1000, "1+000" is station 0, and a text without a number counts as 0 and
    // gives -1000. The end tells these apart: it is 0 for "nan", but 3 for "km x", where the
    // prefix was understood. Blanks after the number or suffix are counted as read.
    const struct {
        const char* text;
        double station;
        std::size_t end;
    } cases[] = {
        {" km 1+020 m", 20, 11}, {"1+000", 0, 5}, {"\t1500.5 m  ", 500.5, 11}, {"1500 x", 500, 5},
        {"2+", -998, 2},         {"2+x", 0, 2},   {"km x", -1000, 3},          {"nan", -1000, 0},
    };
    std::size_t end = 0;
    for (const auto& one : cases) {
        EXPECT_EQ(units.ParseStac(one.text, end), one.station) << one.text;
        EXPECT_EQ(end, one.end) << one.text;
    }
    // The last argument keeps the offset in the result.
    EXPECT_EQ(units.ParseStac("1+000", end, true), 1000);
}

TEST(Units, EachDatumIsShownInItsOwnFormat) {
    // Angles come in radians and are shown in gons, so pi is 200. A rail cant of 0.115 m is shown
    // as 115 mm. Types without a format, and empty values, give an empty text.
    const struct {
        DataType type;
        c_RuMnDataVal value;
        const char* text;
    } cases[] = {
        {DataType::Deflection, std::numbers::pi, "200.000"},
        {DataType::Radius, 150.0, "150"},
        {DataType::ApexHeight, 300.0, "300.0"},
        {DataType::GradeAfter, 2.5, "2.500"},
        {DataType::Superelevation, 6.54, "6.5"},
        {DataType::RailCant, 0.115, "115"},
        {DataType::ApexNumber, {DataType::ApexNumber, 7}, "7"},
        {DataType::Track3Station, 20.0, "0+020.000"},
        {DataType::ArcToStraightStation, 20.0, "0+020.000"},
        {DataType::ArcToStraightY, 20.0, "20.0"},
        {DataType::ArcToTransitionX + 4, 20.0, ""},
        {DataType::Description, {DataType::Description, "Most"}, "Most"},
        {DataType::SectionCant, {DataType::SectionCant, "114.700"}, "h=115 mm"},
        {DataType::TerrainHeight, {}, ""},
        {DataType::Hectometre, 1.0, ""},
    };
    for (const auto& [type, value, text] : cases)
        EXPECT_EQ(c_RuMnUnits().FormatByDataType(type, value), text) << static_cast<int>(type);
}

TEST(Units, OtherUnitsConvertTheValue) {
    c_RuMnUnits units;
    units[UnitFor::Slopes].unit = c_RuMnUnit::PerMille;
    units[UnitFor::Angles].unit = c_RuMnUnit::Degrees;
    units[UnitFor::Radii].unit = c_RuMnUnit::Kilometres;
    std::size_t end = 0;
    EXPECT_EQ(units.FormatNaklonValue(2.5), "25.000");
    EXPECT_EQ(units.ParseNaklon("25.000", end), 2.5);
    EXPECT_EQ(units.FormatKot(std::numbers::pi / 2), "90.000");
    EXPECT_EQ(units.FormatRadij(1500.0), "1.5");

    units[UnitFor::Stations].unit = c_RuMnUnit::Kilometres;
    EXPECT_EQ(units.FormatStacValue(12345), "12.345");
    EXPECT_EQ(units.ParseStac("12.345", end), 12345);
    // The form with a plus is still read as kilometres and metres, although the format now writes
    // decimal kilometres.
    EXPECT_EQ(units.ParseStac("12+345", end), 12345);

    units[UnitFor::Stations] = c_RuMnUnits()[UnitFor::Stations];
    // The huge value and number of decimals together ask for far more digits than a fixed buffer
    // would hold, so only the beginning is compared.
    units[UnitFor::Stations].decimals = 0xFFFFFFFF;
    EXPECT_TRUE(units.FormatStacValue(-1e308).starts_with("-1000000000"));
}

TEST(Units, APrefixHasAtMost64Characters) {
    std::string text;
    // Each letter takes two bytes in UTF-8, so 128 bytes must pass: the limit counts characters.
    for (int i = 0; i < 64; ++i) text += "č";
    c_RuMnUnit unit;
    EXPECT_TRUE(unit.SetPrefix(text));
    EXPECT_FALSE(unit.SetPrefix(text + "x"));
    // A refused prefix also clears the one set before.
    EXPECT_EQ(unit.GetPrefix(), "");
}

TEST(Units, AnOldRecordHoldsFiveFormatsWithTheRadiiSecond) {
    RecordWriter out;
    for (const std::uint32_t decimals : {4, 5, 6, 7, 8}) {
        out.UInt32(2), out.UInt32(1), out.UInt32(decimals), out.Bool(false), out.Bool(false);
        WriteRecordText(out, "");
        WriteRecordText(out, "ž");
    }
    c_RuMnUnits units;
    {
        // The old version must apply only to this block, because the record saved further down is
        // in today's format. Version 18 has no station offset yet, so the five formats must use up
        // the whole record.
        const LoadingScope old(18);
        RecordReader in(out.Data());
        ASSERT_TRUE(units.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
    }
    EXPECT_EQ(units.FormatRadij(1.0), "1.00000ž");
    EXPECT_EQ(units[UnitFor::Transitions].decimals, 8u);
    // Elevations are not among the five and keep their default format.
    EXPECT_EQ(units.FormatKotaValue(1), "1.0");

    units.stationOffset = 12.5;
    units[UnitFor::Elevations].SetPrefix("+");
    RecordWriter again;
    units.Save(again);
    c_RuMnUnits read;
    RecordReader in(again.Data());
    EXPECT_TRUE(read.Load(in));
    EXPECT_EQ(read, units);
}

}  // namespace
