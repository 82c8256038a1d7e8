/*
 * Checks how an alignment turns stations into points, directions and heights and back again, how
 * places on it follow its edits, and what editing, copying and reading a record do to its
 * elements. The fixture's axis has corners at (0, 0), (1000, 0) and (1000, 1000) and a radius of
 * 200 at the middle one, so the arc lies between the stations 800 and 800 + 100 Pi. GetKrivinaAt
 * counts elements from 0, GetIndex from 1. Angles are compared through a remainder by a full turn,
 * so that -Pi and Pi count as the same direction.
 */
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Line2d.h"
#include "model/objects/IdRemap.h"
#include "model/settings/DesignSettings.h"
#include "tests/alignment/TestAlignments.h"

#include <random>

namespace {

using Alignment = RightAngleAxis;
using enum AlignmentChange;

TEST(EmptyAlignment, AnswersNothing) {
    const c_RuMnAlignment empty;
    c_Point2d point;
    double stac = 0;
    EXPECT_EQ(empty.GetEndStac(), 0);
    EXPECT_FALSE(empty.GetPointAtStac(0, point));
    EXPECT_FALSE(empty.GetVisinaAtStac(0, point));
    EXPECT_FALSE(empty.GetStacAtPoint({1, 1}, point, stac));
    EXPECT_EQ(empty.FindKrivinaNearPoint({1, 1}), nullptr);

    // With no element to refer to, the place stays a plain station and keeps its 12.
    c_RuMnKrivRelativePos relative;
    empty.GetRelativePosAtStac(relative, 12);
    EXPECT_EQ(relative.GetKind(), RelativeKind::Station);
    EXPECT_EQ(relative.GetValue(), 12);
}

TEST_F(Alignment, GivesPointDirectionAndElementAtAStation) {
    // A straight belongs to the element before it, so even the end of the axis answers with
    // element 1, not 2. Station 900 is 100 m into the arc, a turn of 100 / 200 = 0.5. Just past
    // the end the last point still answers.
    const struct {
        double stac;
        c_Point2d point;
        double angle;
        int element;
    } cases[] = {
        {0, {0, 0}, 0, 0},
        {300, {300, 0}, 0, 0},
        {800 + 0.5e-5, {800, 0}, 0, 0},  // a joint belongs to what lies before it
        {900, OnArc(0.5), 0.5, 1},
        {ArcEnd + 100, {1000, 300}, Pi / 2, 1},
        {End + 0.5e-5, {1000, 1000}, Pi / 2, 1},
    };
    for (const auto& [stac, point, angle, element] : cases) {
        SCOPED_TRACE(stac);
        c_RuMnAlgnStacPoint found;
        ASSERT_TRUE(axis.GetPositionAtStac(found, stac));
        EXPECT_TRUE(IsAt(found.point, point, 1e-5));
        EXPECT_NEAR(std::remainder(found.angle - angle, 2 * Pi), 0, 1e-9);
        EXPECT_EQ(found.krivina, axis.GetKrivinaAt(element));
    }
    // The start has no such tolerance as the end. NaN has to be refused as well.
    for (const double outside : {-1e-9, End + 2e-5, double(NAN)}) {
        c_RuMnAlgnStacPoint found;
        // Stands for a result left over from an earlier lookup. After the failed one the offset
        // call must refuse it.
        found.valid = true;
        EXPECT_FALSE(axis.GetPositionAtStac(found, outside));
        EXPECT_FALSE(axis.GetPositionAtStacOffset(found, 1));
    }
}

TEST(AlignmentStart, HasTheDirectionOfAnArcThatBeginsAtTheFirstCorner) {
    c_RuMnAlignment axis;
    // A right angle with radius 200 has tangents of 200 m, which use up the whole first side. The
    // straight there has no length and can't give a direction.
    LayAxis(axis, {{0, 0}, {0, 200}, {1000, 200}}, 200);
    c_Point2d point;
    double angle = 0;
    ASSERT_TRUE(axis.GetPointAtStac(0, point, &angle));
    EXPECT_NEAR(angle, std::numbers::pi / 2, 1e-9);
}

// North, east and north again, with quarter circles that leave less than nothing for each straight.
TEST(AlignmentJoints, KeepTheirDirectionWhereCurvesOverlap) {
    for (const double overlap : {0.0002, 0.05, 5.0}) {
        SCOPED_TRACE(overlap);
        c_RuMnAlignment axis;
        // With an overlap of 5 the corners are at (0, 95) and (195, 95). The first curve ends at x
        // = 100 and the second begins at x = 95, so the straight between them points back west.
        // The direction at the joint must still be east.
        const double first = 100 - overlap, second = 200 - overlap;
        LayAxis(axis, {{0, 0}, {0, first}, {second, first}, {second, first + first}}, 100);
        const double north = std::numbers::pi / 2;
        const double joint = axis.GetKrivinaAt(2)->GetStac();
        const std::pair<double, double> places[] = {
            {0, north}, {joint - overlap / 2, 0}, {joint, 0}, {axis.GetEndStac(), north}};
        for (const auto& [stac, direction] : places) {
            c_Point2d point;
            double angle = 0;
            ASSERT_TRUE(axis.GetPointAtStac(stac, point, &angle));
            EXPECT_NEAR(std::remainder(angle - direction, 4 * north), 0, 1e-6) << stac;
        }
        c_RuMnAlgnPolyline whole;
        axis.BuildAlgnPolyline(whole);
        // The first curve begins behind the start, at y = -5 for an overlap of 5, and yet the
        // outline must set out north.
        for (const int corner : {0, whole.numVerts() - 1})
            EXPECT_NEAR(std::remainder(whole.GetDirectionAt(corner) - north, 4 * north), 0, 1e-6) << corner;
    }
}

TEST_F(Alignment, ProjectsPointsOntoStraightsArcsAndEnds) {
    // The second point lies 30 m inside the arc. The last two lie before the start and past the
    // end, and their feet are the ends themselves, not places on a lengthened straight.
    const struct {
        c_Point2d point, foot;
        double stac;
    } cases[] = {
        {{300, -30}, {300, 0}, 300},
        {OnArc(1, 170), OnArc(1), 1000},
        {{970, 600}, {1000, 600}, ArcEnd + 400},
        {{-50, 20}, {0, 0}, 0},
        {{1000, 1500}, {1000, 1000}, End},
    };
    for (const auto& [point, foot, stac] : cases) {
        c_Point2d found;
        double foundStac = -1;
        ASSERT_TRUE(axis.GetStacAtPoint(point, found, foundStac));
        EXPECT_TRUE(IsAt(found, foot));
        EXPECT_NEAR(foundStac, stac, 1e-6);
    }
}

// The end lies 50 m before that of the curve, from which the axis leads back over the same ground.
TEST_F(Alignment, FindsPlacesOnACurveThatReachesBeyondTheEndInTheirOrder) {
    const c_RuMnAlgnPosDefinition onCurve(&axis, ArcEnd - 10, true), beyond(&axis, ArcEnd + 10, true);
    // The arc still ends near (1000, 200), but the axis now turns back there. The place that was
    // 10 m further on has its nearest point at the arc's end, hence ArcEnd for `beyond`.
    EditCurve(axis, 2, [](auto& end) { end.SetTeme({1000.5, 150}, false); });
    EXPECT_NEAR(onCurve.GetStac(), ArcEnd - 10, 1);
    EXPECT_NEAR(beyond.GetStac(), ArcEnd, 1);

    EditCurve(axis, 2, [](auto& end) { end.SetTeme({1000, 150}, false); });
    // These points lie exactly on the way back, yet the answer has to be the foot on the arc. For
    // y = 150 the turn is atan2(200, 50) = 1.326, which gives station 1065.2.
    for (const double y : {150, 170, 190}) {
        c_Point2d foot;
        double stac = 0;
        ASSERT_TRUE(axis.GetStacAtPoint({1000, y}, foot, stac));
        EXPECT_NEAR(stac, 800 + 200 * std::atan2(200, 200 - y), 1e-6) << y;
    }
}

// Hairpins in national coordinates, which come near to each other again.
void AddSerpentine(c_RuMnAlignment& axis, std::mt19937& random) {
    std::uniform_real_distribution<double> share(0, 1);
    for (int i = 0; i < 60; ++i) {
        // Corners change sides 2500 m apart and move on by 500 m each time. The turn by 0.4 keeps
        // the legs from running along the coordinate axes.
        const AcGeVector2d place =
            AcGeVector2d{i % 2 * 2500.0 + 100 * share(random), i * 500.0}.rotatedBy(0.4);
        // Each call appends one corner. Every third has no transitions, so both kinds of curve
        // occur.
        LayAxis(axis, {{5500000 + place.x, 1100000 + place.y}}, 80 + 80 * share(random), i % 3 ? 60 : 0);
    }
}

TEST(LongAlignment, StationComesBackFromThirtyMetresBesideIt) {
    // The seed is fixed, so that a failure comes back on the next run.
    std::mt19937 random(1);
    c_RuMnAlignment axis;
    AddSerpentine(axis, random);
    for (double stac = 0; stac < axis.GetEndStac(); stac += 17.3) {
        c_Point2d point, foot;
        double angle = 0, back = 0;
        ASSERT_TRUE(axis.GetPointAtStac(stac, point, &angle));
        // The smallest radius is 80 m, so 30 m to the side never reaches a curve's centre, and the
        // foot stays the same.
        for (const double left : {-30, 0, 30}) {
            const c_Point2d beside(point.x - left * std::sin(angle), point.y + left * std::cos(angle));
            ASSERT_TRUE(axis.GetStacAtPoint(beside, foot, back));
            ASSERT_NEAR(back, stac, 1e-4) << left;
            // A lookup refuses stations even a hair below 0, so what comes back here must not be
            // one.
            ASSERT_GE(back, 0);
        }
    }
}

TEST(LongAlignment, NearestPointIsThatOfASearchThroughAllElements) {
    std::mt19937 random(2);
    c_RuMnAlignment axis;
    AddSerpentine(axis, random);
    std::normal_distribution<double> scatter(0, 400);
    for (int i = 0; i < 1500; ++i) {
        c_Point2d p, foot;
        // Goes round the 60 elements 25 times. The scatter is wide enough to bring points near
        // other legs too.
        axis.GetKrivinaAt(i % axis.GetCount())->GetZacetek(p);
        p = {p.x + scatter(random), p.y + scatter(random)};

        // Two distances are kept, because GetStacAtPoint minds curves and straights, while
        // FindKrivinaNearPoint goes by the curves alone.
        double toCurves = INFINITY, toAll = INFINITY, stac = 0;
        const c_RuMnKrivina* nearest = nullptr;
        for (const c_RuMnKrivina& krivina : axis.Items()) {
            const double distance = krivina.GetNearestPoint(p, stac).GetDistanceTo(p);
            if (distance < toCurves) toCurves = distance, nearest = &krivina;
            if (const auto line = krivina.GetStraightBefore())
                toAll =
                    std::min(toAll, AcGeLineSeg2d(line->p1, line->p2).closestPoint(p).point.distanceTo(p));
        }
        ASSERT_TRUE(axis.GetStacAtPoint(p, foot, stac));
        ASSERT_NEAR(foot.GetDistanceTo(p), std::min(toAll, toCurves), 1e-6);
        ASSERT_EQ(axis.FindKrivinaNearPoint(p), nearest);
    }
}

TEST_F(Alignment, GivesHeightsOnGradesCurvesAndBesideACascade) {
    LayGradeLine(gradeLine, {{0, 100}, {100, 102}}, 1000);
    LayGradeLine(gradeLine, {{200, 100}, {400, 90}});
    AddCascade(gradeLine, 3, 300, 99, 95);
    // The grades are 2 % up and 2 % down, and the arc passes below their apex by R * (sqrt(1 +
    // 0.02 * 0.02) - 1), here 0.2 m.
    const double crest = 102 - 1000 * (std::sqrt(1 + 0.02 * 0.02) - 1);
    // At 300 the cascade answers with its first height, 99. From there the grade falls from 95 to
    // 90 over 100 m, so 301 has 94.95.
    const c_Point2d cases[] = {{-0.5e-5, 100}, {0, 100},   {0.5e-5, 100}, {50, 101},    {100, crest},
                               {150, 101},     {200, 100}, {300, 99},     {301, 94.95}, {400, 90}};
    c_Point2d found;
    for (const c_Point2d& expected : cases) {
        ASSERT_TRUE(gradeLine.GetVisinaAtStac(expected.x, found)) << expected.x;
        EXPECT_TRUE(IsAt(found, expected)) << expected.x;
    }
    c_Point2d curveEnd;
    gradeLine.GetKrivinaAt(1)->GetKonec(curveEnd);
    EXPECT_TRUE(gradeLine.GetVisinaAtStac(curveEnd.x + 0.5e-5, found));
    // The axis may have got some millimetres longer.
    EXPECT_TRUE(gradeLine.GetVisinaAtStac(400.005, found) && found.y == 90);
    // Two centimetres outside are too many at either end, while 5 mm past the last break still
    // gave its height.
    EXPECT_FALSE(gradeLine.GetVisinaAtStac(-0.02, found));
    EXPECT_FALSE(gradeLine.GetVisinaAtStac(400.02, found));
    // The tangents are 20 m long, so the curve begins at about 80.
    EXPECT_EQ(gradeLine.FindKrivinaBeforeX(79), gradeLine.GetKrivinaAt(0));
    EXPECT_EQ(gradeLine.FindKrivinaBeforeX(81), gradeLine.GetKrivinaAt(1));
    EXPECT_EQ(gradeLine.FindKrivinaBeforeX(-1), nullptr);
}

TEST_F(Alignment, GradeLineMovesWithItsAxis) {
    LayGradeLine(gradeLine, {{0, 100}, {200, 100}}, 0, true);
    AddCascade(gradeLine, 1, 100, 110, 110);
    c_Point2d found;
    // The height falls from 110 at station 100 to 100 at 200, which leaves 108 at 120.
    ASSERT_TRUE(gradeLine.GetVisinaAtStac(120, found));
    EXPECT_NEAR(found.y, 108, 1e-9);
    MoveStartBack(50);
    // All places have moved on by 50 m, so 120 is now on the rise from 100 at station 50 to 110 at
    // 150: 100 + 10 * 70 / 100 = 107.
    ASSERT_TRUE(gradeLine.GetVisinaAtStac(120, found));
    EXPECT_NEAR(found.y, 107, 1e-9);
}

TEST_F(Alignment, AdditionalGradeLineTakesItsVerticalCurvesAlong) {
    c_RuMnAlignment& ditch = *design.Object().AddDodatnaNiveleta("Ditch");
    LayGradeLine(ditch, {{0, 100}, {100, 102}, {200, 100}}, 1000, true);
    MoveStartBack(30);
    c_Point2d crest;
    ASSERT_TRUE(ditch.GetVisinaAtStac(130, crest));
    // The crest has gone from 100 to 130. Without its vertical curve it would be 102.
    EXPECT_NEAR(crest.y, 101.8, 1e-3);
}

TEST_F(Alignment, WritesStationsRelativeToItsElements) {
    // Between elements the value is a share of the straight, 200 / 800 = 0.25, and on a curve a
    // share of its length. Past the last element there is no length to share, so the value is in
    // metres.
    const struct {
        double stac;
        int element;
        RelativeKind kind;
        double value;
    } cases[] = {{0, 0, RelativeKind::OnElement, 0},
                 {200, 0, RelativeKind::StraightAfter, 0.25},
                 {800 + 25 * Pi, 1, RelativeKind::OnElement, 0.25},
                 {End + 7, 2, RelativeKind::StraightAfter, 7}};
    for (const auto& [stac, element, kind, value] : cases) {
        c_RuMnKrivRelativePos relative;
        axis.GetRelativePosAtStac(relative, stac);
        EXPECT_EQ(relative.GetKrivina(), axis.GetKrivinaAt(element));
        EXPECT_EQ(relative.GetKind(), kind);
        EXPECT_NEAR(relative.GetValue(), value, 1e-9);
        double back = -1;
        EXPECT_TRUE(relative.GetStac(back));
        EXPECT_NEAR(back, stac, 1e-9);
    }

    c_RuMnKrivRelativePos beside;
    // Being 30 m outside the arc changes nothing: Pi / 8 is a quarter of its turn of Pi / 2.
    ASSERT_TRUE(axis.GetRelativePosAtPoint(OnArc(Pi / 8, 230), beside));
    EXPECT_EQ(beside.GetKrivina(), axis.GetKrivinaAt(1));
    EXPECT_NEAR(beside.GetValue(), 0.25, 1e-9);
    EXPECT_FALSE(gradeLine.GetRelativePosAtPoint({1, 1}, beside)) << "it is empty";
}

TEST_F(Alignment, FindsElementsAndTangents) {
    // This apex is 490 m away, the next one 510 m.
    EXPECT_EQ(axis.FindKrivinaByTeme({1000, 490}), axis.GetKrivinaAt(1));
    EXPECT_EQ(axis.FindKrivinaBeforeStac(799), axis.GetKrivinaAt(0));
    EXPECT_EQ(axis.FindKrivinaBeforeStac(1500), axis.GetKrivinaAt(1));

    c_Point2d foot;
    c_RuMnKrivina *before = nullptr, *after = nullptr;
    ASSERT_TRUE(axis.FindTangentNearPoint({900, 500}, foot, before, after));
    EXPECT_TRUE(IsAt(foot, {1000, 500}));
    EXPECT_EQ(before, axis.GetKrivinaAt(1));
    EXPECT_EQ(after, axis.GetKrivinaAt(2));
    // Outside the corner the point lies past the end of both straights, so neither has a foot for
    // it.
    EXPECT_FALSE(axis.FindTangentNearPoint({1100, -100}, foot, before, after));

    double length = 0;
    EditCurve(axis, 1, [](auto& curve) { curve.SetRadij(1200, false); });
    // A radius of 1200 needs tangents of 1200 m where the corners are only 1000 m apart. A
    // negative length tells of the overlap.
    ASSERT_TRUE(axis.GetPremaMedKrivinami(axis.GetKrivinaAt(0), axis.GetKrivinaAt(1), length));
    EXPECT_NEAR(length, -200, 1e-6);
}

TEST_F(Alignment, RenumbersComputesAndTellsItsOwner) {
    const auto corner = [&] {
        return std::make_unique<c_RuMnKrivLokPreh>(nullptr, c_Point2d(0, -100), 0, 0, 0);
    };
    ASSERT_TRUE(axis.InsertKrivina(axis.GetFirstKrivina(), corner(), true, false));
    EXPECT_EQ(axis.GetLastKrivina()->GetIndex(), 4);
    EXPECT_NEAR(axis.GetEndStac(), End + 100, 1e-9);
    EXPECT_EQ(axis.GetExtents().ymin, -100);
    // An alignment refuses a neighbour or an element that belongs to another one, and an index
    // past its last. None of these attempts may show up in the list of changes below.
    EXPECT_FALSE(gradeLine.InsertKrivina(axis.GetFirstKrivina(), corner(), true, false));
    EXPECT_FALSE(gradeLine.RemoveKrivina(axis.GetFirstKrivina(), false));
    EXPECT_FALSE(axis.RemoveKrivinaAt(4));

    ASSERT_TRUE(axis.RemoveKrivinaAt(0));
    EXPECT_EQ(axis.GetFirstKrivina()->GetIndex(), 1);
    // An edit that changes nothing is told as a change all the same.
    EditCurve(axis, 1, [](auto&) {});

    // Until EndUpdate the stations stay as they were, and the edit within is told once, as Whole.
    axis.BeginUpdate();
    MoveStartBack(10);
    EXPECT_NEAR(axis.GetEndStac(), End, 1e-9);
    axis.EndUpdate();
    EXPECT_NEAR(axis.GetEndStac(), End + 10, 1e-9);
    EXPECT_EQ(design.Object().changes, (std::vector{Inserted, Removed, Changed, Whole}));
}

TEST_F(Alignment, ElementsGiveAnglesGradesAndTableValues) {
    const c_RuMnKrivina& bend = *axis.GetKrivinaAt(1);
    double angle = 0;
    EXPECT_FALSE(axis.GetFirstKrivina()->GetOdklonskiKot(angle));
    // The bisector stands a quarter turn left of the mean direction: for the bend, Pi / 4 + Pi /
    // 2. At the ends the one straight there gives the direction.
    for (const auto& [index, bisector] : {std::pair{0, Pi / 2}, {1, 3 * Pi / 4}, {2, Pi}}) {
        ASSERT_TRUE(axis.GetKrivinaAt(index)->GetKotSimetrale(angle));
        EXPECT_NEAR(angle, bisector, 1e-9);
    }

    using enum DataType;
    c_RuMnDataVal value;
    const std::pair<DataType, double> cases[] = {{CurveLength, 100 * Pi},
                                                 {Deflection, Pi / 2},
                                                 {EntryTangent, 200},
                                                 {ExitTangent, 200},
                                                 {EntryTangentX, 200},
                                                 {ExitTangentX, 0},
                                                 {ApexX, 1000},
                                                 {ApexY, 0},
                                                 {StartStation, 800},
                                                 {EndStation, ArcEnd},
                                                 {ExternalDistance, 200 * (std::sqrt(2) - 1)}};
    for (const auto& [id, expected] : cases) {
        ASSERT_TRUE(bend.GetDataVal(id, value));
        EXPECT_NEAR(value.GetDouble(), expected, 1e-6) << int(id);
    }
    // The first element knows this value but has none to give, so the call succeeds and leaves it
    // empty. A grade has no meaning in plan, and there the call itself fails.
    EXPECT_TRUE(axis.GetFirstKrivina()->GetDataVal(Deflection, value));
    EXPECT_FALSE(value.HasValue());
    EXPECT_FALSE(bend.GetDataVal(GradeBefore, value));

    design.Object().ChangeNastavitve()->SetInt(Setting::FirstCurveNumber, 7);
    std::string label;
    ASSERT_TRUE(bend.GetDataValText(ApexLabel, label, design.Object().GetUnits()));
    // The first element has number 7, so the bend comes out as 8.
    EXPECT_EQ(label, "T8");

    LayGradeLine(gradeLine, {{0, 100}, {100, 102}});
    double percent = 0;
    EXPECT_FALSE(gradeLine.GetLastKrivina()->GetNaklonPotem(percent));
    ASSERT_TRUE(gradeLine.GetLastKrivina()->GetNaklonPrej(percent));
    EXPECT_NEAR(percent, 2, 1e-9);
}

TEST_F(Alignment, CopyHasIdsOfItsOwnAlsoWhileAnOldFileIsRead) {
    axis.SetName(std::string(300, 'a'));
    {
        const LoadingScope oldFile(40, 10000);
        c_RuMnAlignment copy;
        copy.CopyFrom(axis);
        EXPECT_EQ(copy.GetName(), axis.GetName());
        EXPECT_EQ(copy.GetEndStac(), axis.GetEndStac());
        EXPECT_EQ(copy.GetKrivinaAt(1)->GetAlignment(), &copy);
        EXPECT_NE(copy.GetKrivinaAt(1)->GetId(), axis.GetKrivinaAt(1)->GetId());
    }
    // The copy is gone by now, and its end must not have taken the originals out of the lookup by
    // id.
    EXPECT_EQ(FindObject(axis.GetId()), &axis);
    EXPECT_EQ(FindObject(axis.GetKrivinaAt(1)->GetId()), axis.GetKrivinaAt(1));
}

TEST_F(Alignment, RecordReadsBackAndADamagedOneFailsOrAnswers) {
    EditCurve(axis, 1, [](auto& curve) { curve.SetDolzinaPrehodnice1(50, false); });
    LayGradeLine(gradeLine, {{0, 100}, {100, 102}, {200, 100}}, 1000);
    for (c_RuMnAlignment* alignment : {&axis, &gradeLine}) {
        const std::string record = RecordOf(*alignment);
        RecordReader whole(record);
        ASSERT_TRUE(alignment->Load(whole));
        EXPECT_EQ(RecordOf(*alignment), record);

        // Every record cut short has to fail. One with a changed byte may still load, for example
        // with another coordinate; then the calls only have to return, and their answers aren't
        // checked.
        for (std::size_t i = 0; i < record.size(); ++i) {
            std::string damaged = record;
            damaged[i] ^= 0x7f;
            RecordReader cut(std::string_view(record).substr(0, i)), changed(damaged);
            ObjectIdRemap remap;
            c_RuMnAlignment read;
            ASSERT_FALSE(read.Load(cut)) << i;
            if (!read.Load(changed)) continue;
            remap.Apply();
            c_Point2d point;
            double stac = 0;
            read.GetPointAtStac(90, point);
            read.GetVisinaAtStac(90, point);
            read.GetStacAtPoint({90, 90}, point, stac);
            read.Recalc();
        }
    }
}

TEST(AlignmentRecord, OfAnOldFileHasNoName) {
    RecordWriter out;
    // This layout has no name. A reader that looked for one would take the bytes of later fields
    // for it, and the 4 at the end would not arrive as ymax.
    for (const std::uint32_t field : {1000, 77}) out.UInt32(field);
    out.UInt8(0);
    out.UInt32(0);
    for (const double side : {1, 2, 3, 4}) out.Real(side);

    const LoadingScope oldFile(62);
    RecordReader in(out.Data());
    c_RuMnAlignment alignment;
    ASSERT_TRUE(alignment.Load(in));
    EXPECT_EQ(alignment.GetExtents().ymax, 4);
}

}  // namespace
