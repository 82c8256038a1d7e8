/*
 * Checks how an axis is built from apexes, given arcs and transitions by comparing it with routes
 * that are described independently, by their curvature alone. A test states a Route, derives arcs
 * and apexes from it, inserts these into the fixture's axis in travelling order and expects the
 * axis to lead back to the same points, directions and stations. Where the input leaves no unique
 * or possible curve, the tests look instead at smooth joints, at the kinds of problem found and at
 * their messages. Further tests cover edits and undo, saved records, outlines, labels and relative
 * positions. One axis serves a whole test, so cases that run in a loop empty it before they build
 * the next one.
 */
#include "alignment/curves/HorizontalCurve.h"

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "model/records/FileVersion.h"
#include "model/values/DataType.h"
#include "model/values/DataValue.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Format.h"
#include "platform/os/Record.h"
#include "tests/DesignLanguage.h"
#include "tests/alignment/TestAlignments.h"
#include "tests/alignment/Traveller.h"

#include <gtest/gtest.h>
#include <random>

namespace {

using std::numbers::pi;
using Problem = CurveProblem::Kind;

// Lengths are in metres. This is the usual tolerance for points and stations that are compared
// with a route.
constexpr double TenthOfMillimetre = 0.0001;
// Coordinates in the millions leave a double steps of about 1e-9 m, so formulas that subtract
// large products lose digits here that they would keep near the origin.
const c_Point2d InNationalGrid(5462318.25, 5103877.5);

// A stretch of a route, with the radii at its ends: positive to the left, 0 on a straight.
struct Stretch {
    double length;
    double fromRadius = 0;
    double toRadius = 0;
};

// A straight has curvature 0, which a radius can't express as a finite number; hence radius 0
// stands for it and must be caught before the division.
double Curvature(double radius) {
    return radius == 0 ? 0 : 1 / radius;
}

// An axis as it is meant to be, known only by its curvature.
struct Route {
    Traveller start;
    std::vector<Stretch> stretches;

    // Walks the stretches from the start and uses up stac on the way. Once it is used up, the
    // remaining stretches get length 0 and change nothing. A negative stac gives the start and one
    // beyond the end gives the end of the route.
    Traveller At(double stac) const {
        Traveller traveller = start;
        for (const Stretch& stretch : stretches) {
            const double length = std::min(stac, stretch.length);
            const double from = Curvature(stretch.fromRadius), to = Curvature(stretch.toRadius);
            // Curvature grows linearly along a stretch, which makes it a clothoid, or an arc if
            // both radii are equal. Halfway through {60, 0, 250} it has reached 1/500. Skipping
            // length 0 also avoids 0/0 on an empty stretch.
            if (length > 0) traveller.Go(length, from, from + (to - from) * length / stretch.length);
            stac -= length;
        }
        return traveller;
    }
    // Sums the lengths before the given stretch, so the number of stretches itself is a valid
    // argument and yields the whole length.
    double StacOf(std::size_t stretch) const {
        double stac = 0;
        for (std::size_t i = 0; i < stretch; ++i) stac += stretches[i].length;
        return stac;
    }
    double Length() const { return StacOf(stretches.size()); }

    // The middle half of a circular stretch, as a user might draw it.
    c_Arc2d ArcOf(std::size_t index) const {
        // Only meant for stretches with equal, nonzero radii: the second radius is taken apart
        // here but not looked at.
        const auto [length, radius, same] = stretches[index];
        const Traveller from = At(StacOf(index) + length / 4), to = At(StacOf(index) + length * 3 / 4);
        // The radius keeps its sign here, so that the centre falls to the left for a positive one
        // and to the right for a negative one. The arc itself gets the absolute value and a
        // direction of turning instead.
        const c_Point2d centre = from.Beside(radius);
        c_Arc2d arc;
        arc.Set(centre, std::abs(radius), centre.GetAngleTo(from.point), centre.GetAngleTo(to.point),
                radius < 0 ? c_Arc2d::Clockwise : c_Arc2d::CounterClockwise);
        return arc;
    }
    // Where two of its straights meet.
    c_Point2d ApexOf(std::size_t before, std::size_t after) const {
        // Both indices must name stretches that begin with curvature 0, because the tangent at
        // their first point stands for the whole line.
        const Traveller in = At(StacOf(before)), out = At(StacOf(after));
        const double dx = out.point.x - in.point.x, dy = out.point.y - in.point.y;
        // The distance along the incoming line to the outgoing one, from the cross product of the
        // vector between them with the outgoing direction. It can be negative, and parallel lines
        // have no result, as the sine below becomes 0.
        const double way = (dx * std::sin(out.direction) - dy * std::cos(out.direction)) /
                           std::sin(out.direction - in.direction);
        // Go moves the traveller it is called on, so a copy of the constant one is sent.
        return Traveller(in).Go(way).point;
    }
};

double Kink(double direction1, double direction2) {
    // The remainder brings the difference into the range from -pi to pi, so directions of 0.01 and
    // 2 pi - 0.01 differ by 0.02 and not by nearly a full turn.
    return std::abs(std::remainder(direction1 - direction2, 2 * pi));
}

// Holds one axis and the ways to fill and check it. Curves belong to the axis; the references that
// the helpers return end with DeleteAll.
class HorizontalCurve : public testing::Test {
protected:
    // The arguments after the axis select the constructor: an apex with radius and two transition
    // lengths, or an arc with two transition lengths. The reference is taken before the move,
    // since the pointer is empty afterwards. The tests count on each curve following the one added
    // before it.
    template <typename... Definition>
    c_RuMnKrivLokPreh& Add(const Definition&... definition) {
        auto curve = std::make_unique<c_RuMnKrivLokPreh>(&axis, definition...);
        c_RuMnKrivLokPreh& added = *curve;
        axis.InsertKrivina(nullptr, std::move(curve), false, false);
        return added;
    }
    // An apex with radius 0 and no transitions, as the tests use it for the first and last point
    // of an axis.
    c_RuMnKrivLokPreh& AddCorner(const c_Point2d& apex) { return Add(apex, 0.0, 0.0, 0.0); }

    // Three apexes 1000 m apart, of which the middle one is rounded.
    c_RuMnKrivLokPreh& AddBend(double deflection, double radius, double entry, double exit,
                               Traveller way = {}) {
        // Makes the helper usable in loops, but ends the curves of the previous call, so a bend
        // that was returned earlier must not be touched again.
        axis.DeleteAll();
        AddCorner(way.point);
        // Go changes way itself, so the next leg starts from the middle apex. As way was passed by
        // value, the caller's traveller stays where it was.
        c_RuMnKrivLokPreh& bend = Add(way.Go(1000).point, radius, entry, exit);
        way.direction += deflection;
        AddCorner(way.Go(1000).point);
        return bend;
    }

