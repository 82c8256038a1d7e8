/*
 * Checks the dialogue that asks for an area: which words it offers, which inputs it asks again
 * for, and what it returns. Choose runs the prompt with the given inputs and leaves the details in
 * request, where ExpectArea and the tests read them. The last window is remembered beyond a
 * request and a drawing, so the order of steps in the first test matters.
 */
#include "host/prompts/AreaSelection.h"

#include "platform/database/entities/Curves.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

class AreaSelection : public testing::Test {
protected:
    // The user's choice, with what he types or picks.
    template <typename... Inputs>
    int Choose(int flags, const Inputs&... inputs) {
        // Starts from a fresh request, so that nothing from an earlier choice can pass for the
        // result of this one.
        request = {};
        request.flags = flags;
        // Stays at -1 if the prompt never returns a choice.
        int choice = -1;
        host.Ask([&] { choice = PromptAreaSelection(request); }, inputs...);
        return choice;
    }
    void ExpectArea(double minX, double minY, double maxX, double maxY) {
        EXPECT_EQ(request.area.minPoint(), AcGePoint2d(minX, minY));
        EXPECT_EQ(request.area.maxPoint(), AcGePoint2d(maxX, maxY));
    }
    // Cuts off what was printed before the first prompt. If there is no prompt, substr throws and
    // the test fails.
    std::string Prompts() const {
        const std::string output = host.Output();
        return output.substr(output.find("\nChoose"));
    }

    TestHost host;
    c_AreaSelection request;
};

constexpr int WithoutAll = AreaWindow | AreaView | AreaObject | AreaPrevious;

// The previous area outlives commands and drawings, so this is one story.
TEST_F(AreaSelection, OffersTheLastWindowAgain) {
    // Nothing is remembered yet, so Enter and the word Previous are both passed over and the
    // corner is asked for again. The corners 9,-2 and 3,4 are then sorted into 3,-2 and 9,4.
    EXPECT_EQ(Choose(AreaWindow | AreaView | AreaPrevious, "", "Previous", "9,-2", "3,4"), AreaWindow);
    ExpectArea(3, -2, 9, 4);
    EXPECT_TRUE(Prompts().starts_with("\nChoose an area, first corner [View] :"));
    EXPECT_TRUE(Prompts().ends_with("\nChoose an area, second corner:"));

    host.OpenNewDrawing();
    // Enter now takes the remembered area. It is reported as a window, so callers need no case of
    // their own for it.
    EXPECT_EQ(Choose(WithoutAll, ""), AreaWindow);
    ExpectArea(3, -2, 9, 4);
    EXPECT_TRUE(Prompts().starts_with("\nChoose an area, first corner [Object/View/Previous] <Previous>:"));
    // Enter at the second corner drops the corner 100,100 and falls back to the remembered area.
    EXPECT_EQ(Choose(WithoutAll, "100,100", ""), AreaWindow) << "Enter at the second corner";
    ExpectArea(3, -2, 9, 4);

    // A caller who takes no windows gets no previous one either.
    EXPECT_EQ(Choose(AreaAll | AreaPrevious, "p", "a"), AreaAll);
}

TEST_F(AreaSelection, LetsTheUserChangeHisMind) {
    const AcDbObjectId circle = host.Add(AcDbCircle({0, 0, 0}, 5));
    // The null id is a pick that hits nothing; the prompt repeats until the circle is picked.
    EXPECT_EQ(Choose(WithoutAll, "o", AcDbObjectId(), circle), AreaObject);
    EXPECT_EQ(request.entity, circle);
    EXPECT_EQ(request.result, AreaCancelled);
    EXPECT_NE(host.Output().find("\nPick an object [Win/View"), std::string::npos);

    // While an object is asked for, a word can still switch to another way of choosing.
    EXPECT_EQ(Choose(WithoutAll, "o", "w", "0,0", "1,1"), AreaWindow);
    EXPECT_EQ(Choose(WithoutAll, "5,5", TestHost::Esc), AreaCancelled);

    // The view is 80 high and 1600 by 800 pixels, so it is 80 * 1600 / 800 = 160 wide. Around
    // 100,50 that gives x from 20 to 180 and y from 10 to 90.
    SetView({{100, 50}, 80, 1600, 800});
    EXPECT_EQ(Choose(WithoutAll, "View"), AreaView);
    ExpectArea(20, 10, 180, 90);
}

TEST_F(AreaSelection, AsksInTheCallersWordsOrForAWordAlone) {
    c_AreaSelection words;
    words.flags = AreaAll | AreaWindow;
    // With mode 0 the word is asked for first, and the corners only after "win". The caller's text
    // replaces the usual one in the corner prompts, where the other word is still offered.
    words.mode = 0;
    words.areaPrompt = "Obmocje risanja";
    int choice = -1;
    host.Ask([&] { choice = PromptAreaSelection(words); }, "win", "0,0", "1,1");
    EXPECT_EQ(choice, AreaWindow);
    EXPECT_NE(host.Output().find("\nChoose [All/Win] :"), std::string::npos);
    EXPECT_NE(host.Output().find("\nObmocje risanja, first corner [All] :"), std::string::npos);
}

}  // namespace
