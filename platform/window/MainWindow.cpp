/*
 * Runs the window in which the user answers commands. ask() puts a question on a stack and waits
 * in an event loop of its own until an answer or interrupt() ends it. A busy command lets the
 * window repaint through repaintNow or breakPressed instead; the event filter then holds back what
 * the user does, and catchInput queues the presses. Once the program is idle, giveLateInput hands
 * the queue on in order, and giveLate decides what is still delivered. The same filter sends keys
 * that other widgets don't need to the command line. m_repaintedLoop tells whether the window is
 * repainting.
 */
#include "platform/window/MainWindow.h"

#include "platform/editor/Documents.h"
#include "platform/editor/commands/Commands.h"
#include "platform/os/Format.h"
#include "platform/window/ModuleMenu.h"
#include "platform/window/Palette.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QCloseEvent>
#include <QComboBox>
#include <QEventLoop>
#include <QFileInfo>
#include <QMenuBar>
#include <QScreen>
#include <QShortcut>
#include <QStatusBar>
#include <QTextEdit>
#include <QThread>
#include <QWindow>

#include <algorithm>
#include <utility>

namespace {

MainWindow* mainWindow = nullptr;

constexpr int RepaintInterval = 50;  // milliseconds
constexpr int TitleInterval = 300;
constexpr quint64 TypingPause = 2000;  // after it, something new is typed

bool IsPressOrRelease(const QEvent& event) {
    switch (event.type()) {
        case QEvent::KeyPress:
        case QEvent::KeyRelease:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseButtonDblClick:
            return true;
        default:
            return false;
    }
}

bool IsUserInput(const QEvent& event) {
    switch (event.type()) {
        case QEvent::Shortcut:
        case QEvent::ShortcutOverride:
        case QEvent::Wheel:
        case QEvent::ContextMenu:
        case QEvent::Close:
            return true;
        default:
            return IsPressOrRelease(event);
    }
}

bool IsEscape(const QEvent& event) {
    return event.type() == QEvent::KeyPress && static_cast<const QKeyEvent&>(event).key() == Qt::Key_Escape;
}

// It may be a button, which Enter presses and Esc takes away.
bool IsCellEditor(const QWidget* widget) {
    const QWidget* const parent = widget->parentWidget();
    const auto* const view =
        parent ? qobject_cast<const QAbstractItemView*>(parent->parentWidget()) : nullptr;
    return view && view->viewport() == parent;
}

// The user goes on in another window. What he has typed before may still wait.
bool EndsEditOfCell(const QObject* watched, const QEvent& event) {
    const auto* const widget = qobject_cast<const QWidget*>(watched);
    return event.type() == QEvent::FocusOut && widget && IsCellEditor(widget);
}

bool IsEnter(const QKeyEvent& event) {
    return event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
}

// An edit of a palette keeps what is typed into it.
bool TakesText(const QWidget* widget) {
    if (IsCellEditor(widget)) return true;
    if (const auto* text = qobject_cast<const QTextEdit*>(widget)) return !text->isReadOnly();
    if (const auto* text = qobject_cast<const QPlainTextEdit*>(widget)) return !text->isReadOnly();
    return qobject_cast<const QLineEdit*>(widget) || qobject_cast<const QAbstractSpinBox*>(widget) ||
           qobject_cast<const QComboBox*>(widget);
}

// An edit acts on Enter and then hands it on to what it lies in, as to a dialog for its default button.
bool IsEnterFromEdit(const QKeyEvent& event, const QWidget* widget) {
    // This is for the outer widget that the Enter reaches next, while the edit inside still has
    // the focus. An edit that has closed on Enter is hidden and doesn't count.
    const QWidget* const typedInto = widget->window()->focusWidget();
    return IsEnter(event) && typedInto && !typedInto->isHidden() && widget->isAncestorOf(typedInto) &&
           TakesText(typedInto);
}

bool IsForCommandLine(const QKeyEvent& event) {
    // Ctrl+S is left to the menu. Arrows and function keys have no text and Tab has no printable
    // one, so they stay where they are.
    if (event.modifiers() & (Qt::ControlModifier | Qt::AltModifier)) return false;
    if (event.key() == Qt::Key_Escape || IsEnter(event)) return true;
    return event.key() == Qt::Key_Backspace || (!event.text().isEmpty() && event.text()[0].isPrint());
}

// In that window the one under the cursor or with the keyboard. Null for none.
QWidget* FindReceiver(const QEvent& event, const QWindow& window) {
    // A click goes to what lies under it now, a key to what has the focus in that window. If
    // another window covers the spot, the click has no receiver.
    const auto* const click = dynamic_cast<const QMouseEvent*>(&event);
    if (!click) return qobject_cast<QWidget*>(window.focusObject());
    QWidget* const widget = QApplication::widgetAt(click->globalPosition().toPoint());
    return widget && widget->window()->windowHandle() == &window ? widget : nullptr;
}

// What was done while the program was busy is given late to lists and edits alone. In the drawing, on the
// command line or a button it would answer a question that wasn't there yet, or start the same work again.
bool MayComeLate(const QEvent& event, const QWidget& receiver) {
    bool isInList = false;
    for (const QWidget* outer = &receiver; outer; outer = outer->parentWidget()) {
        if (qobject_cast<const CommandLine*>(outer)) return false;
        isInList = isInList || qobject_cast<const QAbstractItemView*>(outer);
    }
    const auto* const key = dynamic_cast<const QKeyEvent*>(&event);
    // On a list or in a plain edit Enter might set something off, so just the editor of a cell
    // gets it late.
    if (key && IsEnter(*key)) return IsCellEditor(&receiver);
    // A list gets clicks and arrow keys late, but not a letter, which would go on to the command
    // line.
    return TakesText(&receiver) || (isInList && (!key || !IsForCommandLine(*key)));
}

// As a click does, also one that has no other effect.
void GiveKeyboardTo(QWidget* clicked) {
    while (clicked && !(clicked->focusPolicy() & Qt::ClickFocus)) clicked = clicked->parentWidget();
    if (clicked) clicked->setFocus(Qt::MouseFocusReason);
}

// An edit that began late, when its window had lost the keyboard already, doesn't hear by itself that the
// user has left it.
void EndEditsOutside(const QObject* clickedWindow) {
    for (const QWidget* window : QApplication::topLevelWidgets()) {
        QWidget* const edit = window->focusWidget();
        // The user is still working in the active window or is just turning to the clicked one, so
        // edits there stay open.
        if (!edit || !IsCellEditor(edit) || window->isActiveWindow() ||
            window->windowHandle() == clickedWindow)
            continue;
        QFocusEvent left(QEvent::FocusOut, Qt::ActiveWindowFocusReason);
        QCoreApplication::sendEvent(edit, &left);
    }
}

}  // namespace

