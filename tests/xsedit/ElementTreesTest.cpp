/*
 * Plays the dialogs that show the elements of a cross section as a tree, and checks the rows they
 * show, the choice they leave behind and what they change in the section. A dialog gets a script
 * of steps that run in turn while it is open; a step can be an "@" word or a function that looks
 * at the dialog or the model. Answers to message boxes are queued before the play and used up in
 * order.
 */
#include "tests/SameLine.h"
#include "tests/xsedit/WalledSection.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/trees/ElementDialogs.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

class ElementTrees : public testing::Test, protected WalledSection {
protected:
    // The rows are read by a step that comes before "@cancel", so they're those of the dialog
    // while it is still open.
    std::string Rows(auto&& dialog, const char* tree = "elements") {
        std::string rows;
        Play(
            dialog, [&] { rows = ShownBy(tree); }, "@cancel");
        return rows;
    }
};

TEST_F(ElementTrees, OnlyTheEditorShowsTheAlternativesOfAConditionalPoint) {
    const c_RuMnPrElemPointIf_Condition_ElementExistance both({TypeId("ZID"), TypeId("ZEMIN")}, true);
    auto cap = std::make_unique<c_RuMnPrElement>(TypeId("KAPA"));
    // One point with two alternatives: a reference to point 2 of ZID that needs the condition, and
    // a fixed point that needs none and is listed as "Always".
    cap->AddPoint(FirstOf(If(both, ::At({TypeId("ZID"), 2})), Choice(Fixed(1, 2))));
    Profile(40).AddElement(std::move(cap));
    Redraw();

    const std::string rows = Rows(c_DlgPpEditElements(Profile(40), Element(40, "KAPA")));
    EXPECT_THAT(rows, HasSubstr("Alternative 1 when [ZID Ground surface exists]\tVector\tZID.2"));
    EXPECT_THAT(rows, HasSubstr("Alternative 2 Always\tFixed point"));
    EXPECT_THAT(Rows(c_DlgPpSelectElement(Profile(40))), Not(HasSubstr("Alternative")));
    EXPECT_THAT(Rows(c_DlgPpEditPovrsine(Profile(40))), Not(HasSubstr("ZID")));
}

TEST_F(ElementTrees, ChoosesAPointAnElementOrNothing) {
    // Three separate dialogs, so that what one play chose can't pass for the result of the next.
    c_DlgPpSelectElement point(Profile(40)), element(Profile(40)), nothing(Profile(40));
    Play(point, "@select elements ZID 2", "@ok");
    EXPECT_EQ(point.GetChoice(), PointRef(TypeId("ZID"), 2));
    Play(element, "@select elements ZID", "@ok");
    EXPECT_EQ(element.chosenTypes, c_RuMnPrElemTipIdArray{TypeId("ZID")});
    EXPECT_TRUE(element.chosenPoints.empty());
    Play(nothing, "@ok");
    EXPECT_TRUE(nothing.chosenTypes.empty());
}

// The first press meets Cancel and all three points stay; the second meets No and point 3 goes.
// The "@cancel" that closes the dialog doesn't bring it back, so the deletion doesn't wait for an
// OK.
TEST_F(ElementTrees, DeletesAPointAtOnceUnlessTheQuestionIsCancelled) {
    Answer(MessageAnswer::Cancel);
    Answer(MessageAnswer::No);
    Play(
        c_DlgPpEditElements(Profile(40), nullptr), "@select elements ZID 3", "@press delete",
        [&] { EXPECT_EQ(Points(40, "ZID").size(), 3u); }, "@press delete", "@cancel");
    EXPECT_TRUE(SameLine(Points(40, "ZID"), {{14, 99}, {14, 103}}));
}

TEST_F(ElementTrees, ShowsWhereElementsComeFrom) {
    const auto look = [] {
        EXPECT_THAT(ShownBy("own"), HasSubstr("ZID"));
        EXPECT_THAT(ShownBy("characteristic"), AllOf(HasSubstr("Asphalt surface"), Not(HasSubstr("ZID"))));
    };
    Ask(ElementMenuCommand, "List", Wall(), look, "@cancel");
}

}  // namespace
