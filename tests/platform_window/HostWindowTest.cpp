/*
 * Plays a user in front of the host's window and checks what commands, palettes, dialogs and the
 * drawing make of the input. Each test registers its commands and queues steps, then Run() starts
 * the host, which works through the steps from timers while commands wait in event loops of their
 * own. Steps therefore run later than the lines around them, and their order in the queue is the
 * order of the user's actions. The last step has to close the window, or the run wouldn't end.
 */
#include "host/ui/PaletteActions.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/entities/Texts.h"
#include "platform/editor/Application.h"
#include "platform/editor/Documents.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Jig.h"
#include "platform/editor/input/PointMonitor.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/os/Clipboard.h"
#include "platform/window/MainWindow.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Dialog.h"
#include "tests/TestWindow.h"
#include "tests/platform_window/TestLibrary.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QShortcut>
#include <QThread>
#include <QTimer>
#include <QTreeWidget>
#include <QWindow>

#include <functional>
#include <numbers>

namespace {

// A user in front of the host's window. Each step is done when the program waits for input again.
class HostWindow : public testing::Test {
protected:
    HostWindow() {
        // The host must run before a drawing can be made in it.
        StartHost();
        GetDocumentManager().newDrawing();
    }
    ~HostWindow() override {
        StopHost();
        Window().hide();
    }

    static MainWindow& Window() { return *static_cast<MainWindow*>(GetMainWindow()); }

    // Only queues the step. What it refers to must live until Run() has returned, so variables of
    // a loop are to be captured by value.
    void Do(std::function<void()> step) { m_steps.push_back(std::move(step)); }
    // The whole text is one step. Line break, blank and escape are sent with their key codes;
    // other characters have the code 0 and are told by their text.
    void Type(const QString& text) {
        Do([text] {
            for (const QChar c : text)
                Press(c == '\n'     ? Qt::Key_Return
                      : c == ' '    ? Qt::Key_Space
                      : c == '\x1b' ? Qt::Key_Escape
                                    : 0,
                      c);
        });
    }
    void Click(const AcGePoint2d& place) {
        Do([place] { Mouse(place, Qt::LeftButton); });
    }
    // Runs the host until the user has left, which the last step must do.
    void Run() {
        // The timer fires as soon as the host's event loop runs, which starts the chain of steps.
        QTimer::singleShot(0, [this] { next(); });
        EXPECT_EQ(RunWindow(), 0);
        // Steps that are left over haven't checked anything, so they count as a failure.
        EXPECT_TRUE(m_steps.empty()) << "the host ended too early";
    }

    // Goes straight to the drawing's view, whichever widget has the focus.
    static void Press(int key, const QString& text = {}) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(&Window().view(), &press);
    }
    // Needs an open modal dialog. The text is compared as it was set, including the "&" of a
    // shortcut.
    static void PressButton(const QString& text) {
        for (QPushButton* button : QApplication::activeModalWidget()->findChildren<QPushButton*>())
            if (button->text() == text) return button->click();
        ADD_FAILURE() << "no button " << text.toStdString();
    }
    // Pixels count downwards while the drawing's y goes up, hence the minus. In a view 200 high
    // and 400 pixels tall, centred on the origin, the scale is 2, so {50, 10} is 100 pixels right
    // of the middle and 20 above it.
    static QPointF PixelOf(const AcGePoint2d& place) {
        const ViewState view = GetShownView();
        const double scale = view.pixelHeight / view.height;
        return {view.pixelWidth / 2.0 + (place.x - view.center.x) * scale,
                view.pixelHeight / 2.0 - (place.y - view.center.y) * scale};
    }
    // The button is given both as the cause and as the one held down, so a move with NoButton is a
    // cursor that passes over.
    static void Mouse(QEvent::Type type, const QPointF& at, Qt::MouseButton button) {
        QMouseEvent event(type, at, at, button, button, Qt::NoModifier);
        QCoreApplication::sendEvent(&Window().view(), &event);
    }
    static void Mouse(const AcGePoint2d& place, Qt::MouseButton button) { Drag(PixelOf(place), {}, button); }
    // Moves to the place, presses, goes half and then the whole way, and releases. With no
    // distance it is a click.
    static void Drag(const QPointF& from, const QPointF& by, Qt::MouseButton button) {
        Mouse(QEvent::MouseMove, from, button);
        Mouse(QEvent::MouseButtonPress, from, button);
        if (!by.isNull())
            for (const double share : {0.5, 1.0}) Mouse(QEvent::MouseMove, from + by * share, button);
        Mouse(QEvent::MouseButtonRelease, from + by, button);
    }
    // Away from the user for notches above 0.
    static void Wheel(const QPointF& at, int notches) {
        // 120 units of the angle are one notch of an ordinary wheel.
        QWheelEvent event(at, at, {}, {0, 120 * notches}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase,
                          false);
        QCoreApplication::sendEvent(&Window().view(), &event);
    }
    // Compares with a tolerance of a hundredth of a pixel, as the place goes through the scale of
    // the view.
    static void ExpectAt(const AcGePoint2d& place, const QPointF& pixel) {
        EXPECT_LT((PixelOf(place) - pixel).manhattanLength(), 0.01);
    }
    static QImage Seen() { return Window().view().grab().toImage(); }

