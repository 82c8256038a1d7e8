/*
 * Types commands into a test host and checks which ones ran, in what order, and how they ended.
 * The commands that the fixture registers append words to one shared text, so comparing that text
 * checks both the calls and their sequence. Input comes from the host's typed list, from text
 * queued on the document, or from an input source that a test puts in place. The fixture empties
 * the text before it registers its commands, so nothing carries over from one test to the next.
 */
#include "platform/editor/commands/Commands.h"

#include "platform/database/entities/Curves.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

// Each test command notes here what it did.
std::string story;

// The service is dereferenced unchecked, so the host has to have registered it before the first
// call.
AcEdCommandStack& Stack() {
    return *FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
}

void Send(std::string_view text) {
    EXPECT_EQ(GetDocumentManager().sendStringToExecute(GetDocumentManager().curDocument(), text),
              ErrorStatus::eOk);
}

void NoteCommand() {
    story += "note ";
}

// Asks for points until there is none.
void PointsCommand() {
    AcGePoint3d point;
    int status = RTNORM;
    // An empty answer ends the loop with a status other than RTCAN and notes "done"; input that
    // runs out gives RTCAN and notes "cancelled".
    while ((status = acedGetPoint(nullptr, "\nPoint: ", point)) == RTNORM)
        story += FormatText("(%g,%g) ", point.x, point.y);
    story += status == RTCAN ? "cancelled " : "done ";
}

class Commands : public testing::Test {
protected:
    Commands() {
        story.clear();
        Stack().addCommand("TEST", "note", "zapis", CommandModal, NoteCommand);
        Stack().addCommand("TEST", "points", "points", CommandModal, PointsCommand);
    }

    // Members are constructed before the constructor's body runs, so the host exists when the
    // commands are added.
    TestHost host;
};

TEST_F(Commands, AreFoundByBothNamesInAnyCase) {
    // Five inputs give four notes: a leading underscore admits the global name alone, so "_zapis",
    // which has the local one, is unknown.
    host.Type("NOTE", "Zapis", "_note", "'note", "_zapis");
    EXPECT_EQ(story, "note note note note ");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Unknown);
    EXPECT_NE(host.Output().find("Unknown command \"_zapis\"."), std::string::npos);

    // The local name clashes with the global name of a command that exists, ignoring case. The
    // whole registration is refused, so "x" can't be found either.
    EXPECT_FALSE(Stack().addCommand("OTHER", "x", "NOTE", CommandModal, PointsCommand));
    EXPECT_FALSE(Stack().find("x"));
    EXPECT_TRUE(Stack().removeGroup("test"));
    EXPECT_FALSE(Stack().removeGroup("TEST"));
    EXPECT_FALSE(Stack().find("note"));
    EXPECT_TRUE(Stack().find("zoom"));
}

TEST_F(Commands, OneLineAnswersSeveralQuestions) {
    // Two blanks in a row separate like one. If they gave an empty answer, the command would end
    // after (1,2).
    host.Type("points 1,2  3,4 ", "", "note");
    EXPECT_EQ(story, "(1,2) (3,4) done note ");
    story.clear();
    // No input is left for the second question, which counts as a cancel.
    host.Type("points", "5,6");
    EXPECT_EQ(story, "(5,6) cancelled ");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Cancelled);
}

// As the buttons of a palette do it: each sends a whole command, also while another one waits for a point.
TEST_F(Commands, SentTextRunsWhenTheCommandHasEnded) {
    Stack().addCommand("TEST", "send", "send", CommandModal, [] {
        Send("\3\3points\n");
        Send("\3\3note\n");
        story += "sent ";
        AcGePoint3d point;
        if (acedGetPoint(nullptr, "", point) == RTNORM) story += "point ";
    });
    // "1,1" still answers the running command's own question. The two queued texts start after it
    // has ended, and "2,2" and the empty answer go to the first of them.
    host.Type("send", "1,1", "2,2", "");
    EXPECT_EQ(story, "sent point (2,2) done note ");
    EXPECT_EQ(GetDocumentManager().sendStringToExecute(nullptr, "note\n"), ErrorStatus::eNotFound);
}

