/*
 * Checks the painted picture of a drawing, above all that painting it in pieces gives the same
 * image as painting it at once. The fixture fills a drawing, puts a DisplayList on its database
 * and a Picture on that list. Tests change the database, the selection or the view, call show()
 * and compare the image with a fresh one or look at single pixels. Images that are needed after a
 * later show() of the same picture are copied first.
 */
#include "platform/window/view/Picture.h"

#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/window/view/Colours.h"
#include "tests/TestHost.h"
#include "tests/TestWindow.h"

namespace {

// A drawing with something of every kind that is painted in its own way.
class PictureOfDrawing : public testing::Test {
protected:
    PictureOfDrawing() {
        line = host.Add(AcDbLine({-40, -30, 0}, {40, 30, 0}));
        host.Add(AcDbPolyline({{{-30, 10}, 1}, {{-10, 10}, 0}, {{-20, -20}, 0}}, true));
        host.Add(AcDbSolid({10, -20, 0}, {30, -20, 0}, {10, -5, 0}, {30, -5, 0}));
        host.Add(AcDbPoint({5, 12, 0}));
        host.Add(AcDbXline({0, 0, 0}, {1, -2, 0}));
        AcDbText text;
        text.setTextString("324.87");
        text.setHeight(6);
        text.setPosition({-35, 20, 0});
        host.Add(text);
        AcDbLine dashed({-40, -25, 0}, {40, -25, 0});
        dashed.setLinetype("DASHDOT");
        dashed.setLinetypeScale(10);
        host.Add(dashed);
        // Painting once here means that the tests start from a picture that already holds
        // something, so their next show() has old pieces to deal with.
        picture.show(view);
    }

    // What was painted in pieces must look as if it had been painted at once.
    void ExpectAsNew(const char* after) {
        const QImage pieces = picture.show(view).copy();
        DisplayList again(host.Database());
        Picture whole(again);
        EXPECT_EQ(pieces, whole.show(view)) << after;
    }

    // The order of these members matters: drawing is built on the host's database and picture on
    // drawing, and they are destroyed the other way round.
    TestHost host;
    AcDbObjectId line;
    DisplayList drawing{host.Database()};
    Picture picture{drawing};
    // 80 units fill 300 pixels, so a unit is 3.75 pixels. The view reaches from -53.3 to 53.3
    // across and from -40 to 40 upwards.
    ViewState view{{0, 0}, 80, 400, 300};
};

int PaintedPixels(const QImage& image) {
    int count = 0;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) count += image.pixel(x, y) != BackgroundColour;
    return count;
}

// Of the brightness of any pixel, from 0 to 255.
int LargestDifference(const QImage& a, const QImage& b) {
    // The loops go by the size of a, so b must be at least as large.
    int largest = 0;
    for (int y = 0; y < a.height(); ++y)
        for (int x = 0; x < a.width(); ++x)
            largest = std::max(largest, std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))));
    return largest;
}

}  // namespace

TEST_F(PictureOfDrawing, FollowsTheViewAndEachChange) {
    const double pixel = view.height / view.pixelHeight;
    // The moves are whole pixels. Those of 500 exceed the width of 400, so nothing of the old
    // image stays in sight, and the last one shows the same view again.
    for (const auto& [right, up] : {std::pair{7, 0}, {-20, 13}, {0, -90}, {500, 2}, {-500, 0}, {0, 0}}) {
        view.center = view.center + AcGeVector2d{right * pixel, up * pixel};
        ExpectAsNew("a move");
    }
    view.height /= 3.7;
    ExpectAsNew("a zoom");
    view = {{0, 0}, 80, 400, 300};
    ExpectAsNew("a zoom back");

    const AcDbObjectId added = host.Add(AcDbCircle({0, 0, 0}, 25));
    ExpectAsNew("a new entity");
    Opened<AcDbCircle>(added, OpenMode::Write)->setRadius(10);
    ExpectAsNew("a change");
    Opened<AcDbEntity>(line, OpenMode::Write)->erase();
    ExpectAsNew("an erased entity");
    // No entity is opened here; the change can reach the picture only through the layer's record.
    Opened<AcDbLayerTableRecord>(host.Database().layers().find("0"), OpenMode::Write)->setColour(3);
    ExpectAsNew("a layer's new colour");

    // A selection is only checked for painting something, because the fresh list in ExpectAsNew
    // has none. The exact comparison follows once it is given up.
    drawing.select({added});
    EXPECT_GT(PaintedPixels(picture.show(view)), 0);
    drawing.select({});
    ExpectAsNew("a selection that was given up");
}

