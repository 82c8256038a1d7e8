#include "terrain/cdt/Heights.h"

#include <gtest/gtest.h>

// Two points so near to each other that, seen from the third, rounding makes them one.
TEST(InterpolateInTriangle, KeepsTheHeightsOfTheFlattest) {
    const c_Point25d a(-50.3, 20.7, 300), b(0.1, 0.1, 310), c(0.1, std::nextafter(0.1, 1), 320);
    for (const c_Point25d& corner : {a, b, c})
        EXPECT_EQ(cdt::InterpolateInTriangle(a, b, c, corner), corner.z);
}
