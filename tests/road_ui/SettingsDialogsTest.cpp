/*
 * Drives the road's settings dialogs the way a user does and checks what reaches the road. A test
 * hands an opening function and a script of input lines to Work, which runs both through
 * TestRoad::Ask; callables between the lines check focus, contents or enabled state while the
 * dialog is still open. Afterwards the test reads the stored settings, the recomputed
 * cross-sections, the drawing or the collected messages. Many scripts try a refused value first
 * and then go on in the same dialog, so the order of the lines matters.
 */
#include "road/ui/settings/SettingsDialogs.h"

#include "host/geometry/Transform2d.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "platform/database/entities/Polylines.h"
#include "road/lanes/AdditionalLane.h"
#include "road/ui/editors/CrossFallEditor.h"
#include "road/ui/lists/ListDialogs.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QDialogButtonBox>

namespace {

struct RoadDialogs : testing::Test {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    // Bound by reference, so reads after a dialog closes see the values it wrote.
    const c_RuMnDesignNastavitve& settings = road.GetNastavitve();

    template <typename... Lines>
    void Work(void (*open)(c_RuRdRoadObject&), Lines... lines) {
        site.Ask([&] { open(road); }, lines...);
    }

    // 3 m wide, with tapers of 20 m and 40 m between them.
    template <typename... Lines>
    void AddRightLaneAt60(Lines... after) {
        // The first OK meets a lane without a width and must leave the editor open. The lane is
        // stored by the editor's own OK, so the closing "@cancel" ends the list without losing it.
        // The extra lines run in between, while the list still shows the new lane.
        Work(OpenDlgRdDodatniPasovi, "@press addRight", "@refused ok", HasFocus("width"), "@set station 60",
             "@set width 3", "@set entry 20", "@set full 40", "@set exit 20", "@ok", after..., "@cancel");
    }

    double RightEdgeAt(double stac) {
        // The section has to be computed up to its surface before its points are read, or changed
        // settings would not show in them.
        road.EnsurePrecni(site.SectionAt(stac), SectionDetail::Surface);
        // Starting from 0, the axis, means that a section without asphalt to the right of it gives
        // 0.
        double edge = 0;
        for (const AcGePoint2d& point : site.Points(stac, "ASFALT")) edge = std::max(edge, point.x);
        return edge;
    }
};

TEST_F(RoadDialogs, BasicValuesReachTheSectionsAtOk) {
    site.LayStraightRoad();
    EXPECT_NEAR(RightEdgeAt(20), 3.5, 1e-9);
    // Speed 0 blocks leaving the page and 2.5 lanes block OK; both times the focus goes to the
    // offending field, and the dialog carries on with the corrected value.
    Work(OpenRdNastavitveSheet, Shows("laneWidth", "3.5"), "@set speed 0", "@refused page #2",
         HasFocus("speed"), "@set speed 80", "@set lanes 2.5", "@refused ok", HasFocus("lanes"),
         "@set lanes 2", "@set laneWidth 3", "@set offset 1+000", "@set firstSection 10", "@page #8",
         CanUse("mirrored", false), "@set areas on", "@ok");
    EXPECT_EQ(settings.GetDouble(Setting::DesignSpeed), 80);
    EXPECT_EQ(road.GetUnits().stationOffset, 1000);
    EXPECT_TRUE(road.GetRisiPovrsine());
    EXPECT_NEAR(RightEdgeAt(20), 3, 1e-9);
    // Numbering starts at 10, and the section at 20 is the second one, hence P11.
    EXPECT_EQ(site.SectionAt(20).GetName(), "P11");
}

// Pages differ in when they write. The axis layer is stored as soon as its page is left, so it
// survives the cancel and raises the revision. The speed from the first page waits for OK and
// stays 50, although that page was left too. The row deletion is on the page still open at the
// cancel and is dropped.
TEST_F(RoadDialogs, CancelKeepsOnlyWhatLeftPagesHaveWritten) {
    const c_RuMnVpTableVrsticaList rows = road.GetVpTabela();
    const std::uint64_t revision = road.GetRevision();
    Work(OpenRdNastavitveSheet, "@set speed 90", "@page #3", "@set axis " + std::string(33, 'x'),
         "@refused page #7", HasFocus("axis"), "@set axis OS2", "@set prefix", "@page #7", "@press delete",
         "@cancel");
    EXPECT_EQ(settings.GetPlanLayer(Setting::AxisLayer), "OS2");
    EXPECT_GT(road.GetRevision(), revision);
    EXPECT_EQ(settings.GetDouble(Setting::DesignSpeed), 50);
    EXPECT_EQ(road.GetVpTabela(), rows);
}

TEST_F(RoadDialogs, LookingThroughAllPagesChangesNothing) {
    // A copy, unlike the fixture's reference, so that the comparison below has the earlier state
    // to compare with.
    const c_RuMnDesignNastavitve before = settings;
    const std::uint64_t revision = road.GetRevision();
    Work(OpenRdNastavitveSheet, "@page #2", "@press curveBlock", "@ok", "@page #3", "@page #4", "@page #5",
         CanUse("spacing", false), "@page #6", "@page #7", "@press edit", "@ok", "@page #8", "@ok");
    EXPECT_TRUE(settings == before);
    // The revision must stay as well: storing equal values would pass the comparison above but
    // still count as a change of the road.
    EXPECT_EQ(road.GetRevision(), revision);
}

// Mode 4 is accepted while the road has two carriageways; switching back to one must reset it to 0
// rather than keep a mode chosen for the other layout.
TEST_F(RoadDialogs, RotationsOfTwoCarriagewaysGoWithThem) {
    Work(OpenRdNastavitveSheet, "@set dual on", "@set rotation #4", "@ok");
    EXPECT_EQ(settings.GetInt(Setting::SuperelevationMode), 4);
    Work(OpenRdNastavitveSheet, "@set dual off", "@ok");
    EXPECT_EQ(settings.GetInt(Setting::SuperelevationMode), 0);
}

TEST_F(RoadDialogs, ConstantsThatWereTypedForOneCarriagewayAreSaidToHaveNoEffectOnTwo) {
    // Switching there and back without typed constants is the control: the warning must not appear
    // until there is a constant it could concern.
    Work(OpenRdNastavitveSheet, "@set dual on", "@ok");
    Work(OpenRdNastavitveSheet, "@set dual off", "@ok");
    EXPECT_FALSE(site.HasPrinted("have no effect now")) << site.Output();

    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Left, Shoulder}, Parameter::ShoulderWidth, 3.0);
    Work(OpenRdNastavitveSheet, "@set dual on", "@ok");
    EXPECT_TRUE(site.HasPrinted("typed under \"Road\" have no effect now")) << site.Output();
}

