/*
 * Checks what a road's cross sections hold after a recalculation: the points of asphalt, layers,
 * shoulders and slopes, the heights and areas read from them, the body in plan, and the problems
 * and messages reported. A test lays ground, axis and grade line through the TestRoad base,
 * changes settings, binds edges to additional lines or adds elements to a section, recalculates,
 * and reads the result by station and type name. GoogleTest makes a new fixture for each test, so
 * tests share no road, but the steps within one build on each other. Section points have x growing
 * to the right, while plan lines have y growing to the left, so a line at y = -5 gives an edge at
 * x = 5.
 */
#include "alignment/polylines/StationPolyline.h"
#include "platform/os/Format.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/BetweenSections.h"
#include "road/sections/BoundLines.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/Widening.h"
#include "tests/SameLine.h"
#include "tests/TestRoad.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/SectionsToRedraw.h"

namespace {

using enum SectionProblem;

// TestRoad is the first base, so its road exists before the initializer of the member sections
// asks for it: bases are built in the order listed, and members after them.
struct Recalculation : TestRoad, testing::Test {
    // The name must already be registered, because the lookup's result is dereferenced at once. A
    // test that uses a type of its own has to call GetOrAddType first.
    c_RuMnPrElemTipId TypeOf(std::string_view name) const {
        return Road().GetPrElemTipMap().FindByName(name)->id;
    }

    // Finds the point by its number and not by its place in the line, so corners inserted between
    // others don't shift the result. In the tests below 1 is the crown, 2 and 3 are the left and
    // right edges of the lanes, and 7 is the asphalt's outer edge on the right. The point must
    // exist.
    AcGePoint2d AsphaltPoint(double stac, int id) const {
        return SectionAt(stac).GetProfil().FindPoint({TypeOf("ASFALT"), id})->GetPositionRef();
    }

    // Empty covers two cases that tests needn't tell apart: a type the section can't answer, and
    // an answer that has no value.
    std::optional<double> Value(double stac, DataType type) const {
        c_RuMnDataVal value;
        return SectionAt(stac).GetDataVal(type, value) && value.HasValue() ? std::optional(value.GetDouble())
                                                                           : std::nullopt;
    }

    // One stretch means that the element runs through without a break, and 0 that the road's body
    // has none of it.
    std::size_t BodyStretches(std::string_view type, bool plan = true) const {
        c_RuMnOsTrupElementArray stretches;
        Road().GetOsTrupElements().GetElementsOf(TypeOf(type), stretches, plan);
        return stretches.size();
    }

    bool HasAutomaticSections() const {
        return std::ranges::any_of(sections.Items(), &c_RuMnPrProfilDef::IsAutomatic);
    }

    // Level, so that heights are easily worked by hand.
    void LayRoadWithoutCrossFall() {
        LayStraightRoad();
        // slopeAfter is set besides the value given to TypedCrossFall, and both ends of the axis
        // get the same entry. The surface then lies at the height of the grade line, 102, over its
        // whole width.
        c_RuRdPrecniSklonKrivina level = TypedCrossFall(0);
        level.slopeAfter = 0;
        for (const int end : {0, 1}) Road().SetPrecniSklonKrivine(&Curve(end), level);
    }

    // A reference to the road's own list, so counts and stations read through it are those after
    // the latest edit.
    c_RuMnPrProfilDefSeznam& sections = Road().GetPrProfilDefSeznam();
};

TEST_F(Recalculation, BuildsEachSectionFromWhatHoldsAtItsStation) {
    LayRoadWithoutCrossFall();
    // Three lanes of 3 m make 9 m, 4.5 m on each side of the axis, and the extra width goes to the
    // right side alone: 4.5 + 0.5 = 5.
    Road().ChangeNastavitve()->SetInt(Setting::LaneCount, 3);
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 3);
    Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, 0.5);
    using enum ParameterFolder;
    // The using enum above brings in an enumerator Road, which hides the inherited function of
    // that name for the rest of the block. That is why the calls from here on are written
    // TestRoad::Road().
    c_RuMnAlignment& axis = TestRoad::Road().GetOs();
    // The stretch holds only the section at 100. Its ends at 90 and 110 get no sections of their
    // own, as the count of 11 below shows: 0 to 200 in steps of 20.
    c_RuMnDataValByOdseki& slopes =
        TestRoad::Road().ChangeParameters()->FindFolder({ParameterFolder::Road, Left, Slopes})->GetValues();
    *slopes.AddOdsek({&axis, 90, false}, {&axis, 110, false})->values.FindById(Parameter::FillSlope) =
        c_RuMnDataVal(Parameter::FillSlope, SlopeRatio{1, 1});
    TestRoad::Road().RecalcPrecniAll();

    EXPECT_NEAR(Points(80, "ASFALT").front().x, -4.5, 1e-9);
    EXPECT_NEAR(Points(80, "ASFALT").back().x, 5, 1e-9);
    // Kerb and sidewalk lift the shoulder's edge, 2.5 m beyond the asphalt, by 0.1056.
    EXPECT_NEAR(Points(80, "BREZINA_NASIP_LEVO").back().x, -7 - 2 * 2.1056, 1e-4);
    // At 80 the default slope of 1 : 2 gives -7 - 4.2112 = -11.2112, while here 1 : 1 holds and
    // the toe comes in to -9.1056. The height of 2.1056 is that of the road over the ground, 102 -
    // 100, and the lift.
    EXPECT_NEAR(Points(100, "BREZINA_NASIP_LEVO").back().x, -7 - 2.1056, 1e-4);
    EXPECT_NEAR(SectionAt(100).GetTrupPoints()[0]->x, -9.1056, 1e-4);
    EXPECT_EQ(sections.GetCount(), 11);
    // The change of steepness at 100 doesn't break the slope's body in two.
    EXPECT_EQ(BodyStretches("BREZINA_NASIP_LEVO"), 1u);
    EXPECT_TRUE(FindSectionProblems(TestRoad::Road()).empty());
}

// Takes the counts after one full run as the measure, then mixes an update of the body, a range
// and another full run. A run that added points or sections without removing those of the run
// before would raise the counts.
TEST_F(Recalculation, LeavesNothingBehindHoweverOftenItRuns) {
    LayCurvedRoad();
    Road().RecalcPrecniAll();
    const int points = CountCalculatedPoints();
    const int count = sections.GetCount();
    Road().UpdateOsTrup(true);
    Road().RecalcPrecniRange(std::array{StationRun{100, 300}});
    Road().RecalcPrecniAll();
    EXPECT_EQ(CountCalculatedPoints(), points);
    EXPECT_EQ(sections.GetCount(), count);
    EXPECT_EQ(SectionAt(100).GetProfil().GetReferencedProfilCount(), 1);
    EXPECT_EQ(SectionAt(100).GetName(), "P6");
}

TEST_F(Recalculation, GetsPastASectionThatIsOffTheAxis) {
    LayStraightRoad();
    // The axis ends at 200. The section is made at 190 and then moved to 230, past the end, so the
    // list has to be sorted again: it now belongs behind the one at 200.
    sections.GetAt(sections.AddNamedAtStac("Most", 190))->SetStac(230);
    sections.SortByStac();

    // The ways run in turn on the same road. The body is emptied before each, so the stretch found
    // afterwards comes from that way and not from its predecessor.
    const std::function<void()> ways[] = {
        [&] { Road().UpdateOsTrup(true); },
        [&] {
            // The range reaches past the axis and includes the section at 230, and still has to
            // report success.
            EXPECT_TRUE(Road().RecalcPrecniRange(std::array{StationRun{0, 300}}));
        },
        [&] { Road().RecalcPrecniAll(); }};
    for (const auto& recalculate : ways) {
        Road().GetOsTrupElements().RemoveAll();
        recalculate();
        EXPECT_FALSE(HasAutomaticSections());
        EXPECT_EQ(BodyStretches("ASFALT"), 1u);
    }
    // This section is a plain c_RuMnPrProfilDef that was never added to the list, and CalcPrecni
    // is expected to turn it down with false.
    c_RuMnPrProfilDef plain(&sections, 0, "", &SectionAt(20).GetPosition());
    EXPECT_FALSE(Road().CalcPrecni(plain, false, false));
}

TEST_F(Recalculation, OfARangeLeavesTheOtherSectionsAlone) {
    LayStraightRoad();
    // The ends of a range count as inside: 40 and 80 get asphalt, while 20 and 100 stay empty.
    EXPECT_TRUE(Road().RecalcPrecniRange(std::array{StationRun{40, 80}}));
    for (const double stac : {20, 40, 80, 100})
        EXPECT_EQ(Points(stac, "ASFALT").empty(), stac < 40 || stac > 80) << stac;
    EXPECT_EQ(BodyStretches("ASFALT"), 1u);
    // A range is calculated only as far as its surface, so there is asphalt but no shoulder yet.
    // What needs shoulders or slopes has to ask for a fuller calculation.
    EXPECT_TRUE(Points(60, "BANKINA_LEVO").empty());
}

TEST_F(Recalculation, OfAMotorwayGivesTheBodyOfBothCarriageways) {
    LayCurvedRoad();
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    // No full recalculation comes before this, so the update has to calculate what the body needs
    // by itself. A dual carriageway has its asphalt under two type names, and the name of the
    // single one must yield nothing.
    Road().UpdateOsTrup(false);
    EXPECT_EQ(BodyStretches("AC_LEVO_ASFALT"), 1u);
    EXPECT_EQ(BodyStretches("AC_DESNO_ASFALT"), 1u);
    EXPECT_EQ(BodyStretches("ASFALT"), 0u);
}

// Between those of the two carriageways, which end at the median's drain.
TEST_F(Recalculation, OfAMotorwayGivesTheHeightOfItsBaseCourseAtTheAxis) {
    LayStraightRoad();
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    Road().RecalcPrecniAll();
    // Points run from left to right, so the last one of the left carriageway and the first one of
    // the right carriageway are those beside the median.
    const double left = Points(100, "ACLEVO_TAMPON").back().y,
                 right = Points(100, "ACDESNO_TAMPON").front().y;
    // A missing value becomes 0, far below both heights, and fails the first comparison. The
    // comparisons are strict, so the two carriageways must also differ in height here.
    const double height = Value(100, DataType::BaseCourseHeight).value_or(0);
    EXPECT_GT(height, std::min(left, right));
    EXPECT_LT(height, std::max(left, right));
}

