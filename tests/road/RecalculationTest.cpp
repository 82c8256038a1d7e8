#include "tests/TestRoad.h"

TEST(Recalculation, BuildsTheSectionsOfAStraightRoad) {
    TestRoad site;
    site.LayStraightRoad();
    site.Road().RecalcPrecniAll();
    EXPECT_EQ(site.Road().GetPrProfilDefSeznam().GetCount(), 11);
    ASSERT_FALSE(site.Points(100, "ASFALT").empty());
    EXPECT_NEAR(site.Points(100, "ASFALT").front().x, -3.5, 1e-9);
}
