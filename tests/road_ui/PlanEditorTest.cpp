/*
 * Drives the commands that lay and change a road's axis in plan, with typed points, keywords and
 * picked entities in place of a user, and compares the result with geometry worked out by hand.
 * The fixture's helpers lay the axes that many tests start from, such as two opposite right-angled
 * curves or a pair of hairpins. Laying adds to the axis that is there, so it is emptied before
 * another is laid. Results are compared by apexes, radii and lengths or, where nothing may have
 * changed, by the full record of the axis.
 */
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/Turns.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Format.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/sewer/SewerObject.h"
#include "road/ui/editors/ArcJig.h"
#include "road/ui/editors/PlanEditor.h"
#include "road/widening/Widening.h"
#include "tests/road_ui/TestEditing.h"
#include "xsection/stations/SectionsToRedraw.h"

namespace {

class PlanEditor : public Editing {
protected:
    void Edit(std::deque<UserInput> inputs) { Run(EditPlanCommand, std::move(inputs)); }

    // To the left and then to the right; with side -1, mirrored.
    void LayReverseCurves(double radius, double transition = 0, double side = 1) {
        // Apexes are 400 m apart, so with no transitions the straight between the curves is 400
        // less twice the radius: 200 m at radius 100 and 100 m at 150.
        Axis().DeleteAll();
        site.Axis({{0, 0}, {400, 0}, {400, 400 * side}, {800, 400 * side}}, radius, transition);
    }

    double Straight() const {
        double length = NAN;
        Axis().GetPremaMedKrivinami(&site.Curve(1), &site.Curve(2), length);
        return length;
    }

    // Every 20 m, and its end.
    std::vector<c_Point2d> PointsAlongAxis() const {
        std::vector<c_Point2d> points;
        for (double stac = 0; stac < Axis().GetEndStac(); stac += 20)
            Axis().GetPointAtStac(stac, points.emplace_back());
        points.push_back(*ApexOf(Axis().GetLastKrivina()));
        return points;
    }

    // An arc of radius 300 runs into one of radius 100 inside it, whose circle is 1 m short of touching.
    void LayCompoundCurve() {
        // A null neighbour puts each arc at the end of the axis so far, so start point, arcs and
        // end point have to be laid in this order.
        site.Axis({{-300, 0}});
        c_Arc2d larger, smaller;
        larger.Set({0, 300}, 300, 4.8, 6.0, c_Arc2d::CounterClockwise);
        smaller.Set({199, 300}, 100, 0.4, 1.5, c_Arc2d::CounterClockwise);
        for (const c_Arc2d& arc : {larger, smaller})
            Axis().InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
        site.Axis({{-300, 400}});
    }

    // To the left and then to the right, by so many degrees each, as an old mountain road was traced: arcs of
    // radius 20 with so much between them. Gives the middle of that.
    c_Point2d LayHairpins(double degrees, double between, double transition = 25) {
        constexpr double quarter = std::numbers::pi / 2;
        const double turn = degrees * std::numbers::pi / 180;
        c_Arc2d first, second;
        // The first arc leaves the origin heading east and turns left by the given degrees; the
        // second starts so much further on in that direction and turns back right by as much, so
        // that the axis leaves heading east again.
        first.Set({0, 20}, 20, -quarter, turn - quarter, c_Arc2d::CounterClockwise);
        const c_Point2d end = PointAlong(first, first.GetLength()), start = PolarPoint(end, turn, between);
        second.Set(PolarPoint(start, turn - quarter, 20), 20, turn + quarter, quarter, c_Arc2d::Clockwise);
        Axis().DeleteAll();
        site.Axis({{-100, 0}});
        for (const c_Arc2d& arc : {first, second})
            Axis().InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, transition, transition);
        site.Axis({PolarPoint(PointAlong(second, second.GetLength()), 0, 100)});
        return PolarPoint(end, turn, between / 2);
    }
};

TEST_F(PlanEditor, LaysAnAxisByItsApexesWithTheRoadsDefaults) {
    Road().ChangeNastavitve()->SetDouble(Setting::NewRadius, 120);
    Road().ChangeNastavitve()->SetDouble(Setting::NewTransitionLength, 20);
    // Insert is turned down while the axis is empty. Later 290,290 picks the apex at (300, 300),
    // before which (300, 0) is put, and Undo takes the apex at (900, 900) away again.
    Edit({"Insert", "0,0", "300,300", "Insert", "290,290", "300,0", "900,900", "Undo", Esc});

    EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {300, 0}, {300, 300}}));
    EXPECT_EQ(site.Curve(1).GetRadij(), 120);
    EXPECT_EQ(site.Curve(1).GetDolzinaPrehodnice2(), 20);
    // A transition of 20 on either side replaces 10 of the arc, so the curve is 20 longer than the
    // bare quarter circle: 188.5 + 20 = 208.5.
    EXPECT_NEAR(site.Curve(1).GetLength(), 120 * std::numbers::pi / 2 + 20, 1e-6);
    EXPECT_TRUE(Printed("The axis has no curves yet."));
}

TEST_F(PlanEditor, RefusesASecondApexInOnePlace) {
    Edit({"0,0", "300,0", "300,0", "300,300", "Insert", "300,300", "300,0", Esc});
    EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {300, 0}, {300, 300}}));
    EXPECT_TRUE(Printed("An apex stands there already."));
    Edit({"Edit", "300,300", "300,0", Esc});
    EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {300, 0}, {300, 300}}));
}

TEST_F(PlanEditor, MovesAndDeletesApexesAndTakesEachStepBack) {
    LayReverseCurves(100);
    const std::string before = RecordOf(Axis());
    // After a deletion Esc leads to editing, although the user came from adding.
    Edit({"Add", "Delete", "800,390", "@esc", "390,10", "450,0", Esc});
    EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {450, 0}, {400, 400}}));

    // The steps outlive the command in which they were made: a new run undoes the move and the
    // deletion, and the third Undo finds nothing, since the axis laid by the helper isn't a step.
    Edit({"Undo", "Undo", "Undo", Esc});
    EXPECT_EQ(RecordOf(Axis()), before);
    EXPECT_TRUE(Printed("There is nothing to undo."));
}

