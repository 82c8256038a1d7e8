/*
 * Drives the terrain palette as a user would, through its tree, its context menus and its row of
 * buttons, and checks the tree's texts, the drawing and the questions asked. The project is mostly
 * set up directly in the model, after which RefreshTrPalettes() brings the tree up to date and
 * Select() picks the item that menus and buttons act on. Answers for message boxes and file
 * dialogs are given to the host before the step that asks. Commands started from the palette may
 * wait in the host until its next Type().
 */
#include "host/geometry/PolyArc2d.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/view/View.h"
#include "terrain/surfaces/GridSurface.h"
#include "tests/TestDialogs.h"
#include "tests/terrain_ui/TerrainWindow.h"

#include <QContextMenuEvent>

namespace {

// A user of the terrain palette.
class TerrainPalette : public TerrainWindow {
protected:
    TerrainPalette() { Open(); }

    // Looks the widgets up anew each time, because a change of language does away with the palette
    // and leaves the old pointers without a target. Tests address the buttons by their place in
    // this list.
    void Open() {
        ShowTrPalette();
        palette = GetMainWindow()->findChild<c_trMainDlgPalette*>();
        tree = palette->findChild<c_DlgTreeZemin*>();
        buttons = palette->findChildren<QToolButton*>();
    }

    // The tree's texts from top to bottom, each with a blank for every level that it lies below the root.
    std::vector<std::string> Items() const {
        std::vector<std::string> items;
        Collect(*tree->topLevelItem(0), "", items);
        return items;
    }
    // Goes depth first, a parent before its children, and adds one blank per level: a group of a
    // surface comes out with two, as in "  Points from files (3)".
    static void Collect(const QTreeWidgetItem& item, const std::string& indent,
                        std::vector<std::string>& items) {
        items.push_back(indent + item.text(0).toStdString());
        for (int i = 0; i < item.childCount(); ++i) Collect(*item.child(i), indent + " ", items);
    }

    void Select(const char* text) {
        // Only the start of the text is compared, because many items end in a count: "Mreža" also
        // finds "Mreža (3)". The first match wins, so names in a test should not begin alike.
        const auto found = tree->findItems(text, Qt::MatchStartsWith | Qt::MatchRecursive);
        // A failed ASSERT leaves just this helper, and the test goes on with the item that was
        // selected before.
        ASSERT_FALSE(found.empty()) << text;
        tree->setCurrentItem(found[0]);
    }

    // Opens the menu of the selected item by the keyboard.
    QMenu* OpenMenu() {
        // An event from the keyboard needs no mouse position, so the selected item decides which
        // menu appears. The result is null where no menu opens.
        QContextMenuEvent event(QContextMenuEvent::Keyboard, {}, {});
        QApplication::sendEvent(tree->viewport(), &event);
        return qobject_cast<QMenu*>(QApplication::activePopupWidget());
    }
    // Chooses from it. Commands that this sends to the host run at the next host.Type().
    void Choose(const char* text) {
        // Triggers an action only if it is enabled and its text is exactly the one given.
        // Otherwise nothing is triggered and nothing reported, so a test has to check the effect.
        QMenu* const menu = OpenMenu();
        ASSERT_TRUE(menu) << text;
        for (QAction* action : menu->actions())
            if (action->text() == text && action->isEnabled()) action->trigger();
        menu->close();
        // Lets Qt deliver what the action has queued, so that the caller sees the tree as it is
        // afterwards.
        QApplication::processEvents();
    }

    c_trMainDlgPalette* palette;
    c_DlgTreeZemin* tree;
    QList<QToolButton*> buttons;
};

}  // namespace

