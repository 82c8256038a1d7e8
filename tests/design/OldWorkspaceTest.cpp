/*
 * Writes workspace files as older versions laid them out, opens them and checks what the objects
 * then hold. The fixture's Open puts such a file into a temporary folder and loads it in place of
 * the current workspace; the tests then read the result through the shared design. Many expected
 * values switch at a version number: from there on the stored value is expected, and below it a
 * fallback.
 */
#include "tests/design/FilledDesign.h"
#include "tests/design/OldFile.h"
#include "xsection/elements/ElementTypes.h"

#include <gtest/gtest.h>

namespace {

class OldWorkspace : public testing::Test {
protected:
    bool Open(int version) {
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        TestDesignObject sample(nullptr);
        // An interval of 15 can be told from the 20 that is expected for files before version 54,
        // so a stored value isn't mistaken for the fallback.
        sample.GetPrProfilDefSeznam().SetInterval(15);
        WriteContent(path, OldFile(version, sample).Data());
        return OpenWorkspace(path);
    }

    // The number in the pair of each list, 0 for an empty list.
    std::vector<std::uint32_t> MarkedNumbers() const {
        std::vector<std::uint32_t> numbers;
        for (std::uint32_t i = 0; i < 4; ++i) {
            const c_FlagList& list = design.Object().GetFlagList(MarkedPoints(i));
            numbers.push_back(list.empty() ? 0 : list[0].first);
        }
        return numbers;
    }

    TestDesign design;
    TemporaryFolder folder;
    // Initialised from folder, so it has to stay declared after it.
    const std::string path = folder / "stara.ruw";
};

TEST_F(OldWorkspace, OfEveryVersionIsReadAndCanBeSavedAsANewOne) {
    for (int v = 17; v <= 95; ++v) {
        SCOPED_TRACE(v);
        ASSERT_TRUE(Open(v));
        EXPECT_FALSE(design.Workspace().HasUnsavedChanges());
        ASSERT_TRUE(design.Workspace().Save());
        const std::string saved = ContentOf(path);
        // The file just saved is read and saved once more. Equal bytes show that the conversion
        // settles with the first save.
        ASSERT_TRUE(OpenWorkspace(path));
        ASSERT_TRUE(design.Workspace().Save());
        EXPECT_TRUE(ContentOf(path) == saved);

        const TestDesignObject& road = design.Object();
        EXPECT_EQ(design.Workspace().GetAllObjects().size(), 2u);
        EXPECT_EQ(road.GetOs().GetName(), "OSXLINE1");
        EXPECT_EQ(road.GetDodatnaOsCount(), v >= 63 ? 1 : 0);
        EXPECT_EQ(road.AddStacOffset(0), v >= 19 ? 1200 : 0);
        EXPECT_EQ(road.GetPrProfilDefSeznam().GetInterval(), v >= 54 ? 15 : 20);
        EXPECT_EQ(road.GetRisiPovrsine(), v >= 81);
        EXPECT_EQ(design.Project().NewDescriptionValueId(), v >= 73 ? 20005u : 20000u);
    }
}

TEST_F(OldWorkspace, PutsItsMarkedPointsIntoTodaysLists) {
    // Each row gives the numbers expected in lists 0 to 3. For version 90 just list 2 has an
    // entry, and its pair starts with 20.
    const std::pair<int, std::vector<std::uint32_t>> cases[] = {{76, {0, 0, 0, 0}},
                                                                {77, {13, 12, 0, 10}},
                                                                {89, {13, 12, 0, 10}},
                                                                {90, {0, 0, 20, 0}},
                                                                {95, {30, 31, 33, 32}}};
    for (const auto& [version, expected] : cases) {
        ASSERT_TRUE(Open(version));
        EXPECT_EQ(MarkedNumbers(), expected) << version;
    }
}

TEST_F(OldWorkspace, WithoutAnIdCounterKeepsTheIdsOfItsProjectsApart) {
    ASSERT_TRUE(Open(17));
    const std::vector<c_RuMnDesignObject*> roads = design.Workspace().GetAllObjects();
    EXPECT_EQ(FindObject(c_RuMnBaseObjectId(20102)), roads[0]);
    EXPECT_EQ(FindObject(c_RuMnBaseObjectId(30102)), roads[1]);
    // The profile's id lies above those of both roads, 20102 and 30102, so it can't collide with
    // either.
    EXPECT_EQ(roads[0]->GetPrProfil().GetId().GetId(), 40001u);
    // The offset must be back at 0 once loading is over. The version stands at 96, one above the
    // newest that is written here.
    EXPECT_EQ(GetLoadIdOffset(), 0u);
    EXPECT_EQ(GetLoadingFileVersion(), 96u);
}

TEST_F(OldWorkspace, WithoutProfileAndTypesGetsOnesThatKnowTheirRoad) {
    ASSERT_TRUE(Open(56));
    const TestDesignObject& road = design.Object();
    // Addresses are compared: the id has to lead to the very profile that the road holds, not to
    // an equal one.
    EXPECT_EQ(FindObject(road.GetPrProfil().GetId()), &road.GetPrProfil());
    EXPECT_EQ(road.GetPrProfil().GetDesignObject(), &road);
    c_RuMnPrElemTipIdArray types;
    road.GetPrElemTipMap().GetAllIds(types);
    EXPECT_EQ(types.at(0).designObject.GetObjectPtr(), &road);
    EXPECT_EQ(road.GetPrElemTipMap().GetLastNumber(), 65535);
}

TEST_F(OldWorkspace, BringsTheGroundOfItsProfileIntoTheTerrain) {
    for (const int version : {23, 52, 58}) {
        ASSERT_TRUE(Open(version));
        const c_RuTrTockaIdArray& ids = design.Object().GetVpZemin().GetIncludedIds();
        // Stops the test unless there is exactly one id, because ids[0] is read below.
        ASSERT_EQ(ids.size(), 1u) << version;
        AcGePoint3d point;
        EXPECT_TRUE(GetZeminApp()->GetTockaPoint(ids[0], point));
        EXPECT_EQ(point, AcGePoint3d(10, 20, 300)) << version;
    }
}

}  // namespace
