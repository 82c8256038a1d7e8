/*
 * Checks what becomes of a road's cross sections when a corner of one of their elements is bound
 * to an additional axis, which sets its offset, or to an additional grade line, which sets its
 * height. Many tests build a short straight road with RoadWithBoundPoints, lay lines, bind points
 * to them, recalculate the sections and then read corners or the list of problems. Others run an
 * edit or a telling function through Ask and search the text it printed. Bindings refer to their
 * line by its name and are kept in one list of the road. Where two bindings compete their order
 * counts, so a test has to bind in the order it means, and recalculate before it reads corners.
 */
#include "model/records/FileVersion.h"
#include "platform/os/Format.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/reports/QuantityReports.h"
#include "road/sections/BoundLines.h"
#include "road/sections/Corridor.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/SectionProblems.h"
#include "tests/RecordOf.h"
#include "tests/SameLine.h"
#include "tests/TestRoad.h"
#include "xsection/calc/SectionInput.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

// A straight road in a cut or on an embankment. The ground rises by 10 % from the axis to both sides.
struct RoadWithBoundPoints : TestRoad {
    // Builds 40 m of road, level at 102, with sections at 0, 20 and 40. With 94 at the axis the
    // road stands 8 m over the ground, and with 110 it lies 8 m deep in a cut. The sections are
    // calculated once without bound points, so a test that binds some has to recalculate before it
    // reads them.
    explicit RoadWithBoundPoints(double groundAtAxis, bool isMotorway = false) {
        Ground(
            {-20, -80}, {60, 80}, [&](double, double y) { return groundAtAxis + std::abs(y) / 10; }, 20);
        Axis({{0, 0}, {40, 0}});
        GradeLine({{0, 102}, {40, 102}});
        Sections(20);
        // Level across as well as along: an edge that isn't bound stays at 102 at whatever offset,
        // so expected heights can be written down without a cross fall.
        c_RuRdPrecniSklonKrivina level = TypedCrossFall(0);
        level.slopeAfter = 0;
        for (const int end : {0, 1}) Road().SetPrecniSklonKrivine(&Curve(end), level);
        Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, isMotorway);
        // One list of breaks serves cut and fill on both sides, so a case that is mirrored from
        // right to left meets the same slope there.
        const c_RuRdLomiBrezineList berms(1, c_RuRdLomiBrezine{5, 1, 1, 3, 1, 0});
        for (const ParameterFolder side : {ParameterFolder::Left, ParameterFolder::Right})
            for (const Parameter breaks : {Parameter::CutSlopeBreaks, Parameter::FillSlopeBreaks})
                Road()
                    .ChangeParameters()
                    ->FindFolder({ParameterFolder::Road, side, ParameterFolder::Slopes})
                    ->GetValues()
                    .GetDefaults()
                    .FindById(breaks)
                    ->SetLomiBrezine(&berms);
        Road().RecalcPrecniAll();
    }

    // To an axis that was laid for that point before, if there is one.
    void Bind(std::string_view type, int point, AdditionalLine kind, double place) {
        // The name is put together from the type, the point and the number of the kind: point 7 of
        // ASFALT gives "ASFALT70" for a grade line and "ASFALT71" for an axis. Tests search for
        // these names in messages and bind to them again, so the pattern can't change alone.
        const std::string name =
            std::string(type) + std::to_string(point) + std::to_string(static_cast<int>(kind));
        // A grade line is laid from 0 to 40 with place as its height. An axis takes place as its
        // offset, positive to the right, which is negative y since the road runs along x. It
        // reaches 10 m past both ends of the road. If the axis exists already, place is ignored
        // and the point is just bound again.
        if (kind == AdditionalLine::GradeLine)
            LayGradeLine(*Road().AddDodatnaNiveleta(name), {{0, place}, {40, place}});
        else if (!Road().FindDodatnaOs(name))
            LayAxis(*Road().AddDodatnaOs(name), {{-10, -place}, {50, -place}});
        BindTo(name, kind, type, point);
    }

    // What follows that axis then follows the new one.
    void LayLastAxisAnew(const std::vector<c_Point2d>& apexes) {
        // Takes the axis that was added last, so an axis has to be bound before this is called;
        // grade lines added since don't matter, as they are in a list of their own. The name is
        // copied because the axis that holds it is removed next, and the new one needs the same
        // name for the bindings to find it.
        const std::string name = Road().GetDodatneOsi().back()->GetName();
        Road().RemoveDodatnaOs(name);
        LayAxis(*Road().AddDodatnaOs(name), apexes);
    }

    // Binds a point to a line that is there already. The type has to be known to the road's map,
    // since what FindByName returns is used without a check.
    void BindTo(std::string_view line, AdditionalLine kind, std::string_view type, int point) {
        BindToLine(Road(), line, kind, {Road().GetPrElemTipMap().FindByName(type)->id, point}, 0);
    }
};

// On both sides of the road.
TEST(BoundPoints, StandAtTheirLineAsTheyWereBuilt) {
    // The road is at 102, so ground at 110 makes a cut and ground at 94 an embankment.
    constexpr double Cut = 110, Fill = 94;
    using enum AdditionalLine;
    // A corner bound to an axis that ends on the ground takes its height from there: at 15 m the
    // ground is 94 + 15 / 10 = 95.5, at 26 m it is 96.6, and in the cut at 24 m it is 110 + 2.4 =
    // 112.4. In the last case the height of 98 is given, and the offset follows from the slope.
    const struct {
        const char* what;
        double ground;
        TypeName type;
        int point;
        AdditionalLine kind;
        double place;
        int index;  // among the line's corners
        AcGePoint2d expected;
    } cases[] = {
        {"the toe is on the ground, nearer than it was", Fill, Type::FillSlope, 2, Axis, 15, 3, {15, 95.5}},
        {"and farther", Fill, Type::FillSlope, 2, Axis, 26, 3, {26, 96.6}},
        {"a cut's crest too", Cut, Type::CutSlope, 2, Axis, 24, 3, {24, 112.4}},
        {"a berm before the slope gets wider", Cut, Type::Berm, 2, Axis, 9, 1, {9, 102.3056}},
        {"one within a slope too", Cut, Type::CutSlope, 4, Axis, 16, 2, {16, 107.1656}},
        {"an embankment's berm has a height", Fill, Type::FillSlope, 3, GradeLine, 98, 1, {10.1056, 98}},
    };
    for (const auto& one : cases) {
        RoadWithBoundPoints site(one.ground);
        // Both sides are bound before the calculation. An offset gets the sign of its side, while
        // a height is the same on both.
        for (const Side side : BothSides)
            site.Bind(one.type[side], one.point, one.kind,
                      one.kind == Axis ? OutwardSign(side) * one.place : one.place);
        site.Road().RecalcPrecniAll();
        for (const Side side : BothSides) {
            const AcGePoint2dArray line = site.Points(20, one.type[side]);
            // Has to stop the test if the line is too short, because the corner is read by its
            // index next.
            ASSERT_GT(std::ssize(line), one.index) << one.what;
            EXPECT_TRUE(
                SameLine({line[one.index]}, {{OutwardSign(side) * one.expected.x, one.expected.y}}, 1e-4))
                << one.what;
        }
        // A point that can follow its line is no problem, so nothing may be listed beside the
        // right place.
        EXPECT_TRUE(FindSectionProblems(site.Road()).empty()) << one.what;
    }
}

