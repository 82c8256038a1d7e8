#pragma once

#include "platform/window/dialogs/Form.h"
#include "platform/window/dialogs/Templates.h"

#include <QDialog>

class QMenuBar;

// A dialog whose layout comes from the current language library, by number: "dialogs/214.ui". Derive from it
// and bind its controls in the constructor, see Form. OK checks and stores them and closes the dialog, unless
// something is refused; Cancel stores nothing.
class Dialog : public QDialog, public Form {
public:
    // Without a parent the dialog belongs to the window that the user works in.
    explicit Dialog(int number, QWidget* parent = nullptr);

    // Shows the dialog and waits until it is closed: Accepted or Rejected. It can be run again. Under a
    // script, the script's next lines work it.
    int run();

    // Shows it beside the host's window, which stays the user's, or brings it to the front. Closing hides it.
    // Its owner destroys it before the module is unloaded.
    void showModeless();

    void setCaption(std::string_view caption);
    // Names what is shown behind the layout's own caption; with an empty name that stands alone.
    void setSubject(std::string_view name);
    // Gives the dialog the sub-menus of a menu of its library. `run` gets the number of a chosen entry.
    QMenuBar& addMenuBar(int number, std::function<void(int)> run);

    void accept() override;
    QSize sizeHint() const override;

protected:
    void showEvent(QShowEvent* event) override;

    // Without a layout.
    explicit Dialog(QWidget* parent);
    // Lets the box of standard buttons close the dialog, and names them "ok", "cancel" and "close".
    void connectButtons();

private:
    QString m_ownCaption;  // once a subject was named
};

// The dialogs whose `run` hasn't returned yet, the topmost last.
const std::vector<Dialog*>& GetRunningDialogs();

// While it stands, the running dialogs are out of the way and the user answers prompts in the drawing.
// Palettes and modeless dialogs rest, since they could delete what the dialogs work on.
class PickingInDrawing {
public:
    PickingInDrawing();
    ~PickingInDrawing();
    PickingInDrawing(const PickingInDrawing&) = delete;
    PickingInDrawing& operator=(const PickingInDrawing&) = delete;

private:
    std::vector<std::pair<Dialog*, QRect>> m_hidden;
    std::vector<QWidget*> m_resting;
};
