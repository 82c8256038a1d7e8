/*
 * Builds whole road cross-sections and compares the resulting points, in metres, with figures
 * worked by hand. A test sets height, falls, ground, drainage and parameters, calls Build(), and
 * then reads the outcome by type name through Runs(), Points() or Quantity(). Inputs must be set
 * before the build they are meant for, and they stay set for later builds in the same test.
 * RoofSection makes the road symmetrical, so that one list of points for the right side serves for
 * both. The axis is at x = 0, with the left side negative.
 */
#include "model/settings/DesignSettings.h"
#include "tests/section_calc/TestSection.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"

namespace {

// Keeps the order of the points: a run that goes outwards from the road on the right still does so
// on the left, which there means towards smaller x. The array is taken by value, so the caller's
// list stays as it is.
AcGePoint2dArray Mirrored(AcGePoint2dArray points) {
    for (AcGePoint2d& point : points) point.x = -point.x;
    return points;
}

// A road whose carriageway is a roof, so that its sides are alike.
struct RoofSection : TestSection, testing::Test {
    // A fall is a gradient in per cent towards growing x, so sides that are alike need opposite
    // signs. Both edges, 3.5 from the axis, then lie 3.5 * 0.025 = 0.0875 under the road's height.
    RoofSection() { fall = {2.5, -2.5}; }

