/*
 * Checks the geometry of curves and polylines: boxes, lengths, areas, nearest points, and the
 * strokes they are drawn with. Strokes are paths whose vertices carry a bulge, where 0 is a
 * straight piece and 1 a half circle, so an ellipse has to be approximated by arcs. The expected
 * values follow from simple shapes and can be worked out by hand.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/platform_database/Picture.h"

#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

TEST(Curves, AreMeasuredWithTheirBows) {
    // Ends alone don't give these boxes. The arc from 270 to 90 degrees passes through 0 and so
    // reaches x = 10. The turned ellipse has half axes (3, 3) and (-1.5, 1.5), so it reaches the
    // root of 9 + 2.25. The half circle from (0, 0) to (4, 0) runs counterclockwise and therefore
    // bows down to y = -2.
    const struct {
        const char* what;
        std::unique_ptr<AcDbEntity> entity;
        AcGePoint2d min, max;
    } cases[] = {
        {"line", std::make_unique<AcDbLine>(AcGePoint3d{3, 1, 5}, AcGePoint3d{1, 2, 4}), {1, 1}, {3, 2}},
        {"circle", std::make_unique<AcDbCircle>(AcGePoint3d{10, 20, 0}, 5), {5, 15}, {15, 25}},
        {"arc over the x axis",
         std::make_unique<AcDbArc>(AcGePoint3d{0, 0, 0}, 10, 1.5 * Pi, 0.5 * Pi),
         {0, -10},
         {10, 10}},
        {"arc of less than a quarter",
         std::make_unique<AcDbArc>(AcGePoint3d{0, 0, 0}, 10, 0, Pi / 6),
         {10 * std::cos(Pi / 6), 0},
         {10, 5}},
        {"turned ellipse",
         std::make_unique<AcDbEllipse>(AcGePoint3d{0, 0, 0}, AcGeVector3d{3, 3, 0}, 0.5, 0, 2 * Pi),
         {-std::sqrt(11.25), -std::sqrt(11.25)},
         {std::sqrt(11.25), std::sqrt(11.25)}},
        {"part of an ellipse",
         std::make_unique<AcDbEllipse>(AcGePoint3d{0, 0, 0}, AcGeVector3d{4, 0, 0}, 0.25, 0, Pi / 2),
         {0, 0},
         {4, 1}},
        {"polyline with a half circle",
         std::make_unique<AcDbPolyline>(BulgePath{{{0, 0}, 1}, {{4, 0}, 0}}),
         {0, -2},
         {4, 0}},
    };
    for (const auto& [what, entity, min, max] : cases) {
        SCOPED_TRACE(what);
        ExpectBox(*entity, min, max);
    }
    // The line starts at height 5 and ends at 4, so the heights must be sorted as well.
    EXPECT_EQ(cases[0].entity->geometricExtents()->min.z, 4);
    EXPECT_EQ(cases[0].entity->geometricExtents()->max.z, 5);
    // A line without ends has no box.
    EXPECT_FALSE(AcDbXline({0, 0, 0}, {1, 0, 0}).geometricExtents());
}

TEST(Curves, AnEllipseIsDrawnWhereItsEquationPutsIt) {
    const AcDbEllipse ellipse({0, 0, 0}, {10, 0, 0}, 0.3, 0, 2 * Pi);
    const BulgePath path = Picture(ellipse).strokes().at(0).path;
    const auto curve = CurveOfPath(path, false);
    const AcGeInterval interval = curve->interval();
    for (int i = 0; i < 1000; ++i) {
        const AcGePoint2d p = curve->pointAt(interval.lower + (interval.upper - interval.lower) * i / 1000);
        // Dividing by the half axes 10 and 3 turns the ellipse into a unit circle, so the error is
        // relative to its size. Points between the vertices are tested too, where arcs stray from
        // the true curve.
        EXPECT_NEAR(std::hypot(p.x / 10, p.y / 3), 1, 2e-4) << p.x << ", " << p.y;
    }
}

TEST(Curves, DashesComeInDrawingUnitsFromTheEntityOrItsLayer) {
    AcDbDatabase drawing;
    auto dotted = std::make_unique<AcDbLinetypeTableRecord>();
    dotted->setName("PATH");
    dotted->setDashes({2, -1, 0, -1}, "Path");
    const AcDbObjectId path = drawing.linetypes().add(std::move(dotted));
    Opened<AcDbLayerTableRecord>(drawing.currentLayer())->setLinetype(path);

    const Opened<AcDbLine> line(AddTo<AcDbLine>(drawing.modelSpace()));
    // The line has no linetype of its own, so the dashes come from its layer. Negative lengths are
    // gaps and 0 is a dot.
    EXPECT_EQ(Picture(*line).strokes().at(0).dashes, (std::vector<double>{2, -1, 0, -1}));
    line->setLinetypeScale(0.5);
    EXPECT_EQ(Picture(*line).strokes().at(0).dashes, (std::vector<double>{1, -0.5, 0, -0.5}));
    // A linetype of its own wins over that of the layer, and a continuous one has no dashes.
    line->setLinetype("CONTINUOUS");
    EXPECT_EQ(Picture(*line).strokes().at(0).dashes, std::vector<double>());
}

TEST(Polylines, MeasureAlongThemselves) {
    // A straight piece of 10 is followed by a half circle of radius 5, with its middle at (15, 5).
    // That point lies 10 plus half of the bow's 5 pi along the line.
    AcDbPolyline line({{{0, 0}, 0}, {{10, 0}, 1}, {{10, 10}, 1}});
    EXPECT_NEAR(line.length(), 10 + 5 * Pi, 1e-9);
    EXPECT_NEAR(line.distAtPoint({15, 5}).value(), 10 + 2.5 * Pi, 1e-9);
    EXPECT_FALSE(line.distAtPoint({5, 0.01}));
    EXPECT_EQ(line.closestPoint({4, -3}), (AcGePoint2d{4, 0}));
    // The bulge at the last vertex belongs to no piece until the line is closed.
    EXPECT_NEAR(line.area(), 50 + 12.5 * Pi, 1e-9);
    EXPECT_FALSE(AcDbPolyline().closestPoint({0, 0}));
}

TEST(Polylines, TheFrameOfASplineIsNotDrawn) {
    AcDb2dPolyline line;
    // The control point at y = 9 only shapes the spline. If it were drawn, the path would have a
    // third vertex.
    line.setVertices({{{0, 9, 0}, 0, VertexKind::SplineControl},
                      {{0, 0, 0}, 0, VertexKind::SplineFit},
                      {{1, 1, 0}, 0, VertexKind::SplineFit}});
    EXPECT_EQ(Picture(line).strokes().at(0).path, (BulgePath{{{0, 0}, 0}, {{1, 1}, 0}}));
}

}  // namespace
