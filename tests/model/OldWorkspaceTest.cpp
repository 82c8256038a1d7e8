/*
 * Builds workspace files of format versions 17 to 95 in memory and checks that today's reader
 * understands them. The writer puts out its whole file from its constructor, with a version gate
 * before fields that came or went, and borrows a sample design object for records that have a
 * version of their own. The fixture replaces the current workspace, writes such a file to a
 * temporary folder and opens it. The tests then compare the loaded design with the numbers the
 * writer put in. Because opening replaces the workspace, they fetch their road after Open and not
 * before.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "model/design/BlockObject.h"
#include "model/design/ElementPoints.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/model/FilledDesign.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/StationList.h"
#include "alignment/body/BodyHatch.h"

#include <gtest/gtest.h>

namespace {

// A workspace as that version wrote it, field by field and with the versions as plain numbers, so that a gate
// of the reader that is off by one shows. It has two projects with a road each. Records that carry a version
// of their own are those of `sample`.
class OldFile : public RecordWriter {
public:
    // The calls must keep this order, since the fields follow one another with no names to tell
    // them apart. Everything is written in the constructor, so the sample has to live only that
    // long and Open can keep it as a local.
    OldFile(int version, const c_RuMnDesignObject& sample) : v(version), m_sample(sample) {
        Bytes("RUVI Workspace File");
        Numbers({1, 0, v});
        if (v >= 94) UInt16(94);
        Base(2000, 0, "Star");
        if (v >= 18 && v <= 82) Int32(77);
        if (v >= 18) Int32(900);
        Int32(2);
        Project(100);
        // Up to version 17 both projects get the same ids, so both roads are stored as 102 and the
        // loader has to tell them apart. From 18 on the second project starts at 200, clear of the
        // 100 to 105 that the first one uses.
        Project(v >= 18 ? 200 : 100);
        if (v <= 17) Int32(77);
        Terrain();
    }

private:
    void Numbers(std::initializer_list<int> numbers) {
        for (const int number : numbers) Int32(number);
    }
    void Reals(std::initializer_list<double> reals) {
        for (const double real : reals) Real(real);
    }
    void Texts(std::initializer_list<const char*> texts) {
        for (const char* text : texts) WriteRecordText(*this, text);
    }
    // A null name leaves the text out altogether, which is not the same as writing an empty one.
    // The alignments are written that way.
    void Base(int type, int id, const char* name = nullptr) {
        Numbers({type, id});
        UInt8(id ? 0x18 : 0x08);  // all were saved as modified
        if (name) Texts({name});
    }

    void Project(int id) {
        Base(2001, id, "Projekt");
        Texts({"GUID"});
        if (v <= 17) Int32(77);
        // Comes back through NewDescriptionValueId. Files below 73 lack it, and the project then
        // starts from 20000.
        if (v >= 73) Int32(20005);
        Base(2002, id + 1, "Koren");
        Numbers({0, 1, 0});
        Road(id + 2);
    }

    void Road(int id) {
        Base(2003, id, "Cesta");
        Alignment(id + 1);
        Alignment(id + 2);
        // The commas keep all three writes under the one condition. Split into statements without
        // braces, the alignment and the 0 would also land in files older than 63.
        if (v >= 63) Int32(1), Alignment(id + 3), Int32(0);
        Int32(0);  // no settings
        TerrainLine();
        Int32(0);  // no labels
        Units();
        Sections(id);
        if (v >= 60) m_sample.GetPrTabela().Save(*this), Int32(0);
        if (v >= 72) m_sample.GetOsTrupSrafure().Save(*this);
        // Versions 77 to 89 write only this first group, 90 to 94 both groups, and from 95 on four
        // lists stand with no count in front. Each list has its own number, so a test can tell
        // which one a value came from.
        if (v >= 77 && v < 95) Int32(4), MarkedPoints({10, 11, 12, 13});
        if (v >= 90 && v < 95) Int32(3), MarkedPoints({20, 21, 22});
        if (v >= 95) MarkedPoints({30, 31, 32, 33});
        if (v >= 78) Numbers({2, 0});
        if (v >= 81) Bool(true);
    }

    void Alignment(int id) {
        Base(1000, id);
        Int32(0);
        if (v >= 63) Texts({"Rob"});
        Reals({0, 0, 0, 0});
    }

    // Below 59 the line is spelled out as lists of points: a single empty one up to version 22, a
    // list with one point before it from 23, and another empty one between them from 29.
    void TerrainLine() {
        if (v >= 59) return void(m_sample.GetVpZemin().Save(*this));
        if (v >= 23) GroundPoints(1);
        if (v >= 29) GroundPoints(0);
        GroundPoints(0);
        if (v >= 29) Bool(true), Real(12.5);
        if (v >= 51) UInt8(0);
    }

    // From version 53 a number stands before the list and before each point. The flag at the end,
    // from 48 on, is written even for an empty list.
    void GroundPoints(int count) {
        if (v >= 53) Int32(1);
        Int32(count);
        for (int i = 0; i < count; ++i) {
            if (v >= 53) Int32(2);
            Reals({10, 20, 300});
            Texts({"T1", "mejnik"});
        }
        if (v >= 48) Bool(false);
    }

    void Units() {
        // AddStacOffset(0) gives this offset back after loading, or 0 for versions 17 and 18.
        if (v >= 19) Real(1200);
        for (int i = 0; i < (v >= 30 ? 16 : 5); ++i) c_RuMnUnit().Save(*this);
    }

    void Sections(int id) {
        // The 15 is the interval the first test expects. From 58 on it comes from the sample,
        // where Open sets the same value; files below 54 have none and the road has 20.
        if (v >= 54 && v < 58) Real(15), Bool(false), Reals({0, 30, 30, 5}), Int32(0);
        if (v < 58) return;
        m_sample.GetPrProfilDefSeznam().Save(*this);
        m_sample.GetPrProfil().Save(*this);
        Numbers({6, id, 0, 70000});  // no element types
        if (v >= 62 && v <= 64) Numbers({1, 0, 1000});
        if (v >= 61) m_sample.GetPrProfilArray().Save(*this);
    }

    // A list of one pair for each number.
    void MarkedPoints(std::initializer_list<int> numbers) {
        for (const int number : numbers) Numbers({1, number, 1});
    }

    void Terrain() {
        // Writes what the terrain application holds at this moment, so Open makes a new workspace
        // before it builds the file.
        if (v >= 53) return void(GetZeminApp()->WriteBody(*this));
        Numbers({0, 0});
        if (v >= 35) Numbers({0, 0});
    }

    const int v;
    const c_RuMnDesignObject& m_sample;
};

class OldWorkspace : public testing::Test {
protected:
    bool Open(int version) {
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        TestDesignObject sample(nullptr);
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
    // Has to be declared before the path, which is built from it.
    TemporaryFolder folder;
    const std::string path = folder / "stara.ruw";
};

TEST_F(OldWorkspace, OfEveryVersionIsReadAndCanBeSavedAsANewOne) {
    for (int v = 17; v <= 95; ++v) {
        SCOPED_TRACE(v);
        ASSERT_TRUE(Open(v));
        // The file marks its objects as modified, yet a workspace that was just opened must count
        // as unchanged.
        EXPECT_FALSE(design.Workspace().HasUnsavedChanges());
        ASSERT_TRUE(design.Workspace().Save());
        const std::string saved = ContentOf(path);
        ASSERT_TRUE(OpenWorkspace(path));
        ASSERT_TRUE(design.Workspace().Save());
        // The first save turned the old file into today's format, so reading that and saving again
        // must give the same bytes. Comparing with == keeps a failure from printing two whole
        // files.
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
    // The versions stand on both sides of each gate in the writer. From 77 the lists 10, 11, 12,
    // 13 end up as 13, 12, nothing, 10, so 11 is dropped. At 90 only 20 of the second group is
    // kept and the first group is ignored. At 95 the last two lists change places.
    const std::pair<int, std::vector<std::uint32_t>> cases[] = {
        {76, {0, 0, 0, 0}}, {77, {13, 12, 0, 10}}, {89, {13, 12, 0, 10}}, {90, {0, 0, 20, 0}}, {95, {30, 31, 33, 32}}};
    for (const auto& [version, expected] : cases) {
        ASSERT_TRUE(Open(version));
        EXPECT_EQ(MarkedNumbers(), expected) << version;
    }
}

TEST_F(OldWorkspace, WithoutAnIdCounterKeepsTheIdsOfItsProjectsApart) {
    ASSERT_TRUE(Open(17));
    const std::vector<c_RuMnDesignObject*> roads = design.Workspace().GetAllObjects();
    // Both roads were stored as 102 and come back as 20000 + 102 and 30000 + 102.
    EXPECT_EQ(FindObject(c_RuMnBaseObjectId(20102)), roads[0]);
    EXPECT_EQ(FindObject(c_RuMnBaseObjectId(30102)), roads[1]);
    EXPECT_EQ(roads[0]->GetPrProfil().GetId().GetId(), 40001u);
    // The offset and the file version are state of the loading itself and must be back at their
    // usual values once the file is open.
    EXPECT_EQ(GetLoadIdOffset(), 0u);
    EXPECT_EQ(GetLoadingFileVersion(), 95u);
}

TEST_F(OldWorkspace, WithoutProfileAndTypesGetsOnesThatKnowTheirRoad) {
    // Version 56 stores neither a profile nor element types, so both must be made on loading, tied
    // to the road, and the profile must be found under its id.
    ASSERT_TRUE(Open(56));
    const TestDesignObject& road = design.Object();
    EXPECT_EQ(FindObject(road.GetPrProfil().GetId()), &road.GetPrProfil());
    EXPECT_EQ(road.GetPrProfil().GetDesignObject(), &road);
    c_RuMnPrElemTipIdArray types;
    road.GetPrElemTipMap().GetAllIds(types);
    EXPECT_EQ(types.at(0).designObject.GetObjectPtr(), &road);
    EXPECT_EQ(road.GetPrElemTipMap().GetLastNumber(), 65535);
}

TEST_F(OldWorkspace, BringsTheGroundOfItsProfileIntoTheTerrain) {
    // Version 23 is the first with a point, 52 the last without the extra numbers in its lists,
    // and 58 the last before the line has a record of its own.
    for (const int version : {23, 52, 58}) {
        ASSERT_TRUE(Open(version));
        const c_RuTrTockaIdArray& ids = design.Object().GetVpZemin().GetIncludedIds();
        ASSERT_EQ(ids.size(), 1u) << version;
        AcGePoint3d point;
        EXPECT_TRUE(GetZeminApp()->GetTockaPoint(ids[0], point));
        EXPECT_EQ(point, AcGePoint3d(10, 20, 300)) << version;
    }
}

}  // namespace
