/*
 * Checks that positions given on an alignment keep their meaning while the road is edited, undone,
 * cut off, laid anew, or saved and read. A test defines positions by station, point, polyline or
 * curve element, changes the axis, and then compares the stations they report with hand-computed
 * values or with the foot of the old place. The alignments are shared by the steps of a test, so
 * loops put the apexes back before the next pass or lay the road again. Where a test saves, the
 * axis is read before the positions on it. Many tests also query the positions between edits, so
 * that intermediate roads take part in the result.
 */
#include "alignment/curves/Apex.h"
#include "alignment/undo/UndoManager.h"
#include "tests/alignment/TestAlignments.h"

namespace {

// The numbers in these tests follow from the road the fixture starts with: apexes (0, 0), (1000,
// 0) and (1000, 1000) with a curve of radius 200 round (800, 200). The curve runs from station 800
// to 800 + 100 * pi, and End is 1600 + 100 * pi, about 1914.16.
class Position : public RightAngleAxis {
protected:
    // The index counts apexes from the start of the axis as it is now, so an insertion before the
    // start shifts it by one.
    void MoveApex(int index, const c_Point2d& to) {
        EditCurve(axis, index, [&](auto& curve) { curve.SetTeme(to, false); });
    }

    // Returns nothing because ASSERT_TRUE leaves the enclosing function with a plain return. A
    // failed load is reported, but ends only this helper: the test that called it goes on.
    template <typename Stored>
    static void Read(Stored& stored, const std::string& record) {
        RecordReader in(record);
        ASSERT_TRUE(stored.Load(in));
    }

    // The axis and what stands along it are saved, and read on another day.
    void SaveAndRead(std::vector<c_RuMnAlgnPosDefinition>& positions) {
        // The records of the positions are taken before the axis is loaded, because loading it
        // changes the road under them. The axis then comes first, so that the positions are read
        // against a road that is already there. They are read into the same objects, and what they
        // held before is replaced.
        std::vector<std::string> records;
        for (const c_RuMnAlgnPosDefinition& position : positions) records.push_back(RecordOf(position));
        Read(axis, RecordOf(axis));
        for (std::size_t i = 0; i < positions.size(); ++i) Read(positions[i], records[i]);
    }
};

// The result holds the address of the axis, so the caller has to keep that alignment where it is.
c_RuMnAlgnPosDefinition Crossing(const c_RuMnAlignment& axis, const c_PolyLine2d& polyline) {
    c_RuMnAlgnPosDefinition position(&axis);
    position.SetDefPolyline(polyline);
    return position;
}

// One of each kind, all at station 900; only the first stays there when the axis gets longer before it.
std::vector<c_RuMnAlgnPosDefinition> EveryKind(const c_RuMnAlignment& axis) {
    // A point on the radius through station 900, which is 100 m into the curve: 100 / 200 = 0.5
    // rad. Its foot on the arc is the same whatever the distance from the centre. The polyline
    // made of radii 400 and 450 stops short of the arc at 200, but lies in line with that station.
    const auto radial = [](double radius) {
        return c_Point2d(800 + radius * std::sin(0.5), 200 - radius * std::cos(0.5));
    };
    // In the relative position the value is a fraction of the curve length: 1 / pi of 100 * pi is
    // 100 m, which gives 800 + 100 = 900 as well.
    return {
        {&axis, 900, false},
        {&axis, 900, true},
        {&axis, radial(230)},
        {&axis, c_RuMnKrivRelativePos(axis.GetKrivinaAt(1), RelativeKind::OnElement, 1 / std::numbers::pi)},
        Crossing(axis, {radial(400), radial(450)})};
}

// The first two entries differ only in their last argument. With false the number 900 stays and
// the place changes; with true the place stays and the number follows the axis.
TEST_F(Position, FollowsTheAxisAsItsKindSays) {
    const auto positions = EveryKind(axis);
    for (const auto& position : positions) {
        EXPECT_NEAR(position.GetStac(), 900, 1e-6);
        EXPECT_TRUE(IsAt(position.GetPoint(), OnArc(0.5)));
        EXPECT_NEAR(position.GetAngle(), 0.5, 1e-9);
        EXPECT_TRUE(position.IsValid());
    }
    // The copies are checked after the move, not the positions they came from, so a copy has to
    // follow the axis in its own right.
    const auto copies = positions;
    MoveStartBack(10);
    for (const auto& position : copies)
        EXPECT_NEAR(position.GetStac(), position.GetKind() == PositionKind::Station ? 900 : 910, 1e-6);
    // Station 900 is now only 90 m into the curve, since the straight before it is 810 m long: 90
    // / 200 = 0.45 rad.
    EXPECT_TRUE(IsAt(copies[0].GetPoint(), OnArc(0.45)));
}

// A station past the end is kept as a number that has no point and no angle yet. Its place is
// still fixed as 5 m beyond the end, so lengthening the road at the start by 10 m gives End + 15.
TEST_F(Position, BeyondTheEndKeepsItsPlaceUntilTheAxisReachesIt) {
    const c_RuMnAlgnPosDefinition position(&axis, End + 5, true);
    EXPECT_FALSE(position.IsValid());
    EXPECT_TRUE(position.HasStac());
    EXPECT_FALSE(position.HasPoint() || position.HasAngle());
    EXPECT_EQ(position.GetStac(), End + 5);
    MoveStartBack(10);
    EXPECT_FALSE(position.IsValid());
    EXPECT_NEAR(position.GetStac(), End + 15, 1e-9);
    // With the end led on to y = 1100 the place at y = 1005 lies on the road, and the position
    // becomes valid without being set again.
    EditCurve(axis, 2, [](auto& end) { end.SetTeme({1000, 1100}, false); });
    EXPECT_TRUE(position.IsValid());
    EXPECT_TRUE(IsAt(position.GetPoint(), {1000, 1005}));
    // Putting both ends back has to return the typed number exactly, hence EXPECT_EQ instead of a
    // tolerance.
    EditCurve(axis, 2, [](auto& end) { end.SetTeme({1000, 1000}, false); });
    MoveStartBack(0);
    EXPECT_EQ(position.GetStac(), End + 5);

    // Two cases without a result: a point given on the grade line has no station there, and a
    // definition that has only an alignment can't be calculated.
    EXPECT_FALSE(c_RuMnAlgnPosDefinition(&gradeLine, c_Point2d(1, 1)).HasStac());
    EXPECT_FALSE(axis.CalcPosition(c_RuMnAlgnPosDefinition(&axis)));
}

// Whether the end is moved or the road goes on from there, with a slight bend or a sharp one.
TEST_F(Position, TypedAheadOfTheRoadKeepsItsStationHoweverThatIsLedOn) {
    // Without its last apex the axis is a single straight of 1000 m, so both stations are typed
    // past its end.
    axis.RemoveKrivinaAt(2);
    const c_RuMnAlgnPosDefinition near(&axis, 1100, true), far(&axis, 1300, true);
    for (const double turn : {0.2, 0.4, 0.8, 1.2}) {
        for (const double ledOn : {0, 150}) {
            SCOPED_TRACE(testing::Message() << turn << ", " << ledOn);
            // With ledOn at 0 the end stays at (1000, 0) and the new leg of 200 m reaches station
            // 1200 at a corner, so 1300 is still ahead. With 150 the road reaches about 1350 and
            // both stations come to lie on it.
            const c_Point2d end(1000 + ledOn, ledOn / 4);
            const double direction = std::atan2(end.y, end.x) + turn;
            MoveApex(1, end);
            LayAxis(axis, {{end.x + 200 * std::cos(direction), end.y + 200 * std::sin(direction)}});
            // A radius of 60 shortens the road at the bend, which comes before the typed stations
            // when ledOn is 0. They must keep their numbers all the same, because they were typed
            // before there was a bend.
            for (const double radius : {0, 60}) {
                EditCurve(axis, 1, [&](auto& bend) { bend.SetRadij(radius, false); });
                EXPECT_NEAR(near.GetStac(), 1100, 1e-6) << radius;
                EXPECT_NEAR(far.GetStac(), 1300, 1e-6) << radius;
            }
            axis.RemoveKrivinaAt(2);
        }
        // The end goes back to (1000, 0) before the next turn, so each turn starts from the same
        // straight.
        MoveApex(1, {1000, 0});
    }
}

TEST_F(Position, TypedAheadOfTheRoadStaysInThePlanOnceThatLeadsThere) {
    for (const bool isAnotherDay : {false, true}) {
        axis.DeleteAll();
        LayAxis(axis, {{0, 0}, {300, 0}});
        // These are typed while the road ends at 300. The leg laid next is hypot(700, 250) = 743.3
        // m long and ends at 1043.3, so the first three come to lie on it and 1050 stays beyond.
        std::vector<c_RuMnAlgnPosDefinition> ahead{
            {&axis, 400, true}, {&axis, 700, true}, {&axis, 1000, true}, {&axis, 1050, true}};
        LayAxis(axis, {{1000, 250}});
        if (isAnotherDay) SaveAndRead(ahead);
        // The yardstick: the same stations, but typed when the road was already there. From here
        // on both groups must behave alike, whether the bend moves, the leg is cut off and laid
        // again, or the start is lengthened.
        const std::vector<c_RuMnAlgnPosDefinition> others{
            {&axis, 400, true}, {&axis, 700, true}, {&axis, 1000, true}, {&axis, 1050, true}};
        const auto expectAsOthers = [&](std::string_view what) {
            for (std::size_t i = 0; i < ahead.size(); ++i)
                EXPECT_NEAR(ahead[i].GetStac(), others[i].GetStac(), 1e-6) << what << isAnotherDay;
        };
        MoveApex(1, {300, 80});
        expectAsOthers("bend moved");
        axis.RemoveKrivinaAt(2);
        expectAsOthers("cut off");
        LayAxis(axis, {{1010, 200}});
        expectAsOthers("laid again");
        MoveApex(0, {-30, 0});
        expectAsOthers("longer before");
    }
}

TEST_F(Position, OnAnEndThatWasMovedAsideStaysThereWhenTheRoadIsLedOn) {
    // Adds an apex behind the end and another before the start, so that both former ends become
    // inner apexes. The insertion at the front raises the index of the apexes behind it by one.
    const auto leadOn = [&] {
        LayAxis(axis, {{1100, 1200}});
        axis.InsertKrivina(axis.GetFirstKrivina(),
                           std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(-140, 50), 0, 0, 0), true,
                           false);
    };
    // Takes the indices as arguments because they depend on whether leadOn has run: 0 and 2 before
    // it, 1 and 3 after it.
    const auto moveEnds = [&](int start, int end) {
        MoveApex(end, {1050, 1040});
        MoveApex(start, {-40, 50});
    };
    // No save, a save between moving the ends and leading on, and a save after both. The knowledge
    // that a position stands on an end has to survive each of these.
    for (const auto& [savesBetween, savesAfter] : {std::pair(false, false), {true, false}, {false, true}}) {
        SCOPED_TRACE(testing::Message() << savesBetween << savesAfter);
        std::vector<c_RuMnAlgnPosDefinition> ends{{&axis, 0, true}, {&axis, axis.GetEndStac(), true}};
        moveEnds(0, 2);
        const double length = axis.GetEndStac();
        if (savesBetween) SaveAndRead(ends);
        leadOn();
        if (savesAfter) SaveAndRead(ends);
        // The new first leg runs from (-140, 50) to (-40, 50), exactly 100 m. So the former start
        // is at 100 and the former end at 100 plus the length measured before.
        EXPECT_NEAR(ends[0].GetStac(), 100, 1e-6);
        EXPECT_NEAR(ends[1].GetStac(), 100 + length, 1e-6);
        // The last apex goes first. Taking out apex 0 before it would turn index 4 into 3.
        axis.RemoveKrivinaAt(4);
        axis.RemoveKrivinaAt(0);
        MoveApex(0, {0, 0});
        MoveApex(2, {1000, 1000});
        EXPECT_NEAR(ends[0].GetStac(), 0, 1e-6);
        EXPECT_NEAR(ends[1].GetStac(), End, 1e-6);
    }
    // The end may also be taken out and clicked anew.
    {
        // After removal and a new click at (1050, 1040) the position must stand on the apex that
        // took the place of the end, at the length measured before the road goes on to (1100,
        // 1200).
        const c_RuMnAlgnPosDefinition end(&axis, axis.GetEndStac(), true);
        axis.RemoveKrivinaAt(2);
        LayAxis(axis, {{1050, 1040}});
        const double length = axis.GetEndStac();
        LayAxis(axis, {{1100, 1200}});
        EXPECT_NEAR(end.GetStac(), length, 1e-6);
        // The higher index is removed first, so that the lower one still names the same apex.
        for (const int index : {3, 2}) axis.RemoveKrivinaAt(index);
        LayAxis(axis, {{1080, 700}, {1080, 1000}});
        EXPECT_NEAR(end.GetStac(), axis.GetEndStac(), 1e-6) << "on the way to the end";
        axis.RemoveKrivinaAt(3);
        MoveApex(2, {1000, 1000});
    }
    // The other way round it was no end any more.
    const c_RuMnAlgnPosDefinition start(&axis, 0, true), end(&axis, End, true);
    // Here the road is led on before the former ends are moved. They are inner apexes by then, so
    // the positions don't go along with them but stay beside (0, 0) and (1000, 1000).
    leadOn();
    moveEnds(1, 3);
    EXPECT_NEAR(start.GetStac(), *axis.GetStacBeside({0, 0}), 1e-6);
    EXPECT_NEAR(end.GetStac(), *axis.GetStacBeside({1000, 1000}), 1e-6);
}

