/*
 * Checks how an additional lane beside a road is shaped, laid, reported and stored. A test places
 * a lane by its start station and its lengths, then compares the outline in plan, the asphalt edge
 * in the cross-sections, a status, the printed output or a record with values worked out by hand.
 * The helpers make left and right alike, by turning offsets so that outward is positive. Expected
 * offsets start from the road's own edge, which is 3.5 m from the axis, and add the lane's width
 * at that station. The later tests cover old records, edits of the axis, and roads that pass close
 * to themselves.
 */
#include "road/lanes/AdditionalLane.h"

#include "platform/database/entities/Polylines.h"
#include "road/sections/SectionProblems.h"
#include "road/widening/Widening.h"
#include "tests/road/PlacedRoad.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

// Lengths here are in metres; this is the tolerance of most edge checks.
constexpr double Millimetre = 0.001;
const std::vector<c_Point2d> Straight{{0, 0}, {200, 0}};

// Each taper is the 13 m of a triangle 5 : 12 : 13, so a fillet's radius is five times its tangent.
LaneParameters Bay(const LaneFillet& fillet = {}) {
    // The lane is 5 m wide, with 12 m of taper, 30 m at full width and 12 m of taper. Laid at
    // station 65 its corners are at 65, 77, 107 and 119. The same fillet goes to all four corners.
    return {5, 12, 30, 12, {fillet, fillet, fillet, fillet}};
}

// The reference returned is to the lane held by the road, so later changes through it, such as
// SetFillet, act on the road itself.
c_RuRdDodatniPas& AddLane(const TestRoad& site, Side side, double stac, const LaneParameters& parameters) {
    c_RuRdDodatniPas& lane = site.Road().AddDodatniPas(side);
    lane.SetParameters({&site.Road().GetOs(), stac, true}, parameters);
    return lane;
}

LaneStatus Outline(const TestRoad& site, Side side, c_RuRdDodatniPas& lane, AcDbPolyline& outline) {
    LaneStatus status{};
    const bool isBuilt = site.Road().BuildDodatniPasPolyline(outline, side, lane, status);
    // The returned flag and the status must agree in every use of this helper, also when a test
    // expects a refusal.
    EXPECT_EQ(isBuilt, status == LaneStatus::Built);
    return status;
}

double OuterEdge(const PlacedRoad& site, Side side, double stac) {
    // Point 4 is the left outer edge and point 5 the right one. Left offsets are negative in a
    // section, so the sign makes both sides comparable with one positive number.
    return OutwardSign(side) * site.Asphalt(stac, side == Side::Left ? 4 : 5).x;
}

}  // namespace

TEST(AdditionalLane, HasTheSameOutlineOnBothSidesAtEveryHeading) {
    const std::vector<c_Point2d> sharp{{65, 3.5}, {77, 8.5}, {107, 8.5}, {119, 3.5}};
    // Each corner becomes two points, 2.6 m from it along both lines. On the taper that is 2.6 *
    // 12/13 = 2.4 m along and 2.6 * 5/13 = 1 m out, so the corner at (65, 3.5) gives (62.4, 3.5)
    // and (67.4, 4.5).
    const std::vector<c_Point2d> round{{62.4, 3.5},  {67.4, 4.5},  {74.6, 7.5},  {79.6, 8.5},
                                       {104.4, 8.5}, {109.4, 7.5}, {116.6, 4.5}, {121.6, 3.5}};
    for (const double heading : Headings) {
        PlacedRoad site(heading, Straight);
        site.Sections(130);
        for (const Side side : BothSides) {
            // A tangent of 2.6 and a radius of 13 describe the same arc, so both must give the
            // rounded outline; the empty fillet gives the sharp one.
            for (const LaneFillet& fillet : {LaneFillet{}, {false, 0, 2.6}, {true, 13, 0}}) {
                SCOPED_TRACE(testing::Message() << heading << " " << int(side) << " " << fillet.byRadius);
                c_RuRdDodatniPas& lane = AddLane(site, side, 65, Bay(fillet));
                AcDbPolyline outline;
                ASSERT_EQ(Outline(site, side, lane, outline), LaneStatus::Built);
                const std::vector<c_Point2d>& expected = fillet.IsSharp() ? sharp : round;
                ASSERT_EQ(outline.numVerts(), std::ssize(expected));
                // In plan, left of the axis is positive, the opposite of the sections, hence the
                // minus before the outward sign.
                for (int i = 0; i < outline.numVerts(); ++i)
                    EXPECT_TRUE(
                        IsAt(outline.pointAt(i), site.At(expected[i].x, -OutwardSign(side) * expected[i].y)));
                if (fillet.IsSharp()) continue;
                // Building the outline also fills in whichever of the two values was not given, so
                // both can be read back from the lane afterwards.
                for (const LaneFillet& found : lane.GetParameters().fillets) {
                    EXPECT_NEAR(found.radius, 13, 1e-6);
                    EXPECT_NEAR(found.tangent, 2.6, 1e-6);
                }
            }
        }
    }
}

