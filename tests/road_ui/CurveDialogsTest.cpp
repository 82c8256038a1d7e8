/*
 * Runs the dialogs for curves of the axis and for the grade line with typed input, and checks the
 * road, the printed messages and the undo steps afterwards. CurveSheet opens the sheet for the
 * middle apex of a curved road, where geometry, widening and cross-fall are edited together and
 * take effect with OK. GradeLineDialogs works on a grade line of three apexes over level ground.
 * ApexConditions, which finds an apex from a path and a condition, is also checked alone.
 */
#include "alignment/ground/TerrainLine.h"
#include "platform/os/Clipboard.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/sections/BoundLines.h"
#include "road/ui/curves/ApexConditions.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/widening/Widening.h"
#include "tests/road_ui/TestEditing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

class CurveSheet : public Editing {
protected:
    CurveSheet() { site.LayCurvedRoad(); }

    void Open(std::deque<UserInput> inputs) {
        Run([&](c_RuRdRoadObject& road) { EditOsKrivina(road, site.Curve(1)); }, std::move(inputs));
    }
    // Null as long as the curve has no widening, which the tests use to see that a record has come
    // or gone.
    const c_RuRdRazsiritev* Widening() const { return Road().GetRazsiritve().FindRazsiritev(&site.Curve(1)); }
    c_RuRdPrecniSklonKrivina CrossFall() const {
        c_RuRdPrecniSklonKrivina record;
        EXPECT_TRUE(Road().GetPrecniSklonKrivineRecord(&site.Curve(1), record));
        return record;
    }
};

TEST_F(CurveSheet, ChangesACurveFromTheEditorAsOneStep) {
    const std::string before = RecordOf(Axis());
    // The length of a transition is its parameter squared over the radius: 100 * 100 / 200 = 50.
    // The exit isn't touched and keeps its 30 m.
    Run(EditPlanCommand, {"280,20", "Numeric", "@set entryByParameter on", "@set entryParameter 100",
                          "@set radius -5", "@refused ok", HasFocus("radius"), "@set radius 200",
                          Shows("entry", "50.000"), "@set x 310", "@ok", Esc});
    EXPECT_TRUE(IsAt(*ApexOf(&site.Curve(1)), {310, 0}));
    EXPECT_EQ(site.Curve(1).GetRadij(), 200);
    EXPECT_EQ(site.Curve(1).GetDolzinaPrehodnice1(), 50);
    EXPECT_EQ(site.Curve(1).GetDolzinaPrehodnice2(), 30);

    // A single Undo has to bring back radius, transition and place together, down to the same
    // record.
    Run(EditPlanCommand, {"Undo", Esc});
    EXPECT_EQ(RecordOf(Axis()), before);
}

TEST_F(CurveSheet, KeepsTheEnteredLengthsOfShortenedTransitions) {
    // Transitions of 30 m don't fit a radius of 10 m. They are shortened for the axis, but the
    // sheet still shows what was entered, and a larger radius gets the full length back.
    Open({"@set radius 10", "@ok"});
    ASSERT_TRUE(site.Curve(1).AreTransitionsShortened());
    Open({Shows("entry", "30.000"), "@set radius 100", "@ok"});
    EXPECT_EQ(site.Curve(1).GetDolzinaPrehodnice1(), 30);
}

// The arc of 200 m is 80 m long, and a straight leads on from it.
TEST_F(CurveSheet, SaysThatAnAxisTurnsWhereItBeginsWithinAnArcOfAnotherRadius) {
    const std::string turned = "The axis begins in another direction now";
    // This curve lies between straights, so another radius leaves the direction at both ends as it
    // was.
    Open({"@set radius 120", "@ok"});
    EXPECT_FALSE(Printed(turned));

    Axis().DeleteAll();
    c_Arc2d arc;
    // 0.4 radians at 200 m make the 80 m. The arc ends at (77.884, 15.788), and the apex added
    // below lies 200 m farther along the tangent there.
    arc.Set({0, 200}, 200, -std::numbers::pi / 2, -std::numbers::pi / 2 + 0.4, 2);
    Axis().InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
    site.Axis({{77.884 + 184.212, 15.788 + 77.884}});
    Run([&](c_RuRdRoadObject& road) { EditOsKrivina(road, site.Curve(0)); }, {"@set radius 260", "@ok"});
    ASSERT_EQ(site.Curve(0).GetRadij(), 260);
    // The straight behind the arc holds the direction at the end, so the change of radius turns
    // the beginning alone.
    EXPECT_TRUE(Printed(turned));
    EXPECT_FALSE(Printed("The axis ends in another direction"));
}

