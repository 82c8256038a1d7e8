/*
 * Drives the cross-section commands through scripted answers and checks what they leave behind in
 * the road and the drawing. The main test plays a table of dialogues, stopping each one at every
 * question in turn, and compares the state before and after each run. The other tests cover
 * dialogues ended with Enter and sections added along the axis. Each test starts from a fixture
 * that registers the commands and draws the cross-sections, so that picks have something to hit.
 */
#include "xsedit/SectionCommands.h"

#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/commands/Commands.h"
#include "terrain/drawing/EntityLinks.h"
#include "tests/SameLine.h"
#include "tests/xsedit/WalledSection.h"
#include "xsection/elements/ElementDrawing.h"

namespace {

class SectionCommands : public testing::Test, protected WalledSection {
protected:
    // The WalledSection base is already built when this body runs, so Road() can be used here. The
    // sections must be drawn before a test picks points on them.
    SectionCommands() {
        RegisterPpCommands();
        Road().DrawOsPrecni();
    }

    AcDbObjectId DrawTerrainPoint() {
        AcDbPoint mark({43, -12, 100});  // on the level ground, which it leaves as it is
        // The extended data ties the point to this drawing's project and to the road's default
        // surface, which a bare AcDbPoint would lack. It is attached before the point is added to
        // the drawing.
        mark.setXData(BuildTockaXData(GetProjectIndexOrAdd(GetZeminApp()->GetDatabase().GetName()),
                                      SurveyPoint(mark.position()), Road().GetDefaultPovrsinaId()));
        return Add(mark);
    }
};

TEST_F(SectionCommands, LeaveNoTraceWhenGivenUpOrGivenAWrongPick) {
    // The circle is a real entity but carries no such data, so it serves below as the wrong pick.
    const AcDbObjectId foreign = Add(AcDbCircle({500, 500, 0}, 1)), surveyed = DrawTerrainPoint();
    const AcDbObjectId shape = DrawPolyline({{21, 101}, {21, 104}, {23, 104}});
    const AcDbObjectId addition = DrawPolyline({{16, 102.5}, {18, 104}});
    const AcGePoint3d wall = Wall(), foot = Wall(1), crown = Wall(2), end = Wall(3), free = At(40, 25, 105);
    const AcGePoint3d ground = At(40, 12.5, 100), otherSection = At(20, 12.5, 100);
    TypeId("NOV");

    // The answers lead to the command's last question. `picks` has a letter for each question: 'e' where it
    // asks for an entity, 'd' for a dialog. An answer that fits no question fails the test.
    const struct {
        const char* command;
        std::deque<UserInput> answers;
        // picks[n] describes the question reached after n answers, so a string is one longer than
        // its answers: {"List", wall} goes with "-ed", a keyword, then an entity, then a dialog. A
        // command that asks nothing has an empty string.
        std::string_view picks;
    } dialogues[] = {
        {"RuViPrProfilAdd", {"_Stacionaza"}, "--"},
        {"RuViPpDraw", {"Erase"}, "ee"},
        {"RuViPpDraw", {OnAxis(100)}, "e-"},
        {"RuViPpDelete", {}, "e"},
        {"RuViPpNovaTt", {surveyed, ""}, "e-e"},
        {"RuViPpBrisiTt", {surveyed, ""}, "e-e"},
        {"RuViPrPrAddElem", {"New", wall, "NOV", "Yes", wall, crown, free}, "-e--ee--"},
        {"RuViPrPrAddElem", {"Delete", "List", wall}, "-eed"},
        {"RuViPrPrAddElem", {"List", wall}, "-ed"},
        {"RuViPrPrDeleteElem", {}, "e"},
        {"RuViPrPrDeleteElem", {wall}, "e-"},
        {"RuViPpEditPovrsina", {"New", wall, "NOV", foot, crown, end, "_Koncaj"}, "-e-eeee-"},
        {"RuViPpEditPovrsina", {"Edit"}, "-e"},
        {"RuViPpEditPovrsina", {"Delete", "List", wall}, "-eed"},
        {"RuViPpEditElemPoint", {wall, foot, free}, "ee--"},
        {"RuViPpEditElemPoint", {wall, "List"}, "eed"},
        {"RuViPpEditElemPoint", {wall, "Delete", end}, "eee-"},
        {"RuViPpEditElemPoint", {wall, "Insert", end}, "eee-"},
        {"RuViPpEditElemPoint", {wall, "Append"}, "ee-"},
        {"RuViPpEditHecrasExportPoints", {wall}, "ee"},
        {"RuViPpMaskTrupLine", {"Element", wall}, "eee"},
        {"RuViPpMaskTrupLineVP", {wall}, "ee"},
        {"RuViPpMaskVisinskaSituacija", {wall}, "ee"},
        {"RuViPpMaskTabelaPodPp", {}, ""},
        {"RuViPpPovrsinaMasaOdDoTotal", {wall, otherSection}, "eed"},
        {"RuViPpTrimExtendElem", {"Trim", wall, ground, ""}, "-eeee"},
        {"RuViPpTrimExtendElem", {"Extend", wall, ground, ""}, "-eeee"},
        {"RuViPpSrafure", {"New", wall, wall, crown, wall}, "-eeeee"},
        {"RuViPpKarakteristicni", {wall}, "ed"},
        {"RuViPpSnimiElemente", {wall, ""}, "e-d"},
        {"RuViPpNovFromPoly", {wall, shape, "NOV"}, "ee--"},
        {"RuViPpUpdateFromPoly", {wall}, "e-"},
        {"RuViPpZamenjavaFromPoly", {shape, wall}, "ee-"},
        {"RuViPpDopolniFromPoly", {addition, wall}, "ee-"},
        {"RuViPpZamenjajTipTocke", {wall, end, "Vector", wall, foot}, "ee-ee-"},
        {"RuViPpDimenzije", {wall, "Add", wall, foot, wall, crown, free}, "e-eeee--"},
        {"RuViPpBlock", {wall, "Add", wall, crown}, "e-eed"},
        {"RuViPpBlockKota", {wall, "Add", wall, crown, "", "Rightabove"}, "e-eee--"},
        {"RuViPpBlockNaklon", {"Add", wall, end, crown}, "-eee-"},
        {"RuViPpBlockPovrsine", {"Add"}, "-e"},
        {"RuViPpObjectCopy", {wall, "", "Range", otherSection}, "eeeee"},
    };

    // These totals reveal anything added or removed, but not a moved vertex, which is why the
    // wall's points are compared separately.
    const auto counts = [this] {
        return std::tuple(All().size(), Road().GetPrProfilDefSeznam().GetCount(),
                          Profile(40).GetFirstTmpl().GetElements().GetCount(),
                          Road().GetPrElemTipMap().GetLastNumber());
    };
    const AcGePoint2dArray wallBefore = Points(40, "ZID");
    for (const auto& [command, answers, picks] : dialogues) {
        // The upper bound is inclusive, so the last round gives all the answers and stops at the
        // final question. For "-eed" the four rounds make 1 + 3 + 3 + 1 = 8 runs.
        for (std::size_t given = 0; given <= answers.size(); ++given) {
            // With no more answers, this question and all later ones are cancelled.
            std::vector<std::deque<UserInput>> endings{{}};
            // A dialog takes an explicit cancel, which replaces the empty ending. The size check
            // keeps an empty string from being indexed.
            if (given < picks.size() && picks[given] == 'd') endings = {{"@cancel"}};
            // An entity question is tried three ways: cancelled, with a pick that hits nothing,
            // and with the foreign circle.
            if (given < picks.size() && picks[given] == 'e')
                endings.insert(endings.end(), {{Nowhere()}, {foreign}});
            for (const std::deque<UserInput>& ending : endings) {
                std::deque<UserInput> lines{command};
                lines.insert(lines.end(), answers.begin(), answers.begin() + given);
                lines.insert(lines.end(), ending.begin(), ending.end());
                const auto before = counts();
                // Cleared before each run, because the fixture or an earlier dialogue may have set
                // the flag. If it is set afterwards, this run did it.
                Road().SetModified(false);
                Ask([] {}, lines);  // the command follows one that asks nothing

                // All runs share the same checks, so a failure needs the command, the number of
                // answers and the printed output to be traced.
                SCOPED_TRACE(std::string(command) + " after " + std::to_string(given) +
                             " answers:" + Output());
                EXPECT_FALSE(Road().IsModified());
                EXPECT_EQ(counts(), before);
                EXPECT_TRUE(Markers().empty());
                // This stops the test at the first difference, because wallBefore is taken only
                // once and a changed wall would fail every later run too. The totals are taken
                // afresh each time, so those checks can carry on.
                ASSERT_TRUE(SameLine(Points(40, "ZID"), wallBefore));
                // Later dialogues pick these entities again, so losing one would spoil their
                // answers.
                for (const AcDbObjectId& own : {foreign, surveyed, shape, addition})
                    ASSERT_TRUE(Opened<AcDbEntity>(own));
            }
        }
    }
}

TEST_F(SectionCommands, EndWithEnterAtTheirMenus) {
    for (const char* command : {"RuViPrPrAddElem", "RuViPpEditPovrsina", "RuViPpTrimExtendElem",
                                "RuViPpSrafure", "RuViPpBlockNaklon", "RuViPpBlockPovrsine"}) {
        Type(command, "");
        EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Done) << command;
    }
    // Here a wall pick comes before the menu, so Enter is the second answer.
    Type("RuViPpDimenzije", Wall(), "");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Done);
    // Enter is given one level deeper, where the table above answers "NOV", and must still count
    // as done rather than cancelled.
    Type("RuViPrPrAddElem", "New", Wall(), "");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Done);
}

// Four sections are requested and two are expected. The pick at (33, 900) lies far to the side yet
// gives station 33, and 47.5 is typed. Neither 250 nor 40 may add to the count; station 40 already
// has a section.
TEST_F(SectionCommands, AddSectionsNearestToAPickAndAtAStationOnTheAxis) {
    const int count = Road().GetPrProfilDefSeznam().GetCount();
    Type("RuViPrProfilAdd", AcGePoint3d(33, 900, 0), "_Stacionaza", "250", "_Stacionaza", "47.5",
         "_Stacionaza", "40");
    EXPECT_TRUE(HasPrinted(LoadRuviString(3991)));
    EXPECT_EQ(Road().GetPrProfilDefSeznam().GetCount(), count + 2);
    // The count shows only how many were added; these lookups show that they are the right two.
    EXPECT_NO_THROW(SectionAt(33));
    EXPECT_NO_THROW(SectionAt(47.5));
}

}  // namespace
