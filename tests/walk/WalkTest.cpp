// Walks through the whole program by chance. RUVI_WALKS=100-200 takes those seeds in place of the usual few;
// with RUVI_TRACE set, all that happens is printed.

#include "platform/editor/Commands.h"
#include "platform/editor/Picking.h"
#include "road/ui/commands/CommandObject.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/walk/RandomUser.h"
#include "tests/walk/Site.h"

namespace {

auto Seeds() {
    int first = 1, last = 3;
    if (const char* range = std::getenv("RUVI_WALKS")) std::sscanf(range, "%d-%d", &first, &last);
    return testing::Range(first, last + 1);
}

// All but the counter of ids, which every passing copy of an object raises.
std::string SavedContents() {
    RecordWriter out;
    for (const c_RuMnDesignProject& project : GetCurrentWorkspace()->GetProjects().Items()) project.Save(out);
    GetZeminApp()->WriteBody(out);
    return out.Data();
}

// A pick far away makes a road that is right, but too long for a test to go on with.
bool HasGoneAstray() {
    if (EntitiesInDrawingOrder().size() > 30000) return true;
    return std::ranges::any_of(GetCurrentWorkspace()->GetAllObjects(),
                               [](c_RuMnDesignObject* object) { return object->GetOsEndStac() > 3000; });
}

class Walk : public Site, public testing::WithParamInterface<int> {
protected:
    void Wander(int answers) {
        auto user = std::make_unique<RandomUser>(dice, std::getenv("RUVI_TRACE") != nullptr);
        user->Allow(answers, HasGoneAstray);
        auto sourceBefore = SetInputSource(std::move(user));
        auto dialogsBefore = SetUserDialogs(std::make_unique<RandomDialogs>(dice));
        while (RunNextCommand()) EXPECT_NE(GetLastCommandEnd(), CommandEnd::Failed);
        SetInputSource(std::move(sourceBefore));
        SetUserDialogs(std::move(dialogsBefore));
    }

    void SaveAndReopen() {
        const c_Ruvi_ResourceOverride resources;
        const std::string path = folder / "walk.ruw";
        ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile(path));
        const std::string saved = SavedContents();
        host.AnswerFile(path);
        host.Type("RuViOpenWorkspace");
        ASSERT_EQ(host.Messages(), std::vector<std::string>());
        const std::string read = SavedContents();
        const auto differs = std::ranges::mismatch(saved, read).in1 - saved.begin();
        ASSERT_TRUE(read == saved) << "from byte " << differs << " of " << saved.size();
    }

    void StartAnew() {
        host.OpenNewDrawing();
        host.AnswerFile(folder / "start.ruw");
        host.Type("RuViOpenWorkspace");
        DrawEverything();
    }

    void TearDown() override { alarm(0); }

    Dice dice{static_cast<unsigned>(GetParam())};
};

TEST_P(Walk, LeavesAWorkspaceThatComesBackFromItsFile) {
    constexpr int Rounds = 4, AnswersARound = 400;
    ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile(folder / "start.ruw"));
    for (int round = 0; round < Rounds && !HasFailure(); ++round) {
        if (HasGoneAstray() || GetCurrentWorkspace()->GetAllObjects().empty()) StartAnew();
        const std::vector<c_RuMnDesignObject*> objects = GetCurrentWorkspace()->GetAllObjects();
        host.Type("ruvi");
        SetCommandDesignObject(dice.Any(objects));
        Wander(AnswersARound);
        SaveAndReopen();
    }
}

INSTANTIATE_TEST_SUITE_P(, Walk, Seeds(), testing::PrintToStringParamName());

}  // namespace
