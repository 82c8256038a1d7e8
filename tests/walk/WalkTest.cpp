// Walks through the whole program by chance. RUVI_WALKS=100-200 takes those seeds in place of the usual few;
// with RUVI_TRACE set, all that happens is printed.

#include "alignment/undo/UndoManager.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/view/Picking.h"
#include "road/ui/commands/CommandObject.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/TestPicture.h"
#include "tests/TestSite.h"
#include "tests/walk/DrawingOwners.h"
#include "tests/walk/Inventory.h"
#include "tests/walk/RandomLines.h"
#include "tests/walk/RandomUser.h"
#include "tests/walk/Site.h"
#include "tests/walk/UndoWatch.h"
#include "tests/walk/WorkLimit.h"

namespace {

// The range includes both ends. If only one number is given, sscanf leaves the other at its
// default: RUVI_WALKS=2 walks seeds 2 and 3.
struct Seeds {
    int first = 1, last = 3;
    Seeds() {
        if (const char* range = std::getenv("RUVI_WALKS")) std::sscanf(range, "%d-%d", &first, &last);
    }
};

// All but the counter of ids, which every passing copy of an object raises.
std::string SavedContents() {
    // Writes to memory, projects first and then the terrain, so that two states can be compared
    // byte by byte.
    RecordWriter out;
    for (const c_RuMnDesignProject& project : GetCurrentWorkspace()->GetProjects().Items()) project.Save(out);
    GetZeminApp()->WriteBody(out);
    return out.Data();
}

// A pick far away makes a road that is right, but too long for a test to go on with.
bool HasGoneAstray() {
    if (EntitiesInDrawingOrder().size() > 30000) return true;
    // Written as a negation so that an end station that is NaN counts as astray too; a plain >
    // would let it pass.
    return std::ranges::any_of(GetCurrentWorkspace()->GetAllObjects(),
                               [](c_RuMnDesignObject* object) { return !(object->GetOsEndStac() <= 3000); });
}

// What tours and walks share: wandering with random answers, and the round trips through undo and
// files after it. The same dice serve the user and the dialogs, so a seed settles both.
class WalkedSite : public Site {
protected:
    explicit WalkedSite(int seed) : dice(seed) {
        // The design of Site is complete here, but what a derived constructor adds is not yet
        // there. StartAnew therefore brings back a workspace without the second track of Walk.
        EXPECT_TRUE(GetCurrentWorkspace()->SaveToFile(folder / "start.ruw"));
    }

    // Puts a random user and random dialogs in place of the present ones, runs commands until
    // there are no more, and puts the former ones back. No command may end as failed.
    void Wander(int answersLeft, const std::vector<std::string>& task = {},
                Palettes palettes = Palettes::Used) {
        auto user = std::make_unique<RandomUser>(dice, std::getenv("RUVI_TRACE") != nullptr, palettes);
        user->Allow(answersLeft, HasGoneAstray);
        user->DoOnly(task);
        // The user's callback holds a reference to this local. The former input source must
        // therefore be back in place before the function returns.
        UndoWatch undo;
        user->ShowBetweenCommands([&] { undo.Check(); });
        auto sourceBefore = SetInputSource(std::move(user));
        auto dialogs = std::make_unique<RandomDialogs>(dice);
        // The reference is taken before the pointer is moved away, since the loop still has to ask
        // the dialogs whether a workspace was opened.
        RandomDialogs& answers = *dialogs;
        auto dialogsBefore = SetUserDialogs(std::move(dialogs));
        while (RunNextCommand()) {
            EXPECT_NE(GetLastCommandEnd(), CommandEnd::Failed);
            // A workspace doesn't know what is drawn of its later or earlier states.
            if (answers.TakeOpened()) host.OpenNewDrawing();
        }
        SetInputSource(std::move(sourceBefore));
        SetUserDialogs(std::move(dialogsBefore));
    }

    void SaveAndReopen() {
        const c_Ruvi_ResourceOverride resources;
        const std::string path = folder / "walk.ruw";
        ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile(path));
        // Taken before the file is opened, as that replaces the workspace in memory.
        const std::string saved = SavedContents();
        host.AnswerFile(path);
        host.Type("RuViOpenWorkspace");
        ASSERT_EQ(host.Messages(), std::vector<std::string>());
        const std::string read = SavedContents();
        // Used only for the message. If one text is the beginning of the other, this is the length
        // of the shorter.
        const auto differs = std::ranges::mismatch(saved, read).in1 - saved.begin();
        // Compared inside ASSERT_TRUE, so that a failure prints the position and not both contents
        // in full.
        ASSERT_TRUE(read == saved) << "from byte " << differs << " of " << saved.size();
    }