// The arcs of new hairpins lie far from their apexes, and on those of others.
TEST_F(PlanEditor, AClickOnAnApexTakesThatOne) {
    const std::vector<c_Point2d> hairpins{{0, 0}, {260, 30}, {0, 60}, {160, 90}, {0, 120}};
    for (std::size_t i = 0; i < hairpins.size(); ++i) {
        Axis().DeleteAll();
        site.Axis(hairpins, 150);
        std::vector<c_Point2d> moved = hairpins;
        moved[i].x += 7;
        Edit({AcGePoint3d(hairpins[i].x, hairpins[i].y, 0), AcGePoint3d(moved[i].x, moved[i].y, 0), Esc});
        EXPECT_TRUE(HasApexes(Axis(), moved));
    }
}

TEST_F(PlanEditor, UndoBringsEachSectionBackToItsStation) {
    site.Axis({{0, 0}, {100, 30}, {200, 0}}, 120, 20);
    site.Sections(50);
    site.MoveApex(1, {100, 30});  // its main points get sections
    site.SectionAt(50).SetName("Most");
    site.SectionAt(50).SetFlags(PrProfilDefFlag::NamedByUser);
    const auto stations = [&] {
        std::vector<std::string> found;
        for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
            found.push_back(FormatText("%s %.6f", section.GetName(), section.GetPosition().GetStac()));
        return found;
    };
    const std::vector<std::string> before = stations();
    // Slips of the hand: the curve's apex lands beside the start, and then somewhere else.
    Edit({"100,30", "-1,4", "-1,4", "60,90", "Undo", "Undo", Esc});
    EXPECT_EQ(stations(), before);
}

TEST_F(PlanEditor, TellsWhenCurvesOverlap) {
    LayReverseCurves(150);
    // 410,390 picks the apex at (400, 400). With it at (400, 200) the tangents of the two curves
    // need 150 + 92.7 m of a straight of 200 m, so they overlap.
    Edit({"410,390", "400,200", Esc});
    const std::string overlap = FindCurveProblems(Axis()).at(0).Message();
    EXPECT_TRUE(Printed(overlap));
    Edit({Esc});
    EXPECT_TRUE(Printed(overlap)) << "on another day";
}

TEST_F(PlanEditor, DefinesCurvesByThreePointsOfTheirArcs) {
    Road().ChangeNastavitve()->SetDouble(Setting::NewTransitionLength, 0);
    // The first three points lie in a line, so no circle passes through them. The next three lie
    // on the one around (0, 100) with radius 100, which leaves the straight at (0, 0) and heads
    // north at (100, 100); its tangents cross at (100, 0).
    Edit({"-200,0", "aRc", "0,0", "50,0", "100,0", "0,0", "60,20", "100,100", "aPex", "100,300", Esc});
    EXPECT_TRUE(Printed("No arc passes"));
    EXPECT_TRUE(HasApexes(Axis(), {{-200, 0}, {100, 0}, {100, 300}}));
    EXPECT_FALSE(site.Curve(1).IsDefinedByApex());
    EXPECT_NEAR(site.Curve(1).GetRadij(), 100, 1e-9);

    // The arc is laid again around (50, 50) with radius 50, and then given back to its apex, which
    // has to keep that radius.
    Edit({"60,20", "50,0", "80,10", "100,50", "80,10", "aPex", "100,0", Esc});
    EXPECT_TRUE(site.Curve(1).IsDefinedByApex());
    EXPECT_NEAR(site.Curve(1).GetRadij(), 50, 1e-9);
}

// An axis has no curve at its last apex. That of a polyline has a corner there besides the arc.
TEST_F(PlanEditor, GivesNoApexToTheArcWithWhichTheAxisEnds) {
    // A polyline gives an arc by the tangent of a quarter of its angle, so pi / 8 stands for a
    // quarter circle.
    const double quarter = std::tan(std::numbers::pi / 8);
    for (const bool fromPolyline : {true, false}) {
        Axis().DeleteAll();
        if (fromPolyline)
            Run(AxisFromPolylineCommand,
                {site.Add(AcDbPolyline({{{0, 0}, 0}, {{200, 0}, quarter}, {{300, 100}, 0}})), ""});
        else
            Edit({"0,0", "aRc", "200,0", "270.710678,29.289322", "300,100", Esc});
        const std::string before = RecordOf(Axis());
        // Both axes end in the arc around (200, 100), with its middle at (270.71, 29.29). Asked
        // for an apex, the editor explains and lets the arc be set by three points instead; Esc
        // must then leave the record as it was.
        Edit({"Edit", "270.71,29.29", "aPex", Esc, Esc});
        EXPECT_EQ(RecordOf(Axis()), before);
        EXPECT_TRUE(Printed("so this arc would be lost"));

        // What it says instead.
        Edit({"Edit", "270.71,29.29", "aPex", "200,0", "270,20", "300,110", Esc});
        c_Point2d end;
        EXPECT_TRUE(Axis().GetLastKrivina()->GetKonec(end));
        EXPECT_TRUE(IsAt(end, {300, 110}));
    }
}

