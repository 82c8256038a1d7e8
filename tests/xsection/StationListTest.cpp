/*
 * Checks which cross sections a road has, and where, while its axis, its settings and the sections
 * themselves change. A fixture lays the axis, a test edits the list or the axis, and Sections()
 * turns the result into text with names and stations. After MoveApex the tests read the list at
 * once, whereas edits through EditCurve, InsertKrivina or RemoveKrivina are as a rule reported by
 * UpdateAfterAlignmentChange. CarriedWall and SteppedWall add elements to the sections and check
 * that these keep their place, extent and form. EndAxisEdits closes a series of edits, after which
 * putting a value back no longer counts as returning to the earlier state.
 */
#include "alignment/curves/Apex.h"
#include "alignment/undo/UndoManager.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "tests/DesignLanguage.h"
#include "tests/RecordOf.h"
#include "tests/TestSections.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/SectionsToRedraw.h"

#include <gtest/gtest.h>

#include <random>

namespace {

class StationList : public testing::Test {
protected:
    // Main point sections are switched off, so that the ends of the axis get no section unless a
    // regular station or the user puts one there.
    void LayStraight(double length) {
        LayAxis(axis, {{0, 0}, {length, 0}});
        list.SetAtCurveMainPoints(false);
    }
    // A quarter circle of radius 100 from station 100 to 257.08, and 100 m on.
    void LayBend() { LayAxis(axis, {{0, 0}, {200, 0}, {200, 200}}, 100); }

    // "P1@0 P2@20"
    std::string Sections() const {
        std::string text;
        for (const c_RuMnPrProfilDef& section : list.Items()) {
            // Shows up as @-1 if the call leaves it alone. Stations are rounded to centimetres, so
            // the bend's end at 257.0796 reads 257.08; the six digits of %g are enough for that
            // below 10000.
            double stac = -1;
            section.GetStac(stac);
            text += FormatText("%s%s@%g", text.empty() ? "" : " ", section.GetName(),
                               std::round(stac * 100) / 100);
        }
        return text;
    }
    // Saves the list and loads it into itself again, and checks that no byte is left over. A
    // failed ASSERT leaves only this helper, not the test that called it.
    void Reopen() {
        const std::string record = RecordOf(list);
        RecordReader in(record);
        ASSERT_TRUE(list.Load(in) && in.Remaining() == 0);
        list.FinishLoading();
    }

    // Declared before the references, which are bound into it in this order.
    SectionSite design;
    SectionedRoute& road = design.Object();
    c_RuMnAlignment& axis = road.GetOs();
    c_RuMnPrProfilDefSeznam& list = road.GetPrProfilDefSeznam();
};

TEST_F(StationList, AutomaticSectionsGiveWayAndNeverTakeAPlace) {
    LayStraight(60);
    EXPECT_EQ(list.AddByInterval(30), 3);
    EXPECT_EQ(Sections(), "D1@0 D2@30 D3@60");
    // Stations 0 and 60 pass from automatic sections to regular ones. The one at 30 is in nobody's
    // way; it stays and moves up from D2 to D1.
    EXPECT_EQ(list.AddIntervalDefs(), 4);
    EXPECT_EQ(Sections(), "P1@0 P2@20 D1@30 P3@40 P4@60");
    EXPECT_EQ(list.AddByInterval(20), 0);
    // Only 0.05 mm from the section at 30, which counts as the same place.
    EXPECT_FALSE(list.AddAtStac(30.00005));
    EXPECT_EQ(list.RemoveByFlags(PrProfilDefFlag::Automatic), 1);
    // A section must have both flags to be removed. The four regular ones have just the first, so
    // matching either flag would have removed them.
    EXPECT_EQ(list.RemoveByFlags(PrProfilDefFlag::AtInterval | PrProfilDefFlag::NamedByUser), 0);
}

TEST_F(StationList, AUsersSectionKeepsPlaceAndNameAndIsCounted) {
    LayStraight(60);
    road.ChangeNastavitve()->SetInt(Setting::FirstSectionNumber, 7);
    EXPECT_EQ(list.AddNamedAtStac("Most", "over the brook", 40), 0);
    // Refused because 40 is taken, and the next one because 61 lies behind the end at 60.
    // Otherwise the result is the index of the new section.
    EXPECT_EQ(list.AddNamedAtStac("Again", 40), -1);
    EXPECT_EQ(list.AddNamedAtStac("Beyond", 61), -1);
    EXPECT_EQ(list.AddIntervalDefs(), 3);
    EXPECT_EQ(list.AddNamedAtStac(std::nullopt, 5), 1);
    // The user's section uses up a number though it doesn't show it: counting from 7, Most is the
    // tenth and the last section becomes P11.
    EXPECT_EQ(Sections(), "P7@0 P8@5 P9@20 Most@40 P11@60");
    EXPECT_EQ(list.FindByName("MOST")->GetDescription(), "over the brook");

    EXPECT_TRUE(list.Remove(list.FindByName("p8")));
    // Four sections are left, so index 4 is just past the last.
    EXPECT_FALSE(list.RemoveAt(4));
    // A name given after the renumbering isn't overwritten by it.
    list.GetAt(0)->SetName("Start");
    EXPECT_EQ(Sections(), "Start@0 P8@20 Most@40 P10@60");
}

TEST_F(StationList, NumbersOnPastANumberThatTheUserHasGiven) {
    LayStraight(100);
    list.AddIntervalDefs();
    for (const auto& [name, stac] : {std::pair("P4", 90), {"p2", 95}, {"P100", 97}})
        list.AddNamedAtStac(name, stac);
    // P2 and P4 are taken, the first by a name in small letters, so the section at 20 becomes P3
    // and the one at 40 P5. P100 doesn't drive the count up: the section behind it is P9, being
    // the ninth in the list.
    EXPECT_EQ(Sections(), "P1@0 P3@20 P5@40 P6@60 P7@80 P4@90 p2@95 P100@97 P9@100");
}

TEST_F(StationList, FindsAStationOrItsPlace) {
    LayStraight(60);
    list.AddIntervalDefs();
    // The sections are at 0, 20, 40 and 60. The index is that of a section within the tolerance,
    // else -1; next is the first section behind the station, or -1 where none follows.
    const struct {
        double stac;
        int index, next;
    } cases[] = {{40.00005, 2, 3}, {60, 3, -1}, {0, 0, 1}, {-5, -1, 0}, {20.01, -1, 2}, {70, -1, -1}};
    for (const auto& one : cases) {
        // A value that no case expects, so that a call which leaves next untouched is noticed.
        int next = 99;
        EXPECT_EQ(list.FindByStac(one.stac, next, 0.0001), one.index) << one.stac;
        EXPECT_EQ(next, one.next) << one.stac;
    }
}

TEST_F(StationList, RegularSectionsFollowTheLengthOfTheAxisAndTheSettings) {
    LayStraight(50);
    list.AddIntervalDefs();
    MoveApex(road, 1, {90, 0});
    // Nothing stands at the end, 90, because it is no multiple of 20 and main point sections are
    // off. At a length of 40 the end is itself a regular station.
    EXPECT_EQ(Sections(), "P1@0 P2@20 P3@40 P4@60 P5@80");
    MoveApex(road, 1, {40, 0});
    EXPECT_EQ(Sections(), "P1@0 P2@20 P3@40");
    // A negative interval is refused and 20 stays in force, as the stations 5 and 25 show. Zero is
    // accepted and means no regular sections.
    list.SetInterval(-1);
    list.SetStartStac(5);
    EXPECT_EQ(Sections(), "P1@5 P2@25");
    list.SetInterval(0);
    EXPECT_EQ(Sections(), "");
}

TEST_F(StationList, NoRegularStationLacksItsSectionAfterAnyChanges) {
    LayBend();
    // Seeded with its default, so each run goes through the same changes and the number in a
    // failure message can be followed again. The numbers are picked as double throughout, which is
    // why indices are cast back.
    std::mt19937 random;
    const auto oneOf = [&](std::initializer_list<double> values) {
        return values.begin()[std::uniform_int_distribution<std::size_t>(0, values.size() - 1)(random)];
    };
    // What the list was last told, kept beside it so that the expected stations can be worked out
    // independently below.
    double interval = 20, start = 0;
    for (int change = 0; change < 3000 && !HasFailure(); ++change) {
        switch (static_cast<int>(oneOf({0, 1, 2, 3, 4}))) {
            case 0:
                list.SetInterval(interval = oneOf({5, 7, 10, 12.5, 20, 33.333}));
                break;
            case 1:
                list.SetStartStac(start = oneOf({0, 0.0004, 0.0008, 2.5, 5, 5.0007, 10, 13}));
                break;
            case 2:
                list.SetAtCurveMainPoints(oneOf({0, 1}) == 1);
                break;
            case 3:
                // The indices are in range even at the widest interval: 33.333 m on an axis of
                // about 357 m still gives more than nine sections. A description makes the section
                // the user's, and an empty one gives it back.
                list.GetAt(static_cast<int>(oneOf({1, 3, 5, 8})))
                    ->SetDescription(oneOf({0, 1}) ? "Wall" : "");
                break;
            default:
                MoveApex(road, 1, {oneOf({200, 203, 190}), 0});
        }
        // One with a wall keeps its place through an edit of the axis, and stands for the nearest station.
        for (double stac = start; stac < axis.GetEndStac(); stac += interval)
            ASSERT_TRUE(std::ranges::any_of(
                list.Items(),
                [&](const c_RuMnPrProfilDef& section) {
                    // A millimetre is allowed because a regular station that close to a main point
                    // shares its section; starts such as 0.0004 are there to provoke this. A kept
                    // section may be up to half an interval away.
                    const double distance = std::abs(section.GetPosition().GetStac() - stac);
                    const bool isKept = section.GetPosition().GetKind() == PositionKind::FollowingStation;
                    return distance < (isKept ? interval / 2 + 0.0011 : 0.0011);
                }))
                << stac << " after change " << change << ": " << Sections();
    }
}

// The user's own sections keep their places in the plan, but nobody sees a millimetre there.
TEST_F(StationList, LeavesARoundStationWhereTheAxisHardlyMoves) {
    LayStraight(60);
    list.AddNamedAtStac("Bridge", 30);
    // Moving the start by 1.2 mm leaves the bridge at 30. At 2.4 mm it takes its true station,
    // although the second step was again only 1.2 mm: the distance is reckoned from its own place,
    // not from the last edit.
    const auto stationWith = [&](double start) {
        MoveApex(road, 0, {start, 0});
        return list.FindByName("Bridge")->GetPosition().GetStac();
    };
    EXPECT_EQ(stationWith(0.0012), 30);
    EXPECT_NEAR(stationWith(0.0024), 29.9976, 1e-6) << "small steps don't add up";
    EXPECT_NEAR(stationWith(0.02), 29.98, 1e-6);
    EXPECT_EQ(stationWith(0), 30);
}

TEST_F(StationList, TheLastSectionIsThereAtAnyHeading) {
    LayStraight(100);
    for (int degrees = 0; degrees < 360; degrees += 7) {
        const double heading = degrees * std::numbers::pi / 180;
        list.RemoveAll();
        // With coordinates in the millions and an odd heading, the computed length can come out a
        // trifle under 100. The regular station at 100 must get its section even so, which makes
        // six from 0 on.
        MoveApex(road, 0, {5500000, 4100000});
        MoveApex(road, 1, {5500000 + 100 * std::cos(heading), 4100000 + 100 * std::sin(heading)});
        ASSERT_EQ(list.GetCount(), 6) << degrees;
    }
}

TEST_F(StationList, RefusesStepsThatWouldNeverEnd) {
    LayStraight(100);
    // Zero and NaN never advance, a negative step runs the wrong way, and the tiny ones would make
    // millions of sections. They are refused without adding any.
    for (const double step : {0.0, -20.0, 1e-300, 1e-5, double(NAN), double(INFINITY)})
        EXPECT_EQ(list.AddByInterval(step), 0) << step;
    // Adding 20 to -1e300 gives the same double again, so counting up from there would not come to
    // an end.
    list.SetStartStac(-1e300);
    EXPECT_EQ(list.GetCount(), 0);
}

TEST_F(StationList, MainPointSectionsFollowTheirCurve) {
    LayBend();
    list.SetInterval(120);
    list.SetAtCurveMainPoints(true);
    EXPECT_EQ(Sections(), "P1@0 P2@100 P3@120 P4@240 P5@257.08 P6@357.08");

    // The arc's ends move past regular sections, though another curve was edited.
    MoveApex(road, 0, {-30, 0});
    // Starting 30 m earlier moves the bend to 130 and 287.08 and the end to 387.08. The regular
    // stations stay at multiples of 120, and 360 now fits on the road as well.
    EXPECT_EQ(Sections(), "P1@0 P2@120 P3@130 P4@240 P5@287.08 P6@360 P7@387.08");

    c_RuMnKrivina* bend = axis.GetKrivinaAt(1);
    axis.RemoveKrivina(bend, true);
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Removed, bend);
    // Without the bend the axis is one straight from (-30, 0) to (200, 200), √(230² + 200²) =
    // 304.8 m long. The sections at the bend's ends go with it.
    EXPECT_EQ(Sections(), "P1@0 P2@120 P3@240 P4@304.8");
    list.SetAtCurveMainPoints(false);
    EXPECT_EQ(Sections(), "P1@0 P2@120 P3@240");
}

