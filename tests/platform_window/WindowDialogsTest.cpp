/*
 * Checks the dialogs for files, messages and colours that GetUserDialogs() opens, and the
 * clipboard of the desktop. A call that opens a dialog returns only when it is closed, so its test
 * first queues a step with InNextDialog and then makes the call. The step runs while the dialog is
 * open, fills it in and has to close it, or the test would hang. Where one dialog opens another,
 * the steps are queued from within each other.
 */
#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Clipboard.h"
#include "platform/os/Files.h"
#include "platform/window/view/Colours.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestWindow.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QKeyEvent>
#include <QLayout>
#include <QLineEdit>
#include <QPushButton>
#include <QTimer>

namespace {

// Does something in the dialog that opens next.
template <typename Step>
void InNextDialog(Step step) {
    // A timer of 0 fires as soon as events are processed, which first happens in the loop of the
    // modal dialog. Nothing may process events between queueing the step and opening the dialog,
    // or there would be no active modal widget to use.
    QTimer::singleShot(0, [step] { step(*static_cast<QDialog*>(QApplication::activeModalWidget())); });
}

}  // namespace

TEST(WindowDialogs, DrawingFilesHaveTheHostsEnding) {
    const TemporaryFolder folder;
    SaveFile(folder / "STTOCKA.dxf", "drawing");
    FileQuestion question;
    // The filter pairs each name with its pattern, parted by | and ended by ||. The caller asks
    // for dwg, but the names shown and the ending added must be dxf.
    question.filter = "Select Drawing File (*.dwg)|*.dwg|All Files (*.*)|*.*||";
    question.defaultExtension = "*.dwg";
    question.folder = folder.path();
    InNextDialog([](QDialog& dialog) {
        EXPECT_EQ(static_cast<QFileDialog&>(dialog).nameFilters(),
                  QStringList({"Select Drawing File (*.dxf)", "All Files (*)"}));
        dialog.findChild<QLineEdit*>()->setText("STTOCKA");
        dialog.accept();
    });
    EXPECT_EQ(GetUserDialogs().chooseFile(question), folder / "STTOCKA.dxf");

    InNextDialog([](QDialog& dialog) { dialog.reject(); });
    EXPECT_EQ(GetUserDialogs().chooseFile(question), std::nullopt);
}

TEST(WindowDialogs, AskBeforeTheFileIsReplacedThatWillBeWritten) {
    const TemporaryFolder folder;
    FileQuestion question;
    question.save = true;
    question.folder = folder.path();
    question.filter = "Drawings (*.dwg)|*.dwg|All files (*.*)|*.*||";
    question.defaultExtension = "*.dwg";
    // The second name is what chooseFile returns, the third the file whose presence raises the
    // question. plan.dwg comes back as typed although plan.dxf is asked about, and the ".2" of
    // "Plan 1.2" does not count as an ending.
    for (const auto& [typed, chosen, written] :
         {std::tuple{"plan.dwg", "plan.dwg", "plan.dxf"}, {"Plan 1.2", "Plan 1.2.dxf", "Plan 1.2.dxf"}}) {
        SaveFile(folder / written, "drawing");
        for (const bool replaces : {false, true}) {
            InNextDialog([=](QDialog& dialog) {
                // This has to be queued before accept() below, because accepting opens the
                // question about replacing.
                InNextDialog([=, &dialog](QDialog& asked) {
                    // After No the file dialog returns with the typed text, so a further step must
                    // be waiting to reject it.
                    if (!replaces)
                        InNextDialog([=](QDialog& again) {
                            EXPECT_EQ(again.findChild<QLineEdit*>()->text(), typed);
                            again.reject();
                        });
                    asked.findChild<QDialogButtonBox*>()
                        ->button(replaces ? QDialogButtonBox::Yes : QDialogButtonBox::No)
                        ->click();
                });
                dialog.findChild<QLineEdit*>()->setText(typed);
                static_cast<QDialog&>(dialog).accept();
            });
            const std::optional<std::string> path = GetUserDialogs().chooseFile(question);
            EXPECT_EQ(path, replaces ? std::optional(folder / chosen) : std::nullopt);
        }
    }
}

