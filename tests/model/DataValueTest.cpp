/*
 * Checks how values of different types are shown, offered as choices and carried through records,
 * and how data types are named, removed from a list and stored. Records are written to memory by
 * RecordWriter and read back by RecordReader. Where the layout itself matters the fields are
 * written by hand, and where the age of a file matters a LoadingScope sets the version for the
 * reading.
 */
#include "model/records/FileVersion.h"
#include "model/values/DataValueMap.h"
#include "platform/os/Record.h"
#include "tests/DesignLanguage.h"

#include <gtest/gtest.h>

namespace {

c_RuMnDataVal Choice(Parameter id, int number) {
    c_RuMnDataVal value(id);
    value.SetEnum(number);
    return value;
}

TEST(DataValue, IsShownAsTheTreeOfParametersNeedsIt) {
    const std::pair<c_RuMnDataVal, const char*> cases[] = {
        {{}, "???"},
        {0.05, "0.05"},
        {100.0, "100.0"},
        {{Parameter::TrackPlanumFollowsCant, 1}, "1"},
        {{Parameter::BermFall, SlopeRatio{4, 100}}, "4.0:100.0"},
        {{Parameter::BermFall, SlopeRatio{1, 1.23456789}}, "1.0:1.23456789"},
        {Choice(Parameter::HasSidewalk, 7), "Da"},
        {Choice(Parameter::RailAndSleeperKind, 2), "S49 - Bet."},
        {Choice(Parameter::CutDrainageKind, 9), "???"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(value.GetValueText(), text);
}

TEST(DataValue, OffersItsChoicesWithTheCurrentOneMarked) {
    std::string list;
    const auto add = [&](std::string_view text, int choice, bool current) {
        list += std::string(text) + std::to_string(choice) + (current ? "* " : " ");
    };
    EXPECT_TRUE(Choice(Parameter::CutDrainageKind, 1).FillListBox(add));
    // A width has no choices: the call returns false and adds nothing to the list compared next.
    EXPECT_FALSE(Choice(Parameter::BermWidth, 1).FillListBox(add));
    EXPECT_EQ(list, "Jarek2 Mulda1* ");
}

TEST(DataValue, ARatioIsStoredWithItsRunFirstAndAPercentageInTheSecondHalf) {
    RecordWriter stored;
    stored.UInt32(2);
    // The run of 100 comes before the rise of 4, the reverse of SlopeRatio, where the rise is
    // first.
    stored.UInt32(20126), stored.UInt8(3), stored.Real(100), stored.Real(4);
    stored.UInt32(20127), stored.UInt8(4), stored.Real(0), stored.Real(12.5);

    c_RuMnDataValArray values;
    RecordReader in(stored.Data());
    ASSERT_TRUE(values.Load(in));
    EXPECT_EQ(values.FindById(Parameter::BermFall)->GetRatio(), (SlopeRatio{.rise = 4, .run = 100}));
    EXPECT_EQ(values[1].GetValueText(), "12.5%");
    RecordWriter again;
    values.Save(again);
    // Equal bytes mean that the 0 ahead of the 12.5 is written again too.
    EXPECT_EQ(again.Data(), stored.Data());
}

TEST(DataValue, EveryTypeComesBackFromItsRecordAndACutRecordFails) {
    const c_BlockDesc block{.blockName = "Križ", .attributes = {c_BlockAttributeDesc(DataType::Radius, "R")}};
    const c_RuRdLomiBrezineList breaks{{6, 3, 2, 1.5, 100, 4}};
    c_RuMnDataValArray values{{}, 2.5, {DataType::Number, -3}, {DataType::Name, "Čez"}, {DataType::Name, ""}};
    values.push_back(Choice(Parameter::MedianKind, 2));
    values.emplace_back().SetBlockDesc(&block);
    values.emplace_back().SetBlockDesc(nullptr);
    values.emplace_back().SetLomiBrezine(&breaks);
    values.emplace_back().SetObjectsRefList(nullptr);
    RecordWriter out;
    values.Save(out);

    // Each shorter piece of the record must fail, even one that ends between two values; only the
    // full size loads.
    for (std::size_t size = 0; size <= out.Size(); ++size) {
        RecordReader in(std::string_view(out.Data()).substr(0, size));
        c_RuMnDataValArray read;
        ASSERT_EQ(read.Load(in), size == out.Size()) << size;
        EXPECT_EQ(read == values, size == out.Size());
    }
}

TEST(DataValue, TheFirstFilesLoseTheirRetiredKeys) {
    c_RuMnDataValMap map;
    for (const std::uint32_t key : {999, 1000, 1100, 1101}) map.SetAt(ValueId(key), 1.0);
    RecordWriter out;
    map.Save(out);

    // The same bytes are read twice: as version 3 two of the four keys are dropped, as version 4
    // none.
    for (const auto& [version, count] : {std::pair{3, 2u}, std::pair{4, 4u}}) {
        const LoadingScope scope(version);
        RecordReader in(out.Data());
        c_RuMnDataValMap read;
        EXPECT_TRUE(read.Load(in));
        EXPECT_EQ(read.GetCount(), count);
    }
}

TEST(DataTypes, HaveANameInBothLanguages) {
    std::map<std::uint32_t, std::string> slovenian;
    // Slovenian must come first: otherwise slovenian[number] would be empty and the English name
    // would differ from it in any case.
    for (const Language language : {Slovenian, English}) {
        const DesignLanguage texts(language);
        int named = 0;
        for (std::uint32_t number = 0; number < 23000; ++number) {
            std::string name;
            const bool known = c_DataDesc::GetTypeName(ValueId(number), name);
            named += known;
            ASSERT_EQ(known, name != "?") << number;
            ASSERT_NE(name, "") << number;
            // Data names below 20000 are counted but may be the same in both languages.
            const bool isParameter = number >= 20000 && known;
            if (language == Slovenian && isParameter) slovenian[number] = name;
            if (language == English && isParameter) {
                EXPECT_NE(name, slovenian[number]);
            }
        }
        EXPECT_EQ(named, 92 + 101);  // data and parameters
    }
    const DesignLanguage texts(English);
    EXPECT_EQ(c_DataDesc::GetTypeName(DataType::Track8Station), "Station");
    EXPECT_EQ(c_DataDesc::GetTypeName(DataType::Radius), "Radius");
    EXPECT_EQ(c_DataDesc::GetTypeName(DataType::FillArea), "Fill");
    EXPECT_EQ(c_DataDesc::GetTypeName(Parameter::ShoulderThickness), "Thickness");
}

TEST(DataTypes, AreRemovedFromAChoiceOneOccurrenceAtATime) {
    using enum DataType;
    c_DataDescArray types{ApexNumber, Radius, ApexNumber, Deflection, Radius};
    // Both ApexNumber go, CurveLength is not there and changes nothing, and Radius goes once. It
    // is the first Radius, since the one after Deflection stays.
    types.RemoveTypes({ApexNumber, ApexNumber, CurveLength, Radius});
    EXPECT_EQ(types, (c_DataDescArray{Deflection, Radius}));

    RecordWriter out;
    types.Save(out);
    // A count of 2 bytes and 4 bytes for each type make 10.
    EXPECT_EQ(out.Size(), 2u + 2 * 4);
    RecordReader in(out.Data());
    c_DataDescArray read;
    EXPECT_TRUE(read.Load(in));
    EXPECT_EQ(read, types);
}

}  // namespace
