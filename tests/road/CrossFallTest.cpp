/*
 * Checks the cross-fall of a road, in percent left and right of its axis, as it comes from speed
 * and radius, from records typed for curves and from stretches given over stations, which count in
 * place of the curves. A typical test lays an axis by its apexes, sets records or stretches,
 * perhaps edits, undoes or reloads the axis, and asks for the falls at chosen stations. Positive
 * values fall to the left on either side: 2.5 and 2.5 are one plane, 2.5 and -2.5 a crown. The
 * `slope` of a record counts towards the inside of its curve instead, while `slopeAfter` keeps to
 * left and right. Further tests read the printed messages, the edge heights, the record bytes and
 * the resultant slopes.
 */
#include "alignment/undo/UndoManager.h"
#include "platform/database/entities/Polylines.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/crossfall/ResultantSlopes.h"
#include "road/widening/Widening.h"
#include "tests/CompoundBend.h"
#include "tests/road/PlacedRoad.h"

using std::numbers::pi;

namespace {

// A quarter circle of radius 100 between straights of 200 m, to the left or to the right.
constexpr double ArcEnd = 200 + 50 * pi;
// These are apexes, not points of the axis; the radius is handed to `Axis` apart. At a right angle
// the tangent is as long as the radius, so with 100 the arc begins at 300 - 100 = 200 and ends at
// `ArcEnd`, about 357.08, and the road ends at `ArcEnd` + 200. With another radius or with
// transitions these stations no longer hold, and tests ask the curve for them.
const std::vector<c_Point2d> LeftBend{{0, 0}, {300, 0}, {300, 300}};
const std::vector<c_Point2d> RightBend{{0, 0}, {300, 0}, {300, -300}};

// Fails as well where the road has no cross-fall at the station, since the query must return true.
// The checks do not stop the test, so one run shows each station that is off, and the station is
// printed because callers use this in loops.
void ExpectFalls(const TestRoad& site, double stac, double left, double right) {
    BySide<double> falls;
    EXPECT_TRUE(site.Road().GetPrecniSkloniAtStac(stac, &falls.left, &falls.right)) << stac;
    EXPECT_NEAR(falls.left, left, 1e-6) << "left at " << stac;
    EXPECT_NEAR(falls.right, right, 1e-6) << "right at " << stac;
}

// The points are pairs of station and percent, not places in the plan. Their positions name no
// curve, so a stretch made here is bound to bare stations and suits tests that leave the axis
// alone afterwards.
c_RuRdPrSkloniOdsek Drawn(const std::vector<c_Point2d>& points) {
    c_RuRdPrSkloniOdsek section;
    for (const c_Point2d& p : points) section.AddTocka({{nullptr, RelativeKind::Station, p.x}, p.y});
    return section;
}

// The same at places that follow the axis, as files have them.
c_RuRdPrSkloniOdsek DrawnOn(const c_RuMnAlignment& axis, const std::vector<c_Point2d>& points) {
    // Each position is taken from the axis as it is at this moment, so build the stretch after the
    // axis has the shape the stations refer to. Later edits may then change the station of a
    // point.
    c_RuRdPrSkloniOdsek section;
    for (const c_Point2d& p : points) {
        c_RuMnKrivRelativePos position;
        axis.GetRelativePosAtStac(position, p.x);
        section.AddTocka({position, p.y});
    }
    return section;
}

// And as the user types them now.
c_RuRdPrSkloniOdsek TypedOn(const c_RuRdRoadObject& road, const std::vector<c_Point2d>& points) {
    // `PlaceOfTyped` may put a point elsewhere than at the bare number, such as on a main point of
    // a curve or at the road's end that lies a hair beside it. Tests about rounded stations depend
    // on that and cannot use the two helpers above.
    c_RuRdPrSkloniOdsek section;
    for (const c_Point2d& p : points) section.AddTocka({PlaceOfTyped(road, p.x), p.y});
    return section;
}

// Loads the records into the same objects they were taken from, so references that a test holds to
// the axis and the stretches stay usable. A failed assertion here leaves this helper alone; the
// calling test goes on.
void SaveAndOpen(c_RuRdRoadObject& road) {
    c_RuMnAlignment& axis = road.GetOs();
    c_RuRdPrSkloniOdsekArray& stretches = *road.ChangePrSkloniOdseki();
    // Both records are taken before either object is loaded, so that they show the same state of
    // the road. Loading the axis first would let the stretches be written against an axis that has
    // just been replaced.
    const std::string axisRecord = RecordOf(axis), record = RecordOf(stretches);
    RecordReader axisIn(axisRecord), in(record);
    ASSERT_TRUE(axis.Load(axisIn) && stretches.Load(in));
    // The stretches find their places again on the loaded axis, so this has to follow the loading
    // of both. Only then is the road marked as changed, which makes it work out the cross-falls
    // anew from them.
    stretches.FinishLoading(axis);
    road.MarkChanged();
}

// The centre lies `radius` to the left of (100, 0), so the arc starts there heading along x,
// whatever the radius is. The angle grows by length / radius: 120 m at radius 200 make 0.6 rad.
// Behind a tangent from (0, 0) the axis ends at station 100 + length.
c_Arc2d BendBehind100(double length, double radius = 200) {
    c_Arc2d arc;
    arc.Set({100, radius}, radius, -pi / 2, -pi / 2 + length / radius, 2);
    return arc;
}

}  // namespace

TEST(CrossFall, FollowsSpeedAndRadiusBetweenItsLimits) {
    // Between the values for 40 and 50 the factor is interpolated: 0.243 and 0.266 give 0.2545 at
    // 45. Beyond 120 the result is 7, which is no continuation of the row.
    for (const auto& [speed, factor] :
         {std::pair(20.0, 0.222), {45, 0.2545}, {50, 0.266}, {120, 0.449}, {120.5, 7}})
        EXPECT_NEAR(CalcFaktorHitrosti(speed), factor, 1e-12) << speed;
    // The fall is 100 * V * V / (127 * R) times the factor: 2500 / 127 * 0.266 = 5.236 for speed
    // 50 and radius 100. It is kept between 2.5 and 7: radius 20 would give 26.2 and radius 10000
    // only 0.05. A radius of zero or less gives the lower limit and no division by zero.
    for (const auto& [radius, slope] : {std::pair(100.0, 5.23622), {0, 2.5}, {-10, 2.5}, {1e4, 2.5}, {20, 7}})
        EXPECT_NEAR(CalcPrecniSklon(50, radius), slope, 1e-5) << radius;

    TestRoad site;
    site.Axis(LeftBend, 100);
    // The empty record leaves the fall to be calculated. The speed is set after it, so the record
    // must not keep a fall worked out for the former speed: 1600 / 127 * 0.243 = 38.88 / 12.7,
    // about 3.06.
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), {});
    site.Road().ChangeNastavitve()->SetDouble(Setting::DesignSpeed, 40);
    ExpectFalls(site, 250, 38.88 / 12.7, 38.88 / 12.7);
}

// The last apex has no arc, yet a record of its own with 5.5 %. The crown behind the bend must
// last to the very end, with -2.5 on the right. The last but one point has to lie more than a
// metre before the end, as a point close to it would be the step that a fall for the bare apex
// causes.
TEST(CrossFall, HasNoStepAtTheBarePointThatEndsTheAxis) {
    TestRoad site;
    site.Axis(LeftBend, 100, 40);
    c_RuRdPrecniSklonKrivina record = TypedCrossFall(5.5);
    site.Road().SetPrecniSklonKrivine(&site.Curve(2), record);
    record.roofAfter = true;
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);

    c_PolyLine2d left, right;
    site.Road().GetPrecniSkloni(left, right);
    EXPECT_EQ(right.back().y, -2.5);
    EXPECT_LT(right[right.size() - 2].x, site.Road().GetOsEndStac() - 1);
}

// Covers the signs. A typed 6 falls to the inside, so it gives 6 on both sides in a left bend and
// -6 in a right one, and a typed -6 falls outwards. With a roof both the sign and the direction of
// the bend drop out: -3 in a right bend gives 3 and -3, down to either edge.
TEST(CrossFall, FallsTowardsTheInsideOfACurve) {
    struct Case {
        bool toLeft;
        double slope;
        bool roof;
        double left, right;
    };
    for (const Case& c : {Case{true, 6, false, 6, 6}, Case{false, 6, false, -6, -6},
                          Case{false, -6, false, 6, 6}, Case{false, -3, true, 3, -3}}) {
        PlacedRoad site(37, c.toLeft ? LeftBend : RightBend, 100);
        c_RuRdPrecniSklonKrivina record = TypedCrossFall(c.slope);
        record.roof = c.roof;
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
        // There is neither a transition nor a run here, so the fall changes at once at the ends of
        // the arc; the stations lie 0.1 m to either side of each jump.
        for (const double stac : {0.0, 199.9, ArcEnd + 0.1}) ExpectFalls(site, stac, 2.5, 2.5);
        for (const double stac : {200.1, ArcEnd - 0.1}) ExpectFalls(site, stac, c.left, c.right);
        // The edge lies 3.5 m from the axis, so 1 % makes 0.035 m. A positive fall lowers the left
        // edge and lifts the right one, hence the opposite signs: 6 % give 99.79 and 100.21.
        EXPECT_NEAR(site.Asphalt(250, 2).y, 100 - 0.035 * c.left, 1e-6);
        EXPECT_NEAR(site.Asphalt(250, 3).y, 100 + 0.035 * c.right, 1e-6);
    }
}

TEST(CrossFall, TurnsARoofIntoOnePlaneBeforeBothSidesTurnTogether) {
    for (const bool toLeft : {true, false}) {
        TestRoad site;
        site.Axis(toLeft ? LeftBend : RightBend, 100, 40);
        c_RuRdPrecniSklonKrivina record = TypedCrossFall(5.5);
        record.roofAfter = true;
        // Curve 0 is the starting apex, whose `roofAfter` makes the crown on the straight before
        // the bend. The one of curve 1 makes it behind the bend. Without both, the entry and the
        // exit would not mirror each other.
        for (const int curve : {0, 1}) site.Road().SetPrecniSklonKrivine(&site.Curve(curve), record);

        // The outer side turns by 8 % over 40 m.
        const double inwards = toLeft ? 1 : -1;
        // The outer side goes from -2.5 to 5.5, 0.2 % per metre: level at 12.5 m, and at 25 m in
        // one plane with the inner side, which has waited at 2.5. From there both rise together,
        // to 3.5 at 30 m. The stations at -5 and 45 lie outside the transition, and the same list
        // is read backwards from the end of the curve.
        for (const auto& [way, inner, outer] :
             {std::tuple(-5.0, 2.5, -2.5), {12.5, 2.5, 0}, {25, 2.5, 2.5}, {30, 3.5, 3.5}, {45, 5.5, 5.5}})
            for (const double stac : {site.Curve(1).GetStac() + way, site.Curve(1).GetEndStac() - way})
                ExpectFalls(site, stac, inwards * (toLeft ? inner : outer),
                            inwards * (toLeft ? outer : inner));
    }
}