    static AcDbObjectId Add(const AcDbEntity& entity) {
        // The drawing gets a copy of its own, so the caller may pass a temporary.
        std::unique_ptr<AcDbEntity> copy = entity.clone();
        const AcDbObjectId id =
            Opened<AcDbBlockTableRecord>(GetCurrentDatabase()->modelSpace())->appendEntity(copy);
        acdbCloseObject(acdbOpenObject(id, OpenMode::Read));
        return id;
    }
    void Leave() {
        // A drawing marked as unmodified can be closed without the question whether to save it.
        // Tests that close a modified one press "&No" instead.
        Do([] { GetCurrentDatabase()->setModified(false), Window().close(); });
    }

private:
    // Each step gets a timer of its own, so it starts when some event loop runs again, be it the
    // host's, a prompt's or a dialog's.
    void next() {
        if (m_steps.empty()) return;
        QTimer::singleShot(0, [this] {
            // A repaint after a command lets timers through, but not what a user does.
            if (QThread::currentThread()->loopLevel() == 0) return next();
            // The step is copied and taken out before it runs, because erasing it destroys the
            // function in the list.
            const std::function<void()> step = m_steps.front();
            m_steps.erase(m_steps.begin());
            step();
            // Comes after the step has returned. A step that waits for input itself would hold up
            // all that follow, so such a step must set a timer first to provide its answer.
            next();
        });
    }

    std::vector<std::function<void()>> m_steps;
};

// Commands are lambdas without captures, so they leave their results in these variables or in
// static ones.
AcGePoint3d first, second;
int status = 0;

// Needs the running host, as it asks for its command stack. After a restart the command has to be
// added again.
void AddCommand(const char* name, CommandFunction function) {
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", name, name, 0, function);
}

}  // namespace

TEST_F(HostWindow, AnAnsweredPromptHasALineOfItsOwn) {
    AddCommand("twice", [] {
        acedGetPoint(nullptr, "From:", first);
        acedPrompt("\nTaken.");
        acedGetPoint(nullptr, "To:", second);
    });
    Type("twice\n");
    Type("1,2\n");
    Type("3,4\n");
    Do([] {
        const QString shown = Window().commandLine().findChild<QPlainTextEdit*>()->toPlainText();
        // The prompts have no line break of their own, yet each begins a line, and the one in
        // "\nTaken." must not add an empty line.
        EXPECT_TRUE(shown.contains("twice\nFrom:1,2\nTaken.\nTo:3,4")) << shown.toStdString();
    });
    Leave();
    Run();
}

TEST_F(HostWindow, AnswersComeFromTheKeyboardTheDrawingAndPalettes) {
    AddCommand("twopoints", [] {
        acedGetPoint(nullptr, "\nFirst point: ", first);
        status = acedGetPoint(&first, "\nSecond point: ", second);
    });
    // The zoom comes first, since the later click is turned into pixels by the view of its time.
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Type("twopoints ");
    Type("10,20\n");
    // While the command waits, a palette's button asks something of its own.
    Do([] {
        double height = 0;
        // The next line waits inside this step, so the answer has to come from a timer set before
        // it.
        QTimer::singleShot(0, [] { Press(0, "7"), Press(Qt::Key_Return); });
        EXPECT_EQ(acedGetReal("\nHeight: ", height), RTNORM);
        EXPECT_EQ(height, 7);
    });
    // The inner question is over, so the click goes to the command's second point.
    Click({50, 0});
    Do([] { Window().close(); });
    Run();
    // The answer to the inner question must not have touched the points of the waiting command.
    EXPECT_EQ(first, AcGePoint3d(10, 20, 0));
    EXPECT_EQ(status, RTNORM);
    EXPECT_NEAR(second.x, 50, 0.5);
    EXPECT_NEAR(second.y, 0, 0.5);
}

TEST_F(HostWindow, AJigShowsItsEntityAndAMonitorHearsWhatIsUnderTheCursor) {
    // Is both the jig and the monitor. Moving the cursor goes through sampler(), which sets the
    // rim, to update(), which builds the circle around the origin with the rim's x as radius;
    // until then entity() has nothing to show.
    struct CircleJig : AcEdJig, AcEdInputPointMonitor {
        DragStatus sampler() override { return acquirePoint(rim); }
        bool update() override {
            circle.emplace(AcGePoint3d(), rim.x);
            return true;
        }
        const AcDbEntity* entity() const override { return circle ? &*circle : nullptr; }
        void monitorInputPoint(const AcGePoint3d&, const AcDbObjectId& id) override { under = id; }

        AcGePoint3d rim;
        std::optional<AcDbCircle> circle;
        AcDbObjectId under;
    };
    // Static, because the command's lambda has no captures.
    static CircleJig jig;
    AddCommand("drag", [] { status = jig.drag(); });
    const AcDbObjectId line = Add(AcDbLine({50, -20, 0}, {50, 40, 0}));
    GetInputPointManager().addPointMonitor(&jig);
    // Makes the monitor hear which entity is under the cursor.
    GetInputPointManager().turnOnForcedPick();

    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Type("drag ");
    Do([&] {
        Window().view().grab();
        // The line runs along x = 50, so the cursor is on it and the circle gets the radius 50.
        Mouse({50, 0}, Qt::NoButton);
        EXPECT_EQ(jig.under, line);
        const QImage picture = Window().view().grab().toImage();
        // The leftmost point of the circle, away from the line and the cursor: half the width less
        // the radius in pixels.
        const QPoint left(
            picture.width() / 2 - int(jig.circle->radius() * GetView().pixelHeight / GetView().height),
            picture.height() / 2);
        // The square on the rim must differ from one of the same size beside it, inside the
        // circle.
        EXPECT_NE(picture.copy(QRect(left - QPoint(2, 2), QSize(5, 5))),
                  picture.copy(QRect(left + QPoint(9, 2), QSize(5, 5))));
    });
    // A typed point ends the dragging like a click and goes through the jig too, so the radius
    // becomes 30.
    Type("30,0\n");
    Do([] { EXPECT_EQ(status, AcEdJig::kNormal); });
    Do([] { EXPECT_EQ(jig.circle->radius(), 30); });
    Type("drag ");
    Type("\x1b");
    Leave();
    Run();
    EXPECT_EQ(status, AcEdJig::kCancel);
    GetInputPointManager().turnOffForcedPick();
    // The manager is shared with later tests, which the jig would otherwise go on hearing.
    GetInputPointManager().removePointMonitor(&jig);
}

