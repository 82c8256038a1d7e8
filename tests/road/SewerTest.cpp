/*
 * Puts one sewer through drawing, editing, saving, loading and pasting, and compares what is drawn
 * or read back with figures that follow from its axis and grade line. The fixture lays the ground
 * first and then the sewer in the root folder. The tests reach it by looking up the folder's last
 * object anew, which still finds the right one after a file was opened or a copy pasted.
 */
#include "alignment/route/DistancePoints.h"
#include "design/objects/DesignClipboard.h"
#include "design/objects/DesignObjectMakers.h"
#include "road/sewer/SewerObject.h"
#include "tests/design/FilledDesign.h"
#include "tests/design/OldFile.h"
#include "tests/road/TestProfile.h"

namespace {

// 60 m east and 40 m north under level ground at 100. Its profile, the second one, shows a point at
// (station, 20000 + 10 height).
struct Sewer : TestProfile, testing::Test {
    Sewer() {
        Ground({-50, -50}, {150, 150}, [](double, double) { return 100; });
        RootFolder().AddObject(std::make_unique<c_RuSwSewerObject>(&RootFolder(), "Kanal"));
        // The point is given in the plan before there is an axis, so its station has to follow the
        // axis: 30 with the start at 0, and 40 once the start lies at -10.
        Last().GetDistancePointsSeznam().AddPoint({30, -4}, "Jasek");
        LayAxis(Last().GetOs(), {{0, 0}, {60, 0}, {60, 40}});
        LayGradeLine(Last().GetNiveleta(), {{0, 98.5}, {60, 97.9}, {100, 97.7}});
    }