// Over each other, or over an end of the road.
TEST_F(Position, GivenWhereCurvesOverlapStaysThereWhenTheyAreMended) {
    // In the second road the bend turns so that its tangents are 0.3205 times the radius. A radius
    // of 200 needs 64.1 m of the 60 m before the bend and reaches past the start; 150 needs 48.1 m
    // and fits. The third road has the same at its end. In the first road the tangents of 67.0 and
    // 74.2 m overlap on a leg of 140.7 m, and at radius 178 they fit with 139.9 m.
    const struct {
        std::vector<c_Point2d> apexes;
        double before, radius, mended;  // of the first bend, and of the last
    } roads[] = {{{{0, 0}, {150, 0}, {266.87, -78.41}, {561.6, -22.7}}, 220, 181, 178},
                 {{{0, 0}, {60, 0}, {200, 100}}, 200, 200, 150},
                 {{{0, 0}, {140, 100}, {200, 100}}, 200, 200, 150}};
    for (const auto& road : roads) {
        axis.DeleteAll();
        LayAxis(axis, road.apexes);
        // The index of the last bend. With three apexes it is 1, the same bend the line for
        // road.before edits, so the second radius replaces the first. With four it is 2, and the
        // first bend keeps its 220.
        const int last = axis.GetCount() - 2;
        EditCurve(axis, 1, [&](auto& bend) { bend.SetRadij(road.before, false); });
        EditCurve(axis, last, [&](auto& bend) { bend.SetRadij(road.radius, false); });
        std::vector<c_RuMnAlgnPosDefinition> positions;
        std::vector<c_Point2d> places;
        for (double stac = 20; stac < axis.GetEndStac() - 15; stac += 17) {
            positions.emplace_back(&axis, stac, true);
            // The places are noted while the curves still overlap. After mending, the expected
            // station is the one beside that place; if there is none, -1 makes the comparison
            // fail.
            places.push_back(positions.back().GetPoint());
        }
        EditCurve(axis, last, [&](auto& bend) { bend.SetRadij(road.mended, false); });
        for (std::size_t i = 0; i < positions.size(); ++i)
            EXPECT_NEAR(positions[i].GetStac(), axis.GetStacBeside(places[i]).value_or(-1), 1e-3)
                << road.apexes.size() << ", " << positions[i].GetGiven()->stac;
    }
}

// The counterpart before the start: -5 is the place (-5, 0). It becomes valid when the start moves
// back to x = -10, and returns to exactly -5 when the start is put back.
TEST_F(Position, BeforeTheStartKeepsItsPlaceUntilTheAxisReachesIt) {
    const c_RuMnAlgnPosDefinition position(&axis, -5, true);
    EXPECT_FALSE(position.IsValid());
    EXPECT_EQ(position.GetStac(), -5);
    MoveStartBack(10);
    EXPECT_TRUE(position.IsValid());
    EXPECT_TRUE(IsAt(position.GetPoint(), {-5, 0}));
    MoveStartBack(0);
    EXPECT_EQ(position.GetStac(), -5);
}

