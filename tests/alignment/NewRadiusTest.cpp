// What stays, and what gives way, when a curve that was given by its arc gets another radius.

#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HeldArc.h"
#include "host/geometry/Line2d.h"
#include "platform/database/entities/Polylines.h"
#include "tests/alignment/TestAlignments.h"

#include <complex>

namespace {

using std::numbers::pi;

// Angles are in radians, and the arc runs counterclockwise from the first to the second, so it
// bends to the left: from -pi / 2 to 0 it starts heading along x and ends heading along y.
c_Arc2d ArcAround(const c_Point2d& centre, double radius, double from, double to) {
    c_Arc2d arc;
    arc.Set(centre, radius, from, to, c_Arc2d::CounterClockwise);
    return arc;
}

// With nullptr the arc goes behind all that has been laid so far, so the calls must come in the
// order of the road.
void LayArc(c_RuMnAlignment& axis, const c_Arc2d& arc) {
    axis.InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
}

class NewRadius : public testing::Test {
protected:
    // FreeArc comes before the edit begins, and the undo group spans both, so a single Undo takes
    // back what either of them did. Returns whether the shape was taken, as a refusal is an
    // expected result in some tests.
    bool SetShape(int index, const CurveShape& shape) {
        const UndoGroup step(UndoKind::ChangeCurve);
        auto& changed = static_cast<c_RuMnKrivLokPreh&>(*axis.GetKrivinaAt(index));
        FreeArc(changed);
        changed.BeginEdit();
        const bool isShaped = changed.SetShape(shape, true);
        changed.EndEdit();
        return isShaped;
    }
    void SetRadius(int index, double radius) { SetShape(index, {radius}); }
    void ExpectPasses(const std::vector<c_Point2d>& points) {
        for (const c_Point2d& point : points) {
            c_Point2d foot;
            double stac = 0;
            axis.GetStacAtPoint(point, foot, stac);
            EXPECT_TRUE(IsAt(foot, point, 0.001));
        }
    }

    // The axis refers into the design, and members are initialised in the order of their
    // declaration, so the design has to stay first.
    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
};

}  // namespace

// The apex is (200, 0), and at a quarter turn the tangent is as long as the radius. With a radius
// of 50 each straight keeps 200 - 50 = 150 m, and the arc is 25 pi long.
TEST_F(NewRadius, OfAnArcBetweenStraightsLeavesThemWhereTheyAre) {
    // A quarter to the left, then the three quarters of a ramp that crosses itself.
    for (const auto& [radius, length] :
         {std::pair(50.0, 300 + 25 * pi), {100, 200 + 50 * pi}, {150, 100 + 75 * pi}}) {
        axis.DeleteAll();
        LayAxis(axis, {{0, 0}});
        LayArc(axis, ArcAround({100, 100}, 100, -pi / 2, 0));
        LayAxis(axis, {{200, 200}});
        SetRadius(1, radius);
        EXPECT_NEAR(axis.GetEndStac(), length, 1e-6) << radius;
        ExpectPasses({{200 - radius, 0}, {200, radius}});
    }
    axis.DeleteAll();
    LayAxis(axis, {{-100, 0}});
    // Turns by 270 degrees between the lines y = 0 and x = -40. A radius of 50 takes the centre
    // from (0, 40) to (10, 50), so the arc starts at (10, 0) and ends at (-40, 50), after a
    // straight of 110 m and before one of 150 m.
    LayArc(axis, ArcAround({0, 40}, 40, -pi / 2, pi));
    LayAxis(axis, {{-40, -100}});
    SetRadius(1, 50);
    EXPECT_NEAR(axis.GetEndStac(), 110 + 75 * pi + 150, 1e-6);
    ExpectPasses({{10, 0}, {10, 100}, {-40, 50}});
}

// There is no straight before the arc, so its start point (0, 0) is held instead, while the line x
// = 100 must still touch. The centre is 82 from both: x = 100 - 82 = 18, and y = 80. The heading
// at the start changes.
TEST_F(NewRadius, OfAnArcAtAnEndOfTheAxisKeepsThatEnd) {
    LayArc(axis, ArcAround({0, 100}, 100, -pi / 2, 0));
    LayAxis(axis, {{100, 200}});
    SetRadius(0, 82);
    // 18, 80 and 82 are the sides of a triangle with a right angle.
    ExpectPasses({{0, 0}, {18 + 82 * std::sqrt(0.5), 80 - 82 * std::sqrt(0.5)}, {100, 80}, {100, 200}});
}

