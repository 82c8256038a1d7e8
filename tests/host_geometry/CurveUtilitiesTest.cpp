/*
 * Pins down, with figures that can be checked by hand, how curves become polylines, how they are
 * lengthened, where their nearest point lies and how parallels arise. Composite joins copies of
 * curves into one path for the helpers under test. In some tests several calls share one output
 * variable, so a later expectation can rest on what an earlier call left there.
 */
#include "host/geometry/CurveUtilities.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

// The fold pushes the copies in argument order. No arguments give an empty path, and a composite
// may itself be a piece.
template <class... Curves>
AcGeCompositeCurve2d Composite(const Curves&... curves) {
    AcGeCompositeCurve2d::Pieces pieces;
    (pieces.push_back(curves.copy()), ...);
    return AcGeCompositeCurve2d(std::move(pieces));
}

}  // namespace

TEST(CurveUtilities, MakePolylinesOfArcsAndSegments) {
    const AcGeLineSeg2d segment({0, 0}, {10, 0});
    const AcGeCircArc2d left({10, 10}, 10, -Pi / 2, Pi / 2);
    const AcGeCircArc2d right({30, 10}, 10, Pi, -Pi / 2);
    const auto polyline = NewAcDbPolylineFromCurve2d(Composite(segment, left, right));
    // The last arc argument is a signed sweep: left ends at (20, 10), right at (30, 20). Joints
    // are written once, so three pieces give four vertices. A bulge is the tangent of a quarter of
    // the sweep, negative when clockwise.
    ASSERT_EQ(polyline->numVerts(), 4);
    EXPECT_EQ(polyline->vertices()[0], (BulgeVertex{{0, 0}}));
    EXPECT_NEAR(polyline->bulgeAt(1), std::tan(Pi / 8), 1e-12);
    EXPECT_NEAR(polyline->bulgeAt(2), -std::tan(Pi / 8), 1e-12);
    EXPECT_LE(polyline->pointAt(3).distanceTo({30, 20}), 1e-12);

    EXPECT_EQ(NewAcDbPolylineFromCurve2d(Composite())->numVerts(), 0);
    const BulgePath endOnly{{{5, 5}}};
    EXPECT_EQ(NewAcDbPolylineFromCurve2d(AcGePolyline2d({{0, 0}, {5, 5}}))->vertices(), endOnly);
}

TEST(CurveUtilities, ExtendStraightEndsOnly) {
    std::unique_ptr<AcGeCurve2d> longer;
    ASSERT_TRUE(ExtendCurve2d(AcGeLineSeg2d({0, 0}, {10, 0}), 2, 3, longer));
    EXPECT_EQ(longer->startPoint(), AcGePoint2d(-2, 0));
    EXPECT_EQ(longer->endPoint(), AcGePoint2d(13, 0));

    const AcGeLineSeg2d first({0, 0}, {10, 0}), middle({10, 0}, {10, 10}), last({10, 10}, {20, 10});
    ASSERT_TRUE(ExtendCurve2d(Composite(first, middle, last), 2, 3, longer));
    EXPECT_EQ(longer->startPoint(), AcGePoint2d(-2, 0));
    EXPECT_EQ(longer->endPoint(), AcGePoint2d(23, 10));
    EXPECT_EQ(longer->length(), 35);
    ASSERT_TRUE(ExtendCurve2d(Composite(first), 2, 3, longer));
    EXPECT_EQ(longer->length(), 15);

    const AcGeCircArc2d arc({10, 10}, 10, -Pi / 2, Pi / 2);
    EXPECT_FALSE(ExtendCurve2d(arc, 2, 3, longer));
    // One curved end is enough to refuse, and a refusal leaves longer as it was, at 10 + 2 + 3 =
    // 15.
    EXPECT_FALSE(ExtendCurve2d(Composite(first, arc), 2, 3, longer));
    EXPECT_FALSE(ExtendCurve2d(Composite(), 2, 3, longer));
    EXPECT_EQ(longer->length(), 15);
}

