/*
 * Drives the menus and dialogs of one road by scripted input and reads the effect back from the
 * drawing, the view and the workspace's unsaved flag. The fixture prepares ground, axis, grade
 * line and section interval, so each test starts with the same road A1 and sends its steps through
 * host.Type. Drawn things are recognised by the ending of their layer or by their coordinates.
 * Since the axis lies on the x axis, a station is simply an x and a distance from the axis a y.
 */
#include "host/geometry/Transform2d.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/view/View.h"
#include "tests/TestSite.h"
#include "tests/design_app/DesignProgram.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/StationList.h"

#include <map>

namespace {

// The menus of a road that runs 200 m eastwards, 2 m over level ground, with a section every 20 m.
class RoadEntries : public DesignProgram {
protected:
    // Ground is surveyed 50 m beyond the axis at both ends and on both sides, so that sections
    // near station 0 or 200 still meet terrain.
    RoadEntries() {
        Survey({-50, -50}, {250, 50}, 50, [](double, double) { return 100.0; });
        LayAxis(road.GetOs(), {{0, 0}, {200, 0}});
        LayGradeLine(road.GetNiveleta(), {{0, 102}, {200, 102}});
        road.GetPrProfilDefSeznam().SetInterval(20);
    }

    // Only the ending of the layer name is compared, so whatever stands before it does not matter.
    int CountOn(std::string_view layer) const {
        return int(std::ranges::count_if(host.All(),
                                         [&](const auto* one) { return one->layer().ends_with(layer); }));
    }
    // A line of the plan that runs beside the axis at that y; null when there is none.
    AcDbObjectId BodyLineAt(double y) const {
        // Every vertex has to lie at y within 1e-6, so a line that merely touches or crosses that
        // y is passed over. The first match is returned.
        for (const AcDbPolyline* line : host.All<AcDbPolyline>())
            if (std::ranges::all_of(line->vertices(),
                                    [&](auto& one) { return std::abs(one.point.y - y) < 1e-6; }))
                return line->objectId();
        return {};
    }

    // This initialiser runs before the constructor's body, which already lays the axis and the
    // grade line on the road.
    c_RuRdRoadObject& road = AddRoad("A1");
};

TEST_F(RoadEntries, ResultantSlopesAreErasedAloneAndDrawnAgain) {
    host.Type("@press BITMAP_RECALCULATE");
    const int arrows = CountOn("REZULTIRAJOCI");
    // The total is kept beside the number of arrows: after the deletion it must have fallen by
    // exactly that number, which shows that nothing else was erased.
    const std::size_t all = host.All().size();
    // Without any arrows the comparisons below would hold even if the menu entries did nothing.
    ASSERT_GT(arrows, 0);
    host.Type("@select workspace #1 #1 A1 Resultant", "@menu 33207");
    EXPECT_EQ(CountOn("REZULTIRAJOCI"), 0);
    EXPECT_EQ(host.All().size(), all - arrows);
    host.Type("@menu 33205");
    EXPECT_EQ(CountOn("REZULTIRAJOCI"), arrows);
}

TEST_F(RoadEntries, ASewerIsLabelledForTheScaleOfItsSettings) {
    // The empty input ends the polyline. The point 40,20 then picks it on its first segment, which
    // runs from 0,20 to 80,20.
    host.Type("@select workspace #1 #1", "@menu 32772", "@set name Kanal", "@set sewer on", "@ok", "pline",
              "0,20", "80,20", "200,50", "", "RuViAlgnFromPoly", "40,20", "");
    // Gives the scale of the first label found, or 0 when there is none, which the assertion below
    // turns into a failure.
    const auto labelScale = [&] {
        for (const auto* label : host.All<AcDbBlockReference>())
            if (label->layer().ends_with("TEMENA")) return label->scaleX();
        return 0.0;
    };
    const double before = labelScale();
    ASSERT_GT(before, 0);
    host.Type("@select workspace #1 #1 Kanal", "@menu 32786", "@set scale 250", "@ok");
    // A label that grows in proportion to the scale's denominator shrinks to a quarter when 1000
    // becomes 250.
    EXPECT_NEAR(labelScale(), before / 4, 1e-9);
}

TEST_F(RoadEntries, OkWithoutAChangeLeavesTheWorkspaceAsItWas) {
    // The numbers after the road pick its category rows by position: #1 is the plan, #3 the cross
    // sections, #4 the traffic equipment and #5 the resultant slopes.
    const std::string object = "@select workspace #1 #1 A1", plan = object + " #1", sections = object + " #3",
                      traffic = object + " #4", slopes = object + " #5";
    // Adds a lane on the left, so that the plan's dialog has a row to edit further down. The first
    // ok closes the inner dialog and the second the outer one.
    host.Type(plan, "@menu 32801", "@press addLeft", "@set station 60", "@set width 3", "@set full 50", "@ok",
              "@ok");
    // Saving clears the unsaved flag. It has to come after the lane is added, or each check below
    // would see that edit instead of its own dialog.
    ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile(folder / "a1.ruw"));
    // Opens an entry, runs the optional steps inside it and confirms. The flag is checked after
    // each entry, so that a failure names the dialog that caused it.
    const auto look = [&](const std::string& place, const std::string& entry, const auto&... lines) {
        host.Type(place, entry, lines..., "@ok");
        EXPECT_FALSE(GetCurrentWorkspace()->HasUnsavedChanges()) << place << ' ' << entry;
    };
    look(object, "@menu 32799");
    look(object, "@menu 32786");
    look(object, "@menu 32800");
    // The ok given here closes the inner editor; the one that look appends closes the dialog
    // around it.
    look(plan, "@menu 32801", "@select left #1", "@press editLeft", "@ok");
    look(sections, "@menu 32785", "@select rows #5", "@press edit", "@ok");
    look(sections, "@menu 32813");
    look(traffic, "@menu 32828");
    look(slopes, "@menu 33208");