TEST_F(StationList, ACurveHasAllItsSectionsHoweverItCameToBe) {
    LayAxis(axis, {{0, 0}, {200, 0}});
    list.SetInterval(0);
    // Reports an edit made directly on the axis, since nothing else in this test tells the list
    // about it.
    const auto change = [&](AlignmentChange what, const c_RuMnKrivina* curve) {
        list.UpdateAfterAlignmentChange(&axis, what, curve);
    };
    change(AlignmentChange::Inserted, axis.GetLastKrivina());
    EXPECT_EQ(Sections(), "P1@0 P2@200");

    // The next apex makes a curve of what was the end, and its four points come apart.
    EditCurve(axis, 1, [](c_RuMnKrivLokPreh& end) { end.SetRadij(50, false); });
    axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(200, 200), 0, 0, 0),
                       false, false);
    change(AlignmentChange::Inserted, axis.GetLastKrivina());
    // A radius of 50 in a right angle has tangents of 50 m and an arc of 78.54 m: it begins at
    // 150, ends at 228.54, and 150 m of straight follow.
    EXPECT_EQ(Sections(), "P1@0 P2@150 P3@228.54 P4@378.54");

    // They meet again, and one stays.
    EditCurve(axis, 1, [](c_RuMnKrivLokPreh& corner) { corner.SetRadij(0, false); });
    change(AlignmentChange::Changed, axis.GetKrivinaAt(1));
    // At radius 0 the curve's points fall together in the corner at 200, and the road is 400 m
    // long again.
    EXPECT_EQ(Sections(), "P1@0 P2@200 P3@400");
}

TEST_F(StationList, ARegularStationHasASectionAgainWhenACurveNoLongerBeginsThere) {
    LayBend();
    list.SetInterval(0);
    // Main points come before the interval, so the section at 100 is made for the start of the
    // bend and the regular station there finds it already in place.
    list.SetAtCurveMainPoints(true);
    list.SetInterval(50);
    EXPECT_EQ(Sections(), "P1@0 P2@50 P3@100 P4@150 P5@200 P6@250 P7@257.08 P8@300 P9@350 P10@357.08");
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
    list.Remove(list.GetAt(3));
    MoveApex(road, 0, {-10, 0});
    // The bend now begins at 110 and takes its section along, so the regular station 100 needs one
    // of its own. The one deleted at 150 must not return with it.
    EXPECT_EQ(Sections(), "P1@0 P2@50 P3@100 P4@110 P5@200 P6@250 P7@267.08 P8@300 P9@350 P10@367.08");
}

TEST_F(StationList, WhatTheUserDeletesStaysDeletedThroughEditsAndASave) {
    LayBend();
    list.SetInterval(120);
    list.SetAtCurveMainPoints(true);
    EXPECT_EQ(Sections(), "P1@0 P2@100 P3@120 P4@240 P5@257.08 P6@357.08");
    // The section at the bend's end is moved away by hand. It counts as the user's from then on,
    // and the bend gets no replacement at its end.
    list.MoveTo(*list.GetAt(4), 300);
    // The higher index goes first, so that the lower one still means the section at 100.
    list.RemoveAt(3);
    list.RemoveAt(1);
    MoveApex(road, 2, {200, 210});
    // The longer road gets its regular station at 360, while 240 and 100 stay empty as the user
    // left them.
    EXPECT_EQ(Sections(), "P1@0 P2@120 P3@300 P4@360 P5@367.08");

    Reopen();
    MoveApex(road, 2, {200, 200});
    EXPECT_EQ(Sections(), "P1@0 P2@120 P3@300 P4@357.08");

    // Switching main points off and on, or choosing another interval, asks for the sections anew
    // and so forgets what had been deleted: 100, 240 and 257.08 are back. The moved section at 300
    // now serves as the regular one too.
    list.SetAtCurveMainPoints(false);
    list.SetAtCurveMainPoints(true);
    list.SetInterval(60);
    EXPECT_EQ(Sections(), "P1@0 P2@60 P3@100 P4@120 P5@180 P6@240 P7@257.08 P8@300 P9@357.08");
}

TEST_F(StationList, ACurveWhoseSectionsAreAllDeletedGetsNoneWithItsTransitions) {
    LayBend();
    list.SetInterval(120);
    list.SetAtCurveMainPoints(true);
    // Goes from the back, as each removal shifts the indices behind it. Only the two ends of the
    // road are left.
    for (const int index : {4, 3, 2, 1}) list.RemoveAt(index);
    EditCurve(axis, 1, [](c_RuMnKrivLokPreh& bend) { bend.SetDolzinaPrehodnice1(40, false); });
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(1));
    // The transition adds a main point to the curve. As the user deleted the curve's other
    // sections, that point gets none either.
    EXPECT_EQ(list.GetCount(), 2) << Sections();
    list.SetAtCurveMainPoints(false);
    list.SetAtCurveMainPoints(true);
    // The two ends, and three main points for an arc with a transition on one side. The regular
    // sections at 120 and 240 stay deleted, because the interval wasn't set again.
    EXPECT_EQ(list.GetCount(), 5) << Sections();
}

// Its last curve ends with the road at first, and 3.3 m before that once the apex ahead is moved by 10 m; or
// its first one begins with it.
TEST_F(StationList, AnEndOfTheRoadKeepsItsSectionWhenTheCurveThereGetsShorter) {
    const std::vector<c_Point2d> apexes = {{0, 0}, {200, 0}, {200, 300}, {300, 300}};
    // Once the apex at (200, 0) is moved to (190, 0), the last bend turns by atan2(300, 10), about
    // 88.1°. Its tangent shrinks from 100 to 96.7 m, which puts the curve's end at x = 296.7
    // instead of 300.
    const double tangent = 100 * std::tan(std::atan2(300, 10) / 2);
    const c_Point2d end(300, 300), curveEnd(200 + tangent, 300);
    const c_RuMnPrElemTipId wall = road.GetPrElemTipMap().GetOrAddType("Zid", "ZID", 1);
    list.SetInterval(0);
    for (const bool isTurned : {false, true}) {
        // Searches by place in the plan, because the same end has station 0 when the axis is laid
        // the other way round.
        const auto sectionsAt = [&](const c_Point2d& place) {
            std::vector<c_RuMnPrProfilDef*> there;
            for (c_RuMnPrProfilDef& one : list.Items())
                if (one.GetPosition().GetPoint().GetDistanceTo(place) < 0.001) there.push_back(&one);
            return there;
        };
        // A fresh start for each part. Switching main points off and on drops what the list
        // remembers of deleted sections. One section must then stand for both the end of the road
        // and the end of the curve.
        const auto begin = [&] {
            list.RemoveAll();
            axis.DeleteAll();
            LayAxis(axis, isTurned ? std::vector(apexes.rbegin(), apexes.rend()) : apexes, 100);
            list.SetAtCurveMainPoints(false);
            list.SetAtCurveMainPoints(true);
            ASSERT_EQ(sectionsAt(end).size(), 1) << Sections();
        };
        const auto moveApexAhead = [&] { MoveApex(road, isTurned ? 2 : 1, {190, 0}); };

        begin();
        moveApexAhead();
        // The shared section has to split into two, one for each of the points that used to
        // coincide.
        EXPECT_EQ(sectionsAt(end).size(), 1) << Sections();
        EXPECT_EQ(sectionsAt(curveEnd).size(), 1) << Sections();

        begin();
        sectionsAt(end)[0]->GetProfil().AddElement(std::make_unique<c_RuMnPrElement>(wall));
        moveApexAhead();
        ASSERT_EQ(sectionsAt(end).size(), 1) << Sections();
        // The wall stays with the section at the end of the road, and the new one at the curve's
        // end is empty.
        EXPECT_TRUE(sectionsAt(end)[0]->HoldsUserWork());
        ASSERT_EQ(sectionsAt(curveEnd).size(), 1) << Sections();
        EXPECT_FALSE(sectionsAt(curveEnd)[0]->HoldsUserWork());

        begin();
        list.Remove(sectionsAt(end)[0]);
        moveApexAhead();
        // The deletion still holds for the end of the road after the curve has drawn back from it,
        // and after a further edit of that curve.
        EXPECT_TRUE(sectionsAt(end).empty()) << Sections();
        EditCurve(axis, isTurned ? 1 : 2, [](c_RuMnKrivLokPreh& bend) { bend.SetRadij(90, false); });
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(isTurned ? 1 : 2));
        EXPECT_TRUE(sectionsAt(end).empty()) << Sections();

        begin();
        list.Remove(sectionsAt(end)[0]);
        MoveApex(road, isTurned ? 0 : 3, {340, 300});
        // Lengthened to x = 340, the road gets a section at its new end. The old end is now only
        // the end of the curve, where the section was deleted.
        EXPECT_TRUE(sectionsAt(end).empty()) << Sections();
        EXPECT_EQ(sectionsAt({340, 300}).size(), 1) << Sections();
    }
}

