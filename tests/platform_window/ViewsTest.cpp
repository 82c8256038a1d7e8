/*
 * Checks lists, grids and trees inside a dialog. The fixture makes the English library current and
 * builds dialog 303; each test then puts its own control in the place named "rows". host.Play runs
 * the dialog with a row of steps, some written as text and some given as functions, and the tests
 * look at the control, the clipboard or what the callbacks recorded. Constants is a tree with a
 * different way of editing for each kind of node, and Press and Click send events directly to a
 * control.
 */
#include "host/ui/ListControl.h"
#include "host/ui/TreeList.h"
#include "platform/window/controls/ColumnTree.h"
#include "platform/window/controls/EditGrid.h"
#include "platform/window/dialogs/Dialog.h"
#include "tests/TestDialogs.h"
#include "tests/platform_window/TestLibrary.h"

#include <QApplication>
#include <QKeyEvent>
#include <QScreen>
#include <QToolTip>

namespace {

// Shows the texts that its nodes point to: a folder, then a text, a choice and a button.
class Constants : public c_TreeListEditColumns {
public:
    Constants() {
        setColumns({{"Name", 120}, {"Value", 100}});
        SetFixedColumn(1);
        root = InsertItem(nullptr, -1, 0, &values[0]);
        // The children are put in out of order: 3 first, then 1 at position 0 before it, then 2 at
        // position 1 between them. The rows so read Width, Side, Breaks.
        for (const int kind : {3, 1}) InsertItem(root, 0, kind, &values[kind]);
        InsertItem(root, 1, 2, &values[2]);
    }

    // The nodes keep pointers to these texts, and a node's image is also its index here.
    std::string values[4] = {"", "1.5", "left", "none"};
    int edits = 0;
    c_TreeListItemData* root;

private:
    static const std::string& ValueOf(const c_TreeListItemData& node) {
        return *static_cast<const std::string*>(node.itemData);
    }

    void SetRowTexts(c_TreeListItemData& node) override {
        node.SetTexts({std::array{"Road", "Width", "Side", "Breaks"}[node.image], ValueOf(node)});
    }
    CellEdit GetCellEditKind(const c_TreeListItemData& node, int) const override {
        // The image is cast as it is, so the values of CellEdit must keep this order: 0 for no
        // editing, 1 a text, 2 a choice, 3 a button.
        return CellEdit(node.image);
    }
    bool OnCellEdited(c_TreeListItemData& node, int, const std::string& text, int entry) override {
        ++edits;
        if (text.empty()) return false;
        // The number of a chosen entry is appended to show that it arrived: "right" with entry 8
        // becomes "right8". Typed text comes with 0 and stays as it is.
        values[node.image] = entry ? text + std::to_string(entry) : text;
        return true;
    }
    void FillCellCombo(const c_TreeListItemData&, int, c_QelInPlaceComboBox& combo) override {
        combo.AddEntry("left", 7);
        combo.AddEntry("right", 8);
    }
    void OnCellButton(c_TreeListItemData& node, int) override {
        values[node.image] = Dialog(300).run() ? "some" : "none";
    }
};

void Press(QWidget& control, int key, const QString& text = {}) {
    QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, text);
    QApplication::sendEvent(&control, &press);
    // Work that the key has put off is done here, before the caller checks the result.
    QApplication::processEvents();
}

void Click(QAbstractItemView& view, const QPoint& at) {
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        QMouseEvent event(type, at, at, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
        // An item view takes mouse events through its viewport, and the point is in the viewport's
        // coordinates.
        QApplication::sendEvent(view.viewport(), &event);
    }
}

class Views : public testing::Test {
protected:
    TestHost host;
    // This stands before dialog so that the library is current when dialog 303 is built and
    // outlives it.
    const Speaking english;
    Dialog dialog{303};
};

}  // namespace

