/*
 * Puts text and the program's own data formats on the clipboard of the desktop and reads them
 * back; a QApplication has to exist.
 */
#include "platform/window/DesktopClipboard.h"

#include "platform/os/Text.h"

#include <QApplication>
#include <QClipboard>
#include <QMimeData>
#include <QUrl>

namespace {

// The desktop knows formats by MIME types; a name may hold anything.
QString MimeTypeOf(std::string_view format) {
    // Names that differ in case mean one format: "My Format" and "MY FORMAT" both become
    // "application/x-cadhost.my%20format".
    const std::string name = LowerCase(format);
    return "application/x-cadhost." +
           QString::fromLatin1(QUrl::toPercentEncoding(QString::fromStdString(name)));
}

}  // namespace

bool DesktopClipboard::SetText(std::string_view text) {
    QApplication::clipboard()->setText(QString::fromUtf8(text.data(), text.size()));
    return true;
}

// Replaces all that the clipboard held, text included.
bool DesktopClipboard::SetData(std::string_view format, std::string_view bytes) {
    auto data = std::make_unique<QMimeData>();
    data->setData(MimeTypeOf(format), QByteArray(bytes.data(), bytes.size()));
    QApplication::clipboard()->setMimeData(data.release());  // which takes it over
    return true;
}

std::optional<std::string> DesktopClipboard::Text() const {
    const QMimeData* data = QApplication::clipboard()->mimeData();
    if (!data || !data->hasText()) return std::nullopt;
    return data->text().toStdString();
}

std::optional<std::string> DesktopClipboard::Data(std::string_view format) const {
    const QMimeData* data = QApplication::clipboard()->mimeData();
    // An entry that is there but empty gives an empty string, not nullopt.
    if (!data || !data->hasFormat(MimeTypeOf(format))) return std::nullopt;
    return data->data(MimeTypeOf(format)).toStdString();
}
