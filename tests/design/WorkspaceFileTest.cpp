/*
 * Saves a filled workspace to a temporary file and checks that reading gives back the same model,
 * and that a file that was cut, damaged or written by an unsuitable version is refused with a
 * message. Saved and SavedFilled return the bytes on the disk, a test may change them, and Open
 * writes them back and reads them. design.Workspace() and design.Object() give what is current at
 * the call, so a reference taken before another workspace is opened must not be used afterwards.
 */
#include "alignment/Alignment.h"
#include "alignment/route/BlockObject.h"
#include "model/application/WorkspaceTexts.h"
#include "model/values/FlagList.h"
#include "platform/database/entities/Polylines.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/DesignLanguage.h"
#include "tests/design/FilledDesign.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <gtest/gtest.h>

namespace {

// The signature "RUVI Workspace File" has 19 characters and 8 more bytes follow it, so the version
// begins at offset 27.
constexpr std::size_t VersionOffset = 19 + 8;

// Opening the file for each of its bytes takes minutes. A prime, so that it meets every byte of the numbers.
constexpr std::size_t DamageStep = 53;

class WorkspaceFile : public testing::Test {
protected:
    // A failed save is reported with EXPECT_TRUE, because ASSERT_TRUE returns without a value and
    // doesn't compile in a function that returns a string.
    std::string Saved() {
        EXPECT_TRUE(design.Workspace().SaveToFile(path));
        return ContentOf(path);
    }
    std::string SavedFilled() {
        FillEveryMember(design.Object());
        design.Project().AddFolder("Variante")->AddSubFolder("Sever");
        design.Project().NewDescriptionValueId();
        design.Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Prazen"));
        return Saved();
    }
    // Without the question about the workspace that is open.
    bool Open(std::string_view content) {
        WriteContent(path, content);
        DeleteCurrentWorkspace();
        return OpenWorkspace(path);
    }