TEST_F(PlanEditor, ShowsTheArcToTheCursorWhicheverWayItTurns) {
    // Answers the question for the third point by trying the preview at the given places and then
    // giving no answer, which ends the question.
    struct Cursor : InputSource {
        InputAnswer ask(const InputRequest& request) override {
            for (const AcGePoint3d& place : places) {
                const AcDbEntity* const shown = request.preview(place);
                lengths.push_back(shown ? shown->planCurve()->length() : 0);
            }
            return {};
        }
        bool hasEnded() const override { return true; }
        void print(std::string_view) override {}

        std::vector<AcGePoint3d> places;
        std::vector<double> lengths;
    };
    for (const double side : {1, -1}) {
        auto owned = std::make_unique<Cursor>();
        Cursor& cursor = *owned;
        cursor.places = {{100, 100 * side, 0}, {120, 40 * side, 0}};
        auto sourceBefore = SetInputSource(std::move(owned));
        c_Point2d third;
        EXPECT_FALSE(GetArcThirdPoint({0, 0}, {60, 20 * side}, third));
        // The former source must be put back before the first ASSERT, which leaves the test at
        // once when it fails. Putting it back drops the cursor, so its lengths are copied before.
        const std::vector<double> lengths = cursor.lengths;
        SetInputSource(std::move(sourceBefore));

        // A quarter of a circle of radius 100, and none through three points of one line.
        ASSERT_EQ(lengths.size(), 2u);
        EXPECT_NEAR(lengths[0], 157.0796, 1e-4) << side;
        EXPECT_EQ(lengths[1], 0) << side;
    }
}

TEST_F(PlanEditor, EscAtAnyQuestionLeavesAxisAndDrawingAsTheyWere) {
    const std::vector<std::vector<UserInput>> dialogues{
        {"390,10", "aRc", "300,0", "360,20"},
        {"Add", "Insert", "390,10"},
        {"Add", "aRc", "Insert", "390,10", "100,0", "150,20"},
        {"Delete"},
        {"Tangents", "Parallel", "400,200", "10"},
        {"Tangents", "Rotate", "400,200", "400,210", "Angle"},
        {"Tangents", "Deflection", "390,10", "400,200"},
        {"Join", "400,200", "Rotating"},
        {"Join", "400,200", "Lengthening"},
        {"seCtion", "Station", "20"},
    };
    LayReverseCurves(100);
    site.Sections(20);
    const std::string before = RecordOf(Axis());
    const std::size_t drawn = site.All().size();
    for (const auto& dialogue : dialogues) {
        // Each script is cut after its first answer, its second and so on, so that the input ends
        // at one question after another. An abandoned preview or mark would show in the number of
        // entities.
        for (std::size_t count = 1; count <= dialogue.size(); ++count) {
            Edit(std::deque(dialogue.begin(), dialogue.begin() + count));
            ASSERT_EQ(RecordOf(Axis()), before) << site.Output();
            ASSERT_EQ(site.All().size(), drawn) << site.Output();
        }
    }
}

TEST_F(PlanEditor, MovesATangentInEachOfItsWays) {
    const double run = 400 / std::sqrt(3.0);  // of a tangent at 60 degrees
    for (const double side : {1, -1}) {
        const auto at = [&](double x, double y) { return UserInput(AcGePoint3d(x, y * side, 0)); };
        // first and second are the x of the apexes at the two ends of the middle tangent, which
        // stands at 400 before the edit. Rotate turns about the foot of the second point on the
        // tangent, so (420, 200) means (400, 200): the line from there through (500, 400) has x
        // 300 at y 0 and 500 at y 400. A point beyond the tangent's ends, like (420, 450), changes
        // nothing. poLar instead lays the tangent through both points as they are given.
        const struct {
            std::deque<UserInput> inputs;
            double first, second;
        } cases[] = {
            {{"Parallel", at(390, 200), "50", at(500, 200)}, 450, 450},
            {{"Parallel", at(390, 200), "50", at(300, 200)}, 350, 350},
            {{"Rotate", at(390, 200), at(420, 200), at(500, 400)}, 300, 500},
            {{"Rotate", at(390, 200), at(420, 200), "Angle", side > 0 ? "-45" : "45"}, 200, 600},
            {{"Rotate", at(390, 200), at(420, 450)}, 400, 400},
            {{"poLar", at(390, 200), at(420, 200), at(420, 300)}, 420, 420},
            {{"Deflection", at(390, 10), at(400, 200), "60"}, 400, 400 + run},
            {{"Deflection", at(410, 390), at(400, 200), "60"}, 400 - run, 400},
            {{"Deflection", at(390, 10), at(400, 200), at(450, 200)}, 400, 500},
            {{"Deflection", at(390, 10), at(400, 200), "steep"}, 400, 400},
            {{"Deflection", at(390, 10), at(700, 400)}, 400, 400},
            {{"Parallel", at(100, 5), "50", at(100, 100)}, 400, 400},  // the first tangent stays
        };
        for (auto [inputs, first, second] : cases) {
            LayReverseCurves(100, 0, side);
            inputs.push_front("Tangents");
            Edit(inputs);
            EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {first, 0}, {second, 400 * side}, {800, 400 * side}}))
                << site.Output();
        }
    }
}

// Its apex lies where its straights cross, behind them.
TEST_F(PlanEditor, ABendOfMoreThanHalfACircleGoesOnTurningToItsSide) {
    for (const double degrees : {185, 200, 250}) {
        SCOPED_TRACE(degrees);
        const c_Point2d middle = LayHairpins(degrees, 100);
        const double length = site.Curve(1).GetLength();
        c_Point2d end, foot, onArc;
        site.Curve(1).GetKonec(end);
        const c_Point2d aside = PolarPoint(middle, end.GetAngleTo(middle) + std::numbers::pi / 2, 1);
        Edit({"Tangents", "Parallel", AcGePoint3d(middle.x, middle.y, 0), "1",
              AcGePoint3d(aside.x, aside.y, 0), Esc, Esc, Esc});
        // The straights keep their directions, so both curves keep their lengths; a curve taken
        // the short way round would turn by 360 less its degrees.
        EXPECT_NEAR(site.Curve(1).GetLength(), length, 1e-6);
        EXPECT_NEAR(site.Curve(2).GetLength(), length, 1e-6);
        double stac = 0;
        EXPECT_TRUE(Axis().GetStacAtPoint(aside, foot, stac) && IsAt(foot, aside));

        const std::string before = RecordOf(Axis());
        const c_Point2d apex = *ApexOf(&site.Curve(1));
        Axis().GetPointAtStac(site.Curve(1).GetStac() + length / 2, onArc);
        Edit({AcGePoint3d(onArc.x, onArc.y, 0), "aPex", AcGePoint3d(apex.x, apex.y + 1, 0), Esc, Esc});
        EXPECT_EQ(RecordOf(Axis()), before);
        EXPECT_TRUE(Printed("would turn the other way"));
    }
}

