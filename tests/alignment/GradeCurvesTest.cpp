/*
 * Checks the elements of a grade line: breaks with vertical circles, railway breaks, cascades and
 * relative points. The fixture lays a straight axis along x, so a station of the axis is an x in
 * the profile, while the grade line's own stations run along its slope. Tests add elements in
 * order and compare heights, stations, polylines and pieces with a Traveller or with hand-made
 * numbers. The later ones turn the axis round, read records of the old layout, and undo edits.
 */
#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/RelativePoint.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/undo/UndoManager.h"
#include "model/records/FileVersion.h"
#include "model/values/DataType.h"
#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "platform/os/Record.h"
#include "tests/RecordOf.h"
#include "tests/TestRoute.h"
#include "tests/TestSite.h"
#include "tests/alignment/Traveller.h"

#include <gtest/gtest.h>

namespace {

class GradeCurves : public testing::Test {
protected:
    GradeCurves() { LayAxis(axis, {{0, 0}, {50000, 0}}); }

    // The second value is a radius, or a cascade's second height.
    template <typename Kind = c_RuMnKrivVertLom>
    Kind& Add(double stac, double height, double second = 0) {
        auto element =
            std::make_unique<Kind>(&line, c_RuMnAlgnPosDefinition(&axis, stac, true), height, second);
        Kind& added = *element;
        line.InsertKrivina(nullptr, std::move(element), false, false);
        return added;
    }

    // Takes a station of the axis, not one along the slope of the line.
    double HeightAt(double stac) const {
        c_Point2d point;
        EXPECT_TRUE(line.GetVisinaAtStac(stac, point)) << stac;
        return point.y;
    }

