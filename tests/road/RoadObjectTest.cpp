/*
 * Edits a road's axis, settings and tables and compares what the road derives from them: marks,
 * sections, cross falls, widenings and lanes. The road tests each lay a road of their own, change
 * it as a user would, and then read section points or table contents. A subclass that notes its
 * draw calls shows which redraws an edit starts and in what order. Loading is imitated by calling
 * FinishLoading on a road already in memory. The layout of sheets is checked apart, on a bare
 * record.
 */
#include "alignment/route/DistancePoints.h"
#include "alignment/undo/UndoManager.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/SheetLayout.h"
#include "road/widening/Widening.h"
#include "tests/TestRoad.h"
#include "tests/alignment/TestAlignments.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/SectionsToRedraw.h"

namespace {

// Notes what it is asked to draw.
class WatchedRoad : public c_RuRdRoadObject {
public:
    using c_RuRdRoadObject::c_RuRdRoadObject;

    void DrawOs(bool) override { drawn += "plan "; }
    void DrawVp() override { drawn += "profile "; }
    bool DrawPrecniAt(c_RuMnPrProfilDef& section, const c_Transform2d&, bool) override {
        drawn += section.GetName() + " ";
        return true;
    }

    std::string drawn;
};

TEST(RoadObject, ANewOneHasItsTablesAndMarkedPoints) {
    TestRoad site;
    const c_RuRdRoadObject& road = site.Road();
    ASSERT_EQ(road.GetVpTabela().size(), 10u);
    for (const c_RuMnVpTableVrstica& row : road.GetVpTabela()) EXPECT_FALSE(row.title.empty());
    ASSERT_EQ(road.GetPrTabela().size(), 4u);
    EXPECT_EQ(road.GetPrTabela()[1].types.size(), 19u);
    EXPECT_EQ(road.GetPrTabela()[3].types.size(), 1u);
    EXPECT_EQ(road.GetFlagList(MarkedPoints::InPlan).size(), 22u);
    EXPECT_EQ(road.GetFlagList(MarkedPoints::InProfile).size(), 6u);
    EXPECT_TRUE(road.GetFlagList(MarkedPoints::ForStakeOut).HasFlag(road.GetAsfaltTypes().at(0).number, 7));
    EXPECT_EQ(road.GetUnits().Format(1.23456, UnitFor::Coordinates), "1.23");
}

TEST(RoadObject, UnderSectionsWithTwoCarriagewaysTheHeightsOfBothStandUnlessTheUserHasTakenThemOut) {
    TestRoad site;
    site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    // Loading ends twice to show that the surfaces are added once: a second helping would make the
    // count more than 21.
    for (int i = 0; i < 2; ++i) site.Road().FinishLoading();
    for (const c_RuMnPrElemTipId& surface : site.Road().GetAsfaltTypes())
        EXPECT_TRUE(site.Road().GetPrTabela()[0].types.Contains(surface));
    EXPECT_EQ(site.Road().GetPrTabela()[0].types.size(), 21u);
    site.Road().ChangePrTabela()->at(0).types.resize(1);
    site.Road().FinishLoading();
    EXPECT_EQ(site.Road().GetPrTabela()[0].types.size(), 1u);
}

TEST(RoadObject, AnOlderOneShowsTheOuterEdgesOfItsAsphaltFromNowOn) {
    TestRoad site;
    const c_FlagList marks = site.Road().GetFlagList(MarkedPoints::InPlan);
    const c_RuMnVpTableVrsticaList rows = site.Road().GetVpTabela();
    const std::uint32_t asphalt = site.Road().GetAsfaltTypes().at(0).number;
    const auto mark = [&](int point, bool on) {
        site.Road().ChangeFlagList(MarkedPoints::InPlan)->SetFlag(asphalt, point, on);
    };
    // Gives the road the look of an older one: points 4 and 5 marked, 6 and 7 not. Together with
    // the row changed below, FinishLoading has to turn this back into the state of a new road.
    for (const int point : {4, 5}) mark(point, true), mark(point + 2, false);
    site.Road().ChangeVpTabela()->at(8).field = ProfileBand::LeftAsphaltEdge4;
    site.Road().FinishLoading();
    // Compared as multisets, as the marks set anew may stand in another order.
    EXPECT_EQ(std::multiset(marks.begin(), marks.end()),
              std::multiset(site.Road().GetFlagList(MarkedPoints::InPlan).begin(),
                            site.Road().GetFlagList(MarkedPoints::InPlan).end()));
    EXPECT_TRUE(site.Road().GetVpTabela().IsEqual(rows));

    // Here 7 alone is off and 4 and 5 are not marked, so this is not the older pattern and must
    // stay.
    mark(7, false);
    site.Road().FinishLoading();
    EXPECT_FALSE(site.Road().GetFlagList(MarkedPoints::InPlan).HasFlag(asphalt, 7))
        << "the user's own choice";
}

TEST(RoadObject, FollowsAnEditOfItsAxisOnceThatHasEnded) {
    TestRoad site;
    WatchedRoad& road = site.ReplaceRoad<WatchedRoad>("Cesta");
    site.LayStraightRoad();
    const c_RuMnDistancePoint& corner = *road.ChangeDistancePointsSeznam()->AddPoint({100, 10});
    road.GetPrecniToRedrawList().emplace_back(&site.SectionAt(40), c_Transform2d{0, 0, 1, 1});
    road.drawn.clear();

    road.GetOs().BeginUpdate();
    site.MoveApex(0, {-40, 0});
    EXPECT_EQ(road.drawn, "");
    road.GetOs().EndUpdate();
    // With the start 40 m further back, the spot at 40 is now at 80. Sections stand 20 m apart, so
    // P5 (80 / 20 + 1) is drawn where P3 was, and 240 has P13.
    EXPECT_EQ(road.drawn, "plan profile P5 ") << "at the same place in the plan";
    EXPECT_NEAR(corner.stac, 140, 1e-9);
    EXPECT_EQ(site.SectionAt(240).GetName(), "P13");
}

TEST(RoadObject, AnAxisFromAPolylineHasTheCrossFallsAndSectionsOfOneLaidByHand) {
    TestRoad site;
    // The bulge is the tangent of a quarter of the arc's angle, so this is a quarter circle: from
    // (110, 0) to (210, 100) with radius 100, 157.08 m long.
    const double bulge = std::tan(std::numbers::pi / 8);
    site.Road().GetOs().CreateFromPolylineWithUndo(
        {{0, 0, 0, 0}, {110, 0, 0, bulge}, {210, 100, 0, 0}, {210, 200, 0, 0}}, true, true);
    c_RuRdPrecniSklonKrivina crossFall;
    EXPECT_TRUE(site.Road().GetPrecniSklonKrivineRecord(&site.Curve(1), crossFall));
    const double arc = 50 * std::numbers::pi;
    for (const double stac : {0.0, 110.0, 110 + arc, 210 + arc})
        EXPECT_NO_THROW(site.SectionAt(stac)) << stac;
}

TEST(RoadObject, ADrawnSectionThatIsGoneIsNotDrawnAgain) {
    TestRoad site;
    WatchedRoad& road = site.ReplaceRoad<WatchedRoad>("Cesta");
    site.LayStraightRoad();
    auto gone = road.CreatePrProfilDef(0, "Zbrisan", nullptr);
    road.GetPrecniToRedrawList().emplace_back(gone.get(), c_Transform2d{0, 0, 1, 1});
    road.GetPrecniToRedrawList().emplace_back(&site.SectionAt(40), c_Transform2d{0, 0, 1, 1});
    // Destroyed after it was queued: the redraw must pass over it and still come to the section
    // queued behind it.
    gone.reset();
    road.drawn.clear();
    road.RedrawQueuedPrecni();
    EXPECT_EQ(road.drawn, "P3 ");
}

TEST(RoadObject, ACurvesCrossFallFollowsItsRadiusUnlessItWasTyped) {
    TestRoad site;
    site.LayCurvedRoad();
    c_RuRdRoadObject& road = site.Road();
    // Keeps "no value" apart from a fall of 0: the call must succeed in both cases, and a curve
    // without superelevation, as one of the grade line, gives nullopt.
    const auto superelevation = [&](const c_RuMnKrivina& curve) {
        c_RuMnDataVal value;
        EXPECT_TRUE(road.GetPrecniSklonKrivine(curve, DataType::Superelevation, value));
        return value.HasValue() ? std::optional(value.GetDouble()) : std::nullopt;
    };
    const auto setRadius = [&](double radius) {
        EditCurve(road.GetOs(), 1, [&](auto& curve) { curve.SetRadij(radius, true); });
    };
    EXPECT_EQ(superelevation(site.Curve(1)), CalcPrecniSklon(50, 100));
    EXPECT_FALSE(superelevation(*road.GetNiveleta().GetFirstKrivina()));
    setRadius(200);
    EXPECT_EQ(superelevation(site.Curve(1)), CalcPrecniSklon(50, 200));

    road.SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(6));
    setRadius(150);
    ASSERT_TRUE(road.EnsurePrecni(site.SectionAt(260), SectionDetail::Surface));
    const AcGePoint2dArray asphalt = site.Points(260, "ASFALT");
    // 6 % across the 7 m of asphalt is 0.42 m; the value typed above has outlasted the change of
    // radius to 150.
    EXPECT_NEAR(asphalt.back().y - asphalt.front().y, 7 * 0.06, 1e-9);