// The straight is one plane here and the curve has the roof, so each side changes over the whole
// 40 m by itself. After a quarter of that the left side is at 2.5 + 2 / 4 = 3 and the right one at
// 2.5 - 7 / 4 = 0.75. Neither waits for the other, unlike in the test before.
TEST(CrossFall, TurnsBothSidesEvenlyIntoACurveWithARoofAndOutOfIt) {
    TestRoad site;
    site.Axis(LeftBend, 100, 40);
    c_RuRdPrecniSklonKrivina record = TypedCrossFall(4.5);
    record.roof = true;
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
    for (const double stac : {site.Curve(1).GetStac() + 10, site.Curve(1).GetEndStac() - 10})
        ExpectFalls(site, stac, 3, 0.75);
}

TEST(CrossFall, ChangesOverARunOfItsOwnWhereThatIsPlaced) {
    // How far into the transition of 40 m a run of 10 m begins.
    for (const auto& [placement, way] :
         {std::pair(RunPlacement::Centred, 15), {RunPlacement::AtArc, 30}, {RunPlacement::AtStraight, 0}}) {
        TestRoad site;
        site.Axis(LeftBend, 100, 40);
        c_RuRdPrecniSklonKrivina record = TypedCrossFall(6.5);
        record.runEntry = record.runExit = {true, 10, placement};
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
        // `more` counts metres into the run, not into the transition. After 2.5 of its 10 m a
        // quarter of the 4 % is done, so 3.5. The exit is the mirror image: `AtArc` and
        // `AtStraight` keep to the arc and the straight at either end.
        for (const auto& [more, fall] : {std::pair(0.0, 2.5), {2.5, 3.5}, {10, 6.5}}) {
            ExpectFalls(site, site.Curve(1).GetStac() + way + more, fall, fall);
            ExpectFalls(site, site.Curve(1).GetEndStac() - way - more, fall, fall);
        }
    }
}

// The road laid by its apex gives the expected values, and the one made of a polyline has to agree
// with it, whatever those values are. The stations lie before the arc, near both its ends, inside
// it and far behind, so both the runs and what follows the curve are compared.
TEST(CrossFall, GoesOnBehindAnArcOfAPolylineAsBehindABendLaidByItsApex) {
    c_RuRdPrecniSklonKrivina steeper = TypedCrossFall(6.5), withRuns = steeper;
    steeper.slopeAfter = 4;
    withRuns.roofAfter = true;
    withRuns.runEntry = withRuns.runExit = {true, 20, RunPlacement::Centred};
    const double stations[] = {100, 195, 205, 250, ArcEnd - 5, ArcEnd + 0.1, ArcEnd + 5, ArcEnd + 150};
    for (const c_RuRdPrecniSklonKrivina& record : {steeper, withRuns}) {
        std::vector<BySide<double>> expected;
        {
            TestRoad site;
            site.Axis(LeftBend, 100);
            site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
            for (const double stac : stations) {
                BySide<double>& falls = expected.emplace_back();
                site.Road().GetPrecniSkloniAtStac(stac, &falls.left, &falls.right);
            }
        }
        TestRoad site;
        // A bulge is the tangent of a quarter of the arc's angle, so tan(pi / 8) makes the same
        // quarter circle. The arc has index 2 on this axis, where the bend of the first road has
        // index 1.
        site.Road().GetOs().CreateFromPolyline(
            AcDbPolyline({{{0, 0}, 0}, {{200, 0}, std::tan(pi / 8)}, {{300, 100}, 0}, {{300, 300}, 0}}), true,
            true);
        site.Road().SetPrecniSklonKrivine(&site.Curve(2), record);
        for (std::size_t i = 0; i < std::size(stations); ++i)
            ExpectFalls(site, stations[i], expected[i].left, expected[i].right);
    }
}

// As when the axis is taken anew from a corrected line.
TEST(CrossFall, ComesBackWithTheWideningToACurveThatIsLaidInPlaceOfItsOwn) {
    // `turned` is copied before `typed` gets its later fields. It is what remains when the new
    // axis runs the other way: entry and exit change places, while 6.5 keeps its sign, as it
    // counts to the inside. The straight behind the curve is then the one that was before it. That
    // had 2.5 to the left, which is -2.5 when travelled the other way.
    c_RuRdPrecniSklonKrivina typed = TypedCrossFall(6.5), turned = typed;
    typed.slopeAfter = 4;
    typed.runEntry = turned.runExit = {true, 20, RunPlacement::AtArc};
    turned.slopeAfter = -2.5;  // the usual one, to the same side of the land
    const WideningRun longer{20, 1, 3}, shorter{10, 1, 1};
    // In the first case the apex moves by little more than 2 m and everything comes back. In the
    // second the axis is reversed, and so are the two runs of the widening. In the third the apex
    // lies 30 m away, too far to be taken for the same curve, so nothing may come back.
    const struct {
        std::vector<c_Point2d> apexes;
        c_RuRdPrecniSklonKrivina crossFall;
        WideningValues widening;
    } cases[] = {{{{0, 1}, {302, 1}, {302, 300}}, typed, {0.5, 0, longer, shorter}},
                 {{{300, 300}, {300, 0}, {0, 0}}, turned, {0.5, 0, shorter, longer}},
                 {{{0, 0}, {330, 0}, {330, 300}}, {}, {}}};
    for (const auto& [apexes, crossFall, widening] : cases) {
        TestRoad site;
        site.Axis(LeftBend, 100);
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), typed);
        site.Road().SetRazsiritev(site.Curve(1), {0.5, 0, longer, shorter});
        c_RuMnAlignment& axis = site.Road().GetOs();
        while (!axis.IsEmpty()) axis.RemoveKrivinaAt(axis.GetCount() - 1);
        for (const c_Point2d& apex : apexes)
            axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 100.0, 0.0, 0.0),
                               true, true);

        c_RuRdPrecniSklonKrivina found;
        EXPECT_TRUE(site.Road().GetPrecniSklonKrivineRecord(&site.Curve(1), found));
        // The record found may carry a calculated fall where none was typed. That fall is no part
        // of what is compared here, so the expected one replaces it before all fields are checked
        // at once.
        if (!crossFall.IsTyped(LeastCrossFall)) found.slope = crossFall.slope;
        EXPECT_EQ(found, crossFall);
        const c_RuRdRazsiritev* const own = site.Road().GetRazsiritve().FindRazsiritev(&site.Curve(1));
        // A curve without a widening gives a null pointer, which is to count as equal to default
        // values. The third case depends on it.
        EXPECT_EQ(own ? own->GetValues() : WideningValues(), widening);
    }
}

// The record of the starting apex governs the straight up to the next curve. An apex laid into
// that straight splits it, and both halves must keep the fall, whether the apex has an arc or,
// with radius 0, none. The break begins 50 m along and takes 20 m, so both stations lie behind it
// at -1.5.
TEST(CrossFall, OfAStraightHoldsOnBothSidesOfANewApex) {
    c_RuRdPrecniSklonKrivina crown, toTheRight, changing;
    crown.roofAfter = true;
    toTheRight.slopeAfter = -4;
    changing.breakStraight = {true, 50, 20, -1.5};
    const struct {
        c_RuRdPrecniSklonKrivina typed;
        BySide<double> falls;
    } cases[] = {{{}, {2.5, 2.5}}, {crown, {2.5, -2.5}}, {toTheRight, {-4, -4}}, {changing, {-1.5, -1.5}}};
    for (const double radius : {0, 100}) {
        for (const auto& [typed, falls] : cases) {
            TestRoad site;
            site.Axis({{0, 0}, {600, 0}, {600, 300}}, 100);
            site.Road().SetPrecniSklonKrivine(&site.Curve(0), typed);
            c_RuMnAlignment& axis = site.Road().GetOs();
            const auto lay = [&](c_Point2d apex) {
                axis.InsertKrivina(&site.Curve(1),
                                   std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, radius, 0, 0), true,
                                   true);
            };
            lay({300, 60});
            for (const double stac : {200, 400}) ExpectFalls(site, stac, falls.left, falls.right);
            axis.RemoveKrivinaAt(1);
            ExpectFalls(site, 300, falls.left, falls.right);
            // The new apex only took over the fall of the straight. Losing it again loses nothing
            // that a user has typed, so no message may say so.
            EXPECT_FALSE(site.HasPrinted("what was typed for it")) << "nothing was typed for the apex";

            c_RuRdPrecniSklonKrivina another;
            another.slopeAfter = 3;
            site.Road().SetPrecniSklonKrivine(&site.Curve(0), another);
            // The apex comes back after another fall was typed for the straight. It must take the
            // 3 % that hold now, not what it had when it was removed. The 5 m beside its former
            // place are close enough to confuse the two.
            lay({305, 60});
            for (const double stac : {200, 400}) ExpectFalls(site, stac, 3, 3);
        }
    }
}

TEST(CrossFall, OfAStraightHoldsBehindAllCurvesThatAreLaidThereAgain) {
    // Removing index 1 first makes the other new apex number 1, so the second removal takes
    // whichever is left. Both orders have to end alike, though what was remembered for the apexes
    // is stored in a different order.
    for (const int firstRemoved : {1, 2}) {
        TestRoad site;
        site.Axis({{0, 0}, {600, 0}, {600, 300}}, 100);
        c_RuMnAlignment& axis = site.Road().GetOs();
        const auto layBoth = [&] {
            for (const auto& [index, apex] : {std::pair(1, c_Point2d(200, 40)), {2, {400, 40}}})
                axis.InsertKrivina(&site.Curve(index),
                                   std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 100, 0, 0), true, true);
        };
        layBoth();
        axis.RemoveKrivinaAt(firstRemoved);
        axis.RemoveKrivinaAt(1);
        c_RuRdPrecniSklonKrivina another;
        another.slopeAfter = 4;
        site.Road().SetPrecniSklonKrivine(&site.Curve(0), another);
        layBoth();
        // The three stations lie on the three straights that the two apexes make, the last of them
        // shortly before the bend at (600, 0). Each shows the 4 % typed while the apexes were
        // gone.
        for (const double stac : {110, 305, 465}) ExpectFalls(site, stac, 4, 4);
    }
}

// A crown up to a curve, and none behind it.
TEST(CrossFall, OfTheStraightBehindACurveComesBackWhenThatIsLaidAgain) {
    // Curve 1 has no record of its own, yet the plain 2.5 % behind it differ from the crown before
    // it. Removing it therefore loses something, and the message names it by its number plus one,
    // T2. Laid again, it must bring back the plain fall behind it and leave the crown before it.
    TestRoad site;
    site.Axis({{0, 0}, {300, 60}, {600, 0}, {600, 300}}, 100);
    c_RuRdPrecniSklonKrivina crown;
    crown.roofAfter = true;
    site.Road().SetPrecniSklonKrivine(&site.Curve(0), crown);
    c_RuMnAlignment& axis = site.Road().GetOs();
    axis.RemoveKrivinaAt(1);
    EXPECT_TRUE(site.HasPrinted("T2 is gone, and with it what was typed for it: cross-fall"))
        << site.Output();
    axis.InsertKrivina(&site.Curve(1),
                       std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(300, 60), 100, 0, 0), true, true);
    ExpectFalls(site, 200, 2.5, -2.5);
    ExpectFalls(site, 400, 2.5, 2.5);
}

