#pragma once

#include <QDialog>
#include <QMenu>
#include <QPixmap>

#include <functional>
#include <memory>

// A dialog whose layout comes from the current language library, by number: "dialogs/214.ui". Controls are
// found by the names they have there. Derive from it, connect the controls in the constructor, and override
// accept to check what was entered; a refused answer keeps the dialog open.
class Dialog : public QDialog {
public:
    // Without a parent the dialog belongs to the window that the user works in. A library that lacks the
    // number gives an empty dialog whose isComplete is false; run then answers Rejected and says so on the
    // command line.
    explicit Dialog(int number, QWidget* parent = nullptr);

    bool isComplete() const { return m_complete; }

    // A control that the layout must have. A missing one, a fault in the library, stops the program in tests.
    template <typename Control>
    Control* control(const char* name) const {
        auto* found = findChild<Control*>(name);
        Q_ASSERT_X(found, "Dialog::control", name);
        return found;
    }
    // A control that some layouts leave out; null where it is missing.
    template <typename Control>
    Control* optionalControl(const char* name) const {
        return findChild<Control*>(name);
    }

    // Shows the dialog and waits until it is closed. A script without a window gets Rejected at once, unless
    // a test has said who answers.
    int run();

private:
    int m_number;
    bool m_complete = false;
};

// For tests: plays the user of every dialog that runs from now on. It gets the dialog shown; one that it
// leaves open is rejected. An empty one takes the player away.
using DialogDriver = std::function<void(Dialog&)>;
void SetDialogDriver(DialogDriver driver);

// A menu of the current language library, "menus/212.ui", sub-menu by sub-menu (from 0); the actions' data
// are the command numbers. Null where the library lacks it.
std::unique_ptr<QMenu> LoadMenu(int number, int subMenu);

// A picture of the current language library by its name; null pixmap where it is missing.
QPixmap LoadBitmap(const char* name);