    // Compares point by point without turning the left run round, so it suits types whose runs
    // start at the road on both sides. Fall, ground and drainage must be symmetrical.
    void ExpectOnBothSides(const TypeName& type, const AcGePoint2dArray& right) const {
        EXPECT_TRUE(Runs(type.right, right));
        EXPECT_TRUE(Runs(type.left, Mirrored(right)));
    }
};

TEST(RoadSection, TheDefaultRoadInFillIsAsWorkedByHand) {
    TestSection section;
    section.Build();
    // The default fall rises from left to right across the whole road, so the edges lie 0.0875
    // under and over the 102 of the axis.
    const AcGePoint2d left(-3.5, 101.9125), right(3.5, 102.0875);
    // Nothing is widened here, so the outer points coincide with the edges.
    EXPECT_TRUE(section.Runs("ASFALT", {left, left, left, {0, 102}, right, right, right}));
    EXPECT_TRUE(section.Runs("BANKINA_LEVO", {{-5, 102.0581}, {-6, 102.0181}}));
    // At 1 : 2 the 2.0181 down to the ground take 4.0362 of width. On the right the shoulder's
    // edge is 0.175 higher, so the toe lies 0.35 further out.
    EXPECT_TRUE(section.Runs("BREZINA_NASIP_LEVO", {{-6, 102.0181}, {-10.0362, 100}}));
    EXPECT_TRUE(section.Runs("BREZINA_NASIP_DESNO", {{6, 102.1931}, {10.3862, 100}}));
    EXPECT_TRUE(section.Runs("HUMUS", {{-50, 99.9}, {50, 99.9}}));
    EXPECT_TRUE(section.calculation->DoSlopesMeetGround());

    // The points are read by fixed index, and one the section lacks is null. Index 0 is the left
    // toe, 8 the carriageway's left edge, 12 the outer edge of the right shoulder.
    c_RuRdTrupPoints body;
    section.calculation->CollectTrupPoints(body);
    EXPECT_NEAR(body[0]->x, -10.0362, 1e-4);
    EXPECT_NEAR(body[8]->y, 101.9125, 1e-4);
    EXPECT_NEAR(body[12]->x, 6, 1e-4);
    EXPECT_FALSE(body[1] || body[14]) << "there is neither ditch nor berm";

    // This build goes into the same object, where surfaces kept from the first one would add up to
    // four.
    section.Build();
    EXPECT_EQ(section.Object().GetOsTrupSrafure().size(), 2u)
        << "one for each slope, however often it is built";
}

// The formation falls by 4 % and lies so deep that 0.65 remains over it at the thinnest place.
// Under a road rising by 2.5 % that is the high edge: 102.0875 - 0.65 = 101.4375, and 7 m to the
// left the formation is 0.28 lower, at 101.1575.
TEST(RoadSection, TheFormationKeepsItsLeastFallAndThickness) {
    // Under a roof the thinnest place is the crown, 102 - 0.65 = 101.35. Where the road falls by 6
    // %, more than the formation's own 4 %, the formation runs parallel to it, 0.65 under both
    // edges.
    const struct {
        const char* what;
        BySide<double> fall;
        // The break is measured inwards from the high edge. With 1 the crown moves from 0 to 2.5,
        // has its 0.65 there, and the last metre falls outwards by 0.04.
        double height, breakDistance;
        AcGePoint2d left, crown, right;
    } cases[] = {
        {"thinnest at the high edge", {2.5, 2.5}, 102, 0, {-3.5, 101.1575}, {0, 101.2975}, {3.5, 101.4375}},
        {"below sea level", {2.5, 2.5}, -2, 0, {-3.5, -2.8425}, {0, -2.7025}, {3.5, -2.5625}},
        {"under a roof", {2.5, -2.5}, 102, 0, {-3.5, 101.21}, {0, 101.35}, {3.5, 101.21}},
        {"under a steeper surface", {-6, -6}, 102, 0, {-3.5, 101.56}, {0, 101.35}, {3.5, 101.14}},
        {"broken inside the high edge",
         {2.5, 2.5},
         102,
         1,
         {-3.5, 101.1725},
         {2.5, 101.4125},
         {3.5, 101.3725}},
    };
    for (const auto& one : cases) {
        TestSection section;
        section.fall = one.fall;
        section.height = one.height;
        // The ground moves along, 2 m under the road, so the section is in fill at a height of -2
        // as well.
        section.ground = {{-50, one.height - 2}, {50, one.height - 2}};
        section.Set(ParameterFolder::BaseCourse, Parameter::BaseCourseBreakDistance, one.breakDistance);
        section.Build();
        const AcGePoint2dArray points = section.Points("TAMPON");
        // The count is asserted first because the points are read by index: 4, 5 and 6 are the
        // middle three of the eleven.
        ASSERT_EQ(points.size(), 11u) << one.what;
        EXPECT_LT(points[4].distanceTo(one.left), 1e-4) << one.what;
        EXPECT_LT(points[5].distanceTo(one.crown), 1e-4) << one.what;
        EXPECT_LT(points[6].distanceTo(one.right), 1e-4) << one.what;
    }
}

TEST_F(RoofSection, ASidewalkInCutEndsInABermAndIsDrainedByAPipe) {
    height = 97;
    Build();
    // Widths and falls add up outwards from the edge at 96.9125: a kerb 0.12 wide and 0.12 over
    // the road, a sidewalk of 1.28 at 2 %, 0.1 for the edging, a berm of 0.5 at 4 %, and a slope
    // of 1 : 2 that needs 5.8438 for the last 2.9219 up to the ground.
    ExpectOnBothSides(
        Type::Kerb,
        {{3.5, 96.9125}, {3.53, 97.0325}, {3.62, 97.0325}, {3.62, 96.7925}, {3.5, 96.7925}, {3.5, 96.9125}});
    ExpectOnBothSides(Type::Sidewalk, {{3.62, 97.0325}, {4.9, 97.0581}});
    ExpectOnBothSides(Type::Berm, {{5, 97.0581}, {5.5, 97.0781}});
    ExpectOnBothSides(Type::CutSlope, {{5.5, 97.0781}, {11.3438, 100}});
    // Centre, top and bottom of a pipe with a radius of 0.05, 1 m outside the road's edge.
    ExpectOnBothSides(Type::Pipe, {{4.5, 95.9625}, {4.5, 96.0125}, {4.5, 95.9125}});
    EXPECT_TRUE(Points("BREZINA_NASIP_LEVO").empty());
}

// Its bed comes up in front of it where less than 10 cm of it are in the ground.
TEST_F(RoofSection, AKerbStandsBehindItsGutterHoweverDeepItIs) {
    // The gutter carries the edge 0.3 outwards and, falling by a tenth, 0.03 down: (3.5, 101.9125)
    // becomes (3.8, 101.8825), where gutter and kerb must both start.
    Set(ParameterFolder::Gutter, Parameter::GutterWidth, 0.3);
    // The kerb's part below the road is 0.12, 0.09, 0.08 and 0, so the last three pairs are under
    // the 10 cm.
    for (const auto& [whole, overRoad] : {std::pair(0.24, 0.12), {0.24, 0.15}, {0.2, 0.12}, {0.15, 0.15}}) {
        Set(ParameterFolder::Kerb, Parameter::KerbHeight, whole);
        Set(ParameterFolder::Kerb, Parameter::KerbHeightAboveRoad, overRoad);
        Build();
        for (const TypeName& type : {Type::Gutter, Type::Kerb}) {
            EXPECT_LT(Points(type.right).front().distanceTo({3.8, 101.8825}), 1e-9) << whole << overRoad;
            EXPECT_LT(Points(type.left).front().distanceTo({-3.8, 101.8825}), 1e-9) << whole << overRoad;
        }
    }
}

// A click on the trench's bottom finds the pipe, whose lowest point lies there.
TEST_F(RoofSection, APipeThatIsBoundToAGradeLineTakesItsTrenchAlong) {
    // Counted from 1: it is the last of the three points expected for the pipe below.
    constexpr int LowestPoint = 3;
    height = 97;
    Build();
    const c_RuMnPrElemTipId line = Object().GetPrElemTipMap().GetOrAddType("EXTRA", "PR_EXTRA", 9);
    // First the line becomes an element of the profile, then the pipe's lowest point is bound to
    // its height, and the recalculation moves the pipe, here from 95.9125 down to 95.5.
    Profile().AddElement(
        std::make_unique<c_RuMnPrElementXline>(line, AcGePoint3d(0, 95.5, 0), AcGeVector3d(1, 0, 0)));
    const c_RuMnPrElemTipId pipe = Profile().FindElementByName(Type::Pipe.right)->GetElemTipId();
    Profile().AddDodatnaOsRedefinicija(0, line, {pipe, LowestPoint}, false, 95.5, false, 0);
    Profile().Calculate(true);
    EXPECT_TRUE(Runs(Type::Pipe.right, {{4.5, 95.55}, {4.5, 95.6}, {4.5, 95.5}}));
    // Only the pipe was bound, so the trench gets to 95.5 only if its bottom follows the pipe.
    EXPECT_NEAR(Points(Type::Trench.right)[2].y, 95.5, 1e-9);
}

// The kerb's top must not depend on the chamfer: it stays at 101.9125 + 0.12 = 102.0325, where the
// sidewalk starts.
TEST_F(RoofSection, AKerbWithoutChamferIsAsHighAsAnyOther) {
    Set(ParameterFolder::Kerb, Parameter::KerbChamferWidth, 0.0);
    Build();
    ExpectOnBothSides(Type::Sidewalk, {{3.62, 102.0325}, {4.9, 102.0581}});
}

TEST_F(RoofSection, ASidewalksBaseCourseKeepsItsFallAndLeastThickness) {
    // Positive falls rise away from the road. The end where surface and base come closest keeps
    // 0.25, and the other gains the difference in fall over the 1.28 of the sidewalk: 2 and 4 %
    // give 0.0256 more at the kerb, 2 and -4 % give 0.0768 more at the edging.
    const struct {
        double surfaceFall, baseFall, atKerb, atEdging;
    } cases[] = {{2, 4, 0.2756, 0.25}, {6, 4, 0.25, 0.2756}, {-2, -4, 0.25, 0.2756}, {2, -4, 0.25, 0.3268}};
    for (const auto& one : cases) {
        Set(ParameterFolder::Sidewalk, Parameter::SidewalkFall, SlopeRatio{one.surfaceFall, 100});
        Set(ParameterFolder::Sidewalk, Parameter::SidewalkBaseFall, SlopeRatio{one.baseFall, 100});
        Build();
        for (const Side side : BothSides) {
            const AcGePoint2dArray slab = Points(Type::SidewalkSlab[side]),
                                   base = Points(Type::SidewalkBase[side]);
            // Slab and base have their points at different x, so the base's height is taken from
            // the line through base[1] and base[2]. std::lerp also goes on beyond the ends, which
            // is needed for a slab point outside that stretch.
            const auto depthUnder = [&](const AcGePoint2d& point) {
                return point.y -
                       std::lerp(base[1].y, base[2].y, (point.x - base[1].x) / (base[2].x - base[1].x));
            };
            // depthUnder relies on this: base[1] is the outer point, base[2] the inner one, and
            // they are far enough apart to divide by their distance.
            EXPECT_GT(std::abs(base[1].x), std::abs(base[2].x) + 1) << "from the edging to the kerb";
            EXPECT_NEAR(depthUnder(slab.front()), one.atKerb, 1e-4) << one.surfaceFall;
            EXPECT_NEAR(depthUnder(slab.back()), one.atEdging, 1e-4) << one.surfaceFall;
        }
    }
}

// Its outer edge, or the edging there, rises by 9.6 % up to a grade line of its own, and its base by 3 %.
TEST_F(RoofSection, UnderASidewalkThatRisesToTheYardsTheBaseCourseKeepsItsLeastThickness) {
    for (const TypeName& bound : {Type::Sidewalk, Type::Edging}) {
        SCOPED_TRACE(bound.right);
        // The function captures the loop's variable by reference, so it is set anew in each pass
        // and must run within that pass.
        addLines = [&] {
            c_RuMnPrElemTipMap& types = Object().GetPrElemTipMap();
            const c_RuMnPrElemTipId line = types.GetOrAddType("YARDS", "PR_YARDS", 9);
            Profile().AddElement(std::make_unique<c_RuMnPrElementXline>(line, AcGePoint3d(0, 102.1555, 0),
                                                                        AcGeVector3d(1, 0, 0)));
            // 102.1555 is 0.123 over the sidewalk's start at 102.0325, and over a width of 1.28
            // that makes the 9.6 %.
            Profile().AddDodatnaOsRedefinicija(0, line, {types.FindByName(bound.right)->id, 2}, false,
                                               102.1555, false, 0);
        };
        Build();
        const AcGePoint2dArray slab = Points(Type::SidewalkSlab.right),
                               base = Points(Type::SidewalkBase.right);
        const double fall = (base[1].y - base[2].y) / (base[1].x - base[2].x);
        EXPECT_NEAR(fall, 0.03, 1e-6);
        // The surface rises faster than the base, so the thinnest place is at the kerb. The base's
        // line is drawn on from base[2] to the slab's first point, where 0.25 must remain.
        EXPECT_NEAR(slab.front().y - base[2].y - fall * (slab.front().x - base[2].x), 0.25, 1e-4);
    }
}

TEST_F(RoofSection, ASidewalksLayersLieUnderEachOther) {
    // Without falls the thicknesses are plain differences of height: 102.0325 less 0.05 and 0.04
    // for the slabs, and 0.23 and 0.05 for the base courses, leaves 101.6625.
    for (const Parameter fall : {Parameter::SidewalkFall, Parameter::SidewalkBaseFall})
        Set(ParameterFolder::Sidewalk, fall, SlopeRatio{0, 100});
    for (const auto& [id, size] : {std::pair(Parameter::SidewalkThickness2, 0.04),
                                   {Parameter::SidewalkBaseMinThickness1, 0.23},
                                   {Parameter::SidewalkBaseMinThickness2, 0.05},
                                   {Parameter::SidewalkEdgingHeight, 0.2}})
        Set(ParameterFolder::Sidewalk, id, size);
    // The tests that read Quantity() afterwards pass true here.
    Build(true);
    ExpectOnBothSides(Type::Sidewalk, {{3.62, 102.0325}, {4.9, 102.0325}});
    ExpectOnBothSides(Type::SidewalkSlab, {{3.62, 101.9825}, {4.9, 101.9825}});
    ExpectOnBothSides(Type::SidewalkSecondSlab, {{3.62, 101.9425}, {4.9, 101.9425}});
    // From the bed of the edging, down a face of 1 : 5, and in to the bed of the kerb.
    ExpectOnBothSides(Type::SidewalkUpperBase, {{5.05, 101.7325}, {5.054, 101.7125}, {3.77, 101.7125}});
    ExpectOnBothSides(Type::SidewalkBase, {{5.05, 101.7325}, {5.064, 101.6625}, {3.77, 101.6625}});
    // 0.28 between the beds, and what lies over the kerb's, over the edging's and under that.
    const double base = 1.08 * 0.28 + 0.15 * (0.03 + 0.18) / 2 + 0.05 * 0.11 / 2 + 0.07 * (0.2 + 0.014 / 2);
    for (const Side side : BothSides) EXPECT_NEAR(Quantity(Type::SidewalkBaseArea[side]), base, 1e-6);
}

// As where its edge follows a property line.
TEST_F(RoofSection, UnderASidewalkThatIsWidenedLaterTheBaseCourseStillReachesTheKerb) {
    Set(ParameterFolder::Sidewalk, Parameter::SidewalkBaseMinThickness1, 0.4);
    Build();
    c_RuMnPrElement& surface =
        *Profile().FindTmplElement(Profile().FindElementByName(Type::Sidewalk.right)->GetElemTipId());
    // The last point is given relative to the one before it, so 2.5 is the new width instead of
    // 1.28. The cast to a reference throws if the point is of another kind.
    dynamic_cast<c_RuMnPrElemPointVector&>(*surface.GetLastPoint()).SetValue(2.5);
    // The profile is recalculated and not built anew, so the base course must follow a width it
    // wasn't built with: 3.62 + 2.5 + 0.15 = 6.27.
    Profile().Calculate(true);
    const AcGePoint2dArray base = Points(Type::SidewalkBase.right);
    ASSERT_FALSE(base.empty());
    EXPECT_NEAR(base.front().x, 6.27, 1e-4);
    EXPECT_NEAR(base.back().x, 3.62, 1e-4);
}

// It rises by 4 cm to its kerb, and the lane beside it falls to it: one pipe runs along the whole street.
TEST_F(RoofSection, ADrainGoesOnBesideABayThatRisesToItsKerb) {
    height = 97;
    // The right side is paved to 5.5 instead of 3.5, and the pipe, 1 m outside the edge, comes to
    // 6.5.
    extraWidth.right = 2;
    addLines = [&] {
        c_RuMnPrElemTipMap& types = Object().GetPrElemTipMap();
        const c_RuMnPrElemTipId line = types.GetOrAddType("KERB", "PR_KERB", 9);
        Profile().AddElement(
            std::make_unique<c_RuMnPrElementXline>(line, AcGePoint3d(0, 96.9525, 0), AcGeVector3d(1, 0, 0)));
        // Binds the bay's outer edge to 96.9525, which is 0.04 over the lane's edge at 96.9125.
        Profile().AddDodatnaOsRedefinicija(
            0, line, {types.FindByName("ASFALT")->id, PointId::SecondWideningEdge.right}, false, 96.9525,
            false, 0);
    };
    Build();
    EXPECT_NEAR(Points("ASFALT").back().y, 96.9525, 1e-6);
    EXPECT_NEAR(Points(Type::Pipe.right).front().x, 6.5, 1e-3);
    EXPECT_NEAR(Points("TAMPON").back().x, Points(Type::Trench.right).back().x, 0.2);
}

// The swale is 1 m wide and 0.1 deep in the middle. The berm of 0.5 behind it rises by 4 % to
// 96.9325, and the slope needs 2 * 3.0675 = 6.135 from there.
TEST_F(RoofSection, ASwaleInCut) {
    height = 97;
    DrainBy(CutDrainage::Swale);
    Build();
    ExpectOnBothSides(Type::Swale, {{3.5, 96.9125}, {4, 96.8125}, {4.5, 96.9125}});
    ExpectOnBothSides(Type::CutSlope, {{5, 96.9325}, {11.135, 100}});
}

// The shoulder's slope falls at 1 : 1.5 from (4.5, 96.8725), the formation at 4 % from 96.21 at
// 3.5. They meet at 5.62101, where the slope has lost 1.12101 / 1.5 = 0.74734. Under a roof this
// point lies 0.87484 below the road's height, a figure that the later tests with a ditch at the
// formation build on.
TEST_F(RoofSection, ADitchBeginsWhereTheShouldersSlopeMeetsTheFormation) {
    height = 97;
    DrainBy(CutDrainage::Ditch);
    Build();
    ExpectOnBothSides(Type::SubgradeSlope, {{4.5, 96.8725}, {5.62101, 96.12516}});
    // An inner bank of 0.2 at 1 : 1.5, then the middle and the end of a bottom 0.35 wide.
    ExpectOnBothSides(Type::Ditch,
                      {{5.62101, 96.12516}, {5.92101, 95.92516}, {6.09601, 95.92516}, {6.27101, 95.92516}});
    ExpectOnBothSides(Type::CutSlope, {{6.27101, 95.92516}, {14.42069, 100}});
}

// On the high side the formation then rises over the shoulder.
TEST_F(RoofSection, UnderAThinOverlayTheDitchBeginsAtTheShoulder) {
    height = 97;
    fall = {2.5, 2.5};
    DrainBy(CutDrainage::Ditch);
    Set(ParameterFolder::Asphalt, Parameter::AsphaltThickness2, 0.0);
    Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness1, 0.0);
    Build();
    // The start is the shoulder's edge itself, at 97 + 0.0875 - 0.04 = 97.0475; bank and bottom
    // keep their usual sizes.
    EXPECT_TRUE(Runs(Type::Ditch.right, {{4.5, 97.0475}, {4.8, 96.8475}, {4.975, 96.8475}, {5.15, 96.8475}}));
}

