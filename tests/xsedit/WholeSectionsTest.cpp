/*
 * Runs the commands that draw, erase, delete and total whole cross sections, and those that add
 * terrain points to a section or take them away, with scripted picks and typed words. A section
 * can be meant by a place on the axis, by something drawn in it or by its name, and much of what
 * is tested is which section such an answer leads to. The outcome is read from the road's list of
 * sections, from the number of area lists in the drawing and from the printed messages. Replies to
 * message boxes are queued with Answer before the command that will ask.
 */
#include "platform/database/entities/Curves.h"
#include "terrain/drawing/EntityLinks.h"
#include "tests/xsedit/WalledSection.h"
#include "xsedit/sections/SectionPicks.h"
#include "xsedit/sections/WholeSections.h"

#include <QApplication>
#include <QWidget>

namespace {

class WholeSections : public testing::Test, protected WalledSection {
protected:
    WholeSections() { Road().DrawOs(false); }

    // Each section that is drawn has one list of its areas.
    std::size_t DrawnCount() const { return OnLayer<AcDbBlockReference>("RUVI_BLOK_POVRSINE").size(); }

    // An entity that belongs to no section. It is a block reference too, but not on the layer that
    // DrawnCount looks at, so it doesn't disturb the count.
    const AcDbObjectId foreign = Add(AcDbBlockReference());
};

TEST_F(WholeSections, AreDrawnWhereTheUserSaysAndErasedTogether) {
    // Three sections are drawn at the start, so this one makes four.
    Ask(DrawSectionCommand, OnAxis(100), AcGePoint3d(2000, 0, 0));
    EXPECT_EQ(DrawnCount(), 4u);
    Ask(DrawSectionCommand, OnAxis(120), Esc);
    EXPECT_FALSE(HasPrinted("no cross sections"));

    // A word that isn't an option and an entity of no section change nothing: four are still there
    // at the next question. One pick on a wall then erases them all.
    Ask(DrawSectionCommand, "anything", "Erase", foreign, Look([&] { EXPECT_EQ(DrawnCount(), 4u); }, {}),  //
        "Erase", Wall(), Esc);
    EXPECT_EQ(DrawnCount(), 0u);
    EXPECT_TRUE(Road().GetPrecniToRedrawList().empty());
}

TEST_F(WholeSections, AreDeletedByTheirLineOrByAnElement) {
    const int count = Road().GetPrProfilDefSeznam().GetCount();
    Ask(DeleteSectionCommand, foreign);
    EXPECT_TRUE(HasPrinted(LoadRuviString(136)));
    // Cancel must leave the section in place, and the message must have named the right one: with
    // a section every 20 m from 0, that at 60 is the fourth, P4.
    Answer(MessageAnswer::Cancel);
    Ask(DeleteSectionCommand, OnAxis(60));
    EXPECT_NE(Messages().back().find("P4 (0+060.000)"), std::string::npos) << Messages().back();
    EXPECT_EQ(Road().GetPrProfilDefSeznam().GetCount(), count);
    Answer(MessageAnswer::Ok);
    Ask(DeleteSectionCommand, Wall());
    Answer(MessageAnswer::Ok);
    Ask(DeleteSectionCommand, OnAxis(60));
    EXPECT_EQ(Road().GetPrProfilDefSeznam().GetCount(), count - 2);
    EXPECT_THROW(SectionAt(40), std::out_of_range);
    EXPECT_THROW(SectionAt(60), std::out_of_range);
    // Of the three drawn sections those at 40 and 60 are gone, from the drawing as well as from
    // the list.
    EXPECT_EQ(DrawnCount(), 1u);
}

TEST_F(WholeSections, AreThoseOfTheChosenVariantWhereSeveralLieOverEachOther) {
    c_RuRdRoadObject& variant =
        *RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&RootFolder(), "Varianta"));
    // The variant's axis covers the road's, so the pick at 60 fits a section of either. Only the
    // design object set for the commands decides between them.
    LayAxis(variant.GetOs(), {{0, 0}, {200, 0}});
    variant.GetPrProfilDefSeznam().SetInterval(20);
    SetCommandDesignObject(&variant);
    const int count = Road().GetPrProfilDefSeznam().GetCount();
    const int ofVariant = variant.GetPrProfilDefSeznam().GetCount();
    Answer(MessageAnswer::Ok);
    Ask(DeleteSectionCommand, OnAxis(60));
    EXPECT_EQ(variant.GetPrProfilDefSeznam().GetCount(), ofVariant - 1);
    EXPECT_EQ(Road().GetPrProfilDefSeznam().GetCount(), count);
}

