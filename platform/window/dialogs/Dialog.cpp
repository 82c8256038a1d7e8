/*
 * Shows dialogs in three ways: modally in an event loop, worked by a script, or modeless beside
 * the main window. The first two keep the dialog on a stack while it runs. That stack gives new
 * dialogs their parent and tells PickingInDrawing what to hide while the user picks. OK ends in
 * accept, which closes the dialog only after checking and storing have both succeeded.
 */
#include "platform/window/dialogs/Dialog.h"

#include "platform/editor/input/ControlLines.h"
#include "platform/editor/input/InputSource.h"
#include "platform/editor/view/View.h"
#include "platform/window/Palette.h"
#include "platform/window/controls/Focus.h"

#include <QAbstractItemView>
#include <QDialogButtonBox>
#include <QEventLoop>
#include <QLayout>
#include <QMainWindow>
#include <QMenuBar>
#include <QPushButton>
#include <QScreen>
#include <QShowEvent>

#include <ranges>

namespace {

std::vector<Dialog*> running;

// The topmost running dialog goes first, so that a dialog opened from another belongs to it.
QWidget* WindowOfUser() {
    if (!running.empty()) return running.back();
    QWidget* const active = GetActiveWindow();
    return active && active->isVisible() ? active : GetMainWindow();
}

// A dialog opens at the size that its contents want. Where the screen is too small for that, as with large
// letters, the lists give way and scroll.
void KeepOnScreen(QDialog& dialog) {
    constexpr QSize Frame(12, 40);  // pixels, with the caption
    const QSize room = dialog.screen()->availableSize() - Frame;
    // Qt sets this attribute on any resize, also the one below. It is read first and put back at
    // the end, so that a size set here doesn't pass for a chosen one at the next showing.
    const bool isChosen = dialog.testAttribute(Qt::WA_Resized);
    const QSize wanted = isChosen ? dialog.size() : dialog.sizeHint();
    if (dialog.minimumSizeHint().boundedTo(room) != dialog.minimumSizeHint())
        for (auto* list : dialog.findChildren<QAbstractItemView*>()) list->setMinimumSize(0, 0);
    // Applies the lowered minimums, which would otherwise still hold the dialog at its old size.
    // With room for 1268 by 680, a wanted 900 by 800 becomes 900 by 680.
    if (dialog.layout()) dialog.layout()->activate();
    dialog.resize(wanted.boundedTo(room));
    dialog.setAttribute(Qt::WA_Resized, isChosen);
}

}  // namespace

// QDialog is the first base, so it is built by the time Form gets it as a widget.
Dialog::Dialog(QWidget* parent)
    : QDialog(parent ? parent : WindowOfUser()), Form(static_cast<QWidget&>(*this), GetCurrentResources()) {}

Dialog::Dialog(int number, QWidget* parent) : Dialog(parent) {
    loadLayout(number);
    connectButtons();
}

void Dialog::connectButtons() {
    const auto* const buttons = findChild<QDialogButtonBox*>();
    if (!buttons) return;
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    // Close has the reject role, so it ends the dialog as Cancel does.
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    for (const auto& [kind, name] :
         {std::pair(QDialogButtonBox::Ok, "ok"), std::pair(QDialogButtonBox::Cancel, "cancel"),
          std::pair(QDialogButtonBox::Close, "close")})
        if (QPushButton* button = buttons->button(kind)) button->setObjectName(name);
    if (QPushButton* ok = buttons->button(QDialogButtonBox::Ok)) ok->setDefault(true);
}

// It waits in a loop of its own, since the toolkit's would end when the dialog is hidden for a pick.
int Dialog::run() {
    InputSource& input = GetInputSource();
    if (!isComplete()) {
        input.stop("The dialog is incomplete in the language library.");
        return Rejected;
    }
    // Without a visible main window only a script can answer, so the dialog counts as cancelled.
    if (!input.isScript() && !(GetMainWindow() && GetMainWindow()->isVisible())) return Rejected;

    QEventLoop loop;
    bool isOpen = true;
    // The loop is the connection's context, so the connection ends with this call; a later run
    // would otherwise reach variables that are gone.
    connect(this, &QDialog::finished, &loop, [&] {
        isOpen = false;
        loop.quit();
    });
    running.push_back(this);
    setModal(true);
    show();
    // A script works the dialog until it closes or no further answer comes. The loop is entered
    // only while the dialog is open, since a quit that came during showing would be lost and the
    // wait would not end.
    if (input.isScript()) {
        while (isOpen && AnswerDialogByScript(windowTitle().toStdString())) {
        }
    } else if (isOpen) {
        loop.exec(QEventLoop::DialogExec);
    }
    // Still open when the script gave no more answers or the loop was ended from elsewhere.
    if (isOpen) QDialog::done(Rejected);
    // Runs are nested, so the last one begun is the first to end and its dialog is on top here.
    running.pop_back();
    return result();
}