    // An empty result means that the element knows the type but has no value for it, such as the
    // grade before the first break. A type it doesn't know fails the test.
    static std::optional<double> Value(const c_RuMnKrivina& element, DataType id) {
        c_RuMnDataVal value;
        EXPECT_TRUE(element.GetDataVal(id, value));
        return value.HasValue() ? std::optional(value.GetDouble()) : std::nullopt;
    }

    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnAlignment& line = design.Object().GetNiveleta();
};

TEST_F(GradeCurves, VerticalCirclesAgreeWithIntegration) {
    const struct {
        double grade, radius, length;  // a negative radius is a crest
    } cases[] = {{0.02, -1000, 40}, {-0.07, 800, 100}, {0.004, -40000, 400}, {0.01, 25000, 0.05}};
    for (const auto& [grade, radius, length] : cases) {
        SCOPED_TRACE(radius);
        // The path is 300 along the first grade, then the circle, then 200 along the second grade,
        // which is where the end station of 500 + length comes from.
        const Traveller first{{41200, 1310}, std::atan(grade)}, start = Traveller(first).Go(300);
        const Traveller end = Traveller(start).Go(length, 1 / radius, 1 / radius);
        // The apex lies one tangent length ahead of the start. With a negative radius both signs
        // cancel: -1000 * tan(-0.02) is 20.003.
        const c_Point2d apex = Traveller(start).Go(radius * std::tan(length / radius / 2)).point;
        const c_Point2d last = Traveller(end).Go(200).point;
        line.DeleteAll();
        Add(first.point.x, first.point.y, 500);
        // The break gets a radius without sign; whether it is a crest follows from the grades on
        // both sides.
        const c_RuMnKrivVertLom& middle = Add(apex.x, apex.y, std::abs(radius));
        Add(last.x, last.y, 500);

        EXPECT_EQ(middle.GetSmer(), radius < 0 ? c_Arc2d::Clockwise : c_Arc2d::CounterClockwise);
        EXPECT_NEAR(middle.GetStac(), 300, 1e-6);
        EXPECT_NEAR(line.GetEndStac(), 500 + length, 1e-6);
        for (const double share : {0.0, 0.1, 0.5, 0.85, 1.0}) {
            const Traveller expected = Traveller(start).Go(share * length, 1 / radius, 1 / radius);
            // Also a hair beside the ends of the curve.
            for (const double aside : {0.0, -5e-6, 5e-6})
                EXPECT_NEAR(HeightAt(expected.point.x + aside), expected.point.y, 1e-6);

            c_Point2d point;
            double direction, stac;
            // This station runs along the line, so the 300 of straight grade come before the share
            // of the curve.
            ASSERT_TRUE(line.GetPointAtStac(300 + share * length, point, &direction));
            EXPECT_LT(point.GetDistanceTo(expected.point), 1e-6);
            EXPECT_NEAR(std::tan(direction), std::tan(expected.direction), 1e-9);
            // The point lies 30 off the curve. The station found for it counts from the start of
            // the element, not of the line.
            middle.GetNearestPoint(expected.Beside(30), stac);
            EXPECT_NEAR(stac, share * length, 1e-4);
        }
        EXPECT_TRUE(FindCurveProblems(line).empty());
    }
}

TEST_F(GradeCurves, EqualGradesGetNoCurveWhateverTheirRounding) {
    // The grades are the same but for rounding. A radius of 5000 would turn such tiny differences
    // into arcs of almost no length.
    for (int i = 0; i < 40; ++i) Add(137.3 * i, 301.7 + 1.51 * i, 5000);
    for (const c_RuMnKrivina& element : line.Items()) EXPECT_FALSE(element.HasLok()) << element.GetIndex();
}

TEST_F(GradeCurves, ABreakTellsItsGradesAndDistances) {
    const c_RuMnKrivVertLom& first = Add(20, 100);
    c_RuMnKrivVertLom& crest = Add(120, 102, 1000);
    Add(320, 98);

    // Grades are in percent: 2 up over 100, then 4 down over 200.
    EXPECT_NEAR(*Value(crest, DataType::GradeBefore), 2, 1e-9);
    EXPECT_NEAR(*Value(crest, DataType::GradeAfter), -2, 1e-9);
    // The tangent is 1000 * 0.02 = 20, and the arc passes below the apex by 1000 * (sqrt(1 +
    // 0.02^2) - 1) = 0.19998.
    EXPECT_NEAR(*Value(crest, DataType::ExternalDistance), 0.19998, 1e-5);
    EXPECT_NEAR(*Value(crest, DataType::ApexStation), 120, 1e-9);
    EXPECT_NEAR(*Value(crest, DataType::DistanceFromPreviousApex), 100, 1e-9);
    EXPECT_NEAR(*Value(crest, DataType::DistanceToNextApex), 200, 1e-9);
    EXPECT_FALSE(Value(first, DataType::GradeBefore));
    EXPECT_FALSE(Value(first, DataType::DistanceFromPreviousApex));

    // A tangent of 120 m reaches beyond the first apex.
    EXPECT_FALSE(crest.SetRadij(6000, false));
    // Within an edit the same radius is accepted, and the overlap is found afterwards as a problem
    // of the first break, not of the crest.
    crest.BeginEdit();
    crest.SetRadij(6000, false);
    crest.EndEdit();
    EXPECT_TRUE(crest.HasLok());
    const auto problems = FindCurveProblems(line);
    ASSERT_EQ(problems.size(), 1u);
    EXPECT_EQ(problems[0].curve, &first);
}

TEST_F(GradeCurves, OutlinesOfABreakAreCutToTheRange) {
    Add(0, 100);
    const c_RuMnKrivVertLom& crest = Add(100, 102, 1000);
    Add(200, 100);

    c_RuMnAlgnPolyline byX, byStac;
    // The arc reaches from about 80 to 120, so nothing of it lies between 121 and 150.
    EXPECT_EQ(crest.AddToAlgnPolylineX(byX, 121, 150), 0);
    ASSERT_EQ(crest.AddToAlgnPolylineX(byX, 90, 110), 2);
    EXPECT_EQ(byX.GetStacAt(0), 90);
    // The top of the arc is at 101.8, and 10 beside it the arc has dropped by 10^2 / 2000 = 0.05.
    EXPECT_NEAR(byX.pointAt(1).y, 101.75, 1e-4);
    EXPECT_NEAR(byX.closestPoint({100, 105})->y, 101.8, 1e-4);

    // This range is in stations along the line. It starts 15 into the arc and is cut at the arc's
    // end, where the grade is -2 percent.
    ASSERT_EQ(crest.AddToAlgnPolylineRange(byStac, crest.GetStac() + 15, 1000), 2);
    EXPECT_NEAR(byStac.length(), crest.GetLength() - 15, 1e-9);
    EXPECT_NEAR(byStac.GetStacAt(1), crest.GetStacKoncaLoka(), 1e-9);
    EXPECT_NEAR(std::tan(byStac.GetDirectionAt(1)), -0.02, 1e-9);
}

TEST_F(GradeCurves, TheWholeLineComesAsAPolylineAndAsPieces) {
    // Up at 3 in 4, over a crest with tangents of 30 m, down to a step of 2 m, and level to the end.
    Add(0, 100);
    const c_RuMnKrivVertLom& crest = Add(80, 160, 40);
    Add<c_RuMnKrivVertKaskada>(160, 100, 98);
    Add(200, 98);
    const double arc = 40 * 2 * std::atan(0.75);
    EXPECT_NEAR(crest.GetDolzinaLoka(), arc, 1e-9);

    c_RuMnAlgnPolyline whole, end;
    line.BuildAlgnPolyline(whole);
    EXPECT_NEAR(whole.length(), 70 + arc + 70 + 2 + 40, 1e-9);
    // The arc stays 40 * (1.25 - 1) = 10 below the apex at 160.
    EXPECT_NEAR(whole.closestPoint({80, 170})->y, 150, 1e-9);
    // The line ends at station 180 + arc, as the step of 2 isn't counted, so 30 of the level part
    // remain.
    ASSERT_TRUE(line.BuildAlgnPolylineRange(end, 150 + arc, line.GetEndStac()));
    ASSERT_EQ(end.numVerts(), 2);
    EXPECT_NEAR(end.length(), 30, 1e-9);

    // The step is a piece, but adds nothing to the stations.
    const struct {
        double stac, length;
        // A point halfway along the piece. The first piece is 70 long at 3 in 4, so its middle is
        // 28 across and 21 up from (0, 100).
        AcGePoint2d middle;
    } expected[] = {{0, 70, {28, 121}},
                    {70, arc, {80, 150}},
                    {70 + arc, 70, {132, 121}},
                    {140 + arc, 2, {160, 99}},
                    {140 + arc, 40, {180, 98}}};
    c_RuMnAcGeCurveDataArray pieces;
    line.GetAcGeCurves(pieces);
    ASSERT_EQ(pieces.size(), std::size(expected));
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const auto& [stac, length, middle] = expected[i];
        EXPECT_NEAR(pieces[i].stac, stac, 1e-9) << i;
        EXPECT_NEAR(pieces[i].length, length, 1e-9) << i;
        EXPECT_LT(pieces[i].curve->closestPoint(middle).point.distanceTo(middle), 1e-9) << i;
    }
}