// Typed for each of them, as for the apex before.
TEST(CrossFall, OfEqualStraightsComesBackWhenTheLastApexesAreLaidAgain) {
    const c_Point2d apexes[] = {{0, 0}, {300, 60}, {600, 0}, {900, 60}};
    TestRoad site;
    site.Axis({std::begin(apexes), std::end(apexes)}, 100);
    c_RuRdPrecniSklonKrivina crown;
    crown.roofAfter = true;
    // The straights are equally long and have equal records, so they cannot be told apart by their
    // values. The apexes are removed from the end and put back in the order of the axis, and each
    // must find its own crown again: 150, 450 and 750 lie on one straight each.
    for (const int curve : {0, 1, 2}) site.Road().SetPrecniSklonKrivine(&site.Curve(curve), crown);
    c_RuMnAlignment& axis = site.Road().GetOs();
    for (const int last : {3, 2}) axis.RemoveKrivinaAt(last);
    for (const c_Point2d& apex : std::span(apexes).last(2))
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 100, 0, 0), true, true);
    for (const double stac : {150, 450, 750}) ExpectFalls(site, stac, 2.5, -2.5);
}

TEST(CrossFall, FollowsTheWideningWithoutATransitionAndBreaksOnTheStraight) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    c_RuRdPrecniSklonKrivina record = TypedCrossFall(6.5);
    record.breakStraight = {true, 50, 20, -1.5};
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
    // Without a transition the cross-fall uses the runs of the widening. The first is 20 m,
    // divided 1 to 3 between arc and straight, so from 185 to 205: at 200 it has done 15 / 20 of
    // the 4 %, giving 5.5. The second is 40 m, from `ArcEnd` - 10 to `ArcEnd` + 30, and halfway at
    // `ArcEnd` + 10 with 4.5.
    site.Road().SetRazsiritev(site.Curve(1), {0.5, 0, {20, 1, 3}, {40, 1, 3}});
    // The break begins 50 m behind the arc and goes from 2.5 to -1.5 within 20 m, so it passes 0.5
    // halfway at `ArcEnd` + 60.
    for (const auto& [stac, fall] : {std::pair(185.0, 2.5),
                                     {200, 5.5},
                                     {205, 6.5},
                                     {ArcEnd - 10, 6.5},
                                     {ArcEnd + 10, 4.5},
                                     {ArcEnd + 50, 2.5},
                                     {ArcEnd + 60, 0.5},
                                     {ArcEnd + 150, -1.5}})
        ExpectFalls(site, stac, fall, fall);

    BySide<double> falls;
    // The road ends at `ArcEnd` + 200. A metre beyond, the query has to return false and not go on
    // with the last fall.
    EXPECT_FALSE(site.Road().GetPrecniSkloniAtStac(ArcEnd + 201, &falls.left, &falls.right));
}

TEST(CrossFall, FollowsAWideningAtOnce) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(6.5));
    // Asking before the widening is set matters: a result kept from this query would still give
    // 2.5 afterwards. No `MarkChanged` follows, so setting the widening must itself renew the
    // cross-falls.
    ExpectFalls(site, 195, 2.5, 2.5);
    site.Road().SetRazsiritev(site.Curve(1), {0.5, 0, {20, 1, 3}, {40, 1, 3}});
    ExpectFalls(site, 195, 4.5, 4.5);  // halfway through the run from 185 to 205
}

// The apexes are 200 m apart and each tangent takes 100, so no straight is left between the arcs.
// Each arc keeps its full fall up to the joint, where it jumps from 7 to -7, as the second bends
// to the other side.
TEST(CrossFall, StaysConstantInArcsThatTouch) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 200}, {600, 200}}, 100);
    for (const int curve : {1, 2}) site.Road().SetPrecniSklonKrivine(&site.Curve(curve), TypedCrossFall(7));
    ExpectFalls(site, ArcEnd - 1, 7, 7);
    ExpectFalls(site, ArcEnd + 1, -7, -7);
}

// The transition of the second curve begins where the first arc ends. The fall goes from 4 to 6
// over its 40 m, past 5 in the middle, and must not go back to the 2.5 % of a straight in between.
// The mirrored axis checks the same to the right.
TEST(CrossFall, LeadsFromArcToArcWhereNoStraightLiesBetween) {
    for (const double turn : {1, -1}) {
        TestRoad site;
        site.Axis({{-200, 0}, {378.277, 372.616 * turn}});
        InsertCompoundBend(site, {0, 0}, turn);
        const double joint = site.Curve(1).GetEndStac();
        ASSERT_NEAR(site.Curve(2).GetDolzinaPrehodnice1(), 40, 0.1);
        c_RuRdPrecniSklonKrivina first = TypedCrossFall(4);
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), first);
        site.Road().SetPrecniSklonKrivine(&site.Curve(2), TypedCrossFall(6));
        const double half = site.Curve(2).GetDolzinaPrehodnice1() / 2;
        for (const auto& [stac, fall] :
             {std::pair(joint - 1, 4.0), {joint, 4}, {joint + half, 5}, {joint + 2 * half, 6}})
            ExpectFalls(site, stac, turn * fall, turn * fall);

        // What was typed for after the first curve has its place.
        first.slopeAfter = 2 * turn;
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), first);
        ExpectFalls(site, joint + half, turn * 4, turn * 4);
    }
}

// While there is a straight between the curves, it has its usual 2.5 %. Once the apexes are moved
// closer by just that length, the two transitions of 40 m touch and make one change from 6 to -6
// over 80 m. That is 0.15 % per metre, so 3 at 20 m from the joint and level at the joint.
TEST(CrossFall, PassesThroughLevelInTheMiddleOfAnS) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 300}, {600, 300}}, 100, 40);
    const double straight = site.Curve(2).GetStac() - site.Curve(1).GetEndStac();
    for (const int curve : {1, 2}) site.Road().SetPrecniSklonKrivine(&site.Curve(curve), TypedCrossFall(6));
    ExpectFalls(site, site.Curve(2).GetStac() - straight / 2, 2.5, 2.5);

    site.MoveApex(3, {600, 300 - straight});
    site.MoveApex(2, {300, 300 - straight});
    // Taken only after both apexes have moved, since the joint then is the end of the first curve.
    // The station from before would be off.
    const double middle = site.Curve(1).GetEndStac();
    for (const auto& [way, fall] : {std::pair(-41, 6.0), {-20, 3}, {0, 0}, {20, -3}, {41, -6}})
        ExpectFalls(site, middle + way, fall, fall);
}

// A motorway whose carriageways fall outwards, in an S of 6 % that begins with a bend to either side.
TEST(CrossFall, LeadsStraightFromFallToFallWhereEachCarriagewayFallsOutwards) {
    for (const double turn : {1, -1}) {
        TestRoad site;
        site.Axis({{0, 0}, {300, 0}, {300, 300 * turn}, {600, 300 * turn}}, 100, 40);
        site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
        site.Road().ChangeNastavitve()->SetInt(
            Setting::SuperelevationMode, static_cast<int>(SuperelevationMode::InnerEdgeFallingOutwards));
        for (const int curve : {1, 2})
            site.Road().SetPrecniSklonKrivine(&site.Curve(curve), TypedCrossFall(6));
        const double start = site.Curve(1).GetStac(),
                     straight = site.Curve(2).GetStac() - site.Curve(1).GetEndStac();
        // Both carriageways have the same size of fall with opposite signs. Over the 40 m it grows
        // by 3.5, so it is 2.5 + 3.5 / 4 = 3.375 after 10 m.
        for (const auto& [way, fall] :
             {std::pair(-10, 2.5), {0, 2.5}, {10, 3.375}, {20, 4.25}, {40, 6}, {50, 6}})
            ExpectFalls(site, start + way, fall, -fall);
        ExpectFalls(site, site.Curve(2).GetStac() - straight / 2, 2.5, -2.5);

        site.MoveApex(3, {600, (300 - straight) * turn});
        site.MoveApex(2, {300, (300 - straight) * turn});
        // Between two curves that touch, neither carriageway has to change its direction, so 6 and
        // -6 hold right through the joint. Passing through level, as in the S of the test before,
        // would be wrong here.
        for (const double way : {-41, -20, 0, 20, 41})
            ExpectFalls(site, site.Curve(1).GetEndStac() + way, 6, -6);

        // In this mode the sizes of the drawn falls count, not their signs. Halfway between 2 and
        // -4 the size is 3, where plain interpolation would give -1.
        site.Road().ChangePrSkloniOdseki()->AddOdsek(Drawn({{20, 2}, {40, -4}}));
        site.Road().MarkChanged();
        ExpectFalls(site, 30, 3, -3);
    }
}

// Only 10 m of straight lie between the arcs, while the runs reach 10 m out of each, so they
// overlap. They become one run from `ArcEnd` - 10 to `ArcEnd` + 20 that leads from 4 to 6. At
// `ArcEnd` + 5, 15 of the 30 m are done, which gives 5, and no dip to 2.5 lies between.
TEST(CrossFall, LeadsOverAStraightThatIsTooShortForTheRunsOfBothCurves) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 210}, {0, 210}}, 100);
    for (const int curve : {1, 2}) {
        site.Road().SetPrecniSklonKrivine(&site.Curve(curve), TypedCrossFall(2 + 2 * curve));
        site.Road().SetRazsiritev(site.Curve(curve), {0.5, 0, {20, 1, 1}, {20, 1, 1}});
    }
    for (const auto& [way, fall] : {std::pair(-11, 4.0), {-10, 4}, {5, 5}, {20, 6}, {21, 6}})
        ExpectFalls(site, ArcEnd + way, fall, fall);
}

// The axis is a single arc from (0, 0), with no straight at either end from which the fall could
// lead over. The first and the last station must have the full 6 % like the middle.
TEST(CrossFall, IsThatOfTheArcWhereTheAxisBeginsOrEndsWithinOne) {
    TestRoad site;
    c_Arc2d arc;
    arc.Set({0, 200}, 200, 1.5 * pi, 1.75 * pi, c_Arc2d::CounterClockwise);
    site.Road().GetOs().InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
    site.Road().SetPrecniSklonKrivine(&site.Curve(0), TypedCrossFall(6));
    const double end = 50 * pi;
    for (const double stac : {0.0, 10.0, end}) ExpectFalls(site, stac, 6, 6);

    // A polyline ends with a bare apex.
    c_Point2d last;
    site.Curve(0).GetKonec(last);
    // Adds one apex to the axis that is there already, exactly at the end of the arc. The straight
    // to it has no length, so the fall at the end must not become that of a straight.
    site.Axis({last});
    ExpectFalls(site, end, 6, 6);
}