TEST_F(HostWindow, ADialogWaitsForTheUserAlsoWhileHePicksInTheDrawing) {
    const Speaking english;
    AddCommand("dialog", [] {
        Dialog dialog(300);
        dialog.onClick("pick", [] {
            const PickingInDrawing picking;
            acedGetPoint(nullptr, "\nPoint: ", first);
        });
        status = dialog.run();
    });
    Type("dialog ");
    // The handler of the button waits for a point, so a direct press would keep this step from
    // returning and the typed point from coming.
    Do([] { QTimer::singleShot(0, [] { PressButton("&Pick"); }); });
    // During the pick the dialog is neither modal nor in the way, so the drawing can take the
    // input.
    Do([] { EXPECT_EQ(QApplication::activeModalWidget(), nullptr); });
    Type("3,4\n");
    // The point has been given, so the dialog is back and can be closed with OK.
    Do([] { PressButton("OK"); });
    Do([] { Window().close(); });
    Run();
    EXPECT_EQ(first, AcGePoint3d(3, 4, 0));
    EXPECT_EQ(status, QDialog::Accepted);
}

TEST_F(HostWindow, TypedTextGoesToTheCommandLineUnlessAnEditTakesIt) {
    PaletteSet set("Test");
    auto* palette = new QWidget;
    auto* edit = new QLineEdit(palette);
    auto* tree = new QTreeWidget(palette);
    set.addPalette("Test", palette);
    // Unlike Press(), sends the key to the widget that it is given.
    const auto press = [](QWidget* widget, const QString& text) {
        QKeyEvent event(QEvent::KeyPress, 0, Qt::NoModifier, text);
        QCoreApplication::sendEvent(widget, &event);
    };
    AddCommand("testpalette", [] { acedPrompt("\nfound"); });
    // The edit keeps its "a". The other three letters come from the tree and the window and gather
    // on the command line as "teS".
    Do([&] { press(edit, "a"), press(tree, "t"), press(&Window(), "e"), press(tree, "S"); });
    // Tab completes the name in spite of the capital letter, and Enter then runs the command.
    Do([&] { Press(Qt::Key_Tab); });
    Do([&] { Press(Qt::Key_Return); });
    Do([&] {
        EXPECT_EQ(edit->text(), "a");
        EXPECT_TRUE(
            Window().findChild<QPlainTextEdit*>()->toPlainText().endsWith("Command: testpalette\nfound"));
    });
    Do([] { Window().close(); });
    Run();
}

TEST_F(HostWindow, AButtonInACellOfAPaletteGetsEnter) {
    // Notes the last key it gets, to show that Enter wasn't taken for the command line.
    struct Button : QPushButton {
        void keyPressEvent(QKeyEvent* event) override { key = event->key(); }
        int key = 0;
    };
    PaletteSet set("Test");
    auto* tree = new QTreeWidget;
    auto* button = new Button;
    // The viewport is the parent that widgets in the cells of a tree have.
    button->setParent(tree->viewport());
    set.addPalette("Test", tree);
    Do([&] {
        QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        QCoreApplication::sendEvent(button, &enter);
    });
    Do([] { Window().close(); });
    Run();
    EXPECT_EQ(button->key, Qt::Key_Return);
}