TEST_F(PictureOfDrawing, ARayIsPaintedMarkedAndErasedAsFarAsTheViewReaches) {
    const QImage before = picture.show(view).copy();
    const AcDbObjectId ray = host.Add(AcDbRay({0, 34, 0}, {1, 0, 0}));
    const QImage with = picture.show(view).copy();
    // The ray's height of 34 lies (40 - 34) · 3.75 = 22.5 pixels from the top, hence row 22. It
    // starts in the middle and runs right, so column 399 is painted and column 0 is not.
    EXPECT_NE(with.pixel(399, 22), BackgroundColour);
    EXPECT_EQ(with.pixel(0, 22), BackgroundColour);
    drawing.select({ray});
    EXPECT_NE(picture.show(view).pixel(399, 23), with.pixel(399, 23));
    drawing.select({});
    picture.show(view);
    Opened<AcDbEntity>(ray, OpenMode::Write)->erase();
    EXPECT_EQ(picture.show(view), before);
}

TEST_F(PictureOfDrawing, IsSavedWholeUnlessAViewWasChosen) {
    const TemporaryFolder folder;
    const auto save = [&] {
        std::string error;
        EXPECT_TRUE(SavePicture(folder / "picture.png", error)) << error;
        return QImage(QString::fromStdString(folder / "picture.png"));
    };
    host.OpenNewDrawing();
    host.Add(AcDbLine({5000, 5000, 0}, {5100, 5050, 0}));
    const QImage whole = save();
    EXPECT_EQ(whole.size(), QSize(GetView().pixelWidth, GetView().pixelHeight));
    // The line lies near (5000, 5000), so it can take up more than half the width only if the
    // picture was fitted to it.
    EXPECT_GT(PaintedPixels(whole), whole.width() / 2);

    // The box chosen here does not contain the line, so an empty picture proves that saving kept
    // the chosen view.
    ZoomToBox({{0, 0}, {100, 100}});
    EXPECT_EQ(PaintedPixels(save()), 0);

    std::string error;
    EXPECT_FALSE(SavePicture(folder / "missing/picture.png", error));
    EXPECT_NE(error.find("missing/picture.png"), std::string::npos);
}

TEST_F(PictureOfDrawing, ImpossibleEntitiesLeaveTheRestAsItIs) {
    const QImage before = picture.show(view).copy();
    const AcGeBoundBlock2d extents = drawing.extents();
    AcDbHatch hatch;
    // These numbers are finite, but reckoning with them is not: 1e308 - -1e308 exceeds the largest
    // double, about 1.8e308, and becomes infinite. Such entities must change neither the image nor
    // the extents.
    hatch.appendLoop({{{0, 0}, -1e308}, {{1, 0}}, {{1, 1}}});
    host.Add(hatch);
    host.Add(AcDbLine({-1e308, 1e308, 0}, {1e308, -1e308, 0}));
    EXPECT_EQ(picture.show(view), before);
    EXPECT_EQ(drawing.extents().maxPoint(), extents.maxPoint());
    host.Type("zoom e");
    EXPECT_LT(GetView().height, 1e6);
}

TEST_F(PictureOfDrawing, AnImmenseArcRunsWhereItShould) {
    // The circle's top is at (1000, 10). Over the 53.3 units to either side it falls by about
    // 53.3² / 2e9 = 1.4e-6 units, so it looks like a level line in row (40 - 10) · 3.75 = 112.5.
    host.Add(AcDbCircle({1000, -1e9 + 10, 0}, 1e9));
    const QImage image = picture.show({{1000, 0}, 80, 400, 300});
    for (const int x : {0, 200, 399}) EXPECT_NE(image.pixel(x, 112), BackgroundColour);
}

TEST_F(PictureOfDrawing, CloseToAnAreaShowsAllThatLiesOverIt) {
    AcDbLine below({15, -12, 0}, {25, -12, 0});
    below.setColour(3);
    host.Add(below);
    AcDbHatch ring;
    for (const double half : {9.0, 5.0})
        ring.appendLoop({{{20 - half, -12 - half}},
                         {{20 + half, -12 - half}},
                         {{20 + half, -12 + half}},
                         {{20 - half, -12 + half}}});
    host.Add(ring);
    const ViewState close{{20, -12}, 1, 400, 300};
    // The hole reaches from 15 to 25 and from -17 to -7, so this view of one unit lies wholly
    // inside it. Only the line through its middle row can make row 150 differ from row 10.
    const QImage hole = picture.show(close).copy();
    EXPECT_NE(hole.pixel(200, 150), hole.pixel(200, 10)) << "the line in the ring's hole";

    // The cover is added after the line and hides it; the line added after the cover must show
    // again. The order of adding is the order of painting.
    AcDbSolid cover({10, -20, 0}, {30, -20, 0}, {10, -5, 0}, {30, -5, 0});
    cover.setColour(1);
    host.Add(cover);
    EXPECT_EQ(picture.show(close).pixel(200, 150), ColourOfIndex(1));
    host.Add(AcDbLine({15, -12, 0}, {25, -12, 0}));
    ExpectAsNew("a line over the area");
    EXPECT_NE(picture.show(close).pixel(200, 150), ColourOfIndex(1));
    EXPECT_EQ(picture.show(close).pixel(200, 10), ColourOfIndex(1));
}