TEST(AdditionalLane, WidensTheSectionsWithItsOwnCrossFall) {
    for (const double heading : Headings) {
        SCOPED_TRACE(heading);
        PlacedRoad site(heading, Straight);
        LaneParameters own = Bay({true, 13, 0});
        // Only the right lane gets a cross-fall of its own. The left one goes on with the slope of
        // the road beside it, so the two sides test both ways.
        own.hasCrossFall = true;
        own.crossFall = -4;
        AddLane(site, Side::Left, 65, Bay({true, 13, 0}));
        AddLane(site, Side::Right, 65, own);
        site.Road().UpdateDodatniPasOsi();
        // The numbers in the axis names run on across the sides, the left lane having been added
        // first.
        EXPECT_TRUE(site.Road().FindDodatnaOs("DodatniPasOsLeva_2"));
        EXPECT_TRUE(site.Road().FindDodatnaOs("DodatniPasOsDesna_3"));

        // 3 m from its tangent point, an arc of radius 13 stands off by 13 - sqrt(160).
        const double off = 13 - std::sqrt(160);
        // The arcs touch the straight edges at 62.4, 79.6, 104.4 and 121.6, and the stations next
        // to corners are 3 m inside those points. Station 71 is the middle of the taper, at 3.5 +
        // 2.5 = 6. The first pair is written out because it fixes the type of the whole list.
        for (const Side side : BothSides)
            for (const auto& [stac, offset] : {std::pair(60.0, 3.5),
                                               {65.4, 3.5 + off},
                                               {71, 6},
                                               {76.6, 8.5 - off},
                                               {90, 8.5},
                                               {107.4, 8.5 - off},
                                               {118.6, 3.5 + off},
                                               {125, 3.5}})
                EXPECT_NEAR(OuterEdge(site, side, stac), offset, Millimetre) << stac;
        // The road falls 2.5 % towards the left, so the left lane continues down to 99.7875 at 8.5
        // m.
        EXPECT_NEAR(site.Asphalt(90, 4).y, 100 - 8.5 * 0.025, 1e-6);
        // On the right the road rises to 100.0875 at its own edge, and only the 5 m of the lane
        // fall at 4 %, which gives 99.8875.
        EXPECT_NEAR(site.Asphalt(90, 5).y, 100 + 3.5 * 0.025 - 5 * 0.04, 1e-6);
    }
}

// A lane is measured from the edge of the widened road, not from the normal edge. On the inside of
// this left-hand curve the edge is 3.5 + 0.8 + 5 = 9.3 m out, while the right side, without
// widening, stays at 8.5.
TEST(AdditionalLane, KeepsItsWidthBesideAWidenedCurve) {
    for (const double heading : {0, 233}) {
        for (const LaneFillet& fillet : {LaneFillet{}, {false, 0, 2.6}, {true, 13, 0}}) {
            SCOPED_TRACE(testing::Message() << heading << " " << fillet.tangent << " " << fillet.radius);
            PlacedRoad site(heading, {{0, 0}, {300, 0}, {300, 300}}, 100, 30);
            site.Road().SetRazsiritev(site.Curve(1), {0.8, 0});
            LaneParameters shape = Bay(fillet);
            // With this length the lane is at full width from 162 to 282, which takes it from the
            // straight well into the curve.
            shape.fullWidthLength = 120;
            for (const Side side : BothSides) AddLane(site, side, 150, shape);
            site.Road().UpdateDodatniPasOsi();
            for (const double stac : {170, 220, 240, 251, 275}) {
                EXPECT_NEAR(OuterEdge(site, Side::Left, stac), stac < 180 ? 8.5 : 9.3, Millimetre) << stac;
                EXPECT_NEAR(OuterEdge(site, Side::Right, stac), 8.5, Millimetre) << stac;
            }
            EXPECT_NEAR(OuterEdge(site, Side::Right, 200), 8.5, Millimetre);
            // The lane ended at 294 and its last arc at 296.6, so only the widening is left here:
            // 3.5 + 0.8.
            EXPECT_NEAR(OuterEdge(site, Side::Left, 300), 4.3, Millimetre);
        }
    }
}