    // Back over the last steps and forth again: each time the drawing is as it was then.
    void UndoAndRedo() {
        constexpr std::size_t Steps = 3;
        const auto look = [&] { return TakePicture(host.All(), LabelTexts::Included); };
        UndoJournal& journal = host.Database().undoJournal();
        std::vector<Picture> seen{look()};
        // The list starts with the present state, so it may grow to four pictures for three steps
        // back. A shorter journal ends the loop earlier.
        while (seen.size() <= Steps && journal.undo()) {
            EXPECT_EQ(FindStrayEntities(), "") << "after undo";
            seen.push_back(look());
        }
        // The last picture shows the state that the drawing is in now, so it is dropped before the
        // first redo. After three steps back, the redoes are compared with the pictures at index
        // 2, 1 and 0.
        for (seen.pop_back(); !seen.empty(); seen.pop_back()) {
            EXPECT_TRUE(journal.redo());
            EXPECT_EQ(Differences(look(), seen.back()), "") << "done again";
        }
    }

    void SaveAndReopenDrawing() {
        const auto look = [&] { return TakePicture(host.All(), LabelTexts::Included); };
        const Picture saved = look();
        const auto isFar = [](const auto& entity) { return entity.first.find("far ") != std::string::npos; };
        if (std::ranges::any_of(saved, isFar)) return;  // a file doesn't hold infinite coordinates
        std::string error;
        ASSERT_TRUE(GetDocumentManager().saveDrawing(folder / "walk.dxf", error)) << error;
        ASSERT_TRUE(GetDocumentManager().openDrawing(folder / "walk.dxf", error)) << error;
        EXPECT_EQ(Differences(look(), saved), "") << "of the drawing";
        EXPECT_EQ(FindStrayEntities(), "") << "in the drawing's file";
    }

    // Of the workspace as it is now, whatever was drawn before.
    Picture DrawAnew() {
        host.OpenNewDrawing();
        DrawEverything();
        return TakePicture(host.All(), LabelTexts::Apart);
    }

    void OpenFirstWorkspace() {
        // The answer is left ready before the command that asks for the file.
        host.AnswerFile(folder / "start.ruw");
        host.Type("RuViOpenWorkspace", "ruvi", "zemin");
    }

    void StartAnew() {
        host.OpenNewDrawing();
        OpenFirstWorkspace();
        DrawEverything();
    }

    // A timer still running at the end of a test would go on into the next one and could end the
    // program there.
    void TearDown() override { LimitWork(0); }

    Dice dice;
};

// Leaves nothing out, where a walk goes far: each task begins with the workspace as it was at first.
class Tour : public WalkedSite {
protected:
    Tour() : WalkedSite(Seeds().first) {}

    // Gives one task a few answers, checks that the workspace survives its file, and then returns
    // to the first workspace. The trace names the task in any failure.
    void Visit(const std::vector<std::string>& task) {
        constexpr int MostAnswers = 15;
        SCOPED_TRACE(task.front() + " " + task.back());
        Wander(MostAnswers, task);
        SaveAndReopen();
        // A drawing that is overgrown or empty is of no use to the next task, so it is made anew.
        // Otherwise only the workspace is opened again, which spares drawing everything.
        if (HasGoneAstray() || EntitiesInDrawingOrder().empty()) return StartAnew();
        OpenFirstWorkspace();
    }
};

