/*
 * Checks that steps of the undo journal are taken back and done again exactly, and when the
 * journal forgets, frees or refuses. The fixture gives each test a new drawing with one line in
 * it. Do wraps a change in a named step, UndoStep and RedoStep tell whether there was one to go
 * through, and objects are opened afresh through their ids to see the result.
 */
#include "platform/database/Undo.h"

#include "platform/database/Database.h"
#include "platform/database/JobStep.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

class Undo : public testing::Test {
protected:
    AcDbObjectId Add(std::unique_ptr<AcDbEntity> entity) {
        return Opened<AcDbBlockTableRecord>(drawing.modelSpace())->appendEntity(entity);
    }
    void Do(const std::function<void()>& change) {
        drawing.undoJournal().beginStep("change");
        change();
        drawing.undoJournal().endStep();
    }
    bool UndoStep() { return drawing.undoJournal().undo().has_value(); }
    bool RedoStep() { return drawing.undoJournal().redo().has_value(); }

    AcDbDatabase drawing;
    // Its initialiser calls Add, which uses `drawing`, so `drawing` must be declared first. The
    // line is added outside a step and can't be undone.
    AcDbObjectId line = Add(std::make_unique<AcDbLine>(AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 1, 0.1}));
};

// Each case changes something that `seen` reads.
TEST_F(Undo, TakesBackAndDoesAgainEachKindOfChange) {
    const auto openLine = [&] { return Opened<AcDbLine>(line, OpenMode::Write); };
    const AcDbObjectId root = drawing.namedObjectsDictionary();
    const auto store = [&](std::string_view key) {
        std::unique_ptr<AcDbObject> object = std::make_unique<AcDbTableStyle>();
        return Opened<AcDbDictionary>(root, OpenMode::Write)->setAt(key, object);
    };
    const AcDbObjectId stored = store("STYLE");
    const AcDbObjectId layer = drawing.layers().find("0");
    auto filled = std::make_unique<AcDbTable>();
    filled->setSize(3, 2);
    filled->setTextString(2, 1, "before");
    const AcDbObjectId table = Add(std::move(filled));

    struct Case {
        const char* name;
        std::function<void()> change;
        std::function<std::string()> seen;
    };
    const Case cases[] = {
        {"erased", [&] { openLine()->erase(); }, [&] { return std::to_string(bool(openLine())); }},
        {"added and changed",
         [&] {
             Opened<AcDbLine> added(Add(openLine()->clone()), OpenMode::Write);
             added->setColour(3);
         },
         [&] {
             int count = 0;
             // Entities that were erased or taken back can still be listed, so only those that
             // open are counted.
             for (const AcDbObjectId& id : Opened<AcDbBlockTableRecord>(drawing.modelSpace())->entities())
                 count += bool(Opened<AcDbEntity>(id));
             return std::to_string(count);
         }},
        {"moved twice, then erased",
         [&] {
             // One step changes the same object three times. Undo must lead back to x = 0, the
             // state before the first change, not to 1 or 2.
             openLine()->move({1, 0, 0});
             openLine()->move({1, 0, 0});
             openLine()->erase();
         },
         [&] { return openLine() ? std::to_string(openLine()->startPoint().x) : "none"; }},
        {"extended data", [&] { openLine()->setXData(ResultBuffer().add(1001, "App").add(1071, 5)); },
         [&] { return std::to_string(openLine()->xData("App").size()); }},
        {"stored object",
         [&] {
             const Opened<AcDbObject> object(stored, OpenMode::Write);
             object->setXData(ResultBuffer().add(1001, "App").add(1071, 5));
         },
         [&] { return std::to_string(Opened<AcDbObject>(stored)->xData("App").size()); }},
        {"dictionary", [&] { store("style"), store("OTHER"); },
         [&] {
             // The handles show that an object was replaced even where the key stays. Storing
             // \"style\" and asking for \"Style\" also checks that case doesn't matter in keys.
             std::string entries;
             for (const auto& [key, id] : Opened<AcDbDictionary>(root)->entries())
                 entries += key + std::to_string(id.handle());
             return entries + std::to_string(Opened<AcDbDictionary>(root)->getAt("Style").handle());
         }},
        {"layer", [&] { Opened<AcDbLayerTableRecord>(layer, OpenMode::Write)->setHidden(true); },
         [&] { return std::to_string(Opened<AcDbLayerTableRecord>(layer)->isHidden()); }},
        {"table, whose texts stand in its picture",
         [&] { Opened<AcDbTable>(table, OpenMode::Write)->setTextString(2, 1, "after"); },
         [&] { return Opened<AcDbTable>(table)->textString(2, 1); }},
    };
    for (const Case& tried : cases) {
        SCOPED_TRACE(tried.name);
        const std::string before = tried.seen();
        Do(tried.change);
        const std::string after = tried.seen();
        EXPECT_NE(after, before);
        // The second round shows that a step done again can be taken back once more. The modified
        // mark is cleared first, so that undo itself has to set it.
        for (int i = 0; i < 2; ++i) {
            drawing.setModified(false);
            EXPECT_TRUE(UndoStep());
            EXPECT_EQ(tried.seen(), before);
            EXPECT_TRUE(drawing.isModified());
            EXPECT_TRUE(RedoStep());
            EXPECT_EQ(tried.seen(), after);
        }
        EXPECT_TRUE(UndoStep());
        // The preparations were made outside a step, so nothing is left, and the next case starts
        // from the same drawing.
        EXPECT_FALSE(UndoStep());
    }
}

