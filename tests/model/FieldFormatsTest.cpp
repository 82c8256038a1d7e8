/*
 * Checks that a grade format follows the chosen slope unit in both directions.
 */
#include "model/values/FieldFormats.h"

#include "model/values/Units.h"

#include <gtest/gtest.h>

TEST(FieldFormats, AGradeIsShownAndTypedInTheUnitThatWasChosen) {
    c_RuMnUnits units;
    units[UnitFor::Slopes] = c_RuMnUnit(UnitKind::Slope, c_RuMnUnit::PerMille, 1, false, false);
    const NumberFormat grade = GradeFormat(units);
    // 2.5 percent are 25 per mille, shown with one decimal.
    EXPECT_EQ(grade.format(2.5), "25.0");
    EXPECT_EQ(grade.parse("25"), 2.5);
    for (const char* wrong : {"", "+", "12x", "1,5"}) EXPECT_EQ(grade.parse(wrong), std::nullopt) << wrong;
}