TEST_F(CurveSheet, HasNoLengthForAParameterWithoutARadius) {
    // Without a radius the parameter squared can't be divided by it, so 50 is refused. Zero is
    // taken and means no transition.
    Open({"@set exitByParameter on", "@set exitParameter 50", "@set radius 0", "@refused ok",
          HasFocus("exitParameter"), "@set exitParameter 0", "@ok"});
    EXPECT_EQ(site.Curve(1).GetEnteredExitLength(), 0);
}

TEST_F(CurveSheet, AWideningComesAndGoesOnlyWithOk) {
    // Turning the page must not store anything yet, so Cancel still leaves the road without a
    // widening.
    Open({"@set inner 0.8", "@page Cross-fall", "@cancel"});
    EXPECT_EQ(Widening(), nullptr);

    // A run can't be entered while there is an exit transition, as the width then grows along
    // that. The ratio takes blanks around its colon but no negative part.
    Open({"@set inner 0.8", CanUse("exitRun", false), "@set exit 0", "@set exitRun 20", "@set exitRatio 1:-3",
          "@refused ok", HasFocus("exitRatio"), "@set exitRatio 1 : 3", "@ok"});
    ASSERT_NE(Widening(), nullptr);
    const WideningValues expected{.inner = 0.8, .exit = {20, 1, 3}};
    EXPECT_EQ(Widening()->GetValues(), expected);
    EXPECT_GT(Road().GetDodatnaOsCount(), 0);

    Open({"@set inner 0", "@page Cross-fall", "@cancel"});
    ASSERT_NE(Widening(), nullptr);
    EXPECT_EQ(Widening()->GetValues(), expected);

    // A widening of zero takes away the record and the additional axes with it.
    Open({"@set inner 0", "@ok"});
    EXPECT_EQ(Widening(), nullptr);
    EXPECT_EQ(Road().GetDodatnaOsCount(), 0);
    // With a length but no ratio, the run lies wholly on the straight, as 0:1.
    Open({"@set inner 0.8", "@set exit 0", "@set exitRun 20", "@ok"});
    ASSERT_NE(Widening(), nullptr);
    EXPECT_EQ(Widening()->GetValues().exit, (WideningRun{20, 0, 1})) << "a run isn't a step";
}

TEST_F(CurveSheet, NamesAGradeLineWhoseEdgeIsWidenedAlsoWhenTheRadiusChangesToo) {
    LayGradeLine(*Road().AddDodatnaNiveleta("Rob"), {{0, 102}, {Road().GetOsEndStac(), 106}});
    BindToLine(Road(), "Rob", AdditionalLine::GradeLine,
               {Road().GetPrElemTipMap().FindByName("ASFALT")->id, 7}, 0);
    // Another radius alone doesn't move the edge away from the axis, so the grade line bound to it
    // isn't named. With the outer widening it is.
    Open({"@set radius 99", "@ok"});
    EXPECT_FALSE(Printed("the edge lies farther out or in"));
    Open({"@set outer 0.8", "@set radius 98", "@ok"});
    EXPECT_TRUE(Printed("the edge lies farther out or in"));
}

TEST_F(CurveSheet, UndoGivesBackWhatTheRoadHoldsForTheCurve) {
    Open({"@set inner 0.8", "@ok"});
    // Changes widening, radius and cross-fall in one go, so one Undo has to return all three.
    Open({"@set inner 1.2", "@set radius 150", "@page Cross-fall", "@set manual on", "@set slope 4", "@ok"});
    Run(EditPlanCommand, {"Undo", Esc});
    EXPECT_EQ(site.Curve(1).GetRadij(), 100);
    EXPECT_EQ(Widening()->GetValues(), WideningValues{.inner = 0.8});
    EXPECT_TRUE(CrossFall().computed);

    // Deleting the curve takes its widening along. Undo brings back the record and also the axes
    // built from it.
    Run(EditPlanCommand, {"Delete", "280,20", "@esc", "Undo", Esc});
    ASSERT_NE(Widening(), nullptr);
    EXPECT_EQ(Widening()->GetValues(), WideningValues{.inner = 0.8});
    EXPECT_GT(Road().GetDodatnaOsCount(), 0);

    // The step left is the first one, which made the widening.
    Run(EditPlanCommand, {"Undo", Esc});
    EXPECT_EQ(Widening(), nullptr);
    EXPECT_EQ(Road().GetDodatnaOsCount(), 0);
}