// Lives on the stack of ask(), whose caller keeps the request valid meanwhile. m_questions holds
// just pointers to these, so ask() must take its own out before it returns.
struct MainWindow::Question {
    explicit Question(const InputRequest& asked) : request(asked) {}

    const InputRequest& request;
    InputAnswer answer;
    QEventLoop loop;
};

QMainWindow* GetMainWindow() {
    return mainWindow;
}

QWidget* GetActiveWindow() {
    QWidget* active = QApplication::activeWindow();
    return active ? active : mainWindow;
}

bool IsRepainting() {
    return mainWindow && mainWindow->isRepainting();
}

MainWindow::MainWindow()
    : m_view(new DrawingView(this)),
      m_commandLine(new CommandLine(this)),
      m_commandDock(new QDockWidget(tr("Command line"), this)),
      m_position(new QLabel(this)),
      m_progressLabel(new QLabel(this)),
      m_progress(new QProgressBar(this)) {
    mainWindow = this;
    setCentralWidget(m_view);
    // Focus given to the drawing lands on the command line, so that the user can type right after
    // a click there.
    m_view->setFocusProxy(m_commandLine);

    m_commandDock->setObjectName("CommandLine");
    m_commandDock->setFeatures(QDockWidget::DockWidgetMovable);
    m_commandDock->setTitleBarWidget(new QWidget(m_commandDock));
    m_commandDock->setWidget(m_commandLine);
    addDockWidget(Qt::BottomDockWidgetArea, m_commandDock);
    resizeDocks({m_commandDock}, {110}, Qt::Vertical);

    m_position->setMinimumWidth(300);
    m_position->setIndent(2);  // under the answers
    m_progress->setMaximumWidth(200);
    statusBar()->addWidget(m_position);
    statusBar()->addPermanentWidget(m_progressLabel);
    statusBar()->addPermanentWidget(m_progress);
    hideProgress();
    makeMenu();
    resize(screen()->availableSize() * 0.9);

    connect(m_view, &DrawingView::answered, this, &MainWindow::answer);
    connect(m_view, &DrawingView::cursorMoved, this, &MainWindow::showPosition);
    // Palettes change the drawing and the files of modules without a command.
    connect(&m_titleTimer, &QTimer::timeout, this, &MainWindow::showTitle);
    m_titleTimer.start(TitleInterval);
    m_lateInputTimer.setSingleShot(true);
    connect(&m_lateInputTimer, &QTimer::timeout, this, &MainWindow::giveLateInput);
    connect(m_commandLine, &CommandLine::entered, this, [this](const QString& text) {
        InputAnswer typed;
        typed.kind = InputAnswer::Kind::Typed;
        typed.text = text.toStdString();
        answer(typed);
    });
    connect(m_commandLine, &CommandLine::cancelled, this, [this] { answer({}); });
    connect(new QShortcut(Qt::Key_F6, this), &QShortcut::activated, this, &MainWindow::focusNextPane);
    // On the application, so that it also sees the windows of dialogs and floating palettes, and
    // sees input before they do.
    qApp->installEventFilter(this);
}