// A road up a slope, whose legs double back past each other: what stands on a leg that is cut off lies beside
// those that are left. A break every 37 m, so that some stand in the curves, at heights by chance.
class ShortenedRoad : public testing::TestWithParam<std::tuple<bool, double, double>> {
protected:
    // The body can use the axis and the grade line because the members are initialised first.
    // Apexes are laid one at a time, each with the radius and transition of the parameter, and
    // isRight mirrors the plan about y = 120000.
    ShortenedRoad() {
        const auto [isRight, radius, transition] = GetParam();
        for (const auto& [x, y] : {std::pair(0, 0), {400, 0}, {430, 150}, {90, 160}, {60, 300}, {500, 310}})
            apexes.emplace_back(500000.0 + x, 120000.0 + (isRight ? -y : y));
        for (const c_Point2d& apex : apexes) LayAxis(axis, {apex}, radius, transition);
        // The heights follow the count of breaks so far: 300, 302.1, 301.2, 300.3 and so on. Seven
        // times the count modulo 11 repeats only after eleven breaks, so neighbouring breaks
        // differ and a height taken from the wrong station shows up.
        std::vector<c_Point2d> breaks;
        for (double stac = 0; stac < axis.GetEndStac(); stac += 37)
            breaks.emplace_back(stac, 300 + (breaks.size() * 7 % 11) * 0.3);
        LayGradeLine(gradeLine, breaks, 200, true);
        // The yardstick is taken once the grade line is complete. It isn't renewed later, so every
        // stage of shortening and rebuilding is compared with the full road.
        before = Heights();
    }

    struct Height {
        c_Point2d place;
        double height;
    };

    // By their places in the plan, since the stations change with the start of the axis.
    std::vector<Height> Heights() const {
        std::vector<Height> heights;
        c_Point2d place, height;
        // Samples stand on half metres, the breaks on whole ones, so no sample falls on a break of
        // the full road. A station without a point or without a height is left out.
        for (double stac = 0.5; stac < axis.GetEndStac(); stac += 1)
            if (axis.GetPointAtStac(stac, place) && gradeLine.GetVisinaAtStac(stac, height))
                heights.push_back({place, height.y});
        return heights;
    }

    // How many places there are still, none of which may have another height.
    int CountKept(double tolerance = 1e-4) {
        // The grade line is recalculated first, as its breaks stand on an axis that has just been
        // changed. The heights are read only after that.
        gradeLine.Recalc();
        int kept = 0;
        for (const Height& one : before) {
            c_Point2d foot, height;
            double stac = 0;
            // A sample counts as still there if its foot on the axis is within 0.1 mm of it. On a
            // leg that was cut off, the foot falls on a neighbouring leg farther away, and the
            // sample is skipped instead of being compared with that leg's height.
            if (!axis.GetStacAtPoint(one.place, foot, stac) || foot.GetDistanceTo(one.place) > 1e-4) continue;
            ++kept;
            EXPECT_TRUE(gradeLine.GetVisinaAtStac(stac, height));
            EXPECT_NEAR(height.y, one.height, tolerance) << "at " << stac << " of " << axis.GetEndStac();
        }
        return kept;
    }

    void SaveAndReopen() {
        // Both records are written before either object is loaded, since loading the axis may
        // already affect what the grade line would write. Writing both again afterwards must give
        // the same bytes.
        const std::string records[] = {RecordOf(axis), RecordOf(gradeLine)};
        RecordReader axisIn(records[0]), gradeLineIn(records[1]);
        ASSERT_TRUE(axis.Load(axisIn) && gradeLine.Load(gradeLineIn));
        EXPECT_TRUE(RecordOf(axis) == records[0] && RecordOf(gradeLine) == records[1]);
    }

    // The order of these members matters: the two references are taken from design, so it has to
    // be constructed before them and destroyed after them.
    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnAlignment& gradeLine = design.Object().GetNiveleta();
    std::vector<c_Point2d> apexes;
    std::vector<Height> before;
};

TEST_P(ShortenedRoad, KeepsTheHeightsOfWhatIsLeft) {
    const int all = CountKept();
    for (const bool atStart : {false, true}) {
        for (const bool reopens : {false, true}) {
            SCOPED_TRACE(std::string(atStart ? "start" : "end") + (reopens ? ", reopened" : ""));
            int kept = all;
            // Here left is the number of apexes after the removal and also the index of the last
            // one before it. With six apexes it runs from 5 down to 2, so a road of a single leg
            // remains.
            for (int left = axis.GetCount() - 1; left > 1; --left) {
                axis.RemoveKrivinaAt(atStart ? 0 : left);
                if (reopens) SaveAndReopen();
                // Fewer samples must remain after each removal, while CountKept itself checks that
                // the remaining ones have kept their heights.
                EXPECT_LT(CountKept(), kept);
                kept = CountKept();
            }
            // Guards against a test that passes because hardly anything is left to compare.
            EXPECT_GT(kept, 100);
            // Undone, or laid again by hand.
            const auto [isRight, radius, transition] = GetParam();
            // The road grows back in the reverse order of the removals. From the start, with 2 of
            // 6 apexes present, the next one is 6 - 2 - 1 = 3; from the end it is simply apex 2.
            for (int count = axis.GetCount(); count < std::ssize(apexes); ++count) {
                const c_Point2d& apex = apexes[atStart ? apexes.size() - count - 1 : count];
                if (reopens)
                    axis.InsertKrivina(
                        atStart ? axis.GetFirstKrivina() : nullptr,
                        std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, radius, transition, transition),
                        true, false);
                else
                    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
                // What stood on a curve beyond an end isn't quite there while the road has a corner in its
                // place.
                const double tolerance = reopens && count + 1 < std::ssize(apexes) ? 0.05 : 1e-4;
                // The count must rise with each apex, and must be equal to the first count once
                // the road is complete. Comparing the count as well as the heights shows that no
                // leg was silently skipped.
                EXPECT_GT(CountKept(tolerance), kept);
                kept = CountKept(tolerance);
            }
            EXPECT_EQ(kept, all);
        }
    }
}

// Two hands, three radii and two transitions give twelve roads. The values 0 include corners
// without a curve and curves without transitions.
INSTANTIATE_TEST_SUITE_P(, ShortenedRoad,
                         testing::Combine(testing::Bool(), testing::Values(0, 25, 60),
                                          testing::Values(0, 20)));

// Each move puts the foot of the place elsewhere on the axis.
TEST_F(Position, IsExactlyWhatItWasAfterAnyNumberOfMovesThereAndBack) {
    const auto positions = EveryKind(axis);
    const auto stations = [&] {
        std::vector<double> found;
        for (const auto& position : positions) found.push_back(position.GetStac());
        return found;
    };
    // The values are compared exactly with these after 100 moves there and back. That holds only
    // if a station is worked out from the definition and the present axis, not from the result of
    // the previous move, where rounding would add up. EXPECT_NE makes sure that each move does
    // change something.
    const std::vector<double> before = stations();
    for (int i = 0; i < 100; ++i) {
        MoveApex(1, {990, 20});
        EXPECT_NE(stations(), before);
        MoveApex(1, {1000, 0});
    }
    EXPECT_EQ(stations(), before);
}

TEST_F(Position, IsBackWhenTheAxisReachesItsPlaceAgain) {
    const c_RuMnAlgnPosDefinition early(&axis, 30, true), late(&axis, End - 100, true);
    for (const auto& position : {early, late}) EXPECT_TRUE(position.IsValid());

    // The start moves past station 30 by 20 m and the end is pulled back to y = 750, in front of
    // the late place at y = 900. Early is then at 30 - 50 = -20 and late at End - 100 - 50, past
    // an end that is now End - 300.
    MoveApex(0, {50, 0});
    MoveApex(2, {1000, 750});
    for (const auto& [position, stac] : {std::pair(&early, -20.0), {&late, End - 150}}) {
        EXPECT_FALSE(position->IsValid() || position->HasPoint());
        EXPECT_NEAR(position->GetStac(), stac, 1e-9);
    }
    // This record is written while the place is off the road. The position read from it must find
    // the place again like the one that stayed in memory.
    const std::string record = RecordOf(late);
    RecordReader in(record);
    c_RuMnAlgnPosDefinition read;
    ASSERT_TRUE(read.Load(in));
    EXPECT_NEAR(read.GetStac(), End - 150, 1e-9);

    // Laid again by hand.
    axis.RemoveKrivinaAt(2);
    LayAxis(axis, {{1000, 1000}});
    MoveApex(0, {0, 0});
    EXPECT_EQ(early.GetStac(), 30);
    EXPECT_EQ(late.GetStac(), End - 100);
    EXPECT_NEAR(read.GetStac(), End - 100, 1e-9);
}