TEST_F(RoofSection, ADitchWithAGradeLineOfItsOwnHasItsBottomThere) {
    height = 97;
    DrainBy(CutDrainage::Ditch);
    // The grade line is 1 m under the formation's end at 96.12516. The inner bank keeps its 1 :
    // 1.5, so it grows to a width of 1.5 and pushes the bottom outwards.
    drainage.right = {true, 95.12516, DrainageKind::Ditch, {}};
    Build();
    EXPECT_TRUE(Runs("JAREK_DESNO",
                     {{5.62101, 96.12516}, {7.12101, 95.12516}, {7.29601, 95.12516}, {7.47101, 95.12516}}));
}

TEST_F(RoofSection, ABrokenSlopeStepsOutwardsOnBothSides) {
    // The berm falls away from the road in fill and in cut alike, by 0.04 on its 1 m. What then
    // remains to the ground is closed at 1 : 2: 2.9781 of height in fill take 5.9562.
    const c_RuRdLomiBrezine step{
        .height = 3, .slopeDx = 2, .slopeDy = 1, .bermWidth = 1, .bermDx = 100, .bermDy = 4};
    height = 106;
    BreakSlopes({step});
    Build();
    ExpectOnBothSides(Type::FillSlope, {{6, 106.0181}, {12, 103.0181}, {13, 102.9781}, {18.9562, 100}});
    height = 94;
    Build();
    ExpectOnBothSides(Type::CutSlope, {{5.5, 94.0781}, {11.5, 97.0781}, {12.5, 97.0381}, {18.4238, 100}});

    // In old workspaces a berm stands in a row of its own, with its fall as the slope.
    BreakSlopes({{.height = 3, .slopeDx = 2, .slopeDy = 1}, {.slopeDx = 25, .slopeDy = 1, .bermWidth = 1}});
    Build();
    ExpectOnBothSides(Type::CutSlope, {{5.5, 94.0781}, {11.5, 97.0781}, {12.5, 97.0381}, {18.4238, 100}});
}