// Each carriageway of the motorway begins at the axis, and has two lanes of 3.5 m.
TEST(BoundPoints, MoveACarriagewayBesideItsMedian) {
    // The height of the grade line, which both edges keep unless they are bound to a height of
    // their own.
    constexpr double Level = 102;
    struct Bound {
        bool isInner;
        AdditionalLine kind;
        double place;
    };
    using enum AdditionalLine;
    // Offsets and heights are given outwards from the axis and hold for both carriageways. The
    // joint stays at 3.5 m unless an edge passes it: an inner edge at 6 takes the joint along to
    // 6. Heights between the edges are interpolated, so edges at 101 and 101.2 put the joint in
    // the middle at 101.1. An inner edge at 7.5 lies beyond the outer one at 7, and no surface is
    // left.
    const struct {
        const char* what;
        std::vector<Bound> bound;
        AcGePoint2dArray
            expected;  // the inner edge, the joint and the outer edge; none where it has no place
    } cases[] = {
        {"the median is wider", {{true, Axis, 3}}, {{3, Level}, {3.5, Level}, {7, Level}}},
        {"by more than a lane", {{true, Axis, 6}}, {{6, Level}, {6, Level}, {7, Level}}},
        {"it has a lane less", {{false, Axis, 3}}, {{0, Level}, {3, Level}, {3, Level}}},
        {"nothing would be left of it", {{true, Axis, 7.5}}, {}},
        {"the whole is lower",
         {{true, GradeLine, 101}, {false, GradeLine, 101.2}},
         {{0, 101}, {3.5, 101.1}, {7, 101.2}}},
        {"it falls to its inner edge", {{true, GradeLine, 101}}, {{0, 101}, {3.5, 101.5}, {7, Level}}},
        {"it is lower, and narrower",
         {{true, GradeLine, 101}, {true, Axis, 4}, {false, GradeLine, 101.2}},
         {{4, 101}, {4, 101}, {7, 101.2}}},
        {"lower, with nothing left of it", {{true, GradeLine, 101}, {true, Axis, 7.5}}, {}},
        {"or to its outer one", {{false, GradeLine, 101}}, {{0, Level}, {3.5, 101.5}, {7, 101}}},
    };
    for (const auto& one : cases) {
        // On a motorway each side has a surface of its own, with point 6 as its left edge and
        // point 7 as its right one.
        RoadWithBoundPoints site(94, true);
        for (const Side side : BothSides)
            for (const Bound& bound : one.bound) {
                // The inner edge is the right one of the left carriageway and the left one of the
                // right carriageway. For the left side and an inner edge this gives true != true,
                // so false, and point 7 is bound.
                const bool isLeft = (side == Side::Left) != bound.isInner;
                site.Bind(Type::Carriageways[side == Side::Left ? 1 : 2].surface.left, isLeft ? 6 : 7,
                          bound.kind, bound.kind == Axis ? OutwardSign(side) * bound.place : bound.place);
            }
        site.Road().RecalcPrecniAll();
        for (const Side side : BothSides) {
            AcGePoint2dArray surface =
                site.Points(20, Type::Carriageways[side == Side::Left ? 1 : 2].surface.left);
            // Corners run from left to right, so the left carriageway begins at its outer edge. It
            // is turned round to begin at the axis like the right one.
            if (side == Side::Left) std::ranges::reverse(surface);
            AcGePoint2dArray found;
            // Takes each third corner, which leaves the inner edge, the joint and the outer edge
            // to compare. A surface that isn't there gives an empty list, as the cases without a
            // place expect.
            for (std::size_t i = 0; i < surface.size(); i += 3)
                found.push_back({OutwardSign(side) * surface[i].x, surface[i].y});
            EXPECT_TRUE(SameLine(found, one.expected)) << one.what;
        }
        // A carriageway with no width left must not vanish silently: the section has to report
        // that a point misses its course.
        EXPECT_EQ(FindSectionProblem(site.SectionAt(20)),
                  one.expected.empty() ? SectionProblem::PointMissesCourse : SectionProblem::None)
            << one.what;
    }
}

// A street is left with one lane, and falls to the side of the other. The line isn't quite parallel to its
// axis: it lies a hair aside at the first section, on the axis at the second, and beyond it at the third.
TEST(BoundPoints, AnEdgeAlongTheAxisLeavesTheSameBodyInAllSections) {
    // Either edge is tried with both kinds of point that can form it, since the same sliver could
    // be left by the lane or by its widening.
    for (const Side side : BothSides)
        for (const BySide<int>& edge : {PointId::LaneEdge, PointId::SecondWideningEdge}) {
            RoadWithBoundPoints site(101.9);
            for (const int end : {0, 1})
                site.Road().SetPrecniSklonKrivine(&site.Curve(end), TypedCrossFall(OutwardSign(side) * -2.5));
            // At x = -20 the line is 0.8 mm to the side and at 60 as far to the other. That makes
            // 0.4 mm at station 0, nothing at 20 and 0.4 mm beyond the axis at 40. The sign is
            // turned for the right side, so that the mirrored case is the same.
            const double aside = side == Side::Left ? 0.0004 : -0.0004;
            LayAxis(*site.Road().AddDodatnaOs("NARROW"), {{-20, 2 * aside}, {60, -2 * aside}});
            site.BindTo("NARROW", AdditionalLine::Axis, "ASFALT", edge[side]);
            site.Road().RecalcPrecniAll();
            EXPECT_TRUE(FindSectionProblems(site.Road()).empty());
            // Areas show whether a body appears or vanishes between sections, which a look at the
            // edge alone would miss.
            std::vector<Report::Row> rows = ListSectionAreas(site.Road()).rows;
            ASSERT_EQ(rows.size(), 3u);
            // The first two cells differ from section to section, and the rows could not be equal
            // with them.
            for (Report::Row& row : rows) row.erase(row.begin(), row.begin() + 2);  // name and station
            EXPECT_EQ(rows[1], rows[0]) << edge[side];
            EXPECT_EQ(rows[2], rows[0]) << edge[side];
        }
}