MainWindow::~MainWindow() {
    mainWindow = nullptr;
}

void MainWindow::makeMenu() {
    struct Entry {
        const char* text;
        const char* command;
        QKeySequence keys;
    };
    const auto addTo = [this](QMenu* menu, const Entry& entry) {
        // The action keeps the pointer to the command's text after the entry is gone, so it has to
        // be a string literal.
        menu->addAction(tr(entry.text), entry.keys, this,
                        [command = entry.command] { SendMenuCommand(command); });
    };
    QMenu* file = menuBar()->addMenu(tr("&File"));
    for (const Entry& entry : {Entry{QT_TR_NOOP("&New"), "new", QKeySequence::New},
                               Entry{QT_TR_NOOP("&Open..."), "open", QKeySequence::Open},
                               Entry{QT_TR_NOOP("&Save"), "save", QKeySequence::Save},
                               Entry{QT_TR_NOOP("Save &as..."), "saveas", QKeySequence("Ctrl+Shift+S")},
                               Entry{QT_TR_NOOP("&Quit"), "quit", QKeySequence("Ctrl+Q")}}) {
        if (entry.command == std::string("quit")) file->addSeparator();
        addTo(file, entry);
    }
    QMenu* edit = menuBar()->addMenu(tr("&Edit"));
    addTo(edit, {QT_TR_NOOP("&Undo"), "undo", QKeySequence("Ctrl+Z")});
    addTo(edit, {QT_TR_NOOP("&Redo"), "redo", QKeySequence("Ctrl+Y")});
    edit->addSeparator();
    addTo(edit, {QT_TR_NOOP("Draw &line"), "line", {}});
    addTo(edit, {QT_TR_NOOP("Draw &polyline"), "pline", {}});
    QMenu* view = menuBar()->addMenu(tr("&View"));
    addTo(view, {QT_TR_NOOP("&Whole drawing"), "zoom e", {}});
    addTo(view, {QT_TR_NOOP("From &above"), "view top", {}});
    addTo(view, {QT_TR_NOOP("&Oblique"), "view sw", {}});
    view->addSeparator();
    addTo(view, {QT_TR_NOOP("&Layers..."), "layers", QKeySequence("Ctrl+L")});
    addTo(view, {QT_TR_NOOP("List of &commands"), "help", {}});
}

