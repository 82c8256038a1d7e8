/*
 * Asks the user for a file, an answer or a colour with modal dialogs over the active window. The
 * file and colour questions give an empty optional when cancelled. Drawing names pass through
 * DrawingPath, so the filters, the default suffix and the question about replacing speak of the
 * file that the host writes. When saving, chooseFile asks again until a name is accepted or the
 * dialog is cancelled, and it puts its own questions through showMessage.
 */
#include "platform/window/dialogs/WindowDialogs.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/os/Language.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/ColourDialog.h"

#include <QCoreApplication>
#include <QFileDialog>
#include <QGridLayout>
#include <QHeaderView>
#include <QMessageBox>
#include <QTreeView>

namespace {

// "*.dwg" means the host's own drawings.
QString MaskOfHost(const QString& mask) {
    return mask.endsWith(".dwg", Qt::CaseInsensitive)
               ? QString::fromStdString(DrawingPath(mask.toStdString()))
               : mask;
}

// "Text Files (*.txt)|*.txt|All Files (*.*)|*.*||" gives "Text Files (*.txt)" and "All Files (*)".
QStringList NameFilters(const std::string& filter) {
    // Names and masks alternate. The double bar at the end gives an empty name, which stops the
    // loop, and a last name without masks is left out.
    const QStringList parts = QString::fromStdString(filter).split('|');
    QStringList filters;
    for (qsizetype i = 0; i + 1 < parts.size() && !parts[i].isEmpty(); i += 2) {
        QStringList masks;
        // Qt wants the masks parted by blanks, so "*.txt;*.csv" becomes "*.txt *.csv". "*.*" turns
        // into "*" because it would leave out names without a dot.
        for (const QString& mask : parts[i + 1].split(';'))
            masks.append(mask.trimmed() == "*.*" ? QString("*") : MaskOfHost(mask.trimmed()));
        const std::string text = HostText(parts[i].section('(', 0, 0).trimmed().toUtf8());
        filters.append(QString("%1 (%2)").arg(QString::fromStdString(text), masks.join(' ')));
    }
    return filters;
}

// "plan.dwg" is saved as "plan.dxf", and "plan.dxf" as the "Plan.dxf" that is there.
bool MayReplace(UserDialogs& dialogs, const std::string& chosen) {
    // The question names the file that would be written, not the one chosen. Where no such file
    // exists, there is nothing to ask.
    const std::string written = NativePath(DrawingPath(chosen));
    if (!FileExists(written)) return true;
    const QString question =
        QCoreApplication::translate("QFileDialog", "%1 already exists.\nDo you want to replace it?");
    // YesNo together with Warning makes showMessage put Enter on No.
    return dialogs.showMessage(question.arg(QString::fromStdString(written)).toStdString(), "",
                               MessageButtons::YesNo, MessageIcon::Warning) == MessageAnswer::Yes;
}

}  // namespace

std::optional<std::string> WindowDialogs::chooseFile(const FileQuestion& question) {
    QFileDialog dialog(GetActiveWindow(), QString::fromStdString(question.title));
    dialog.setAcceptMode(question.save ? QFileDialog::AcceptSave : QFileDialog::AcceptOpen);
    dialog.setFileMode(question.save ? QFileDialog::AnyFile : QFileDialog::ExistingFile);
    dialog.setOption(QFileDialog::DontConfirmOverwrite);  // the name isn't complete yet
    if (!question.filter.empty()) dialog.setNameFilters(NameFilters(question.filter));
    // The part after the last dot is taken, so "dwg" and "*.dwg" both reach MaskOfHost as ".dwg",
    // which needs the dot to know a drawing. The second cut leaves the bare suffix of what it
    // returns.
    dialog.setDefaultSuffix(
        MaskOfHost("." + QString::fromStdString(question.defaultExtension).section('.', -1))
            .section('.', -1));
    if (!question.folder.empty()) dialog.setDirectory(QString::fromStdString(NativePath(question.folder)));
    if (!question.fileName.empty()) dialog.selectFile(QString::fromStdString(NativePath(question.fileName)));

    // The toolkit's own dialog, where the desktop brings none, opens too narrow for its list.
    if (auto* files = dialog.findChild<QTreeView*>()) {
        dialog.resize(860, 520);
        files->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    }

    // A declined replacement and a read-only file both lead back here, and the same dialog runs
    // again.
    while (dialog.exec() == QDialog::Accepted) {
        const std::string chosen = dialog.selectedFiles().value(0).toStdString();
        if (!question.save) return chosen;
        const std::string file = WithExtension(question, chosen);
        if (!MayReplace(*this, file)) continue;
        const QFileInfo info(QString::fromStdString(file));
        // A file that doesn't exist counts as not writable, so its absence is tested first.
        if (!info.exists() || info.isWritable()) return file;
        const QString refusal =
            QCoreApplication::translate("WindowDialogs", "%1\nThis file is read-only. Choose another name.");
        showMessage(refusal.arg(info.filePath()).toStdString(), dialog.windowTitle().toStdString(),
                    MessageButtons::Ok, MessageIcon::Warning);
    }
    return std::nullopt;
}

