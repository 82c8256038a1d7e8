/*
 * Checks the areas and lengths that a road's cross-section yields against figures worked by hand,
 * and checks that they do not jump when the ground, the road or a ditch moves a little. A test
 * sets the section's inputs, such as ground, height, crossfall, drainage and parameters, builds
 * it, and then asks for quantities or for the points of drawn lines. Changed inputs need another
 * Build before anything is read. The last test reads widths from the dimension lines instead.
 */
#include "tests/section_calc/TestSection.h"
#include "xsection/points/DirectedPoints.h"

namespace {

using namespace Type;

// Its carriageway is a roof, and its formation falls by 4 % from 0.65 under the crown.
struct Quantities : TestSection, testing::Test {
    Quantities() { fall = {2.5, -2.5}; }

    // Totals such as FillArea are read under their left name and hold for the whole section, as
    // the factors of 2 below show. What is measured for each side goes through ExpectOnBothSides.
    double Of(const TypeName& type) const { return Quantity(type.left); }
    void ExpectOnBothSides(const TypeName& type, double value) const {
        for (const Side side : BothSides) EXPECT_NEAR(Quantity(type[side]), value, 1e-3) << type[side];
    }
    bool Answers(DataType type) const {
        c_RuMnDataVal value;
        return calculation->GetQuantity(type, value) && value.HasValue();
    }
    // The formation then runs out to the slopes.
    void LeaveOutSidewalksAndDrains() {
        DrainBy(CutDrainage::Swale);
        Set(ParameterFolder::DrainPipe, Parameter::DrainPipeDrawn, 0);
    }
};

TEST_F(Quantities, OfTheDefaultRoadAreAsWorkedByHand) {
    fall = {2.5, 2.5};
    Build(true);
    EXPECT_NEAR(Quantity(SlopeLength.left), 4.513, 5e-4);
    EXPECT_NEAR(Quantity(SlopeLength.right), 4.904, 5e-4);
    EXPECT_NEAR(Of(FoundationLength), 20.422, 5e-4);
    EXPECT_NEAR(Of(StrippedTopsoilArea), 2.042, 5e-4);
    // What the section does not have gets no answer rather than a 0.
    EXPECT_TRUE(Answers(DataType::FillArea));
    EXPECT_TRUE(Answers(DataType::BaseCourseArea));
    EXPECT_FALSE(Answers(DataType::CutArea));
}

// The slope's cover meets the formation 6.628 out, and the ground 8.798 out.
constexpr double HalfFill = 6.62802 * (1.45 + 1.18488) / 2 + 2.16976 * (1.18488 + 0.1) / 2;

TEST_F(Quantities, AFillLiesUnderTheFormationAndTheSlopesTopsoil) {
    LeaveOutSidewalksAndDrains();
    Build(true);
    EXPECT_NEAR(Of(FillArea), 2 * HalfFill, 1e-3);
}

// 0.2 thick along the shoulder or berm and the slope at 2 : 1, which meet in a corner and end on the ground.
// Under a toe it replaces what was stripped.
TEST_F(Quantities, TopsoilLiesOnShouldersBermsAndSlopes) {
    LeaveOutSidewalksAndDrains();
    Build(true);
    // 0.21506 is the tangent of half the angle between 4 % and 1 : 2, (26.57 - 2.29) / 2 = 12.14
    // degrees, and 0.04 is 0.2 squared. The end is a triangle of 0.2 by 0.4. A fill loses both
    // pieces and a cut gains them.
    const double corner = 0.04 * 0.21506, end = 0.04;
    // 1.0008 is the length of a 1 m shoulder at 4 %. Under the toe the cover is 0.2 * sqrt(5) =
    // 0.4472 wide, and there it also fills the 0.1 that was stripped.
    ExpectOnBothSides(FillCoverArea, 0.2 * (1.0008 + 4.1870) - corner - end + 0.1 * 0.4472 - 0.0008);
    height = 97;
    Build(true);
    ExpectOnBothSides(CutCoverArea, 0.2 * (0.5004 + 6.8591) + corner + end + 0.0004);
    ExpectOnBothSides(FillCoverArea, 0);
}

TEST_F(Quantities, ACutWithDitchesGoesDownToTheirEdges) {
    height = 97;
    DrainBy(CutDrainage::Ditch);
    Build(true);
    // The ditch begins 5.621 out and 3.775 deep; its bank's cover begins 7.118 out.
    const double depth = 3.77484;
    // Half of the cut is a trapezoid from 3.55 deep at the crown to 3.775 at the ditch, then a
    // rectangle as far as the bank's cover, then a triangle at 1 : 2 with the area depth * 2 *
    // depth / 2.
    EXPECT_NEAR(Of(CutArea), 2 * (5.62101 * (3.55 + depth) / 2 + 1.49721 * depth + depth * depth), 0.01);
    ExpectOnBothSides(DitchArea, 0.2 * (0.35 + 1.05) / 2);
    ExpectOnBothSides(CutCoverArea, 0.44721 * (depth + 0.1));
    // The ditch adds 0.2 and the topsoil 0.1 to the depth, so the slope is 4.07484 high, and at 1
    // : 2 it is sqrt(5) long for each metre of height.
    ExpectOnBothSides(SlopeLength, 4.07484 * std::sqrt(5));
    EXPECT_NEAR(Of(StrippedTopsoilArea), 2 * 14.22069 * 0.1, 1e-3);
    EXPECT_FALSE(Answers(DataType::FillArea));
    EXPECT_EQ(Profile().FindElementByName(FoundationLength.left), nullptr);
}

TEST_F(Quantities, ARidgeThroughTheFormationIsCutAndPartsTheFill) {
    LeaveOutSidewalksAndDrains();
    ground = {{-50, 100}, {-1, 100}, {0, 102}, {1, 100}, {50, 100}};
    Build(true);
    // The stripped ridge stands 0.55 over the formation at the crown. It falls by 2 and the
    // formation by 0.04 in a metre, so they cross 0.55 / 1.96 = 0.281 out, and two triangles make
    // the cut.
    const double crossing = 0.55 / 1.96, cut = crossing * 0.55;
    EXPECT_NEAR(Of(CutArea), cut, 1e-3);
    // The ridge has an area of 2, of which only the part under the formation takes room from the
    // fill.
    EXPECT_NEAR(Of(FillArea), 2 * HalfFill - (2 - cut), 1e-3);
    // Along the ridge's flanks, outside the crossing, the foundation is sqrt(5) long for each
    // metre across.
    EXPECT_NEAR(Of(FoundationLength), 2 * (8.245 + (1 - crossing) * std::sqrt(5)), 1e-3);
}

TEST_F(Quantities, ALowerLayerIsDugOutAndMeasuredInEveryKindOfSection) {
    const AcGePoint2dArray cutAndCut{{-50, 105}, {50, 105}}, fillAndCut{{-50, 97}, {50, 107}};
    DrainBy(CutDrainage::Ditch);
    for (const AcGePoint2dArray& one : {cutAndCut, fillAndCut}) {
        ground = one;
        // One course of 0.8 and then two of 0.5 and 0.3 have the same underside. So the cut has to
        // stay as it is, and the two areas together have to equal the one.
        Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness1, 0.8);
        Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness2, 0.0);
        Build(true);
        const double cut = Of(CutArea), whole = Of(UpperBaseCourseArea);
        EXPECT_EQ(Profile().FindElementByName(LowerBaseCourseArea.left), nullptr);

        Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness1, 0.5);
        Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness2, 0.3);
        Build(true);
        EXPECT_NEAR(Of(CutArea), cut, 1e-6);
        EXPECT_NEAR(Of(UpperBaseCourseArea) + Of(LowerBaseCourseArea), whole, 1e-6);
        // Between the covers of the slopes at 2 : 3, which it meets 5.237 and 5.716 out.
        EXPECT_NEAR(Of(LowerBaseCourseArea), 0.3 * (5.237 + 5.716), 0.01);
    }
}

