#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

using Line = std::vector<AcGePoint3d>;

// Begins with a survey of level ground at 100, and an empty project.
class SectionEditing : public testing::Test {
protected:
    SectionEditing() {
        SaveFile(folder / "points.txt", "1 -50 -100 100\n2 250 -100 100\n3 250 100 100\n4 -50 100 100\n");
    }

    // The lines for the project's object of that number: 200 m eastwards, level at that height, with a
    // section every 20 m. That at 40 is drawn with its axis at x = 1000, and with heights as y plus `lift`.
    static std::string NewObject(int number, const char* kind, double height, double lift = 0) {
        const std::string select = FormatText("@select workspace #1 #1 #%d", number);
        const double grade = 10000 * number + 10 * height;
        return FormatText("@select workspace #1 #1\n@menu 32772\n@set name N%d\n@set %s on\n@ok\n", number,
                          kind) +
               FormatText("ruos\n0,%d\n200,%d\n@esc\n", 50 * (number - 1), 50 * (number - 1)) +
               FormatText("ruvp\n0,%.1lf\n200,%.1lf\n@esc\n", grade, grade) + select + R"( #3
@menu 32785
@press automatic
@set byInterval on
@set interval 20
@set left 20
@set step 5
@set right 20
@ok
@ok
)" + select +
               FormatText("\n@menu 32802\nruos\n_pRofil\n_Stacionaza\n40\n1000,%.1lf\n@esc\n@esc\n",
                          height + lift) +
               FormatText("zoom 992,%.1lf\n1010,%.1lf\n", 96 + lift, 106 + lift);
    }

    // In the drawing that the run before has left.
    void Run(const std::string& script) {
        SaveFile(folder / "test.scr", script);
        const CadhostEnding run = RunCadhost(folder, "--plugin " + ProgramFolder() +
                                                         "RuviXrx.so --script test.scr --save site.dxf" +
                                                         (m_drawing ? " site.dxf" : ""));
        ASSERT_EQ(run.status, 0) << run.output;
        output = run.output;
        std::string error;
        m_drawing = ReadDrawing(folder / "site.dxf", error);
        ASSERT_TRUE(m_drawing) << error;
        ReadFile(folder / "site.dxf", m_file);
    }

    // Flat ones and those in space.
    std::vector<Line> LinesOn(std::string_view layer) const {
        std::vector<Line> lines;
        const AcDbObjectIdArray entities = Opened<AcDbBlockTableRecord>(m_drawing->modelSpace())->entities();
        for (const AcDbObjectId& id : entities) {
            if (Opened<AcDbEntity>(id)->layer() != layer) continue;
            Line& line = lines.emplace_back();
            if (const Opened<AcDbPolyline> flat{id})
                for (const auto& vertex : flat->vertices())
                    line.push_back({vertex.point.x, vertex.point.y, 0});
            else if (const Opened<AcDb3dPolyline> inSpace{id})
                for (const auto& vertex : inSpace->vertices()) line.push_back(vertex.position);
        }
        return lines;
    }
    // Whether one line on the layer has all of those among its vertices.
    bool Draws(std::string_view layer, const Line& points) const {
        return std::ranges::any_of(LinesOn(layer), [&](const Line& line) {
            return std::ranges::all_of(points, [&](const AcGePoint3d& point) {
                return std::ranges::any_of(line, [&](const AcGePoint3d& vertex) {
                    return std::hypot(vertex.x - point.x, vertex.y - point.y, vertex.z - point.z) < 0.002;
                });
            });
        });
    }
    bool Writes(const std::string& text) const { return m_file.find(text + "\n") != std::string::npos; }

    const std::string beginning =
        "ruvizemin\n@select terrain #1 #1\n@press BITMAP_IMPORT_FILE\npoints.txt\nruvi\n@select workspace "
        "#1\n@menu 32775\n";
    TemporaryFolder folder;
    std::string output;

private:
    std::unique_ptr<AcDbDatabase> m_drawing;
    std::string m_file;
};

}  // namespace

