/*
 * Starts and stops the toolkit's application with its main window, and connects the host to them:
 * questions, dialogs, clipboard and display. StartWindowLayer has to succeed before ShowWindow,
 * RunWindow or SavePicture, which rely on the layer; StopWindowLayer takes back what was lent and
 * ends it. Without a visible window the same layer runs off screen, so that scripts have their
 * palettes and pictures can be saved. RunWindow runs the commands, and SavePicture draws with the
 * view that WindowDisplay gives it.
 */
#include "platform/window/HostWindow.h"

#include "platform/editor/commands/Commands.h"
#include "platform/editor/commands/HostCommands.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/editor/view/FirstView.h"
#include "platform/os/Files.h"
#include "platform/os/Language.h"
#include "platform/window/DesktopClipboard.h"
#include "platform/window/LanguageLibrary.h"
#include "platform/window/MainWindow.h"
#include "platform/window/Palette.h"
#include "platform/window/controls/Focus.h"
#include "platform/window/dialogs/LayerDialog.h"
#include "platform/window/dialogs/WindowDialogs.h"
#include "platform/window/scripts/ScriptDriver.h"

#include <QApplication>
#include <QBuffer>
#include <QLibraryInfo>
#include <QLocale>
#include <QLoggingCategory>
#include <QProxyStyle>
#include <QTranslator>

#include <clocale>

namespace {

class WindowInput : public InputSource {
public:
    explicit WindowInput(MainWindow& window) : m_window(window) {}

    InputAnswer ask(const InputRequest& request) override { return m_window.ask(request); }
    void interrupt() override { m_window.interrupt(); }
    bool hasEnded() const override { return false; }
    bool breakPressed() override { return m_window.breakPressed(); }
    void print(std::string_view text) override { m_window.commandLine().print(text); }

private:
    MainWindow& m_window;
};

// Shows the drawing where there is a window, and remembers for pictures whether anyone has chosen a view.
class WindowDisplay : public DrawingDisplay {
public:
    explicit WindowDisplay(MainWindow* window) : m_window(window) {}

    // Prepares the list for a picture, and gives the view for it: the chosen one, else all of the drawing.
    ViewState pictureView(DisplayList& drawing) {
        const ViewState before = GetView();
        if (const std::optional<ObliqueView>& oblique = GetObliqueView()) {
            const ObliqueView seen = m_isChosen ? *oblique : FitObliqueView(oblique->viewpoint);
            drawing.lookFrom(seen.viewpoint);
            return {seen.center, seen.height, before.pixelWidth, before.pixelHeight};
        }
        if (m_isChosen) return before;
        drawing.update();
        // Zooming is the way to get the view that fits, so the current view is changed for a
        // moment and then put back.
        ZoomToBox(drawing.extents());
        const ViewState whole = GetView();
        SetView(before);
        // Changing the view and putting it back would count as a choice once viewChanged hears of
        // it, and the next picture would no longer show the whole drawing.
        m_isChosen = false;
        return whole;
    }

    // A view counts as chosen from the second change on for the same drawing: at the first,
    // m_drawing still holds another one. Hence the comparison comes before the assignment. The
    // pointer is compared, not followed.
    void viewChanged(const ViewState&) override {
        // A drawing that was just opened comes with a view of its own.
        m_isChosen = m_drawing == GetCurrentDatabase();
        m_drawing = GetCurrentDatabase();
        if (m_window) m_window->view().refresh();
    }
    void update() override {
        if (!m_window) return;
        m_window->view().refresh();
        // At once, without waiting for the event loop, which may not run during a command.
        m_window->repaintNow();
    }
    void drawTemporaryVector(const AcGePoint3d& from, const AcGePoint3d& to, int colour,
                             bool highlight) override {
        if (m_window) m_window->view().addTemporaryVector(from.plan(), to.plan(), colour, highlight);
    }
    void showProgress(const std::string& label, int percent) override {
        if (m_window) m_window->showProgress(QString::fromStdString(label), percent);
    }
    void hideProgress() override {
        if (m_window) m_window->hideProgress();
    }
    void setWaitCursor(bool waits) override {
        // Override cursors are stacked, so each call with true needs one with false.
        waits ? QApplication::setOverrideCursor(Qt::WaitCursor) : QApplication::restoreOverrideCursor();
    }
    void focusCommandLine() override {
        if (m_window) m_window->commandLine().setFocus();
    }
    void focusDrawing() override { focusCommandLine(); }

private:
    MainWindow* m_window;
    const AcDbDatabase* m_drawing = nullptr;
    bool m_isChosen = false;
};

// Members go in reverse order: the display before the window it points to, and the application
// last, since widgets and translators need it. argc is passed by reference because QApplication
// keeps it, so it has to outlive the layer.
struct WindowLayer {
    WindowLayer(int& argc, char** argv) : application(argc, argv) {}

