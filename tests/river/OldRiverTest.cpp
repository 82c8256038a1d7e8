/*
 * Builds workspace files in seven stored versions from 17 to 95, opens each and checks the river
 * in it. Bank points are written only from version 66 on; for older versions the test lays the
 * same two points itself, so that one set of checks holds for all. The banks must then shift with
 * the axis, also through saving and reopening.
 */
#include "tests/river/TestRiver.h"
#include "tests/road/OldRoad.h"

namespace {

struct OldRiver : TestRiver, testing::Test {
    // One point on each bank, the right one first: at the stations 40 and 70.
    static void WriteOldRiver(OldFile& out) {
        const int axis = out.AxisId();
        WriteOldRoad(out);
        if (out.v < 66) return;
        out.Int32(1);
        for (const AcGePoint3d& point : {AcGePoint3d(40, -6, 104), AcGePoint3d(70, 8, 105)}) {
            out.Numbers({1, 1, 1, 1});
            SurveyPoint(point).Write(out);
            out.Int32(1), out.Real(point.x);
            out.Int32(axis);
        }
    }

    static void ExpectBank(const c_RuMnTrTockeOnAlgn& bank, double stac, double height) {
        ASSERT_EQ(bank.GetCount(), 1);
        EXPECT_NEAR(bank.GetParams()[0], stac, 1e-9);
        AcGePoint3d point;
        EXPECT_TRUE(bank.GetTockaPoint3d(0, point));
        EXPECT_EQ(point.z, height);
    }
};

TEST_F(OldRiver, HasBanksSinceTheyWereStoredAndTheyFollowItsAxis) {
    const TemporaryFolder folder;
    const std::string path = folder / "reka.ruw";
    for (const int v : {17, 57, 65, 66, 70, 71, 95}) {
        SCOPED_TRACE(v);
        ASSERT_TRUE(OpenWorkspaceFrom(
            path, OldWorkspaceOf(v, DesignObjectKind::Regulation, {{0, 0}, {100, 0}}, WriteOldRiver)));
        ASSERT_EQ(Workspace().GetAllObjects().size(), 2u);
        EXPECT_EQ(River().GetRegulacijaOption(), v >= 71);
        if (v < 58) {
            EXPECT_TRUE(River().CalcPrecni(SectionAt(20), false, false));
            EXPECT_TRUE(SectionAt(20).GetProfil().FindElementByName(ChannelType::Bed));
        }
        if (v < 66) {
            for (const Side side : BothSides) EXPECT_EQ(River().GetBreg(side).GetCount(), 0);
            River().AddBregTocke(Side::Right, {SurveyPoint({40, -6, 104})});
            River().AddBregTocke(Side::Left, {SurveyPoint({70, 8, 105})});
        }
        ExpectBank(River().GetBreg(Side::Right), 40, 104);

        // The start goes back by 10 m, so the station 40 becomes 50 while the height stays. After
        // reopening it goes back by 10 m more, and the left point has come from 70 to 90.
        MoveApex(0, {-10, 0});
        ASSERT_TRUE(Workspace().Save() && OpenWorkspace(path));
        ExpectBank(River().GetBreg(Side::Right), 50, 104);
        MoveApex(0, {-20, 0});
        ExpectBank(River().GetBreg(Side::Left), 90, 105);
    }
}

}  // namespace
