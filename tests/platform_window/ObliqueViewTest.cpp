/*
 * Checks how entities with heights are projected when the drawing is looked at obliquely, and
 * which commands end such a view. The first test compares vertices from the display list with
 * fixed points. The second works through typed commands and samples the picture that they save.
 */
#include "platform/editor/view/ObliqueView.h"

#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/window/view/Colours.h"
#include "platform/window/view/DisplayList.h"
#include "tests/TestHost.h"
#include "tests/TestWindow.h"

#include <QImage>

TEST(ObliqueView, ShowsEachVertexAtItsHeight) {
    TestHost host;
    const AcGePoint3d a{10, 0, 0}, b{0, 20, 4}, c{-5, 0, 8};
    host.Add(AcDbLine(a, b));
    host.Add(AcDb3dPolyline({a, b, c}));
    host.Add(AcDbFace(a, b, c, c));
    host.Add(AcDbPoint(c));
    host.Add(AcDbRay(c, {0, 1, 0}));
    host.Add(AcDbCircle({0, 0, 8}, 6));
    DisplayList drawing(host.Database());
    drawing.update();
    // From the east, north is to the right and the west lies behind: sin 30° of it, cos 30° of a height.
    drawing.lookFrom(Viewpoint{90, 30});
    drawing.update();
    // Right is y, and up is height · cos 30° − x · sin 30°. So a gives −10 · 0.5 = −5, b gives 4 ·
    // 0.866 = 3.4641 and c gives 8 · 0.866 + 2.5 = 9.4282.
    const AcGePoint2d seenA{0, -5}, seenB{20, 3.4641}, seenC{0, 9.4282};
    const std::vector<AcGePoint2dArray> expected{
        {seenA, seenB}, {seenA, seenB, seenC}, {seenA, seenB, seenC, seenC}, {seenC}, {seenC, {1, 9.4282}}};
    // Items are expected in the order in which the entities were added; the circle comes last and
    // is checked by its box.
    for (std::size_t i = 0; i < expected.size(); ++i) {
        const auto vertices = drawing.vertices(drawing.shapes(drawing.items()[i]).front());
        ASSERT_EQ(vertices.size(), expected[i].size());
        for (std::size_t k = 0; k < vertices.size(); ++k)
            EXPECT_LT(vertices[k].point.distanceTo(expected[i][k]), 1e-4) << i << ' ' << k;
    }
    // The circle is seen as an ellipse: 6 to either side, but only 6 · sin 30° = 3 up and down
    // from 8 · cos 30° = 6.9282.
    const AcGeBoundBlock2d& ellipse = drawing.items().back().box;
    EXPECT_LT(ellipse.minPoint().distanceTo({-6, 3.9282}), 0.01);
    EXPECT_LT(ellipse.maxPoint().distanceTo({6, 9.9282}), 0.01);
}

TEST(ObliqueView, APictureIsFittedToWhatHasHeightsUntilThePlanIsAskedFor) {
    TestHost host;
    const TemporaryFolder folder;
    host.Add(AcDbLine({500000, 120000, 300}, {500000, 120000, 320}));  // a dot from above
    host.Add(AcDbLine({500100, 120000, 0}, {500900, 120000, 0}));
    host.Add(AcDbXline({500100, 120000, 900}, {1, 0, 0}));
    host.Type("zoom e", "view 200 20", "@picture drawing " + folder / "mast.png");
    const QImage picture(QString::fromStdString(folder / "mast.png"));
    // The upright line is 20 high and the level one 800 long, so the first can fill the middle
    // column only if the second is left out of the fit.
    for (const double share : {0.1, 0.5, 0.9})
        EXPECT_NE(picture.pixel(picture.width() / 2, int(picture.height() * share)), BackgroundColour);

    // Each command starts from an oblique view of its own, as the first has already ended the one
    // before.
    for (const char* back : {"view top", "zoom e"}) {
        host.Type("view ne");
        ASSERT_TRUE(GetObliqueView());
        host.Type(back);
        EXPECT_FALSE(GetObliqueView()) << back;
    }
}