TEST_F(RoofSection, ABrokenSlopeEndsWhereItFirstMeetsTheGroundAndItsTopsoilFollowsIt) {
    // At a height of 102 the ground is met after 2.0181 of the first 3 m, so there is no berm. At
    // 104 both rows are used up, and the remaining 1.0181 goes down at 1 : 2.
    BreakSlopes({{.height = 3, .slopeDx = 1, .slopeDy = 1}, {.bermWidth = 2}});
    Build();
    ExpectOnBothSides(Type::FillSlope, {{6, 102.0181}, {8.0181, 100}});

    height = 104;
    Build();
    ExpectOnBothSides(Type::FillSlope, {{6, 104.0181}, {9, 101.0181}, {11, 101.0181}, {13.0362, 100}});
    // The cover's lower face lies 0.2 deep, measured at right angles to the surface. At the toe of
    // 1 : 2 that shifts it inwards by 0.2 * sqrt(5) = 0.4472, from 13.0362 to 12.58899.
    const AcGePoint2dArray cover = Points(Type::FillSlopeCover.right);
    ASSERT_EQ(cover.size(), 4u);
    EXPECT_LT(cover[1].distanceTo({8.91716, 100.8181}), 1e-4);
    EXPECT_LT(cover[3].distanceTo({12.58899, 100}), 1e-4);
}

TEST_F(RoofSection, ADitchAtTheToeLeavesTheFillSlopeAsItIs) {
    // Behind the toe comes a berm of 0.5 falling by 0.02, then a bank of 0.6 at 1 : 1.5 down to
    // the grade line. The outer side is cut and rises by 0.62 back to the ground.
    drainage.left = drainage.right = {true, 99.38, DrainageKind::Ditch, {}};
    Build();
    ExpectOnBothSides(Type::FillSlope, {{6, 102.0181}, {10.0362, 100}});
    ExpectOnBothSides(Type::Ditch, {{10.5362, 99.98}, {11.4362, 99.38}, {11.6112, 99.38}, {11.7862, 99.38}});
    ExpectOnBothSides(Type::CutSlope, {{11.7862, 99.38}, {13.0262, 100}});
}

// The ditch asked for is the one for cuts, while the ground lies 4.8725 under the shoulder's edge.
// The slope must run through to it, 3 * 4.8725 = 14.6175 further out.
TEST_F(RoofSection, AnEmbankmentHasNoDitchThatWouldHangInTheAir) {
    DrainBy(CutDrainage::Ditch);
    Set(ParameterFolder::Slopes, Parameter::FillSlope, SlopeRatio{1, 3});
    height = 105;
    Build();
    for (const Side side : BothSides) EXPECT_TRUE(Points(Type::Ditch[side]).empty());
    ExpectOnBothSides(Type::FillSlope, {{4.5, 104.8725}, {19.1175, 100}});
}

// Behind a berm of 0.5 m, with its bottom of 0.35 m.
TEST_F(RoofSection, WhereADitchWithAGradeLineOfItsOwnCrossesADipItHangsInTheFillSlope) {
    // The bottom at 99.38 is now 0.38 over the ground. The slope stops at 99.4 so that the berm's
    // fall of 0.02 ends level with the bottom, follows that and goes on down. Without an inner
    // bank the ditch's first two points coincide.
    ground = {{-50, 99}, {50, 99}};
    drainage.left = drainage.right = {true, 99.38, DrainageKind::Ditch, {}};
    Build();
    ExpectOnBothSides(Type::FillSlope,
                      {{6, 102.0181}, {11.2362, 99.4}, {11.7362, 99.38}, {12.0862, 99.38}, {12.8462, 99}});
    ExpectOnBothSides(Type::Ditch, {{11.7362, 99.38}, {11.7362, 99.38}, {11.9112, 99.38}, {12.0862, 99.38}});

    // Behind the ditch the steps start over: the slope reaches it at 1 : 2, after the second row,
    // but the last 0.38 go down at 1 : 1 as in the first.
    BreakSlopes({{.height = 1, .slopeDx = 1, .slopeDy = 1}, {.bermWidth = 2}});
    Build();
    ExpectOnBothSides(Type::FillSlope, {{6, 102.0181},
                                        {7, 101.0181},
                                        {9, 101.0181},
                                        {12.2362, 99.4},
                                        {12.7362, 99.38},
                                        {13.0862, 99.38},
                                        {13.4662, 99}});
}

