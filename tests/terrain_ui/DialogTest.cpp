/*
 * Plays users in the surface dialog and the point settings dialog and checks what reaches the
 * surfaces and settings behind them. Each script of steps goes through host.Play(), and refused
 * input shows in host.Messages(). The fixture loads the bridge to civil surfaces first, since the
 * dialog offers these only while the bridge is there.
 */
#include "terrain/surfaces/CivilSurfaceBridge.h"
#include "terrain/ui/PointSettingsDialog.h"
#include "terrain/ui/SurfaceDialog.h"
#include "tests/TestDialogs.h"
#include "tests/terrain_ui/TerrainWindow.h"

#include <QRadioButton>

namespace {

class TerrainDialogs : public TerrainWindow {
protected:
    // Members are built before this body runs, so the resource override already holds when the
    // folder is asked for.
    TerrainDialogs() { GetCivSurfaceInterface().Load(ZeminResources().Folder() + "CivBridge.arx"); }

    const c_Zemin_ResourceOverride resources;
};

}  // namespace

TEST_F(TerrainDialogs, MakeSurfacesOfEachKind) {
    c_DlgSurface database;  // the first one is for the roads
    ASSERT_EQ(host.Play(database, "@refused ok", "@set name Dolina", "@ok"), QDialog::Accepted);
    EXPECT_EQ(host.Messages(), std::vector<std::string>{"Give the surface a name."});
    EXPECT_EQ(database.povrsina->GetSettings().layer, "RUTR_Dolina");

    // With a surface for the roads in place, a name alone now makes a TIN. It goes to the list of
    // TINs, so the database still counts one surface.
    c_DlgSurface tin;
    ASSERT_EQ(host.Play(tin, "@set name Mreža", "@ok"), QDialog::Accepted);
    EXPECT_EQ(tin.trPovrsina, c_trPovrsinaList::Get()->GetFirst());
    EXPECT_EQ(app.GetDatabase().GetPovrsine().size(), 1u);

    c_DlgSurface civil;
    // A civil surface needs a choice from the list instead of a typed name, and OK is refused
    // until there is one. It belongs to the database, which then counts two.
    ASSERT_EQ(host.Play(civil, "@press civil", "@refused ok", "@set civilSurface Pobočje", "@ok"),
              QDialog::Accepted);
    EXPECT_EQ(host.Messages().back(), "Choose a civil surface.");
    EXPECT_TRUE(civil.povrsina->IsCivil());
    EXPECT_EQ(civil.povrsina->GetCivilSurfaceName(), "Pobočje");
    EXPECT_EQ(app.GetDatabase().GetPovrsine().size(), 2u);
    EXPECT_TRUE(app.IsModified());
}

TEST_F(TerrainDialogs, ChangeASurfaceOnlyWhereTheUserDid) {
    c_RuTrPovrsina& surface = AddSurface("");
    surface.SetCivilSurface("Pob");
    c_DlgSurface untouched(&surface);
    EXPECT_FALSE(untouched.control<QRadioButton>("tin")->toolTip().isEmpty());
    // "Pob" isn't among the surfaces on offer, so the field shows nothing. Pressing OK must not
    // write that blank over the stored name.
    host.Play(untouched, Shows("civil", "on"), Shows("civilSurface", ""), CanUse("tin", false), "@ok");
    EXPECT_EQ(surface.GetCivilSurfaceName(), "Pob");
    host.Play(c_DlgSurface(&surface), "@set civilSurface EG", "@ok");
    EXPECT_EQ(surface.GetCivilSurfaceName(), "EG");
    // Turning to a database surface only ends the civil state; the civil name stays stored.
    host.Play(c_DlgSurface(&surface), Shows("civilSurface", "EG"), "@press database", "@ok");
    EXPECT_FALSE(surface.IsCivil());
    EXPECT_EQ(surface.GetCivilSurfaceName(), "EG");
    EXPECT_EQ(surface.GetName(), "") << "an empty name that nobody touched stays";
}

TEST_F(TerrainDialogs, WithoutACivilEditionThereAreNoCivilSurfaces) {
    GetCivSurfaceInterface().Unload();
    const c_DlgSurface dialog;
    EXPECT_FALSE(dialog.control<QRadioButton>("civil")->isEnabled());
    EXPECT_EQ(dialog.control<QRadioButton>("civil")->toolTip(), "There are no civil surfaces.");
}

TEST_F(TerrainDialogs, TakeColoursAsTheyAreWritten) {
    // Numbers from 0 to 256 are taken, and blanks around a word are ignored. The words count only
    // in capitals, hence "bylayer" is refused. An empty text gives 2 on fresh settings.
    const struct {
        const char* text;
        int colour;  // -1: refused
    } cases[] = {{"BYBLOCK", 0},  {" BYLAYER ", 256}, {"", 2},    {"7", 7},  {"256", 256},
                 {"bylayer", -1}, {"257", -1},        {"-1", -1}, {"7x", -1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.text);
        c_RuTrTockaNastavitve settings;
        // The quotes keep the blanks of " BYLAYER " and let an empty text through as a value.
        const std::string write = std::string("@set colour \"") + one.text + '"';
        if (one.colour < 0) {
            // A refused OK leaves the dialog open, so it takes a cancel to end the script.
            host.Play(c_DlgNastavitveZemin(&settings), write, "@refused ok", "@cancel");
            EXPECT_EQ(host.Messages(), std::vector<std::string>{
                                           "That is no colour: type its number or choose it from the list."});
        } else {
            host.Play(c_DlgNastavitveZemin(&settings), write, "@ok");
            EXPECT_EQ(settings.colour, one.colour);
        }
    }

    c_RuTrTockaNastavitve settings;
    host.AnswerColour(256);
    host.Play(c_DlgNastavitveZemin(&settings), "@press chooseColour", "@ok");
    EXPECT_EQ(settings.colour, 256);
}

TEST_F(TerrainDialogs, KnowBlockFilesOfTheDrawingFolderWithoutIt) {
    const std::string drawings = NativePath(ZeminResources().DrawingsFolder());
    // A file below the drawings folder is stored by its path from there, "Točke/Tocka.dwg"; one
    // from elsewhere keeps its full path.
    for (const auto& [file, known] : {std::pair(drawings + "Točke/Tocka.dwg", std::string("Točke/Tocka.dwg")),
                                      std::pair(folder / "Tocka.dwg", folder / "Tocka.dwg")}) {
        c_RuTrTockaNastavitve settings;
        host.AnswerFile(file);
        // The emptied block name is refused until browsing fills it again from the file's name,
        // here "Tocka". The name tag is not touched by the script and is expected to keep its
        // value.
        host.Play(c_DlgNastavitveZemin(&settings), "@set blockName", "@refused ok", "@press browse",
                  "@set heightTag H", "@ok");
        EXPECT_EQ(settings.blockFile, known);
        EXPECT_EQ(settings.blockName, "Tocka");
        EXPECT_EQ(settings.heightTag, "H");
        EXPECT_EQ(settings.nameTag, "OZNAKA");
    }
}
