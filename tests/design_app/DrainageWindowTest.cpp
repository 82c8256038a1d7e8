/*
 * Drives the window that lists the drains on the left and right of a road, and checks the lists,
 * the model and the lines in the drawing after each round of input. OpenFor selects a road and
 * opens the window for it, Shows compares a list within the typed sequence, and CountLinesOn
 * counts lines by layer. Answers to questions have to be given before the input that raises them.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "tests/TestDrains.h"
#include "tests/design_app/DesignProgram.h"

namespace {

const std::string Titles = "Name\tStation\tKind";

class DrainageWindow : public DesignProgram {
protected:
    c_RuRdRoadObject& AddStraightRoad(const std::string& name) {
        c_RuRdRoadObject& road = AddRoad(name);
        LayAxis(road.GetOs(), {{0, 0}, {200, 0}});
        return road;
    }
    void OpenFor(const std::string& road) {
        host.Type("@select workspace #1 #1 " + road + " #2", "@menu 32803");
    }

    int CountLinesOn(std::string_view layer) const {
        return int(std::ranges::count(host.All<AcDbLine>(), layer,
                                      [](const AcDbLine* line) { return std::string(line->layer()); }));
    }
};

TEST_F(DrainageWindow, AddsLaysListsAndDeletesADrain) {
    c_RuRdRoadObject& road = AddStraightRoad("Cesta");
    OpenFor("Cesta");
    // Editing and deleting with an empty list must do nothing, and a drain without a name is
    // refused until one is set.
    host.Type("@press editRight", "@press deleteRight", "@press addRight", "@refused ok", "@set name Prvi",
              "@ok", "@press addRight", "@set name Drugi", "@set sewer on", "@ok",
              Shows("right", Titles + "\nPrvi\t\tDrain\nDrugi\t\tSewer"), Shows("left", Titles));

    // The second drain is the one being edited. Ten units of the drawing are one of height: 11000
    // and 10990 stand for 100 and 99. Station 70 is halfway between 20 and 120, so its height is
    // 99.5, and a fall of 1 in 100 is listed as -1.000.
    host.Type("@press editRight", "20,11000", "120,10990", TestHost::Esc);
    c_RuRdPrecniOdvodnja passing;
    road.FindFolder2ObjectAtStac(70, passing);
    EXPECT_EQ(passing.kind, DrainageKind::Sewer);
    EXPECT_NEAR(passing.height, 99.5, 1e-9);

    OpenFor("Cesta");
    host.Type("@select right Drugi", "@open right", "@print vertices", "@press close");
    EXPECT_TRUE(HasPrinted("\t99.0\t-1.000")) << host.Output();
    EXPECT_EQ(CountLinesOn("Od1"), 1);
    host.Answer(MessageAnswer::Ok);
    host.Type("@press deleteRight", Shows("right", Titles + "\nPrvi\t\tDrain"));
    EXPECT_EQ(CountLinesOn("Od1"), 0);
}

TEST_F(DrainageWindow, DrawsADrainOnceForEachPress) {
    auto& drain =
        AddDrain(AddStraightRoad("Cesta"), Side::Left, DrainageKind::Ditch, {{0, 99, 99}, {50, 98, 98}});
    // Clears any lines there may be, so that the count below comes from the press alone.
    drain.EraseDrawing();
    OpenFor("Cesta");
    host.Type("@select left #1", "@press drawLeft");
    EXPECT_EQ(CountLinesOn("Od1"), 1);
    drain.EraseDrawing();
    // The press was used up by its own drawing, so the commands typed without a new one draw
    // nothing.
    host.Type("RuViRdDrawOdvodnjaVP", "RuViRdOdvodnjaVP");
    EXPECT_EQ(CountLinesOn("Od1"), 0);
}

TEST_F(DrainageWindow, OutlivesItsDrainsAndRoads) {
    auto& gone = AddDrain(AddStraightRoad("Prva"), Side::Left, DrainageKind::Ditch, {});
    c_RuRdRoadObject& second = AddStraightRoad("Druga");
    AddDrain(second, Side::Left, DrainageKind::Drain, {});
    OpenFor("Prva");
    // The window is still open and lists this drain, so the delete that follows works on a row
    // whose object is gone.
    gone.GetParentFolder()->RemoveObject(&gone);
    host.Type("@select left #1", "@press deleteLeft", Shows("left", Titles));

    // The editor is ended before its drain goes.
    OpenFor("Druga");
    host.Answer(MessageAnswer::Ok);
    host.Type("@select left #1", "@press editLeft", "10,20990");
    OpenFor("Druga");
    host.Type("@select left #1", "@press deleteLeft", Shows("left", Titles));
    AddDrain(second, Side::Left, DrainageKind::Drain, {});
    OpenFor("Druga");
    host.Answer(MessageAnswer::No);
    // No drops the changes, and the window is left without a road: both lists are empty and
    // nothing can be added.
    host.Type("RuViNewWorkspace", Shows("left", Titles), CanUse("addLeft", false));
}

TEST_F(DrainageWindow, ASewerIsMadeFromAPolylineInThePalette) {
    AddProject();
    AcDbPolyline line;
    // Three corners make two straight pieces, hence the 2 lines counted below.
    for (const AcGePoint2d& corner : {AcGePoint2d(0, 0), {60, 0}, {60, 40}}) line.appendVertex(corner);
    const AcDbObjectId picked = host.Add(line);
    host.Type("@select workspace #1 #1", "@menu 32772", "@set name Kanal", "@set sewer on", "@ok",
              "@menu 32838", picked, "");
    EXPECT_EQ(CountLinesOn("RURDOS_TANGENTE"), 2);
    host.Type("@menu 32798");
    EXPECT_EQ(CountLinesOn("RURDOS_TANGENTE"), 0);
    host.Type("@menu 32802", "@menu 32781");
    EXPECT_EQ(CountLinesOn("RURDOS_TANGENTE"), 2);

    // The point 63,25 lies beside the second piece, 25 past the corner at 60, so its station is 60
    // + 25 = 85.
    host.Type("@menu 32798", "@menu 32780", "@menu 32778", "@menu 32783", "63,25", TestHost::Esc);
    EXPECT_EQ(CountLinesOn("RURDOS_TANGENTE"), 2);
    EXPECT_TRUE(HasPrinted("Station = 85.000")) << host.Output();
    host.Type("@menu 32779", "@menu 32811", "42,0", TestHost::Esc, "@menu 32792", "@cancel");
    EXPECT_TRUE(HasPrinted("Station = 42.000")) << host.Output();

    host.Type("@menu 32797", "@select workspace #1 #1", "@menu 32836");
    const c_RuMnDesignObject& copy = *RootFolder().GetObjects().GetTail();
    // The copy is added at the end, so head and tail differ only if there really is a second
    // object.
    EXPECT_NE(&copy, RootFolder().GetObjects().GetHead());
    EXPECT_EQ(copy.GetObjectKind(), DesignObjectKind::Sewer);
}

}  // namespace
