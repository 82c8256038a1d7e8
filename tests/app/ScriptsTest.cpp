/*
 * Drives the plug-in's dialogs, menus and prompts from scripts, and checks both what they draw and
 * how a script that can't go on is reported. Each run is asked to save over keep.dxf, which starts
 * as a plain word, so its content tells whether a save took place. A script that stops must give
 * status 1, name its line and leave that file as it was.
 */
#include "platform/os/Files.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

class Scripts : public testing::Test {
protected:
    Scripts() {
        // Number, x, y and height: a square of 10 by 10 that rises from 100 to 110 along x.
        SaveFile(folder / "points.txt", "1 0 0 100\n2 10 0 110\n3 10 10 110\n4 0 10 100\n");
        SaveFile(folder / "damaged.dxf", "no drawing");
        SaveFile(folder / "damaged.terrain", "no terrain");
        SaveFile(folder / "keep.dxf", "mine");
    }

    CadhostEnding Run(const std::string& script) {
        SaveFile(folder / "test.scr", script);
        return RunCadhost(folder,
                          "--plugin " + ProgramFolder() + "RuviXrx.so --script test.scr --save keep.dxf");
    }

    // Lines 1 to 3 open the dialog of a new surface.
    const std::string newSurface = "ruvizemin\n@select terrain #1\n@menu 32768\n";
    // Lines 1 to 6.
    const std::string newRoad = "ruvi\n@select workspace #1\n@menu 32775\n@menu 32772\n@set name N\n@ok\n";
    TemporaryFolder folder;
};

}  // namespace

TEST_F(Scripts, ImportPointsThroughThePaletteAndAskAHeight) {
    const CadhostEnding run = Run(newSurface + R"(@set database on
@set name Dolina
@picture dialog.png
@ok
@select terrain #1 Dolina
@press BITMAP_IMPORT_FILE
points.txt
@menu 32791
@set layer TOCKE
@ok
@menu 32791
@print layer
@cancel
@press BITMAP_INFO_POINT
2.5,5
@press BITMAP_INFO_POINT
@press BITMAP_DWG_DRAW_TRIANGULATION
)");
    EXPECT_EQ(run.status, 0) << run.output;
    // The line breaks on both sides keep the script's own "@set layer TOCKE" from matching.
    EXPECT_NE(run.output.find("\nTOCKE\n"), std::string::npos) << run.output;
    // The surface rises by 1 for each 1 of x, so at x = 2.5 it is at 102.5, whichever diagonal
    // splits the square.
    EXPECT_NE(run.output.find("102.5"), std::string::npos) << run.output;
    EXPECT_TRUE(FileExists(folder / "dialog.png"));
    std::string drawing;
    ReadFile(folder / "keep.dxf", drawing);
    EXPECT_NE(drawing.find("\nPOLYLINE"), std::string::npos)
        << "the palette ends the command that waits, and draws";
}

TEST_F(Scripts, NeverFailInSilence) {
    const std::pair<std::string, const char*> cases[] = {
        {newSurface + "@set nmae Dolina\n@ok\n", "line 4: @set nmae Dolina: No control is called \"nmae\""},
        {newSurface + "@ok\n", "line 4: @ok: The dialog has refused"},
        {newSurface + "zoom e\n", "line 4: The dialog"},
        {newSurface, "line 3: The dialog"},
        {"ruvizemin\n@select terrain #1 Nikjer\n", "line 2: @select terrain #1 Nikjer: No row"},
        {"ruvizemin\n@select terrain #1\n@menu 32769\n", "line 3: @menu 32769: The menu has no entry"},
        {"@press add\n", "line 1: @press add: No dialog or palette"},
        {"zoom e\nnosuch\n", "line 2: Unknown command"},
        {"zoom\nhere\n", "line 2: A point is needed"},
        {"open\ndamaged.dxf\n", "line 2: "},
        {"open\nnone.dxf\n", "line 2: "},
        {"open\n", "line 1: Nobody answers"},
        {"open\n@cancel\n", "line 2: Nobody answers"},
        {"saveas\nnone/a.dxf\n", "line 2: "},
        {"saveas\nplan.dxf\n@picture drawing plan.dxf\nsaveas\nplan.dxf\n", "line 5: Nobody answers"},
        {"ruvitropen\ndamaged.terrain\n", "line 2: "},
        {newRoad + "@select workspace #1 #1 #1 #4\n@menu 32826\n_Steber\n./damaged.dxf\n",
         "line 10: The file"},
        {newRoad + "@select workspace #1 #1 #1 #3\n@menu 32785\n@press import\n@next\n"
                   "@set file damaged.dxf\n@next\n@finish\n",
         "line 13: Sections read: 0"}};
    for (const auto& [script, complaint] : cases) {
        const CadhostEnding run = Run(script);
        EXPECT_EQ(run.status, 1) << script;
        EXPECT_NE(run.output.find(std::string("cadhost: test.scr stopped at ") + complaint),
                  std::string::npos)
            << run.output;
        std::string kept;
        ReadFile(folder / "keep.dxf", kept);
        // The folder is shared by all cases and keep.dxf isn't written afresh between them. Once
        // it was overwritten, the later checks would say nothing about their own case, so the test
        // ends here.
        ASSERT_EQ(kept, "mine") << script;
    }
}