    // Its lane is laid anew with them.
    host.Type(object, "@menu 32802", "ruvidrawvp", "ruvios3d");
    EXPECT_FALSE(GetCurrentWorkspace()->HasUnsavedChanges());
    // Undo has to halt at the command named in the message instead of going back past it.
    host.Type(object, "@menu 32802", "undo");
    EXPECT_TRUE(host.HasPrinted("Undo stops at ruvidrawoswithtrup"))
        << "the lane's former axis would be back";
}

TEST_F(RoadEntries, TheDrawnProfileFollowsTheTerrain) {
    // Turns station and height into a place in the drawing. It is fetched once, so the checks
    // before and after the survey look at the same places.
    c_Transform2d view{};
    road.GetVpTransform(view);
    const auto isDrawn = [&](double stac, double height) {
        const AcGePoint2d place(view.GetX(stac), view.GetY(height));
        return std::ranges::any_of(host.All<AcDbPolyline>(), [&](const AcDbPolyline* line) {
            return std::ranges::any_of(line->vertices(), [&](auto& one) {
                return one.point.isEqualTo(place, {1e-6, 1e-6});
            });
        });
    };
    ASSERT_TRUE(isDrawn(100, 100));
    // Raises the ground at station 100 from 100 to 101.5. The drawing keeps the old line until the
    // next command runs, which is why both states are checked around "ruvi".
    SurveyPoint({100, 0, 101.5});
    EXPECT_FALSE(isDrawn(100, 101.5));
    host.Type("ruvi");
    EXPECT_TRUE(isDrawn(100, 101.5));
    EXPECT_FALSE(isDrawn(100, 100));
}

// Not only an edit of its lines: here it is a setting.
TEST_F(RoadEntries, WhatShowsTheSectionsFollowsEachChangeOfTheRoad) {
    // Looks for a stake-out block at that y, at whatever station it stands.
    const auto stakedOut = [&](double y) {
        return std::ranges::any_of(host.All<AcDbBlockReference>(), [&](const auto* one) {
            return one->layer().ends_with("ZAKOLICBA") && std::abs(one->position().y - y) < 1e-6;
        });
    };
    host.Type("@press BITMAP_RECALCULATE", "ruvidrawvp");
    // The road runs east, so its right side has negative y and its right edge starts at -3.5.
    ASSERT_TRUE(BodyLineAt(-3.5) && stakedOut(-3.5));
    const int arrows = CountOn("REZULTIRAJOCI");
    // The setting is changed directly on the road, without a dialog that could redraw anything.
    // Half a metre more on the right moves the edge from -3.5 to -4 once the next command runs.
    road.ChangeNastavitve()->SetDouble(Setting::ExtraWidthRight, 0.5);
    host.Type("ruvi");
    EXPECT_TRUE(stakedOut(-4) && !stakedOut(-3.5));
    EXPECT_GT(CountOn("REZULTIRAJOCI"), arrows) << "the new strip has arrows too";
    // A line that is erased and drawn again gets another id, so an equal id after the second
    // "ruvi" proves that the line was left alone.
    const AcDbObjectId edge = BodyLineAt(-4);
    ASSERT_TRUE(edge);
    host.Type("ruvi");
    EXPECT_EQ(BodyLineAt(-4), edge) << "nothing has changed since";
}

