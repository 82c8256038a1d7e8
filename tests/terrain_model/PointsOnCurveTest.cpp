/*
 * Checks lists of points along a curve and arrays of points in a cross section: their order,
 * offsets from an axis, records, and what deletions in the terrain do to them. A list holds ids
 * and looks the points up in the open project, so the fixture adds a surface with three points
 * there and removes it at the end. c_RuTrTockeOnCurve keeps a parameter with each id and stays
 * sorted by it; GetTerrainPoints turns it into a ct_TerrainPointsArray.
 */
#include "host/geometry/PolyLine2d.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/model/SectionPoints.h"

#include <gtest/gtest.h>
#include <numbers>

using std::numbers::pi;

namespace {

std::vector<double> ParamsOf(const c_RuTrTockeOnCurve& list) {
    std::vector<double> params;
    c_RuTrTockaId id;
    double param = 0;
    // GetAt fails past the last point, which ends the loop.
    for (int i = 0; list.GetAt(i, id, param); ++i) params.push_back(param);
    return params;
}

// Points in the open project, which is where lists look them up.
class TockeOnCurve : public testing::Test {
protected:
    c_RuTrDatabase& database = GetZeminApp()->GetDatabase();
    const c_RuTrPovrsinaId surface = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>());
    // These have to stand after surface, which Add needs while they are set up.
    const c_RuTrTockaId a = Add({3, 4, 100}), b = Add({0, 1, 200}), c = Add({0, -1, 300});

    ~TockeOnCurve() override { database.RemovePovrsina(surface); }
    c_RuTrTockaId Add(const AcGePoint3d& p) {
        return database.FindPovrsina(surface)->AddManualTocka(p, "T", "");
    }
};

}  // namespace

TEST_F(TockeOnCurve, KeepsStationsInOrder) {
    c_RuTrTockeOnCurve list;
    EXPECT_EQ(list.AddTocka(a, 5, true), 0);
    EXPECT_EQ(list.AddTocka(b, 3, true), 0);
    EXPECT_EQ(list.AddTocka(c, 5, true), 1) << "before the one at the same station";
    // Already in the list, so it is refused and stays at 5.
    EXPECT_EQ(list.AddTocka(a, 9, true), -1);
    EXPECT_EQ(list.GetIdArray(), (c_RuTrTockaIdArray{b, c, a}));
    // Takes b from the front to the end, so index 2 has its height of 200.
    EXPECT_TRUE(list.SetParam(b, 7));
    EXPECT_EQ(ParamsOf(list), (std::vector<double>{5, 5, 7}));
    EXPECT_EQ(list.GetPoint2dAt(2).y, 200);
}

TEST_F(TockeOnCurve, LosesPointsThatAreDeletedFromTheTerrain) {
    c_RuTrTockeOnCurve list;
    // With false a point may come twice: a is at 0 and at 2.
    for (const c_RuTrTockaId& id : {a, b, a, c}) list.AddTocka(id, list.GetCount(), false);
    c_RuTrTockeOnCurve copy = list;
    // A copy that is gone before the deletion, which must not reach for it any more.
    auto gone = std::make_unique<c_RuTrTockeOnCurve>(list);
    gone.reset();

    c_RuTrTockeOnCurve eachOnce;
    eachOnce.AddTocka(c, -1, true);
    // Replaces c at -1 and takes a just once, so the second one at 2 is left out.
    eachOnce.Copy(list);
    EXPECT_EQ(ParamsOf(eachOnce), (std::vector<double>{0, 1, 3}));

    // Takes both entries of a out of the list, and those of the copies too.
    database.RemoveTocka(a);
    EXPECT_EQ(list.GetIdArray(), (c_RuTrTockaIdArray{b, c}));
    EXPECT_EQ(ParamsOf(list), (std::vector<double>{1, 3}));
    EXPECT_EQ(copy.GetIdArray(), list.GetIdArray());
    EXPECT_EQ(eachOnce.GetIdArray(), list.GetIdArray());
    EXPECT_FALSE(list.Contains(a));
}

// Offsets are positive to the right of the direction. For (3, 4) and direction 0 the distance
// across the axis gives -4, and the full distance with the same sign gives -5.
TEST_F(TockeOnCurve, MeasuresOffsetsFromAnAxis) {
    const struct {
        AcGePoint2d p;
        double direction;
        bool perpendicular;
        double offset;
    } cases[] = {
        {{0, 1}, 0, false, -1},  {{0, -1}, 0, false, 1},         {{3, 4}, 0, true, -4},
        {{3, 4}, 0, false, -5},  {{3, 4}, pi / 2, true, 3},      {{3, 4}, pi, true, 4},
        {{3, 4}, -pi, false, 5}, {{-3, 4}, 3 * pi / 2, true, 3},
    };
    for (const auto& one : cases)
        EXPECT_NEAR(CalcPrecniOffset({0, 0}, one.direction, one.p, one.perpendicular), one.offset, 1e-12);

    c_RuTrTockeOnCurve list;
    // Each goes before the ones already at 0, so the order is c, b, a until the offsets 1, -1 and
    // -4 turn it round.
    for (const c_RuTrTockaId& id : {a, b, c}) list.AddTocka(id, 0, true);
    list.CalcPrecniOffsets({0, 0}, 0, true);
    EXPECT_EQ(list.GetIdArray(), (c_RuTrTockaIdArray{a, b, c}));
    ct_TerrainPointsArray points;
    list.GetTerrainPoints(points);
    EXPECT_DOUBLE_EQ(points[2].x, 1);
    EXPECT_EQ(points[2].y, 300);
    EXPECT_EQ(points[2].name, "T");
}

