#include "tests/section_calc/TestSection.h"

TEST(RoadSection, TheDefaultRoadInFillIsAsWorkedByHand) {
    TestSection section;
    section.Build();
    EXPECT_TRUE(section.Runs("ASFALT", {{-3.5, 101.9125},
                                        {-3.5, 101.9125},
                                        {-3.5, 101.9125},
                                        {0, 102},
                                        {3.5, 102.0875},
                                        {3.5, 102.0875},
                                        {3.5, 102.0875}}));
    EXPECT_TRUE(section.Points("BANKINA_LEVO").back().distanceTo({-6, 102.0181}) < 1e-4);
    EXPECT_TRUE(section.Runs("BREZINA_NASIP_LEVO", {{-6, 102.0181}, {-10.0362, 100}}));
    EXPECT_TRUE(section.Runs("BREZINA_NASIP_DESNO", {{6, 102.1931}, {10.3862, 100}}));
    EXPECT_TRUE(section.calculation->DoSlopesMeetGround());
}