    void ExpectFollows(const Route& route) {
        // If the lengths differ, the stations after the difference would all fail too, so the
        // check stops here.
        ASSERT_NEAR(axis.GetEndStac(), route.Length(), TenthOfMillimetre);
        std::vector<double> stacs;
        for (std::size_t i = 0; i < route.stretches.size(); ++i)
            for (const double share : {0.0, 0.003, 0.21, 0.5, 0.87, 0.997})
                stacs.push_back(route.StacOf(i) + share * route.stretches[i].length);

        for (const double stac : stacs) {
            SCOPED_TRACE(stac);
            const Traveller expected = route.At(stac);
            c_Point2d point;
            double direction;
            ASSERT_TRUE(axis.GetPointAtStac(stac, point, &direction));
            EXPECT_TRUE(IsAt(point, expected.point, TenthOfMillimetre));
            EXPECT_LT(Kink(direction, expected.direction), 1e-6);
            // Projects points on the axis and 30 m to either side back onto it. The offset stays
            // well below the smallest radius of these routes, 100 m, so that the foot is still the
            // nearest point on the curve.
            for (const double offset : {0.0, 30.0, -30.0}) {
                double found;
                ASSERT_TRUE(axis.GetStacAtPoint(expected.Beside(offset), point, found));
                EXPECT_NEAR(found, stac, TenthOfMillimetre) << offset;
            }
        }
        ExpectSmooth();
        EXPECT_EQ(Problems(), std::vector<Problem>());
    }

    // A millimetre before and after each main point the axis lies and runs as one curve does.
    void ExpectSmooth(double largestKink = 1e-4) {
        constexpr double step = 0.001;
        for (const c_RuMnKrivina& curve : axis.Items()) {
            // A curve without an arc is a mere point of the axis and has no main points to check.
            if (!curve.HasLok()) continue;
            for (const double joint : {curve.GetStac(), curve.GetStacZacetkaLoka(), curve.GetStacKoncaLoka(),
                                       curve.GetEndStac()}) {
                Traveller before, after;
                // At the ends of the axis one of the two points lies outside it, and such a joint
                // is skipped.
                if (!axis.GetPointAtStac(joint - step, before.point, &before.direction)) continue;
                if (!axis.GetPointAtStac(joint + step, after.point, &after.direction)) continue;
                // Two millimetres on a radius of 60 m turn by 0.002 / 60 = 3.3e-5, so the default
                // limit lets true curvature pass but not a kink.
                EXPECT_LT(Kink(before.direction, after.direction), largestKink) << joint;
                // Going straight on for 2 mm must lead to the second point. Curvature bends away
                // by less than a ten-thousandth of a millimetre over that length, so what is left
                // over is a jump in position.
                EXPECT_LT(before.Go(2 * step).point.GetDistanceTo(after.point), 2e-5) << joint;
            }
        }
    }

    std::vector<Problem> Problems() const {
        std::vector<Problem> kinds;
        for (const CurveProblem& problem : FindCurveProblems(axis)) kinds.push_back(problem.kind);
        return kinds;
    }