InputAnswer MainWindow::ask(const InputRequest& request) {
    Question question(request);
    // The newest question is answered first. One asked from a palette or menu while this loop runs
    // has to end before this exec can return.
    m_questions.push_back(&question);
    showQuestion();
    question.loop.exec();
    m_questions.pop_back();
    // An Esc caught before the answer mustn't stop the work that follows it.
    m_isBreakPressed = false;
    showQuestion();

    const InputAnswer::Kind kind = question.answer.kind;
    // Between commands just typed text is repeated. An interrupted question leaves nothing on the
    // command line.
    const bool isPicked = kind != InputAnswer::Kind::Typed && kind != InputAnswer::Kind::Interrupted;
    if (kind == InputAnswer::Kind::Typed || (isPicked && request.kind != InputRequest::Kind::Command)) {
        // It stood on a line of its own while it asked, also one that doesn't begin with a line feed.
        if (!request.prompt.empty() && !request.prompt.starts_with('\n')) m_commandLine->print("\n");
        // The prompt "Radius: " and the answer 5 give a line feed from above and then the line
        // "Radius: 5".
        m_commandLine->print(request.prompt + question.answer.text + '\n');
    }
    return question.answer;
}

void MainWindow::answer(const InputAnswer& answer) {
    if (m_questions.empty()) return;
    // Not at a click: the drawing would move under the cursor.
    if (answer.kind == InputAnswer::Kind::Typed || answer.kind == InputAnswer::Kind::Cancelled)
        shrinkCommandLine();
    m_questions.back()->answer = answer;
    m_questions.back()->loop.quit();
}

void MainWindow::interrupt() {
    // All loops are told at once, and the innermost returns first, so each ask() still takes its
    // own question off the end.
    for (Question* question : m_questions) {
        question->answer.kind = InputAnswer::Kind::Interrupted;
        question->loop.quit();
    }
}

void MainWindow::showQuestion() {
    std::optional<InputRequest> request;
    if (!m_questions.empty()) request = m_questions.back()->request;
    m_view->setQuestion(request);
    m_commandLine->setQuestion(request);
    showTitle();
}

void MainWindow::enlargeCommandLine() {
    // A second call while it is enlarged would store the enlarged height as the usual one. In a
    // window 900 high, a command line of 110 goes to 450 and 110 is kept.
    if (m_usualHeight || m_commandDock->height() >= height() / 2) return;
    m_usualHeight = m_commandDock->height();
    resizeDocks({m_commandDock}, {height() / 2}, Qt::Vertical);
}

void MainWindow::shrinkCommandLine() {
    if (const std::optional<int> usual = std::exchange(m_usualHeight, std::nullopt))
        resizeDocks({m_commandDock}, {*usual}, Qt::Vertical);
}

bool MainWindow::isTimeToRepaint() {
    // Called from inside its own repaint, it could nest deeper and deeper. The interval lets a
    // command call this as often as it likes, with at most about 20 repaints a second.
    if (isRepainting() || (m_sinceRepaint.isValid() && m_sinceRepaint.elapsed() < RepaintInterval))
        return false;
    m_sinceRepaint.start();
    return true;
}

void MainWindow::repaintNow() {
    if (isTimeToRepaint()) processEvents(QEventLoop::ExcludeUserInputEvents);
}

bool MainWindow::breakPressed() {
    if (isTimeToRepaint()) processEvents(QEventLoop::AllEvents);
    return std::exchange(m_isBreakPressed, false);
}

void MainWindow::processEvents(QEventLoop::ProcessEventsFlags kinds) {
    // A command can run in a dialog's loop while an outer one is still repainting, so the outer
    // level is put back afterwards.
    const std::optional<int> outer = std::exchange(m_repaintedLoop, thread()->loopLevel());
    QCoreApplication::processEvents(kinds);
    m_repaintedLoop = outer;
}

// A dialog that a timer has opened meanwhile waits in a loop of its own, and there the user is heard.
bool MainWindow::isRepainting() const {
    // If a command repaints at level 2 and a dialog opens meanwhile, its loop runs at level 3 and
    // this is false.
    return m_repaintedLoop == thread()->loopLevel();
}