TEST_F(Recalculation, LeavesNothingOfAnotherKindOfCarriageway) {
    LayStraightRoad();
    // Switches there, back and there again, so leftovers are looked for in both directions.
    for (const bool isMotorway : {true, false, true}) {
        Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, isMotorway);
        Road().RecalcPrecniAll();
        // Only the first entry spells out its type, and the braced ones are converted to it. An
        // element must be empty where its kind differs from the road's: TAMPON on a motorway gives
        // true != false.
        for (const auto& [type, isOfMotorway] : {std::pair("TAMPON", false),
                                                 {"TAMPON_VMES", false},
                                                 {"ACLEVO_TAMPON", true},
                                                 {"ACDESNO_TAMPON", true}})
            EXPECT_EQ(Points(100, type).empty(), isMotorway != isOfMotorway) << type;
    }
}

TEST_F(Recalculation, SaysWhereSectionsLackGradeLineOrGround) {
    // The survey ends at 150, and from 100 on it lies too deep for slopes within the 30 m that are sampled.
    Ground(
        {-10, -40}, {150, 40}, [](double x, double) { return x < 95 ? 100 : 70; }, 10);
    // The axis runs along x from 0, so x is the station, and the step in the ground at 95 parts
    // the sections at 80 and 100.
    Axis({{0, 0}, {160, 0}});
    // Starts between the sections at 20 and 40, so 0 and 20 have no height. From 100 on the road
    // is 102 - 70 = 32 m above the ground, for which a slope of 1 : 2 would need 64 m.
    GradeLine({{30, 102}, {160, 102}});
    // The offset belongs to the texts alone: a message says 1+100.000 for what the list of
    // problems has at 100.
    Road().SetStacOffset(1000);
    Ask([&] { Road().RecalcPrecniAll(); });

    const std::vector<SectionProblemRange> expected{
        {NoGradeLine, 0, 20}, {SlopeMissesGround, 100, 140}, {NoGround, 160, 160}};
    EXPECT_EQ(FindSectionProblems(Road()), expected);
    for (const char* said :
         {"Cesta: The cross sections have no grade line between stations 1+000.000 and 1+020.000.",
          "The slopes don't reach the ground between stations 1+100.000 and 1+140.000.",
          "no ground at station 1+160.000."})
        EXPECT_NE(Output().find(said), std::string::npos) << Output();

    // Without a grade line the crown stays at height 0. The value is withheld and EnsurePrecni
    // reports failure, so this 0 isn't taken for a real height.
    EXPECT_EQ(AsphaltPoint(20, 1), AcGePoint2d(0, 0));
    EXPECT_FALSE(Value(20, DataType::LeftAsphaltEdgeHeight));
    EXPECT_FALSE(Road().EnsurePrecni(SectionAt(20), SectionDetail::Surface));
    // A line that began before 40 would climb from height 0 up to the road.
    for (const auto& line : Road().GetOsTrupElements().Get3DLines())
        for (const auto& piece : line.pieces) EXPECT_GE(piece.startStac, 40);
}

TEST_F(Recalculation, NamesWhatWasMadeForAStretchBetweenTwoSections) {
    LayStraightRoad();
    c_RuMnAlignment& axis = TestRoad::Road().GetOs();
    using enum ParameterFolder;
    const auto widen = [&](ParameterFolder side, double from, double to, double width) {
        c_RuMnDataValByOdseki& sidewalk = TestRoad::Road()
                                              .ChangeParameters()
                                              ->FindFolder({ParameterFolder::Road, side, Sidewalk})
                                              ->GetValues();
        sidewalk.AddOdsek({&axis, from, false}, {&axis, to, false})
            ->values.FindById(Parameter::SidewalkWidth)
            ->SetDouble(width);
    };
    widen(Left, 5, 15, 4);     // a yard
    widen(Left, 95, 105, 4);   // the section at 100 has it
    // The stretches on the right leave two gaps. The one from 142 to 158, where the default width
    // holds, lies between the sections at 140 and 160 and is named. The one of 1 cm from 165 to
    // 165.01 isn't.
    widen(Right, 20, 142, 4);  // up to a yard, and on behind it
    widen(Right, 158, 165, 4);
    widen(Right, 165.01, 180, 4);
    // The lane from 64 to 74 misses the sections at 60 and 80, whereas the one from 75 to 85 is
    // met by the section at 80.
    for (const double start : {64, 75})
        TestRoad::Road()
            .AddDodatniPas(Side::Right)
            .SetParameters({&axis, start, true}, {.width = 2, .fullWidthLength = 10});

    // Compared as a vector, so the order counts: by station, whatever the kind of stretch.
    const std::vector<SectionProblemRange> expected{{InNoSection, 5, 15, "Road > Left > Sidewalk"},
                                                    {InNoSection, 64, 74, "Additional lane"},
                                                    {InNoSection, 142, 158, "Road > Right > Sidewalk"}};
    EXPECT_EQ(FindSectionProblems(TestRoad::Road()), expected);
    // One section a metre into each stretch, at 6, 65 and 143, is enough for it to be seen.
    for (const SectionProblemRange& stretch : expected) sections.AddNamedAtStac("", stretch.from + 1);
    EXPECT_TRUE(FindUnseenStretches(TestRoad::Road()).empty());
}

// With a section every 20 m. One right at a bay's end has only the point from which the edge leads out.
TEST_F(Recalculation, NamesALineThatAnEdgeFollowsBetweenTwoSections) {
    LayStraightRoad();
    // Edge 2 is the left one, for lines with positive y, and 3 the right one. The built edges lie
    // at 3.5 m, so where a line touches 3.5 the edge is still in its usual place.
    const auto bind = [&](const char* name, const std::vector<c_Point2d>& line, int edge = 2) {
        LayAxis(*TestRoad::Road().AddDodatnaOs(name), line);
        AddDodatnaOsElementPoint(*TestRoad::Road().ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis,
                                 {TypeOf("ASFALT"), edge}, ElementPointMode::User);
    };
    bind("yard", {{2, 3.5}, {4, 9}, {16, 9}, {18, 3.5}});
    bind("bay", {{40, 3.5}, {42, 6}, {58, 6}, {60, 3.5}});
    // This one too begins and ends at sections, but there the edge is already 6 m out, so both
    // show it. The bay above is back at 3.5 m at 40 and at 60.
    bind("from section to section", {{80, 6}, {100, 6}});
    bind("across a section", {{110, 3.5}, {112, 6}, {128, 6}, {130, 3.5}});
    // Bound before the line that covers it, so the later one holds from 145 to 155, and the
    // sections at 140 and 160 show that. Swapping the two would test something else.
    bind("replaced", {{145, 5}, {155, 5}});
    bind("in its place", {{130, 4}, {170, 4}});
    bind("kerb", {{175, 5}, {182, 5}});
    // Lies between the sections at 180 and 200, but carries on its neighbours with a step of only
    // 1 cm, and those are met by the sections. So it isn't named.
    bind("its middle", {{182, 5.01}, {198, 5.01}});
    bind("its end", {{198, 5}, {205, 5}});
    bind("narrowing", {{60, -3.5}, {65, -2.5}, {75, -2.5}, {80, -3.5}}, 3);
    // Reaches 2.5 m exactly at the section at 100, which therefore shows it. The line above is
    // back at 3.5 m both at 60 and at 80.
    bind("narrower at a section", {{85, -3.5}, {100, -2.5}}, 3);

    const auto nameOf = [](const char* line) { return FormatText("What is bound to the line \"%s\"", line); };
    EXPECT_EQ(FindUnseenStretches(TestRoad::Road()),
              (std::vector<SectionProblemRange>{{InNoSection, 2, 18, nameOf("yard")},
                                                {InNoSection, 40, 60, nameOf("bay")},
                                                {InNoSection, 60, 80, nameOf("narrowing")}}));
}

// The regular sections go back to whole stations. A yard's entry would begin with the next one.
TEST_F(Recalculation, LeavesSectionsWhereAStretchBeginsAndEndsWhenTheRoadAheadGetsLonger) {
    LayStraightRoad();
    const c_RuMnAlignment& axis = TestRoad::Road().GetOs();
    TestRoad::Road()
        .ChangeParameters()
        ->FindFolder({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::Sidewalk})
        ->GetValues()
        .AddOdsek({&axis, 40, true}, {&axis, 60, true});
    // The first move takes the start of the axis far away, and the second brings it to 4 cm before
    // its old place. The stretch keeps its place in the plan and so ends up from 40.04 to 60.04.
    for (const c_Point2d& start : {c_Point2d(-30, 12), c_Point2d(-0.04, 0)}) {
        MoveApex(0, start);
        sections.EndAxisEdits();
    }
    std::vector<double> stations;
    for (const c_RuMnPrProfilDef& section : sections.Items())
        stations.push_back(std::round(section.GetPosition().GetStac() * 100) / 100);
    // The sections at 40 and 60 have given way to those at the ends of the stretch, 4 cm on,
    // instead of standing beside them. The last one is at the new end of the axis.
    EXPECT_EQ(stations, (std::vector<double>{0, 20, 40.04, 60.04, 80, 100, 120, 140, 160, 180, 200, 200.04}));
}

// Sections beyond have no height. The second edit stands for one on another day.
TEST_F(Recalculation, LeavesSectionsWhereTheGradeLineBeginsAndEndsWhenTheAxisGetsLonger) {
    LayStraightRoad();
    TestRoad::Road().GetNiveleta().DeleteAll();
    // The grade line spans the axis exactly. Moving the start 12 m back makes it run from 12 to
    // 212, and moving the end to 205 makes the axis 217 m long, so there is road without height on
    // both sides.
    LayGradeLine(TestRoad::Road().GetNiveleta(), {{0, 102}, {200, 102}}, 0, true);
    MoveApex(0, {-12, 0});
    sections.EndAxisEdits();
    MoveApex(1, {205, 0});
    std::vector<double> withHeight;
    for (const c_RuMnPrProfilDef& section : sections.Items())
        if (double height = 0; section.GetNiveletaHeight(height))
            withHeight.push_back(section.GetPosition().GetStac());
    EXPECT_EQ(withHeight.front(), 12);
    EXPECT_EQ(withHeight.back(), 212);
}

