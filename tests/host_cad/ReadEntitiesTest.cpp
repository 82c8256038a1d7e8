/*
 * Compares how four readers of the graphical interface turn one entity into a list of vertices.
 * Read adds the entity to the host's drawing and passes its id to each reader in turn, with a
 * fresh list; ReadWith puts the outcome into a short text. The expected texts therefore stand in a
 * fixed order: plane points, plane arcs, points with height, arcs with height.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyArc3d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

class ReadEntities : public testing::Test {
protected:
    // What the four readers make of an entity: the count, "!" when each vertex has its own height, the
    // vertices.
    std::vector<std::string> Read(const AcDbEntity& entity) {
        const AcDbObjectId id = host.Add(entity);
        c_PolyLine2d points;
        c_PolyArc2d arcs;
        c_PolyLine25d spatial;
        c_PolyArc3d spatialArcs;
        return {ReadWith(&c_ObjectArxGraphInt::GetEntityPoints2d, id, points),
                ReadWith(&c_ObjectArxGraphInt::GetEntityPolyArc2d, id, arcs),
                ReadWith(&c_ObjectArxGraphInt::GetEntityPoints25d, id, spatial),
                ReadWith(&c_ObjectArxGraphInt::GetEntityPolyArc3d, id, spatialArcs)};
    }

    template <typename Reader, typename List>
    std::string ReadWith(Reader reader, const AcDbObjectId& id, List& list) {
        bool fromThreeD = false;
        std::ostringstream text;
        // The << operators are evaluated from left to right, so the flag is looked at only after
        // the reader has set it.
        text << (GetGraphicalInterface().*reader)(id, list, fromThreeD) << (fromThreeD ? "!" : "");
        for (const auto& vertex : list) {
            text << " " << vertex.x << "," << vertex.y;
            // The tests for z and bulge work because list is a template parameter; in a plain
            // function a missing member would not compile.
            if constexpr (requires { vertex.z; }) text << "," << vertex.z;
            if constexpr (requires { vertex.bulge; }) text << ";" << vertex.bulge;
        }
        return text.str();
    }

    using Texts = std::vector<std::string>;
    TestHost host;
};

TEST_F(ReadEntities, AsTheVerticesThatTheUserDrew) {
    AcDbPolyline polyline({{{0, 0}, 0.5}, {{4, 0}, 0}, {{4, 4}, 1}}, true);
    polyline.setElevation(7);
    // A closed polyline gets its first vertex again at the end, with bulge 0, but the count leaves
    // it out: 3 for four vertices. The elevation of 7 becomes each height.
    EXPECT_EQ(Read(polyline), (Texts{"3 0,0 4,0 4,4 0,0", "3 0,0;0.5 4,0;0 4,4;1 0,0;0",
                                     "3 0,0,7 4,0,7 4,4,7 0,0,7", "3 0,0,7;0.5 4,0,7;0 4,4,7;1 0,0,7;0"}));
    // A single vertex is not repeated, though the polyline is closed.
    EXPECT_EQ(Read(AcDbPolyline({{{1, 2}, 0}}, true)), (Texts{"1 1,2", "1 1,2;0", "1 1,2,0", "1 1,2,0;0"}));

    EXPECT_EQ(
        Read(AcDb3dPolyline({{0, 0, 1}, {4, 0, 2}}, true)),
        (Texts{"2! 0,0 4,0 0,0", "2! 0,0;0 4,0;0", "2! 0,0,1 4,0,2 0,0,1", "2! 0,0,1;0 4,0,2;0 0,0,1;0"}));
    EXPECT_EQ(Read(AcDbLine({0, 0, 1}, {4, 0, 2})),
              (Texts{"2! 0,0 4,0", "2! 0,0;0 4,0;0", "2! 0,0,1 4,0,2", "-1"}));
    // Both ends carry the bulge of the quarter circle, tan(90° / 4) = 0.414214. The tiny x is 10 *
    // cos(pi / 2) with pi rounded.
    EXPECT_EQ(Read(AcDbArc({0, 0, 0}, 10, 0, std::numbers::pi / 2)),
              (Texts{"-1", "2 10,0;0.414214 6.12323e-16,10;0.414214", "-1", "-1"}));
    EXPECT_EQ(Read(AcDbCircle({0, 0, 0}, 10)), Texts(4, "-1"));
}

// Bent to a curve, a polyline of the older kinds holds the user's vertices and those of the curve.
TEST_F(ReadEntities, WithoutThoseOfACurveLaidThroughThem) {
    const std::vector<PolylineVertex> vertices{{{1, 0, 5}, 0.5, VertexKind::Simple},
                                               {{2, 0, 5}, 0.5, VertexKind::SplineControl},
                                               {{3, 0, 5}, 0, VertexKind::SplineFit},
                                               {{4, 0, 5}, 0, VertexKind::CurveFit}};
    AcDb2dPolyline plane;
    plane.setVertices(vertices);
    // Must win over the 5 in the vertices. The first three readers take the simple and the control
    // vertex; the last drops the control vertex and takes the two fitted ones.
    plane.setElevation(9);
    // With heights, for an axis or the ground, it is read as it is drawn.
    EXPECT_EQ(Read(plane),
              (Texts{"2 1,0 2,0", "2 1,0;0.5 2,0;0.5", "2 1,0,9 2,0,9", "3 1,0,9;0.5 3,0,9;0 4,0,9;0"}));
    AcDb3dPolyline spatial;
    spatial.setVertices(vertices);
    // Here the vertices' own height of 5 counts and bulges are dropped. The control vertex is left
    // out by all four readers, and only the last adds the spline's fitted one.
    EXPECT_EQ(Read(spatial), (Texts{"1! 1,0", "1! 1,0;0", "1! 1,0,5", "2! 1,0,5;0 3,0,5;0"}));
}

}  // namespace