TEST_F(RoadDialogs, TableRowsAreAddedMovedAndDeleted) {
    const c_RuMnVpTableVrstica first(ProfileBand::Grades, "a", "A", 2, 4, 2),
        second(ProfileBand::Twist, "b", "B", 2, 4, 2);
    road.SetVpTabela({first, second});
    // Just before the deletion the rows stand as first, c, second, so removing row 1 leaves c and
    // second. The new row takes 3 from "3 cm", 5 after the refused "4,5", and keeps 2 as its last
    // number because nobody sets it. Turning "own" off disables adding but does not discard the
    // rows.
    Work(OpenRdNastavitveSheet, "@page #7", "@press up", "@press add", Shows("rowHeight", "2.0"),
         "@set title c", "@set rowHeight 3 cm", "@set titleHeight 4,5", "@refused ok", "@set titleHeight 5",
         "@ok", "@press down", "@press up", "@select rows #1", "@press delete", "@set own off",
         CanUse("add", false), "@ok");
    EXPECT_EQ(road.GetVpTabela(), c_RuMnVpTableVrsticaList({{ProfileBand::None, "c", "", 3, 5, 2}, second}));
}

TEST_F(RoadDialogs, UnitsArePreviewedAndTakenAtOk) {
    road.SetStacOffset(500);
    const c_RuMnUnits before = road.GetUnits();
    // OK in the inner dialog passes its decimals no further than the units sheet, so cancelling
    // the sheet leaves the road's units as they were.
    Work(OpenRdUnitsSheet, "@press angle", CanUse("unit3", false), "@set decimals 5", "@ok", "@cancel");
    EXPECT_TRUE(road.GetUnits() == before);

    // The inner preview formats the bare number 12345, while the sample on the sheet adds the
    // road's offset: 12345 + 500 = 12845.
    Work(OpenRdUnitsSheet, "@press station", "@set decimals 17", "@refused ok", "@set decimals 1",
         "@set unit1 on", "@set trimZeros off", CanUse("trimPoint", false), "@set suffix m",
         Shows("preview", "12345.0m"), "@ok", Shows("stationSample", "12845.0m"), "@ok");
    // 1.26 + 500 = 501.26, which one decimal place rounds to 501.3.
    EXPECT_EQ(road.GetUnits().FormatStacValue(1.26), "501.3m");
}