// Also where its slope first grazes the old crest, or lies inside the old slope.
TEST_F(RoofSection, ARoadRaisedOnItsOldEmbankmentHasItsDitchBehindTheNewToe) {
    DrainBy(CutDrainage::Ditch);
    ground = {{-50, 97}, {-9.5, 97}, {-5, 100}, {5, 100}, {9.5, 97}, {50, 97}};
    drainage.left = drainage.right = {true, 96.6, DrainageKind::Ditch, {}};
    // At -0.1 the slope starts under the old crest, at 0.3 it meets the crest at 4.845, and at 0.6
    // it passes over it. In each case the toe is expected where 1 : 2 reaches 97, beyond the old
    // one at 9.5.
    for (const double over : {-0.1, 0.3, 0.6}) {
        height = 100 + over;
        Build();
        const double edge = 99.8725 + over, toe = 4.5 + 2 * (edge - 97);
        ExpectOnBothSides(Type::FillSlope, {{4.5, edge}, {toe, 97}});
        ExpectOnBothSides(Type::Ditch,
                          {{toe + 0.5, 96.98}, {toe + 1.07, 96.6}, {toe + 1.245, 96.6}, {toe + 1.42, 96.6}});
    }
}

// Behind the toe of a slope of its own it would have none.
TEST_F(RoofSection, ADitchInTheCrestOfAnOldEmbankmentKeepsItsOuterBank) {
    DrainBy(CutDrainage::Ditch);
    ground = {{-50, 97}, {-10.5, 97}, {-6, 100}, {6, 100}, {10.5, 97}, {50, 97}};
    height = 100.4;
    drainage.left = drainage.right = {true, 98.8, DrainageKind::Ditch, {}};
    Build();
    // The ditch starts at the formation, 0.87484 under the road. Its outer bank rises at 1 : 2
    // until it meets the old slope, which at 7.48232 is 100 - 1.48232 / 1.5 = 99.01179 high.
    ExpectOnBothSides(Type::Ditch, {{5.62101, 99.52516}, {6.70875, 98.8}, {6.88375, 98.8}, {7.05875, 98.8}});
    ExpectOnBothSides(Type::CutSlope, {{7.05875, 98.8}, {7.48232, 99.01179}});

    // This one is half as high as the inner bank: it's a cut.
    ground = {{-50, 97}, {-11, 97}, {-6.5, 100}, {6.5, 100}, {11, 97}, {50, 97}};
    height = 99.7;
    drainage.left = drainage.right = {true, 97.5, DrainageKind::Ditch, {}};
    Build();
    ExpectOnBothSides(Type::Ditch, {{5.62101, 98.82516}, {7.60875, 97.5}, {7.78375, 97.5}, {7.95875, 97.5}});
    ExpectOnBothSides(Type::CutSlope, {{7.95875, 97.5}, {9.26804, 98.15464}});

    // Here the road's slope ends on the old crest.
    ground = {{-50, 97}, {-11.8, 97}, {-7.3, 100}, {7.3, 100}, {11.8, 97}, {50, 97}};
    // The fill of 0.8725 ends at 6.245, inside the crest's edge at 7.3, and the ditch follows
    // after a berm of 0.5.
    height = 101;
    drainage.left = drainage.right = {true, 99, DrainageKind::Ditch, {}};
    Build();
    ExpectOnBothSides(Type::Ditch, {{6.745, 99.98}, {8.215, 99}, {8.39, 99}, {8.565, 99}});
    ExpectOnBothSides(Type::CutSlope, {{8.565, 99}, {8.69929, 99.06714}});
}

TEST_F(RoofSection, ADitchInAnOldCrestMovesOnlyOutwardsWhileTheRoadRises) {
    DrainBy(CutDrainage::Ditch);
    ground = {{-50, 96.5}, {-14.5, 96.5}, {-7.5, 100}, {7.5, 100}, {14.5, 96.5}, {50, 96.5}};
    double edge = 0;
    for (height = 100.8; height < 101.25; height += 0.02) {
        drainage.left = drainage.right = {true, height - 1.6, DrainageKind::Ditch, {}};
        Build();
        // The first pass compares with 0 and can't fail. After that the ditch may come back by
        // less than 1 cm for each 2 cm that the road and the bottom rise together.
        const double before = std::exchange(edge, Points(Type::Ditch.right).front().x);
        EXPECT_GT(edge, before - 0.01) << height;
    }
}

// Also where another one at the old toe would be shallower, without any.
TEST_F(RoofSection, ADitchInAnOldEmbankmentKeepsItsOuterBank) {
    DrainBy(CutDrainage::Ditch);
    ground = {{-50, 97.4}, {-9.9, 97.4}, {-6, 100}, {6, 100}, {9.9, 97.4}, {50, 97.4}};
    height = 100.4;
    // Inner bank and old slope both fall at 1 : 1.5, so a ditch that starts at the formation has
    // the same outer bank of about 0.21 at each of these depths.
    for (const double bottom : {97.4, 97.5, 97.6, 97.7, 97.8}) {
        drainage.left = drainage.right = {true, bottom, DrainageKind::Ditch, {}};
        Build();
        for (const Side side : BothSides) {
            const AcGePoint2dArray bank = Points(Type::CutSlope[side]);
            ASSERT_EQ(bank.size(), 2u) << bottom;
            EXPECT_GT(bank[1].y - bank[0].y, 0.1) << bottom;
        }
    }
}

TEST_F(RoofSection, ADitchOnAHillsideLeavesTheSlopesWithoutABermToo) {
    DrainBy(CutDrainage::Ditch);
    Set(ParameterFolder::Berm, Parameter::BermWidth, 0.0);
    // The ground rises by 20 % through 100 at the axis, so the ditch on the left is on the valley
    // side. It moves with the road, 1.6 under it, over heights from 99.6 to 100.58.
    ground = {{-50, 90}, {50, 110}};
    for (int step = 0; step < 50; ++step) {
        height = 99.6 + 0.02 * step;
        drainage.left = {true, height - 1.6, DrainageKind::Ditch, {}};
        Build();
        EXPECT_TRUE(calculation->DoSlopesMeetGround()) << height;
    }
}

