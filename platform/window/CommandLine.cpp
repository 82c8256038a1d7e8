#include "platform/window/CommandLine.h"

#include "platform/editor/Commands.h"
#include "platform/editor/Prompts.h"

#include <QCoreApplication>
#include <QFontDatabase>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScrollBar>
#include <QVBoxLayout>

#include <utility>

namespace {

constexpr int LinesKept = 5000;

// The words between brackets, "[Yes/No]", as links that answer with them.
QString WithKeywordLinks(const QString& prompt) {
    static const QRegularExpression brackets("\\[([^\\]]*)\\]");
    static const QRegularExpression word("([^/\\s]+)");
    QString text;
    qsizetype done = 0;
    for (const QRegularExpressionMatch& list : brackets.globalMatch(prompt)) {
        text += prompt.mid(done, list.capturedStart(1) - done).toHtmlEscaped();
        text += list.captured(1).toHtmlEscaped().replace(word, "<a href=\"\\1\">\\1</a>");
        done = list.capturedEnd(1);
    }
    return text + prompt.mid(done).toHtmlEscaped();
}

}  // namespace

CommandLine::CommandLine(QWidget* parent)
    : QWidget(parent),
      m_history(new QPlainTextEdit(this)),
      m_prompt(new QLabel(this)),
      m_answer(new QLineEdit(this)) {
    const QFont font = QFontDatabase::systemFont(QFontDatabase::FixedFont);
    for (QWidget* part : std::initializer_list<QWidget*>{m_history, m_prompt, m_answer}) part->setFont(font);
    m_history->setReadOnly(true);
    m_history->setFrameShape(QFrame::NoFrame);
    m_history->setMaximumBlockCount(LinesKept);
    m_history->setFocusPolicy(Qt::ClickFocus);
    m_answer->setFrame(false);
    m_answer->installEventFilter(this);
    setFocusProxy(m_answer);
    connect(m_prompt, &QLabel::linkActivated, this, [this](const QString& keyword) {
        m_answer->setText(keyword);
        enter();
    });

    setBackgroundRole(QPalette::Base);
    setAutoFillBackground(true);
    auto* border = new QFrame(this);
    border->setFrameStyle(QFrame::HLine | QFrame::Plain);
    border->setForegroundRole(QPalette::Mid);
    auto* line = new QHBoxLayout;
    line->setContentsMargins(5, 3, 5, 4);
    line->setSpacing(4);
    line->addWidget(m_prompt);
    line->addWidget(m_answer, 1);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_history, 1);
    layout->addWidget(border);
    layout->addLayout(line);
}

void CommandLine::print(std::string_view text) {
    QString rest = QString::fromUtf8(text.data(), text.size());
    QTextCursor cursor(m_history->document());
    cursor.movePosition(QTextCursor::End);
    // Who begins with a line feed wants a line of its own, not an empty one before it.
    if (cursor.atBlockStart() && rest.startsWith('\n')) rest.remove(0, 1);
    while (!rest.isEmpty()) {
        const qsizetype end = rest.indexOf(QRegularExpression("[\r\n]"));
        const QString part = rest.left(end);
        if (!part.isEmpty()) {
            if (std::exchange(m_restartsLine, false)) {
                cursor.movePosition(QTextCursor::StartOfBlock, QTextCursor::KeepAnchor);
                cursor.removeSelectedText();
            }
            cursor.insertText(part);
        }
        if (end < 0) break;
        m_restartsLine = rest[end] == '\r';
        if (!m_restartsLine) cursor.insertBlock();
        rest.remove(0, end + 1);
    }
    m_history->verticalScrollBar()->setValue(m_history->verticalScrollBar()->maximum());
}

void CommandLine::setQuestion(const std::optional<InputRequest>& question) {
    m_question = question;
    const QString prompt = question ? QString::fromStdString(question->prompt) : QString();
    m_prompt->setText(WithKeywordLinks(prompt.mid(prompt.lastIndexOf('\n') + 1)));
    m_prompt->setVisible(!m_prompt->text().isEmpty());
}

void CommandLine::takeKey(QKeyEvent* event) {
    m_answer->setFocus();
    if (!handleKey(*event)) QCoreApplication::sendEvent(m_answer, event);
}

bool CommandLine::eventFilter(QObject* watched, QEvent* event) {
    if (event->type() == QEvent::KeyPress && handleKey(*static_cast<QKeyEvent*>(event))) return true;
    return QWidget::eventFilter(watched, event);
}

bool CommandLine::handleKey(const QKeyEvent& event) {
    if (event.key() != Qt::Key_Tab) m_completed.clear();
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
        case Qt::Key_Tab:
            completeCommand();
            return true;
        default:
            return false;
    }
}

void CommandLine::enter() {
    if (!m_question) return;
    const QString text = m_answer->text();
    m_answer->clear();
    if (!text.isEmpty() && (m_entered.isEmpty() || m_entered.last() != text)) m_entered.append(text);
    m_recalled = m_entered.size();
    emit entered(text);
}

void CommandLine::recall(int step) {
    const qsizetype place = m_recalled + step;
    if (place < 0 || place > m_entered.size()) return;
    m_recalled = place;
    m_answer->setText(m_entered.value(place));
}

void CommandLine::completeCommand() {
    const auto* stack = FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
    if (!stack || !m_question || m_question->kind != InputRequest::Kind::Command) return;
    if (m_completed.isEmpty()) m_completed = m_answer->text();

    QStringList names;
    for (const auto& command : stack->commands())
        for (const std::string& name : {command->localName, command->globalName})
            if (QString::fromStdString(name).startsWith(m_completed, Qt::CaseInsensitive))
                names.append(QString::fromStdString(name));
    names.removeDuplicates();
    names.sort(Qt::CaseInsensitive);
    // Each further Tab brings the next name.
    if (!names.isEmpty()) m_answer->setText(names[(names.indexOf(m_answer->text()) + 1) % names.size()]);
}