TEST_F(Quantities, OfASidewalkAndItsDrain) {
    height = 97;
    Build(true);
    EXPECT_GT(Quantity(TrenchArea.left), 0.1);
    ExpectOnBothSides(TrenchArea, Quantity(TrenchArea.left));
    // The crown of the formation is at 97 - 0.65 = 96.35, and 4.3 m out at 4 % it is 0.172 lower.
    // Points 0 and 10 are taken as its left and right ends.
    for (const Side side : BothSides)
        EXPECT_NEAR(Points("TAMPON")[side == Side::Left ? 0 : 10].y, 96.35 - 0.04 * 4.3, 1e-3)
            << "it falls to both drains";

    fall = {2.5, 2.5};
    Build(true);
    // 0.25 under 1.28 of slab, less the beds that reach into it, and with what lies under the edging's.
    for (const Side side : BothSides) EXPECT_NEAR(Quantity(SidewalkBaseArea[side]), 0.32, 0.02);
    // 0.3 wide at the bottom, walls at 5 : 1, and about 0.84 up to the sidewalk's base course.
    EXPECT_NEAR(Quantity(TrenchArea.left), 0.84 * (0.3 + 0.84 / 5), 0.005);
    EXPECT_EQ(Profile().FindElementByName(TrenchArea.right), nullptr) << "the high side needs none";

    const double trench = Quantity(TrenchArea.left);
    Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness2, 0.3);
    Build(true);
    EXPECT_NEAR(Quantity(TrenchArea.left), trench, 1e-6) << "a lower layer changes nothing above it";
}

