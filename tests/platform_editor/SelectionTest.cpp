/*
 * Checks which entities are found at a point or in a rectangle, and how a dialogue of acedSSGet
 * builds its selection. The fixture adds three entities to a new host and registers the commands
 * "choose" and "one", which store their result in two variables of this namespace. Tests either
 * call FindEntityAt and FindEntitiesIn directly or type answers with host.Type and then read those
 * variables. They hold the result of the last command, so they have to be read before the next one
 * is typed.
 */
#include "platform/editor/view/Picking.h"

#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/entities/Texts.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

// The commands' lambdas capture nothing, so their results have to live outside the fixture.
// Nothing resets them between tests.
AcDbObjectIdArray selected;
int selectionStatus;

class Selection : public testing::Test {
protected:
    Selection() {
        FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
            ->addCommand("TEST", "choose", "choose", CommandModal,
                         [] { selectionStatus = acedSSGet(":$", nullptr, selected); });
        // With ":S" the selection ends after one pick, while "choose" goes on until an empty
        // answer.
        FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
            ->addCommand("TEST", "one", "one", CommandModal,
                         [] { selectionStatus = acedSSGet(":$:S", nullptr, selected); });
    }

    // Has to stand before the ids, because their initialisers add entities to it. The order of
    // adding, circle, line, point, is also the order of the results of FindEntitiesIn.
    TestHost host;
    // A circle of radius 10, a line through it that ends far outside, and a point in its middle.
    const AcDbObjectId circle = host.Add(AcDbCircle({0, 0, 0}, 10));
    const AcDbObjectId line = host.Add(AcDbLine({0, 5, 0}, {100, 5, 0}));
    const AcDbObjectId point = host.Add(AcDbPoint({0, 0, 0}));
};

TEST_F(Selection, FindsWhatIsSeenAtAPoint) {
    // The reach is measured from the ring: 10.05 is 0.05 away from the radius of 10, and (7.07,
    // 7.07) is 9.9985 from the centre.
    EXPECT_EQ(FindEntityAt({10.05, 0}, 0.1), circle);
    EXPECT_EQ(FindEntityAt({7.07, 7.07}, 0.1), circle);
    EXPECT_EQ(FindEntityAt({50, 5}, 0.1), line);
    EXPECT_EQ(FindEntityAt({5, 0}, 0.1), AcDbObjectId());  // inside the circle there is nothing
    // The point lies on the line and 1.34 inside the ring, so both are within the reach of 3.
    EXPECT_EQ(FindEntityAt({7.07, 5}, 3), line);           // of several the nearest

    // A line drawn later doesn't hide the point that it runs through.
    const AcDbObjectId later = host.Add(AcDbLine({-3, 0, 0}, {3, 0, 0}));
    EXPECT_EQ(FindEntityAt({0.5, 0}, 1), point);
    EXPECT_EQ(FindEntityAt({2, 0}, 1), later);

    host.Database().layers();
    const Opened<AcDbLayerTableRecord> layer(host.Database().currentLayer(), OpenMode::Write);
    layer->setOff(true);
    EXPECT_EQ(FindEntityAt({50, 5}, 0.1), AcDbObjectId());
}

TEST_F(Selection, FindsTheNearestOfThoseThatAreWanted) {
    // Layers of asphalt, with a text under them.
    const AcDbObjectId top = host.Add(AcDbLine({200, 0.1, 0}, {210, 0.1, 0}));
    const AcDbObjectId under = host.Add(AcDbLine({200, 0.05, 0}, {210, 0.05, 0}));
    const AcDbObjectId same = host.Add(AcDbLine({210, 0.05, 0}, {200, 0.05, 0}));
    AcDbText text;
    text.setPosition({204, -1, 0});
    text.setHeight(0.9);
    text.setTextString("2.5 %");
    const AcDbObjectId label = host.Add(text);
    // The top line is 0.01 away and the others 0.04, so distance decides although they were added
    // later.
    EXPECT_EQ(FindEntityAt({205, 0.09}, 0.5), top);
    // Two lines coincide here, 0.01 away, and of equals the one added last is taken.
    EXPECT_EQ(FindEntityAt({205, 0.04}, 0.5), same);
    // Within the text's height the distance to it is nothing, while the nearest line is 0.45 away
    // and also within reach.
    EXPECT_EQ(FindEntityAt({205, -0.4}, 0.5), label);
    EXPECT_EQ(FindEntityAt({205, 0.04}, 0.5, [&](const AcDbObjectId& id) { return id == under; }), under);
}

TEST_F(Selection, TypedCoordinatesMeanWhatLiesThere) {
    // The view now spans 10000 units, so a reach measured on the screen could cover many units. A
    // typed "50,12", 7 units off the line, must still find nothing, and "50,5.01" must find it.
    host.Type("zoom", "-5000,-5000", "5000,5000");
    host.Type("choose", "50,12", "50,5.01", "");
    EXPECT_EQ(selected, AcDbObjectIdArray{line});
    // The line ends at (100, 5), again 7 units away.
    host.Type("movevertex", "100,12");
    EXPECT_TRUE(host.HasPrinted("No vertex"));
}

