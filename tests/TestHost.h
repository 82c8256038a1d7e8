#pragma once

#include "platform/editor/Application.h"
#include "platform/editor/Documents.h"
#include "platform/editor/input/InputSource.h"
#include "platform/editor/input/UserDialogs.h"
#include "tests/TemporaryFolder.h"

#include <concepts>
#include <deque>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// One thing that the user does at a question: types a line, picks in the drawing, or works a dialog or
// palette with a line of docs/scripts.md. A function is called at its turn, to look at what is shown then.
struct UserInput : InputAnswer {
    UserInput(std::string_view line) { kind = Kind::Typed, text = line; }
    UserInput(const std::string& line) : UserInput(std::string_view(line)) {}
    UserInput(const char* line) : UserInput(std::string_view(line)) {}
    UserInput(const AcGePoint3d& picked) { kind = Kind::Point, point = picked; }
    UserInput(const AcDbObjectId& picked, const AcGePoint3d& at = {}) {
        kind = Kind::Entity, entity = picked, point = at;
    }
    UserInput(std::invocable auto function) : look(std::move(function)) { kind = Kind::Interrupted; }

    std::function<void()> look;
};

// A host without a window: a new drawing, a command line, and answers for dialogs. Settings of the user stay
// untouched. One at a time.
class TestHost {
public:
    TestHost();
    ~TestHost();
    TestHost(const TestHost&) = delete;
    TestHost& operator=(const TestHost&) = delete;

    static constexpr const char* Esc = "\3";

    // Answers the questions that come, the first of which asks for a command, and returns when no command
    // runs any more. Questions after the last answer are cancelled. "" is Enter.
    template <typename... Inputs>
    void Type(const Inputs&... inputs) {
        Run({UserInput(inputs)...});
    }
    // Runs questions as the body of a command, with the answers that follow.
    template <typename... Inputs>
    void Ask(std::function<void()> questions, const Inputs&... inputs) {
        Ask(std::move(questions), std::deque<UserInput>{UserInput(inputs)...});
    }
    void Ask(std::function<void()> questions, std::deque<UserInput> inputs) {
        SetQuestions(std::move(questions));
        inputs.push_front("ask");
        Run(std::move(inputs));
    }
    // Runs a dialog that these lines work, and gives its result. A line that can't be carried out fails the
    // test, as does a dialog that is left open.
    template <typename... Inputs>
    int Play(auto&& dialog, const Inputs&... inputs) {
        int result = 0;
        Ask([&] { result = dialog.run(); }, inputs...);
        return result;
    }
    // Everything printed since the last Type began, questions included.
    std::string Output() const;
    bool HasPrinted(std::string_view text) const { return Output().find(text) != std::string::npos; }
    // Esc while a command is busy: the next command that looks for it finds it.
    void PressEscWhileBusy();

    // Answers for the next dialogs, in order. A dialog without one fails the test; a message that the user
    // can only confirm needs none.
    void Answer(MessageAnswer answer);
    void AnswerFile(std::string_view path);
    void AnswerColour(int colour);
    // The texts of all messages and questions since the last Type began.
    const std::vector<std::string>& Messages() const;

    AcDbDatabase& Database() const { return GetDocumentManager().curDocument()->database(); }
    void OpenNewDrawing() { GetDocumentManager().newDrawing(); }
    // Adds a copy to the drawing.
    AcDbObjectId Add(const AcDbEntity& entity);

    // Entities of one class or derived from it, in drawing order. They are good as long as the drawing is
    // open.
    template <typename T = AcDbEntity>
    std::vector<const T*> All() const {
        std::vector<const T*> found;
        const Opened<AcDbBlockTableRecord> space(Database().modelSpace());
        for (const AcDbObjectId& id : space->entities())
            if (const Opened<T> entity{id}) found.push_back(entity.get());
        return found;
    }
    template <typename T = AcDbEntity>
    std::vector<const T*> OnLayer(std::string_view layer) const {
        std::vector<const T*> found = All<T>();
        std::erase_if(found, [&](const T* entity) { return entity->layer() != layer; });
        return found;
    }
    // The one there must be; another number fails the test.
    template <typename T>
    const T& Only() const {
        const std::vector<const T*> all = All<T>();
        if (all.size() != 1)
            throw std::runtime_error(T::desc()->name + ": " + std::to_string(all.size()) + " found, not 1");
        return *all[0];
    }

private:
    void Run(std::deque<UserInput> inputs);
    static void SetQuestions(std::function<void()> questions);

    TemporaryFolder m_settings;
    class Source;
    class Dialogs;
    Source* m_source;
    Dialogs* m_dialogs;
    std::unique_ptr<InputSource> m_sourceBefore;
    std::unique_ptr<UserDialogs> m_dialogsBefore;
};