// That keeps its place in the plan, and the bend, which begins 2 cm from there now, needs no other section.
TEST_F(Recalculation, LeavesTheSectionWhereAStretchBeginsWithABendThatIsTouchedUp) {
    LayCurvedRoad();
    // Switching it off first makes the second call a real change, whatever the setting was before.
    sections.SetAtCurveMainPoints(false);
    sections.SetAtCurveMainPoints(true);
    const c_RuMnAlignment& axis = TestRoad::Road().GetOs();
    // Kept as a number from before the edit, while stretch refers to the road's own entry and
    // tells its station anew afterwards. Only so can the two be compared.
    const double bend = Curve(1).GetStac();
    const c_RuMnDataValOdsek& stretch =
        *TestRoad::Road()
             .ChangeParameters()
             ->FindFolder({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::Slopes})
             ->GetValues()
             .AddOdsek({&axis, bend, true}, {&axis, bend + 50, true});
    const int count = sections.GetCount();
    MoveApex(1, {300.02, 0});
    EXPECT_NEAR(stretch.from.GetStac(), bend, 0.001);
    int next = -1;
    // Half a millimetre of tolerance lets only a section right at the beginning of the stretch
    // count, and not one at the bend, 2 cm away.
    EXPECT_GE(sections.FindByStac(stretch.from.GetStac(), next, 0.0005), 0);
    EXPECT_EQ(sections.GetCount(), count);
}

TEST_F(Recalculation, NamesAWallThatHasLostItsPlace) {
    LayStraightRoad();
    Road().RecalcPrecniAll();
    // The wall has a single point, tied to point 2 of the fill slope on the right, so it has a
    // place only while the road lies in fill at this station.
    auto wall = std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("ZID", "ZID", 1));
    wall->AddPoint(
        std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference{TypeOf("BREZINA_NASIP_DESNO"), 2}));
    SectionAt(40).GetProfil().AddElement(std::move(wall));
    // The lambda below edits the grade line without calling a recalculation, so the section has to
    // be on this list for the edit to bring it up to date.
    Road().GetPrecniToRedrawList().emplace_back(&SectionAt(40), c_Transform2d{0, 1000, 1, 1});
    Road().RecalcPrecniAll();
    EXPECT_TRUE(FindSectionProblems(Road()).empty());

    // From fill into cut, and on: it is said once, and by each recalculation.
    const auto lower = [&](double height) {
        Ask([&] {
            EditCurve<c_RuMnKrivVertLom>(Road().GetNiveleta(), 0,
                                         [&](auto& end) { end.SetVisina(height, false); });
        });
        return HasPrinted("Cesta: ZID isn't drawn or counted at station 0+040.000");
    };
    EXPECT_TRUE(lower(90));
    // The road is still in cut after the second edit, so the wall's state hasn't changed and
    // nothing is said again.
    EXPECT_FALSE(lower(89));
    EXPECT_EQ(FindSectionProblems(Road()),
              (std::vector<SectionProblemRange>{{ElementHasNoPlace, 40, 40, "ZID"}}));
    Ask([&] { Road().RecalcPrecniAll(); });
    EXPECT_TRUE(HasPrinted("ZID isn't drawn"));
    // The lost wall is a problem of the element. The section itself was calculated without one, so
    // asking for the section's own problem gives None.
    EXPECT_EQ(FindSectionProblem(SectionAt(40)), None);
}

TEST_F(Recalculation, ARailOnTheShoulderMakesRoomForAWiderCarriageway) {
    LayRoadWithoutCrossFall();
    // From 70 on the right edge of the asphalt lies at 5 m instead of 3.5 m. The section at 40
    // keeps its width and that at 100 gets 1.5 m wider, which is the shift expected at the end.
    LayAxis(*Road().AddDodatnaOs("Rob"), {{70, -5}, {210, -5}});
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis,
                             {TypeOf("ASFALT"), 7}, ElementPointMode::User);
    Road().RecalcPrecniAll();
    const AcGePoint2dArray shoulder = Points(40, "BANKINA_DESNO");
    const AcGePoint2d place = shoulder.front() + (shoulder.back() - shoulder.front()) * 0.25;
    for (const double stac : {40, 100}) {
        auto rail =
            std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("RAIL", "RAIL", 1));
        // The rail for 100 is made from the profile at 40 as well. Its corner has to be held by
        // its relation to the shoulder, since a fixed coordinate would leave it at place.x there.
        rail->AddPoint(MakeCornerOnLine(SectionAt(40).GetProfil(), place, nullptr));
        SectionAt(stac).GetProfil().AddElement(std::move(rail));
    }
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(40, "RAIL"), {place}));
    EXPECT_TRUE(SameLine(Points(100, "RAIL"), {{place.x + 1.5, place.y}}));
}

TEST_F(Recalculation, ABarrierAstrideTheAxisKeepsItsPlaceAndWidthWhenTheMedianGetsWider) {
    LayStraightRoad();
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    // Gives both halves the same width, so the median stays symmetrical to the axis, and
    // recalculates the whole road before it returns.
    const auto recalculateWithMedian = [&](double width) {
        constexpr std::pair<ParameterFolder, Parameter> Halves[] = {
            {ParameterFolder::MedianLeft, Parameter::MedianWidthLeft},
            {ParameterFolder::MedianRight, Parameter::MedianWidthRight}};
        for (const auto& [half, id] : Halves)
            SetConstant({ParameterFolder::Motorway, ParameterFolder::Median, half}, id, width);
        Road().RecalcPrecniAll();
    };
    recalculateWithMedian(2);
    // Each foot stands nearer to an end of the grass than to the axis.
    const AcGePoint2dArray grass = Points(100, "LOCILNI_ZATRAVITEV");
    const AcGePoint2d middle = grass.front() + (grass.back() - grass.front()) * 0.5;
    const c_RuMnPrProfil& section = SectionAt(100).GetProfil();
    auto barrier =
        std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("OGRAJA", "OGRAJA", 1));
    for (const AcGePoint2d& end : {grass.front(), grass.back()})
        barrier->AddPoint(MakeCornerOnLine(section, middle + (end - middle) * 0.7, nullptr));
    // The corners were placed one by one, near opposite ends of the grass, and could part when
    // those ends move out. This ties the feet to each other, so the barrier keeps its width.
    LetFeetStandTogether(*barrier, section);
    SectionAt(100).GetProfil().AddElement(std::move(barrier));

    // Width 2 shows that the barrier stands where it was drawn. Width 3 moves the ends of the
    // grass out, and the feet must stay at 0.7 of the old ends. No middle is added, as it lies at
    // x = 0.
    for (const double width : {2, 3}) {
        recalculateWithMedian(width);
        const AcGePoint2dArray feet = Points(100, "OGRAJA");
        ASSERT_EQ(feet.size(), 2u);
        EXPECT_NEAR(feet[0].x, 0.7 * grass.front().x, 1e-9) << width;
        EXPECT_NEAR(feet[1].x, 0.7 * grass.back().x, 1e-9) << width;
    }
}

TEST_F(Recalculation, AWallBehindASidewalkGoesOnWhereTheCutBecomesAFill) {
    // Beside a road at 100 the ground is 4 m up before 110 and 4 m down behind it, so the section
    // at 40 is in cut and has a berm, and that at 160 is in fill and has a shoulder.
    Ground({-50, -80}, {250, 80}, [](double x, double) { return x < 110 ? 104 : 96; });
    Axis({{0, 0}, {200, 0}});
    GradeLine({{0, 100}, {200, 100}});
    Sections(20);
    Road().RecalcPrecniAll();
    for (const auto& [stac, line, other] :
         {std::tuple(40, "BERMA_DESNO", "BANKINA_DESNO"), {160, "BANKINA_DESNO", "BERMA_DESNO"}}) {
        // Makes sure that the strip which half of the walls refer to is really missing. Otherwise
        // the comparison at the end would prove nothing.
        ASSERT_TRUE(Points(stac, other).empty());
        for (const int end : {1, 2})
            for (const char* const strip : {line, other}) {
                // Strip and number make up the type's name, so the four walls of a section are
                // four types and can be read one by one.
                auto wall = std::make_unique<c_RuMnPrElement>(
                    Road().GetPrElemTipMap().GetOrAddType(strip + std::to_string(end), "ZID", 1));
                wall->AddPoint(
                    std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference{TypeOf(strip), end}));
                SectionAt(stac).GetProfil().AddElement(std::move(wall));
            }
    }
    Road().RecalcPrecniAll();
    for (const auto& [stac, line] : {std::pair(40, "BERMA_DESNO"), {160, "BANKINA_DESNO"}})
        for (const char* const strip : {"BERMA_DESNO", "BANKINA_DESNO"}) {
            // Point 1 of a strip is its first end and 2 its last, and that carries over to the
            // strip which takes the missing one's place: BERMA_DESNO1 stands at 160 on the first
            // point of BANKINA_DESNO.
            EXPECT_EQ(Points(stac, strip + std::string("1")), AcGePoint2dArray{Points(stac, line).front()});
            EXPECT_EQ(Points(stac, strip + std::string("2")), AcGePoint2dArray{Points(stac, line).back()});
        }
}

// A hillside beside the road rises by 1 m every 20 m, and the slopes have a berm every 5 m.
struct CutWithBerms : Recalculation {
    // The ground is at 104 at the start, 109 in the middle and 114 at the end, over a road at 100.
    // Cuts of about 4, 9 and 14 m give slopes with no, one and two berms.
    CutWithBerms() {
        Ground({-50, -80}, {250, 80}, [](double x, double) { return 104 + x / 20; });
        Axis({{0, 0}, {200, 0}});
        GradeLine({{0, 100}, {200, 100}});
        Sections(20);
        const c_RuRdLomiBrezineList berms(3, c_RuRdLomiBrezine{5, 1, 1, 3, 100, 4});
        // Cuts and fills get the same breaks, as one of the tests lifts the road onto an
        // embankment.
        for (const Parameter breaks : {Parameter::CutSlopeBreaks, Parameter::FillSlopeBreaks})
            Default(ParameterFolder::Slopes, breaks).SetLomiBrezine(&berms);
        Road().RecalcPrecniAll();
    }