TEST_F(Selection, TellsInsideFromCrossing) {
    // Half a unit wider than the circle on each side, so that the circle is inside while the line
    // leaves on the right.
    const AcGeBoundBlock2d around({-10.5, -10.5}, {10.5, 10.5});
    EXPECT_EQ(FindEntitiesIn(around, false), (AcDbObjectIdArray{circle, point}));
    EXPECT_EQ(FindEntitiesIn(around, true), (AcDbObjectIdArray{circle, line, point}));
    // Within the circle's ring, and at a corner of its box that the ring doesn't reach.
    EXPECT_EQ(FindEntitiesIn({{1, 1}, {3, 3}}, true), AcDbObjectIdArray{});
    // The corner nearest to the centre, (9, 9), is 12.7 away from it, beyond the radius of 10,
    // though the circle's box goes up to (10, 10).
    EXPECT_EQ(FindEntitiesIn({{9, 9}, {12, 12}}, true), AcDbObjectIdArray{});
    EXPECT_EQ(FindEntitiesIn({{9, -1}, {12, 1}}, true), AcDbObjectIdArray{circle});
}

TEST_F(Selection, LinesWithoutAnEndAreCutButNeverInside) {
    const AcDbObjectId ray = host.Add(AcDbRay({200, 0, 0}, {1, 1, 0}));
    host.Add(AcDbRay({300, -300, 0}, {0, 0, 1}));  // upright, so that it leads nowhere in the plan
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName("GRID");
    const AcDbObjectId block = host.Database().blocks().add(std::move(record));
    std::unique_ptr<AcDbEntity> across =
        std::make_unique<AcDbXline>(AcGePoint3d{0, 1, 0}, AcGeVector3d{1, 0, 0});
    Opened<AcDbBlockTableRecord>(block)->appendEntity(across);
    // The block's line y = 1 is stretched to y = 10, turned by a quarter to x = -10 and shifted to
    // x = -60, where it runs upright without an end.
    AcDbBlockReference turned({-50, 0, 0}, block);
    turned.setScale(10);
    turned.setRotation(std::numbers::pi / 2);
    const AcDbObjectId grid = host.Add(turned);

    EXPECT_EQ(FindEntityAt({500200, 500000}, 0.1), ray);
    // Lies on the ray's line, but behind its start at (200, 0).
    EXPECT_EQ(FindEntityAt({100, -100}, 0.1), AcDbObjectId());
    for (const double y : {-9000, 9000}) EXPECT_EQ(FindEntityAt({-60, y}, 0.1), grid);
    const AcGeBoundBlock2d all({-250, -250}, {250, 250});
    EXPECT_EQ(FindEntitiesIn(all, false), (AcDbObjectIdArray{circle, line, point}));
    // The ray cuts the rectangle between (200, 0) and (250, 50), the grid at x = -60.
    EXPECT_EQ(FindEntitiesIn(all, true), (AcDbObjectIdArray{circle, line, point, ray, grid}));
}

TEST_F(Selection, KeepsTheOrderOfChoosing) {
    // "all" adds the circle behind the point and the line, which keep their places. Removing the
    // circle and adding it again puts it at the end once more.
    host.Type("choose", point, "50,5", "all", "r", circle, "a", circle, "");
    EXPECT_EQ(selectionStatus, RTNORM);
    EXPECT_EQ(selected, (AcDbObjectIdArray{point, line, circle}));

    // "w" takes what is inside, without the line that sticks out. "c" below also takes what the
    // rectangle cuts, and the point at the centre is outside that one.
    host.Type("choose", "w", "-11,-11", "11,11", "");
    EXPECT_EQ(selected, (AcDbObjectIdArray{circle, point}));
    host.Type("choose", "c", "-11,4", "11,6", "");
    EXPECT_EQ(selected, (AcDbObjectIdArray{circle, line}));
    // The point was added last. An answer that means nothing doesn't end the selection or change
    // it.
    host.Type("choose", "last", "nonsense", "");
    EXPECT_EQ(selected, AcDbObjectIdArray{point});
}

TEST_F(Selection, TakesWhatIsWantedWhereAnotherEntityCoversIt) {
    static AcDbObjectId wanted;
    // Static, because the command's lambda can't capture it.
    wanted = circle;
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", "circle", "circle", CommandModal, [] {
            const SelectionPrompts prompts{"", "", [](const AcDbObjectId& id) { return id == wanted; }};
            selectionStatus = acedSSGet(":$:S", &prompts, selected);
        });
    // (8.66, 5) lies on the line and about 0.0002 inside the ring, so without a filter the line is
    // the nearest.
    host.Type("one", "8.66,5");
    EXPECT_EQ(selected, AcDbObjectIdArray{line});
    host.Type("circle", "8.66,5");
    EXPECT_EQ(selected, AcDbObjectIdArray{circle});
    host.Type("circle", "50,5");
    EXPECT_EQ(selected, AcDbObjectIdArray{line}) << "so that the command can say what is wrong with it";
}

TEST_F(Selection, SaysHowItEnded) {
    // Ending with nothing chosen gives RTERROR.
    host.Type("choose", "");
    EXPECT_EQ(selectionStatus, RTERROR);
    // Without the empty answer that ends it the selection is cancelled, and what "all" had chosen
    // is dropped.
    host.Type("choose", "all");
    EXPECT_EQ(selectionStatus, RTCAN);
    EXPECT_TRUE(selected.empty());
    // The first pick ends the selection, and the zoom after it leaves the result alone.
    host.Type("one", "50,5", "zoom", "e");
    EXPECT_EQ(selectionStatus, RTNORM);
    EXPECT_EQ(selected, AcDbObjectIdArray{line});
    // A miss also ends it, with the same status as an empty selection.
    host.Type("one", "500,500");
    EXPECT_EQ(selectionStatus, RTERROR);
}

}  // namespace