TEST_F(RoofSection, ARoadOnItsOldEmbankmentHasNoDitchInTheOldSlope) {
    DrainBy(CutDrainage::Ditch);
    // This fall makes the sides differ: the left edge at 99.8725 lies under the crest and is
    // closed by a cut slope, the right one at 100.0475 lies over it and is closed by fill.
    fall = {2.5, 2.5};
    height = 100;
    ground = {{-50, 97}, {-9.1, 97}, {-4.6, 100}, {4.6, 100}, {9.1, 97}, {50, 97}};
    Build();
    for (const Side side : BothSides) EXPECT_TRUE(Points(Type::Ditch[side]).empty());
    EXPECT_TRUE(Runs(Type::CutSlope.left, {{-4.5, 99.8725}, {-4.66643, 99.95571}}));
    EXPECT_TRUE(Runs(Type::FillSlope.right, {{4.5, 100.0475}, {4.595, 100}}));

    height = 100.3;
    ground = {{-50, 97}, {-11, 97}, {-5, 100}, {5, 100}, {11, 97}, {50, 97}};
    // The thickness moves the formation, but neither value may bring about a ditch: the edge at
    // 100.1725 is still closed by 0.345 of fill slope on the crest.
    for (const double thickness : {0.25, 0.0}) {
        Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness1, thickness);
        Build();
        EXPECT_TRUE(Points(Type::Ditch.left).empty());
        EXPECT_TRUE(Runs(Type::FillSlope.left, {{-4.5, 100.1725}, {-4.845, 100}}));
    }
}

// The old slope lies as high as its bottom, and 0.35 behind that, where the road is 100.3642 high.
TEST_F(RoofSection, ADitchInAnOldCrestIsThereUntilItsOuterBankIsTooThin) {
    DrainBy(CutDrainage::Ditch);
    // The bottom ends at 6.27101, 1.07484 under the road. At 0.35 behind it the old slope is 100 -
    // 1.42101 / 2 = 99.2895 high, which gives the limit of about 100.364. The loop passes it
    // between 100.36 and 100.37.
    ground = {{-50, 97}, {-11.2, 97}, {-5.2, 100}, {5.2, 100}, {11.2, 97}, {50, 97}};
    for (height = 100.3; height < 100.4; height += 0.01) {
        Build();
        for (const Side side : BothSides)
            EXPECT_EQ(Points(Type::Ditch[side]).empty(), height > 100.3642) << height;
    }
}

TEST_F(RoofSection, ADitchBeginsAtTheFormationWhereThatLiesInTheGround) {
    height = 100.4;
    // 99.32516 is the depth the ditch has anyway, 0.2 under the formation's end at 99.52516, so
    // the grade line must change nothing.
    for (const bool hasGradeLine : {false, true}) {
        DrainBy(CutDrainage::Ditch);
        drainage.left = drainage.right = {hasGradeLine, 99.32516, DrainageKind::Ditch, {}};
        Build();
        ExpectOnBothSides(
            Type::Ditch,
            {{5.62101, 99.52516}, {5.92101, 99.32516}, {6.09601, 99.32516}, {6.27101, 99.32516}});
    }
    // A shallow one doesn't drain that, and lies at the toe.
    drainage.left = drainage.right = {true, 99.78, DrainageKind::Ditch, {}};
    Build();
    // 99.78 lies over the formation's end, so the 0.2725 of fill is closed first, and the ditch
    // follows behind the berm.
    ExpectOnBothSides(Type::FillSlope, {{4.5, 100.2725}, {5.045, 100}});
    ExpectOnBothSides(Type::Ditch, {{5.545, 99.98}, {5.845, 99.78}, {6.02, 99.78}, {6.195, 99.78}});
}

// The formation ends 5.62 out at 99.125, over what was dug out before.
TEST_F(RoofSection, InAnOldCutTheDitchStaysBesideTheFormation) {
    height = 100;
    DrainBy(CutDrainage::Ditch);
    ground = {{-50, 105}, {-12, 105}, {-6, 99}, {6, 99}, {12, 105}, {50, 105}};
    drainage.left = drainage.right = {true, 98.92516, DrainageKind::Ditch, {}};
    Build();
    ExpectOnBothSides(Type::Ditch,
                      {{5.62101, 99.12516}, {5.92101, 98.92516}, {6.09601, 98.92516}, {6.27101, 98.92516}});

    // Without a grade line of its own it is as deep as the old one.
    drainage = {};
    // The old ditch has its bottom at 98.8, between 5.9 and 6.3. The new inner bank goes down to
    // that, by 0.32516 instead of the usual 0.2.
    ground = {{-50, 105},  {-12.5, 105}, {-6.3, 98.8}, {-5.9, 98.8}, {-5.5, 99.2},
              {5.5, 99.2}, {5.9, 98.8},  {6.3, 98.8},  {12.5, 105},  {50, 105}};
    Build();
    ExpectOnBothSides(Type::Ditch, {{5.62101, 99.12516}, {6.10875, 98.8}, {6.28375, 98.8}, {6.45875, 98.8}});
    for (const Side side : BothSides) EXPECT_FALSE(Points(Type::CutSlope[side]).empty());
}

// Over the old ditch the road's edge lies in the air.
TEST_F(RoofSection, ARoadAtItsOldHeightHasADitchUnderTheHillsideWithEitherCrossFall) {
    DrainBy(CutDrainage::Ditch);
    height = 100;
    // Only the right side is spelled out, from the road outwards. The point at -50 that is put in
    // front later closes the ground on the left.
    const AcGePoint2dArray hillside{{3.7, 99.9}, {4.5, 99.45}, {4.9, 99.45}, {6.7, 100.9}, {50, 110}},
        level{{3.7, 99.9}, {4.5, 99.45}, {4.9, 99.45}, {5.6, 100}, {50, 100}};
    for (const double slope : {-2.5, 2.5}) {
        fall = {slope, slope};
        ground = hillside;
        ground.insert(ground.begin(), {-50, 90});
        Build();
        EXPECT_FALSE(Points(Type::Ditch.right).empty()) << slope;
        ground = level;
        ground.insert(ground.begin(), {-50, 90});
        Build();
        // A negative fall lowers the right edge and leads the water there, so a ditch is expected
        // beside level ground too. With a positive one only the hillside calls for it.
        EXPECT_EQ(Points(Type::Ditch.right).empty(), slope > 0) << "no water comes to the high side";
    }
}

TEST_F(RoofSection, InACutTheShouldersSlopeEndsAtAShallowDitch) {
    height = 97;
    DrainBy(CutDrainage::Ditch);
    drainage.left = drainage.right = {true, 96.6725, DrainageKind::Ditch, {}};
    Build();
    // The grade line is 0.2 under the shoulder's edge, so the slope reaches it after 0.3, long
    // before the formation at 5.62101. No inner bank is left, and the ditch's first two points
    // coincide.
    ExpectOnBothSides(Type::SubgradeSlope, {{4.5, 96.8725}, {4.8, 96.6725}});
    ExpectOnBothSides(Type::Ditch, {{4.8, 96.6725}, {4.8, 96.6725}, {4.975, 96.6725}, {5.15, 96.6725}});
    EXPECT_LT(Points("TAMPON").back().distanceTo({4.8, 96.6725}), 1e-4) << "the base course ends under it";
}