// Behind a tangent of 100 m, whose ends were typed to the millimetre.
TEST(CrossFall, IsThatOfTheBendWhoseEndsAreThoseOfTheAxisButForAHair) {
    // The tangent is 100 m, so `hair` is what is left of the straight at either end. A positive
    // one leaves up to a centimetre of straight, which is not to get a 2.5 % of its own. With a
    // negative one the axis begins and ends slightly inside the bend.
    for (const double hair : {0.0, 0.0004, 0.001, 0.01, -0.001, -0.01}) {
        SCOPED_TRACE(hair);
        TestRoad site;
        site.Axis({{100 - hair, 0}, {200, 0}, {200, 100 + hair}}, 100);
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(6));
        for (const double stac : {0.0, 10.0, site.Road().GetOsEndStac()}) ExpectFalls(site, stac, 6, 6);
    }
}

// As who has helped himself so, or joins an old road that falls otherwise.
TEST(CrossFall, TypedForBehindABendItHoldsAtTheRoadsEndAHairBehindThat) {
    // A millimetre of straight is ignored as long as nothing is typed for it. Here 4 % are typed
    // for behind the bend, and these must win at the last station over the 6 % of the bend.
    TestRoad site;
    site.Axis({{99.999, 0}, {200, 0}, {200, 100.001}}, 100);
    c_RuRdPrecniSklonKrivina typed = TypedCrossFall(6);
    typed.slopeAfter = 4;
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), typed);
    ExpectFalls(site, site.Road().GetOsEndStac(), 4, 4);
}

TEST(CrossFall, DrawnFromTheFirstStationToTheLastItHoldsThereToo) {
    TestRoad site;
    site.Axis({{0, 0}, {200, 0}});
    // Both ends of the stretch are the ends of the road. The first and the last station belong to
    // the stretch, so the fall there is 4 and not the 2.5 % of the bare road.
    site.Road().ChangePrSkloniOdseki()->AddOdsek(DrawnOn(site.Road().GetOs(), {{0, 4}, {200, 4}}));
    for (const double stac : {0, 100, 200}) ExpectFalls(site, stac, 4, 4);
}

TEST(CrossFall, TypedUpToTheRoundedStationOfTheRoadsEndItHoldsThere) {
    // Stations are typed with fewer digits than the true end has, here up to 6 cm short of it.
    // Such a point has to count as the road's end. Otherwise the last centimetres would lead back
    // from 4 to 2.5.
    for (const auto& [end, typed] : {std::pair(199.996, 199.99), {200.029, 200.0}, {199.96, 199.9}}) {
        TestRoad site;
        site.Axis({{0, 0}, {end, 0}});
        site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), {{150, 4}, {typed, 4}}));
        ExpectFalls(site, end, 4, 4);
    }
}

TEST(CrossFall, ADrawnStretchCountsInPlaceOfTheCurves) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(6));
    c_RuRdPrSkloniOdsekArray& sections = *site.Road().ChangePrSkloniOdseki();
    EXPECT_EQ(sections.FindOdsek(0), -1);
    // The points come out of order and are to be used in the order of their stations. From 180 to
    // 220 the fall goes from 2.5 to -1.5, so 210 has 2.5 - 4 * 30 / 40 = -0.5.
    ASSERT_TRUE(sections.AddOdsek(Drawn({{300, 6}, {180, 2.5}, {220, -1.5}})));
    // Refused although it only touches the stretch that is there, at 180, where it would have 1 %
    // against 2.5 %. The next one ends at 100, clear of it, and is taken.
    EXPECT_FALSE(sections.AddOdsek(Drawn({{20, 1}, {180, 1}})));
    ASSERT_TRUE(sections.AddOdsek(Drawn({{20, 2.5}, {100, 2.5}})));
    site.Road().MarkChanged();
    ExpectFalls(site, 210, -0.5, -0.5);
    ExpectFalls(site, 320, 6, 6);
    // The stretches are kept by station, so the one added later has index 0. A station outside
    // both belongs to the nearer one: the gap from 100 to 180 is divided at 140, which itself
    // still goes to the first. With no stretch at all the result is -1, as checked above.
    for (const auto& [stac, index] : {std::pair(0, 0), {100, 0}, {140, 0}, {141, 1}, {250, 1}, {900, 1}})
        EXPECT_EQ(sections.FindOdsek(stac), index) << stac;

    // There are two stretches, so index 2 is out of range and has to be refused without removing
    // anything. After index 1 is removed, the 6 % of the curve count again at 210.
    EXPECT_FALSE(sections.RemoveOdsek(2));
    EXPECT_TRUE(sections.RemoveOdsek(1));
    site.Road().MarkChanged();
    ExpectFalls(site, 210, 6, 6);
}

// Typed with the wrong sign first. From the road's ends, which have 2.5 %, it leads over to the stretch.
TEST(CrossFall, TypedAgainFromTheSameStationItLeavesNothingOfTheFormerOneThere) {
    // The new stretch replaces the old one as far as it reaches. With the same end, or one a few
    // millimetres off, nothing of the old is left, and 160 lies on the way from -4 at 150 to 2.5
    // at 200: -4 + 6.5 / 5 = -2.7. A shorter one leaves the former points beyond it, so 160 still
    // has 4.
    const struct {
        const char* what;
        std::vector<c_Point2d> former, again;
        double behind;  // at 160
    } cases[] = {
        {"the same stretch", {{100, 4}, {150, 4}}, {{100, -4}, {150, -4}}, -2.7},
        {"a longer one", {{100, 4}, {120, 4}, {150, 4}}, {{100, -4}, {160, -4}}, -4},
        {"a shorter one", {{100, 4}, {150, 4}, {170, 4}}, {{100, -4}, {140, -4}}, 4},
        {"some millimetres beside", {{99.996, 4}, {150.003, 4}}, {{100, -4}, {150, -4}}, -2.7},
        {"some millimetres on the other side", {{100.004, 4}, {149.997, 4}}, {{100, -4}, {150, -4}}, -2.7}};
    for (const auto& [what, former, again, behind] : cases) {
        SCOPED_TRACE(what);
        TestRoad site;
        site.Axis({{0, 0}, {200, 0}});
        for (const auto& typed : {former, again})
            ASSERT_TRUE(site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), typed)));
        // Up to the stretch the fall leads from 2.5 at 0 to -4 at 100: -0.75 at 50 and -3.9935 at
        // 99.9. A former point left at 100 or some millimetres beside it would show at 99.9 at
        // once.
        for (const auto& [stac, fall] :
             {std::pair(50.0, -0.75), {99.9, -3.9935}, {100, -4}, {140, -4}, {160, behind}})
            ExpectFalls(site, stac, fall, fall);
    }
}

// The road has 2.5 % on straights and 6 % in the left bend, which has this transition. Stations count from
// the bend's beginning, and behind `End` from its end. They are typed as they are shown, a little beside the
// true ones.
TEST(CrossFall, TypedFromAMainPointOnItTakesNothingFromTheRoadBeside) {
    // `End` is a mark and no true station: it is far larger than the bend is long, so that one
    // number tells from which end of the bend a place counts. `Before` and `Behind` lie 100 m out
    // on the straights.
    constexpr double End = 1000, Before = -100, Behind = End + 100;
    const struct {
        const char* what;
        double transition, inBend, from, to, typed;
        std::vector<c_Point2d> expected;
    } cases[] = {
        {"an arc alone", 0, 6, 0, End, -1, {{-0.1, 2.5}, {0, -1}, {End, -1}, {End + 0.1, 2.5}}},
        {"behind an arc", 0, 6, End, Behind, -1, {{0.1, 6}, {End - 0.1, 6}, {End, -1}, {End + 50, -1}}},
        {"before an arc", 0, 6, Before, 0, -1, {{-50, -1}, {0, -1}, {0.1, 6}, {End - 0.1, 6}}},
        {"an arc and what is before", 0, 6, Before, End, -1, {{-50, -1}, {0.1, -1}, {End + 0.1, 2.5}}},
        {"an arc that falls as the straight",
         0,
         2.5,
         0,
         End,
         -1,
         {{-60, 2.5}, {-40, 2.5}, {-20, 0.75}, {0, -1}, {End, -1}, {End + 20, 0.75}, {End + 60, 2.5}}},
        {"a curve with transitions",
         30,
         6,
         0,
         End,
         -1,
         {{-60, 2.5}, {-30, 2.5}, {-15, 0.75}, {0, -1}, {End, -1}, {End + 15, 0.75}, {End + 60, 2.5}}},
        {"its arc",
         30,
         6,
         30,
         End - 30,
         -1,
         {{0, 2.5}, {15, 0.75}, {30, -1}, {End - 30, -1}, {End - 15, 0.75}, {End, 2.5}}},
        {"behind its transition", 30, 6, End, Behind, -1, {{End - 30, 6}, {End - 15, 2.5}, {End, -1}}},
        {"before its transition", 30, 6, Before, 0, -1, {{0, -1}, {15, 2.5}, {30, 6}}},
    };
    for (const auto& [what, transition, inBend, from, to, typed, expected] : cases)
        for (const double beside : {-0.0004, 0.0, 0.0004}) {
            SCOPED_TRACE(testing::Message() << what << ", " << beside);
            TestRoad site;
            site.Axis(LeftBend, 100, transition);
            site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(inBend));
            // Places beyond half of `End` count from the end of the bend: `End` - 30 is 30 m
            // before it. The rest count from its beginning, negative ones lying on the straight
            // before.
            const auto stac = [&](double way) {
                const c_RuMnKrivina& bend = site.Curve(1);
                return way > End / 2 ? bend.GetEndStac() + way - End : bend.GetStac() + way;
            };
            // Both ends are typed up to 0.4 mm beside the main points, while the expected falls
            // hold at the exact ones. So the places have to be moved to the main points. If they
            // were not, a jump or a sliver with the old fall would remain there.
            site.Road().ChangePrSkloniOdseki()->AddOdsek(
                TypedOn(site.Road(), {{stac(from) + beside, typed}, {stac(to) + beside, typed}}));
            // Where the road has a jump of its own, as at an arc of 6 % without transition, the
            // typed fall simply takes its side of it. Where arc and straight have the same 2.5 %,
            // there is no jump to use, so the road leads over: 40 m on the straight, with 0.75
            // after half of them. With a transition, that is where it leads over.
            for (const c_Point2d& point : expected) ExpectFalls(site, stac(point.x), point.y, point.y);
        }
}

