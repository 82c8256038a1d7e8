// The numbers are worked by hand, for UIC 60 rails on concrete sleepers and the other defaults.

#include "tests/railway/TestTrackSection.h"

#include <random>

namespace {

// Negating x alone would leave the points running from right to left, so the order is turned round
// too: x values of -3.3, 2.5, 3.45 become -3.45, -2.5, 3.3.
AcGePoint2dArray Mirrored(AcGePoint2dArray line) {
    for (AcGePoint2d& point : line) point.x = -point.x;
    std::ranges::reverse(line);
    return line;
}

// None beside the line.
std::optional<double> HeightAt(const AcGePoint2dArray& line, double x) {
    // The first segment that spans x decides. A product of zero counts, so x may lie on a corner
    // or an end. Upright segments are skipped, since they have no single height and would divide
    // by zero. Nothing is extrapolated, and a line with fewer than two points gives no height.
    for (std::size_t i = 1; i < line.size(); ++i) {
        const AcGePoint2d &a = line[i - 1], &b = line[i];
        if (a.x != b.x && (a.x - x) * (b.x - x) <= 0) return std::lerp(a.y, b.y, (x - a.x) / (b.x - a.x));
    }
    return std::nullopt;
}

// Reads the first attribute of each label, so every label on the layer must have one. Sorting
// makes the result independent of the order of drawing.
std::vector<std::string> ValuesOnLayer(const TestHost& host, std::string_view layer) {
    std::vector<std::string> values;
    for (const AcDbBlockReference* label : host.OnLayer<AcDbBlockReference>(layer))
        values.push_back(label->attributes().front()->textString());
    std::ranges::sort(values);
    return values;
}

// One rail stays at 100 and the other is lifted by the cant. The rail tops are 1.5 apart along the
// cant, so on plan they are sqrt(1.5 * 1.5 - 0.1 * 0.1) = 1.4967 apart, or 0.7483 to either side
// of the axis.
TEST(TrackSection, LaysACantedTrackOnAFormationThatFallsTheSameWay) {
    TestTrackSection section;
    for (const double sign : {1, -1}) {
        SCOPED_TRACE(sign);
        section.cant = sign * 0.1;
        section.Generate();
        // The expected lines are written for a positive cant. A negative one lifts the left rail
        // instead, which must give their mirror image.
        const auto seen = [&](const AcGePoint2dArray& line) { return sign > 0 ? line : Mirrored(line); };

        EXPECT_TRUE(
            RunsThrough({section.calculation->GetLeftRailTop(), section.calculation->GetRightRailTop()},
                        seen({{-0.74834, 100}, {0.74834, 100.1}})));
        EXPECT_TRUE(RunsThrough(section.Line("__Opis_GRT"), seen({{-0.74834, 100}})));
        // The middle point is the midpoint of the rail tops, (0, 100.05), moved by the rail height
        // of 0.172 square to the cant: about 0.0115 sideways and 0.1716 down. The ends lie 1.7 to
        // either side of it.
        EXPECT_TRUE(RunsThrough(section.Line("GREDA"), seen({{-1.68856, 99.76505},
                                                             {-0.7369, 99.82849},
                                                             {0.01144, 99.87838},
                                                             {0.75978, 99.92827},
                                                             {1.71144, 99.99171}})));
        // 0.52 under the lower rail's seat, and 0.15 wider on the outside.
        EXPECT_TRUE(
            RunsThrough(section.Line("PLANUM"), seen({{-3.3, 99.18099}, {2.5, 99.47099}, {3.45, 99.42349}})));
        // The slope falls by 0.5443 over 0.8165, which is 1 : 1.5. It is given from its foot
        // upwards on either side, so x changes its sign but the order doesn't turn, and Mirrored
        // would be wrong here.
        EXPECT_TRUE(RunsThrough(section.Line(sign > 0 ? "GREDA_BREG_LEVO" : "GREDA_BREG_DESNO"),
                                {{sign * -2.50502, 99.22074}, {sign * -1.68856, 99.76505}}));
    }
}

TEST(TrackSection, KeepsTheLeastDepthOfBallastUnderBothRails) {
    struct Case {
        double cant, fall;
        int followsCant;
        RailAndSleeper kind;
        double railHeight, depth;
    };
    using enum RailAndSleeper;
    TestTrackSection section;
    // The rails then stand at about -0.35 and 1.15, so a mix-up of the section's axis with the
    // middle of the track would show.
    section.offset = 0.4;
    for (const Case& one :
         {Case{0, 5, 1, Uic60OnConcrete, 0.172, 0.52}, Case{0, -5, 1, Uic60OnWood, 0.19, 0.46},
          Case{0.03, -5, 1, S49OnConcrete, 0.15, 0.52}, Case{-0.03, 5, 1, S49OnWood, 0.17, 0.46},
          Case{0.15, -5, 0, RailAndSleeper(7), 0.17, 0.52}, Case{-0.15, 5, 0, Uic60OnConcrete, 0.172, 0.52},
          Case{-0.15, 0, 1, Uic60OnConcrete, 0.172, 0.52}}) {
        SCOPED_TRACE(testing::Message() << one.cant << " on " << one.fall);
        section.cant = one.cant;
        section.Set({Parameter::TrackPlanumFall, SlopeRatio{one.fall, 100}});
        section.Set({Parameter::TrackPlanumFollowsCant, one.followsCant});
        section.Set({Parameter::RailAndSleeperKind, int(one.kind)});
        section.Generate();

        const AcGePoint2dArray ballast = section.Line("GREDA"), formation = section.Line("PLANUM");
        const auto depthUnder = [&](const AcGePoint2d& seat) {
            return seat.y - *HeightAt(formation, seat.x);
        };
        // Points 1 and 3 of the ballast line lie under the rails, and point 2 midway between them.
        EXPECT_NEAR(std::min(depthUnder(ballast[1]), depthUnder(ballast[3])), one.depth, 0.0012);
        // The midpoint of the rail tops lies half the cant above 100, whichever rail is lifted: at
        // 100.075 for 0.15 and for -0.15.
        EXPECT_NEAR(ballast[2].distanceTo({0.4, 100 + std::abs(one.cant) / 2}), one.railHeight, 1e-9);
        // A formation that follows the cant takes its direction from the cant, not from the fall:
        // 0.03 with -5 gives +5 %. Without cant, or if it doesn't follow, the fall keeps its own
        // sign, so 0.15 with -5 gives -5 %.
        const double gradient =
            one.followsCant && one.cant != 0 ? std::copysign(one.fall, one.cant) : one.fall;
        EXPECT_NEAR(*HeightAt(formation, 1) - *HeightAt(formation, 0), gradient / 100, 1e-9);
        // A cant of 0.03 leaves the width at 2 * 3.3, while 0.15 brings the extra 0.15 on the
        // outside.
        EXPECT_NEAR(formation.back().x - formation.front().x, std::abs(one.cant) < 0.04 ? 6.6 : 6.75, 1e-9);
    }
}

TEST(TrackSection, HasALevelFormationWhenItsFallHasNoRun) {
    TestTrackSection section;
    // A fall without a run has no gradient to compute. The level is then 100 - 0.172 - 0.52 =
    // 99.308 from edge to edge.
    section.Set({Parameter::TrackPlanumFall, SlopeRatio{5, 0}});
    section.Generate();
    EXPECT_TRUE(RunsThrough(section.Line("PLANUM"), {{-3.3, 99.308}, {2.5, 99.308}, {3.3, 99.308}}));
}

// The formation runs from (-3.3, 99.1055) over (2.5, 99.3955) to (3.3, 99.3555). The sub-ballast lies 0.5
// under it and ends 0.8108 farther out, at the ditches.
TEST(TrackSection, MeasuresACut) {
    TestTrackSection section;
    section.ground = {{-60, 101}, {60, 101}};
    section.Generate();
    // The ditch begins where the sub-ballast ends, at 3.3 + 0.8108 from the axis. It falls 0.2
    // over 0.3 and has a bottom 0.35 wide, whose middle is a point of its own.
    EXPECT_TRUE(RunsThrough(
        section.Line("JAREK_LEVO"),
        {{-4.11081, 98.56496}, {-4.41081, 98.36496}, {-4.58581, 98.36496}, {-4.76081, 98.36496}}));

    // Full thickness under the formation, and a triangle of 0.8108 * 0.5 / 2 at either end. The
    // 0.8108 is the d at which a slope of 1 : 1.5 meets an underside that falls by 5 %: d / 1.5 =
    // 0.5 + 0.05 * d.
    EXPECT_NEAR(section.Quantity("Tampon1"), 6.6 * 0.5 + 0.8108 * 0.5, 1e-4);
    EXPECT_EQ(section.Quantity("Tampon2"), 0);
    // From the left: under the slope, over the ditch, over the two halves of the sub-ballast, and so on.
    EXPECT_NEAR(section.Quantity("Vkop"), 5.4524 + 2.4518 + 14.3439 + 3.2937 + 2.1893 + 4.3474, 1e-3);
    // A trapezoid 0.2 deep. Its top is wider than the bottom of 0.35 by 0.3 on the inside and by
    // 0.2 * 2 = 0.4 on the side of the cut slope, which makes 1.05.
    EXPECT_NEAR(section.Quantity("Rocni izkop levo"), (1.05 + 0.35) / 2 * 0.2, 1e-4);
    EXPECT_NEAR(section.Quantity("Rocni izkop desno"), (1.05 + 0.35) / 2 * 0.2, 1e-4);
    // The widths end where the cut slope passes the underside of the topsoil. On the left it meets
    // the ground at 10.0309, and 0.1 lower on a slope of 1 : 2 is 0.2 nearer to the axis.
    EXPECT_NEAR(section.Quantity("Humus"), (9.8309 + 9.3309) * 0.1, 1e-4);
    // The slope climbs from the ditch bottom at 98.36496 to the ground at 101, and at 1 : 2 its
    // length is the height times sqrt(1 + 4).
    EXPECT_NEAR(section.Quantity("Brezine levo"), 2.63504 * std::sqrt(5), 1e-4);
    EXPECT_EQ(section.Quantity("Nasip"), 0);
}

// The slopes fall by 1 : 2 from the formation's edges, and the sub-ballast meets them 1.1111 farther out.
TEST(TrackSection, MeasuresAFill) {
    TestTrackSection section;
    section.Generate();
    EXPECT_TRUE(section.Line("JAREK_LEVO").empty());
    EXPECT_NEAR(section.Quantity("Tampon1"), 6.6 * 0.5 + 1.1111 * 0.5, 1e-4);
    // From the left: under the slope, under the end of the sub-ballast, under its two halves, and so on.
    EXPECT_NEAR(section.Quantity("Nasip"), 7.0122 + 2.9752 + 16.5329 + 2.3804 + 3.2530 + 8.3997, 1e-3);
    // The widths at ground height 96: 3.3 + 2 * (99.1055 - 96) = 9.511 on the left, and 3.3 + 2 *
    // (99.3555 - 96) = 10.011 on the right.
    EXPECT_NEAR(section.Quantity("Temeljna tla"), 9.511 + 10.011, 1e-4);
    EXPECT_EQ(section.Quantity("Vkop"), 0);

    section.Set({Parameter::BaseCourseMinThickness2, 0.25});
    section.Generate();
    EXPECT_NEAR(section.Quantity("Tampon1"), 6.6 * 0.5 + 1.1111 * 0.5, 1e-4);
    // The second layer lies under the first, whose area therefore stays the same. Its underside is
    // 0.75 deep and meets the fill slope 0.75 / (0.5 - 0.05) = 1.6667 out, so 6.6 + 1.1111 +
    // 1.6667 is the layer's mean width.
    EXPECT_NEAR(section.Quantity("Tampon2"), (6.6 + 1.1111 + 1.6667) * 0.25, 1e-4);
}

// Under each shoulder lie 0.3 m2, and beyond it a triangle that ends at the fill slope or at the ditch.
TEST(TrackSection, CountsWhatLiesUnderTheShouldersAsSubBallast) {
    TestTrackSection section;
    section.Set({Parameter::ShoulderWidth, 0.6});
    // Level ground at 96 gives two fill slopes. The hillside from 86 to 111 gives a fill on its
    // low side and a ditch on the other, and its reverse must give the same area.
    for (const auto& [left, right] : {std::pair(96, 96), std::pair(86, 111), std::pair(111, 86)}) {
        section.ground = {{-60, double(left)}, {60, double(right)}};
        section.Generate();
        const double ends = left == right ? 1.1111 + 1.1111 : 1.1111 + 0.8108;
        EXPECT_NEAR(section.Quantity("Tampon1"), 6.6 * 0.5 + ends * 0.25 + 2 * 0.3, 1e-3) << left;
    }
}

// Measured again in narrow upright strips, between the lines as they are drawn.
TEST(TrackSection, HasTheAreasOfItsLinesOnAnyHillside) {
    TestTrackSection section;
    // The seed is fixed, so a new run of the program meets the same hillsides and a reported i can
    // be found again.
    static std::mt19937 random(15);
    const auto between = [](double low, double high) {
        return std::uniform_real_distribution(low, high)(random);
    };
    for (int i = 0; i < 25; ++i) {
        const double height = between(96, 102), gradient = between(-0.25, 0.25);
        section.ground.clear();
        for (double x = -80; x <= 80; x += 5)
            section.ground.push_back({x, height + gradient * x + between(-0.3, 0.3)});
        section.cant = between(-0.16, 0.16);
        section.offset = between(-1, 1);
        section.Set({Parameter::BaseCourseMinThickness2, i % 2 * 0.3});
        section.Generate();
        // Without this the rest would mean nothing: a section whose slope misses the ground has no
        // quantities, and back() needs a fill slope with points.
        ASSERT_TRUE(section.calculation->DoSlopesMeetGround()) << i;

        const AcGePoint2dArray formation = section.Line("PLANUM"), stripped = section.Line("HUMUS");
        // Where the sub-ballast lies, the highest of these lines is its top and the lowest its
        // underside. Farther out a lone slope line is both, so it adds no sub-ballast but still
        // bounds the cut or fill.
        std::vector<AcGePoint2dArray> lines{formation, section.Line("TAMPON")};
        BySide<double> endOfFill;
        for (const Side side : BothSides) {
            for (const TypeName& type : {Type::SubgradeSlope, Type::Ditch, Type::CutSlope, Type::FillSlope})
                lines.push_back(section.Line(type[side]));
            const AcGePoint2dArray cut = section.Line(Type::CutSlope[side]);
            // Fill isn't counted beyond this. A cut slope climbs past the stripped line up to the
            // original ground, so its last stretch stands above the stripped line without being
            // fill.
            endOfFill[side] = cut.empty() ? section.Line(Type::FillSlope[side]).back().x : cut.front().x;
        }
        constexpr double Width = 0.01;
        double fill = 0, cut = 0, subBallast = 0;
        for (double x = -40; x < 40; x += Width) {
            // Out of reach of the section's heights, so that top stays below bottom where no line
            // spans x, and the strip is skipped.
            double top = 0, bottom = 1000;
            for (const AcGePoint2dArray& line : lines)
                if (const auto y = HeightAt(line, x)) top = std::max(top, *y), bottom = std::min(bottom, *y);
            if (top < bottom) continue;
            subBallast += (top - bottom) * Width;
            const double over = bottom - *HeightAt(stripped, x);
            if (over < 0) cut -= over * Width;
            if (over > 0 && x > endOfFill.left && x < endOfFill.right) fill += over * Width;
        }
        EXPECT_NEAR(section.Quantity("Nasip"), fill, 0.005) << i;
        // The strips can't tell a ditch from the rest of the cut, so the separate quantities of
        // the ditches are added.
        EXPECT_NEAR(section.Quantity("Vkop") + section.Quantity("Rocni izkop levo") +
                        section.Quantity("Rocni izkop desno"),
                    cut, 0.005)
            << i;
        EXPECT_NEAR(section.Quantity("Tampon1") + section.Quantity("Tampon2"), subBallast, 0.005) << i;
    }
}

// Then both its feet lie on one side of the axis.
TEST(TrackSection, HasTheSameQuantitiesAsideFromItsAxis) {
    TestTrackSection section;
    section.Set({Parameter::SlopeThickness, 0.2});
    for (const double ground : {98.3, 101.0}) {
        section.ground = {{-60, ground}, {60, ground}};
        std::map<std::string, double> atAxis;
        for (const double offset : {0, 20, -20}) {
            section.offset = offset;
            section.Generate();
            for (const char* name :
                 {"Nasip", "Vkop", "Humus", "Tampon1", "Humuziranje_levo", "Humuziranje_desno",
                  "Humuziranje_vkop_levo", "Humuziranje_vkop_desno", "Rocni izkop levo", "Rocni izkop desno",
                  "Brezine levo", "Brezine desno", "Temeljna tla"}) {
                const double value = section.Quantity(name);
                // The first offset is 0, where try_emplace stores the value. For 20 and -20 it
                // leaves the stored value alone and returns it for the comparison.
                EXPECT_NEAR(value, atAxis.try_emplace(name, value).first->second, 1e-6)
                    << name << ' ' << offset;
            }
        }
        // Equal zeros would pass the comparison above, so this makes sure that the slopes have a
        // cover to measure.
        EXPECT_GT(atAxis["Humuziranje_levo"] + atAxis["Humuziranje_vkop_levo"], 0.3);
    }
}

TEST(TrackSection, HasNoQuantitiesWhenASlopeMissesTheGround) {
    TestTrackSection section;
    // The left fill slope would meet the height of 96 at about -9.5, but the ground begins at -5.
    // The right slope does land, and still the section has no quantities.
    section.ground = {{-5, 96}, {60, 96}};
    section.Generate();
    EXPECT_EQ(section.Quantity("Tampon1"), 0);
    EXPECT_EQ(section.Quantity("Nasip"), 0);
}

TEST(TrackSection, LabelsHeightsSlopesAndWidths) {
    TestTrackSection section;
    section.ground = {{-60, 101}, {60, 101}};
    section.Draw();

    using Texts = std::vector<std::string>;
    EXPECT_EQ(ValuesOnLayer(section, "RUVI_KOTA_GRT"), Texts{"100.0"});
    EXPECT_EQ(ValuesOnLayer(section, "RUVI_KOTA_VISINSKA").size(), 6u);
    const std::pair<const char*, AcGePoint2d> heights[] = {{"__Opis_PlanumVOsi", {0, 99.2705}},
                                                           {"__Opis_TamponVOsi", {0, 98.7705}},
                                                           {"__Opis_KotaPlanumLevo", {-3.3, 99.1055}},
                                                           {"__Opis_KotaPlanumDesno", {3.3, 99.3555}},
                                                           {"__Opis_KotaDnoJarkaLevo", {-4.58581, 98.36496}},
                                                           {"__Opis_KotaDnoJarkaDesno", {4.58581, 98.61496}}};
    for (const auto& [type, place] : heights) EXPECT_TRUE(RunsThrough(section.Line(type), {place})) << type;
    EXPECT_EQ(ValuesOnLayer(section, "RUVI_KOTA_NAKLON"),
              (Texts{"1:1.50", "1:1.50", "1:2.00", "1:2.00", "5.0%", "5.0%"}));

    // Each has its length, and the height of its line.
    AcGePoint2dArray dimensions;
    for (const AcDbDimension* one : section.All<AcDbDimension>())
        dimensions.push_back({one->xLine2Point().x - one->xLine1Point().x, one->dimLinePoint().y});
    std::ranges::sort(dimensions, {}, &AcGePoint2d::x);
    // Lengths to the left are negative. The left cut ends at 4.76081 + 2 * 2.63504 = 10.03089, and
    // the right one 0.5 nearer, because its ditch lies 0.25 higher. Both ditch dimensions lie 1
    // under the lower bottom, at 98.36496.
    EXPECT_TRUE(RunsThrough(dimensions, {{-10.03089, 103},
                                         {-4.58581, 97.36496},
                                         {-3.3, 101.5},
                                         {3.3, 101.5},
                                         {4.58581, 97.36496},
                                         {9.53089, 103}}));
}

TEST(TrackSection, DrawsEachKindOfTrackTrueToSizeAtAnyScale) {
    // Without the rail heights of 0.172, 0.19, 0.15 and 0.17, these leave 0.22, 0.16, 0.22 and
    // 0.16 below the rail.
    const double depths[] = {0.392, 0.35, 0.37, 0.33};
    for (int kind = 0; kind < 4; ++kind) {
        TestTrackSection section;
        section.Railway().ChangeNastavitve()->SetDouble(Setting::SectionScale, 50 + 50 * kind);
        section.Set({Parameter::RailAndSleeperKind, kind});
        section.Draw();
        const auto blocks = section.OnLayer<AcDbBlockReference>("RURL_BLOCK_TIRI");
        ASSERT_EQ(blocks.size(), 1u) << kind;
        const AcGeBoundBlock2d box = blocks[0]->geometricExtents()->plan();
        EXPECT_TRUE(RunsThrough({box.minPoint(), box.maxPoint()}, {{-1.3, 100 - depths[kind]}, {1.3, 100}}))
            << kind;
    }
}

TEST(TrackSection, SketchesItsFormationAndHeading) {
    TestTrackSection section;
    section.cant = -0.085;
    section.Generate();
    section.calculation->DrawCrossFallAndFormation(GetGraphicalInterface());
    section.calculation->DrawHeading(GetGraphicalInterface(), 105);

    EXPECT_EQ(section.OnLayer<AcDbText>("RURL_OPISI").at(0)->textString(), "5.0%");
    const AcDbPolyline& arrow = *section.OnLayer<AcDbPolyline>("RURL_OPISI_STRELICA").at(0);
    // With a negative cant the formation falls to the right, and the arrow points down the fall.
    // The outside, with its extra 0.15, is then on the left.
    EXPECT_GT(arrow.pointAt(1).x, arrow.pointAt(0).x);
    EXPECT_NEAR(section.OnLayer<AcDbPolyline>("RURL_PLANUM").at(0)->pointAt(0).x, -3.45, 1e-9);
    // The line of the missing name stays empty.
    const auto heading = section.OnLayer<AcDbText>("RURL_PLANUM");
    ASSERT_EQ(heading.size(), 2u);
    EXPECT_EQ(heading[1]->textString(), "h=85 mm");
    EXPECT_NEAR(heading[1]->alignmentPoint().y, 104.4, 1e-9);
}

}  // namespace

// The project's numbers are stored, and for the user's own labels.
TEST(TrackSection, UsesUpNoNumbersOfTheProject) {
    TestTrackSection section;
    // The call itself uses up a number, so the next one gives before + 1 if Generate took none in
    // between.
    const std::uint32_t before = section.Project().NewDescriptionValueId();
    section.Generate();
    EXPECT_EQ(section.Project().NewDescriptionValueId(), before + 1);
}
