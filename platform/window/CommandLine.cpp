/*
 * Prints the program's dialogue, shows the waiting question and sends out the user's answer. Keys
 * reach handleKey first, through the event filter on the answer line or from takeKey, and those it
 * doesn't use go on to the line's own editing. An edit by the user then runs suggestCommand, which
 * puts the rest of a command's name behind what was typed. So the line may show more than was
 * typed, and enter asks typedText for the answer. While no question is set, enter does nothing and
 * the text stays.
 */
#include "platform/window/CommandLine.h"

#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"

#include <QCoreApplication>
#include <QFontDatabase>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScrollBar>
#include <QVBoxLayout>

#include <utility>

namespace {

constexpr int LinesKept = 5000;

// The choices between brackets, "[Undo/slope to Ground]", as links that answer with their capitals, the short
// form of a keyword.
QString WithKeywordLinks(const QString& prompt) {
    static const QRegularExpression brackets("\\[([^\\]]*)\\]");
    static const QRegularExpression small("[^A-Z]");
    QString text;
    qsizetype done = 0;
    for (const QRegularExpressionMatch& list : brackets.globalMatch(prompt)) {
        // Takes the opening bracket along, since the captured part begins behind it; the closing
        // one comes with the next piece.
        text += prompt.mid(done, list.capturedStart(1) - done).toHtmlEscaped();
        QStringList links;
        for (const QString& choice : list.captured(1).split('/')) {
            // "Undo" gives "U", "slope to Ground" gives "G"; a choice without capitals is its own
            // answer.
            const QString capitals = QString(choice).remove(small);
            const QString answer = capitals.isEmpty() ? choice : capitals;
            links.append(
                QString("<a href=\"%1\">%2</a>").arg(answer.toHtmlEscaped(), choice.toHtmlEscaped()));
        }
        text += links.join('/');
        done = list.capturedEnd(1);
    }
    return text + prompt.mid(done).toHtmlEscaped();
}

}  // namespace

CommandLine::CommandLine(QWidget* parent)
    : QWidget(parent),
      m_history(new QPlainTextEdit(this)),
      m_prompt(new QLabel(this)),
      m_answer(new QLineEdit(this)),
      m_line(new QBoxLayout(QBoxLayout::LeftToRight)) {
    const QFont font = QFontDatabase::systemFont(QFontDatabase::FixedFont);
    for (QWidget* part : std::initializer_list<QWidget*>{m_history, m_prompt, m_answer}) part->setFont(font);
    m_history->setReadOnly(true);
    m_history->setFrameShape(QFrame::NoFrame);
    m_history->setMaximumBlockCount(LinesKept);
    m_history->setFocusPolicy(Qt::ClickFocus);
    m_history->setMinimumHeight(m_history->fontMetrics().lineSpacing());
    // The last line stays in sight, whatever is added or takes away room.
    QScrollBar* scroll = m_history->verticalScrollBar();
    connect(scroll, &QScrollBar::rangeChanged, scroll, [scroll] { scroll->setValue(scroll->maximum()); });
    m_answer->setFrame(false);
    m_answer->installEventFilter(this);
    setFocusProxy(m_answer);
    // textEdited comes from the user's edits and not from setText, so suggesting, recalling and
    // completing don't call it again.
    connect(m_answer, &QLineEdit::textEdited, this, &CommandLine::suggestCommand);
    connect(m_prompt, &QLabel::linkActivated, this, [this](const QString& keyword) {
        m_answer->setText(keyword);
        enter();
    });

    setBackgroundRole(QPalette::Base);
    setAutoFillBackground(true);
    auto* border = new QFrame(this);
    border->setFrameStyle(QFrame::HLine | QFrame::Plain);
    border->setForegroundRole(QPalette::Mid);
    m_line->setContentsMargins(4, 3, 4, 4);
    m_line->setSpacing(4);
    m_line->addWidget(m_prompt);
    m_line->addWidget(m_answer, 1);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_history, 1);
    layout->addWidget(border);
    layout->addLayout(m_line);
}