    // Gives the default, which holds where no stretch says otherwise, as a reference that can be
    // assigned to. It covers the right side only.
    c_RuMnDataVal& Default(ParameterFolder folder, Parameter id) {
        return *Road()
                    .ChangeParameters()
                    ->FindFolder({ParameterFolder::Road, ParameterFolder::Right, folder})
                    ->GetValues()
                    .GetDefaults()
                    .FindById(id);
    }
    // The post hangs on a numbered point of the line and not on a position. The number becomes
    // part of the type's name, so posts on different points can be told apart.
    std::unique_ptr<c_RuMnPrElement> PostOn(int point, std::string_view line = "BREZINA_VKOP_DESNO") const {
        auto post = std::make_unique<c_RuMnPrElement>(
            Road().GetPrElemTipMap().GetOrAddType("POST" + std::to_string(point), "POST", 1));
        post->AddPoint(
            std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference{TypeOf(line), point}));
        return post;
    }
};

TEST_F(CutWithBerms, WhatStandsInTheSlopeOrOnItsBermMakesRoomForAWiderCarriageway) {
    LayAxis(*Road().AddDodatnaOs("Rob"), {{70, -5}, {210, -5}});
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis,
                             {TypeOf("ASFALT"), 7}, ElementPointMode::User);
    Road().RecalcPrecniAll();
    // Piece 0 is the slope up to the berm and 1 the berm itself, because the corners come in order
    // from the road outward.
    const auto middleOf = [&](double stac, int piece) {
        const AcGePoint2dArray slope = Points(stac, "BREZINA_VKOP_DESNO");
        return slope[piece] + (slope[piece + 1] - slope[piece]) * 0.5;
    };
    for (const int piece : {0, 1})
        for (const double stac : {40, 100}) {
            auto post = std::make_unique<c_RuMnPrElement>(
                Road().GetPrElemTipMap().GetOrAddType("POST" + std::to_string(piece), "POST", 1));
            post->AddPoint(MakeCornerOnLine(SectionAt(40).GetProfil(), middleOf(40, piece), nullptr));
            SectionAt(stac).GetProfil().AddElement(std::move(post));
        }
    Road().RecalcPrecniAll();
    // First proves that the berm itself has moved by 5 - 3.5 = 1.5 m. Otherwise posts that never
    // moved could pass.
    ASSERT_NEAR(middleOf(100, 1).x, middleOf(40, 1).x + 1.5, 1e-9);
    for (const int piece : {0, 1})
        for (const double stac : {40, 100})
            EXPECT_TRUE(SameLine(Points(stac, "POST" + std::to_string(piece)), {middleOf(stac, piece)}));
}

TEST_F(CutWithBerms, WhatStandsAtTheTopStandsOnTheGroundInEachSection) {
    // Number 2 names the end of a slope, however many berms lie before it, and not its second
    // corner. At 200 it is the sixth corner in order.
    for (const double stac : {0, 100, 200}) SectionAt(stac).GetProfil().AddElement(PostOn(2));
    Road().RecalcPrecniAll();
    // Each berm adds two corners, hence 2, 4 and 6.
    for (const auto& [stac, corners] : {std::pair(0, 2u), {100, 4u}, {200, 6u}}) {
        const AcGePoint2dArray slope = Points(stac, "BREZINA_VKOP_DESNO");
        ASSERT_EQ(slope.size(), corners);
        EXPECT_NEAR(slope.back().y, 104 + stac / 20., 1e-6);
        EXPECT_EQ(Points(stac, "POST2"), AcGePoint2dArray{slope.back()});
    }
    // The plan shows it there too.
    c_RuMnOsTrupElementArray stretches;
    Road().GetOsTrupElements().GetElementsOf(TypeOf("BREZINA_VKOP_DESNO"), stretches, true);
    ASSERT_FALSE(stretches.empty());
    bool keepsRadius = false;
    // Asks for the line through point 2, the tops. Its last vertex belongs to the section at 200,
    // and its y is the negative of the section's x.
    const c_RuMnAlgnPolyline* const top = stretches.back()->FindPolyline(2, keepsRadius);
    ASSERT_TRUE(top);
    EXPECT_NEAR(top->pointAt(top->numVerts() - 1).y, -Points(200, "BREZINA_VKOP_DESNO").back().x, 1e-6);
}

// Behind the ditch of a cut an embankment's slope is begun too, which never meets the ground.
TEST_F(CutWithBerms, WhatStandsOnAnEmbankmentsBermIsMissingWhereTheRoadIsInACut) {
    for (const auto& [id, value] : {std::pair(Parameter::HasSidewalk, 0),
                                    {Parameter::CutDrainageKind, static_cast<int>(CutDrainage::Ditch)}})
        Default(ParameterFolder::DrainageMode, id) = c_RuMnDataVal(id, value);
    // Lifting the far end to 130 puts the road 16 m over the ground of 114 at 200, while at 0 it
    // stays 4 m under it. So one section is in fill and the other in cut.
    EditCurve<c_RuMnKrivVertLom>(Road().GetNiveleta(), 1, [](auto& end) { end.SetVisina(130, false); });
    // The berm's first corner has number 3 although it comes second in the line, since 1 and 2 are
    // the ends of the slope. Hence index 1 in the comparison below.
    constexpr int Berm = 3;
    for (const double stac : {0, 200}) {
        SectionAt(stac).GetProfil().AddElement(PostOn(Berm, "BREZINA_NASIP_DESNO"));
        // This post stands on the other one and is lost along with it. It has to come second, as
        // PostOn looks up the type POST3, which the call before has registered.
        SectionAt(stac).GetProfil().AddElement(PostOn(1, "POST3"));
    }
    Road().RecalcPrecniAll();
    for (const char* const post : {"POST3", "POST1"})
        EXPECT_EQ(Points(200, post), AcGePoint2dArray{Points(200, "BREZINA_NASIP_DESNO")[1]});
    EXPECT_EQ(FindUnplacedElements(SectionAt(0)), (std::vector<std::string>{"POST3", "POST1"}));
}

// They name the points of a slope by their order: with one berm, number 4 is the end.
TEST_F(CutWithBerms, WhatOlderFilesHaveOnASlopeKeepsItsPlace) {
    const AcGePoint2dArray slope = Points(100, "BREZINA_VKOP_DESNO");
    ASSERT_EQ(slope.size(), 4u);
    for (const int number : {1, 2, 3, 4}) {
        RecordWriter out;
        const auto post = PostOn(number);
        post->Save(out);
        std::string record = out.Take();
        // The version is the record's first byte, so a freshly saved record passes for an older
        // one that counts corners in order. There 2 is the berm's first corner and 4 the end,
        // which are now numbers 3 and 2, so loading has to translate them.
        record.front() = 2;  // the version
        RecordReader in(record);
        ASSERT_TRUE(post->Load(in));
        SectionAt(100).GetProfil().AddElement(post->Clone());
    }
    // The second round shows that a number which was translated once isn't translated again by the
    // next recalculation.
    for (int times = 0; times < 2; ++times) {
        Road().RecalcPrecniAll();
        for (const int number : {1, 2, 3, 4})
            EXPECT_EQ(Points(100, "POST" + std::to_string(number)), AcGePoint2dArray{slope[number - 1]});
    }
}

TEST_F(Recalculation, NoHeightComesFromASectionThatIsOlderThanTheLastChange) {
    LayRoadWithoutCrossFall();
    // Nothing has been calculated yet, so the edge has no height. That of the grade line is there
    // already, because it needs no calculated section.
    EXPECT_FALSE(Value(100, DataType::LeftAsphaltEdgeHeight));
    EXPECT_EQ(Value(100, DataType::GradeLineHeight), 102);
    Road().RecalcPrecniAll();
    EXPECT_EQ(Value(0, DataType::LeftAsphaltEdgeHeight), 102);
    EXPECT_NEAR(*Value(0, DataType::BaseCourseHeight), 102 - 0.65 - 0.14, 1e-9);

    Road().GetNiveleta().DeleteAll();
    GradeLine({{0, 102}, {200, 104}});
    // An empty value passes too, since an empty optional differs from a number. What is ruled out
    // is the old 102.
    EXPECT_NE(Value(100, DataType::RightAsphaltEdgeHeight), 102);
    ASSERT_TRUE(Road().EnsurePrecni(SectionAt(100), SectionDetail::Whole));
    EXPECT_NEAR(*Value(100, DataType::RightAsphaltEdgeHeight), 103, 1e-9);

    // The profile's id serves as a mark for the calculation. The section has been calculated
    // whole, which includes its surface, so the smaller request must keep that result instead of
    // replacing it.
    const c_RuMnBaseObjectId calculated = SectionAt(100).GetCalculation()->GetProfil().GetId();
    ASSERT_TRUE(Road().EnsurePrecni(SectionAt(100), SectionDetail::Surface));
    EXPECT_EQ(SectionAt(100).GetCalculation()->GetProfil().GetId(), calculated);
    // Once a change is recorded, values that come from the calculation are withheld until the
    // section is calculated again.
    Road().MarkChanged();
    EXPECT_FALSE(Value(100, DataType::RightAsphaltEdgeHeight));
    EXPECT_FALSE(Value(100, DataType::FillArea));
}

TEST_F(Recalculation, PointsFollowAdditionalAxesAndGradeLines) {
    LayRoadWithoutCrossFall();
    LayAxis(*Road().AddDodatnaOs("Rob"), {{50, 4}, {150, 6}});
    LayGradeLine(*Road().AddDodatnaNiveleta("Visina"), {{0, 101.5}, {100, 101.7}});
    // The line runs from y = 4 at 50 to 6 at 150, so at 100 the left edge goes to x = -5 and the
    // shoulder ends 2.5 m further out. At 160 the line has ended and the built 3.5 m hold.
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis,
                             {TypeOf("ASFALT"), 2}, 1);
    // At 60 the grade line has risen to 101.5 + 0.2 * 0.6 = 101.62. At 120, behind its end, the
    // edge is back at 102.
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Visina", AdditionalLine::GradeLine,
                             {TypeOf("ASFALT"), 3}, 0);
    Road().RecalcPrecniAll();
    EXPECT_NEAR(AsphaltPoint(100, 2).x, -5, 1e-9);
    EXPECT_NEAR(Points(100, "BANKINA_LEVO").back().x, -7.5, 1e-9);
    EXPECT_NEAR(AsphaltPoint(160, 2).x, -3.5, 1e-9);
    EXPECT_TRUE(SameLine({AsphaltPoint(60, 3), AsphaltPoint(120, 3)}, {{3.5, 101.62}, {3.5, 102}}));

    Road().UpdateOsTrup(false);
    ASSERT_TRUE(Road().EnsurePrecni(SectionAt(100), SectionDetail::Surface));
    EXPECT_NEAR(AsphaltPoint(100, 2).x, -5, 1e-9) << "the quick update passes additional axes over";
}

