/*
 * Plays scripted input into the railway's dialogs and then looks at the railway, the undo manager
 * or the drawing. Work opens a sheet for the railway and WorkCurve the dialog of its curve 1; both
 * pass their lines on to Ask. Lines with @ act on the dialog, while Shows, HasFocus and CanUse
 * check it at that point, so the order of the lines is part of the test. Dialogs that end with
 * @cancel are there to show that nothing entered in them stays.
 */
#include "railway/ui/RailwayDialogs.h"

#include "alignment/undo/UndoManager.h"
#include "model/values/Units.h"
#include "platform/database/entities/Texts.h"
#include "road/ui/curves/CurveDialogs.h"
#include "tests/TestDialogs.h"
#include "tests/TestRailway.h"

namespace {

struct RailwayDialogs : TestRailway, testing::Test {
    template <typename... Lines>
    void Work(void (*open)(c_RuRlRailwayObject&), Lines... lines) {
        Ask([&] { open(Railway()); }, lines...);
    }

    template <typename... Lines>
    void WorkCurve(Lines... lines) {
        // EditOsKrivina comes from the road's headers, so the railway's dialogs are registered
        // before it is called. The lines of these tests rely on the field for the cant.
        RegisterRailwayDialogs();
        Ask([&] { EditOsKrivina(Railway(), Curve(1)); }, lines...);
    }

    bool IsWritten(std::string_view part) const {
        return std::ranges::any_of(All<AcDbText>(), [&](const AcDbText* text) {
            return text->textString().find(part) != part.npos;
        });
    }

    // A reference to the live settings, not a copy: after a dialog has closed, the tests read
    // through it what was written.
    const c_RuMnDesignNastavitve& settings = Railway().GetNastavitve();
};

TEST_F(RailwayDialogs, CantIsEnteredInMillimetresWithoutASignAndDrawnAtOnce) {
    Axis({{0, 0}, {600, 0}, {600, 600}}, 400, 80);
    WorkCurve(Shows("cant", "0.000"), "@set cant 50", "@cancel");
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.0);
    // The sign is dropped and millimetres become metres, so -80 is stored as 0.08.
    WorkCurve("@set cant -80", "@ok");
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.08);
    EXPECT_TRUE(IsWritten("h=80 mm"));

    // With three decimals this shows as 80.000. Were the field written back although only the
    // radius was changed, the cant would become 0.08, so the comparison is exact.
    Railway().SetNadvisanje(Curve(1), 0.0800004);
    WorkCurve(Shows("cant", "80.000"), "@set radius 500", "@ok");
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.0800004);
    EXPECT_EQ(Curve(1).GetRadij(), 500);
}

TEST_F(RailwayDialogs, ACantIsUndoneInTheEditor) {
    LayCurvedTrack();
    WorkCurve("@set cant 80", "@ok");
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.08);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.1);
}

TEST_F(RailwayDialogs, TheListOfCurvesOpensTheRailwaysOwn) {
    LayCurvedTrack();
    RegisterRailwayDialogs();
    // Rows are counted from 1 and curves from 0, so row #2 is Curve(1). The first @ok closes the
    // dialog of the curve, the second that of the list.
    Ask([&] { OpenDlgRdOsListKrivin(Railway()); }, "@select rows #2", "@open rows", "@set cant 90", "@ok",
        "@ok");
    EXPECT_EQ(Railway().GetNadvisanje(Curve(1)), 0.09);
}

TEST_F(RailwayDialogs, AWrongCantLeavesTheCurveAsItWas) {
    LayCurvedTrack();
    // The radius is valid and entered first, but the cant isn't a number. As the whole entry is
    // refused, the radius must not have reached the curve by then.
    WorkCurve("@set radius 500", "@set cant much", "@refused ok", HasFocus("cant"), "@cancel");
    EXPECT_EQ(Curve(1).GetRadij(), 400);
}

TEST_F(RailwayDialogs, AnotherTypeOfTransitionMovesTheCurveAndIsUndone) {
    LayCurvedTrack();
    const double length = Railway().GetOsEndStac();
    TransitionType entry{}, exit{};
    WorkCurve(Shows("entryClothoid", "on"), "@set entryParabola on", "@ok");
    Curve(1).GetTipPrehodnic(entry, exit);
    EXPECT_EQ(entry, TransitionType::CubicParabola);
    EXPECT_EQ(exit, TransitionType::Clothoid);
    // With another transition at the entry, the curve has another length, and so has the axis.
    // Undoing must bring back both the type and the geometry.
    EXPECT_NE(Railway().GetOsEndStac(), length);

    c_RuUndoManager::GetInstance()->Undo();
    Curve(1).GetTipPrehodnic(entry, exit);
    EXPECT_EQ(entry, TransitionType::Clothoid);
    EXPECT_NEAR(Railway().GetOsEndStac(), length, 1e-9);
}

