/*
 * Draws the plan and the longitudinal profile of a railway and compares what is then in the
 * drawing with values worked out by hand. TextsWith finds labels by a part of their text, and
 * DistanceOf measures from the middle of the curve to the line on a layer. Both look at the
 * drawing as it is, so a test sets up the railway and draws it before it asks.
 */
#include "model/settings/ProfileTableRows.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/entities/Texts.h"
#include "road/widening/Widening.h"
#include "tests/railway/TestTrackSection.h"

namespace {

struct RailwayDrawing : TestRailway, testing::Test {
    std::vector<const AcDbText*> TextsWith(std::string_view part) const {
        std::vector<const AcDbText*> texts = All<AcDbText>();
        std::erase_if(texts,
                      [&](const AcDbText* text) { return text->textString().find(part) == part.npos; });
        return texts;
    }

    // From the middle of the curve of LayCurvedTrack.
    double DistanceOf(std::string_view layer) const {
        c_Point2d middle;
        Railway().GetOs().GetPointAtStac(Curve(1).GetStac() + Curve(1).GetLength() / 2, middle);
        const AcGePoint2d from(middle.x, middle.y);
        // A layer without any line makes at() throw, which fails the test.
        return OnLayer<AcDbPolyline>(layer).at(0)->closestPoint(from)->distanceTo(from);
    }
};

TEST_F(RailwayDrawing, TheFormationsEdgesFollowWideningAndExtraWidth) {
    LayCurvedTrack();
    Railway().SetRazsiritev(Curve(1), {.inner = 0.8});
    Railway().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, 0.25);
    Railway().DrawOs(false);
    // The formation is 3.3 m wide on both sides, and 0.15 m wider on the outside of a canted curve.
    EXPECT_NEAR(DistanceOf("PLANUM_LEVO"), 4.1, 0.002);
    // The outside of this left-hand curve gets 3.3 + 0.15 + 0.25 = 3.7 m. The inside gets 3.3 +
    // 0.8 = 4.1 m, without the addition for cant.
    EXPECT_NEAR(DistanceOf("PLANUM_DESNO"), 3.7, 0.002);
    EXPECT_NEAR(DistanceOf("PLANUMRAZ_LEVO"), 4.1, 0.002);
    EXPECT_TRUE(OnLayer<AcDbPolyline>("ASFALTROB_LEVO").empty());
}

TEST_F(RailwayDrawing, ThePlainPlanLeavesNoAsphaltInTheBody) {
    LayStraightRoad();
    Railway().RecalcPrecniAll();
    const auto drawnLayers = [&] {
        Railway().DrawOs(true);
        std::vector<std::string> layers;
        for (const AcDbPolyline* line : All<AcDbPolyline>()) layers.push_back(line->layer());
        return layers;
    };
    const std::vector<std::string> whole = drawnLayers();
    Railway().UpdateOsTrup(false);
    // The lists are compared with their order and repetitions, so a line left over or missing
    // shows up as well as one on another layer.
    EXPECT_EQ(drawnLayers(), whole);
}

TEST_F(RailwayDrawing, TheProfileHasOneBandOfApexesAndShowsTheCant) {
    Axis({{0, 0}, {600, 0}, {600, 600}}, 400, 80);
    Railway().SetNadvisanje(Curve(1), 0.085);
    // Up and down by 10 per mille, then a change of 1 per mille, which isn't rounded.
    for (const c_Point2d apex : {c_Point2d(0, 100), {330, 103.3}, {700, 99.6}, {1000, 96.9}})
        Railway().CreateVertLom(nullptr, apex.x, apex.y, 10000);
    Railway().DrawVp();

    EXPECT_EQ(TextsWith("H=").size(), 4u);
    EXPECT_EQ(TextsWith("H=103.3 y=0.5").size(), 1u);
    EXPECT_EQ(TextsWith("h=85 mm").size(), 1u);
    // Only the apex at 330 is rounded. Its tangent is 10000 * 0.01 = 100 m along the grade, and
    // 99.995 m measured along the stations.
    ASSERT_EQ(TextsWith(" t=").size(), 1u);
    const AcDbText& measures = *TextsWith(" t=")[0];
    EXPECT_EQ(measures.textString(), "R=10000 t=99.995");
    EXPECT_NEAR(measures.alignmentPoint().x, 329, 1e-9);

    Railway().EraseDrawing();
    EXPECT_TRUE(TextsWith("H=").empty());
}

TEST_F(RailwayDrawing, TheProfilesTableCanShowTheFormationUnderTheTrack) {
    Ground(
        {-100, -100}, {300, 100}, [](double, double) { return 100; }, 100);
    Axis({{0, 0}, {100, 0}});
    GradeLine({{0, 103}, {100, 103}});
    Sections(20);
    Railway().ChangeVpTabela()->emplace_back(ProfileBand::PlanumHeight, "Planum", "VpvPlanum", 2, 4, 2);
    Railway().DrawVp();
    // 0.392 of rail and sleeper, 0.3 of ballast under the rail, and 5 % over the 0.75 m from there.
    EXPECT_EQ(TextsWith("102.27").size(), 6u);
}

}  // namespace
