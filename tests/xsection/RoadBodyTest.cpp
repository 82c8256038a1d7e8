/*
 * Builds the lines that run along a road through matching points of its cross sections, and checks
 * where they lie in plan, in profile and in space. A test lays an axis and a grade line, adds
 * sections, puts elements into their profiles and then calls BuildOsTrupElements. With true as its
 * first argument the tests mark no points beforehand; with false the lines come from the points
 * set by Mark and from what those are built on. LineAt and Stretches read the result back by
 * station.
 */
#include "alignment/polylines/StationPolyline.h"
#include "model/settings/DesignSettings.h"
#include "model/values/FlagList.h"
#include "tests/TestSections.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

#include <gtest/gtest.h>

namespace {

// Readable values for the bool that chooses the view in FindPolyline, FindElement and
// GetElementsOf.
constexpr bool InPlan = true;
constexpr bool InProfile = false;

class RoadBody : public testing::Test {
protected:
    c_RuMnPrElemTipId Type(std::string_view name) {
        return road.GetPrElemTipMap().GetOrAddType(name, "SLOJ", 3);
    }

    void AddSections(const std::vector<double>& stations) {
        for (const double stac : stations) sections.AddNamedAtStac(std::nullopt, stac);
    }
    c_RuMnPrProfil& Profile(int section) { return sections.GetAt(section)->GetProfil(); }

    // The profile is calculated after each element, so whatever an element refers to has to be
    // added before it: the edge first, then the kerb that steps off from it.
    void Add(int section, std::unique_ptr<c_RuMnPrElement> element) {
        Profile(section).AddElement(std::move(element));
        Profile(section).Calculate(true);
    }
    void AddPoint(int section, const c_RuMnPrElemTipId& type, std::unique_ptr<c_RuMnPrElemPoint> point) {
        auto element = std::make_unique<c_RuMnPrElement>(type);
        element->AddPoint(std::move(point));
        Add(section, std::move(element));
    }
    void AddFixed(int section, const c_RuMnPrElemTipId& type, const AcGePoint2dArray& points) {
        auto element = std::make_unique<c_RuMnPrElement>(type);
        for (const AcGePoint2d& p : points)
            element->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(p.x, p.y));
        Add(section, std::move(element));
    }
    void AddStep(int section, const c_RuMnPrElemTipId& type, const c_RuMnPrPointReference& from, double dx,
                 double dy) {
        // The direction gives the slope and the delta X the length, so (2, 0.5) ends 2 m across
        // and 0.5 m up. As dx carries the length, a vertical step can't be made this way.
        auto point = std::make_unique<c_RuMnPrElemPointVector>(from);
        point->SetDirectionXY(dx, dy);
        point->SetDeltaX(dx);
        AddPoint(section, type, std::move(point));
    }
    void Mark(const c_RuMnPrElemTipId& type, int pointId, MarkedPoints where = MarkedPoints::InPlan) {
        road.ChangeFlagList(where)->SetFlag(type.number, pointId, true);
    }

    // Far away when there is no such line.
    c_Point2d LineAt(const c_RuMnPrElemTipId& type, bool plan, double stac) const {
        bool keepRadius = false;
        // Stays as it is if no line is found, and then fails a comparison with any real place.
        c_Point2d point(1e9, 1e9);
        if (const c_RuMnAlgnPolyline* line = body.FindPolyline(type, 1, plan, keepRadius))
            line->GetPointAtStac(stac, point);
        return point;
    }
    // First and last station of each stretch.
    std::vector<std::pair<double, double>> Stretches(const c_RuMnPrElemTipId& type) const {
        c_RuMnOsTrupElementArray elements;
        body.GetElementsOf(type, elements, InPlan);
        std::vector<std::pair<double, double>> stretches;
        for (const c_RuMnOsTrupElement* element : elements) {
            // Stands for its element by the line of its last point. For a kerb of two points that
            // is the second line.
            const c_RuMnAlgnPolyline& line = *element->lines.back()->geometry;
            stretches.emplace_back(line.GetStacAt(0), line.GetStacAt(line.numVerts() - 1));
        }
        return stretches;
    }
    void LayLevelStraight() {
        LayAxis(road.GetOs(), {{0, 0}, {200, 0}});
        LayGradeLine(road.GetNiveleta(), {{0, 100}, {150, 100}});
    }