// The top of a wall follows a churchyard. Its corners are steps from one to the next.
TEST_F(Recalculation, AWallKeepsItsThicknessAndFootWhenItsTopFollowsAGradeLine) {
    LayRoadWithoutCrossFall();
    LayGradeLine(*Road().AddDodatnaNiveleta("Visina"), {{0, 103}, {100, 103}});
    auto wall = std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("ZID", "ZID", 1));
    // As drawn, the corners are (5, 102), (5, 104), (5.4, 104) and (5.4, 102). Each step starts
    // from the corner before it, so with unchanged steps a top lowered by 1 m would push the last
    // corner down to 101.
    c_RuMnPrPointReference corner = wall->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(5, 102));
    for (const AcGeVector2d& way : {AcGeVector2d(0, 2), AcGeVector2d(0.4, 0), AcGeVector2d(0, -2)}) {
        auto step = std::make_unique<c_RuMnPrElemPointVector>(corner);
        step->SetDirection(way);
        step->SetLength(way.length());
        corner = wall->AddPoint(std::move(step));
    }
    // The references are taken now because the wall is handed over to the section right after,
    // which leaves the pointer empty.
    for (const int upper : {2, 3})
        AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Visina", AdditionalLine::GradeLine,
                                 wall->GetPointReference(upper), 0);
    SectionAt(60).GetProfil().AddElement(std::move(wall));
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(60, "ZID"), {{5, 102}, {5, 103}, {5.4, 103}, {5.4, 102}}));

    // Its inner corner steps back as well, and the others go along.
    LayAxis(*Road().AddDodatnaOs("Umik"), {{-10, -6}, {210, -6}});
    auto& followers = *Road().ChangeDodatnaOsElementPoints();
    // Takes away the binding added last, that of corner 3. Corner 2 keeps its bound height of 103
    // and now goes to x = 6 as well. Corner 3 returns to its drawn height of 104 and shifts by the
    // same 1 m, from 5.4 to 6.4.
    followers.pop_back();
    AddDodatnaOsElementPoint(followers, "Umik", AdditionalLine::Axis, {TypeOf("ZID"), 2},
                             ElementPointMode::User);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(60, "ZID"), {{5, 102}, {6, 103}, {6.4, 104}, {6.4, 102}}));
}

// It was drawn from its top, which lies on the ground.
TEST_F(Recalculation, AWallKeepsItsFootWhenItsCornerOnTheGroundFollowsAGradeLine) {
    LayRoadWithoutCrossFall();
    LayGradeLine(*Road().AddDodatnaNiveleta("Visina"), {{0, 101}, {100, 101}});
    auto wall = std::make_unique<c_RuMnPrElement>(Road().GetPrElemTipMap().GetOrAddType("ZID", "ZID", 1));
    // The ground lies at 100, so the top is drawn at (10, 100) and the foot 3 m lower at 97.
    // Raised to 101, the wall must become 4 m high and not lift its foot to 98.
    const c_RuMnPrPointReference top = wall->AddPoint(std::make_unique<c_RuMnPrElemPointIntersect>(
        c_RuMnPrPointReference(TypeOf("OS1"), 1), 10, 0, TypeOf("ZEMIN"), HitSearch::FirstListed,
        HitReach::Upright));
    auto foot = std::make_unique<c_RuMnPrElemPointVector>(top);
    foot->SetDirectionXY(0, -1);
    foot->SetLength(3);
    wall->AddPoint(std::move(foot));
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Visina", AdditionalLine::GradeLine, top,
                             ElementPointMode::User);
    SectionAt(60).GetProfil().AddElement(std::move(wall));
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(60, "ZID"), {{10, 101}, {10, 97}}));
}

TEST_F(Recalculation, ASidewalkGoesWhereItsEdgingIsBoundToGo) {
    LayRoadWithoutCrossFall();
    LayAxis(*Road().AddDodatnaOs("Meja"), {{-10, 6}, {210, 6}});
    LayGradeLine(*Road().AddDodatnaNiveleta("Pragovi"), {{0, 102.2}, {200, 102.2}});
    const c_RuMnPrPointReference outerTop(TypeOf("PLOCNIK_KOCKA_LEVO"), 2);
    auto& followers = *Road().ChangeDodatnaOsElementPoints();
    AddDodatnaOsElementPoint(followers, "Meja", AdditionalLine::Axis, outerTop, ElementPointMode::User);
    Road().RecalcPrecniAll();
    // The height is read from the result, as only the place is bound so far. The sidewalk must end
    // 0.1 m before the line, at -5.9, so that the edging keeps its width up to -6.
    const double width = 0.1, height = Points(100, "PLOCNIK_KOCKA_LEVO")[0].y;
    EXPECT_TRUE(SameLine({Points(100, "PLOCNIK_LEVO").back(), Points(100, "PLOCNIK_KOCKA_LEVO")[1]},
                         {{-6 + width, height}, {-6, height}}));

    // A second binding of the same corner adds the height to the place that the first one gives.
    // The end of the sidewalk rises to 102.2 together with its edging.
    AddDodatnaOsElementPoint(followers, "Pragovi", AdditionalLine::GradeLine, outerTop,
                             ElementPointMode::User);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine({Points(100, "PLOCNIK_LEVO").back(), Points(100, "PLOCNIK_KOCKA_LEVO")[1]},
                         {{-6 + width, 102.2}, {-6, 102.2}}));
}

TEST_F(Recalculation, AnExtraWidthWithAMinusMakesTheLaneNarrowerAtItsCrossFall) {
    LayStraightRoad();
    // Takes half a metre from the lane of 3.5 m. The asphalt's first point and the lane's edge
    // then fall together at -3, on the cross fall of 2.5 % at 102 - 0.075 = 101.925.
    Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthLeft, -0.5);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine({Points(60, "ASFALT").front(), AsphaltPoint(60, 2)},
                         {{-3, 102 - 3 * 0.025}, {-3, 102 - 3 * 0.025}}));
}

// An old pavement that is now wider than the lanes, and now narrower.
TEST_F(Recalculation, AnEdgeFollowsALineInsideOfTheLaneToo) {
    LayRoadWithoutCrossFall();
    // The line steps in from 3.6 to 3.3 m. At 60 the lane keeps its 3.5 m and a strip of 0.1 m is
    // added outside. At 140 the lane's own edge, number 3, comes in with the outer one.
    LayAxis(*Road().AddDodatnaOs("Rob"), {{-10, -3.6}, {100, -3.6}, {100.1, -3.3}, {210, -3.3}});
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis,
                             {TypeOf("ASFALT"), 7}, ElementPointMode::User);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine({AsphaltPoint(60, 3), AsphaltPoint(60, 7)}, {{3.5, 102}, {3.6, 102}}));
    EXPECT_TRUE(SameLine({AsphaltPoint(140, 3), AsphaltPoint(140, 7)}, {{3.3, 102}, {3.3, 102}}));
    EXPECT_NEAR(Points(60, "BANKINA_DESNO").front().x - Points(140, "BANKINA_DESNO").front().x, 0.3, 1e-9);
}

// Whichever was laid first: an edit lays the widening of its bend anew.
TEST_F(Recalculation, AnEdgeFollowsALineInsideOfABendsWideningToo) {
    LayRoadWithoutCrossFall();
    const auto bind = [&](const char* name, double y, int point, int mode) {
        // Removing a line and laying it again puts its binding behind the other's. That is how the
        // second round gets the reverse order.
        Road().RemoveDodatnaOs(name);
        LayAxis(*Road().AddDodatnaOs(name), {{-10, y}, {210, y}});
        AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis,
                                 {TypeOf("ASFALT"), point}, mode);
    };
    // The lane is widened to 3.8 m only if the old pavement reaches that far, as at 3.9. At 3.6
    // its edge falls back to the built 3.5, and at 3.3 it lies on the pavement's edge.
    for (const auto& [line, laneEdge] : {std::pair(3.3, 3.3), {3.6, 3.5}, {3.9, 3.8}}) {
        SCOPED_TRACE(line);
        for (const bool isWidenedAnew : {false, true}) {
            if (!isWidenedAnew) bind("Widening", -3.8, 3, ElementPointMode::Widening);
            bind("Old pavement", -line, 7, ElementPointMode::User);
            if (isWidenedAnew) bind("Widening", -3.8, 3, ElementPointMode::Widening);
            Road().RecalcPrecniAll();
            EXPECT_TRUE(SameLine({AsphaltPoint(60, 3), AsphaltPoint(60, 7)}, {{laneEdge, 102}, {line, 102}}));
            EXPECT_EQ(Points(60, "BANKINA_DESNO").size(), 2u);
        }
    }
}