TEST_F(HostWindow, EnterThatEndsTheEditOfACellAnswersNoPrompt) {
    PaletteSet set("Test");
    auto* tree = new QTreeWidget;
    auto* item = new QTreeWidgetItem(tree);
    item->setFlags(item->flags() | Qt::ItemIsEditable);
    set.addPalette("Test", tree);
    set.show();
    static int enters;
    // The counter is static for the command's sake, so each run has to reset it.
    enters = 0;
    AddCommand("testcount", [] {
        // An empty Enter gives RTNONE and asks again; anything else, such as Escape, ends the
        // loop.
        for (AcGePoint3d point; acedGetPoint(nullptr, "\nPoint: ", point) == RTNONE;) ++enters;
    });
    const auto enter = [](QWidget* widget) {
        QKeyEvent event(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        QCoreApplication::sendEvent(widget, &event);
    };
    Type("testcount\n");
    Do([&] {
        tree->editItem(item);
        // The line edit exists only while the cell is being edited.
        tree->findChild<QLineEdit*>()->insert("1:1");
        // This Enter ends the edit, so it must not reach the waiting prompt as well.
        enter(tree->findChild<QLineEdit*>());
    });
    Do([&] {
        EXPECT_EQ(item->text(0), "1:1");
        EXPECT_EQ(enters, 0);
        // The tree itself has no use for Enter, so this one goes on to the prompt and is counted.
        enter(tree);
    });
    Type("\x1b");
    Do([] { Window().close(); });
    Run();
    EXPECT_EQ(enters, 1) << "outside of a cell it is the command line's";
}

TEST_F(HostWindow, EntitiesAreSelectedInTheDrawing) {
    AcDbObjectIdArray lines;
    // Three lines side by side, rising from height 5 to 7, so that a picked end also shows its
    // height.
    for (const double x : {-50.0, 0.0, 50.0}) lines.push_back(Add(AcDbLine({x, -20, 5}, {x, 20, 7})));
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Click({0, 10});
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{lines[1]}); });
    Type("\x1b");
    // From left to right what lies inside, from right to left also what is cut.
    Click({-70, -30}), Click({20, 30});
    // The box from x = -70 to 20 holds the first two lines whole; the third at 50 is outside.
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray({lines[0], lines[1]})); });
    Type("\x1b");
    Click({20, 5}), Click({-20, -5});
    // The box is 10 high and holds no line whole, but it cuts the middle one, and it was drawn
    // from right to left.
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{lines[1]}); });
    Do([] { Press(Qt::Key_Delete); });
    Do([&] { EXPECT_FALSE(Opened<AcDbEntity>(lines[1])); });
    // The command line has the focus, but nothing typed that could be taken back.
    Do([] {
        const QKeySequence undo("Ctrl+Z");
        // Qt asks the widget with the focus first whether it wants a shortcut for itself. If the
        // command line accepted it, the undo of the drawing wouldn't be reached.
        QKeyEvent keys(QEvent::ShortcutOverride, Qt::Key_Z, Qt::ControlModifier);
        QCoreApplication::sendEvent(Window().commandLine().focusProxy(), &keys);
        EXPECT_FALSE(keys.isAccepted());
        for (QAction* action : Window().findChildren<QAction*>())
            if (action->shortcut() == undo) action->trigger();
    });
    // Undo has brought back the line under its old id.
    Do([&] { EXPECT_TRUE(Opened<AcDbEntity>(lines[1])); });

    // A picked point is that of the entity near the cursor, with its height.
    AddCommand("onepoint", [] { status = acedGetPoint(nullptr, "\nPoint: ", first); });
    Type("onepoint ");
    Click({50.5, 19.5});
    // The click was half a unit off in both directions, but the end of the line is taken exactly.
    Do([] { EXPECT_EQ(first, AcGePoint3d(50, 20, 7)); });

    Do([] { Window().close(); });
    Do([] { PressButton("&No"); });  // the changes aren't saved
    Run();
}

TEST_F(HostWindow, ChoicesInAPromptAnswerWithTheirShortForm) {
    static std::string chosen;
    AddCommand("choose", [] {
        // The words before the underscore are those the user sees, and those after it are what the
        // program gets.
        acedInitGet(0, "Undo toGround _ Undo toGround");
        acedGetKword("\nPoint [Undo/slope to Ground]: ", chosen);
    });
    Type("choose ");
    Do([] {
        // Stands for a click on the link in the prompt. Its address is the short form "G", the
        // capital of "toGround".
        for (QLabel* label : Window().findChildren<QLabel*>())
            if (label->text().contains("<a href=\"G\">slope to Ground</a>")) emit label->linkActivated("G");
    });
    Do([] { Window().close(); });
    Run();
    EXPECT_EQ(chosen, "toGround");
}

TEST_F(HostWindow, LeavingEndsTheCommandThatWaitsOrIsBusy) {
    AddCommand("waits", [] { status = acedGetPoint(nullptr, "\nPoint: ", first); });
    Type("waits ");
    Do([] { Window().close(); });
    Run();
    // Closing the window cancels the waiting prompt, so the command can return before the host
    // ends.
    EXPECT_EQ(status, RTCAN);

    // The first run has ended the host, so the second half needs a new one with its own drawing
    // and command.
    StopHost();
    StartHost();
    GetDocumentManager().newDrawing();
    AddCommand("busy", [] {
        // The loop below doesn't return to the event loop, so this timer gets through only when
        // acedUsrBrk() lets events in. It then has to report the break, or the command wouldn't
        // end.
        QTimer::singleShot(0, [] { Window().close(); });
        while (!acedUsrBrk()) {
        }
    });
    Type("busy ");
    Run();
}

// As after an edit that lets drawn sections follow.
class BusyHostWindow : public HostWindow {
protected:
    // Shows a palette with two rows that can be edited.
    BusyHostWindow() {
        for (const char* text : {"first", "second"})
            (new QTreeWidgetItem(m_tree, {text}))
                ->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsEditable);
        // A click on a row that is selected already begins its edit, as a click on another one
        // selects it.
        m_tree->setEditTriggers(QAbstractItemView::SelectedClicked);
        m_set.addPalette("Test", m_tree);
        m_set.show();
    }

    // What the user does while the program is busy.
    void DoMeanwhile(std::function<void()> input) {
        // The step sends the input and then stays busy. The break query and the display update are
        // points where input could slip through, and the selection must be the same after them.
        Do([this, input = std::move(input)] {
            const auto selected = m_tree->selectedItems();
            input();
            QThread::msleep(60);
            acedUsrBrk();
            QThread::msleep(60);
            GetDisplay().update();
            EXPECT_EQ(m_tree->selectedItems(), selected) << "not before it has done";
        });
        // An empty step gives the input that was held back its turn before the next step looks at
        // the result.
        Do([] {});
    }
    // Posts to the native window, the way real input arrives, so that the host can hold it back.
    // Qt deletes a posted event, therefore it must come from new.
    static void Send(QEvent* event, const QWidget& to = Window()) {
        QCoreApplication::postEvent(to.window()->windowHandle(), event);
    }
    // The window gets the event, so the place has to be given in its coordinates and not in those
    // of the widget.
    static void ClickOn(const QWidget& widget, const QPoint& at) {
        const QPointF place = widget.mapTo(widget.window(), at);
        for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
            Send(new QMouseEvent(type, place, widget.mapToGlobal(at), Qt::LeftButton, Qt::LeftButton,
                                 Qt::NoModifier),
                 widget);
    }
    static void ClickOnDrawing() { ClickOn(Window().view(), Window().view().rect().center()); }
    // Sends press and release of each character. The time in milliseconds matters where the host
    // judges pauses between keys.
    static void TypeKeys(const QString& text, const QWidget& to = Window(), quint64 time = 0) {
        for (const QChar c : text)
            for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
                auto* const key = new QKeyEvent(type, 0, Qt::NoModifier, c);
                key->setTimestamp(time);
                Send(key, to);
            }
    }
    static QString OnCommandLine() { return Window().commandLine().findChild<QLineEdit*>()->text(); }
    void ClickOnRow(int row) {
        // The rectangle of a row is measured in the viewport, not in the tree.
        ClickOn(*m_tree->viewport(), m_tree->visualItemRect(m_tree->topLevelItem(row)).center());
    }

    PaletteSet m_set{"Test"};
    QTreeWidget* m_tree = new QTreeWidget;
};