    road.GetOs().RemoveKrivinaAt(1);
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_EQ(superelevation(site.Curve(1)), 6);
}

TEST(RoadObject, AWideningMovesWithItsCurveAndGoesWithIt) {
    TestRoad site;
    site.LayCurvedRoad();
    c_RuRdRoadObject& road = site.Road();
    road.SetRazsiritev(site.Curve(1), {.inner = 1});
    // Builds the sections anew before it reads the edge. Expected are 3.5 m of lane and 1 m of
    // widening on the inside, the left in this curve, hence -4.5.
    const auto leftEdge = [&] {
        road.RecalcPrecniAll();
        return site.Points(280, "ASFALT").at(0).x;
    };
    EXPECT_NEAR(leftEdge(), -4.5, 1e-3);
    site.MoveApex(2, {290, 300});
    EXPECT_NEAR(leftEdge(), -4.5, 1e-3);
    road.GetOs().BeginUpdate();
    site.MoveApex(1, {305, 0});
    road.GetOs().EndUpdate();
    EXPECT_NEAR(leftEdge(), -4.5, 1e-3);
    // With rebuilding switched off the widening stays where it was while the curve moves on, so
    // the edge must now be off by more than 0.1 m.
    road.ChangeNastavitve()->SetInt(Setting::RebuildWideningAxes, 0);
    site.MoveApex(2, {287, 300});
    EXPECT_GT(std::abs(leftEdge() + 4.5), 0.1);

    road.GetOs().RemoveKrivinaAt(1);
    EXPECT_TRUE(road.GetRazsiritve().GetEntries().empty());
    EXPECT_EQ(road.GetDodatnaOsCount(), 0);
}

