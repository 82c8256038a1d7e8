#pragma once

#include "platform/editor/input/InputSource.h"
#include "platform/window/CommandLine.h"
#include "platform/window/view/DrawingView.h"

#include <QElapsedTimer>
#include <QEventLoop>
#include <QMainWindow>
#include <QPointer>
#include <QProgressBar>
#include <QTimer>

#include <deque>
#include <memory>
#include <optional>
#include <vector>

// The host's window: the drawing, the command line, the status bar and whatever palettes modules bring. F6
// goes from one to the next.
class MainWindow : public QMainWindow {
    Q_OBJECT

public:
    MainWindow();
    ~MainWindow() override;

    DrawingView& view() { return *m_view; }
    CommandLine& commandLine() { return *m_commandLine; }

    // Waits until the user answers, in the drawing or on the command line. Meanwhile everything else works:
    // palettes and menus may ask questions of their own, which are answered first.
    InputAnswer ask(const InputRequest& request);
    // Ends all questions that wait.
    void interrupt();
    // While a command is busy: repaint, and leave what the user does for later.
    void repaintNow();
    // The same, but Esc is heard at once and drops all that was done before. What the user clicks and types
    // in lists and edits waits until the program is idle; other input is dropped, with all that he types
    // on without a pause. True once after Esc.
    bool breakPressed();
    // Whether it does either just now.
    bool isRepainting() const;

    // To half of the window, until the next answer is typed or Esc is pressed.
    void enlargeCommandLine();

    void showProgress(const QString& label, int percent);
    void hideProgress();

protected:
    void closeEvent(QCloseEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Question;

    // Put off while a command was busy.
    struct LateInput {
        QPointer<QObject> receiver;  // a window, or the editor of a cell that has lost the keyboard
        std::unique_ptr<QEvent> event;
    };

    void makeMenu();
    bool isTimeToRepaint();
    void processEvents(QEventLoop::ProcessEventsFlags kinds);
    void catchInput(QObject* receiver, const QEvent& event);
    void giveLateInput();
    void giveLate(const LateInput& input);
    // Its beginning was lost, so that the rest would run as another command.
    bool goesOnFromDropped(const QKeyEvent& key) const;
    void answer(const InputAnswer& answer);
    void showQuestion();
    void shrinkCommandLine();
    void showPosition();
    // The drawing and the files of modules, each with a star while it has unsaved changes.
    void showTitle();
    void focusNextPane();

    DrawingView* m_view;
    CommandLine* m_commandLine;
    QDockWidget* m_commandDock;
    QLabel* m_position;
    QLabel* m_progressLabel;
    QProgressBar* m_progress;

    std::vector<Question*> m_questions;  // those that wait; the last one is answered first
    QElapsedTimer m_sinceRepaint;
    QTimer m_titleTimer;
    std::optional<int> m_usualHeight;  // of the command line, while it is enlarged
    std::deque<LateInput> m_lateInput;
    const QEvent* m_given = nullptr;  // one of them on its way
    std::optional<quint64> m_droppedKey;  // when the last one was pressed, in milliseconds
    QTimer m_lateInputTimer;
    std::optional<int> m_repaintedLoop;  // how deep it lies in others, while the window repaints
    bool m_isBreakPressed = false;
};