TEST_F(Undo, ANewChangeLeavesNothingToDoAgain) {
    const auto move = [&] { Opened<AcDbLine>(line, OpenMode::Write)->move({1, 0, 0}); };
    Do(move);
    Do(move);
    EXPECT_TRUE(UndoStep());
    // An empty step is not recorded and doesn't clear what can be done again. The line is at x = 1
    // here and goes to 2 with the redo.
    Do([] {});  // a command that only looks
    EXPECT_TRUE(RedoStep());
    EXPECT_TRUE(UndoStep());
    Do(move);
    EXPECT_FALSE(RedoStep());
    EXPECT_TRUE(UndoStep());
    EXPECT_TRUE(UndoStep());
    EXPECT_FALSE(UndoStep());
    EXPECT_EQ(Opened<AcDbLine>(line)->startPoint(), AcGePoint3d());
}

// Two objects under one key would both be saved.
TEST_F(Undo, ReplacesADictionaryEntryThatCameBack) {
    const Opened<AcDbDictionary> dictionary(drawing.namedObjectsDictionary(), OpenMode::Write);
    const auto store = [&] {
        std::unique_ptr<AcDbObject> object = std::make_unique<AcDbTableStyle>();
        dictionary->setAt("STYLE", object);
    };
    store();
    const int entries = dictionary->numEntries();
    Do(store);
    EXPECT_TRUE(UndoStep());
    // The undo has put the first object back under the key. Storing again must replace it, so the
    // count stays the same.
    Do(store);
    EXPECT_EQ(dictionary->numEntries(), entries);
}

// Whoever draws on a layer made by a command that is taken back must not lose it.
TEST_F(Undo, LeavesLayersForWhoeverDrawsOnThem) {
    Do([&] { Opened<AcDbLine>(line, OpenMode::Write)->setLayer("ROAD"); });
    EXPECT_TRUE(UndoStep());
    EXPECT_EQ(Opened<AcDbLine>(line)->layer(), "0");
    EXPECT_TRUE(drawing.layers().has("ROAD"));
}

}  // namespace