TEST(RoadObject, ALaneIsBuiltAfterAnEditAndHasItsOwnCrossFall) {
    TestRoad site;
    site.LayStraightRoad();
    c_RuRdRoadObject& road = site.Road();
    road.AddDodatniPas(Side::Right)
        .SetParameters({&road.GetOs(), 60, true}, {.width = 3,
                                                   .entryTaper = 20,
                                                   .fullWidthLength = 40,
                                                   .exitTaper = 20,
                                                   .hasCrossFall = true,
                                                   .crossFall = -4});
    site.MoveApex(1, {220, 0});
    ASSERT_TRUE(road.EnsurePrecni(site.SectionAt(100), SectionDetail::Whole));
    // Full width reaches from 80 to 120. At 100 the edge is at 3.5 + 3 = 6.5, and its height is
    // 102 + 0.0875 - 0.12 = 101.9675: the carriageway rises by 2.5 % and the lane falls by 4 %.
    EXPECT_LT(site.Points(100, "ASFALT").back().distanceTo({6.5, 102 + 3.5 * 0.025 - 3 * 0.04}), 1e-6);

    c_RuMnAlignment* const axis = road.GetOsAt(0);
    EditCurve(*axis, 0, [](auto& start) { start.SetTeme({50, -3.5}, false); });
    EXPECT_EQ(road.GetOsAt(0), axis);
}

TEST(RoadObject, OffersTheSuperelevationForCurveLabels) {
    TestRoad site;
    c_DataDescArray types;
    FillKrivinaOpisDataTypes(types);
    EXPECT_EQ(std::ranges::count(types, DataType::Radius), 1);
    EXPECT_EQ(types.back(), DataType::Superelevation);
}

TEST(SheetLayout, HasItsFieldsInTheStoredOrder) {
    RecordWriter stored;
    for (const double real : {1, 2}) stored.Real(real);
    // Except for 1, each number occurs once, so an exchange of two fields shows up in the values
    // read.
    for (const int number : {1, 3, 4}) stored.Int32(number);
    for (const double real : {5, 6, 7, 8, 9}) stored.Real(real);
    stored.Int32(10);
    for (const double real : {11, 12, 13}) stored.Real(real);

    c_RuRdProfiliListDesc layout;
    RecordReader in(stored.Data());
    ASSERT_TRUE(layout.Read(in));
    EXPECT_EQ(std::tuple(layout.last, layout.topMargin, layout.columnWidth, layout.rows, layout.sheetWidth),
              std::tuple(4, 6, 9, 10u, 13));
    RecordWriter out;
    layout.Write(out);
    // Equal bytes alone would not reveal a swap made both in reading and in writing; the named
    // fields above do. The bytes in turn cover the fields not named there.
    EXPECT_EQ(out.Data(), stored.Data());
}

}  // namespace