// By 70 m. The bend is 157.08 m long, and the axis 257.08 m.
TEST_F(StationList, NoRegularStationIsMissingWhereARoadIsLedOnFromAnEndWithoutASection) {
    for (const auto& [atCurves, sections] :
         {std::pair(true, "P1@0 P2@50 P3@100 P4@150 P5@200 P6@227.08 P7@250 P8@300 P9@327.08"),
          {false, "P1@0 P2@50 P3@100 P4@150 P5@200 P6@250 P7@300"}}) {
        list.RemoveAll();
        axis.DeleteAll();
        LayAxis(axis, {{100, 0}, {200, 0}, {200, 200}}, 100);
        list.SetInterval(0);
        list.SetAtCurveMainPoints(false);
        list.SetAtCurveMainPoints(atCurves);
        // Set last, after main points, so that the section at the start belongs to the bend or to
        // the end of the road before it also serves station 0. That section is then deleted.
        list.SetInterval(50);
        list.RemoveAt(0);
        MoveApex(road, 0, {30, 0});
        // Led on by 70 m, the road has a new station 0, which gets a section though the old one
        // was deleted. The bend begins at 70 now and has none there, as it was its section that
        // the user removed.
        EXPECT_EQ(Sections(), sections);
    }
}

// It gets 0.02 m longer.
TEST_F(StationList, AnEndWithoutASectionGetsNoneWhenAnApexIsMovedElsewhere) {
    LayAxis(axis, {{0, 0}, {100, 0}, {200, 0}});
    list.SetAtCurveMainPoints(false);
    list.SetInterval(50);
    // The section at 200, the end of the road.
    list.RemoveAt(4);
    MoveApex(road, 1, {100, 1});
    // The road gets slightly longer, which puts the regular station 200 just inside it. It must
    // not be taken for a new station, or the deleted section would come back.
    EXPECT_EQ(Sections(), "P1@0 P2@50 P3@100 P4@150");
}

TEST_F(StationList, AMainPointWithinAMillimetreOfARegularStationHasNoSectionOfItsOwn) {
    // Starting at 0.0004 puts the beginning of the bend at 99.9996, less than a millimetre before
    // the regular station 100. One section serves for both, also after the regular ones are asked
    // for again.
    LayAxis(axis, {{0.0004, 0}, {200, 0}, {200, 200}}, 100);
    list.SetInterval(50);
    list.SetAtCurveMainPoints(true);
    list.AddIntervalDefs();
    EXPECT_EQ(Sections(), "P1@0 P2@50 P3@100 P4@150 P5@200 P6@250 P7@257.08 P8@300 P9@350 P10@357.08");
}

// A wall of 1 m² along a road with a bend ahead of it, and 300 m of straight behind.
class CarriedWall : public StationList {
protected:
    // The bend runs from 100 to 257.08 and the road ends at 557.08. Sections stand every 20 m and
    // at the main points, and behind the bend x is 200, so that y alone gives the place.
    CarriedWall() {
        LayAxis(axis, {{0, 0}, {200, 0}, {200, 400}}, 100);
        list.SetAtCurveMainPoints(true);
        list.AddIntervalDefs();
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
    }
    // Adds one element to each section from one station to the other, both included. It has no
    // points, as these tests look only for its presence. Ranges used one after the other mustn't
    // overlap, or a section gets the wall twice.
    void Build(double from, double to) {
        for (c_RuMnPrProfilDef& section : list.Items())
            if (section.GetPosition().GetStac() >= from && section.GetPosition().GetStac() <= to)
                section.GetProfil().AddElement(std::make_unique<c_RuMnPrElement>(type));
    }
    // A radius of r puts the bend's start at 200 - r and makes the road 600 - 0.4292 r long, so
    // stations behind the bend shift although the straight itself stays where it is.
    void SetRadius(double radius) {
        EditCurve(axis, 1, [&](c_RuMnKrivLokPreh& bend) { bend.SetRadij(radius, false); });
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(1));
    }
    // As the reports reckon it, between each two sections with the mean of their areas.
    double Volume() const {
        double volume = 0;
        // Stops at the end of the axis, since the list may hold sections that wait behind it for
        // the road to grow again. A pair with the wall in only one section counts half its
        // distance.
        for (int i = 1; i < list.GetCount() && StacAt(i) <= axis.GetEndStac(); ++i)
            volume += (HasWall(i - 1) + HasWall(i)) / 2.0 * (StacAt(i) - StacAt(i - 1));
        return volume;
    }
    // In the plan, from the corner on. Its road runs on from there.
    std::pair<double, double> Ends() const {
        // Needs at least one section with the wall, as front and back of an empty vector are
        // undefined.
        std::vector<double> places;
        for (int i = 0; i < list.GetCount(); ++i)
            if (HasWall(i)) places.push_back(list.GetAt(i)->GetPosition().GetPoint().y);
        return {places.front(), places.back()};
    }
    bool HasWall(int index) const { return list.GetAt(index)->GetProfil().FindTmplElement(type) != nullptr; }
    double StacAt(int index) const { return list.GetAt(index)->GetPosition().GetStac(); }

    const c_RuMnPrElemTipId type = road.GetPrElemTipMap().GetOrAddType("Zid", "ZID", 1);
};

TEST_F(CarriedWall, StaysWhereItStandsWhenABendAheadChanges) {
    // The wall stands in the sections from 300 to 400 and tapers off over 20 m on both sides: 100
    // + 10 + 10 = 120.
    Build(300, 400);
    const std::string before = Sections();
    const int count = list.GetCount();
    const auto [first, last] = Ends();
    // The road behind moves by -8.6, 17.2, -4.3 and 34.3 m, and back.
    for (const double radius : {120, 60, 110, 20, 100}) {
        SetRadius(radius);
        EXPECT_NEAR(Volume(), 120, 1e-6) << radius << ": " << Sections();
        EXPECT_NEAR(Ends().first, first, 1e-6) << radius;
        EXPECT_NEAR(Ends().second, last, 1e-6) << radius;
        // A few extra sections may appear to hold the wall's ends in place, but they must not pile
        // up from one radius to the next.
        EXPECT_NEAR(list.GetCount(), count, 4) << radius << ": " << Sections();
    }
    // Back at radius 100, the helper sections have gone and even the names are the same.
    EXPECT_EQ(Sections(), before);
}

TEST_F(CarriedWall, KeepsItsVolumeWhereItEndsBesideARegularSection) {
    // The wall's ends lie 16 m from the regular sections at 280 and 420, hence the two halves of
    // 16 in the expected volume.
    list.AddNamedAtStac("", 296);
    list.AddNamedAtStac("", 404);
    Build(296, 404);
    const double volume = Volume();
    EXPECT_NEAR(volume, 108 + 16 / 2 + 16 / 2, 1e-6);
    const int count = list.GetCount();
    // The regular ones at 300 and 400 would come to stand outside, where it has moved by more than 4 m.
    for (const double radius : {120, 60, 110, 20, 100}) {
        SetRadius(radius);
        EXPECT_NEAR(Volume(), volume, 1e-6) << radius << ": " << Sections();
        EXPECT_NEAR(list.GetCount(), count, 4) << radius << ": " << Sections();
    }
}

// In a section that stands for a curve's end, for another curve's too, for an end of the road, or at a
// regular station. The curve's ends move by a few centimetres.
TEST_F(CarriedWall, KeepsItsVolumeAtACurvesEndWhenAnApexIsTouchedUp) {
    // In turn: the start of a second bend, the end of the first, a point that both bends share, a
    // bend that begins with the road, and a bend that begins at the regular station 100.
    const struct {
        std::vector<c_Point2d> apexes;
        double wall, interval;
    } cases[] = {{{{0, 0}, {200, 0}, {200, 300}, {400, 300}}, 357.08, 60},
                 {{{0, 0}, {200, 0}, {200, 300}, {400, 300}}, 257.08, 60},
                 {{{0, 0}, {200, 0}, {200, 200}, {400, 200}}, 257.08, 60},
                 {{{100, 0}, {200, 0}, {200, 300}}, 0, 60},
                 {{{0, 0}, {200, 0}, {200, 300}}, 100, 50}};
    for (const auto& [apexes, wall, interval] : cases) {
        list.RemoveAll();
        axis.DeleteAll();
        LayAxis(axis, apexes, 100);
        // In the case with an interval of 50 the section at 100 is to be made as a regular one, so
        // main points are off until the interval is set. In the others they come first.
        list.SetAtCurveMainPoints(interval != 50);
        list.SetInterval(interval);
        list.SetAtCurveMainPoints(true);
        list.EndAxisEdits();
        // The margin is needed because the stations in the table are rounded: 257.08 stands for
        // 257.0796.
        Build(wall - 0.01, wall + 0.01);
        const double volume = Volume();
        for (const double moved : {199.99, 200.03, 199.9, 200.0}) {
            MoveApex(road, 1, {moved, 0});
            EXPECT_NEAR(Volume(), volume, 0.1) << wall << ", " << moved << ": " << Sections();
        }
    }
}

