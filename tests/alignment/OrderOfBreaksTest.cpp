/*
 * Edits the axis of a road and its grade line, and checks where the breaks of the grade line end
 * up. Their stations must keep rising, must stay where an edit doesn't concern them, and must
 * return when it is taken back. The fixture holds both lines of one design, and each edit of the
 * axis is followed by a Recalc of the grade line before stations are read. The random series draw
 * from a seed that is named in the failure message, so one that fails can be run again by itself.
 */
#include "alignment/curves/Apex.h"
#include "alignment/undo/UndoManager.h"
#include "tests/alignment/TestAlignments.h"

#include <gmock/gmock.h>
#include <random>

namespace {

// The returned function refers to the generator, which has to outlive it, and calls of either
// advance the same sequence. The quotient runs from 0 to 1, both included, so either bound can
// come up.
auto ChoiceBetween(std::mt19937& random) {
    return [&](double from, double to) { return from + (to - from) * random() / random.max(); };
}

class OrderOfBreaks : public testing::Test {
protected:
    // The undo manager is shared by all tests, and steps left in it would outlast the design. This
    // body runs before the members are destroyed.
    ~OrderOfBreaks() override { c_RuUndoManager::GetInstance()->Clear(); }

    void DragApex(int index, const c_Point2d& to) {
        EditCurve(axis, index, [&](auto& curve) { curve.SetTeme(to, true); });
        gradeLine.Recalc();
    }

    // Both records are taken before the first is loaded, so the grade line is saved in the state
    // that went with the axis. The undo steps go as well: from here on, only what the records hold
    // can bring a break back to its place.
    void SaveAndReopen() {
        const std::string records[] = {RecordOf(axis), RecordOf(gradeLine)};
        RecordReader axisIn(records[0]), gradeLineIn(records[1]);
        ASSERT_TRUE(axis.Load(axisIn) && gradeLine.Load(gradeLineIn));
        c_RuUndoManager::GetInstance()->Clear();
    }

    std::vector<double> Stations() const {
        std::vector<double> stations;
        for (const c_RuMnKrivina& one : gradeLine.Items()) stations.push_back(ApexOf(&one)->x);
        return stations;
    }

