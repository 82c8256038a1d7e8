/*
 * Turns the controls that are on the screen into lines of a script. AnyControlLines draws one
 * control by weight, and Work picks a line that suits its type; for rows that may mean opening
 * their menu to read its entries. EveryMenuEntry uses no dice: it walks a whole tree and keeps one
 * row for each different menu. Dice::Any needs at least one value, so lists that may be empty are
 * tested before it is called.
 */
#include "tests/walk/RandomLines.h"

#include "platform/os/Format.h"
#include "platform/window/scripts/Lookup.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QLineEdit>
#include <QMenuBar>
#include <QTabBar>
#include <QTreeView>

#include <map>

namespace {

using Lines = std::vector<std::string>;

std::string NameOf(const QWidget& control) {
    return control.objectName().toStdString();
}

// Goes into submenus first. Only entries with valid data count, and a disabled one is left out,
// though the entries below a disabled submenu are still taken.
void CollectEntries(const QWidget& menu, std::vector<int>& numbers) {
    for (const QAction* entry : menu.actions()) {
        if (entry->menu()) CollectEntries(*entry->menu(), numbers);
        if (entry->data().isValid() && entry->isEnabled()) numbers.push_back(entry->data().toInt());
    }
}

std::vector<int> EntriesOf(const QWidget& menu) {
    std::vector<int> numbers;
    CollectEntries(menu, numbers);
    return numbers;
}

Lines AnyEntry(const std::vector<int>& numbers, Dice& dice) {
    return numbers.empty() ? Lines() : Lines{FormatText("@menu %d", dice.Any(numbers))};
}

// A right click on the selected row, to see what its menu offers.
std::vector<int> EntriesOfRowMenu(QAbstractItemView& view) {
    // The rectangle of a row is relative to what the view shows now, so the row must be scrolled
    // to before its place is asked for.
    view.scrollTo(view.currentIndex());
    const QRect row = view.visualRect(view.currentIndex().siblingAtColumn(0));
    const QPoint place(row.left() + 2, row.center().y());
    QContextMenuEvent click(QContextMenuEvent::Mouse, place, view.viewport()->mapToGlobal(place));
    QApplication::sendEvent(view.viewport(), &click);
    QWidget* const popup = QApplication::activePopupWidget();
    if (!popup) return {};
    // Read before closing, as a menu may be destroyed when it closes. Left open, it would still be
    // the active popup at the next call.
    const std::vector<int> numbers = EntriesOf(*popup);
    popup->close();
    return numbers;
}

// The line that selects the first row with each menu. Those of each design object count on their own: the
// same entry does other things for a railway than for a road.
using Menus = std::map<std::pair<std::string, std::vector<int>>, std::string>;

void CollectMenus(QTreeView& tree, const QModelIndex& parent, const std::string& line,
                  const std::string& object, Menus& menus) {
    const bool holdsObjects = line == "@select workspace #1 #1";
    tree.expand(parent);
    for (int i = 0; i < tree.model()->rowCount(parent); ++i) {
        const QModelIndex row = tree.model()->index(i, 0, parent);
        const std::string select = FormatText("%s #%d", line, i + 1);
        tree.setCurrentIndex(row);
        // The rows right under "#1 #1" of the workspace are owners for themselves and all below
        // them: "@select workspace #1 #1 #2 #4" is counted under "@select workspace #1 #1 #2".
        // Since emplace keeps what is there, the first row with a menu stands for it.
        const std::string& owner = holdsObjects ? select : object;
        menus.emplace(std::pair(owner, EntriesOfRowMenu(tree)), select);
        CollectMenus(tree, row, select, owner, menus);
    }
}

// As " #1 #3 #2".
std::string AnyRow(QAbstractItemView& view, Dice& dice) {
    std::string path;
    QModelIndex row;
    // Goes down one level at least, if there are rows, and after each level stops with a chance of
    // 1 in 8, or when a row has no children.
    do {
        if (auto* const tree = qobject_cast<QTreeView*>(&view)) tree->expand(row);
        const int count = view.model()->rowCount(row);
        if (count == 0) break;
        row = view.model()->index(dice.Below(count), 0, row);
        path += FormatText(" #%d", row.row() + 1);
    } while (!dice.OneIn(8));
    return path;
}

Lines WorkRows(QAbstractItemView& view, Dice& dice) {
    const std::string name = NameOf(view);
    // Columns go from 1. Taking at least one column keeps Below from dividing by zero.
    const int column = 1 + dice.Below(std::max(view.model()->columnCount(), 1));
    if (!view.currentIndex().isValid() || dice.OneIn(2))
        return {(dice.OneIn(8) ? "@also " : "@select ") + name + AnyRow(view, dice)};
    if (!dice.OneIn(3)) {
        // The first line does nothing but name the view whose menu is meant.
        Lines lines = AnyEntry(EntriesOfRowMenu(view), dice);
        if (!lines.empty()) return {"@check " + name + " as it is", lines[0]};
    }
    const std::string edit = FormatText("@cell %s %d ", name, column);
    return {
        dice.Any({edit + AnyNumber(dice), edit + AnyNumber(dice), edit + FormatText("#%d", 1 + dice.Below(4)),
                  edit, edit + AnyText(dice), "@open " + name, "@open " + name, "@key " + name + " Delete",
                  "@check " + name + dice.Any({" on", " off"}), FormatText("@title %s %d", name, column),
                  FormatText("@move %s %d 1", name, column)})};
}

Lines Work(QWidget& control, Dice& dice) {
    const std::string name = NameOf(control);
    if (auto* const view = qobject_cast<QAbstractItemView*>(&control)) return WorkRows(*view, dice);
    if (auto* const bar = qobject_cast<QMenuBar*>(&control)) return AnyEntry(EntriesOf(*bar), dice);
    // With 3 tabs this gives 1 to 4, so now and then a page that isn't there.
    if (auto* const tabs = qobject_cast<QTabBar*>(&control))
        return {FormatText("@page #%d", 1 + dice.Below(tabs->count() + 1))};
    if (qobject_cast<QAbstractButton*>(&control)) return {"@press " + name};
    const auto* const combo = qobject_cast<QComboBox*>(&control);
    if (combo && !combo->isEditable())
        return {FormatText("@set %s #%d", name, 1 + dice.Below(combo->count() + 1))};
    return {"@set " + name + " " + (dice.OneIn(5) ? AnyText(dice) : AnyNumber(dice))};
}

// How often it is chosen among the others; 0 for what a script can't work.
int WeightOf(const QWidget& control) {
    // Tested before the name, since the lines for these two name no control.
    if (qobject_cast<const QTabBar*>(&control) || qobject_cast<const QMenuBar*>(&control)) return 4;
    if (control.objectName().isEmpty() || control.objectName().startsWith("qt_")) return 0;
    if (qobject_cast<const QAbstractItemView*>(&control))
        return control.objectName() == "workspace" ? 120 : 10;
    // True counts as 1. With a tab bar (4), one list (10) and six buttons (6) the list is chosen
    // 10 times in 20.
    return qobject_cast<const QAbstractButton*>(&control) || qobject_cast<const QComboBox*>(&control) ||
           qobject_cast<const QLineEdit*>(&control);
}

}  // namespace