TEST_F(TerrainPalette, ShowsTheWholeProject) {
    c_RuTrPovrsina& surface = AddSurface("Dolina");
    AddSurface("Most");
    surface.AddManualTocka({1, 2, 3}, "", "");
    surface.AddTriangulationTocka({5, 2, 3});
    // Both groups are made without content, to show that empty groups are listed too, with (0).
    surface.EnsureSkupNizov(SkupNizovType::Constraints);
    surface.EnsureSkupTock(SkupTockType::FromFiles);
    // Counts from 1000 on are shown in rounded thousands: 999 stays "999", 1000 becomes "1K" and
    // 1500 becomes "2K".
    for (const int count : {999, 1000, 1500}) {
        c_trCdtLoader loader(*c_trPovrsinaList::Get()->AddCdt("T"));
        // Lays the points out in rows of 40 so that no two share a place: number 41 lands at (1,
        // 1).
        for (int i = 0; i < count; ++i) loader.AddPoint(i % 40, i / 40, 0);
        loader.Build();
    }
    app.GetBreakLines().emplace_back("rob");
    RefreshTrPalettes();
    // Groups have a fixed order that isn't the one they were made in: the triangulation's point
    // came second but is listed last.
    EXPECT_EQ(Items(),
              (std::vector<std::string>{"Terrain project", " Dolina", "  Points added by hand (1)",
                                        "  Points from files (0)", "  Break lines from the drawing (0)",
                                        "  Calculated points: triangulation (1)", " Most", " T (999)",
                                        " T (1K)", " T (2K)", " Objects (1)"}));
}

// Each refresh has to carry over which items are open and which one is selected, although the
// items around them change.
TEST_F(TerrainPalette, KeepsItsPlaceInAProjectThatChanges) {
    AddSurface("Dolina").AddManualTocka({1, 2, 3}, "", "");
    AddSurface("Most").AddManualTocka({1, 2, 3}, "", "");
    RefreshTrPalettes();
    Select("Dolina");
    tree->currentItem()->setExpanded(true);
    // Adds a surface that the tree hasn't shown yet, so that the refresh after copying has more to
    // take in than the copy.
    AddSurface("Reka");
    Select("Most");
    Choose("Copy as a TIN");
    EXPECT_TRUE(tree->topLevelItem(0)->isExpanded());
    EXPECT_TRUE(tree->topLevelItem(0)->child(0)->isExpanded());
    EXPECT_FALSE(tree->topLevelItem(0)->child(1)->isExpanded());
    EXPECT_EQ(tree->currentItem()->text(0), "Most");
    EXPECT_EQ(Items().back(), " Copy of Most (1)");

    // What an item stood for is gone: before the tree knows it, and after.
    app.GetDatabase().RemovePovrsina(tree->GetSelectedPovrsina()->GetId());
    // The tree still shows the surface that has just been removed from the database. Choosing from
    // its menu must do no harm.
    Choose("Drawing settings…");
    // The database's surfaces give way to a single new one, "Terrain", while the TIN copy stays.
    // The tree follows without being refreshed by the test.
    app.NewProject(true, false);
    EXPECT_EQ(Items(), (std::vector<std::string>{"Terrain project", " Terrain", " Copy of Most (1)"}));
}

TEST_F(TerrainPalette, CopiesNothingWhenThatIsStopped) {
    AddSurface("Most").AddManualTocka({1, 2, 3}, "", "");
    RefreshTrPalettes();
    Select("Most");
    // Runs whatever was sent to the host so far, before Esc is set to strike during the copying.
    host.Type();
    host.PressEscWhileBusy();
    const std::vector<std::string> before = Items();
    Choose("Copy as a TIN");
    EXPECT_EQ(Items(), before);
}