TEST_F(Quantities, AFillGoesDownToTheToeBeyondAHumpUnderItsCover) {
    LeaveOutSidewalksAndDrains();
    BySide<double> fill;  // over ground that is lower and higher under the road
    for (const Side side : BothSides) {
        // This is the ground's height and hides the section's own, so the road stays where it is.
        // The side serves just as an index: left holds the lower ground and right the higher one.
        // They differ by 0.2 over 14 m, hence the 2.8 below.
        const double height = side == Side::Left ? 100.9 : 101.1;
        ground = {{-50, 96}, {-8, 96}, {-7, height}, {7, height}, {8, 96}, {50, 96}};
        Build(true);
        fill[side] = Of(FillArea);
        // The topsoil is 0.2 thick, on the shoulder of 1 m too.
        EXPECT_NEAR(Quantity(FillCoverArea.left), 0.2 * (Quantity(SlopeLength.left) + 1), 0.1);
    }
    EXPECT_NEAR(fill.left - fill.right, 0.2 * 14, 0.3);
}

TEST_F(Quantities, ADrainUnderOrInAnEmbankmentTakesItsTrenchOutOfTheGroundAlone) {
    height = 103;
    fall = {2.5, 2.5};  // so that the right side has no other drain
    Build(true);
    const double fill = Of(FillArea), base = Of(UpperBaseCourseArea);
    // 0.9 deep under the stripped ground, 0.3 wide at the bottom and with walls at 5 : 1.
    for (const auto& [height, trench] : {std::pair(99.0, 0.9 * (0.3 + 0.9 / 5)), {100.1, 0.0}}) {
        drainage.right = {true, height, DrainageKind::Drain, {}};
        Build(true);
        EXPECT_NEAR(Quantity(TrenchArea.right), trench, 1e-3);
        EXPECT_NEAR(Of(FillArea), fill, 1e-3) << height;
        EXPECT_NEAR(Of(UpperBaseCourseArea), base, 1e-3) << height;
    }
}

TEST_F(Quantities, AMotorwayHasTheBaseCourseOfBothCarriageways) {
    DrainBy(CutDrainage::Ditch);
    Set(ParameterFolder::DrainPipe, Parameter::MedianDrainPipeDrawn, 0);
    // Widening both sides by 3.5 makes an ordinary road as wide as the two carriageways built
    // afterwards, and its base course is the measure for theirs.
    extraWidth = {3.5, 3.5};
    Build(true);
    const double roadOfThatWidth = Of(UpperBaseCourseArea);
    extraWidth = {};
    MakeMotorway(MedianEdge::ShoulderOnly, 0);
    Set(ParameterFolder::Shoulder, Parameter::MedianShoulderWidth, 0.0);
    Build(true, true);
    // Without a median they have one crown.
    EXPECT_NEAR(Of(UpperBaseCourseArea), roadOfThatWidth, 1e-3);
    EXPECT_GT(Of(FillArea), 0);
    EXPECT_TRUE(Points(CarriagewayDimension.left).empty());
}

