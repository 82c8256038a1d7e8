/*
 * Shows the module's version and, where the settings hold them, a contact and a web page. One box
 * is built at the first request and then kept, so later requests bring up the same one until it is
 * destroyed.
 */
#include "app/commands/AboutBox.h"

#include "model/application/DesignApplication.h"
#include "platform/os/System.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Dialog.h"

#include <QLabel>
#include <QMainWindow>
#include <QUrl>

namespace {

// A setting that is missing reads as empty text, which is what hides its row in the box.
QString SupportSetting(std::string_view name) {
    return QString::fromStdString(ReadSetting(R"(RUVI\Tandrel\RUVI1.0\Support)", name).value_or(""));
}

// The address is escaped both in the link and in the shown text, since a label reads it as markup.
// One without a scheme gets one in the link only, and is shown as it was entered.
QString LinkTo(const QString& address) {
    return QString("<a href=\"%1\">%2</a>")
        .arg(QUrl::fromUserInput(address).toString(QUrl::FullyEncoded).toHtmlEscaped(),
             address.toHtmlEscaped());
}

class c_DlgAbout : public Dialog {
public:
    c_DlgAbout() : Dialog(219, GetMainWindow()) {
        setText("version", GetRuviApp()->GetVersion());
        const QString contact = SupportSetting("Contact");
        // The contact is free text, so signs such as < must appear as they are and not be read as
        // markup.
        control<QLabel>("contact")->setTextFormat(Qt::PlainText);
        control<QLabel>("contact")->setText(contact);
        setShown({"contact"}, !contact.isEmpty());
        const QString webPage = SupportSetting("WebPage");
        control<QLabel>("webPage")->setText(LinkTo(webPage));
        setShown({"webPage"}, !webPage.isEmpty());
    }
};

std::unique_ptr<c_DlgAbout> aboutBox;

}  // namespace

void ShowAboutBox() {
    if (!aboutBox && GetMainWindow()) aboutBox = std::make_unique<c_DlgAbout>();
    // A box that couldn't be set up completely is dropped rather than shown, and the next request
    // builds a new one.
    if (aboutBox && !aboutBox->isComplete()) aboutBox.reset();
    if (aboutBox) aboutBox->showModeless();
}

void DestroyAboutBox() {
    aboutBox.reset();
}