TEST_F(TockeOnCurve, GoesToItsRecordAndBack) {
    c_RuTrTockeOnCurve list, back;
    list.AddTocka(a, 1.5, true);
    list.AddTocka(b, 2.5, true);
    RecordWriter out;
    list.Write(out);
    // A number, then the plain list with a number, its count and two ids, then the count of
    // parameters and the parameters: 4 + 16 + 4 + 16 = 40 bytes.
    EXPECT_EQ(out.Size(), 4u + (4 + 4 + 2 * 4) + 4 + 2 * 8);
    RecordReader in(out.Data());
    EXPECT_TRUE(back.Read(in));
    EXPECT_EQ(back.GetIdArray(), list.GetIdArray());
    EXPECT_EQ(ParamsOf(back), ParamsOf(list));
    // A list that came from a record follows deletions as well.
    database.RemoveTocka(a);
    EXPECT_EQ(back.GetCount(), 1);
}

TEST_F(TockeOnCurve, APlainListTakesFromItsRecordWhatItLacks) {
    RecordWriter out;
    for (const int value : {1, 2, a.value, b.value}) out.Int32(value);
    c_RuTrRefListaTock list;
    // Is there before the record is read, so b keeps its place and only a is appended.
    list.Insert(b, -1, true);
    RecordReader in(out.Data());
    EXPECT_TRUE(list.Read(in));
    EXPECT_EQ(list.GetIdArray(), (c_RuTrTockaIdArray{b, a}));
    database.RemoveTocka(a);
    EXPECT_EQ(list.GetIdArray(), c_RuTrTockaIdArray{b});
}

TEST_F(TockeOnCurve, ReadsAListWithAParameterTooMany) {
    RecordWriter out;
    // Three parameters for two ids. The third isn't kept but has to be read, or whatever follows
    // in a record would start at the wrong byte.
    for (const int value : {1, 1, 2, a.value, b.value, 3}) out.Int32(value);
    for (const double param : {1.5, 2.5, 3.5}) out.Real(param);
    c_RuTrTockeOnCurve list;
    RecordReader in(out.Data());
    EXPECT_TRUE(list.Read(in));
    EXPECT_EQ(in.Remaining(), 0u);
    EXPECT_EQ(ParamsOf(list), (std::vector<double>{1.5, 2.5}));
}

TEST(TerrainPointsArray, PlacesASectionInThePlan) {
    ct_TerrainPointsArray section, plan;
    section.AddPoint(2, 100, 0, "rob", "");
    // Direction pi / 2 runs along y, so 2 to the right leads to x = 10 + 2.
    EXPECT_EQ(section.GetWorldPoints({10, 20}, pi / 2, plan), 1);
    EXPECT_NEAR(plan[0].x, 12, 1e-12);
    EXPECT_NEAR(plan[0].y, 20, 1e-12);
    EXPECT_EQ(plan[0].z, 100);
    EXPECT_EQ(plan[0].name, "rob");
}

TEST(TerrainPointsArray, GivesTheGroundLineOfThePointsThatAreLeft) {
    ct_TerrainPointsArray section;
    for (const double offset : {4, -3, 1}) section.AddPoint(offset, 100 + offset, 0, "", "");
    section.Sort();
    // After 1 is removed two points are left, at -3 and 4, so index 2 is out of range like -1.
    for (const int index : {-1, 1, 2}) EXPECT_EQ(section.RemoveAt(index), index == 1);
    c_PolyLine2d line;
    // Has to be gone afterwards: the line is filled anew, not continued.
    line.push_back({9, 9});
    ASSERT_EQ(section.GetPolyLine2d(line), 2);
    EXPECT_TRUE(line.front().IsEqual({-3, 97}) && line.back().IsEqual({4, 104}));
}

TEST(TerrainPointsArray, ReadsAllItsRecords) {
    const auto writePoint = [](RecordWriter& out, CodePage codePage) {
        for (const double value : {3.0, 2.0, 1.0}) out.Real(value);
        out.Text("Črta", codePage, 99);
        out.Text("", codePage, 99);
    };
    // 53 has two more numbers and its text in UTF-8. 47 lacks the flag at the end, so its points
    // count as unsorted.
    for (const int workspace : {47, 48, 53}) {
        RecordWriter out;
        if (workspace >= 53) out.Int32(1);
        out.Int32(1);
        if (workspace >= 53) out.Int32(2);
        writePoint(out, workspace >= 53 ? CodePage::Utf8 : CodePage::System);
        if (workspace >= 48) out.Bool(true);

        ct_TerrainPointsArray points;
        RecordReader in(out.Data());
        EXPECT_TRUE(workspace >= 53 ? points.Read(in) : points.ReadOld(in, workspace)) << workspace;
        EXPECT_EQ(in.Remaining(), 0u);
        ASSERT_EQ(points.GetCount(), 1);
        EXPECT_EQ(points[0].name, "Črta");
        EXPECT_EQ(points.IsSorted(), workspace >= 48);

        // Write has only the newest layout, so the older records can't come out as they went in.
        if (workspace < 53) continue;
        RecordWriter again;
        points.Write(again);
        EXPECT_EQ(again.Data(), out.Data());
    }
}