// A grade line goes on from end to end of a road that is moved as a whole.
TEST_F(Position, OnAnEndStaysThereWhenThatIsMovedToTheSide) {
    // Both positions are typed exactly on an end and are bound to that end, not only to its
    // coordinates. A foot on the moved axis would give a station other than 0 once the start has
    // shifted along the road.
    const c_RuMnAlgnPosDefinition start(&axis, 0, true), end(&axis, axis.GetEndStac(), true);
    for (const double aside : {15, -15}) {
        MoveApex(0, {3, aside});
        MoveApex(2, {1000 - aside, 1004});
        EXPECT_EQ(start.GetStac(), 0) << aside;
        EXPECT_NEAR(end.GetStac(), axis.GetEndStac(), 1e-9) << aside;
        EXPECT_TRUE(start.IsValid() && end.IsValid()) << aside;
    }
}

// Also when that is along its first straight, or along its last one.
TEST_F(Position, OnAnEndGoesAlongWithARoadThatIsMovedAsAWhole) {
    const c_RuMnAlgnPosDefinition start(&axis, 0, true), end(&axis, axis.GetEndStac(), true);
    // The ways include steps along the first straight and along the last one, where the old end
    // would still lie on the road or just past it. A position that kept its coordinates would then
    // be off by up to 15 m.
    for (const c_Point2d& way : {c_Point2d(15, 0), {-15, -2}, {0, -15}, {2, 15}, {40, 30}}) {
        SCOPED_TRACE(testing::Message() << way.x << ", " << way.y);
        MoveApex(0, way);
        MoveApex(1, {1000 + way.x, way.y});
        MoveApex(2, {1000 + way.x, 1000 + way.y});
        EXPECT_EQ(start.GetStac(), 0);
        EXPECT_NEAR(end.GetStac(), End, 1e-6);
        // Whatever becomes of the other end later.
        MoveApex(2, {1000 + way.x, 980 + way.y});
        EXPECT_EQ(start.GetStac(), 0);
        MoveApex(2, {1000 + way.x, 1000 + way.y});
        // The road becomes longer at the start alone, so the position at the end has to follow
        // with the new length.
        MoveApex(0, {way.x - 20, way.y});
        EXPECT_NEAR(end.GetStac(), axis.GetEndStac(), 1e-6);
        MoveApex(0, way);
    }
    // The bend comes later, and the road ends later.
    MoveApex(0, {0, 0});
    // Here the apexes move one after the other from the restored road, and the bend shifts by only
    // 0.2 m to the side. This counts as a longer road, not as one moved as a whole: the position
    // stays at y = 1000, 15 m before the new end.
    MoveApex(1, {1000.2, 15});
    MoveApex(2, {1000.2, 1015});
    EXPECT_NEAR(end.GetStac(), axis.GetEndStac() - 15, 1e-6);
}

TEST_F(Position, StaysBesideTheLastStraightWhicheverOfItsApexesMovesFirst) {
    // The place is (1000, 800). Moving one apex makes the last straight slant before the other
    // follows, and the result must not depend on which of the two comes first.
    for (const auto& order : {std::array{1, 2}, {2, 1}}) {
        const c_RuMnAlgnPosDefinition place(&axis, axis.GetEndStac() - 200, true);
        for (const double x : {960, 1000}) {
            for (const int apex : order) {
                MoveApex(apex, {x, apex == 1 ? 0.0 : 1000.0});
                EXPECT_TRUE(place.IsValid());
            }
            EXPECT_NEAR(place.GetStac(), axis.GetEndStac() - 200, 1e-3) << order[0] << " first, to " << x;
        }
    }
}

// The first straight swings about its other apex.
TEST_F(Position, BesideTheFirstStraightStaysWhenTheStartIsMovedBackAndAside) {
    for (const double stac : {100, 500}) {
        const c_RuMnAlgnPosDefinition position(&axis, stac, true);
        // The foot is measured from the bend at (1000, 0), which doesn't move. For station 100 the
        // new straight is 1080.74 m long and the foot lies 899.38 m from the bend, so the expected
        // station is 181.36.
        const double length = std::hypot(1080, 40), foot = (1000 - stac) * 1080 / length;
        MoveApex(0, {-80, 40});
        EXPECT_NEAR(position.GetStac(), length - foot, 1e-6) << stac;
        MoveApex(0, {0, 0});
    }
}

// The new tangent runs 25 m beside the place. That an end is tied in afterwards changes nothing there.
TEST_F(Position, BesideATangentThatHasMovedStaysWhenTheEndsMoveALittle) {
    LayAxis(axis, {{2000, 1000}});
    const c_RuMnAlgnPosDefinition position(&axis, 1500, true);
    // The station is noted after the bend has moved, and the later moves of the two ends are
    // compared with it. The far end lies behind the place and must not change the number at all.
    MoveApex(1, {950, 0});
    const double there = position.GetStac();
    MoveApex(3, {2000, 1001});
    EXPECT_NEAR(position.GetStac(), there, 1e-6);
    MoveApex(0, {0, 1});
    EXPECT_NEAR(position.GetStac(), there, 0.5) << "only the first curve is a little shorter";
}

// Each apex moves farther than a road is wide, and the ends lead on another way.
TEST_F(Position, IsWhereTheRoadLeadsPastInWhateverOrderItWasChanged) {
    EditCurve(axis, 2, [](auto& bend) { bend.SetRadij(150, true); });
    LayAxis(axis, {{2000, 1000}});
    const std::pair<int, c_Point2d> moves[] = {
        {0, {-80, 30}}, {1, {1040, -60}}, {2, {960, 1050}}, {3, {1950, 980}}};
    // Places are sampled every 70 m, so they lie on straights, in the curve and in the second bend
    // alike.
    std::vector<c_RuMnAlgnPosDefinition> positions;
    std::vector<c_Point2d> places, apexes;
    for (double stac = 40; stac < axis.GetEndStac() - 100; stac += 70) {
        positions.emplace_back(&axis, stac, true);
        places.push_back(positions.back().GetPoint());
    }
    for (const c_RuMnKrivina& curve : axis.Items()) apexes.push_back(*ApexOf(&curve));

    // Must start sorted, because next_permutation stops when it comes back to the sorted order. So
    // all 24 orders are tried.
    std::array order{0, 1, 2, 3};
    do {
        for (const int i : order) {
            MoveApex(moves[i].first, moves[i].second);
            // The answer is thrown away. Asking after each single move makes the positions settle
            // on the half-changed road, and that must not leave a trace in the final station.
            for (const auto& position : positions) position.GetPosition();
        }
        for (std::size_t i = 0; i < positions.size(); ++i)
            EXPECT_NEAR(positions[i].GetStac(), axis.GetStacBeside(places[i]).value_or(-1), 1e-6)
                << i << " after " << testing::PrintToString(order);
        // Back to the apexes noted before the first order, so the next order starts from the same
        // road.
        for (const int i : order) MoveApex(i, apexes[i]);
    } while (std::ranges::next_permutation(order).found);
}

TEST_F(Position, GoesAlongWithARoadThatIsMovedFarAsideApexByApex) {
    c_RuMnAlignment straight;
    LayAxis(straight, {{0, 0}, {200, 0}, {400, 0}});
    const c_RuMnAlgnPosDefinition position(&straight, 250, true);
    // The straight moves 60 m aside in three steps and slants in between. The position goes with
    // its leg, so the station ends at 250 as it began, though the place is now 60 m from where it
    // was typed.
    for (const int i : {0, 1, 2}) {
        EditCurve(straight, i, [&](auto& curve) { curve.SetTeme({200.0 * i, 60}, false); });
        position.GetPosition();
    }
    EXPECT_NEAR(position.GetStac(), 250, 1e-9);
}

TEST_F(Position, WhereTheAxisCrossesItselfStaysOnItsLeg) {
    LayAxis(axis, {{500, 1000}, {500, -500}});
    // The added leg along x = 500 crosses the first straight exactly at this place. After the
    // start has moved, that leg still passes through (500, 0), while the position's own leg passes
    // about 10 m beside it. The nearest foot would therefore be the wrong one.
    const c_RuMnAlgnPosDefinition position(&axis, 500, true);
    MoveApex(0, {0, 20});
    // The foot of (500, 0) on the leg to (1000, 0).
    EXPECT_NEAR(position.GetStac(), (500 * 1000 + 20 * 20) / std::hypot(1000, 20), 1e-6);
}