TEST_F(NewRadius, BesideALargerArcKeepsTheStraightAndTheGapBetweenTheCircles) {
    LayAxis(axis, {{-300, 0}});
    LayArc(axis, ArcAround({0, 400}, 400, -pi / 2, -1.2));
    LayArc(axis, ArcAround({48, 262}, 250, -1, 0));
    LayAxis(axis, {{298, 700}});
    // The smaller circle lies inside the larger one, with 400 - 250 - 146.1 = 3.9 m between them
    // at the narrowest. The transition bridges that gap, which has to be the same after the edit.
    ASSERT_TRUE(axis.GetKrivinaAt(2)->HasPrehodnica1());
    SetRadius(2, 240);
    const c_Arc2d& arc = static_cast<c_RuMnKrivLokPreh*>(axis.GetKrivinaAt(2))->GetLok();
    EXPECT_NEAR(arc.centre.x, 58, 1e-6);
    EXPECT_NEAR(160 - arc.centre.GetDistanceTo({0, 400}), 150 - std::hypot(48, 138), 1e-6);
    ExpectPasses({{298, 500}});
}

// An old road, traced. At its former place the larger circle would nearly reach the next one, 150 m ahead.
TEST_F(NewRadius, HasRoomBesideALongStraightWithAnOppositeArcBehindIt) {
    const c_Point2d start = PolarPoint({0, 220}, -pi / 2 - 0.5, 220);
    c_Arc2d next;
    next.Set({150, -150}, 150, pi / 2, pi / 2 - 0.7, c_Arc2d::Clockwise);
    LayAxis(axis, {PolarPoint(start, pi - 0.5, 100)});
    for (const c_Arc2d& arc : {ArcAround({0, 220}, 220, -pi / 2 - 0.5, -pi / 2), next})
        axis.InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 25, 25);
    LayAxis(axis, {PolarPoint(PolarPoint({150, -150}, pi / 2 - 0.7, 150), -0.7, 100)});
    EXPECT_TRUE(SetShape(1, {260, 25, 25}));
    EXPECT_TRUE(FindCurveProblems(axis).empty());
}

// To the millimetre, as a drawing may have it: 60 degrees with a radius of 120, once with a vertex in the
// middle of the arc.
TEST_F(NewRadius, OfAPolylinesArcNeedsNoCornersAtItsEnds) {
    const double whole = 0.267949, half = 0.131652;
    const std::vector<c_PolyArc3d> polylines{
        {{0, 0, 0, 0}, {100, 0, 0, whole}, {203.923, 60, 0, 0}, {253.923, 146.603, 0, 0}},
        {{0, 0, 0, 0},
         {100, 0, 0, half},
         {160, 16.077, 0, half},
         {203.923, 60, 0, 0},
         {253.923, 146.603, 0, 0}}};
    for (const c_PolyArc3d& polyline : polylines) {
        for (const double radius : {100, 150}) {
            axis.DeleteAll();
            axis.CreateFromPolylineWithUndo(polyline, true, true);
            const std::string before = RecordOf(axis);
            const double tangent = radius / std::sqrt(3), toApex = 100 + 120 / std::sqrt(3);
            SetRadius(2, radius);
            EXPECT_EQ(axis.GetCount(), 3);
            EXPECT_NEAR(axis.GetEndStac(), 2 * (toApex - tangent) + radius * pi / 3, 0.002);
            ExpectPasses({{50, 0}, {228.923, 103.302}});
            EXPECT_TRUE(FindCurveProblems(axis).empty());

            ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
            EXPECT_TRUE(RecordOf(axis) == before);
        }
        // The straights are 169.28 m long up to the apex.
        SetRadius(2, 300);
        // The tangent would be 300 / sqrt(3) = 173.2 m, about 4 m more than there is, and this has
        // to show as a problem.
        EXPECT_FALSE(FindCurveProblems(axis).empty());
    }
}

// A corner that is one stays, and the arc has no room beyond it.
TEST_F(NewRadius, OfAPolylinesArcBehindAKinkIsSaidToReachBeyondIt) {
    axis.CreateFromPolylineWithUndo(
        {{0, 50, 0, 0}, {100, 0, 0, std::tan(pi / 8)}, {200, 100, 0, 0}, {200, 300, 0, 0}}, true, true);
    SetRadius(2, 60);
    EXPECT_EQ(axis.GetCount(), 4);
    // The apex is (200, 0). With a radius of 60 the arc starts at (140, 0), 40 m beyond the kink,
    // and ends at (200, 60), 240 m before the end. With 120 it would start at (80, 0), 20 m before
    // the kink.
    EXPECT_NEAR(axis.GetEndStac(), std::hypot(100, 50) + 40 + 30 * pi + 240, 1e-6);
    EXPECT_TRUE(FindCurveProblems(axis).empty());
    SetRadius(2, 120);
    EXPECT_EQ(FindCurveProblems(axis).size(), 1u);
}