TEST_F(Tour, OfEveryCommand) {
    const std::string road = "@select workspace #1 #1 #1", river = "@select workspace #1 #1 #3";
    std::vector<std::vector<std::string>> tasks;
    // The tasks are gathered in full before the first one runs, so that no command runs while the
    // command stack is being read. Commands of the group RURG start from the third object, the
    // regulation, and the others from the road.
    for (const auto& command : FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")->commands())
        if (command->group != "CADHOST" && command->group != "TEST")
            tasks.push_back({command->group == "RURG" ? river : road, command->globalName});
    for (const std::vector<std::string>& task : tasks) Visit(task);
}

TEST_F(Tour, OfEveryEntryInThePalettesMenus) {
    // So that the terrain's tree has a row of each kind.
    c_RuTrPovrsina& ground = *GetZeminApp()->GetDefaultPovrsina();
    GetZeminApp()->GetDatabase().AddNiz(ground.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    host.Type("zemin", "@select terrain #1 #1", "@menu 32805");
    // Written over the first file, so that each later visit starts with what was just added to the
    // terrain.
    ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile(folder / "start.ruw"));
    OpenFirstWorkspace();
    for (const char* tree : {"workspace", "terrain"})
        for (const std::vector<std::string>& entry : EveryMenuEntry(tree)) Visit(entry);
}

class Walk : public testing::WithParamInterface<int>, public WalkedSite {
protected:
    Walk() : WalkedSite(GetParam()) {
        AddSecondTrack();
        // Drawn once more because the second track also changes the settings of the first.
        DrawEverything();
    }
};

// Each round wanders and then goes through undo, the workspace file and the drawing file. Later
// rounds thus go on from what was read back.
TEST_P(Walk, LeavesAWorkspaceThatComesBackFromItsFile) {
    constexpr int Rounds = 4, AnswersARound = 400;
    // A failed ASSERT in a helper leaves only that helper, so the loop itself has to look for
    // failures.
    for (int round = 0; round < Rounds && !HasFailure(); ++round) {
        if (HasGoneAstray() || GetCurrentWorkspace()->GetAllObjects().empty()) StartAnew();
        // Fetched after a possible new start, which replaces the objects. The list can't be empty
        // here unless the new start leaves it so, and dice.Any needs something to choose from.
        const std::vector<c_RuMnDesignObject*> objects = GetCurrentWorkspace()->GetAllObjects();
        host.Type("ruvi");
        SetCommandDesignObject(dice.Any(objects));
        Wander(AnswersARound);
        EXPECT_EQ(FindStrayEntities(), "");
        UndoAndRedo();
        SaveAndReopen();
        SaveAndReopenDrawing();
    }
    if (HasGoneAstray()) return;
    // The first picture comes from the workspace in memory and the second from the one read back.
    // Whatever the drawing depends on but the file loses shows as a difference.
    const Picture drawn = DrawAnew();
    SaveAndReopen();
    EXPECT_EQ(Differences(DrawAnew(), drawn), "") << "drawn from the file";
}

TEST_P(Walk, TakesBackEveryStepOfTheEditors) {
    constexpr int Answers = 60;
    c_RuUndoManager& steps = *c_RuUndoManager::GetInstance();
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        if (!ToRoadObject(object)) continue;
        for (const char* editor : {"ruviedplan", "ruviedprofile", "ruos2", "ruvp2"}) {
            SCOPED_TRACE(object->GetName() + " " + editor);
            // Emptied for each editor, so that undoing until nothing is left leads back to the
            // state recorded below and no further.
            steps.Clear();
            const Inventory before = TakeInventory();
            const Picture drawn = TakePictureOfDesigns();
            const int sectionsWithWork = CountSectionsWithWork();
            SetCommandDesignObject(object);
            Wander(Answers, {editor}, Palettes::LeftAlone);
            // Checked before the undoing: an editor may add sections with work, but may not lose
            // one.
            EXPECT_GE(CountSectionsWithWork(), sectionsWithWork);
            host.Ask([&] {
                // Undo does the work in the condition; the loop ends when it has no step left.
                while (steps.Undo()) {
                }
            });
            EXPECT_EQ(FindChanges(before, TakeInventory()), "");
            EXPECT_EQ(Differences(TakePictureOfDesigns(), drawn), "");
        }
    }
}

// Whether Esc stops it or not, and also when the ground has to be triangulated on the way.
TEST_P(Walk, DrawsWithoutATouchOnWhatTheEngineerHasMade) {
    constexpr int Answers = 15;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        for (const char* command : {"ruvidrawos", "ruvidrawoswithtrup", "ruvidrawvp", "ruvios3d",
                                    "RuViDrawProfiliList", "RuViProfiliMaseTotal"}) {
            SCOPED_TRACE(object->GetName() + " " + command);
            SurveyPoint({dice.Between(-40, 240), dice.Between(-40, 240), 102});
            object->MarkChanged();
            // Recorded after the new survey point and the mark, so that these changes by the test
            // itself don't count against the command.
            const Inventory before = TakeInventory();
            const int sectionsWithWork = CountSectionsWithWork();
            SetCommandDesignObject(object);
            Wander(Answers, {command}, Palettes::LeftAlone);
            // Stricter than for the editors: drawing may neither lose nor add a section with work.
            EXPECT_EQ(CountSectionsWithWork(), sectionsWithWork);
            EXPECT_EQ(FindChanges(before, TakeInventory()), "");
        }
    }
}

// testing::Range leaves out its end, hence the 1 added: the default seeds are 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(, Walk, testing::Range(Seeds().first, Seeds().last + 1),
                         testing::PrintToStringParamName());

}  // namespace