TEST_F(PictureOfDrawing, AnArcRunsWhereItShouldHoweverClose) {
    const BulgePath path{{{-20, 0}, -1}, {{20, 0}, 3}, {{-20, 0}}};
    host.Add(AcDbPolyline(path));
    for (const double angle : {0.1, 1.2, 2.0, 3.1})
        for (const double height : {10.0, 1e-2, 1e-5}) {
            // A bulge of -1 is a half circle, here clockwise from (-20, 0) over the top to (20, 0)
            // with radius 20. Each angle between 0 and π therefore gives a point on it, which
            // stands in the middle of the view, at pixel (200, 150).
            const ViewState close{{20 * std::cos(angle), 20 * std::sin(angle)}, height, 400, 300};
            EXPECT_NE(picture.show(close).pixel(200, 150), BackgroundColour) << angle << ", " << height;
        }
}

TEST_F(PictureOfDrawing, ALargeSymbolTooManyIsAFrameUntilItIsLookedAtFromCloseBy) {
    AcDbDatabase symbol;
    for (int i = 0; i < 400; ++i) {
        // The spokes run from (5, 5) to ends 1/40 apart, in turn on the lower edge at 0 and the
        // upper edge at 10.
        std::unique_ptr<AcDbEntity> spoke =
            std::make_unique<AcDbLine>(AcGePoint3d{5, 5, 0}, AcGePoint3d{i / 40.0, i % 2 * 10.0, 0});
        spoke->setColour(3);
        Opened<AcDbBlockTableRecord>(symbol.modelSpace())->appendEntity(spoke);
    }
    const AcDbObjectId block = host.Database().insertAsBlock("SPOKES", symbol);
    host.Add(AcDbBlockReference({-15, -5, 0}, block));
    host.Add(AcDbBlockReference({5, -5, 0}, block));
    DisplayList drawingOfMany(host.Database());
    Picture many(drawingOfMany);
    view.height = 160;
    {
        BlockBudget budget;
        budget.limitSymbols(1);
        const QImage frames = many.show(view).copy();
        EXPECT_NE(frames, picture.show(view));
        // The frame's left edge, at (5, -2), has the colour of the symbol's lines.
        const QColor edge = frames.pixelColor(209, 153);
        EXPECT_GT(edge.green(), 2 * edge.red());
    }
    // This view reaches from -3.3 to 23.3 across, so only the symbol inserted at (5, -5) is in
    // sight. With the budget gone, both pictures must show its lines alike.
    view.height = 20;
    view.center = {10, 0};
    EXPECT_EQ(many.show(view), picture.show(view));
}

TEST_F(PictureOfDrawing, ACrowdOfRingsIsFilledAsEachOfThemAlone) {
    AcDbHatch crowd;
    std::vector<AcDbHatch> rings(800);
    for (int i = 0; i < int(rings.size()); ++i) {
        // The rings stand in 40 columns and 20 rows. Each is 2.1 wide and 3.1 high in steps of 2.6
        // and 3.9, so they do not overlap and can be filled together or singly with the same
        // result.
        const double x = i % 40 * 2.6 - 51, y = i / 40 * 3.9 - 38;
        const BulgePath ring{{{x, y}}, {{x + 2.1, y + 0.7}}, {{x + 1.2, y + 3.1}}};
        crowd.appendLoop(ring);
        rings[i].appendLoop(ring);
    }
    const AcDbObjectId together = host.Add(crowd);
    const QImage image = picture.show(view).copy();
    Opened<AcDbEntity>(together, OpenMode::Write)->erase();
    for (const AcDbHatch& ring : rings) host.Add(ring);
    // Where a column cuts an edge, rounding differs.
    EXPECT_LT(LargestDifference(picture.show(view), image), 8);
}

TEST_F(PictureOfDrawing, DashesOfAnArcStandInTheSamePlacesHoweverMuchOfItShows) {
    AcDbPolyline arcs({{{-200, 0}, -1}, {{200, 0}, -0.5}, {{-200, 0}}});
    arcs.setLinetype("DASHDOT");
    arcs.setLinetypeScale(10);
    host.Add(arcs);
    constexpr int Scale = 5;  // pixels to a unit
    const QImage whole = picture.show({{0, 0}, 480, 480 * Scale, 480 * Scale}).copy();
    // Each point lies on the path: the first arc has radius 200, and the second, with bulge -0.5,
    // reaches 0.5 · 200 = 100 below its chord.
    for (const QPoint& at : {QPoint(-141, 141), QPoint(0, 200), QPoint(199, 5), QPoint(0, -100)}) {
        const QImage part = picture.show({{double(at.x()), double(at.y())}, 60, 80 * Scale, 60 * Scale});
        // The part's upper left corner, in units from that of the whole, is 40 left of the point
        // and 30 above it. For (0, 200) that is (200, 10), or pixel (1000, 50).
        const QPoint corner(240 - 40 + at.x(), 240 - 30 - at.y());
        EXPECT_LT(LargestDifference(part, whole.copy(QRect(corner * Scale, part.size()))), 8)
            << at.x() << ", " << at.y();
    }
}
