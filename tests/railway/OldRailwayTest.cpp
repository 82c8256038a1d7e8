/*
 * Opens workspaces written in twelve old file versions, each with one bent railway, and checks
 * what comes out of them. WriteOldRailway puts the railway's own values behind those of the road.
 * The Expect functions then look at the loaded object, and those that depend on the version get it
 * as an argument. The same checks run twice, since the first pass ends by saving the workspace and
 * opening it again. A value that is merely derived from the old version at reading, and then lost
 * at saving, thus fails in the second pass.
 */
#include "tests/TestRailway.h"
#include "tests/road/OldRoad.h"

namespace {

struct OldRailway : TestRailway, testing::Test {
    // A cant of 120 mm in the one bend, and a tree that holds nothing but a ballast 3.6 m wide.
    static void WriteOldRailway(OldFile& out) {
        const int bend = out.CurveId(1);
        WriteOldRoad(out);
        // One cant follows: the id of the bend, then the value in metres. ExpectTrack reads it
        // back as 0.12.
        out.Numbers({1, bend}), out.Real(0.12);
        out.Numbers({0, 0, 0, 1});
        out.Numbers({1001, 1, 21003}), out.UInt8(1), out.Reals({3.6, 0}), out.Numbers({0, 0});
    }

    static void ExpectTrack(const c_RuRlRailwayObject& railway) {
        double cant = 0;
        // Both legs of the axis are 300 m long, so half of its length falls in the middle of the
        // bend, where the full cant is in force.
        EXPECT_TRUE(railway.GetNadvisanjeAtStac(railway.GetOsEndStac() / 2, cant));
        EXPECT_EQ(cant, 0.12);
        const c_RuMnDataValArray& track =
            railway.GetParameters()[ParameterFolder::Track].GetValues().GetDefaults();
        EXPECT_EQ(track.FindById(Parameter::BallastWidth)->GetDouble(), 3.6);
        EXPECT_TRUE(track.FindById(Parameter::TrackPlanumFall)) << "what the file lacks has its default";
    }

    static void ExpectSettings(const c_RuMnDesignNastavitve& settings, int v) {
        // The two switches change over between 94 and 95. In the second pass v is still the
        // version first read, so what was decided then must have been saved.
        EXPECT_EQ(settings.IsOn(Setting::DrawCurveLabels), v < 95);
        EXPECT_EQ(settings.IsOn(Setting::UseNeighbouringTracks), v == 95);
        EXPECT_EQ(settings.GetDouble(Setting::NewRadius), 500);
        // Counting shows an attribute that was added twice, for instance at the second reading, as
        // well as one that is missing.
        EXPECT_EQ(std::ranges::count(settings.GetBlockDesc(Setting::SectionNameBlock)->attributes,
                                     "Nadvisanje", &c_BlockAttributeDesc::tag),
                  1);
    }

    static void ExpectSections(c_RuRlRailwayObject& railway, int v) {
        ASSERT_EQ(railway.GetPrProfilDefSeznam().GetCount(), 2);
        for (const int index : {0, 1}) {
            auto* section = dynamic_cast<c_RuRlPrProfilDef*>(railway.GetPrProfilDefSeznam().GetAt(index));
            ASSERT_TRUE(section);
            EXPECT_EQ(section->GetCantInForce(), v >= 49 ? 0.04 : 0);
            // From 49 on both sections hold an offset of 0.5, but it is switched on in the second
            // one only. GetOdmik gives the number even while HasOdmik is false.
            EXPECT_EQ(section->HasOdmik(), v >= 49 && index == 1);
            EXPECT_EQ(section->GetOdmik(), v >= 49 ? 0.5 : 0);
            EXPECT_EQ(section->GetTerrainPoints().GetCount(), 2);
            EXPECT_TRUE(railway.CalcPrecni(*section, true, true));
        }
    }
};

TEST_F(OldRailway, KeepsItsCantTrackAndSectionsWhenSavedAsANewOne) {
    const TemporaryFolder folder;
    const std::string path = folder / "proga.ruw";
    for (const int v : {17, 40, 41, 48, 49, 53, 54, 55, 57, 58, 94, 95}) {
        ASSERT_TRUE(OpenWorkspaceFrom(path, OldWorkspaceOf(v, DesignObjectKind::Railway,
                                                           {{0, 0}, {300, 0}, {300, 300}}, WriteOldRailway)))
            << v;
        for (const char* state : {"as read", "saved and read again"}) {
            SCOPED_TRACE(testing::Message() << "version " << v << ", " << state);
            ASSERT_EQ(Workspace().GetAllObjects().size(), 2u);
            for (c_RuMnDesignObject* object : Workspace().GetAllObjects()) {
                c_RuRlRailwayObject* railway = ToRailwayObject(object);
                ASSERT_TRUE(railway);
                ExpectTrack(*railway);
                ExpectSettings(railway->GetNastavitve(), v);
                if (v < 58) ExpectSections(*railway, v);
            }
            ASSERT_TRUE(Workspace().Save() && OpenWorkspace(path));
        }
    }
}

}  // namespace