TEST_F(Quantities, FollowTheLinesWhenTheyAreMovedLater) {
    ground = {{-50, 100}, {-11, 100}, {-10.5, 99.5}, {10.5, 99}, {11, 100}, {50, 100}};
    extraWidth = {2, 2};
    Build(true);
    const double fill = Of(FillArea), foundation = Of(FoundationLength);

    extraWidth = {};
    Build(true);
    c_RuMnPrElement& surface =
        *Profile().FindTmplElement(Profile().FindElementByName("ASFALT")->GetElemTipId());
    // The points belong to the type that the drawn ASFALT was made from. Both outer edges get by
    // hand the 2 m that extraWidth gave in the first Build. The cast is to a reference, so a point
    // of another kind would throw.
    for (const int outerEdge : {6, 7})
        dynamic_cast<c_RuMnPrElemPointVector&>(*surface.FindPointById(outerEdge)).SetValue(2);
    // Build is left out on purpose here: the base course is laid anew on the moved lines, and then
    // the quantities are worked out from it.
    calculation->BuildTamponInProfil(Profile());
    Profile().Calculate(true);
    EXPECT_NEAR(Of(FillArea), fill, 1e-6);
    EXPECT_NEAR(Of(FoundationLength), foundation, 1e-6);
}

// Behind a short slope the ground dips under the slope's topsoil, and then rises into a hill.
TEST_F(Quantities, TopsoilEndsBesideItsSlope) {
    const struct {
        double gradient, thickness, dip;
    } cases[] = {{0.5, 0.2, 100.4}, {0.5, 0.5, 100.4}, {1.0 / 3, 0.5, 100.2}};
    DrainBy(CutDrainage::Swale);
    height = 100;
    for (const auto& one : cases) {
        Set(ParameterFolder::Slopes, Parameter::CutSlope, SlopeRatio{one.gradient, 1});
        Set(ParameterFolder::Slopes, Parameter::SlopeThickness, one.thickness);
        ground = {{-50, 100.5}, {-8, 100.5}, {5, 101}, {6, one.dip}, {8.5, 105}, {50, 105}};
        Build(true);
        EXPECT_LT(Quantity(SlopeLength.right), 1.2) << one.gradient;
        // The cover should be about as long as the slope and the 0.5 m berm. One that ran on into
        // the hill behind would be larger than the tolerance of half its thickness lets pass.
        EXPECT_NEAR(Quantity(CutCoverArea.right), one.thickness * (Quantity(SlopeLength.right) + 0.5),
                    one.thickness / 2)
            << one.gradient << " with the berm";
    }
}

TEST_F(Quantities, BesideADitchBothSlopesCount) {
    height = 100;
    ground = {{-50, 110}, {-14, 100}, {-12, 97.8}, {12, 97.8}, {14, 100}, {50, 110}};
    drainage.left = drainage.right = {true, 97.2, DrainageKind::Ditch, {}};
    Build(true);
    for (const Side side : BothSides) {
        double length = 0;
        for (const TypeName& type : {FillSlope, CutSlope}) {
            const AcGePoint2dArray slope = Points(type[side]);
            ASSERT_EQ(slope.size(), 2u) << type[side];
            length += slope[0].distanceTo(slope[1]);
        }
        EXPECT_NEAR(Quantity(SlopeLength[side]), length, 1e-9);
    }
}

TEST_F(Quantities, NothingJumpsWhenADitchRisesOverTheEdgeOfTheFormation) {
    height = 97;
    DrainBy(CutDrainage::Ditch);
    BySide<double> cut, cover;
    for (const Side under : BothSides) {
        // The formation's edge is at 97 - 0.65 - 0.04 * 5.62101 = 96.12516, and the ditch is put 1
        // cm under it and then 1 cm over it.
        const double height = 96.12516 + (under == Side::Left ? -0.01 : 0.01);
        drainage.left = drainage.right = {true, height, DrainageKind::Ditch, {}};
        Build(true);
        cut[under] = Of(CutArea);
        cover[under] = Of(CutCoverArea);
    }
    // Each bank is 3.775 m high, and stands 0.07 m nearer to the road.
    EXPECT_NEAR(cut.left - cut.right, 2 * 3.775 * 0.07, 0.03);
    EXPECT_NEAR(cover.left, cover.right, 0.05);
}