// Two days' profiles, both numbered from 1. The second day has no section 7.
TEST_F(WholeSections, OfTheSameSurveyAreMeantWhereSeveralHaveTheTypedName) {
    for (const auto& [stac, name] :
         {std::pair(20, "3"), {60, "6"}, {80, "7"}, {120, "3"}, {140, "4"}, {160, "6"}})
        SectionAt(stac).SetName(name);
    SetCommandDesignObject(&Road());
    // The pick at 40 is a second answer, used only when the name alone doesn't settle the section.
    // A result of 40 therefore means that the user was asked again. A `beside` of 0 stands for no
    // neighbour.
    const auto expectAsked = [&](const char* name, double beside, double expected) {
        c_RuMnPrProfilDef* section = nullptr;
        std::string found;
        Ask([&] { PickPrProfilDef(section, found, beside > 0 ? &SectionAt(beside) : nullptr); }, name,
            OnAxis(40));
        EXPECT_EQ(section, &SectionAt(expected)) << name << " beside " << beside << Output();
    };
    expectAsked("3", 120, 120);
    // The neighbour at 120 is the second 3, so the second 6, at 160, is meant; beside 20, the
    // first 3, it is the one at 60.
    expectAsked("6", 120, 160);
    expectAsked("6", 20, 60);
    expectAsked("3", 160, 120);
    // Only one section is called 7, so it is found even from the other day's profiles.
    expectAsked("7", 120, 80);
    // The name 4 occurs once and doesn't tell which day is meant, so the two sections called 6
    // stay undecided.
    expectAsked("6", 140, 40);
    EXPECT_TRUE(HasPrinted("have the name 6: 2, the first two at 0+060.000 and 0+160.000.")) << Output();
    expectAsked("6", 0, 40);
}

TEST_F(WholeSections, AreFoundByAnElementThatTheLastCalculationLeftOut) {
    // The pick is prepared while the section still has the slope. Afterwards the drawing shows an
    // element that the calculated section lacks.
    const UserInput slope = Pick(40, "BREZINA_NASIP_DESNO");
    Profile(40).GetElements().RemoveElement(TypeId("BREZINA_NASIP_DESNO"));
    // Cleared so that the last check can see the deletion itself mark the road as modified.
    Road().SetModified(false);
    Answer(MessageAnswer::Ok);
    Ask(DeleteSectionCommand, slope);
    EXPECT_THROW(SectionAt(40), std::out_of_range);
    EXPECT_TRUE(Road().IsModified());
}

TEST_F(WholeSections, OfAnEarlierSessionStayWhenAnotherIsDrawn) {
    // With this list empty, the three sections in the drawing look like ones that the running
    // session didn't draw.
    Road().GetPrecniToRedrawList().clear();
    Ask(DrawSectionCommand, OnAxis(100), AcGePoint3d(2000, 0, 0));
    EXPECT_EQ(DrawnCount(), 4u);
}

TEST_F(WholeSections, TakeAndLoseTerrainPoints) {
    const c_RuTrTockaId point = SurveyPoint({43, -12, 101});
    AcDbPoint mark({43, -12, 101});
    // The link in the extended data is what ties the drawn mark to the survey point; the commands
    // are given the mark, not the point.
    mark.setXData(BuildTockaXData(GetProjectIndexOrAdd(GetZeminApp()->GetDatabase().GetName()), point,
                                  Road().GetDefaultPovrsinaId()));
    const AcDbObjectId drawn = Add(mark);

    // An empty selection ends the command before it asks for a section. In the next call there are
    // points, but the pick is no section, and that must fail as well.
    Ask([] { EXPECT_FALSE(AddTerrainPointsCommand()); }, "");
    EXPECT_FALSE(HasPrinted("cross section"));
    Ask([] { EXPECT_FALSE(AddTerrainPointsCommand()); }, drawn, "", foreign);
    Ask(AddTerrainPointsCommand, drawn, "", OnAxis(40));
    EXPECT_TRUE(SectionAt(40).GetTerrainPoints().Contains(point));
    // Taking the point from the section at 60, which doesn't have it, must not touch the one at
    // 40.
    Ask(RemoveTerrainPointsCommand, drawn, "", OnAxis(60));
    EXPECT_TRUE(SectionAt(40).GetTerrainPoints().Contains(point));
    Ask(RemoveTerrainPointsCommand, drawn, "", OnAxis(40));
    EXPECT_FALSE(SectionAt(40).GetTerrainPoints().Contains(point));
}

TEST_F(WholeSections, TotalsAreThoseBetweenTheTwo) {
    QString title;
    const auto firstTotal = [&](double from, double to) {
        std::string shown;
        // Runs while the dialog is open, as there is no active modal window to ask once OK has
        // closed it.
        const auto look = [&] {
            shown = ShownBy("rows");
            title = QApplication::activeModalWidget()->windowTitle();
        };
        Ask(TotalsBetweenCommand, OnAxis(from), OnAxis(to), look, "@ok");
        // Skips the first line and then the first column of the second: from "a\tb\nc\t12.5\td" it
        // reads 12.5, and stod stops at the next tab.
        return std::stod(shown.substr(shown.find('\t', shown.find('\n')) + 1));
    };
    const double one = firstTotal(20, 40);
    EXPECT_GT(one, 0);
    // 60 m hold three times the quantity of 20 m. The sections are picked in falling order, yet
    // the title names the lower station first.
    EXPECT_NEAR(firstTotal(160, 100), 3 * one, 0.05);
    EXPECT_TRUE(title.startsWith("Total quantities from 0+100.000 to 0+160.000: ")) << title.toStdString();
}

TEST_F(WholeSections, GivingUpLeavesNoTrace) {
    // The last answer is never given; it only marks a question to give up at. Here that makes
    // three runs: Esc instead of the typed word, then Esc and a missed pick instead of the wall.
    ExpectNoTraceOfGivingUp(DrawSectionCommand, {"Erase", Wall()});
    ExpectNoTraceOfGivingUp(DeleteSectionCommand, {Wall()});
    ExpectNoTraceOfGivingUp(TotalsBetweenCommand, {OnAxis(20), OnAxis(40)});
}

}  // namespace