TEST_F(TerrainPalette, ButtonsWorkOrSayWhyNot) {
    // Expects one letter per button, x for enabled and - for disabled. A disabled button's tip has
    // a line break with the reason behind it; an enabled one's tip has no line break, so for a
    // full row of x the reason isn't looked at.
    const auto expect = [&](const char* enabled, const std::string& reason) {
        RefreshTrPalettes();
        ASSERT_EQ(buttons.size(), 10);
        std::string states;
        for (const QToolButton* button : buttons) {
            states += button->isEnabled() ? 'x' : '-';
            const std::string tip = button->toolTip().toStdString();
            EXPECT_EQ(button->isEnabled(), tip.find('\n') == std::string::npos) << tip;
            if (!button->isEnabled()) {
                EXPECT_EQ(tip.substr(tip.find('\n') + 1), reason);
            }
        }
        EXPECT_EQ(states, enabled);
    };
    const std::string needsPoints = "The surface has no points yet.";
    expect("----------",
           "The project has no surfaces yet. Make one in the menu of the project (right click).");
    c_trPovrsinaList::Get()->AddCdt("Mreža");
    RefreshTrPalettes();
    Select("Mreža");
    expect("----------", "The commands of this surface are in its menu (right click).");

    c_RuTrPovrsina& surface = AddSurface("Dolina");
    // With nothing selected, the project's only database surface is the one meant. As it has no
    // points, just the first four buttons and the ninth can be used.
    tree->setCurrentItem(nullptr);
    expect("xxxx----x-", needsPoints);
    surface.AddManualTocka({1, 2, 3}, "", "");
    expect("xxxxxxxxxx", "");
    // Two database surfaces and no selection leave open which one is meant, so all buttons wait
    // for a choice.
    AddSurface("Most");
    expect("----------", "Select a surface in the tree first.");
    Select("Dolina");
    expect("xxxxxxxxxx", "");
    // A group stands for the surface that it belongs to, so the buttons stay as they were.
    tree->setCurrentItem(tree->currentItem()->child(0));
    expect("xxxxxxxxxx", "");
    // Turning the same surface into a civil one leaves only the last button, though a group of it
    // is still selected.
    surface.SetCivilSurface("EG");
    expect("---------x", "This surface is edited in the civil edition, where it was made.");
}

TEST_F(TerrainPalette, MenusOfferWhatFitsTheItem) {
    c_RuTrPovrsina& surface = AddSurface("Dolina");
    surface.AddManualTocka({1, 2, 3}, "", "");
    surface.EnsureSkupNizov(SkupNizovType::Constraints);
    AddSurface("Civilna").SetCivilSurface("EG");
    // The list reads its surfaces from a record, so one is written here by hand: four numbers, the
    // last of them the surface's kind, and then the grid's own data. The order has to match what
    // Read() takes in.
    RecordWriter withGrid;  // only a file brings one
    for (const int value : {1, 1, 1, int(c_trPovrsina::Grid)}) withGrid.Int32(value);
    c_trPovrsinaGrid(1, "Raster").Write(withGrid);
    RecordReader in(withGrid.Data());
    ASSERT_TRUE(c_trPovrsinaList::Get()->Read(in));
    c_trPovrsinaList::Get()->AddCdt("Mreža");
    app.GetBreakLines().emplace_back("rob");
    RefreshTrPalettes();
    // Lists only what matters for each item; a menu may hold more entries than these. "Draw lines"
    // is off for the break lines because their group is empty.
    const struct {
        const char* item;
        std::vector<const char*> enabled;
        std::vector<const char*> disabled;
    } cases[] = {
        {"Terrain project", {"New surface…", "New project", "Save project", "Refresh"}, {}},
        {"Dolina", {"Import from a file…", "Draw triangles", "Delete the surface…"}, {}},
        {"Civilna", {"Height at a point", "Drawing settings…", "Delete the surface…"}, {}},
        {"Points added", {"Draw points", "Delete the group's points"}, {}},
        {"Break lines", {"Delete the group"}, {"Draw lines"}},
        {"Mreža", {"Import from a file…", "Remove the surface"}, {"Delete points", "Height at a point"}},
        {"Raster", {"Remove the surface"}, {"Import from a file…", "Height at a point"}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.item);
        Select(one.item);
        QMenu* const menu = OpenMenu();
        ASSERT_TRUE(menu);
        QStringList enabled, disabled;
        // Sorts all entries by state first, so that a text missing from the menu fails just as one
        // in the wrong state does.
        for (const QAction* action : menu->actions())
            (action->isEnabled() ? enabled : disabled) << action->text();
        for (const char* text : one.enabled) EXPECT_TRUE(enabled.contains(text)) << text;
        for (const char* text : one.disabled) EXPECT_TRUE(disabled.contains(text)) << text;
        // OpenMenu() returns whichever popup is active, so this one has to go before the next
        // item's turn.
        menu->close();
    }
    // Unlike the other items, the objects have no menu at all.
    Select("Objects");
    EXPECT_FALSE(OpenMenu());
}

