#include "model/values/FieldFormats.h"

#include "model/values/Units.h"

#include <gtest/gtest.h>

TEST(FieldFormats, AStationIsShownAndTypedWithItsOffset) {
    c_RuMnUnits units;
    units.stationOffset = 1000;
    units[UnitFor::Stations] =
        c_RuMnUnit(UnitKind::Station, c_RuMnUnit::KilometresPlusMetres, 2, false, false);
    const NumberFormat station = StationFormat(units);
    EXPECT_EQ(station.format(120.5), "1+120.50");
    EXPECT_EQ(station.parse("1+120.50"), 120.5);
    EXPECT_EQ(station.parse("1200"), 200);
    for (const char* wrong : {"", "+", "12x", "1,5"}) EXPECT_EQ(station.parse(wrong), std::nullopt) << wrong;
}
