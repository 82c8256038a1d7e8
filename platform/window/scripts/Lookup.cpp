/*
 * Turns the words of a script line into the widget, row or column they mean. The search starts at
 * WindowsInReach, goes through the controls shown there and compares object names first, then
 * labels, button texts and tooltips. Rows and columns are picked with FindText, which also accepts
 * a place number or an unmistakable beginning. A failed search for a control or a text ends in an
 * Obstacle that lists what there is.
 */
#include "platform/window/scripts/Lookup.h"

#include "platform/os/ShownNames.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Dialog.h"

#include <QAbstractButton>
#include <QLabel>
#include <QMainWindow>
#include <QTreeView>

#include <ranges>

namespace {

constexpr int MostListed = 40;  // of the names that could have been meant

// As it is read, without the mark of its key and what trails it.
QString Plain(QString text) {
    // "&Layer name:" gives "Layer name"; of several lines the first counts.
    text = text.section('\n', 0, 0).remove('&').trimmed();
    while (text.endsWith(':') || text.endsWith('.') || text.endsWith(u'…')) text.chop(1);
    return text;
}

bool IsCalled(const QString& text, const QString& word) {
    // Without this test an empty word would match a button that has no text.
    return !word.isEmpty() && text.compare(word, Qt::CaseInsensitive) == 0;
}

QString Listed(const QStringList& names) {
    if (names.isEmpty()) return "There is none.";
    return "There are: " + names.mid(0, MostListed).join(", ") + (names.size() > MostListed ? " ..." : ".");
}

// A dialog opened from another can be its child, so the windows are compared to keep its controls
// out. Taking window() on both sides also works for a palette docked in the main window.
std::vector<QWidget*> ControlsInReach() {
    std::vector<QWidget*> controls;
    for (QWidget* window : WindowsInReach())
        for (QWidget* control : window->findChildren<QWidget*>())
            if (control->window() == window->window() && control->isVisibleTo(window))
                controls.push_back(control);
    return controls;
}

// The control that the user knows by those words, if this is it or its label.
QWidget* KnownAs(QWidget* control, const QString& words) {
    const auto* const label = qobject_cast<QLabel*>(control);
    if (label) return IsCalled(Plain(label->text()), words) ? label->buddy() : nullptr;
    const auto* const button = qobject_cast<QAbstractButton*>(control);
    const bool fits =
        button && (IsCalled(Plain(button->text()), words) || IsCalled(Plain(button->toolTip()), words));
    return fits ? control : nullptr;
}

}  // namespace

std::vector<QWidget*> WindowsInReach() {
    if (!GetRunningDialogs().empty()) {
        Dialog* const dialog = GetRunningDialogs().back();
        // While a dialog runs, nothing behind it can be reached, even when it is hidden.
        return dialog->isHidden() ? std::vector<QWidget*>() : std::vector<QWidget*>{dialog};
    }
    std::vector<QWidget*> windows;
    const QMainWindow* const host = GetMainWindow();
    if (!host) return windows;
    // Later children come later in the list; turned round, the dialog added last is taken as the
    // topmost.
    const QList<QDialog*> dialogs = host->findChildren<QDialog*>();
    for (QDialog* dialog : dialogs | std::views::reverse)
        if (!dialog->isHidden()) windows.push_back(dialog);
    for (PaletteSet* palette : host->findChildren<PaletteSet*>())
        if (!palette->isHidden()) windows.push_back(palette);
    return windows;
}

QWidget& TopmostWindow() {
    const std::vector<QWidget*> windows = WindowsInReach();
    if (windows.empty()) throw Obstacle("No dialog or palette is open.");
    return *windows.front();
}

QWidget& FindControl(const QString& name) {
    // Called for its exception: with no window open, the reason given should be that and not an
    // unknown name.
    TopmostWindow();
    const std::vector<QWidget*> controls = ControlsInReach();
    // An object name that fits wins over texts, so all controls are tried by name before the
    // second pass.
    for (QWidget* control : controls)
        if (IsCalled(control->objectName(), name)) return *control;
    QStringList names;
    for (QWidget* control : controls) {
        QWidget* const known = KnownAs(control, Plain(name));
        // A label that is shown can have a hidden buddy.
        if (known && !known->isHidden()) return *known;
        const QString own = control->objectName();
        if (control->focusPolicy() != Qt::NoFocus && !own.isEmpty() && !own.startsWith("qt_"))
            names.append(own);
    }
    throw Obstacle(QString("No control is called \"%1\". %2").arg(name, Listed(names)));
}

QWidget& FindUsable(const QString& name) {
    QWidget& control = FindControl(name);
    if (!control.isEnabled()) throw Obstacle(QString("\"%1\" is disabled.").arg(name));
    return control;
}

int FindText(const QStringList& texts, const QString& word, const char* kind) {
    const int place = word.startsWith('#') ? word.mid(1).toInt() : 0;
    // "#3" gives 2. A place outside the list, such as "#9" of four, is looked up as an ordinary
    // word.
    if (place >= 1 && place <= texts.size()) return place - 1;
    std::vector<int> beginning;
    for (int i = 0; i < texts.size(); ++i) {
        // A full match returns at once, so "Layer" finds "Layer" even after "Layer 1" was noted as
        // a beginning.
        if (texts[i].trimmed().compare(word, Qt::CaseInsensitive) == 0) return i;
        if (!word.isEmpty() && texts[i].trimmed().startsWith(word, Qt::CaseInsensitive))
            beginning.push_back(i);
    }
    if (beginning.empty())
        for (int i = 0; i < texts.size(); ++i)
            for (const std::string& stored : StoredNamesOf(texts[i].toStdString()))
                if (IsCalled(QString::fromStdString(stored), word)) return i;
    // Row "1" isn't row "12".
    bool isNumber = false;
    word.toDouble(&isNumber);
    if (beginning.size() == 1 && !isNumber) return beginning.front();
    throw Obstacle(
        QString("%1 %2 is called \"%3\". %4")
            .arg(beginning.size() > 1 && !isNumber ? "More than one" : "No", kind, word, Listed(texts)));
}

QModelIndex FindRow(QAbstractItemView& view, const QStringList& labels) {
    if (labels.isEmpty()) throw Obstacle("The row's label is missing.");
    const QAbstractItemModel& model = *view.model();
    QModelIndex found;
    for (const QString& label : labels) {
        // The first round has no parent yet, and the invalid index unfolds nothing.
        if (auto* const tree = qobject_cast<QTreeView*>(&view)) tree->expand(found);
        QStringList texts;
        for (int row = 0; row < model.rowCount(found); ++row)
            texts.append(model.index(row, 0, found).data().toString());
        std::optional<int> byCell;
        // It goes column by column, so a match in the first column wins over one further right.
        // Where no cell matches, FindText tries the first column for places, beginnings and stored
        // names.
        for (int column = 0; column < model.columnCount(found) && !byCell; ++column)
            for (int row = 0; row < texts.size() && !byCell; ++row)
                if (IsCalled(model.index(row, column, found).data().toString(), label)) byCell = row;
        found = model.index(byCell ? *byCell : FindText(texts, label, "row"), 0, found);
    }
    return found;
}

int FindColumn(const QAbstractItemView& view, const QString& word) {
    QStringList titles;
    for (int column = 0; column < view.model()->columnCount(); ++column)
        titles.append(view.model()->headerData(column, Qt::Horizontal).toString());
    // "2" becomes "#2" and so index 1 where there are that many columns, even if a title reads
    // "2".
    return FindText(titles, word.toInt() > 0 ? '#' + word : word, "column");
}