TEST_F(TerrainPalette, MakesSurfacesAndRenamesThemAtADoubleClick) {
    AddSurface("Dolina").AddManualTocka({1, 2, 3}, "", "");
    RefreshTrPalettes();
    // Gives no kind in the dialog: as Dolina is already there, the new surface becomes a TIN, and
    // the tree selects it.
    host.Type("@select terrain #1", "@menu 32768", "@set name Mreža", "@ok");
    EXPECT_EQ(tree->currentItem()->text(0), "Mreža (0)");

    app.SetModified(false);
    // Neither a cancelled dialog nor opening a group of a surface may mark the project as
    // modified, which is why the mark was cleared before.
    host.Type("@open terrain", Shows("name", "Mreža"), Shows("tin", "on"), CanUse("database", false),
              "@set name Nič", "@cancel", "@select terrain #1 Dolina #1", "@open terrain");
    EXPECT_FALSE(app.IsModified());
    // An existing surface can't be left without a name either: the emptied field is refused until
    // "Hrib" is typed.
    host.Type("@select terrain #1 Mreža", "@open terrain", "@set name", "@refused ok", "@set name Hrib",
              "@ok", "@select terrain #1 Dolina", "@open terrain", Shows("database", "on"), "@set name Grapa",
              "@ok");
    EXPECT_EQ(Items(), (std::vector<std::string>{"Terrain project", " Grapa", "  Points added by hand (1)",
                                                 " Hrib (0)"}));
    EXPECT_TRUE(app.IsModified());
}

TEST_F(TerrainPalette, BringsPointsInAndOut) {
    // Three of the four lines are points; the last one is skipped without spoiling the import. The
    // other file has nothing to take, which has to be told and must leave the project unmodified.
    SaveFile(folder / "in.txt", "1 2 3\n4 2 5\n4 9 5\nno point\n");
    SaveFile(folder / "none.txt", "no point\n");
    AddSurface("Dolina");
    c_trPovrsinaList::Get()->AddCdt("Mreža");
    // The same steps serve a database surface and a TIN, which keep their points in different
    // places but are expected to report alike.
    for (const char* surface : {"Dolina", "Mreža"}) {
        SCOPED_TRACE(surface);
        RefreshTrPalettes();
        Select(surface);
        app.SetModified(false);
        host.AnswerFile(folder / "none.txt");
        Choose("Import from a file…");
        EXPECT_FALSE(app.IsModified());
        EXPECT_EQ(host.Messages().back(),
                  "No point was taken from the file '" + (folder / "none.txt") + "'.");
        host.AnswerFile(folder / "in.txt");
        Choose("Import from a file…");
        EXPECT_TRUE(app.IsModified());
        EXPECT_EQ(host.Messages().back(), "Points read: 3");

        // The folder "missing" doesn't exist, so the file can't be written, and the user must hear
        // of it.
        host.AnswerFile(folder / "missing/out.txt");
        Choose("Export to a file…");
        EXPECT_EQ(host.Messages().back(), "The file could not be written completely.");
        host.AnswerFile(folder / "out.txt");
        Choose("Export to a file…");
        std::string written;
        ReadFile(folder / "out.txt", written);
        // One line for each exported point, and just the three that were read.
        EXPECT_EQ(std::ranges::count(written, '\n'), 3);
    }
    EXPECT_EQ(Items(), (std::vector<std::string>{"Terrain project", " Dolina", "  Points from files (3)",
                                                 " Mreža (3)"}));
}

TEST_F(TerrainPalette, DrawsAndErasesASurface) {
    c_RuTrPovrsina& surface = AddSurface("Dolina");
    // The points lie far from the origin, so that the view's move to them can be told from a view
    // that stayed where it was.
    for (const AcGePoint3d& p : {AcGePoint3d{5000, 0, 1}, {5009, 0, 2}, {5000, 9, 3}})
        surface.AddManualTocka(p, "", "");
    RefreshTrPalettes();
    const int drawSurface = 6, drawTriangles = 7, erase = 8;
    // The second round has to replace the pictures of the first: still three blocks, and one
    // polyline for the one triangle.
    for (int time = 0; time < 2; ++time) {
        buttons[drawSurface]->click();
        buttons[drawTriangles]->click();
        EXPECT_EQ(host.All<AcDbBlockReference>().size(), 3u);
        EXPECT_EQ(host.All<AcDb3dPolyline>().size(), 1u);
    }
    EXPECT_NEAR(GetView().center.x, 5005, 5) << "the drawing was empty before";
    Select("Dolina");
    Choose("Erase drawn triangles");
    // Only the triangles go; the three point blocks stay.
    EXPECT_EQ(host.All().size(), 3u);
    // Draws the triangles again, so that the erase button has both sorts of picture to remove.
    buttons[drawTriangles]->click();
    buttons[erase]->click();
    EXPECT_EQ(host.All().size(), 0u);
}

