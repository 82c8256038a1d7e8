/*
 * Checks how far a curve's widening moves the edges of the road, and how its record and additional
 * axes live along with the road. The tests lay a road with a bend, set inner and outer values for
 * a curve and have the axes rebuilt, through Widen or through UpdateExtents of the alignment.
 * ExpectEdges then reads the edges from the sections. A side without widening is 3.5 m wide in all
 * but the four-lane case, so the expected numbers are 3.5 plus a share of the widening.
 */
#include "road/widening/Widening.h"

#include "alignment/polylines/OffsetProfile.h"
#include "design/objects/DesignClipboard.h"
#include "tests/CompoundBend.h"
#include "tests/road/PlacedRoad.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

using std::numbers::pi;

namespace {

constexpr double Millimetre = 0.001;
const std::vector<c_Point2d> LeftBend{{0, 0}, {300, 0}, {300, 300}};

// The axes are built from the record that the road holds for the curve, so it is looked up after
// setting. The lookup is dereferenced unchecked: the values must leave a record.
const c_RuRdRazsiritev& Widen(const TestRoad& site, const WideningValues& values) {
    site.Road().SetRazsiritev(site.Curve(1), values);
    const c_RuRdRazsiritev& widening = *site.Road().GetRazsiritve().FindRazsiritev(&site.Curve(1));
    site.Road().BuildRazsiritevOsi(widening, site.Curve(1));
    return widening;
}

// Points 2 and 3 of the asphalt are its left and right edge. Both widths are given as positive
// numbers, though x is negative on the left.
void ExpectEdges(const PlacedRoad& site, double stac, double left, double right) {
    EXPECT_NEAR(site.Asphalt(stac, 2).x, -left, Millimetre) << "at " << stac;
    EXPECT_NEAR(site.Asphalt(stac, 3).x, right, Millimetre) << "at " << stac;
}

}  // namespace

TEST(Widening, GrowsSmoothlyAlongTheTransitionsAtEveryHeading) {
    for (const double heading : Headings) {
        for (const double turn : {1, -1}) {
            SCOPED_TRACE(testing::Message() << heading << " degrees, turn " << turn);
            PlacedRoad site(heading, {{0, 0}, {300, 0}, {300, 300 * turn}}, 100, 30);
            Widen(site, {0.8, 0.4});
            // 4 u^3 - 3 u^4 at a third, a half and two thirds.
            for (const auto& [way, share] : {std::pair(-1, 0.0),
                                             {10, 1. / 9},
                                             {15, 5. / 16},
                                             {20, 16. / 27},
                                             {30, 1},
                                             {31, 1},
                                             {90, 1}}) {
                // Halfway along the 30 m transition the share is 5/16, so the inner edge lies at
                // 3.75 m and the outer one at 3.625 m.
                const double inner = 3.5 + 0.8 * share, outer = 3.5 + 0.4 * share;
                // Measured inwards from both ends, so -1 still lies on the straight, where nothing
                // is added.
                for (const double stac : {site.Curve(1).GetStac() + way, site.Curve(1).GetEndStac() - way})
                    ExpectEdges(site, stac, turn > 0 ? inner : outer, turn > 0 ? outer : inner);
            }
        }
    }
}

TEST(Widening, GrowsEvenlyOrStepsWhereThereIsNoTransition) {
    // A right angle with a radius of 100 m takes 100 m of tangent, so the arc begins at station
    // 200 and is 50 pi long.
    constexpr double ArcEnd = 200 + 50 * pi;
    for (const double heading : Headings) {
        SCOPED_TRACE(heading);
        PlacedRoad site(heading, LeftBend, 100);
        // A run has a length and the ratio of its part within the arc to that outside. With 0:1
        // its 20 m lie before the arc, from 180 to 200, and 185 has a quarter of the metre.
        // Without an exit run the width drops at once where the arc ends.
        Widen(site, {1, 0, {20, 0, 1}, {}});
        for (const auto& [stac, left] :
             {std::pair(179.0, 3.5), {185, 3.75}, {200, 4.5}, {ArcEnd - 0.1, 4.5}, {ArcEnd + 0.1, 3.5}})
            ExpectEdges(site, stac, left, 3.5);

        // It grows along the axis, also where that bends: from 15 m before the arc to 5 m into it.
        Widen(site, {1, 0, {20, 1, 3}, {20, 1, 3}});
        // These are the middles of the runs, which reach 5 m into the arc and 15 m out of it. Two
        // metres within the arc, 17 of the 20 m are done, hence 4.35.
        for (const double stac : {195.0, ArcEnd + 5}) ExpectEdges(site, stac, 4, 3.5);
        for (const double stac : {202.0, ArcEnd - 2}) ExpectEdges(site, stac, 4.35, 3.5);
        for (const double stac : {205.0, 280.0, ArcEnd - 5}) ExpectEdges(site, stac, 4.5, 3.5);
        // Widening the same curve again doesn't pile up axes or points.
        EXPECT_EQ(site.Road().GetDodatnaOsCount(), 2);
        EXPECT_EQ(site.Road().GetDodatnaOsElementPoints().size(), 2u);
    }
}