// Where the bend ends, the wall's section stays a few centimetres beside that. Without the wall it goes with
// the bend again; deleted, it gets no successor.
TEST_F(CarriedWall, LeavesNoSectionOfItsOwnWhereItWasAtTheEndOfABend) {
    list.SetInterval(0);
    // Only the bend's end, at 257.08, lies in this range. With an interval of 0 the list has four
    // sections: the two ends of the road and the two of the bend.
    Build(257, 258);
    const c_RuMnPrProfilDef& end = *list.GetAt(2);
    MoveApex(road, 1, {200.1, 0});
    // No fifth section is made, although the bend's end and the wall are now a little apart.
    EXPECT_EQ(list.GetCount(), 4) << Sections();
    EXPECT_NEAR(end.GetPosition().GetPoint().y, 100, 0.001);

    list.GetAt(2)->GetProfil().RemoveFirstTmplElement(type);
    list.EndAxisEdits();
    MoveApex(road, 0, {-1, 0});
    ASSERT_EQ(list.GetCount(), 4) << Sections();
    // The apex stays at (200.1, 0) while the start moves, and the next one is at (200, 400), so
    // the bend turns by slightly more than 90°. Its end lies one tangent from the apex, and the
    // section must be there again.
    const double tangent = 100 * std::tan(std::atan2(400, -0.1) / 2);
    EXPECT_NEAR(list.GetAt(2)->GetPosition().GetPoint().GetDistanceTo({200.1, 0}), tangent, 1e-6);

    // The range is wider than before because the road now begins 1 m earlier and the bend's end is
    // at about 258.2.
    Build(257, 260);
    MoveApex(road, 1, {200, 0});
    list.RemoveAt(2);
    for (const double moved : {200.1, 190.0}) {
        MoveApex(road, 1, {moved, 0});
        // The wall and its section were deleted together, so neither a small nor a large move of
        // the apex may bring a section back at that end of the bend.
        EXPECT_EQ(list.GetCount(), 3) << moved << ": " << Sections();
    }
}

// In one section, to which the bend's end comes up to 3 m, with its section. The wall counts halfway there.
TEST_F(CarriedWall, IsNamedWhereTheSectionBesideItComesNearerOrGoes) {
    const DesignLanguage language;
    // Makes the edit and tells which of the two notices the user got: that a new section has come
    // close to the wall, or that a neighbour of it has gone.
    const auto toldAfter = [&](double radius) {
        design.Ask([&] { SetRadius(radius); });
        return std::pair(design.HasPrinted("New cross sections beside the end of what you have drawn: 1,"),
                         design.HasPrinted("whose neighbouring cross section has gone: 1,"));
    };
    const std::pair nothing(false, false), isNearer(true, false), hasGone(false, true);
    Build(300, 300);
    // At radius 140 the bend ends at y = 140, and the wall stands at y = 142.9, so the new section
    // there cuts its taper short.
    EXPECT_EQ(toldAfter(140), isNearer) << Sections();
    // Within the same series of edits this only restores what was there before, and is not worth a
    // notice.
    EXPECT_EQ(toldAfter(100), nothing) << "as it was";
    EXPECT_EQ(toldAfter(140), isNearer);
    // Makes the state at radius 140 the one to compare with. Going back to 100 then takes away a
    // neighbour that the wall really had.
    list.EndAxisEdits();
    EXPECT_EQ(toldAfter(100), hasGone) << Sections();
    EXPECT_EQ(toldAfter(99), nothing);
}

TEST_F(CarriedWall, IsAsItWasWhenAnApexAheadIsUndone) {
    Build(300, 400);
    const std::string before = Sections();
    const c_RuMnKrivina* const bend = axis.GetKrivinaAt(1);
    // The last argument is true, as in the other edits here that Undo takes back. Once inserted,
    // the new apex is the one before the bend.
    axis.InsertKrivina(bend, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(50, 13), 30, 0, 0), false,
                       true);
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, bend->GetPrev());
    EXPECT_NEAR(Volume(), 120, 1e-6) << Sections();
    EXPECT_NE(Sections(), before);
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    // The list isn't told of the undo by this test, and yet its sections must have their old names
    // and stations.
    EXPECT_EQ(Sections(), before);
    EXPECT_NEAR(Volume(), 120, 1e-6);
}

// Between the two edits the road has run through other places, and its sections with it.
TEST_F(CarriedWall, IsAsItWasWhenAMistypedRadiusIsPutRight) {
    Build(300, 400);
    const std::string before = Sections();
    // At 1500 the tangents are far longer than the straights they lie on, and at 5 the bend is
    // almost a corner. No EndAxisEdits comes between the two edits, so the earlier state can be
    // restored exactly.
    for (const double mistyped : {1500, 190, 5}) {
        SetRadius(mistyped);
        SetRadius(100);
        EXPECT_EQ(Sections(), before) << mistyped;
        EXPECT_NEAR(Volume(), 120, 1e-6) << mistyped;
    }
}

// The road was saved with it, say, or a section was added in between.
TEST_F(CarriedWall, IsInItsPlaceWhenAMistypedRadiusIsPutRightLater) {
    Build(300, 400);
    const auto ends = Ends();
    for (const double mistyped : {5, 250, 380, 800, 1500}) {
        SetRadius(mistyped);
        // Closes the series, so the list has to find the wall's place from the mistyped state
        // alone. That is why places are compared here and not the whole text.
        list.EndAxisEdits();
        SetRadius(100);
        list.EndAxisEdits();
        EXPECT_NEAR(Ends().first, ends.first, 1e-6) << mistyped << ": " << Sections();
        EXPECT_NEAR(Ends().second, ends.second, 1e-6) << mistyped;
        constexpr double Taper = 5;  // up to the sections beside it, which may be others
        EXPECT_NEAR(Volume(), 120, Taper) << mistyped;
    }
}

TEST_F(CarriedWall, StaysWhenAnEditBeforeItIsUndone) {
    const c_RuMnKrivina* const bend = axis.GetKrivinaAt(1);
    axis.InsertKrivina(bend, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(50, 33), 30, 0, 0), false,
                       true);
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, bend->GetPrev());
    // Built only after the insertion, so the state that Undo returns to knows nothing of this
    // wall. Its places in the plan have to carry it over.
    Build(300, 400);
    const auto ends = Ends();
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_NEAR(Ends().first, ends.first, 1e-6);
    EXPECT_NEAR(Ends().second, ends.second, 1e-6);
}

TEST_F(CarriedWall, KeepsWhatWasAddedToItSinceAnEditThatIsUndone) {
    Build(300, 400);
    const auto ends = Ends();
    const c_RuMnKrivina* const bend = axis.GetKrivinaAt(1);
    axis.InsertKrivina(bend, std::make_unique<c_RuMnKrivLokPreh>(&axis, c_Point2d(50, 33), 30, 0, 0), false,
                       true);
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, bend->GetPrev());
    int next = -1;
    // Looked up after the insertion, so 360 is a station of the changed road and the section isn't
    // the one that stood at 360 before.
    c_RuMnPrProfilDef& withGate = *list.GetAt(list.FindByStac(360, next, 0.001));
    ASSERT_TRUE(withGate.GetProfil().FindTmplElement(type));
    const c_RuMnPrElemTipId gate = road.GetPrElemTipMap().GetOrAddType("Vrata", "VRATA", 1);
    withGate.GetProfil().AddElement(std::make_unique<c_RuMnPrElement>(gate));
    const c_Point2d place = withGate.GetPosition().GetPoint();

    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    // Restoring the earlier sections as they were would move or lose the gate. The section that
    // holds it keeps its place in the plan instead.
    EXPECT_TRUE(withGate.GetPosition().GetPoint().IsEqual(place)) << Sections();
    EXPECT_NEAR(Ends().first, ends.first, 1e-6);
    EXPECT_NEAR(Ends().second, ends.second, 1e-6);
}

// The first section waits before the start then, and another stands there.
TEST_F(CarriedWall, StillBeginsWithTheRoadWhenThatHasLostItsFirstMetres) {
    // Appends one more apex to the axis, so that the former end at (200, 400) becomes a corner
    // that can be given a radius below.
    LayAxis(axis, {{600, 400}});
    const auto change = [&](int index, auto edit) {
        EditCurve(axis, index, edit);
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(index));
    };
    Build(0, 600);
    // Cuts off the first 15 m, and the section that stood at the old start no longer lies on the
    // road.
    change(0, [](c_RuMnKrivLokPreh& start) { start.SetTeme({15, 0}, false); });
    list.SetInterval(30);
    change(2, [](c_RuMnKrivLokPreh& bend) { bend.SetRadij(80, false); });
    int next = -1;
    const int first = list.FindByStac(0, next, 0.001);
    // The new interval and the edit of the far bend both rework the list. A section must be found
    // at station 0 after that, with the wall in it.
    EXPECT_TRUE(first >= 0 && HasWall(first)) << Sections();
}

TEST_F(CarriedWall, RunsOnThroughSectionsThatAreNewOrMoved) {
    Build(0, 600);
    // With the wall in each section the volume equals the length of the road. A new section
    // without it, or a gap at an end, would make it less.
    const auto expectWhole = [&](const char* after) {
        EXPECT_NEAR(Volume(), axis.GetEndStac(), 1e-6) << after << ": " << Sections();
    };
    for (const double interval : {10, 25, 33, 20}) {
        list.SetInterval(interval);
        expectWhole("interval");
        // The regular sections plus one each for the start, the bend's two ends and the end of the
        // road, with a little to spare. More would mean that sections of earlier intervals had
        // been left behind.
        EXPECT_LT(list.GetCount(), axis.GetEndStac() / interval + 5) << interval;
    }
    list.AddNamedAtStac("Most", 33);
    expectWhole("a typed section");
    // Picked 3 m beside the axis, so the section goes to the nearest station, 47.
    list.AddAtPosition(std::nullopt, "", {47, 3}, nullptr);
    expectWhole("a picked section");
    SetRadius(130);
    expectWhole("another radius");
    list.SetAtCurveMainPoints(false);
    list.SetAtCurveMainPoints(true);
    expectWhole("main points");
    MoveApex(road, 2, {200, 391});
    expectWhole("a shorter road");
    list.SetAtCurveMainPoints(false);
    expectWhole("no main points");
    MoveApex(road, 2, {200, 388});
    expectWhole("a shorter road without them");
}

TEST_F(CarriedWall, LetsALayerThatIsTrimmedAtItRunOnBeyondBothItsEnds) {
    const c_RuMnPrElemTipId layerType = road.GetPrElemTipMap().GetOrAddType("Plast", "PLAST", 1);
    Build(300, 400);
    for (c_RuMnPrProfilDef& section : list.Items()) {
        auto layer = std::make_unique<c_RuMnPrElement>(layerType);
        // The layer is trimmed at the wall, and it stands in all sections, unlike the wall.
        layer->AddCommand({.boundaryTypes = {type}});
        section.GetProfil().AddElement(std::move(layer));
    }
    // The stations 290 and 410 lie between a section with the wall and one without. The layer must
    // get there even though what it is trimmed at has no counterpart on one side; 310 lies within
    // the wall.
    for (const double stac : {290, 310, 410})
        EXPECT_TRUE(list.GetAt(list.AddNamedAtStac("", stac))->GetProfil().FindTmplElement(layerType)) << stac;
}