// A bay reaches out to 6 m, and its kerb is 12 cm wide.
TEST(BoundPoints, ASidewalkThatFollowsHouseFrontsStaysBehindTheKerbOfADeepBay) {
    // The bay's asphalt ends at 6 m and the kerb takes 0.12 m more, so a sidewalk can't begin
    // before 6.12.
    constexpr double Kerb = 6.12, Edging = 0.1;
    for (const TypeName& edge : {Type::Sidewalk, Type::Edging})
        for (const double fronts : {5.5, 6.05, 7.5}) {
            SCOPED_TRACE(FormatText("%s at %.2lf m", std::string(edge.right), fronts));
            RoadWithBoundPoints site(94);
            // Moves the right edge of the asphalt out to form the bay; the house fronts are then
            // bound to the sidewalk or to its edging.
            site.Bind("ASFALT", 7, AdditionalLine::Axis, 6);
            site.Bind(edge.right, 2, AdditionalLine::Axis, fronts);
            site.Road().RecalcPrecniAll();
            // A line bound to the edging marks the edging's outer side, so the sidewalk ends 0.1 m
            // before it. Fronts at 7.5 m give a sidewalk to 7.5 if it is bound itself, and to 7.4
            // if its edging is.
            const double toEdging = edge.right == Type::Edging.right ? Edging : 0;
            // Fronts nearer than the kerb leave a sidewalk without width: for 5.5 m both its
            // corners are at 6.12, and the shoulder begins at 6.22.
            const double end = std::max(Kerb, fronts - toEdging);
            const AcGePoint2dArray sidewalk = site.Points(20, Type::Sidewalk.right);
            ASSERT_EQ(sidewalk.size(), 2u);
            EXPECT_NEAR(sidewalk.front().x, Kerb, 1e-9);
            EXPECT_NEAR(sidewalk.back().x, end, 1e-9);
            EXPECT_NEAR(site.Points(20, Type::Shoulder.right).front().x, end + Edging, 1e-9);
            // The line is parallel to the road, so a lack of room shows in one range over the
            // whole length, 0 to 40. With fronts at 7.5 the list has to stay empty.
            std::vector<SectionProblemRange> expected;
            if (fronts < Kerb)
                expected.push_back({SectionProblem::SidewalkWithoutRoom, 0, 40, "Sidewalk right"});
            EXPECT_EQ(FindSectionProblems(site.Road()), expected);
        }
}

// Its edging is 10 cm wide. A pipe was drawn at 20.
TEST(BoundPoints, ASidewalkThatIsBoundAgainByItsEdgingFollowsTheLastLineInEverySection) {
    // The binding listed last decides, and the other edge keeps a distance of 0.1 m from it. With
    // the edging last at 7 the sidewalk ends at 6.9, though its own line is at 8; with the
    // sidewalk last at 8 the edging ends at 8.1, wherever its line is.
    const struct {
        std::vector<std::pair<TypeName, double>> bound;
        double sidewalk, edging;  // where they end
    } cases[] = {{{{Type::Edging, 9}, {Type::Sidewalk, 8}}, 8, 8.1},
                 {{{Type::Edging, 7}, {Type::Sidewalk, 8}}, 8, 8.1},
                 {{{Type::Sidewalk, 8}, {Type::Edging, 7}}, 6.9, 7},
                 {{{Type::Sidewalk, 8}, {Type::Edging, 8.5}}, 8.4, 8.5},
                 {{{Type::Sidewalk, 8}, {Type::Edging, 8}}, 7.9, 8},
                 {{{Type::Sidewalk, 9}, {Type::Edging, 8}, {Type::Sidewalk, 9}}, 9, 9.1}};
    for (const auto& one : cases) {
        RoadWithBoundPoints site(94);
        // Binds in the listed order, which is what is tested. In the last case the sidewalk is
        // bound twice to one axis, since Bind lays it just once; both entries therefore have to
        // name the same place.
        for (const auto& [edge, place] : one.bound) site.Bind(edge.right, 2, AdditionalLine::Axis, place);
        // An element of fixed points stands in the section at 20 and not in the one at 40. Both
        // are checked, so that a section with something drawn into it follows the lines as the
        // others do.
        auto pipe =
            std::make_unique<c_RuMnPrElement>(site.Road().GetPrElemTipMap().GetOrAddType("CEV", "", 1));
        for (const double x : {1, 2}) pipe->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(x, 90));
        // The profile takes over the element here; pipe is empty from now on.
        site.SectionAt(20).GetProfil().AddElement(std::move(pipe));
        site.Road().RecalcPrecniAll();
        for (const double stac : {20, 40}) {
            SCOPED_TRACE(FormatText("%s last, to %.1lf m, at %.0lf",
                                    std::string(one.bound.back().first.right), one.bound.back().second,
                                    stac));
            EXPECT_NEAR(site.Points(stac, Type::Sidewalk.right).back().x, one.sidewalk, 1e-9);
            // The edging's outer side is read from the shoulder, which begins where the edging
            // ends.
            const AcGePoint2dArray shoulder = site.Points(stac, Type::Shoulder.right);
            ASSERT_FALSE(shoulder.empty());
            EXPECT_NEAR(shoulder.front().x, one.edging, 1e-9);
        }
        EXPECT_TRUE(FindSectionProblems(site.Road()).empty());
    }
}

// An edging is 10 cm wide now, and used to reach from the sidewalk's line to its own.
TEST(BoundPoints, AWideEdgingOfAnOldFileStaysAsItWasSavedUntilItIsBoundAnew) {
    // The mode kept with the edging's point decides how the two lines at 8 and 8.3 are read. With
    // User both edges stay at their lines and the edging is 0.3 m wide. With Edging it keeps its
    // 0.1 m, and the sidewalk goes on to 8.3 - 0.1 = 8.2.
    for (const auto& [mode, end] : {std::pair(ElementPointMode::User, 8.0), {ElementPointMode::Edging, 8.2}})
        for (const TypeName& again : {Type::Sidewalk, Type::Edging}) {
            SCOPED_TRACE(FormatText("%d, %s", static_cast<int>(mode), std::string(again.right)));
            RoadWithBoundPoints site(94);
            // Recalculates first, so it can be called straight after a binding or after loading.
            const auto expectSidewalkTo = [&](double place, double outerEdge) {
                site.Road().RecalcPrecniAll();
                EXPECT_NEAR(site.Points(20, Type::Sidewalk.right).back().x, place, 1e-9);
                EXPECT_NEAR(site.Points(20, Type::Shoulder.right).front().x, outerEdge, 1e-9);
            };
            site.Bind(Type::Sidewalk.right, 2, AdditionalLine::Axis, 8);
            site.Bind(Type::Edging.right, 2, AdditionalLine::Axis, 8.3);
            // The edging was bound last, so its point is at the end of the list. The mode has to
            // be set before FinishLoading, which works on the points as a file would have left
            // them.
            site.Road().ChangeDodatnaOsElementPoints()->back().mode = mode;
            site.Road().FinishLoading();
            expectSidewalkTo(end, 8.3);
            // A new binding of either edge ends the saved state. A sidewalk bound at 7 has its
            // edging to 7.1; an edging bound at 7 leaves the sidewalk 6.9.
            LayAxis(*site.Road().AddDodatnaOs("ANEW"), {{-10, -7}, {50, -7}});
            site.BindTo("ANEW", AdditionalLine::Axis, again.right, 2);
            const double toEdging = again.right == Type::Edging.right ? 0.1 : 0;
            expectSidewalkTo(7 - toEdging, 7.1 - toEdging);
            // Finishing the load once more must not take the points for old ones again and bring
            // the wide edging back.
            site.Road().FinishLoading();
            expectSidewalkTo(7 - toEdging, 7.1 - toEdging);
        }
}

