#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

// From each report of totals that was printed.
std::vector<double> TotalsOf(const std::string& output, const std::string& quantity) {
    const std::string row = "\n" + quantity + "\t";
    std::vector<double> totals;
    for (std::size_t at = output.find(row); at != std::string::npos; at = output.find(row, at + 1))
        ScanReal(std::string_view(output).substr(at + row.size()), totals.emplace_back());
    return totals;
}

}  // namespace

TEST(Journey, TheSamplesRoadIsDesignedSavedOpenedAndChanged) {
    const TemporaryFolder folder;
    std::filesystem::create_directory(folder / "out");
    std::filesystem::create_directory_symlink(ProgramFolder() + "..", folder / "build");
    const std::string program = "--plugin " + ProgramFolder() + "RuviXrx.so --script ";

    const CadhostEnding designed =
        RunCadhost(folder, program + RUVI_SOURCE_DIR
                               "/resources/sample/dolina.scr --save out/dolina.dxf build/Sample/dolina.dxf");
    ASSERT_EQ(designed.status, 0) << designed.output;
    EXPECT_EQ(designed.output.find("don't reach the ground"), std::string::npos) << designed.output;
    for (const char* picture : {"plan", "profile", "sections", "tracks", "river", "body"})
        EXPECT_TRUE(FileExists(folder / FormatText("out/%s.png", picture)));

    // The grade line is raised by a metre at its second apex.
    SaveFile(folder / "later.scr", R"(RuViOpenWorkspace
out/dolina.ruw
ruvi
@select workspace #1 #1 Cesta
RuViProfiliMaseTotal
@print rows
@ok
ruvp
270,13172
270,13182
@esc
RuViProfiliMaseTotal
@print rows
@ok
@select workspace #1 #1 Cesta #4
@menu 32827
@print signs
@print marks
@cancel
@select workspace #1 #1 "Levi tir"
RuViPisaniVzdolzni
@print rows
@ok
@select workspace #1 #1 Reka
RuViRgHecExp
out/later.geo
)");
    const CadhostEnding later = RunCadhost(folder, program + "later.scr out/dolina.dxf");
    ASSERT_EQ(later.status, 0) << later.output;
    // The track falls from 320.5 by 2.5 m in 520 m.
    EXPECT_NE(later.output.find("\t0+260.000\t\t\t319.25"), std::string::npos) << later.output;
    // Of the post's two signs the upper one was taken down. Of the crossing only its picture is kept.
    EXPECT_NE(later.output.find("\nPedestrian crossing\t"), std::string::npos) << later.output;
    EXPECT_EQ(later.output.find("Speed limit 50"), std::string::npos) << later.output;
    EXPECT_NE(later.output.find("\nArrow ahead\t"), std::string::npos) << later.output;
    const std::string drawing = ContentOf(folder / "out/dolina.dxf");
    EXPECT_NE(drawing.find("RuViBlkPrehod"), std::string::npos);

    const std::string geometry = ContentOf(folder / "out/reka.geo");
    const std::string laterGeometry = ContentOf(folder / "out/later.geo");
    EXPECT_NE(geometry.find("STATION: 160.000\r\n\r\nBANK POSITIONS: 0.198 , 0.866"), std::string::npos);
    EXPECT_EQ(laterGeometry, geometry);

    const std::vector<double> cut = TotalsOf(designed.output + later.output, "Cut");
    const std::vector<double> fill = TotalsOf(designed.output + later.output, "Fill");
    ASSERT_EQ(cut.size(), 3u);
    ASSERT_EQ(fill.size(), 3u);
    EXPECT_EQ(cut[1], cut[0]);
    EXPECT_EQ(fill[1], fill[0]);
    // A wedge of 620 m by 1 m under a road that is 12 to 18 m wide with its slopes.
    EXPECT_NEAR((cut[1] - cut[2]) + (fill[2] - fill[1]), 310 * 15, 310 * 3);
}