TEST_F(GradeCurves, ARailwayLeavesSlightBreaksSharp) {
    using Rail = c_RuMnKrivRailVertLom;
    Add<Rail>(0, 100, 8000);
    const Rail& slight = Add<Rail>(1000, 110, 8000);      // from 10 to 11.5 per mille
    const Rail& stronger = Add<Rail>(2000, 121.5, 8000);  // on to 14.5
    Add<Rail>(3000, 136, 8000);
    // The grade changes by 1.5 per mille here and by 3 at the next break, where 8000 * 0.003 gives
    // a curve of 24.
    EXPECT_FALSE(slight.HasLok());
    EXPECT_NEAR(stronger.GetLength(), 24, 0.01);

    // Below the new threshold's reach no longer, the slight break gets 8000 * 0.0015 = 12, once
    // the line is calculated again.
    design.Object().ChangeNastavitve()->SetDouble(Setting::VerticalCurveThreshold, 1);
    line.Recalc();
    EXPECT_NEAR(slight.GetLength(), 12, 0.01);
}

TEST_F(GradeCurves, ACascadeStepsWithoutLength) {
    using Cascade = c_RuMnKrivVertKaskada;
    Add<Cascade>(0, 130, 130);
    const Cascade& step = Add<Cascade>(40, 100, 98);
    Add<Cascade>(120, 38, 38);

    // The slopes are 50 (40 across, 30 down) and 100 (80 across, 60 down). The step of 2 between
    // them adds nothing.
    EXPECT_NEAR(line.GetEndStac(), 50 + 100, 1e-9);
    EXPECT_NEAR(HeightAt(39), 100.75, 1e-9);
    EXPECT_NEAR(HeightAt(41), 97.25, 1e-9);
    // As a number the apex height is the mean of both heights, while its text gives the two of
    // them.
    EXPECT_EQ(Value(step, DataType::ApexHeight), 99);
    EXPECT_NEAR(*Value(step, DataType::GradeAfter), -75, 1e-9);
    std::string heights;
    EXPECT_TRUE(step.GetDataValText(DataType::ApexHeight, heights, c_RuMnUnits()));
    EXPECT_EQ(heights, "100.0 / 98.0") << "in lists and labels";
    double stac;
    // The step is an upright line at x 40, so the nearest point to something lower is its foot at
    // 98.
    EXPECT_EQ(step.GetNearestPoint({45, 90}, stac).y, 98);

    c_RuMnAlgnPolyline polyline;
    EXPECT_EQ(step.AddToAlgnPolylineX(polyline, 41, 60), 0);
    // The step stands at station 50 of the line, just outside a range that ends at 49 and inside
    // one that ends at 51.
    EXPECT_EQ(step.AddToAlgnPolylineRange(polyline, 0, 49), 0);
    ASSERT_EQ(step.AddToAlgnPolylineRange(polyline, 0, 51), 2);
    EXPECT_EQ(polyline.pointAt(0).y, 100);
    EXPECT_EQ(polyline.pointAt(1).y, 98);
    // Both ends of the step share one station although their heights differ.
    EXPECT_EQ(polyline.GetStacAt(0), polyline.GetStacAt(1));
}