// The edging's line is 8.1 m from the axis as far as x = 25 and then runs out to 9. At station 20
// the edging is 0.1 m wide, just as a usual one, but at 40 its line is at 8.1 + 0.9 * 15 / 25 =
// 8.64. The sidewalk has to stay at 8 in both sections; if it went with the edging, it would end
// at 8.54 in the second.
TEST(BoundPoints, AnEdgingOfAnOldFileThatIsWideOnlyAtOneEndStaysAsItWasSaved) {
    RoadWithBoundPoints site(94);
    site.Bind(Type::Sidewalk.right, 2, AdditionalLine::Axis, 8);
    LayAxis(*site.Road().AddDodatnaOs("WIDENING"), {{-10, -8.1}, {25, -8.1}, {50, -9}});
    site.BindTo("WIDENING", AdditionalLine::Axis, Type::Edging.right, 2);
    site.Road().ChangeDodatnaOsElementPoints()->back().mode = ElementPointMode::User;
    site.Road().FinishLoading();
    site.Road().RecalcPrecniAll();
    for (const double stac : {20, 40})
        EXPECT_NEAR(site.Points(stac, Type::Sidewalk.right).back().x, 8, 1e-9) << stac;
}

// A kerb is 12 cm wide, unless its line leaves room for more.
TEST(BoundPoints, AKerbGoesWithTheAsphaltThatFollowedItsLineOrLeavesItNoRoom) {
    using Bound = std::pair<std::string_view, int>;
    // The asphalt is bound by its right edge and the kerb by the point at its outer side, where
    // the sidewalk begins.
    const Bound asphalt("ASFALT", 7), kerb(Type::Kerb.right, 3);
    // COPY lies exactly on EDGE but is an axis of its own, which tells whether two points share a
    // line or just a place.
    const std::pair<const char*, double> lines[] = {
        {"EDGE", 5}, {"COPY", 5}, {"BAY", 6.5}, {"NARROW", 4}, {"NEAR", 4.7}};
    // A kerb that shared the asphalt's line goes with it when the asphalt is bound elsewhere: from
    // EDGE to NARROW it ends at 4 + 0.12. Otherwise it keeps its line as long as there is room for
    // gutter and kerb. On NARROW with a gutter of 0.5 they need 4.62, so the line at 5 holds; on
    // NEAR they need 4.7 + 0.5 + 0.12 = 5.32, and the kerb is pushed out to there.
    const struct {
        std::vector<std::pair<Bound, const char*>> bound;
        double outerEdge;
        double gutter = 0;
    } cases[] = {{{{asphalt, "EDGE"}, {kerb, "EDGE"}}, 5.12},
                 {{{kerb, "EDGE"}, {asphalt, "EDGE"}}, 5.12},
                 {{{kerb, "EDGE"}, {asphalt, "EDGE"}, {asphalt, "BAY"}}, 6.62},
                 {{{kerb, "EDGE"}, {asphalt, "EDGE"}, {asphalt, "NARROW"}}, 4.12},
                 {{{asphalt, "EDGE"}, {asphalt, "NARROW"}, {kerb, "EDGE"}}, 5},
                 {{{asphalt, "EDGE"}, {kerb, "COPY"}}, 5.12},
                 {{{kerb, "EDGE"}, {asphalt, "BAY"}}, 6.62},
                 {{{kerb, "EDGE"}, {asphalt, "NARROW"}}, 5},
                 {{{kerb, "EDGE"}, {asphalt, "NARROW"}}, 5, 0.5},
                 {{{kerb, "EDGE"}, {asphalt, "NEAR"}}, 5.32, 0.5}};
    for (const auto& one : cases) {
        RoadWithBoundPoints site(94);
        // Collects the bindings as text, so that a failure tells which order it was.
        std::string order;
        for (const auto& [name, place] : lines)
            LayAxis(*site.Road().AddDodatnaOs(name), {{-10, -place}, {50, -place}});
        // The lines are all laid by now, and just the order of the bindings differs between cases.
        for (const auto& [point, line] : one.bound) {
            site.BindTo(line, AdditionalLine::Axis, point.first, point.second);
            order.append(point.first).append(" to ").append(line).append(", ");
        }
        site.SetConstant({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::Gutter},
                         Parameter::GutterWidth, one.gutter);
        site.Road().RecalcPrecniAll();
        // The sidewalk begins at the kerb's outer side, so its first corner gives the kerb's end.
        const AcGePoint2dArray sidewalk = site.Points(20, Type::Sidewalk.right);
        ASSERT_FALSE(sidewalk.empty()) << order;
        EXPECT_NEAR(sidewalk.front().x, one.outerEdge, 1e-9) << order;
    }
}

// As at a yard's threshold beside a street that was raised.
TEST(BoundPoints, AnEdgeThatIsNotThereWhereCutTurnsToFillIsNamed) {
    RoadWithBoundPoints site(94);
    // Recalculates and lists the problems, so that the same question can be asked after each
    // binding.
    const auto named = [&] {
        site.Road().RecalcPrecniAll();
        return FindSectionProblems(site.Road());
    };
    // At 94 the ground is below the road, and the berm that the point belongs to isn't there to
    // follow the line. The problem names the strip and, in brackets, the line.
    site.Bind(Type::Berm.right, 2, AdditionalLine::GradeLine, 102.1);
    const std::vector<SectionProblemRange> expected{
        {SectionProblem::EdgeOnOtherStrip, 0, 40, "Berm right (BERMA_DESNO20)"}};
    EXPECT_EQ(named(), expected);
    // The shoulder's point is bound to a line at the same height. The berm's binding stays in the
    // list, yet the problem has to go, since the edge that is there now follows a line.
    site.Bind(Type::Shoulder.right, 2, AdditionalLine::GradeLine, 102.1);
    EXPECT_TRUE(named().empty());
}