// Which would have to lead round a whole circle to go on to the new apex.
TEST_F(PlanEditor, ABendOfMoreThanHalfACircleKeepsItsApexBetweenArcs) {
    constexpr double quarter = std::numbers::pi / 2;
    c_Point2d at(100, 0);
    double direction = 0;
    site.Axis({{0, 0}});
    // Left turns of about 34, 200 and 34 degrees, with 200 m of straight after each; at and
    // direction carry the end of one piece to the beginning of the next.
    for (const auto& [radius, turn] : {std::pair(100.0, 0.6), {50.0, 3.49}, {100.0, 0.6}}) {
        c_Arc2d arc;
        arc.Set(PolarPoint(at, direction + quarter, radius), radius, direction - quarter,
                direction + turn - quarter, c_Arc2d::CounterClockwise);
        Axis().InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
        direction += turn;
        at = PolarPoint(PointAlong(arc, arc.GetLength()), direction, 200);
    }
    site.Axis({at});
    const std::string before = RecordOf(Axis());
    const c_Point2d apex = *ApexOf(&site.Curve(2));
    c_Point2d onArc;
    Axis().GetPointAtStac(site.Curve(2).GetStac() + 80, onArc);
    for (const double aside : {-1, 1})
        Edit({AcGePoint3d(onArc.x, onArc.y, 0), "aPex", AcGePoint3d(apex.x, apex.y + aside, 0), Esc, Esc});
    EXPECT_EQ(RecordOf(Axis()), before);
}

TEST_F(PlanEditor, JoinsCurvesByTurningTheirTangentAsOneStep) {
    for (const double side : {1, -1}) {
        LayReverseCurves(150, 0, side);
        const std::string before = RecordOf(Axis());
        Edit({"Join", AcGePoint3d(400, 200 * side, 0), "Rotating", "", Esc});
        EXPECT_TRUE(Printed("The curves are joined."));
        // 400 / sin b = 2 * 150 * tan(b / 2) at cos b = -1 / 3.
        const double shift = 200 / std::sqrt(8.0);
        // From sin b * tan(b / 2) = 1 - cos b = 4 / 3 follows tan b = -sqrt(8): the tangent leans
        // back past the upright, and over half its height, 200, each apex shifts by 200 / sqrt(8)
        // = 70.7.
        EXPECT_TRUE(HasApexes(
            Axis(), {{0, 0}, {400 + shift, 0}, {400 - shift, 400 * side}, {800, 400 * side}}, 0.002));
        Edit({"Undo", Esc});
        EXPECT_EQ(RecordOf(Axis()), before);
    }
}

TEST_F(PlanEditor, JoinsCurvesByTheLengthsOfTheirTransitions) {
    // With the larger radius the curves overlap, and the transitions get shorter.
    for (const double radius : {150, 183}) {
        for (const std::string method : {"Ratio", "Previous", "Next", "Evenly", ""}) {
            SCOPED_TRACE(method + " " + std::to_string(radius));
            LayReverseCurves(radius, 40);
            // Different radii tell the methods apart: with equal ones Ratio and Evenly would give
            // the same lengths.
            EditCurve(Axis(), 2, [&](auto& curve) { curve.SetRadij(radius - 2, false); });
            Edit({"Join", "400,200", "Lengthening", method, Esc});
            EXPECT_TRUE(Printed("The curves are joined."));
            // Between 0 and half a millimetre: the join may leave a hair of a straight, but a
            // negative length, which is an overlap, fails.
            EXPECT_NEAR(Straight(), 0.00025, 0.00025);

            const double exit = site.Curve(1).GetDolzinaPrehodnice2(),
                         entry = site.Curve(2).GetDolzinaPrehodnice1();
            // Previous changes the exit of the first curve alone, so the second's entry is still
            // 40, and Next works the other way round. Evenly makes both equal. Ratio, which the
            // empty answer takes too, makes length times radius equal, so both transitions belong
            // to the same clothoid.
            const double off = method == "Previous" ? entry - 40
                               : method == "Next"   ? exit - 40
                               : method == "Evenly" ? exit - entry
                                                    : exit * radius - entry * (radius - 2);
            EXPECT_NEAR(off, 0, 1e-6);
        }
    }
}

// Their straights stay, so that they move along them as their transitions grow.
TEST_F(PlanEditor, JoinsHairpins) {
    for (const double degrees : {160, 165, 170}) {
        for (const std::string method : {"Ratio", "Previous", "Next", "Evenly"}) {
            SCOPED_TRACE(method + " " + std::to_string(degrees));
            const c_Point2d middle = LayHairpins(degrees, 60);
            Edit({"Join", AcGePoint3d(middle.x, middle.y, 0), "Lengthening", method, Esc});
            EXPECT_TRUE(Printed("The curves are joined."));
            EXPECT_NEAR(Straight(), 0.00025, 0.00025);
            EXPECT_TRUE(FindCurveProblems(Axis()).empty());
        }
    }
    const c_Point2d middle = LayHairpins(178, 30);
    Edit({"Join", AcGePoint3d(middle.x, middle.y, 0), "Rotating", "", Esc});
    EXPECT_NEAR(Straight(), 0.00025, 0.00025);
}