// What stands right on a step is on the side from which the line arrived when it was laid. At the ends of the
// line there is only the side towards it.
TEST_F(GradeCurves, WhatStandsOnAStepKeepsItsHeightWhenTheAxisIsTurned) {
    Add<c_RuMnKrivVertKaskada>(0, 99, 98);
    Add<c_RuMnKrivVertKaskada>(110, 97, 95.5);
    Add<c_RuMnKrivVertKaskada>(50000, 95, 92);
    const auto expectAsLaid = [&](bool isTurned) {
        SCOPED_TRACE(isTurned);
        // The places on the land stay the same. When the axis is turned, they are reached by
        // counting from its other end.
        for (const auto& [stac, height] : {std::pair(0.0, 98.0), {110, 97}, {110.01, 95.5}, {50000, 95}})
            EXPECT_NEAR(HeightAt(isTurned ? 50000 - stac : stac), height, 0.001) << stac;
    };
    const auto turn = [&](const std::vector<c_Point2d>& apexes) {
        axis.DeleteAll();
        LayAxis(axis, apexes);
    };
    expectAsLaid(false);
    turn({{50000, 0}, {0, 0}});
    expectAsLaid(true);
    // The record is written while the axis is turned, so the side on which each step was laid has
    // to survive saving and loading too.
    const std::string record = RecordOf(line);
    RecordReader in(record);
    ASSERT_TRUE(line.Load(in));
    expectAsLaid(true);
    turn({{0, 0}, {50000, 0}});
    expectAsLaid(false);

    // An apex that is left over leads the new axis back through the land, until it's deleted too.
    axis.RemoveKrivinaAt(0);
    for (const double x : {0, 50000}) LayAxis(axis, {{x, 0}});
    // The axis now runs from 50000 to 0 and back to 50000. Without its first apex it has the
    // direction in which it was laid.
    axis.RemoveKrivinaAt(0);
    expectAsLaid(false);
}

// The route in whose record the element stands; null when that can't be read.
std::unique_ptr<TestRoute> ReadWithRoute(c_RuMnKrivina& element, RecordReader& in) {
    auto route = std::make_unique<TestRoute>();
    const RouteBeingLoaded loading(route.get());
    return element.Load(in) ? std::move(route) : nullptr;
}