// Over the formation, which lies half a metre under the road's 102 m.
TEST(BoundPoints, AMediansDrainIsNamedWhereTheRoadWasLoweredUnderIt) {
    constexpr auto Motorway = ParameterFolder::Motorway, Median = ParameterFolder::Median;
    // With 101.5 the bottom of the trench lies level with the formation, 102 - 0.5, and with 100.5
    // a metre below it.
    for (const auto& [bottom, isNamed] : {std::pair(101.5, true), {100.5, false}}) {
        RoadWithBoundPoints site(94, true);
        // Both halves of the median get a width and a shoulder, since the trench whose bottom is
        // bound lies between them.
        for (const auto& [half, width] : {std::pair(ParameterFolder::MedianLeft, Parameter::MedianWidthLeft),
                                          {ParameterFolder::MedianRight, Parameter::MedianWidthRight}}) {
            site.SetConstant({Motorway, Median, half}, width, 2.0);
            site.SetConstant({Motorway, Median, half, ParameterFolder::Shoulder},
                             Parameter::MedianShoulderWidth, 0.5);
        }
        const std::vector drain{Motorway, Median, ParameterFolder::General, ParameterFolder::DrainPipe};
        site.SetConstant(drain, Parameter::MedianDrainPipeDistance, 0.0);
        site.SetConstant(drain, Parameter::MedianDrainPipeDepth, 1.2);
        constexpr int MiddleOfBottom = 1;
        site.Bind(Type::MedianTrench.left, MiddleOfBottom, AdditionalLine::GradeLine, bottom);
        site.Road().RecalcPrecniAll();
        const auto found = FindSectionProblems(site.Road());
        // Counts one kind of problem and lets others pass. The flag compares as 1 or 0, so the
        // drain has to be named in one single range, not once for each section.
        EXPECT_EQ(
            std::ranges::count(found, SectionProblem::DrainOverFormation, &SectionProblemRange::problem),
            isNamed)
            << bottom;
    }
}

// A lane is 3.5 m wide, and the crown is at 102.
TEST(BoundPoints, ALineThatMakesTheAsphaltSteeperThanAnyRoadIsNamed) {
    // The fall from the crown over 3.5 m is 0.3 / 3.5 = 8.6 % at 101.7 and 0.4 / 3.5 = 11.4 % at
    // 101.6. An edge at 102.4 rises by the same 11.4 %, which counts as too steep too.
    for (const auto& [edge, isNamed] : {std::pair(101.7, false), {101.6, true}, {102.4, true}}) {
        RoadWithBoundPoints site(94);
        site.Bind("ASFALT", 7, AdditionalLine::GradeLine, edge);
        // This line begins at 50, beyond the road's end at 40, and is bound to the same edge
        // afterwards. Its height of 100 must neither reach a section nor put its name in place of
        // "ASFALT70" in the message.
        LayGradeLine(*site.Road().AddDodatnaNiveleta("Elsewhere"), {{50, 100}, {60, 100}});
        AddDodatnaOsElementPoint(
            *site.Road().ChangeDodatnaOsElementPoints(), "Elsewhere", AdditionalLine::GradeLine,
            {site.Road().GetPrElemTipMap().FindByName("ASFALT")->id, 7}, ElementPointMode::User);
        site.Road().RecalcPrecniAll();
        std::vector<SectionProblemRange> expected;
        if (isNamed) expected.push_back({SectionProblem::SteepAsphalt, 0, 40, "ASFALT70"});
        EXPECT_EQ(FindSectionProblems(site.Road()), expected) << edge;
    }
}

// The end of the road moves by 10 m, and the line of its lane stays.
TEST(BoundPoints, AnEdgeThatStaysWhenTheRoadMovesIsNamed) {
    RoadWithBoundPoints site(94);
    site.Bind("ASFALT", 7, AdditionalLine::Axis, 6);
    site.Road().RecalcPrecniAll();
    // Moves the end of the axis, then searches what that edit printed. The road isn't set back
    // between calls, so the small move has to come first.
    const auto isNamedAfterMoveTo = [&](double y) {
        site.Ask([&] { site.MoveApex(1, {40, y}); });
        return site.HasPrinted("\"ASFALT71\", which stays in its place. From station 0+000.000 on");
    };
    // A centimetre is too little to be told; ten metres are not.
    EXPECT_FALSE(isNamedAfterMoveTo(0.01));
    EXPECT_TRUE(isNamedAfterMoveTo(10));
}

// The road's end is lifted, and the grade line of its edge stays: after a calculation, when only the plan has
// been drawn since, and as the first edit of another day.
TEST(BoundPoints, AnEdgeThatStaysWhenTheRoadIsLiftedIsNamed) {
    // The states the road can be in when the edit comes. The warning needs the heights from before
    // the edit, and they have to be found in each of these states.
    enum Before { Calculated, OnlyPlanDrawn, Opened };
    for (const Before before : {Calculated, OnlyPlanDrawn, Opened}) {
        SCOPED_TRACE(before);
        RoadWithBoundPoints site(94);
        site.Bind("ASFALT", 7, AdditionalLine::GradeLine, 101.9);
        site.Road().RecalcPrecniAll();
        site.Road().MarkChanged();
        if (before == OnlyPlanDrawn) site.Road().UpdateOsTrup(false);
        // Declared outside the condition so that the folder lasts until the end of the round,
        // while the opened workspace is in use.
        const TemporaryFolder files;
        if (before == Opened) {
            ASSERT_TRUE(site.Workspace().SaveToFile(files / "site.ruw") && OpenWorkspace(files / "site.ruw"));
        }
        // Lifts the last apex of the grade line. The first one stays, so station 0 keeps its
        // height and the section at 20 rises by half: 0.05 m for a lift to 102.1. That is why the
        // message begins at station 20, and why a lift of 5 mm isn't worth one.
        const auto isNamedAfterLiftTo = [&](double height) {
            site.Ask([&] {
                EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1,
                                             [&](auto& end) { end.SetVisina(height, false); });
            });
            return site.HasPrinted("\"ASFALT70\", which keeps its heights. From station 0+020.000 on");
        };
        EXPECT_FALSE(isNamedAfterLiftTo(102.005));
        EXPECT_TRUE(isNamedAfterLiftTo(102.1));
    }
}