TEST_F(CarriedWall, GoesOnWithALongerRoadOnlyWhereItStandsInAllSections) {
    // Leaves a gap from 201 to 299, which the second half of the test fills. The three ranges
    // don't overlap, so no section gets two walls.
    Build(0, 200);
    Build(300, 600);
    const std::string sections = Sections();
    const double before = Volume(), length = axis.GetEndStac();
    const auto makeLonger = [&] {
        EditCurve(axis, 2, [](c_RuMnKrivLokPreh& end) { end.SetTeme({200, 500}, true); });
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(2));
        EXPECT_NEAR(axis.GetEndStac(), length + 100, 1e-6);
    };
    makeLonger();
    // With a gap in it the wall isn't taken to belong to the whole road, so over the 100 new
    // metres it only tapers off towards the next section.
    EXPECT_LT(Volume(), before + 10) << "only half-way to the next section";
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());

    Build(201, 299);
    c_RuMnPrProfil library(&road);
    // A wall throughout and a library profile throughout must both go on to the new end, the
    // latter as a reference and not as a copy.
    for (c_RuMnPrProfilDef& section : list.Items()) section.GetProfil().AddReferencedProfil(library);
    makeLonger();
    EXPECT_NEAR(Volume(), length + 100, 1e-6) << Sections();
    EXPECT_TRUE(list.GetAt(list.GetCount() - 1)->GetProfil().RefersTo(library));
    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_EQ(Sections(), sections);
    EXPECT_NEAR(Volume(), length, 1e-6);
}

TEST_F(CarriedWall, GoesOnInANewSectionBehindTheLastOneOnlyWhereItStandsInAll) {
    list.SetAtCurveMainPoints(false);
    const auto reachesTo = [&](double stac) {
        // Looks at the last section alone: it has to be at this station and have the wall.
        const int last = list.GetCount() - 1;
        return std::abs(StacAt(last) - stac) < 0.1 && HasWall(last);
    };
    Build(100, 600);
    list.SetInterval(10);
    // The wall is missing before station 100, so the new section at 550, behind the former last
    // one at 540, stays without it.
    EXPECT_FALSE(reachesTo(550)) << Sections();
    Build(0, 600);
    list.SetInterval(6);
    // With the wall in each section it does go on, to 92 * 6 = 552, then to a section added by
    // hand and to the one at the end of the road.
    EXPECT_TRUE(reachesTo(552)) << Sections();
    list.AddNamedAtStac("Most", 555);
    EXPECT_TRUE(reachesTo(555)) << Sections();
    list.SetAtCurveMainPoints(true);
    EXPECT_TRUE(reachesTo(557.08)) << Sections();
}

// Those without the wall go for a while, and it stands in all that are left.
TEST_F(CarriedWall, StaysAwayFromEndsWhereItWasMissing) {
    list.SetAtCurveMainPoints(false);
    const auto endAt = [&](double y) {
        EditCurve(axis, 2, [&](c_RuMnKrivLokPreh& end) { end.SetTeme({200, y}, false); });
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(2));
        // Ends the series each time, so that returning to the old length doesn't count as putting
        // an edit right.
        list.EndAxisEdits();
    };
    // At an interval of 500 only the stations 0 and 500 are left, and at a start of 40 the first
    // section is gone too. Each case then brings the old sections back, and the list must still
    // know that they had no wall. One of them saves and loads in between, so this has to be in the
    // record.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"interval", [&] { list.SetInterval(500), list.SetInterval(20); }},
        {"another interval", [&] { list.SetInterval(500), list.SetInterval(5), list.SetInterval(20); }},
        {"start", [&] { list.SetStartStac(40), list.SetStartStac(0); }},
        {"another day", [&] { list.SetInterval(500), Reopen(), list.SetInterval(20); }},
        {"a shorter road", [&] { endAt(375), endAt(400); }}};
    for (const auto& [name, change] : cases) {
        list.RemoveAll();
        list.AddIntervalDefs();
        Build(40, 520);
        change();
        EXPECT_FALSE(HasWall(0)) << name << ": " << Sections();
        EXPECT_FALSE(HasWall(list.GetCount() - 1)) << name << ": " << Sections();
    }
    Build(0, 600);
    list.SetInterval(6);
    // The counterpart: where the wall did stand at both ends, a new last section gets it.
    EXPECT_TRUE(HasWall(list.GetCount() - 1)) << Sections();
}

TEST_F(CarriedWall, GrowsEvenlyThroughNewSections) {
    const auto profileAt = [&](double stac) -> c_RuMnPrProfil& {
        int next = -1;
        return list.GetAt(list.FindByStac(stac, next, 0.001))->GetProfil();
    };
    const auto build = [&](c_RuMnPrProfil& profile, double right, double height) {
        auto wall = std::make_unique<c_RuMnPrElement>(type);
        wall->AddFixedPoints(std::vector<AcGePoint2d>{{right, 100}, {right, 100 + height}});
        profile.AddElement(std::move(wall));
    };
    // The top of the wall, or the origin if the section has none. The walls all stand at x = 5 or
    // more from the axis, so the two can't be confused.
    const auto cornerAt = [&](double stac) {
        const auto* const wall = profileAt(stac).FindTmplElement(type);
        return wall ? wall->GetLastPoint()->GetPositionRef() : AcGePoint2d();
    };
    build(profileAt(20), 5, 2);
    build(profileAt(40), 6, 4);
    build(profileAt(60), -6, 4);
    c_RuMnPrProfil library(&road);
    build(library, -6, 8);
    profileAt(80).AddReferencedProfil(library);
    list.SetInterval(5);
    // A quarter of the way from (5, 102) to (6, 104). The offset and the height both change in
    // proportion to the station.
    EXPECT_EQ(cornerAt(25), AcGePoint2d(5.25, 102.5));
    EXPECT_EQ(cornerAt(30), AcGePoint2d(5.5, 103));
    // The wall is on the right at 40 and on the left at 60. Evened out it would stand in the
    // middle of the road, so the section between gets none.
    EXPECT_EQ(cornerAt(50), AcGePoint2d()) << "not across the road";
    // Halfway between a wall of 4 m in the section itself and one of 8 m that comes from a
    // referenced profile.
    EXPECT_EQ(cornerAt(70), AcGePoint2d(-6, 106)) << "up to one of a library";
    list.SetInterval(20);
    EXPECT_EQ(cornerAt(40), AcGePoint2d(6, 104));
    int next = -1;
    // The sections in between go again with their interval: a wall that was only worked out from
    // its neighbours doesn't count as the user's.
    EXPECT_EQ(list.FindByStac(30, next, 0.001), -1);
}

// From 1:1.5 at station 20 to 1:4 at 40, however the slope leads up.
TEST_F(CarriedWall, GetsFlatterEvenlyThroughNewSections) {
    using Point = std::unique_ptr<c_RuMnPrElemPoint>;
    const c_RuMnPrElemTipId ground = road.GetPrElemTipMap().GetOrAddType("Zemin", "ZEMIN", 1);
    // The direction is given as (2 run, 2) and not as (run, 1), so that a length other than 1 in
    // the vertical doesn't disturb the interpolation.
    const auto toGround = [&](double run) -> Point {
        return std::make_unique<c_RuMnPrElemPointIntersect>(c_RuMnPrPointReference(type, 1), 2 * run, 2,
                                                            ground);
    };
    const auto toHeight = [&](double run) -> Point {
        auto step = std::make_unique<c_RuMnPrElemPointVector>(c_RuMnPrPointReference(type, 1));
        step->SetDirectionXY(run, 1);
        step->SetDeltaY(3);
        return step;
    };
    // Wraps the first kind of point as the only alternative of a conditional one, where the slope
    // has to be found one level deeper.
    const auto onCondition = [&](double run) -> Point {
        c_RuMnPrElemPointIf_AlternativeArray places;
        places.emplace_back(toGround(run));
        return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
    };
    const auto sectionAt = [&](double stac) {
        int next = -1;
        return list.GetAt(list.FindByStac(stac, next, 0.001));
    };
    // The run for 1 m of height at the slope's last point, taken from the first alternative if
    // that point is conditional. It is 0 where there is no slope.
    const auto runAt = [&](double stac) {
        const c_RuMnPrElement* const slope = sectionAt(stac)->GetProfil().FindTmplElement(type);
        const c_RuMnPrElemPoint* end = slope ? slope->GetLastPoint() : nullptr;
        if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(end))
            end = &*conditional->GetAlternatives().front().point;
        const DirectedPoint* const way = DirectedPoint::Cast(end);
        return way ? way->direction.vector.x / way->direction.vector.y : 0;
    };
    for (const auto& make : {std::function<Point(double)>(toGround), {toHeight}, {onCondition}}) {
        for (const auto& [stac, run] : {std::pair(20, 1.5), {40, 4.}}) {
            auto slope = std::make_unique<c_RuMnPrElement>(type);
            slope->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(5, 100));
            slope->AddPoint(make(run));
            sectionAt(stac)->GetProfil().AddElement(std::move(slope));
        }
        list.SetInterval(5);
        // The run grows by 2.5 over 20 m: 1.5 + 2.5/4 = 2.125 at station 25, and so on.
        for (const auto& [stac, run] : {std::pair(25, 2.125), {30, 2.75}, {35, 3.375}})
            EXPECT_NEAR(runAt(stac), run, 1e-9) << stac;
        // As files have it in which the nearer section's slope went on.
        sectionAt(25)->GetProfil().AddElement(sectionAt(20)->GetProfil().FindTmplElement(type)->Clone());
        // The flag is added to those the section already has. It lets the section go with its
        // interval, although its slope is a plain copy of its neighbour's.
        sectionAt(25)->SetFlags(sectionAt(25)->GetFlags() | PrProfilDefFlag::AtStep);
        list.SetInterval(20);
        // Index 2 is the section at 40 only if the one at 25 has gone.
        EXPECT_EQ(list.GetAt(2), sectionAt(40)) << Sections();
    }
}

