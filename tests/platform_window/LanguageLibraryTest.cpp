/*
 * Checks which texts, dialogs, menus and bitmaps come out of the resource library that is current.
 * A Speaking object loads a library and makes it current, and its destructor leaves none current.
 * Where several stand at once, the one created last decides what Dialog and LoadMenu read, while
 * text() asks the object's own library.
 */
#include "platform/os/ResourceModule.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Dialog.h"
#include "tests/TestWindow.h"
#include "tests/platform_window/TestLibrary.h"

TEST(LanguageLibrary, EachOpenLibraryAnswersInItsOwnLanguage) {
    const Speaking slovenian("TestResSlo.dll");
    const Speaking english("TestResEng.dll");
    EXPECT_EQ(slovenian.text(102), "Pokaži točko");
    EXPECT_EQ(english.text(102), "Show a point");
    // The empty text is an answer of its own: text() starts from "old", so LoadText must have
    // overwritten it.
    EXPECT_EQ(english.text(103), "");

    EXPECT_EQ(Dialog(214).windowTitle(), "Surface");
    EXPECT_EQ(LoadMenu(212, 1)->title(), "Surface");
    const Speaking again("TestResSlo.dll");
    EXPECT_EQ(Dialog(214).windowTitle(), "Površina");
}

TEST(LanguageLibrary, MissingPartsAreToldFromPresentOnes) {
    EXPECT_EQ(LoadResourceModule(LibraryPath("TestResDeu.dll")), nullptr);
    // No library is current yet, so the dialog that is complete below cannot be complete here.
    EXPECT_FALSE(Dialog(214).isComplete());

    const Speaking slovenian("TestResSlo.dll");
    EXPECT_TRUE(Dialog(214).isComplete());
    EXPECT_FALSE(Dialog(215).isComplete());
    EXPECT_EQ(Dialog(215).run(), QDialog::Rejected);
    EXPECT_EQ(LoadMenu(212, 2), nullptr);
    EXPECT_EQ(LoadMenu(213, 0), nullptr);
    EXPECT_TRUE(LoadBitmap("BITMAP_OTHER").isNull());
    EXPECT_EQ(LoadBitmap("BITMAP_POINT").toImage().pixelColor(12, 12), QColor(255, 0, 0));
}

TEST(LanguageLibrary, MenusSendTheirCommandNumbers) {
    const Speaking english("TestResEng.dll");
    const std::unique_ptr<QMenu> menu = LoadMenu(212, 1);
    ASSERT_NE(menu, nullptr);
    QList<int> numbers;
    // findChildren also goes down into the sub-menu, whereas actions() below counts the top level
    // only.
    for (const QAction* action : menu->findChildren<QAction*>())
        if (action->data().isValid()) numbers.append(action->data().toInt());
    EXPECT_EQ(numbers, QList<int>({32769, 32773}));
    EXPECT_EQ(menu->actions().size(), 3);  // the sub-menu, a line, a command
}

TEST(LanguageLibrary, NamesOfTheSystemAreShownTranslatedAndStayAsTheyAreStored) {
    std::string stored = "Vkop";
    {
        const Speaking english("TestResEng.dll");
        EXPECT_EQ(ShownName(stored), "Cut");
        EXPECT_EQ(ShownName("Zid"), "Zid");
        EXPECT_EQ(StoredNamesOf("Cut"), std::vector<std::string>{"Vkop"});

        StoreTypedName(stored, "Cut");
        EXPECT_EQ(stored, "Vkop");

        // For a Slovenian client.
        std::string typed = "Rob";
        StoreTypedName(typed, "Vkop");
        EXPECT_EQ(ShownName(typed), "Vkop");
        // A plain "Vkop" is shown as "Cut" in English, so the name typed as "Vkop" must have been
        // stored in another form.
        StoreTypedName(typed, "Cut");
        EXPECT_EQ(ShownName(typed), "Cut");
    }
    EXPECT_EQ(ShownName(stored), "Vkop");
    // With no library current "Cut" translates nothing, so it is stored as a new name.
    StoreTypedName(stored, "Cut");
    EXPECT_EQ(stored, "Cut");
}