// A lane of the road is 3.5 m wide. A line outside of that leaves it so.
TEST(AdditionalLane, LiesBesideAnEdgeThatIsBoundToALine) {
    // The lane starts from the bound line only while that lies inside the normal edge. A line at
    // 2.75 puts the lane's edge at 7.75, but a line at 4.5 leaves it at 8.5 and not at 9.5.
    for (const auto& [line, laneEdge] : {std::pair(2.75, 2.75), {4.5, 3.5}}) {
        SCOPED_TRACE(line);
        PlacedRoad site(0, Straight);
        LayAxis(*site.Road().AddDodatnaOs("Church"), {site.At(-10, line), site.At(210, line)});
        AddDodatnaOsElementPoint(
            *site.Road().ChangeDodatnaOsElementPoints(), "Church", AdditionalLine::Axis,
            {site.Road().GetPrElemTipMap().FindByName("ASFALT")->id, PointId::SecondWideningEdge.left},
            ElementPointMode::User);
        AddLane(site, Side::Left, 65, Bay());
        site.Road().UpdateDodatniPasOsi();
        // Stations 30 and 150 lie before and after the lane, where the edge must follow the line
        // again.
        for (const auto& [stac, edge] : {std::pair(30, line), {90, laneEdge + 5}, {150, line}})
            EXPECT_NEAR(-site.Asphalt(stac, PointId::SecondWideningEdge.left).x, edge, Millimetre) << stac;
    }
}

// The whole lane lies in the curve, and its width must grow evenly by station on the inner and the
// outer side alike. Ten metres into the 40 m taper it is 3 * 10/40 = 0.75 m wide, so the edge is
// at 4.25.
TEST(AdditionalLane, GrowsEvenlyAlongACurveOnBothSides) {
    for (const LaneFillet& fillet : {LaneFillet{}, {false, 0, 5}, {true, 50, 0}}) {
        SCOPED_TRACE(testing::Message() << fillet.tangent << " " << fillet.radius);
        PlacedRoad site(37, {{0, 0}, {300, 0}, {300, 300}}, 100);
        for (const Side side : BothSides) {
            AddLane(site, side, 210, {3, 40, 50, 40, {fillet, fillet, fillet, fillet}});
            site.Road().UpdateDodatniPasOsi();
            // The stations keep clear of the arcs. The longest tangent is 5 m, so the outermost
            // arcs reach from about 205 to 345, and 203 and 347 must still show the bare road.
            for (const auto& [stac, offset] : {std::pair(203, 3.5),
                                               {220, 4.25},
                                               {230, 5},
                                               {240, 5.75},
                                               {275, 6.5},
                                               {310, 5.75},
                                               {330, 4.25},
                                               {347, 3.5}})
                EXPECT_NEAR(OuterEdge(site, side, stac), offset, 2 * Millimetre) << int(side) << " " << stac;
        }
    }
}

