#pragma once

#include "platform/editor/input/InputSource.h"
#include "platform/editor/input/UserDialogs.h"
#include "tests/walk/Dice.h"

#include <deque>

// What a user does with them in the middle of a command.
enum class Palettes { Used, LeftAlone };

// Answers whatever is asked by chance: starts commands, works palettes, menus and dialogs, picks what is
// drawn, and as often gives up or answers nonsense. The same dice give the same walk. Files are those of the
// working folder.
class RandomUser : public InputSource {
public:
    // With `isTraced` all that is asked, answered and printed goes to standard error.
    RandomUser(Dice& dice, bool isTraced, Palettes whileAsked = Palettes::Used)
        : m_dice(dice), m_isTraced(isTraced), m_whileAsked(whileAsked) {}

    // Goes on for so many more answers, or until it must stop, and then cancels what still asks.
    void Allow(int answers, std::function<bool()> mustStop) {
        m_answersLeft = answers, m_mustStop = mustStop;
    }

    // Calls this whenever a command is asked for.
    void ShowBetweenCommands(std::function<void()> look) { m_look = std::move(look); }

    // Begins with these lines, and stops when what they have started is over. One that can't be carried out
    // fails the test.
    void DoOnly(const std::vector<std::string>& task);

    InputAnswer ask(const InputRequest& request) override;
    bool hasEnded() const override { return m_answersLeft <= 0; }
    bool breakPressed() override { return m_dice.OneIn(200); }
    void print(std::string_view text) override;
    bool isScript() const override { return true; }
    void stop(std::string_view reason) override;

private:
    InputAnswer Answer(const InputRequest& request);
    InputAnswer StartSomething();
    InputAnswer WorkAWindow(bool isDialog);
    InputAnswer Pick(InputAnswer::Kind kind);
    AcDbObjectId AnyEntity(bool elsewhere);

    Dice& m_dice;
    bool m_isTraced;
    Palettes m_whileAsked;
    int m_answersLeft = 0;
    std::function<bool()> m_mustStop;
    std::function<void()> m_look = [] {};
    std::deque<std::string> m_planned;  // lines that belong to the one before
    std::vector<std::string> m_task;
    std::string m_lastCommand;
    AcGePoint3d m_lastPick;
    bool m_hasPicked = false;  // in this command
};

class RandomDialogs : public UserDialogs {
public:
    explicit RandomDialogs(Dice& dice) : m_dice(dice) {}

    std::optional<std::string> chooseFile(const FileQuestion& question) override;
    MessageAnswer showMessage(std::string_view text, std::string_view caption, MessageButtons buttons,
                              MessageIcon icon) override;
    std::optional<int> chooseColour(const ColourQuestion& question) override;

    // Whether a workspace or a drawing was chosen to be opened since the last time.
    bool TakeOpened() { return std::exchange(m_hasOpened, false); }

private:
    Dice& m_dice;
    bool m_hasOpened = false;
};