// The first arc is from 200 on, and the second one, to the other side, from where that ends.
TEST(CrossFall, TypedForOneArcOfAnSLeavesTheOtherItsOwn) {
    // The arcs touch, so the end of the first and the beginning of the second are one station that
    // has two falls. The typed 1 % must stay on the side of its own arc: 0.1 m across the joint
    // the other still has 6 or -6.
    for (const bool first : {true, false}) {
        TestRoad site;
        site.Axis({{0, 0}, {300, 0}, {300, 200}, {600, 200}}, 100);
        for (const int curve : {1, 2})
            site.Road().SetPrecniSklonKrivine(&site.Curve(curve), TypedCrossFall(6));
        const c_RuMnKrivina& arc = site.Curve(first ? 1 : 2);
        site.Road().ChangePrSkloniOdseki()->AddOdsek(
            TypedOn(site.Road(), {{arc.GetStac(), 1}, {arc.GetEndStac(), 1}}));
        for (const auto& [stac, fall] : {std::pair(199.9, 2.5),
                                         {200.1, first ? 1 : 6},
                                         {ArcEnd - 0.1, first ? 1 : 6},
                                         {ArcEnd + 0.1, first ? -6 : 1},
                                         {ArcEnd + 50 * pi - 0.1, first ? -6 : 1},
                                         {ArcEnd + 50 * pi + 0.1, 2.5}})
            ExpectFalls(site, stac, fall, fall);
    }
}

TEST(CrossFall, TypedForAMainPointStaysThereWhenTheCurveChangesOrIsLaidAgain) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    c_RuMnAlignment& axis = site.Road().GetOs();
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(6));
    c_RuRdPrSkloniOdsekArray& stretches = *site.Road().ChangePrSkloniOdseki();
    // The stations 200 and `ArcEnd` are those of the arc's ends at this moment. The places are to
    // stand for these main points from here on, not for the numbers.
    stretches.AddOdsek(TypedOn(site.Road(), {{200, -1}, {ArcEnd, -1}}));
    // Asks the curve for its ends each time, since they move with the radius: with 120 the arc
    // begins at 180, with 80 at 220. The typed -1 must reach exactly from end to end, with 2.5 a
    // hand's breadth outside.
    const auto expectInCurveAlone = [&] {
        const double from = site.Curve(1).GetStac(), to = site.Curve(1).GetEndStac();
        for (const double stac : {from - 0.1, to + 0.1}) ExpectFalls(site, stac, 2.5, 2.5);
        for (const double stac : {from, from + 0.1, to - 0.1, to}) ExpectFalls(site, stac, -1, -1);
    };
    for (const double radius : {120, 80, 100}) {
        EditCurve(axis, 1, [&](c_RuMnKrivLokPreh& bend) { bend.SetRadij(radius, true); });
        expectInCurveAlone();
    }
    // Three ways of losing the curve follow: removal taken back by undo, the whole axis deleted
    // and laid again, and the stretches loaded from their record. The last radius of the loop is
    // 100, so the axis laid again is the same as the one deleted.
    axis.RemoveKrivinaAt(1);
    c_RuUndoManager::GetInstance()->Undo();
    expectInCurveAlone();
    while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
    site.Axis(LeftBend, 100);
    expectInCurveAlone();
    const std::string record = RecordOf(stretches);
    RecordReader in(record);
    ASSERT_TRUE(stretches.Load(in));
    stretches.FinishLoading(axis);
    site.Road().MarkChanged();
    expectInCurveAlone();
}

TEST(CrossFall, ADrawnStretchStaysInThePlanWhenItsCurveGoesAndOnASplitStraight) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {600, 150}, {900, 0}, {1300, 0}}, 300);
    c_RuMnAlignment& axis = site.Road().GetOs();
    site.Road().ChangePrSkloniOdseki()->AddOdsek(DrawnOn(axis, {{650, 2.5}, {700, 6}, {800, 6}, {850, 2.5}}));
    const auto ends = [&] {
        const c_RuRdPrSkloniOdsek& there = site.Road().GetPrSkloniOdseki()[0];
        return std::pair(there.GetZacetnaStac(), there.GetKoncnaStac());
    };
    // Kept to be compared exactly after each undo. The edits themselves may move the ends by up to
    // 0.1 m, but undoing them must bring back the very same values, without any drift.
    const auto before = ends();

    // The point (760, 70) lies on the straight from (600, 150) to (900, 0), and its radius is 0.
    // The axis keeps its line and only its division changes, so the stretch on it must hardly
    // move.
    axis.InsertKrivina(axis.GetKrivinaAt(3),
                       std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(760, 70), 0, 0, 0), true, true);
    EXPECT_NEAR(ends().first, before.first, 0.1);
    EXPECT_NEAR(ends().second, before.second, 0.1);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(ends(), before);

    // Removing the apex at (600, 150) takes away the curve and both straights beside it. The
    // stretch then keeps its place in the plan and gets the stations of the new straight that lie
    // abreast of it.
    axis.RemoveKrivinaAt(2);
    ExpectFalls(site, 500, 2.5, 2.5);
    ExpectFalls(site, 710, 6, 6);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(ends(), before);
}

TEST(CrossFall, ADrawnStretchOnAStraightStaysThereAndWaitsWhileCurvesHaveTakenIt) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 400}, {600, 400}}, 100);
    site.Road().ChangePrSkloniOdseki()->AddOdsek(
        DrawnOn(site.Road().GetOs(), {{ArcEnd + 80, 4}, {ArcEnd + 120, 4}}));
    // Works by the place in the plan, since the stations on the straight shift whenever the radius
    // of the first curve changes. It returns 0 where the road has no cross-fall.
    const auto drawnAt = [&](double north) {  // on the straight from 100 to 300, halfway
        c_Point2d foot;
        double stac = 0, left = 0, right = 0;
        site.Road().GetOs().GetStacAtPoint({300, north}, foot, stac);
        site.Road().GetPrecniSkloniAtStac(stac, &left, &right);
        return left;
    };
    const auto setRadius = [&](int curve, double radius) {
        EditCurve(site.Road().GetOs(), curve, [&](c_RuMnKrivLokPreh& bend) { bend.SetRadij(radius, true); });
    };
    setRadius(2, 150);
    for (const double north : {180, 200, 220}) EXPECT_NEAR(drawnAt(north), 4, 1e-6) << north;

    // With 190 the second curve takes the straight from 210 on, so the stretch from 180 to 220
    // counts only up to there. The part that is covered must not be lost, as the radius is set
    // back to 100 next.
    setRadius(2, 190);  // the curve begins at 210
    EXPECT_NEAR(drawnAt(190), 4, 1e-6);
    EXPECT_NEAR(drawnAt(209), 4, 1e-6);
    setRadius(2, 100);
    setRadius(1, 190);  // the curve ends at 190, and leads over to the stretch
    EXPECT_NEAR(drawnAt(191), 4, 1e-6);
    // The first curve now ends inside the stretch. The two places 0.1 m to either side of its end
    // may differ by no more than 0.1, so the curve leads over to the 4 % without a jump.
    EXPECT_NEAR(drawnAt(189.9), drawnAt(190.1), 0.1);
    // Radii of 190 and 190 leave the straight from 190 to 210, so there is no message yet. With
    // 210 the first curve ends where the second begins and nothing is left. The stretch then adds
    // no points to the polyline, but stays in the list.
    setRadius(2, 190);
    EXPECT_FALSE(site.HasPrinted("no straight left"));
    setRadius(1, 210);
    EXPECT_TRUE(site.HasPrinted("no straight left"));
    c_PolyLine2d line;
    EXPECT_EQ(site.Road().GetPrSkloniOdseki()[0].AddToPolyline(line), 0);

    // The record is written while the stretch has no place on the axis. After loading, it has to
    // return as soon as both radii are 100 again, so the record must keep where it belongs and not
    // only what counts now.
    const std::string record = RecordOf(site.Road().GetPrSkloniOdseki());
    RecordReader in(record);
    ASSERT_TRUE(site.Road().ChangePrSkloniOdseki()->Load(in));
    site.Road().ChangePrSkloniOdseki()->FinishLoading(site.Road().GetOs());
    for (const int curve : {1, 2}) setRadius(curve, 100);
    for (const double north : {181, 200, 219}) EXPECT_NEAR(drawnAt(north), 4, 1e-6) << north;
}

// The transition of the bend begins at 185, and with its larger radius at 135.
TEST(CrossFall, TypedUpToWhereACurveBeginsLaterItIsNamedUntilItIsTypedAnew) {
    TestRoad site;
    site.Axis(LeftBend, 100, 30);
    const auto type = [&] {
        site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), {{0, -4}, {160, -4}}));
    };
    // Sets the radius and tells whether the message came. The text stops after `0+13`, as the
    // exact station where the curve begins is of no interest. With 110 the curve still begins
    // behind 160, so there is nothing to tell.
    const auto tellsOf = [&](double radius) {
        site.Ask([&] {
            EditCurve(site.Road().GetOs(), 1, [&](c_RuMnKrivLokPreh& bend) { bend.SetRadij(radius, true); });
        });
        return site.HasPrinted("counts only from 0+000.000 to 0+13");
    };
    type();
    EXPECT_FALSE(tellsOf(110));
    EXPECT_TRUE(tellsOf(150)) << site.Output();
    // Typing the same stretch again accepts it as it stands, now reaching into the curve. The same
    // radius is then set once more without a message, and the -4 count up to 160.
    type();
    EXPECT_FALSE(tellsOf(150));
    ExpectFalls(site, 159, -4, -4);
}

TEST(CrossFall, ADrawnStretchStaysWhereItIsWhenApexesComeAndGoBesideIt) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}}, 150);
    c_RuMnAlignment& axis = site.Road().GetOs();
    // The falls rise from 2.5 to 6 between 50 and 100 and sink again between 180 and 220. So 75
    // and 200 are both halfway with 4.25, and any shift of the stretch changes them.
    site.Road().ChangePrSkloniOdseki()->AddOdsek(DrawnOn(axis, {{50, 2.5}, {100, 6}, {180, 6}, {220, 2.5}}));
    const auto expectAsTyped = [&] {
        ExpectFalls(site, 75, 4.25, 4.25);
        ExpectFalls(site, 200, 4.25, 4.25);
    };
    const auto insert = [&](const c_RuMnKrivina* before, const c_Point2d& apex) {
        axis.InsertKrivina(before, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 150, 0, 0), true, true);
    };

    insert(nullptr, {500, 150});  // the curve at 300 begins at 256 now
    expectAsTyped();
    insert(nullptr, {800, 0});
    // Index 2 is the apex at (500, 150). Without it the axis runs straight on through 300 to 800,
    // so the bend there loses its arc too, and the stretch that partly lay near it must not
    // follow.
    axis.RemoveKrivinaAt(2);  // the curve at 300 is gone with the next one
    expectAsTyped();
    axis.RemoveKrivinaAt(2);
    expectAsTyped();

    // An apex 200 m before the beginning moves each station by 200, so what was at 75 is at 275
    // now. Removing it again has to bring back the old numbers.
    insert(axis.GetFirstKrivina(), {-200, 0});
    ExpectFalls(site, 275, 4.25, 4.25);
    axis.RemoveKrivinaAt(0);
    expectAsTyped();
}