MessageAnswer WindowDialogs::showMessage(std::string_view text, std::string_view caption,
                                         MessageButtons buttons, MessageIcon icon) {
    struct Choice {
        QMessageBox::StandardButton button;
        MessageAnswer answer;
    };
    static constexpr Choice Ok{QMessageBox::Ok, MessageAnswer::Ok};
    static constexpr Choice Cancel{QMessageBox::Cancel, MessageAnswer::Cancel};
    static constexpr Choice Yes{QMessageBox::Yes, MessageAnswer::Yes};
    static constexpr Choice No{QMessageBox::No, MessageAnswer::No};
    // MessageButtons and MessageIcon serve as indexes, so these rows and the icons must keep the
    // order of the enumerators. The last choice of a row is also the answer to Esc.
    static const std::vector<Choice> choices[] = {{Ok}, {Ok, Cancel}, {Yes, No}, {Yes, No, Cancel}};
    static constexpr QMessageBox::Icon Icons[] = {QMessageBox::NoIcon, QMessageBox::Information,
                                                  QMessageBox::Question, QMessageBox::Warning,
                                                  QMessageBox::Critical};

    QMessageBox box(GetActiveWindow());
    box.setWindowTitle(QString::fromUtf8(caption.data(), caption.size()));
    // Otherwise Qt could take a text with angle brackets for markup and swallow parts of it.
    box.setTextFormat(Qt::PlainText);
    box.setText(QString::fromUtf8(text.data(), text.size()));
    box.setIcon(Icons[static_cast<int>(icon)]);
    const std::vector<Choice>& offered = choices[static_cast<int>(buttons)];
    for (const Choice& choice : offered) box.addButton(choice.button);
    // Esc and closing the box give the last answer: Cancel, or No where there is no Cancel.
    box.setEscapeButton(offered.back().button);
    // Enter must not replace a file.
    if (buttons == MessageButtons::YesNo && icon == MessageIcon::Warning)
        box.setDefaultButton(QMessageBox::No);
    // Room for the caption over a short text.
    if (auto* layout = qobject_cast<QGridLayout*>(box.layout()))
        layout->addItem(new QSpacerItem(320, 0), layout->rowCount(), 0, 1, layout->columnCount());
    QGuiApplication::setOverrideCursor(Qt::ArrowCursor);  // what failed may still hold the waiting one
    // exec gives the value of the standard button that was pressed, which the loop below turns
    // into its answer. A value that isn't among those offered counts as the last choice.
    const int pressed = box.exec();
    QGuiApplication::restoreOverrideCursor();
    for (const Choice& choice : offered)
        if (choice.button == pressed) return choice.answer;
    return offered.back().answer;
}

std::optional<int> WindowDialogs::chooseColour(const ColourQuestion& question) {
    ColourDialog dialog(question, GetActiveWindow());
    if (dialog.exec() != QDialog::Accepted) return std::nullopt;
    return dialog.colour();
}
