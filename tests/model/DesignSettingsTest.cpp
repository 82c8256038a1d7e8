/*
 * Checks that design settings and the rows of the profile table survive their records, and how
 * stored settings meet the defaults. Defaults fill what is not set and leave stored values alone
 * but for certain switches, which they set back, so adding them after Load still changes the
 * result. Table rows also have old band numbers translated and overlong titles refused.
 */
#include "model/settings/DesignSettings.h"

#include "model/records/RecordText.h"
#include "model/settings/ProfileTableRows.h"
#include "tests/DesignLanguage.h"

#include <gtest/gtest.h>

#include <set>

namespace {

TEST(DesignSettings, StoredValuesOutliveTheDefaultsButForTheSwitchesThatAreReset) {
    c_RuMnDesignNastavitve stored;
    stored.SetString(Setting::PlanLayerPrefix, "ABC_");
    stored.SetInt(Setting::DrawCurveLabels, 0);
    stored.SetInt(Setting::DrawStakeOutMarks, 0);
    // With false as the last argument SetInt leaves a value that is already there, so the 5 is not
    // taken and the switch stays off.
    stored.SetInt(Setting::DrawStakeOutMarks, 5, false);
    EXPECT_EQ(stored.GetDouble(Setting::LaneWidth), 0);
    EXPECT_EQ(stored.GetBlockDesc(Setting::CurveLabelBlock), nullptr);
    RecordWriter out;
    stored.Save(out);

    c_RuMnDesignNastavitve settings;
    settings.AddRoadDefaults();
    RecordReader in(out.Data());
    ASSERT_TRUE(settings.Load(in));
    // Adding the defaults after loading turns DrawCurveLabels on again but leaves ABC_ and the
    // switched-off DrawStakeOutMarks.
    settings.AddRoadDefaults();
    EXPECT_EQ(settings.GetPlanLayer(Setting::AxisLayer), "ABC_OS");
    EXPECT_EQ(settings.GetProfileLayer(Setting::GradeLineLayer), "VP_NIVELETA");
    EXPECT_TRUE(settings.IsOn(Setting::DrawCurveLabels));
    EXPECT_FALSE(settings.IsOn(Setting::DrawStakeOutMarks));
    EXPECT_EQ(settings.GetDouble(Setting::LaneWidth), 3.5);
}

TEST(DesignSettings, ARailwayHasItsOwnCurvesAndShowsItsCantOnce) {
    c_RuMnDesignNastavitve settings;
    settings.AddRailwayDefaults();
    settings.SetInt(Setting::UseNeighbouringTracks, 1);
    // The second call resets the switch set above and must not give the section block a second
    // Nadvisanje.
    settings.AddRailwayDefaults();
    EXPECT_EQ(settings.GetDouble(Setting::NewRadius), 500);
    EXPECT_EQ(settings.GetBlockDesc(Setting::CurveLabelBlock)->blockName, "OpiskrRl");
    EXPECT_FALSE(settings.IsOn(Setting::UseNeighbouringTracks));
    EXPECT_TRUE(settings.GetObjectsRefList(Setting::NeighbouringTracks)->empty());
    std::vector<std::string> tags;
    settings.GetBlockDesc(Setting::SectionNameBlock)->GetAttributeTags(tags);
    EXPECT_EQ(tags, (std::vector<std::string>{"Ime", "Stacionaza", "Nadvisanje"}));

    RecordWriter out;
    settings.Save(out);
    RecordReader in(out.Data());
    c_RuMnDesignNastavitve read;
    EXPECT_TRUE(read.Load(in));
    EXPECT_EQ(read, settings);
}

void WriteRow(RecordWriter& out, std::uint32_t field, const std::string& title) {
    out.UInt32(field);
    out.Text(title, CodePage::Utf8, title.size());
    // The record has these three in the reverse order of the row's constructor, which gets 2.5,
    // 3.5, 1.5.
    out.Real(1.5), out.Real(3.5), out.Real(2.5);
    WriteRecordUtf8(out, "Rob");
    WriteRecordUtf8(out, "");
}

TEST(ProfileTableRows, OldBandsGetTheirNewNumbersAndAnOverlongTitleEndsTheList) {
    RecordWriter out;
    out.UInt32(2);
    WriteRow(out, 1006, "Višina");
    WriteRow(out, 1000, std::string(501, 'x'));
    RecordReader in(out.Data());
    c_RuMnVpTableVrsticaList rows;
    // Load fails at the title of 501 characters but keeps the row read before it, with 1006 turned
    // into LeftAsphaltEdge6.
    EXPECT_FALSE(rows.Load(in));
    EXPECT_TRUE(rows.IsEqual({{ProfileBand::LeftAsphaltEdge6, "Višina", "Rob", 2.5, 3.5, 1.5}}));
}

TEST(ProfileTableRows, AllThatAreOfferedHaveNamesOfTheirOwnInBothLanguages) {
    for (const Language language : {Slovenian, English}) {
        const DesignLanguage shown(language);
        // With these two in the set from the start, insert fails for a band without a name as it
        // does for a repeated one.
        std::set<std::string> names{"", "???"};
        for (const ProfileBand band : GetVpTableFieldIds())
            EXPECT_TRUE(names.insert(GetVpTableFieldName(band)).second)
                << static_cast<int>(band) << " in " << (language == English ? "English" : "Slovenian");
    }
}

TEST(ProfileTableRows, ALongTitleComesBackWhole) {
    // The two letters at the end take 2 bytes each in UTF-8, which makes 503 bytes, more than the
    // 501 refused above.
    c_RuMnVpTableVrsticaList rows{{ProfileBand::Grades, std::string(499, 'x') + "čč", "Skloni", 4, 3, 2}};
    rows[0].textStyle = "Ozki";
    RecordWriter out;
    rows.Save(out);
    RecordReader in(out.Data());
    c_RuMnVpTableVrsticaList read;
    ASSERT_TRUE(read.Load(in));
    EXPECT_TRUE(read.IsEqual(rows));
}

}  // namespace
