/*
 * Runs the host with queues in place of a user: Source answers command-line questions and collects
 * what is printed, Dialogs answers dialogs and collects messages. The constructor installs both
 * before the host starts, and the destructor puts the earlier ones back after it stops. Run clears
 * the output and messages of the run before, but not the queued dialog answers, which tests supply
 * beforehand.
 */
#include "tests/TestHost.h"

#include "platform/editor/commands/Commands.h"
#include "platform/editor/view/View.h"

#include <gtest/gtest.h>

class TestHost::Source : public InputSource {
public:
    InputAnswer ask(const InputRequest& request) override {
        print(request.prompt);
        // With the queue empty, a default answer stands for cancelling.
        if (inputs.empty()) return {};
        const UserInput input = inputs.front();
        // Taken off the queue before its function runs, so a question asked from within that
        // function would get the next input, not this one again.
        inputs.pop_front();
        if (input.look) input.look();
        return input;
    }
    bool isScript() const override { return true; }
    void stop(std::string_view reason) override {
        // Only the first stop in a run fails the test; Run resets the flag.
        if (!std::exchange(hasStopped, true)) ADD_FAILURE() << reason << "\nafter:" << output;
        // The remaining inputs were meant for questions that may no longer come.
        inputs.clear();
    }
    // Tests go on after a failure that they bring about.
    void noteFailure(std::string_view) override {}
    bool hasEnded() const override { return inputs.empty(); }
    // One press is reported once, then forgotten.
    bool breakPressed() override { return std::exchange(isBreakPressed, false); }
    void print(std::string_view text) override { output += text; }

    std::deque<UserInput> inputs;
    std::string output;
    bool isBreakPressed = false;
    bool hasStopped = false;
};

class TestHost::Dialogs : public UserDialogs {
public:
    std::optional<std::string> chooseFile(const FileQuestion& question) override {
        return Next(files, "file: " + question.title);
    }
    MessageAnswer showMessage(std::string_view text, std::string_view, MessageButtons buttons,
                              MessageIcon) override {
        // Recorded before an answer is sought, so messages that need none are listed too.
        messages.emplace_back(text);
        if (buttons == MessageButtons::Ok) return MessageAnswer::Ok;
        // Without a queued answer the test has failed already, and the refusing answer lets the
        // command come to an end.
        return Next(answers, text)
            .value_or(buttons == MessageButtons::YesNo ? MessageAnswer::No : MessageAnswer::Cancel);
    }
    std::optional<int> chooseColour(const ColourQuestion&) override { return Next(colours, "colour"); }

    std::deque<std::string> files;
    std::deque<MessageAnswer> answers;
    std::deque<int> colours;
    std::vector<std::string> messages;

private:
    template <typename Value>
    static std::optional<Value> Next(std::deque<Value>& values, std::string_view question) {
        if (values.empty()) {
            ADD_FAILURE() << "Nobody answers the dialog \"" << question << '"';
            return std::nullopt;
        }
        const Value value = values.front();
        values.pop_front();
        return value;
    }
};

// The raw pointers stay usable because the objects are handed over to the host's setters and
// remain installed until the destructor.
TestHost::TestHost() : m_source(new Source), m_dialogs(new Dialogs) {
    // Must come before StartHost, so that the host finds the temporary settings folder from the
    // start.
    setenv("XDG_CONFIG_HOME", m_settings.path().c_str(), 1);
    m_sourceBefore = SetInputSource(std::unique_ptr<InputSource>(m_source));
    m_dialogsBefore = SetUserDialogs(std::unique_ptr<UserDialogs>(m_dialogs));
    SetView({});
    StartHost();
    GetDocumentManager().newDrawing();
}

TestHost::~TestHost() {
    // Stopped while the test's source and dialogs are still installed, so anything asked or
    // printed on the way out reaches them.
    StopHost();
    SetInputSource(std::move(m_sourceBefore));
    SetUserDialogs(std::move(m_dialogsBefore));
    unsetenv("XDG_CONFIG_HOME");
}

void TestHost::Run(std::deque<UserInput> inputs) {
    m_source->output.clear();
    m_source->hasStopped = false;
    m_dialogs->messages.clear();
    m_source->inputs = std::move(inputs);
    // The condition does the work: each call runs a command, until none is left.
    while (RunNextCommand()) {
    }
}

void TestHost::SetQuestions(std::function<void()> questions) {
    // Static, because the command's function captures nothing and has to reach the questions. Each
    // call replaces the previous ones.
    static std::function<void()> asked;
    asked = std::move(questions);
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", "ask", "ask", CommandModal, [] { asked(); });
}

std::string TestHost::Output() const {
    return m_source->output;
}
void TestHost::PressEscWhileBusy() {
    // Run doesn't reset this, so it can be set before the command is typed.
    m_source->isBreakPressed = true;
}

void TestHost::Answer(MessageAnswer answer) {
    m_dialogs->answers.push_back(answer);
}
void TestHost::AnswerFile(std::string_view path) {
    m_dialogs->files.emplace_back(path);
}
void TestHost::AnswerColour(int colour) {
    m_dialogs->colours.push_back(colour);
}
const std::vector<std::string>& TestHost::Messages() const {
    return m_dialogs->messages;
}

AcDbObjectId TestHost::Add(const AcDbEntity& entity) {
    const Opened<AcDbBlockTableRecord> space(Database().modelSpace(), OpenMode::Write);
    // The drawing gets a clone, so the caller's entity may be a local variable.
    std::unique_ptr<AcDbEntity> copy = entity.clone();
    // Noted before the append, which is handed the unique_ptr itself and may empty it.
    AcDbEntity* const added = copy.get();
    const AcDbObjectId id = space->appendEntity(copy);
    // Without an id nothing was added, so there is nothing to close, and the caller gets the null
    // id.
    if (id) acdbCloseObject(added);
    return id;
}