TEST_F(PlanEditor, AJoinThatCannotSucceedEnds) {
    // Without radii there is no arc for a transition to lead into; at radius 250 the curves need
    // 500 of the 400 m, which giving up transitions of 5 m can't mend; at radius 20 one transition
    // would have to fill 360 m.
    const struct {
        double radius, transition;
        const char* method;
    } cases[] = {{0, 0, "Ratio"}, {0, 0, "Evenly"}, {250, 5, "Evenly"}, {20, 0, "Next"}};
    for (const auto& [radius, transition, method] : cases) {
        LayReverseCurves(radius, transition);
        Edit({"Join", "400,200", "Lengthening", method, Esc});
        EXPECT_TRUE(Printed("There is no solution.")) << radius << method;
        EXPECT_TRUE(std::isfinite(Axis().GetEndStac()));
    }
}

TEST_F(PlanEditor, GivesAPartialTransitionItsLengthByMovingEitherArc) {
    for (const bool moveLarger : {false, true}) {
        Axis().DeleteAll();
        LayCompoundCurve();
        // 250,386 lies on the smaller arc, which is the second curve. The arc that isn't named in
        // the answer keeps its centre, and the other is shifted until a transition of 40 fits
        // between them.
        Edit({"250,386", "Transition", "40", moveLarger ? "Larger" : "Smaller", Esc});
        EXPECT_NEAR(site.Curve(2).GetDolzinaPrehodnice1(), 40, 0.001);
        EXPECT_TRUE(moveLarger ? IsAt(site.Curve(2).GetLok().centre, {199, 300})
                               : IsAt(site.Curve(1).GetLok().centre, {0, 300}));
    }
    // The transition of the last round is shown but can't be typed, since its length follows from
    // the places of the two circles.
    Edit({"250,386", "Numeric", Shows("entry", "40.000"), CanUse("entry", false), "@ok", Esc});
    const std::string before = RecordOf(Axis());
    Edit({"250,386", "Transition", "5000", "Smaller", Esc});
    EXPECT_EQ(RecordOf(Axis()), before);
}

TEST_F(PlanEditor, ShowsTheSectionAtOrAfterAPickUntilTheyAreErased) {
    site.LayStraightRoad();
    Road().SetStacOffset(1000);
    // A list may have rounded the station up, and the section may have moved a little since.
    Edit({"seCtion", "31,5", "0,-100", "Station", "1100.0005", "50,-100", "Station", "1120.2", "90,-100",
          "Station", "1300", Esc});
    // 31 leads on to the section at 40. 1100.0005 and 1120.2 are 100.0005 and 120.2 on the axis
    // and still give 100 and 120, not the next ones; 1300 lies beyond the end and adds none.
    const c_RuMnPrecniToRedrawList& shown = Road().GetPrecniToRedrawList();
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[0].GetProfilDef(), &site.SectionAt(40));
    EXPECT_EQ(shown[1].GetProfilDef(), &site.SectionAt(100));
    EXPECT_EQ(shown[1].placement.originX, 50);
    EXPECT_EQ(shown[2].GetProfilDef(), &site.SectionAt(120));

    const std::size_t drawn = site.All().size();
    Edit({"seCtion", "Erase", Esc});
    EXPECT_TRUE(shown.empty());
    EXPECT_LT(site.All().size(), drawn);
}

TEST_F(PlanEditor, ARiversApexesArePlainCorners) {
    const auto editRiver = [](c_RuRdRoadObject& river) {
        EditOsRegulacija(river, river.GetOs(), PlanEditing::AddApexes);
    };
    // Join changes nothing here, and 300 + 300 m with a plain corner give 600. A curve would cut
    // the corner and make the axis shorter.
    Run(editRiver, {"0,0", "300,0", "Join", "300,300", Esc});
    EXPECT_EQ(Axis().GetEndStac(), 600);
}

TEST_F(PlanEditor, MakesAndFindsAdditionalAxes) {
    Run(EditAdditionalAxisCommand, {"New", "Levi rob", "0,10", "100,10", Esc});
    const c_RuMnAlignment& edge = *Road().FindDodatnaOs("Levi rob");
    // The name is found whatever its case. No leaves the axis alone, and Yes goes on to edit it.
    Run(EditAdditionalAxisCommand, {"New", "levi rob", "No"});
    Run(EditAdditionalAxisCommand, {"New", "levi rob", "Yes", "0,10", "0,12", Esc});
    Run(EditAdditionalAxisCommand, {"Existing", "50,20", "100,10", "100,12", Esc});
    EXPECT_TRUE(Printed("The axis Levi rob is chosen."));
    Run(EditAdditionalAxisCommand, {"Existing", "Name", "Levi rob", "900,12", Esc});
    EXPECT_TRUE(HasApexes(edge, {{0, 12}, {100, 12}, {900, 12}}));

    // A name with a format sign must be printed as it stands, not be read as a format.
    Run(EditAdditionalAxisCommand, {"Existing", "Name", "100%s"});
    EXPECT_TRUE(Printed("no additional axis named 100%s."));
    EXPECT_EQ(Road().GetDodatnaOsCount(), 1);
    EXPECT_TRUE(Axis().IsEmpty());
}

