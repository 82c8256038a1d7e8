/*
 * Checks the services that stand between the program and the system: stored settings, new
 * identifiers, loaded modules, language libraries and the clipboard. Names written with
 * backslashes, other case or other extensions must lead to the files that exist here. Settings are
 * kept in a temporary folder, which the fixture puts in place of the user's own.
 */
#include "platform/os/System.h"

#include "platform/os/Clipboard.h"
#include "platform/os/Files.h"
#include "platform/os/ResourceModule.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

class Settings : public testing::Test {
protected:
    // The folder member is built before this body runs and removed after the destructor's body, so
    // the variable names an existing folder throughout.
    Settings() { setenv("XDG_CONFIG_HOME", folder.path().c_str(), 1); }
    ~Settings() override { unsetenv("XDG_CONFIG_HOME"); }

    TemporaryFolder folder;
};

TEST_F(Settings, OutliveARun) {
    EXPECT_EQ(ReadSetting("RUVI\\A\\", "File1"), std::nullopt);
    // Tab and line break separate the parts of the settings file, so a value that contains them,
    // or ends in a backslash, must be escaped to come back unchanged.
    ASSERT_TRUE(WriteSetting("RUVI\\A\\", "File1", "C:\\new\tproject\n\\"));
    ASSERT_TRUE(WriteSetting("RUVI\\A", "File2", ""));
    // Key and name joined would equal those of the first setting, yet the two must stay apart.
    ASSERT_TRUE(WriteSetting("RUVI", "A\\File1", "another"));
    EXPECT_EQ(ReadSetting("ruvi\\a", "FILE1"), "C:\\new\tproject\n\\");
    // An empty value is a value, unlike the nullopt of a missing one.
    EXPECT_EQ(ReadSetting("RUVI\\A\\", "File2"), "");
    ASSERT_TRUE(WriteSetting("ruvi\\A", "file1", "changed"));
    EXPECT_EQ(ReadSetting("RUVI\\A", "File1"), "changed");
    EXPECT_EQ(ReadSetting("RUVI", "A\\File1"), "another");
    EXPECT_TRUE(UserFolder().starts_with(folder.path()));
}

TEST_F(Settings, SurviveADamagedFile) {
    // Lines without a tab, empty or with empty parts are passed over; the lone backslash at the
    // end escapes nothing and stays. Writing another setting must not lose the readable line.
    ASSERT_EQ(SaveFile(UserFolder() + "settings.txt", "no tab\n\n\t\t\nk\tn\tv\\"), FileCause::None);
    EXPECT_EQ(ReadSetting("k", "n"), "v\\");
    EXPECT_TRUE(WriteSetting("k", "m", "w"));
    EXPECT_EQ(ReadSetting("k", "n"), "v\\");
}

TEST(System, GuidsAreWellFormedAndNew) {
    std::string form = NewGuidText();
    // Only capital hexadecimal digits are replaced, so small letters would fail the comparison.
    for (char& c : form)
        if (std::string_view("0123456789ABCDEF").find(c) != std::string_view::npos) c = 'X';
    EXPECT_EQ(form, "{XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}");
    EXPECT_NE(NewGuidText(), NewGuidText());
}

TEST(System, LoadsModulesByTheirOwnNames) {
    const std::string library = ModuleFileOf(reinterpret_cast<const void*>(&NewGuidText));
    ASSERT_TRUE(library.ends_with("/libplatform_os.so")) << library;

    std::string error;
    // "/libplatform_os.so" has 18 characters; cutting them leaves the folder, to which the same
    // name is added in another spelling.
    const auto module =
        LoadedModule::Load(library.substr(0, library.size() - 18) + "\\LIBplatform_os.ARX", error);
    ASSERT_TRUE(module) << error;
    // The entry is looked up by its mangled C++ name.
    EXPECT_TRUE(module->Entry<std::string()>("_Z11NewGuidTextB5cxx11v"));
    EXPECT_FALSE(module->Entry<void()>("noSuchEntry"));

    for (const char* path : {"libplatform_os.so", "./none.arx", "", "/"}) {
        EXPECT_FALSE(LoadedModule::Load(path, error)) << path;
        EXPECT_NE(error, "") << path;
    }
}

TEST(System, FindsLanguageLibrariesByTheirOwnNames) {
    class Library : public ResourceModule {
        bool LoadText(unsigned, std::string&) const override { return false; }
        std::string LoadFile(std::string_view) const override { return {}; }
    };
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "TrResSlo.rcc", "x"), FileCause::None);
    std::string asked;
    SetResourceModuleLoader([&](const std::string& path) {
        asked = path;
        return std::make_unique<Library>();
    });
    // The name is matched without case and with the other extension, and the loader gets the path
    // as it is on the disk.
    EXPECT_TRUE(LoadResourceModule(folder / "TRRESSLO.dll"));
    EXPECT_EQ(asked, folder / "TrResSlo.rcc");
    EXPECT_FALSE(LoadResourceModule(folder / "TrResEng.dll"));
    // The loader refers to a local variable, so it must be gone before the test returns.
    SetResourceModuleLoader({});
}

TEST(System, ClipboardHoldsOneThing) {
    GetClipboard().SetText("besedilo");
    EXPECT_EQ(GetClipboard().Text(), "besedilo");
    EXPECT_EQ(GetClipboard().Data("RuviFolder"), std::nullopt);
    // New data replaces the text, and the zero inside it must not end it.
    GetClipboard().SetData("RuviFolder", std::string_view("a\0b", 3));
    EXPECT_EQ(GetClipboard().Text(), std::nullopt);
    EXPECT_EQ(GetClipboard().Data("RuviFolder"), std::string("a\0b", 3));
}

}  // namespace