TEST(Widening, AddsToTheEdgeOfAllLanes) {
    PlacedRoad site(0, LeftBend, 100);
    site.Road().ChangeNastavitve()->SetInt(Setting::LaneCount, 4);
    // The half metre is added once to the side's 7 m, not once for each lane.
    Widen(site, {0.5, 0});
    ExpectEdges(site, 280, 7.5, 7);
}

TEST(Widening, IsCutOffAtTheStartOfTheAxisAndStaysWithinAShortArc) {
    // The arc begins at station 10, so a run of 40 m would start at -30. The part before the axis
    // is cut off and the rest isn't squeezed: station 2 is 32 m into the run and has 0.8 of the
    // metre.
    PlacedRoad site(0, {{190, 0}, {300, 0}, {300, 300}}, 100);
    Widen(site, {1, 0, {40, 0, 1}, {}});
    ExpectEdges(site, 2, 4.3, 3.5);

    // Two runs of 100 m don't fit into an arc of 157 m. Unshortened, the first would have reached
    // only about 4.29 m in the middle, where the full width is expected.
    Widen(site, {1, 0, {100, 1, 0}, {100, 1, 0}});
    ExpectEdges(site, 10 + 25 * pi, 4.5, 3.5);
}

TEST(Widening, FollowsALoopOfThreeQuarters) {
    PlacedRoad site(0, {{-100, 0}, {20, -80}});
    c_Arc2d loop;
    // Three quarters of a circle, from (0, 0) round to (-40, 40), where it heads straight down.
    // The last apex is therefore moved to x = -40, onto that tangent.
    loop.Set(site.At(0, 40), 40, 1.5 * pi, pi, c_Arc2d::CounterClockwise);
    site.MoveApex(1, site.At(-40, -80));
    site.Road().GetOs().InsertKrivinaLokPreh(&site.Curve(1), loop, TransitionType::Clothoid, 0, 0);
    ASSERT_NEAR(site.Curve(1).GetLength(), 60 * pi, 1e-6);
    const c_RuRdRazsiritev& widening = Widen(site, {1.5, 0});
    const std::string name = "RazsiritevOsLeva_" + std::to_string(widening.GetId().GetId() + 1);
    ASSERT_TRUE(site.Road().FindDodatnaOs(name));
    // The widened edge runs 40 - 3.5 - 1.5 = 35 m from the centre. Its steps of 1.5 m at both ends
    // count in its length.
    EXPECT_NEAR(site.Road().FindDodatnaOs(name)->GetEndStac(), 1.5 + 35 * 1.5 * pi + 1.5, Millimetre);
}

TEST(Widening, LeadsFromArcToArcWhereNoStraightLiesBetween) {
    for (const double turn : {1, -1}) {
        SCOPED_TRACE(turn);
        PlacedRoad site(0, {{-200, 0}, {378.277, 372.616 * turn}});
        InsertCompoundBend(site, site.At(0, 0), turn);
        // The transition between the arcs is the entry of the second curve, so it begins at the
        // joint.
        const double joint = site.Curve(1).GetEndStac(), length = site.Curve(2).GetDolzinaPrehodnice1();
        const auto expectInner = [&](double stac, double width) {
            ExpectEdges(site, stac, turn > 0 ? width : 3.5, turn > 0 ? 3.5 : width);
        };
        site.Road().SetRazsiritev(site.Curve(1), {0.8, 0});
        site.Road().SetRazsiritev(site.Curve(2), {1.2, 0});
        site.Road().GetOs().UpdateExtents(&site.Curve(2));
        for (const auto& [stac, width] : {std::pair(joint - 1, 4.3),
                                          {joint, 4.3},
                                          {joint + length / 2, 4.3 + 0.4 * 5 / 16},
                                          {joint + length, 4.7},
                                          {joint + length + 1, 4.7}})
            expectInner(stac, width);

        // To one that isn't widened it leads too.
        site.Road().SetRazsiritev(site.Curve(2), {});
        site.Road().GetOs().UpdateExtents(&site.Curve(2));
        expectInner(joint, 4.3);
        // Growth is reckoned from the narrower end, here the far one. That gives 3.75 m halfway;
        // from the joint it would be 4.05 m.
        expectInner(joint + length / 2, 3.5 + 0.8 * 5 / 16);
        expectInner(joint + length + 1, 3.5);
    }
}

TEST(Widening, IsWholeWhereTheAxisBeginsOrEndsWithinAnArc) {
    for (const double heading : Headings) {
        SCOPED_TRACE(heading);
        PlacedRoad site(heading, {{0, 0}, {200, 0}});
        c_RuMnAlignment& axis = site.Road().GetOs();
        const c_Arc2d arc(site.At(0, 0), site.At(100 * std::sqrt(2), 200 - 100 * std::sqrt(2)),
                          site.At(200, 200));
        axis.InsertKrivinaLokPreh(nullptr, arc, TransitionType::Clothoid, 0, 0);
        // The arc was appended behind the two apexes, so removing the first one twice leaves it as
        // the whole axis, 100 pi long.
        axis.RemoveKrivinaAt(0);
        axis.RemoveKrivinaAt(0);
        site.GradeLine({{site.Road().GetOsEndStac(), 100}});
        site.Road().SetRazsiritev(site.Curve(0), {1, 0});
        axis.UpdateExtents(&site.Curve(0));
        for (const double stac : {0.0, 5.0, 150.0, 100 * pi}) ExpectEdges(site, stac, 4.5, 3.5);
    }
}