    // Has to come first: the references below are bound into it, and the two types at the end are
    // registered through road.
    SectionSite design;
    SectionedRoute& road = design.Object();
    c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
    c_RuMnOsTrupElements& body = road.GetOsTrupElements();
    // The kerb comes first, though it is built from the edge.
    const c_RuMnPrElemTipId kerb = Type("KERB");
    const c_RuMnPrElemTipId edge = Type("EDGE");
};

TEST_F(RoadBody, LinesFollowBendsBetweenTheSections) {
    // The arc about (100, 100) begins at station 100; the crest at 150 lies 0.2 m under its apex.
    LayAxis(road.GetOs(), {{0, 0}, {200, 0}, {200, 200}}, 100);
    LayGradeLine(road.GetNiveleta(), {{0, 100}, {150, 103}, {300, 100}}, 1000);
    AddSections({100, 200});
    for (const int i : {0, 1}) {
        AddFixed(i, edge, {{3, 101.9}});
        AddStep(i, kerb, {edge, 1}, 2, 0.5);
    }
    Mark(kerb, 1);
    Mark(kerb, 1, MarkedPoints::InProfile);
    body.BuildOsTrupElements(false, c_RuMnOsTrupElements::PlanAndProfile);

    // Positive x is to the right, which is outside this left bend: 100 + 3 for the edge, and 2
    // more for the kerb.
    EXPECT_NEAR(LineAt(edge, InPlan, 150).GetDistanceTo({100, 100}), 103, 1e-6);
    EXPECT_NEAR(LineAt(kerb, InPlan, 150).GetDistanceTo({100, 100}), 105, 1e-6);
    // The grade line is at 102 in both sections, so the edge at 101.9 runs 0.1 below it. At the
    // crest that is 103 - 0.2 - 0.1 = 102.7, where a straight line between the sections would give
    // 101.9.
    EXPECT_NEAR(LineAt(edge, InProfile, 150).y, 102.7, 1e-3);
    EXPECT_NEAR(LineAt(kerb, InProfile, 150).y, 103.2, 1e-3);
    EXPECT_EQ(body.FindElement(kerb, InPlan)->name, "TRUP3D_SLOJ");
    // The edge got its lines as the kerb's source, but that must not add it to the points the user
    // has marked.
    EXPECT_EQ(road.GetFlagList(MarkedPoints::InPlan).size(), 1u);

    // One view made anew leaves the other. The edge is there for the kerb alone, and needn't last.
    const c_RuMnPrElemTipIdArray lasting;
    body.BuildOsTrupElements(false, c_RuMnOsTrupElements::Plan, {}, &lasting);
    EXPECT_NEAR(LineAt(edge, InProfile, 150).y, 102.7, 1e-3);
    EXPECT_NEAR(LineAt(kerb, InPlan, 150).GetDistanceTo({100, 100}), 105, 1e-6);
    // The edge's element stays in the plan for the kerb to refer to, but its line has been emptied
    // because the list of lasting types doesn't name it.
    EXPECT_EQ(body.FindElement(edge, InPlan)->lines[0]->geometry->numVerts(), 0);
}

// As a wall on the shoulder does in a cut, where a berm stands in for that.
TEST_F(RoadBody, ALineWhoseSourceIsMissingFollowsTheAxis) {
    LayLevelStraight();
    AddSections({0, 100});
    for (int i = 0; i < 2; ++i) {
        AddFixed(i, edge, {{4, 100}});
        AddStep(i, kerb, {edge, 1}, 1, 0);
        // Taken out only after the kerb was calculated, so the kerb keeps its place at 4 + 1 = 5
        // m, now with a reference that leads nowhere.
        Profile(i).RemoveElement(edge);
    }
    Mark(kerb, 1);
    body.BuildOsTrupElements(false, c_RuMnOsTrupElements::Plan);
    EXPECT_TRUE(LineAt(kerb, InPlan, 50).IsEqual({50, -5}));
}