// As with a ground that falls by 2 cm under a body 33 m wide.
TEST_F(Quantities, NothingJumpsWhereTheGroundDipsUnderADitchAtTheToe) {
    height = 105;
    drainage.left = drainage.right = {true, 99.6, DrainageKind::Ditch, {}};
    BySide<double> fill, slope, cover;
    for (const Side over : BothSides) {
        const double level = 99.6 + (over == Side::Left ? 0.01 : -0.01);
        ground = {{-50, level}, {50, level}};
        Build(true);
        fill[over] = Of(FillArea);
        slope[over] = Of(SlopeLength);
        cover[over] = Of(FillCoverArea) + Of(CutCoverArea);
    }
    EXPECT_NEAR(fill.right - fill.left, 33 * 0.02, 0.5);
    EXPECT_NEAR(slope.right, slope.left, 0.1);
    EXPECT_NEAR(cover.right, cover.left, 0.3);
}

// The new ditch's outer corner lies at 6.27101, 98.92516, and its cut slope is flatter than that bank.
TEST_F(Quantities, NothingJumpsWhereADitchLiesOnTheBankOfAnOldOne) {
    height = 100;
    DrainBy(CutDrainage::Ditch);
    std::vector<double> areas;
    for (const double depth : {0.02, 0.0008, 0.0002, 0.0}) {
        // The old bank rises by 0.7 in a metre from 98.8, so at 6.27101 it is at 98.92516 + depth.
        // The new corner thus lies under the bank by that depth, and at 0 right on it.
        const double foot = 6.27101 - (0.12516 + depth) / 0.7;
        ground = {{-50, 100}, {4.4, 100}, {5.4, 98.8}, {foot, 98.8}, {foot + 10, 105.8}, {50, 105.8}};
        Build(true);
        areas.push_back(Of(CutArea));
    }
    EXPECT_GT(areas[0], 10);
    for (const double area : areas) EXPECT_NEAR(area, areas[0], 0.5);
}

// Its underside rises over the shoulder's edge.
TEST_F(Quantities, AThinBaseCourseDoesNotGrowWithTheHeightOfTheFill) {
    DrainBy(CutDrainage::Swale);
    fall = {2.5, 2.5};
    Set(ParameterFolder::Asphalt, Parameter::AsphaltThickness2, 0.0);
    Set(ParameterFolder::BaseCourse, Parameter::BaseCourseMinThickness1, 0.05);
    Build(true);
    const double low = Of(UpperBaseCourseArea);
    height = 110;
    Build(true);
    EXPECT_NEAR(Of(UpperBaseCourseArea), low, 1e-3);
}

TEST_F(Quantities, TheBaseCourseDoesNotRunOnUnderADitchToTheDropBehindIt) {
    drainage.left = drainage.right = {true, 99, DrainageKind::Ditch, {}};
    height = 100;
    std::vector<double> areas;
    // The ground falls away at 2 : 3 behind the ditch, and the two runs differ by 0.4 m in where
    // that begins. The course has to end before it and so hardly change.
    for (const double drop : {5.5, 5.1}) {
        ground = {{-50, 97}, {-drop - 5.25, 97}, {-drop, 100.5}, {drop, 100.5}, {drop + 5.25, 97}, {50, 97}};
        Build(true);
        areas.push_back(Of(UpperBaseCourseArea));
    }
    EXPECT_NEAR(areas[0], areas[1], 0.1);
}

// Its carriageway is 8 m wide, and the formation under it deeper than the drain's trench.
TEST_F(Quantities, TheBaseCourseEndsAtTheDrain) {
    height = 97;
    extraWidth = {0.5, 0.5};
    std::vector<double> areas;
    // A tenth of a percent to either side of level turns the direction of the fall, but may hardly
    // move the end of the course.
    for (const double slope : {-0.1, 0.0, 0.1}) {
        fall = {slope, slope};
        Build(true);
        areas.push_back(Of(UpperBaseCourseArea));
    }
    EXPECT_NEAR(areas[1], areas[0], 0.1);
    EXPECT_NEAR(areas[1], areas[2], 0.1);
}

