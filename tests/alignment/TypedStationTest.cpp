/*
 * Checks how typed station text is read back as a distance along the axis. The format is made
 * once, before the units change, so it has to follow the object's units at each call. Text that
 * matches the shown form of an axis end gives that end exactly, other numbers give themselves less
 * the offset, and unreadable text gives no value.
 */
#include "alignment/route/StationFormat.h"
#include "model/values/Units.h"
#include "tests/alignment/TestAlignments.h"

TEST(TypedStation, ThatReadsLikeAnEndOfTheAxisIsThatEnd) {
    constexpr double End = 252.4297;
    RouteSite site;
    LayAxis(site.Object().GetOs(), {{0, 0}, {End, 0}});
    const NumberFormat station = StationFormat(site.Object());
    // With three decimals 252.4297 is shown as 252.430, so 252.43 gives End, while 252.429 stays
    // as typed.
    const struct {
        double offset;
        int decimals;
        const char* typed;
        std::optional<double> expected;
    } cases[] = {
        {0, 3, "0+252.430", End},
        {0, 3, "252.43", End},
        {0, 3, "252.429", 252.429},
        {0, 3, "252.44", 252.44},
        {0, 0, "0+252", End},
        {0, 0, "252.1", 252.1},
        {1000.0004, 3, "1+000.000", 0},
        {1000, 2, "1200", 200},
        {1000, 2, "1+252.43", End},
        {0, 3, "", {}},
        {0, 3, "+", {}},
        {0, 3, "12x", {}},
    };
    for (const auto& [offset, decimals, typed, expected] : cases) {
        c_RuMnUnits units;
        units.stationOffset = offset;
        units[UnitFor::Stations] =
            c_RuMnUnit(UnitKind::Station, c_RuMnUnit::KilometresPlusMetres, decimals, false, false);
        site.Object().SetUnits(units);
        const std::optional<double> read = station.parse(typed);
        EXPECT_EQ(read.has_value(), expected.has_value()) << typed;
        EXPECT_NEAR(read.value_or(0), expected.value_or(0), 1e-9) << typed;
        for (const double end : {0.0, End}) EXPECT_EQ(station.parse(station.format(end)), end) << typed;
    }
}

// A section may stand at the round station, or a stretch end there.
TEST(TypedStation, BesideAMainPointThatIsShownTheSameIsTheRoundOne) {
    RouteSite site;
    // The curve in the right-angled corner begins at 300 - 99.997 = 200.003, which two decimals
    // show as 0+200.00. The typed value must stay 200.
    LayAxis(site.Object().GetOs(), {{0, 0}, {300, 0}, {300, 300}}, 99.997);
    site.Object().ChangeUnits()->operator[](UnitFor::Stations).decimals = 2;
    EXPECT_NEAR(StationFormat(site.Object()).parse("0+200.00").value_or(-1), 200, 1e-9);
}