TEST_F(BusyHostWindow, TheNextValueOfAPaletteIsChosenAndTyped) {
    Do([&] { m_tree->setCurrentItem(m_tree->topLevelItem(0)); });
    Do([&] { m_tree->editItem(m_tree->topLevelItem(0)); });
    // The edit has begun before, so that its keys come alone.
    DoMeanwhile([&] { TypeKeys("0.35"); });
    Do([&] {
        const auto* const edit = m_tree->findChild<QLineEdit*>();
        ASSERT_TRUE(edit);
        EXPECT_EQ(edit->text(), "0.35");
    });
    // The click on the other row has two effects after the wait: it ends the edit with its value
    // and selects the row.
    DoMeanwhile([&] { ClickOnRow(1); });
    Do([&] {
        EXPECT_EQ(m_tree->topLevelItem(0)->text(0), "0.35");
        EXPECT_TRUE(m_tree->topLevelItem(1)->isSelected());
    });
    Leave();
    Run();
}

TEST_F(BusyHostWindow, NothingElseIsDoneLate) {
    Do([&] { m_tree->editItem(m_tree->topLevelItem(0)); });
    // The click comes first and moves the keyboard to the drawing, so the "5" fits neither the
    // cell nor the command line and is dropped.
    DoMeanwhile([&] { ClickOnDrawing(), TypeKeys("5"); });
    Do([&] {
        EXPECT_EQ(m_tree->topLevelItem(0)->text(0), "first") << "the click has taken the keyboard away";
        EXPECT_EQ(OnCommandLine(), "");
    });
    // Escape takes back the click that still waits, so the second row isn't selected later.
    DoMeanwhile(
        [&] { ClickOnRow(1), Send(new QKeyEvent(QEvent::KeyPress, Qt::Key_Escape, Qt::NoModifier)); });
    Do([&] { EXPECT_FALSE(m_tree->topLevelItem(1)->isSelected()); });
    Leave();
    Run();
}

// Its edit begins when the keyboard is in the other window already.
TEST_F(BusyHostWindow, AValueIsTakenWhenTheUserGoesOnInTheDrawing) {
    // Floating makes the palette a window of its own, with its own keyboard focus.
    Do([&] { m_set.setFloating(true), m_set.show(); });
    // In the first round the click on the drawing comes while the program is still busy, in the
    // second after that. The value must be stored both times.
    for (const bool isStillBusy : {true, false}) {
        const QString value = isStillBusy ? "1:7" : "1:8";
        // The main window is made active before the edit begins, so the keys go to a window that
        // isn't the active one.
        Do([&] { Window().activateWindow(); });
        Do([&] { m_tree->editItem(m_tree->topLevelItem(0)); });
        DoMeanwhile([this, value, isStillBusy] {
            TypeKeys(value, m_set);
            if (isStillBusy) ClickOnDrawing();
        });
        if (!isStillBusy) Do([] { ClickOnDrawing(); });
        Do([this, value] { EXPECT_EQ(m_tree->topLevelItem(0)->text(0), value); });
    }
    Leave();
    Run();
}

TEST_F(BusyHostWindow, ACommandIsTakenWholeOrNotAtAll) {
    // The beginning of the word is typed while the program is busy.
    DoMeanwhile([] { TypeKeys("ci", Window(), 1000); });
    // The rest comes 1500 ms later, when the program is free. Taken alone it would leave "rcle" on
    // the command line, so it is dropped too.
    Do([] { TypeKeys("rcle", Window(), 2500); });
    Do([] { EXPECT_EQ(OnCommandLine(), ""); });
    // After a pause of 2500 ms the keys count as a new input.
    Do([] { TypeKeys("xyz", Window(), 5000); });
    Do([] { EXPECT_EQ(OnCommandLine(), "xyz"); });
    Type("\x1b");
    Leave();
    Run();
}