// The wall's crown goes 0.5 m outwards from the shoulder's edge, which is 6 m from the axis and 0.193 m over
// the grade line. Its face falls 5:1 to the ground, and its back is plumb.
TEST_F(SectionEditing, AWallIsCarriedAlongFollowsTheGradeLineAndServesAnotherRoad) {
    ASSERT_NO_FATAL_FAILURE(Run(beginning + NewObject(1, "road", 102) + R"(RuViPrPrAddElem
_Novi
1005.6,102.209
ZID

1
1005.6,102.209
1006,102.193
_odmikX
0.5
0:1
_Zemin
-5:1
_tockaeLement
1005.6,102.209
1006,102.193
_Zemin
-1:0
_Konec
RuViPpEditPovrsina
_Nova
1006.3,102.193
BETON

3
1006,102.193
1006.5,102.193
1006.939,100
1006,100
_Koncaj
_Ne
RuViPpDimenzije
1006.3,102.193
_Dodajanje
1006.3,102.193
1006.939,100
1006.3,102.193
1006.5,102.193
1011,101
_Vertikalno
_Izhod
RuViPpBlockKota
1006.3,102.193
_Dodajanje
1006.3,102.193
1006.5,102.193

_Desnozgoraj

_Izhod
@menu 32786
@page Cross
@set areas on
@ok
RuViPpObjectCopy
1006.3,102.193
1006,101

_Oddo
P3
P7
RuViPpMaskTrupLine
1006.3,102.193
1006.939,100
1006.5,102.193
_Koncaj
@menu 32802
ruvios3d
zoom 998,98
1012,106
RuViPpSnimiElemente
1006.3,102.193
1006,101

@set name Zid
@ok
./zid.prp
RuViSaveAs
./wall.ruw
)"));
    EXPECT_TRUE(Draws("ZID", {{1006, 102.193, 0}, {1006.5, 102.193, 0}, {1006.939, 100, 0}, {1006, 100, 0}}));
    EXPECT_TRUE(Writes(" 1.58 m2"));
    EXPECT_TRUE(Draws("TRUP3D_ZID", {{40, -6.939, 0}, {120, -6.939, 0}}));
    EXPECT_TRUE(Draws("TRUP3D2_ZID", {{40, -6.5, 102.193}, {120, -6.5, 102.193}}));
    EXPECT_TRUE(Draws("ZID", {{120, -6.5, 102.193}, {120, -6.939, 100}}));
    EXPECT_FALSE(Draws("ZID", {{140, -6.5, 102.193}}));
    EXPECT_TRUE(LinesOn("RUVI_PPELEM_POINT").empty());

    // In the next session the grade line is raised by a metre.
    ASSERT_NO_FATAL_FAILURE(Run(R"(RuViOpenWorkspace
./wall.ruw
ruvi
@select workspace #1 #1 N1
ruvp
0,11020
0,11030
200,11020
200,11030
@esc
RuViProfiliMaseTotal
@print rows
@ok
ruvios3d
)" + NewObject(2, "road", 104, 50) +
                                R"(RuViPpKarakteristicni
1005.6,154.209
@press load
./zid.prp
@select available Zid
@press add
@ok
)"));
    EXPECT_TRUE(Draws("TRUP3D2_ZID", {{40, -7.139, 100}, {120, -7.139, 100}}));
    // The section is still drawn, with its area and dimension.
    EXPECT_TRUE(Writes(" 2.62 m2"));
    EXPECT_TRUE(Writes("\n3.19"));
    // 2.616 m2 over 80 m, and half of it over 20 m at each end.
    EXPECT_NE(output.find("\nBETON\t261.6"), std::string::npos) << output;
    EXPECT_TRUE(Draws("ZID", {{1006.5, 154.193, 0}, {1007.339, 150, 0}}));
}

// The wall ends as (7, 103), (7, 105), (9, 105), (9, 100). Its area is first a triangle, then all of it.
TEST_F(SectionEditing, AWallIsReplacedCompletedAndTrimmedAndItsAreaEditedAndDeleted) {
    ASSERT_NO_FATAL_FAILURE(Run(beginning + NewObject(1, "road", 102) + R"(@menu 32786
@page Cross
@set areas on
@ok
pline
1004,103
1004,104
1005,104

RuViPpNovFromPoly
1005.6,102.209
1004,103.5
ZID

1
pline
1007,103
1007,105
1009,105

RuViPpZamenjavaFromPoly
1007,104
1004,103.5

pline
1009,105
1009,98

RuViPpDopolniFromPoly
1009,104
1007,104

RuViPpTrimExtendElem
Trim
1007,104
1013,100

1009,98.2
RuViPpEditPovrsina
New
1007,104
BETON

3
1007,103
1007,105
1009,100
_Koncaj
No
RuViPpEditPovrsina
Edit
1007.2,102.7
1009,100
1008,105
1009,105
_Koncaj

@esc
RuViSaveAs
./wall.ruw
)"));
    EXPECT_TRUE(Draws("ZID", {{1007, 103, 0}, {1007, 105, 0}, {1009, 105, 0}, {1009, 100, 0}}));
    EXPECT_FALSE(Draws("ZID", {{1009, 98, 0}}));
    EXPECT_FALSE(Draws("0", {{1009, 105, 0}}));
    EXPECT_TRUE(Writes(" 7.00 m2"));

    ASSERT_NO_FATAL_FAILURE(Run(R"(RuViOpenWorkspace
./wall.ruw
zoom 992,96
1010,106
RuViPpEditPovrsina
Delete
1007.2,102.7
ok
)"));
    EXPECT_FALSE(Writes(" 7.00 m2"));
    EXPECT_TRUE(LinesOn("BETON").empty());
    EXPECT_EQ(LinesOn("ZID").size(), 1u);
}

// The ballast's right edge is 1.7 m from the axis and 0.172 m under the rails.
TEST_F(SectionEditing, ARailwayTakesAnElementFromAPolylineAndAMovedVertex) {
    ASSERT_NO_FATAL_FAILURE(Run(beginning + NewObject(1, "railway", 102) + R"(pline
1001.7,101.828
1003,103
1006,103

RuViPpNovFromPoly
1001.3,101.828
1005,103
PERON

2
movevertex
1006,103
1007,104
RuViPpUpdateFromPoly
1005,103.5

ruvios3d
)"));
    EXPECT_TRUE(Draws("PERON", {{1001.7, 101.828, 0}, {1003, 103, 0}, {1007, 104, 0}}));
    EXPECT_TRUE(Draws("PERON", {{40, -1.7, 101.828}, {40, -7, 104}}));
    EXPECT_FALSE(Draws("0", {{1006, 103, 0}}));
}

// The bed is 2 m wide at 97, and the banks rise 3:2. In the picture the right one is on the left.
TEST_F(SectionEditing, AMirroredRiverIsEditedWhereTheUserPoints) {
    ASSERT_NO_FATAL_FAILURE(Run(beginning + NewObject(1, "regulation", 97) + R"(@menu 32786
@page Cross
@set mirrored on
@ok
RuViPrPrAddElem
_Novi
998,98.5
NASIP

1
998,98.5
997,100
996.5,101.5
_Zemin
-1:-1
_Konec
RuViPpEditElemPoint
999.5,97
999,97
2


@esc
RuViPpEditElemPoint
1001.2,97.3
1003,100
1:1

@esc
ruvios3d
)"));
    EXPECT_TRUE(Draws("PR_DNO_REGULACIJE", {{1001, 97, 0}, {998, 97, 0}}));
    EXPECT_TRUE(Draws("PR_BREZINA_LEVO", {{1001, 97, 0}, {1004, 100, 0}}));
    EXPECT_TRUE(Draws("NASIP", {{996, 100, 0}, {995.5, 101.5, 0}, {994, 100, 0}}));
    EXPECT_TRUE(Draws("NASIP", {{40, -4, 100}, {40, -4.5, 101.5}, {40, -6, 100}}));
}

// The bed is 2 m wide, 3 m deep, and gets a third metre on its right; the banks rise 3:2. The area stands on
// these, which every section has.
TEST_F(SectionEditing, ARiversBedTakesItsExcavationToAllSections) {
    ASSERT_NO_FATAL_FAILURE(Run(beginning + NewObject(1, "regulation", 97) + R"(@menu 32786
@page Cross
@set areas on
@ok
RuViPpEditElemPoint
1000.3,97
1001,97
2


@esc
RuViPpEditPovrsina
_Nova
1000.3,97
IZKOP

3
_Element
998,98.5
997,100
999,97
_Element
1003,98.5
1002,97
1004,100
_Koncaj
_Da
RuViPpObjectCopy
1000.3,97

_Vse
RuViProfiliMaseTotal
@print rows
@ok
)"));
    EXPECT_NE(output.find("\nIZKOP\t3000"), std::string::npos) << output;  // (3 + 7) / 2 * 3 m2 over 200 m
}
