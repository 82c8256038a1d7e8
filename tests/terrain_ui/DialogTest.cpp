#include "terrain/surfaces/CivilSurfaceBridge.h"
#include "terrain/ui/PointSettingsDialog.h"
#include "terrain/ui/SurfaceDialog.h"
#include "tests/terrain_ui/TerrainWindow.h"

#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>

namespace {

class TerrainDialogs : public TerrainWindow {
protected:
    TerrainDialogs() { GetCivSurfaceInterface().Load(ZeminResources().Folder() + "CivBridge.arx"); }
    ~TerrainDialogs() override { SetDialogDriver({}); }

    // Lets the user do something in the next dialogs and press OK.
    static void Play(std::function<void(Dialog&)> user) {
        SetDialogDriver([user](Dialog& dialog) {
            user(dialog);
            Press(dialog, "ok");
        });
    }
    static void Press(Dialog& dialog, const char* button) { dialog.control<QPushButton>(button)->click(); }
    static void Choose(Dialog& dialog, const char* kind) { dialog.control<QRadioButton>(kind)->click(); }
    // As a user does, so that the field knows that it was changed.
    static void Write(Dialog& dialog, const char* field, const char* text) {
        dialog.control<QLineEdit>(field)->selectAll();
        dialog.control<QLineEdit>(field)->insert(text);
    }

    const c_Zemin_ResourceOverride resources;
};

}  // namespace

TEST_F(TerrainDialogs, MakeSurfacesOfEachKind) {
    Play([](Dialog& dialog) { Write(dialog, "name", "Mreža"); });
    c_DlgSurface tin;
    ASSERT_EQ(tin.run(), QDialog::Accepted);
    EXPECT_EQ(tin.trPovrsina, c_trPovrsinaList::Get()->GetFirst());
    EXPECT_TRUE(app.GetDatabase().GetPovrsine().empty());

    Play([](Dialog& dialog) {
        Choose(dialog, "database");
        Press(dialog, "ok");
        ASSERT_TRUE(dialog.isVisible()) << "without a name";
        Write(dialog, "name", "Dolina");
    });
    c_DlgSurface database;
    ASSERT_EQ(database.run(), QDialog::Accepted);
    EXPECT_EQ(host.Messages(), std::vector<std::string>{"Surface name can't be empty!"});
    EXPECT_EQ(database.povrsina->GetSettings().layer, "RUTR_Dolina");

    Play([](Dialog& dialog) {
        Choose(dialog, "civil");
        Press(dialog, "ok");
        ASSERT_TRUE(dialog.isVisible()) << "without a civil surface";
        dialog.control<QComboBox>("civilSurface")->setCurrentText("Pobočje");
    });
    c_DlgSurface civil;
    ASSERT_EQ(civil.run(), QDialog::Accepted);
    EXPECT_EQ(host.Messages().back(), "Select Civil3D Surface!");
    EXPECT_TRUE(civil.povrsina->IsCivil());
    EXPECT_EQ(civil.povrsina->GetCivilSurfaceName(), "Pobočje");
    EXPECT_EQ(app.GetDatabase().GetPovrsine().size(), 2u);
    EXPECT_TRUE(app.IsModified());
}

TEST_F(TerrainDialogs, ChangeASurfaceOnlyWhereTheUserDid) {
    c_RuTrPovrsina& surface = AddSurface("");
    surface.SetCivilSurface("Pob");
    const auto edit = [&](std::function<void(Dialog&)> user) {
        Play(std::move(user));
        EXPECT_EQ(c_DlgSurface(&surface).run(), QDialog::Accepted);
    };
    edit([](Dialog& dialog) {
        EXPECT_TRUE(dialog.control<QRadioButton>("civil")->isChecked());
        EXPECT_EQ(dialog.control<QComboBox>("civilSurface")->currentIndex(), -1) << "no name is the same";
        EXPECT_FALSE(dialog.control<QRadioButton>("tin")->isEnabled());
        EXPECT_FALSE(dialog.control<QRadioButton>("tin")->toolTip().isEmpty());
    });
    EXPECT_EQ(surface.GetCivilSurfaceName(), "Pob");
    edit([](Dialog& dialog) { dialog.control<QComboBox>("civilSurface")->setCurrentText("EG"); });
    EXPECT_EQ(surface.GetCivilSurfaceName(), "EG");
    edit([](Dialog& dialog) {
        EXPECT_EQ(dialog.control<QComboBox>("civilSurface")->currentText(), "EG");
        Choose(dialog, "database");
    });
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
    const struct {
        const char* text;
        int colour;  // -1: refused
    } cases[] = {{"BYBLOCK", 0},  {" BYLAYER ", 256}, {"", 2},    {"7", 7},  {"256", 256},
                 {"bylayer", -1}, {"257", -1},        {"-1", -1}, {"7x", -1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.text);
        c_RuTrTockaNastavitve settings;
        Play([&](Dialog& dialog) { Write(dialog, "colour", one.text); });
        const bool isTaken = c_DlgNastavitveZemin(&settings).run() == QDialog::Accepted;
        EXPECT_EQ(isTaken ? settings.colour : -1, one.colour);
    }
    EXPECT_EQ(host.Messages(), std::vector<std::string>(4, "Invalid Color!"));

    c_RuTrTockaNastavitve settings;
    host.AnswerColour(256);
    Play([](Dialog& dialog) { Press(dialog, "chooseColour"); });
    c_DlgNastavitveZemin(&settings).run();
    EXPECT_EQ(settings.colour, 256);
}

TEST_F(TerrainDialogs, KnowBlockFilesOfTheDrawingFolderWithoutIt) {
    const std::string drawings = NativePath(ZeminResources().DrawingsFolder());
    for (const auto& [file, known] : {std::pair(drawings + "Točke/Tocka.dwg", std::string("Točke/Tocka.dwg")),
                                      std::pair(folder / "Tocka.dwg", folder / "Tocka.dwg")}) {
        c_RuTrTockaNastavitve settings;
        host.AnswerFile(file);
        Play([](Dialog& dialog) {
            Write(dialog, "blockName", "");
            Press(dialog, "ok");
            ASSERT_TRUE(dialog.isVisible()) << "without a block";
            Press(dialog, "browse");
            Write(dialog, "heightTag", "H");
        });
        EXPECT_EQ(c_DlgNastavitveZemin(&settings).run(), QDialog::Accepted);
        EXPECT_EQ(settings.blockFile, known);
        EXPECT_EQ(settings.blockName, "Tocka");
        EXPECT_EQ(settings.heightTag, "H");
        EXPECT_EQ(settings.nameTag, "OZNAKA");
    }
}