TEST_F(Recalculation, AnEdgeFollowsTheLineThatWasBoundLastWhereThatRuns) {
    LayRoadWithoutCrossFall();
    // Neither the last line nor the widest holds throughout. In the first case, at 80, the last
    // line is in its taper at 4 + 3 * 5 / 20 = 4.75, yet the bay's 6 is expected. In the last
    // case, at 60, the later line's 3.5 + 3.5 * 10 / 20 = 5.25 holds against the 6 of the earlier
    // one.
    const struct {
        const char* story;
        std::vector<std::vector<c_Point2d>> lines;
        // From station to the expected distance of the edge from the axis.
        std::map<double, double> edge;
        const char* jump;  // where the last line ends beside the one before
    } cases[] = {
        {"a bay beside an old pavement, laid anew further on",
         {{{-10, -4}, {210, -4}},
          {{30, -4}, {50, -6}, {90, -6}, {110, -4}},
          {{75, -4}, {95, -7}, {130, -7}, {150, -4}}},
         {{20, 4}, {60, 6}, {80, 6}, {100, 7}, {160, 4}},
         nullptr},
        {"an entry lane's taper begins before that of an exit lane has ended",
         {{{10, -3.5}, {30, -6}, {80, -6}, {120, -3.5}}, {{100, -3.5}, {140, -6}, {180, -6}, {200, -3.5}}},
         {{80, 6}, {100, 4.75}, {120, 4.75}, {140, 6}},
         nullptr},
        {"the same, and the road widens between them",
         {{{-10, -3.5}, {100, -3.5}, {120, -4.5}, {210, -4.5}},
          {{10, -3.5}, {30, -6}, {80, -6}, {120, -4.5}},
          {{100, -3.5}, {140, -6.5}, {180, -6.5}, {200, -4.5}}},
         {{80, 6}, {100, 5.25}, {120, 5}, {140, 6.5}},
         nullptr},
        {"the same, and the road gets narrower between them",
         {{{-10, -4.5}, {100, -4.5}, {120, -3.5}, {210, -3.5}},
          {{10, -4.5}, {30, -7}, {80, -7}, {120, -3.5}},
          {{100, -4.5}, {140, -6.5}, {180, -6.5}, {200, -3.5}}},
         {{80, 7}, {100, 5.25}, {120, 5.5}, {140, 6.5}},
         nullptr},
        {"a lane's exit alone, longer",
         {{{10, -3.5}, {30, -6}, {150, -6}, {170, -3.5}}, {{120, -6}, {200, -3.5}}},
         {{40, 6}, {100, 6}, {160, 4.75}},
         nullptr},
        {"another end for a lane",
         {{{10, -3.5}, {30, -6}, {150, -6}, {170, -3.5}}, {{130, -5.5}, {170, -5.5}, {190, -3.5}}},
         {{120, 6}, {140, 5.5}, {160, 5.5}, {180, 4.5}},
         "0+130.000 the line that follows \"Line1\" jumps by 0.50 m to \"Line0\""},
        {"a kerb that is measured anew from near its end on",
         {{{10, -6}, {100, -6}, {120, -5.97}}, {{100, -5.5}, {120, -5.97}, {190, -5.97}}},
         {{80, 6}, {100, 5.5}, {140, 5.97}},
         "0+100.000 the line that follows \"Line1\" jumps by 0.50 m to \"Line0\""},
        {"a lane laid anew, shorter",
         {{{10, -3.5}, {30, -6}, {170, -6}, {190, -3.5}}, {{50, -3.5}, {70, -7}, {130, -7}, {150, -3.5}}},
         {{40, 6}, {60, 5.25}, {100, 7}, {160, 6}},
         "0+150.000 the line that follows \"Line1\" jumps by 2.50 m to \"Line0\""},
    };
    for (const auto& [story, lines, edge, jump] : cases) {
        SCOPED_TRACE(story);
        // The names Line0, Line1 and so on return in each case with other courses, so old bindings
        // are dropped here, and a line is removed before its name is used again.
        Road().ChangeDodatnaOsElementPoints()->clear();
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const std::string name = "Line" + std::to_string(i);
            Road().RemoveDodatnaOs(name);
            LayAxis(*Road().AddDodatnaOs(name), lines[i]);
            AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), name, AdditionalLine::Axis,
                                     {TypeOf("ASFALT"), 7}, ElementPointMode::User);
        }
        Ask([&] { Road().RecalcPrecniAll(); });
        for (const auto& [stac, offset] : edge) EXPECT_NEAR(AsphaltPoint(stac, 7).x, offset, 1e-6) << stac;
        // Checks both ways: a case with a jump must print exactly that text, and one without must
        // print no jump at all.
        EXPECT_EQ(HasPrinted(jump ? jump : "jumps by"), jump != nullptr) << Output();
    }
}

// A square at the height of its houses. The traffic lane beside it stays as it is.
TEST_F(Recalculation, AnAdditionalLaneTiltsAloneToTheGradeLineThatItsEdgeFollows) {
    LayRoadWithoutCrossFall();
    LayGradeLine(*Road().AddDodatnaNiveleta("Visina"), {{0, 101.8}, {100, 101.8}});
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Visina", AdditionalLine::GradeLine,
                             {TypeOf("ASFALT"), 7}, 0);
    // The lane lies from 3.5 to 8.5 m and takes the whole fall of 0.2 m over its own 5 m. The
    // point at 3.5 stays at 102, which it wouldn't if the carriageway tilted as one.
    Road()
        .AddDodatniPas(Side::Right)
        .SetParameters({&Road().GetOs(), 40, true}, {.width = 5, .fullWidthLength = 40});
    Road().UpdateDodatniPasOsi();
    Road().RecalcPrecniAll();
    const AcGePoint2d left(-3.5, 102), right(8.5, 101.8);
    EXPECT_TRUE(SameLine(Points(60, "ASFALT"), {left, left, left, {0, 102}, {3.5, 102}, right, right}));
}

// The old kerb lies 7 cm under the axis. A bay of 5 m is laid there from 40 to 80.
TEST_F(Recalculation, AnAdditionalLaneLiesBesideAnEdgeThatWasGivenItsHeightWhereThereIsNone) {
    // -4 % over 5 m takes 0.2 from 101.93. Without a fall of its own the bay goes on with that of
    // the lanes, 0.07 / 3.5 = 2 %, hence 101.83. With 0.5 m of extra width that is 0.07 / 4 = 1.75
    // %: 102 - 3.5 * 0.0175 = 101.93875 and 101.93 - 5 * 0.0175 = 101.8425.
    const struct {
        double pickedAt;
        std::optional<double> fall;
        double inner, outer;    // edge of the lanes, and of the asphalt
        double extraWidth = 0;  // of the road
        double lineOfBay = 8.5;
    } cases[] = {{20, -4, 101.93, 101.73},
                 {20, {}, 101.93, 101.83},
                 {60, -4, 102, 101.93},
                 {20, {}, 101.93875, 101.8425, 0.5},
                 {20, {}, 101.93, 101.82, 0, 9}};
    LayRoadWithoutCrossFall();
    LayGradeLine(*Road().AddDodatnaNiveleta("Kerb"), {{0, 101.93}, {100, 101.93}});
    c_RuRdDodatniPas& bay = Road().AddDodatniPas(Side::Right);
    for (const auto& [pickedAt, fall, inner, outer, extraWidth, lineOfBay] : cases) {
        SCOPED_TRACE(testing::Message()
                     << pickedAt << " " << fall.value_or(0) << " " << extraWidth << " " << lineOfBay);
        Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, extraWidth);
        // Moves the bay's edge out to 9 m, so the 2 % run over 5.5 m: 101.93 - 0.11 = 101.82. The
        // loop doesn't take this line away again, so a row that uses it has to stay behind those
        // that don't.
        if (lineOfBay != 8.5) {
            LayAxis(*Road().AddDodatnaOs("Bay"),
                    {{40, -3.5}, {41, -lineOfBay}, {79, -lineOfBay}, {80, -3.5}});
            BindToLine(Road(), "Bay", AdditionalLine::Axis, {TypeOf("ASFALT"), 7}, 60);
        }
        bay.SetParameters({&Road().GetOs(), 40, true}, {.width = 5,
                                                        .fullWidthLength = 40,
                                                        .hasCrossFall = fall.has_value(),
                                                        .crossFall = fall.value_or(0)});
        // The station decides which edge is meant. Picked at 20, the height belongs to the edge of
        // the lanes and the bay lies beside it. Picked at 60, it belongs to the edge of the bay,
        // and the lanes stay at 102.
        BindToLine(Road(), "Kerb", AdditionalLine::GradeLine, {TypeOf("ASFALT"), 7}, pickedAt);
        Road().UpdateDodatniPasOsi();
        Ask([&] { Road().RecalcPrecniAll(); });
        EXPECT_NEAR(AsphaltPoint(20, 7).y, 101.93, 1e-9);
        EXPECT_NEAR(AsphaltPoint(60, 3).y, inner, 1e-9);
        EXPECT_NEAR(AsphaltPoint(60, 7).y, outer, 1e-9);
        EXPECT_EQ(HasPrinted("leaves its additional grade line \"Kerb\""), inner == 102) << Output();
    }
}

// 50 cm beside the traffic lane, on either side.
TEST_F(Recalculation, APostThatStandsInAParkingLaneIsNamed) {
    LayRoadWithoutCrossFall();
    Sections(20);
    // The parking lane lies on the right between 3.5 and 5.5 m, so the post at y = -4 stands in
    // it. The one at y = 4 is beside the road on the left and must not be counted.
    for (const double y : {-4.0, 4.0})
        Road().ChangePrometneOznake()->AddSteber(
            std::make_unique<c_RuRdPrometnaOznakaSteber>(Road(), c_Point2d(60, y), c_Point2d(60, 3 * y)));
    Road()
        .AddDodatniPas(Side::Right)
        .SetParameters({&Road().GetOs(), 40, true}, {.width = 2, .fullWidthLength = 40});
    Road().UpdateDodatniPasOsi();
    Ask([&] { Road().RecalcPrecniAll(); });
    EXPECT_TRUE(HasPrinted("stand in a lane: 1, the first at 0+060.000")) << Output();
}

// A lane is 3.5 m wide.
TEST_F(Recalculation, AMarkIsNamedWhoseLaneWasTakenAwayAndNoneThatWasPutBesideItSince) {
    LayRoadWithoutCrossFall();
    const auto paintAt = [&](double x) {
        Road().ChangePrometneOznake()->AddTalnaObelezba(std::make_unique<c_RuRdTalnaObelezba>(
            Road(), "Kolo.dwg", c_Point2d(x, -3), c_Point2d(x + 10, -3)));
    };
    // The order matters. This mark is painted 3 m from the axis while the lane reaches 3.5 m. Then
    // the lane shrinks to 2.5 m, and the mark at 40 is put at the same distance, outside from the
    // start. Only the first is to be named.
    paintAt(60);
    Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, -1);
    paintAt(40);
    Ask([&] { Road().RecalcPrecniAll(); });
    EXPECT_TRUE(HasPrinted("lie beside the road: 1, the first at 0+060.000")) << Output();
}

TEST_F(Recalculation, ALaneTiltsToTheGradeLineThatItsOuterEdgeFollows) {
    LayRoadWithoutCrossFall();
    Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, 0.5);
    LayGradeLine(*Road().AddDodatnaNiveleta("Visina"), {{0, 101.8}, {100, 101.8}});
    // Points 6 and 7 are the outer edges on the left and right. On the right the 0.2 m spread over
    // 3.5 + 0.5 = 4 m, so the lane's edge lies at 102 - 0.2 * 3.5 / 4 = 101.825.
    for (const int edge : {6, 7})
        AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Visina", AdditionalLine::GradeLine,
                                 {TypeOf("ASFALT"), edge}, 0);
    Road().RecalcPrecniAll();
    const AcGePoint2d left(-3.5, 101.8);
    EXPECT_TRUE(SameLine(Points(60, "ASFALT"),
                         {left, left, left, {0, 102}, {3.5, 101.825}, {3.5, 101.825}, {4, 101.8}}));
    // The grade line ends at 100, so at 120 the shoulder begins at 102 again, 0.2 m higher than at
    // 60.
    EXPECT_NEAR(Points(60, "BANKINA_LEVO").front().y - Points(120, "BANKINA_LEVO").front().y, -0.2, 1e-9);
}