// The bend begins at 104, 4 m before the wall gets higher, and then behind that place, at 120.
TEST_F(CarriedWall, KeepsItsHeightUpToABendThatGoesBeyondTheNextSection) {
    SetRadius(96);
    list.EndAxisEdits();
    list.AddNamedAtStac("Higher", 108);
    for (int i = 0; i < list.GetCount(); ++i) {
        auto wall = std::make_unique<c_RuMnPrElement>(type);
        // The wall is 2 m high up to the bend's start at 104 and 3 m high from 108 on; 106
        // separates the two.
        wall->AddFixedPoints(std::vector<AcGePoint2d>{{5, 100}, {5, StacAt(i) < 106 ? 102. : 103.}});
        list.GetAt(i)->GetProfil().AddElement(std::move(wall));
    }
    SetRadius(80);
    // Ends at the first section from 106 on. The bend's section has moved to 120 by now, and must
    // not have left the greater height behind in those before the step.
    for (int i = 0; StacAt(i) < 106; ++i) {
        const c_RuMnPrElement* const wall = list.GetAt(i)->GetProfil().FindTmplElement(type);
        EXPECT_EQ(wall->GetLastPoint()->GetPositionRef().y, 102) << StacAt(i);
    }
}

class SteppedWall : public CarriedWall {
protected:
    // Two rows up to station 60, three from 80 on.
    SteppedWall() {
        const std::vector<AcGePoint2d> corners = {{5, 100}, {5, 102}, {6, 102}, {6, 101}, {7, 101}};
        for (c_RuMnPrProfilDef& section : list.Items()) {
            auto wall = std::make_unique<c_RuMnPrElement>(type);
            // Both forms are made from the same corners, the first three or all five. The number
            // of points is thus enough to tell them apart.
            wall->AddFixedPoints(std::span(corners).first(section.GetPosition().GetStac() < 70 ? 3 : 5));
            section.GetProfil().AddElement(std::move(wall));
        }
    }
    int CornersAt(int index) const {
        const c_RuMnPrElement* const wall = list.GetAt(index)->GetProfil().FindTmplElement(type);
        return wall ? wall->GetPointCount() : 0;
    }
    // The last station with two rows, and the first with three; the wall has no hole.
    std::pair<double, double> Step() const {
        // Assumes that the first section has two rows, as index - 1 is read below. Behind the step
        // each section must have five corners, which also rules out a missing wall.
        int index = 0;
        while (CornersAt(index) == 3) ++index;
        for (int i = index; i < list.GetCount(); ++i) EXPECT_EQ(CornersAt(i), 5) << StacAt(i);
        return {StacAt(index - 1), StacAt(index)};
    }
};

TEST_F(SteppedWall, StepsHalfwayWhereNewSectionsComeBetween) {
    for (int time = 0; time < 2; ++time) {
        list.SetInterval(5);
        // The middle between 60 and 80 is 70. New sections up to there take two rows, and 75 takes
        // three.
        EXPECT_EQ(Step(), std::pair(70., 75.));
        list.SetInterval(20);
        // Done twice because the step would creep along the road if the sections in between left
        // anything behind.
        EXPECT_EQ(Step(), std::pair(60., 80.)) << Sections();
    }
}

// With a radius of r the bend begins at 200 - r. The sections beside the step keep their places in the plan.
TEST_F(SteppedWall, StepsWhereTheSectionAtABendIsNearest) {
    constexpr double Moved = 0.5;  // their stations, where the bend begins before them
    // Radius 122 lets the bend begin at 78, nearer to 80, so that section takes three rows. At 138
    // it begins at 62 and takes two. At 100 and 150 it begins outside the step, which is then from
    // 60 to 80 again.
    for (const auto& [radius, step] : {std::pair(122, std::pair(60, 78)),
                                       {138, {62, 80}},
                                       {100, {60, 80}},
                                       {138, {62, 80}},
                                       {122, {60, 78}},
                                       {150, {60, 80}}}) {
        SetRadius(radius);
        list.EndAxisEdits();
        EXPECT_NEAR(Step().first, step.first, Moved) << radius << ": " << Sections();
        EXPECT_NEAR(Step().second, step.second, Moved) << radius;
    }
}

// The bend begins behind the wall first, and then between its two forms.
TEST_F(SteppedWall, HasNoHoleWhereABendComesToBeginAtItsStep) {
    for (c_RuMnPrProfilDef& section : list.Items())
        if (section.GetPosition().GetStac() > 90) section.GetProfil().RemoveElement(type);
    // The bend's start moves from 100, where the wall had been taken away, to 78. The section
    // there must not arrive empty: it takes the three rows of the form that is nearer.
    SetRadius(122);
    for (int i = 0; i < list.GetCount() && StacAt(i) < 81; ++i)
        EXPECT_EQ(CornersAt(i), StacAt(i) < 70 ? 3 : 5) << StacAt(i) << " of " << Sections();
}

// Walls that begin and end in different sections, on a road whose bends and sections change again and again.
TEST_F(StationList, WallsKeepTheirPlacesThroughAnyChanges) {
    // Default seed, so a trial number in a failure message names the same road and the same
    // changes in the next run.
    std::mt19937 random;
    const auto oneOf = [&](std::initializer_list<double> values) {
        return values.begin()[std::uniform_int_distribution<std::size_t>(0, values.size() - 1)(random)];
    };
    for (int trial = 0; trial < 40 && !HasFailure(); ++trial) {
        list.RemoveAll();
        while (axis.GetCount() > 0) axis.RemoveKrivina(axis.GetLastKrivina(), false);
        LayAxis(axis, {{0, 0}, {500, oneOf({-20, 10})}, {850, 300}, {1300, oneOf({280, 320})}, {1700, 0}},
                200);
        list.SetInterval(20);
        list.SetAtCurveMainPoints(true);
        list.AddIntervalDefs();

        struct Wall {
            c_RuMnPrElemTipId type;
            // Where the wall began and ended in the plan when it was built, which is what the
            // checks go by.
            c_Point2d ends[2];
        };
        std::vector<Wall> walls;
        for (const char* const name : {"A", "B", "C"}) {
            Wall& wall = walls.emplace_back(Wall{road.GetPrElemTipMap().GetOrAddType(name, name, 1), {}});
            // Up to 52 + 13 = 65, which a road of this length with a section every 20 m has
            // without difficulty. A wall may also stand in a single section.
            const int first = static_cast<int>(oneOf({5, 17, 29, 41, 46, 52}));
            const int last = first + static_cast<int>(oneOf({0, 1, 6, 13}));
            for (int i = first; i <= last; ++i)
                list.GetAt(i)->GetProfil().AddElement(std::make_unique<c_RuMnPrElement>(wall.type));
            wall.ends[0] = list.GetAt(first)->GetPosition().GetPoint();
            wall.ends[1] = list.GetAt(last)->GetPosition().GetPoint();
        }
        std::string changes;
        for (int change = 0; change < 12; ++change) {
            const int bend = static_cast<int>(oneOf({1, 2, 3}));
            const double radius = oneOf({120, 180, 220, 300}), interval = oneOf({10, 20, 25, 40});
            // Three of five changes are a new radius, one is an interval and one an undo. An undo
            // with nothing to take back changes nothing, and the checks simply run again.
            if (const double kind = oneOf({0, 0, 0, 1, 2}); kind == 0) {
                // Lives to the end of this branch, so the edit and what the list does in response
                // are taken back in one step.
                const UndoGroup step(UndoKind::ChangeCurve);
                EditCurve(axis, bend, [&](c_RuMnKrivLokPreh& curve) { curve.SetRadij(radius, true); });
                list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(bend));
                changes += FormatText(" R%d=%g", bend, radius);
            } else if (kind == 1) {
                list.SetInterval(interval);
                changes += FormatText(" every %g", interval);
            } else if (c_RuUndoManager::GetInstance()->Undo()) {
                changes += " undo";
            }
            for (const Wall& wall : walls) {
                std::vector<int> sections;
                for (int i = 0; i < list.GetCount(); ++i)
                    if (list.GetAt(i)->GetProfil().FindTmplElement(wall.type)) sections.push_back(i);
                ASSERT_FALSE(sections.empty()) << trial << changes;
                // The sections with the wall must follow each other directly: if the first is 5
                // and the last 8, there have to be four.
                EXPECT_EQ(sections.back() - sections.front() + 1, std::ssize(sections))
                    << trial << changes << ": a hole in " << Sections();
                const int ends[] = {sections.front(), sections.back()};
                for (int i = 0; i < 2; ++i) {
                    c_Point2d foot;
                    double stac = 0;
                    // The road may have moved away from the old place, so the end is compared with
                    // the station of the nearest point on the axis as it is now.
                    axis.GetStacAtPoint(wall.ends[i], foot, stac);
                    constexpr double Drift = 0.5;  // where two walls end close to each other
                    EXPECT_NEAR(list.GetAt(ends[i])->GetPosition().GetStac(), stac, Drift)
                        << trial << changes;
                }
            }
        }
    }
}

// Walls up to an end of the road or within it, and edits of all kinds that follow each other.
TEST_F(StationList, UndoBringsBackEachStepAsItWas) {
    std::mt19937 random;
    const auto upTo = [&](int most) { return std::uniform_int_distribution<int>(0, most)(random); };
    // The names and stations, and for each section the walls in it. Two equal texts mean that an
    // undo has brought back both.
    const auto state = [&] {
        std::string text = Sections();
        for (const c_RuMnPrProfilDef& section : list.Items()) {
            text += '\n';
            for (const char* const name : {"A", "B"})
                if (section.GetProfil().FindTmplElement(road.GetPrElemTipMap().GetOrAddType(name, name, 1)))
                    text += name;
        }
        return text;
    };
    for (int trial = 0; trial < 60 && !HasFailure(); ++trial) {
        list.RemoveAll();
        // Keeps an undo in this trial from reaching back into the trial before it.
        c_RuUndoManager::GetInstance()->Clear();
        while (axis.GetCount() > 0) axis.RemoveKrivina(axis.GetLastKrivina(), false);
        LayAxis(axis, {{0, 0}, {200, 60}, {420, -30}, {600, 40}}, 100);
        list.SetInterval(20);
        list.SetAtCurveMainPoints(true);
        list.AddIntervalDefs();
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
        for (const char* const name : {"A", "B"}) {
            // Half of the walls begin with the road. Half run to its end, by way of 999, which the
            // loop below cuts down to the last section.
            const int first = upTo(1) ? upTo(list.GetCount() - 1) : 0, last = upTo(1) ? first + upTo(9) : 999;
            for (int i = first; i <= std::min(last, list.GetCount() - 1); ++i)
                list.GetAt(i)->GetProfil().AddElement(
                    std::make_unique<c_RuMnPrElement>(road.GetPrElemTipMap().GetOrAddType(name, name, 1)));
        }
        // One entry for each step not yet undone, with the present state at the back. The first
        // entry is the road as laid, so an undo needs at least two.
        std::vector<std::string> states = {state()};
        std::string changes;
        for (int change = 0; change < 12 && !HasFailure(); ++change) {
            const int index = upTo(axis.GetCount() - 1), kind = upTo(9);
            c_RuMnKrivina* const curve = axis.GetKrivinaAt(index);
            if (kind < 3 && states.size() > 1) {
                ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
                // As a road hears of it.
                list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(0));
                changes += " undo";
                states.pop_back();
                EXPECT_EQ(state(), states.back()) << trial << changes;
                continue;
            }
            // Keeps at least two apexes, without which there is no axis.
            if (kind == 3 && axis.GetCount() > 2) {
                changes += FormatText(" -%d", index);
                axis.RemoveKrivina(curve, true);
                list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Removed, curve);
            } else if (kind == 4 && index > 0) {
                changes += FormatText(" +%d", index);
                // Copied before the insertion, which puts another apex in front of this one. The
                // new apex goes halfway between the two in x.
                const c_Point2d apex = *ApexOf(curve), before = *ApexOf(curve->GetPrev());
                axis.InsertKrivina(curve,
                                   std::make_unique<c_RuMnKrivLokPreh>(
                                       &axis, c_Point2d((apex.x + before.x) / 2, 20), 30, 0, 0),
                                   false, true);
                list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, curve->GetPrev());
            } else {
                // Also reached by the kinds above whose condition didn't hold, such as a removal
                // with only two apexes left. The group joins the edit and the update of the list
                // into one step, to match the one state stored for it.
                const UndoGroup step(UndoKind::ChangeCurve);
                // Only an apex between two others has a bend, so an end of the road is moved
                // instead.
                const bool isRadius = kind < 7 && index > 0 && index + 1 < axis.GetCount();
                const double radius = 40 + 20 * upTo(10), x = upTo(60) - 30, y = upTo(40) - 20;
                changes +=
                    isRadius ? FormatText(" R%d=%g", index, radius) : FormatText(" %d by %g,%g", index, x, y);
                const c_Point2d apex = *ApexOf(curve);
                EditCurve(axis, index, [&](c_RuMnKrivLokPreh& edited) {
                    if (isRadius)
                        edited.SetRadij(radius, true);
                    else
                        edited.SetTeme({apex.x + x, apex.y + y}, true);
                });
                list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, curve);
            }
            states.push_back(state());
        }
    }
}