// The line of the right edge ends 15 m before the curve, which lifts that edge by 0.16 m.
TEST(BoundPoints, AnEdgeThatStepsWhereItsGradeLineEndsIsNamed) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    site.LayCurvedRoad();
    // The grade line is laid anew, level over the whole axis, so that the edge's height depends on
    // the cross fall alone.
    road.GetNiveleta().DeleteAll();
    site.GradeLine({{0, 102}, {road.GetOsEndStac(), 102}});
    road.SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(7));
    // The line ends at 170 and is 0.0875 m over the axis. A fall of 7 % lifts the edge of a 3.5 m
    // lane by 0.245 m, and 0.245 - 0.0875 gives the step of 0.16 m.
    LayGradeLine(*road.AddDodatnaNiveleta("LINE"), {{0, 102.0875}, {170, 102.0875}});
    BindToLine(road, "LINE", AdditionalLine::GradeLine, {road.GetPrElemTipMap().FindByName("ASFALT")->id, 7},
               100);
    road.RecalcPrecniAll();
    const auto isNamedWithRadius = [&](double radius) {
        site.Ask([&] {
            EditCurve<c_RuMnKrivLokPreh>(road.GetOs(), 1,
                                         [&](auto& curve) { curve.SetRadij(radius, false); });
        });
        return site.HasPrinted("the edge of the asphalt steps by 0.16 m");
    };
    // The calls build on each other: a step is told by the edit that makes it, so 201 after 200 is
    // silent, and 100 takes the step away.
    EXPECT_FALSE(isNamedWithRadius(105));
    EXPECT_TRUE(isNamedWithRadius(200));
    EXPECT_FALSE(isNamedWithRadius(201)) << "that was told";
    EXPECT_FALSE(isNamedWithRadius(100)) << "the step is gone";
}

// One end of a road of 200 m is led on by 40 m: first the axis, and with the grade line also the sections.
TEST(BoundPoints, ALineThatEndsBeforeALongerRoadIsNamed) {
    using enum AdditionalLine;
    // The field told is the message expected, or null if the line mustn't be mentioned at all.
    // When the road is led on at its start, the old start becomes station 40, so a line that began
    // there is told to begin at 0+040. The field atEnd is the y of the axis' last apex: at -3.5 it
    // has come back to the lane's own edge, and its end leaves no step.
    const struct {
        const char* what;
        AdditionalLine kind;
        double from, to;
        int end;
        const char* told;
        double atEnd = -5;
    } cases[] = {
        {"a grade line at the start", GradeLine, 0, 200, 0, "\"LINE\" begins at station 0+040.000"},
        {"a grade line at the end", GradeLine, 0, 200, 1, "\"LINE\" ends at station 0+200.000"},
        {"an axis at the start", Axis, 0, 200, 0, "\"LINE\" begins at station 0+040.000"},
        {"an axis that reaches a little farther", Axis, 0, 210, 1, "\"LINE\" ends at station 0+210.000"},
        {"one that is long enough", Axis, 0, 250, 1, nullptr},
        {"one that comes back to the edge", Axis, 0, 200, 1, nullptr, -3.5},
        {"one that ended before the road already", GradeLine, 0, 150, 1, nullptr},
    };
    // The index end picks the same end of the axis and of the grade line: 0 is the start, 1 the
    // end.
    for (const auto& [what, kind, from, to, end, told, atEnd] : cases) {
        SCOPED_TRACE(what);
        TestRoad site;
        c_RuRdRoadObject& road = site.Road();
        site.Axis({{0, 0}, {200, 0}});
        LayGradeLine(road.GetNiveleta(), {{0, 102}, {200, 102}}, 0, true);
        if (kind == Axis)
            LayAxis(*road.AddDodatnaOs("LINE"), {{from, -5}, {to, atEnd}});
        else
            LayGradeLine(*road.AddDodatnaNiveleta("LINE"), {{from, 101}, {to, 101}}, 0, true);
        AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "LINE", kind,
                                 {road.GetPrElemTipMap().FindByName("ASFALT")->id, 7},
                                 ElementPointMode::User);
        // Without an expected message it searches for the line's name, so that no other message
        // about the line slips through.
        const auto isNamedAfter = [&](const auto& edit) {
            site.Ask(edit);
            return site.HasPrinted(told ? told : "LINE");
        };
        // Returns an edit that runs later. The station is captured by value because the parameter
        // is gone by then; the rest is captured by reference and outlives it.
        const auto moveGradeLineTo = [&](double stac) {
            return [&, stac] {
                EditCurve<c_RuMnKrivVertLom>(road.GetNiveleta(), end,
                                             [&](auto& last) { last.SetStac(stac, false); });
            };
        };
        // A longer axis alone brings no sections, so nothing is told yet.
        EXPECT_FALSE(isNamedAfter([&] { site.MoveApex(end, {end == 0 ? -40.0 : 240.0, 0}); }));
        // Now the grade line reaches the new end too, and the line is missing in the sections that
        // this adds.
        EXPECT_EQ(isNamedAfter(moveGradeLineTo(end == 0 ? 0 : 240)), told != nullptr);
        // Shortening the road's grade line to 120 and leading it on again must not repeat the
        // message.
        EXPECT_FALSE(isNamedAfter(moveGradeLineTo(120)));
        EXPECT_FALSE(isNamedAfter(moveGradeLineTo(end == 0 ? 0 : 240))) << "as it was before";
    }
}

// The grade line was 300 m long from the start, and the axis was cut back to 200 when the line was
// bound. Here leading the axis on is enough to bring the sections back, so the message has to come
// with that edit and not with one of the grade line.
TEST(BoundPoints, ALineThatWasBoundWhileTheRoadWasShorterIsNamedToo) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    site.Axis({{0, 0}, {300, 0}});
    LayGradeLine(road.GetNiveleta(), {{0, 102}, {300, 102}}, 0, true);
    site.MoveApex(1, {200, 0});
    LayAxis(*road.AddDodatnaOs("LINE"), {{0, -5}, {200, -5}});
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "LINE", AdditionalLine::Axis,
                             {road.GetPrElemTipMap().FindByName("ASFALT")->id, 7}, ElementPointMode::User);
    road.RecalcPrecniAll();
    site.Ask([&] { site.MoveApex(1, {300, 0}); });
    EXPECT_TRUE(site.HasPrinted("\"LINE\" ends at station 0+200.000"));
}

// The section there turns a little, and the line's end comes to lie a centimetre beside it.
TEST(BoundPoints, ALineAsLongAsTheRoadReachesItsLastSectionsAfterAnEdit) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    site.Axis({{0, 0}, {100, 0}});
    c_RuMnAlignment& line = *road.AddDodatnaOs("LINE");
    LayAxis(line, {{0, -5}, {100, -5}});
    // With the end moved by 0.2 m over 100 m, the section turns by 0.002, which is 0.002 * 5 =
    // 0.01 m along the road at the line. On one of the two sides the line's end then falls short
    // of the section.
    for (const double aside : {-0.2, 0.2}) {
        site.MoveApex(1, {100, aside});
        for (const double stac : {0.0, road.GetOsEndStac()}) {
            c_RuMnAlgnPosition place;
            ASSERT_TRUE(road.GetOsPositionAtStac(stac, place));
            // The line lies 4.8 or 5.2 m from the moved end, hence the tolerance of 0.21. A line
            // that isn't reached counts as 0 and fails.
            EXPECT_NEAR(FindOffset(road, line, stac, Corridor(place, 30, 30)).value_or(0), 5, 0.21) << stac;
        }
    }
}