// Timers and queued calls also get through while the window repaints after a command.
TEST_F(BusyHostWindow, AQuestionThatComesUpMeanwhileTakesItsAnswer) {
    // The command runs what the current round has put here, as its lambda can't capture it.
    static std::function<void()> work;
    AddCommand("works", [] { work(), QThread::msleep(60); });
    const Speaking english;
    const ModuleResources module("Test", "Test");
    PaletteActions palette(module);
    bool wasRepainting = false;
    // Notes whether the window was being repainted when the question came up, then waits in the
    // dialog.
    const auto ask = [&] {
        wasRepainting = IsRepainting();
        Dialog dialog(300);
        status = dialog.run();
    };
    struct Way {
        std::function<void()> start;
        // Whether this way holds the question back until the repaint is over.
        bool waits;
    };
    // The first two ways wait for the repaint to end. A plain timer gets through during it, and
    // its dialog must take input all the same.
    for (const Way& way :
         {Way{[&] { palette.Run(ask); }, true}, Way{[&] { RunHandlerLater(*m_tree, ask); }, true},
          Way{[&] { QTimer::singleShot(0, m_tree, ask); }, false}}) {
        // The steps run after the loop is over, so each has a copy of its round.
        Do([way] { work = way.start; });
        Type("works ");
        Do([] { QThread::msleep(20); });
        Do([] {});
        Do([&, way] {
            EXPECT_EQ(wasRepainting, !way.waits);
            // Set before the click, so that an accepted dialog at the end is the work of this
            // round.
            status = QDialog::Rejected;
            const auto* const ok = QApplication::activeModalWidget()->findChild<QPushButton*>("ok");
            // The click is posted to the dialog's window, so it can be lost where the program
            // still holds input back.
            ClickOn(*ok, ok->rect().center());
        });
        Do([] {});
        Do([] {
            // A dialog that is still open hasn't taken the click. It is closed so that the
            // remaining steps can run, and the status then fails the next check.
            if (QWidget* const deaf = QApplication::activeModalWidget()) static_cast<Dialog*>(deaf)->reject();
        });
        Do([] { EXPECT_EQ(status, QDialog::Accepted); });
    }
    Leave();
    Run();
}

TEST_F(BusyHostWindow, ClicksThatWaitedOpenADialogOnce) {
    const Speaking english;
    int opened = 0;
    const auto ask = [&] {
        ++opened;
        Dialog(300).run();
    };
    Do([&] {
        // All three clicks come before the event loop has a turn, as if they had waited together.
        for (int click = 0; click < 3; ++click) RunClickLater(*m_tree, ask);
    });
    Do([] {});
    // Closes the one dialog; if the other clicks had been kept, the next would open now.
    Do([] { static_cast<Dialog*>(QApplication::activeModalWidget())->reject(); });
    Do([&] {
        EXPECT_EQ(opened, 1);
        EXPECT_FALSE(QApplication::activeModalWidget());
    });
    Leave();
    Run();
}

TEST_F(HostWindow, AVertexIsMovedByItsGripButNotInAnObliqueView) {
    // The drawing holds a single line, so the first entity is the one that was drawn.
    const auto end = [] {
        const Opened<AcDbBlockTableRecord> space(GetCurrentDatabase()->modelSpace());
        return Opened<AcDbLine>(space->entities().front())->endPoint();
    };
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    // The last empty Enter ends the command, which would otherwise ask for further points.
    for (const char* typed : {"line\n", "0,0\n", "50,0,7\n", "\n"}) Type(typed);
    Do([&] { EXPECT_EQ(end(), AcGePoint3d(50, 0, 7)); });
    Click({20, 0});
    Do([] { EXPECT_EQ(GetPickFirst().size(), 1u); });
    // The first click takes the grip at the end of the line and the second puts it down.
    Click({50, 0}), Click({60, 40});
    Do([&] {
        EXPECT_LT(end().plan().distanceTo({60, 40}), 0.5);
        // The place is picked in the plan, so the end keeps its height.
        EXPECT_EQ(end().z, 7);
    });
    // Escape drops the selection, and the empty Enter accepts the view that the command proposes,
    // an oblique one.
    Type("\x1b"), Type("view\n"), Type("\n");
    Do([] { EXPECT_TRUE(GetObliqueView()); });
    // In the plan this is the middle of the moved line and would select it.
    Click({30, 20});
    Do([] { EXPECT_TRUE(GetObliqueView() && GetPickFirst().empty()); });
    Type("line\n");
    Do([] { EXPECT_FALSE(GetObliqueView()) << "a place is picked in the plan"; });
    Do([] { Window().close(); });
    // The line has been drawn and moved, so closing asks whether to save.
    Do([] { PressButton("&No"); });
    Run();
}