TEST_F(RoadDialogs, ResultantSlopeLimitsHaveNoSignAndStayInOrder) {
    // The sign is dropped on storing: -3 becomes 3. -12 is refused, as is a colour of 300, and the
    // focus shows which field is at fault.
    Work(OpenDlgRdRezultirajociNaklon, "@set lower -12", "@refused ok", HasFocus("lower"), "@set lower -3",
         "@set above 300", "@refused ok", HasFocus("above"), "@set above 1", "@set byStep on", "@ok");
    EXPECT_EQ(settings.GetDouble(Setting::ResultantSlopeLowerLimit), 3);
    EXPECT_EQ(settings.GetInt(Setting::ResultantSlopeColourAbove), 1);
    EXPECT_TRUE(settings.IsOn(Setting::ResultantSlopesByStep));
}

TEST_F(RoadDialogs, AWrongNumberIsRefusedWhenItsFieldIsLeftButNotOnTheWayToCancel) {
    const auto leaveFor = [](bool buttons) {
        // The inner lambda copies the flag because it runs later, inside the dialog, when the
        // outer call has long returned.
        return [buttons] {
            QWidget* const dialog = QApplication::activeModalWidget();
            // Focus events are delivered to an active window, so the dialog is activated first;
            // processing events after each move lets the field notice that it has lost the focus.
            dialog->activateWindow();
            dialog->findChild<QWidget*>("factor")->setFocus();
            QApplication::processEvents();
            QWidget* const next = buttons ? dialog->findChild<QDialogButtonBox*>()->buttons().back()
                                          : dialog->findChild<QWidget*>("lower");
            next->setFocus(Qt::MouseFocusReason);
            QApplication::processEvents();
        };
    };
    // The first departure, with the value still valid, must be silent; the second, with 0 typed,
    // goes to a button and must be silent too.
    Work(OpenDlgRdRezultirajociNaklon, leaveFor(false), "@set factor 0", leaveFor(true), "@cancel");
    EXPECT_TRUE(site.Messages().empty());
    // Moving to another field with the same 0 gives exactly one message and brings the focus back
    // to the factor.
    Work(OpenDlgRdRezultirajociNaklon, "@set factor 0", leaveFor(false), HasFocus("factor"), "@cancel");
    EXPECT_EQ(site.Messages().size(), 1u);
}

TEST_F(RoadDialogs, ALaneWidensTheRoadUntilItIsDeleted) {
    site.LayStraightRoad();
    // The end follows from the lengths: 60 + 20 + 40 + 20 = 140. Full width lasts from 80 to 120,
    // which is why the tests measure at 100: 3.5 + 3 = 6.5.
    AddRightLaneAt60(Shows("right", "No.\tStart\tEnd\tWidth [m]\n1\t0+060.000\t0+140.000\t3.000"));
    EXPECT_NEAR(RightEdgeAt(100), 6.5, 1e-6);

    Work(OpenRdNastavitveSheet, "@set laneWidth 3", "@ok");
    EXPECT_NEAR(RightEdgeAt(100), 6, 1e-6);

    // The lanes are reached through the settings sheet this time. The lane editor's OK stores the
    // width of 2 at once, and cancelling the list and the sheet behind it does not take it back: 3
    // + 2 = 5.
    Work(OpenRdNastavitveSheet, "@press additionalLanes", "@select right #1", "@open right", "@set width 2",
         "@ok", "@cancel", "@cancel");
    EXPECT_NEAR(RightEdgeAt(100), 5, 1e-6);

    site.Answer(MessageAnswer::Ok);
    // deleteLeft is pressed while the left side has no lane and must not touch the right one.
    // Deleting the right lane also removes the additional axis that carried its edge.
    Work(OpenDlgRdDodatniPasovi, "@press deleteLeft", "@select right #1", "@press deleteRight", "@cancel");
    EXPECT_NEAR(RightEdgeAt(100), 3, 1e-6);
    EXPECT_EQ(road.GetDodatnaOsCount(), 0);
}