void MainWindow::catchInput(QObject* receiver, const QEvent& event) {
    const bool isClose = event.type() == QEvent::Close && receiver == windowHandle();
    if (isClose) SendMenuCommand("quit");
    if (isClose || IsEscape(event)) {
        m_isBreakPressed = true;
        // Focus losses stay in the queue, so that edits the user has left still end.
        std::erase_if(m_lateInput, [](const LateInput& input) { return IsPressOrRelease(*input.event); });
    } else if (IsPressOrRelease(event) || event.type() == QEvent::FocusOut) {
        // A copy, as the event itself is gone after delivery. A focus loss is queued among the
        // keys, so an edit ends after it has got what was typed before.
        m_lateInput.push_back({receiver, std::unique_ptr<QEvent>(event.clone())});
        m_lateInputTimer.start();
    }
}

void MainWindow::giveLateInput() {
    // The timer also runs out while the command is still busy.
    if (isRepainting()) return m_lateInputTimer.start();
    // What is caught while one of them keeps the program busy comes after what the user does now.
    for (std::size_t count = m_lateInput.size(); count > 0 && !m_lateInput.empty(); --count) {
        // Taken out before it is delivered: it may open a dialog whose loop comes back here, takes
        // the rest and leaves the queue empty.
        const LateInput input = std::move(m_lateInput.front());
        m_lateInput.pop_front();
        m_lateInputTimer.start();  // for the others, if this one opens a menu or dialog
        giveLate(input);
    }
}

void MainWindow::giveLate(const LateInput& input) {
    const auto* const window = qobject_cast<const QWindow*>(input.receiver);
    // This is the editor of a cell and its focus loss. An editor that has been deleted meanwhile
    // leaves the pointer null.
    if (input.receiver && !window) qApp->notify(input.receiver, input.event.get());
    if (window && input.event->type() == QEvent::MouseButtonPress) EndEditsOutside(window);
    QWidget* const receiver = window && window->isVisible() ? FindReceiver(*input.event, *window) : nullptr;
    const QWidget* const modal = QApplication::activeModalWidget();
    if (!receiver || (modal && modal != receiver->window())) return;
    if (MayComeLate(*input.event, *receiver)) {
        // Marks it for the event filter, which would otherwise take it for new input and start on
        // the queue again.
        m_given = input.event.get();
        // As it came: what a program sends itself gives no focus.
        qApp->notify(input.receiver, input.event.get());
    } else if (input.event->type() == QEvent::MouseButtonPress) {
        // The click itself is dropped, but it still moves the keyboard.
        GiveKeyboardTo(receiver);
    } else if (input.event->type() == QEvent::KeyPress) {
        const auto& key = static_cast<const QKeyEvent&>(*input.event);
        // Remembered so that the rest of a word goes too: without "li", the "ne" of "line" would
        // be run as a command.
        if (IsForCommandLine(key)) m_droppedKey = key.timestamp();
    }
}

bool MainWindow::goesOnFromDropped(const QKeyEvent& key) const {
    // giveLate moves the time on with each key it drops here. After one at 10000, those at 11500
    // and 13000 are dropped as well.
    return m_droppedKey && key.timestamp() - *m_droppedKey < TypingPause && IsForCommandLine(key) &&
           !QApplication::activeModalWidget();
}