TEST(CurveUtilities, TellInnerPointsFromEnds) {
    const AcGeLineSeg2d first({0, 0}, {10, 0}), second({10, 0}, {10, 10});
    const AcGeCompositeCurve2d corner = Composite(first, Composite(second));
    AcGePointOnCurve2d found;
    ASSERT_TRUE(GetNormalPoint(corner, {7, 4}, found));
    EXPECT_EQ(found.point, AcGePoint2d(10, 4));
    // The second leg wins, being 3 away against 4. Its parameter is the piece's index from 0 plus
    // the fraction along it, 4 / 10.
    EXPECT_NEAR(found.parameter, 1.4, 1e-12);

    // outside of the corner there is no foot, but the corner is not an end
    EXPECT_FALSE(GetNormalPoint(corner, {12, -1}, found));
    EXPECT_TRUE(IsClosestPointInside(corner, {12, -1}, found));
    EXPECT_EQ(found.point, AcGePoint2d(10, 0));
    // nor does a foot far away count against it
    const AcGeLineSeg2d third({10, 10}, {20, 10});
    EXPECT_TRUE(IsClosestPointInside(Composite(first, second, third), {12, -1}, found));
    EXPECT_EQ(found.point, AcGePoint2d(10, 0));

    EXPECT_FALSE(IsClosestPointInside(corner, {11, 12}, found));
    EXPECT_EQ(found.point, AcGePoint2d(10, 10));
}

TEST(CurveUtilities, ADamagedPolylineHasNoEndlessShape) {
    AcDbPolyline damaged;
    // Bulge 9 over a chord of 1e7 gives radii above 2e7, so the point count must be capped
    // whatever the tolerance asks.
    for (int i = 0; i < 1000; ++i) damaged.appendVertex({i % 2 * 1e7, 0}, 9);
    EXPECT_LT(ShapeOf(damaged, 0.01, 1000).size(), 200'000u);
}

TEST(CurveUtilities, AppendParallelsWithTheirArcs) {
    const AcDbPolyline source({{{0, 0}, 1}, {{0, 20}}, {{-10, 20}}});
    AcDbPolyline target;
    target.appendVertex({5, 5});
    // The half circle grows from radius 10 to 12 and keeps its bulge; the new vertices follow the
    // existing (5, 5).
    AppendOffsetPolyline(source, 2, target);
    ASSERT_EQ(target.numVerts(), 4);
    EXPECT_LE(target.pointAt(1).distanceTo({0, -2}), 1e-12);
    EXPECT_NEAR(target.bulgeAt(1), 1, 1e-12);
    EXPECT_LE(target.pointAt(3).distanceTo({-10, 22}), 1e-12);
    // on the other side the arc is swallowed, and its start is too near to the beginning of what remains
    AppendOffsetPolyline(source, -12, target);
    ASSERT_EQ(target.numVerts(), 6);
    // The remaining leg lies at y = 8 and begins 12 from the source's start: 80 + 64 = 144.
    EXPECT_LE(target.pointAt(4).distanceTo({-std::sqrt(80.0), 8}), 1e-12);
}

TEST(CurveUtilities, FindHeightsWithoutTolerance) {
    const AcGePoint2dArray points{{0, 0}, {10, 10}, {10, 20}, {20, 20}};
    struct Case {
        double x;
        int result;
        double y;
    };
    // Outside the range y keeps its 99, even 1e-9 before the start. At the vertical step x = 10
    // the first height counts.
    for (const Case& each : {Case{-1e-9, -1, 99}, Case{0, 0, 0}, Case{5, 0, 5}, Case{10, 0, 10},
                             Case{15, 0, 20}, Case{20, 0, 20}, Case{20.000001, 1, 99}}) {
        double y = 99;
        EXPECT_EQ(GetYAtXInPointArray(points, each.x, y), each.result) << each.x;
        EXPECT_EQ(y, each.y) << each.x;
    }
    double y = 99;
    EXPECT_EQ(GetYAtXInPointArray({}, 0, y), -1);
    EXPECT_EQ(GetYAtXInPointArray({{3, 7}}, 3, y), 1);
}