void Dialog::showModeless() {
    if (!isComplete()) return GetInputSource().stop("The dialog is incomplete in the language library.");
    // It may outlive the window in which it was asked for, unless that is a dialog that it explains.
    if (running.empty() && parentWidget() != GetMainWindow()) setParent(GetMainWindow(), windowFlags());
    // Changing the parent hides a window, and it may also have been minimized; this brings it back
    // in both cases.
    showNormal();
    raise();
    activateWindow();
}

void Dialog::setCaption(std::string_view caption) {
    setWindowTitle(QString::fromUtf8(caption.data(), caption.size()));
}

void Dialog::setSubject(std::string_view name) {
    // Kept from the first call on, so subjects don't pile up: "Layers" with "A" and then "B"
    // becomes "Layers: B".
    if (m_ownCaption.isEmpty()) m_ownCaption = windowTitle();
    setCaption(m_ownCaption.toStdString() + (name.empty() ? "" : ": ") + std::string(name));
}

QMenuBar& Dialog::addMenuBar(int number, std::function<void(int)> run) {
    auto* const bar = new QMenuBar(this);
    RunHandler(*this, [&] {
        // The count of menus already in the bar is the index of the next one, until none is found.
        while (std::unique_ptr<QMenu> menu = LoadMenu(number, int(bar->actions().size()))) {
            // The flags are passed along, or the menu would lose its nature as a pop-up. The bar
            // owns it as its parent, since addMenu takes no ownership; hence the release.
            menu->setParent(bar, menu->windowFlags());
            bar->addMenu(menu.release());
        }
    });
    connect(bar, &QMenuBar::triggered, this,
            [this, run](const QAction* entry) { RunHandler(*this, [&] { run(entry->data().toInt()); }); });
    if (layout()) layout()->setMenuBar(bar);
    return *bar;
}

void Dialog::accept() {
    if (checkAll() && storeAll()) QDialog::accept();
}

// It comes back after a pick in the drawing too, and then goes on where the user was.
void Dialog::showEvent(QShowEvent* event) {
    // A spontaneous event comes from the window system, as when a minimized window returns; the
    // size is then left alone.
    if (!event->spontaneous()) KeepOnScreen(*this);
    QDialog::showEvent(event);
    PutButtonsLast(*this);
    if (QWidget* const chosen = focusWidget())
        FocusField(*chosen);
    else
        FocusFirstField(*this);
}

QSize Dialog::sizeHint() const {
    constexpr int RoomForCaption = 320;  // pixels
    // A wanted 200 by 150 becomes 320 by 150; the height isn't touched.
    return QDialog::sizeHint().expandedTo({RoomForCaption, 0});
}

const std::vector<Dialog*>& GetRunningDialogs() {
    return running;
}

PickingInDrawing::PickingInDrawing() {
    for (Dialog* dialog : running | std::views::reverse) {
        // Dialogs that an outer pick has hidden are left to it, so that this one doesn't show them
        // too early.
        if (dialog->isHidden()) continue;
        m_hidden.emplace_back(dialog, dialog->geometry());
        dialog->hide();
    }
    QMainWindow* const window = GetMainWindow();
    if (!window) return;
    for (QWidget* other : window->findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
        // The running dialogs are hidden by now and so don't count among the modeless ones.
        const bool isTool = qobject_cast<PaletteSet*>(other) || qobject_cast<QMenuBar*>(other) ||
                            (qobject_cast<QDialog*>(other) && !other->isHidden());
        // What was disabled before isn't noted, so the destructor won't enable it.
        if (!isTool || !other->isEnabled()) continue;
        other->setEnabled(false);
        m_resting.push_back(other);
    }
    window->activateWindow();
    GetDisplay().focusDrawing();
}

PickingInDrawing::~PickingInDrawing() {
    for (QWidget* other : m_resting) other->setEnabled(true);
    // The topmost was hidden first, so going backwards shows it last and it ends on top again.
    for (const auto& [dialog, place] : m_hidden | std::views::reverse) {
        dialog->setGeometry(place);
        dialog->show();
    }
}