// As when a corrected axis comes, and the old one is deleted apex by apex from either end.
TEST_F(Position, StaysBesideAnAxisThatIsLaidAgainAMetreAway) {
    const double stations[] = {100, 900, 1400, End + 0.5};
    std::vector<c_RuMnAlgnPosDefinition> positions;
    for (const double stac : stations) positions.emplace_back(&axis, stac, true);
    for (const auto& position : positions) position.GetPosition();
    // The road is deleted once from the start and twice from the end. The positions aren't made
    // anew between the rounds, so an error of one round would be carried into the next.
    for (const int from : {0, -1, -1}) {
        while (!axis.IsEmpty()) {
            axis.RemoveKrivinaAt(from < 0 ? axis.GetCount() - 1 : 0);
            // Asked on the empty axis as well, after the last apex is gone.
            for (const auto& position : positions) position.GetPosition();
        }
        for (const c_Point2d& apex : {c_Point2d(0, 1), c_Point2d(1001, 1), c_Point2d(1001, 1000)}) {
            LayAxis(axis, {apex}, 50);
            for (const auto& position : positions) position.GetPosition();
        }
        // The apexes are laid with a radius of 50 and the bend gets its 200 only now, as the
        // stations are compared with those of a road that had this radius.
        EditCurve(axis, 1, [](auto& bend) { bend.SetRadij(200, true); });
        for (std::size_t i = 0; i < positions.size(); ++i)
            EXPECT_NEAR(positions[i].GetStac(), stations[i], 1) << "deleted from " << from;
    }
}

// Whichever apex of the old one is deleted first.
TEST_F(Position, IsInOrderOnARoadThatIsLaidAnewElsewhere) {
    // The last three numbers are the stations expected for positions typed at 100, 200 and 300 on
    // a straight of 300 m.
    struct Case {
        const char* where;
        std::vector<c_Point2d> apexes;
        double from, to, end;
    };
    // In the last case the first leg is 650 m long and ends at (150, 10). The foot of (200, 0)
    // lies 37.7 m along the second leg of 174.9 m, so the stations are 600, 687.7 and 824.9.
    const double lastLeg = std::hypot(150, 90), foot = (50 * 150 - 10 * 90) / lastLeg;  // of (200, 0)
    const Case cases[] = {
        {"40 m aside", {{0, 40}, {150, 40}, {300, 40}}, 100, 200, 300},
        {"with fewer apexes", {{0, 40}, {300, 40}}, 100, 200, 300},
        {"far away", {{2000, 1000}, {2150, 1000}, {2300, 1000}}, 100, 200, 300},
        {"far to the side", {{150, 1000}, {450, 1000}}, 100, 200, 300},
        {"back, 40 m aside", {{300, 40}, {150, 40}, {0, 40}}, 100, 200, 300},
        {"on from the old end", {{300, 0}, {450, 150}, {600, 300}}, 100, 200, 300},
        {"longer, and off from the middle on",
         {{-500, 10}, {150, 10}, {300, 100}},
         600,
         650 + foot,
         650 + lastLeg},
    };
    for (const auto& [where, apexes, from, to, end] : cases) {
        // The numbers are indices at the moment of removal: from the end, from the start, and the
        // middle apex first.
        for (const std::array<int, 3>& deleted : {std::array{2, 1, 0}, {0, 0, 0}, {1, 0, 0}}) {
            c_RuMnAlignment road;
            LayAxis(road, {{0, 0}, {150, 0}, {300, 0}});
            const c_RuMnAlgnPosDefinition positions[] = {
                {&road, 100, true}, {&road, 200, true}, {&road, 300, true}};
            // Makes the positions answer on each intermediate road, including the empty one and
            // the one with a single apex.
            const auto ask = [&] { std::ranges::for_each(positions, &c_RuMnAlgnPosDefinition::GetPosition); };
            for (const int i : deleted) {
                road.RemoveKrivinaAt(i);
                ask();
            }
            for (const c_Point2d& apex : apexes) {
                LayAxis(road, {apex});
                ask();
            }
            EXPECT_NEAR(positions[0].GetStac(), from, 1e-6) << where << deleted[0];
            EXPECT_NEAR(positions[1].GetStac(), to, 1e-6) << where << deleted[0];
            EXPECT_NEAR(positions[2].GetStac(), end, 1e-6) << where << deleted[0];
        }
    }
}

// Also when it was saved in between.
TEST_F(Position, GoesAlongWithARoadThatWasLaidAnewFarAway) {
    std::vector<c_RuMnAlgnPosDefinition> positions{{&axis, 100, true}, {&axis, 500, true}};
    for (const bool reopens : {false, true}) {
        while (!axis.IsEmpty()) {
            axis.RemoveKrivinaAt(0);
            for (const auto& position : positions) position.GetPosition();
        }
        LayAxis(axis, {{5000, 3000}, {5600, 3000}, {6200, 3200}});
        if (reopens) SaveAndRead(positions);
        // The road was laid 5000 m away, so the old places say nothing about it. Moving its start
        // back by 50 m shows that the positions now belong to the new road: 100 becomes 150 and
        // 500 becomes 550.
        MoveApex(0, {4950, 3000});
        EXPECT_NEAR(positions[0].GetStac(), 150, 1e-6);
        EXPECT_NEAR(positions[1].GetStac(), 550, 1e-6);
    }
}

// The road is shortened to two of its apexes, and then its new end is moved on: what is cut off waits, and
// the rest stays beside its place.
TEST_F(Position, StaysOnAShortenedRoadWhoseNewEndIsMoved) {
    const std::vector<c_Point2d> apexes{{0, 0}, {200, 30}, {400, 0}, {600, 0}};
    for (const bool atStart : {false, true}) {
        c_RuMnAlignment road;
        LayAxis(road, apexes);
        const double leg = std::hypot(200, 30);
        // The first two legs are equally long, so 2 * leg is the station of (400, 0). The place is
        // chosen on the leg that remains after two apexes are removed from the other side.
        const double stac = atStart ? 2 * leg + 100 : 100;  // at x = 500, or on the first leg
        const c_RuMnAlgnPosDefinition position(&road, stac, true);
        const c_Point2d place = position.GetPoint();
        for (int i = 0; i < 2; ++i) {
            road.RemoveKrivinaAt(atStart ? 0 : road.GetCount() - 1);
            position.GetPosition();
        }
        EditCurve(road, atStart ? 0 : 1,
                  [&](auto& end) { end.SetTeme(atStart ? c_Point2d(380, 10) : c_Point2d(220, 20), false); });
        // The end that moves bounds the very leg the position is on. The expected value is the
        // foot of the old place on the slanted leg, not an unchanged station.
        EXPECT_NEAR(position.GetStac(), road.GetStacBeside(place).value_or(-1), 1e-6) << atStart;
    }
}

// The last two apexes are deleted, and the new end is dragged on in two steps. Later all is laid anew, 15 m
// aside.
TEST_F(Position, ThatWasCutOffIsBackOnceTheNewEndIsLedPastIt) {
    const std::vector<c_Point2d> apexes{{0, 0}, {150, 30}, {300, 0}, {450, 50}, {600, 0}};
    for (const bool atStart : {false, true}) {
        c_RuMnAlignment road;
        // For atStart the apexes are laid in reverse, so the road starts at (600, 0). The apexes
        // that are removed are the same in both runs, and the same two legs remain.
        const auto lay = [&](double aside) {
            for (std::size_t i = 0; i < apexes.size(); ++i) {
                const c_Point2d& apex = apexes[atStart ? apexes.size() - 1 - i : i];
                LayAxis(road, {{apex.x, apex.y + aside}});
            }
        };
        lay(0);
        const double length = road.GetEndStac();
        // Measures from the end that isn't touched. For atStart that is the end of the road, so
        // 200 becomes length - 200, which is the same place in the plan.
        const auto fromFixedEnd = [&](double stac) { return atStart ? length - stac : stac; };
        std::vector<c_RuMnAlgnPosDefinition> positions;
        for (const double stac : {200, 350, 500}) positions.emplace_back(&road, fromFixedEnd(stac), true);
        std::vector<c_Point2d> places;
        for (const auto& position : positions) places.push_back(position.GetPoint());
        const auto isBeside = [&](int i) {
            return std::abs(positions[i].GetStac() - road.GetStacBeside(places[i]).value_or(-1)) < 1e-6;
        };

        for (int i = 0; i < 2; ++i) road.RemoveKrivinaAt(atStart ? 0 : road.GetCount() - 1);
        const auto dragTo = [&](const c_Point2d& to) {
            EditCurve(road, atStart ? 0 : 2, [&](auto& end) { end.SetTeme(to, false); });
        };
        // The three places lie near x = 196, 342 and 484. The remaining road first ends at x =
        // 300, so this step brings back the second place only, and the next one, to x = 600, the
        // third.
        dragTo({400, 20});
        EXPECT_TRUE(isBeside(0) && isBeside(1)) << atStart;
        EXPECT_FALSE(positions[2].IsValid()) << atStart;
        dragTo({600, 40});
        EXPECT_TRUE(isBeside(0) && isBeside(1) && isBeside(2)) << atStart;

        while (!road.IsEmpty()) road.RemoveKrivinaAt(0);
        // The new road has the same shape 15 m aside, so the stations should be nearly the old
        // ones. The tolerance of 6 m allows for feet that shift along slanting legs.
        lay(15);
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(positions[i].GetStac(), fromFixedEnd(200 + 150 * i), 6) << atStart;
    }
}