std::string AnyNumber(Dice& dice) {
    if (dice.OneIn(8))
        return dice.Any({"0", "0", "-1", "-0.5", "1e-9", "1e9", "-1e9", "1e300", "4294967297", "nan"});
    if (dice.OneIn(2)) return FormatText("%d", 1 + dice.Below(5));
    return FormatText("%.2f", dice.Between(0.1, dice.Any({3.0, 30.0, 300.0})));
}

std::string AnyText(Dice& dice) {
    // The type is given because the list mixes literals with a std::string, from which it couldn't
    // be deduced.
    return dice.Any<std::string>({"", "Zid", "Zid", "P1", "ASFALT", "Čžš", "two words", "%s%n%s", "../x",
                                  "a|b;\"c\"", "1:2", std::string(300, 'w')});
}

std::vector<Lines> EveryMenuEntry(const char* tree) {
    Menus menus;
    CollectMenus(dynamic_cast<QTreeView&>(FindUsable(tree)), {}, FormatText("@select %s", tree), {}, menus);
    std::vector<Lines> entries;
    for (const auto& [menu, select] : menus)
        for (const int number : menu.second) entries.push_back({select, FormatText("@menu %d", number)});
    return entries;
}

std::vector<std::string> AnyControlLines(Dice& dice) {
    std::vector<QWidget*> controls;
    // findChildren also finds dialogs that belong to the window and what is in them, hence the
    // comparison of windows. A control goes in as often as its weight says, and one of weight 0
    // not at all.
    for (QWidget* window : WindowsInReach())
        for (QWidget* control : window->findChildren<QWidget*>())
            if (control->window() == window->window() && control->isVisibleTo(window) && control->isEnabled())
                controls.insert(controls.end(), WeightOf(*control), control);
    return controls.empty() ? Lines() : Work(*dice.Any(controls), dice);
}