TEST_F(HostWindow, TheWheelZoomsAtTheCursorAndTheMiddleButtonMovesTheView) {
    // Coordinates this large show a loss of precision that places near the origin would hide.
    const AcGePoint2d place{500030, 120020};
    Add(AcDbLine({500000, 120000, 300}, {500100, 120050, 320}));
    Add(AcDbRay({500000, 120000, 0}, {-1, 0, 0}));
    // Works in both kinds of view: the held place must stay under the cursor through zooming and
    // moving.
    const auto zoomAndMove = [](const AcGePoint2d& held) {
        Seen();
        const ViewState whole = GetShownView();
        const QPointF at = PixelOf(held);
        Wheel(at, 2);
        // One notch makes the view 0.8 times as high, so two give 0.8 times 0.8, which is 0.64.
        EXPECT_NEAR(GetShownView().height, whole.height * 0.64, 1e-9);
        ExpectAt(held, at);
        Drag(at, {40, -30}, Qt::MiddleButton);
        // After the release the cursor goes back without a button, and the view must not follow
        // it.
        Mouse(QEvent::MouseMove, at, Qt::NoButton);
        ExpectAt(held, at + QPointF(40, -30));
        // 500 notches would shrink the height by a factor of about 10 to the 48th, so the zoom is
        // driven to its extremes in both directions.
        for (const int notches : {500, -500}) Wheel(at, notches), Seen();
        Mouse(QEvent::MouseButtonDblClick, at, Qt::MiddleButton);
        // The double click brings the place back to the pixel where it was at the beginning.
        ExpectAt(held, at);
    };
    Type("zoom "), Type("e\n");
    AddCommand("onepoint", [] { status = acedGetPoint(nullptr, "\nPoint: ", first); });
    Type("onepoint ");
    Do([&] { zoomAndMove(place); });
    Click(place);
    // Zooming and moving didn't answer the prompt; the click did, and it hit the place in the
    // changed view.
    Do([&] { EXPECT_LT(first.plan().distanceTo(place), 0.001) << "the command has waited meanwhile"; });

    Type("view "), Type("sw\n");
    Do([&] {
        const AcGePoint2d plan = GetView().center;
        zoomAndMove({10, 5});
        // In an oblique view the left button turns it. Southwest is a bearing of 225, so 100
        // pixels to the right have added 30 degrees.
        Drag({100, 100}, {100, 50}, Qt::LeftButton);
        ASSERT_TRUE(GetObliqueView());
        EXPECT_NEAR(GetObliqueView()->viewpoint.bearing, 255, 1e-9);
        EXPECT_NEAR(GetObliqueView()->viewpoint.elevation, 45, 1e-9);
        Drag({100, 100}, {0, 400}, Qt::LeftButton);
        // The drag is long enough to go past the vertical, where the elevation stops.
        EXPECT_EQ(GetObliqueView()->viewpoint.elevation, 90);
        // Moving and turning the oblique view must leave the plan's centre as it was.
        EXPECT_EQ(GetView().center, plan);
    });
    Leave();
    Run();
}

TEST_F(HostWindow, AGripStaysInTheHandWhileTheViewIsMoved) {
    const AcDbObjectId line = Add(AcDbLine({0, 0, 0}, {50, 0, 0}));
    // The selection gives the line its grips.
    Do([&] { ZoomToBox({{-100, -100}, {100, 100}}), SetPickFirst({line}); });
    // The left button is pressed on the grip and released only four steps later, with the view
    // moved in between.
    Do([] { Mouse(QEvent::MouseButtonPress, PixelOf({50, 0}), Qt::LeftButton); });
    Do([] { Drag(PixelOf({60, 40}), {40, 0}, Qt::MiddleButton); });
    // The pixel is worked out now, from the view after the move.
    Do([] { Drag(PixelOf({70, 10}), {}, Qt::NoButton); });
    Do([] { Mouse(QEvent::MouseButtonRelease, PixelOf({70, 10}), Qt::LeftButton); });
    // The end lies where the cursor was released in the moved view, and not 40 pixels off.
    Do([&] { EXPECT_LT(Opened<AcDbLine>(line)->endPoint().plan().distanceTo({70, 10}), 0.5); });
    Leave();
    Run();
}

TEST_F(HostWindow, TheCursorHoldsOnToPointsOfEntitiesWithTheirHeights) {
    AcDbArc arc;
    // A quarter circle around the origin at height 3 with radius 40. Its ends are {0, 40} and
    // {-40, 0}, which are picked below together with the centre.
    arc.set({0, 0, 3}, 40, std::numbers::pi / 2, std::numbers::pi);
    Add(arc);
    AcDbMText note;
    note.setContents("Most");
    note.setLocation({-60, -60, 4});
    Add(note);
    // A contour as older programs write it: the height is the polyline's, not its vertices'.
    AcDb2dPolyline contour;
    contour.setVertices({{{20, -50, 0}}, {{70, -50, 0}}});
    // The vertices keep a height of 0, so the 310 expected below can come only from here.
    contour.setElevation(310);
    Add(contour);
    AddCommand("onepoint", [] { status = acedGetPoint(nullptr, "\nPoint: ", first); });
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}), Seen(); });
    for (const AcGePoint3d point :
         {AcGePoint3d{0, 40, 3}, {-40, 0, 3}, {0, 0, 3}, {-60, -60, 4}, {70, -50, 310}}) {
        Type("onepoint ");
        // The click misses the point by half a unit in both directions, so an exact result shows
        // that the cursor was held.
        Click({point.x + 0.5, point.y - 0.5});
        Do([point] {
            EXPECT_TRUE(first.plan().isEqualTo(point.plan())) << point.z;
            EXPECT_EQ(first.z, point.z);
        });
    }
    Leave();
    Run();
}

