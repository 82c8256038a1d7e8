// Each run takes the next sections of one sequence: --gtest_repeat=160 goes through thousands.

#include "platform/geometry/Curves.h"
#include "tests/section_calc/TestSection.h"
#include "xsection/points/SectionPaths.h"

#include <random>

namespace {

using Lines = std::vector<AcGePoint2dArray>;

class Dice {
public:
    // The same seed starts the same row of numbers. Each draw takes the next one, so a draw that
    // is added or taken out changes everything after it in that section. OneIn must not get 0, as
    // it divides by it.
    explicit Dice(int seed) : m_random(seed) {}
    double Between(double low, double high) { return low + (high - low) * m_random() / m_random.max(); }
    bool OneIn(unsigned count) { return m_random() % count == 0; }

private:
    std::mt19937 m_random;
};

// A hillside with bumps, level far out so that every slope can reach it.
AcGePoint2dArray RandomGround(Dice& dice) {
    const double gradient = dice.Between(-0.3, 0.3), bumps = dice.Between(0, 1);
    AcGePoint2dArray ground;
    for (double x = -30; x < 30; x += dice.Between(0.5, 6))
        ground.push_back({x, 100 + gradient * x + dice.Between(-bumps, bumps)});
    ground.insert(ground.begin(), {-200, ground.front().y});
    ground.push_back({200, ground.back().y});
    return ground;
}

void Randomise(TestSection& section, Dice dice) {
    using enum Parameter;
    // The caller uses one section for many rounds, so parameters, drainage and the motorway flag
    // are set anew, or a round would depend on the one before and not on its seed alone.
    section.parameters = c_RuMnDataValFolder();
    section.parameters.AddRoadDefaults();
    section.ground = RandomGround(dice);
    // Half of the roads stay within 1.5 m of the ground's middle height, where cut and fill meet
    // in one section, and the others go up to 6 m from it.
    section.height = 100 + dice.Between(-1, 1) * (dice.OneIn(2) ? 1.5 : 6);
    section.fall.left = dice.Between(-7, 7);
    section.fall.right = dice.OneIn(3) ? -section.fall.left : section.fall.left;
    section.extraWidth = {dice.OneIn(3) ? dice.Between(0, 2) : 0, dice.OneIn(3) ? dice.Between(0, 2) : 0};
    section.motorway = false;
    if (dice.OneIn(4))
        section.MakeMotorway(dice.OneIn(2) ? MedianEdge::ShoulderOnly : MedianEdge::GutterAndKerb, 1.5);
    if (!dice.OneIn(3)) section.DrainBy(dice.OneIn(2) ? CutDrainage::Swale : CutDrainage::Ditch);
    if (dice.OneIn(3)) section.Set(ParameterFolder::BaseCourse, BaseCourseMinThickness2, 0.3);
    if (dice.OneIn(3)) section.Set(ParameterFolder::Gutter, GutterWidth, 0.5);
    if (dice.OneIn(3)) section.Set(ParameterFolder::Topsoil, TopsoilThickness, dice.Between(0, 0.4));
    if (dice.OneIn(3)) section.Set(ParameterFolder::Slopes, SlopeThickness, dice.Between(0, 0.6));
    for (const Parameter slope : {CutSlope, FillSlope})
        if (dice.OneIn(3)) section.Set(ParameterFolder::Slopes, slope, SlopeRatio{1, dice.Between(0.7, 3)});
    if (dice.OneIn(4))
        section.BreakSlopes(
            {{.height = 2, .slopeDx = 3, .slopeDy = 2}, {.slopeDx = 25, .slopeDy = 1, .bermWidth = 2}});
    for (const Side side : BothSides)
        section.drainage[side] = {dice.OneIn(5),
                                  section.height - dice.Between(1.5, 4),
                                  dice.OneIn(2) ? DrainageKind::Ditch : DrainageKind::Drain,
                                  {}};
    // Those of deeper drains would reach each other under the road.
    if (!section.drainage.left.found && !section.drainage.right.found && dice.OneIn(3))
        section.Set(ParameterFolder::DrainPipe, DrainPipeTrenchSlope, SlopeRatio{1, dice.Between(0.2, 1.5)});
}

std::optional<double> LowestAt(const Lines& lines, double x) {
    std::optional<double> lowest;
    for (const AcGePoint2dArray& line : lines) {
        for (std::size_t i = 1; i < line.size(); ++i) {
            const AcGePoint2d &a = line[i - 1], &b = line[i];
            // Takes just the pieces with one end left of x and the other not. So a corner shared
            // by two pieces counts once, and an upright piece is passed over before its zero width
            // would be divided by. From (0, 0) to (2, 4) the height at 1 is 2.
            if ((a.x < x) == (b.x < x)) continue;
            const double y = a.y + (b.y - a.y) * (x - a.x) / (b.x - a.x);
            lowest = std::min(y, lowest.value_or(y));
        }
    }
    return lowest;
}

constexpr const char* BaseCourses[] = {"TAMPON",         "TAMPON_VMES",        "ACLEVO_TAMPON",
                                       "ACDESNO_TAMPON", "ACLEVO_TAMPON_VMES", "ACDESNO_TAMPON_VMES"};

bool Touches(const AcGePoint2dArray& line, const AcGePoint2dArray& other) {
    // A line touches if one of its two ends lies on the other; points between do not count. BodyOf
    // passes its own points as the other line after it has skipped elements that have none.
    const auto isOn = [&](const AcGePoint2d& end) {
        return AcGePolyline2d(other).closestPoint(end).point.distanceTo(end) < 1e-6;
    };
    return !line.empty() && (isOn(line.front()) || isOn(line.back()));
}

// All that is drawn of the body. A trench counts by its top, if the formation ends at it, and a swale as a
// parabola.
Lines BodyOf(const TestSection& section) {
    Lines lines;
    for (const c_RuMnPrElement& element : section.Profile().GetElements().Items()) {
        const std::string& name = element.GetElemTip()->name;
        AcGePoint2dArray points = section.Points(name);
        if (points.empty() || name.find("CEV") != name.npos) continue;
        if (element.GetKind() == ElementKind::Arc) {
            const AcGePoint2d from = points[0], to = points[2];
            // The second point is the lowest: at t = 0.5 the term 4 * t * (1 - t) is 1 and takes
            // away the whole sag. Both ends are taken to be level. Steps of 1 / 16 add up without
            // rounding, so t reaches 1 and the last point is not lost.
            const double sag = from.y - points[1].y;
            points.clear();
            for (double t = 0; t <= 1; t += 0.0625)
                points.push_back({from.x + (to.x - from.x) * t, from.y - 4 * sag * t * (1 - t)});
        } else if (element.GetKind() != ElementKind::Plain) {
            continue;
        }
        if (name.find("DRENAZA") != name.npos) {
            const auto ends = [&](const char* layer) { return Touches(section.Points(layer), points); };
            if (std::ranges::none_of(BaseCourses, ends)) continue;
            // The straight line between the trench's ends closes the gap in the formation. The
            // digging below it is counted from the trenches themselves in MeasureInStrips.
            points = {points.front(), points.back()};
        }
        lines.push_back(points);
    }
    return lines;
}

struct Balance {
    double dug = 0, fill = 0;
};

// Of a trench in an embankment, which is dug when that stands.
double HeightOverGround(const AcGePoint2dArray& trench, double ground, double x) {
    // Counts the trench from the ground up, since the part under the ground is dug with the rest.
    // With its top at 101, its bottom at 100.2 and the ground at 100.5 it is 0.5.
    const auto bottom = LowestAt({trench}, x), top = LowestAt({{trench.front(), trench.back()}}, x);
    return bottom && top ? std::max(0.0, *top - std::max(*bottom, ground)) : 0;
}

// In narrow upright strips, as with a pair of dividers on the drawing.
Balance MeasureInStrips(const TestSection& section) {
    const Lines body = BodyOf(section), stripped = {section.Points("HUMUS")};
    BySide<double> endOfFill;
    for (const Side side : BothSides) {
        const AcGePoint2dArray cut = section.Points(Type::CutSlope[side]),
                               cover = section.Points(Type::FillSlopeCover[side]);
        // Where there is a cut slope the fill ends at its beginning, and otherwise at the end of
        // the fill's cover, or of the slope itself if it has no cover. Without a cut slope, the
        // base course may push that end further out.
        endOfFill[side] = !cut.empty()     ? cut.front().x
                          : !cover.empty() ? cover.back().x
                                           : section.Points(Type::FillSlope[side]).back().x;
        // A low embankment's toe is all base course.
        if (!cut.empty()) continue;
        for (const char* layer : {"TAMPON", "ACLEVO_TAMPON", "ACDESNO_TAMPON"})
            for (const AcGePoint2d& point : section.Points(layer))
                if (OutwardSign(side) * (point.x - endOfFill[side]) > 0) endOfFill[side] = point.x;
    }
    const Lines grass{section.Points(Type::MedianGrass.left)};
    Lines trenches, piped;
    for (const char* trench : {"DRENAZA_LEVO", "DRENAZA_DESNO", "LOCILNI_DRENAZA"})
        trenches.push_back(section.Points(trench));
    for (const Side side : BothSides)
        if (const AcGePoint2dArray trench = section.Points(Type::Trench[side]);
            !trench.empty() && !section.Points(Type::Pipe[side]).empty())
            piped.push_back(trench);
    // The strips are cut at the corners of body, trenches and ground, so that these lines are
    // straight within a strip and the height in its middle times its width is the area. The extra
    // borders every 0.1 m keep the error small where lines cross inside a strip.
    std::vector<double> borders;
    for (const AcGePoint2dArray& trench : trenches)
        for (const AcGePoint2d& point : trench) borders.push_back(point.x);
    for (const AcGePoint2dArray& line : body)
        for (const AcGePoint2d& point : line) borders.push_back(point.x);
    const auto [left, right] = std::ranges::minmax(borders);
    for (const AcGePoint2d& point : section.ground) borders.push_back(point.x);
    for (double x = left; x < right; x += 0.1) borders.push_back(x);
    std::ranges::sort(borders);

    Balance balance;
    for (std::size_t i = 1; i < borders.size(); ++i) {
        const double width = borders[i] - borders[i - 1], x = borders[i] - width / 2;
        const std::optional<double> formation = width > 0 ? LowestAt(body, x) : std::nullopt;
        if (!formation) continue;
        // Where no stripped ground lies over x, the formation stands in for it, and the body adds
        // neither cut nor fill there.
        const double ground = LowestAt(stripped, x).value_or(*formation), height = *formation - ground;
        const double bottom = std::min(*formation, LowestAt(trenches, x).value_or(*formation));
        // A trench deeper than the formation is dug down to its own bottom: with the ground at
        // 99.9, the formation at 96 and the trench at 95.2 it is 4.7 times the width.
        balance.dug += std::max(0.0, ground - bottom) * width;
        for (const AcGePoint2dArray& trench : piped)
            balance.dug += HeightOverGround(trench, ground, x) * width;
        if (height > 0 && x > endOfFill.left && x < endOfFill.right) balance.fill += height * width;
        // The median is filled up to its grass.
        balance.fill += (LowestAt(grass, x).value_or(*formation) - *formation) * width;
    }
    return balance;
}

// Covers are found by rays, and one that goes astray is a wedge through the whole section.
testing::AssertionResult IsTopsoilThin(const TestSection& section) {
    using namespace Type;
    const double thickness =
        section.parameters[ParameterFolder::Road][ParameterFolder::Left][ParameterFolder::Slopes].GetDouble(
            Parameter::SlopeThickness);
    const std::pair<TypeName, TypeName> covers[] = {{Shoulder, ShoulderCover},
                                                    {Berm, BermCover},
                                                    {FillSlope, FillSlopeCover},
                                                    {CutSlope, CutSlopeCover},
                                                    {SubgradeSlope, SubgradeSlopeCover}};
    for (const auto& [surface, cover] : covers) {
        for (const Side side : BothSides) {
            // A cover without its surface fails, and a surface without a cover passes. With a
            // thickness of 0.2 a point may be 1.4 away from the surface, or 2 where a cut or fill
            // slope's cover ends on the ground.
            const AcGePoint2dArray over = section.Points(surface[side]), under = section.Points(cover[side]);
            // Where it meets the ground at a flat angle it runs on a long way.
            const bool endsOnGround = surface.left == CutSlope.left || surface.left == FillSlope.left;
            for (const AcGePoint2d& point : under) {
                const double reach =
                    endsOnGround && IsOnPath(section.ground, point) ? 10 * thickness : 1 + 2 * thickness;
                if (over.empty() || AcGePolyline2d(over).closestPoint(point).point.distanceTo(point) > reach)
                    return testing::AssertionFailure() << cover[side] << " is astray at " << point.x;
            }
        }
    }
    return testing::AssertionSuccess();
}

Lines AllPlaces(const TestSection& section) {
    Lines places;
    for (const c_RuMnPrElement& element : section.Profile().GetElements().Items()) {
        // An element without active points still gets an empty line, so the comparison also
        // notices one that comes or goes.
        places.emplace_back();
        for (const auto& point : element.GetActivePointArray())
            places.back().push_back(point->GetPositionRef());
    }
    return places;
}

TEST(RandomSections, CloseOnTheGroundAndMeasureWhatIsDrawn) {
    // It is static so that a repeated run in the same process goes on where the last one stopped:
    // 160 runs of 25 make 4000 sections. The trace names the seed of a section that fails.
    static int seed = 0;
    TestSection section;
    for (int i = 0; i < 25; ++i) {
        SCOPED_TRACE(++seed);
        Randomise(section, Dice(seed));
        section.Build(true, true);
        const Lines places = AllPlaces(section);
        for (const AcGePoint2dArray& line : places)
            for (const AcGePoint2d& point : line)
                ASSERT_TRUE(std::isfinite(point.x) && std::isfinite(point.y));
        // A second Build with the same inputs must give the very same numbers, so nothing may be
        // left over from the first. The places are compared without a tolerance.
        section.Build(true, true);
        EXPECT_EQ(AllPlaces(section), places);

        EXPECT_TRUE(IsTopsoilThin(section));
        EXPECT_TRUE(section.calculation->DoSlopesMeetGround());
        // An open section has no areas to compare, so after the failure is noted the round ends
        // here.
        if (!section.calculation->DoSlopesMeetGround()) continue;
        const Balance strips = MeasureInStrips(section);
        EXPECT_NEAR(section.Quantity(Type::FillArea.left), strips.fill, 0.01);
        // The strips count all digging together, while the section keeps cut, ditches and trenches
        // apart, so these are added up before they are compared.
        double dug = section.Quantity(Type::CutArea.left);
        for (const Side side : BothSides)
            dug += section.Quantity(Type::DitchArea[side]) + section.Quantity(Type::TrenchArea[side]);
        EXPECT_NEAR(dug, strips.dug, 0.01);
    }
}

}  // namespace