TEST_F(PlanEditor, TakesAxesFromPolylinesOnly) {
    const AcDbObjectId polyline =
        site.Add(AcDbPolyline({{{0, 0}, 0}, {{60, 0}, 0}, {{100, 0}, 0}, {{100, 50}, 0}}));
    const UserInput line{site.Add(AcDbLine({0, 90, 0}, {10, 90, 0})), {5, 90, 0}};
    Run(AxisFromPolylineCommand, {Esc});
    EXPECT_FALSE(Printed("from a polyline only"));
    Run(AxisFromPolylineCommand, {line, ""});
    EXPECT_TRUE(Printed("from a polyline only"));
    EXPECT_TRUE(Axis().IsEmpty());
    Run(AxisFromPolylineCommand, {polyline, ""});
    EXPECT_TRUE(HasApexes(Axis(), {{0, 0}, {100, 0}, {100, 50}})) << "a straight in two pieces is one";
    Run(EditAdditionalAxisCommand, {"Polyline", "Pot", polyline, ""});
    EXPECT_EQ(Road().FindDodatnaOs("Pot")->GetEndStac(), 150);
    Run(EditAdditionalAxisCommand, {"Polyline", "Pot"});
    EXPECT_NE(site.Output().find("of that name already"), std::string::npos) << site.Output();

    c_RuMnDesignObject& sewer =
        *site.RootFolder().AddObject(std::make_unique<c_RuSwSewerObject>(&site.RootFolder(), "Kanal"));
    // Played twice for the sewer: the second time takes the place of the first axis rather than
    // being added to it, so the end stays at 150. Unlike in a road, the vertex at 60 within the
    // straight is kept.
    for (int i = 0; i < 2; ++i) site.Ask([&] { AxisFromPolylineCommand(sewer); }, polyline, "");
    EXPECT_EQ(sewer.GetOs().GetEndStac(), 150) << "it has no editor, and is corrected by a polyline";
    EXPECT_EQ(sewer.GetOs().GetCount(), 4) << "with a manhole at each vertex";
}

TEST_F(PlanEditor, TakesApexesAndTransitionsFromTheDrawnAxisOfARoad) {
    site.Axis({{0, 0}, {200, 0}, {400, -120}}, 200, 40);
    Road().DrawOs(false);
    const auto lines = site.All<AcDbPolyline>();
    const auto drawn = std::ranges::find(lines, "RUVI_OS2", &AcDbPolyline::layer);
    ASSERT_NE(drawn, lines.end());
    // Draws the axis in space as a part of the road's body: points at each metre, at height 100,
    // up to 299 m and so not to the end of the axis. The lambda is called at once, so that the
    // drawing group is left again after the line.
    const AcDbObjectId inSpace = [&] {
        AcGePoint3dArray points;
        c_Point2d point;
        for (int stac = 0; stac < 300 && Axis().GetPointAtStac(stac, point); ++stac)
            points.push_back({point.x, point.y, 100});
        const DrawingGroupScope body(Road(), DrawingGroup::Body3d);
        AcDbObjectId line;
        GetGraphicalInterface().Add3dPolyline(line, points, "0", ColourByLayer, 0, {});
        return line;
    }();
    for (const AcDbObjectId& picked : {(*drawn)->objectId(), inSpace}) {
        c_RuMnDesignObject& variant =
            *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Varianta"));
        site.Ask([&] { AxisFromPolylineCommand(variant); }, picked, "");
        // Tracing the points of either line could not give the exact apexes and end, so both must
        // lead back to the road that drew them and its axis.
        EXPECT_TRUE(HasApexes(variant.GetOs(), {{0, 0}, {200, 0}, {400, -120}}));
        EXPECT_NEAR(variant.GetOs().GetEndStac(), Axis().GetEndStac(), 1e-6);
    }
}

TEST_F(PlanEditor, GivesACurveThatIsLaidAgainWhatWasTypedForItLast) {
    Road().ChangeNastavitve()->SetDouble(Setting::NewRadius, 50);
    site.Axis({{0, 0}, {150, 0}, {300, 100}}, 50);
    const auto layAgain = [&] {
        Edit({"Delete", "150,0", Esc, Esc});
        Edit({"Add", "Insert", "300,100", "150,0", Esc, Esc, Esc});
    };
    const auto widening = [&] {
        const c_RuRdRazsiritev* const own = Road().GetRazsiritve().FindRazsiritev(&site.Curve(1));
        return own ? own->GetValues().inner : 0;
    };
    Road().SetRazsiritev(site.Curve(1), {.inner = 1});
    layAgain();
    EXPECT_EQ(widening(), 1);
    Edit({"Undo", "Undo", Esc});
    // Emptied values are a last word too: the widening of 1 that was typed earlier mustn't return.
    Road().SetRazsiritev(site.Curve(1), {});
    layAgain();
    EXPECT_EQ(widening(), 0);

    c_RuRdPrecniSklonKrivina firstStraight;
    firstStraight.slopeAfter = 4;
    Road().SetPrecniSklonKrivine(&site.Curve(0), firstStraight);
    while (!Axis().IsEmpty()) Axis().RemoveKrivinaAt(Axis().GetCount() - 1);
    Edit({"0,0", "150,0", "300,100", Esc});
    EXPECT_TRUE(Road().GetPrecniSklonKrivineRecord(&site.Curve(0), firstStraight));
    EXPECT_EQ(firstStraight.slopeAfter, 4);
}

TEST_F(PlanEditor, KeepsTheFallOfEachStraightWhenTheAxisIsLaidFromItsOtherEnd) {
    c_RuRdPrecniSklonKrivina former, crowned, steeper;
    former.slopeAfter = 6;
    crowned.roofAfter = true;
    steeper.slopeAfter = 4;
    const auto layAndRemove = [&](double aside, const c_RuRdPrecniSklonKrivina& first,
                                  const c_RuRdPrecniSklonKrivina& second) {
        site.Axis({{0, 0}, {150, aside}, {300, 100}}, 50);
        Road().SetPrecniSklonKrivine(&site.Curve(0), first);
        Road().SetPrecniSklonKrivine(&site.Curve(1), second);
        while (!Axis().IsEmpty()) Axis().RemoveKrivinaAt(0);
    };
    // The first axis passes 3 m beside the one that is laid later, the second exactly along it.
    // The values of the second have to win, so no 6 may turn up.
    layAndRemove(3, former, former);
    layAndRemove(0, crowned, steeper);
    // Laid backwards, the first straight is the former second one. Its fall of 4 gets the opposite
    // sign since left and right have changed places, while the roof comes to the second straight.
    Edit({"300,100", "150,0", "0,0", Esc});

    c_RuRdPrecniSklonKrivina first, second;
    EXPECT_TRUE(Road().GetPrecniSklonKrivineRecord(&site.Curve(0), first));
    EXPECT_TRUE(Road().GetPrecniSklonKrivineRecord(&site.Curve(1), second));
    EXPECT_EQ(first.slopeAfter, -4) << "the same edge is lower";
    EXPECT_FALSE(first.roofAfter);
    EXPECT_EQ(second.slopeAfter, 2.5);
    EXPECT_TRUE(second.roofAfter);
    EXPECT_FALSE(site.HasPrinted("there before: .")) << site.Output();
}