    // Where a stretch of grade lies whole on parts of the axis that are as they were, it runs as it did.
    void ExpectOrder(const std::vector<c_Point2d>& places, const std::vector<double>& before) const {
        const std::vector<double> now = Stations();
        EXPECT_EQ(std::ranges::adjacent_find(now, std::greater_equal()), now.end())
            << testing::PrintToString(now);
        const auto isOnAxis = [&](std::size_t i, double stac) {
            c_Point2d there;
            return axis.GetPointAtStac(stac, there) && there.GetDistanceTo(places[i]) < 1e-6;
        };
        // One index serves now, before and places, so this check suits only edits that keep the
        // number of breaks.
        for (std::size_t i = 1; i < now.size(); ++i) {
            c_Point2d foot;
            double stac = 0;
            if (!axis.GetStacAtPoint(places[i - 1], foot, stac) || !isOnAxis(i - 1, stac)) continue;
            // Just the distance has to hold, not the stations. If breaks were at 100 and 180, and
            // the axis now passes their old places at 60 and 140, they must still be 80 m apart.
            if (isOnAxis(i, stac + before[i] - before[i - 1])) {
                EXPECT_NEAR(now[i] - now[i - 1], before[i] - before[i - 1], 1e-6)
                    << testing::PrintToString(now);
            }
        }
    }

    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnAlignment& gradeLine = design.Object().GetNiveleta();
};

// The last stretch of grade is 30 m long, and falls by 0.5 m. The road becomes 48 m shorter, or 33 m, when
// the break before that comes to stand right beside the new end.
TEST_F(OrderOfBreaks, StaysWhenAnEndIsLedElsewhereBeforeTheLastStretch) {
    for (const bool atStart : {false, true}) {
        // The road then ends at 200 + hypot(119, 94) = 351.7 m or 200 + hypot(162, 40) = 366.9 m,
        // in both cases before the break at 370 m.
        for (const auto& [ledTo, reopens] : {std::pair(c_Point2d(319, 94), false),
                                             {{319, 94}, true},
                                             {{362, -40}, false},
                                             {{362, -40}, true}}) {
            SCOPED_TRACE(testing::Message() << (atStart ? "start" : "end") << " at " << ledTo.x
                                            << (reopens ? ", reopened" : ""));
            axis.DeleteAll();
            gradeLine.DeleteAll();
            std::vector<c_Point2d> apexes{{0, 0}, {200, 0}, {400, 0}},
                breaks{{0, 102}, {150, 104}, {370, 103}, {400, 102.5}};
            // The same road drawn the other way round: the break at 370 m gets station 30, and the
            // end that is led elsewhere is the start. As heightAt counts from the end that stays,
            // the same heights hold for both.
            if (atStart) {
                std::ranges::reverse(apexes);
                for (c_Point2d& one : breaks) one.x = 400 - one.x;
                std::ranges::reverse(breaks);
            }
            LayAxis(axis, apexes);
            LayGradeLine(gradeLine, breaks, 0, true);
            const std::vector<double> before = Stations();

            DragApex(atStart ? 0 : 2, ledTo);
            if (reopens) SaveAndReopen();
            const auto heightAt = [&](double fromOtherEnd) {
                c_Point2d point;
                gradeLine.GetVisinaAtStac(atStart ? axis.GetEndStac() - fromOtherEnd : fromOtherEnd, point);
                return point.y;
            };
            EXPECT_NEAR(heightAt(75), 103, 1e-6);
            // On the way from 104 at 150 m to 103 at 370 m, this is 104 - 110 / 220 = 103.5. The
            // tolerance leaves room for the break at the far end of the stretch, which has to
            // move.
            EXPECT_NEAR(heightAt(260), 103.5, 0.03);
            EXPECT_NEAR(heightAt(348), 103.1, 0.03);
            EXPECT_GT(heightAt(axis.GetEndStac()), 102.95);

            DragApex(atStart ? 0 : 2, {400, 0});
            for (std::size_t i = 0; i < before.size(); ++i) EXPECT_NEAR(Stations()[i], before[i], 1e-6);
        }
    }
}

// The start was cut off, or the end, and another level typed there: the former one waits beyond. A stretch of
// 10 m leads to the other end. All apexes are moved then, one by one.
TEST_F(OrderOfBreaks, KeepsTheLevelsAtBothEndsOfARoadThatIsMovedAsAWhole) {
    for (const bool atStart : {false, true}) {
        for (const c_Point2d& way : {c_Point2d(15, 0), {-15, 1}, {0, 15}, {0, -15}, {20, 20}, {-12, 6}}) {
            SCOPED_TRACE(testing::Message() << (atStart ? "start" : "end") << " cut off, then moved by "
                                            << way.x << ", " << way.y);
            axis.DeleteAll();
            gradeLine.DeleteAll();
            std::vector<c_Point2d> apexes{{0, 0}, {200, 0}, {300, 150}};
            LayAxis(axis, apexes);
            const double end = axis.GetEndStac();
            LayGradeLine(
                gradeLine,
                {{0, 100}, {atStart ? 60.0 : 10.0, 101}, {end - (atStart ? 10.0 : 60.0), 102}, {end, 103}}, 0,
                true);
            const int cut = atStart ? 0 : 2;
            // Both points lie on the straights as laid, so the directions stay, and the road
            // merely gets 3 m shorter, or hypot(2, 3) = 3.6 m.
            apexes[cut] = atStart ? c_Point2d(3, 0) : c_Point2d(298, 147);
            DragApex(cut, apexes[cut]);
            const c_RuMnAlgnPosDefinition there(&axis, atStart ? 0 : axis.GetEndStac(), true);
            // Goes in before item 1 or 3, and thus between the former end and the rest. At the
            // start the levels are then 100, which lies beyond the road, 105, 101, 102 and 103.
            gradeLine.InsertKrivina(gradeLine.GetKrivinaAt(atStart ? 1 : 3),
                                    std::make_unique<c_RuMnKrivVertLom>(&gradeLine, there, 105, 0), true,
                                    true);

            // Between these drags the road has other lengths. Where the start was cut off, the
            // first move by (-15, 1) makes the road 15 m longer there, far more than the 3 m cut
            // off, and still the former level must not come back into it.
            for (int i = 0; i < 3; ++i) DragApex(i, {apexes[i].x + way.x, apexes[i].y + way.y});
            c_Point2d first, last;
            EXPECT_TRUE(gradeLine.GetVisinaAtStac(0, first) &&
                        gradeLine.GetVisinaAtStac(axis.GetEndStac(), last));
            EXPECT_NEAR(first.y, atStart ? 105 : 100, 1e-6);
            EXPECT_NEAR(last.y, atStart ? 103 : 105, 1e-6);
        }
    }
}

TEST_F(OrderOfBreaks, StaysWhateverHappensToTheAxis) {
    for (unsigned seed = 0; seed < 150; ++seed) {
        std::mt19937 random(seed);
        const auto within = ChoiceBetween(random);
        axis.DeleteAll();
        gradeLine.DeleteAll();
        for (int i = 0, count = 2 + random() % 4; i < count; ++i)
            LayAxis(axis, {{200 * i + within(0, 100), within(-60, 60)}}, random() % 2 * 40);
        std::vector<c_Point2d> breaks, places;
        for (double stac = 0; stac < axis.GetEndStac() - 5; stac += within(20, 200))
            breaks.emplace_back(stac, 100);
        breaks.emplace_back(axis.GetEndStac(), 100);
        LayGradeLine(gradeLine, breaks, 0, true);
        for (const c_Point2d& one : breaks) axis.GetPointAtStac(one.x, places.emplace_back());
        const std::vector<double> before = Stations();

        // Turns the outermost leg about its inner apex by up to 1.2 radians either way and scales
        // it by 0.2 to 1.4, so a leg of 200 m gets 40 to 280 m long.
        const auto dragEnd = [&](bool isLast) {
            const int end = isLast ? axis.GetCount() - 1 : 0;
            const AcGePoint2d fixed = *ApexOf(axis.GetKrivinaAt(isLast ? end - 1 : 1));
            const AcGeVector2d way = AcGePoint2d(*ApexOf(axis.GetKrivinaAt(end))) - fixed;
            const AcGePoint2d to = fixed + way.rotatedBy(within(-1.2, 1.2)) * within(0.2, 1.4);
            DragApex(end, {to.x, to.y});
        };
        const auto leadOn = [&](bool isLast) {
            const c_Point2d end = *ApexOf(isLast ? axis.GetLastKrivina() : axis.GetFirstKrivina());
            const c_Point2d to(end.x + (isLast ? 1 : -1) * within(50, 200), end.y + within(-80, 80));
            axis.InsertKrivina(isLast ? nullptr : axis.GetFirstKrivina(),
                               std::make_unique<c_RuMnKrivLokPreh>(&axis, to, 0, 0, 0), true, true);
        };
        for (int step = 0; step < 12 && !HasFailure(); ++step) {
            const unsigned what = random() % 10;
            SCOPED_TRACE(testing::Message() << "series " << seed << ", step " << step << ", edit " << what);
            const bool isLast = what % 2, hasInner = axis.GetCount() > 2;
            if (what < 4) dragEnd(isLast);
            if (what == 4 || what == 5) leadOn(isLast);
            // At least two apexes are left, which dragEnd needs, as it reads the neighbour of the
            // end.
            if (what == 6 && hasInner) axis.RemoveKrivinaAt(random() % 2 * (axis.GetCount() - 1));
            if (what == 7 && hasInner) {
                const c_Point2d apex = *ApexOf(axis.GetKrivinaAt(1));
                DragApex(1, {apex.x + within(-30, 30), apex.y + within(-30, 30)});
            }
            if (what == 8) c_RuUndoManager::GetInstance()->Undo();
            if (what == 9) SaveAndReopen();
            gradeLine.Recalc();
            // Compares with the state before the first step, not with the step before, so small
            // shifts can't add up unseen.
            ExpectOrder(places, before);
            const std::vector<double> stations = Stations();
            gradeLine.Recalc();
            // Another Recalc with nothing changed must give the very same numbers, without a
            // tolerance.
            EXPECT_EQ(Stations(), stations);
        }
    }
}

// Neither other heights nor new breaks right beside it, nor another day. Many stand within 2 m of the next
// one, as at the ramps of a raised crossing.
TEST_F(OrderOfBreaks, MovesNoBreakForAnEditOfAnotherOne) {
    for (unsigned seed = 0; seed < 100; ++seed) {
        std::mt19937 random(seed);
        const auto within = ChoiceBetween(random);
        axis.DeleteAll();
        gradeLine.DeleteAll();
        LayAxis(axis, {{0, 0}, {200, within(-60, 60)}, {400, 0}}, 40);
        std::vector<c_Point2d> breaks;
        for (double stac = 0; stac < axis.GetEndStac() - 2; stac += random() % 2 ? 1 : within(5, 90))
            breaks.emplace_back(stac, 100);
        breaks.emplace_back(axis.GetEndStac(), 100);
        LayGradeLine(gradeLine, breaks, 0, true);

        for (int step = 0; step < 20 && !HasFailure(); ++step) {
            const unsigned what = random() % 6;
            SCOPED_TRACE(testing::Message() << "series " << seed << ", step " << step << ", edit " << what);
            if (what == 0) {
                const int index = random() % 3;
                const c_Point2d apex = *ApexOf(axis.GetKrivinaAt(index));
                DragApex(index, {apex.x + within(-50, 50), apex.y + within(-50, 50)});
                // A drag of the axis may move breaks, so no stations are expected here, and the
                // next step reads them afresh.
                continue;
            }
            std::vector<double> expected = Stations();
            const int index = 1 + random() % (gradeLine.GetCount() - 1);
            const double before = expected[index - 1], here = expected[index];
            if (what == 1)
                EditCurve<c_RuMnKrivVertLom>(gradeLine, index, [](auto& one) { one.SetVisina(101, true); });
            if (what == 2 || what == 3) {
                // From 0.3 to 3 m before the break, yet no further than half-way to the one before
                // it, so the order stays. With breaks at 100 and 101 and a draw of 2.5 this is
                // max(98.5, 100.5) = 100.5.
                const double stac = std::max(here - within(0.3, 3), (before + here) / 2);
                if (what == 2) {
                    const c_RuMnAlgnPosDefinition position(&axis, stac, true);
                    gradeLine.InsertKrivina(gradeLine.GetKrivinaAt(index),
                                            std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, 102, 0),
                                            true, true);
                    expected.insert(expected.begin() + index, stac);
                } else {
                    EditCurve<c_RuMnKrivVertLom>(gradeLine, index,
                                                 [&](auto& one) { one.SetStac(stac, true); });
                    expected[index] = stac;
                }
            }
            if (what == 4 && gradeLine.GetCount() > 3) {
                gradeLine.RemoveKrivinaAt(index);
                if (random() % 2)
                    c_RuUndoManager::GetInstance()->Undo();
                else
                    expected.erase(expected.begin() + index);
            }
            if (what == 5) SaveAndReopen();
            EXPECT_THAT(Stations(), testing::Pointwise(testing::DoubleNear(1e-6), expected));
        }
    }
}