// The arc is drawn with 20 m between straights of 100 m. Without an apex, a curve without room stays as it
// is.
TEST_F(NewRadius, OfAHairpinMovesItAlongItsStraightsOrIsRefused) {
    const struct {
        double degrees;
        CurveShape shape;
        bool fits;
    } cases[] = {
        {175, {22}, true},          {175, {25}, false},        {178, {18}, true}, {178, {25}, false},
        {178, {20, 15, 15}, true},  {180, {22}, false},        {190, {25}, true}, {190, {10}, false},
        {180, {20, 15, 15}, false}, {230, {25, 10, 20}, true}, {230, {0}, false},
    };
    for (const auto& [degrees, shape, fits] : cases) {
        SCOPED_TRACE(testing::Message() << degrees << " degrees, radius " << shape.radius);
        const double turn = degrees * pi / 180;
        // Negative beyond half a turn, where a larger radius makes the straights longer. At 190
        // degrees the factor is tan(95°) = -11.43: a radius of 25 adds 57 m to each straight,
        // while one of 10 would take 114 m from the 100 m there are, and is refused.
        const auto tangent = [&](double radius) { return radius * std::tan(turn / 2); };
        const c_Point2d arcEnd{100 + 20 * std::sin(turn), 20 - 20 * std::cos(turn)};
        axis.DeleteAll();
        axis.CreateFromPolylineWithUndo(
            {{0, 0, 0, 0},
             {100, 0, 0, std::tan(turn / 4)},
             {arcEnd.x, arcEnd.y, 0, 0},
             {arcEnd.x + 100 * std::cos(turn), arcEnd.y + 100 * std::sin(turn), 0, 0}},
            true, true);
        EXPECT_EQ(SetShape(2, shape), fits);
        EXPECT_TRUE(FindCurveProblems(axis).empty());
        ExpectPasses({{10, 0}, {arcEnd.x + 90 * std::cos(turn), arcEnd.y + 90 * std::sin(turn)}});
        if (fits && shape.entryLength == 0) {
            EXPECT_NEAR(axis.GetEndStac(),
                        200 + 2 * (tangent(20) - tangent(shape.radius)) + shape.radius * turn, 1e-6);
        }
        // The index is 1 now, not 2, as the corner before the arc is gone, after a refusal too.
        // The radius as drawn must bring back the length as drawn.
        SetShape(1, {20});
        EXPECT_NEAR(axis.GetEndStac(), 200 + 20 * turn, 1e-6);
    }
}

// An arc that is clicked gets the usual transitions at once, and a radius that isn't quite round.
TEST_F(NewRadius, LeavesAnArcInItsPlaceWhoseFirstTransitionsGo) {
    const std::vector<CurveShape> atOnce{{20}}, afterItsRadius{{20, 10, 10}, {20}};
    for (const double degrees : {60, 120, 178, 200})
        for (const auto& edits : {atOnce, afterItsRadius}) {
            SCOPED_TRACE(testing::Message() << degrees << " degrees, " << edits.size() << " edits");
            const double turn = degrees * pi / 180;
            const c_Point2d arcEnd{100 + 20 * std::sin(turn), 20 - 20 * std::cos(turn)};
            axis.DeleteAll();
            LayAxis(axis, {{0, 0}});
            axis.InsertKrivinaLokPreh(nullptr, ArcAround({100, 20}, 20.00002, -pi / 2, turn - pi / 2),
                                      TransitionType::Clothoid, 10, 10);
            LayAxis(axis, {{arcEnd.x + 100 * std::cos(turn), arcEnd.y + 100 * std::sin(turn)}});
            for (const CurveShape& shape : edits) EXPECT_TRUE(SetShape(1, shape));
            ExpectPasses({{100, 0}, arcEnd});
            // At 178 degrees, 0.00002 m more of radius is worth 0.00002 * tan(89°), about 1 mm,
            // along each straight, so the tolerance is a centimetre.
            EXPECT_NEAR(axis.GetEndStac(), 200 + 20 * turn, 0.01);
        }
}