    // Throws std::bad_cast if the last object is of another kind, so a failed load or paste ends
    // the test here.
    c_RuSwSewerObject& Last() const {
        return dynamic_cast<c_RuSwSewerObject&>(*RootFolder().GetObjects().GetTail());
    }
};

TEST_F(Sewer, DrawsItsPlanAgainAfterAnEdit) {
    ASSERT_EQ(On<AcDbBlockReference>("RURDOS_TEMENA").size(), 1u);
    EXPECT_EQ(Attribute(*On<AcDbBlockReference>("RURDOS_TEMENA")[0], "ALFA"), "90.000") << "degrees";
    Last().ChangeNastavitve()->SetInt(Setting::DrawCurveLabels, 0);
    EditCurve(Last().GetOs(), 0, [](c_RuMnKrivLokPreh& start) { start.SetTeme({-10, 0}, false); });
    EXPECT_EQ(On<AcDbLine>("RURDOS_TANGENTE").size(), 2u);
    EXPECT_TRUE(HasLine({-10, 0}, {60, 0}, "RURDOS_TANGENTE"));
    EXPECT_TRUE(On<AcDbBlockReference>("RURDOS_TEMENA").empty());
    EXPECT_NEAR(Last().GetDistancePointsSeznam().GetPoints().at(0)->stac, 40, 1e-9);

    Last().DrawVpZemin(false);
    EXPECT_FALSE(On<AcDbEntity>("RURDOS_OS_VP_ZEMIN").empty());
    Last().EraseDrawing();
    EXPECT_TRUE(All().empty());

    ASSERT_TRUE(Last().DrawOsPolyline(Last().GetOs()));
    const AcDbPolyline& axis = *On<AcDbPolyline>("RUVI_OS2").at(0);
    EXPECT_EQ(axis.vertices().front().point, AcGePoint2d(-10, 0));
    EXPECT_EQ(axis.vertices().back().point, AcGePoint2d(60, 40));
}

TEST_F(Sewer, HasAProfileWithGroundGradeLineLabelsAndTheFrameOfItsTable) {
    *Last().ChangeVpTabela() = {{ProfileBand::Station, "Stacionaza", "", 2, 4, 2}};
    Last().DrawVp();
    EXPECT_EQ(On<AcDbPolyline>("ZEMIN").size(), 1u);
    // Heights of 97.9 and 97.7 give 20000 + 979 and 20000 + 977.
    EXPECT_TRUE(HasLine({60, 20979}, {100, 20977}, "RUVI_VPTAN"));
    const auto labels = On<AcDbBlockReference>("RUVI_VP");
    ASSERT_EQ(labels.size(), 3u);
    EXPECT_LT(labels[1]->position().plan().distanceTo({60, 21001}), 1e-6) << "a millimetre over the ground";
    // The grade line falls by 0.2 m over the 40 m from 60 to 100, which is -0.5 %.
    EXPECT_NEAR(std::stod(Attribute(*labels[1], "SN")), -0.5, 1e-9);
    EXPECT_NEAR(labels[1]->attributes().at(0)->height(), 2, 1e-6) << "millimetres on paper";

    // The datum lies 5 m under the whole metre below the grade line.
    EXPECT_TRUE(HasLine({-100, 20920}, {100, 20920}, "0"));
    // The lowest grade is 97.7, so the datum is 97 - 5 = 92, drawn at 20920. The row is 2 high and
    // takes the 20 units below it.
    EXPECT_TRUE(HasLine({-100, 20900}, {100, 20900}, "0"));
    EXPECT_EQ(TextsOn("0"), Texts{"Stacionaza"});
}

// It is 3 m high, and 10 m wide at its foot.
TEST_F(Sewer, ShowsTheDykeThatItCrosses) {
    // Rows of points on both sides of the axis, so that the surface has triangles across it at y =
    // 0.
    for (const auto& [x, height] : {std::pair(32, 100), {36, 103}, {38, 103}, {42, 100}})
        for (const double y : {-6, -2, 2, 6}) SurveyPoint({double(x), y, double(height)});
    double crown = 0;
    EXPECT_TRUE(Last().GetVisinaZemina(37, crown));
    EXPECT_NEAR(crown, 103, 0.001);
}

TEST_F(Sewer, ComesBackFromItsFileAndFromTheClipboard) {
    const TemporaryFolder folder;
    ASSERT_TRUE(Workspace().SaveToFile(folder / "kanal.ruw") && OpenWorkspace(folder / "kanal.ruw"));
    // From here on Last() is the copy, which stands behind the original.
    ASSERT_TRUE(Last().CopyToClipboard() && PasteDesignObject(RootFolder()));
    EXPECT_EQ(Last().GetName(), "Copy of Kanal");
    double height = 0;
    EXPECT_TRUE(Last().GetVisinaNivelete(80, height));
    // Halfway between 97.9 at 60 and 97.7 at 100.
    EXPECT_NEAR(height, 97.8, 1e-9);
    EXPECT_NEAR(Last().GetDistancePointsSeznam().GetPoints().at(0)->distance, 4, 1e-9);
}

TEST_F(Sewer, OfAnEarlierVersionKeepsItsGonAndSaysSo) {
    (*Last().ChangeUnits())[UnitFor::Angles].unit = c_RuMnUnit::Gon;
    const TemporaryFolder folder;
    ASSERT_TRUE(Workspace().SaveToFile(folder / "kanal.ruw") && OpenWorkspace(folder / "kanal.ruw"));
    EXPECT_EQ(Last().GetUnits().FormatKot(std::numbers::pi / 2), "100.000 gon");
}

TEST_F(Sewer, OfAnOldFileHasTheRowsOfItsTableInItsOwnRecord) {
    // Objects of the kind Road in the file are to become sewers. The registration outlives the
    // test, so the usual kinds are registered again at its end.
    RegisterDesignObjectKind(DesignObjectKind::Road, [](c_RuMnFolderOfObjects* parent) {
        return MakeDesignObject(DesignObjectKind::Sewer, parent);
    });
    const TemporaryFolder folder;
    // One version on either side of the change: before 60 the rows stand in the object's own part,
    // ahead of its distance points.
    for (const int version : {59, 60}) {
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        const TestDesignObject sample(nullptr);
        const auto ownPart = [](OldFile& out) {
            if (out.v < 60)
                c_RuMnVpTableVrsticaList{{ProfileBand::Station, "Stacionaza", "", 2, 4, 2}}.Save(out);
            c_RuMnDistancePointsSeznam(nullptr).Save(out);
        };
        WriteContent(folder / "star.ruw", OldFile(version, sample, ownPart).Data());
        ASSERT_TRUE(OpenWorkspace(folder / "star.ruw")) << version;
        EXPECT_EQ(Last().GetVpTabela().size(), version < 60 ? 1u : 0u);
        EXPECT_EQ(Last().GetNastavitve().GetDouble(Setting::ProfileScale), 1000);
    }
    RegisterRoadKinds();
}

}  // namespace