TEST_F(TerrainPalette, SendsCommandsForTheSelectedSurface) {
    // Makes another surface first, so that a command that simply took the first one would be
    // noticed.
    AddSurface("Most").AddManualTocka({1, 2, 3}, "", "");
    c_RuTrPovrsina& surface = AddSurface("Dolina");
    surface.AddManualTocka({1, 2, 3}, "", "");
    RefreshTrPalettes();
    Select("Dolina");
    const int newPoint = 3;
    buttons[newPoint]->click();
    // The command from the button is waiting and takes this input. The picked place has height 0,
    // so a height is asked for and 7 is the answer.
    host.Type(AcGePoint3d{5, 5, 0}, "7");
    EXPECT_EQ(surface.GetTockaCount(), 2);
    EXPECT_EQ(tree->currentItem()->child(0)->text(0), "Points added by hand (2)");
}

// Both surfaces have points at the same two places, so neither a place nor a picture alone tells
// which point is meant. The surface selected in the tree has to decide.
TEST_F(TerrainPalette, ChangesAndDeletesPointsOfTheSelectedSurfaceAlone) {
    c_RuTrPovrsina &ground = AddSurface("Dolina"), &rock = AddSurface("Skala");
    for (const double x : {1, 2}) {
        ground.AddManualTocka({x, 0, 100}, "", "");
        rock.AddManualTocka({x, 0, 95}, "", "");
    }
    // Reads the heights from the database each time, in the order of the surface's groups, so that
    // changed and deleted points show at once.
    const auto heights = [&](c_RuTrPovrsina& surface) {
        std::vector<double> heights;
        c_RuTrTockaIdArray ids;
        surface.GetTockaIdsOfIncludedGroups(ids);
        for (const c_RuTrTockaId& id : ids) heights.push_back(app.GetDatabase().FindTocka(id)->point.z);
        return heights;
    };
    ground.DrawGroups();
    rock.DrawGroups();
    RefreshTrPalettes();
    const AcDbObjectId onTop = host.All<AcDbBlockReference>().back()->objectId();  // the rock's at 2
    // The picture picked is the rock's, but the command runs for Dolina and so changes Dolina's
    // point at x = 2 from 100 to 103. The two blanks leave name and description alone.
    host.Type("@select terrain #1 Dolina", "@menu 32784", onTop, "103", "", "");
    EXPECT_EQ(heights(ground), (std::vector<double>{100, 103}));

    host.Answer(MessageAnswer::Ok);
    // "all" takes in the pictures of both surfaces, yet the question names only Dolina's two
    // points, and the rock keeps its points and pictures.
    host.Type("@select terrain #1 Dolina", "@menu 32776", "all", "");
    EXPECT_EQ(host.Messages().back(), "Delete 100.00, 103.00? This can't be undone.");
    EXPECT_TRUE(ground.IsEmpty());
    EXPECT_EQ(heights(rock), (std::vector<double>{95, 95}));
    EXPECT_EQ(host.All<AcDbBlockReference>().size(), 2u);
}