// The slope is calculated anew from the radius in the field, before OK, and can't be typed while
// it is automatic. Cancel then discards the radius.
TEST_F(CurveSheet, TheAutomaticCrossFallFollowsARadiusThatIsOnlyTyped) {
    Open({"@set radius 5000", "@page Cross-fall", Shows("slope", "2.500"), CanUse("slope", false),
          "@page Geometry", "@set radius 20", "@page Cross-fall", Shows("slope", "7.000"), "@cancel"});
}

TEST_F(CurveSheet, CarriesTheRunsIntoTheRoadsCrossFalls) {
    // The smaller sheets pass their values to the curve's sheet with their own OK. The run before
    // the curve is cancelled, so it has to stay off in the record.
    Open({"@page Cross-fall",
          "@set manual on",
          "@set slope 4",
          "@set roofAfter on",  //
          "@press runAfter",
          "@set ownRun on",
          "@set length -1",
          "@refused ok",
          "@set length 40",
          "@set atArc on",
          "@ok",  //
          "@press runBefore",
          "@set ownRun on",
          "@cancel",  //
          "@press straight",
          "@set change on",
          "@set distance 50",
          "@set slope -2",
          "@set length 20",
          "@ok",
          "@ok"});
    const c_RuRdPrecniSklonKrivina record = CrossFall();
    EXPECT_EQ(record.runExit, (c_RuRdVjcPodaljsaj{true, 40, RunPlacement::AtArc}));
    EXPECT_FALSE(record.runEntry.on);
    EXPECT_TRUE(record.roofAfter);
    double left = 0, right = 0;
    Road().GetPrecniSkloniAtStac(site.Curve(1).GetStacKoncaLoka(), &left, &right);
    EXPECT_NEAR(left, 4, 1e-9);
    // The change begins 50 m behind the curve and takes 20 m, so -2 % is reached at 70 m.
    Road().GetPrecniSkloniAtStac(site.Curve(1).GetEndStac() + 70, &left, &right);
    EXPECT_NEAR(left, -2, 1e-9);
}

TEST_F(CurveSheet, OpensFromTheListWhichThenShowsTheChange) {
    Run(OpenDlgRdOsListKrivin,
        {"@select rows #2", "@open rows", "@set radius 123", "@ok", "@press copy", "@ok"});
    const std::string copied = GetClipboard().Text().value_or("");
    // A heading and one line for each of the three apexes.
    EXPECT_EQ(std::ranges::count(copied, '\n'), 4);
    EXPECT_NE(copied.find("123"), std::string::npos) << copied;
}

TEST_F(CurveSheet, TakesNoRadiusForAnEndOfTheAxis) {
    // The first and last apex can be moved, but no curve is possible there.
    for (const char* end : {"@select rows #1", "@select rows #3"})
        Run(OpenDlgRdOsListKrivin, {end, "@open rows", CanUse("x", true), CanUse("radius", false),
                                    CanUse("entry", false), CanUse("exitByParameter", false), "@ok", "@ok"});
}

