#include "platform/editor/input/InputQueue.h"

#include "platform/database/Database.h"
#include "platform/editor/input/ControlLines.h"

#include <algorithm>
#include <utility>

namespace {
constexpr char Cancel = '\3';
constexpr std::string_view EndCommand = "\3\3";
}  // namespace

void InputQueue::queue(std::string_view text) {
    if (!m_waits || text.starts_with(EndCommand)) m_queued.emplace_back(text);
    if (!m_waits) return;
    if (text.starts_with(EndCommand))
        m_typed = EndCommand;
    else
        m_typed += text;
    GetInputSource().interrupt();
}

InputAnswer InputQueue::ask(const InputRequest& request) {
    // One command may redraw after each of a thousand answers.
    if (AcDbDatabase* const drawing = GetCurrentDatabase()) drawing->undoJournal().freeUnreachable();
    bool isShown = false;
    for (;;) {
        if (auto typed = takeNext(request)) {
            if (!isShown) GetInputSource().print(request.prompt + typed->text + "\n");
            return *typed;
        }
        const bool waitedBefore = std::exchange(m_waits, true);
        InputAnswer answer = askSource(request);
        m_waits = waitedBefore;
        if (answer.kind == InputAnswer::Kind::Interrupted && request.kind == InputRequest::Kind::Command &&
            hasEnded())
            return answer;
        isShown = answer.kind == InputAnswer::Kind::Typed;
        if (isShown) {
            m_typed += answer.text + '\n';
        } else if (answer.kind != InputAnswer::Kind::Interrupted) {
            m_typed.clear();  // the beginning of a line that nobody finished
            return answer;
        }
    }
}

// A script works palettes while a prompt waits, as a hand does, and the prompt is then asked anew.
InputAnswer InputQueue::askSource(const InputRequest& request) {
    InputAnswer answer = GetInputSource().ask(request);
    if (answer.kind != InputAnswer::Kind::Typed || !GetInputSource().isScript()) return answer;
    if (answer.text.starts_with("@@")) {
        answer.text.erase(0, 1);
    } else if (answer.text == "@esc") {
        answer.text = Cancel;
    } else if (IsControlLine(answer.text)) {
        const bool isShut = request.kind == InputRequest::Kind::Dialog;
        if (!isShut) CarryOutControlLine(answer.text);
        answer = {};
        if (!isShut) answer.kind = InputAnswer::Kind::Interrupted;
    }
    return answer;
}

// The next answer that has come already. Only the question for a command reads what was queued.
std::optional<InputAnswer> InputQueue::takeNext(const InputRequest& request) {
    std::optional<InputAnswer> typed = takeTyped(request);
    while (!typed && request.kind == InputRequest::Kind::Command && !m_queued.empty()) {
        m_typed += m_queued.front();
        m_queued.pop_front();
        typed = takeTyped(request);
    }
    return typed;
}

// None when no answer is complete. A command that is to end gets a cancel for each of its further questions:
// the two cancels stay until a command is asked for.
std::optional<InputAnswer> InputQueue::takeTyped(const InputRequest& request) {
    if (request.kind == InputRequest::Kind::Command)
        while (m_typed.starts_with(EndCommand)) m_typed.erase(0, EndCommand.size());
    if (m_typed.starts_with(EndCommand)) return InputAnswer{};

    const std::size_t start =
        request.spacesAllowed ? 0 : std::min(m_typed.find_first_not_of(' '), m_typed.size());
    std::size_t end = m_typed.find_first_of(request.spacesAllowed ? "\3\n" : "\3\n ", start);
    if (end == std::string::npos) return std::nullopt;

    InputAnswer answer;
    answer.isEsc = m_typed[end] == Cancel;
    if (!answer.isEsc) {
        answer.kind = InputAnswer::Kind::Typed;
        answer.text = m_typed.substr(start, end - start);
    } else if (m_typed.compare(end, EndCommand.size(), EndCommand) == 0) {
        m_typed.erase(0, end);
        return answer;
    }
    // Blanks at the end of a line, and the end after a cancel, don't answer the next question with Enter.
    const std::size_t next = m_typed.find_first_not_of(' ', m_typed[end] == '\n' ? end : end + 1);
    if (next != std::string::npos && m_typed[next] == '\n') end = next;
    m_typed.erase(0, end + 1);
    return answer;
}

bool InputQueue::hasEnded() const {
    return m_queued.empty() && m_typed.find_first_of(" \n") == std::string::npos &&
           GetInputSource().hasEnded();
}

void InputQueue::clear() {
    m_typed.clear();
    m_queued.clear();
}

InputQueue& GetInputQueue() {
    static InputQueue queue;
    return queue;
}