TEST(CrossFall, ADrawnStretchIsBackOnItsCurveWhenTheRoadWasSavedWithoutIt) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 500}, {600, 500}}, 100);
    c_RuMnAlignment& axis = site.Road().GetOs();
    c_RuRdPrSkloniOdsekArray& stretches = *site.Road().ChangePrSkloniOdseki();
    stretches.AddOdsek(DrawnOn(axis, {{220, 6}, {300, 6}, {400, 6}}));  // two on the curve, one behind it
    // Without the two last apexes the one at (300, 0) is the bare end of the road and has no
    // curve. The record is written in this state, with all three points of the stretch beyond what
    // is left of their curve and straight.
    axis.RemoveKrivinaAt(3);
    axis.RemoveKrivinaAt(2);
    const std::string record = RecordOf(stretches);
    RecordReader in(record);
    ASSERT_TRUE(stretches.Load(in));

    for (const c_Point2d& apex : {c_Point2d(300, 500), {600, 500}})
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 100, 0, 0), true, true);
    c_PolyLine2d line;
    // The three points must be at their former stations to a millionth of a metre: the two on the
    // curve and the one behind it. That shows they were kept by their curve and not by a nearby
    // place on the shortened axis.
    stretches[0].AddToPolyline(line);
    ASSERT_EQ(line.size(), 3u);
    EXPECT_NEAR(line[0].x, 220, 1e-6);
    EXPECT_NEAR(line[1].x, 300, 1e-6);
    EXPECT_NEAR(line[2].x, 400, 1e-6);
}

TEST(CrossFall, ADrawnStretchIsBackWhenTheRoadWasSavedWhileItsAxisWasDeletedOrElsewhere) {
    const std::vector<c_Point2d> apexes{{0, 0}, {300, 0}, {300, 500}};
    // The stretch is saved with no axis at all, with a far straight, and with two far roads that
    // have a bend like the right one. The latter tempt it most, as a curve of the same number and
    // radius is there to be taken for its own.
    const std::vector<c_Point2d> elsewhere[] = {
        {}, {{3000, 0}, {3700, 0}}, {{3000, 0}, {3240, 0}, {3240, 500}}, {{3000, 0}, {3500, 0}, {3500, 500}}};
    const double onStraight = 50, onCurve = 230;  // which is from 200 to 357
    for (const double from : {onStraight, onCurve}) {
        for (const std::vector<c_Point2d>& between : elsewhere) {
            SCOPED_TRACE(testing::Message() << from << " and " << between.size() << " apexes elsewhere");
            TestRoad site;
            site.Axis(apexes, 100);
            c_RuMnAlignment& axis = site.Road().GetOs();
            site.Road().ChangePrSkloniOdseki()->AddOdsek(DrawnOn(axis, {{from, 4}, {from + 40, 4}}));
            const auto layAnew = [&](const std::vector<c_Point2d>& road) {
                while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
                if (!road.empty()) site.Axis(road, 100);
            };
            layAnew(between);
            SaveAndOpen(site.Road());
            layAnew(apexes);
            for (const double stac : {from + 1, from + 20, from + 39}) ExpectFalls(site, stac, 4, 4);
            // Saving once more after the return checks that the stretch is bound to the new axis
            // and does not depend on what was kept for the old one.
            SaveAndOpen(site.Road());
            ExpectFalls(site, from + 20, 4, 4);
        }
    }
}

// The road ends in the curve, which begins at 100.
TEST(CrossFall, ADrawnStretchStaysWhereItIsWhenItsCurveGoesOnOrIsCutOff) {
    for (const double to : {190.0, 220.0}) {
        for (const bool isSaved : {false, true}) {
            TestRoad site;
            site.Axis({{0, 0}});
            c_RuMnAlignment& axis = site.Road().GetOs();
            axis.InsertKrivinaLokPreh(nullptr, BendBehind100(120), TransitionType::Clothoid, 0, 0);
            site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), {{170, 6}, {to, 6}}));
            // The lengths shorten the curve into the stretch, then to before its beginning at 170,
            // then restore it and go beyond. At 50 the road ends at 150 and has the calculated
            // fall of the curve, about 2.62 % for radius 200. The next length must bring the
            // stretch back from there.
            for (const double length : {80, 50, 120, 160}) {
                SCOPED_TRACE(testing::Message() << "to " << to << ", " << length << " m, saved: " << isSaved);
                EditCurve(axis, 1,
                          [&](c_RuMnKrivLokPreh& curve) { curve.SetLok(BendBehind100(length), true); });
                if (isSaved) SaveAndOpen(site.Road());
                const double end = 100 + length;
                ASSERT_NEAR(axis.GetEndStac(), end, 1e-6);
                if (end < 170)
                    ExpectFalls(site, end, CalcPrecniSklon(50, 200), CalcPrecniSklon(50, 200));
                else
                    for (const double stac : {171.0, std::min(to - 1, end)}) ExpectFalls(site, stac, 6, 6);
            }
        }
    }
}

// The road meets another one at 220, with 2.5 % to the right. A way leads there from 190 on.
TEST(CrossFall, TypedUpToAnEndThatIsTakenBackItIsNamedAndWaitsThere) {
    for (const bool isStraight : {false, true}) {
        SCOPED_TRACE(isStraight ? "on a straight" : "in a curve");
        TestRoad site;
        site.Axis({{0, 0}});
        c_RuMnAlignment& axis = site.Road().GetOs();
        if (isStraight)
            site.Axis({{220, 0}});
        else
            axis.InsertKrivinaLokPreh(nullptr, BendBehind100(120), TransitionType::Clothoid, 0, 0);
        // Moves the end of the road to a station: the last apex on the straight, or the end of the
        // arc by its length, which counts from 100 on. Another radius changes the curve under the
        // waiting stretch.
        const auto endAt = [&](double stac, double radius = 200) {
            site.Ask([&] {
                EditCurve(axis, 1, [&](c_RuMnKrivLokPreh& curve) {
                    if (isStraight) return curve.SetTeme({stac, 0}, true);
                    return curve.SetLok(BendBehind100(stac - 100, radius), true);
                });
            });
        };
        const auto type = [&](const std::vector<c_Point2d>& points) {
            return site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), points));
        };
        ASSERT_TRUE(type({{190, 4}, {210, -2.5}, {220, -2.5}}));
        const std::string named = "The cross-fall typed from 0+190.000 (4.00 %) to 0+220.000 (-2.50 %)";

        // At 215 the end lies in the last part with -2.5, so the fall there is what was typed for
        // it. At 200 the line from 4 to -2.5 would give 0.75. The end keeps the -2.5 that were
        // typed for it instead, and the user is told.
        endAt(215);
        EXPECT_FALSE(site.HasPrinted(named)) << "the end has that fall still";
        endAt(200);
        EXPECT_TRUE(site.HasPrinted(named)) << site.Output();
        ExpectFalls(site, 200, -2.5, -2.5);
        // Going back a little more changes nothing that is new to the user, so the message does
        // not come twice. At 180 the end lies before the whole stretch, which is a new state and
        // is told again.
        endAt(198);
        EXPECT_FALSE(site.HasPrinted(named)) << "once";
        endAt(180);
        EXPECT_TRUE(site.HasPrinted(named));

        SaveAndOpen(site.Road());
        // A new stretch is typed up to the end at 180 while the older one waits beyond, also after
        // saving and opening. Each must count in its own place when the road reaches 220 again.
        ASSERT_TRUE(type({{160, 1}, {180, 1}}));
        for (const double stac : {161, 180}) ExpectFalls(site, stac, 1, 1);
        endAt(180, 190);
        endAt(220);
        if (isStraight) ExpectFalls(site, 180, 1, 1);  // the curve took it along to another radius
        for (const double stac : {211, 220}) ExpectFalls(site, stac, -2.5, -2.5);
    }
}

TEST(CrossFall, TypedUpToAnEndItIsNamedWhereItGoesOnWithThat) {
    TestRoad site;
    site.Axis({{0, 0}, {200, 0}});
    site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), {{100, 4}, {200, 4}}));
    // A few decimetres more are no reason for a message, while 100 m are. The fall at the new end
    // is 4 in both cases, so the part that was added has the fall that was typed for the end.
    for (const auto& [end, isNamed] : {std::pair(200.4, false), {300, true}}) {
        site.Ask([&] {
            EditCurve(site.Road().GetOs(), 1, [&](c_RuMnKrivLokPreh& apex) { apex.SetTeme({end, 0}, true); });
        });
        ExpectFalls(site, end, 4, 4);
        EXPECT_EQ(site.HasPrinted("(4.00 %) goes on to the new one at 0+300.000"), isNamed) << site.Output();
    }
}

// From -3.5 % at that end the road leads to 1.5 %, 40 m away, or to its own 2.5 % at the other end. The new
// part has the cross-fall of the end.
TEST(CrossFall, TypedForAnEndItStaysThereWhenTheRoadIsLedOn) {
    const struct {
        bool atStart;
        std::vector<c_Point2d> typed;
        // Metres from the former end into the road. Between -3.5 and 1.5 the middle at 20 m is -1.
        // With a single point the road leads to 2.5 over its 200 m: -3.5 + 6 * 20 / 200 = -2.9,
        // and -2.3 after 40.
        double after20, after40;
    } cases[] = {{true, {{0, -3.5}, {40, 1.5}}, -1, 1.5},
                 {true, {{0, -3.5}}, -2.9, -2.3},
                 {false, {{160, 1.5}, {200, -3.5}}, -1, 1.5}};
    for (const auto& [atStart, typed, after20, after40] : cases) {
        TestRoad site;
        site.Axis({{0, 0}, {200, 0}});
        site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), typed));
        // Each length counts from the original end and not from the one before, so the road is led
        // on, shortened and taken back to where it was. Two of the steps are saved, which shows
        // that the former end is still known after loading.
        for (const auto& [ledOn, isSaved] : {std::pair(20.0, false), {60, true}, {0, false}, {40, true}}) {
            SCOPED_TRACE(testing::Message()
                         << (atStart ? "start" : "end") << " led on by " << ledOn << ", " << typed.size());
            EditCurve(site.Road().GetOs(), atStart ? 0 : 1, [&](c_RuMnKrivLokPreh& end) {
                end.SetTeme({atStart ? -ledOn : 200 + ledOn, 0}, true);
            });
            if (isSaved) SaveAndOpen(site.Road());
            // The first place is the new end, the second the former one; all that lies between
            // them has -3.5. When the start is led on, the stations grow by `ledOn`, so the former
            // start is found there.
            for (const auto& [fromFormer, fall] :
                 {std::pair(-ledOn, -3.5), {0, -3.5}, {20, after20}, {40, after40}})
                ExpectFalls(site, atStart ? ledOn + fromFormer : 200 - fromFormer, fall, fall);
        }
    }
}