// Of a grade line, as a railway has them: in the middle of the first straight, and of the curve.
TEST_F(Position, RelativeToACurveThatGoesOrAStraightThatIsSplitStaysInThePlan) {
    // The first straight runs from 0 to 800, so half of it is station 400. The second break stands
    // in the middle of the curve.
    const c_RuMnKrivRelativePos places[] = {{axis.GetKrivinaAt(0), RelativeKind::StraightAfter, 0.5},
                                            {axis.GetKrivinaAt(1), RelativeKind::OnElement, 0.5}};
    for (const c_RuMnKrivRelativePos& place : places)
        gradeLine.InsertKrivina(nullptr,
                                std::make_unique<c_RuMnKrivVertLom>(
                                    &gradeLine, c_RuMnAlgnPosDefinition(&axis, place), 100.0, 0.0),
                                false, false);
    const auto stations = [&] {
        return std::pair(ApexOf(gradeLine.GetFirstKrivina())->x, ApexOf(gradeLine.GetLastKrivina())->x);
    };
    const auto before = stations();
    EXPECT_NEAR(before.first, 400, 1e-9);

    const auto insertAt = [&](const c_Point2d& apex) {
        axis.InsertKrivina(axis.GetKrivinaAt(1), std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 0, 0, 0),
                           true, true);
    };
    // The new apex splits the first straight at 600. Half of what now follows the first element
    // would be 300, but the break must stay at 400.
    insertAt({600, 0});
    EXPECT_NEAR(stations().first, 400, 1e-9);
    EXPECT_NEAR(stations().second, before.second, 1e-9);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(stations(), before);

    // The feet on the straight from corner to corner.
    axis.RemoveKrivinaAt(1);
    // Without the bend the road is the diagonal from (0, 0) to (1000, 1000). The foot of (400, 0)
    // is at 400 / sqrt(2) = 282.8. The middle of the arc is (941.4, 58.6), whose foot is at 1000 /
    // sqrt(2) = 707.1.
    const c_Point2d onArc = OnArc(Pi / 4);
    EXPECT_NEAR(stations().first, 400 / std::sqrt(2), 1e-9);
    EXPECT_NEAR(stations().second, (onArc.x + onArc.y) / std::sqrt(2), 1e-9);
    const auto& second = dynamic_cast<const GradePoint&>(*gradeLine.GetLastKrivina());
    // Saved while its curve is gone: the relative position read back must give the same station as
    // the one that was there when the curve was removed.
    const std::string record = RecordOf(*second.GetPosDefinition().GetRelativePos());
    RecordReader in(record);
    c_RuMnKrivRelativePos read;
    double stac = 0;
    EXPECT_TRUE(read.Load(in) && read.GetStac(stac));
    EXPECT_NEAR(stac, stations().second, 1e-9);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_EQ(stations(), before);
}

TEST_F(Position, OnOrBesideWhatIsCutOffWaitsForIt) {
    auto lastBreak = std::make_unique<c_RuMnKrivVertLom>(
        &gradeLine, c_RuMnAlgnPosDefinition(&axis, {axis.GetKrivinaAt(1), RelativeKind::OnElement, 0.25}),
        100.0, 0.0);
    // The reference is taken before the pointer is moved into the grade line. Moving a unique_ptr
    // leaves the object where it is, so the reference stays good while the grade line holds the
    // element.
    const c_RuMnKrivRelativePos& onCurve = *lastBreak->GetPosDefinition().GetRelativePos();
    gradeLine.InsertKrivina(nullptr, std::move(lastBreak), false, false);
    const c_RuMnAlgnPosDefinition beside(&axis, c_Point2d(1010, 700));
    const std::string record = RecordOf(onCurve);
    // Asked before the cut, during it and after the undo. The station of a quarter of the curve,
    // 800 + 25 * pi, and even the record have to be the same in the three states; only the
    // validity of the point beside the road changes.
    for (const bool isCutOff : {false, true, false}) {
        if (isCutOff) axis.RemoveKrivinaAt(2);
        double stac = 0;
        EXPECT_TRUE(onCurve.GetStac(stac));
        EXPECT_NEAR(stac, 800 + 25 * Pi, 1e-6);
        EXPECT_NEAR(beside.GetStac(), End - 300, 1e-6);
        EXPECT_EQ(beside.IsValid(), !isCutOff);
        EXPECT_TRUE(RecordOf(onCurve) == record);
        if (isCutOff) {
            ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
        }
    }
}

TEST_F(Position, OutlivesItsAlignment) {
    c_RuMnAlgnPosDefinition position;
    {
        // The copy dies at the end of the block, after the position was calculated on it. From
        // then on the position must report no alignment and still have its point.
        c_RuMnAlignment copy;
        copy.CopyFrom(axis);
        position = {&copy, 100, false};
        position.GetPosition();
    }
    EXPECT_EQ(position.GetAlignment(), nullptr);
    EXPECT_TRUE(IsAt(position.GetPoint(), {100, 0}));
}

TEST_F(Position, OnARemovedElementIsItsValueUntilUndo) {
    // While the curve exists, its start decides and the 3 has no effect. Once the curve is
    // removed, the 3 alone is left as the station, and the undo ties the position to the curve
    // again at 800.
    const c_RuMnAlgnPosDefinition position(&axis, {axis.GetKrivinaAt(1), RelativeKind::Start, 3});
    axis.RemoveKrivinaAt(1);
    EXPECT_EQ(position.GetStac(), 3);
    c_RuUndoManager::GetInstance()->Undo();
    EXPECT_NEAR(position.GetStac(), 800, 1e-9);

    c_Point2d point;
    // Without an element the call returns false, yet it still fills the point, with the value as
    // x.
    EXPECT_FALSE(c_RuMnKrivRelativePos(nullptr, RelativeKind::Station, 3).GetPoint(point));
    EXPECT_TRUE(IsAt(point, {3, 0}));
}

TEST_F(Position, ElementsThatStandOnTheirOwnAlignmentDoNotRecurse) {
    // These elements take their stations from the line they belong to, so asking that line for a
    // height could lead back to itself without end. The test is passed by returning at all, and
    // the height isn't checked.
    for (const double x : {0, 50, 100})
        gradeLine.InsertKrivina(nullptr,
                                std::make_unique<c_RuMnKrivVertLom>(
                                    &gradeLine, c_RuMnAlgnPosDefinition(&gradeLine, x, true), 1.0, 0.0),
                                false, false);
    c_Point2d point;
    gradeLine.GetVisinaAtStac(20, point);
    EXPECT_EQ(gradeLine.GetCount(), 3);
}