// A street along its old surface comes out of the ground and goes back into it every few metres.
TEST_F(Quantities, ADrainEndsTheBaseCourseAlsoInALowEmbankment) {
    for (const auto& [rightFall, depth] : {std::pair(2.5, 1.33), {-2.5, 1.33}, {2.5, 3.2}, {-2.5, 3.2}}) {
        fall.right = rightFall;
        for (const Side side : BothSides) {
            drainage = {};
            drainage[side] = {true, 100 - depth, DrainageKind::Drain, {}};
            height = 100;
            Build(true);
            // The area with the road at ground level is the measure. The drain is then lifted
            // together with the road, so that just the ground's height against them changes.
            const double inCut = Of(UpperBaseCourseArea);
            for (const double overGround : {0.45, 0.54, 0.57, 0.7, 1.5}) {
                height = 100 + overGround;
                drainage[side].height = height - depth;
                Build(true);
                EXPECT_NEAR(Of(UpperBaseCourseArea), inCut, 0.03) << overGround << ' ' << depth;
            }
        }
    }
}

TEST_F(Quantities, ATrenchWithFlatWallsEndsUnderTheFootOfTheSlope) {
    height = 97;
    Set(ParameterFolder::DrainPipe, Parameter::DrainPipeTrenchSlope, SlopeRatio{1, 1});
    std::vector<double> areas;
    for (const double rise : {1.0, 2.0}) {
        // The walls rise at 1 : 1, and the trench has to stop under the slope's foot, so a steeper
        // slope must not change its area.
        Set(ParameterFolder::Slopes, Parameter::CutSlope, SlopeRatio{rise, 1});
        Build(true);
        areas.push_back(Of(TrenchArea));
    }
    EXPECT_NEAR(areas[0], areas[1], 0.05);
}

TEST_F(Quantities, AnOpenSectionHasNone) {
    // The ground begins 8 m out on the left, before the embankment's foot, so the slope cannot
    // reach it and the outline stays open.
    ground = {{-8, 100}, {50, 100}};
    Build(true);
    for (const c_RuMnPrElement& element : Profile().GetElements().Items())
        EXPECT_FALSE(element.GetElemTip()->IsAreaType()) << element.GetElemTip()->name;
}

// Its points are the crown, and then its ends.
std::optional<double> WidthOf(const TestSection& section, std::string_view dimension) {
    const AcGePoint2dArray points = section.Points(dimension);
    if (points.empty()) return std::nullopt;
    // The last two points are the ends. Rounding to a tenth of a millimetre lets the tests compare
    // with ==. A dimension that is not drawn gives nullopt, which is not the same as a width of 0.
    return std::round(1e4 * std::abs(points.back().x - points[points.size() - 2].x)) / 1e4;
}

TEST(Dimensions, SpanThePartsThatTheSectionHas) {
    TestSection section;
    section.extraWidth.right = 0.75;
    section.fall = {0, 0};
    section.Build(false, true);
    EXPECT_EQ(WidthOf(section, BodyDimension.left), 21.1724);
    // The carriageway is 2 * 3.5 + 0.75 = 7.75, and on each side come a sidewalk of 1.5 and a
    // shoulder of 1. In the cut below, a swale of 1 and a berm of 0.5 make it 10.75.
    EXPECT_EQ(WidthOf(section, SidewalksDimension.left), 12.75);
    EXPECT_EQ(WidthOf(section, CarriagewayDimension.left), 7.75);
    EXPECT_EQ(WidthOf(section, LaneDimension.left), 3.5);
    EXPECT_EQ(WidthOf(section, FirstWideningDimension.right), 0);
    EXPECT_EQ(WidthOf(section, SecondWideningDimension.right), 0.75);
    EXPECT_EQ(WidthOf(section, SidewalkOrSwaleDimension.left), 1.5);
    EXPECT_EQ(WidthOf(section, ShoulderDimension.right), 1);
    EXPECT_EQ(WidthOf(section, BermDimension.right), std::nullopt);

    section.height = 97;
    section.DrainBy(CutDrainage::Swale);
    section.BreakSlopes({{.height = 1, .slopeDx = 1, .slopeDy = 1}});
    section.Build(false, true);
    EXPECT_EQ(WidthOf(section, BodyDimension.left), 20.67) << "to the ground, not to the first break";
    EXPECT_EQ(WidthOf(section, SidewalksDimension.left), 10.75);
    EXPECT_EQ(WidthOf(section, SidewalkOrSwaleDimension.right), 1);
    EXPECT_EQ(WidthOf(section, BermDimension.left), 0.5);
}

}  // namespace
