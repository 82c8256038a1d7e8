/*
 * Checks where a palette set stands after it is docked, floated, closed and shown again, and which
 * control gets the focus. The fixture shows the main window for each test and hides it afterwards.
 * Events are processed after docking, so that sizes are read once the layout has run.
 */
#include "platform/window/Palette.h"

#include "tests/TestWindow.h"

#include <QApplication>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QScreen>

namespace {

class Palette : public testing::Test {
protected:
    Palette() {
        GetMainWindow()->show();
        set.addPalette("Teren", new QLabel("one"));
        set.show();
        QApplication::processEvents();
    }
    ~Palette() override { GetMainWindow()->hide(); }

    PaletteSet set{"Test"};
};

}  // namespace

TEST_F(Palette, ComesBackWhereItWas) {
    for (const int bar : {59419, 59420, 59421, 59422}) {
        set.dockAt(bar, {260, 180});
        QApplication::processEvents();
        EXPECT_EQ(set.dockBar(), bar);
        // At 59420 and 59421 the width asked for counts, at the other two the height; the other
        // measure is left to the layout.
        const bool isBesides = bar == 59420 || bar == 59421;
        EXPECT_NEAR(isBesides ? set.width() : set.height(), isBesides ? 260 : 180, 10) << bar;
    }
    set.close();
    EXPECT_FALSE(set.isVisible());
    set.show();
    // The loop ended at 59422, and closing must not lose that place.
    EXPECT_EQ(set.dockBar(), 59422);

    const QRect place(140, 150, 300, 400);
    set.floatAt(place);
    QApplication::processEvents();
    EXPECT_EQ(set.dockBar(), 59423);
    EXPECT_EQ(set.geometry(), place);
    set.dockAt(59420, {200, 200});
    QApplication::processEvents();
    // Docking must keep the last floating rectangle, since the set floats back to it.
    EXPECT_EQ(set.floatingRectangle(), place);
    set.floatAt(set.floatingRectangle());
    EXPECT_EQ(set.geometry(), place);

    // It once stood on a screen that is gone, or on a larger one.
    const QRect screen = set.screen()->availableGeometry();
    // The last shift puts the lower end at 150 + 300 + 400 = 850, which is over the edge only on a
    // lower screen.
    for (const QPoint& away : {QPoint(9000, 0), QPoint(0, 9000), QPoint(-9000, -9000), QPoint(0, 300)}) {
        set.floatAt(place.translated(away));
        EXPECT_TRUE(screen.contains(set.geometry())) << away.x() << ", " << away.y();
        EXPECT_EQ(set.size(), place.size());
    }
}

TEST_F(Palette, GivesTheFocusToItsFirstControl) {
    auto* edit = new QLineEdit;
    PaletteSet other("Other");
    other.addPalette("one", edit);
    other.show();
    other.focusFirst();
    EXPECT_EQ(other.window()->focusWidget(), edit);
}