TEST_F(HostWindow, WhatIsOnTheScreenAloneLeavesNoTrace) {
    // The corners of a solid are given crosswise, the third above the first, so this is a full
    // square from 10 to 60.
    const AcDbSolid solid({10, 10, 0}, {60, 10, 0}, {10, 60, 0}, {60, 60, 0});
    const AcDbPoint point({-50, -50, 0});
    // Is read again for each preview, so a step can change what is shown by setting it.
    static const AcDbEntity* shown;
    AddCommand("show", [] {
        GetPointWithPreview(
            "\nPoint: ", [](const AcGePoint3d&) { return shown; }, first);
    });
    QImage empty;
    // Without the cursor over it, the view paints no cross that would disturb the comparison.
    const auto leave = [] {
        QEvent event(QEvent::Leave);
        QCoreApplication::sendEvent(&Window().view(), &event);
    };
    // Compares 5 by 5 pixels around the place with the empty picture.
    const auto isPainted = [&](const AcGePoint2d& place) {
        const QRect around(PixelOf(place).toPoint() - QPoint(2, 2), QSize(5, 5));
        return Seen().copy(around) != empty.copy(around);
    };
    Do([&] {
        ZoomToBox({{-100, -100}, {100, 100}});
        leave();
        empty = Seen();
        GetDisplay().drawTemporaryVector({0, 0, 0}, {80, 40, 0}, 1, false);
        // {40, 20} is the middle of the vector.
        EXPECT_TRUE(isPainted({40, 20}));
        // An update takes away what was drawn for the moment.
        GetDisplay().update();
        EXPECT_FALSE(isPainted({40, 20}));
    });
    Type("show ");
    Do([&] {
        // The cursor is put far from the places that are checked, so what is painted there is the
        // preview.
        Mouse(QEvent::MouseMove, PixelOf({-80, 80}), Qt::NoButton);
        shown = &point;
        EXPECT_TRUE(isPainted({-50, -50}));
        shown = &solid;
        EXPECT_TRUE(isPainted({10, 35}));
        leave();
        // Leaving the view takes away the preview and also the cursor in its corner.
        EXPECT_FALSE(isPainted({10, 35}) || isPainted({-80, 80}));
    });
    Leave();
    Run();
}

TEST_F(HostWindow, TheArrowKeysBringBackWhatWasEntered) {
    const auto shows = [this](int key, const char* text) {
        Do([=] {
            Press(key);
            EXPECT_EQ(Window().commandLine().findChild<QLineEdit*>()->text().toStdString(), text);
        });
    };
    // The point is entered twice and the last input is empty, to show that repetitions and empty
    // inputs aren't kept one by one.
    for (const char* typed : {"line\n", "0,0\n", "@5,0\n", "@5,0\n", "\n"}) Type(typed);
    // Going up leads from the newest back to "line", with the repeated point shown once; going
    // down returns by one.
    shows(Qt::Key_Up, "@5,0"), shows(Qt::Key_Up, "0,0"), shows(Qt::Key_Up, "line"),
        shows(Qt::Key_Down, "0,0");
    // Escape clears the line and begins again at the newest input. Below that the line is empty
    // and stays so.
    shows(Qt::Key_Escape, ""), shows(Qt::Key_Up, "@5,0"), shows(Qt::Key_Down, ""), shows(Qt::Key_Down, "");
    Leave();
    Run();
}

TEST_F(HostWindow, F6LeadsThroughThePalettesThatAreShownAndBack) {
    // The closed palette is never shown, so the key must pass it over.
    PaletteSet closed("Closed"), open("Open");
    auto* const edit = new QLineEdit;
    closed.addPalette("Closed", new QLineEdit);
    open.addPalette("Open", edit);
    const auto leadsTo = [this](const QWidget* expected) {
        // Triggers the shortcut itself instead of sending the key, then lets the change of focus
        // happen.
        Do([] { emit Window().findChild<QShortcut*>()->activated(), QCoreApplication::processEvents(); });
        Do([=] { EXPECT_EQ(QApplication::focusWidget(), expected); });
    };
    Do([&] { open.floatAt({10, 10, 200, 200}), open.show(), open.focusFirst(); });
    Do([] { QCoreApplication::processEvents(); });
    // The second round shows that the way goes in a circle between the command line and the shown
    // palette.
    for (int round = 0; round < 2; ++round) leadsTo(Window().commandLine().focusProxy()), leadsTo(edit);
    Leave();
    Run();
}

TEST_F(HostWindow, SaysHowToBeginAndCompletesNamesWhileTheyAreTyped) {
    const auto shows = [this](const char* text) {
        Do([text] { EXPECT_EQ(Window().commandLine().findChild<QLineEdit*>()->text().toStdString(), text); });
    };
    Do([] { EXPECT_TRUE(Window().findChild<QPlainTextEdit*>()->toPlainText().contains("\"help\" lists")); });
    // One letter is enough for a suggestion, and the next one narrows it down from "layers" to
    // "line".
    Type("l"), shows("layers");
    Type("i"), shows("line");
    // Backspace removes the suggested "ne" and leaves both typed letters.
    Do([] { Press(Qt::Key_Backspace, "\b"); }), shows("li");
    // Begins with Escape, which clears the line for a new name.
    Type("\033sa");
    Do([] { Press(Qt::Key_Tab); }), shows("save");
    // Another Tab goes on to the next name that begins with the typed letters.
    Do([] { Press(Qt::Key_Tab); }), shows("saveas");
    // Enter doesn't take what is only suggested.
    Type("\033la\n");
    Do([] {
        // The line showed "layers", but only the typed "la" was entered, and no command has that
        // name.
        EXPECT_TRUE(Window().findChild<QPlainTextEdit*>()->toPlainText().endsWith("Unknown command \"la\"."));
    });
    Type("\x1b");
    Do([] { Window().close(); });
    Run();
}

TEST_F(HostWindow, TheCommandLineIsHighEnoughForTheHelpUntilTheNextAnswer) {
    int usual = 0;
    const auto height = [] {
        // A changed size takes effect with the posted layout requests, so they are carried out
        // before measuring.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
        return Window().commandLine().height();
    };
    // The usual height is measured in a step, when the window is shown and laid out.
    Do([&] { usual = height(); });
    Type("help\n");
    Do([&] { EXPECT_GT(height(), 2 * usual); });
    Type("\x1b");
    Do([&] { EXPECT_EQ(height(), usual); });
    Do([] { Window().close(); });
    Run();
}