// 4 % to the right wait beyond an end that was taken back by 15 m, and 1 % to the left was typed up to there.
TEST(CrossFall, TypedUpToAnEndThatWasTakenBackItGoesOnAsFarAsTheNextAndIntoABend) {
    for (const bool atStart : {false, true}) {
        for (const bool isSaved : {false, true}) {
            SCOPED_TRACE(testing::Message() << (atStart ? "start" : "end") << ", saved: " << isSaved);
            TestRoad site;
            site.Axis({{0, 0}, {200, 0}});
            c_RuMnAlignment& axis = site.Road().GetOs();
            const auto endAt = [&](double fromFormer) {
                EditCurve(axis, atStart ? 0 : 1, [&](c_RuMnKrivLokPreh& end) {
                    end.SetTeme({atStart ? fromFormer : 200 - fromFormer, 0}, true);
                });
                if (isSaved) SaveAndOpen(site.Road());
            };
            // `from` and `to` count from the end being tested as it is now, not from the original
            // one. At the road's end they are turned round, so that the points still come in the
            // order of the stations.
            const auto type = [&](double from, double to, double fall) {
                const double end = axis.GetEndStac();
                const c_Point2d first(atStart ? from : end - to, fall), last(atStart ? to : end - from, fall);
                ASSERT_TRUE(
                    site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), {first, last})));
            };
            const auto expectAt = [&](double fromEnd, double fall) {
                ExpectFalls(site, atStart ? fromEnd : axis.GetEndStac() - fromEnd, fall, fall);
            };
            // In metres from the original end, -4 lies from 0 to 10 and 1 from 15 to 50. With the
            // end at 12 the 1 % go on to it, as nothing else is typed there. At 0 the -4 count
            // again, and the 1 % must not reach into them.
            type(0, 10, -4);
            endAt(15);
            type(0, 35, 1);
            endAt(12);
            for (const double fromEnd : {0, 20, 37}) expectAt(fromEnd, 1);
            endAt(0);
            for (const double fromEnd : {0, 9}) expectAt(fromEnd, -4);
            for (const double fromEnd : {15, 30, 49}) expectAt(fromEnd, 1);

            endAt(15);
            type(0, 35, 1);
            // The end gets a radius and an apex beyond it, so it becomes a bend. Of the places
            // asked for, 155 lies on the straight and 170 and 180 lie abreast of the new arc, and
            // the 1 % hold on both. They are found by the plan, as the bend changes the stations.
            EditCurve(axis, atStart ? 0 : 1, [](c_RuMnKrivLokPreh& end) { end.SetRadij(60, true); });
            axis.InsertKrivina(
                atStart ? axis.GetKrivinaAt(0) : nullptr,
                std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(atStart ? -80 : 280, 60), 0, 0, 0), true,
                false);
            for (const double x : {155, 170, 180}) {
                double stac = 0;
                c_Point2d foot;
                ASSERT_TRUE(axis.GetStacAtPoint({atStart ? 200 - x : x, 0}, foot, stac));
                ExpectFalls(site, stac, 1, 1);
            }
        }
    }
}

// Without the first bend, the second one begins behind the stretch.
TEST(CrossFall, ADrawnStretchBeforeItsCurveStaysWhenTheAxisIsEditedElsewhere) {
    TestRoad site;
    site.Axis({{0, 0}, {200, 0}, {380, 120}, {600, 120}, {700, 250}}, 150, 30);
    c_RuMnAlignment& axis = site.Road().GetOs();
    const double start = axis.GetKrivinaAt(2)->GetStac();
    c_RuRdPrSkloniOdsekArray& stretches = *site.Road().ChangePrSkloniOdseki();
    stretches.AddOdsek(DrawnOn(axis, {{start + 1, 6}, {start + 50, 6}}));
    axis.RemoveKrivinaAt(1);
    const double before = stretches[0].GetZacetnaStac();
    // Makes sure the case is the intended one: the stretch really begins before its curve. Without
    // that the next edit would prove nothing.
    ASSERT_LT(before, axis.GetKrivinaAt(1)->GetStac() - 1);
    // Index 3 is the last apex, far from the stretch, and it moves by 5 m. The place before the
    // curve must not be worked out anew from it and drift.
    EditCurve(axis, 3, [](c_RuMnKrivLokPreh& curve) { curve.SetTeme({705, 250}, true); });
    EXPECT_NEAR(stretches[0].GetZacetnaStac(), before, 1e-6);
}

TEST(CrossFall, GivesTheHeightsOfTheEdges) {
    TestRoad site;
    site.Axis(RightBend, 100);
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(4));
    // With one carriageway nothing but its crown can stay where it is.
    const struct {
        int carriageways, mode;
        double left, right;
    } cases[] = {
        {1, 0, 0.14, -0.14}, {1, 1, 0.14, -0.14}, {2, 0, 0.14, -0.14}, {2, 1, 0.28, -0.28}, {2, 3, -4, -4}};
    for (const auto& [carriageways, mode, left, right] : cases) {
        site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, carriageways == 2);
        site.Road().ChangeNastavitve()->SetInt(Setting::SuperelevationMode, mode);
        BySide<c_PolyLine2d> lines;
        site.Road().GetRobAsfaltaVisine(lines.left, lines.right);
        BySide<double> heights;
        for (const Side side : BothSides) lines[side].GetYAtX(250, heights[side]);
        EXPECT_NEAR(heights.left, left, 1e-9) << mode;
        EXPECT_NEAR(heights.right, right, 1e-9) << mode;
    }

    c_RuRdPrecniSklonKrivina roof = TypedCrossFall(4);
    roof.roof = true;
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), roof);
    // Two carriageways are still set by the last case above, and only the mode is put back. So the
    // straight has 2.5 % of 7 m, 0.175, with the left edge lower, and the roof in the bend lowers
    // both edges by 4 % of 7 m, 0.28.
    site.Road().ChangeNastavitve()->SetInt(Setting::SuperelevationMode, 1);
    BySide<c_PolyLine2d> lines;
    site.Road().GetRobAsfaltaVisine(lines.left, lines.right);
    for (const auto& [stac, left, right] : {std::tuple(100, -0.175, 0.175), {250, -0.28, -0.28}}) {
        BySide<double> heights;
        for (const Side side : BothSides) lines[side].GetYAtX(stac, heights[side]);
        EXPECT_NEAR(heights.left, left, 1e-9) << stac;
        EXPECT_NEAR(heights.right, right, 1e-9) << stac;
    }
}

// On straights the left edge lies 2.5 % lower. With the end 0.5 m aside, the bend is over within 2 m.
TEST(CrossFall, TellsWhereItTurnsOverWithinAFewMetres) {
    // With 0.5 m aside after 100 m and radius 300, the tangents are 0.75 m, so the bend lies
    // between 99.25 and 100.75. To the right it turns the 2.5 % over and back within that. A bend
    // to the left has the same fall as the straights, radius 10000 gives 50 m of room, and a typed
    // -2.5 keeps the fall to the left.
    const auto isTold = [](double aside, double radius, const c_RuRdPrecniSklonKrivina* typed = nullptr) {
        TestRoad site;
        site.Axis({{0, 0}, {100, 0}, {200, aside}}, radius);
        site.GradeLine({{0, 100}, {200, 100}});
        site.Sections(50);
        if (typed) site.Road().SetPrecniSklonKrivine(&site.Curve(1), *typed);
        site.Road().RecalcPrecniAll();
        return site.HasPrinted("turns over and back within a few metres: 1, the first is T2 at 0+099.");
    };
    EXPECT_TRUE(isTold(-0.5, 300));
    EXPECT_FALSE(isTold(0.5, 300));
    EXPECT_FALSE(isTold(-0.5, 10000));
    const c_RuRdPrecniSklonKrivina outwards = TypedCrossFall(-2.5);
    EXPECT_FALSE(isTold(-0.5, 300, &outwards));
}

// 2.5 % to the left become 3.5 % to the right: 6 % of 3.5 m.
TEST(CrossFall, TellsWhereAnEdgeJumpsAtACurveWithoutTransitions) {
    // The runs are switched on in both calls, so a length of 0 has to count as a jump just like no
    // run at all, while 20 m do away with it. The tangent is about 62 m, which puts the jump at
    // 138.
    const auto isTold = [](double runs) {
        TestRoad site;
        site.Axis({{0, 0}, {200, 0}, {390, -60}}, 400);
        site.GradeLine({{0, 100}, {390, 100}});
        site.Sections(50);
        c_RuRdPrecniSklonKrivina record = TypedCrossFall(3.5);
        record.runEntry = record.runExit = {true, runs};
        site.Road().SetPrecniSklonKrivine(&site.Curve(1), record);
        site.Road().RecalcPrecniAll();
        return site.HasPrinted("as there is no transition: 1, the first is T2 at 0+138.") &&
               site.HasPrinted("jumps by 0.21 m");
    };
    EXPECT_TRUE(isTold(0));
    EXPECT_FALSE(isTold(20));
}

// Half of the run would lie before the road: 1.75 % of 3.5 m.
TEST(CrossFall, TellsWhereARoadBeginsWithinTheRunOfItsFirstCurve) {
    // The arc begins at station 0, so a centred run of 10 m would start at -5 and be half done at
    // the beginning of the road. Placed at the arc it lies wholly on the road. A stretch typed
    // from 0 on decides the fall there itself, so the run does not matter.
    const struct {
        const char* what;
        bool isTold;
        RunPlacement placement = RunPlacement::Centred;
        std::vector<c_Point2d> typed = {};
    } cases[] = {{"half of the run", true},
                 {"none of it", false, RunPlacement::AtArc},
                 {"a cross-fall is typed there", false, RunPlacement::Centred, {{0, -2}, {10, 6}}}};
    for (const auto& [what, isTold, placement, typed] : cases) {
        TestRoad site;
        site.Road().GetOs().InsertKrivinaLokPreh(nullptr, BendBehind100(150), TransitionType::Clothoid, 0, 0);
        if (!typed.empty()) site.Road().ChangePrSkloniOdseki()->AddOdsek(Drawn(typed));
        site.GradeLine({{0, 100}, {150, 100}});
        site.Sections(50);
        c_RuRdPrecniSklonKrivina record = TypedCrossFall(6);
        record.runEntry = {true, 10, placement};
        site.Road().SetPrecniSklonKrivine(&site.Curve(0), record);
        site.Road().RecalcPrecniAll();
        EXPECT_EQ(
            site.HasPrinted("lies beyond it: 1, the first is T1 at 0+000.000, where an edge of the road "
                            "lies 0.06 m higher or lower"),
            isTold)
            << what << site.Output();
    }
}

