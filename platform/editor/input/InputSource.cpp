/*
 * Feeds a script's lines to the prompts one by one and echoes prompts and answers to standard
 * output. The current source is kept here and is never null: it starts as an empty script, and
 * setting null puts an empty one back. A script that has failed counts as ended, so each further
 * question is cancelled.
 */
#include "platform/editor/input/InputSource.h"

#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace {

// Whether standard output stands at the start of a line, whoever wrote the last one.
bool atLineStart = true;

class ScriptSource final : public InputSource {
public:
    explicit ScriptSource(std::string script) : m_script(std::move(script)) {
        // The byte order mark takes three bytes in UTF-8 and would otherwise become part of the
        // first answer.
        if (m_script.starts_with("\uFEFF")) m_next = 3;
    }
    ~ScriptSource() override {
        if (!atLineStart) print("\n");
    }

    InputAnswer ask(const InputRequest& request) override {
        print(request.prompt);
        if (hasEnded()) return {};
        const std::size_t end = std::min(m_script.find('\n', m_next), m_script.size());
        InputAnswer answer;
        answer.kind = InputAnswer::Kind::Typed;
        answer.text = m_script.substr(m_next, end - m_next);
        if (answer.text.ends_with('\r')) answer.text.pop_back();
        // After a last line without a line feed this lies one beyond the size, which is why
        // hasEnded compares with >=.
        m_next = end + 1;
        ++m_line;
        print(answer.text + "\n");
        return answer;
    }

    bool hasEnded() const override { return m_next >= m_script.size() || !m_failure.empty(); }
    bool isScript() const override { return true; }
    std::string failure() const override { return m_failure; }

    void stop(std::string_view reason) override {
        // The first reason stays: later failures may only follow from it.
        if (!m_failure.empty()) return;
        m_failure = FormatText("line %d: %s", m_line, Trim(reason));
        std::ranges::replace(m_failure, '\n', ' ');
    }

    void print(std::string_view text) override {
        // Enter has begun a new line already, as on a screen.
        if (atLineStart && text.starts_with('\n')) text.remove_prefix(1);
        if (text.empty()) return;
        std::fwrite(text.data(), 1, text.size(), stdout);
        std::fflush(stdout);
        // Shared by all sources, so that a new one knows where the previous one left off.
        atLineStart = text.ends_with('\n');
    }

private:
    std::string m_script;
    std::size_t m_next = 0;
    int m_line = 0;  // the one that was read last, from 1
    std::string m_failure;
};

std::unique_ptr<InputSource>& Current() {
    static std::unique_ptr<InputSource> source = NewScriptSource({});
    return source;
}

}  // namespace

std::unique_ptr<InputSource> NewScriptSource(std::string script) {
    return std::make_unique<ScriptSource>(std::move(script));
}

InputSource& GetInputSource() {
    return *Current();
}

void NoteFailure(std::string_view reason) {
    GetInputSource().noteFailure(reason);
}

std::unique_ptr<InputSource> SetInputSource(std::unique_ptr<InputSource> source) {
    return std::exchange(Current(), source ? std::move(source) : NewScriptSource({}));
}
