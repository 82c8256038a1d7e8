/*
 * Checks the application object on two paths. One follows a way across break lines and gets back
 * the crossing points together with a profile of distance and height; the other imports points
 * into a surface and turns them into a string. The project database is handed out by reference, so
 * the second test reads the outcome there directly.
 */
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/PolyLine2d.h"
#include "terrain/application/TerrainApplication.h"

#include <gtest/gtest.h>

TEST(ZeminApp, FindsBreakLinesInTheOrderOfTheWay) {
    c_ZeminApp app;
    for (const double x : {7.0, 3.0, 12.0}) {
        c_RuTrNamed3dBreakLine line("rob");
        line.vertices.AddVertex(x, -5, x * 10, 0);
        line.vertices.AddVertex(x, 5, x * 10 + 2, 0);
        line.UpdateExtents();
        app.GetBreakLines().push_back(line);
    }
    c_PolyLine25d points;
    c_PolyLine2d profile;
    // The way starts at x = 10 and runs down to 0, so it meets the line at 7 after 3 units and the
    // one at 3 after 7 units, while 12 lies off it. Heights come from halfway along each line: 70
    // and 72 give 71.
    ASSERT_EQ(app.GetBreakLineCrossings({{10, 0}, {0, 0}}, points, profile), 2);
    EXPECT_DOUBLE_EQ(profile[0].x, 3);
    EXPECT_DOUBLE_EQ(profile[0].y, 71);
    EXPECT_DOUBLE_EQ(profile[1].x, 7);
    EXPECT_DOUBLE_EQ(points[1].x, 3);
    EXPECT_DOUBLE_EQ(points[1].z, 31);
}

TEST(ZeminApp, MakesAStringOfPointsOfADesignObject) {
    c_ZeminApp app;
    c_RuTrDatabase& database = app.GetDatabase();
    const c_RuTrPovrsinaId surface = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>());
    const c_RuTrPovrsinaId missing(9);
    EXPECT_TRUE(app.PovrsinaExists(surface) && !app.PovrsinaExists(missing));
    // Calls that name an unknown surface must fail without marking the project as modified.
    EXPECT_FALSE(app.AddImportedTocka(missing, {1, 1, 1}, "", ""));
    EXPECT_FALSE(app.AddNizToPovrsina(missing, SkupNizovType::FromCrossSections, {}));
    EXPECT_FALSE(app.IsModified());

    const c_RuTrTockaIdArray ids{app.AddImportedTocka(surface, {1, 1, 1}, "a", ""),
                                 app.AddImportedTocka(surface, {2, 2, 2}, "b", "")};
    const c_RuTrNizId niz = app.AddNizToPovrsina(surface, SkupNizovType::FromCrossSections, ids);
    ASSERT_TRUE(niz);
    EXPECT_TRUE(app.IsModified());
    EXPECT_EQ(database.FindNiz(niz)->GetTockaIds(), ids);
    EXPECT_TRUE(database.FindPovrsina(surface)->FindSkupTockByType(SkupTockType::Imported)->IsEmpty());

    // The string has the points now, and a further import at their place changes them there.
    EXPECT_EQ(app.AddImportedTocka(surface, {1, 1, 5}, "c", ""), ids[0]);
    EXPECT_EQ(database.GetNizPolyline3d(niz, false, false).points()[0].z, 5);
}