TEST_F(RoadBody, APointOnAnAdditionalAxisFollowsItWhicheverWayThatRuns) {
    LayLevelStraight();
    AddSections({20, 80});
    const c_RuMnPrElemTipId bay = Type("Bay");
    for (const int i : {0, 1}) {
        // The construction line's type has the same name as the axis laid below, which is the one
        // link between them in this test. Both sections lie where that axis runs 5 m to the right.
        auto line = std::make_unique<c_RuMnPrElementXline>(bay, AcGePoint3d{5, 0, 0}, AcGeVector3d{0, 1, 0});
        auto point = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        // Copied while line still owns the element; the next statement moves it into the profile.
        point->SetXFromXline(std::make_unique<c_RuMnPrElementXline>(*line));
        Add(i, std::move(line));
        AddPoint(i, edge, std::move(point));
        AddStep(i, kerb, {edge, 1}, 1 + i, 0);
    }
    std::vector<c_Point2d> apexes{{0, -5}, {30, -5}, {50, -9}, {70, -5}, {100, -5}};
    for (int run = 0; run < 2; ++run) {
        road.RemoveDodatnaOs("Bay");
        LayAxis(*road.AddDodatnaOs("Bay"), apexes);
        body.BuildOsTrupElements(true, c_RuMnOsTrupElements::Plan);
        EXPECT_TRUE(LineAt(edge, InPlan, 50).IsEqual({50, -9})) << run;
        // The kerb's step grows from 1 m at station 20 to 2 m at 80. At 25 it is 1 + 5/60, beyond
        // an edge at -5, and at 50 it is 1.5, beyond the bay's apex at -9.
        EXPECT_TRUE(LineAt(kerb, InPlan, 25).IsEqual({25, -6 - 5.0 / 60})) << run;
        EXPECT_TRUE(LineAt(kerb, InPlan, 50).IsEqual({50, -10.5})) << run;
        std::ranges::reverse(apexes);
    }
}

TEST_F(RoadBody, APointOnAnAdditionalGradeLineFollowsIt) {
    LayLevelStraight();
    AddSections({20, 80});
    LayGradeLine(*road.AddDodatnaNiveleta("Ditch"), {{0, 99}, {50, 94}, {100, 99}});
    for (const int i : {0, 1}) {
        // The ditch is at 97 in both sections, 99 - 5 * 20/50. Joining the sections straight would
        // give 97 at station 50 too, so only a line that follows the ditch reaches 94.
        auto line = std::make_unique<c_RuMnPrElementXline>(Type("Ditch"), AcGePoint3d{0, 97, 0},
                                                           AcGeVector3d{1, 0, 0});
        auto point = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        point->SetYFromXline(std::make_unique<c_RuMnPrElementXline>(*line));
        Add(i, std::move(line));
        AddPoint(i, edge, std::move(point));
    }
    body.BuildOsTrupElements(true, c_RuMnOsTrupElements::Profile);
    EXPECT_TRUE(LineAt(edge, InProfile, 50).IsEqual({50, 94}));
}

