#include "platform/database/entities/Curves.h"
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
#include <QPushButton>
#include <QThread>
#include <QTimer>
#include <QTreeWidget>

#include <functional>

namespace {

// A user in front of the host's window. Each step is done when the program waits for input again.
class HostWindow : public testing::Test {
protected:
    HostWindow() {
        StartHost();
        GetDocumentManager().newDrawing();
    }
    ~HostWindow() override {
        StopHost();
        Window().hide();
    }

    static MainWindow& Window() { return *static_cast<MainWindow*>(GetMainWindow()); }

    void Do(std::function<void()> step) { m_steps.push_back(std::move(step)); }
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
        QTimer::singleShot(0, [this] { next(); });
        EXPECT_EQ(RunWindow(), 0);
        EXPECT_TRUE(m_steps.empty()) << "the host ended too early";
    }

    static void Press(int key, const QString& text = {}) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(&Window().view(), &press);
    }
    static void PressButton(const QString& text) {
        for (QPushButton* button : QApplication::activeModalWidget()->findChildren<QPushButton*>())
            if (button->text() == text) return button->click();
        ADD_FAILURE() << "no button " << text.toStdString();
    }
    static void Mouse(const AcGePoint2d& place, Qt::MouseButton button) {
        const ViewState& view = GetView();
        const double scale = view.pixelHeight / view.height;
        const QPointF at(view.pixelWidth / 2.0 + (place.x - view.center.x) * scale,
                         view.pixelHeight / 2.0 - (place.y - view.center.y) * scale);
        for (const QEvent::Type type :
             {QEvent::MouseMove, QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            QMouseEvent event(type, at, at, button, button, Qt::NoModifier);
            QCoreApplication::sendEvent(&Window().view(), &event);
        }
    }

private:
    void next() {
        if (m_steps.empty()) return;
        QTimer::singleShot(0, [this] {
            // A repaint after a command lets timers through, but not what a user does.
            if (QThread::currentThread()->loopLevel() == 0) return next();
            const std::function<void()> step = m_steps.front();
            m_steps.erase(m_steps.begin());
            step();
            next();
        });
    }

    std::vector<std::function<void()>> m_steps;
};

AcGePoint3d first, second;
int status = 0;

void AddCommand(const char* name, CommandFunction function) {
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", name, name, 0, function);
}

}  // namespace

TEST_F(HostWindow, AnswersComeFromTheKeyboardTheDrawingAndPalettes) {
    AddCommand("twopoints", [] {
        acedGetPoint(nullptr, "\nFirst point: ", first);
        status = acedGetPoint(&first, "\nSecond point: ", second);
    });
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Type("twopoints ");
    Type("10,20\n");
    // While the command waits, a palette's button asks something of its own.
    Do([] {
        double height = 0;
        QTimer::singleShot(0, [] { Press(0, "7"), Press(Qt::Key_Return); });
        EXPECT_EQ(acedGetReal("\nHeight: ", height), RTNORM);
        EXPECT_EQ(height, 7);
    });
    Click({50, 0});
    Do([] { Window().close(); });
    Run();
    EXPECT_EQ(first, AcGePoint3d(10, 20, 0));
    EXPECT_EQ(status, RTNORM);
    EXPECT_NEAR(second.x, 50, 0.5);
    EXPECT_NEAR(second.y, 0, 0.5);
}

TEST_F(HostWindow, AJigShowsItsEntityAndAMonitorHearsWhatIsUnderTheCursor) {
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
    static CircleJig jig;
    AddCommand("drag", [] { status = jig.drag(); });
    std::unique_ptr<AcDbEntity> made =
        std::make_unique<AcDbLine>(AcGePoint3d{50, -20, 0}, AcGePoint3d{50, 40, 0});
    const AcDbObjectId line =
        Opened<AcDbBlockTableRecord>(GetCurrentDatabase()->modelSpace())->appendEntity(made);
    acdbCloseObject(acdbOpenObject(line, OpenMode::Read));
    GetInputPointManager().addPointMonitor(&jig);
    GetInputPointManager().turnOnForcedPick();

    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Type("drag ");
    Do([&] {
        Window().view().grab();
        Mouse({50, 0}, Qt::NoButton);
        EXPECT_EQ(jig.under, line);
        const QImage picture = Window().view().grab().toImage();
        const QPoint left(
            picture.width() / 2 - int(jig.circle->radius() * GetView().pixelHeight / GetView().height),
            picture.height() / 2);
        EXPECT_NE(picture.copy(QRect(left - QPoint(2, 2), QSize(5, 5))),
                  picture.copy(QRect(left + QPoint(9, 2), QSize(5, 5))));
    });
    Type("30,0\n");
    Do([] { EXPECT_EQ(status, AcEdJig::kNormal); });
    Do([] { EXPECT_EQ(jig.circle->radius(), 30); });
    Type("drag ");
    Type("\x1b");
    Do([] { GetCurrentDatabase()->setModified(false), Window().close(); });
    Run();
    EXPECT_EQ(status, AcEdJig::kCancel);
    GetInputPointManager().turnOffForcedPick();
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
    Do([] { QTimer::singleShot(0, [] { PressButton("&Pick"); }); });
    Do([] { EXPECT_EQ(QApplication::activeModalWidget(), nullptr); });
    Type("3,4\n");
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
    const auto press = [](QWidget* widget, const QString& text) {
        QKeyEvent event(QEvent::KeyPress, 0, Qt::NoModifier, text);
        QCoreApplication::sendEvent(widget, &event);
    };
    AddCommand("testpalette", [] { acedPrompt("\nfound"); });
    Do([&] { press(edit, "a"), press(tree, "t"), press(&Window(), "e"), press(tree, "S"); });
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
    struct Button : QPushButton {
        void keyPressEvent(QKeyEvent* event) override { key = event->key(); }
        int key = 0;
    };
    PaletteSet set("Test");
    auto* tree = new QTreeWidget;
    auto* button = new Button;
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

TEST_F(HostWindow, EntitiesAreSelectedInTheDrawing) {
    const Opened<AcDbBlockTableRecord> space(GetCurrentDatabase()->modelSpace());
    AcDbObjectIdArray lines;
    for (const double x : {-50.0, 0.0, 50.0}) {
        std::unique_ptr<AcDbEntity> line =
            std::make_unique<AcDbLine>(AcGePoint3d{x, -20, 5}, AcGePoint3d{x, 20, 7});
        acdbCloseObject(acdbOpenObject(lines.emplace_back(space->appendEntity(line)), OpenMode::Read));
    }
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    Click({0, 10});
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{lines[1]}); });
    Type("\x1b");
    // From left to right what lies inside, from right to left also what is cut.
    Click({-70, -30}), Click({20, 30});
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray({lines[0], lines[1]})); });
    Type("\x1b");
    Click({20, 5}), Click({-20, -5});
    Do([&] { EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{lines[1]}); });
    Do([] { Press(Qt::Key_Delete); });
    Do([&] { EXPECT_FALSE(Opened<AcDbEntity>(lines[1])); });
    // The command line has the focus, but nothing typed that could be taken back.
    Do([] {
        const QKeySequence undo("Ctrl+Z");
        QKeyEvent keys(QEvent::ShortcutOverride, Qt::Key_Z, Qt::ControlModifier);
        QCoreApplication::sendEvent(Window().commandLine().focusProxy(), &keys);
        EXPECT_FALSE(keys.isAccepted());
        for (QAction* action : Window().findChildren<QAction*>())
            if (action->shortcut() == undo) action->trigger();
    });
    Do([&] { EXPECT_TRUE(Opened<AcDbEntity>(lines[1])); });

    // A picked point is that of the entity near the cursor, with its height.
    AddCommand("onepoint", [] { status = acedGetPoint(nullptr, "\nPoint: ", first); });
    Type("onepoint ");
    Click({50.5, 19.5});
    Do([] { EXPECT_EQ(first, AcGePoint3d(50, 20, 7)); });

    Do([] { Window().close(); });
    Do([] { PressButton("&No"); });  // the changes aren't saved
    Run();
}

