#pragma once

#include "platform/editor/input/InputSource.h"

#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QStringList>

#include <optional>

// The dialogue with the user: what was said so far, the question that waits, and the line for the answer. Up
// and Down bring back earlier answers, Page Up and Page Down show what was said earlier. The name of a
// command is suggested while it is typed. Tab takes it, and brings the others that begin alike.
class CommandLine : public QWidget {
    Q_OBJECT

public:
    explicit CommandLine(QWidget* parent);

    // Text as it is, line feeds included; "\r" begins the current line anew.
    void print(std::string_view text);
    // None while no question waits.
    void setQuestion(const std::optional<InputRequest>& question);
    // A key that was pressed elsewhere in the window.
    void takeKey(QKeyEvent* event);

signals:
    void entered(const QString& text);
    void cancelled();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void endLine(QTextCursor& cursor);
    // What is asked; the lines before it were for the dialogue.
    QString promptLine() const;
    void arrangePrompt();
    bool handleKey(const QKeyEvent& event);
    void enter();
    void recall(int step);
    // Sorted; none unless a command is asked for.
    QStringList commandsThatBegin(const QString& beginning) const;
    // Without what is only suggested.
    QString typedText() const;
    void suggestCommand(const QString& typed);
    void completeCommand();

    QPlainTextEdit* m_history;
    QLabel* m_prompt;
    QLineEdit* m_answer;
    QBoxLayout* m_line;  // of the prompt and the answer
    std::optional<InputRequest> m_question;
    QChar m_lineEnd;  // "\n" or "\r" that came last and takes effect with the next text
    QStringList m_entered;
    qsizetype m_recalled = 0;   // place in m_entered; its size for the line being typed
    QString m_suggested;        // behind what was typed, selected for as long as nobody takes it
    QString m_completed;        // what was typed before Tab, as long as Tab is pressed again
    bool m_isTypingOn = false;  // the last key was a character, not one that deletes
};