TEST(ApexConditions, FindTheApexOnEachPath) {
    using enum ApexPath;
    using enum DataType;
    // Up at 2 % and down at 1 %.
    const ApexConditions crest{c_Point2d(0, 100), {200, 104}, c_Point2d(500, 101)};
    // Most paths need one step: up 3 % from (0, 100) gives 106 at station 200. Two lines may also
    // have to meet: 1 % from (0, 100) crosses the extended line after the apex, which falls by 1 %
    // to (500, 101), at (300, 103).
    const struct {
        ApexPath path;
        DataType condition;
        double value;
        c_Point2d apex;
    } cases[] = {
        {KeepStation, GradeBefore, 3, {200, 106}},        {KeepStation, GradeAfter, -2, {200, 107}},
        {KeepHeight, GradeBefore, 4, {100, 104}},         {KeepHeight, GradeAfter, -3, {400, 104}},
        {AlongPrevious, Station, 300, {300, 106}},        {AlongPrevious, GradeLineHeight, 101, {50, 101}},
        {AlongPrevious, GradeAfter, 0, {50, 101}},        {AlongNext, GradeBefore, 1, {300, 103}},
        {AlongNext, GradeLineHeight, 105.5, {50, 105.5}},
    };
    for (const auto& [path, condition, value, apex] : cases)
        EXPECT_TRUE(IsAt(crest.Solve(path, condition, value).value(), apex));
    // A line of 2 % through the next apex is parallel to the one before and never meets it.
    EXPECT_FALSE(crest.Solve(AlongPrevious, GradeAfter, 2));

    // The first apex has nothing before it, so only the grade after can be asked for, and the path
    // along the previous line leads nowhere.
    const ApexConditions first{{}, {0, 100}, c_Point2d(200, 104)};
    EXPECT_EQ(first.On(KeepStation), c_DataDescArray{GradeAfter});
    EXPECT_FALSE(first.Solve(AlongPrevious, Station, 10));
}

class GradeLineDialogs : public Editing {
protected:
    GradeLineDialogs() {
        site.Ground(
            {-50, -50}, {550, 50}, [](double, double) { return 100; }, 100);
        site.Axis({{0, 0}, {500, 0}});
        site.GradeLine({{0, 100}, {200, 104}, {500, 101}});
    }

    c_RuMnAlignment& GradeLine() const { return Road().GetNiveleta(); }
};

TEST_F(GradeLineDialogs, CalculateAnApexWithoutRoundingIt) {
    Road().SetStacOffset(1000);
    // Compute without a chosen condition moves the focus there. Then 4 m of height at 3 % take
    // 133.33 m, and the full value has to survive the rounded field. Typed stations include the
    // offset, so 1600 lies beyond the last apex at 1500.
    Run(OpenDlgRdVpListKrivin,
        {"@select rows #2", "@open rows", "@set keepHeight on", "@press compute", HasFocus("condition"),
         "@set condition Grade before", "@set value 3", "@press compute", "@set radius 1500", "@ok",  //
         "@open rows", "@set station 1600", "@refused ok", HasFocus("station"), "@cancel", "@ok"});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {400.0 / 3, 104}, {500, 101}}, 1e-9));
    EXPECT_EQ(GradeLine().GetKrivinaAt(1)->GetRadij(), 1500);
}

// 1 % from (0, 100) up to the typed height, and from there to the typed station.
TEST_F(GradeLineDialogs, CalculateWithWhatTheFieldsSay) {
    // The typed 103 counts, not the stored 104: 3 m at 1 % put the apex at 300.
    Run(OpenDlgRdVpListKrivin,
        {"@select rows #2", "@open rows", "@set height 103", "@set keepHeight on",
         "@set condition Grade before", "@set value 1", "@press compute", "@ok", "@ok"});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {300, 103}, {500, 101}}, 1e-9));
    Run(OpenDlgRdVpListKrivin,
        {"@select rows #2", "@open rows", "@set station 150", "@set keepStation on",
         "@set condition Grade before", "@set value 2", "@press compute", "@ok", "@ok"});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {150, 103}, {500, 101}}, 1e-9));
}

TEST_F(GradeLineDialogs, AddAndDeleteApexes) {
    Road().ChangeNastavitve()->SetDouble(Setting::NewVerticalRadius, 900);
    // An empty new apex is refused. Once complete, it is put in by its station, between 200 and
    // 500, and takes its radius from the settings.
    Run(OpenDlgRdVpListKrivin, {"@press new", "@refused ok", HasFocus("station"), "@set station 350",
                                "@set height 99", "@ok", "@ok"});
    EXPECT_EQ(GradeLine().GetKrivinaAt(2)->GetRadij(), 900);

    // The button's question is declined and the key's is confirmed, so the two chosen apexes go
    // once.
    site.Answer(MessageAnswer::Cancel);
    site.Answer(MessageAnswer::Ok);
    Run(OpenDlgRdVpListKrivin,
        {"@select rows #2", "@also rows #4", "@press delete", "@key rows Delete", "@ok"});
    EXPECT_TRUE(HasApexes(GradeLine(), {{0, 100}, {350, 99}}));
}