// A lane with no taper at an end of the road must have its full width in the very first or last
// section, although its own end may miss the road's end by a fraction.
TEST(AdditionalLane, HasItsWidthWhereItBeginsOrEndsWithTheRoad) {
    // Also when it would go on, and when it ends at the station that is shown as the end.
    PlacedRoad site(37, {{0, 0}, {199.9997, 0}});
    const struct {
        double start;
        LaneParameters shape;
        std::vector<std::pair<double, double>> offsets;
    } cases[] = {
        {0, {3, 0, 60, 20, {}}, {{0, 6.5}, {40, 6.5}, {70, 5}, {100, 3.5}}},
        {0, {3, 20, 60, 20, {{true, 13, 0}}}, {{0, 3.5}, {10, 5}, {40, 6.5}}},
        {140, {3, 20, 40, 0, {}}, {{130, 3.5}, {150, 5}, {180, 6.5}, {199.9997, 6.5}}},
        {140, {3, 20, 80, 20, {}}, {{150, 5}, {199.9997, 6.5}}},
        {140, {3, 20, 30, 20, {}}, {{190, 6.5}, {199.9997, 5}}},
        // The road's ends were moved a little since.
        {0.3, {3, 0, 60, 20, {}}, {{0, 6.5}, {40, 6.5}}},
        {140, {3, 20, 39.6, 0, {}}, {{180, 6.5}, {199.9997, 6.5}}},
    };
    for (const Side side : BothSides) {
        for (const auto& [start, shape, offsets] : cases) {
            c_RuRdDodatniPas& lane = AddLane(site, side, start, shape);
            site.Road().UpdateDodatniPasOsi();
            for (const auto& [stac, offset] : offsets)
                EXPECT_NEAR(OuterEdge(site, side, stac), offset, Millimetre) << start << " " << stac;
            // Each case needs the side to itself, or its edge would mix with that of the case
            // before. The axis goes first because it is found by the id of the lane, and RemoveAt
            // then takes the lane away.
            site.Road().RemoveDodatniPasOs(side, lane.GetId());
            site.Road().ChangeDodatniPasovi(side)->RemoveAt(0);
        }
    }
}

TEST(AdditionalLane, IsThereAsFarAsTheGradeLineReaches) {
    PlacedRoad site(0, Straight);
    AddLane(site, Side::Left, 65, Bay());
    site.Road().UpdateDodatniPasOsi();
    // Nothing is laid anew by the test after the edit, so the edge has to follow the grade line by
    // itself. The end at 80 takes the lane away at station 100, and the end at 150 must bring it
    // back.
    for (const auto& [end, offset] : {std::pair(200, 8.5), {80, 3.5}, {150, 8.5}}) {
        EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1,
                                     [&](auto& last) { last.SetStac(end, true); });
        EXPECT_NEAR(OuterEdge(site, Side::Left, 100), offset, Millimetre) << end;
    }
}

// The lane starts in the middle of a transition, where its edge has to leave the road's edge
// without a step. At 0.2 mm past the start the taper adds less than a thousandth of a millimetre *
// 100, so 3.5 still holds.
TEST(AdditionalLane, HasNoWidthWhereItLeavesATransition) {
    PlacedRoad site(37, {{0, 0}, {300, 0}, {300, 300}}, 100, 100);
    const double start = site.Curve(1).GetStac() + 60.3;
    for (const Side side : BothSides) AddLane(site, side, start, Bay());
    site.Road().UpdateDodatniPasOsi();
    for (const Side side : BothSides) {
        for (const double way : {0.0, 0.0002})
            EXPECT_NEAR(OuterEdge(site, side, start + way), 3.5, Millimetre);
        EXPECT_NEAR(OuterEdge(site, side, start + 25), 8.5, 2 * Millimetre);
    }
}

TEST(AdditionalLane, SaysWhichCornerHasNoRoom) {
    PlacedRoad site(37, Straight);
    const auto statusOf = [&](double stac, const LaneParameters& shape) {
        // Each call adds one more lane at the same place and none is removed. The outline is that
        // of the given lane alone, so the earlier ones do not change the status.
        AcDbPolyline outline;
        return static_cast<int>(Outline(site, Side::Right, AddLane(site, Side::Right, stac, shape), outline));
    };
    for (int corner = 0; corner < 4; ++corner) {
        LaneParameters shape = Bay();
        // A radius of 70 needs a tangent of 14 m, which is 1 m longer than the 13 m taper. A
        // radius without room gives 4 plus the corner's index, a tangent without room 8 plus the
        // index.
        shape.fillets[corner] = {true, 70, 0};
        EXPECT_EQ(statusOf(65, shape), 4 + corner);
        shape.fillets[corner] = {false, 0, 14};
        EXPECT_EQ(statusOf(65, shape), 8 + corner);
        // A tangent equal to the taper still fits, because the corner at its other end is sharp.
        shape.fillets[corner] = {false, 0, 13};
        EXPECT_EQ(statusOf(65, shape), 0) << "the whole taper, at corner " << corner;
    }
    EXPECT_EQ(statusOf(65, Bay({false, 0, 6.5})), 0) << "arcs that touch";
    // Two tangents of 7 m need 14 m on the 13 m taper. The second corner is the one named, as 8 +
    // 1.
    EXPECT_EQ(statusOf(65, Bay({false, 0, 7})), 9) << "arcs that overlap";
    EXPECT_EQ(statusOf(65, {3, 0, 0, 0}), 0);
    // A start at station 200 is the end of the road, so nothing of the lane can be laid.
    EXPECT_EQ(statusOf(200, Bay()), 3);
}

