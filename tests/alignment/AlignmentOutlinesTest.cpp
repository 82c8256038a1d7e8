/*
 * Checks where lines cross an axis, which outlines an axis or grade line gives, and how drawn
 * polylines and lines shape an alignment. The three aliases put one fixture under three suite
 * names. Its axis runs 800 m east from (0, 0), turns left on a quarter circle of radius 200 about
 * (800, 200) and goes 800 m north to (1000, 1000). A turn of t on the arc therefore lies at
 * station 800 + 200 t.
 */
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyArc3d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Curves.h"
#include "tests/alignment/TestAlignments.h"

namespace {

using Crossings = RightAngleAxis;
using Outlines = RightAngleAxis;
using Constructions = RightAngleAxis;

// The buffer has room for `most` crossings and is then cut to the number returned. The order stays
// as the axis gave it, since tests check that too.
std::vector<double> CrossingStations(const c_RuMnAlignment& axis, const c_Point2d& a, const c_Point2d& b,
                                     Extend extend, std::size_t most = 9,
                                     const c_Point2d* nearestTo = nullptr) {
    std::vector<c_RuMnAlgnStacPoint> found(most);
    found.resize(axis.IntersectWithPolyline(AcDbPolyline({{a, 0}, {b, 0}}), found, extend, nearestTo));
    std::vector<double> stations;
    for (const c_RuMnAlgnStacPoint& one : found) stations.push_back(one.stac);
    return stations;
}

void ExpectNear(const std::vector<double>& found, const std::vector<double>& expected,
                double tolerance = 1e-6) {
    ASSERT_EQ(found.size(), expected.size());
    for (std::size_t i = 0; i < found.size(); ++i) EXPECT_NEAR(found[i], expected[i], tolerance) << i;
}

std::vector<double> StationsOf(const c_RuMnAlgnPolyline& polyline) {
    std::vector<double> stations;
    for (int i = 0; i < polyline.numVerts(); ++i) stations.push_back(polyline.GetStacAt(i));
    return stations;
}

TEST_F(Crossings, ComeByElementOrByDistance) {
    // Here a lies on the first straight at 500, b on the arc at 800 + 200 * 1 = 1000. With no
    // point to be near, the arc's crossing comes first, so a buffer of one keeps 1000. With a as
    // that point it keeps 500.
    const c_Point2d a(500, 0), b = OnArc(1), far(2000, 2000);
    ExpectNear(CrossingStations(axis, a, b, Extend::None), {1000, 500});
    ExpectNear(CrossingStations(axis, a, b, Extend::None, 1), {1000});
    ExpectNear(CrossingStations(axis, a, b, Extend::None, 1, &a), {500});
    ExpectNear(CrossingStations(axis, {400, -100}, {1100, 600}, Extend::None, 9, &far), {ArcEnd + 300, 500});
}

TEST_F(Crossings, OfAnExtendedLineIncludeThoseWithCurves) {
    // Both ends lie on a ray from the arc's centre, 300 m and more outside the arc, so the segment
    // itself meets nothing. Lengthened, it reaches the arc at a turn of 1.
    ExpectNear(CrossingStations(axis, OnArc(1, 500), OnArc(1, 600), Extend::None), {});
    ExpectNear(CrossingStations(axis, OnArc(1, 500), OnArc(1, 600), Extend::First), {1000});
}

// As a lane's edge is made. Rounding leaves some micrometres between such arcs.
TEST_F(Crossings, AreFoundWhereACornerJoinsTwoArcs) {
    constexpr double Turn = 0.1;
    const double bulge = std::tan(Turn / 4);
    int lost = 0;
    for (double turned = 0; turned < 1.5; turned += 0.01) {
        const AcGePoint2d joint = OnArc(turned);
        axis.DeleteAll();
        // The joint is there twice with no bulge between, which puts a straight without length
        // between two arcs of 20 m.
        axis.CreateFromPolyline(
            AcDbPolyline(
                {{OnArc(turned - Turn), bulge}, {joint, 0}, {joint, bulge}, {OnArc(turned + Turn), 0}}),
            true, false);
        lost += CrossingStations(axis, OnArc(turned, 190), OnArc(turned, 210), Extend::None).empty();
    }
    EXPECT_EQ(lost, 0);
}

TEST(CrossingsWithCurves, AreExactOnTransitionsAndWhereAnArcBowsOut) {
    c_RuMnAlignment axis;
    const auto circle = [](const c_Point2d& centre, double radius, double from, double to) {
        c_Arc2d arc;
        arc.Set({5500000 + centre.x, 1100000 + centre.y}, radius, from, to, c_Arc2d::CounterClockwise);
        return arc;
    };
    // A long clothoid, an arc, a partial clothoid and an arc of almost half a circle.
    LayAxis(axis, {{5499000, 1099000}});
    axis.InsertKrivinaLokPreh(nullptr, circle({0, 0}, 500, 5, 0.2), TransitionType::Clothoid, 300, 0);
    // The centres are 299.5 m apart and the radii differ by 300, so the small circle lies inside
    // the large one with a gap of 0.5 m for the clothoid.
    axis.InsertKrivinaLokPreh(nullptr, circle({299.5, 0}, 200, 0.3, 3), TransitionType::Clothoid, 0, 0);
    // The second arc was given transition lengths of 0. Without this check the loop could pass and
    // never cross a partial clothoid.
    ASSERT_TRUE(axis.GetLastKrivina()->HasPrehodnica1());

    for (double stac = 3; stac < axis.GetEndStac(); stac += 7.7) {
        c_Point2d point;
        double angle = 0;
        ASSERT_TRUE(axis.GetPointAtStac(stac, point, &angle));
        const AcGeVector2d skew = AcGeVector2d{1, 0}.rotatedBy(angle + 0.4);
        SCOPED_TRACE(stac);
        ExpectNear(CrossingStations(axis, AcGePoint2d(point) - skew, AcGePoint2d(point) + skew, Extend::None),
                   {stac}, 1e-4);
    }
}

TEST_F(Crossings, OfANormalAreFirstOrNearest) {
    const AcDbCircle circle({100, 5, 0}, 10);
    c_Point2d found;
    ASSERT_TRUE(axis.IntersectNormalAtStac(100, circle, found, Extend::None, false, 50, 50));
    EXPECT_TRUE(IsAt(found, {100, 15}));
    // The normal is the line x = 100, which meets the circle at y = 15 and y = -5. The last two
    // numbers limit its reach to the right and to the left: 1 m to the right leaves only 15, and 1
    // m on both sides leaves nothing.
    ASSERT_TRUE(axis.IntersectNormalAtStac(100, circle, found, Extend::None, true, 50, 50));
    EXPECT_TRUE(IsAt(found, {100, -5}));
    ASSERT_TRUE(axis.IntersectNormalAtStac(100, circle, found, Extend::None, true, 1, 50));
    EXPECT_TRUE(IsAt(found, {100, 15}));
    EXPECT_FALSE(axis.IntersectNormalAtStac(100, circle, found, Extend::None, true, 1, 1));
    // Station -1 is off the axis and has no normal, although the circle round the start would be
    // near.
    EXPECT_FALSE(
        axis.IntersectNormalAtStac(-1, AcDbCircle({0, 0, 0}, 10), found, Extend::First, true, 50, 50));
}

TEST_F(Outlines, OfTheWholeAxis) {
    c_RuMnAlgnPolyline whole;
    axis.BuildAlgnPolyline(whole);
    ExpectNear(StationsOf(whole), {0, 800, ArcEnd, End});
    EXPECT_NEAR(whole.GetDirectionAt(3), Pi / 2, 1e-9);
    EXPECT_NEAR(whole.length(), End, 1e-6);

    c_RuMnAcGeCurveDataArray pieces;
    axis.GetAcGeCurves(pieces);
    ASSERT_EQ(pieces.size(), 3u);
    ExpectNear({pieces[0].stac, pieces[1].stac, pieces[2].stac}, {0, 800, ArcEnd});
    for (const auto& piece : pieces) EXPECT_NEAR(piece.curve->length(), piece.length, 1e-6);
}

TEST_F(Outlines, OfARangeRunFromItsFirstStationToItsLast) {
    for (const auto& [from, to] : {std::pair{0.0, End}, {100, 200}, {700, 900}, {850, 900}, {900, 1500}}) {
        c_RuMnAlgnPolyline range;
        ASSERT_TRUE(axis.BuildAlgnPolylineRange(range, from, to));
        EXPECT_NEAR(range.GetStacAt(0), from, 1e-9);
        EXPECT_NEAR(range.GetStacAt(range.numVerts() - 1), to, 1e-9);
        EXPECT_NEAR(range.length(), to - from, 1e-6);
    }
    c_RuMnAlgnPolyline range;
    // Past the end nothing is built, while a range without length fails but leaves one vertex
    // behind. The result tells of failure, the vertex count doesn't.
    EXPECT_FALSE(axis.BuildAlgnPolylineRange(range, 100, End + 1));
    EXPECT_EQ(range.numVerts(), 0);
    EXPECT_FALSE(axis.BuildAlgnPolylineRange(range, 100, 100));
    EXPECT_EQ(range.numVerts(), 1);
}

TEST_F(Outlines, HaveTheDirectionOfTheArcAtCornersOnItsEnds) {
    axis.DeleteAll();
    const BulgePath northThenWest{{{0, -50}, 0}, {{0, 0}, std::tan(Pi / 8)}, {{-100, 100}, 0}};
    axis.CreateFromPolyline(AcDbPolyline(northThenWest), true, false);
    c_RuMnAlgnPolyline whole;
    axis.BuildAlgnPolyline(whole);
    for (int i = 0; i < whole.numVerts(); ++i) {
        // The straight is 50 m long and the arc ends at 50 + 50 Pi, about 207, so 100 parts the
        // corners heading north from the end heading west.
        const double expected = whole.GetStacAt(i) < 100 ? Pi / 2 : Pi;
        EXPECT_NEAR(std::remainder(whole.GetDirectionAt(i) - expected, 2 * Pi), 0, 1e-5) << i;
    }
}

TEST_F(Outlines, DontCutACornerThatIsThereTwice) {
    axis.DeleteAll();
    // Between the equal corners lies a straight without length. The range has 10 m on either side
    // of them, and a chord across would give only 14.1 m.
    LayAxis(axis, {{0, 0}, {100, 0}, {100, 0}, {100, 100}});
    c_RuMnAlgnPolyline range;
    ASSERT_TRUE(axis.BuildAlgnPolylineRange(range, 90, 110));
    EXPECT_NEAR(range.length(), 20, 1e-9);
}

TEST_F(Outlines, OfAGradeLineHaveBothHeightsOfACascade) {
    LayGradeLine(gradeLine, {{0, 100}});
    AddCascade(gradeLine, 1, 100, 100, 97);
    LayGradeLine(gradeLine, {{200, 97}, {300, 90}});

    c_RuMnAlgnPolyline range, whole;
    gradeLine.BuildAlgnPolylineRangeX(range, 50, 250);
    // The cascade gives 100 twice, for the heights 100 and 97. The break at 200 gives two vertices
    // as well, though it has a single height.
    ExpectNear(StationsOf(range), {50, 100, 100, 200, 200, 250});
    EXPECT_TRUE(IsAt(range.pointAt(5), {250, 93.5}));
    gradeLine.BuildAlgnPolyline(whole);
    EXPECT_NEAR(whole.length(), 203 + std::hypot(100, 7), 1e-9);
}

TEST_F(Constructions, PolylineBecomesAnAxisOfTheSameShape) {
    const double quarter = std::tan(Pi / 8);
    // On its chord of 50 m the bulge of 1e-9 would mean a radius of 12.5 million km, so it has to
    // pass for a straight. The last bulge of an open polyline belongs to no segment and must not
    // add an element.
    const struct {
        BulgePath path;
        int elements;
    } cases[] = {
        {{{{3, 4}, 0}}, 1},
        {{{{0, 0}, 0}, {{100, 0}, 0}, {{100, 50}, 1e-9}, {{130, 90}, 0}}, 4},
        {{{{0, 0}, quarter}, {{100, 100}, 0}, {{100, 300}, 0}}, 3},
        {{{{-50, 0}, 0}, {{0, 0}, quarter}, {{100, 100}, -quarter}, {{200, 200}, 0}}, 5},
        // A bulge that an editor left behind, three quarters of a roundabout, and an arc of 120 m with a
        // vertex in its middle, rounded to the millimetre.
        {{{{0, 0}, 0}, {{100, 0}, 0}, {{200, 50}, 0.5}}, 3},
        {{{{20, 0}, quarter}, {{0, 20}, quarter}, {{-20, 0}, quarter}, {{0, -20}, 0}}, 4},
        {{{{0, 0}, 0},
          {{54.03, 84.147}, 0.07514094212828504},
          {{78.448, 138.708}, 0.07514094212828504},
          {{85.651, 198.047}, 0},
          {{82.731, 298.005}, 0}},
         6},
    };
    for (const auto& [path, elements] : cases) {
        const AcDbPolyline polyline(path);
        axis.DeleteAll();
        axis.CreateFromPolyline(polyline, true, false);
        EXPECT_EQ(axis.GetCount(), elements);
        EXPECT_EQ(axis.GetLastKrivina()->GetIndex(), elements);
        EXPECT_NEAR(axis.GetEndStac(), polyline.length(), 1e-4);
        // The same distance along both must give the same point. A point off the polyline has no
        // distance, and the -1 then fails against any station here.
        for (double stac = 0; stac < polyline.length(); stac += 10) {
            c_Point2d point;
            ASSERT_TRUE(axis.GetPointAtStac(stac, point));
            EXPECT_NEAR(polyline.distAtPoint(point, {1e-4, 1e-4}).value_or(-1), stac, 1e-4);
        }
    }
    // Called like this, neither emptying nor building the axis tells its owner.
    EXPECT_TRUE(design.Object().changes.empty());
}

TEST_F(Constructions, DrawnLongSectionBecomesAGradeLineWithAStepOfUndoForEachBreak) {
    c_RuUndoManager& undo = *c_RuUndoManager::GetInstance();
    undo.Clear();
    // The drawing has its origin at (5000, 2000) and heights enlarged ten times, so (5100, 3020)
    // becomes station 100 and height 1020 / 10 = 102.
    design.Object().vpTransform = {5000, 2000, 1, 10};
    design.Object().ChangeNastavitve()->SetDouble(Setting::NewVerticalRadius, 700);
    gradeLine.CreateFromPolylineWithUndo({{5000, 3000, 0, 0}, {5100, 3020, 0, 0}, {5200, 3000, 0, 0}}, false,
                                         true);

    c_Point2d apex;
    ASSERT_TRUE(gradeLine.GetKrivinaAt(1)->GetTeme(apex));
    EXPECT_TRUE(IsAt(apex, {100, 102}));
    EXPECT_TRUE(gradeLine.GetKrivinaAt(1)->HasLok());
    EXPECT_EQ(gradeLine.GetKrivinaAt(1)->GetRadij(), 700);
    for (int left = 2; left >= 0; --left) {
        ASSERT_TRUE(undo.Undo());
        EXPECT_EQ(gradeLine.GetCount(), left);
    }
}

TEST_F(Constructions, LongSectionDrawnFromItsEndIsTakenByRisingStation) {
    gradeLine.CreateFromPolylineWithUndo({{300, 103, 0, 0}, {100, 101, 0, 0}, {0, 100, 0, 0}}, false, false);
    c_Point2d found;
    ASSERT_TRUE(gradeLine.GetVisinaAtStac(200, found));
    EXPECT_NEAR(found.y, 102, 1e-9);
}

TEST_F(Constructions, TangentMovesOntoALine) {
    LayAxis(axis, {{2000, 1000}});
    c_RuMnKrivina *a = axis.GetKrivinaAt(1), *b = axis.GetKrivinaAt(2);
    // The tangents before a and after b run along y = 0 and y = 1000, which a parallel never
    // meets. The first element has no tangent before it on which its apex could move.
    EXPECT_FALSE(axis.SetTangenta(a, b, {{0, 5}, {10, 5}}));
    EXPECT_FALSE(axis.SetTangenta(axis.GetFirstKrivina(), a, {{0, 5}, {10, 6}}));

    // This line climbs 5 m for each metre east, so it meets y = 0 at x = 1100 and y = 1000 at x =
    // 1300.
    ASSERT_TRUE(axis.SetTangenta(a, b, {{1150, 250}, {1200, 500}}));
    c_Point2d apexA, apexB;
    a->GetTeme(apexA);
    b->GetTeme(apexB);
    EXPECT_TRUE(IsAt(apexA, {1100, 0}));
    EXPECT_TRUE(IsAt(apexB, {1300, 1000}));
    // One step takes back both apexes.
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_NEAR(axis.GetEndStac(), End + 1000, 1e-9);
}

}  // namespace