TEST_F(Position, ReadFromAFileHearsOfChangesBeforeItsFirstUse) {
    const std::string axisRecord = RecordOf(axis);
    for (const auto& saved : EveryKind(axis)) {
        RecordReader axisIn(axisRecord);
        // Puts the axis back to its first state, since the previous pass moved its start.
        ASSERT_TRUE(axis.Load(axisIn));
        const std::string record = RecordOf(saved);
        RecordReader in(record);
        c_RuMnAlgnPosDefinition read;
        ASSERT_TRUE(read.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
        // Nothing has asked the position for a station yet. It must count as up to date straight
        // after loading, and must notice the move of the start although it was not used before.
        EXPECT_TRUE(read.IsUpToDate());
        EXPECT_EQ(RecordOf(read), record);

        MoveStartBack(10);
        EXPECT_NEAR(read.GetStac(), read.GetKind() == PositionKind::Station ? 900 : 910, 1e-6);
    }
}

// Also when that is laid from the other end, whatever was left of the old one.
TEST_F(Position, ReadWhileItsAxisIsDeletedIsFoundOnTheNewOne) {
    const std::vector<c_Point2d> former{{0, 0}, {1000, 0}, {1000, 1000}};
    for (const bool isTurned : {false, true}) {
        for (const int left : {0, 1}) {
            SCOPED_TRACE(testing::Message() << (isTurned ? "turned, " : "") << left << " left");
            axis.DeleteAll();
            for (const c_Point2d& apex : former) LayAxis(axis, {apex}, 200);
            std::vector<c_RuMnAlgnPosDefinition> positions;
            // The last station lies 5 m past the end, so a place off the road is saved too.
            const double stations[] = {100, 900, 1400, End + 5};
            for (const double stac : stations) positions.emplace_back(&axis, stac, true);
            while (axis.GetCount() > left) axis.RemoveKrivinaAt(0);
            SaveAndRead(positions);
            axis.DeleteAll();
            std::vector<c_Point2d> laid{{-10, 0}, {1000, 0}, {1000, 1000}};
            // The road then begins at (1000, 1000), and a place that was at s is at End - s. For
            // End + 5 that gives -5, a place before the new start.
            if (isTurned) std::ranges::reverse(laid);
            for (const c_Point2d& apex : laid) {
                LayAxis(axis, {apex}, 200);
                for (const auto& position : positions) position.GetPosition();
            }
            for (std::size_t i = 0; i < positions.size(); ++i)
                EXPECT_NEAR(positions[i].GetStac(), isTurned ? End - stations[i] : stations[i] + 10, 1e-6);
        }
    }
}

// As when a break of the grade line gets another height, or another station.
TEST_F(Position, TypedAnewWhileItsAxisIsDeletedIsTurnedRoundWithTheOthers) {
    for (const bool isAnotherDay : {false, true}) {
        SCOPED_TRACE(isAnotherDay ? "on another day" : "at once");
        axis.DeleteAll();
        LayAxis(axis, {{0, 0}, {1000, 0}, {1000, 500}});
        std::vector<c_RuMnAlgnPosDefinition> positions{
            {&axis, 100, true}, {&axis, 400, true}, {&axis, 1200, true}};
        while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
        if (isAnotherDay) SaveAndRead(positions);
        // The first station is typed again unchanged and the second gets another number, both
        // while there is no road. They must be treated like the third, which isn't touched.
        positions[0].SetDefStac(100, true);
        positions[1].SetDefStac(420, true);
        EXPECT_EQ(positions[1].GetStac(), 420);
        // The road is 1500 m long and now runs the other way, so 100, 420 and 1200 become 1400,
        // 1080 and 300.
        LayAxis(axis, {{1000, 500}, {1000, 0}, {0, 0}});
        EXPECT_NEAR(positions[0].GetStac(), 1400, 1e-6);
        EXPECT_NEAR(positions[1].GetStac(), 1080, 1e-6);
        EXPECT_NEAR(positions[2].GetStac(), 300, 1e-6);
    }
}

TEST_F(Position, OnAnEndStandsOnTheOneThatIsLaidElsewhereAlsoOnAnotherDay) {
    // With goesAlong the position at the old end moves to the new one; otherwise it stays beside
    // the old place. If pulledInTo is set, the end is moved there first instead of being deleted.
    struct Case {
        std::string_view what;
        std::vector<c_Point2d> laid;
        bool goesAlong = true;
        std::optional<c_Point2d> pulledInTo = {};
    };
    const Case cases[] = {
        {"aside", {{1060, 1010}}},
        {"aside with a bend", {{1000, 800}, {1060, 1000}}},
        {"pulled in first", {{1060, 1010}}, true, c_Point2d(1000, 700)},
        {"farther on", {{1010, 1200}}, false},
        {"past the old end and round a corner", {{1000, 1100}, {1300, 1100}}, false},
    };
    const std::string before = RecordOf(axis);
    for (const auto& [what, laid, goesAlong, pulledInTo] : cases) {
        for (const bool isAnotherDay : {false, true}) {
            SCOPED_TRACE(testing::Message() << what << (isAnotherDay ? " on another day" : " at once"));
            Read(axis, before);
            std::vector<c_RuMnAlgnPosDefinition> positions{{&axis, End, true}, {&axis, End - 10, true}};
            // The cast gives both arms of the conditional the type void, as MoveApex has it.
            pulledInTo ? MoveApex(2, *pulledInTo) : void(axis.RemoveKrivinaAt(2));
            if (isAnotherDay) SaveAndRead(positions);
            pulledInTo ? MoveApex(2, laid[0]) : LayAxis(axis, laid);
            EXPECT_EQ(std::abs(positions[0].GetStac() - axis.GetEndStac()) < 1e-6, goesAlong);
            EXPECT_NEAR(positions[0].GetStac(), goesAlong ? axis.GetEndStac() : End, 3);
            // The second position stood 10 m before the old end. It must remain clearly before the
            // new one, whether or not the first goes along.
            EXPECT_LT(positions[1].GetStac(), axis.GetEndStac() - 1);
        }
    }
}

TEST_F(Position, StaysOnItsLegOfAHairpinWhenTheOtherComesNearer) {
    axis.DeleteAll();
    LayAxis(axis, {{0, 0}});
    LayAxis(axis, {{200, 0}, {200, 36}}, 17);
    LayAxis(axis, {{0, 51}});
    // The place is (100, 0). When the four apexes have moved down by 30 m, its own leg is 30 m
    // away and the returning leg only about 13.5 m, so the nearest leg would be the wrong one.
    const c_RuMnAlgnPosDefinition position(&axis, 100, true);
    for (const auto& [index, apex] :
         {std::pair(0, c_Point2d(0, -30)), {1, {200, -30}}, {2, {200, 6}}, {3, {0, 21}}}) {
        MoveApex(index, apex);
        // The leg slants while only some of the apexes have moved, which is why the station may be
        // off by some metres until the last one has followed.
        EXPECT_LT(std::abs(position.GetStac() - 100), 6) << "apex " << index;
    }
    EXPECT_NEAR(position.GetStac(), 100, 1e-6);
}

// Each comes to its foot on the new leg, 200 m long and falling by 30, though the bend is nearer.
TEST_F(Position, StaysInOrderBeforeAHairpinThatIsMovedAside) {
    axis.DeleteAll();
    LayAxis(axis, {{0, 0}});
    LayAxis(axis, {{200, 0}}, 12);
    LayAxis(axis, {{60, 90}});
    std::vector<c_RuMnAlgnPosDefinition> positions;
    for (const double stac : {145, 152, 158}) positions.emplace_back(&axis, stac, true);
    MoveApex(1, {200, -30});
    // The foot of (s, 0) on the leg from (0, 0) to (200, -30) is at s * 200 / 202.24; station 145
    // comes to 143.4.
    for (const auto& position : positions)
        EXPECT_NEAR(position.GetStac(), *position.GetDefStac() * 200 / std::hypot(200, 30), 1e-4);
}

TEST_F(Position, StaysOnItsStraightThoughTheNextOneComesNearer) {
    axis.DeleteAll();
    LayAxis(axis, {{0, 0}});
    LayAxis(axis, {{200, 0}}, 15);
    LayAxis(axis, {{200, 200}});
    // The curve begins at 185, so both places are on the straight. After the move their own leg is
    // 30 m away, but the leg along x = 200 is only 25 and 18 m away.
    const c_RuMnAlgnPosDefinition a(&axis, 175, true), b(&axis, 182, true);
    MoveApex(0, {0, -30});
    MoveApex(1, {200, -30});
    EXPECT_NEAR(a.GetStac(), 175, 1e-6);
    EXPECT_NEAR(b.GetStac(), 182, 1e-6);
}

// Also within a bend that has moved by more than its radius, where much of the new road lies behind a place.
TEST_F(Position, StaysInOrderAlongAHairpinHoweverThatIsMoved) {
    using Apexes = std::vector<c_Point2d>;
    const Apexes oneBend = {{0, 0}, {200, 0}, {60, 90}}, twoBends = {{0, 0}, {200, 0}, {200, 36}, {0, 51}};
    const struct {
        Apexes then, now;
    } cases[] = {
        {oneBend, {{0, 0}, {230, 0}, {60, 90}}},
        {oneBend, {{0, 0}, {170, 20}, {60, 90}}},
        {oneBend, {{-10, -38}, {190, -38}, {50, 52}}},
        {twoBends, {{0, -30}, {200, -30}, {200, 36}, {0, 51}}},
        {twoBends, {{0, 0}, {236, -17}, {236, 19}, {0, 51}}},
        {twoBends, {{-30, 20}, {170, 20}, {170, 56}, {-30, 71}}},
    };
    for (const auto& [then, now] : cases) {
        SCOPED_TRACE(std::to_string(now[1].x) + ", " + std::to_string(now[1].y));
        axis.DeleteAll();
        LayAxis(axis, {then.front()});
        // Only the inner apexes get a radius: 12 for the single bend, 17 for the two. The first
        // and the last are laid on their own without one.
        LayAxis(axis, {then.begin() + 1, then.end() - 1}, then.size() == 3 ? 12 : 17);
        LayAxis(axis, {then.back()});
        std::vector<c_RuMnAlgnPosDefinition> positions;
        for (int stac = 100; stac < 300; stac += 4) positions.emplace_back(&axis, stac, true);

        for (std::size_t i = 0; i < now.size(); ++i) MoveApex(static_cast<int>(i), now[i]);
        // The exact stations don't matter here, only that each is more than half a metre behind
        // the one before. Positions that swapped or fell onto one point would fail.
        for (std::size_t i = 1; i < positions.size(); ++i)
            EXPECT_GT(positions[i].GetStac(), positions[i - 1].GetStac() + 0.5) << *positions[i].GetDefStac();
        for (std::size_t i = 0; i < now.size(); ++i) MoveApex(static_cast<int>(i), then[i]);
        // Once the apexes are back where they were, the typed numbers must return exactly, without
        // any rest from the moves between.
        for (const auto& position : positions) EXPECT_EQ(position.GetStac(), *position.GetDefStac());
    }
}

// The bend was made of two, so that a long curve has taken what stood on the straight behind.
TEST_F(Position, StaysInABendWhenTheEndFarBehindIsLedOn) {
    axis.DeleteAll();
    LayAxis(axis, {{0, 0}});
    LayAxis(axis, {{220, 0}, {235, 60}}, 10);
    LayAxis(axis, {{20, 90}});
    std::vector<c_RuMnAlgnPosDefinition> positions;
    for (int stac = 160; stac < 340; stac += 10) positions.emplace_back(&axis, stac, true);
    // One apex fewer leaves a single bend at (235, 60), and the stations found on this road are
    // the yardstick for the first move below.
    axis.RemoveKrivinaAt(1);
    EditCurve(axis, 1, [](auto& bend) { bend.SetRadij(12, false); });
    std::vector<double> before;
    for (const auto& position : positions) before.push_back(position.GetStac());

    // From (235, 60) the old end lies at (-215, 30) and the new one at (-258, 36), which is the
    // same direction. The leg becomes longer but doesn't turn, so no station may change. The two
    // ends after it do turn the leg, and there only the order is checked.
    MoveApex(2, {-23, 96});
    for (std::size_t i = 0; i < positions.size(); ++i) EXPECT_NEAR(positions[i].GetStac(), before[i], 1e-6);
    for (const c_Point2d& aside : {c_Point2d(45, 170), {90, 225}}) {
        MoveApex(2, aside);
        for (std::size_t i = 1; i < positions.size(); ++i)
            EXPECT_GT(positions[i].GetStac(), positions[i - 1].GetStac() + 0.5) << *positions[i].GetDefStac();
    }
}

TEST_F(Position, OnTheStartStandsOnTheOneThatIsLaidElsewhereOnAnotherDay) {
    std::vector<c_RuMnAlgnPosDefinition> positions{{&axis, 0, true}, {&axis, End, true}};
    axis.RemoveKrivinaAt(0);
    SaveAndRead(positions);
    // Saved a second time without any change to the road, so what was read the first time has to
    // be written out again completely.
    SaveAndRead(positions);
    axis.InsertKrivina(axis.GetFirstKrivina(),
                       std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(20, -30), 0, 0, 0), true, false);
    EXPECT_EQ(positions[0].GetStac(), 0);
    EXPECT_NEAR(positions[1].GetStac(), axis.GetEndStac(), 1e-6);
}