TEST(AdditionalLane, KeepsASharpCornerWithoutRoomForItsArcAndLosesItsAxisOnlyWithTheAsphalt) {
    PlacedRoad site(0, Straight);
    c_RuRdDodatniPas& lane = AddLane(site, Side::Left, 65, Bay({false, 0, 6.5}));
    // Index 3 is the corner that the message calls 4. A tangent of 50 m has no room, yet here the
    // lane must still be laid with that one corner sharp, whereas a single outline is refused with
    // a status.
    lane.SetFillet(3, {false, 0, 50});
    site.Ask([&] { site.Road().UpdateDodatniPasOsi(); });
    // The tangents of 6.5 m meet in the middle of the first taper, at station 65 + 6 and offset
    // 3.5 + 2.5, so this point is on the edge with or without the arcs.
    EXPECT_NEAR(OuterEdge(site, Side::Left, 71), 6, Millimetre);
    EXPECT_NE(site.Output().find("Corner 4 can't be rounded"), std::string::npos) << site.Output();
    site.Road().GetNiveleta().DeleteAll();
    site.Road().UpdateDodatniPasOsi();
    EXPECT_EQ(site.Road().GetDodatnaOsCount(), 0);
}

TEST(AdditionalLane, OfARoadWithTwoCarriagewaysIsSaidToHaveNoEffect) {
    PlacedRoad site(0, Straight);
    site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    // Without a lane the same setting must print nothing, which shows that the later message is
    // due to the lane.
    site.Ask([&] { site.Road().RecalcPrecniAll(); });
    EXPECT_EQ(site.Output().find("one carriageway only"), std::string::npos);
    c_RuRdDodatniPas& lane = AddLane(site, Side::Left, 65, Bay());
    AcDbPolyline outline;
    EXPECT_EQ(Outline(site, Side::Left, lane, outline), LaneStatus::TwoCarriageways);
    site.Ask([&] { site.Road().RecalcPrecniAll(); });
    EXPECT_NE(site.Output().find("one carriageway only"), std::string::npos);
}

TEST(AdditionalLane, IsFoundByStationAndKeepsItsPlaceInThePlan) {
    PlacedRoad site(0, Straight);
    const c_RuRdDodatniPas& lane = AddLane(site, Side::Left, 65, Bay());
    const c_RuRdDodatniPasoviArray& lanes = site.Road().GetDodatniPasovi(Side::Left);
    // A station 5 micrometres outside the lane still counts as in it, one a millimetre outside
    // does not. The lane runs from 65 to 119.
    for (const auto& [stac, index] : {std::pair(64.999, -1), {64.999995, 0}, {119.000005, 0}, {119.001, -1}})
        EXPECT_EQ(lanes.FindIndexAtStac(stac), index) << stac;
    // A range that only touches the lane's start is not free. The last argument names a lane to
    // leave out, so that a lane does not stand in its own way.
    EXPECT_FALSE(lanes.IsRangeFree(0, 65, nullptr));
    EXPECT_TRUE(lanes.IsRangeFree(0, 64.999, nullptr));
    EXPECT_TRUE(lanes.IsRangeFree(0, 200, &lane));

    // The axis now begins 10 m earlier, so every station behind grows by 10. The lane stays where
    // it is on the ground and its start becomes 75.
    site.MoveApex(0, site.At(-10, 0));
    EXPECT_NEAR(lane.GetStart().GetStac(), 75, 1e-6);
    EXPECT_NEAR(lane.GetEndStac(), 129, 1e-6);
}