TEST_F(StationList, AUsersOwnSectionKeepsItsPlaceHoweverItWasMade) {
    LayAxis(axis, {{0, 0}, {200, 0}, {200, 400}}, 100);
    list.SetInterval(0);
    // Three ways to come by a section: typed with a station, picked in the plan 3 m beside the
    // axis, and added first and then given another station.
    const int typed = list.AddNamedAtStac("Typed", 300);
    const int picked = list.AddAtPosition("Picked", "", {203, 200}, nullptr);
    list.GetAt(list.AddNamedAtStac("Moved", 310))->SetStac(400);
    // Held by address, since the edit below changes the stations.
    const c_RuMnPrProfilDef* const sections[] = {list.GetAt(typed), list.GetAt(picked),
                                                 list.FindByName("Moved")};
    std::vector<c_Point2d> places;
    for (const c_RuMnPrProfilDef* section : sections) places.push_back(section->GetPosition().GetPoint());
    EditCurve(axis, 1, [](c_RuMnKrivLokPreh& bend) { bend.SetRadij(60, false); });
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(1));
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(sections[i]->GetPosition().GetPoint().IsEqual(places[i])) << sections[i]->GetName();
}

TEST_F(StationList, ARegularSectionThatWasAskedForByHandIsTheUsersOwn) {
    LayStraight(100);
    list.AddIntervalDefs();
    // A regular section already stands there, so none is added. The request makes it the user's
    // own and returns its index; the second time there is nothing left to change, hence -1.
    EXPECT_EQ(list.AddAtPosition(std::nullopt, "", {40, 0}, nullptr), 2);
    EXPECT_EQ(list.AddAtPosition(std::nullopt, "", {40, 0}, nullptr), -1);
    list.SetInterval(50);
    // The section at 40 doesn't fit an interval of 50 and stays because it was asked for.
    EXPECT_EQ(Sections(), "P1@0 P2@40 P3@50 P4@100");
}

TEST_F(StationList, AStretchWithAnotherGroundSourceStaysAsLongAsItWas) {
    LayStraight(200);
    list.AddIntervalDefs();
    // The stations 60 to 120.
    for (const int index : {3, 4, 5, 6}) list.GetAt(index)->SetTerrainFromNearPoints(true);
    // The flag has to be set exactly from one end to the other, and a section must stand at each
    // end, since otherwise the stretch would have become shorter unnoticed.
    const auto expectStretch = [&](double from, double to) {
        for (const c_RuMnPrProfilDef& section : list.Items()) {
            const double stac = section.GetPosition().GetStac();
            EXPECT_EQ(section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints), from <= stac && stac <= to)
                << Sections();
        }
        int next = -1;
        for (const double end : {from, to}) EXPECT_GE(list.FindByStac(end, next, 0.001), 0) << Sections();
    };
    for (const double interval : {50, 20}) {
        list.SetInterval(interval);
        // An interval of 50 has no stations at 60 and 120, so the sections that bound the stretch
        // are kept there.
        expectStretch(60, 120);
    }
    MoveApex(road, 0, {-50, 0});
    // The start moves back by 50 m and the stations grow by as much, while the stretch stays where
    // it was in the plan.
    expectStretch(110, 170);
}

TEST_F(CarriedWall, LeavesAGroundSourceThatBeginsWithACurveWhereThatWas) {
    const auto stretch = [&] {
        std::vector<c_Point2d> places;
        for (const c_RuMnPrProfilDef& section : list.Items())
            if (section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints))
                places.push_back(section.GetPosition().GetPoint());
        return std::pair(places.front(), places.back());
    };
    // The bend leads from 100 to 257.08.
    for (c_RuMnPrProfilDef& section : list.Items())
        if (const double stac = section.GetPosition().GetStac(); stac > 257 && stac < 325)
            section.SetTerrainFromNearPoints(true);
    // The first of them is the section at the bend's end, which would normally follow the bend
    // when the radius changes.
    const auto [first, last] = stretch();
    for (const double radius : {80, 60, 100}) {
        SetRadius(radius);
        // The source of the ground belongs to a place, so the stretch still begins there after the
        // bend's end has moved away.
        EXPECT_TRUE(stretch().first.GetDistanceTo(first) < 0.001) << radius << ": " << Sections();
        EXPECT_TRUE(stretch().second.GetDistanceTo(last) < 0.001) << radius << ": " << Sections();
    }
}

TEST_F(CarriedWall, LeavesAGroundSourceWholeWhereABendComesToEndInIt) {
    for (c_RuMnPrProfilDef& section : list.Items())
        if (const double stac = section.GetPosition().GetStac(); stac > 275 && stac < 345)
            section.SetTerrainFromNearPoints(true);
    // The bend ends at 257.08, 285.62 and, with it, the section there.
    for (const double radius : {150, 100}) {
        SetRadius(radius);
        std::vector<bool> isChosen;
        std::vector<double> places;
        for (const c_RuMnPrProfilDef& section : list.Items()) {
            isChosen.push_back(section.HasFlags(PrProfilDefFlag::TerrainFromNearPoints));
            if (isChosen.back()) places.push_back(section.GetPosition().GetPoint().y);
        }
        const auto first = std::ranges::find(isChosen, true);
        // As many sections with the flag directly behind the first one as there are in all, so no
        // section within the stretch is without it.
        EXPECT_EQ(std::count(first, first + std::ssize(places), true), std::ssize(places)) << Sections();
        // The first section was at station 280, which is 280 - 157.08 = 122.9 in y. At radius 150
        // that place lies beside the arc, hence the tolerance.
        EXPECT_NEAR(places.front(), 122.9, 3) << radius << ": " << Sections();
    }
}

// Deleted apex by apex from where it begins, and laid again from where it ended.
TEST_F(StationList, AUsersOwnSectionsStayWhenTheAxisIsTurnedAgainAndAgain) {
    // A ramp that passes over the middle of its first straight.
    std::vector<c_Point2d> apexes{{0, 0}, {400, 0}, {400, 300}, {200, 300}, {200, -250}};
    LayAxis(axis, apexes, 50);
    std::vector<std::pair<const c_RuMnPrProfilDef*, c_Point2d>> places;
    for (const double stac : {55, 130, 200, 255, 405, 565}) {
        const c_RuMnPrProfilDef* const section = list.GetAt(list.AddNamedAtStac(std::to_string(stac), stac));
        places.emplace_back(section, section->GetPosition().GetPoint());
    }
    for (int turn = 1; turn <= 3; ++turn) {
        // The list hears of each removal, down to the axis with no apex at all, and must not lose
        // the sections that have no road under them meanwhile.
        while (!axis.IsEmpty()) {
            axis.RemoveKrivinaAt(0);
            list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
        }
        std::ranges::reverse(apexes);
        for (const c_Point2d& apex : apexes) {
            // Appends one apex at a time. The axis has a length from the second one on, and
            // sections could settle on it before the rest of the road is there.
            LayAxis(axis, {apex}, 50);
            if (axis.GetCount() == 2) list.EndAxisEdits();  // as when a road is turned round
            list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
        }
        for (const auto& [section, place] : places)
            EXPECT_TRUE(section->GetPosition().GetPoint().IsEqual(place)) << turn << ": " << Sections();
    }
}

// What the user made in a section that the list had made.
struct Work {
    const char* kind;
    void (*make)(c_RuMnPrProfilDef& section);
};

class SectionsWithWork : public StationList, public testing::WithParamInterface<Work> {
protected:
    // Makes the section at this index one with the user's work in it. The tests keep the reference
    // to check later that it is still the same section and not a new one in its place.
    c_RuMnPrProfilDef& WorkAt(int index) {
        GetParam().make(*list.GetAt(index));
        return *list.GetAt(index);
    }
};

TEST_P(SectionsWithWork, StayThroughAnotherIntervalAndAShorterAxis) {
    LayStraight(100);
    list.AddIntervalDefs();
    const c_RuMnPrProfilDef &at40 = WorkAt(2), &at60 = WorkAt(3);
    list.SetInterval(30);
    // The stations 0, 30, 60 and 90, and the kept one at 40. The section at 60 fits the new
    // interval and serves for it.
    EXPECT_EQ(list.GetCount(), 5);
    EXPECT_EQ(list.GetAt(2), &at40);
    EXPECT_EQ(list.GetAt(3), &at60);

    MoveApex(road, 1, {25, 0});
    // Only station 0 fits on 25 m of road. The two with work stay in the list although they lie
    // behind its end.
    EXPECT_EQ(list.GetCount(), 3);
    MoveApex(road, 1, {100, 0});
    EXPECT_EQ(list.GetCount(), 5);
    EXPECT_EQ(list.GetAt(3), &at60);
    EXPECT_TRUE(at60.GetPosition().IsValid());
}