TEST_F(RoofSection, ADitchInCutBeginsBehindTheSidewalk) {
    height = 97;
    drainage.left = drainage.right = {true, 96.0781, DrainageKind::Ditch, {}};
    Build();
    // The start is the berm's outer edge, and the 1 m down to the grade line takes 1.5 of width.
    ExpectOnBothSides(Type::Ditch, {{5.5, 97.0781}, {7, 96.0781}, {7.175, 96.0781}, {7.35, 96.0781}});
}

TEST_F(RoofSection, ASideNearTheGroundIsClosedByWhicheverSlopeReachesIt) {
    height = 100;  // the shoulder's edge would lie at 100.0181, the berm's at 100.0781
    ground = {{-50, 100.5}, {-5, 100.5}, {-4, 99.9}, {4, 99.9}, {5, 100.05}, {50, 100.05}};
    Build();
    // On the left the ground is 0.4219 over the berm's edge, so a cut slope rises to it. On the
    // right it is 0.0281 under the berm's edge but over the shoulder's, so the fill slope starts
    // at the berm.
    EXPECT_TRUE(Runs(Type::CutSlope.left, {{-5.5, 100.0781}, {-6.3438, 100.5}}));
    EXPECT_TRUE(Runs(Type::FillSlope.right, {{5.5, 100.0781}, {5.5562, 100.05}}));
}

TEST_F(RoofSection, ASlopeBeginsOnItsOwnSideOfTheGroundWithEveryKindOfDrainage) {
    height = 100;
    // From the axis outwards: it drops away under the edge, or rises beside it into a bank. Far out each
    // would be met by the wrong kind of slope.
    const AcGePoint2dArray drop{{4, 100.2}, {5, 97.5}, {20, 97.5}, {50, 127.5}},
        bank{{3, 99.5}, {5, 101}, {10, 101}, {50, 61}};
    const std::pair<const AcGePoint2dArray*, const AcGePoint2dArray*> grounds[] = {
        {&drop, &drop}, {&bank, &bank}, {&drop, &bank}, {&bank, &drop}};
    for (const auto& [left, right] : grounds) {
        ground = Mirrored(*left);
        // Both profiles run outwards from the axis. The left one is mirrored and then reversed, so
        // that the joined ground runs from left to right.
        std::ranges::reverse(ground);
        ground.insert(ground.end(), right->begin(), right->end());
        for (const char* kind : {"sidewalk", "swale", "ditch", "drain"}) {
            SCOPED_TRACE(kind);
            // What the kind before has set must not carry over, so the parameters start from the
            // defaults again.
            parameters = c_RuMnDataValFolder();
            parameters.AddRoadDefaults();
            // Comparing with a std::string compares the text; two character pointers would be
            // compared by address.
            if (kind != std::string("sidewalk"))
                DrainBy(kind == std::string("swale") ? CutDrainage::Swale : CutDrainage::Ditch);
            drainage.left = drainage.right = {kind == std::string("drain"), 98.5, DrainageKind::Drain, {}};
            Build(true);
            EXPECT_TRUE(calculation->DoSlopesMeetGround());
            // A wrong kind of slope would still meet the ground far out and pass the check above,
            // so its length gives it away.
            for (const Side side : BothSides) EXPECT_LT(Quantity(Type::SlopeLength[side]), 7);
        }
    }
}

TEST_F(RoofSection, ASlopeThatMissesTheGroundIsTold) {
    // The left toe would be at -10.0362, but this ground ends at -8. The second build has no
    // ground at all.
    ground = {{-8, 100}, {50, 100}};
    Build();
    EXPECT_FALSE(calculation->DoSlopesMeetGround());
    ground.clear();
    Build();
    EXPECT_FALSE(calculation->DoSlopesMeetGround());
}

// The modes differ in the point that keeps the 102. With Centre it is the middle of a carriageway
// 7 m wide, 0.0875 from the height of its inner edge; with InnerEdge it is that edge; with Axis it
// is the road's axis, so the edge at -1 is 0.025 lower and the one at 1.5 is 0.0375 higher or
// lower.
TEST(RoadSection, AMotorwaysCarriagewaysTurnAboutWhatIsChosen) {
    const struct {
        SuperelevationMode mode;
        double rightFall, leftInnerEdge, rightInnerEdge;
    } cases[] = {{SuperelevationMode::Centre, 2.5, 102.0875, 101.9125},
                 {SuperelevationMode::InnerEdge, 2.5, 102, 102},
                 {SuperelevationMode::Axis, 2.5, 101.975, 102.0375},
                 {SuperelevationMode::InnerEdgeFallingOutwards, 2.5, 102, 102},
                 // With a crown, which is the median.
                 {SuperelevationMode::Centre, -2.5, 102.0875, 102.0875},
                 {SuperelevationMode::InnerEdge, -2.5, 102, 102},
                 {SuperelevationMode::Axis, -2.5, 101.975, 101.9625}};
    for (const auto& one : cases) {
        TestSection section;
        section.motorway = true;
        section.fall.right = one.rightFall;
        section.Object().ChangeNastavitve()->SetInt(Setting::SuperelevationMode, static_cast<int>(one.mode));
        section.Set(ParameterFolder::MedianLeft, Parameter::MedianWidthLeft, 1.0);
        section.Set(ParameterFolder::MedianRight, Parameter::MedianWidthRight, 1.5);
        section.Build();
        // Both runs go from left to right, so the inner edge is the left carriageway's last point
        // and the right one's first.
        EXPECT_LT(section.Points("AC_LEVO_ASFALT").back().distanceTo({-1, one.leftInnerEdge}), 1e-9)
            << int(one.mode);
        EXPECT_LT(section.Points("AC_DESNO_ASFALT").front().distanceTo({1.5, one.rightInnerEdge}), 1e-9)
            << int(one.mode);
        EXPECT_NEAR(section.Points("AC_LEVO_ASFALT").front().y, one.leftInnerEdge - 0.175, 1e-9);
        // The shoulders take 1 m from either side of the median and fall by 0.04 towards the grass
        // between them.
        EXPECT_TRUE(section.Runs("LOCILNI_ZATRAVITEV",
                                 {{0, one.leftInnerEdge - 0.04}, {0.5, one.rightInnerEdge - 0.04}}));
        EXPECT_TRUE(section.calculation->DoSlopesMeetGround());
    }
}