TEST_F(Views, AListIsCopiedWithATabAfterEveryCell) {
    auto& list = dialog.place<c_ListCtrlEx>("rows");
    std::string text;
    EXPECT_EQ(list.WriteTabText(text, true, true), -1) << "it has no titles";
    list.setColumns({{"X"}, {"Y"}});
    list.allowMultiSelection();
    for (const char* first : {"a", "č", "e"}) list.addRow({first, "b"});
    // Three rows are in the list, but with these arguments only the title line comes back, counted
    // as 1.
    EXPECT_EQ(list.WriteTabText(text, false, true), 1);
    EXPECT_EQ(text, "X\tY\t\r\n");

    dialog.onClick("copy", [&] { list.CopyToClipboard(); });
    // The key copies just the selected rows, in the order of the list although e was selected
    // first. The button copies the titles and all rows.
    host.Play(
        dialog, "@select rows e", "@also rows a", "@key rows Ctrl+C",
        [] { EXPECT_EQ(GetClipboard().Text(), "a\tb\t\r\ne\tb\t\r\n"); }, "@press copy", "@ok");
    EXPECT_EQ(GetClipboard().Text(), "X\tY\t\r\na\tb\t\r\nč\tb\t\r\ne\tb\t\r\n");
}

TEST_F(Views, ATextThatItsCellCutsOffIsShownWholeAsATip) {
    auto& list = dialog.place<ReportList>("rows");
    list.setColumns({{"X"}, {"Y"}});
    list.addRow({"a", "b"});
    list.addRow({"a", "b"});
    list.setText(1, 0, "1 < 2 " + std::string(300, 'm'));
    const auto tipOf = [&](int row) {
        list.setColumnWidth(0, 60);
        const QPoint at = list.visualRect(list.model()->index(row, 0)).center();
        QHelpEvent rest(QEvent::ToolTip, at, list.viewport()->mapToGlobal(at));
        QApplication::sendEvent(list.viewport(), &rest);
        return QToolTip::text();
    };
    host.Play(
        dialog, [&] { EXPECT_TRUE(tipOf(0).isEmpty()); },
        [&] {
            // Qt can read a tip as rich text, so the "<" has to arrive escaped.
            EXPECT_TRUE(tipOf(1).contains("1 &lt; 2 mmm"));
            // The tip is shared by the whole program and would otherwise still be there for what
            // follows.
            QToolTip::hideText();
        },
        "@ok");
}

TEST_F(Views, AListTellsWhatIsDoneToItsRows) {
    auto& list = dialog.place<ReportList>("rows");
    list.setColumns({{"No.", 20}, {"Name", 20}});
    std::vector<int> ids{1, 12, 13};
    const auto fill = [&] {
        list.refill([&] {
            for (const int id : ids)
                list.setChecked(list.addRow({std::to_string(id), "P" + std::to_string(id)}, id), false);
        });
    };
    fill();
    std::string story;
    list.onDoubleClick([&] { story += "open " + list.text(list.focusedRow(), 1); });
    list.onMenu([&](const QPoint& place) {
        PopUpMenu(LoadMenu(212, 1), list, place,
                  [&](int command) { story += ", menu " + std::to_string(command); });
    });
    list.onDeleteKey([&] {
        // The row's data is the id, not its position: P13 stands in row 2 but carries 13. The list
        // is then filled anew from the remaining ids.
        std::erase(ids, list.rowData<int>(list.selectedRow()));
        fill();
    });
    list.allowMovingColumns();
    list.onHeaderClick([&](int column) { story += ", column " + std::to_string(column); });
    // No row is selected anew between Delete and the check mark, so refilling must leave P12, now
    // the last row, selected.
    host.Play(dialog, "@select rows P13", "@open rows", "@menu 32769", "@key rows Delete", "@check rows on",
              Shows("rows", "No.\tName\n[ ] 1\tP1\n[x] 12\tP12"), "@move rows 2 1", "@title rows 1", "@ok");
    EXPECT_EQ(story, "open P13, menu 32769, column 1");
    EXPECT_EQ(list.columnsInOrder(), (std::vector{1, 0}));
    EXPECT_GT(list.columnWidth(0), 20) << "the title needs more";
    // A row that does not exist gives an empty value instead of failing.
    EXPECT_EQ(list.rowData<int>(-1), 0);
}