TEST_F(HostWindow, ChoicesInAPromptAnswerWithTheirShortForm) {
    static std::string chosen;
    AddCommand("choose", [] {
        acedInitGet(0, "Undo toGround _ Undo toGround");
        acedGetKword("\nPoint [Undo/slope to Ground]: ", chosen);
    });
    Type("choose ");
    Do([] {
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
    EXPECT_EQ(status, RTCAN);

    StopHost();
    StartHost();
    GetDocumentManager().newDrawing();
    AddCommand("busy", [] {
        QTimer::singleShot(0, [] { Window().close(); });
        while (!acedUsrBrk()) {
        }
    });
    Type("busy ");
    Run();
}

TEST_F(HostWindow, AVertexIsMovedByItsGripButNotInAnObliqueView) {
    const auto end = [] {
        const Opened<AcDbBlockTableRecord> space(GetCurrentDatabase()->modelSpace());
        return Opened<AcDbLine>(space->entities().front())->endPoint();
    };
    Do([] { ZoomToBox({{-100, -100}, {100, 100}}); });
    for (const char* typed : {"line\n", "0,0\n", "50,0,7\n", "\n"}) Type(typed);
    Do([&] { EXPECT_EQ(end(), AcGePoint3d(50, 0, 7)); });
    Click({20, 0});
    Do([] { EXPECT_EQ(GetPickFirst().size(), 1u); });
    Click({50, 0}), Click({60, 40});
    Do([&] {
        EXPECT_LT(end().plan().distanceTo({60, 40}), 0.5);
        EXPECT_EQ(end().z, 7);
    });
    Type("\x1b"), Type("view\n"), Type("\n");
    Do([] { EXPECT_TRUE(GetObliqueView()); });
    Click({30, 20});
    Do([] { EXPECT_TRUE(GetObliqueView() && GetPickFirst().empty()); });
    Type("line\n");
    Do([] { EXPECT_FALSE(GetObliqueView()) << "a place is picked in the plan"; });
    Do([] { Window().close(); });
    Do([] { PressButton("&No"); });
    Run();
}

TEST_F(HostWindow, SaysHowToBeginAndCompletesNamesWhileTheyAreTyped) {
    const auto shows = [this](const char* text) {
        Do([text] { EXPECT_EQ(Window().commandLine().findChild<QLineEdit*>()->text().toStdString(), text); });
    };
    Do([] { EXPECT_TRUE(Window().findChild<QPlainTextEdit*>()->toPlainText().contains("\"help\" lists")); });
    Type("l"), shows("layers");
    Type("i"), shows("line");
    Do([] { Press(Qt::Key_Backspace, "\b"); }), shows("li");
    Type("\033sa");
    Do([] { Press(Qt::Key_Tab); }), shows("save");
    Do([] { Press(Qt::Key_Tab); }), shows("saveas");
    Type("\x1b");
    Do([] { Window().close(); });
    Run();
}

TEST_F(HostWindow, TheCommandLineIsHighEnoughForTheHelpUntilTheNextAnswer) {
    int usual = 0;
    const auto height = [] {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
        return Window().commandLine().height();
    };
    Do([&] { usual = height(); });
    Type("help\n");
    Do([&] { EXPECT_GT(height(), 2 * usual); });
    Type("\x1b");
    Do([&] { EXPECT_EQ(height(), usual); });
    Do([] { Window().close(); });
    Run();
}