TEST_F(RailwayDialogs, BasicValuesWaitForOkAndTheThresholdReachesTheGradeLine) {
    Axis({{0, 0}, {400, 0}});
    Sections(20);
    // The grade changes from +3 to -3 per mille, so by 6. Above the threshold of 2 it is rounded:
    // the tangent is 10000 * 0.006 / 2 = 30 m and the apex is lowered by 30 * 30 / 20000 = 0.045
    // m, to 100.555.
    for (const c_Point2d apex : {c_Point2d(0, 100), {200, 100.6}, {400, 100}})
        Railway().CreateVertLom(nullptr, apex.x, apex.y, 10000);
    // A threshold of -1 already holds back the change of page. The 7 is accepted there, but goes
    // with the @cancel.
    Work(OpenRlNastavitveSheet, Shows("threshold", "2"), "@set threshold -1", "@refused page #2",
         HasFocus("threshold"), "@set threshold 7", "@page #2", Shows("radius", "500.0"), "@page #5",
         CanUse("between", false), "@cancel");
    EXPECT_EQ(settings.GetDouble(Setting::VerticalCurveThreshold), 2);
    double height = 0;
    Railway().GetVisinaNivelete(200, height);
    EXPECT_NEAR(height, 100.555, 1e-5);

    // Now 7 exceeds the change of 6 per mille, so the grade line keeps its sharp apex at 100.6.
    // Numbering from 10 makes the section at 20 m, the second one, P11.
    Work(OpenRlNastavitveSheet, "@set speed 120", "@set offset 1000", "@set firstSection 10",
         "@set threshold 7", "@ok");
    EXPECT_EQ(settings.GetDouble(Setting::DesignSpeed), 120);
    EXPECT_EQ(Railway().GetUnits().stationOffset, 1000);
    EXPECT_EQ(SectionAt(20).GetName(), "P11");
    Railway().GetVisinaNivelete(200, height);
    EXPECT_NEAR(height, 100.6, 1e-9);
}

TEST_F(RailwayDialogs, OnlyAnotherRailwayBecomesANeighbour) {
    RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&RootFolder(), "Cesta"));
    const auto* track = RootFolder().AddObject(std::make_unique<c_RuRlRailwayObject>(&RootFolder(), "Levi"));
    // The choice stays open after the road and after the railway itself, and closes with Levi.
    // Adding once more and cancelling must leave the list as it is.
    Work(OpenRlNastavitvePrecniSheet, CanUse("add", false), "@set show on", CanUse("remove", false),
         "@press add", "@select workspace #1 #1 Cesta", "@ok", "@select workspace #1 #1 Proga", "@ok",
         "@select workspace #1 #1 Levi", "@ok", "@press add", "@cancel", Shows("tracks", "Levi"), "@ok");
    EXPECT_EQ(Messages().size(), 1u);
    EXPECT_TRUE(settings.IsOn(Setting::UseNeighbouringTracks));
    const std::vector<c_RuMnObjectRef> listed = *settings.GetObjectsRefList(Setting::NeighbouringTracks);
    EXPECT_EQ(listed, std::vector{c_RuMnObjectRef(track)});
}

TEST_F(RailwayDialogs, AreasOfTheSectionsCanBeDrawn) {
    Work(OpenRlNastavitvePrecniSheet, "@set areas on", "@ok");
    EXPECT_TRUE(Railway().GetRisiPovrsine());
}

TEST_F(RailwayDialogs, RemovesTheSelectedNeighbourThoughOneBeforeItIsGone) {
    for (const char* name : {"A", "B", "C"}) AddNeighbour({{0, 4}, {200, 4}}, 102).SetName(name);
    // This copy still has the reference to A, and so do the settings after A is removed, while the
    // sheet shows only B and C. C is then the second row but the third reference, so a row can't
    // serve as an index into the list. What must be left are the references to A and B.
    c_RuMnObjectsRefList expected = *settings.GetObjectsRefList(Setting::NeighbouringTracks);
    RootFolder().RemoveObject(expected[0].GetObjectPtr<c_RuMnDesignObject>());
    Work(OpenRlNastavitvePrecniSheet, "@select tracks B", "@press remove", "@set show off", "@cancel");
    EXPECT_TRUE(settings.IsOn(Setting::UseNeighbouringTracks));

    Work(OpenRlNastavitvePrecniSheet, Shows("tracks", "B\nC"), "@select tracks C", "@press remove", "@ok");
    expected.pop_back();
    EXPECT_EQ(*settings.GetObjectsRefList(Setting::NeighbouringTracks), expected);
}

TEST_F(RailwayDialogs, TheWrittenProfileSaysHowFarTheExistingTrackIsShiftedAndLifted) {
    LayStraightRoad();
    Sections(150);
    c_ZeminApp& terrain = *GetZeminApp();
    // The rails are 1.5 m apart with their middle at y = -0.2, to the right of the axis, so the
    // track has to move by -0.2, which is to the left. It is lifted by 102.0 - 101.9 = 0.1, and
    // the pole stands 102.5 - 102.0 = 0.5 above the design level. P1 has no surveyed points, so
    // its columns stay empty.
    for (const auto& [name, point] : {std::pair("GRT1", AcGePoint3d(150, 0.55, 101.9)),
                                      {"GRT1", {150, -0.95, 101.9}},
                                      {"D", {150, -3.1, 102.5}}})
        SectionAt(150).AddTerrainPoint(
            terrain.AddImportedTocka(terrain.EnsureFirstPovrsina(), point, name, {}));
    Work(OpenDlgRlPisaniVzdolzni,
         Shows("rows",
               "Name\tStation\tTrack shift\tExisting rail level\tDesign level\tTrack lift\tPole above the "
               "design level\t"
               "Distance to pole\n"
               "P1\t0+000.000\t\t\t102.0\n"
               "P2\t0+150.000\t-0.2\t101.9\t102.0\t0.1\t0.5\t3.1"),
         "@ok");
}

}  // namespace