// Its ends are typed to the millimetre.
TEST(Widening, IsWholeWhereTheArcBeginsAndEndsWithTheAxisButForAHair) {
    // The arc would begin at x = 100. A positive hair leaves a tiny straight at both ends, a
    // negative one makes the tangents too short by as much.
    for (const double hair : {0.0004, 0.001, 0.01, -0.001, -0.01}) {
        SCOPED_TRACE(hair);
        PlacedRoad site(0, {{100 - hair, 0}, {200, 0}, {200, 100 + hair}}, 100);
        site.Road().SetRazsiritev(site.Curve(1), {1, 0});
        site.Road().GetOs().UpdateExtents(&site.Curve(1));
        for (const double stac : {0.0, 50.0, site.Road().GetOsEndStac()}) ExpectEdges(site, stac, 4.5, 3.5);
    }
}

TEST(Widening, GivesItsOffsetsAlongTheStations) {
    TestRoad site;
    site.Axis(LeftBend, 100, 30);
    c_RuMnStacFlagPolyline left, right;
    EXPECT_FALSE(site.Road().GetRazsiritevLines(&site.Curve(1), left, right));
    Widen(site, {0.8, 0});
    ASSERT_TRUE(site.Road().GetRazsiritevLines(&site.Curve(1), left, right));
    // The outer side isn't widened, so its line is empty although the call succeeds.
    EXPECT_EQ(right.numVerts(), 0);
    c_PolyLine2d line;
    AppendAcDbPolylineVertices(left, line);
    for (const auto& [way, offset] : {std::pair(0, 0.0), {15, -0.25}, {60, -0.8}})
        for (const double stac : {site.Curve(1).GetStac() + way, site.Curve(1).GetEndStac() - way}) {
            double found = 0;
            EXPECT_EQ(line.GetYAtX(stac, found), 0);
            EXPECT_NEAR(found, offset, 1e-9) << stac;
        }
}

TEST(Widening, OfAPastedRoadStillOwnsItsAxes) {
    TestRoad site;
    site.Axis(LeftBend, 100, 30);
    Widen(site, {0.8, 0});
    const std::string& edge = site.Road().GetDodatneOsi().front()->GetName();
    const auto lineInSections = site.Road().GetPrElemTipMap().GetOrAddType(edge, "PROS_" + edge, 0);
    ASSERT_TRUE(site.Road().CopyToClipboard());
    c_RuRdRoadObject* copy = ToRoadObject(PasteDesignObject(site.RootFolder()));
    ASSERT_TRUE(copy);
    copy->EnsureRazsiritveOsi();
    EXPECT_EQ(copy->GetDodatnaOsCount(), 2);
    // The name is asked of the copy, and must lead to the same number as in the original.
    const auto* line = copy->GetPrElemTipMap().FindByName(copy->GetDodatneOsi().front()->GetName());
    ASSERT_TRUE(line) << "by which elements that were drawn from the edge find it";
    EXPECT_EQ(line->id.number, lineInSections.number);

    copy->SetRazsiritev(*copy->GetOs().GetKrivinaAt(1), {});
    EXPECT_EQ(copy->GetDodatnaOsCount(), 0);
    EXPECT_TRUE(copy->GetDodatnaOsElementPoints().empty());
}

TEST(WideningRecords, DropWhatWidensNothingButInTheOldLayout) {
    TestRoad site;
    site.Axis(LeftBend, 100);
    const WideningValues values{0, 0.3, {1, 2, 3}, {4, 5, 6}};
    RecordWriter now, old;
    {
        c_RuRdRazsiritveList list;
        list.SetRazsiritev(&site.Curve(0), {});
        list.SetRazsiritev(&site.Curve(1), values);
        list.Save(now);
        list.SaveOld(old);
    }
    c_RuRdRazsiritveList read;
    RecordReader in(now.Data()), oldIn(old.Data()),
        cut(std::string_view(now.Data()).substr(0, now.Size() - 1));
    // A record that is one byte short is refused, and the same list can still be loaded
    // afterwards.
    EXPECT_FALSE(read.Load(cut));
    ASSERT_TRUE(read.Load(in));
    EXPECT_FALSE(read.FindRazsiritev(&site.Curve(0)));
    EXPECT_EQ(read.FindRazsiritev(&site.Curve(1))->GetValues(), values);

    ASSERT_TRUE(read.LoadOld(oldIn));
    // The old layout keeps the curve without widening, but not the runs, which come back as
    // defaults.
    EXPECT_TRUE(read.FindRazsiritev(&site.Curve(0)));
    EXPECT_EQ(read.FindRazsiritev(&site.Curve(1))->GetValues(), (WideningValues{0, 0.3}));
}