// Their median is 3 m wide, from -1 to 2.
TEST(RoadSection, AMediansShouldersMeetWhereItIsTooNarrowForBoth) {
    // The ends are -1 plus the left width and 2 minus the right one, unless these would cross.
    // Then a shoulder of less than half the median keeps its width and the other takes the rest:
    // 2.5 and 1 meet at 1, while 2 and 2 get 1.5 each and meet at 0.5.
    const struct {
        BySide<double> widths;
        double leftEnd, rightEnd;
    } cases[] = {
        {{1, 1.5}, 0, 0.5}, {{2, 1}, 1, 1}, {{2, 2}, 0.5, 0.5}, {{2.5, 1}, 1, 1}, {{0.5, 4}, -0.5, -0.5}};
    for (const auto& [widths, leftEnd, rightEnd] : cases) {
        using enum ParameterFolder;
        TestSection section;
        section.motorway = true;
        section.height = 95;
        section.Set(MedianLeft, Parameter::MedianWidthLeft, 1.0);
        section.Set(MedianRight, Parameter::MedianWidthRight, 2.0);
        section.Set(DrainPipe, Parameter::MedianDrainPipeDrawn, 0);
        // The halves get different widths, so each shoulder's folder is found by its whole path.
        for (const auto& [half, width] : {std::pair(MedianLeft, widths.left), {MedianRight, widths.right}})
            section.parameters.FindFolder({Motorway, Median, half, Shoulder})
                ->GetValues()
                .GetDefaults()
                .FindById(Parameter::MedianShoulderWidth)
                ->SetDouble(width);
        section.Build(true);
        const AcGePoint2dArray grass = section.Points(Type::MedianGrass.left);
        ASSERT_EQ(grass.size(), 2u);
        EXPECT_NEAR(grass.front().x, leftEnd, 1e-9) << widths.left;
        EXPECT_NEAR(grass.back().x, rightEnd, 1e-9) << widths.left;
        // Only the first case leaves a gap between the shoulders, and only there is something to
        // fill.
        EXPECT_EQ(section.Quantity(Type::FillArea.left) > 0.01, leftEnd < rightEnd) << widths.left;
    }
}

TEST_F(RoofSection, APavedMedianLiesBetweenItsKerbs) {
    MakeMotorway(MedianEdge::GutterAndKerb, 1);
    Build();
    // Kerbs of 0.12 leave 0.88 of the 1 m on either side of the axis. The paving lies level with
    // their tops, at 102.0875 + 0.12.
    EXPECT_TRUE(Runs("LOCILNI_PLOCNIK", {{-0.88, 102.2075}, {0, 102.2075}, {0.88, 102.2075}}));
    EXPECT_TRUE(Runs("LOCILNI_PLOCNIK_DEB", {{-0.88, 102.1075}, {0, 102.1075}, {0.88, 102.1075}}));

    // A gutter lies between carriageway and kerb, falls away from the lanes by a tenth, and ends at the bed.
    Set(ParameterFolder::Gutter, Parameter::MedianGutterWidth, 0.5);
    Build();
    EXPECT_TRUE(
        Runs("LOCILNI_KORITNICA_DESNO", {{0.5, 102.0375}, {1, 102.0875}, {1, 102.0375}, {0.5273, 101.9902}}));
    // The gutter moves the kerb 0.5 towards the axis and 0.05 down, so the paving ends at 0.38 and
    // lies at 102.0375 + 0.12.
    EXPECT_TRUE(Runs("LOCILNI_PLOCNIK", {{-0.38, 102.1575}, {0, 102.1575}, {0.38, 102.1575}}));

    Set(ParameterFolder::Kerb, Parameter::MedianKerbHeightAboveRoad, 0.15);
    Build();
    EXPECT_TRUE(Runs("LOCILNI_PLOCNIK", {{-0.38, 102.1875}, {0, 102.1875}, {0.38, 102.1875}}));
}

TEST(RoadSection, AMediansDrainHasItsTrenchOnAnEmbankmentAsInACut) {
    for (const double depth : {1.0, 0.5}) {  // under the base course, and over it
        TestSection section;
        section.MakeMotorway(MedianEdge::ShoulderOnly, 2);
        section.Set(ParameterFolder::Shoulder, Parameter::MedianShoulderWidth, 0.5);
        section.Set(ParameterFolder::DrainPipe, Parameter::MedianDrainPipeDistance, -1.0);
        section.Set(ParameterFolder::DrainPipe, Parameter::MedianDrainPipeDepth, depth);
        // The sides stand for cut and fill here, not for halves of the road: left holds the trench
        // at a height of 97, right the one at 106.
        BySide<AcGePoint2dArray> trench;
        for (const Side cut : BothSides) {
            section.height = cut == Side::Left ? 97 : 106;
            section.Build();
            // Heights are kept relative to the road, as the two trenches would otherwise differ by
            // 9.
            for (const AcGePoint2d& point : section.Points(Type::MedianTrench.left))
                trench[cut].push_back({point.x, point.y - section.height});
        }
        ASSERT_EQ(trench.left.size(), 5u);
        ASSERT_EQ(trench.right.size(), 5u);
        for (int i = 0; i < 5; ++i)
            EXPECT_LT(trench.left[i].distanceTo(trench.right[i]), 1e-6) << depth << ' ' << i;
    }
}

// When the median follows the base course, the 10 % set for it are left aside, and the formation
// goes on with the 4 % it has under the lanes.
TEST(RoadSection, InTheMedianTheFormationHasAFallOfItsOwnOrKeepsThatOfTheLanes) {
    for (const auto& [follows, gradient] : {std::pair(0, 0.1), std::pair(1, 0.04)}) {
        TestSection section;
        section.MakeMotorway(MedianEdge::ShoulderOnly, 2);
        section.Set(ParameterFolder::BaseCourse, Parameter::MedianBaseCourseFall, SlopeRatio{10, 100});
        section.Set(ParameterFolder::BaseCourse, Parameter::MedianFollowsBaseCourse, follows);
        section.Build();
        const AcGePoint2dArray formation = section.Points("ACLEVO_TAMPON");
        ASSERT_GT(formation.size(), 2u);
        // The last point but one is where the formation leaves the carriageway, at -2. The stretch
        // from there to the last point has the gradient under test.
        const AcGePoint2d edge = formation[formation.size() - 2];
        EXPECT_NEAR(edge.x, -2, 1e-9);
        const AcGeVector2d inMedian = formation.back() - edge;
        EXPECT_NEAR(inMedian.y / inMedian.x, gradient, 1e-9);
    }
}

// At 40 % the formation rises towards the axis and meets the grass on the way. Beyond that point
// it would lie above the surface, so its run must end exactly there.
TEST(RoadSection, TheFormationEndsWhereItComesOutOfTheMediansGrass) {
    TestSection section;
    section.MakeMotorway(MedianEdge::ShoulderOnly, 3);
    section.Set(ParameterFolder::DrainPipe, Parameter::MedianDrainPipeDrawn, 0);
    section.Set(ParameterFolder::BaseCourse, Parameter::MedianBaseCourseFall, SlopeRatio{40, 100});
    section.Build();
    const AcGePoint2dArray grass = section.Points(Type::MedianGrass.left);
    const AcGePoint2d end = section.Points("ACLEVO_TAMPON").back();
    EXPECT_TRUE(IsOnPath(grass, end)) << end.x << ' ' << end.y;
    EXPECT_LT(end.x, -0.5);
}

}  // namespace