TEST_F(PlanEditor, GoesOnWithThePolylinesNearerEndButNeverBackAlongTheAxis) {
    const double quarter = std::tan(std::numbers::pi / 8);
    const AcDbObjectId first = site.Add(AcDbPolyline({{{0, 0}, 0}, {{300, 0}, 0}}));
    const AcDbObjectId corrected = site.Add(AcDbPolyline({{{-5, 2}, 0}, {{200, 3}, 0}, {{310, 4}, 0}}));
    const AcDbObjectId beforeStart = site.Add(AcDbPolyline({{{0, 0}, 0}, {{-200, 30}, 0}}));
    const AcDbObjectId fromWithin = site.Add(AcDbPolyline({{{200, 0}, 0}, {{600, 50}, 0}}));
    const AcDbObjectId fromFarEnd =
        site.Add(AcDbPolyline({{{400, 300}, 0}, {{400, 100}, -quarter}, {{300, 0}, 0}}));
    const AcDbObjectId beyondGap = site.Add(AcDbPolyline({{{400, 350}, 0}, {{400, 360}, 0}}));
    Run(AxisFromPolylineCommand, {first, ""});
    // The corrected polyline runs within 4 m of the axis and reaches 10 m past its end, and is
    // still taken for the same line.
    for (const AcDbObjectId& again : {first, corrected}) Run(AxisFromPolylineCommand, {again, ""});
    EXPECT_EQ(Axis().GetEndStac(), 300);
    EXPECT_TRUE(Printed("The axis runs along this polyline already"));
    // One leads away from the start at (0, 0), the other branches off at 200; neither goes on from
    // the end at 300.
    for (const AcDbObjectId& behind : {beforeStart, fromWithin}) Run(AxisFromPolylineCommand, {behind, ""});
    EXPECT_EQ(Axis().GetEndStac(), 300);
    EXPECT_TRUE(Printed("the road would lead back along itself"));
    // Drawn towards the axis, it ends where the axis ends, so it is followed backwards: 300 m,
    // then 50 pi for the quarter circle of radius 100, then 200 m.
    Run(AxisFromPolylineCommand, {fromFarEnd, ""});
    EXPECT_NEAR(Axis().GetEndStac(), 500 + 50 * std::numbers::pi, 1e-6);
    EXPECT_FALSE(Printed("there were"));
    // A straight of 50 m closes the gap from (400, 300) to (400, 350), and with the polyline's own
    // 10 m the 500 become 560.
    Run(AxisFromPolylineCommand, {beyondGap, ""});
    EXPECT_NEAR(Axis().GetEndStac(), 560 + 50 * std::numbers::pi, 1e-6);
    EXPECT_TRUE(Printed("there were 50.00 m: a straight leads over them."));
}

TEST_F(PlanEditor, ChangesAnAxisFromAPolylineAsIfItWereLaidByItsApexes) {
    Road().ChangeNastavitve()->SetDouble(Setting::NewRadius, 100);
    Road().ChangeNastavitve()->SetDouble(Setting::NewTransitionLength, 0);
    // The first arc is drawn in two parts.
    const double quarter = std::tan(std::numbers::pi / 8), eighth = std::tan(std::numbers::pi / 16);
    const double halfway = 100 * std::sqrt(0.5);
    // Describes the same line as LayReverseCurves(100), so the same edits have to give the same
    // axis. The arc to (400, 100) comes in two halves of 45 degrees and has to be taken for one
    // curve with its apex at (400, 0).
    const AcDbObjectId polyline = site.Add(AcDbPolyline({{{0, 0}, 0},
                                                         {{300, 0}, eighth},
                                                         {{300 + halfway, 100 - halfway}, eighth},
                                                         {{400, 100}, 0},
                                                         {{400, 300}, -quarter},
                                                         {{500, 400}, 0},
                                                         {{800, 400}, 0}}));
    const std::vector<std::deque<UserInput>> edits{
        {"800,400", "800,430"},
        {"0,0", "0,-30"},
        {"400,0", "420,-20"},
        {"400,0", "Numeric", "@set x 420", "@ok"},
        {"400,110", "aRc", "315,5", "371.57,28.43", "395,85"},
        {"Add", "Insert", "400,400", "390,200"},
        {"Add", "900,600"},
        {"Delete", "400,400"},
        {"Tangents", "Parallel", "400,200", "20", "500,200"},
        {"Tangents", "Deflection", "400,0", "400,200", "60"},
        {"Join", "400,200", "Rotating", ""},
    };
    for (std::size_t i = 0; i < edits.size(); ++i) {
        SCOPED_TRACE(i);
        LayReverseCurves(100);
        Edit(edits[i]);
        const std::vector<c_Point2d> expected = PointsAlongAxis();

        Axis().DeleteAll();
        Run(AxisFromPolylineCommand, {polyline, ""});
        const std::string before = RecordOf(Axis());
        Edit(edits[i]);
        const std::vector<c_Point2d> found = PointsAlongAxis();
        ASSERT_EQ(found.size(), expected.size());
        for (std::size_t k = 0; k < found.size(); ++k) EXPECT_TRUE(IsAt(found[k], expected[k], 0.001));
        // Undo has to bring back the axis as it came from the polyline, with any joining that the
        // edit needed taken back as well.
        Edit({"Undo", Esc});
        EXPECT_EQ(RecordOf(Axis()), before);
    }
}

