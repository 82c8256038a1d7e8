#include "road/sections/SlopesThatComeAndGo.h"
#include "tests/TestRoad.h"

namespace {

// The road lies level in a cut, and on its right an old ditch before a hillside that rises by 70 %. The new
// cut slope passes 8 m out at 100.33: under the old ditch's bottom, or out into it.
struct OldDitch : TestRoad, testing::Test {
    void Lay(double bottom, double bottomInTheMiddle) {
        Ground(
            {-2, -30}, {202, 10},
            [&](double x, double y) {
                const double foot = std::abs(x - 100) < 5 ? bottomInTheMiddle : bottom;
                if (y >= -6) return 101.0;
                return y >= -8 ? std::lerp(101.0, foot, (-6 - y) / 2) : foot + 0.7 * std::min(-8 - y, 10.0);
            },
            2);
        Axis({{0, 0}, {200, 0}});
        GradeLine({{0, 100}, {200, 100}});
        for (const auto& [id, value] : {std::pair(Parameter::HasSidewalk, 0),
                                        {Parameter::CutDrainageKind, static_cast<int>(CutDrainage::Ditch)}})
            SetConstant({ParameterFolder::Road, ParameterFolder::Right, ParameterFolder::DrainageMode}, id,
                        value);
        Sections(20);
        Road().RecalcPrecniAll();
    }
};

TEST_F(OldDitch, IsNamedWhereTheNewCutSlopeEndsInItInOneSectionAndNotInTheNext) {
    Lay(100.37, 100.29);
    EXPECT_EQ(
        FindSectionProblems(Road()),
        (std::vector<SectionProblemRange>{{SectionProblem::SlopeComesAndGoes, 80, 120, "Cut slope right"}}));
}

TEST_F(OldDitch, IsNotNamedWhereAllSectionsPassUnderIt) {
    Lay(100.46, 100.38);
    EXPECT_TRUE(FindSectionProblems(Road()).empty());
}

// The old ditch lies under the sidewalk. In one section a berm meets its outer bank, and in the next there
// are a shoulder, the new ditch, and a slope of 3 m up the hillside.
TEST_F(OldDitch, IsNamedBesideASidewalkToo) {
    Ground(
        {-2, -10}, {202, 30},
        [](double, double y) {
            if (y <= 3) return 100.9;
            if (y <= 4) return std::lerp(100.9, 100.4, y - 3);
            if (y <= 6) return std::lerp(100.4, 102.0, (y - 4) / 2);
            return std::lerp(102.0, 106.0, (y - 6) / 12);
        },
        1);
    Axis({{0, 0}, {200, 0}});
    GradeLine({{0, 100.9}, {200, 101.7}});
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 3);
    SetConstant({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::DrainageMode},
                Parameter::HasSidewalk, 1);
    SetConstant({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::DrainageMode},
                Parameter::CutDrainageKind, static_cast<int>(CutDrainage::Ditch));
    SetConstant({ParameterFolder::Road, ParameterFolder::Left, ParameterFolder::Slopes}, Parameter::CutSlope,
                SlopeRatio{1, 1});
    Sections(20);
    Road().RecalcPrecniAll();
    EXPECT_EQ(
        FindSectionProblems(Road()),
        (std::vector<SectionProblemRange>{{SectionProblem::SlopeComesAndGoes, 160, 180, "Cut slope left"}}));
}

}  // namespace