TEST_F(RoadBody, LinesBreakWhereAPointOrTheGradeLineIsMissing) {
    LayLevelStraight();
    AddSections({0, 20, 40, 60, 80, 100, 120, 160});
    // Section 3, at station 60, gets no edge. The one at 160 has everything but lies behind the
    // end of the grade line at 150, so no stretch goes beyond 120.
    for (const int i : {0, 1, 2, 4, 5, 6, 7}) AddFixed(i, edge, {{3, 100.0 + i}});
    for (int i = 0; i < 8; ++i) {
        AddFixed(i, kerb, i < 2 ? AcGePoint2dArray{{4, 100}} : AcGePoint2dArray{{4, 100}, {5, 100}});
        AddFixed(i, Type("Zemin"), {{-9, 99}, {9, 99}});
    }
    body.BuildOsTrupElements(true, c_RuMnOsTrupElements::Plan);
    using Expected = std::vector<std::pair<double, double>>;
    EXPECT_EQ(Stretches(edge), (Expected{{0, 40}, {80, 120}}));
    // The kerb has one point up to station 20 and two from 40 on. The first stretch still runs to
    // 40, so the two forms meet without a gap.
    EXPECT_EQ(Stretches(kerb), (Expected{{0, 40}, {40, 120}}));
    EXPECT_EQ(Stretches(Type("Zemin")), Expected());

    Mark(edge, 1);
    // The edge has no second point. A marked point gets its 3D line all the same, with no pieces
    // in it.
    Mark(edge, 2);
    body.BuildOsTrup3D();
    ASSERT_EQ(body.Get3DLines().size(), 2u);
    EXPECT_TRUE(body.Get3DLines()[1].pieces.empty());
    const auto& pieces = body.Get3DLines()[0].pieces;
    ASSERT_EQ(pieces.size(), 2u);
    EXPECT_EQ(pieces[0].endStac, 40);
    EXPECT_EQ(pieces[1].startStac, 80);
    EXPECT_EQ(pieces[1].points, (AcGePoint3dArray{{80, -3, 104}, {100, -3, 105}, {120, -3, 106}}));
}

TEST_F(RoadBody, HatchedSlopesGetTheirLinesUnmarked) {
    LayLevelStraight();
    AddSections({0, 20});
    const c_RuMnPrElemTipId ditch = Type("JAREK_LEVO");
    for (const int i : {0, 1}) AddFixed(i, ditch, {{-4, 100}, {-5, 99}, {-6, 100}});
    Mark(ditch, 1);
    // Serves as the value of the setting and as the number of extra lines expected, first without
    // hatching and then with it.
    for (const std::size_t hatched : {0, 1}) {
        road.ChangeNastavitve()->SetInt(Setting::DrawSlopeHatching, int(hatched));
        body.BuildOsTrupElements(false, c_RuMnOsTrupElements::Plan);
        body.BuildOsTrup3D();
        ASSERT_EQ(body.GetCount(InPlan), 1);
        EXPECT_EQ(body.GetElementAt(0, InPlan)->lines.size(), 1 + hatched);
        const auto ofDitch = [&](const c_RuMnOsTrupLinePoint& line) {
            return line.point.elementType == ditch;
        };
        EXPECT_EQ(std::size_t(std::ranges::count_if(body.Get3DLines(), ofDitch)), 1 + hatched);
    }
}

TEST_F(RoadBody, AHatchKeepsTheOrderOfItsLines) {
    c_RuMnOsTrupSrafuraArray& hatches = *road.ChangeOsTrupSrafure();
    const c_RuMnPrPointReference second(kerb, 2);
    hatches.push_back(std::make_unique<c_RuMnOsTrupSrafura>(c_RuMnPrPointReference(edge, 1), second));
    RecordWriter out, secondLine;
    hatches.Save(out);
    second.Save(secondLine);
    // The second line's own record is looked for at a fixed offset of 19 bytes, so a change in the
    // order or width of what precedes it fails this test.
    EXPECT_EQ(out.Data().substr(2 + 4 + 4 + 9, secondLine.Size()), secondLine.Data());

    // One byte short, which Load has to report instead of accepting a partial hatch.
    RecordReader cut(std::string_view(out.Data()).substr(0, out.Size() - 1));
    EXPECT_FALSE(hatches.Load(cut));
    RecordReader in(out.Data());
    ASSERT_TRUE(hatches.Load(in));
    EXPECT_TRUE(hatches.FindSrafura(edge, 1, kerb, 2));
    EXPECT_FALSE(hatches.FindSrafura(kerb, 2, edge, 1));
    EXPECT_TRUE(hatches.RemoveSrafura(hatches[0].get()));
    EXPECT_TRUE(hatches.empty());
}

}  // namespace