// Where the coordinates were rounded, an axis has them, and shows the apex of each.
TEST_F(PlanEditor, JoinsThePartsOfAnArcWhenOneIsPickedAtItsOwnApex) {
    const double eighth = std::tan(std::numbers::pi / 16);
    const double halfway = 100 * std::sqrt(0.5);
    // Here each half of 45 degrees keeps its own apex, the first one 100 * tan 22.5 = 41.42 m
    // beyond (300, 0).
    Axis().CreateFromPolyline(AcDbPolyline({{{0, 0}, 0},
                                            {{300, 0}, eighth},
                                            {{300 + halfway, 100 - halfway}, eighth},
                                            {{400, 100}, 0},
                                            {{400, 300}, 0}}),
                              true, true);
    const double length = Axis().GetEndStac();
    // The pick just joins the halves, which leaves start, curve and end, and the line stays where
    // it was. The apex of the whole arc is another point, so the move has to wait for a pick at
    // (400, 0).
    Edit({"341.42,0", Esc});
    EXPECT_EQ(Axis().GetCount(), 3);
    EXPECT_NEAR(Axis().GetEndStac(), length, 1e-6);
    EXPECT_TRUE(Printed("pick it at its own apex"));
    Edit({"400,0", "400,-20", Esc});
    EXPECT_TRUE(IsAt(*ApexOf(Axis().GetKrivinaAt(1)), {400, -20}, 1e-6));
}

// Fitted to its straight, the second arc would leave the first.
TEST_F(PlanEditor, AnArcThatRunsIntoAnotherKeepsItsCircleWhenItsStraightTurns) {
    using std::numbers::pi;
    const double quarter = std::tan(pi / 8);
    const AcDbObjectId polyline = site.Add(AcDbPolyline(
        {{{0, 0}, 0}, {{100, 0}, quarter}, {{300, 200}, quarter}, {{200, 300}, 0}, {{0, 300}, 0}}));
    // The tangent leaves the circle around (200, 200) at (140, 280) and at (260, 280).
    const struct {
        const char* end;
        double turn, straight;
    } cases[] = {{"0,175", pi - std::acos(0.6), 175}, {"0,475", std::acos(0.6), 325}};
    // The last straight follows from Pythagoras: (0, 175) is 200 across and 25 down from the
    // centre, so its square is 40000 + 625 - 10000 = 30625, that of 175. For (0, 475) it is 40000
    // + 75625 - 10000 = 105625, that of 325.
    for (const auto& [end, turn, straight] : cases) {
        Axis().DeleteAll();
        Run(AxisFromPolylineCommand, {polyline, ""});
        Edit({"0,300", end, Esc});
        EXPECT_NEAR(Axis().GetEndStac(), 100 + 200 * pi / 2 + 100 * turn + straight, 1e-6);
        EXPECT_TRUE(FindCurveProblems(Axis()).empty());
    }
}

TEST_F(PlanEditor, RoundsACornerByThreeArcsWithoutAKink) {
    const double angle = 100 * std::numbers::pi / 180;
    const AcDbObjectId first = site.Add(AcDbLine({90, 0, 0}, {20, 0, 0}));
    const AcDbObjectId second =
        site.Add(AcDbLine({0, 0, 0}, {50 * std::cos(angle), 50 * std::sin(angle), 0}));
    const auto round = [](c_RuRdRoadObject&) { ThreeCentredCurveCommand(); };
    // The third answer tells in which of the corners between the lines the curve lies: (-5, -5) is
    // in the opposite one. The other order of the lines swaps the long and the short tangent.
    Run(round, {first, second, "5,5", "10"});
    Run(round, {first, second, "-5,-5", "10"});
    Run(round, {second, first, "5,5", "10"});
    EXPECT_TRUE(Printed("Beta = 1.396"));

    const auto marks = site.All<AcDbCircle>();
    ASSERT_EQ(marks.size(), 6u);
    const auto onSecond = [&](double length) {
        return c_Point2d(length * std::cos(angle), length * std::sin(angle));
    };
    // Two marks for each curve, on the line picked first and then on the second, 12.862 and 16.246
    // from the crossing.
    const c_Point2d expected[] = {{12.862, 0},       onSecond(16.246), {-12.862, 0},
                                  onSecond(-16.246), onSecond(12.862), {16.246, 0}};
    for (std::size_t i = 0; i < marks.size(); ++i)
        EXPECT_TRUE(IsAt(c_Point25d(marks[i]->center()), expected[i], 0.001));

    const auto arcs = site.All<AcDbArc>();
    // The three arcs of a curve come as the two outer ones and then the middle one. With 10 for
    // the middle radius the distances 10 and 20 mean outer radii of 20 and 30.
    for (std::size_t i = 0; i < arcs.size(); i += 3) {
        // Circles that touch from within have their centres as far apart as their radii differ.
        const c_Point25d middle(arcs[i + 2]->center());
        EXPECT_NEAR(middle.GetDistanceTo(c_Point25d(arcs[i]->center())), 10, 1e-6);
        EXPECT_NEAR(middle.GetDistanceTo(c_Point25d(arcs[i + 1]->center())), 20, 1e-6);
        double turn = 0;
        for (std::size_t k = i; k < i + 3; ++k)
            turn += NormalAngle(arcs[k]->endAngle() - arcs[k]->startAngle());
        EXPECT_NEAR(turn, std::numbers::pi - angle, 1e-6);
    }

    // The line to (-50, 20) leaves 21.8 degrees of turning, less than the 40 that are needed, and
    // the last pair is parallel. Neither may add an arc to the 9 there are.
    Run(round, {first, site.Add(AcDbLine({0, 0, 0}, {-50, 20, 0})), "0,5", "10"});
    EXPECT_TRUE(Printed("more than 40 degrees"));
    Run(round, {first, site.Add(AcDbLine({0, 5, 0}, {50, 5, 0}))});
    EXPECT_TRUE(Printed("The lines don't cross."));
    EXPECT_EQ(site.All<AcDbArc>().size(), 9u);
}

}  // namespace
