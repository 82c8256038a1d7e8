#pragma once

#include <QDockWidget>
#include <QTabWidget>

// A window of tools that docks at a side of the host's window or floats. Closing it only hides it. Each of
// its tabs is a palette, any widget; with one palette there are no tabs.
class PaletteSet : public QDockWidget {
    Q_OBJECT

public:
    // Belongs to the host's main window when there is one.
    explicit PaletteSet(const QString& title);

    void addPalette(const QString& name, QWidget* palette);
    int activePalette() const;
    void setActivePalette(int index);
    // Gives the keyboard to the first control.
    void focusFirst();

    // Where it stands. The numbers are stored in files: 59419 top, 59420 left, 59421 right, 59422 bottom,
    // 59423 floating.
    int dockBar() const;
    void dockAt(int dockBar, const QSize& size);
    // Where it would reach beyond the screen it is moved.
    void floatAt(const QRect& rectangle);
    // Remembered while it is docked, so that it floats again where it did.
    QRect floatingRectangle() const;

protected:
    void moveEvent(QMoveEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QTabWidget* m_tabs;
    QRect m_floating;
};

// The rectangle moved into the area, and made smaller where that isn't enough.
QRect FitInto(const QRect& area, const QRect& rectangle);

// The host's main window; null when there is none.
class QMainWindow;
QMainWindow* GetMainWindow();
// False while the windows exist in memory alone, for a script.
bool HasScreen();
// Whichever of the host's windows the user works in, for dialogs to open over: the keyboard goes back to it.
QWidget* GetActiveWindow();
// Whether the window just repaints while a command is busy. Timers and queued calls get through then too, and
// what they start would run in the midst of that command.
bool IsRepainting();