// "a\nb\rc" prints "a", then "b" on a new line; the "\r" waits in m_lineEnd and takes "b" away
// when "c" comes. A line end at the very end thus leaves no empty line, and the next call carries
// it out.
void CommandLine::print(std::string_view text) {
    static const QRegularExpression lineEnd("[\\r\\n]");
    QString rest = QString::fromUtf8(text.data(), text.size());
    QTextCursor cursor(m_history->document());
    cursor.movePosition(QTextCursor::End);
    // Who begins with a line feed wants a line of its own, not an empty one before it.
    if (rest.startsWith('\n') && (m_lineEnd == '\n' || cursor.atBlockStart())) rest.remove(0, 1);
    while (!rest.isEmpty()) {
        const qsizetype end = rest.indexOf(lineEnd);
        if (end != 0) {
            endLine(cursor);
            cursor.insertText(rest.left(end));
        }
        if (end < 0) break;
        if (m_lineEnd == '\n' && rest[end] == '\n') endLine(cursor);
        // "\r\n" becomes a single line feed, and a "\r" behind a line feed is dropped, having
        // nothing to erase.
        if (m_lineEnd != '\n') m_lineEnd = rest[end];
        rest.remove(0, end + 1);
    }
}

void CommandLine::endLine(QTextCursor& cursor) {
    const QChar end = std::exchange(m_lineEnd, QChar());
    if (end == '\n') cursor.insertBlock();
    if (end != '\r') return;
    cursor.movePosition(QTextCursor::StartOfBlock, QTextCursor::KeepAnchor);
    cursor.removeSelectedText();
}

void CommandLine::setQuestion(const std::optional<InputRequest>& question) {
    m_question = question;
    m_prompt->setText(WithKeywordLinks(promptLine()));
    m_prompt->setVisible(!m_prompt->text().isEmpty());
    arrangePrompt();
}

QString CommandLine::promptLine() const {
    const QString prompt = m_question ? QString::fromStdString(m_question->prompt) : QString();
    return prompt.mid(prompt.lastIndexOf('\n') + 1);
}

// One that would leave little room for the answer stands above it, in as many lines as it needs.
void CommandLine::arrangePrompt() {
    // Measured without the markup of the links. In a window 600 pixels wide, a prompt of more than
    // 400 goes above. The width counts, so resizeEvent asks again.
    const bool isLong = m_prompt->fontMetrics().horizontalAdvance(promptLine()) > width() * 2 / 3;
    m_prompt->setWordWrap(isLong);
    m_line->setDirection(isLong ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
}

void CommandLine::resizeEvent(QResizeEvent*) {
    arrangePrompt();
}

void CommandLine::takeKey(QKeyEvent* event) {
    m_answer->setFocus();
    // What is sent on passes the event filter and handleKey once more, which declines it again.
    if (!handleKey(*event)) QCoreApplication::sendEvent(m_answer, event);
}

bool CommandLine::eventFilter(QObject* watched, QEvent* event) {
    if (event->type() == QEvent::KeyPress && handleKey(*static_cast<QKeyEvent*>(event))) return true;
    // With nothing typed, undo and redo mean the drawing.
    if (event->type() == QEvent::ShortcutOverride && m_answer->text().isEmpty()) {
        const auto& key = *static_cast<QKeyEvent*>(event);
        // The line edit would claim these keys for its own undo. Ignored and kept from it, the
        // event leaves them to the window's shortcuts.
        event->ignore();
        if (key.matches(QKeySequence::Undo) || key.matches(QKeySequence::Redo)) return true;
    }
    return QWidget::eventFilter(watched, event);
}

bool CommandLine::handleKey(const QKeyEvent& event) {
    // Any other key ends a round of Tab presses, so the next one starts from what stands there
    // then.
    if (event.key() != Qt::Key_Tab) m_completed.clear();
    // Set before the line edit gets the key, as its change calls suggestCommand, which asks for
    // this.
    m_isTypingOn = !event.text().isEmpty() && event.text()[0].isPrint();
    switch (event.key()) {
        case Qt::Key_Return:
        case Qt::Key_Enter:
            enter();
            return true;
        case Qt::Key_Space:
            if (!m_question || m_question->spacesAllowed) return false;
            enter();
            return true;
        case Qt::Key_Escape:
            m_answer->clear();
            m_recalled = m_entered.size();
            emit cancelled();
            return true;
        case Qt::Key_Delete:
            // With nothing typed it means what is selected.
            if (!m_answer->text().isEmpty() || GetPickFirst().empty()) return false;
            m_answer->setText("erase");
            enter();
            return true;
        case Qt::Key_Up:
            recall(-1);
            return true;
        case Qt::Key_Down:
            recall(1);
            return true;
        case Qt::Key_PageUp:
            m_history->verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepSub);
            return true;
        case Qt::Key_PageDown:
            m_history->verticalScrollBar()->triggerAction(QScrollBar::SliderPageStepAdd);
            return true;
        case Qt::Key_Tab:
            // Taken even when no name fits, or Tab would move the focus away.
            completeCommand();
            return true;
        default:
            return false;
    }
}