// Widening the right side concerns the right road edge, but neither the left edge nor the inner
// edge of the left carriageway. The same road then shows when a binding is let go: not as it
// stands, but once the road changes between one and two carriageways and the bound surface is no
// longer part of it.
TEST(BoundPoints, AnEdgeThatStaysWhenItsSideGetsWiderIsNamed) {
    constexpr BySide<bool> OnTheRight{false, true};
    const struct {
        bool isMotorway;
        const char* surface;
        int point;
        bool isNamed;
    } cases[] = {{false, "ASFALT", 7, true},
                 {false, "ASFALT", 6, false},
                 {true, "AC_DESNO_ASFALT", 7, true},
                 {true, "AC_LEVO_ASFALT", 7, false}};  // at the median
    for (const auto& [isMotorway, surface, point, isNamed] : cases) {
        RoadWithBoundPoints site(94, isMotorway);
        site.Bind(surface, point, AdditionalLine::Axis, 6);
        site.Ask([&] { TellOfWidthsLeftBehind(site.Road(), OnTheRight); });
        EXPECT_EQ(site.HasPrinted("which stays in its place"), isNamed) << surface << point;
        // Asked before the setting is changed as well, to show that the message comes from the
        // change.
        site.Ask([&] { TellOfEdgesLetGo(site.Road()); });
        EXPECT_FALSE(site.HasPrinted("no longer follows"));
        site.Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, !isMotorway);
        site.Ask([&] { TellOfEdgesLetGo(site.Road()); });
        EXPECT_TRUE(site.HasPrinted("no longer follows")) << surface;
    }
}

// An edge bound in height but not in plan moves out or in with the lanes while its height stays,
// which has to be told. It isn't told if a line in the plan holds the edge in its place, or if the
// grade line goes as well and no height is kept.
TEST(BoundPoints, AnEdgeThatMovesOutOrInAtItsHeightIsNamed) {
    const auto widen = [](c_RuRdRoadObject& road) {
        road.ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    };
    // The changes that delete a line take the last one of its list, which is the one bound for the
    // case.
    const struct {
        const char* what;
        bool followsLine;  // in the plan
        std::function<void(c_RuRdRoadObject&)> change;
        bool isNamed;
    } cases[] = {
        {"wider lanes", false, widen, true},
        {"wider lanes inside of its line", true, widen, false},
        {"its line is deleted", true,
         [](auto& road) { road.RemoveDodatnaOs(road.GetDodatneOsi().back()->GetName()); }, true},
        {"the grade line is deleted", false,
         [&](auto& road) {
             widen(road);
             road.RemoveDodatnaNiveleta(road.GetDodatneNivelete().back()->GetName());
         },
         false},
    };
    for (const bool isMotorway : {false, true})
        for (const auto& [what, followsLine, change, isNamed] : cases) {
            SCOPED_TRACE(what);
            const std::string surface = isMotorway ? "AC_DESNO_ASFALT" : "ASFALT";
            RoadWithBoundPoints site(94, isMotorway);
            site.Bind(surface, 7, AdditionalLine::GradeLine, 101.9);
            if (followsLine) site.Bind(surface, 7, AdditionalLine::Axis, 6);
            // Notes where the edges lie before the change. Made after it, there would be no
            // difference for TellOfMoved to find.
            const PlacesOfEdges edges(site.Road());
            change(site.Road());
            site.Ask([&] { edges.TellOfMoved(); });
            EXPECT_EQ(
                site.HasPrinted("\"" + surface +
                                "70\", which keeps its heights. From station 0+000.000 on the edge lies"),
                isNamed);
        }
}

// The height is told when the edge that follows the axis also follows a grade line. A grade line
// at the other edge, point 6, has no bearing on it.
TEST(BoundPoints, AWiderEdgeThatKeepsItsHeightIsNamed) {
    for (const int edgeWithHeight : {6, 7}) {
        RoadWithBoundPoints site(94);
        site.Bind("ASFALT", edgeWithHeight, AdditionalLine::GradeLine, 101.9);
        site.Bind("ASFALT", 7, AdditionalLine::Axis, 6);
        site.Ask([&] { TellOfHeightThatStays(site.Road()); });
        EXPECT_EQ(site.HasPrinted("Its height follows the grade line \"ASFALT70\""), edgeWithHeight == 7);
    }
}

// A lane with a grade line of its own is laid anew: as long as before, or longer than that.
TEST(BoundPoints, AHeightThatEndsBeforeALongerLaneIsNamed) {
    for (const double end : {20, 35}) {
        RoadWithBoundPoints site(94);
        const auto bind = [&](const char* name, AdditionalLine kind) {
            AddDodatnaOsElementPoint(*site.Road().ChangeDodatnaOsElementPoints(), name, kind,
                                     {site.Road().GetPrElemTipMap().FindByName("ASFALT")->id, 7},
                                     ElementPointMode::User);
        };
        // A lane that leaves the edge at 4 m, reaches 7 m within 2 m, and goes back in the same
        // way behind last.
        const auto layLane = [&](const char* name, double last) {
            LayAxis(*site.Road().AddDodatnaOs(name), {{0, -4}, {2, -7}, {last, -7}, {last + 2, -4}});
            bind(name, AdditionalLine::Axis);
        };
        layLane("LANE", 20);
        LayGradeLine(*site.Road().AddDodatnaNiveleta("RAMP"), {{2, 101.9}, {20, 101.8}});
        bind("RAMP", AdditionalLine::GradeLine);
        // Bound to the same edge after LANE, so it is the newer lane that the ramp's height is
        // compared with.
        layLane("ANEW", end);
        site.Ask([&] { TellOfHeightThatStays(site.Road()); });
        // The taper from 0 to 2 has no height of its own, but that is no end of the grade line.
        EXPECT_FALSE(site.HasPrinted("ends at station 0+002"));
        // Up to 35 the lane runs on 15 m past the ramp's end at 20. With 20 just the taper is left
        // behind it, which isn't told.
        EXPECT_EQ(site.HasPrinted("\"RAMP\" ends at station 0+020.000, but the edge goes on"), end > 20);
    }
}