TEST_F(Views, AClickOpensTheMenuOfTheRowUnderItAndNoneBesideTheRows) {
    auto& tree = dialog.place<ColumnTree>("rows");
    tree.addItem(nullptr, "Road");
    QTreeWidgetItem* const river = tree.addItem(nullptr, "River");
    std::string asked;
    tree.onMenu([&](const QPoint&) { asked += tree.selectedItem()->text(0).toStdString() + " "; });
    const auto rightClick = [&](const QPoint& at) {
        QContextMenuEvent click(QContextMenuEvent::Mouse, at, tree.viewport()->mapToGlobal(at));
        QApplication::sendEvent(tree.viewport(), &click);
    };
    // Road is selected before each click. The first click must select River before the menu is
    // asked for, and the second, below the rows, must not ask at all.
    host.Play(
        dialog, "@select rows Road", [&] { rightClick(tree.visualItemRect(river).center()); },
        "@select rows Road", [&] { rightClick(tree.viewport()->rect().bottomLeft()); }, "@cancel");
    EXPECT_EQ(asked, "River ");
}

TEST_F(Views, AListGivesWayWhereItsDialogWouldRunOutOfTheScreen) {
    const QSize screen = dialog.screen()->availableSize();
    // The list demands twice the screen, so the dialog can only fit if this minimum gives way.
    dialog.place<EditGrid>("rows").setMinimumSize(screen * 2);
    host.Play(
        dialog, [&] { EXPECT_EQ(dialog.size().boundedTo(screen), dialog.size()); }, "@cancel");
}

TEST_F(Views, AGridCanRefuseAnEdit) {
    auto& grid = dialog.place<EditGrid>("rows");
    grid.setColumns({{"No."}, {"Name"}, {"Station"}});
    for (const int id : {1, 2, 3, 4}) grid.addRow({std::to_string(id), "P" + std::to_string(id), "0"}, id);
    int edits = 0;
    // The comma counts each call before answering, so refused edits are counted too; an empty text
    // is refused.
    grid.onEdit([&](int, int, const std::string& text) { return ++edits, !text.empty(); });
    std::vector<int> removed;
    grid.onDeleteKey(
        [&] { grid.removeSelectedRows([&](int row) { removed.push_back(grid.rowData<int>(row)); }); });
    dialog.onClick("add", [&] { grid.editCell(grid.addRow({"New"}), 1); });
    // Steps count columns from 1, so "@cell rows 3" is the station, while isModified() below
    // counts from 0.
    host.Play(
        dialog, "@select rows P2", "@cell rows Name P2", "@refused cell rows Name",
        [&] { EXPECT_FALSE(grid.isModified()); }, "@cell rows 3 20.5", "@select rows 4", "@also rows 1",
        "@also rows 3", "@key rows Delete", "@press add", "@cell rows Name Bridge",
        Shows("rows", "No.\tName\tStation\n2\tP2\t20.5\nNew\tBridge"), "@ok");
    // The three calls are the refused empty text, 20.5 and Bridge.
    EXPECT_EQ(edits, 3) << "the same text again is no edit";
    // The rows are reported in list order, not in the order 4, 1, 3 in which they were selected,
    // and their data can still be read then.
    EXPECT_EQ(removed, (std::vector{1, 3, 4}));
    // P2 has become row 0 after the deletions. Its station was changed, but its name was only
    // typed again.
    EXPECT_TRUE(grid.isModified(0, 2));
    EXPECT_FALSE(grid.isModified(0, 1));
}