// The edge is bound to lines, by station and width beside the built edge, and to level grade lines, in the
// order in which the user does it. From 90 on the median is 25 cm wider.
TEST_F(Recalculation, AMotorwaysCarriagewayOrOnlyItsExitLaneTiltsToTheGradeLineOfTheEdge) {
    LayRoadWithoutCrossFall();
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    for (const Setting width : {Setting::ExtraWidthLeft, Setting::ExtraWidthRight})
        Road().ChangeNastavitve()->SetDouble(width, 2.5);
    Road().RecalcPrecniAll();
    // Measured before the median is widened. The lines are laid relative to this built edge, so
    // from 90 on, where the carriageway lies 0.25 m further out, they reach 0.25 m less beyond it
    // than their numbers say.
    const double inner = Points(100, "AC_DESNO_ASFALT").front().x,
                 built = Points(100, "AC_DESNO_ASFALT").back().x;
    constexpr std::pair<ParameterFolder, Parameter> Halves[] = {
        {ParameterFolder::MedianLeft, Parameter::MedianWidthLeft},
        {ParameterFolder::MedianRight, Parameter::MedianWidthRight}};
    for (const auto& [half, id] : Halves)
        *Road()
             .ChangeParameters()
             ->FindFolder({ParameterFolder::Motorway, ParameterFolder::Median, half})
             ->GetValues()
             .AddOdsek({&Road().GetOs(), 90, false}, {&Road().GetOs(), 200, false})
             ->values.FindById(id) = c_RuMnDataVal(id, inner + 0.25);

    using Line = std::vector<c_Point2d>;
    const Line wedge{{40, 0}, {160, 3.5}}, layBy{{40, 0}, {80, 2.5}, {120, 2.5}, {160, 0}},
        sShaped{{40, 0}, {60, 0.2}, {80, 1}, {100, 3}, {120, 3.75}, {160, 3.75}},
        measured{{0, 0.1}, {25, -0.05}, {35, 3}, {165, 3}, {175, 0.05}, {200, 0.1}},
        strip{{0, 0.8}, {200, 1.2}}, parallel{{0, 3.5}, {200, 3.5}}, ramp{{40, 101.5}, {160, 101.5}},
        longRamp{{0, 101.5}, {200, 101.5}}, own{{0, 101.8}, {200, 101.8}};
    // Where only the exit lane tilts, the lanes stay at 102. Otherwise the fall of 0.2 m spreads
    // over the whole width, 12 m up to the built edge. For the strip at 120 that is 12 + 1.04 -
    // 0.25 = 12.79, and for the wedge 12 + 2.3333 - 0.25 = 14 + 1 / 12.
    const struct {
        const char* what;
        std::vector<Line> lines;
        double lanes;  // their edge at 120, 9.5 m from the median and 2.5 m from the built edge
        double edge;   // the asphalt's outer edge there
        double away;   // that at 180
    } rows[] = {{"wedge", {wedge, ramp}, 102, 101.5, 102},
                {"lay-by with long tapers", {layBy, ramp}, 102, 101.5, 102},
                {"S-shaped", {sShaped, ramp}, 102, 101.5, 102},
                {"grade line bound first", {ramp, wedge}, 102, 101.5, 102},
                {"longer grade line", {wedge, longRamp}, 102, 101.5, 102},
                {"along the whole road", {parallel, longRamp}, 102, 101.5, 101.5},
                {"ramp along a part of the edge's line", {measured, ramp}, 102, 101.5, 102},
                {"no line", {own}, 102 - 0.2 * 9.5 / 12, 101.8, 101.8},
                {"strip", {strip, own}, 102 - 0.2 * 9.5 / 12.79, 101.8, 101.8},
                {"measured with a lay-by", {measured, own}, 102 - 0.2 * 9.5 / 14.75, 101.8, 101.8},
                {"lane drawn later", {own, wedge}, 102 - 0.2 * 9.5 / (14 + 1 / 12.0), 101.8, 101.8},
                {"ramp beside a designed edge", {own, wedge, ramp}, 102 - 0.2 * 9.5 / 12, 101.5, 101.8}};
    int count = 0;
    for (const auto& [what, lines, lanes, edge, away] : rows) {
        SCOPED_TRACE(what);
        Road().ChangeDodatnaOsElementPoints()->clear();
        for (const Line& line : lines)
            for (const auto& [surface, id, sign] :
                 {std::tuple("AC_LEVO_ASFALT", 6, 1), {"AC_DESNO_ASFALT", 7, -1}}) {
                // The counter runs on through the rows, so no name comes twice. Lines of earlier
                // rows stay laid, but the clear above has unbound them.
                const std::string name = "Linija" + std::to_string(++count);
                // Widths beside the edge are a few metres and heights are above 100, so the first
                // value tells the two kinds of line apart.
                const bool isGradeLine = line.front().y > 100;
                if (isGradeLine) LayGradeLine(*Road().AddDodatnaNiveleta(name), line);
                Line beside = line;
                for (c_Point2d& point : beside) point.y = sign * (built + point.y);
                if (!isGradeLine) LayAxis(*Road().AddDodatnaOs(name), beside);
                AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), name,
                                         isGradeLine ? AdditionalLine::GradeLine : AdditionalLine::Axis,
                                         {TypeOf(surface), id}, ElementPointMode::User);
            }
        Road().RecalcPrecniAll();
        const auto left = Points(120, "AC_LEVO_ASFALT"), right = Points(120, "AC_DESNO_ASFALT");
        // The carriageways mirror each other: the edge of the lanes is the second point of the
        // left one and the sixth of the right one.
        EXPECT_NEAR(left[1].y, lanes, 1e-6);
        EXPECT_NEAR(right[5].y, lanes, 1e-6);
        EXPECT_NEAR(left.front().y, edge, 1e-9);
        EXPECT_NEAR(right.back().y, edge, 1e-9);
        EXPECT_NEAR(Points(180, "AC_LEVO_ASFALT").front().y, away, 1e-9);
        EXPECT_NEAR(Points(180, "AC_DESNO_ASFALT").back().y, away, 1e-9);
    }
}

TEST_F(Recalculation, ASideIsBuiltForTheGroundWhereItsWidenedEdgeLies) {
    // In fill, but for the hillside that begins 10 m to the left and is 3 m up at the edge.
    Ground(
        {-50, -50}, {250, 50}, [](double, double y) { return y > 15 ? 105 : 100; }, 10);
    Axis({{0, 0}, {200, 0}});
    GradeLine({{0, 102}, {200, 102}});
    Sections(20);
    LayAxis(*Road().AddDodatnaOs("Rob"), {{50, 16}, {150, 16}});
    AddDodatnaOsElementPoint(*Road().ChangeDodatnaOsElementPoints(), "Rob", AdditionalLine::Axis,
                             {TypeOf("ASFALT"), 2}, 1);
    ASSERT_TRUE(Road().EnsurePrecni(SectionAt(100), SectionDetail::Quantities));
    EXPECT_EQ(FindSectionProblem(SectionAt(100)), None);
    EXPECT_GT(Value(100, DataType::CutArea), 0);

    // The berm ends 2 m beyond the asphalt, 0.1656 over its edge.
    const double edgeHeight = 102 - 16 * 0.025;
    // An empty entry becomes the origin, so a missing point fails the comparison instead of ending
    // the test with an exception.
    EXPECT_NEAR(SectionAt(100).GetTrupPoints()[5].value_or(AcGePoint2d()).x, -18, 1e-9);
    ASSERT_FALSE(Points(100, "BREZINA_VKOP_LEVO").empty());
    // The edge lies at 102 - 0.4 = 101.6, so the slope has 105 - 101.6 - 0.1656 = 3.2344 m to
    // climb and, at 1 : 2, ends at -18 - 6.4688 = -24.4688.
    EXPECT_NEAR(Points(100, "BREZINA_VKOP_LEVO").back().x, -18 - 2 * (105 - edgeHeight - 0.1656), 1e-4);
    AcGePoint2d left, right;
    SectionAt(100).GetCalculation()->GetAsfaltEndPoints(left, right);
    EXPECT_NEAR(left.y, edgeHeight, 1e-9);
}

TEST_F(Recalculation, ASlopeFindsTheGroundFromASidewalkAsTheUserHasChangedIt) {
    LayStraightRoad();
    c_RuMnPrProfilDef& section = SectionAt(100);
    ASSERT_TRUE(Road().CalcPrecni(section, false, false));
    const c_RuMnPrProfil& calculated = c_RuRdPrProfilDef::FromObject(&section)->GetCalculation()->GetProfil();
    // Cloned, since the original belongs to the calculation. The copy is given a rise of 8 %
    // outward and goes into the section's own profile, as a user's edit would.
    auto sidewalk = calculated.FindTmplElement(TypeOf("PLOCNIK_LEVO"))->Clone();
    dynamic_cast<c_RuMnPrElemPointVector&>(*sidewalk->GetLastPoint()).SetDirectionXY(-1, 0.08);
    section.GetProfil().AddElement(std::move(sidewalk));
    // Takes the road past the ground at 100 in steps of 2 cm, where a side changes between fill
    // and cut. The edited sidewalk ends at another height than a calculated one, and the slope
    // must still reach the ground at each step.
    for (double height = 99.7; height < 100.1; height += 0.02) {
        for (const int end : {0, 1})
            EditCurve<c_RuMnKrivVertLom>(Road().GetNiveleta(), end,
                                         [&](auto& gradeBreak) { gradeBreak.SetVisina(height, true); });
        Road().CalcPrecni(section, false, false);
        EXPECT_EQ(FindSectionProblem(section), None) << height;
    }
}