// Before positions were bound to an alignment, an element's record held one relative to a curve of the axis.
TEST_F(GradeCurves, OldRecordsAreBoundToTheAxis) {
    // Both positions mean x 250: 0.005 of the straight of 50000 after the first curve, or station
    // 250 itself.
    const c_RuMnKrivRelativePos positions[] = {{axis.GetFirstKrivina(), RelativeKind::StraightAfter, 0.005},
                                               {nullptr, RelativeKind::Station, 250}};
    for (const c_RuMnKrivRelativePos& position : positions) {
        c_RuMnKrivVertLom gradeBreak(&line);
        c_RuMnKrivVertKaskada cascade(&line);
        c_RuMnKrivRelativePoint point(&line);
        for (GradePoint* element : std::initializer_list<GradePoint*>{&gradeBreak, &cascade, &point}) {
            RecordWriter out;
            // The qualified call writes just the part common to all elements; the rest follows by
            // hand in the old layout.
            element->c_RuMnKrivina::Save(out);
            position.Save(out);
            if (element == &gradeBreak) gradeBreak.GetLok().Write(out);
            if (element != &point) out.Real(310);
            out.Real(310);

            // While this object lives, records are read as version 41.
            const LoadingScope old(41);
            RecordReader in(out.Data());
            const auto reader = ReadWithRoute(*element, in);
            ASSERT_TRUE(reader);
            // The reader must use up the record exactly, or whatever follows it in a file would be
            // read from the wrong place.
            EXPECT_EQ(in.Remaining(), 0u);
            c_Point2d apex;
            ASSERT_TRUE(element->GetTeme(apex));
            EXPECT_LT(apex.GetDistanceTo({250, 310}), 1e-9);
            // A position with a curve is bound to that curve's alignment, and one without to the
            // axis of the route being loaded. For a relative point the grade line and the
            // fixture's axis are expected instead.
            const c_RuMnAlignment* itsAxis = position.GetKrivina() ? &axis : &reader->GetOs();
            if (element == &point) itsAxis = position.GetKrivina() ? &line : &axis;
            EXPECT_EQ(element->GetPosDefinition().GetAlignment(), itsAxis);
        }
    }
}

// Its position lies on the very grade line that it is part of.
TEST_F(GradeCurves, ARelativePointBetweenBreaksIsPassedThrough) {
    Add(0, 100);
    const c_RuMnKrivVertLom& last = Add(500, 100);
    auto point = std::make_unique<c_RuMnKrivRelativePoint>(&line);
    AcDbPolyline polyline;
    // A point that isn't part of the line yet adds no vertex.
    EXPECT_EQ(point->AddToPolyline(polyline), 0);

    RecordWriter out;
    point->c_RuMnKrivina::Save(out);
    c_RuMnAlgnPosDefinition(&line, 250, true).Save(out);
    out.Real(105);
    RecordReader in(out.Data());
    ASSERT_TRUE(point->Load(in));
    line.InsertKrivina(&last, std::move(point), false, false);
    // Halfway from (0, 100) to the point near (250, 105). The tolerance is wider because 250 is
    // measured along the sloping line itself.
    EXPECT_NEAR(HeightAt(125), 102.5, 0.01);
}

TEST_F(GradeCurves, ARelativePointOfAnOldFileStaysAtItsStationWhenItsNeighbourMoves) {
    Add(0, 100);
    const c_RuMnKrivVertLom& last = Add(500, 100);
    auto point = std::make_unique<c_RuMnKrivRelativePoint>(&line);
    // The length of the slope from (0, 100) to (250, 105), which is the point's station along the
    // line, a little over 250.
    point->SetStac(std::hypot(250, 5));
    RecordWriter out;
    point->c_RuMnKrivina::Save(out);
    c_RuMnKrivRelativePos(nullptr, RelativeKind::Station, 250).Save(out);
    out.Real(105);
    RecordReader in(out.Data());
    const LoadingScope old(41);
    ASSERT_TRUE(point->Load(in));
    line.InsertKrivina(&last, std::move(point), false, false);
    EXPECT_NEAR(HeightAt(375), 102.5, 1e-9);

    EditCurve<c_RuMnKrivVertLom>(line, 0, [](auto& first) { first.SetStac(50, true); });
    // The middle between 50 and 250 has the mean height of 100 and 105, so the point is still at
    // 250 and didn't move along with its neighbour.
    EXPECT_NEAR(HeightAt(150), 102.5, 1e-9);
    EXPECT_NEAR(HeightAt(375), 102.5, 1e-9);
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_NEAR(HeightAt(125), 102.5, 1e-9);

    // It comes back from an axis that ended before it.
    EditCurve(axis, 1, [](auto& end) { end.SetTeme({200, 0}, true); });
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_NEAR(HeightAt(375), 102.5, 1e-9);
}

}  // namespace