TEST(WindowDialogs, EscAnswersWithTheHarmlessButton) {
    const auto ask = [](MessageButtons buttons) {
        InNextDialog([](QDialog& dialog) {
            // The key is sent to the dialog itself, so the answer does not hang on which button
            // has the focus.
            QKeyEvent esc(QEvent::KeyPress, Qt::Key_Escape, Qt::NoModifier);
            QApplication::sendEvent(&dialog, &esc);
        });
        return GetUserDialogs().showMessage("<b>10 < 20?</b>", "Test", buttons, MessageIcon::Question);
    };
    EXPECT_EQ(ask(MessageButtons::Ok), MessageAnswer::Ok);
    EXPECT_EQ(ask(MessageButtons::OkCancel), MessageAnswer::Cancel);
    EXPECT_EQ(ask(MessageButtons::YesNo), MessageAnswer::No);
    EXPECT_EQ(ask(MessageButtons::YesNoCancel), MessageAnswer::Cancel);
}

TEST(WindowDialogs, ColoursAreChosenByNumberOrName) {
    const auto choose = [](const QString& text, bool allowByLayerAndBlock) {
        InNextDialog([text](QDialog& dialog) {
            dialog.findChild<QLineEdit*>()->setText(text);
            QPushButton* ok = dialog.findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok);
            // OK is disabled for a text that is refused; rejecting then ends the dialog, and the
            // answer is nullopt.
            ok->isEnabled() ? ok->click() : dialog.reject();
        });
        return GetUserDialogs().chooseColour({5, 7, allowByLayerAndBlock});
    };
    EXPECT_EQ(choose("30", true), 30);
    EXPECT_EQ(choose("bylayer", true), 256);
    EXPECT_EQ(choose("BYBLOCK", true), 0);
    // With the flag off, by-layer is refused both as a word and as its number 256.
    for (const char* refused : {"", "256", "-1", "12a", "BYLAYER"})
        EXPECT_EQ(choose(refused, false), std::nullopt) << refused;
}

TEST(WindowDialogs, AClickChoosesTheColourThatIsSeenThere) {
    // The corners of the table of hues, and the last pixels of its first cell.
    for (const auto& [at, colour] :
         {std::pair{QPoint(0, 0), 18}, {{18, 18}, 18}, {{478, 0}, 248}, {{0, 198}, 19}}) {
        InNextDialog([at = at, colour = colour](QDialog& dialog) {
            // The table is taken as the first item of the dialog's layout, so this depends on the
            // order there.
            QWidget* const table = dialog.layout()->itemAt(0)->widget();
            // The painted colour is checked before the click, so that what is seen and what is
            // chosen are held to the same number.
            EXPECT_EQ(table->grab().toImage().pixel(at), ColourOfIndex(colour));
            QMouseEvent press(QEvent::MouseButtonPress, at, at, Qt::LeftButton, Qt::LeftButton,
                              Qt::NoModifier);
            QApplication::sendEvent(table, &press);
            dialog.accept();
        });
        EXPECT_EQ(GetUserDialogs().chooseColour({5, 7, false}), colour);
    }
}

TEST(WindowDialogs, TheDesktopsClipboardKeepsTextAndNamedData) {
    // The length is given because the data begins with a zero byte, where a plain C string would
    // end at once.
    const std::string bytes("\0\x1\xff RUVI", 8);
    EXPECT_TRUE(GetClipboard().SetData("RUVI Design Object/č", bytes));
    // Names match without regard to case, for č and Č too, but part of a name finds nothing.
    EXPECT_EQ(GetClipboard().Data("ruvi design object/Č"), bytes);
    EXPECT_EQ(GetClipboard().Data("RUVI"), std::nullopt);
    EXPECT_EQ(GetClipboard().Text(), std::nullopt);
    // Setting a text replaces all that the clipboard held, so the named data is gone afterwards.
    EXPECT_TRUE(GetClipboard().SetText("1.5 2.5 š"));
    EXPECT_EQ(GetClipboard().Text(), "1.5 2.5 š");
    EXPECT_EQ(GetClipboard().Data("RUVI Design Object/č"), std::nullopt);
}