TEST_P(SectionsWithWork, KeepTheirPlaceWhenTheirCurveMovesGoesAndComesBack) {
    LayBend();
    list.SetInterval(0);
    list.SetAtCurveMainPoints(true);
    // Only the start of the bend has work in it. The other end is untouched and shows what happens
    // to a section that may follow its curve.
    const c_RuMnPrProfilDef &start = WorkAt(1), &end = *list.GetAt(2);
    MoveApex(road, 1, {210, 0});
    // One more than before: the section with work stays at 100, and the bend gets a new one where
    // it begins now.
    ASSERT_EQ(list.GetCount(), 5);
    EXPECT_NEAR(start.GetPosition().GetStac(), 100, 1e-9);
    // 210 - 100 tan(92.862° / 2)
    EXPECT_NEAR(list.GetAt(2)->GetPosition().GetStac(), 104.875, 0.001) << "where the bend begins now";
    EXPECT_EQ(list.GetAt(3), &end);

    c_RuMnKrivina* const bend = axis.GetKrivinaAt(1);
    axis.RemoveKrivina(bend, true);
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Removed, bend);
    // The two ends of the road and the section with work, which goes to the foot of its old place
    // on the straight that is left.
    ASSERT_EQ(list.GetCount(), 3);
    c_Point2d foot;
    double stac = 0;
    ASSERT_TRUE(axis.GetStacAtPoint({100, 0}, foot, stac));
    EXPECT_NEAR(start.GetPosition().GetStac(), stac, 1e-9);

    ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, bend);
    ASSERT_EQ(list.GetCount(), 5);
    EXPECT_NEAR(start.GetPosition().GetStac(), 100, 1e-9);
    // The bend's own end is the same object as before the removal and not a new section.
    EXPECT_EQ(list.GetAt(3), &end);
}

TEST_P(SectionsWithWork, StayWhereTheCurveBeganWhenItsRadiusGoesAndComesBack) {
    LayBend();
    list.SetInterval(0);
    list.SetAtCurveMainPoints(true);
    const c_RuMnPrProfilDef& start = WorkAt(1);
    // At radius 0 the bend shrinks to the corner at 200, which has a section beside the kept one
    // at 100. At 100 the bend begins at the kept section again, which serves for it, so there are
    // four both times.
    for (const double radius : {0, 100}) {
        EditCurve(axis, 1, [&](c_RuMnKrivLokPreh& curve) { curve.SetRadij(radius, false); });
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Changed, axis.GetKrivinaAt(1));
        EXPECT_NEAR(start.GetPosition().GetStac(), 100, 1e-6) << radius;
        EXPECT_EQ(list.GetCount(), 4) << radius;
    }
}

TEST_P(SectionsWithWork, StayAtAnEndWhereTheRoadGoesOn) {
    LayAxis(axis, {{0, 0}, {100, 0}});
    list.SetInterval(0);
    list.SetAtCurveMainPoints(true);
    const c_RuMnPrProfilDef &start = WorkAt(0), &end = WorkAt(1);
    // Adds an apex in front of the given one, or at the end for null, in a way that can be undone,
    // and reports it to the list.
    const auto insert = [&](const c_RuMnKrivina* before, const c_Point2d& apex) {
        axis.InsertKrivina(before, std::make_unique<c_RuMnKrivLokPreh>(&axis, apex, 50, 0, 0), false, true);
        c_RuMnKrivina* added = before ? before->GetPrev() : axis.GetLastKrivina();
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Inserted, added);
    };
    // Has no effect while this apex is the end of the road. The bend comes about with the next
    // apex.
    EditCurve(axis, 1, [](c_RuMnKrivLokPreh& curve) { curve.SetRadij(50, false); });
    // The middle of the arc is nearest to the old end: 100 - 50 tan(22.5°) + 50 π / 8.
    insert(nullptr, {200, 100});
    EXPECT_NEAR(end.GetPosition().GetStac(), 98.924, 0.001);
    // All stations grow by 60.
    insert(axis.GetFirstKrivina(), {-60, 0});
    EXPECT_NEAR(start.GetPosition().GetStac(), 60, 1e-9);
    EXPECT_NEAR(end.GetPosition().GetStac(), 158.924, 0.001);

    // Takes back the two insertions. The radius stays, but the apex is an end again and has no
    // arc, so the stations are exactly 0 and 100.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(c_RuUndoManager::GetInstance()->Undo());
        list.UpdateAfterAlignmentChange(&axis, AlignmentChange::Whole, nullptr);
    }
    EXPECT_EQ(list.GetCount(), 2);
    EXPECT_EQ(start.GetPosition().GetStac(), 0);
    EXPECT_EQ(end.GetPosition().GetStac(), 100);
}

TEST_P(SectionsWithWork, KeepTheirPlacesWhenTheRoadBeginsElsewhere) {
    LayStraight(100);
    list.AddIntervalDefs();
    const c_RuMnPrProfilDef& at40 = WorkAt(2);
    MoveApex(road, 0, {-67, 0});
    EXPECT_EQ(list.GetCount(), 9) << "every 20 m up to 167, with one at 107 for 100";
    // 40 + 67. As the nearest to the regular station 100 it stands for that, and no second section
    // is made there.
    EXPECT_EQ(at40.GetPosition().GetStac(), 107);
    MoveApex(road, 0, {50, 0});
    // The road now begins at x = 50, behind the section's place. It waits without a valid position
    // until the road covers it again.
    EXPECT_FALSE(at40.GetPosition().IsValid());
    MoveApex(road, 0, {0, 0});
    EXPECT_EQ(list.GetCount(), 6);
    EXPECT_EQ(at40.GetPosition().GetStac(), 40);
}

// The prefix is left empty, so a test is told from the others by its kind alone. Each entry is
// something by which a section counts as the user's; removing an element is one too, although it
// leaves nothing to see in the profile.
INSTANTIATE_TEST_SUITE_P(
    , SectionsWithWork,
    testing::Values(
        Work{"Name",
             [](c_RuMnPrProfilDef& section) {
                 section.SetName("Most");
                 section.SetFlags(section.GetFlags() | PrProfilDefFlag::NamedByUser);
             }},
        Work{"Description", [](c_RuMnPrProfilDef& section) { section.SetDescription("over the brook"); }},
        Work{"GroundPoint",
             [](c_RuMnPrProfilDef& section) {
                 section.AddTerrainPoint(SurveyPoint({45, 2, 101}));
             }},
        Work{"OwnGround", [](c_RuMnPrProfilDef& section) { section.SetTerrainFromPoints(true); }},
        Work{"Element",
             [](c_RuMnPrProfilDef& section) {
                 section.GetProfil().AddElement(std::make_unique<c_RuMnPrElement>());
             }},
        Work{"Deletion", [](c_RuMnPrProfilDef& section) { section.GetProfil().RemoveElement({}); }}),
    [](const auto& info) { return info.param.kind; });

TEST_F(StationList, AddsAutomaticSectionsAtTheMainPointsOfOtherLines) {
    LayStraight(400);
    c_RuMnAlignment& lane = *road.AddDodatnaOs("Pas");
    LayAxis(lane, {{0, 5}, {200, 5}, {200, 205}}, 100);
    // The lane's bend begins beside station 100 of the road and ends beside 200. The range from
    // 150 to 400 lets only the second through.
    EXPECT_EQ(list.AddAtCurveMainPoints(lane.GetKrivinaAt(1), true, true, 150, 400), 1);
    // Grades of 1 % on both sides and a radius of 1000 give tangents of 10 m. A break names only its start.
    LayGradeLine(road.GetNiveleta(), {{0, 100}, {300, 103}, {400, 102}}, 1000);
    EXPECT_EQ(list.AddAtCurveMainPoints(road.GetNiveleta().GetKrivinaAt(1), false, false, 0, 0), 1);
    // The crest at 300 with tangents of 10 m begins at 290.
    EXPECT_EQ(Sections(), "D1@200 D2@290");
}

TEST_F(StationList, TransitionsGetNoSecondSectionBesideTheirOwn) {
    LayAxis(axis, {{0, 0}, {300, 0}, {500, 200}}, 120, 60);
    list.SetAtCurveMainPoints(true);
    // The two ends of the road and four main points: both ends of each transition. Asking for them
    // again by hand adds nothing, as the places are taken.
    EXPECT_EQ(list.GetCount(), 6);
    EXPECT_EQ(list.AddAtCurveMainPoints(axis.GetKrivinaAt(1), true, false, 0, 0), 0);
}

TEST_F(StationList, ASurveyedSectionStandsWhereItsNearestPointsEncloseTheAxis) {
    LayStraight(100);
    // Both points lie on the left of the axis. With nothing on the other side there is no
    // crossing, and the section is refused.
    const c_RuTrTockaIdArray left{SurveyPoint({40, 20, 101}), SurveyPoint({50, 2, 102})};
    c_RuTrTockaIdArray all = left;
    all.insert(all.begin(), {SurveyPoint({45, -15, 104}), SurveyPoint({52, -2, 103})});

    EXPECT_EQ(list.AddAtAxisCrossing("Levo", "", left), -1);
    EXPECT_EQ(list.AddAtAxisCrossing("T1", "", all), 0);
    // The nearest points on the two sides are (50, 2) and (52, -2), and the line between them
    // meets the axis at 51. The farther points have no influence.
    EXPECT_EQ(Sections(), "T1@51");
    EXPECT_EQ(list.GetAt(0)->GetFlags(), PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromPoints);
    // Distances from the axis, negative on the left and in ascending order, whatever the order in
    // which the points were given.
    EXPECT_EQ(list.GetAt(0)->GetTerrainPoints().GetParams(), (std::vector<double>{-20, -2, 2, 15}));
}

TEST_F(StationList, RedrawRecordsKnowTheirSectionOnlyWhileItLives) {
    LayStraight(20);
    list.AddIntervalDefs();
    c_RuMnPrecniToRedrawList drawn;
    for (const int index : {0, 1, 0}) drawn.emplace_back(list.GetAt(index), c_Transform2d{0, 0, 1, 1});
    // The first section was drawn twice, and both records of it go.
    drawn.RemoveById(list.GetAt(0));
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_EQ(drawn[0].GetProfilDef(), list.GetAt(1));

    list.RemoveAt(1);
    // The record outlives its section and has to say so, instead of handing out a pointer to
    // something deleted.
    EXPECT_EQ(drawn[0].GetProfilDef(), nullptr);
}

}  // namespace
