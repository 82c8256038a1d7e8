/*
 * Checks the two commands that carry coordinates through the clipboard as text: "vc" writes the
 * points of the selected entities, and "vp" reads pairs of numbers and draws them. A lone point
 * comes back as a circle and several in a row as a polyline, which is why Paste collects from
 * both. Much of the file is a table of texts with the points that reading them must give.
 */
#include "host/commands/CoordinateClipboard.h"

#include "host/text/NumberScanner.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/os/Clipboard.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

class CoordinateClipboard : public testing::Test {
protected:
    // The clipboard may still hold what an earlier test put there, so it is emptied first.
    CoordinateClipboard() {
        SetClipboard(nullptr);
        RegisterClipboardCommands();
    }
    // The vertices that "vp" draws from a text.
    AcGePoint2dArray Paste(std::string_view text) {
        // A new drawing for each text, so that only what this paste has drawn is collected.
        host.OpenNewDrawing();
        GetClipboard().SetText(text);
        host.Type("vp");
        AcGePoint2dArray points;
        // Circles are collected before polylines, so the order follows the text only when it gives
        // one of the two kinds.
        for (const AcDbCircle* circle : host.All<AcDbCircle>()) points.push_back(circle->center().plan());
        for (const AcDbPolyline* polyline : host.All<AcDbPolyline>())
            for (const BulgeVertex& vertex : polyline->vertices()) points.push_back(vertex.point);
        return points;
    }

    TestHost host;
};

TEST_F(CoordinateClipboard, CarriesNegativeCoordinatesToAnotherDrawing) {
    host.Add(AcDbPoint({-5, 3, 0}));
    host.Type("vc", "all", "");
    EXPECT_NE(host.Output().find("Objects copied: 1, with 1 points"), std::string::npos) << host.Output();
    host.OpenNewDrawing();
    host.Type("vp");
    const auto& circle = host.Only<AcDbCircle>();
    EXPECT_EQ(circle.center(), AcGePoint3d(-5, 3, 0));
    EXPECT_EQ(circle.radius(), 10);
    // What was pasted is left selected, and the view is centred on it.
    EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{circle.objectId()});
    EXPECT_EQ(GetView().center, AcGePoint2d(-5, 3));
}

TEST_F(CoordinateClipboard, HasALineForEachPointAndAnEmptyOneBetweenEntities) {
    // The bulge and the heights must not show up in the text, and 1.23456789 is rounded to six
    // places. The circle is skipped, which leaves 3 objects with 3 + 1 + 2 = 6 points.
    const AcDbObjectId entities[] = {
        host.Add(AcDbPolyline({{{0, 0}, 1}, {{1.23456789, -2}, 0}, {{4, 5}, 0}})),
        host.Add(AcDbCircle({7, 7, 0}, 1)),  // no place of its own that anyone would stake out
        host.Add(AcDbBlockReference({8, 9, 1}, {})), host.Add(AcDbLine({1, 1, 5}, {2, 2, 5}))};
    SetPickFirst({std::begin(entities), std::end(entities)});
    host.Type("vc");
    EXPECT_EQ(GetClipboard().Text(),
              "0.000000 0.000000\n1.234568 -2.000000\n4.000000 5.000000\n\n8.000000 9.000000\n\n"
              "1.000000 1.000000\n2.000000 2.000000\n");
    EXPECT_NE(host.Output().find("Objects copied: 3, with 6 points"), std::string::npos);

    // What has no coordinates leaves the clipboard as it is.
    host.Type("vc", entities[1], "");
    EXPECT_EQ(host.Output().find("Objects copied"), std::string::npos);
    host.Type("vc", "");
    EXPECT_NE(host.Output().find("\nNo line is selected."), std::string::npos);
    EXPECT_TRUE(GetClipboard().Text()->starts_with("0.000000"));
}

TEST_F(CoordinateClipboard, ReadsWhatOtherProgramsWrite) {
    // A number joined to letters, as in P12, is a name and not a coordinate. A minus is a sign
    // only directly before its number and not directly after another, so 100-200 gives 100 and
    // 200. A number alone on its line pairs with the first of the next, and what follows a pair on
    // a line is ignored: 5, then 7 8, gives 5,7. A comma separates, but between tabs it is a
    // decimal comma, decided line by line.
    const struct {
        const char* text;
        AcGePoint2dArray points;
    } cases[] = {
        {"100.5 200.25", {{100.5, 200.25}}},
        {"P1 100 200\nP12 110 210\r\nČ3 120 220", {{100, 200}, {110, 210}, {120, 220}}},
        {"y=-1.5\tx=.25\t300.1\n-.5;-7", {{-1.5, 0.25}, {-0.5, -7}}},
        {"100-200\n-3 - 4", {{100, 200}, {-3, 4}}},
        {"5\n7 8\n9 10 11\n", {{5, 7}, {9, 10}}},
        {"1,5 2,5", {{1, 5}}},
        {"P1\t1,5\t2,5\t\r\n1,5 2,5", {{1.5, 2.5}, {1, 5}}},
        {"1 1\n2 2\n\n3 3\n4 4", {{1, 1}, {2, 2}, {3, 3}, {4, 4}}},
        {"462134.123456\xC2\xA0"
         "100987.654321 ...",
         {{462134.123456, 100987.654321}}},
    };
    for (const auto& [text, points] : cases) EXPECT_EQ(Paste(text), points) << text;
    // None of these holds a pair: a single 5 has no partner, and signs and dots without digits are
    // no numbers.
    for (const char* text : {"", "no points", "5", "- . -."}) {
        EXPECT_TRUE(Paste(text).empty());
        EXPECT_NE(host.Output().find("\nThe clipboard holds no coordinates."), std::string::npos) << text;
    }
    // The clipboard is not empty here but holds no text, which has a message of its own.
    GetClipboard().SetData("RUVI", "5 5");
    host.Type("vp");
    EXPECT_NE(host.Output().find("\nThe clipboard holds no text."), std::string::npos);
}

}  // namespace