// Of two that wait before the road only the nearer one is listed.
TEST_F(GradeLineDialogs, DeleteTheChosenApexBehindThoseThatWait) {
    while (!GradeLine().IsEmpty()) GradeLine().RemoveKrivinaAt(0);
    // The apex at -80 isn't listed, so the second row is the third apex of the line. Taking the
    // row number as its index would delete the one at -40.
    site.GradeLine({{-80, 100}, {-40, 101}, {200, 104}, {500, 101}});
    site.Answer(MessageAnswer::Ok);
    Run(OpenDlgRdVpListKrivin, {"@select rows #2", "@press delete", "@ok"});
    EXPECT_TRUE(HasApexes(GradeLine(), {{-80, 100}, {-40, 101}, {500, 101}}));
}

TEST_F(GradeLineDialogs, ListNoRadiusWhereThereIsNoCurve) {
    Run(OpenDlgRdVpListKrivin,
        {"@select rows #2", "@open rows", "@set radius 2000", "@ok", "@press copy", "@ok"});
    const std::string copied = GetClipboard().Text().value_or("");
    // The radius column stays empty for the first apex instead of showing a zero.
    EXPECT_NE(copied.find("\n1\t0+000.000\t100.0\t\t\t"), std::string::npos) << copied;
    EXPECT_NE(copied.find("\n2\t0+200.000\t104.0\t2000\t"), std::string::npos) << copied;
}

TEST_F(GradeLineDialogs, KeepRemovedGroundPointsOutUntilAskedNotTo) {
    site.Sections(0);  // the ground has points at each
    // Makes an input that checks the number of points while the dialog is open. It runs after this
    // lambda has returned, so the expected number is captured by value.
    const auto count = [&](int expected) {
        return UserInput([=, this] { EXPECT_EQ(Road().GetVpZemin().GetPoints()->GetCount(), expected); });
    };
    // The step of 100 m gives six points on 500 m. Two are removed and stay out at the next apply;
    // with keepRemoved off they return. At the end no source is chosen, so nothing is left.
    Run(OpenDlgRdVpZemin, {"@set step 0",          "@press apply",     HasFocus("step"),
                           "@set step 100",        "@press apply",     count(6),
                           "@select rows #2",      "@also rows #4",    "@press delete",
                           "@press apply",         count(4),                      //
                           "@set keepRemoved off", "@press apply",     count(6),  //
                           "@press clear",         "@set surface off", "@set points off",
                           "@press apply",         count(0),           "@press close"});
    EXPECT_EQ(site.Messages().size(), 2u);
}

TEST_F(GradeLineDialogs, AskBeforeTheUsersOwnGroundPointsGo) {
    site.Sections(0);
    const c_RuMnVpZemin& ground = Road().GetVpZemin();
    Road().GetVpZemin().AddPoint(
        GetZeminApp()->AddManualTocka(Road().GetDefaultPovrsinaId(), {73, 0, 104}, "", ""));
    // Both questions are declined, so the user's point stays, whether the button or the key asks
    // for the deletion.
    site.Answer(MessageAnswer::Cancel);
    site.Answer(MessageAnswer::Cancel);
    Run(OpenDlgRdVpZemin, {"@set step 100", "@press apply", "@select rows #3", "@press delete",
                           "@key rows Delete", "@select rows #4", "@press delete", "@press close"});
    EXPECT_EQ(ground.GetIncludedIds().size(), 1u);
    // Three deletions were asked for but two messages came, so not every deletion asks.
    EXPECT_EQ(site.Messages().size(), 2u);

    site.Answer(MessageAnswer::Cancel);
    site.Answer(MessageAnswer::Ok);
    // Looks between the two clearings, as the first is declined and has to leave the point in.
    Run(OpenDlgRdVpZemin, {"@press clear", [&] { EXPECT_EQ(ground.GetIncludedIds().size(), 1u); },
                           "@press clear", "@press close"});
    EXPECT_TRUE(ground.GetIncludedIds().empty());
}

}  // namespace