void CommandLine::enter() {
    if (!m_question) return;
    // Before clear, which takes away the selection that typedText looks at.
    const QString text = typedText();
    m_answer->clear();
    // An answer given twice running is kept once, an empty one not at all, though it is still
    // sent.
    if (!text.isEmpty() && (m_entered.isEmpty() || m_entered.last() != text)) m_entered.append(text);
    m_recalled = m_entered.size();
    // Last, so that a receiver that asks the next question at once finds the line empty.
    emit entered(text);
}

QString CommandLine::typedText() const {
    const QString shown = m_answer->text();
    // Typed "li", shown "liNE" with "NE" selected at the end gives "li". Once the selection is
    // gone, the whole line counts as typed.
    const bool isSuggested = !m_suggested.isEmpty() && m_answer->selectedText() == m_suggested &&
                             m_answer->selectionEnd() == shown.size();
    return isSuggested ? shown.chopped(m_suggested.size()) : shown;
}

void CommandLine::recall(int step) {
    const qsizetype place = m_recalled + step;
    // The place behind the last answer is allowed too, and gives an empty line.
    if (place < 0 || place > m_entered.size()) return;
    m_recalled = place;
    m_answer->setText(m_entered.value(place));
}

QStringList CommandLine::commandsThatBegin(const QString& beginning) const {
    const auto* stack = FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
    if (!stack || !m_question || m_question->kind != InputRequest::Kind::Command) return {};
    QStringList names;
    for (const auto& command : stack->commands())
        for (const std::string& name : {command->localName, command->globalName})
            if (QString::fromStdString(name).startsWith(beginning, Qt::CaseInsensitive))
                names.append(QString::fromStdString(name));
    names.removeDuplicates();
    names.sort(Qt::CaseInsensitive);
    return names;
}

// The rest of the name stands selected, so that typing on replaces it. A name that is whole sorts first.
void CommandLine::suggestCommand(const QString& typed) {
    m_suggested.clear();
    // When a letter was just deleted, a suggestion would bring it back; with the cursor inside the
    // text, the rest of a name doesn't belong at the cursor.
    if (!m_isTypingOn || m_answer->cursorPosition() != typed.size()) return;
    const QString rest = commandsThatBegin(typed).value(0).mid(typed.size());
    if (rest.isEmpty()) return;
    m_suggested = rest;
    const int length = int(typed.size());
    m_answer->setText(typed + rest);
    m_answer->setSelection(length, int(rest.size()));
}

// With "LINE" and "LIST" known and "li" typed, "liNE" is shown, and the first Tab gives names[0],
// "LINE". The next finds that at 0 and gives "LIST", then (1 + 1) % 2 leads back to "LINE".
// m_completed keeps "li" meanwhile, since the line itself now holds a whole name.
void CommandLine::completeCommand() {
    const QString shown = m_answer->text();
    const bool isSuggested = typedText() != shown;
    if (m_completed.isEmpty()) m_completed = typedText();
    const QStringList names = commandsThatBegin(m_completed);
    // The first Tab takes what is suggested, each further one brings the next name.
    if (!names.isEmpty())
        m_answer->setText(names[isSuggested ? 0 : (names.indexOf(shown) + 1) % names.size()]);
}