    TestDesign design;
    DesignLanguage language;
    TemporaryFolder folder;
    const std::string path = folder / "cesta.ruw";
};

// What the user would go on to do with it.
void WorkWith(c_RuMnDesignObject& object) {
    // No result is checked here: numbers from a damaged file may be anything, and the calls only
    // have to come back.
    double value = 0;
    c_Point2d point;
    AcDbPolyline outline;
    AcGeBoundBlock2d box;
    object.GetOs().GetStacAtPoint({90, 20}, point, value);
    object.GetOs().AddToPolyline(outline);
    object.GetVisinaNivelete(55, value);
    object.GetVpBoundBlock(box);
    for (const c_RuMnBlockObject& label : object.GetBlockObjects()) label.GetStac(value);
    for (c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items())
        section.GetProfil().Calculate(true);
    object.GetOs().BeginUpdate();
    object.GetOs().EndUpdate();
    object.AddPrecniAtMainPoints(false, 0, 0, true);
    object.GetVisinaZemina(55, value);
}

TEST_F(WorkspaceFile, SavedReadAndSavedAgainIsTheSameByteForByte) {
    const std::string first = SavedFilled();
    ASSERT_TRUE(OpenWorkspace(path));
    const std::string second = Saved();
    EXPECT_EQ(second.size(), first.size());
    // The offset of the first difference is compared, so that a failure shows a position and not
    // two binary strings. A second file that only goes on longer is caught by the size check
    // above.
    EXPECT_EQ(std::ranges::mismatch(first, second).in1 - first.begin(), std::ssize(first));
}

TEST_F(WorkspaceFile, WhatIsReadAnswersAsWhatWasSavedAndRefersToItself) {
    SavedFilled();
    c_Point2d onCurve;
    ASSERT_TRUE(design.Object().GetOs().GetPointAtStac(95, onCurve));
    const int sectionCount = design.Object().GetPrProfilDefSeznam().GetCount();
    // The filled model is replaced before the file is read, so the answers below can't come from
    // objects that were left over.
    ASSERT_TRUE(CreateNewWorkspace());
    ASSERT_TRUE(OpenWorkspace(path));

    const TestDesignObject& road = design.Object();
    c_Point2d point;
    ASSERT_TRUE(road.GetOs().GetPointAtStac(95, point));
    EXPECT_EQ(point.GetDistanceTo(onCurve), 0);
    double height = 0;
    EXPECT_TRUE(road.GetVisinaNivelete(10, height));
    EXPECT_NEAR(height, 101.4, 1e-9);
    EXPECT_TRUE(road.GetVisinaZemina(10, height));
    EXPECT_NEAR(height, 100.5, 1e-9);
    EXPECT_EQ(road.AddStacOffset(5), 1205);
    EXPECT_TRUE(road.GetRisiPovrsine());
    // Each of the four lists holds its own number, so lists that were read in another order would
    // show.
    for (std::uint32_t list = 0; list < 4; ++list)
        EXPECT_EQ(road.GetFlagList(MarkedPoints(list)).at(0).second, list);
    EXPECT_EQ(road.GetBlockObjects().at(0).GetOpis(), "Čez potok");
    // Addresses are compared and not values: the label has to refer to the axis that was read with
    // it.
    EXPECT_EQ(road.GetBlockObjects().at(0).GetPosition().GetAlignment(), &road.GetOs());
    EXPECT_EQ(road.GetDodatnaOsElementPoints().at(0).point.elementType.designObject.GetObjectPtr(), &road);

    EXPECT_EQ(road.GetPrProfilDefSeznam().GetCount(), sectionCount);
    c_RuMnPrProfil& section = road.GetPrProfilDefSeznam().FindByName("Prepust")->GetProfil();
    EXPECT_EQ(section.GetReferencedProfil(0), road.GetPrProfilArray().at(0).get());
    section.Calculate(true);
    EXPECT_TRUE(section.FindElementByName("Osnova"));
    EXPECT_FALSE(section.FindElementByName("Zid"));

    // A new project stores 20000 as its next id and SavedFilled has taken one, so 20001 comes only
    // if the counter was saved.
    EXPECT_EQ(design.Project().NewDescriptionValueId(), 20001u);
    EXPECT_EQ(design.RootFolder().GetSubFolders().GetHead()->GetSubFolders().GetHead()->GetName(), "Sever");
    EXPECT_FALSE(FindObject(design.Workspace().NewObjectId()));
}

TEST_F(WorkspaceFile, BeginsAsOtherReadersExpect) {
    ASSERT_TRUE(design.Workspace().SaveToFile(path));
    ASSERT_TRUE(CreateNewWorkspace());
    design.Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("P"));
    using namespace std::string_literals;
    // Record numbers and lengths take four bytes, lowest first: d0 07 00 00 is 2000, and 6 stands
    // before the six letters of NoName. The s suffix keeps the zero bytes, at the first of which a
    // plain C string would end.
    const std::string expected =
        "RUVI Workspace File\1\0\0\0\0\0\0\0\x60\0\0\0\x5e\0"s  // the header and the marker
        "\xd0\7\0\0\0\0\0\0\0\6\0\0\0NoName\3\0\0\0\1\0\0\0"s   // the workspace, its last id, one project
        "\xd1\7\0\0\2\0\0\0\x10\1\0\0\0P\0\0\0\0\x20\x4e\0\0"s  // the project, without a GUID
        "\xd2\7\0\0\3\0\0\0\x10\1\0\0\0P\0\0\0\0\0\0\0\0"s;     // its empty root folder
    RecordWriter terrain;
    GetZeminApp()->WriteBody(terrain);
    EXPECT_EQ(Saved(), expected + terrain.Data());
}

TEST_F(WorkspaceFile, KeepsTheFileItReplacesAsABackup) {
    const std::string first = Saved();
    EXPECT_FALSE(FileExists(folder / "cesta.ruw.bak"));
    design.Object().SetName("Obvoznica");
    EXPECT_NE(Saved(), first);
    EXPECT_EQ(ContentOf(folder / "cesta.ruw.bak"), first);

    // A path that ends in .bak, in capitals too, gets no backup of its own. The three files are
    // cesta.ruw, cesta.ruw.bak and stara.BAK.
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(design.Workspace().SaveToFile(folder / "stara.BAK"));
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path()), {}), 3);
}