TEST_F(TerrainPalette, DeletesWhatTheUserMeans) {
    c_RuTrPovrsina& surface = AddSurface("Dolina");
    // Corrects the height from 3 to 4, so that the printout below proves to show the point as it
    // last was.
    app.GetDatabase().CorrectTocka(surface.AddManualTocka({1, 2, 3}, "P1", ""), {1, 2, 4}, "P1", "");
    surface.EnsureSkupNizov(SkupNizovType::Constraints);
    RefreshTrPalettes();
    Select("Points added");
    // An answer serves the next question only, so each deletion gets its own. A cancel must leave
    // everything as it is.
    host.Answer(MessageAnswer::Cancel);
    Choose("Delete the group's points");
    EXPECT_EQ(host.Messages().back(), "Delete Points added by hand (1)? This can't be undone.");
    EXPECT_FALSE(surface.IsEmpty());
    host.Answer(MessageAnswer::Ok);
    Choose("Delete the group's points");
    EXPECT_EQ(host.Messages().back(), "The group has been deleted.");
    // Deleted points are written out with coordinates and name, as the deletion can't be undone.
    EXPECT_TRUE(host.HasPrinted("name):\n1.000 2.000 4.000 P1")) << host.Output();
    EXPECT_TRUE(surface.IsEmpty());
    Select("Break lines");
    host.Answer(MessageAnswer::Ok);
    Choose("Delete the group");
    // Deleting removes the groups themselves and not just what was in them, so no "(0)" items
    // remain.
    EXPECT_EQ(Items(), (std::vector<std::string>{"Terrain project", " Dolina"}));

    Select("Dolina");
    host.Answer(MessageAnswer::Cancel);
    Choose("Delete the surface…");
    EXPECT_EQ(host.Messages().back(), "Delete Dolina? This can't be undone.");
    host.Answer(MessageAnswer::Ok);
    Choose("Delete the surface…");
    EXPECT_EQ(Items(), std::vector<std::string>{"Terrain project"});
}

TEST_F(TerrainPalette, SaysOnWhichSurfaceRoadsStandWhenTheirsIsDeleted) {
    for (const char* name : {"Dolina", "Skala"}) AddSurface(name);
    RefreshTrPalettes();
    // Roads stand on the first surface. Without Dolina they would move to Skala, which the
    // question has to say; deleting Skala changes nothing for them. Both questions are cancelled,
    // so that each case finds both surfaces.
    for (const auto& [name, told] : {std::pair("Skala", false), std::pair("Dolina", true)}) {
        Select(name);
        host.Answer(MessageAnswer::Cancel);
        Choose("Delete the surface…");
        EXPECT_EQ(host.Messages().back().find("objects on Skala") != std::string::npos, told)
            << host.Messages().back();
    }
}

TEST_F(TerrainPalette, TakesPicturesAwayWithWhatTheyShow) {
    // Draws every sort of picture that a surface and a TIN have here, and returns how many
    // entities the drawing then holds.
    const auto draw = [&] {
        c_RuTrPovrsina& surface = AddSurface("Dolina");
        for (const AcGePoint3d& p : {AcGePoint3d{0, 0, 1}, {9, 0, 2}, {0, 9, 3}})
            surface.AddManualTocka(p, "", "");
        surface.DrawGroups();
        surface.DrawTriangles();
        c_trPovrsina& tin = *c_trPovrsinaList::Get()->AddCdt("Mreža");
        tin.AddPoint(5, 5, 5);
        tin.Draw();
        tin.DrawIntersections(c_PolyArc2d());
        RefreshTrPalettes();
        return host.All().size();
    };
    // Keeps the count for comparison: the second draw() must reach the same number, which it can
    // only do from an empty drawing.
    const std::size_t drawn = draw();
    Select("Points added");
    host.Answer(MessageAnswer::Ok);
    Choose("Delete the group's points");
    // With the points their blocks must go too, before the surface itself is deleted.
    EXPECT_EQ(host.All<AcDbBlockReference>().size(), 0u);
    Select("Dolina");
    host.Answer(MessageAnswer::Ok);
    Choose("Delete the surface…");
    Select("Mreža");
    host.Answer(MessageAnswer::Ok);
    Choose("Remove the surface");
    EXPECT_EQ(host.All().size(), 0u);

    ASSERT_EQ(draw(), drawn);
    host.AnswerFile(folder / "site.terrain");
    Select("Terrain project");
    Choose("Save project");
    host.AnswerFile(folder / "site.terrain");
    // Opens the file that was saved a moment ago, so the pictures still fit what is loaded and
    // stay.
    Choose("Open project…");
    EXPECT_EQ(host.All().size(), drawn) << "it is still the same terrain";
    Choose("New project");
    EXPECT_EQ(host.All().size(), 0u);
    // Draws a terrain that looks the same but was made anew. Opening the file now replaces it, so
    // its pictures have to go.
    draw();
    app.SetModified(false);
    // A question comes although the project counts as unmodified, because no file holds this
    // terrain.
    host.Answer(MessageAnswer::Ok);
    host.AnswerFile(folder / "site.terrain");
    Choose("Open project…");
    EXPECT_EQ(host.All().size(), 0u);
}