// The grade line is 40 m long. Its edge lies 12 m from the axis where there is a lane, and else at 8 m.
TEST(BoundPoints, WhatTiltsIsNamedWhereALaneLiesBesideAPartOfTheGradeLine) {
    // In the first case the lane begins at 31 and runs on past the grade line, so the carriageway
    // tilts as a whole. In the second it begins and ends within the grade line, and the lane tilts
    // alone. Where the edge is the same along practically the whole grade line there is no choice
    // to explain, and null stands for silence.
    const struct {
        std::vector<c_Point2d> edge;
        const char* said;
    } cases[] = {{{{-10, -8}, {30, -8}, {31, -12}, {60, -12}}, "All of the carriageway tilts to"},
                 {{{12, -8}, {13, -12}, {27, -12}, {28, -8}}, "Only the exit lane"},
                 {{{0, -8}, {1, -12}, {60, -12}}, nullptr},
                 {{{-10, -8}, {60, -8}}, nullptr}};
    for (const auto& [edge, said] : cases) {
        RoadWithBoundPoints site(94, true);
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::Axis, 12);
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::GradeLine, 101.9);
        // Gives the straight axis at 12 m the shape of the case. The bindings stay as they are,
        // and so does their order.
        site.LayLastAxisAnew(edge);
        site.Ask([&] { TellOfTiltBesideLane(site.Road()); });
        EXPECT_TRUE(said ? site.HasPrinted(said) : !site.HasPrinted("tilts")) << site.Output();
    }
}

// Both edges of the carriageway have grade lines a metre over the road, but the outer one lifts only the
// lane.
TEST(BoundPoints, AGradeLineThatLiftsALaneInPlaceOfTheCarriagewayIsNamedUntilTheLaneIsBoundAgain) {
    RoadWithBoundPoints site(94, true);
    site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::Axis, 12);
    // The edge lies 12 m out between 13 and 27 and at 7 m on either side, so of the sections just
    // the one at 20 meets the lane.
    site.LayLastAxisAnew({{12, -7}, {13, -12}, {27, -12}, {28, -7}});
    site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::GradeLine, 103);
    // The inner edge rises to 103.2. If the carriageway's outer edge at 7 m stays at 102, the fall
    // between them is 1.2 / 7 = 17 %, whereas 103 at that edge would leave it nearly level.
    site.Bind("AC_DESNO_ASFALT", 6, AdditionalLine::GradeLine, 103.2);
    site.Road().RecalcPrecniAll();
    EXPECT_EQ(
        FindSectionProblems(site.Road()),
        (std::vector<SectionProblemRange>{{SectionProblem::SteepBesideLane, 0, 40, "AC_DESNO_ASFALT70"}}));
    // Binds the edge again to the axis it has, by the name that Bind gave it. The axis is now
    // bound after the grade line, and with that order the line lifts the whole carriageway.
    site.BindTo("AC_DESNO_ASFALT71", AdditionalLine::Axis, "AC_DESNO_ASFALT", 7);
    site.Road().RecalcPrecniAll();
    EXPECT_EQ(FindSectionProblems(site.Road()), std::vector<SectionProblemRange>());
}

// The lane keeps its height. Where all of the carriageway tilts to the grade line, its fall doesn't count.
TEST(BoundPoints, AnExitLaneBesideACarriagewayThatTiltsOtherwiseIsNamed) {
    // The first edge has a lane between 13 and 27, within the grade line's 40 m; the second is a
    // road without one.
    const std::vector<c_Point2d> ofLane{{12, -8}, {13, -12}, {27, -12}, {28, -8}},
        ofRoad{{-10, -8}, {60, -8}};
    // Types the same fall at both ends of the road, so it holds in between as well.
    const auto typeFall = [](c_RuRdRoadObject& road) {
        c_RuRdPrSkloniOdsek stretch;
        for (const double stac : {0, 40}) stretch.AddTocka({{nullptr, RelativeKind::Station, stac}, -3});
        road.ChangePrSkloniOdseki()->AddOdsek(stretch);
    };
    const auto turnAboutEdge = [](c_RuRdRoadObject& road) {
        road.ChangeNastavitve()->SetInt(Setting::SuperelevationMode,
                                        static_cast<int>(SuperelevationMode::InnerEdge));
    };
    // The road beside the lane can shift by a typed fall or by turning about another edge; both
    // are told, and no change isn't. Without a lane the grade line sets the tilt, so a typed fall
    // moves nothing.
    const struct {
        std::vector<c_Point2d> edge;
        std::function<void(c_RuRdRoadObject&)> change;
        bool isNamed;
    } cases[] = {{ofLane, typeFall, true},
                 {ofLane, turnAboutEdge, true},
                 {ofLane, [](auto&) {}, false},
                 {ofRoad, typeFall, false}};
    for (const auto& [edge, change, isNamed] : cases) {
        RoadWithBoundPoints site(94, true);
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::Axis, 12);
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::GradeLine, 101.9);
        site.LayLastAxisAnew(edge);
        // Taken after the edge has its final shape and before the change, so that the change is
        // the one difference.
        const PlacesOfEdges edges(site.Road());
        change(site.Road());
        site.Ask([&] { edges.TellOfMoved(); });
        // Of the sections at 0, 20 and 40, the one at 20 lies beside the lane, so the message
        // begins there.
        EXPECT_EQ(site.HasPrinted("From station 0+020.000 on the road lies higher or lower"), isNamed)
            << site.Output();
    }
}

// Its edge was bound first to a grade line of 40 m, and then to the line of the lane.
TEST(BoundPoints, AnExitLaneOfAnOldFileTiltsAloneAsItWasSaved) {
    // The same bindings are read once as version 95 and once as 96, and just the older one may let
    // the lane tilt alone. It depends on the lane as well: from 15 it has its full width over 23
    // of the grade line's 40 m, from 25 over 13.
    const struct {
        std::uint32_t version;
        double start;
        bool tiltsAlone;
    } cases[] = {{95, 15, true}, {96, 15, false}, {95, 25, false}};
    for (const auto& [version, start, tiltsAlone] : cases) {
        RoadWithBoundPoints site(94, true);
        // The grade line is bound before the axis, the order in which the exit lane of an old file
        // has to be recognised.
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::GradeLine, 101.9);
        site.Bind("AC_DESNO_ASFALT", 7, AdditionalLine::Axis, 12);
        site.LayLastAxisAnew({{start, -8}, {start + 1, -12}, {39, -12}});
        // Saves the bindings and loads them back, so that they pass through the same reading as
        // those of a file.
        const std::string record = RecordOf(site.Road().GetDodatnaOsElementPoints());
        {
            RecordReader in(record);
            // The version holds as long as this object lives. The block ends it after Load, before
            // FinishLoading completes the road.
            const LoadingScope loading(version);
            ASSERT_TRUE(site.Road().ChangeDodatnaOsElementPoints()->Load(in, {}));
        }
        site.Road().FinishLoading();
        const c_RuMnDodatnaOsElementPointList& all = site.Road().GetDodatnaOsElementPoints();
        // The grade line's binding is searched by its kind. It is used without a check, which
        // holds because one was bound above and went through the record.
        const auto gradeLine =
            std::ranges::find(all, AdditionalLine::GradeLine, &c_RuMnDodatnaOsElementPoint::kind);
        EXPECT_EQ(site.Road().IsOfExitLane(*gradeLine), tiltsAlone) << version << ", from " << start;
    }
}

}  // namespace