TEST_F(Commands, SentTextInterruptsTheCommandThatWaits) {
    // A window in which the user clicks a palette button at the second question of each command.
    class Window : public InputSource {
    public:
        InputAnswer ask(const InputRequest& request) override {
            InputAnswer answer;
            if (request.kind == InputRequest::Kind::Command) {
                answer.kind = InputAnswer::Kind::Typed;
                answer.text = commands++ == 0 ? "points 1,1" : "quit";
                return answer;
            }
            // The blank before the line end gives no empty answer, so the command goes on to ask
            // for a second point and is interrupted there instead of ending with "done".
            Send("\3\3points 7,7 \n");
            Send("\3\3note\n");
            // Interrupted is answered only if interrupt() was called since the flag was last
            // cleared. Clearing it lets the next question start afresh.
            answer.kind = isInterrupted ? InputAnswer::Kind::Interrupted : InputAnswer::Kind::Cancelled;
            isInterrupted = false;
            return answer;
        }
        void interrupt() override { isInterrupted = true; }
        bool hasEnded() const override { return false; }
        void print(std::string_view) override {}

        int commands = 0;
        bool isInterrupted = false;
    };
    auto before = SetInputSource(std::make_unique<Window>());
    // The four runs are the typed "points", the queued "points", the "note" queued with it, and
    // the "points" queued at the second run's question.
    for (int i = 0; i < 4; ++i) RunNextCommand();
    SetInputSource(std::move(before));
    EXPECT_EQ(story, "(1,1) cancelled (7,7) cancelled note (7,7) cancelled ");
}

TEST_F(Commands, TransparentOnesRunWithinAQuestion) {
    // The two corners go to the zoom and give the center (8,5), after which the point question
    // goes on. "'note" runs at the command prompt but not here, as it was registered without being
    // transparent.
    host.Type("points", "1,1", "'zoom", "0,0", "16,10", "2,2", "'note", "");
    EXPECT_EQ(story, "(1,1) (2,2) done ");
    EXPECT_EQ(GetView().center, (AcGePoint2d{8, 5}));
}

TEST_F(Commands, TakeWhatIsSelectedAlready) {
    const AcDbObjectId first = host.Add(AcDbPoint({1, 1, 0})), second = host.Add(AcDbPoint({2, 2, 0}));
    const auto countSelected = [] {
        AcDbObjectIdArray selection;
        story += FormatText("%d:", acedSSGet(":$", nullptr, selection) == RTNORM ? selection.size() : 0);
    };
    Stack().addCommand("TEST", "takes", "takes", CommandUsePickSet, countSelected);
    Stack().addCommand("TEST", "asks", "asks", CommandModal, countSelected);

    host.Type(first, second, "takes");
    // Without CommandUsePickSet the one selected entity is passed over and the question is asked,
    // so "all" yields 2.
    host.Type(first, "asks", "all", "");
    host.Type(first, second, "zoom", "e", "takes");  // looking elsewhere doesn't change what is selected
    // Esc drops the selection, so the command has to ask, and the empty answer yields 0.
    host.Type(first, TestHost::Esc, "takes", "");
    EXPECT_EQ(story, "2:2:2:0:");
    EXPECT_TRUE(GetPickFirst().empty());

    host.Type(first, second, "erase");
    EXPECT_TRUE(host.All().empty());
}

TEST_F(Commands, AFaultInOneLeavesTheHostRunning) {
    Stack().addCommand("TEST", "fault", "fault", CommandModal,
                       [] { throw std::runtime_error("no such point"); });
    host.Type("fault", "note");
    // That the next command runs shows that the exception ended one command, not the loop.
    EXPECT_EQ(story, "note ");
    EXPECT_NE(host.Output().find("fault failed: no such point"), std::string::npos);
    EXPECT_EQ(GetDocumentManager().curDocument()->lockMode(), DocumentLockMode::NotLocked);
}

TEST_F(Commands, TellReactors) {
    struct Reactor : AcEditorReactor {
        void commandWillStart(const std::string& name) override { story += "<" + name; }
        void commandEnded(const std::string& name) override { story += name + "> "; }
        void commandCancelled(const std::string& name) override { story += name + "! "; }
        void drawingOpened() override { story += "opened "; }
        void drawingClosing() override { story += "closing "; }
    };
    // Takes the other one away while both are told.
    struct Jealous : AcEditorReactor {
        // Changes the list of reactors while it is being walked. The one removed comes later in it
        // and must no longer be told, or "closing" would stand in the story twice.
        void drawingClosing() override { FindHostService<AcEditor>("AcEditor")->removeReactor(other); }
        AcEditorReactor* other = nullptr;
    };
    Reactor reactor, removed;
    Jealous jealous;
    jealous.other = &removed;
    AcEditor& editor = *FindHostService<AcEditor>("AcEditor");
    for (AcEditorReactor* each : std::initializer_list<AcEditorReactor*>{&reactor, &jealous, &removed})
        editor.addReactor(each);
    host.OpenNewDrawing();
    editor.removeReactor(&jealous);
    // The local name is typed, but reactors are told the global one.
    host.Type("zapis", "points");
    EXPECT_EQ(story, "closing opened <notenote note> <pointscancelled points! ");
    // The reactors are locals and the host outlives them, so those still registered have to be
    // taken out before the test returns.
    editor.removeReactor(&reactor);
}

}  // namespace