bool MainWindow::eventFilter(QObject* watched, QEvent* event) {
    const auto* key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    if (isRepainting() && (IsUserInput(*event) || EndsEditOfCell(watched, *event))) {
        catchInput(watched, *event);
        event->ignore();
        return true;
    }
    // Cleared by the first event that gets here, so that a later one at the same address isn't
    // taken for it.
    const bool isLate = event == std::exchange(m_given, nullptr);
    // Qt brings input to the window first and then to a widget in it. At the window the older
    // input is given out, so that the order is kept.
    if (!isLate && watched->isWindowType() && IsPressOrRelease(*event)) {
        giveLateInput();
        const bool isClick = event->type() == QEvent::MouseButtonPress;
        if (isClick) EndEditsOutside(watched);
        if (isClick || IsEscape(*event)) m_droppedKey.reset();
        if (key && goesOnFromDropped(*key)) {
            // Judged as late input: a list or edit can still get it, and otherwise it is dropped.
            // The copy stands in for the original, which goes no further.
            giveLate({watched, std::unique_ptr<QEvent>(key->clone())});
            return true;
        }
    }

    const auto* widget = qobject_cast<QWidget*>(watched);
    // An edit keeps its keys. The drawing passes on keys of any sort, other widgets just those the
    // command line can use: an arrow key in a palette's list stays there.
    if (!key || !widget || TakesText(widget) || (widget != m_view && !IsForCommandLine(*key))) return false;
    if (IsEnterFromEdit(*key, widget)) return false;
    // The space bar presses the button that has the focus, unless a command waits for an answer.
    const bool isBetweenCommands =
        !m_questions.empty() && m_questions.back()->request.kind == InputRequest::Kind::Command;
    if (isBetweenCommands && key->key() == Qt::Key_Space && qobject_cast<const QAbstractButton*>(widget))
        return false;
    // Dialogs and open menus have their keys for themselves.
    const bool isOurs = widget->window() == this || qobject_cast<QDockWidget*>(widget->window());
    // A palette that floats is a window of its own, a dock widget, and counts as part of this one.
    if (!isOurs || QApplication::activeModalWidget() || QApplication::activePopupWidget()) return false;
    m_commandLine->takeKey(static_cast<QKeyEvent*>(event));
    return true;
}

// From the command line through the palettes and back.
void MainWindow::focusNextPane() {
    const QList<PaletteSet*> palettes = findChildren<PaletteSet*>();
    const auto hasFocus = [](const QWidget* pane) { return pane->isAncestorOf(QApplication::focusWidget()); };
    // With the command line in focus none is found, and the search begins at the first palette.
    // After the last visible one it reaches the end and so goes back to the command line.
    const auto now = std::ranges::find_if(palettes, hasFocus);
    const auto next = std::find_if(now == palettes.end() ? palettes.begin() : now + 1, palettes.end(),
                                   [](const PaletteSet* palette) { return palette->isVisible(); });
    if (next != palettes.end()) return (*next)->focusFirst();
    // The focus may be in a floating palette, and setFocus alone doesn't activate this window.
    activateWindow();
    m_commandLine->setFocus();
}

// The command asks what to do with unsaved changes and then ends the host.
void MainWindow::closeEvent(QCloseEvent* event) {
    event->ignore();
    SendMenuCommand("quit");
}

void MainWindow::showPosition() {
    if (GetObliqueView()) return m_position->clear();
    const AcGePoint3d at = m_view->cursorPosition();
    m_position->setText(QString::fromStdString(FormatText("%.3f, %.3f, %.3f", at.x, at.y, at.z)));
}

void MainWindow::showProgress(const QString& label, int percent) {
    m_progressLabel->setText(label);
    m_progress->setValue(percent);
    m_progressLabel->show();
    m_progress->show();
    // No event loop may run while the command works, so the bar is drawn from here. Steps faster
    // than the repaint interval show up with a later one.
    repaintNow();
}

void MainWindow::hideProgress() {
    m_progressLabel->hide();
    m_progress->hide();
}

void MainWindow::showTitle() {
    const AcApDocument* document = GetDocumentManager().curDocument();
    const QString name =
        document ? QFileInfo(QString::fromStdString(document->path())).fileName() : QString();
    // A changed plan.dwg with a module's part "list.txt" gives "plan.dwg* - list.txt - cadhost". A
    // drawing without a path counts as new.
    QString title = name.isEmpty() ? tr("New drawing") : name;
    if (document && document->database().isModified()) title += '*';
    if (const AcEditor* editor = FindHostService<AcEditor>("AcEditor"))
        for (AcEditorReactor* reactor : editor->reactors())
            if (const std::string part = reactor->titlePart(); !part.empty())
                title += " - " + QString::fromStdString(part);
    setWindowTitle(title + " - cadhost");
}