TEST(LaneRecords, ComeBackTheSameOrNotAtAll) {
    PlacedRoad site(0, Straight);
    const LaneParameters shape{1,    2, 3, 4, {{{true, 5, 6}, {false, 7, 8}, {false, 9, 10}, {true, 11, 12}}},
                               true, 13};
    // Ids are counted across both sides: this lane on the right takes the first, so the left one
    // is found below by id 2.
    AddLane(site, Side::Right, 20, {});
    AddLane(site, Side::Left, 65, shape);
    std::string bytes = RecordOf(site.Road().GetDodatniPasovi(Side::Left));
    const auto load = [](std::string_view record, c_RuRdDodatniPasoviArray& lanes) {
        RecordReader in(record);
        return lanes.Load(in);
    };
    c_RuRdDodatniPasoviArray read;
    // A record cut off at any length must be refused. The same array takes all these failed loads,
    // and the complete record must still load into it afterwards.
    for (std::size_t size = 0; size < bytes.size(); ++size) EXPECT_FALSE(load(bytes.substr(0, size), read));
    ASSERT_TRUE(load(bytes, read));
    ASSERT_TRUE(read.FindById(2));
    EXPECT_EQ(read.FindById(2)->GetParameters(), shape);
    EXPECT_NEAR(read.FindById(2)->GetEndStac(), 74, 1e-6);

    // The length is unchanged here, so the refusal comes from the content and not from a missing
    // end.
    bytes[12] = 5;
    EXPECT_FALSE(load(bytes, read));
}

// The old layout has a count and then the lanes, with no ids. Loading numbers them in order, and
// the next new lane must get 3.
TEST(LaneRecords, OfOldFilesAreNumberedAndNoNewLaneRepeatsAnId) {
    PlacedRoad site(0, Straight);
    RecordWriter out;
    out.Int32(2);
    for (int lane = 0; lane < 2; ++lane) {
        for (const double stac : {50, 150})
            c_RuMnAlgnPosDefinition(&site.Road().GetOs(), stac, false).Save(out);
        for (const double value : {3.0, -2.0}) out.Real(value);
        out.Bool(true);
        // The record holds the tapers of 20 and 30 but no full-width length. That follows from the
        // two stations: 150 - 50 - 20 - 30 = 50. The sevens must be read past and leave no trace
        // in the parameters.
        for (const double value : {20, 30, 7, 7}) out.Real(value);
        out.Bool(false);
        for (const double value : {7, 7}) out.Real(value);
    }
    c_RuRdDodatniPasoviArray& right = *site.Road().ChangeDodatniPasovi(Side::Right);
    RecordReader in(out.Data());
    // The version applies while this object lives, so it must exist before Load is called.
    const LoadingScope version(83);
    ASSERT_TRUE(right.Load(in));
    EXPECT_EQ(in.Remaining(), 0u);
    ASSERT_TRUE(right.FindById(2));
    EXPECT_EQ(right.FindById(2)->GetParameters(), (LaneParameters{3, 20, 50, 30, {}, true, -2}));
    EXPECT_EQ(site.Road().AddDodatniPas(Side::Right).GetId(), 3u);
}

TEST(LaneRecords, OfEarlierVersionsHaveNoRadii) {
    PlacedRoad site(0, Straight);
    for (const int version : {2, 3}) {
        RecordWriter out;
        out.Int32(version);
        for (const double stac : {50, 150})
            c_RuMnAlgnPosDefinition(&site.Road().GetOs(), stac, false).Save(out);
        for (const double value : {3.0, -2.0}) out.Real(value);
        out.Bool(true);
        // In version 3 the first four numbers are the tangents and the next three the lengths.
        // Version 2 has eleven numbers, which are read but not kept, so lengths and fillets stay
        // empty. Nothing may remain unread in either case.
        for (int value = 1; value <= (version == 3 ? 7 : 11); ++value) out.Real(value);
        out.Bool(false);

        c_RuRdDodatniPas lane(1);
        RecordReader in(out.Data());
        ASSERT_TRUE(lane.Load(in));
        EXPECT_EQ(in.Remaining(), 0u);
        const LaneParameters third{
            3, 5, 6, 7, {{{false, 0, 1}, {false, 0, 2}, {false, 0, 3}, {false, 0, 4}}}, true, -2};
        EXPECT_EQ(lane.GetParameters(), version == 3 ? third : (LaneParameters{3, 0, 0, 0, {}, true, -2}));
    }
}

