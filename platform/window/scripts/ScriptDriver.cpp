/*
 * Carries out script lines on the open dialogs and palettes much as a hand would: it finds the
 * control, gives it the focus, and clicks, types or chooses. carryOut splits the line, run picks
 * the method for its verb, and Settle lets work that was put off finish before the next line.
 * Trouble travels as an Obstacle, whose text becomes the result; a Refusal is the kind that a
 * "refused" line expects. The view named last is remembered, because menu and picture go back to
 * it. The functions at the end report a control's text and state, and where the focus is.
 */
#include "platform/window/scripts/ScriptDriver.h"

#include "platform/editor/input/Prompts.h"
#include "platform/os/Files.h"
#include "platform/window/HostWindow.h"
#include "platform/window/Palette.h"
#include "platform/window/controls/Columns.h"
#include "platform/window/dialogs/PagedDialog.h"
#include "platform/window/scripts/Lookup.h"

#include <QAbstractButton>
#include <QApplication>
#include <QBuffer>
#include <QCheckBox>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QGroupBox>
#include <QHeaderView>
#include <QLineEdit>
#include <QMenuBar>
#include <QPointer>
#include <QTabBar>

namespace {

// The line was carried out, but the dialog didn't take what it held.
struct Refusal : Obstacle {
    using Obstacle::Obstacle;
};

// The words of a line, which blanks part unless quotation marks hold them together.
class Words {
public:
    explicit Words(const QString& line) : m_rest(line.trimmed()) {}