    QApplication application;
    NumberEditing numberEditing;
    QTranslator toolkitTexts;
    QTranslator hostTexts;
    std::unique_ptr<MainWindow> window;
    std::unique_ptr<WindowDisplay> display;
    std::unique_ptr<ControlLineDriver> driver = NewScriptDriver();
    bool isVisible = false;
};
std::unique_ptr<WindowLayer> layer;

class HostStyle : public QProxyStyle {
public:
    HostStyle() : QProxyStyle("Fusion") {}

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* result) const override {
        if (hint == SH_DialogButtonBox_ButtonsHaveIcons) return false;
        return QProxyStyle::styleHint(hint, option, widget, result);
    }
};

void SetStyle() {
    QApplication::setStyle(new HostStyle);  // which the application owns
    QPalette colours(QColor(236, 238, 241), QColor(236, 238, 241));
    colours.setColor(QPalette::Highlight, QColor(45, 110, 200));
    colours.setColor(QPalette::Link, QColor(45, 110, 200));
    QApplication::setPalette(colours);
}

void InstallTranslation(QTranslator& texts, const QString& name, const QString& folder) {
    // With the language "de" it looks for "qtbase_de". If there is none, the texts stay as
    // written. The application doesn't own the translator, which is why the layer holds it.
    if (texts.load(name + "_" + QString::fromStdString(GetHostLanguage()), folder))
        QApplication::installTranslator(&texts);
}

bool IsScreenThere() {
    // A platform that is named outright counts as well, as it may need no display.
    return qEnvironmentVariableIsSet("DISPLAY") || qEnvironmentVariableIsSet("WAYLAND_DISPLAY") ||
           qEnvironmentVariableIsSet("QT_QPA_PLATFORM");
}

}  // namespace

bool StartWindowLayer(int& argc, char** argv, bool visible) {
    // Asked first, as QApplication ends the program when it can't reach a display.
    if (visible && !IsScreenThere()) return false;
    if (!visible) {
        // Has to be set before the application is made, which reads it then.
        qputenv("QT_QPA_PLATFORM", "offscreen");
        // The toolkit warns of what only a window needs.
        QLoggingCategory::setFilterRules("default.warning=false");
    }
    layer = std::make_unique<WindowLayer>(argc, argv);
    // The toolkit has taken over the user's locale. Numbers have a decimal point everywhere.
    std::setlocale(LC_NUMERIC, "C");
    QLocale::setDefault(QLocale::c());
    SetStyle();
    QApplication::setWindowIcon(QIcon(":/cadhost.svg"));
    // The toolkit's translation and the host's own.
    InstallTranslation(layer->toolkitTexts, "qtbase", QLibraryInfo::path(QLibraryInfo::TranslationsPath));
    InstallTranslation(layer->hostTexts, "host", QApplication::applicationDirPath());
    SetHostTranslator(
        [](const char* text) { return QCoreApplication::translate("Host", text).toStdString(); });

    UseLanguageLibraries();
    SetControlLineDriver(layer->driver.get());
    SetLayerList(ShowLayerList);
    // Set before the window is made, so that HasScreen is already right while it is built.
    layer->isVisible = visible;
    // A script needs it too, for the palettes.
    layer->window = std::make_unique<MainWindow>();
    if (visible) {
        SetInputSource(std::make_unique<WindowInput>(*layer->window));
        SetUserDialogs(std::make_unique<WindowDialogs>());
        SetClipboard(std::make_unique<DesktopClipboard>());
        SetRoomForHelp([] { layer->window->enlargeCommandLine(); });
    }
    // Without a window it still keeps track of the view, for SavePicture.
    layer->display = std::make_unique<WindowDisplay>(visible ? layer->window.get() : nullptr);
    SetDisplay(layer->display.get());
    return true;
}

void StopWindowLayer() {
    // Taken back first: the input refers to the window, and the display and the driver are owned
    // by the layer, so after reset they would point to nothing.
    SetInputSource(nullptr);
    SetUserDialogs(nullptr);
    SetClipboard(nullptr);
    SetDisplay(nullptr);
    SetControlLineDriver(nullptr);
    SetLayerList(nullptr);
    SetRoomForHelp(nullptr);
    SetHostTranslator({});
    layer.reset();
}

bool HasScreen() {
    return layer && layer->isVisible;
}

void ShowWindow() {
    layer->window->show();
    QCoreApplication::processEvents();  // in which it finds its size
    AcDbDatabase* drawing = GetCurrentDatabase();
    if (!drawing) return;
    // Brought up to date before ShowFirstView chooses what to show.
    drawing->updateExtents();
    ShowFirstView();
}

int RunWindow() {
    if (!layer->window->isVisible()) ShowWindow();
    SayHowToBegin();
    while (RunNextCommand()) {
    }
    return 0;
}

bool SavePicture(const std::string& path, std::string& error) {
    AcDbDatabase* database = GetCurrentDatabase();
    if (!database) {
        error = "No drawing is open.";
        return false;
    }
    DisplayList drawing(*database);
    Picture picture(drawing);

    QByteArray content;
    QBuffer buffer(&content);
    // Encoded in memory first, so a picture that fails to encode leaves the file at path alone.
    const bool isEncoded = picture.show(layer->display->pictureView(drawing)).save(&buffer, "PNG");
    if (isEncoded && SaveFile(path, content.toStdString()) == FileCause::None) return true;
    error = path + ": the picture can't be written.";
    return false;
}
