/*
 * Draws polylines in a road's cross-section, turns them into elements, and checks that these keep
 * their proper place when the road, the ground or a neighbour changes. Many tests hold a lambda
 * that works out an outline from the lines of the section as they are at the moment: it is called
 * once to draw the element and again, after the change and the recalculation, for what is
 * expected. The guards between make sure that the change really moved something. Further tests
 * look at the problems reported for elements that ended up in the wrong place, and at the commands
 * that update, replace and complete an element.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/sections/SectionProblems.h"
#include "tests/SameLine.h"
#include "tests/xsedit/DrawnRiver.h"
#include "tests/xsedit/DrawnSections.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementDrawing.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/polylines/PolylineCommands.h"
#include "xsedit/polylines/PolylineJoining.h"

#include <gmock/gmock.h>

#include <map>

using testing::HasSubstr;
using enum PointKind;

namespace {

// The section at 40 is the one worked on. The helpers that take no name, such as Wall, WallPoints
// and MoveVertex, look for the type ZID, which is also what MakeWall uses by default; a test that
// draws several elements has to name them and read them by name.
class PolylineElements : public testing::Test, public DrawnSite {
protected:
    PolylineElements() : DrawnSite({40}) { GetGraphicalInterface().ZoomWindow({0, 0}, {5, 5}); }

    // Goes through the same command as a user: a pick of the ground tells the section, then come
    // the polyline, the type and an empty answer for the prompt after it. The answer about the
    // colour has to be set before Ask, which runs the command to its end. The places are offsets
    // and heights in the section.
    void MakeWall(const AcGePoint2dArray& places, const char* type = "ZID") {
        AnswerColour(1);
        Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), DrawPolyline(places), type, "");
    }
    // Takes the wall over after `change` has worked on its polyline.
    void Update(const std::function<void(AcDbPolyline&)>& change) {
        const AcDbObjectId drawn = EntityOf(40, "ZID");
        // The opened polyline is a temporary and is let go at the end of this statement, so it is
        // no longer open for writing when the command below reads it.
        change(*Opened<AcDbPolyline>(drawn, OpenMode::Write));
        Ask(UpdateFromPolylineCommand, drawn, "");
    }
    // The index counts the vertices from 0, while the ids that WallPoints gives begin at 1. Vertex
    // 1 of a newly drawn wall is therefore point 2.
    void MoveVertex(int index, double offset, double height) {
        Update([&](AcDbPolyline& line) { line.setPointAt(index, At(40, offset, height).plan()); });
    }

    // Under the embankment from toe to toe, with its short sides along the slopes, and with these corners of
    // its bottom and top between them.
    AcGePoint2dArray Blanket(double thickness, const AcGePoint2dArray& bottom = {},
                             const AcGePoint2dArray& top = {}) const {
        // The short sides go 2 inwards for 1 up, so a thickness of 0.3 puts the upper corners 0.6
        // inside the toes. The outline runs once around and closes on the left toe, which is why
        // the corners in bottom must come from left to right and those in top from right to left.
        const AcGePoint2d left = Points(40, "BREZINA_NASIP_LEVO").back(),
                          right = Points(40, "BREZINA_NASIP_DESNO").back();
        AcGePoint2dArray corners{left};
        corners.insert(corners.end(), bottom.begin(), bottom.end());
        corners.insert(corners.end(), {right, {right.x - 2 * thickness, right.y + thickness}});
        corners.insert(corners.end(), top.begin(), top.end());
        corners.insert(corners.end(), {{left.x + 2 * thickness, left.y + thickness}, left});
        return corners;
    }
    void TypeLength(int corner, const char* length) {
        // The corner is an index along the line and has to be turned into the point's id for the
        // marker, since the two differ, at the latest once a point has been inserted.
        Ask(EditElementPointsCommand, Pick(40, "ZID"),
            Marker(40, "ZID", Element(40, "ZID")->GetPointAt(corner)->GetId()), length, "", "");
    }
    // Around the axis, where it stays at 100.
    void LetGroundFall() {
        // One higher at 20 on the right and one lower at 20 on the left is a fall of 5 percent to
        // the left, with 100 in the middle.
        SectionAt(40).SetTerrainPoints({SurveyPoint({40, 20, 101}), SurveyPoint({40, -20, 99})});
        Road().RecalcPrecniAll();
    }

    // In percent from left to right, around the section at 40.
    void GiveOneFall(double percent) {
        c_RuRdPrSkloniOdsek section;
        // The same value at both stations, so the section between them gets just that fall and
        // nothing in between.
        for (const double stac : {20, 60})
            section.AddTocka({{nullptr, RelativeKind::Station, stac}, percent});
        Road().ChangePrSkloniOdseki()->AddOdsek(section);
        Road().RecalcPrecniAll();
    }

    // Around the section at 40 the road falls to one side.
    void GiveCrownElsewhere() {
        // The crown is given to the curve first, and a one-sided fall of 4 percent is then laid
        // over it. Tests bring the crown out by clearing the stretches that GiveOneFall adds,
        // followed by a recalculation.
        c_RuRdPrecniSklonKrivina crown = TypedCrossFall(2.5);
        crown.roofAfter = true;
        crown.slopeAfter = 2.5;
        Road().SetPrecniSklonKrivine(&Curve(0), crown);
        GiveOneFall(4);
        Redraw();
    }

    using Definitions = std::vector<std::pair<int, PointKind>>;
    // In the order along the line, which isn't that of the ids once a vertex was put in between: a
    // fourth point before the last gives 1, 2, 4, 3.
    Definitions WallPoints() const {
        Definitions points;
        for (const auto& point : Element(40, "ZID")->GetActivePointArray())
            points.emplace_back(point->GetId(), point->GetKind());
        return points;
    }
    AcGePoint2dArray Wall() const { return Points(40, "ZID"); }
    static bool Exists(const AcDbObjectId& id) { return bool(Opened<AcDbEntity>(id)); }
};

}  // namespace

TEST(JoinPolylines, PutsTheAdditionWhereItMeetsTheLine) {
    const AcGePoint2d a{0, 0}, b{1, 0}, c{2, 0}, d{3, 0}, x{1, 5}, y{2, 5};
    // An addition that meets the line with both its ends takes the place of the stretch between
    // them, whichever way it was drawn: d, x, b in a, b, c, d gives a, b, x, d. One that meets it
    // with a single end lengthens it there, or at an inner vertex replaces the rest: x, y, b on a,
    // b, c gives a, b, y, x, and c is gone. Closed lines begin and end with a.
    const struct {
        AcGePoint2dArray line, addition, joined;
    } cases[] = {
        {{a, b, c, d}, {b, x, y, c}, {a, b, x, y, c, d}},
        {{a, b, c, d}, {d, x, b}, {a, b, x, d}},
        {{a, b, c}, {c, x, y}, {a, b, c, x, y}},
        {{a, b, c}, {x, y, b}, {a, b, y, x}},
        {{a, b, c}, {a, x, y}, {y, x, a, b, c}},
        {{a, b, c}, {y, x, a}, {y, x, a, b, c}},
        {{a, b, c}, {x, c, y}, {a, b}},
        {{a, b, x, a}, {a, y, c, a}, {a, y, c, a}},
        {{a, b, x, a}, {b, y, x}, {a, b, y, x, a}},
        {{a, b, x, a}, {a, y, b}, {a, y, b, x, a}},
        {{a, b}, {x, y}, {}},
    };
    for (const auto& one : cases) {
        // Stays empty when nothing could be joined, as the last row expects, where the two lines
        // have no vertex in common.
        AcGePoint2dArray found;
        if (const auto joined =
                JoinPolylines(*NewPolylineThrough(one.line), *NewPolylineThrough(one.addition)))
            for (const auto& vertex : joined->vertices()) found.push_back(vertex.point);
        EXPECT_TRUE(SameLine(found, one.joined)) << "case " << &one - cases;
    }
}

TEST_F(PolylineElements, AMovedVertexMovesItsPointAloneAndTheTiesHold) {
    const AcGePoint2d edge = Points(40, "BANKINA_DESNO").back();
    MakeWall({edge, {12, 103}, {14, 103}, {15, 100}});
    // The last corner lies on the ground at 100 and is therefore an intersection; the others are
    // steps from something. The kinds are compared again after the moves, since a moved vertex
    // mustn't turn its point into a fixed one.
    const Definitions tied{{1, Vector}, {2, Vector}, {3, Vector}, {4, Intersection}};
    EXPECT_EQ(WallPoints(), tied);

    MoveVertex(1, 11, 104);
    EXPECT_TRUE(SameLine(Wall(), {edge, {11, 104}, {14, 103}, {15, 100}}));
    MoveVertex(2, 15, 102.5);
    EXPECT_TRUE(SameLine(Wall(), {edge, {11, 104}, {15, 102.5}, {15, 100}}));
    EXPECT_EQ(WallPoints(), tied);

    // The height is absolute. The grade line was at 102, so what hangs on the road goes up by 1,
    // moved corners included, while the foot stays on the ground at 100.
    RaiseGradeLine(103);
    EXPECT_TRUE(SameLine(Wall(), {{edge.x, edge.y + 1}, {11, 105}, {15, 103.5}, {15, 100}}));
}

TEST_F(PolylineElements, AWallFollowsTheShoulderFromWhicheverEndItWasDrawn) {
    const AcGePoint2d edge = Points(40, "BANKINA_DESNO").back();
    const AcGePoint2d outer{edge.x + 1, edge.y}, foot{edge.x + 1, edge.y - 1};
    MakeWall({edge, outer, foot}, "OD BANKINE");
    // The same three corners in the opposite order: this wall begins in the air beside the road
    // and reaches the shoulder with its last corner. It must still move as the other one does.
    MakeWall({foot, outer, edge}, "OD PETE");
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    Road().RecalcPrecniAll();
    AcGePoint2dArray fromFoot = Points(40, "OD PETE");
    std::ranges::reverse(fromFoot);
    // Two walls that had both stayed behind would be alike too, so this makes sure that the
    // shoulder has moved away from where they were drawn.
    EXPECT_FALSE(fromFoot.front().isEqualTo(edge));
    EXPECT_TRUE(SameLine(fromFoot, Points(40, "OD BANKINE")));
}

TEST_F(PolylineElements, AWallBegunOnASlopeGoesWithItAndStandsOnIt) {
    const AcGePoint2dArray slope = Points(40, "BREZINA_NASIP_DESNO");
    const AcGePoint2d top = slope.front(), end = slope.back();
    // Both feet lie on the slope near its toe, at 20 and 10 percent of the way back up, so the
    // left one is the higher.
    const AcGePoint2d left = end + (top - end) * 0.2, right = end + (top - end) * 0.1;
    MakeWall({left, {left.x, 103}, {right.x, 103}, right});

    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    Road().RecalcPrecniAll();
    // The way that the slope's upper end has gone. With the same slope and height the whole line
    // is shifted by it, and so both feet are.
    const AcGeVector2d outwards = Points(40, "BREZINA_NASIP_DESNO").front() - top;
    EXPECT_GT(outwards.x, 0.4);
    EXPECT_TRUE(SameLine({Wall().front(), Wall().back()}, {left + outwards, right + outwards}));

    // Then the slope ends before them, on the ground.
    RaiseGradeLine(101);
    Road().RecalcPrecniAll();
    // With the road at 101 the embankment is lower and its slope ends nearer to the road than the
    // feet stand. They keep their offsets and drop to the ground at 100.
    EXPECT_TRUE(
        SameLine({Wall().front(), Wall().back()}, {{left.x + outwards.x, 100}, {right.x + outwards.x, 100}}));
}

// An embankment's platform stays level, and the web under a bridge's deck as thick.
TEST_F(PolylineElements, ABodyPutOnTwoPointsChangesOnlyAlongThem) {
    const auto at = [&](const char* line, bool isEnd) {
        const AcGePoint2dArray points = Points(40, line);
        return isEnd ? points.back() : points.front();
    };
    const auto findPoints = [&] {
        // The order has to be that of the enum below, whose values serve as indexes into this
        // array.
        return AcGePoint2dArray{at("BREZINA_NASIP_DESNO", false), at("BREZINA_NASIP_DESNO", true),
                                std::ranges::min(Points(40, "ASFALT"), {}, &AcGePoint2d::x),
                                std::ranges::max(Points(40, "ASFALT"), {}, &AcGePoint2d::x)};
    };
    enum { Top, Foot, Left, Right };
    struct Corner {
        int goesWith;
        AcGeVector2d from;
    };
    // Each corner is given as a step from one of the four points. So when the points move apart,
    // the platform's top stays level and 3 wide, and the web stays 0.5 thick and 3 to 3.5 inside
    // the right edge; the sides that join corners of different points take up the change.
    const struct {
        const char* name;
        std::vector<Corner> corners;
    } cases[] = {
        {"PLATFORM", {{Top, {0, 0}}, {Top, {3, 0}}, {Foot, {2.5, 0.2}}, {Foot, {0, 0}}, {Top, {0, 0}}}},
        {"DECK",
         {{Left, {0, 0}},
          {Right, {0, 0}},
          {Right, {0, -0.6}},
          {Right, {-3, -0.6}},
          {Right, {-3, -1.6}},
          {Right, {-3.5, -1.6}},
          {Right, {-3.5, -0.6}},
          {Left, {0, -0.6}},
          {Left, {0, 0}}}},
    };
    // Reads the points anew at every call. Before the change it gives what is drawn, after it what
    // is expected, so the drawing has to be finished before the road is touched.
    const auto expected = [&](const auto& one) {
        AcGePoint2dArray outline;
        for (const Corner& corner : one.corners)
            outline.push_back(findPoints()[corner.goesWith] + corner.from);
        return outline;
    };
    for (const auto& one : cases) MakeWall(expected(one), one.name);
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    RaiseGradeLine(103);
    Road().RecalcPrecniAll();
    for (const auto& one : cases) EXPECT_TRUE(SameLine(Points(40, one.name), expected(one))) << one.name;
}

// Each ends somewhere else beside the corners of the base course, and is drawn from another corner.
TEST_F(PolylineElements, ALayerUnderTheBaseCourseStaysThereAndAsThickWhereTheRoadFallsOtherwise) {
    constexpr double Thickness = 0.3, Wider = 0.5;
    // Zero on the underside of the base course and negative beneath it. For a place at height 0
    // the result is the line's height with its sign turned, which is how the corners below are put
    // on the line.
    const auto over = [&](const AcGePoint2d& place) { return *HeightOverPath(Points(40, "TAMPON"), place); };
    const double edge = Points(40, "ASFALT").back().x;
    const struct {
        const char* name;
        double left, right;
        int begin;
        // Each half gets wider by 0.5, so an end on the left goes that much to the left and one on
        // the right to the right, whether it lay at the edge or 0.4 or 0.6 beyond it.
        double leftLater, rightLater;  // on the wider road
    } cases[] = {
        {"FROM ITS TOP LEFT", -edge - 0.4, edge + 0.6, 0, -edge - 0.4 - Wider, edge + 0.6 + Wider},
        {"FROM ITS BOTTOM RIGHT", -edge - 0.4, edge + 0.6, 2, -edge - 0.4 - Wider, edge + 0.6 + Wider},
        {"FROM THE EDGE", -edge, edge + 0.6, 1, -edge - Wider, edge + 0.6 + Wider},
    };
    for (const auto& one : cases) {
        AcGePoint2dArray corners;
        for (const double x : {one.left, one.right}) corners.push_back({x, -over({x, 0})});
        // The lower corners are made from the upper ones in reverse, right before left. That way
        // the outline goes around the layer and doesn't cross itself.
        for (const int i : {1, 0}) corners.push_back(corners[i] - AcGeVector2d(0, Thickness));
        std::ranges::rotate(corners, corners.begin() + one.begin);
        corners.push_back(corners.front());
        MakeWall(corners, one.name);
    }
    const double before = over({edge, 0}) - over({-edge, 0});
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth,
                                         Road().GetNastavitve().GetDouble(Setting::LaneWidth) + Wider);
    Road().RecalcPrecniAll();
    // The difference in height between the edges must have changed its sign. If the road still
    // fell to the same side, the checks below would prove little.
    ASSERT_LT(before * (over({edge, 0}) - over({-edge, 0})), 0);
    for (const auto& one : cases) {
        const AcGePoint2dArray now = Points(40, one.name);
        ASSERT_EQ(now.size(), 5) << one.name;
        for (int i = 0; i < 5; ++i) {
            // Undoes the rotation. Counted from the top left, corners 0 and 1 are the upper ones
            // and 0 and 3 the left ones; drawn from the bottom right, with begin 2, point 0 of the
            // element is corner 2.
            const int corner = (i + one.begin) % 4;
            const bool isLeft = corner == 0 || corner == 3;
            EXPECT_NEAR(now[i].x, isLeft ? one.leftLater : one.rightLater, 1e-6) << one.name << ' ' << i;
            EXPECT_NEAR(over(now[i]), corner < 2 ? 0 : -Thickness, 1e-6) << one.name << ' ' << i;
        }
    }
}

// What ends at one edge goes aside with that, and what ends at both gets wider with the road. Each is drawn a
// little narrower and deeper than the one before, since it would hang on that one's corners.
TEST_F(PolylineElements, ALayerInTheRoadStaysAsDeepAndAsThickFromWhicheverCornerItWasDrawn) {
    constexpr double Thickness = 0.1, Wider = 0.5;
    const double edge = Points(40, "ASFALT").back().x;
    // The last two numbers tell what holds each end. The patch between 0.5 and 2 stays, the lane
    // goes aside as a whole with the right edge, the courses that reach both edges grow by 0.5 on
    // each side, and the half keeps its end at the axis.
    const struct Layer {
        std::string name;
        double left, right, depth;
        double leftAside, rightAside;  // on the wider road
    } layers[] = {{"PATCH", 0.5, 2, 0, 0, 0},
                  {"LANE", edge - 2, edge, 0, Wider, Wider},
                  {"BINDER", -edge, edge, 0.06, -Wider, Wider},
                  {"STABILISED", -edge + 0.1, edge + 0.4, 0.35, -Wider, Wider},
                  {"HALF", 0, edge, 0.55, 0, Wider},
                  {"EXCHANGE", -edge, edge, 1.2, -Wider, Wider}};
    const auto nameOf = [](const Layer& layer, int order) { return layer.name + std::to_string(order); };
    const auto cornersOf = [&](const Layer& layer, int order, bool isWider) {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        // The surface is taken as one straight line from edge to edge, so the height at an offset
        // x follows from the left end and this fall.
        const double fall = (surface.back().y - surface.front().y) / (surface.back().x - surface.front().x);
        // Order 3 is 3 cm narrower at each end than order 0 and 9 mm deeper. A layer at depth 0
        // isn't put deeper, because it has to stay on the surface.
        const double narrower = 0.01 * order, deeper = layer.depth > 0 ? 0.003 * order : 0;
        AcGePoint2dArray corners;
        for (const double x : {layer.left + narrower + isWider * layer.leftAside,
                               layer.right - narrower + isWider * layer.rightAside})
            corners.push_back({x, surface.front().y + fall * (x - surface.front().x) - layer.depth - deeper});
        for (const int i : {1, 0}) corners.push_back(corners[i] - AcGeVector2d(0, Thickness + 0.004 * order));
        // Every other order also runs the opposite way around, so not just the four starting
        // corners are tried but both directions.
        if (order % 2 == 1) std::ranges::reverse(corners);
        std::ranges::rotate(corners, corners.begin() + order);
        corners.push_back(corners.front());
        return corners;
    };
    const auto forEach = [&](const auto& check) {
        for (const Layer& layer : layers)
            for (int order = 0; order < 4; ++order) check(layer, order);
    };
    // All 24 are drawn before the road is changed once, so they lie in the section together and
    // could hang on one another's corners by mistake.
    forEach([&](const Layer& layer, int order) {
        MakeWall(cornersOf(layer, order, false), nameOf(layer, order).c_str());
    });
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth,
                                         Road().GetNastavitve().GetDouble(Setting::LaneWidth) + Wider);
    Road().RecalcPrecniAll();
    forEach([&](const Layer& layer, int order) {
        const std::string name = nameOf(layer, order);
        EXPECT_TRUE(SameLine(Points(40, name), cornersOf(layer, order, true))) << name;
    });
}

TEST_F(PolylineElements, ALayerFromBehindTheCrownToAnEdgeGetsWiderWithThatAndStaysAtTheCrown) {
    // The corners at -2 and 0 have fixed offsets, and the right end is read from the surface as it
    // is. Compared after the lane has got wider, the layer must have grown on the right alone,
    // with its depths of 0.3 and 0.5 under the surface kept at each of the corners.
    const auto layer = [&] {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        const double edge = surface.back().x;
        AcGePoint2dArray corners;
        for (const auto& [x, depth] : {std::pair(-2.0, 0.3),
                                       {0.0, 0.3},
                                       {edge, 0.3},
                                       {edge, 0.5},
                                       {0.0, 0.5},
                                       {-2.0, 0.5},
                                       {-2.0, 0.3}})
            corners.emplace_back(x, -*HeightOverPath(surface, {x, 0}) - depth);
        return corners;
    };
    MakeWall(layer());
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 5);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Wall(), layer()));
}

TEST_F(PolylineElements, TheLowerPartOfTheBaseCourseReachesItsUndersideAlsoWhereTheRoadFallsOtherwise) {
    const auto layer = [&] {
        // The upper corners keep 0.4 under the asphalt, the lower ones lie on the underside of the
        // base course. The thickness between is whatever the two lines leave, so it can't be
        // expected to stay the same when the fall changes.
        const auto cornerOn = [&](const char* line, double x, double depth) {
            return AcGePoint2d(x, -*HeightOverPath(Points(40, line), {x, 0}) - depth);
        };
        const double end = Points(40, "ASFALT").back().x - 0.1;
        return AcGePoint2dArray{cornerOn("ASFALT", -end, 0.4), cornerOn("ASFALT", end, 0.4),
                                cornerOn("TAMPON", end, 0), cornerOn("TAMPON", -end, 0),
                                cornerOn("ASFALT", -end, 0.4)};
    };
    MakeWall(layer());
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Wall(), layer()));
}

// Where the road falls as steeply as a formation does at least, the two are parallel.
TEST_F(PolylineElements, ABaseCourseDrawnWhereTheRoadIsSteepReachesItsUndersideElsewhere) {
    const auto layer = [&] {
        AcGePoint2dArray corners;
        const double end = Points(40, "ASFALT").back().x - 0.2;
        for (const auto& [line, x] :
             {std::pair("ASFALTD3", -end), {"ASFALTD3", end}, {"TAMPON", end}, {"TAMPON", -end}})
            corners.emplace_back(x, -*HeightOverPath(Points(40, line), {x, 0}));
        corners.push_back(corners.front());
        return corners;
    };
    // At 6 percent the surface and the underside are parallel, and the shape alone doesn't tell
    // which of them the lower corners belong to. The fall of 2.5 percent afterwards parts the two
    // lines and shows whether the right one was chosen.
    GiveOneFall(6);
    Redraw();
    MakeWall(layer());
    GiveOneFall(2.5);
    EXPECT_TRUE(SameLine(Wall(), layer()));
}

// The second one lies under the first, and hangs on its corners.
TEST_F(PolylineElements, LayersDrawnWhereTheRoadHasNoCrownHaveItElsewhere) {
    GiveCrownElsewhere();
    const auto cornersAt = [&](double top, double bottom) {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        const double end = surface.back().x - 0.1;
        AcGePoint2dArray corners;
        for (const auto& [x, depth] : {std::pair(-end, top),
                                       {0.0, top},
                                       {end, top},
                                       {end, bottom},
                                       {0.0, bottom},
                                       {-end, bottom},
                                       {-end, top}})
            corners.emplace_back(x, -*HeightOverPath(surface, {x, 0}) - depth);
        return corners;
    };
    const struct {
        const char* name;
        double top, bottom;
    } layers[] = {{"FIRST", 0.3, 0.4}, {"SECOND", 0.4, 0.55}};
    for (const auto& one : layers) {
        AcGePoint2dArray drawn = cornersAt(one.top, one.bottom);
        // Under a single fall these corners lie on the straight line between the ends, and a user
        // wouldn't click them. They can be found by comparing with 0 exactly, since their offset
        // is written as 0 above. What is expected later has them again.
        std::erase_if(drawn, [](const AcGePoint2d& corner) { return corner.x == 0; });
        MakeWall(drawn, one.name);
    }
    // Without these stretches the curve's own crossfall applies, which has a crown.
    Road().ChangePrSkloniOdseki()->clear();
    Road().RecalcPrecniAll();
    // Makes sure that the surface really has a corner higher than its right edge now, as otherwise
    // layers without a crown would pass as well.
    ASSERT_GT(Points(40, "ASFALT")[3].y, Points(40, "ASFALT").back().y);
    for (const auto& one : layers)
        EXPECT_TRUE(SameLine(Points(40, one.name), cornersAt(one.top, one.bottom))) << one.name;
}

// Its crown lies on that of the asphalt, or of another layer, whether it was drawn with it or in a bend.
TEST_F(PolylineElements, ALayerRightUnderTheAsphaltStaysEvenWhereOneOfThemGetsThickerOrDeeper) {
    constexpr double Thickness = 0.2;
    // Without hasCrown the two corners at the axis are left out, as for a layer that is drawn
    // where the road falls to one side. After the crown is back, both layers are expected with it.
    const auto layer = [&](double end, double depth, bool hasCrown) {
        AcGePoint2dArray corners;
        for (const auto& [x, down] : {std::pair(-end, depth),
                                      {0.0, depth},
                                      {end, depth},
                                      {end, depth + Thickness},
                                      {0.0, depth + Thickness},
                                      {-end, depth + Thickness},
                                      {-end, depth}})
            if (x != 0 || hasCrown)
                corners.emplace_back(x, -*HeightOverPath(Points(40, "ASFALT"), {x, 0}) - down);
        return corners;
    };
    const struct {
        const char* name;
        double end;
    } layers[] = {{"CLICKED", 2}, {"IN_BEND", 2.5}};
    MakeWall(layer(layers[0].end, 0.15, true), layers[0].name);
    GiveCrownElsewhere();
    MakeWall(layer(layers[1].end, 0.15, false), layers[1].name);
    Road().ChangePrSkloniOdseki()->clear();
    // The first course of asphalt becomes 0.1 thick while the layers lie at 0.15. They are
    // expected at the same depth under the surface as before, not pushed down by the thicker
    // course.
    SetConstant({ParameterFolder::Road, ParameterFolder::General, ParameterFolder::Asphalt},
                Parameter::AsphaltThickness1, 0.1);
    Road().RecalcPrecniAll();
    Redraw();
    for (const auto& [name, end] : layers) {
        EXPECT_TRUE(SameLine(Points(40, name), layer(end, 0.15, true))) << name;
        // A new length at the first upper corner moves the whole layer to 0.25 and leaves it 0.2
        // thick. The other layer was drawn at the same depth, and the check at the start of the
        // next round shows that it stays at 0.15 meanwhile.
        Ask(EditElementPointsCommand, Pick(40, name),
            Marker(40, name, Element(40, name)->GetPointAt(0)->GetId()), "0.25", "", "");
        EXPECT_TRUE(SameLine(Points(40, name), layer(end, 0.25, true))) << name << Output();
    }
}

TEST_F(PolylineElements, ALayerEndsWithTheBaseCourseAlsoWhereOneCornerLiesOnNoPointOfThat) {
    const auto setSidewalks = [&](int has) {
        for (const ParameterFolder side : {ParameterFolder::Left, ParameterFolder::Right})
            SetConstant({ParameterFolder::Road, side, ParameterFolder::DrainageMode}, Parameter::HasSidewalk,
                        has);
        Road().RecalcPrecniAll();
        Redraw();
    };
    // The offsets of the outermost corners on either side, whichever way the line runs.
    const auto ends = [&](const char* line) {
        const auto [left, right] = std::ranges::minmax(Points(40, line), {}, &AcGePoint2d::x);
        return std::pair(left.x, right.x);
    };
    setSidewalks(0);
    const auto [left, right] = ends("TAMPON");
    AcGePoint2dArray corners;
    // The corner at -1.5 lies on the underside between its corners, and the lower side has none to
    // match it. It mustn't keep the layer from following the base course at its ends.
    for (const auto& [x, down] : {std::pair(left, 0.0),
                                  {-1.5, 0.0},
                                  {0.0, 0.0},
                                  {right, 0.0},
                                  {right, 0.3},
                                  {0.0, 0.3},
                                  {left, 0.3},
                                  {left, 0.0}})
        corners.emplace_back(x, -*HeightOverPath(Points(40, "TAMPON"), {x, 0}) - down);
    MakeWall(corners);
    setSidewalks(1);
    const auto [wideLeft, wideRight] = ends("TAMPON");
    // The sidewalks must have made the base course wider by more than 0.5, or a layer that stayed
    // as it was could pass.
    ASSERT_GT(wideRight, right + 0.5);
    EXPECT_NEAR(ends("ZID").first, wideLeft, 0.001);
    EXPECT_NEAR(ends("ZID").second, wideRight, 0.001);
}

// Its upper corners are those of the asphalt's first layer, and the lower ones lie on the faces of the next.
TEST_F(PolylineElements, ABinderCourseHangsOnTheAsphaltAndEndsAtItsFacesElsewhereToo) {
    for (const ParameterFolder side : {ParameterFolder::Left, ParameterFolder::Right})
        SetConstant({ParameterFolder::Road, side, ParameterFolder::DrainageMode}, Parameter::HasSidewalk, 0);
    Road().RecalcPrecniAll();
    Redraw();
    // The ends lie right under the asphalt's edges, 0.05 and 0.11 deep. The heights are taken from
    // the edges and not from the axis, so the outline tilts with the surface when the fall
    // changes.
    const auto binder = [&] {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        const AcGePoint2d &left = surface.front(), &right = surface.back();
        return AcGePoint2dArray{{left.x, left.y - 0.05},
                                {right.x, right.y - 0.05},
                                {right.x, right.y - 0.11},
                                {left.x, left.y - 0.11},
                                {left.x, left.y - 0.05}};
    };
    MakeWall(binder());
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Wall(), binder()));
}

TEST_F(PolylineElements, AMovedCornerOfASlabInTheAsphaltFollowsThatAsTheOthersDo) {
    const auto heightOf = [&](double x) { return -*HeightOverPath(Points(40, "ASFALT"), {x, 0}); };
    // The depth applies to the lower right corner alone; the lower left one is 0.1 deep in both
    // shapes.
    const auto slab = [&](double depth) {
        const AcGePoint2d left{0.5, heightOf(0.5)}, right{2, heightOf(2)};
        return AcGePoint2dArray{left, right, {2, right.y - depth}, {0.5, left.y - 0.1}, left};
    };
    MakeWall(slab(0.1));
    // Puts the corner at 0.2 under the surface. When the fall changes afterwards, it has to keep
    // this depth and not the height to which it was moved.
    MoveVertex(2, 2, heightOf(2) - 0.2);
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Wall(), slab(0.2)));
}

TEST_F(PolylineElements, ALayerGetsThickerAndDeeperFromEdgeToEdge) {
    constexpr double Depth = 0.2, Thickness = 0.3, More = 0.1;
    const AcGePoint2dArray surface = Points(40, "ASFALT");
    const auto layer = [&](double top, double bottom) {
        const AcGePoint2d &left = surface.front(), &right = surface.back();
        return AcGePoint2dArray{{left.x, left.y - top},
                                {right.x, right.y - top},
                                {right.x, right.y - bottom},
                                {left.x, left.y - bottom},
                                {left.x, left.y - top}};
    };
    MakeWall(layer(Depth, Depth + Thickness));
    // The index is that of the outline: 0 and 1 are the upper corners, 2 and 3 the lower ones.
    // to_string writes six decimals, which is exact enough for the lengths used here.
    const auto type = [&](int corner, double length) {
        Ask(EditElementPointsCommand, Pick(40, "ZID"),
            Marker(40, "ZID", Element(40, "ZID")->GetPointAt(corner)->GetId()), std::to_string(length), "",
            "");
    };
    // At a lower corner the length is the thickness. Whichever of the two gets it, the other one
    // must go along, or the layer would be a wedge. It is then set back, so the next round starts
    // from the same shape.
    for (const int lower : {2, 3}) {
        type(lower, Thickness + More);
        EXPECT_TRUE(SameLine(Wall(), layer(Depth, Depth + Thickness + More)));
        type(lower, Thickness);
    }
    // At an upper corner the length is the depth under the surface. The layer goes down as a
    // whole: from 0.2 to 0.3 at its top, and so from 0.5 to 0.6 at its bottom.
    for (const int upper : {0, 1}) {
        type(upper, Depth + More);
        EXPECT_TRUE(SameLine(Wall(), layer(Depth + More, Depth + More + Thickness)));
        type(upper, Depth);
    }
    EXPECT_TRUE(SameLine(Wall(), layer(Depth, Depth + Thickness)));
}

// Also where another line happens to pass one of its lower corners.
TEST_F(PolylineElements, ALayerOnTheRoadsOwnCornersGetsThickerAsAWhole) {
    const AcGePoint2dArray surface = Points(40, "ASFALT");
    const AcGePoint2d &left = surface.front(), &right = surface.back(), axis = left + (right - left) * 0.5;
    const auto under = [](const AcGePoint2d& top, double depth) { return AcGePoint2d(top.x, top.y - depth); };
    const auto layer = [&](double thickness) {
        return AcGePoint2dArray{
            left, axis, right, under(right, thickness), under(axis, thickness), under(left, thickness), left};
    };
    const auto type = [&](int lower, double thickness) {
        Ask(EditElementPointsCommand, Pick(40, "ZID"),
            Marker(40, "ZID", Element(40, "ZID")->GetPointAt(lower)->GetId()), std::to_string(thickness), "",
            "");
    };
    // This line passes the asphalt's left edge halfway, at 0.2 under it, which is just where the
    // layer drawn next has its lower left corner. That corner must still count as one of the
    // layer's bottom.
    MakeWall({{left.x - 0.05, left.y}, {left.x + 0.05, left.y - 0.4}}, "SKALA");
    MakeWall(layer(0.2));
    // Corner 3 is at the right edge, 4 at the axis and 5 at the left edge. The changes build on
    // one another, and 0.02 in between makes the layer nearly vanish before it grows again.
    for (const auto& [lower, thickness] : {std::pair(4, 0.3), {3, 0.4}, {5, 0.02}, {3, 0.5}}) {
        type(lower, thickness);
        EXPECT_TRUE(SameLine(Wall(), layer(thickness))) << Output();
    }
    // With a step in its bottom, only the part up to that gets as deep as it is there.
    const AcGePoint2d amid = left + (right - left) * 0.7;
    // Both are inserted before the corner at the axis, which is number 4 at first and 5 after the
    // first insertion. The bottom then runs from the right edge to 0.8, jumps up to 0.5 at the
    // same offset, and goes on level to the left.
    for (const double depth : {0.8, 0.5}) {
        const AcGePoint2d step = under(amid, depth);
        Ask(EditElementPointsCommand, Pick(40, "ZID"), "Insert",
            Marker(40, "ZID", Element(40, "ZID")->GetPointAt(depth == 0.8 ? 4 : 5)->GetId()),
            At(40, step.x, step.y), "", "");
    }
    // The bottom at the right edge goes from 0.5 to 0.8, as deep as the step beside it. The
    // corners beyond the step stay at 0.5.
    type(3, 0.8);
    AcGePoint2dArray stepped = layer(0.5);
    stepped[3] = under(right, 0.8);
    stepped.insert(stepped.begin() + 4, {under(amid, 0.8), under(amid, 0.5)});
    EXPECT_TRUE(SameLine(Wall(), stepped)) << Output();
}

// From whichever corner it was drawn, where the embankment gets higher, and so wider.
TEST_F(PolylineElements, AnExchangeUpToTheToeGoesWithThatAtItsOuterEndAlone) {
    // The two corners at offset 1 are fixed, the other two are read from the toe as it is. A
    // higher embankment reaches farther out, so the exchange gets longer at that end alone.
    const auto exchange = [&](int first) {
        const AcGePoint2d toe = Points(40, "BREZINA_NASIP_DESNO").back();
        AcGePoint2dArray corners{{1, 100}, toe, {toe.x, toe.y - 0.6}, {1, 99.4}};
        // Gives each of the four elements another first corner. The first point is the one tied to
        // something outside the element, so the toe is once the start and otherwise reached on the
        // way.
        std::ranges::rotate(corners, corners.begin() + first);
        corners.push_back(corners.front());
        return corners;
    };
    const char* const names[] = {"EXCHANGE 1", "EXCHANGE 2", "EXCHANGE 3", "EXCHANGE 4"};
    for (int first = 0; first < 4; ++first) MakeWall(exchange(first), names[first]);
    RaiseGradeLine(104);
    for (int first = 0; first < 4; ++first)
        EXPECT_TRUE(SameLine(Points(40, names[first]), exchange(first))) << first;
}

TEST_F(PolylineElements, ABlanketUnderAnEmbankmentReachesFromToeToToe) {
    MakeWall(Blanket(0.3));
    RaiseGradeLine(104);
    EXPECT_TRUE(SameLine(Wall(), Blanket(0.3)));
    // At either end, the length of its side along the slope makes it thicker as a whole.
    for (const auto& [upper, thickness, length] :
         {std::tuple(2, 0.4, "0.894427191"), {3, 0.2, "0.4472135955"}}) {
        // The side goes 2 aside and 1 up, so its length is the thickness times the root of 5: 0.4
        // gives 0.894427191 and 0.2 gives 0.4472135955. Corner 2 is the upper right one and corner
        // 3 the upper left one.
        TypeLength(upper, length);
        EXPECT_TRUE(SameLine(Wall(), Blanket(thickness))) << Output();
    }
    // With the ground at a slant one toe lies higher and the other lower. The blanket must follow
    // both and stay 0.2 thick over each of them.
    LetGroundFall();
    EXPECT_TRUE(SameLine(Wall(), Blanket(0.2)));
}

// As where the ground bends.
TEST_F(PolylineElements, ABlanketWithCornersAtTheAxisGetsThickerAsAWhole) {
    // The lower side gets a corner at the axis and the upper side two, at 3 and 0, so above and
    // below don't match. The upper corners are numbers 3 to 6, of which the first and the last are
    // typed at.
    const auto blanket = [&](double thickness) {
        return Blanket(thickness, {{0, 100}}, {{3, 100 + thickness}, {0, 100 + thickness}});
    };
    MakeWall(blanket(0.3));
    for (const auto& [upper, thickness, length] :
         {std::tuple(3, 0.4, "0.894427191"), {6, 0.2, "0.4472135955"}}) {
        TypeLength(upper, length);
        EXPECT_TRUE(SameLine(Wall(), blanket(thickness))) << Output();
    }
}

TEST_F(PolylineElements, ABlanketWithARidgeIsAsThickWhereTheGroundFalls) {
    // The ridge is 0.5 over the ground at the axis. LetGroundFall leaves the height there at 100,
    // so the ridge stays while the ends move with the toes.
    const auto blanket = [&] { return Blanket(0.3, {}, {{0, 100.5}}); };
    MakeWall(blanket());
    LetGroundFall();
    EXPECT_TRUE(SameLine(Wall(), blanket()));
}

TEST_F(PolylineElements, ABlanketUpToTheToeGoesWithThatAtItsOuterEndAlone) {
    const auto blanket = [&] {
        // The outer side goes 0.6 inwards for 0.3 up, and the inner one stands upright at offset
        // 1. The toe moves out when the road rises, and nothing else of the outline may change.
        const AcGePoint2d toe = Points(40, "BREZINA_NASIP_DESNO").back();
        return AcGePoint2dArray{{1, 100}, toe, {toe.x - 0.6, toe.y + 0.3}, {1, 100.3}, {1, 100}};
    };
    MakeWall(blanket());
    RaiseGradeLine(104);
    EXPECT_TRUE(SameLine(Wall(), blanket()));
}

TEST_F(PolylineElements, RockfillGetsThickerAtTheFootOfItsSlopeAlone) {
    const AcGePoint2dArray slope = Points(40, "BREZINA_NASIP_DESNO");
    // The two thicknesses are measured straight down, from the top of the slope and from its foot.
    // Corner 2 is the lower one at the foot.
    const auto rockfill = [&](double atTop, double atFoot) {
        const AcGePoint2d &top = slope.front(), &foot = slope.back();
        return AcGePoint2dArray{top, foot, {foot.x, foot.y - atFoot}, {top.x, top.y - atTop}, top};
    };
    MakeWall(rockfill(0.4, 0.4));
    // Here the other lower corner must not go along: on a body that follows a single slope, 0.8 at
    // the foot leaves 0.4 at the top. The next test has bodies for which it is otherwise.
    Ask(EditElementPointsCommand, Pick(40, "ZID"),
        Marker(40, "ZID", Element(40, "ZID")->GetPointAt(2)->GetId()), "0.8", "", "");
    EXPECT_TRUE(SameLine(Wall(), rockfill(0.4, 0.8))) << Output();
}

// A cover over the crown and one slope, and an exchange up to the toe, where its side slopes as well.
TEST_F(PolylineElements, WhatLiesOnMoreThanASlopeGetsThickerAsAWhole) {
    const AcGePoint2dArray left = Points(40, "BREZINA_NASIP_LEVO"), right = Points(40, "BREZINA_NASIP_DESNO");
    struct Body {
        const char* name;
        AcGePoint2dArray top;
        double slope;  // of its last side, which leads inwards

        // Lays the lower side under the upper one, from its last corner back to its first. The
        // corner at index top.size() is thus the one under the end of the top, and it is moved
        // inwards by the slope of that side: 0.75 times 0.4 is 0.3.
        AcGePoint2dArray At(double thickness) const {
            AcGePoint2dArray corners = top;
            for (const AcGePoint2d& corner : top | std::views::reverse)
                corners.emplace_back(corner.x, corner.y - thickness);
            corners[top.size()].x -= slope * thickness;
            corners.push_back(top.front());
            return corners;
        }
    };
    for (const Body& body : {Body{"COVER", {left.back(), left.front(), right.front()}, 0},
                             Body{"EXCHANGE", {{1, 100}, right.back()}, 0.75}}) {
        double thickness = 0.4;
        MakeWall(body.At(thickness), body.name);
        const int count = static_cast<int>(body.top.size());
        // Goes through all lower corners, and each makes the body 0.1 thicker, so a corner that
        // was left behind in one round shows at once.
        for (int lower = count; lower < 2 * count; ++lower) {
            thickness += 0.1;
            // What is typed is the length of the side, not the thickness. At the exchange's
            // sloping end 0.5 thick is 0.5 times 1.25, so 0.625; at the upright sides both are the
            // same.
            const double side = thickness * std::hypot(1, lower == count ? body.slope : 0);
            Ask(EditElementPointsCommand, Pick(40, body.name),
                Marker(40, body.name, Element(40, body.name)->GetPointAt(lower)->GetId()),
                std::to_string(side), "", "");
            EXPECT_TRUE(SameLine(Points(40, body.name), body.At(thickness))) << Output();
        }
    }
}

// What is inserted goes with the road too. Though it's deeper than all else, the other corners of the bottom
// still are that.
TEST_F(PolylineElements, ALayerWithANotchInItsBottomFollowsTheRoadAndGetsThickerBesideIt) {
    constexpr double Depth = 0.2, Thickness = 0.3, More = 0.1;
    // The notch at offset 2 has a depth of 1 of its own, while the rest of the bottom goes with
    // the thickness. It is number 3 in the outline, between the lower right and the lower left
    // corner.
    const auto layer = [&](double thickness) {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        const double end = surface.back().x, bottom = Depth + thickness;
        AcGePoint2dArray corners;
        for (const auto& [x, depth] :
             {std::pair(-end, Depth), {end, Depth}, {end, bottom}, {2.0, 1.0}, {-end, bottom}, {-end, Depth}})
            corners.emplace_back(x, -*HeightOverPath(surface, {x, 0}) - depth);
        return corners;
    };
    AcGePoint2dArray corners = layer(Thickness);
    const AcGePoint2d notch = corners[3];
    // The layer is drawn without the notch, which is then inserted with the editing command. So it
    // has to get its tie to the road there, and not from the polyline.
    corners.erase(corners.begin() + 3);
    MakeWall(corners);
    const auto marker = [&](int corner) {
        return Marker(40, "ZID", Element(40, "ZID")->GetPointAt(corner)->GetId());
    };
    Ask(EditElementPointsCommand, Pick(40, "ZID"), "Insert", marker(3), At(40, notch.x, notch.y), "", "");
    // Typed at the lower right corner, the new thickness must reach the lower left one past the
    // notch, which keeps its own depth.
    Ask(EditElementPointsCommand, Pick(40, "ZID"), marker(2), std::to_string(Thickness + More), "", "");
    EXPECT_TRUE(SameLine(Wall(), layer(Thickness + More))) << Output();
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    Road().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Wall(), layer(Thickness + More)));
}

TEST_F(PolylineElements, ALayerGetsWiderAsAWholeWithItsUpperCorner) {
    const auto layer = [&](double end) {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        AcGePoint2dArray corners;
        for (const auto& [x, depth] : {std::pair(0.5, 0.3), {end, 0.3}, {end, 0.5}, {0.5, 0.5}, {0.5, 0.3}})
            corners.emplace_back(x, -*HeightOverPath(surface, {x, 0}) - depth);
        return corners;
    };
    MakeWall(layer(2.5));
    // The new place lies on the same depth farther out, 3 in place of 2.5. An empty answer where
    // other tests type a length leads on to the click, and the corner under it has to follow to
    // the new end.
    const AcGePoint2d wider = layer(3)[1];
    Ask(EditElementPointsCommand, Pick(40, "ZID"),
        Marker(40, "ZID", Element(40, "ZID")->GetPointAt(1)->GetId()), "", At(40, wider.x, wider.y), "", "");
    EXPECT_TRUE(SameLine(Wall(), layer(3))) << Output();
}

TEST_F(PolylineElements, AFootingUnderTheEdgeOfALevelRoadStaysLevelWhereThatFalls) {
    const struct {
        const char* name;
        double fall, left, right;
    } footings[] = {{"NARROW", 0, 1, 3}, {"WIDE", 0.4, 0.2, 3.2}};
    // These heights are plain numbers and not read from the road. Both footings are expected just
    // where they were drawn, so no corner may take part in the road's fall, be it at 0, 0.4 or 6
    // percent.
    const auto outline = [](const auto& one) {
        return AcGePoint2dArray{
            {one.left, 100.6}, {one.right, 100.6}, {one.right, 100.2}, {one.left, 100.2}, {one.left, 100.6}};
    };
    for (const auto& one : footings) {
        // Each is drawn under its own fall, the first one where the road is level. That a
        // footing's top is parallel to the surface there, or nearly so, mustn't make it a layer of
        // the road.
        GiveOneFall(one.fall);
        Redraw();
        MakeWall(outline(one), one.name);
    }
    GiveOneFall(6);
    for (const auto& one : footings) EXPECT_TRUE(SameLine(Points(40, one.name), outline(one))) << one.name;
}

TEST_F(PolylineElements, AGutterAlongTheEdgeOfTheAsphaltGoesWithThatAsAWhole) {
    constexpr double Width = 0.5, Wider = 1;
    const AcGePoint2d edge = Points(40, "ASFALT").back();
    const AcGePoint2d inner{edge.x - Width, -*HeightOverPath(Points(40, "ASFALT"), {edge.x - Width, 0})};
    const AcGeVector2d down{0, -0.1};
    MakeWall({inner, edge, edge + down, inner + down, inner}, "GUTTER");
    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth,
                                         Road().GetNastavitve().GetDouble(Setting::LaneWidth) + Wider);
    Road().RecalcPrecniAll();
    // Compares the outermost offsets alone. Both must have gone out by the same 1, or the gutter
    // would be wider or narrower than 0.5.
    const auto [left, right] = std::ranges::minmax(Points(40, "GUTTER"), {}, &AcGePoint2d::x);
    EXPECT_NEAR(left.x, inner.x + Wider, 1e-6);
    EXPECT_NEAR(right.x, edge.x + Wider, 1e-6);
}

TEST_F(PolylineElements, WhatIsBegunAFewCentimetresBesideTheShoulderGoesWithIt) {
    // What reaches up from 4 cm over or under the shoulder counts as begun on it, and 6 cm is too
    // far. Nor does it count for what only ends near it, goes down from there, has a foundation
    // 0.7 or more deep, or spans to a second foot. These stay where they were drawn when the
    // shoulder moves.
    const struct {
        std::string name;
        // Differs from case to case, so that all can stand on one shoulder without sharing a foot.
        double share;            // of the shoulder's width, where it stands
        AcGePoint2dArray steps;  // from there, outwards and up
        bool goesAlong;
    } cases[] = {{"FARTHER ABOVE", 0.3, {{0, 0.06}, {0, 1}}, false},
                 {"FOUNDED", 0.4, {{0, -0.8}, {0, 3}, {0.2, 3}, {0.2, -0.8}, {0, -0.8}}, false},
                 {"FROM ITS TOP", 0.5, {{0, 2}, {0, -0.7}}, false},
                 {"TRENCH", 0.6, {{0, 0.01}, {0, -1}, {0.3, -1}, {0.3, 0.01}, {0, 0.01}}, false},
                 {"GANTRY", 0.7, {{0, 0.01}, {0, 6}, {-10, 6}, {-10, 0.01}}, false},
                 {"CLICKED ABOVE", 0.1, {{0, 0.04}, {0, 3}, {0.2, 3}, {0.2, 0.04}, {0, 0.04}}, true},
                 {"CLICKED BELOW", 0.2, {{0, -0.04}, {0, 1}}, true}};
    for (const auto& [strip, way] : {std::pair("BANKINA_DESNO", 1), std::pair("BANKINA_LEVO", -1)}) {
        const AcGePoint2dArray shoulder = Points(40, strip);
        // Mirrors the steps for the left side, where outwards is the negative direction. The foot
        // is found on the shoulder as it was at first, so what goes along is expected at that
        // place plus the way that the shoulder has gone.
        const auto placesOf = [&, way = way](const auto& one, const AcGeVector2d& aside = {}) {
            const AcGePoint2d foot =
                shoulder.front() + (shoulder.back() - shoulder.front()) * one.share + aside;
            AcGePoint2dArray places;
            for (const AcGePoint2d& step : one.steps)
                places.emplace_back(foot.x + way * step.x, foot.y + step.y);
            return places;
        };
        for (const auto& one : cases) MakeWall(placesOf(one), (one.name + strip).c_str());

        const double width = Road().GetNastavitve().GetDouble(Setting::LaneWidth);
        Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 0.5);
        Road().RecalcPrecniAll();
        const AcGeVector2d outwards = Points(40, strip).front() - shoulder.front();
        EXPECT_NEAR(outwards.x, 0.5 * way, 0.001);
        for (const auto& one : cases)
            EXPECT_TRUE(SameLine(Points(40, one.name + strip),
                                 placesOf(one, one.goesAlong ? outwards : AcGeVector2d())))
                << strip << ' ' << one.name;
    }
}

TEST_F(PolylineElements, WhatTouchesABarrierOnTheShoulderGoesWithIt) {
    const auto box = [](double inner, double low, double outer, double high) {
        return AcGePoint2dArray{{inner, low}, {outer, low}, {outer, high}, {inner, high}, {inner, low}};
    };
    // Drawn in this order, so a part finds what it touches already there: the foundation under the
    // post, the duct within the foundation, the drain at its outer side, the arm at the mast. The
    // cable ends 1 cm short of both the drain and the fence, and the sewer's top is 0.2 under the
    // foundation, so neither goes along.
    const struct {
        std::string name;
        AcGePoint2dArray steps;  // outwards and up from the middle of the shoulder
        bool goesAlong;
    } parts[] = {{"PANELS", {{0, 0}, {0, 3}}, true},
                 {"POST", box(-0.1, -0.8, 0.1, 3), true},
                 {"FOUNDATION", box(-0.3, -1.2, 0.3, -0.8), true},
                 {"DUCT IN IT", box(-0.05, -1.1, 0.05, -1), true},
                 {"DRAIN", box(0.3, -1.2, 0.4, -1.1), true},
                 {"MAST", {{0.2, 0}, {0.2, 6}}, true},
                 {"ITS ARM", box(0, 5.8, 4.5, 6), true},
                 {"ROCK AROUND", {{-1.2, -0.9}, {-0.5, -1.6}, {-0.25, -2.2}}, false},
                 {"ROCK THAT THE POST REACHES", {{-0.5, -0.6}, {4.5, -0.3}}, false},
                 {"SEWER", box(-0.2, -1.7, 0.2, -1.4), false},
                 {"FENCE", box(1.6, -1.8, 1.7, 0), false},
                 {"CABLE FROM THERE TO THE DRAIN", box(0.41, -1.2, 1.59, -1.1), false}};
    for (const auto& [strip, way] : {std::pair("BANKINA_DESNO", 1), std::pair("BANKINA_LEVO", -1)}) {
        const AcGePoint2dArray shoulder = Points(40, strip);
        const AcGePoint2d middle = shoulder.front() + (shoulder.back() - shoulder.front()) * 0.5;
        std::map<std::string, AcGePoint2dArray> drawn;
        for (const auto& part : parts) {
            // Kept as drawn, since the shoulder moves afterwards. What is wanted is then this
            // outline, shifted as a whole or not at all.
            for (const AcGePoint2d& step : part.steps)
                drawn[part.name].emplace_back(middle.x + way * step.x, middle.y + step.y);
            MakeWall(drawn[part.name], (part.name + strip).c_str());
        }
        const double width = Road().GetNastavitve().GetDouble(Setting::LaneWidth);
        Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 1);
        Road().RecalcPrecniAll();
        const AcGeVector2d outwards = Points(40, strip).front() - shoulder.front();
        EXPECT_NEAR(outwards.x, way, 0.001);
        for (const auto& part : parts) {
            AcGePoint2dArray wanted = drawn[part.name];
            for (AcGePoint2d& place : wanted) place = place + (part.goesAlong ? outwards : AcGeVector2d());
            EXPECT_TRUE(SameLine(Points(40, part.name + strip), wanted)) << strip << ' ' << part.name;
        }
    }
}

TEST_F(PolylineElements, WhatTouchesAnElementGoesWithItWhereverThatBegins) {
    RaiseGradeLine(97);  // into a cut
    Road().RecalcPrecniAll();
    const AcGePoint2dArray sidewalk = Points(40, "PLOCNIK_DESNO"), slope = Points(40, "BREZINA_VKOP_DESNO");
    // Steps from where the element begins. The outline in within lies wholly inside downwards and
    // touches none of its sides; the one in under has its top on the bottom of upwards and sticks
    // out by 0.1 on both sides.
    const AcGePoint2dArray downwards{{0, 0}, {0.2, 0}, {0.2, -1}, {0, -1}, {0, 0}},
        upwards{{0, 0}, {0.4, 0}, {0.4, 2}, {0, 2}, {0, 0}},
        within{{0.05, -0.5}, {0.15, -0.5}, {0.15, -0.4}, {0.05, -0.4}, {0.05, -0.5}},
        under{{-0.1, 0}, {0.5, 0}, {0.5, -0.4}, {-0.1, -0.4}, {-0.1, 0}};
    // The four elements begin on different things: the asphalt's edge, the middle of the sidewalk,
    // and the beginning and middle of the cut's slope. Each part has to find its element whichever
    // of these it was.
    const struct {
        std::string element, part;
        AcGePoint2d start;
        AcGePoint2dArray outline, outlineOfPart;
    } cases[] = {
        {"KERB", "ITS ANCHOR", Points(40, "ASFALT").back(), downwards, within},
        {"POST", "ITS CABLE", sidewalk.front() + (sidewalk.back() - sidewalk.front()) * 0.5, downwards,
         within},
        {"WALL", "ITS FOOTING", slope.front(), upwards, under},
        {"TRENCH", "ITS PIPE", slope.front() + (slope.back() - slope.front()) * 0.5, downwards, within}};
    const auto placeOf = [&](const std::string& name) { return Points(40, name).front(); };
    std::map<std::string, AcGePoint2d> drawn;
    for (const auto& one : cases)
        for (const auto& [name, steps] :
             {std::pair(one.element, one.outline), std::pair(one.part, one.outlineOfPart)}) {
            AcGePoint2dArray outline;
            for (const AcGePoint2d& step : steps)
                outline.emplace_back(one.start.x + step.x, one.start.y + step.y);
            MakeWall(outline, name.c_str());
            // Read back from the element and not from the outline, so what is compared later is
            // the way that the element itself has gone.
            drawn[name] = placeOf(name);
        }

    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4.5);
    Road().RecalcPrecniAll();
    for (const auto& one : cases) {
        // How far each element goes depends on what it stands on, so that is measured here, and
        // the part is held to the same way. The check that it is more than 0.5 keeps a pair that
        // stayed behind from passing.
        const AcGeVector2d way = placeOf(one.element) - drawn[one.element];
        EXPECT_GT(way.x, 0.5) << one.element;
        EXPECT_TRUE(AreWithin(placeOf(one.part), drawn[one.part] + way, 0.001)) << one.part;
    }
}

// What lies under it goes down with it.
TEST_F(PolylineElements, ALayerThatIsDrawnAnewThickerHasItsCornersWhereverItIsBegun) {
    const AcGePoint2dArray top{{20, 105}, {26, 105}};
    const auto layer = [&](double from, double to, int begin) {
        // The steps from the reference line to the layer's upper and lower side. Both lead
        // downwards, as depths of 0.4 and 1 do for the second layer.
        const AcGeVector2d up{0, -from}, down{0, -to};
        AcGePoint2dArray corners{top[0] + up, top[1] + up, top[1] + down, top[0] + down};
        std::ranges::rotate(corners, corners.begin() + begin);
        corners.push_back(corners.front());
        return corners;
    };
    MakeWall(layer(0, 0.4, 0), "ZGORNJI");
    MakeWall(layer(0.4, 1, 0), "SPODNJI");
    // The first drawing began at corner 0, so these are the other three. The upper layer gets 0.5
    // thick in place of 0.4, and the lower one goes down by 0.1, to 0.5 and 1.1. It must still be
    // found there after the upper one was deleted and drawn again in the next rounds.
    for (const int begin : {1, 2, 3}) {
        Answer(MessageAnswer::Ok);
        Ask(ElementMenuCommand, "Delete", Pick(40, "ZGORNJI"));
        Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), DrawPolyline(layer(0, 0.5, begin)), "ZGORNJI",
            "Yes");
        EXPECT_TRUE(SameLine(Points(40, "SPODNJI"), layer(0.5, 1.1, 0))) << begin;
    }
}

TEST_F(PolylineElements, AFootingDrawnBeforeItsWallGoesWithThatAndIsThereWithoutItButRockStays) {
    const AcGePoint2d right = Points(40, "BANKINA_DESNO").back(), left = Points(40, "BANKINA_LEVO").back();
    // Inner and outer are steps aside from the shoulder's end, so on the left side the outer one
    // is negative.
    const auto box = [](const AcGePoint2d& from, double inner, double top, double outer, double bottom) {
        return AcGePoint2dArray{{from.x + inner, from.y + top},
                                {from.x + inner, from.y + bottom},
                                {from.x + outer, from.y + bottom},
                                {from.x + outer, from.y + top},
                                {from.x + inner, from.y + top}};
    };
    // Drawn first, with nothing there yet that it could belong to. The wall that comes next ends
    // at 1.5 under the shoulder, which is where this footing has its top.
    MakeWall(box(right, -0.3, -1.5, 0.7, -2), "TEMELJ");
    MakeWall(box(right, 0, 0, 0.4, -1.5), "ZID");
    // From 2 inside the shoulder's end to 10 outside, so far wider than the wall that is drawn on
    // it. It has to count as ground and stay when the wall goes aside.
    MakeWall(box(left, 2, -1.5, -10, -4), "SKALA");
    MakeWall(box(left, 0, 0, -0.4, -1.5), "ZID NA SKALI");

    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    Road().RecalcPrecniAll();
    const AcGeVector2d way = Points(40, "BANKINA_DESNO").back() - right;
    EXPECT_GT(way.x, 0.4);
    EXPECT_TRUE(SameLine(Points(40, "TEMELJ"), box(right + way, -0.3, -1.5, 0.7, -2)));
    EXPECT_TRUE(SameLine(Points(40, "SKALA"), box(left, 2, -1.5, -10, -4)));
    // The lowest corner of the wall is compared by its height, as the wall moves aside on the rock
    // but has to go on reaching its top.
    EXPECT_NEAR(std::ranges::min(Points(40, "ZID NA SKALI"), {}, &AcGePoint2d::y).y, left.y - 1.5, 0.001);

    Answer(MessageAnswer::Ok);
    Ask(ElementMenuCommand, "Delete", Pick(40, "ZID"));
    // The footing had moved because of the wall. With the wall gone it must neither vanish nor
    // jump back to where it was drawn.
    EXPECT_TRUE(SameLine(Points(40, "TEMELJ"), box(right + way, -0.3, -1.5, 0.7, -2)));
}

TEST(PartsOfAWall, GoWithItAlsoWhereTheyAreFlushWithTheBedButASlabAcrossThatStays) {
    const auto box = [](double left, double top, double right, double bottom) {
        return AcGePoint2dArray{{left, top}, {right, top}, {right, bottom}, {left, bottom}, {left, top}};
    };
    // The wall stands on the bed's end at 1, 98. The footing reaches 0.3 and 0.5 beyond it, with
    // its top flush with the bed, while the slab lies across the river from -1.4 to 1.4. Both have
    // the same name, so the name can't decide what goes along.
    const std::pair wall("WALL", box(1, 98, 1.4, 100)), footing("FOOTING", box(0.7, 98, 1.9, 97.6)),
        slab("FOOTING", box(-1.4, 98, 1.4, 97.6));
    // The bed's end goes from 1 to 2.5, so the footing's left side goes from 0.7 to 2.2, whether
    // it was drawn before the wall or after it. The slab's stays at -1.4.
    const struct {
        std::pair<const char*, AcGePoint2dArray> first, second;
        double left;  // of the footing, once the wall stands at 2.5
    } cases[] = {{wall, footing, 2.2}, {footing, wall, 2.2}, {slab, wall, -1.4}};
    for (const auto& one : cases) {
        DrawnRiver site;
        for (const auto& [name, outline] : {one.first, one.second}) {
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
                     site.DrawPolyline(outline), name, "");
        }
        // The right end of the bed, found by its place. Typing 2.5 there makes the bed wider,
        // which takes the wall along.
        const int toe = site.Element(40, ChannelType::Bed)->GetRightmostPoint()->GetId();
        site.Ask(EditElementPointsCommand, site.Pick(40, ChannelType::Bed),
                 site.Marker(40, ChannelType::Bed, toe), "2.5", "", "");
        EXPECT_NEAR(site.Points(40, "WALL").front().x, 2.5, 0.001);
        EXPECT_NEAR(site.Points(40, "FOOTING").front().x, one.left, 0.001);
    }
}

// What stands where it wasn't put. It begins on the shoulder's line.
struct NamedElements : PolylineElements {
    // The steps are counted from the shoulder's line at the offset, so a height of 0 is on it. On
    // the right that is the shoulder as it was when the test began, on the left as it is at the
    // call.
    void Put(const char* type, double offset, const AcGePoint2dArray& steps) {
        const double height = *TopOfPath(offset > 0 ? m_shoulder : Points(40, "BANKINA_LEVO"), offset);
        AcGePoint2dArray places;
        for (const AcGePoint2d& step : steps) places.emplace_back(offset + step.x, height + step.y);
        MakeWall(places, type);
    }
    std::set<std::string> Named(SectionProblem problem) {
        // Recalculates first, so a test may change a setting and ask at once. The set holds a name
        // once, even if the problem is found in several ranges.
        Road().RecalcPrecniAll();
        std::set<std::string> names;
        for (const SectionProblemRange& range : FindSectionProblems(Road()))
            if (range.problem == problem) names.insert(range.element);
        return names;
    }

    // Has to stay before m_edge, which is initialised from it: members are set up in the order in
    // which they are declared.
    const AcGePoint2dArray m_shoulder = Points(40, "BANKINA_DESNO");
    const double m_edge = m_shoulder.front().x;
};

TEST_F(NamedElements, StandInACarriagewayThatWasWidened) {
    const AcGePoint2dArray barrier{{0, -0.8}, {0, 3}, {0.2, 3}, {0.2, -0.8}, {0, -0.8}};
    Put("DUCT", m_edge + 0.2, {{0, -1}, {0.3, -1}, {0.3, -1.3}, {0, -1.3}, {0, -1}});
    Put("BARRIER", m_edge + 0.4, barrier);
    Put("SIGN OVER THE LANE", m_edge + 0.5, {{0, -0.6}, {0, 5}, {-3, 5}});
    const double lane = std::ranges::max(Points(40, "ASFALT"), {}, &AcGePoint2d::x).x;
    Put("AT THE EDGE", lane, {{0, -0.3}, {0, 1}});
    // Stands 1.5 inside the lane from the beginning. Since it was put there, it isn't named later
    // either, though the barrier of the same shape is.
    Put("IN THE LANE", lane - 1.5, barrier);
    Put("MANHOLE", m_edge + 0.1, {{0, -2}, {0, 0.1}, {0.5, 0.1}, {0.5, -2}});
    Put("LIGHT", m_edge + 0.1, {{0, 5}, {0, 6}});
    EXPECT_EQ(Named(SectionProblem::StandsInCarriageway), (std::set<std::string>{}));

    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, 6);
    // With a lane of 6 the carriageway has reached them all. What lies under it, such as the duct,
    // or ends 0.1 over the old shoulder, such as the manhole, is in nobody's way, and the light
    // hangs 5 above.
    EXPECT_EQ(Named(SectionProblem::StandsInCarriageway),
              (std::set<std::string>{"AT THE EDGE", "BARRIER", "SIGN OVER THE LANE"}));

    // Higher, it stands no better. But what the user draws there belongs there.
    Ask(EditElementPointsCommand, Pick(40, "BARRIER"), "Insert", Marker(40, "BARRIER", 3),
        At(40, m_edge + 0.5, 106), "", "");
    EXPECT_TRUE(Named(SectionProblem::StandsInCarriageway).contains("BARRIER"));
    Ask(UpdateFromPolylineCommand, EntityOf(40, "BARRIER"), "");
    EXPECT_FALSE(Named(SectionProblem::StandsInCarriageway).contains("BARRIER"));
}

// What is dug in the carriageway, up to the ground, isn't put beside it: the ground may lie over the road
// elsewhere. An old footing is in the way there.
TEST_F(NamedElements, AreNoTrenchInTheCarriageway) {
    RaiseGradeLine(101);
    // As wide and as deep as the footing below, on the other side of the axis. The difference is
    // in the outline: this one is left open at the ground, while that of the footing is closed.
    MakeWall({{-1, 100}, {-1, 98.5}, {-2, 98.5}, {-2, 100}}, "TRENCH");
    MakeWall({{1, 100}, {1, 98.5}, {2, 98.5}, {2, 100}, {1, 100}}, "OLD FOOTING");
    EXPECT_EQ(Named(SectionProblem::StandsInCarriageway), std::set<std::string>());
    RaiseGradeLine(99);
    EXPECT_EQ(Named(SectionProblem::StandsInCarriageway), std::set<std::string>{"OLD FOOTING"});
}

TEST_F(NamedElements, StandOnASidewalkThatHasMovedUnderThem) {
    using Names = std::set<std::string>;
    const AcGePoint2d edge = std::ranges::max(Points(40, "PLOCNIK_DESNO"), {}, &AcGePoint2d::x);
    // The offsets count from the sidewalk's outer edge, so a negative one is on the sidewalk. All
    // reach from 0.3 under it to 1 over it.
    const auto put = [&](const char* type, double inner, double outer) {
        MakeWall({{edge.x + inner, edge.y - 0.3},
                  {edge.x + inner, edge.y + 1},
                  {edge.x + outer, edge.y + 1},
                  {edge.x + outer, edge.y - 0.3},
                  {edge.x + inner, edge.y - 0.3}},
                 type);
    };
    put("GABION", 0.1, 1.1);
    put("GARDEN_WALL", 0, 0.2);
    put("PARAPET", -0.2, 0.1);
    put("LAMP", -0.4, -0.3);
    put("FENCE", 0.6, 0.7);
    EXPECT_EQ(Named(SectionProblem::StandsInGutter), Names());
    const double width = Road().GetNastavitve().GetDouble(Setting::LaneWidth);
    // An element is named once the edge has passed its inner side. At 0.3 wider that holds for the
    // sides at 0.1, 0 and -0.2, and at 0.8 also for the fence at 0.6. The lamp stood wholly on the
    // sidewalk at first and isn't named.
    for (const auto& [wider, named] : {std::pair(0.3, Names{"GABION", "GARDEN_WALL", "PARAPET"}),
                                       {0.8, {"GABION", "GARDEN_WALL", "PARAPET", "FENCE"}}}) {
        Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + wider);
        EXPECT_EQ(Named(SectionProblem::StandsInGutter), named) << wider;
    }

    Ask(EditElementPointsCommand, Pick(40, "GARDEN_WALL"), "Insert", Marker(40, "GARDEN_WALL", 3),
        At(40, edge.x + 0.1, edge.y + 2), "", "");
    EXPECT_TRUE(Named(SectionProblem::StandsInGutter).contains("GARDEN_WALL")) << "higher";
    Ask(UpdateFromPolylineCommand, EntityOf(40, "GARDEN_WALL"), "");
    EXPECT_FALSE(Named(SectionProblem::StandsInGutter).contains("GARDEN_WALL")) << "drawn anew";

    Road().ChangeNastavitve()->SetDouble(Setting::LaneWidth, width + 0.3);
    for (const auto side : {ParameterFolder::Right, ParameterFolder::Left})
        SetConstant({ParameterFolder::Road, side, ParameterFolder::DrainageMode}, Parameter::HasSidewalk, 0);
    EXPECT_EQ(Named(SectionProblem::StandsInGutter), (Names{"LAMP", "PARAPET"}))
        << "a gutter in place of the sidewalk";
    // Drawn while the gutter is there already, in nearly the same place as the lamp. The lamp is
    // named because the gutter came to it, this one isn't.
    put("POST", -0.42, -0.32);
    EXPECT_FALSE(Named(SectionProblem::StandsInGutter).contains("POST")) << "put in the gutter";
}

TEST_F(NamedElements, LieOverACarriagewayThatWasLaidIntoACut) {
    RaiseGradeLine(103);
    const auto put = [&](const char* type, double left, double right, double depth) {
        MakeWall({{left, 100}, {right, 100}, {right, 100 - depth}, {left, 100 - depth}, {left, 100}}, type);
    };
    put("SOFT", -2, 2, 0.6);
    put("SOFT TO THE SLOPES", -8, 8.5, 0.8);
    put("DEEPER", -6, 6.5, 3);
    // A body is named when the road lies under its bottom. The first reaches down to 99.4, so 99.5
    // is still in it and 99.3 is below; the second reaches 99.2 and is named at 98. The deepest
    // goes down to 97 and isn't named at all.
    const struct {
        double road;
        std::set<std::string> named;
    } cases[] = {{100.5, {}}, {99.5, {}}, {99.3, {"SOFT"}}, {98, {"SOFT", "SOFT TO THE SLOPES"}}};
    for (const auto& one : cases) {
        RaiseGradeLine(one.road);
        EXPECT_EQ(Named(SectionProblem::SoilOverCarriageway), one.named) << one.road;
        EXPECT_EQ(Named(SectionProblem::StandsInCarriageway), std::set<std::string>()) << one.road;
        EXPECT_EQ(Named(SectionProblem::StandsInGutter), std::set<std::string>()) << one.road;
    }
    RaiseGradeLine(103);
    // Drawn with the road at 103 again, so it was in the ground before the cut. The rock further
    // below is drawn with the road at 98 and the cut already there.
    put("UNDER ONE HALF", -4.5, -2.1, 0.6);
    RaiseGradeLine(98);
    EXPECT_TRUE(Named(SectionProblem::SoilOverCarriageway).contains("UNDER ONE HALF"));
    // As the rock is that the cut goes through.
    put("ROCK", -7, 7.5, 1);
    EXPECT_FALSE(Named(SectionProblem::SoilOverCarriageway).contains("ROCK"));
}

// It stands on the right lane, in a deep cut, and that lane then falls to the other side.
TEST_F(NamedElements, ABoothOnTheRoadIsNoSoftGround) {
    RaiseGradeLine(94);
    Road().RecalcPrecniAll();
    // The box begins 3 cm over the road's height with a level underside, so the gap under it
    // changes from side to side with the lane's fall. It mustn't be taken for soil once that turns
    // around.
    MakeWall({{0.2, 94.03}, {3.4, 94.03}, {3.4, 96.5}, {0.2, 96.5}, {0.2, 94.03}}, "BOOTH");
    Road().ChangeNastavitve()->SetInt(Setting::StraightsFallRight, 1);
    EXPECT_EQ(Named(SectionProblem::SoilOverCarriageway), std::set<std::string>());
    EXPECT_EQ(Named(SectionProblem::StandsInCarriageway), std::set<std::string>());
}

TEST_F(NamedElements, HoldAFillFromOutOfTheGroundNoMore) {
    RaiseGradeLine(103);
    // A negative width leads to the left. The bottom is an absolute height, under the ground at
    // 100 in all of these, so each has its foot in the ground at first.
    const auto put = [&](const char* type, const AcGePoint2d& start, double width, double bottom) {
        const double x = start.x, outer = x + width;
        MakeWall({{x, start.y}, {outer, start.y}, {outer, bottom}, {x, bottom}, {x, start.y}}, type);
    };
    const AcGePoint2d right = std::ranges::max(Points(40, "BANKINA_DESNO"), {}, &AcGePoint2d::x),
                      left = std::ranges::min(Points(40, "BANKINA_LEVO"), {}, &AcGePoint2d::x);
    put("WALL", right, 0.5, 99);
    put("STEM", left, -0.3, 99.5);
    put("FOOTING", {left.x + 0.4, 99.5}, -1.2, 98.5);
    put("GABIONS UNDER TOPSOIL", right + AcGeVector2d(-0.3, -0.6), 0.7, 99);
    put("GABIONS THAT SHOW", right + AcGeVector2d(1.2, -0.45), 1, 99);
    put("GABIONS OF TWO ROWS", {right.x + 1.5, 101}, 1, 99);
    const AcGePoint2dArray slope = Points(40, "BREZINA_NASIP_DESNO");
    const double inner = right.x + 2.1, outer = right.x + 2.9;
    MakeWall({{inner, *TopOfPath(slope, inner)}, {inner, 99}, {outer, 99}, {outer, *TopOfPath(slope, outer)}},
             "TRENCH IN THE SLOPE");
    put("DUCT", {right.x - 0.3, 100.2}, 0.7, 99);
    MakeWall({{-20, 97}, {15, 97}, {20, 103}}, "ROCK UNDER THEM");
    // The elements go up with the road, which was at 103. At 103.9 a foot at 99 is at 99.9, still
    // in the ground; at 104.3 it is at 100.3 and in the fill. The stem ends at 99.5 but stands on
    // a footing that goes down to 98.5, and that comes out of the ground only at 105.
    const struct {
        double road;
        std::set<std::string> named;
    } cases[] = {
        {103.9, {}},
        {104.3, {"WALL", "GABIONS UNDER TOPSOIL", "GABIONS THAT SHOW", "GABIONS OF TWO ROWS"}},
        {105, {"WALL", "STEM", "GABIONS UNDER TOPSOIL", "GABIONS THAT SHOW", "GABIONS OF TWO ROWS"}}};
    for (const auto& one : cases) {
        RaiseGradeLine(one.road);
        EXPECT_EQ(Named(SectionProblem::FootInFill), one.named) << one.road;
    }
    // One that the user puts on the fill belongs there.
    Ask(UpdateFromPolylineCommand, EntityOf(40, "WALL"), "");
    EXPECT_FALSE(Named(SectionProblem::FootInFill).contains("WALL"));
}

TEST_F(NamedElements, HangOverAShoulderThatLiesLower) {
    // Lies between 0.3 and 0.6 from the edge, under the stem at 0.4. So the stem still stands on
    // something when the shoulder goes down, and isn't named.
    Put("FOOTING", m_edge + 0.3, {{0, -0.1}, {0.3, -0.1}, {0.3, -1}, {0, -1}, {0, -0.1}});
    Put("BARRIER", m_edge + 0.8, {{0, -0.1}, {0, 3}, {0.1, 3}, {0.1, -0.1}, {0, -0.1}});
    Put("BARRIER ON THE LEFT", -m_edge - 0.8, {{0, -0.1}, {0, 3}, {-0.1, 3}, {-0.1, -0.1}, {0, -0.1}});
    Put("DEEPER", m_edge + 0.6, {{0, -1}, {0, 3}});
    Put("STEM", m_edge + 0.4, {{0, -0.1}, {0, 1}});
    Put("PANEL", m_edge + 0.5, {{0, 1}, {0, 2}});
    EXPECT_EQ(Named(SectionProblem::HangsOverShoulder), (std::set<std::string>{}));
    // At 0.8 from the edge a fall of 60:100 brings the shoulder 0.48 under its inner end. The
    // barriers reached 0.1 under the old line and are left in the air.
    for (const auto side : {ParameterFolder::Right, ParameterFolder::Left})
        SetConstant({ParameterFolder::Road, side, ParameterFolder::Shoulder}, Parameter::ShoulderMinFall,
                    SlopeRatio{60, 100});
    EXPECT_EQ(Named(SectionProblem::HangsOverShoulder),
              (std::set<std::string>{"BARRIER", "BARRIER ON THE LEFT"}));
}

// They lie on the right slope, which runs from 1, 98 up to 2.333, 100: one on its lower part, one on all.
TEST(NamedLinings, LeaveASlopeThatIsLowerOrFlatter) {
    DrawnRiver site;
    const AcGePoint2dArray riprap{{1, 98}, {2, 99.5}, {2.5, 99.17}, {1.5, 97.67}, {1, 98}},
        whole{{1, 98}, {7.0 / 3, 100}, {17.0 / 6, 99.67}, {1.5, 97.67}, {1, 98}};
    for (const auto& [name, outline] : {std::pair("RIPRAP", riprap), std::pair("WHOLE", whole)}) {
        site.AnswerColour(1);
        site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed), site.DrawPolyline(outline),
                 name, "");
        site.Ask(CopyElementsCommand, site.Pick(40, name), "", "All");
    }
    // Changes the ground at 60 alone, where the linings are copies, and compares the full list, so
    // a problem at any other section would fail too.
    const auto expectNamed = [&](double height, const std::vector<SectionProblemRange>& named) {
        site.SectionAt(60).SetTerrainPoints({SurveyPoint({60, 10, height}), SurveyPoint({60, -10, height})});
        site.Road().RecalcPrecniAll();
        EXPECT_EQ(FindSectionProblems(site.Road()), named) << height;
    };
    const SectionProblemRange leaves{SectionProblem::LeavesSlope, 60, 60, "RIPRAP"};
    // With the ground at 99 the slope ends there, under the riprap's upper corner at 99.5. The
    // whole lining isn't named, as it ends with the slope wherever that does.
    expectNamed(99, {leaves});
    expectNamed(100, {});

    const std::string_view slope = ChannelType::Slope.right;
    site.Ask(EditElementPointsCommand, site.Pick(60, slope),
             site.Marker(60, slope, site.Element(60, slope)->GetLastPoint()->GetId()), "1:2", "", "");
    // Its lower side is 0.5 aside and 0.33 under the upper one. Square to the slope of 3:2 that is
    // 1.5 + 0.66 over the root of 13, so 0.599; square to 1:2 it is 0.5 + 0.66 over the root of 5,
    // so 0.519.
    expectNamed(100,
                {leaves, {SectionProblem::OtherThickness, 60, 60, "WHOLE", "0.519 m in place of 0.599 m"}});
}

// The banks rise from 1, 98 to 2.333, 100. At 60 a flood has taken them: it has dug out the bed too, or not.
TEST(NamedElementsOnBanks, LieInTheRiverWhereTheirBankIsGone) {
    for (const Side side : BothSides) {
        DrawnRiver site;
        const double way = OutwardSign(side), top = way * 7 / 3;
        const auto draw = [&](double stac, const char* name, const AcGePoint2dArray& outline) {
            site.AnswerColour(1);
            site.Ask(NewElementFromPolylineCommand, site.Pick(stac, ChannelType::Bed),
                     site.DrawPolyline(outline), name, "");
        };
        // A slab 1 wide and 0.3 thick, which leads away from the river on either side because the
        // sign is in way.
        const auto path = [&](double x, double y) {
            return AcGePoint2dArray{{x, y}, {x + way, y}, {x + way, y - 0.3}, {x, y - 0.3}, {x, y}};
        };
        const auto findNamedWith = [&](double ground) {
            site.SectionAt(60).SetTerrainPoints(
                {SurveyPoint({60, 10, ground}), SurveyPoint({60, -10, ground})});
            site.Road().RecalcPrecniAll();
            return FindSectionProblems(site.Road());
        };
        draw(40, "PATH", path(top, 100));
        site.Ask(CopyElementsCommand, site.Pick(40, "PATH"), "", "All");
        const std::vector<SectionProblemRange> none, named{{SectionProblem::LiesInRiver, 60, 60, "PATH"}};
        // The bed lies at 98. With the ground at 98.5 there is still some bank left and the path
        // isn't named; at 98.1 and below, it counts as lying in the river.
        for (const auto& [ground, isNamed] :
             {std::pair(100.0, false), {98.5, false}, {98.1, true}, {97.5, true}})
            EXPECT_EQ(findNamedWith(ground), isNamed ? named : none) << ground << site.Output();
        // What is drawn there as it is now is as the user wants it.
        findNamedWith(98.1);
        // The ground is at 98.1 again here, since the loop above ended at 97.5. The new element
        // begins where the slope now ends, and the copy of the path must remain the only one that
        // is named.
        draw(60, "FORD", path(site.Points(60, ChannelType::Slope[side]).back().x, 98.1));
        EXPECT_EQ(findNamedWith(98.1), named) << site.Output();
    }
}

// Corners of what stands in a median: offsets, and heights over the ground there.
struct InMedian : PolylineElements, testing::WithParamInterface<AcGePoint2dArray> {
    // Sets the widths of the median's left and right half, which are separate parameters, and
    // recalculates so that the lines can be read at once.
    void SetHalves(double left, double right) {
        constexpr auto Median = ParameterFolder::Median, Motorway = ParameterFolder::Motorway;
        SetConstant({Motorway, Median, ParameterFolder::MedianLeft}, Parameter::MedianWidthLeft, left);
        SetConstant({Motorway, Median, ParameterFolder::MedianRight}, Parameter::MedianWidthRight, right);
        Road().RecalcPrecniAll();
    }
};

// At first the two halves meet on the axis, and then grass lies between them.
TEST_P(InMedian, StaysInTheMiddleWhenTheHalvesGetWider) {
    Road().ChangeNastavitve()->SetInt(Setting::DualCarriageway, 1);
    SetHalves(1, 1);
    const AcGePoint2dArray shoulder = Points(40, "LOCILNI_BANKINA_DESNO");
    ASSERT_NEAR(shoulder[0].x, 1, 1e-9);
    ASSERT_NEAR(shoulder[1].x, 0, 1e-9);
    AcGePoint2dArray places = GetParam();
    // The parameters give heights over the shoulder's line. That runs from the axis to offset 1,
    // so the offset without its sign is the share of the way: at 0.3, or -0.3, the height is 30
    // percent from the one at the axis to the one at the edge.
    for (AcGePoint2d& place : places) place.y += std::lerp(shoulder[1].y, shoulder[0].y, std::abs(place.x));
    MakeWall(places);
    // First one half alone gets wider, then the other as well. An element tied to the edge of
    // either would be pulled aside in one of the two rounds.
    for (const auto& [left, right] : {std::pair(1, 2), {2, 2}}) {
        SetHalves(left, right);
        const AcGePoint2dArray now = Wall();
        ASSERT_EQ(now.size(), places.size());
        // The offsets alone are compared, since the heights may change with the shoulder.
        for (std::size_t i = 0; i < now.size(); ++i) EXPECT_NEAR(now[i].x, places[i].x, 1e-9) << i;
    }
}

// The same box from its left foot, from its upper right corner and from the axis, and a bare post
// on the axis. The first point is what ties the element to the median, so each start could go
// wrong in its own way.
INSTANTIATE_TEST_SUITE_P(FromFootTopAndAxis, InMedian,
                         testing::Values(AcGePoint2dArray{{-0.3, 0}, {0.3, 0}, {0.3, 1}, {-0.3, 1}},
                                         AcGePoint2dArray{{0.3, 1}, {-0.3, 1}, {-0.3, 0}, {0.3, 0}},
                                         AcGePoint2dArray{{0, 0}, {0.3, 0}, {0.3, 1}, {-0.3, 1}, {-0.3, 0}},
                                         AcGePoint2dArray{{0, 0}, {0, 5}}));

TEST_F(PolylineElements, AnUntouchedLayerStaysAndAMovedCornerStillFollowsTheRoad) {
    const AcGePoint2dArray layer = Points(40, "ASFALTD1"), below = Points(40, "ASFALTD2");
    // Runs the update on a polyline that nobody has touched. Neither this layer nor the one below,
    // which could depend on it, may move.
    Ask(UpdateFromPolylineCommand, EntityOf(40, "ASFALTD1"), "");
    EXPECT_TRUE(SameLine(Points(40, "ASFALTD1"), layer));
    EXPECT_TRUE(SameLine(Points(40, "ASFALTD2"), below));

    const AcGePoint2d edge = Points(40, "BANKINA_DESNO").back();
    MakeWall({edge, {edge.x, 104}});
    MoveVertex(0, edge.x, 102.5);
    RaiseGradeLine(103);
    // The first corner was moved 102.5 high and off the shoulder's end, but it still belongs to
    // the road. With the grade line up by 1 both corners go up by 1.
    EXPECT_TRUE(SameLine(Wall(), {{edge.x, 103.5}, {edge.x, 105}}));
}

// A groove down to the layer, which goes down with it.
TEST_F(PolylineElements, ACornerOfTheAsphaltOnItsLayerIsNotTiedToThat) {
    constexpr int LaneEdge = 3;
    // The place at offset 1 on the layer, found between the last corner before it and the first
    // one beyond. It is worked out once, here, and stays the same place when the layer goes down
    // later.
    const auto groove = [&] {
        const AcGePoint2dArray layer = Points(40, "ASFALTD1");
        const auto outside = std::ranges::find_if(layer, [](const AcGePoint2d& one) { return one.x > 1; });
        const AcGePoint2d from = *(outside - 1);
        return from + (*outside - from) * ((1 - from.x) / (outside->x - from.x));
    }();
    // The layer is built from the surface. Were the surface's new corner tied to the layer in
    // turn, each would wait for the other, and so both are checked to have been calculated. Then
    // the section's own surface is removed, for the second way of adding the corner to start from
    // the same state.
    const auto expectGroove = [&] {
        const AcGePoint2dArray surface = Points(40, "ASFALT");
        EXPECT_EQ(std::ranges::count_if(surface, [&](auto& one) { return one.isEqualTo(groove); }), 1);
        EXPECT_TRUE(Element(40, "ASFALT")->IsCalculated());
        EXPECT_TRUE(Element(40, "ASFALTD1")->IsCalculated());
        Profile(40).RemoveElement(TypeId("ASFALT"));
        Redraw();
    };
    Ask(EditElementPointsCommand, Pick(40, "ASFALT"), "Insert", Marker(40, "ASFALT", LaneEdge),
        At(40, groove.x, groove.y), "", "");
    expectGroove();

    const AcDbObjectId drawn = EntityOf(40, "ASFALT");
    // The vertex has to go in before the lane's edge. The id is turned into an index, since
    // vertices are counted along the line.
    const int edge = Element(40, "ASFALT")->FindPointIndex(Element(40, "ASFALT")->FindPointById(LaneEdge));
    Opened<AcDbPolyline>(drawn, OpenMode::Write)->addVertexAt(edge, At(40, groove.x, groove.y).plan());
    Ask(UpdateFromPolylineCommand, drawn, "");
    expectGroove();
}

TEST_F(PolylineElements, TakesNewVerticesAndEndsThatWereLaidOnTheGround) {
    MakeWall({{20, 101}, {20, 103}, {22, 103}});
    Update([&](AcDbPolyline& line) { line.addVertexAt(2, At(40, 21, 104).plan()); });
    // The new vertex gets a number of its own, 4, and stands before point 3. The old points keep
    // theirs, so whatever refers to them still finds the same corner.
    EXPECT_EQ(WallPoints(), (Definitions{{1, Vector}, {2, Vector}, {4, Vector}, {3, Vector}}));

    // A ray from the second point would wait for that, which is built on the first.
    MoveVertex(0, 19, 100);
    MoveVertex(3, 23, 100);
    // And one that starts on the ground ends there at once.
    Update([&](AcDbPolyline& line) { line.appendVertex(At(40, 26, 100).plan()); });
    EXPECT_TRUE(SameLine(Wall(), {{19, 100}, {20, 103}, {21, 104}, {23, 100}, {26, 100}}));

    Update([&](AcDbPolyline& line) {
        // The line has five vertices now. One is moved and another put in at index 3 in a single
        // update, and the command has to tell the two apart.
        line.setPointAt(1, At(40, 19, 103).plan());
        line.addVertexAt(3, At(40, 22, 101).plan());
    });
    EXPECT_TRUE(SameLine(Wall(), {{19, 100}, {19, 103}, {21, 104}, {22, 101}, {23, 100}, {26, 100}}));
    // Moved aside by 1 while a vertex was added farther on, it is still taken for the same point
    // and not for a new one.
    EXPECT_EQ(WallPoints()[1].first, 2);
}

TEST_F(PolylineElements, CornersOfAWallOnTheGroundFollowAlikeWhereverItWasBegun) {
    const auto expectWhenRaised = [&](const char* type, const AcGePoint2dArray& places) {
        // Checks at 103 and then goes back to 102, so the next shape is drawn with the road at the
        // same height as this one.
        for (const double height : {103, 102}) {
            RaiseGradeLine(height);
            if (height == 103) {
                EXPECT_TRUE(SameLine(Points(40, type), places));
            }
        }
    };
    const AcGePoint2dArray fence{{30, 100}, {30, 103}, {31, 103}, {31, 100}};
    MakeWall(fence, "OGRAJA");
    expectWhenRaised("OGRAJA", fence);

    MakeWall({{20, 103}, {20, 100}, {21, 100}, {21, 103}});
    // Begun at its top, which goes up by 1 with the road, while the two corners on the ground stay
    // at 100. The fence before it was begun on the ground and stays as a whole.
    expectWhenRaised("ZID", {{20, 104}, {20, 100}, {21, 100}, {21, 104}});
    Ask(EditElementPointsCommand, Pick(40, "ZID"), At(40, 21, 100), At(40, 21.5, 100), "");
    expectWhenRaised("ZID", {{20, 104}, {20, 100}, {21.5, 100}, {21, 104}});
    // The wall now begins on the ground. The same element that rose with the road above must stay
    // at its height after it was replaced by this outline.
    const AcGePoint2dArray lower{{20, 100}, {20, 102}, {21, 102}, {21, 100}};
    Ask(ReplaceByPolylineCommand, DrawPolyline(lower), Pick(40, "ZID"), "");
    expectWhenRaised("ZID", lower);
}

TEST_F(PolylineElements, AWallOnACornerOfTheStrippedGroundStaysThereWhenTheGroundGetsOthers) {
    const auto corner = std::ranges::find_if(Element(40, "HUMUS")->GetActivePointArray(),
                                             [](const auto& point) { return point->GetPositionRef().x > 9; });
    const AcGePoint2d foot = (*corner)->GetPositionRef();
    const c_RuMnPrPointReference reference{TypeId("HUMUS"), (*corner)->GetId()};
    MakeWall({foot, {foot.x, 102}});
    // Those of an older file refer to the corner itself, until they are copied.
    const auto addOlder = [&](const char* type, std::unique_ptr<c_RuMnPrElemPoint> first, double offset) {
        auto older = std::make_unique<c_RuMnPrElement>(TypeId(type));
        older->AddPoint(std::move(first));
        older->AddFixedPoints(AcGePoint2dArray{{offset, 103}});
        Profile(40).AddElement(std::move(older));
    };
    addOlder("OGRAJA", std::make_unique<c_RuMnPrElemPointVector>(reference), foot.x);
    addOlder("DROG",
             std::make_unique<c_RuMnPrElemPointIntersect>(reference, 1.5, 100 - foot.y, TypeId("ZEMIN")),
             foot.x + 1.5);
    Redraw();
    Ask(CopyElementsCommand, Pick(40, "OGRAJA"), Pick(40, "DROG"), "", "All");

    // Other sampling gives the stripped ground other corners, so the number that the older
    // elements refer to may now mean another place or none.
    Road().GetPrProfilDefSeznam().SetSampling({.leftWidth = 42, .step = 3});
    Road().RecalcPrecniAll();
    // Makes sure of that: the old number must be gone or lie more than 1 away. Otherwise a point
    // that still went by the number would pass unnoticed.
    const c_RuMnPrElemPoint* const sameNumber = Profile(40).FindPoint(reference);
    EXPECT_TRUE(!sameNumber || sameNumber->GetPositionRef().distanceTo(foot) > 1);
    EXPECT_TRUE(SameLine(Wall(), {foot, {foot.x, 102}}));
    EXPECT_TRUE(SameLine(Points(40, "OGRAJA"), {foot, {foot.x, 103}}));
    EXPECT_TRUE(SameLine(Points(40, "DROG"), {{foot.x + 1.5, 100}, {foot.x + 1.5, 103}}));
}

TEST_F(PolylineElements, ACornerThatLiesOnTheStrippedGroundByChanceKeepsItsPlaceInTheShape) {
    const double stripped = std::ranges::min(Points(40, "HUMUS"), {}, &AcGePoint2d::y).y;
    // The stripped ground has to be clearly under the real one at 100, or the two couldn't be told
    // apart here.
    ASSERT_LT(stripped, 99.95);
    MakeWall({{5, 101}, {5, stripped}, {6, stripped}, {6, 101}});
    // The two lower corners lie on the stripped ground but are still to be steps from their
    // neighbours. An intersection would tear them off the wall's shape when the ground changes.
    for (const auto& [id, kind] : WallPoints()) EXPECT_EQ(kind, Vector) << id;
}

// A fill between both edges of the carriageway comes down to it, and a geotextile lies there. But a culvert
// goes with the road, and so does its bedding.
TEST_F(PolylineElements, WhatWasDrawnAlongTheStrippedGroundStaysOnThatWhenTheRoadRises) {
    const double stripped = std::ranges::min(Points(40, "HUMUS"), {}, &AcGePoint2d::y).y;
    const AcGePoint2d left = Points(40, "ASFALT").front(), right = Points(40, "ASFALT").back();
    MakeWall({left, right, {right.x, stripped}, {left.x, stripped}, left}, "FILL");
    MakeWall({{-6, stripped}, {6, stripped}}, "GEOTEXTILE");
    // Both touch the stripped ground with one side, the culvert with its bottom and the bedding
    // with its top. They are expected 1 higher with the road, corners on the ground included,
    // while the fill stretches and the geotextile stays.
    const std::map<const char*, AcGePoint2dArray> structures{
        {"CULVERT", {{-2, 100.9}, {2, 100.9}, {2, stripped}, {-2, stripped}, {-2, 100.9}}},
        {"BEDDING", {{-2.5, stripped}, {2.5, stripped}, {2.5, 99.5}, {-2.5, 99.5}, {-2.5, stripped}}}};
    for (const auto& [name, corners] : structures) MakeWall(corners, name);
    RaiseGradeLine(103);
    const AcGeVector2d up(0, 1);
    EXPECT_TRUE(SameLine(Points(40, "FILL"),
                         {left + up, right + up, {right.x, stripped}, {left.x, stripped}, left + up}));
    EXPECT_TRUE(SameLine(Points(40, "GEOTEXTILE"), {{-6, stripped}, {6, stripped}}));
    for (auto [name, corners] : structures) {
        for (AcGePoint2d& corner : corners) corner = corner + up;
        EXPECT_TRUE(SameLine(Points(40, name), corners)) << name;
    }
}

// Each corner keeps its place beside the toe there, from whichever one the body was drawn. In a cut there is
// no toe: what lies in the ground stays where it did, and a blanket would lie over the road.
TEST_F(PolylineElements, WhatEndsUnderTheToesOnTheStrippedGroundIsWiderUnderAHigherEmbankment) {
    SectionAt(40).SetTerrainPoints({SurveyPoint({40, 20, 101}), SurveyPoint({40, -20, 99})});
    Road().RecalcPrecniAll();
    // How far the stripped ground lies under 100 at the axis, as a negative number. It serves
    // below as the step from the toes down to it.
    const double topsoil = -*HeightOverPath(Points(40, "HUMUS"), {0, 100});
    ASSERT_LT(topsoil, -0.05);
    const struct {
        const char* name;
        // The right side uses the same step mirrored. A negative height leads into the ground, as
        // for the exchange and the excavation; the blanket lies on it with 0.3.
        AcGeVector2d inner;  // the lower or upper corner, from the end, inwards
    } bodies[] = {{"EXCHANGE", {0, -0.6}}, {"EXCAVATION", {0.6, -0.6}}, {"BLANKET", {0.6, 0.3}}};
    const auto outline = [&](const auto& body, int first) {
        const AcGeVector2d down(0, topsoil), inner = body.inner;
        const AcGePoint2d left = Points(40, "BREZINA_NASIP_LEVO").back() + down,
                          right = Points(40, "BREZINA_NASIP_DESNO").back() + down;
        AcGePoint2dArray corners{left, right, {right.x - inner.x, right.y + inner.y}, left + inner};
        std::ranges::rotate(corners, corners.begin() + first);
        corners.push_back(corners.front());
        return corners;
    };
    for (const auto& body : bodies)
        for (int first = 0; first < 4; ++first) {
            const std::string name = body.name + std::to_string(first);
            // Back to the height for drawing, since the round before ended in a cut. The outline
            // has to be taken after that, as it reads the toes.
            RaiseGradeLine(102);
            Road().RecalcPrecniAll();
            Redraw();
            const AcGePoint2dArray drawn = outline(body, first);
            MakeWall(drawn, name.c_str());
            RaiseGradeLine(104);
            EXPECT_TRUE(SameLine(Points(40, name), outline(body, first))) << name;
            RaiseGradeLine(97);
            // At 97 the road is in a cut and the toes are gone. The bodies in the ground are
            // expected exactly as drawn, and the blanket with no points at all.
            const bool isOnGround = body.inner.y > 0;
            EXPECT_TRUE(SameLine(Points(40, name), isOnGround ? AcGePoint2dArray{} : drawn)) << name;
            // Taken out before the next one is drawn, which could otherwise hang on its corners.
            Profile(40).RemoveFirstTmplElement(TypeId(name));
        }
}

TEST_F(PolylineElements, ReplacesAndCompletesAndErasesOnlyWhatItHasUsed) {
    MakeWall({{20, 101}, {20, 103}, {22, 103}});
    // Has two vertices where the wall has three points, and meets the wall nowhere. So it can
    // neither replace nor complete it, and both commands have to leave it in the drawing.
    const AcDbObjectId tooShort = DrawPolyline({{15, 101}, {16, 101}});
    Ask(ReplaceByPolylineCommand, tooShort, Pick(40, "ZID"));
    EXPECT_THAT(Output(), HasSubstr("fewer vertices"));
    Ask(CompleteByPolylineCommand, tooShort, Pick(40, "ZID"));
    EXPECT_THAT(Output(), HasSubstr("must begin or end"));
    EXPECT_TRUE(Exists(tooShort));

    const AcDbObjectId other = DrawPolyline({{21, 101}, {21, 104}, {23, 104}});
    Ask(ReplaceByPolylineCommand, other, Pick(40, "ZID"), "");
    // Ends where the wall ends, at 23, 104, so it is put on in reverse: 25, 102 becomes the wall's
    // last corner.
    const AcDbObjectId more = DrawPolyline({{25, 102}, {23, 104}});
    Ask(CompleteByPolylineCommand, more, Pick(40, "ZID"), "");
    EXPECT_TRUE(SameLine(Wall(), {{21, 101}, {21, 104}, {23, 104}, {25, 102}}));
    EXPECT_FALSE(Exists(other) || Exists(more));

    const AcDbObjectId point = Add(AcDbPoint(At(40, 30, 105)));
    Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), point);
    EXPECT_THAT(Output(), HasSubstr("no polyline"));
    Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), tooShort, "ZID", "Yes");
    EXPECT_THAT(Output(), HasSubstr("of that type already"));
    Ask(UpdateFromPolylineCommand, tooShort);
    // After four refusals the point and the short polyline are still there. What the two
    // successful commands used is gone, as checked above.
    EXPECT_TRUE(Exists(point) && Exists(tooShort));
}

// A street that stays, as it was measured. Where the road has an extra width, the surface has more corners.
TEST_F(PolylineElements, ACarriagewayIsWhatWasMeasuredFromWhicheverEndItWasDrawn) {
    // With seven, three and two corners, so more and fewer than the designed surface has. The
    // crossfall isn't even, and the first shape has its highest part right of the axis.
    const AcGePoint2dArray shapes[] = {
        {{-3.5, 101.9}, {-2.5, 101.94}, {-0.7, 102}, {0, 102.02}, {1, 102.1}, {2.6, 102.1}, {3.4, 102.06}},
        {{-3.6, 101.9}, {0, 102.02}, {3.2, 101.95}},
        {{-3.6, 101.9}, {3.6, 102.08}}};
    for (const double extraWidth : {0.0, 0.5}) {
        Road().ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, extraWidth);
        for (const AcGePoint2dArray& shape : shapes) {
            for (const bool isFromRight : {false, true}) {
                SCOPED_TRACE(std::to_string(shape.size()) + (isFromRight ? " from the right" : ""));
                // Removes what the round before put into this section, so that each shape replaces
                // the designed surface again.
                Profile(40).RemoveFirstTmplElement(TypeId("ASFALT"));
                Road().RecalcPrecniAll();
                AcGePoint2dArray drawn = shape;
                if (isFromRight) std::ranges::reverse(drawn);
                Ask(ReplaceByPolylineCommand, DrawPolyline(drawn), Pick(40, "ASFALT"), "");
                Road().RecalcPrecniAll();

                const AcGePoint2dArray surface = Points(40, "ASFALT"), underside = Points(40, "ASFALTD1");
                const auto placeOf = [&](int id) {
                    return Element(40, "ASFALT")->FindPointById(id)->GetPositionRef();
                };
                // The edges are found by their ids. However the street was drawn, the left one
                // must be at the left end and the right one at the right end, as other elements go
                // by these numbers.
                EXPECT_TRUE(SameLine(
                    {placeOf(PointId::SecondWideningEdge.left), placeOf(PointId::SecondWideningEdge.right)},
                    {shape.front(), shape.back()}));
                EXPECT_NEAR(placeOf(PointId::Crown).x, 0, 1e-6);
                for (const AcGePoint2d& corner : surface) {
                    // The ends were checked above and are left out, as a place at the very end of
                    // the shape may have no height over it. For the others value_or(1) makes a
                    // missing height fail.
                    const bool isEnd = corner.x < shape.front().x + 1e-6 || corner.x > shape.back().x - 1e-6;
                    EXPECT_NEAR(isEnd ? 0 : HeightOverPath(shape, corner).value_or(1), 0, 0.001) << corner.x;
                }
                // The inner corners alone, so the shape with two corners has none to check. The
                // sum on the left side avoids going below zero with an unsigned size.
                for (std::size_t i = 1; i + 1 < shape.size(); ++i) {
                    EXPECT_NEAR(HeightOverPath(surface, shape[i]).value_or(1), 0, 0.001) << shape[i].x;
                    // The first layer must follow the measured surface at a distance of 0.05.
                    EXPECT_NEAR(HeightOverPath(underside, shape[i]).value_or(1), 0.05, 0.001) << shape[i].x;
                }
            }
        }
    }
}

TEST_F(PolylineElements, ACarriagewayBesideAnAdditionalLaneStaysAsWideAsItWasMeasured) {
    // Where the right edge will be once the lane below has been added, which is 3 wide at this
    // section.
    const double edge = Points(40, "ASFALT").back().x + 3;
    Road().AddDodatniPas(Side::Right).SetParameters({&Road().GetOs(), 20.0, true}, {3, 10, 40, 10});
    Road().RecalcPrecniAll();
    Redraw();
    const AcGePoint2d end{edge, 102.2};
    // Once with a corner near the inner edge of the lane and once without one there. The outer end
    // must stay where it was measured in both cases.
    for (const AcGePoint2dArray& corners :
         {AcGePoint2dArray{{1, 102.1}, {edge - 2.6, 102.1}}, {{1, 102.1}}}) {
        AcGePoint2dArray shape = corners;
        shape.insert(shape.begin(), {-3.5, 101.9});
        shape.push_back(end);
        Ask(ReplaceByPolylineCommand, DrawPolyline(shape), Pick(40, "ASFALT"), "");
        EXPECT_TRUE(SameLine({Points(40, "ASFALT").back()}, {end}));
        // The place after the command alone would prove little: a recalculation could put the
        // lane's width on top of the measured one.
        Road().RecalcPrecniAll();
        EXPECT_TRUE(SameLine({Points(40, "ASFALT").back()}, {end}));
    }
}

// Its edge is broken: the last 20 cm hang down by 5 cm.
TEST_F(PolylineElements, AnAdditionalLaneGoesOnAsDesignedFromAnOldRoadThatWasMeasuredToAboutItsEdge) {
    const double edge = Points(40, "ASFALT").back().x;
    for (const Side side : BothSides)
        Road().AddDodatniPas(side).SetParameters({&Road().GetOs(), 20.0, true}, {3, 10, 40, 10});
    Road().RecalcPrecniAll();
    const AcGePoint2dArray designed = Points(40, "ASFALT");
    ASSERT_NEAR(designed.back().x, edge + 3, 1e-6);
    // The lane goes on from the old road's height at its edge. Measured short of the edge or just
    // to it, the whole drop of 0.05 counts. Measured 0.1 beyond it, the broken strip runs from 0.1
    // inside the edge to 0.1 outside, so at the edge it has come down by half, 0.025.
    const struct {
        double beyondEdge, drop;  // of the lane
    } cases[] = {{-1, 0.05}, {-0.2, 0.05}, {0, 0.05}, {0.1, 0.025}};
    for (const auto& [beyondEdge, drop] : cases) {
        SCOPED_TRACE(beyondEdge);
        Profile(40).RemoveFirstTmplElement(TypeId("ASFALT"));
        Road().RecalcPrecniAll();
        Redraw();
        const double end = edge + beyondEdge;
        AcGePoint2dArray measured;
        // Two corners at the ends, lowered by 0.05, and two that are 0.2 inside and lie on the
        // designed surface. The comparison with end is exact, as the outer offsets are that very
        // number.
        for (const double x : {-end, 0.2 - end, end - 0.2, end})
            measured.emplace_back(x, *TopOfPath(designed, x) + (std::abs(x) == end ? -0.05 : 0));
        Ask(ReplaceByPolylineCommand, DrawPolyline(measured), Pick(40, "ASFALT"), "Other", "All");
        EXPECT_NEAR(Points(0, "ASFALT").back().x, edge, 1e-6) << "without a lane";
        // The second round runs after the recalculation at the end of the first, and has to find
        // the same surface.
        for (const char* const when : {"drawn", "calculated again"}) {
            SCOPED_TRACE(when);
            const AcGePoint2dArray surface = Points(40, "ASFALT");
            const AcGeVector2d down{0, -drop};
            EXPECT_TRUE(SameLine({surface.front(), surface.back()},
                                 {designed.front() + down, designed.back() + down}));
            Road().RecalcPrecniAll();
        }
    }
}

TEST_F(PolylineElements, ACornerMeasuredInAnAdditionalLaneIsThereOnlyWhereThatIs) {
    const double edge = Points(40, "ASFALT").back().x;
    for (const Side side : BothSides)
        Road().AddDodatniPas(side).SetParameters({&Road().GetOs(), 20.0, true}, {3, 10, 40, 10});
    Road().RecalcPrecniAll();
    AcGePoint2dArray measured;
    // The corners at 1 beyond the old edges lie within the lanes and are raised by 0.05; the outer
    // ends are as designed.
    for (const double x : {-edge - 3, -edge - 1, edge + 1, edge + 3})
        measured.emplace_back(x, *TopOfPath(Points(40, "ASFALT"), x) + (std::abs(x) < edge + 2 ? 0.05 : 0));
    Ask(ReplaceByPolylineCommand, DrawPolyline(measured), Pick(40, "ASFALT"), "Other", "All");
    for (const AcGePoint2d& corner : measured)
        EXPECT_NEAR(*TopOfPath(Points(40, "ASFALT"), corner.x), corner.y, 1e-6);
    // The measured surface was copied to these sections, where the lane is missing. The corners at
    // 1 beyond the edge have no place there: the surface must end at the old edges, and its
    // corners mustn't run back and forth.
    for (const double without : {0, 100}) {
        const AcGePoint2dArray surface = Points(without, "ASFALT");
        EXPECT_TRUE(std::ranges::is_sorted(surface, {}, &AcGePoint2d::x)) << without;
        EXPECT_NEAR(surface.front().x, -edge, 1e-6) << without;
        EXPECT_NEAR(surface.back().x, edge, 1e-6) << without;
    }
}

TEST_F(PolylineElements, TheSlopeStaysAtTheOuterEndOfAShoulderThatWasDrawnFromThere) {
    AcGePoint2dArray shoulder = Points(40, "BANKINA_DESNO");
    shoulder.back() = shoulder.back() + AcGeVector2d{0.4, -0.1};
    const AcGePoint2d edge = shoulder.back();
    // Drawn from outside inwards, and with its outer end 0.4 farther out and 0.1 lower. The
    // embankment's slope must begin at this end, not at the last point of the polyline, which is
    // at the road.
    std::ranges::reverse(shoulder);
    Ask(ReplaceByPolylineCommand, DrawPolyline(shoulder), Pick(40, "BANKINA_DESNO"), "");
    EXPECT_TRUE(SameLine({Points(40, "BREZINA_NASIP_DESNO").front()}, {edge}));
}

TEST_F(PolylineElements, AClosedPolylineGivesAllItsSides) {
    const auto drawClosed = [this](const AcGePoint2dArray& places) {
        const AcDbObjectId drawn = DrawPolyline(places);
        // Closes the line by its flag and not by another vertex, so the last side is in none of
        // the vertices. The element is therefore expected with one point more, which repeats the
        // first.
        Opened<AcDbPolyline>(drawn, OpenMode::Write)->setClosed(true);
        return drawn;
    };
    AnswerColour(1);
    Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), drawClosed({{20, 101}, {20, 103}, {21, 103}}),
        "ZID", "");
    EXPECT_TRUE(SameLine(Wall(), {{20, 101}, {20, 103}, {21, 103}, {20, 101}}));
    Ask(ReplaceByPolylineCommand, drawClosed({{20, 101}, {20, 104}, {22, 104}, {22, 101}}), Pick(40, "ZID"),
        "");
    EXPECT_TRUE(SameLine(Wall(), {{20, 101}, {20, 104}, {22, 104}, {22, 101}, {20, 101}}));
}

TEST_F(PolylineElements, AnArcKeepsItsShapeWithinAMillimetre) {
    const AcDbObjectId drawn = DrawPolyline({{20, 101}, {20, 103}, {22, 103}});
    Opened<AcDbPolyline>(drawn, OpenMode::Write)->setBulgeAt(1, -1);  // half a circle over the last two
    AnswerColour(1);
    Ask(NewElementFromPolylineCommand, Pick(40, "ZEMIN"), drawn, "ZID", "");
    const AcGePoint2dArray wall = Wall();
    ASSERT_GT(wall.size(), 4u);
    EXPECT_TRUE(wall.back().isEqualTo({22, 103}, {1e-9, 1e-9}));
    // Starts with the first chord of the arc, between points 1 and 2. All points must lie on the
    // circle of radius 1 around 21, 103, and above its middle, which tells the side to which the
    // arc bends.
    for (std::size_t i = 2; i < wall.size(); ++i) {
        EXPECT_NEAR(wall[i].distanceTo({21, 103}), 1, 1e-9);
        // The middle of a chord is where it is farthest from the arc, so this bounds the error of
        // the whole piece.
        EXPECT_NEAR((wall[i - 1] + (wall[i] - wall[i - 1]) * 0.5).distanceTo({21, 103}), 1, 0.001);
        EXPECT_GE(wall[i].y, 103 - 1e-9);
    }
}

TEST_F(PolylineElements, APointChangesItsKindInItsPlace) {
    const AcGePoint2dArray wall{{20, 101}, {20, 103}, {22, 103}};
    MakeWall(wall);
    // Point 1 itself, and point 3, which is built on 1 by way of 2. Either would make a circle.
    for (const int base : {1, 3}) {
        Ask(ChangePointKindCommand, Pick(40, "ZID"), Marker(40, "ZID", 1), "Vector", Pick(40, "ZID"),
            Marker(40, "ZID", base));
        EXPECT_THAT(Output(), HasSubstr("can't follow itself"));
    }
    // Fixed, point 3 no longer depends on the others, so point 1 may now be built on it, which was
    // refused before. The kinds change and the places stay.
    Ask(ChangePointKindCommand, Pick(40, "ZID"), Marker(40, "ZID", 3), "Fixed", "");
    Ask(ChangePointKindCommand, Pick(40, "ZID"), Marker(40, "ZID", 1), "Vector", Pick(40, "ZID"),
        Marker(40, "ZID", 3), "");
    EXPECT_EQ(WallPoints(), (Definitions{{1, Vector}, {2, Vector}, {3, Fixed}}));
    EXPECT_TRUE(SameLine(Wall(), wall));
    EXPECT_THAT(Output(), testing::Not(HasSubstr("isn't fixed")));
    // This time the change is to go to the other sections as well, and the message that was absent
    // above is expected.
    Ask(ChangePointKindCommand, Pick(40, "ZID"), Marker(40, "ZID", 2), "Fixed", "Other", "All");
    EXPECT_THAT(Output(), HasSubstr("isn't fixed"));
}