    // Must be declared before the axis, which is a reference into it and is initialised after it.
    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
};

TEST_F(HorizontalCurve, FittedAtAnApexFollowsTheIntegratedRoute) {
    const struct {
        // A negative radius turns right. The cases reach from a bend of 1 + 0.3 + 1 = 2.3 rad to
        // one of about 0.003 rad, whose arc is only 2 cm long and whose straights are nearly
        // parallel.
        double radius, entry, arc, exit;
    } cases[] = {{300, 50, 120, 50},  {-300, 100, 80, 40}, {450, 0, 200, 90},    {-120, 0, 250, 0},
                 {100, 200, 30, 200}, {-2000, 4000, 5, 0}, {15000, 60, 0.02, 35}};
    for (const auto& [R, entry, arc, exit] : cases) {
        for (const Traveller start : {Traveller{{0, 0}, -0.2}, Traveller{InNationalGrid, 1.5}}) {
            SCOPED_TRACE(R);
            const Route route{start, {{150}, {entry, 0, R}, {arc, R, R}, {exit, R, 0}, {90}}};
            axis.DeleteAll();
            AddCorner(start.point);
            // A curve given by its apex takes the radius without a sign, because the three apexes
            // already decide to which side it turns.
            Add(route.ApexOf(0, 4), std::abs(R), entry, exit);
            AddCorner(route.At(route.Length()).point);
            ExpectFollows(route);
        }
    }
}

TEST_F(HorizontalCurve, GivenArcsAndApexesFollowTheIntegratedRoute) {
    // A reverse curve without a straight, a short straight, an apex, and a loop of more than half a circle.
    const Route route{{InNationalGrid, 5.9},
                      {{100},
                       {60, 0, 250},
                       {90, 250, 250},
                       {40, 250, 0},
                       {70, 0, -400},
                       {150, -400, -400},
                       {50, -400, 0},
                       {0.3},
                       {120, -600, -600},
                       {200},
                       {45, 0, 350},
                       {100, 350, 350},
                       {300},
                       {80, 0, -150},
                       {450, -150, -150},
                       {50}}};
    AddCorner(route.start.point);
    // The numbers passed to ArcOf and ApexOf are positions in the list above, counted from 0. Only
    // the middle half of each arc is handed over, so the axis has to find where it begins and ends
    // by itself.
    const c_RuMnKrivLokPreh& first = Add(route.ArcOf(2), 60.0, 40.0);
    Add(route.ArcOf(5), 70.0, 50.0);
    Add(route.ArcOf(8), 0.0, 0.0);
    Add(route.ApexOf(9, 12), 350.0, 45.0, 0.0);
    // This bend turns by 80 / 300 + 450 / 150 = 3.27 rad, more than pi, so its straights meet
    // behind it. It is therefore given as an arc and not by an apex.
    Add(route.ArcOf(14), 80.0, 0.0);
    AddCorner(route.At(route.Length()).point);
    ExpectFollows(route);

    c_Point2d apex;
    first.GetTeme(apex);
    // No straight lies between the first two curves. Stretch 4 begins where the curvature passes
    // through 0, and the tangent at that point takes the place of the straight.
    EXPECT_TRUE(IsAt(apex, route.ApexOf(0, 4), 0.01));
}

TEST_F(HorizontalCurve, NestedCirclesAreJoinedByPartialClothoids) {
    const struct {
        double outer, inner, length;
    } cases[] = {{500, 200, 60}, {-500, -200, 285}, {2000, 300, 500}, {-400, -300, 150}};
    // R1 and R2 have the same sign and the smaller circle lies inside the larger one, so a
    // clothoid can run from one curvature to the other without passing through a straight.
    for (const auto& [R1, R2, L] : cases) {
        SCOPED_TRACE(L);
        const Route route{
            {InNationalGrid, 4},
            {{80}, {50, 0, R1}, {70, R1, R1}, {L, R1, R2}, {60, R2, R2}, {L, R2, R1}, {90, R1, R1}, {100}}};
        axis.DeleteAll();
        AddCorner(route.start.point);
        const c_RuMnKrivLokPreh& before = Add(route.ArcOf(2), 50.0, 33.0);
        // The 33 m are not found in the route: between nested circles the length follows from
        // their position, so the lengths given on these sides have no effect.
        const c_RuMnKrivLokPreh& inner = Add(route.ArcOf(4), 33.0, 33.0);
        Add(route.ArcOf(6), 33.0, 0.0);
        AddCorner(route.At(route.Length()).point);
        ExpectFollows(route);

        // The transition between two circles belongs to the smaller one, so both partial ones are
        // found on the inner curve and the larger circle before it has no exit.
        EXPECT_FALSE(before.HasPrehodnica2());
        EXPECT_TRUE(inner.GetPrehodnica1().IsDelna() && inner.GetPrehodnica2().IsDelna());
        EXPECT_NEAR(inner.GetDolzinaPrehodnice2(), L, TenthOfMillimetre);

        // Its points lie on the curve, and the chords between them close beside it.
        AcGePoint2dArray outline;
        // GetTocke returns the number of points, which is one more than that of the chords.
        const int chords = inner.GetPrehodnica2().GetTocke(outline) - 1;
        for (int i = 0; i < chords; ++i) {
            const auto at = [&](double share) {
                return route.At(route.StacOf(5) + share * L / chords).point;
            };
            EXPECT_LT(outline[i].distanceTo(at(i)), TenthOfMillimetre);
            EXPECT_LT((outline[i] + (outline[i + 1] - outline[i]) * 0.5).distanceTo(at(i + 0.5)), 0.005);
        }
    }
}

TEST_F(HorizontalCurve, CubicParabolasMeetTheArcAndHaveTrueFeet) {
    c_RuMnKrivLokPreh& bend = AddBend(-0.6, 500, 100, 100);
    // Setting the types alone doesn't move the axis; the stations and points fit them only after
    // Recalc.
    bend.SetTipPrehodnic(TransitionType::CubicParabola, TransitionType::CubicParabola);
    axis.Recalc();
    // Their direction is by convention the clothoid's, which is a milliradian off at the arc.
    ExpectSmooth(0.0012);

    // The tangent is (500 + 0.8258) tan 0.3 + 49.4590 long; the parabola ends 99.9 along and 3.3766 aside.
    c_Point2d point;
    double direction;
    ASSERT_TRUE(bend.GetZacetekLoka(point, direction));
    EXPECT_NEAR(point.x, 1000 - 204.3826 + 99.9, 0.001);
    EXPECT_NEAR(point.y, -3.3766, 0.001);

    c_Point2d ahead;
    bend.GetPointAtLocalStac(69.99, point, nullptr);
    bend.GetPointAtLocalStac(70.01, ahead, nullptr);
    // The true heading is taken from two points 2 cm apart, as the reported direction is the
    // clothoid's. The two differ by about 0.0007 rad here, which would shift a point 30 m aside by
    // some 2 cm and spoil the foot.
    Traveller there{{}, point.GetAngleTo(ahead)};
    bend.GetPointAtLocalStac(70, there.point, &direction);
    // The clothoid's angle L² / (2 · length · R), here 4900 / 100000 = 0.049, negative as the bend
    // turns right.
    EXPECT_NEAR(direction, -70.0 * 70 / (2 * 100 * 500), 1e-12);
    double stac;
    bend.GetNearestPoint(there.Beside(30), stac);
    EXPECT_NEAR(stac, 70, TenthOfMillimetre);
}

TEST_F(HorizontalCurve, ATransitionIsSetOutFromItsStraight) {
    // R 500 and L 100 to the right, from the straight along the x axis.
    const struct {
        TransitionType type;
        // All are measured from the start of the transition, along the straight and square to it.
        // The clothoid at 60 is close to 60³ / (6 · 500 · 100) = 0.72; the parabola is 3.3766 ·
        // (60 / 99.9)³ = 0.7315.
        double endX, endY, yAt60;
    } cases[] = {{TransitionType::Clothoid, 99.9000, 3.3310, 0.7202},
                 {TransitionType::CubicParabola, 99.9000, 3.3766, 0.7315}};
    for (const auto& [type, endX, endY, yAt60] : cases) {
        c_RuMnKrivLokPreh& bend = AddBend(-0.6, 500, 100, 100);
        bend.SetTipPrehodnic(type, type);
        axis.Recalc();
        const c_RuMnKrivPrehodnica& entry = bend.GetPrehodnica1();
        EXPECT_EQ(entry.GetSmer(), c_Arc2d::Clockwise);
        EXPECT_EQ(bend.GetPrehodnica2().GetSmer(), c_Arc2d::Clockwise);

        c_Line2d straight;
        ASSERT_TRUE(entry.GetTangentLine(straight));
        const double x = straight.p1.x;
        // The tangent line ends at the foot of the transition's last point, so it is 99.9 m long
        // and not 100 m.
        EXPECT_TRUE(IsAt(straight.p2, {x + endX, 0}, TenthOfMillimetre));
        c_Point2d point;
        // The abscissa counts along the straight and not along the curve, unlike a station.
        ASSERT_TRUE(entry.GetPointAtAbscisa(60, point));
        EXPECT_TRUE(IsAt(point, {x + 60, -yAt60}, TenthOfMillimetre));
        c_Extents2d box;
        entry.GetExtents(box);
        EXPECT_TRUE(IsAt({box.xmin, box.ymin}, {x, -endY}, TenthOfMillimetre));
        EXPECT_TRUE(IsAt({box.xmax, box.ymax}, {x + endX, 0}, TenthOfMillimetre));
    }
}

TEST_F(HorizontalCurve, ATransitionThatHasRadiiCanBePutElsewhere) {
    c_RuMnKrivPrehodnica transition;
    const auto putBetweenCircles = [&] {
        return transition.SetGeometry({10, 20}, 1, c_Arc2d::CounterClockwise, 400, 150, 60, false);
    };
    // A transition that was just constructed has no radii, and then SetGeometry refuses.
    EXPECT_FALSE(putBetweenCircles());
    // The snapshot of a fitted transition supplies the radii, after which the same call succeeds.
    transition.RestoreSnapshot(AddBend(0.6, 500, 100, 100).GetPrehodnica1().TakeSnapshot());
    ASSERT_TRUE(putBetweenCircles());

    // As an exit it is travelled from the smaller circle back to the point that was given.
    c_Point2d start;
    transition.GetZacetek(start);
    // The given point, direction and turning describe the way from the 400 m circle to the 150 m
    // circle. Its far end is where an exit starts.
    EXPECT_TRUE(IsAt(start, Traveller{{10, 20}, 1}.Go(60, 1.0 / 400, 1.0 / 150).point, TenthOfMillimetre));
    // Travelled backwards, a curve that turns left turns right.
    EXPECT_EQ(transition.GetSmer(), c_Arc2d::Clockwise);
}

TEST_F(HorizontalCurve, WithoutABendIsItsApex) {
    // With all three apexes in line there is nothing to round, so neither arc nor transitions
    // arise, though the radius is kept for a later change of the apexes.
    c_RuMnKrivLokPreh& straightOn = AddBend(0, 300, 50, 50, {InNationalGrid, 0.7});
    for (const c_RuMnKrivina& curve : axis.Items()) {
        EXPECT_FALSE(curve.HasLok() || curve.HasPrehodnica1() || curve.HasPrehodnica2());
        // The index counts from 1, so the three apexes lie at 0, 1000 and 2000. GetKrivinaAt and
        // EditCurve, in contrast, count from 0.
        EXPECT_NEAR(curve.GetStac(), 1000 * (curve.GetIndex() - 1), 1e-6);
    }
    EXPECT_EQ(straightOn.GetRadij(), 300);
    EXPECT_EQ(Problems(), std::vector<Problem>());

    // The opposite case: there is a deflection but no radius. The curve then counts as having an
    // arc, of length 0, and the 50 m transitions take no room.
    const c_RuMnKrivLokPreh& corner = AddBend(1, 0, 50, 50);
    c_RuMnAcGeCurveDataArray pieces;
    EXPECT_TRUE(corner.HasLok());
    EXPECT_EQ(corner.GetLength(), 0);
    EXPECT_EQ(corner.AddAcGeCurves(pieces), 0);
    EXPECT_NEAR(axis.GetEndStac(), 2000, 1e-9);
}

TEST_F(HorizontalCurve, TransitionsThatDontFitAreShortenedUntilThereIsRoomAgain) {
    DesignLanguage language;
    // 0.1 rad at R 300 has room for 60 m of transitions.
    const Route route{{InNationalGrid, 1.52}, {{400}, {40, 0, 300}, {20, 300, 0}, {400}}};
    AddCorner(route.start.point);
    c_RuMnKrivLokPreh& bend = Add(route.ApexOf(0, 3), 300.0, 100.0, 50.0);
    AddCorner(route.At(route.Length()).point);

    // Transitions that use up the whole bend satisfy (L1 + L2) / (2 · 300) = 0.1, so 60 m are
    // available. They are shared in the ratio of the given lengths, 100 to 50, which makes 40 and
    // 20.
    EXPECT_NEAR(bend.GetDolzinaPrehodnice1(), 40, 1e-6);
    EXPECT_NEAR(bend.GetDolzinaPrehodnice2(), 20, 1e-6);
    EXPECT_EQ(bend.GetDolzinaLoka(), 0);
    AcDbArc drawn;
    EXPECT_FALSE(bend.GetAcDbArc(drawn));
    ExpectSmooth();
    // Not a point of the rest of the circle.
    c_Point2d foot;
    double stac;
    axis.GetStacAtPoint(route.At(300).Beside(30), foot, stac);
    EXPECT_NEAR(stac, 300, TenthOfMillimetre);

    ASSERT_EQ(Problems(), std::vector{Problem::TransitionsShortened});
    EXPECT_EQ(FindCurveProblems(axis)[0].Message(),
              "T" + std::to_string(*bend.GetNumber()) +
                  ": the transitions don't fit on the arc and were shortened to 40.000 m and 20.000 m.");

    // The shortening has to survive saving as well: the record must hold the lengths that were
    // asked for and not only those that fitted.
    const std::string saved = RecordOf(axis);
    RecordReader in(saved);
    ASSERT_TRUE(axis.Load(in));
    EXPECT_EQ(Problems(), std::vector{Problem::TransitionsShortened});

    // Fetched from the axis again, because the object behind bend need not outlive Load.
    auto& loaded = static_cast<c_RuMnKrivLokPreh&>(*axis.GetKrivinaAt(1));
    // At 1000 m the bend has room for 2 · 1000 · 0.1 = 200 m, enough for the 150 m that were given
    // at first.
    EditCurve(axis, 1, [&](auto& curve) { curve.SetRadij(1000, false); });
    EXPECT_EQ(loaded.GetDolzinaPrehodnice1(), 100);
    EXPECT_EQ(loaded.GetDolzinaPrehodnice2(), 50);
    EXPECT_EQ(Problems(), std::vector<Problem>());
}

TEST_F(HorizontalCurve, NoSlightBendBecomesALoop) {
    for (const auto type : {TransitionType::Clothoid, TransitionType::CubicParabola}) {
        // Below 2 · 300 · angle = 120, that is 0.2 rad, the transitions no longer fit and are
        // shortened. Down at 1e-11 rad the bend is lost in the rounding of the coordinates, and
        // the sign of its turn may be lost with it.
        for (double deflection = 0.4; deflection > 1e-11; deflection /= 1.7) {
            // The first heading places the two straights evenly on either side of the y axis.
            for (const double heading : {pi / 2 - deflection / 2, 3 * pi / 2, 2.3}) {
                AddBend(deflection, 300, 50, 70, {InNationalGrid, heading}).SetTipPrehodnic(type, type);
                axis.Recalc();
                SCOPED_TRACE(deflection);
                // The bend may only cut its corner, by less than 2 m in the widest case. A loop of
                // radius 300 would add nearly 1885 m.
                EXPECT_NEAR(axis.GetEndStac(), 1999, 1.0001);
                ExpectSmooth(type == TransitionType::Clothoid ? 1e-4 : 0.002);
            }
        }
    }
}

TEST_F(HorizontalCurve, GivenArcsThatShortenEachOtherStillMeet) {
    const Route route{{InNationalGrid, 3},
                      {{90}, {30, 300, 300}, {120}, {20, -250, -250}, {100}, {35, -400, -400}, {150}}};
    AddCorner(route.start.point);
    // Each arc asks for 140 m of transitions but has too little turn for them: 30 m at radius 300
    // make 0.1 rad, room for about 60 m. The arcs keep their circles, so shortening one moves the
    // straight that its neighbour must touch as well.
    for (const int stretch : {1, 3, 5}) Add(route.ArcOf(stretch), 80.0, 60.0);
    AddCorner(route.At(route.Length()).point);

    EXPECT_EQ(Problems(), std::vector(3, Problem::TransitionsShortened));
    EXPECT_NEAR(axis.GetEndStac(), route.Length(), 0.1);
    ExpectSmooth();
    const c_RuMnKrivina& middle = *axis.GetKrivinaAt(2);
    // Shortening keeps the ratio of the two given lengths.
    EXPECT_NEAR(middle.GetDolzinaPrehodnice1() / middle.GetDolzinaPrehodnice2(), 80.0 / 60, 1e-9);
}

// As an old road is traced, whose curves follow each other at once: each arc is clicked with the usual
// transitions, and measured circles come too near each other or cross.
TEST_F(HorizontalCurve, OppositeArcsWithoutRoomForTransitionsTouchOneStraightOrAreNamed) {
    DesignLanguage language;
    const struct {
        // The gap between the circles, negative if they cross, and a radius that the second arc
        // gets later.
        double apart, otherRadius;
    } cases[] = {{0.3, 119.9}, {0.01, 119}, {0, 119}, {-0.01, 125}, {-0.3, 119.9}};
    for (const auto& [apart, otherRadius] : cases) {
        SCOPED_TRACE(apart);
        const Route route{{InNationalGrid, 1}, {{100}, {140, 140, 140}, {140, -120, -120}, {100}}};
        c_Arc2d second = route.ArcOf(2);
        // In the route the circles touch, with centres 140 + 120 = 260 m apart. Moving the second
        // along the line of centres changes just the gap. With 0.3 m, a straight that touches both
        // is sqrt(260.3² - 260²) = 12.5 m long, too short for two transitions of 25 m.
        second.centre = PolarPoint(second.centre, route.ArcOf(1).centre.GetAngleTo(second.centre), apart);
        axis.DeleteAll();
        AddCorner(route.start.point);
        const c_RuMnKrivLokPreh& first = Add(route.ArcOf(1), 25.0, 25.0);
        const int number = *first.GetNumber();
        Add(second, 25.0, 25.0);
        AddCorner(route.At(route.Length()).point);
        if (apart >= 0) {
            EXPECT_EQ(Problems(), std::vector(2, Problem::TransitionsShortened));
            // Only the side towards the neighbour is short of room; the transition at the long
            // straight keeps its length.
            EXPECT_EQ(first.GetDolzinaPrehodnice1(), 25);
            ExpectSmooth();
        } else {
            // The problems come in the order of the axis, so the one about the pair stands between
            // those of its two curves.
            ASSERT_EQ(Problems(), (std::vector{Problem::TransitionsShortened, Problem::ReachesIntoNext,
                                               Problem::TransitionsShortened}));
            EXPECT_EQ(FindCurveProblems(axis)[1].Message(),
                      FormatText("T%d and T%d: no straight touches both arcs, so the axis has a kink between "
                                 "them. With another radius, one of them moves to where they touch.",
                                 number, number + 1));
        }
        if (apart > 0) {
            SCOPED_TRACE("a straight that is too short for the transitions");
            // A refused radius must leave the axis as smooth as it was.
            EditCurve(axis, 2, [&](auto& curve) { EXPECT_FALSE(curve.SetRadij(100, false)); });
            ExpectSmooth();
        }
        // A little room is enough for a straight, but not for the transitions.
        for (const double radius : {otherRadius, 60.0}) {
            EditCurve(axis, 2, [&](auto& curve) { EXPECT_TRUE(curve.SetRadij(radius, false)); });
            // With radius 60 the full 25 m fit on both curves, and a vector of length 0 expects no
            // problem at all.
            EXPECT_EQ(Problems(), std::vector(radius == 60 ? 0 : 2, Problem::TransitionsShortened));
            ExpectSmooth();
        }
    }
}

// Opposite arcs with transitions of 25 m. A larger circle in the former place would reach that of the
// neighbour.
TEST_F(HorizontalCurve, AGivenArcGetsALargerRadiusAsFarAsTheStraightBesideItReaches) {
    const struct {
        // Measured from arc to arc, so it includes the two transitions of 25 m: 70 leaves 20 m of
        // real straight and 51 leaves 1 m.
        double straight, radius;
        bool fits;
    } cases[] = {{150, 260, true}, {150, 300, true}, {70, 240, true}, {70, 400, false}, {51, 240, false}};
    // The first bend turns by 0.477 rad, so each metre of radius takes tan 0.239 = 0.243 m more of
    // its straights. From 220 to 240 that is 4.9 m, which fits into 20 m but not into 1 m; to 400
    // it is 43.8 m, too much for 20 m.
    for (const auto& [straight, radius, fits] : cases) {
        SCOPED_TRACE(testing::Message() << straight << " m, radius " << radius);
        const Route route{{InNationalGrid, 1},
                          {{200},
                           {25, 0, -220},
                           {80, -220, -220},
                           {25, -220, 0},
                           {straight - 50},
                           {25, 0, 150},
                           {100, 150, 150},
                           {25, 150, 0},
                           {200}}};
        axis.DeleteAll();
        AddCorner(route.start.point);
        Add(route.ArcOf(2), 25.0, 25.0);
        Add(route.ArcOf(6), 25.0, 25.0);
        AddCorner(route.At(route.Length()).point);
        EditCurve(axis, 1, [&](auto& curve) { EXPECT_EQ(curve.SetRadij(radius, false), fits); });
        EXPECT_EQ(Problems(), std::vector<Problem>());
        ExpectSmooth();
        // Whether the radius was taken or refused, the outer straights stay where they were: the
        // new arc is fitted between the same lines.
        for (const std::size_t there : {0, 8}) {
            const c_Point2d onStraight = route.At(route.StacOf(there) + 100).point;
            c_Point2d foot;
            double stac = 0;
            ASSERT_TRUE(axis.GetStacAtPoint(onStraight, foot, stac));
            EXPECT_TRUE(IsAt(foot, onStraight, TenthOfMillimetre));
        }
    }
}

// With 440 m in place of 220, the bend takes 53.5 m more of either straight.
TEST_F(HorizontalCurve, AGivenArcGetsALargerRadiusAsFarAsTheAxisReaches) {
    const struct {
        // The straights at the two ends of the axis. Against the 53.5 m needed, 55 leaves 1.5 m
        // and 52 lacks as much, tried once at either end.
        double first, last;
        bool fits;
    } cases[] = {{55, 200, true}, {52, 200, false}, {200, 55, true}, {200, 52, false}};
    for (const auto& [first, last, fits] : cases) {
        SCOPED_TRACE(testing::Message() << first << " m before, " << last << " m behind");
        const Route route{{InNationalGrid, 1},
                          {{first}, {25, 0, -220}, {80, -220, -220}, {25, -220, 0}, {last}}};
        axis.DeleteAll();
        AddCorner(route.start.point);
        Add(route.ArcOf(2), 25.0, 25.0);
        AddCorner(route.At(route.Length()).point);
        EditCurve(axis, 1, [&](auto& curve) { EXPECT_EQ(curve.SetRadij(440, false), fits); });
        EXPECT_EQ(Problems(), std::vector<Problem>());
        ExpectSmooth();
    }
}

TEST_F(HorizontalCurve, AnyAxisIsSmoothOrSaysWhereItIsnt) {
    // The fixed seed makes a failing run, named by its number in the trace, come back with the
    // same numbers.
    std::mt19937 random(7);
    const auto between = [&](double low, double high) {
        return std::uniform_real_distribution(low, high)(random);
    };
    int smooth = 0;
    for (int run = 0; run < 150; ++run) {
        SCOPED_TRACE(run);
        Route route{{InNationalGrid, between(0, 2 * pi)}, {{200}}};
        for (int i = 0; i < 4; ++i) {
            const double radius = between(80, 900) * (random() % 2 ? 1 : -1);
            // Adds an arc and a straight per round, which puts the arcs at the odd positions 1, 3,
            // 5 and 7.
            route.stretches.insert(route.stretches.end(),
                                   {{between(2, 120), radius, radius}, {between(5, 250)}});
        }
        axis.DeleteAll();
        AddCorner(route.start.point);
        for (const int i : {1, 3, 5, 7}) {
            const double entry = between(0, 90), exit = between(0, 90);
            // About two in three curves are given as arcs and the rest by their apexes, so that
            // both kinds meet as neighbours.
            if (random() % 3)
                Add(route.ArcOf(i), entry, exit);
            else
                Add(route.ApexOf(i - 1, i + 1), std::abs(route.stretches[i].toRadius), entry, exit);
        }
        AddCorner(route.At(route.Length()).point);

        // The route has no transitions, so the axis can't follow it exactly. But a needless full
        // turn on even the smallest radius, 80 m, would add 503 m.
        EXPECT_LT(axis.GetEndStac(), route.Length() + 500);
        // Goes on only if each problem is a shortening, or if there is none. With another kind the
        // axis has said where it isn't smooth.
        if (std::ranges::count(Problems(), Problem::TransitionsShortened) != std::ssize(Problems())) continue;
        ExpectSmooth();
        ++smooth;
    }
    // Keeps the test from passing by skipping nearly every run.
    EXPECT_GT(smooth, 50);
}

TEST_F(HorizontalCurve, AGivenArcThatIsPassedByDoesntBecomeALoop) {
    // The arc turns left, but the way from the first point to the last passes it on the outside.
    AddCorner({-500, -5});
    // The three points lie on a circle of radius 300.75 whose lowest point is the origin, 5 m
    // above the line between the two ends.
    const c_RuMnKrivLokPreh& bend = Add(c_Arc2d({-30, 1.5}, {0, 0}, {30, 1.5}), 50.0, 50.0);
    AddCorner({500, -5});
    EXPECT_EQ(bend.GetLength(), 0);
    EXPECT_NEAR(axis.GetEndStac(), 1000, 0.1);
    // The way touches the circle in the wrong order, so the curve is left out, the axis runs
    // straight past it and the problem is reported.
    EXPECT_EQ(Problems(), std::vector{Problem::EndsBeforeItBegins});
}

TEST_F(HorizontalCurve, CurvesThatReachIntoTheirNeighboursAreNamed) {
    DesignLanguage language;
    AddCorner({0, 0});
    const c_RuMnKrivLokPreh& first = Add(c_Point2d(500, 0), 300.0, 0.0, 0.0);
    // Each right angle takes 300 m of its straights, so the 550 m between the apexes are 50 m
    // short.
    Add(c_Point2d(500, 550), 300.0, 0.0, 0.0);
    AddCorner({1000, 550});
    ASSERT_EQ(Problems(), std::vector{Problem::ReachesIntoNext});
    const int number = *first.GetNumber();
    EXPECT_EQ(FindCurveProblems(axis)[0].Message(), "The curves T" + std::to_string(number) + " and T" +
                                                        std::to_string(number + 1) + " overlap by 50.000 m.");

    // An end of the axis is no curve.
    axis.DeleteAll();
    AddCorner({450, 0});
    const int bend = *Add(c_Point2d(500, 0), 300.0, 0.0, 0.0).GetNumber();
    AddCorner({500, 1000});
    ASSERT_EQ(Problems(), std::vector{Problem::ReachesIntoNext});
    EXPECT_EQ(FindCurveProblems(axis)[0].Message(),
              "The curve T" + std::to_string(bend) + " reaches beyond T" + std::to_string(bend - 1) + ".");

    // One that is typed to end with the axis does so to some millimetres.
    axis.DeleteAll();
    // The curve needs 300 m on either side and has 299.995, a shortage of 5 mm that isn't
    // reported.
    AddCorner({200.005, 0});
    Add(c_Point2d(500, 0), 300.0, 0.0, 0.0);
    AddCorner({500, 299.995});
    EXPECT_NEAR(axis.GetEndStac(), 150 * pi, 0.02);
    EXPECT_EQ(Problems(), std::vector<Problem>());

    // Reverse curves whose circles cross have no straight at all.
    axis.DeleteAll();
    // Both radii are 100, with centres at (0, 100) and (150, 50). These are 158 m apart, less than
    // the 200 m that a straight between opposite turns needs.
    Add(c_Arc2d({-100, 100}, {0, 0}, {100, 100}), 0.0, 0.0);
    Add(c_Arc2d({50, 50}, {150, 150}, {250, 50}), 0.0, 0.0);
    EXPECT_EQ(Problems(), std::vector{Problem::ReachesIntoNext});
}

TEST_F(HorizontalCurve, UndoingAnEditOfTheNeighbourBringsBackLengthAndType) {
    const Route apart{{}, {{80}, {70, 500, 500}, {200}, {160, 200, 200}, {100}}};
    AddCorner({0, 0});
    Add(apart.ArcOf(1), 0.0, 0.0);
    c_RuMnKrivLokPreh& inner = Add(apart.ArcOf(3), 45.0, 0.0);
    inner.SetTipPrehodnic(TransitionType::CubicParabola, TransitionType::CubicParabola);
    AddCorner(apart.At(apart.Length()).point);
    const std::string before = RecordOf(axis);

    c_Arc2d around = apart.ArcOf(1);
    around.centre = inner.GetLok().centre;
    // Moves the centre away from the start of the inner arc. With 299.5 m between centres, less
    // than 500 - 200 = 300, the inner circle lies within the larger one, 0.5 m from it at the
    // closest.
    around.centre.MoveTowards(-299.5, apart.At(apart.StacOf(3)).point);
    EditCurve(axis, 1, [&](auto& curve) { curve.SetLok(around, true); });
    ASSERT_TRUE(inner.GetPrehodnica1().IsDelna());
    // A partial transition is a clothoid, whatever type was set before, and its length follows
    // from the circles. The neighbour's edit thus overwrites two values of this curve.
    EXPECT_EQ(inner.GetPrehodnica1().GetTip(), TransitionType::Clothoid);

    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_EQ(inner.GetDolzinaPrehodnice1(), 45);
    // The undo must restore the whole axis, including what the edit changed on a curve that wasn't
    // edited itself.
    EXPECT_TRUE(RecordOf(axis) == before);
}

TEST_F(HorizontalCurve, SettersRefuseWhatCantBe) {
    c_RuMnKrivLokPreh& bend = AddBend(1, 250, 50, 50);
    // No edit has been opened yet, so even a radius with enough room is refused.
    EXPECT_FALSE(bend.SetRadij(100, false));
    EditCurve(axis, 1, [&](auto& curve) { curve.SetKlotoidaA1(50, false); });
    // The length follows from the parameter as A² / R = 2500 / 250.
    EXPECT_EQ(bend.GetDolzinaPrehodnice1(), 10);

    bend.BeginEdit();
    EXPECT_FALSE(bend.SetRadij(-1, false));
    EXPECT_FALSE(bend.SetDolzinaPrehodnice2(NAN, false));
    // Refused values, negative or not a number, must not mark the curve as changed.
    EXPECT_FALSE(bend.IsModified());
    EXPECT_TRUE(bend.SetRadij(0, false));
    // With radius 0, A² / R gives no length.
    EXPECT_FALSE(bend.SetKlotoidaA2(50, false));
}

TEST_F(HorizontalCurve, OutlinesLieOnTheCurveThatTheStationsFollow) {
    // The entry transition turns by 1.5 rad.
    const c_RuMnKrivLokPreh& bend = AddBend(-2.2, 100, 300, 40, {InNationalGrid, 1});
    AcDbPolyline drawn;
    bend.AddToPolyline(drawn);
    EXPECT_NEAR(drawn.length(), bend.GetLength(), 0.01);
    for (const auto& vertex : drawn.vertices()) {
        double stac;
        EXPECT_LT(bend.GetNearestPoint(vertex.point, stac).GetDistanceTo(vertex.point), 1e-6);
    }

    c_RuMnAlgnPolyline whole, part, onArc;
    bend.AddToAlgnPolyline(whole);
    bend.AddToAlgnPolylineRange(part, bend.GetStacZacetkaLoka() - 1.2, bend.GetStacKoncaLoka() + 0.7);
    bend.AddToAlgnPolylineRange(onArc, bend.GetStacZacetkaLoka() + 5, bend.GetStacZacetkaLoka() + 45);
    // An arc needs just two vertices, as its bulge carries the curve; each transition is
    // approximated by a row of points.
    EXPECT_GE(whole.numVerts(), 101 + 2 + 101);
    EXPECT_EQ(part.numVerts(), 4 + 2 + 3);
    EXPECT_EQ(onArc.numVerts(), 2);
    EXPECT_NEAR(onArc.length(), 40, 1e-6);
    // The bulge is negative because the bend turns clockwise.
    EXPECT_LT(onArc.bulgeAt(0), 0);
    for (const c_RuMnAlgnPolyline* polyline : {&whole, &part, &onArc}) {
        for (int i = 0; i < polyline->numVerts(); ++i) {
            Traveller expected;
            axis.GetPointAtStac(polyline->GetStacAt(i), expected.point, &expected.direction);
            EXPECT_TRUE(IsAt(expected.point, polyline->pointAt(i), 1e-6));
            EXPECT_LT(Kink(expected.direction, polyline->GetDirectionAt(i)), 1e-9);
        }
    }

    c_RuMnAcGeCurveDataArray pieces;
    ASSERT_EQ(bend.AddAcGeCurves(pieces), 3);
    // The pieces are entry, arc and exit, so the third begins after 300 + 50 m.
    EXPECT_NEAR(pieces[2].stac, bend.GetStac() + 350, 1e-9);

    // The host's arc runs the other way round.
    AcDbArc arc;
    ASSERT_TRUE(bend.GetAcDbArc(arc));
    // The axis passes the arc clockwise, whereas an AcDbArc runs counterclockwise, so its angle
    // from start to end is positive.
    EXPECT_NEAR(std::remainder(arc.endAngle() - arc.startAngle(), 2 * pi), 0.5, 1e-9);
}

TEST_F(HorizontalCurve, NamesOnlyTheMainPointsThatItHas) {
    const Route route{{}, {{100}, {50, 0, 300}, {120, 300, 300}, {100}}};
    AddCorner({0, 0});
    const c_RuMnKrivLokPreh& bend = Add(route.ApexOf(0, 3), 300.0, 50.0, 0.0);
    AddCorner(route.At(route.Length()).point);

    const struct {
        DataType label;
        std::string name;
        double stac;
    } cases[] = {{DataType::StraightToTransitionLabel, "KP-ZPL", 100},
                 {DataType::TransitionToArcLabel, "KPL-ZL", 150},
                 {DataType::ArcToStraightLabel, "KL-ZP", 270}};
    c_RuMnDataVal value;
    for (const auto& [label, name, stac] : cases) {
        ASSERT_TRUE(bend.GetDataVal(label, value));
        EXPECT_EQ(value.GetString(), name + " (T" + std::to_string(*bend.GetNumber()) + ")");
        const double expected[] = {stac, route.At(stac).point.x, route.At(stac).point.y};
        for (int i = 0; i < 3; ++i) {
            // The three types that follow a label hold the station, x and y of the same main
            // point, so their order in DataType matters here.
            ASSERT_TRUE(bend.GetDataVal(label + (i + 1), value));
            EXPECT_NEAR(value.GetDouble(), expected[i], 1e-6);
        }
    }
    // This bend has an entry but no exit, so it has neither a joint from arc to transition or from
    // transition to straight, nor one from straight to arc.
    for (const DataType missing :
         {DataType::ArcToTransitionX, DataType::TransitionToStraightLabel, DataType::StraightToArcStation})
        EXPECT_FALSE(bend.GetDataVal(missing, value));

    ASSERT_TRUE(axis.GetFirstKrivina()->GetDataVal(DataType::ArcLength, value));
    // The first apex knows the quantity but has no arc, so the call succeeds with an empty value.
    EXPECT_FALSE(value.HasValue());
}

TEST_F(HorizontalCurve, RelativePositionsLieOnItAndOnItsStraights) {
    const Route route{{}, {{100}, {50, 0, 300}, {120, 300, 300}, {30, 300, 0}, {80}}};
    AddCorner({0, 0});
    const c_RuMnKrivLokPreh& bend = Add(route.ApexOf(0, 4), 300.0, 50.0, 30.0);
    const c_RuMnKrivLokPreh& last = AddCorner(route.At(route.Length()).point);

    using enum RelativeKind;
    const std::tuple<RelativeKind, double, double> cases[] = {
        {Start, 0, 0},         {End, 0, 200},         {ArcStart, 0, 50},          {ArcEnd, 0, 170},
        {OnElement, 0.9, 180}, {OnElement, 1.5, 100}, {StraightAfter, 0.25, 220}, {StraightBefore, 0.5, -50}};
    double stac;
    c_Point2d point;
    for (const auto& [kind, value, expected] : cases) {
        ASSERT_TRUE(bend.GetRelativeLocalStac(kind, value, stac) &&
                    bend.GetRelativePoint(kind, value, point));
        EXPECT_NEAR(stac, expected, 1e-6);
        EXPECT_TRUE(IsAt(point, route.At(100 + expected).point, 1e-6));
    }
    // A fraction that comes from stations is rounded.
    ASSERT_TRUE(bend.GetRelativeLocalStac(OnElement, 1 + 1e-15, stac));
    EXPECT_NEAR(stac, 200, 1e-6);
    // The last point has no straight behind it to take a share of, so the value counts as metres.
    ASSERT_TRUE(last.GetRelativeLocalStac(StraightAfter, 12, stac));
    EXPECT_EQ(stac, 12);
    EXPECT_FALSE(bend.GetRelativeLocalStac(Station, 0, stac));

    // Stations up to about 1e-5 m beyond the end still belong to the curve, which absorbs rounding
    // in sums of lengths.
    EXPECT_TRUE(bend.GetPointAtLocalStac(bend.GetLength() + 0.9e-5, point, nullptr));
    EXPECT_FALSE(bend.GetPointAtLocalStac(bend.GetLength() + 2e-5, point, nullptr));
}

TEST_F(HorizontalCurve, APartialTransitionFromAFileWithoutCentresIsDrawnInItsPlace) {
    const Route route{{InNationalGrid, 1}, {{70, 500, 500}, {60, 500, 200}, {60, 200, 200}}};
    c_RuMnKrivPrehodnica written, read;
    double length;
    ASSERT_TRUE(written.SetDelna(route.ArcOf(2), route.ArcOf(0), true, length));
    RecordWriter out;
    written.Save(out);

    // Cuts off the two points at the end of the record, which a record of version 63 doesn't
    // contain.
    RecordReader in(std::string_view(out.Data()).substr(0, out.Size() - 2 * c_Point2d::RecordSize));
    // Has to exist while Load runs, since it tells Load which version it is reading.
    const LoadingScope old(63);
    ASSERT_TRUE(read.Load(in));
    EXPECT_EQ(in.Remaining(), 0u);
    AcGePoint2dArray outline;
    read.GetTocke(outline);
    // The middle point of the outline lies halfway through the 60 m of transition, at 70 + 30. It
    // shows that the place was found again without the centres.
    EXPECT_LT(outline.at(outline.size() / 2).distanceTo(route.At(100).point), TenthOfMillimetre);
}

TEST_F(HorizontalCurve, ADamagedRecordFailsOrGivesACurveThatAnswers) {
    const Route route{{}, {{80}, {70, 500, 500}, {60, 500, 200}, {60, 200, 200}, {40, 200, 0}, {100}}};
    AddCorner({0, 0});
    Add(route.ArcOf(1), 0.0, 0.0);
    c_RuMnKrivLokPreh& curve = Add(route.ArcOf(3), 0.0, 40.0);
    AddCorner(route.At(route.Length()).point);
    RecordWriter out;
    curve.Save(out);

    for (std::size_t i = 0; i < out.Size(); ++i) {
        // No shortened record, from the empty one up to one that lacks a single byte, may be
        // accepted.
        RecordReader cut(std::string_view(out.Data()).substr(0, i));
        EXPECT_FALSE(curve.Load(cut));

        std::string damaged = out.Data();
        // Where these two bytes fall on the upper end of a little-endian double they make it NaN;
        // elsewhere they distort lengths, flags or counts.
        damaged[i] = '\xff';
        if (i + 1 < out.Size()) damaged[i + 1] = '\x7f';
        RecordReader in(damaged);
        if (!curve.Load(in)) continue;
        // The curve is questioned once as it was loaded and once after the axis was recalculated
        // around it.
        for (int pass = 0; pass < 2; ++pass, axis.Recalc()) {
            c_RuMnAlgnPolyline polyline;
            double stac;
            // Even for an endless range and damaged lengths the number of points must stay
            // bounded, so that the call ends.
            EXPECT_LT(curve.AddToAlgnPolylineRange(polyline, -INFINITY, INFINITY), 2100);
            // Only has to return; the result for damaged data isn't compared with anything.
            curve.GetNearestPoint({200, 50}, stac);
        }
    }
}

}  // namespace
