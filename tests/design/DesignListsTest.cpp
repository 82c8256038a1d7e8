/*
 * Checks the lists that designs keep: points measured from an axis, pairs of flags, and element
 * points bound to additional lines. For the stored lists, the tests write records by hand in older
 * and current forms and load them. They also require that nothing remains unread, since a wrong
 * length would shift whatever follows in a file.
 */
#include "alignment/Alignment.h"
#include "alignment/route/DistancePoints.h"
#include "model/records/RecordText.h"
#include "model/values/FlagList.h"
#include "tests/design/FilledDesign.h"
#include "xsection/route/ElementPoints.h"

#include <gtest/gtest.h>

namespace {

std::string NamesIn(const c_RuMnDistancePointsSeznam& list) {
    std::string names;
    for (const auto& point : list.GetPoints()) names += point->name;
    return names;
}

TEST(DistancePoints, AreMeasuredFromTheAxisAndKeptInOrder) {
    TestDesign design;
    c_RuMnDistancePointsSeznam list(&design.Object().GetOs());
    // This pointer is used again after sorting and further additions, so the list must not move
    // its points in memory.
    const c_RuMnDistancePoint* early = list.AddPoint({50, -9}, "d");
    EXPECT_TRUE(early->IsNotOnAlignment());
    LayAxis(design.Object().GetOs(), {{0, 0}, {100, 0}});
    list.AddPoint({30, 4}, "B");
    list.AddPoint({70, -2}, "a");
    list.AddPoint({10, 3}, "c");
    // Until the first Sort a new point goes to the end. Afterwards it goes to its place, as "e"
    // does below between stations 30 and 50.
    EXPECT_EQ(NamesIn(list), "dBac");

    using enum DistancePointOrder;
    // Without an axis "d" counts as 0 in station and distance, so it leads both ascending orders.
    // Distances rank by size, whatever the side: a is 2 m off, c 3 m and B 4 m. Names rank without
    // regard to case.
    const std::tuple<DistancePointOrder, bool, const char*> cases[] = {
        {ByStation, true, "dcBa"},   {ByStation, false, "aBcd"}, {ByDistance, true, "dacB"},
        {ByDistance, false, "dBca"}, {ByName, false, "dcBa"},    {ByName, true, "aBcd"}};
    for (const auto& [order, ascending, expected] : cases) {
        list.Sort(order, ascending);
        EXPECT_EQ(NamesIn(list), expected);
    }

    // The axis laid since then reaches "d" only now, as a station of 50 and a distance of 9.
    list.Recalculate();
    EXPECT_NEAR(early->GetDistance(), 9, 1e-9);
    EXPECT_NEAR(early->stac, 50, 1e-9);
    list.Sort(ByStation, true);
    list.AddPoint({40, 1}, "e");
    EXPECT_TRUE(list.RemovePoint(early));
    EXPECT_EQ(NamesIn(list), "cBea");
    const c_RuMnDistancePoint stranger;
    EXPECT_FALSE(list.RemovePoint(&stranger));
}

TEST(DistancePoints, AreReadInEveryVersionAndWrittenInTheLast) {
    for (const std::uint32_t version : {23, 24, 38, 39, 40, 96}) {
        RecordWriter out;
        out.Real(2.5);
        // Records before version 40 lack these two values, and their lists load as ascending.
        if (version >= 40) out.UInt32(2), out.Bool(false);
        for (const char* text : {"a", "", "c"}) WriteRecordText(out, text);
        out.UInt32(1);
        for (const double real : {30, 4, 4}) out.Real(real);
        WriteRecordText(out, "");
        if (version >= 24) out.Real(4);
        // The station is stored from version 39 on; in older records it stays 0.
        if (version >= 39) out.Real(30);

        const LoadingScope loading(version);
        RecordReader in(out.Data());
        c_RuMnDistancePointsSeznam list(nullptr);
        ASSERT_TRUE(list.Load(in)) << version;
        EXPECT_EQ(in.Remaining(), 0u) << version;
        EXPECT_EQ(list.IsAscending(), version < 40);
        EXPECT_EQ(list.GetPoints().at(0)->stac, version >= 39 ? 30 : 0);
        RecordWriter again;
        list.Save(again);
        // Save writes the latest form whatever was loaded, so only records from version 40 on come
        // back byte for byte.
        EXPECT_EQ(again.Data() == out.Data(), version >= 40) << version;
    }
}

TEST(FlagList, HoldsAPairOnce) {
    c_FlagList list;
    list.SetFlag(3, 7, true);
    list.SetFlag(3, 7, true);
    EXPECT_EQ(list.size(), 1u);
    EXPECT_FALSE(list.HasFlag(7, 3));
    // Appending a list to itself must not double the pair, or the single removal below would leave
    // one behind.
    list.Append(list);
    list.SetFlag(3, 7, false);
    EXPECT_FALSE(list.HasFlag(3, 7));
}

TEST(ElementPoints, BindAPointToALineOnce) {
    using enum AdditionalLine;
    const c_RuMnPrElemTipId type(c_RuMnObjectRef(c_RuMnBaseObjectId(5)), 12);
    c_RuMnDodatnaOsElementPointList list, found;
    AddDodatnaOsElementPoint(list, "Rob", Axis, {type, 1}, 0);
    AddDodatnaOsElementPoint(list, "Rob", Axis, {type, 2}, 0);
    AddDodatnaOsElementPoint(list, "Rob", GradeLine, {type, 1}, 0);
    // Names match without regard to case, so this point is already bound to the axis. The new
    // entry replaces the old one but stands last, which is why mode 2 is found second.
    AddDodatnaOsElementPoint(list, "ROB", Axis, {type, 1}, 2);
    FindDodatnaOsElementPoints(found, list, "rob", Axis);
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[1].mode, 2);
    // The name belongs to an entry that this very call removes.
    RemoveDodatnaOsElementPointsByName(list, list[0].name, Axis);
    ASSERT_EQ(list.size(), 1u);
    EXPECT_EQ(list[0].kind, GradeLine);
}

TEST(ElementPoints, AreReadInBothOlderForms) {
    const c_RuMnPrPointReference point({c_RuMnObjectRef(c_RuMnBaseObjectId(5)), 12}, 3);
    RecordWriter raw, named;
    for (const int number : {1, 1, /* the entry */ 1, 1, -1, -1, -1, -1, 5, -1, -1, -1, 12, -1, 3, -1})
        raw.Int32(number);
    named.Int32(2), named.Int32(1), named.UInt8(1), point.Save(named), WriteRecordText(named, "Desna");

    // The raw form holds a line's number, looked up here, so 1 gives "Desna". The named form
    // carries the name itself.
    const std::string axes[] = {"Leva", "Desna"};
    c_RuMnDodatnaOsElementPointList list;
    for (const RecordWriter& record : {raw, named}) {
        RecordReader in(record.Data());
        ASSERT_TRUE(list.Load(in, axes));
        EXPECT_EQ(in.Remaining(), 0u);
        EXPECT_EQ(list.at(0), (c_RuMnDodatnaOsElementPoint{"Desna", AdditionalLine::Axis, point, 0}));
    }
    RecordReader in(raw.Data());
    // With one name left, number 1 points past the end and the load must fail.
    EXPECT_FALSE(list.Load(in, std::span(axes, 1)));
}

}  // namespace
