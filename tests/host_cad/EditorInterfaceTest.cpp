/*
 * Asks the editor interface questions that a test host answers, and sends commands through it. The
 * checks cover the state around an answer: which resource library is current afterwards, which
 * status and input a pick leaves behind, and when a sent command runs. The editor is one shared
 * object, while each test sets up a host of its own.
 */
#include "host/prompts/EditorInterface.h"

#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/commands/Commands.h"
#include "platform/os/ResourceModule.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

c_AcadEditorInt& editor = GetEditorInterface();

class EmptyLibrary : public ResourceModule {
    bool LoadText(unsigned, std::string&) const override { return false; }
    std::string LoadFile(std::string_view) const override { return {}; }
};

TEST(EditorInterface, AQuestionKeepsTheCommandsLanguageLibrary) {
    TestHost host;
    const EmptyLibrary own;
    // Static, so that the lambda below can name it without capturing anything.
    static const EmptyLibrary other;
    // What a palette does while the user thinks about the answer.
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", "other", "other", CommandTransparent, [] { SetCurrentResources(&other); });

    // If a library was current before the question, it is current again afterwards, although the
    // command typed in between has set another one. If there was none, nothing is put back and the
    // command's library stays.
    for (const ResourceModule* before : {static_cast<const ResourceModule*>(&own), {}}) {
        SetCurrentResources(before);
        double distance = 0;
        host.Ask([&] { EXPECT_EQ(editor.GetDist(nullptr, "", distance), RTNORM); }, "'other", "2.5");
        EXPECT_EQ(distance, 2.5);
        EXPECT_EQ(GetCurrentResources(), before ? before : &other);
    }
    SetCurrentResources(nullptr);
}

TEST(EditorInterface, PicksAnEntityOfExactlyOneClass) {
    TestHost host;
    const AcDbObjectId old = host.Add(AcDb2dPolyline());
    const AcDbObjectId spatial = host.Add(AcDb3dPolyline());
    struct Case {
        UserInput answer;
        AcDbObjectId picked;
        int status;
        const char* input;
    };
    // An entity of another class gives a null id, yet the status is still RTNORM, so callers have
    // to look at both. The short form "n" is reported as the full keyword "New". Other text counts
    // as a keyword too and ends at the space, so "road 7" leaves "road".
    const Case cases[] = {
        {old, old, RTNORM, ""},          {spatial, {}, RTNORM, ""},         {"", {}, RTNONE, ""},
        {TestHost::Esc, {}, RTCAN, ""},  {AcDbObjectId(), {}, RTERROR, ""}, {"n", {}, RTKWORD, "New"},
        {"road 7", {}, RTKWORD, "road"},
    };
    for (const auto& [answer, picked, status, input] : cases) {
        int found = 0;
        std::string text;
        host.Ask(
            [&] {
                EXPECT_EQ(editor.PickEntityOfClass("\nPick:", AcDb2dPolyline::desc(), "New", &found), picked);
                editor.GetInput(text);
            },
            answer);
        EXPECT_EQ(found, status) << answer.text;
        EXPECT_EQ(text, input);
    }
    host.Ask([&] { EXPECT_EQ(editor.PickEntityOfClass("\nPick:"), spatial); }, spatial);
}

TEST(EditorInterface, AButtonsCommandRunsWhenItsHandlerHasReturned) {
    TestHost host;
    host.Ask([] {
        // The two calls report success in opposite ways: 0 from this one, 1 from the next. Without
        // a drawing it is the other way round.
        EXPECT_EQ(editor.SendCommandToDocument("zoom e\n", true), 0);
        EXPECT_EQ(editor.SendCommandString("erase\n"), 1);
        editor.Prompt("handled");
    });
    const std::string output = host.Output();
    EXPECT_LT(output.find("handled"), output.find("zoom"));
    EXPECT_LT(output.find("zoom"), output.find("erase"));

    GetDocumentManager().closeDrawing();
    EXPECT_NE(editor.SendCommandToDocument("zoom e\n", true), 0);
    EXPECT_EQ(editor.SendCommandString("erase\n"), 0);
}

}  // namespace
