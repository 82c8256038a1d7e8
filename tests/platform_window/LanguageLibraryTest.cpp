#include "platform/os/ResourceModule.h"
#include "platform/window/dialogs/Dialog.h"
#include "tests/TestWindow.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>

namespace {

std::string LibraryPath(const std::string& name) {
    return QCoreApplication::applicationDirPath().toStdString() + "/" + name;
}

// Takes texts and dialogs from a library while it stands.
class Speaking {
public:
    explicit Speaking(const std::string& library) : m_library(LoadResourceModule(LibraryPath(library))) {
        SetCurrentResources(m_library.get());
    }
    ~Speaking() { SetCurrentResources(nullptr); }

    std::string text(unsigned number) const {
        std::string text = "old";
        m_library->LoadText(number, text);
        return text;
    }

private:
    std::unique_ptr<ResourceModule> m_library;
};

}  // namespace

TEST(LanguageLibrary, EachOpenLibraryAnswersInItsOwnLanguage) {
    const Speaking slovenian("TestResSlo.dll");
    const Speaking english("TestResEng.dll");
    EXPECT_EQ(slovenian.text(102), "Pokaži točko");
    EXPECT_EQ(english.text(102), "Show a point");
    EXPECT_EQ(english.text(103), "");

    EXPECT_EQ(Dialog(214).windowTitle(), "Surface");
    EXPECT_EQ(LoadMenu(212, 1)->title(), "Surface");
    const Speaking again("TestResSlo.dll");
    EXPECT_EQ(Dialog(214).windowTitle(), "Površina");
}

TEST(LanguageLibrary, MissingPartsAreToldFromPresentOnes) {
    EXPECT_EQ(LoadResourceModule(LibraryPath("TestResDeu.dll")), nullptr);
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
    for (const QAction* action : menu->findChildren<QAction*>())
        if (action->data().isValid()) numbers.append(action->data().toInt());
    EXPECT_EQ(numbers, QList<int>({32769, 32773}));
    EXPECT_EQ(menu->actions().size(), 3);  // the sub-menu, a line, a command
}

TEST(LanguageLibrary, DialogsAnswerToTheirPlayer) {
    class NameDialog : public Dialog {
    public:
        NameDialog() : Dialog(214) {}
        void accept() override {
            if (!control<QLineEdit>("name")->text().isEmpty()) Dialog::accept();
        }
    };
    const Speaking slovenian("TestResSlo.dll");
    EXPECT_EQ(NameDialog().run(), QDialog::Rejected) << "nobody could have answered";

    const auto press = [](Dialog& dialog) {
        dialog.control<QDialogButtonBox>("buttons")->button(QDialogButtonBox::Ok)->click();
    };
    SetDialogDriver(press);
    EXPECT_EQ(NameDialog().run(), QDialog::Rejected) << "a refused answer keeps it open";
    SetDialogDriver([&](Dialog& dialog) {
        dialog.control<QLineEdit>("name")->setText("Teren");
        press(dialog);
    });
    EXPECT_EQ(NameDialog().run(), QDialog::Accepted);
    SetDialogDriver({});
}