TEST_F(RoadEntries, AnEdgeGoesBackInThePlanWhenItsAdditionalAxisIsDeleted) {
    // The additional axis runs 9 m to the left of the road's own and carries the edge of the
    // asphalt there, so no line may remain at the usual 3.5.
    LayAxis(*road.AddDodatnaOs("Wide"), {{0, 9}, {200, 9}});
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "Wide", AdditionalLine::Axis,
                             {road.GetAsfaltTypes().front(), 2}, 0);
    host.Type("@press BITMAP_RECALCULATE");
    ASSERT_TRUE(BodyLineAt(9));
    ASSERT_FALSE(BodyLineAt(3.5));
    // No recalculation is pressed after this: confirming the dialog must be enough to bring the
    // edge back to 3.5.
    host.Type("@menu 32792", "@select entries Wide", "@press delete", "@ok");
    EXPECT_FALSE(BodyLineAt(9));
    EXPECT_TRUE(BodyLineAt(3.5));
}

TEST_F(RoadEntries, EachKindOfObjectZoomsToItsOwnSheets) {
    // Adds a railway and a regulation beside the road, each with an axis of its own, so that three
    // kinds of object have sections to draw.
    for (const std::string kind : {"railway", "regulation"}) {
        host.Type("@select workspace #1 #1", "@menu 32772", "@set name " + kind, "@set " + kind + " on",
                  "@ok", "ruos", "0,20", "200,20", TestHost::Esc);
    }
    const auto sectionsOf = [](const std::string& name) {
        return "@select workspace #1 #1 " + name + " Cross";
    };
    std::map<std::string, AcGePoint2d> middles;
    double lastX = 0;
    for (const char* name : {"A1", "railway", "regulation"}) {
        host.Type(sectionsOf(name), "@menu 32830", "@ok");
        middles[name] = GetView().center;
        // The exchange hands back the former x while storing the new one, so each object's sheets
        // must lie further right than those of the object before.
        EXPECT_GT(GetView().center.x, std::exchange(lastX, GetView().center.x)) << name;
    }
    for (const auto& [name, middle] : middles) {
        // Resets the view first, so that the middle found afterwards can only come from the zoom
        // entry and not from the view left by the drawing.
        SetView({});
        host.Type(sectionsOf(name), "@menu 32777");
        EXPECT_EQ(GetView().center, middle) << name;
    }
}

TEST_F(RoadEntries, ARiversMenuHasItsQuantities) {
    host.Type("@select workspace #1 #1", "@menu 32772", "@set name River", "@set regulation on", "@ok",
              "ruos", "0,20", "200,20", TestHost::Esc);
    // The row is selected anew for each report, so that none depends on what the one before left
    // selected.
    for (const char* const report : {"@menu 217", "@menu 32814", "@menu 32769"})
        host.Type("@select workspace #1 #1 River Cross", report, "@ok");
}

TEST_F(RoadEntries, TheDistanceWindowAsksForANewPointAndListsIt) {
    // The point 90,-3 lies at station 90, 3 m to the right of the axis, and right counts as
    // positive. The second point is abandoned with Esc when its name is asked, so the table holds
    // one row only.
    host.Type("@menu 32787", "@menu 32789", "90,-3", "Pole", "@menu 32789", "10,4", TestHost::Esc,
              Shows("points", "No.\tStation\tDistance\tName\n0\t0+090.000\t3.0\tPole"));
}

}  // namespace