TEST_F(Undo, FreesWhatNoStepCanBringBackAndKeepsItsIdFromOpeningAnother) {
    const auto erase = [](const AcDbObjectId& id) { Opened<AcDbEntity>(id, OpenMode::Write)->erase(); };
    const auto addLine = [&] {
        return Add(std::make_unique<AcDbLine>(AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 0, 0}));
    };
    // Counts erased entities too, as long as the drawing still holds them; that is how the test
    // sees what has been freed.
    const auto held = [&] { return Opened<AcDbBlockTableRecord>(drawing.modelSpace())->entities().size(); };
    erase(line);
    AcDbObjectId passing, drawn;
    Do([&] {
        erase(passing = addLine());
        drawing.undoJournal().freeUnreachable();
        drawn = addLine();
    });
    // Two lines are gone: the fixture's, erased outside a step, and `passing`, made and erased
    // within one, so no undo could show either. Its id then has the handle 0 and can't open an
    // object that comes later.
    EXPECT_EQ(held(), 1u);
    EXPECT_FALSE(Opened<AcDbObject>(passing));
    EXPECT_EQ(passing.handle(), 0u);

    for (int redraw = 0; redraw < 300; ++redraw) Do([&] { erase(std::exchange(drawn, addLine())); });
    // Of 300 steps the last 100 are kept, and each holds the line it erased; with the visible one
    // that makes 101.
    EXPECT_EQ(held(), 101u) << "the one that is seen, and one for each step that is kept";
    while (UndoStep()) {
    }
    const AcDbObjectIdArray ids = Opened<AcDbBlockTableRecord>(drawing.modelSpace())->entities();
    EXPECT_EQ(std::ranges::count_if(ids, [](const AcDbObjectId& id) { return bool(Opened<AcDbObject>(id)); }),
              1);
    Do([&] { addLine(); });
    // The new step ends the chance of redo, so the lines held for it are freed. The visible one
    // and the new one remain.
    EXPECT_EQ(held(), 2u) << "what could have been done again";
}

TEST_F(Undo, StopsAtAStepThatChangedAModulesData) {
    AcDbObjectId label, later;
    Do([&] { Add(std::make_unique<AcDbPoint>()); });
    Do([&] {
        drawing.undoJournal().stopHere();
        label = Add(std::make_unique<AcDbPoint>());
    });
    Do([&] { later = Add(std::make_unique<AcDbPoint>()); });
    EXPECT_TRUE(UndoStep());
    // The last step is taken back, but the one that called stopHere is not, and the step before it
    // can't be reached either.
    EXPECT_FALSE(UndoStep());
    EXPECT_EQ(drawing.undoJournal().stoppedAt(), "change");
    EXPECT_TRUE(Opened<AcDbObject>(label));
    EXPECT_FALSE(Opened<AcDbObject>(later));
}

TEST_F(Undo, StopsAlsoWhereAJobDrawsWhatWasChangedBeforeItInTheSameStep) {
    AcDbObjectId drawn;
    for (const bool isStopped : {false, true}) {
        Do([&] { Add(std::make_unique<AcDbPoint>()); });
        Do([&] {
            drawing.undoJournal().stopHere();
            // The job begins after stopHere in the same step, so the stop has to hold for what the
            // job draws as well. In the second round the job is taken back: its point goes, the
            // stop remains.
            JobStep job(drawing, "change");
            drawn = Add(std::make_unique<AcDbPoint>());
            if (isStopped) job.takeBack();
        });
        EXPECT_FALSE(UndoStep());
        EXPECT_EQ(drawing.undoJournal().stoppedAt(), "change");
        EXPECT_EQ(bool(Opened<AcDbObject>(drawn)), !isStopped);
    }
    Do([&] {
        // This step doesn't call stopHere, so it can be undone although earlier ones are blocked.
        // The job needs a name to live until the point is added.
        const JobStep job(drawing, "draw");
        Add(std::make_unique<AcDbPoint>());
    });
    EXPECT_TRUE(UndoStep());
}

TEST_F(Undo, BringsADimensionBackWithThePictureThatItHad) {
    const AcDbObjectId dimension = Add(std::make_unique<AcDbAlignedDimension>());
    UpdatePictures(drawing);
    const AcDbObjectIdArray blocks = drawing.blocks().ids();
    Do([&] { Opened<AcDbEntity>(dimension, OpenMode::Write)->erase(); });
    // Erasing the dimension takes the block of its picture away too.
    EXPECT_NE(drawing.blocks().ids(), blocks);
    ASSERT_TRUE(UndoStep());
    // Had the dimension come back without its picture, this call would make a new block and the
    // ids would differ.
    UpdatePictures(drawing);
    EXPECT_EQ(drawing.blocks().ids(), blocks);
}