// The road's end is led elsewhere, where breaks give way. Then an apex slips.
TEST_F(OrderOfBreaks, IsTheSameAfterAnEditThatWasUndone) {
    struct Slip {
        c_Point2d end;
        int index;
        c_Point2d to;
    };
    // The road gets about 356, 344, 366 or 371 m long. The break at 370 m thus lies beyond the new
    // end in the first three cases, and less than 1 m before it in the fourth.
    for (const auto& [end, index, to] : {Slip{{320, 100}, 1, {380, -170}},
                                         {{320, -80}, 1, {350, 60}},
                                         {{350, 70}, 2, {360, -80}},
                                         {{260, -160}, 2, {250, -170}}}) {
        SCOPED_TRACE(testing::Message() << end.x << ", then " << to.x);
        axis.DeleteAll();
        gradeLine.DeleteAll();
        LayAxis(axis, {{0, 0}, {200, 0}, {400, 0}});
        LayGradeLine(gradeLine, {{0, 102}, {150, 104}, {180, 103}, {230, 104}, {370, 103}, {400, 102}}, 0,
                     true);
        DragApex(2, end);
        const std::vector<double> before = Stations();
        DragApex(index, to);
        c_RuUndoManager::GetInstance()->Undo();
        // Fits the grade line to the axis that Undo gave back. The result must be the state after
        // the first drag, with the breaks where they had given way to, not where they were laid.
        gradeLine.Recalc();
        EXPECT_THAT(Stations(), testing::Pointwise(testing::DoubleNear(1e-6), before));
    }
}

