/*
 * Checks where two entities cross in plan when neither, the first, the second or both may be
 * extended. A table holds each pair with the points expected for the four ways, and one loop runs
 * them all through IntersectEntities. The points are compared one by one, so their order counts:
 * it follows the first entity.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

TEST(EntityCrossings, ExtendWhatMayGoOn) {
    const AcDbLine line({0, 0, 7}, {10, 0, 9});
    const AcDbLine upright({20, 5, 0}, {20, 1, 0});
    // The bulge of 1 makes the last piece a half circle about (5, 7) with radius 2. Extended, it
    // is the full circle, which x = 5 meets at (5, 5) and (5, 9).
    const AcDbPolyline hook({{{0, 5}}, {{5, 5}, 1}, {{5, 9}}});
    const AcDbPolyline square({{{12, -1}}, {{14, -1}}, {{14, 1}}, {{12, 1}}}, true);
    const AcDbCircle circle({30, 0, 0}, 5);
    const AcDbArc arc({0, 0, 0}, 5, 0.25 * Pi, 0.75 * Pi);
    const AcDbRay ray({5, 5, 0}, {0, -1, 0});
    const AcDbXline unbounded({-5, 5, 0}, {1, 1, 0});
    // The entities are held by reference. The AcDbPoint made within the braces lives as long as
    // the table, since binding it to a member there extends its life.
    const struct {
        const char* what;
        const AcDbEntity &first, &second;
        AcGePoint2dArray none, extendFirst, extendSecond, both;
    } cases[] = {
        {"two lines", line, upright, {}, {}, {}, {{20, 0}}},
        {"a line to a circle", line, circle, {}, {{25, 0}, {35, 0}}, {}, {{25, 0}, {35, 0}}},
        {"a line to an area", line, square, {}, {{12, 0}, {14, 0}}, {}, {{12, 0}, {14, 0}}},
        {"an arc becomes its circle", line, arc, {}, {}, {{5, 0}}, {{-5, 0}, {5, 0}}},
        {"a polyline's last arc too", ray, hook, {{5, 5}}, {{5, 9}, {5, 5}}, {{5, 5}}, {{5, 9}, {5, 5}}},
        {"backwards along the first", unbounded, line, {}, {}, {{-10, 0}}, {{-10, 0}}},
        {"a point is no curve", line, AcDbPoint({5, 0, 0}), {}, {}, {}, {}},
    };
    for (const auto& each : cases) {
        const std::pair<Extend, const AcGePoint2dArray&> ways[] = {{Extend::None, each.none},
                                                                   {Extend::First, each.extendFirst},
                                                                   {Extend::Second, each.extendSecond},
                                                                   {Extend::Both, each.both}};
        for (const auto& [extend, expected] : ways) {
            const AcGePoint2dArray found = IntersectEntities(each.first, each.second, extend);
            // Fatal, because the loop below indexes expected by the size of found.
            ASSERT_EQ(found.size(), expected.size()) << each.what << " " << static_cast<int>(extend);
            for (std::size_t i = 0; i < found.size(); ++i)
                EXPECT_LE(found[i].distanceTo(expected[i]), 1e-9)
                    << each.what << " " << static_cast<int>(extend);
        }
    }
}

}  // namespace