TEST_F(RoadDialogs, ADrawnSectionFollowsLanesCrossFallsAndTheListOfSections) {
    site.LayStraightRoad();
    // The section is drawn with its origin at (1000, 500) and at scale 1, so distances from the
    // axis and heights can be read straight from the drawing.
    ASSERT_TRUE(road.DrawPrecniAt(site.SectionAt(100), {1000, 500, 1, 1}, true));
    // Reads the drawing afresh on each call, because the edits redraw the section. The limit of
    // 900 keeps out asphalt lines that belong to the plan.
    const auto edges = [&] {
        AcGeBoundBlock2d box;
        for (const AcDbPolyline* line : site.OnLayer<AcDbPolyline>("ASFALT"))
            for (int i = 0; i < line->numVerts(); ++i)
                if (line->pointAt(i).x > 900) box.extend(line->pointAt(i));
        return box;
    };
    AddRightLaneAt60();
    EXPECT_NEAR(edges().maxPoint().x, 1006.5, 1e-6);
    Work(EditPrecniSklon, "Add", "0", "4", "200", "4", "End", TestHost::Esc);
    // 4 per cent over the lane width of 3.5 lowers the outer edge by 0.14, to 499.86.
    EXPECT_NEAR(edges().minPoint().y, 500 - 0.04 * 3.5, 1e-6);
    // 100 is not a multiple of 30, so the new list has no section there and its drawing must
    // disappear.
    Work(OpenDlgRdPrecniSeznam, "@press automatic", "@set interval 30", "@ok", "@ok");
    EXPECT_TRUE(edges().isEmpty());
}

TEST_F(RoadDialogs, LanesOfASideDoNotOverlap) {
    site.LayStraightRoad();
    AddRightLaneAt60();
    // The existing lane occupies 60 to 140, and the new one would start at 100, inside it.
    Work(OpenDlgRdDodatniPasovi, "@press addRight", "@set station 100", "@set width 2", "@set entry 5",
         "@set full 5", "@set exit 5", "@refused ok", HasFocus("station"), "@cancel", "@cancel");
    const c_RuRdDodatniPasoviArray& lanes = road.GetDodatniPasovi(Side::Right);
    EXPECT_EQ(lanes.GetCount(), 1);

    // Station 20 gives a lane from 20 to 35, clear of the first. A full length of 40 would stretch
    // it to 20 + 5 + 40 + 5 = 70, past 60, so that edit is refused and 5 remains. A negative
    // radius is refused, while 0 is accepted.
    Work(OpenDlgRdDodatniPasovi, "@press addRight", "@set station 900", "@set width 2", "@set entry 5",
         "@set full 5", "@set exit 5", "@refused ok", HasFocus("station"), "@set station 20",
         "@set radius2 -1", "@set byTangent2 on", "@refused ok", "@set byRadius2 on", "@set radius2 0", "@ok",
         "@select right #2", "@press editRight", "@set full 40", "@refused ok", "@cancel", "@cancel");
    ASSERT_EQ(lanes.GetCount(), 2);
    // Index 1 is the lane at 20: lanes are kept in the order of adding, not of station.
    EXPECT_EQ(lanes.GetAt(1)->GetParameters().fullWidthLength, 5);
}

TEST_F(RoadDialogs, TheSchemeOfALaneComesAndGoesByItsButton) {
    const auto windowsBeside = [](int count) {
        return [count] {
            EXPECT_EQ(std::ranges::count_if(QApplication::activeModalWidget()->findChildren<QDialog*>(),
                                            &QWidget::isVisible),
                      count);
        };
    };
    site.LayStraightRoad();
    // The scheme is a separate window beside the modal editor, toggled by one button. The last
    // press leaves it open on purpose of the script, so the editor is also cancelled with it
    // showing.
    Work(OpenDlgRdDodatniPasovi, "@press addRight", "@press scheme", windowsBeside(1), "@press scheme",
         windowsBeside(0), "@press scheme", "@cancel", "@cancel");
}

TEST_F(RoadDialogs, ALaneWhoseFilletFailsStaysAndNamesTheCorner) {
    site.LayStraightRoad();
    // These lines run while the list is still open. OK accepts the radius even though the corner
    // can't be rounded with it; the message comes in addition to storing it.
    AddRightLaneAt60("@select right #1", "@press editRight", "@set radius3 9000", "@ok");
    ASSERT_FALSE(site.Messages().empty());
    EXPECT_EQ(site.Messages().back(), "Corner 3 can't be rounded with this radius.");
    // Corners are counted from 1 in the message but from 0 in the array, so corner 3 is
    // fillets[2].
    EXPECT_EQ(road.GetDodatniPasovi(Side::Right).GetAt(0)->GetParameters().fillets[2].radius, 9000);
}

}  // namespace