// The same drags of apexes, with something before each of them that changes nothing.
TEST_F(OrderOfBreaks, IsTheSameWhateverHappenedBetweenTwoEdits) {
    struct Slip {
        int index;
        c_Point2d to, from;
    };
    // The first entry yields the stations that the others have to match, so it must stay first.
    const std::pair<const char*, std::function<void(const Slip&)>> cases[] = {
        {"nothing", [](const Slip&) {}},
        {"an edit undone",
         [&](const Slip& slip) {
             DragApex(slip.index, slip.to);
             c_RuUndoManager::GetInstance()->Undo();
         }},
        {"an edit put right by hand",
         [&](const Slip& slip) {
             DragApex(slip.index, slip.to);
             DragApex(slip.index, slip.from);
         }},
        {"another day", [&](const Slip&) { SaveAndReopen(); }},
    };
    for (unsigned seed = 0; seed < 60; ++seed) {
        std::vector<double> expected;
        for (const auto& [between, happen] : cases) {
            SCOPED_TRACE(testing::Message() << "series " << seed << ", " << between);
            // Seeded anew for each case, and the slip is drawn even where it isn't used, so all
            // cases make the same drags.
            std::mt19937 random(seed);
            const auto beside = [&](const c_Point2d& point) {
                // Has a statement of its own, since the order in which arguments in parentheses
                // are evaluated isn't fixed, and x must get the first of the two numbers.
                const double x = point.x - 60 + random() % 121;
                return c_Point2d(x, point.y - 60 + random() % 121);
            };
            std::vector<c_Point2d> apexes{{0, 0}, {180, 30}, {360, -30}, {540, 0}};
            axis.DeleteAll();
            gradeLine.DeleteAll();
            LayAxis(axis, apexes, seed % 2 * 60);
            LayGradeLine(gradeLine, {{0, 100}, {40, 100}, {170, 100}, {290, 100}, {axis.GetEndStac(), 100}},
                         0, true);

            std::vector<double> found;
            for (int step = 0; step < 5; ++step) {
                const int slipped = random() % 4, moved = random() % 4;
                happen({slipped, beside(apexes[slipped]), apexes[slipped]});
                // Keeps the list in step with the axis, as the next slip takes from it the place
                // to which an apex is put back by hand.
                apexes[moved] = beside(apexes[moved]);
                DragApex(moved, apexes[moved]);
                std::ranges::copy(Stations(), std::back_inserter(found));
            }
            if (expected.empty()) expected = found;
            EXPECT_THAT(found, testing::Pointwise(testing::DoubleNear(1e-6), expected));
        }
    }
}

}  // namespace
