/*
 * Checks that a palette set comes back docked or floating as it was left, and that its stored
 * state copes with odd or damaged files. The fixture gives the tests a state file and a main
 * window of fixed place and size, on which the expected coordinates depend. Open builds a set and
 * applies what the file holds under a key; closing that set before opening another carries its
 * state through the file. The last two tests also call the read and write functions directly.
 */
#include "host/ui/RememberedPaletteSet.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestWindow.h"

#include <QApplication>
#include <QLabel>
#include <QMainWindow>
#include <QScreen>

#include <limits>

namespace {

class PaletteState : public testing::Test {
protected:
    PaletteState() {
        GetMainWindow()->show();
        GetMainWindow()->setGeometry(20, 30, 700, 600);
    }
    ~PaletteState() override { GetMainWindow()->hide(); }

    // The bar and the rectangle count only while the file has nothing under the key, and
    // ApplySavedState has to succeed then too. Pending Qt events are handled before returning, so
    // that the layout is settled when a test measures it.
    std::unique_ptr<c_vxoPaletteSet> Open(const char* key, int dockBar, const QRect& place) {
        auto set = std::make_unique<c_vxoPaletteSet>(key);
        set->addPalette("one", new QLabel);
        set->addPalette("two", new QLabel);
        EXPECT_TRUE(set->ApplySavedState(file, key, dockBar, place));
        QApplication::processEvents();
        return set;
    }
    std::string Content() const { return ContentOf(file); }

    TemporaryFolder folder;
    // Built from folder, so it has to be declared after it: members are initialised in that order.
    const std::string file = folder / "palettes.xml";
};

TEST_F(PaletteState, ANewPaletteSetFloatsClearOfTheCommandLineAndOfDockedOnes) {
    const auto project = Open("psMain", 59420, {0, 0, 320, 300});
    // The rectangle asked for ends at 300 + 600 = 900, below a window 600 high, so the set must be
    // moved or shortened to fit; only its width has to stay. The first set is kept open so that it
    // takes up its room.
    const auto constants = Open("psPrecniKonst", 59423, {300, 300, 350, 600});
    const QWidget& drawing = *GetMainWindow()->centralWidget();
    EXPECT_TRUE(QRect(drawing.mapToGlobal(QPoint()), drawing.size()).contains(constants->geometry()));
    EXPECT_EQ(constants->width(), 350);
}

TEST_F(PaletteState, APaletteSetOpensWhereTheUserLeftIt) {
    auto project = Open("psMain", 59420, {0, 0, 250, 300});
    EXPECT_EQ(project->dockBar(), 59420);
    EXPECT_NEAR(project->width(), 250, 5);
    project.reset();
    const std::string before = Content();

    auto terrain = Open("psTrMain", 59423, {330, 40, 300, 20});
    // The rectangle counts from the window's corner at (20, 30): 330 + 20 = 350 and 40 + 30 = 70.
    // The height of 20 is raised to 100.
    EXPECT_EQ(terrain->geometry(), QRect(350, 70, 300, 100)) << "never below its smallest size";
    terrain->floatAt({100, 90, 320, 280});
    terrain->setActivePalette(1);
    // Needed before the assignment: Open would otherwise run before the old set is destroyed, and
    // so before anything it saves on closing. The bar and empty rectangle passed next must yield
    // to the saved state.
    terrain.reset();
    terrain = Open("psTrMain", 59420, {});
    EXPECT_EQ(terrain->geometry(), QRect(100, 90, 320, 280));
    EXPECT_EQ(terrain->activePalette(), 1);
    terrain->dockAt(59421, {260, 200});
    QApplication::processEvents();
    terrain.reset();
    terrain = Open("psTrMain", 59420, {});
    EXPECT_EQ(terrain->dockBar(), 59421);
    EXPECT_NEAR(terrain->width(), 260, 5);
    EXPECT_EQ(terrain->floatingRectangle(), QRect(100, 90, 320, 280));

    const std::string end = "</PalettePos>";
    EXPECT_TRUE(Content().starts_with(before.substr(0, before.find(end))))
        << "the other palette's part stays";
}

TEST_F(PaletteState, ReadsWhatOtherReleasesWrote) {
    SaveFile(file, R"(<?xml version="1.0"?><!--mine--><PalettePos other="&lt;1">
        <psMain><CAdUiDockControlBar Orientation="59422" AllowDocking="">
            <FloatInfo Left="-99999999999" Top="99999999999" Width="-250px" Height="" /></CAdUiDockControlBar>
            <Note>text</Note></psMain></PalettePos>)");
    c_PaletteSetState state;
    state.floating.height = 77;
    EXPECT_FALSE(ReadPaletteSetState(file, "psmain", state));
    // Keys are matched by case. Numbers too large are clamped to the range of int, "-250px" gives
    // its leading number, and an empty attribute leaves the field as it was, here 77.
    ASSERT_TRUE(ReadPaletteSetState(file, "psMain", state));
    EXPECT_EQ(state.dockBar, 59422);
    EXPECT_EQ(state.allowDocking, c_PaletteSetState().allowDocking);
    EXPECT_EQ(state.floating.left, std::numeric_limits<int>::min());
    EXPECT_EQ(state.floating.top, std::numeric_limits<int>::max());
    EXPECT_EQ(state.floating.width, -250);
    EXPECT_EQ(state.floating.height, 77);
    EXPECT_EQ(state.barStyle, 46);

    // A place that no screen has is brought back into sight.
    EXPECT_TRUE(WritePaletteSetState(file, "psMain", state));
    // The set is a temporary that dies with this statement, so the file checked below has what it
    // saved: the width of -250 has become 100.
    EXPECT_TRUE(
        GetMainWindow()->screen()->geometry().contains(Open("psMain", 59420, {})->floatingRectangle()));
    for (const char* kept : {"<!--mine-->", "other=\"&lt;1\"", "<Note>text</Note>", "Width=\"100\""})
        EXPECT_NE(Content().find(kept), std::string::npos) << kept;
}

TEST_F(PaletteState, ReplacesAFileThatIsNoneOfIts) {
    std::string nested;
    for (int i = 0; i < 100000; ++i) nested += "<a>";
    for (const std::string& content :
         {std::string("<PalettePos><psMain></PalettePos>"), std::string("no <xml"), nested,
          nested.substr(0, 6000), std::string("\0<", 2), std::string()}) {
        SaveFile(file, content);
        c_PaletteSetState state;
        EXPECT_FALSE(ReadPaletteSetState(file, "psMain", state));
        state.activePalette = 3;
        EXPECT_TRUE(WritePaletteSetState(file, "psMain", state));
        // Cleared, so that the 3 can only come from the file.
        state = {};
        EXPECT_TRUE(ReadPaletteSetState(file, "psMain", state));
        EXPECT_EQ(state.activePalette, 3);
    }
    EXPECT_FALSE(WritePaletteSetState(folder.path(), "psMain", {}));
}

}  // namespace