TEST_F(Views, ATreeIsWorkedByTheLabelsOfItsRows) {
    auto& tree = dialog.place<ColumnTree>("rows");
    tree.setColumns({{"Element"}, {"Point"}});
    tree.addItem(tree.addItem(nullptr, "Lane left"), "Start\tfixed", 1);
    tree.addItem(tree.addItem(nullptr, "Ditch (2)"), "Start\tvector", 2);
    // Both children are called Start, so the step names the parent first; "Ditch" is enough to
    // find "Ditch (2)".
    host.Play(dialog, "@select rows Ditch Start",
              Shows("rows", "Element\tPoint\nLane left\nDitch (2)\n  Start\tvector"), "@ok");
    EXPECT_EQ(tree.itemData<int>(tree.selectedItem()), 2);
}

TEST_F(Views, ATreeListEditsEachCellInItsOwnWay) {
    auto& tree = dialog.place<Constants>("rows");
    // The button in the Breaks row opens dialog 300, so the first "@ok" answers that one and the
    // last closes the tree's own dialog.
    host.Play(dialog, Shows("rows", "Name\tValue\nRoad"), "@select rows Road Width", "@cell rows Name 3.5",
              "@refused cell rows Value", "@select rows Road Side", "@cell rows 2 right",
              "@select rows Road Breaks", "@cell rows 2", "@ok",
              Shows("rows", "Name\tValue\nRoad\n  Width\t3.5\n  Side\tright8\n  Breaks\tsome"), "@ok");
    EXPECT_EQ(tree.BeginCellEdit(*tree.root, 1), nullptr);

    c_TreeListItemData* const inner = tree.root->GetChild(0);
    tree.InsertItem(inner, -1, 1, &tree.values[1]);
    tree.Expand(inner, true);
    // Closing the root must close the open nodes inside it as well, so inner is closed when the
    // root opens again.
    tree.Expand(tree.root, false);
    tree.Expand(tree.root, true);
    EXPECT_FALSE(inner->isExpanded());
    tree.DeleteItem(inner);
    // The child of inner goes with it, which leaves Road, Side and Breaks.
    EXPECT_EQ(ShownRows(tree).size(), 3u);
}

TEST_F(Views, KeysInACellNeverReachTheDialog) {
    auto& tree = dialog.place<Constants>("rows");
    tree.Expand(tree.root, true);
    const auto keys = [&] {
        Press(*tree.BeginCellEdit(*tree.root->GetChild(1), 1), Qt::Key_Return);
        EXPECT_EQ(tree.edits, 0) << "no entry was chosen";

        Click(tree, tree.visualItemRect(tree.root->GetChild(0)).topLeft() + QPoint(30, 5));
        auto* edit = qobject_cast<QLineEdit*>(dialog.focusWidget());
        ASSERT_TRUE(edit) << "a click on the name edits the value";
        Press(*edit, Qt::Key_9, "9");
        Press(*edit, Qt::Key_Escape);
        EXPECT_EQ(tree.values[1], "1.5");

        // The editor must open with its text selected: the key 9 replaces "1.5" instead of being
        // added to it.
        edit = qobject_cast<QLineEdit*>(tree.BeginCellEdit(*tree.root->GetChild(0), 1));
        Press(*edit, Qt::Key_9, "9");
        Press(*edit, Qt::Key_Return);
        EXPECT_EQ(tree.values[1], "9");

        Press(*tree.BeginCellEdit(*tree.root->GetChild(0), 1), Qt::Key_7, "7");
        dialog.control<QWidget>("add")->setFocus();
        EXPECT_EQ(tree.values[1], "7") << "going elsewhere takes the text";
    };
    // Had Return or Escape passed from a cell to the dialog, it would have closed before "@ok";
    // Escape would also have given Rejected.
    EXPECT_EQ(host.Play(dialog, keys, "@ok"), QDialog::Accepted);
}