TEST_F(TerrainPalette, AsksBeforeItDropsAProject) {
    AddSurface("Dolina");
    c_trPovrsinaList::Get()->AddCdt("Mreža");
    app.SetModified(true);
    RefreshTrPalettes();
    Select("Terrain project");
    const std::vector<std::string> before = Items();
    host.Answer(MessageAnswer::Cancel);
    Choose("New project");
    EXPECT_EQ(Items(), before);

    host.AnswerFile(folder / "site.terrain");
    Choose("Save project");
    // No answer is given here: the project has just been saved, so nothing would be lost and
    // nothing is asked.
    Choose("New project");
    EXPECT_EQ(Items(), std::vector<std::string>{"Terrain project"});
    host.AnswerFile(folder / "site.terrain");
    Choose("Open project…");
    // The opened file has to bring back both the database surface and the TIN.
    EXPECT_EQ(Items(), before);
}

TEST_F(TerrainPalette, AsksBeforeATerrainGoesThatOnlyTheWorkspaceHolds) {
    AddSurface("Dolina").AddManualTocka({1, 2, 3}, "", "");
    // Without this mark only the fact that the terrain was never saved to a file can cause the
    // question.
    app.SetModified(false);
    RefreshTrPalettes();
    Select("Terrain project");
    for (const bool byCommand : {false, true}) {
        host.Answer(MessageAnswer::Cancel);
        // The typed command has to ask the same question as the menu.
        byCommand ? host.Type("RuViTrZeminDatabaseEmpty") : Choose("New project");
        EXPECT_EQ(host.Messages().back(), "Delete Terrain project? This can't be undone.");
        // The project, Dolina and its group of points are all still there after the cancel.
        EXPECT_EQ(Items().size(), 3u);
    }
    host.Answer(MessageAnswer::Ok);
    Choose("New project");
    EXPECT_EQ(Items(), std::vector<std::string>{"Terrain project"});
}

TEST_F(TerrainPalette, EndsARunningCommandBeforeItActs) {
    c_trPovrsinaList::Get()->AddCdt("Mreža");
    RefreshTrPalettes();
    Select("Mreža");
    host.Answer(MessageAnswer::Ok);
    // The function runs while a command is waiting for input and may still use the surface.
    // Choosing the removal there must only ask the command to end; the surface itself goes later,
    // from the event loop. The loop behind this waits for that and wouldn't end if the removal
    // never came.
    host.Ask([&] {
        const c_trPovrsina* const inUse = c_trPovrsinaList::Get()->GetFirst();
        Choose("Remove the surface");
        QApplication::processEvents();
        EXPECT_EQ(c_trPovrsinaList::Get()->GetFirst(), inUse);
    });
    while (c_trPovrsinaList::Get()->GetFirst()) QApplication::processEvents();
    EXPECT_EQ(Items(), std::vector<std::string>{"Terrain project"});
}

TEST_F(TerrainPalette, SpeaksAnotherLanguageAtOnce) {
    AddSurface("Dolina");
    SetZeminLanguage(2);
    // The old palette is gone at this point, and with it the tree and buttons that the fixture
    // points to. Open() has to come before their next use.
    EXPECT_FALSE(GetMainWindow()->findChild<c_trMainDlgPalette*>());
    Open();
    EXPECT_EQ(Items(), (std::vector<std::string>{"Projekt terena", " Dolina"}));
    EXPECT_EQ(buttons[3]->toolTip(), "Dodaj točke");
    EXPECT_EQ(OpenMenu(), nullptr) << "nothing is selected";
    Select("Dolina");
    // Leaves the menu open, as only its text is read; the next line closes it through the active
    // popup.
    EXPECT_EQ(OpenMenu()->actions().back()->text(), "Izbriši površino…");
    QApplication::activePopupWidget()->close();
}