// An edit of the axis lays only those near it anew. The edge of a curve depends a little on where its
// sections are.
TEST(AdditionalLane, StandsAfterAnEditWhereAllLaidAnewWouldStand) {
    PlacedRoad site(37, {{0, 0}, {400, 40}, {800, 0}, {1200, 40}, {1600, 0}}, 200, 30);
    for (const Side side : BothSides)
        for (const double stac : {60, 180, 430, 700, 1150, 1400})
            AddLane(site, side, stac, Bay({true, 13, 0}));
    site.Road().SetRazsiritev(site.Curve(2), {0.8, 0.4});
    site.Road().UpdateDodatniPasOsi();
    // Reads both edges every 25 m up to the present end of the axis. The two lists compared below
    // are taken with the axis unchanged between them, so equal indexes mean equal stations.
    const auto edges = [&] {
        std::vector<double> offsets;
        for (double stac = 5; stac < site.Road().GetOsEndStac(); stac += 25)
            for (const Side side : BothSides) offsets.push_back(OuterEdge(site, side, stac));
        return offsets;
    };

    const auto move = [&](int apex, double x, double y) {
        EditCurve(site.Road().GetOs(), apex, [&](auto& curve) { curve.SetTeme(site.At(x, y), true); });
    };
    // The edits build on one another: two inner corners, then the start and the end of the axis.
    // After each one the edges that followed the edit are compared with those after a full update.
    for (const auto& [apex, x, y] : {std::tuple(1, 405.0, 52.0), {2, 790, -8}, {0, -3, 4}, {4, 1610, 0}}) {
        move(apex, x, y);
        const std::vector<double> followed = edges();
        site.Road().UpdateDodatniPasOsi();
        const std::vector<double> anew = edges();
        for (std::size_t i = 0; i < anew.size(); ++i)
            EXPECT_NEAR(followed[i], anew[i], Millimetre / 2) << apex;
    }
}

// A roundabout as a road of its own.
TEST(AdditionalLane, GoesAllTheWayRoundARing) {
    for (const Side side : BothSides) {
        TestRoad site;
        site.Ground(
            {-50, -50}, {50, 50}, [](double, double) { return 100; }, 10);
        // A bulge of 1 is a half circle, so two of them make a ring of radius 14 m, about 88 m
        // long.
        const std::vector<BulgeVertex> circle{{{14, 0}, 1}, {{-14, 0}, 1}, {{14, 0}}};
        site.Road().GetOs().CreateFromPolyline(AcDbPolyline(circle), true, false);
        const double length = site.Road().GetOsEndStac();
        site.GradeLine({{0, 100}, {length, 100}});
        site.Sections(10);
        // Without tapers and as long as the ring, the lane begins and ends at the same place, and
        // the edge is at 3.5 + 1.5 = 5 all the way, station 0 included.
        AddLane(site, side, 0, {1.5, 0, length, 0, {}});
        site.Road().RecalcPrecniAll();
        for (const double stac : {0, 10, 40, 80})
            EXPECT_NEAR(std::abs(site.Points(stac, "ASFALT")[side == Side::Left ? 0 : 6].x), 5, Millimetre)
                << int(side) << " " << stac;
    }
}

TEST(AdditionalLane, OnOneLegOfAHairpinLeavesTheOtherAlone) {
    PlacedRoad site(37, {{0, 0}, {200, 0}, {200, 30}, {0, 30}}, 14);
    AddLane(site, Side::Left, 65, Bay());
    site.Road().SetRazsiritev(site.Curve(1), {0.8, 0.4});
    site.Road().EnsureRazsiritveOsi();
    site.Road().UpdateDodatniPasOsi();
    const double end = site.Road().GetOsEndStac();
    EXPECT_NEAR(OuterEdge(site, Side::Left, 90), 8.5, Millimetre);
    // The legs are 30 m apart and both turns go left, so the left side of the way back faces the
    // lane. The section at end - 90 lies right opposite station 90 and could pick up the lane's
    // edge by mistake.
    for (const double stac : {90.0, end - 120, end - 90, end - 20}) {
        EXPECT_NEAR(site.Asphalt(stac, 2).x, -3.5, Millimetre) << stac;
        EXPECT_NEAR(site.Asphalt(stac, 3).x, 3.5, Millimetre) << stac;
        // Station 90 is in the lane itself, and its outer edge was checked above.
        if (stac > 100) {
            EXPECT_NEAR(OuterEdge(site, Side::Left, stac), 3.5, Millimetre) << stac;
        }
    }
}