// Its transitions are arcs, as programs write them that know no clothoid. They keep their radii, and the
// common tangents where they meet the arc between them stay. A larger arc touches both from within, as long
// as something is left of them.
TEST_F(NewRadius, OfAnArcBetweenArcsFitsBetweenThemOrIsRefused) {
    for (const int parts : {1, 2, 3, 4}) {
        std::complex<double> place;
        double heading = 0;
        c_PolyArc3d polyline;
        // Writes a vertex at the present place with the bulge of the segment that follows, then
        // moves on along the chord, which points to heading + turn / 2. The last vertex therefore
        // needs a call of its own, add(0, 0).
        const auto add = [&](double length, double bend) {
            const double turn = length * bend;
            polyline.AddVertex(place.real(), place.imag(), 0, std::tan(turn / 4));
            place += std::polar(bend == 0 ? length : 2 / bend * std::sin(turn / 2), heading + turn / 2);
            heading += turn;
        };
        add(200, 0);
        for (int i = 0; i < parts; ++i) add(40.0 / parts, (i + 0.5) / parts / 120);
        add(80, 1 / 120.0);
        for (int i = parts; i-- > 0;) add(40.0 / parts, (i + 0.5) / parts / 120);
        add(200, 0);
        add(0, 0);
        axis.DeleteAll();
        axis.CreateFromPolylineWithUndo(polyline, true, true);
        const int arc = 2 + parts;

        // The radius of the part next to the middle arc: 240, 160, 144 or about 137 m for one to
        // four parts.
        const double beside = 120 / (0.5 / parts + (parts - 1.0) / parts);
        for (const double radius : {60, 100, 122, 125, 150, 200, 400}) {
            SCOPED_TRACE(testing::Message() << parts << " parts, radius " << radius);
            // The neighbours' centres stay, and a circle that touches both from within has its
            // centre at beside - radius from each. With one part and a radius of 150, half the
            // turn grows from 0.333 to 0.451, which takes 0.118 * 240 = 28 m from each part of 40
            // m, so it fits. If the argument exceeds 1, asin gives NaN, and the comparison with
            // the part's length is false.
            const double halfTurn = std::asin((beside - 120) * std::sin(1 / 3.0) / (beside - radius));
            const double shorter = halfTurn - 1 / 3.0;
            const bool touches = radius > 120 && radius < beside && shorter * beside < 40.0 / parts;
            EXPECT_EQ(SetShape(arc, {radius}), radius < 120 || touches);
            EXPECT_TRUE(FindCurveProblems(axis).empty());
            // A smaller arc keeps its turn of 2/3 and gets a straight on either side. A larger one
            // takes length from its neighbours. A refused one leaves 200 + 40 + 80 + 40 + 200 =
            // 560 m.
            const double length = radius < 120 ? 480 + radius * 2 / 3 + 2 * (120 - radius) * std::tan(1 / 3.0)
                                  : touches    ? 480 + 2 * radius * halfTurn - 2 * beside * shorter
                                               : 560;
            EXPECT_NEAR(axis.GetEndStac(), length, 1e-5);
            SetRadius(arc, 120);
            EXPECT_NEAR(axis.GetEndStac(), 560, 1e-6);
            EXPECT_TRUE(FindCurveProblems(axis).empty());
        }
    }
}

TEST_F(NewRadius, StraightBetweenTwoArcsOfAPolylineMovesAsBetweenApexes) {
    const double quarter = std::tan(pi / 8);
    axis.CreateFromPolylineWithUndo({{0, 0, 0, 0},
                                     {100, 0, 0, quarter},
                                     {150, 50, 0, 0},
                                     {150, 250, 0, -quarter},
                                     {200, 300, 0, 0},
                                     {300, 300, 0, 0}},
                                    true, true);
    const UndoGroup step(UndoKind::ChangeTangent);
    c_RuMnKrivina *first = &CurveAt(*axis.GetKrivinaAt(3)), *second = &CurveAt(*axis.GetKrivinaAt(4));
    FreeStraightBefore(axis, second);
    ASSERT_TRUE(axis.SetTangenta(first, second, {{160, 0}, {160, 1}}));
    EXPECT_EQ(axis.GetCount(), 4);
    // Both radii stay 50, and the apexes slide from x = 150 to x = 160 along the outer straights,
    // so each arc moves by 10 m.
    ExpectPasses({{110, 0}, {160, 50}, {160, 250}, {210, 300}});
}