TEST_F(WorkspaceFile, AFailedSaveLeavesFileAndBackup) {
    struct Unwritable : TestDesignObject {
        using TestDesignObject::TestDesignObject;
        bool Save(RecordWriter&) const override { return false; }
    };
    const std::string first = Saved();
    design.Object().SetName("Obvoznica");
    const std::string second = Saved();
    design.RootFolder().AddObject(std::make_unique<Unwritable>(nullptr));
    // The second attempt shows that the first has moved nothing: otherwise the backup would by now
    // hold the second content instead of the first.
    for (int attempt = 0; attempt < 2; ++attempt) {
        design.AnswerFile(path);
        EXPECT_FALSE(design.Workspace().SaveAs());
    }
    EXPECT_EQ(design.Messages().back(), LoadRuviString(WorkspaceText::SavingFailed));
    EXPECT_EQ(ContentOf(path), second);
    EXPECT_EQ(ContentOf(folder / "cesta.ruw.bak"), first);
    EXPECT_TRUE(design.Workspace().IsModified());
}

TEST_F(WorkspaceFile, SaysWhyItRefusesAFile) {
    const std::string good = Saved();
    const auto changed = [&](std::size_t at, char value) {
        return std::string(good).replace(at, 1, 1, value);
    };
    const auto firstMessageOf = [&](std::string_view content) {
        // Messages from this index on belong to this attempt. If there is none, the printed output
        // is returned, so that the failed comparison shows it.
        const std::size_t before = design.Messages().size();
        EXPECT_FALSE(Open(content));
        return design.Messages().size() > before ? design.Messages()[before] : design.Output();
    };
    EXPECT_EQ(firstMessageOf(changed(18, 'E')), "This is not a workspace file.");
    EXPECT_EQ(firstMessageOf(good.substr(0, 10)), "This is not a workspace file.");
    EXPECT_EQ(firstMessageOf(good.substr(0, VersionOffset)), "Reading the file failed.");
    // The version written is 0x60, which is 96, so 97 is the lowest that is too new.
    EXPECT_EQ(firstMessageOf(changed(VersionOffset, 97)),
              "The file was written by a newer version of the program.");
    EXPECT_EQ(firstMessageOf(changed(VersionOffset, 16)),
              "The file is of an old version that can't be read any more.");
    // The four bytes in front of the first record numbered 2003 are the ones changed. The length 4
    // is given because the string would otherwise end at its first zero byte.
    const std::size_t kind = good.find(std::string("\xd3\7\0\0", 4)) - 4;
    EXPECT_EQ(firstMessageOf(changed(kind, 4)), "Reading the file failed.");

    EXPECT_FALSE(OpenWorkspace(folder / "none.ruw"));
    EXPECT_EQ(design.Messages().back(), "The file can't be opened.\n" + folder / "none.ruw");
}

TEST_F(WorkspaceFile, CutAnywhereGivesAMessage) {
    const std::string whole = SavedFilled();
    for (std::size_t size = 0; size < whole.size(); size += DamageStep) {
        const std::size_t messages = design.Messages().size();
        ASSERT_FALSE(Open(whole.substr(0, size))) << size;
        ASSERT_GT(design.Messages().size(), messages) << size;
    }
}

TEST_F(WorkspaceFile, WithAByteChangedGivesAMessageOrAModelToWorkWith) {
    const std::string whole = SavedFilled();
    for (std::size_t at = VersionOffset + 4; at < whole.size(); at += DamageStep) {
        std::string damaged = whole;
        // A mask other than zero always changes the byte, and the three take turns: offset 31
        // gives 31 / 53 = 0 and flips all bits, 84 gives 1 and flips the lowest, 137 gives 2 and
        // flips 0x40.
        damaged[at] ^= "\xff\x01\x40"[at / DamageStep % 3];
        const std::size_t messages = design.Messages().size();
        if (!Open(damaged)) {
            ASSERT_GT(design.Messages().size(), messages) << at;
            continue;
        }
        for (c_RuMnDesignObject* object : design.Workspace().GetAllObjects()) WorkWith(*object);
    }
}

}  // namespace
