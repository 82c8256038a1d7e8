/*
 * Takes the workspace through what a user does with it: objects are added and moved, changes are
 * noticed, and it is saved, opened and replaced beside a drawing and a terrain. Questions of the
 * program are answered in advance, so Answer and AnswerFile have to come before the step that
 * asks, while Messages and Output keep what the program said. SaveFirst gives the workspace a path
 * and leaves no unsaved changes, and the tests that call it then look at what a further step does.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/undo/UndoManager.h"
#include "design/objects/DrawingGroups.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "model/application/DesignApplication.h"
#include "model/values/FlagList.h"
#include "platform/database/entities/Curves.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/DesignLanguage.h"
#include "tests/design/FilledDesign.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <gtest/gtest.h>

namespace {

class Workspace : public testing::Test {
protected:
    // The answer is needed because a workspace without a path asks for one; later calls of Save go
    // to the same file unasked. ASSERT_TRUE leaves only this function, so the test itself goes on
    // after a failure.
    void SaveFirst() {
        design.AnswerFile(path);
        ASSERT_TRUE(design.Workspace().Save());
    }

    TestDesign design;
    TemporaryFolder folder;
    const std::string path = folder / "cesta.ruw";
};

TEST_F(Workspace, NumbersObjectsFolderByFolderAndProjectByProject) {
    c_RuMnFolderOfObjects* sub = design.Project().AddFolder("Variante");
    auto* inSub = sub->AddObject(std::make_unique<TestDesignObject>(nullptr));
    auto* second = &design.AddObject("Druga");
    auto* other = design.Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Drugi"));
    auto* inOther = other->GetRootFolder().AddObject(std::make_unique<TestDesignObject>(nullptr));
    // It names the root folder as its parent but was never added to it, so it isn't found and its
    // ordinal is 0.
    const TestDesignObject loose(&design.RootFolder());

    const auto ordinal = [&](const c_RuMnDesignObject* object) {
        return design.Workspace().GetObjectOrdinal(object);
    };
    // The objects of a folder come before those of its subfolders: second is 2 and inSub 3, though
    // inSub was added earlier.
    EXPECT_EQ((std::vector{ordinal(&design.Object()), ordinal(second), ordinal(inSub), ordinal(inOther),
                           ordinal(&loose)}),
              (std::vector{1, 2, 3, 4, 0}));

    // Neither an object of another project nor a folder of another project is accepted, so objects
    // stay within their project.
    EXPECT_FALSE(design.Project().MoveObjectToFolder(inOther, sub));
    EXPECT_FALSE(design.Project().MoveObjectToFolder(second, &other->GetRootFolder()));
    EXPECT_TRUE(design.Project().MoveObjectToFolder(second, sub));
    EXPECT_EQ(second->GetParentFolder(), sub);
    // The moved object goes to the end of its new folder: inSub moves up to 2 and second becomes
    // 3.
    EXPECT_EQ(ordinal(second), 3);
}

TEST_F(Workspace, AnObjectInAFolderOfAnotherObjectBelongsToItsProject) {
    // The owner of this folder is an object and not a folder. It counts as a root folder all the
    // same, and the project is found through the owner.
    c_RuMnFolderOfObjects drains(&design.Object());
    auto* drain = drains.AddObject(std::make_unique<TestDesignObject>(&drains));
    EXPECT_TRUE(drains.IsRootFolder());
    EXPECT_EQ(drain->GetProject(), &design.Project());
}

TEST_F(Workspace, ProjectsAreKnownByHexadecimalDigitsAndAZero) {
    const std::string guid = design.Project().GetGuid();
    // 32 hexadecimal digits, as many as a GUID has, and the zero at the end.
    ASSERT_EQ(guid.size(), 33u);
    EXPECT_EQ(guid.find_first_not_of("0123456789ABCDEF"), std::string::npos);
    EXPECT_EQ(guid.back(), '0');
}

TEST_F(Workspace, FoldersNestNoDeeperThanCanBeReadBack) {
    c_RuMnFolderOfObjects* deepest = &design.RootFolder();
    // AddSubFolder gives null when it refuses, and deepest then stays where it is. The filled
    // object goes into the last folder that was accepted, so what lies inside the object has to be
    // readable at that depth too.
    for (int i = 0; i < 100; ++i)
        if (c_RuMnFolderOfObjects* sub = deepest->AddSubFolder("Mapa")) deepest = sub;
    FillEveryMember(*deepest->AddObject(std::make_unique<TestDesignObject>(deepest)));
    SaveFirst();
    EXPECT_TRUE(OpenWorkspace(path));
}

TEST_F(Workspace, OlderThanTheDrawingSaysSoAndGivesNoIdOfItsPicturesAgain) {
    const DesignLanguage language;
    // The classes have to be registered before the drawing can hold objects of them.
    Ruvi_AcListObjects::rxInit();
    Ruvi_AcListProjects::rxInit();
    SaveFirst();
    const TestDesignObject& later = design.AddObject("Obvoznica");
    // Copied now, because the object goes with its workspace below while its picture stays in the
    // drawing.
    const std::uint32_t laterId = later.GetId().GetId();
    // std::cref keeps the list from copying the two objects. Both get a picture, but only the
    // first is in the saved file, so opening it reports 1.
    for (const TestDesignObject& object : {std::cref(design.Object()), std::cref(later)}) {
        DrawingGroupScope picture(object, DrawingGroup::Plan);
        const AcDbObjectId circle = design.Add(AcDbCircle({0, 0, 0}, 5));
        SetXDataObjectLink(*Opened<AcDbEntity>(circle, OpenMode::Write), object);
        picture.Add(circle);
    }
    DeleteCurrentWorkspace();
    ASSERT_TRUE(OpenWorkspace(path));
    EXPECT_TRUE(design.HasPrinted("the drawing shows and this workspace doesn't have: 1."));
    // A greater id means that the new object can't be taken for the owner of the picture that was
    // left behind.
    EXPECT_GT(design.AddObject("Most").GetId().GetId(), laterId);

    design.OpenNewDrawing();
    DeleteCurrentWorkspace();
    ASSERT_TRUE(OpenWorkspace(path));
    // The output is kept from the first opening, where the text was printed once. The first and
    // the last place being the same means that it wasn't printed again.
    EXPECT_EQ(design.Output().find("the drawing shows"), design.Output().rfind("the drawing shows"));
}

TEST_F(Workspace, SaysThatTheDrawingShowsObjectsOfAnother) {
    const DesignLanguage language;
    Ruvi_AcListObjects::rxInit();
    Ruvi_AcListProjects::rxInit();
    SaveFirst();
    // A new workspace starts its ids from 2 again, so the id of an object alone doesn't tell which
    // workspace it came from.
    ASSERT_TRUE(CreateNewWorkspace());
    auto* const project = GetCurrentWorkspace()->AddProject(std::make_unique<c_RuMnDesignProject>("Poskus"));
    const auto* const trial = project->GetRootFolder().AddObject(std::make_unique<TestDesignObject>(nullptr));
    const AcDbObjectId circle = design.Add(AcDbCircle({0, 0, 0}, 5));
    DrawingGroupScope(*trial, DrawingGroup::Plan).Add(circle);
    DeleteCurrentWorkspace();
    ASSERT_TRUE(OpenWorkspace(path));
    EXPECT_TRUE(design.HasPrinted("the drawing shows and this workspace doesn't have: 1."));

    // With its picture erased, the foreign object is no longer shown, and opening again has
    // nothing to report.
    Opened<AcDbEntity>(circle, OpenMode::Write)->erase();
    ASSERT_TRUE(OpenWorkspace(path));
    EXPECT_EQ(design.Output().find("the drawing shows"), design.Output().rfind("the drawing shows"));
}

TEST_F(Workspace, ATerrainFromItsFileIsNothingToSaveBeforeTheFirstProject) {
    const std::string terrain = folder / "dolina.terrain";
    LayGround();
    design.AnswerFile(terrain);
    ASSERT_TRUE(GetZeminApp()->SaveProject());
    SaveFirst();
    ASSERT_TRUE(CreateNewWorkspace());
    ASSERT_TRUE(GetZeminApp()->OpenProject(terrain));
    // The new workspace has no project yet and the terrain is already in its own file, so nothing
    // would be lost. Ground laid after that is in no file.
    EXPECT_FALSE(GetCurrentWorkspace()->HasUnsavedChanges());
    LayGround();
    EXPECT_TRUE(GetCurrentWorkspace()->HasUnsavedChanges());
}

TEST_F(Workspace, WhateverWouldBeSavedCountsAsAChange) {
    TestDesignObject& road = design.Object();
    // The changes run in this order on the same road. The removal has to stay last, since the road
    // is no longer in the workspace after it.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"axis",
         [&] {
             LayAxis(road.GetOs(), {{0, 0}, {100, 0}});
         }},
        {"name", [&] { road.SetName("Obvoznica"); }},
        {"folder", [&] { design.Project().AddFolder("Variante"); }},
        {"setting", [&] { road.ChangeNastavitve()->SetDouble(Setting::ProfileMarginBelow, 7); }},
        {"section", [&] { road.GetPrProfilDefSeznam().AddNamedAtStac("A", 33); }},
        {"marked point", [&] { road.ChangeFlagList(MarkedPoints::InPlan)->SetFlag(1, 2, true); }},
        {"terrain", [&] { LayGround(); }},
        {"terrain saved elsewhere", [&] { GetZeminApp()->NewProject(true, true); }},
        {"removal", [&] { design.RootFolder().RemoveObject(&road); }},
    };
    SaveFirst();
    for (const auto& [what, change] : changes) {
        EXPECT_FALSE(design.Workspace().HasUnsavedChanges()) << "before: " << what;
        change();
        EXPECT_TRUE(design.Workspace().HasUnsavedChanges()) << what;
        // Saving after each change gives the next one a clean start; otherwise the change before
        // it would make its check pass.
        ASSERT_TRUE(design.Workspace().Save());
    }
}

// The host's undo stops at the flag: without it, undo would take the drawing back and leave the model.
TEST_F(Workspace, IsMarkedByEditsOfSectionsAndGroundButNotByAutomaticSections) {
    FillEveryMember(design.Object());
    c_RuMnPrProfilDefSeznam& sections = design.Object().GetPrProfilDefSeznam();
    c_RuMnVpZemin& ground = design.Object().GetVpZemin();
    const c_RuTrTockaId point = ground.GetIncludedIds().at(0);
    // Clears the flag, makes the change and tells whether the flag was set by it. The calls build
    // on each other: "Nov" is added first, used by the next two and removed by the fourth.
    const auto marks = [&](const std::function<void()>& change) {
        design.Workspace().SetModified(false);
        change();
        return design.Workspace().IsModified();
    };
    EXPECT_TRUE(marks([&] { sections.AddNamedAtStac("Nov", 44); }));
    EXPECT_TRUE(marks([&] { sections.FindByName("Nov")->AddTerrainPoint(point); }));
    EXPECT_TRUE(marks([&] { sections.FindByName("Nov")->RemoveTerrainPoint(point); }));
    EXPECT_TRUE(marks([&] { sections.Remove(sections.FindByName("Nov")); }));
    EXPECT_TRUE(marks([&] { sections.RemoveIntervalDefs(); }));
    EXPECT_TRUE(marks([&] { sections.SetInterval(0); }));
    EXPECT_TRUE(marks([&] { sections.SetSampling({.step = 2}); }));
    EXPECT_TRUE(marks([&] { ground.RemovePoint(point); }));
    EXPECT_TRUE(marks([&] { ground.SetSampleStep(7); }));

    // Automatic sections and recalculated ground are derived from the rest of the model, so making
    // or removing them is no edit.
    EXPECT_FALSE(marks([&] { design.Object().AddPrecniByInterval(25, true); }));
    EXPECT_FALSE(marks([&] { sections.RemoveByFlags(PrProfilDefFlag::Automatic); }));
    EXPECT_FALSE(marks([&] { ground.Recalc(); }));
}

TEST_F(Workspace, NothingIsAskedAboutOneThatWasJustOpenedOrMade) {
    FillEveryMember(design.Object());
    SaveFirst();
    ASSERT_TRUE(OpenWorkspace(path));
    EXPECT_FALSE(design.Workspace().IsModified());
    double height = 0;
    EXPECT_TRUE(design.Object().GetVisinaZemina(50, height));
    // An object outside any folder isn't part of the workspace, so making one must not count as a
    // change.
    TestDesignObject passing(nullptr);
    // What a calculation for a drawing or a report does.
    design.Object().GetVpZemin().Recalc();
    design.Object().GetPrElemTipMap().GetOrAddType("Tampon", "", 0);
    for (c_RuMnPrProfilDef& section : design.Object().GetPrProfilDefSeznam().Items())
        section.GetProfil().Calculate(true);

    // The first call replaces the opened workspace and the second one the workspace just made. No
    // answer was prepared, and the empty messages show that none was needed.
    EXPECT_TRUE(CreateNewWorkspace());
    EXPECT_TRUE(CreateNewWorkspace());
    EXPECT_TRUE(design.Messages().empty());
    EXPECT_TRUE(design.Workspace().GetProjects().IsEmpty());
    EXPECT_EQ(GetZeminApp()->GetDatabase().GetPovrsine().size(), 1u);
    // The first id of a new workspace is 2, so the ids of the replaced one weren't carried on.
    EXPECT_EQ(design.Workspace().NewObjectId().GetId(), 2u);
}

TEST_F(Workspace, StaysWhenTheUserCancelsOrSavingFails) {
    const DesignLanguage language(Slovenian);
    const c_RuMnDesignWorkspace* before = &design.Workspace();
    design.Answer(MessageAnswer::Cancel);
    EXPECT_FALSE(CreateNewWorkspace());
    // No file is prepared for OpenWorkspace: the question about saving comes first, and Cancel
    // ends it before a file is asked for.
    design.Answer(MessageAnswer::Cancel);
    EXPECT_FALSE(OpenWorkspace());
    EXPECT_EQ(design.Messages().back(), "Projekt ni shranjen. Ga shranim?");

    design.Answer(MessageAnswer::Yes);
    // The folder doesn't exist, so the saving that was agreed to fails. The old workspace has to
    // stay then, still modified and without a path, or the user's work would be lost.
    design.AnswerFile(folder / "no such folder/cesta.ruw");
    EXPECT_FALSE(CreateNewWorkspace());
    EXPECT_EQ(&design.Workspace(), before);
    EXPECT_TRUE(design.Workspace().IsModified());
    EXPECT_EQ(design.Workspace().GetPath(), "");
}

TEST_F(Workspace, IsSavedOnRequestBeforeAnotherTakesItsPlace) {
    design.Answer(MessageAnswer::Yes);
    design.AnswerFile(path);
    ASSERT_TRUE(CreateNewWorkspace());
    EXPECT_EQ(GetRuviApp()->GetLastWorkspace(), path);

    // Only a file is answered here, because the new workspace is unchanged and asks nothing.
    design.AnswerFile(path);
    ASSERT_TRUE(OpenWorkspace());
    EXPECT_EQ(design.Object().GetName(), "Cesta");
    EXPECT_EQ(design.Workspace().GetPath(), path);
}

TEST_F(Workspace, AFailedOpenLeavesObjectsTerrainAndUndoAsTheyWere) {
    FillEveryMember(design.Object());
    SaveFirst();
    const std::string content = ContentOf(path), cut = folder / "cut.ruw";
    // Without its last byte the file fails only at its very end, when nearly everything has been
    // read. That is where a reader that replaces the model too early would do the most harm.
    WriteContent(cut, content.substr(0, content.size() - 1));
    TestDesignObject& road = design.Object();
    // Gives undo something to take back; the count of 2 at the end shows that this step outlived
    // both the save and the failed opening.
    road.FindDodatnaOs("Rob")->RemoveKrivinaAt(1);
    ASSERT_TRUE(design.Workspace().Save());
    const std::string before = ContentOf(path);

    EXPECT_FALSE(OpenWorkspace(cut));
    EXPECT_EQ(GetRuviApp()->GetLastWorkspace(), cut);
    EXPECT_EQ(FindObject(road.GetId()), &road);
    ASSERT_TRUE(design.Workspace().Save());
    // EXPECT_TRUE with a comparison keeps a failure from printing two binary files.
    EXPECT_TRUE(ContentOf(path) == before);
    EXPECT_TRUE(c_RuUndoManager::GetInstance()->Undo());
    EXPECT_EQ(road.FindDodatnaOs("Rob")->GetCount(), 2);
}

TEST_F(Workspace, IsSavedOverTheSaveOfAnotherProgramOnlyOnRequest) {
    SaveFirst();
    const std::string theirs = ContentOf(path) + "theirs";
    // The file now differs from what this workspace wrote, which is what makes Save ask. No must
    // leave the other content, Yes replaces it.
    WriteContent(path, theirs);
    design.Answer(MessageAnswer::No);
    EXPECT_FALSE(design.Workspace().Save());
    EXPECT_EQ(ContentOf(path), theirs);
    design.Answer(MessageAnswer::Yes);
    EXPECT_TRUE(design.Workspace().Save());
    EXPECT_NE(ContentOf(path), theirs);
}

TEST_F(Workspace, NeitherItNorATerrainIsSavedOverTheFileOfTheOther) {
    SaveFirst();
    const std::string terrain = folder / "teren.terrain";
    design.AnswerFile(terrain);
    ASSERT_TRUE(GetZeminApp()->SaveProjectAs());
    const std::string contents = ContentOf(path) + ContentOf(terrain);

    design.AnswerFile(path);
    EXPECT_FALSE(GetZeminApp()->SaveProjectAs());
    design.AnswerFile(terrain);
    EXPECT_FALSE(design.Workspace().SaveAs());
    EXPECT_EQ(ContentOf(path) + ContentOf(terrain), contents);
    // A refusal has to come before the file is touched, so there must be no backup either.
    EXPECT_FALSE(FileExists(path + ".bak") || FileExists(terrain + ".bak"));
}

TEST_F(Workspace, TheTerrainOfAnOpenedOneIsNotSavedOverTheTerrainFileOfBefore) {
    SaveFirst();
    design.AnswerFile(folder / "teren.terrain");
    ASSERT_TRUE(GetZeminApp()->SaveProject());
    ASSERT_TRUE(OpenWorkspace(path));
    // With an empty path the terrain has no file of its own any more, so saving it can't go to
    // teren.terrain unasked.
    EXPECT_EQ(GetZeminApp()->GetProjectPath(), "");
}

}  // namespace