// 2.5 % to the right become 2.5 % to the left: 5 % of 3.5 m.
TEST(CrossFall, TellsWhereATypedOneLeavesTheRoadNoRoomToTurnBack) {
    // The change from -2.5 back to 2.5 needs room. One metre before the end, after the beginning
    // or before the bare apex at 200 is too little and is told. Nothing is told with 10 m left,
    // with a second stretch filling the metre, or with a typed fall equal to the road's own.
    const struct {
        std::vector<std::vector<c_Point2d>> typed;
        std::string told;
    } cases[] = {
        {{{{250, -2.5}, {399, -2.5}}},
         "From 0+399.000, where the typed cross-fall of -2.50 % ends, to 0+400.000"},
        {{{{1, -2.5}, {100, -2.5}}},
         "From 0+001.000, where the typed cross-fall of -2.50 % ends, to 0+000.000"},
        {{{{50, -2.5}, {199, -2.5}}},
         "From 0+199.000, where the typed cross-fall of -2.50 % ends, to 0+200.000"},
        {{{{250, -2.5}, {399, -2.5}}, {{399, -2.5}, {400, -2.5}}}, ""},
        {{{{250, -2.5}, {390, -2.5}}}, ""},
        {{{{250, 2.5}, {399, 2.5}}}, ""},
    };
    for (const auto& [typed, told] : cases) {
        TestRoad site;
        site.Axis({{0, 0}, {200, 0}, {400, 0}});
        site.GradeLine({{0, 100}, {400, 100}});
        site.Sections(50);
        for (const std::vector<c_Point2d>& stretch : typed)
            EXPECT_TRUE(site.Road().ChangePrSkloniOdseki()->AddOdsek(TypedOn(site.Road(), stretch)));
        site.Road().RecalcPrecniAll();
        EXPECT_EQ(site.HasPrinted("turns back to its own: an edge rises or sinks there by 0.17 m"),
                  !told.empty())
            << site.Output();
        EXPECT_TRUE(site.HasPrinted(told)) << site.Output();
    }
}

// A bend to the right, where 4 % to the left were drawn for the former straight.
TEST(CrossFall, TellsOfACurveThatADrawnStretchLetsFallOutwards) {
    TestRoad site;
    site.Axis({{0, 0}, {200, 15}, {400, 0}}, 300);
    site.GradeLine({{0, 100}, {400, 100}});
    site.Sections(50);
    const auto isTold = [&] {
        site.Road().RecalcPrecniAll();
        return site.HasPrinted("Curves that fall outwards");
    };
    EXPECT_FALSE(isTold());
    // Shows that the curve falls inwards by itself, so it is the drawn stretch that makes the
    // difference. The text gives the fall relative to the curve: 4 % to the left are -4.0 in a
    // bend to the right.
    EXPECT_GT(FallInCurve(site.Road(), site.Curve(1)), 0);
    site.Road().ChangePrSkloniOdseki()->AddOdsek(Drawn({{100, 4}, {300, 4}}));
    EXPECT_TRUE(isTold()) << site.Output();
    EXPECT_EQ(site.Road().GetKrivinaNagibText(site.Curve(1)), "q=-4.0");
}

// Two bends to the left by 30 degrees each, the first with 3 %: from there to 5 % are 2 % of 3.5 m.
// A bend that was made to meet another often leaves it a few decimetres.
TEST(CrossFall, TellsWhereAnEdgeJumpsBetweenJoinedCurves) {
    const auto isTold = [](double between, double second, double run) {
        // The tangents are 200 and 100 times tan(15 degrees), together about 80.4 m. Set that far
        // apart, the apexes make the arcs touch, and `between` adds the bit of straight that is to
        // be ignored.
        const double tangents = 300 * std::tan(pi / 12), apart = tangents + between;
        const c_Point2d apex{100 + apart * std::cos(pi / 6), apart * std::sin(pi / 6)};
        TestRoad site;
        site.Axis({{0, 0}, {100, 0}, apex, {apex.x + 50, apex.y + 50 * std::tan(pi / 3)}});
        for (const auto& [index, radius, fall] : {std::tuple(1, 200, 3.0), {2, 100, second}}) {
            EditCurve(site.Road().GetOs(), index,
                      [&](c_RuMnKrivLokPreh& curve) { curve.SetRadij(radius, true); });
            c_RuRdPrecniSklonKrivina record = TypedCrossFall(fall);
            // The entry of the first curve and the exit of the second get runs of 20 m, so that
            // neither can be told as a jump. What is left is the joint, where only `run`, the
            // entry of the second, can bridge the step.
            record.runEntry = {true, index == 1 ? 20 : run, RunPlacement::AtArc};
            record.runExit = {index == 2, 20, RunPlacement::AtArc};
            site.Road().SetPrecniSklonKrivine(&site.Curve(index), record);
        }
        site.GradeLine({{0, 100}, {site.Road().GetOsEndStac(), 100}});
        site.Sections(50);
        site.Road().RecalcPrecniAll();
        EXPECT_NEAR(site.Curve(2).GetStac() - site.Curve(1).GetEndStac(), between, 1e-6);
        return site.HasPrinted("as there is no transition: 2, the first is T2 at 0+151.") &&
               site.HasPrinted("jumps by 0.07 m");
    };
    for (const double between : {0.0, 0.25, 0.9}) {
        EXPECT_TRUE(isTold(between, 5, 0)) << between;
        // With equal falls of 3 there is no step, and with a run of 10 m none is left. The bit of
        // straight must not bring in its own 2.5 % in any of these cases.
        EXPECT_FALSE(isTold(between, 3, 0)) << between;
        EXPECT_FALSE(isTold(between, 5, 10)) << between;
    }
}

TEST(CrossFallRecords, KeepEveryFieldAndLoseWhatOldFilesLack) {
    // Each number is different, so two fields that change places while saving or loading are
    // noticed when the records are compared.
    const c_RuRdPrecniSklonKrivina record{false,
                                          1,
                                          true,
                                          2,
                                          true,
                                          {true, 3, RunPlacement::AtArc},
                                          {true, 4, RunPlacement::AtStraight},
                                          {true, 5, 6},
                                          {true, 7, 8},
                                          {true, 9, 10, 11}};
    const std::string bytes = RecordOf(record);
    // The size is part of the file format: three flags and two doubles make 19 bytes, two runs 13
    // each, two pairs of doubles with a flag 17 each, and the break 25. A change here makes saved
    // roads unreadable. With one byte missing, loading must fail.
    EXPECT_EQ(bytes.size(), 104u);
    c_RuRdPrecniSklonKrivina read;
    RecordReader in(bytes), cut(std::string_view(bytes).substr(0, 103)), old(bytes);
    EXPECT_FALSE(read.Load(cut));
    EXPECT_TRUE(read.Load(in));
    EXPECT_EQ(read, record);

    // In this version only the first 19 bytes belong to the record, and reading must stop there or
    // whatever follows is misread. `read` still holds the full record from before, so the later
    // fields have to be cleared and not merely skipped.
    const LoadingScope version(35);
    EXPECT_TRUE(read.Load(old));
    EXPECT_EQ(old.Position(), 19u);
    EXPECT_FALSE(read.runEntry.on || read.breakStraight.on);
}

TEST(CrossFallRecords, LeaveOutCurvesThatAreGone) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    ct_PrSkloniMap map, read;
    // The values 3, 4 and 5 tell which curve a record belongs to, as the indices move when curves
    // are removed.
    for (const int curve : {0, 1, 2}) map.SetAt(&site.Curve(curve), TypedCrossFall(3 + curve));
    site.Road().GetOs().RemoveKrivina(&site.Curve(1), true);
    const std::string bytes = RecordOf(map);
    // Four bytes for the count, then 104 of the record and 4 more for each of the two curves that
    // are left. The one removed before saving is not written.
    EXPECT_EQ(bytes.size(), 4u + 2 * 108);

    // This curve goes after saving, so its record is in the bytes but has no curve when they are
    // loaded. It must be read past and dropped. The curve that was number 2 is now number 0 and
    // has its 5.
    site.Road().GetOs().RemoveKrivina(&site.Curve(0), false);
    RecordReader in(bytes);
    ASSERT_TRUE(read.Load(in));
    EXPECT_EQ(read.GetCount(), 1);
    c_RuRdPrecniSklonKrivina record;
    EXPECT_TRUE(read.Lookup(&site.Curve(0), record));
    EXPECT_EQ(record.slope, 5);
}

TEST(ResultantSlopes, PointDownhillFromTheMiddleOfEachStrip) {
    TestRoad site;
    site.Axis({{0, 0}, {0, 100}});
    // The axis runs north and climbs by 2.4 m in 60, that is 4 %. With 3 % across, the resultant
    // slope is exactly 5, and it points 0.6 outwards and 0.8 back to the south.
    site.GradeLine({{0, 100}, {60, 102.4}});
    site.Sections(20);
    c_RuRdPrecniSklonKrivina roof = TypedCrossFall(3);
    roof.roofAfter = true;
    roof.slopeAfter = 3;
    site.Road().SetPrecniSklonKrivine(&site.Curve(0), roof);
    c_RuMnPrProfilDefSeznam& list = site.Road().GetPrProfilDefSeznam();
    // Moves one section beyond the axis, which ends at 100. The regular ones at 80 and 100 are on
    // the axis but behind the end of the grade line at 60. Neither kind may give a slope.
    list.GetAt(list.AddNamedAtStac("Most", 90))->SetStac(130);
    const int sections = list.GetCount();

    // Sections beyond the grade line or the axis give none.
    for (const auto& [byStep, step] : {std::pair(0, 20u), {1, 10}}) {
        site.Road().ChangeNastavitve()->SetInt(Setting::ResultantSlopesByStep, byStep);
        ASSERT_TRUE(site.Road().CalcRezultirajociNakloni());
        const c_RuRdRezultirajociNaklonSeznam& slopes = site.Road().GetRezultirajociNakloni();
        // Two for each place from 0 to 60: 8 with the sections every 20 m and 14 with steps of 10
        // m.
        ASSERT_EQ(slopes.size(), 2 * (60 / step + 1));
        for (std::size_t i = 0; i < slopes.size(); ++i) {
            const double east = i % 2 ? 1 : -1;
            // Left and right alternate, left first, each in the middle of its strip of 3.5 m. The
            // integer division i / 2 gives both of a pair the same station.
            EXPECT_TRUE(IsAt({slopes[i].x, slopes[i].y}, {1.75 * east, double(i / 2 * step)})) << i;
            EXPECT_NEAR(slopes[i].slope, 5, 1e-6) << i;
            const double downhill = slopes[i].axisDirection + slopes[i].direction;
            EXPECT_TRUE(IsAt({std::cos(downhill), std::sin(downhill)}, {0.6 * east, -0.8})) << i;
        }
        // Calculating by steps needs places where there are no sections. None of them may stay
        // behind in the road's list.
        EXPECT_EQ(site.Road().GetPrProfilDefSeznam().GetCount(), sections);
    }
}

TEST(ResultantSlopes, ComeFromTheLeftCarriagewayAndThenFromTheRight) {
    PlacedRoad site(0, {{0, 0}, {40, 0}});
    site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    site.Road().MarkChanged();
    ASSERT_TRUE(site.Road().CalcRezultirajociNakloni());
    const c_RuRdRezultirajociNaklonSeznam& slopes = site.Road().GetRezultirajociNakloni();
    ASSERT_EQ(slopes.size(), 12u);
    // With two carriageways the order is another than above: the left one is listed over its whole
    // length first, then the right one. The axis runs along x, so what lies above it is on the
    // left.
    for (std::size_t i = 0; i < slopes.size(); ++i) EXPECT_EQ(slopes[i].y > site.At(0, 0).y, i < 6) << i;
}