// A groove of 10 cm on either side, 2 m from the crown. The uppermost layer is 5 cm thick, and ends at the
// concrete under the kerb, which comes down by 1 : 1 from the edge 2 cm under the road.
TEST_F(Recalculation, TheLayersOfAsphaltFollowCornersInsertedIntoItsSurface) {
    LayRoadWithoutCrossFall();
    Road().RecalcPrecniAll();
    auto surface = SectionAt(60).GetProfil().FindElementByName("ASFALT")->Clone();
    constexpr int Crown = 1, RightEdge = 3;
    // Corners are listed from left to right, and next is the one that the new corner goes before.
    // Both grooves are drawn from the crown, 2 m across and 0.1 m down.
    for (const auto& [run, next] : {std::pair(-2, Crown), {2, RightEdge}}) {
        auto groove = std::make_unique<c_RuMnPrElemPointVector>(surface->GetPointReference(Crown));
        groove->SetDirectionXY(run, -0.1);
        groove->SetLength(std::hypot(run, 0.1));
        surface->InsertPointBefore(surface->GetPointReference(next), std::move(groove));
    }
    SectionAt(60).GetProfil().AddElement(std::move(surface));
    Road().RecalcPrecniAll();
    const AcGePoint2dArray underside = Points(60, "ASFALTD1");
    ASSERT_EQ(underside.size(), 11u);
    // Under a groove the layer's lower side is at 102 - 0.1 - 0.05 = 101.85. From there it rises
    // towards 101.95 at 3.5 m and meets the concrete, which comes down from (3.5, 101.98), after
    // 0.0321 m: 3.4679 and 101.9479.
    EXPECT_TRUE(SameLine({underside.begin() + 3, underside.end() - 3},
                         {{-3.4679, 101.9479}, {-2, 101.85}, {0, 101.95}, {2, 101.85}, {3.4679, 101.9479}},
                         1e-4));
}

// The user's own corner of the layer stands half a metre beside that under the groove. The groove is filled
// again, or one is made on the other side, which gets the same number.
TEST_F(Recalculation, AnEditedLayerOfAsphaltLosesTheCornerThatIsDeletedFromItsSurface) {
    LayRoadWithoutCrossFall();
    Road().RecalcPrecniAll();
    c_RuMnPrProfil& section = SectionAt(60).GetProfil();
    const auto flat = section.FindElementByName("ASFALT")->Clone();
    constexpr int Crown = 1, RightEdge = 3, UnderGroove = 10;
    // Starts from a new clone of the flat surface each time, so grooves don't add up.
    const auto withGroove = [&](double run, int next) {
        auto surface = flat->Clone();
        auto groove = std::make_unique<c_RuMnPrElemPointVector>(surface->GetPointReference(Crown));
        groove->SetDirectionXY(run, -0.1);
        groove->SetLength(std::hypot(run, 0.1));
        surface->InsertPointBefore(surface->GetPointReference(next), std::move(groove));
        return surface;
    };
    AcGePoint2dArray expected = Points(40, "ASFALTD1");
    // The unedited section at 40 gives the plain layer. The user's corner is drawn 0.5 m across
    // and 0.02 m up from (2, 101.85), and must stay at (2.5, 101.87) when the corner it was drawn
    // from has gone.
    expected.insert(expected.begin() + 5, {2.5, 101.87});
    // Elements of a braced list are const and can't be moved out, so the surface is cloned once
    // more where it is added.
    for (const auto& changed : {flat->Clone(), withGroove(-2, Crown)}) {
        // Drops the edited layer that the round before has left, so that the layer is derived from
        // the surface again.
        section.RemoveFirstTmplElement(TypeOf("ASFALTD1"));
        section.AddElement(withGroove(2, RightEdge));
        Road().RecalcPrecniAll();
        auto layer = section.FindElementByName("ASFALTD1")->Clone();
        auto own = std::make_unique<c_RuMnPrElemPointVector>(layer->GetPointReference(UnderGroove));
        own->SetDirectionXY(0.5, 0.02);
        own->SetLength(std::hypot(0.5, 0.02));
        layer->InsertPointBefore(layer->GetPointReference(RightEdge), std::move(own));
        section.AddElement(std::move(layer));
        Road().RecalcPrecniAll();
        // Nine corners as in the plain layer, one under the groove and one of the user's.
        ASSERT_EQ(Points(60, "ASFALTD1").size(), 11u);

        section.AddElement(changed->Clone());
        Road().RecalcPrecniAll();
        EXPECT_TRUE(SameLine(Points(60, "ASFALTD1"), expected, 1e-6));
    }
}

// As in files of before they did.
TEST_F(Recalculation, TheLayersOfAsphaltStayWhereACornerOfTheSurfaceStandsOnOne) {
    LayRoadWithoutCrossFall();
    Road().RecalcPrecniAll();
    const AcGePoint2dArray layer = Points(60, "ASFALTD1"), base = Points(60, "TAMPON");
    for (const char* line : {"ASFALTD1", "TAMPON"}) {
        SCOPED_TRACE(line);
        c_RuMnPrProfil& profile = SectionAt(60).GetProfil();
        auto surface = profile.FindElementByName("ASFALT")->Clone();
        constexpr int Crown = 1, RightEdge = 3;
        const double depth = profile.FindElementByName(line)->FindPointById(Crown)->GetPositionRef().y - 102;
        // The new corner is found on the layer, while the layer takes its corners from the
        // surface. Each would need the other first, so the layer has to stay as it was without
        // this corner.
        surface->InsertPointBefore(
            surface->GetPointReference(RightEdge),
            std::make_unique<c_RuMnPrElemPointIntersect>(surface->GetPointReference(Crown), 2, depth,
                                                         profile.FindElementByName(line)->GetElemTipId()));
        profile.AddElement(std::move(surface));
        Road().RecalcPrecniAll();
        EXPECT_TRUE(profile.FindElementByName("ASFALT")->IsCalculated());
        EXPECT_TRUE(SameLine(Points(60, "ASFALTD1"), layer));
        EXPECT_TRUE(SameLine(Points(60, "TAMPON"), base));
        // Takes the edited surface away and recalculates, so the next line is tried on the road as
        // it was.
        profile.RemoveElement(profile.FindElementByName("ASFALT")->GetElemTipId());
        Road().RecalcPrecniAll();
    }
}

// At 40 the right edge was moved out to 4 m, and at 80 it was given a fall of 10 % there.
TEST_F(Recalculation, AnEditedCarriagewayFollowsTheRoadsCrossFallWhereItsOwnWasntEdited) {
    LayRoadWithoutCrossFall();
    Road().RecalcPrecniAll();
    const auto edit = [&](double stac, auto change) {
        auto surface = SectionAt(stac).GetProfil().FindElementByName("ASFALT")->Clone();
        change(dynamic_cast<c_RuMnPrElemPointVector&>(*surface->FindPointById(3)));
        SectionAt(stac).GetProfil().AddElement(std::move(surface));
    };
    // At 40 only the width is edited and at 80 only the direction, so each edge keeps one property
    // of its own and takes the other from the road.
    edit(40, [](auto& edge) { edge.SetValue(4); });
    edit(80, [](auto& edge) { edge.SetDirectionXY(1, -0.1); });

    // Changed after the edits. -4 % gives 102 - 3.5 * 0.04 = 101.86 at 20, and 102 - 4 * 0.04 =
    // 101.84 at 40 with its own width. At 80 its own fall holds, 102 - 0.35 = 101.65. The left
    // edge rises to 102.14 in all three.
    c_RuRdPrecniSklonKrivina toTheRight = TypedCrossFall(-4);
    toTheRight.slopeAfter = -4;
    for (const int end : {0, 1}) Road().SetPrecniSklonKrivine(&Curve(end), toTheRight);
    Road().RecalcPrecniAll();
    for (const auto& [stac, right] :
         {std::pair(20, AcGePoint2d(3.5, 101.86)), {40, {4, 101.84}}, {80, {3.5, 101.65}}}) {
        EXPECT_LT(AsphaltPoint(stac, 2).distanceTo({-3.5, 102.14}), 1e-9) << stac;
        EXPECT_LT(AsphaltPoint(stac, 3).distanceTo(right), 1e-9) << stac;
    }
}

TEST_F(Recalculation, EachBreakLineThatIsCrossedGetsAConstructionLine) {
    LayStraightRoad();
    c_PolyLine2d crossings;
    for (const double offset : {-12, 8}) crossings.AddXY(offset, 100);
    SectionAt(40).GetTerrainPoints();  // the ground there is taken now, and not in place of these
    SectionAt(40).SetGroundPolyline(&crossings);
    ASSERT_TRUE(Road().CalcPrecni(SectionAt(40), false, false));
    // The construction lines are numbered in the order of the crossings, so the second one stands
    // at 8.
    EXPECT_EQ(SectionAt(40).GetProfil().GetXlinePosition("PROBJEKTI_2"), 8);
    EXPECT_EQ(SectionAt(40).GetProfil().GetXlinePosition("NIVXLINE1"), 102);
    ASSERT_TRUE(Road().CalcPrecni(SectionAt(60), false, false));
    // Only the section at 40 was given crossings, so the one at 60 must not get such a line.
    EXPECT_FALSE(SectionAt(60).GetProfil().FindElementByName("PROBJEKTI_1"));
}

TEST_F(Recalculation, NamesAWallThatNewSectionsCantTakeOver) {
    Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    Axis({{0, 0}, {200, 0}});
    GradeLine({{0, 102}, {200, 102}});
    Sections(100);
    const c_RuMnPrElemTipId wall = Road().GetPrElemTipMap().GetOrAddType("Zid", "ZID", 1);
    // The walls at 0 and 100 stand on the same side of the road, and the one at 200 on the other.
    for (const auto& [stac, offset] : {std::pair(0, 10.0), {100, 10.0}, {200, -10.0}}) {
        auto element = std::make_unique<c_RuMnPrElement>(wall);
        element->AddFixedPoints(std::vector<AcGePoint2d>{{offset, 101}, {offset, 103}});
        SectionAt(stac).GetProfil().AddElement(std::move(element));
    }
    // Puts new sections between the three. Those from 20 to 80 have the same wall on both sides
    // and take it over. From 120 to 180 the neighbours disagree, so the wall ends there, and the
    // gap is reported as one range.
    Sections(20);
    EXPECT_TRUE(SectionAt(60).GetProfil().FindTmplElement(wall));
    EXPECT_EQ(FindSectionProblems(Road()),
              (std::vector<SectionProblemRange>{{ElementEndsBetween, 120, 180, "Zid"}}));
}

}  // namespace