// Earlier versions wrote no former road, but the direction of its end.
TEST_F(Position, OnAnEndIsReadAsAnEarlierVersionHasSavedIt) {
    axis.RemoveKrivinaAt(2);
    // The axis is read anew without its end. The hand-written record below then tells where that
    // end was, at (1000, 1000) in the direction pi / 2.
    Read(axis, RecordOf(axis));
    c_RuMnAlgnPosition end;
    end.SetStac(End);
    end.SetPoint({1000, 1000});
    end.SetAngle(Pi / 2);
    RecordWriter out;
    end.Save(out);
    c_RuMnObjectRef(&axis).Save(out);
    out.Int32(4 + 8 + 16);
    out.UInt32(static_cast<std::uint32_t>(PositionKind::FollowingStation));
    out.Real(End);
    c_RuMnAlgnPosDefinition position;
    Read(position, out.Data());
    // Writing the position again must reproduce the record byte for byte, so what was read in this
    // form is neither lost nor added to.
    EXPECT_EQ(RecordOf(position), out.Data());
    LayAxis(axis, {{1060, 1010}});
    EXPECT_NEAR(position.GetStac(), axis.GetEndStac(), 1e-6);
}

// The curve takes 400 of the last 1000 metres. Without the end there is no curve.
TEST_F(Position, OnAnEndStandsOnTheOneThatIsLaidBehindALongCurveOnAnotherDay) {
    EditCurve(axis, 1, [](auto& curve) { curve.SetRadij(400, false); });
    std::vector<c_RuMnAlgnPosDefinition> positions{{&axis, axis.GetEndStac(), true}};
    axis.RemoveKrivinaAt(2);
    SaveAndRead(positions);
    LayAxis(axis, {{1060, 1010}});
    EXPECT_NEAR(positions[0].GetStac(), axis.GetEndStac(), 1e-6);
}

TEST_F(Position, BeyondTheEndKeepsItsPlaceThoughAnApexComesIntoTheLastStraight) {
    const c_RuMnAlgnPosDefinition position(&axis, End + 5, true);
    axis.InsertKrivina(axis.GetLastKrivina(),
                       std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(1001, 500), 0, 0, 0), true, false);
    // Index 3 is the end, since the inserted apex has taken index 2. The place is at y = 1005 and
    // the end now at 940, hence 65 m beyond. The last leg slants by 1 m, which explains the wider
    // tolerance.
    MoveApex(3, {1000, 940});
    EXPECT_NEAR(position.GetStac(), axis.GetEndStac() + 65, 0.05);
}

TEST_F(Position, OnAnEndOfADeletedAxisStandsOnThatOfTheNextOne) {
    std::vector<c_RuMnAlgnPosDefinition> positions{{&axis, 0, true}, {&axis, 500, true}, {&axis, End, true}};
    while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
    SaveAndRead(positions);
    LayAxis(axis, {{0, 60}, {1000, 0}, {1080, 1000}});
    // The two positions on the ends take the ends of the new road exactly, though both have moved.
    // The one between them only has to stay near its station.
    EXPECT_EQ(positions[0].GetStac(), 0);
    EXPECT_NEAR(positions[1].GetStac(), 500, 10);
    EXPECT_NEAR(positions[2].GetStac(), axis.GetEndStac(), 1e-6);
}

// Its whole record is one position.
struct ObjectWithPosition : TestRoute {
    ObjectWithPosition() { LayAxis(GetOs(), {{0, 0}, {0, 500}}); }
    bool Load(RecordReader& in) override {
        // The guard has to live until the position is read, as it tells which route is being
        // loaded. The record itself names no alignment.
        const RouteBeingLoaded loading(this);
        return position.Load(in);
    }

    c_RuMnAlgnPosDefinition position;
};

TEST_F(Position, OfAnOldFileLiesOnTheAxisOfTheObjectBeingRead) {
    for (const std::uint32_t version : {13, 41}) {
        RecordWriter out;
        // For 41 four more numbers stand in front of the kind and the station. They have to be
        // read over: the position must still come out at station 300, with nothing left in the
        // record.
        if (version == 41)
            for (const double stale : {5, 6, 7, 8}) out.Real(stale);
        out.UInt32(1);
        out.Real(300);

        // In force until the end of the pass, so that the load below reads the record in the
        // layout of this version.
        const LoadingScope oldFile(version);
        RecordReader in(out.Data());
        ObjectWithPosition object;
        ASSERT_TRUE(object.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
        EXPECT_TRUE(IsAt(object.position.GetPoint(), {0, 300}));
    }
}

}  // namespace