// What belongs to the other leg lies 43 m away, within the sections' ground.
TEST(AdditionalLane, AroundAHairpinLeavesTheSectionsBeforeItAlone) {
    PlacedRoad site(37, {{0, 0}, {200, 0}, {200, 46}, {0, 46}}, 20);
    site.Road().GetPrProfilDefSeznam().SetSampling({.leftWidth = 50, .rightWidth = 50});
    // The lane runs from 172 round both turns to 262, so its end lies on the other leg, opposite
    // the sections just before its start. Station 168 must not see it.
    AddLane(site, Side::Left, 172, {2.5, 10, 70, 10});
    // This line widens the first leg between 60 and 140. On the way back, the section at end - 100
    // faces its widest point and must keep 3.5.
    LayAxis(*site.Road().AddDodatnaOs("Bay"), {site.At(60, 3.5), site.At(100, 5.5), site.At(140, 3.5)});
    AddDodatnaOsElementPoint(*site.Road().ChangeDodatnaOsElementPoints(), "Bay", AdditionalLine::Axis,
                             {site.Road().GetPrElemTipMap().FindByName("ASFALT")->id, 2},
                             ElementPointMode::User);
    const double end = site.Road().GetOsEndStac();
    for (const auto& [stac, edge] :
         {std::pair(100.0, 5.5), {150, 3.5}, {168, 3.5}, {200, 6}, {end - 100, 3.5}})
        EXPECT_NEAR(OuterEdge(site, Side::Left, stac), edge, Millimetre) << stac;
}

// The road's own edge lies 3.5 m from the axis.
TEST(AdditionalLane, IsNamedWhereAWiderRoadTakesAwayFromIt) {
    using Ranges = std::vector<SectionProblemRange>;
    // The lane's edge is 3.5 + 3 = 6.5 m from the axis. With the road's edge at 4.5, only 2 m of
    // the 3 are left. The sections are 20 m apart, and 80, 100 and 120 are those at the lane's
    // full width, from 65 to 125.
    const Ranges named{{SectionProblem::LaneNarrowed, 80, 120, "3.00", "2.00"}};
    const struct {
        const char* what;
        std::vector<c_Point2d> line;
        Ranges expected;
        double extraWidth = 0;
    } cases[] = {{"the road is 1 m wider", {{-10, 4.5}, {210, 4.5}}, named},
                 {"it has that as an extra width", {{-10, 4.5}, {210, 4.5}}, named, 1},
                 {"the line lies on the road's own edge", {{-10, 3.5}, {210, 3.5}}, {}},
                 {"the road is wider on the other side", {{-10, -4.5}, {210, -4.5}}, {}},
                 {"the line is the edge of a bay beside the lane", {{75, 5}, {115, 5}}, {}}};
    for (const auto& [what, line, expected, extraWidth] : cases) {
        TestRoad site;
        site.Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthLeft, extraWidth);
        site.Ground({-50, -50}, {250, 50}, [](double, double) { return 99; });
        site.Axis(Straight);
        site.GradeLine({{0, 100}, {200, 100}});
        site.Sections(20);
        LayAxis(*site.Road().AddDodatnaOs("EDGE"), line);
        // The line is bound on the side where it lies, which lets one case widen the road away
        // from the lane.
        const Side side = line.front().y > 0 ? Side::Left : Side::Right;
        AddDodatnaOsElementPoint(
            *site.Road().ChangeDodatnaOsElementPoints(), "EDGE", AdditionalLine::Axis,
            {site.Road().GetPrElemTipMap().FindByName("ASFALT")->id, PointId::SecondWideningEdge[side]},
            ElementPointMode::User);
        AddLane(site, Side::Left, 60, {3, 5, 60, 5});
        site.Road().RecalcPrecniAll();
        site.Road().UpdateDodatniPasOsi();
        // The sections are calculated once more after the lane's axis is laid, and the search for
        // problems follows that.
        site.Road().RecalcPrecniAll();
        Ranges found = FindSectionProblems(site.Road());
        // Other kinds of problems may turn up on this simple road and are not what is compared.
        std::erase_if(found, [](const auto& one) { return one.problem != SectionProblem::LaneNarrowed; });
        EXPECT_EQ(found, expected) << what;
    }
}