    bool atEnd() const { return m_rest.isEmpty(); }
    QString next() {
        if (atEnd()) throw Obstacle("The line ends too early.");
        const bool isQuoted = m_rest.startsWith('"');
        // In '"Layer 1" on' the closing mark is at 8, so the word is Layer 1 and "on" is left. The
        // blank added for a plain word lets its end be found at the end of the line too.
        const qsizetype end = isQuoted ? m_rest.indexOf('"', 1) : (m_rest + ' ').indexOf(' ');
        if (end < 0) throw Obstacle("A quotation mark is missing.");
        const QString word = isQuoted ? m_rest.mid(1, end - 1) : m_rest.left(end);
        m_rest = m_rest.mid(end + 1).trimmed();
        return word;
    }
    QStringList all() {
        QStringList words;
        while (!atEnd()) words.append(next());
        return words;
    }
    // What is left, as one value.
    QString rest() {
        // A pair of quotation marks around the value goes, which keeps blanks at its ends; a
        // single mark stays. Nothing left gives an empty text, with which "set" clears a field.
        const QString text = std::exchange(m_rest, {});
        return text.size() > 1 && text.startsWith('"') && text.endsWith('"') ? text.mid(1, text.size() - 2)
                                                                             : text;
    }

private:
    QString m_rest;
};

void Settle() {
    // What is put off may put off something again: a menu's entry its action, the action its refresh.
    constexpr int Rounds = 3;
    // Events of the real mouse and keyboard wait meanwhile, so they can't mix with the script.
    for (int round = 0; round < Rounds; ++round)
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
}

template <typename Control>
Control& As(QWidget& control, const char* kind) {
    auto* const wanted = qobject_cast<Control*>(&control);
    if (!wanted) throw Obstacle(QString("\"%1\" is no %2.").arg(control.objectName(), kind));
    return *wanted;
}

bool IsOn(const QString& word) {
    if (word != "on" && word != "off") throw Obstacle("It can be set \"on\" or \"off\".");
    return word == "on";
}

void PressKey(QWidget& control, int key, Qt::KeyboardModifiers modifiers = {}) {
    // The event goes straight to the control and is handled before this returns, whichever widget
    // has the focus. It carries no text, so it serves keys that act, not the typing of letters.
    QKeyEvent press(QEvent::KeyPress, key, modifiers);
    QApplication::sendEvent(&control, &press);
}

// A click takes the keyboard along, which ends an edit elsewhere.
void Focus(QWidget& control) {
    if (control.focusPolicy() & Qt::ClickFocus) control.setFocus();
}

void SetValue(QWidget& control, const QString& value) {
    Focus(control);
    auto* const combo = qobject_cast<QComboBox*>(&control);
    if (auto* const button = qobject_cast<QAbstractButton*>(&control); button && button->isCheckable()) {
        const bool on = IsOn(value);
        // A box between on and off reports itself as checked, so its state is compared rather than
        // isChecked.
        const auto* const box = qobject_cast<QCheckBox*>(button);
        const auto isSet = [&] {
            return box ? box->checkState() == (on ? Qt::Checked : Qt::Unchecked) : button->isChecked() == on;
        };
        // A box with three states goes from off through the middle to on, so "on" can take two
        // clicks.
        if (!isSet()) button->click();
        if (!isSet() && box) button->click();  // from the state between the two
        // This is the case of a radio button, which a click can't switch off.
        if (!isSet()) throw Obstacle("It goes off when another one is set on.");
    } else if (combo && !combo->isEditable()) {
        QStringList entries;
        for (int i = 0; i < combo->count(); ++i) entries.append(combo->itemText(i));
        combo->setCurrentIndex(FindText(entries, value, "entry"));
        // setCurrentIndex doesn't emit activated, the signal for a choice by the user, so it is
        // emitted here for those that listen to it.
        emit combo->activated(combo->currentIndex());
    } else {
        QLineEdit& edit = combo ? *combo->lineEdit() : As<QLineEdit>(control, "field");
        if (edit.isReadOnly()) throw Obstacle("It can only be read.");
        // insert would cut a longer text without a word.
        if (value.size() > edit.maxLength()) throw Obstacle("The text is too long for it.");
        // Inserting over the selection replaces the old text as typing does, and an empty value
        // deletes it.
        edit.selectAll();
        edit.insert(value);
    }
}

// Null when the view shows no titles.
QHeaderView* FindHeader(const QAbstractItemView& view) {
    for (QHeaderView* header : view.findChildren<QHeaderView*>())
        if (header->orientation() == Qt::Horizontal && !header->isHidden()) return header;
    return nullptr;
}

QString RowsOf(const QAbstractItemView& view) {
    QStringList lines;
    const auto addLine = [&](const QString& start, const auto& cell) {
        QStringList cells;
        for (int column = 0; column < view.model()->columnCount(); ++column)
            cells.append(cell(column).toString());
        while (!cells.isEmpty() && cells.last().isEmpty()) cells.removeLast();
        lines.append(start + cells.join('\t'));
    };
    if (const QHeaderView* header = FindHeader(view))
        addLine({}, [&](int place) {
            return view.model()->headerData(header->logicalIndex(place), Qt::Horizontal);
        });
    for (const QModelIndex& row : ShownRows(view)) {
        QString start;
        // Two blanks stand for each level above, then comes the check box: a checked row below one
        // parent begins with "  [x] ". A box between on and off counts as checked here.
        for (QModelIndex above = row.parent(); above.isValid(); above = above.parent()) start += "  ";
        if (const QVariant check = row.data(Qt::CheckStateRole); check.isValid())
            start += check.toInt() ? "[x] " : "[ ] ";
        addLine(start, [&](int column) { return row.siblingAtColumn(column).data(); });
    }
    return lines.join('\n');
}

QString TextOf(const QWidget& control) {
    if (const auto* view = qobject_cast<const QAbstractItemView*>(&control)) return RowsOf(*view);
    if (const auto* combo = qobject_cast<const QComboBox*>(&control)) return combo->currentText();
    if (const auto* group = qobject_cast<const QGroupBox*>(&control)) return group->title();
    const auto* const button = qobject_cast<const QAbstractButton*>(&control);
    if (button && button->isCheckable()) return button->isChecked() ? "on" : "off";
    // Qt's labels, fields and plain buttons have this property; a control without it gives an
    // empty text.
    return control.property("text").toString();
}

// The editor that is open in a cell; null when none is.
QWidget* EditorOf(const QAbstractItemView& view) {
    for (QWidget* child : view.viewport()->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        if (!child->isHidden()) return child;
    return nullptr;
}

QModelIndex CurrentRow(const QAbstractItemView& view) {
    if (!view.currentIndex().isValid()) throw Obstacle("No row is selected.");
    return view.currentIndex().siblingAtColumn(0);
}

QPoint PlaceOfRow(QAbstractItemView& view) {
    // Scrolling comes first, because a row out of view lies outside the viewport. The point is two
    // pixels from the row's left edge, in the viewport's coordinates.
    view.scrollTo(CurrentRow(view));
    const QRect row = view.visualRect(CurrentRow(view));
    return {row.left() + 2, row.center().y()};
}

QHeaderView& HeaderOf(const QAbstractItemView& view) {
    if (QHeaderView* header = FindHeader(view)) return *header;
    throw Obstacle("It has no titles.");
}

QDialog& TopmostDialog() {
    auto* const dialog = qobject_cast<QDialog*>(&TopmostWindow());
    if (!dialog) throw Obstacle("No dialog is open.");
    return *dialog;
}

// Presses a button that is to close the dialog or to turn its page.
void GoOnWith(const char* name) {
    // The click may delete the dialog. The guarded pointer shows that, and after the click the
    // plain pointer `paged` is used only once the dialog has proved to be there.
    const QPointer<QDialog> dialog = &TopmostDialog();
    const auto* const paged = dynamic_cast<PagedDialog*>(dialog.data());
    const int page = paged ? paged->currentPage() : 0;
    auto& button = As<QAbstractButton>(FindUsable(name), "button");
    Focus(button);
    button.click();
    if (!dialog || dialog->isHidden()) return;
    // A dialog that is still open has refused, unless the button turns pages and the page has
    // changed: "next" on page 1 that stays on page 1 is a refusal.
    const bool turnsPage = name == std::string_view("next") || name == std::string_view("back");
    if (!turnsPage || !paged || paged->currentPage() == page) throw Refusal("The dialog has refused.");
}

void Choose(QAction* entry, int command) {
    if (!entry || !entry->isVisible()) throw Obstacle(QString("The menu has no entry %1.").arg(command));
    if (!entry->isEnabled()) throw Obstacle(QString("The entry \"%1\" is disabled.").arg(entry->text()));
    entry->trigger();
}

class ScriptDriver : public ControlLineDriver {
public:
    std::optional<std::string> carryOut(std::string_view line) override {
        try {
            // The first character, the @ before the verb, is skipped, so the line must have at
            // least that one.
            Words words(QString::fromUtf8(line.data() + 1, line.size() - 1));
            run(words);
            Settle();
            return std::nullopt;
        } catch (const Obstacle& obstacle) {
            return obstacle.what();
        }
    }
    void settle() override { Settle(); }

private:
    void run(Words& words) {
        using Verb = void (ScriptDriver::*)(Words&);
        static const QMap<QString, Verb> verbs = {
            {"press", &ScriptDriver::press},    {"set", &ScriptDriver::set},
            {"select", &ScriptDriver::select},  {"also", &ScriptDriver::also},
            {"cell", &ScriptDriver::cell},      {"check", &ScriptDriver::check},
            {"open", &ScriptDriver::open},      {"menu", &ScriptDriver::menu},
            {"key", &ScriptDriver::key},        {"title", &ScriptDriver::title},
            {"move", &ScriptDriver::move},      {"page", &ScriptDriver::page},
            {"print", &ScriptDriver::print},    {"picture", &ScriptDriver::picture},
            {"refused", &ScriptDriver::refused}};
        // These stand apart from the verbs because they take no further words and act on the
        // topmost dialog as a whole.
        static const QStringList buttons = {"ok", "cancel", "next", "back", "finish"};
        const QString verb = words.next().toLower();
        if (verbs.contains(verb)) return (this->*verbs[verb])(words);
        if (!buttons.contains(verb))
            throw Obstacle("There is no such line. There are: @" + (verbs.keys() + buttons).join(", @") +
                           ".");
        if (!words.atEnd()) throw Obstacle("Nothing can follow it on its line.");
        QDialog& dialog = TopmostDialog();
        // A dialog whose buttons take effect at once has nothing but Close. Esc works in every one.
        const bool isClosed =
            verb == "ok" && !dialog.findChild<QWidget*>("ok") && dialog.findChild<QWidget*>("close");
        // Cancel goes straight to reject, so it needs no button and isn't checked for a refusal.
        verb == "cancel" ? dialog.reject() : GoOnWith(isClosed ? "close" : verb.toUtf8());
    }

    QAbstractItemView& view(const QString& name) {
        m_view = &As<QAbstractItemView>(FindUsable(name), "list, tree or grid");
        // Giving the view the focus would end an edit that is open in one of its cells.
        if (!EditorOf(*m_view)) Focus(*m_view);
        return *m_view;
    }

    void press(Words& words) {
        auto& button = As<QAbstractButton>(FindUsable(words.rest()), "button");
        Focus(button);
        button.click();
    }

    void set(Words& words) {
        QWidget& control = FindUsable(words.next());
        SetValue(control, words.rest());
    }

    void select(Words& words) { selectRow(words, QItemSelectionModel::ClearAndSelect); }
    void also(Words& words) { selectRow(words, QItemSelectionModel::Select); }
    void selectRow(Words& words, QItemSelectionModel::SelectionFlags how) {
        QAbstractItemView& rows = view(words.next());
        if (how == QItemSelectionModel::Select && rows.selectionMode() == QAbstractItemView::SingleSelection)
            throw Obstacle("Only one row can be selected there.");
        const QModelIndex row = FindRow(rows, words.all());
        if (!(row.flags() & Qt::ItemIsEnabled)) throw Obstacle("The row is disabled.");
        // The row becomes current and selected in one step; cell, check, open and menu work on the
        // current row later.
        rows.selectionModel()->setCurrentIndex(row, how | QItemSelectionModel::Rows);
    }

    void cell(Words& words) {
        QAbstractItemView& rows = view(words.next());
        const QModelIndex index = CurrentRow(rows).siblingAtColumn(FindColumn(rows, words.next()));
        // An editor left open is closed without storing, or EditorOf below could find it instead
        // of the new one.
        if (QWidget* open = EditorOf(rows)) PressKey(*open, Qt::Key_Escape);
        if (rows.editTriggers() != QAbstractItemView::NoEditTriggers) {
            // NoUpdate moves the current cell and leaves the selection as it is. F2 then asks the
            // view to open its editor there.
            rows.selectionModel()->setCurrentIndex(index, QItemSelectionModel::NoUpdate);
            PressKey(rows, Qt::Key_F2);
        }
        // Storing the value can delete the editor, so a guarded pointer holds it and is tested
        // again once the value is set.
        const QPointer<QWidget> editor = EditorOf(rows);
        if (!editor) throw Obstacle("The cell can't be edited.");
        // Cleared before the value goes in, so that what is read at the end belongs to this entry.
        rows.setProperty(EditRefused, false);
        if (qobject_cast<QAbstractButton*>(editor)) {
            if (!words.atEnd()) throw Obstacle("The cell has a button, and takes no text.");
        } else {
            SetValue(*editor, words.rest());
        }
        if (editor && !qobject_cast<QComboBox*>(editor)) PressKey(*editor, Qt::Key_Return);
        // Qt's own delegates store the value and close the editor in a queued call after Return,
        // so the result is known only after this.
        Settle();
        // Escape discards what an editor that is still open holds, so that the next line finds no
        // edit under way.
        if (editor && !editor->isHidden()) PressKey(*editor, Qt::Key_Escape);
        if (rows.property(EditRefused).toBool()) throw Refusal("The cell has refused.");
    }

    void check(Words& words) {
        QAbstractItemView& rows = view(words.next());
        const QModelIndex row = CurrentRow(rows);
        // An unchecked box has a valid state of 0; an invalid one means that there is no box.
        if (!row.data(Qt::CheckStateRole).isValid()) throw Obstacle("The row has no check box.");
        rows.model()->setData(row, IsOn(words.rest()) ? Qt::Checked : Qt::Unchecked, Qt::CheckStateRole);
    }

    void open(Words& words) {
        QAbstractItemView& rows = view(words.rest());
        emit rows.doubleClicked(CurrentRow(rows));
    }

    void menu(Words& words) {
        const int command = words.rest().toInt();
        const auto* const bar = TopmostWindow().findChild<QMenuBar*>();
        if (QAction* entry = bar ? FindMenuEntry(*bar, command) : nullptr) {
            // Handlers of aboutToShow may set which entries are enabled, so they run before Choose
            // tests the entry.
            for (QMenu* shown : bar->findChildren<QMenu*>()) emit shown->aboutToShow();
            return Choose(entry, command);
        }
        // The view may have been deleted, hidden or covered by another dialog since it was named.
        // Looking it up again by its name must give the same one.
        if (!m_view || m_view != &FindUsable(m_view->objectName()))
            throw Obstacle("Select the row whose menu it is first.");
        const QPoint place = PlaceOfRow(*m_view);
        QContextMenuEvent click(QContextMenuEvent::Mouse, place, m_view->viewport()->mapToGlobal(place));
        QApplication::sendEvent(m_view->viewport(), &click);
        QWidget* const popup = QApplication::activePopupWidget();
        if (!popup) throw Obstacle("The row has no menu.");
        // A menu from PopUpMenu is deleted on closing, but not before the event loop runs again,
        // so its entries still serve the next call.
        popup->close();
        Choose(FindMenuEntry(*popup, command), command);
    }

    void key(Words& words) {
        QWidget& control = FindUsable(words.next());
        const QKeySequence keys(words.rest());
        // "Ctrl+A" is one key; "Ctrl+K, Ctrl+C" counts as two and is turned down, as is an empty
        // text.
        if (keys.count() != 1 || keys[0].key() == Qt::Key_unknown) throw Obstacle("There is no such key.");
        Focus(control);
        PressKey(control, keys[0].key(), keys[0].keyboardModifiers());
    }

    // Columns are counted as they stand, also after some were moved.
    static int placeOfColumn(const QAbstractItemView& rows, const QString& word) {
        // With columns A, B and C and C moved to the front, "1" gives place 0, which is C, while
        // "A" gives place 1. moveSection wants such places; sectionClicked wants the model's
        // column, so title converts back.
        const int column = FindColumn(rows, word);
        return word.toInt() > 0 || word.startsWith('#') ? column : HeaderOf(rows).visualIndex(column);
    }

    void title(Words& words) {
        const QAbstractItemView& rows = view(words.next());
        QHeaderView& header = HeaderOf(rows);
        if (!header.sectionsClickable()) throw Obstacle("Its titles can't be clicked.");
        emit header.sectionClicked(header.logicalIndex(placeOfColumn(rows, words.rest())));
    }

    void move(Words& words) {
        const QAbstractItemView& rows = view(words.next());
        if (!HeaderOf(rows).sectionsMovable()) throw Obstacle("Its columns can't be moved.");
        const int from = placeOfColumn(rows, words.next());
        HeaderOf(rows).moveSection(from, placeOfColumn(rows, words.rest()));
    }

    void page(Words& words) {
        std::vector<std::pair<QTabBar*, int>> tabs;
        QStringList titles;
        for (const QWidget* window : WindowsInReach()) {
            for (QTabBar* bar : window->findChildren<QTabBar*>()) {
                for (int i = 0; i < bar->count() && bar->isVisibleTo(window); ++i) {
                    tabs.emplace_back(bar, i);
                    titles.append(bar->tabText(i));
                }
            }
        }
        // The two lists grow together, so a place in one holds in the other. Windows come topmost
        // first, so of two equal titles the upper window's wins.
        const auto [bar, index] = tabs[FindText(titles, words.rest(), "page")];
        if (!bar->isEnabled() || !bar->isTabEnabled(index)) throw Obstacle("The page is disabled.");
        bar->setCurrentIndex(index);
        // A handler of the change may have turned the bar back to the old page.
        if (bar->currentIndex() != index) throw Refusal("The page that is shown has refused.");
    }

    // FindControl and not FindUsable, since a disabled control can be read too.
    void print(Words& words) { acutPrintf("\n%s\n", TextOf(FindControl(words.rest())).toStdString()); }

    void picture(Words& words) {
        static const QString ofDrawing = "drawing ";
        const QString path = words.rest();
        // "drawing plan.png" saves the drawing as plan.png; a path without that word gets the
        // window.
        if (!path.startsWith(ofDrawing, Qt::CaseInsensitive)) return pictureOfWindow(path);
        std::string error;
        if (!SavePicture(path.mid(ofDrawing.size()).trimmed().toStdString(), error))
            throw Obstacle(QString::fromStdString(error));
    }

    void pictureOfWindow(const QString& path) {
        QWidget* window = &TopmostWindow();
        // Of several palettes it is the one that the script worked in last.
        for (QWidget* other : WindowsInReach())
            if (qobject_cast<PaletteSet*>(window) && other->isAncestorOf(m_view)) window = other;
        QByteArray content;
        QBuffer buffer(&content);
        if (!window->grab().save(&buffer, "PNG") ||
            SaveFile(path.toStdString(), content.toStdString()) != FileCause::None)
            throw Obstacle("The picture can't be written.");
    }

    void refused(Words& words) {
        try {
            // Other obstacles, such as an unknown name or a disabled button, aren't caught here
            // and still fail the line. Only a Refusal counts as the result hoped for.
            run(words);
        } catch (const Refusal&) {
            return;
        }
        throw Obstacle("It was not refused.");
    }

    QPointer<QAbstractItemView> m_view;  // the one that a line named last
};

}  // namespace

std::unique_ptr<ControlLineDriver> NewScriptDriver() {
    return std::make_unique<ScriptDriver>();
}

std::string ShownBy(std::string_view name) {
    try {
        return TextOf(FindControl(QString::fromUtf8(name.data(), name.size()))).toStdString();
    } catch (const Obstacle& obstacle) {
        // The brackets tell the reason from a control's own text.
        return FormatText("(%s)", obstacle.what());
    }
}

bool IsUsable(std::string_view name) {
    try {
        return FindControl(QString::fromUtf8(name.data(), name.size())).isEnabled();
    } catch (const Obstacle&) {
        return false;
    }
}

std::string FocusedControl() {
    const std::vector<QWidget*> windows = WindowsInReach();
    // focusWidget gives the window's own focus even while another program is in front.
    const QWidget* const focused = windows.empty() ? nullptr : windows.front()->focusWidget();
    return focused ? focused->objectName().toStdString() : std::string();
}
