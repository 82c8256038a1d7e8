/*
 * Fills a table from rows of text, draws it into a test drawing and reads the drawn entity back.
 * One table object is filled and appended again and again: appending replaces what it drew before,
 * while filling alone leaves the drawing as it is.
 */
#include "host/drawing/DrawingTable.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

class DrawingTable : public testing::Test {
protected:
    double WidthOf(std::string_view text) {
        AcGePoint3d min, max;
        GetGraphicalInterface().GetTextBox(text, {}, "", "", 1.65, 0, TextHorizontal::Left,
                                           TextVertical::Baseline, {}, min, max);
        return max.x - min.x;
    }

    TestHost host;
    c_Table table;
};

TEST_F(DrawingTable, ReplacesTheOneThatItDrewBefore) {
    EXPECT_TRUE(CreateTableStyle("IXO", 4, 7));
    // Style names are compared without regard to case, so the second call finds the first style
    // and reports that it made none.
    EXPECT_FALSE(CreateTableStyle("ixo", 1, 1));
    table.x = 100;
    table.y = 50;
    const std::string wide(2000, 'W');
    table.Fill("IXO", {{"Stake-out points of the axis"}, {"Point", "Y"}, {"1", "462100.25"}, {"2", wide}});
    table.BreakTable(250, 20);
    ASSERT_TRUE(
        table.AppendTable("TABLES", ColourByLayer, ResultBuffer().add(1001, "RuviRegApp").add(1071, 1)));
    {
        const auto& drawn = host.Only<AcDbTable>();
        EXPECT_EQ(drawn.objectId(), table.GetTableId());
        EXPECT_EQ(drawn.position(), AcGePoint3d(100, 50, 0));
        EXPECT_EQ(drawn.textString(0, 0), "Stake-out points of the axis");
        EXPECT_EQ(drawn.textString(1, 1), "Y");
        EXPECT_EQ(drawn.textString(2, 1), "462100.25");
        // The title doesn't count here: the widest text left in this column is "Point", and the
        // column gets twice its width. The 2000 letters of the other column run into the limit of
        // 1000.
        EXPECT_DOUBLE_EQ(drawn.columnWidth(0), 2 * WidthOf("Point"));
        EXPECT_DOUBLE_EQ(drawn.columnWidth(1), 1000);
        EXPECT_TRUE(drawn.breaks().enabled);
        EXPECT_EQ(drawn.breaks().height, 250);
        EXPECT_EQ(drawn.xData("RuviRegApp").size(), 2u);
    }
    EXPECT_FALSE(table.FitColumnWidths(500)) << "nothing is being built";

    // Rows of data that are longer than the headings are left out.
    table.Fill("no such style", {{"Title"}, {"A"}, {"1", "2"}});
    ASSERT_TRUE(table.AppendTable("", ColourByLayer, {}));
    EXPECT_EQ(host.Only<AcDbTable>().textString(1, 0), "A");
    EXPECT_EQ(host.Only<AcDbTable>().textString(2, 0), "");

    table.Fill("IXO", {{"Stake-out points of the axis"}, {"A", "B"}});
    ASSERT_TRUE(table.AppendTable("", ColourByLayer, {}));
    const AcDbTable& narrow = host.Only<AcDbTable>();
    // Twice the widths of "A" and "B" would be too narrow for the title, so the columns have to
    // grow until it fits.
    EXPECT_GT(narrow.columnWidth(0) + narrow.columnWidth(1), WidthOf("Stake-out points of the axis"));
    table.Fill("IXO", {{"Title"}});
    EXPECT_EQ(host.All<AcDbTable>().size(), 1u);
    table.EraseTable();
    EXPECT_TRUE(host.All<AcDbTable>().empty());
}

}  // namespace
