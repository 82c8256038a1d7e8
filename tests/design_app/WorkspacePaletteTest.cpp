/*
 * Works the workspace tree as a user would, with menu entries, keys, typed cells, clicks and
 * drags, and compares the tree's rows with the objects behind them. Most input goes through
 * host.Type; drags and clicks are sent to the tree's viewport as toolkit events, since their
 * handling depends on real positions. Two tests act while a command is still waiting for a point,
 * to show that the command ends before the workspace changes. Answers to message boxes and file
 * dialogs are queued before the step that asks for them. The last test compares the menus with the
 * table of actions.
 */
#include "app/palette/ObjectEntries.h"
#include "design/objects/DesignClipboard.h"
#include "model/application/DesignApplication.h"
#include "platform/editor/input/Prompts.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Templates.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/workspace/ObjectSelectionDialog.h"
#include "tests/FullDisk.h"
#include "tests/TestDesign.h"
#include "tests/design_app/DesignProgram.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QDialog>
#include <QDropEvent>
#include <QLineEdit>
#include <QMainWindow>
#include <QMimeData>
#include <QTreeWidget>

namespace {

// Finds rows by their text and imitates a drag by hand. Tests that drag or click show the main
// window first and hide it at the end.
class WorkspacePalette : public DesignProgram {
protected:
    static QTreeWidget& Tree() { return *GetMainWindow()->findChild<QTreeWidget*>("workspace"); }
    // Searches all levels for the exact text. It gives the first match, or null when there is
    // none, so it also serves to check that a row is gone.
    static QTreeWidgetItem* Item(const QString& text) {
        return Tree().findItems(text, Qt::MatchExactly | Qt::MatchRecursive).value(0);
    }
    // Takes the data from the tree's own model, as a real drag does. The model may give none for a
    // row, and then nothing is dropped.
    static void Drag(const QString& what, const QString& onto) {
        const std::unique_ptr<QMimeData> data(Tree().model()->mimeData({Tree().indexFromItem(Item(what))}));
        if (data) Drop(*data, onto);
    }
    static void Drop(const QMimeData& data, const QString& onto) {
        // Scrolling comes first, because the rectangle below is in viewport coordinates and is
        // only of use for a row that is in sight.
        Tree().scrollToItem(Item(onto));
        const QPoint place = Tree().visualItemRect(Item(onto)).center();
        QDragEnterEvent enter(place, Qt::MoveAction | Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(Tree().viewport(), &enter);
        QDragMoveEvent move(place, Qt::MoveAction | Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(Tree().viewport(), &move);
        // The toolkit delivers a drop only where the last move was accepted. Without this return a
        // refused target would still get the drop.
        if (!move.isAccepted()) return;
        QDropEvent drop(place, Qt::MoveAction | Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(Tree().viewport(), &drop);
    }
};

}  // namespace

TEST_F(WorkspacePalette, BuildsATreeThatComesBackFromItsFile) {
    // The recalculation button stays disabled until there is an object to work on.
    host.Type("ruvi", Shows("workspace", "Workspace"), CanUse("BITMAP_RECALCULATE", false));
    AddRoad("Y");
    // Builds Bypass, then A inside it, then X inside A. The dialog refuses ok while the name is
    // empty and puts the focus there; Z is cancelled and must not turn up in the tree below.
    host.Type(CanUse("BITMAP_RECALCULATE", true), "@select workspace #1 #1", "@cell workspace 1 Bypass",
              "@menu 32771", "@cell workspace 1 A", "@menu 32772", "@refused ok", HasFocus("name"),
              "@set name X", "@ok", "@select workspace #1 #1", "@menu 32772", "@set name Z", "@cancel");
    // Checked before saving, so that a wrong place after opening can be told from a wrong place at
    // creation.
    EXPECT_EQ(Item("Bypass")->child(0), Item("A")) << "where it will be another day";

    // One answer is for saving and the other for opening, both with the same file.
    host.AnswerFile(folder / "site.ruw");
    host.AnswerFile(folder / "site.ruw");
    // The new workspace in between empties the tree, so what is seen afterwards must have been
    // read from the file.
    host.Type("RuViSave", "RuViNewWorkspace", Shows("workspace", "Workspace"), "RuViOpenWorkspace");
    EXPECT_TRUE(Item("Bypass")->isExpanded());
    // Opening a file chooses no object, so the button is disabled again. Selecting the category
    // Plan then makes its owner X the current object.
    host.Type(CanUse("BITMAP_RECALCULATE", false), "@select workspace #1 Bypass A X Plan",
              Shows("workspace", R"(Workspace
  Bypass
    A
      X
        Plan
        Longitudinal profile
        Cross sections
        Traffic equipment
        Resultant slopes
    Y)"));
    EXPECT_EQ(GetCommandDesignObject()->GetName(), "X");
    EXPECT_EQ(GetCurrentWorkspace()->GetProjects().GetHead()->GetGuid().size(), 33u);
}

TEST_F(WorkspacePalette, RefusesNamesThatCouldNotBeToldFromCategories) {
    const c_RuRdRoadObject& road = AddRoad("A1");
    // A road may not take the name of a category row, nor an empty one. Both the object and its
    // row must keep the old name.
    host.Type("@refused cell workspace 1 Plan", "@refused cell workspace 1");
    EXPECT_EQ(road.GetName(), "A1");
    EXPECT_TRUE(Item("A1"));
    host.Type("@cell workspace 1 A2");
    EXPECT_EQ(road.GetName(), "A2");
    // Rows of categories and of the workspace itself carry no name of an object, so they can't be
    // edited.
    EXPECT_FALSE(Item("Plan")->flags() & Qt::ItemIsEditable);
    EXPECT_FALSE(Item("Workspace")->flags() & Qt::ItemIsEditable);
}

TEST_F(WorkspacePalette, DeletesAnObjectWithItsDrawingAndLeavesNoOtherInItsPlace) {
    // A second road in the same project gives the tree something it could wrongly choose once A1
    // is gone.
    AddRoad("Other");
    // The id is kept and not the reference, because the object behind a reference would no longer
    // exist after the deletion.
    const c_RuMnBaseObjectId id = AddRoad("A1").GetId();
    // Draws an axis, a grade line and further parts of A1, so that the deletion has a drawing to
    // clear.
    host.Type("ruos", "0,0", "90,0", TestHost::Esc, "ruvp", "0,21000", "90,21000", TestHost::Esc, "ruvios3d",
              "RuViDrawProfiliList", "@ok");
    EXPECT_FALSE(host.All().empty());
    // One answer is enough: Delete on the project, Delete on a category and Shift+Delete must ask
    // nothing. Only the last key raises the question, and cancelling it keeps the road.
    host.Answer(MessageAnswer::Cancel);
    host.Type("@select workspace #1 #1", "@key workspace Delete", "@select workspace #1 #1 A1 Plan",
              "@key workspace Delete", "@select workspace #1 #1 A1", "@key workspace Shift+Delete",
              "@key workspace Delete");
    EXPECT_EQ(host.Messages(), std::vector<std::string>{"Delete A1? This can't be undone."});
    EXPECT_TRUE(FindObject(id));

    host.Answer(MessageAnswer::Ok);
    host.Type("@key workspace Delete");
    EXPECT_TRUE(host.All().empty());
    EXPECT_FALSE(FindObject(id));
    EXPECT_FALSE(Item("A1"));
    // No object is current after a deletion, though Other is still there; a following command must
    // not fall on it unasked.
    EXPECT_FALSE(GetCommandDesignObject());

    host.Answer(MessageAnswer::Ok);
    // Inner is created inside the new folder, so deleting the folder must take it along. Only
    // Other is left, hence one object.
    host.Type("@select workspace #1 #1", "@menu 32771", "@menu 32772", "@set name Inner", "@ok",
              "@select workspace #1 #1 New", "@key workspace Delete");
    EXPECT_EQ(RootFolder().GetAllObjects().size(), 1u);
    EXPECT_FALSE(Item("New folder"));
    EXPECT_FALSE(GetCommandDesignObject());
}

TEST_F(WorkspacePalette, SaysWhichTracksLoseTheirNeighbour) {
    AddProject();
    host.Type("@select workspace #1 #1", "@menu 32771");
    // Creates a railway in the given folder below the project and returns it, relying on a new
    // object becoming the current one.
    const auto addTrack = [&](const std::string& folder, const std::string& name) {
        host.Type("@select workspace #1 #1" + folder, "@menu 32772", "@set name " + name, "@set railway on",
                  "@ok");
        return GetCommandDesignObject();
    };
    // Main lies directly in the project, while Siding and Yard share the new folder.
    c_RuMnDesignObject *const main = addTrack("", "Main"), *const siding = addTrack(" New", "Siding"),
                              *const yard = addTrack(" New", "Yard");
    // Sets the neighbours on one track only. The questions expected below show that the other
    // track lists the first in return.
    const auto list = [](c_RuMnDesignObject& track, c_RuMnDesignObject& neighbour) {
        c_RuMnObjectsRefList tracks;
        tracks.emplace_back(&neighbour);
        track.ChangeNastavitve()->SetObjectsRefList(Setting::NeighbouringTracks, tracks);
    };
    list(*main, *siding);
    list(*yard, *siding);
    // Siding is a neighbour of both Main and Yard, so its question names the two. The folder's
    // question names only Main, because Yard is deleted together with Siding and loses nothing.
    for (const auto& [row, question] :
         {std::pair(" Main", "Main, also as a neighbouring track of Siding"),
          {" New Siding", "Siding, also as a neighbouring track of Main, Yard"},
          {" New", "New folder with all that it holds, also as a neighbouring track of Main"}}) {
        // Each question is cancelled, so that the next case still finds all the tracks and their
        // links.
        host.Answer(MessageAnswer::Cancel);
        host.Type(std::string("@select workspace #1 #1") + row, "@key workspace Delete");
        EXPECT_EQ(host.Messages(),
                  std::vector{"Delete " + std::string(question) + "? This can't be undone."});
    }
}

TEST_F(WorkspacePalette, RenamesMovesAndDeletesFromTheMenu) {
    constexpr const char *Rename = "@menu 32840", *Delete = "@menu 32841";
    const c_RuRdRoadObject& road = AddRoad("A1");
    // Each Rename is followed by the text typed into the cell it opens. The last entry moves the
    // road into the folder Inner; 40000 further down moves it back to the top of the project.
    host.Type("@select workspace #1 #1", "@menu 32771", Rename, "@cell workspace 1 Own", "@menu 32771",
              "@cell workspace 1 Inner", "@select workspace #1 #1 A1", Rename, "@cell workspace 1 A2",
              "@menu 40001");
    EXPECT_EQ(road.GetName(), "A2");
    EXPECT_EQ(road.GetParentFolder()->GetName(), "Inner");
    EXPECT_EQ(Item("A2")->parent(), Item("Inner"));
    host.Type("@menu 40000");
    EXPECT_EQ(road.GetParentFolder(), &RootFolder());
    // The root folder has no row of its own: what it holds hangs directly below the project's row.
    EXPECT_EQ(Item("A2")->parent(), Item("New project"));
    host.Answer(MessageAnswer::Ok);
    host.Type("@select workspace #1 #1 A2", Delete);
    EXPECT_TRUE(RootFolder().GetObjects().IsEmpty());
}

TEST_F(WorkspacePalette, OpenWindowsNameTheirRoadAlsoAfterItIsRenamed) {
    AddRoad("A1");
    // Opens windows from three places of the same road, so that more than one kind of title has to
    // follow the new name.
    host.Type("@select workspace #1 #1 A1 #3", "@menu 32776", "@select workspace #1 #1 A1", "@menu 32787",
              "@select workspace #1 #1 A1 #2", "@menu 32803");
    // Palettes belong to the main window and need not be top-level, so they are searched for
    // separately.
    const auto countOf = [](const QString& ending) {
        const auto isNamed = [&](const QWidget* window) { return window->windowTitle().endsWith(ending); };
        return std::ranges::count_if(QApplication::topLevelWidgets(), isNamed) +
               std::ranges::count_if(GetMainWindow()->findChildren<PaletteSet*>(), isNamed);
    };
    const auto windows = countOf(": A1");
    // Only a lower limit is fixed here; what matters is that the same number bears the new name
    // afterwards.
    EXPECT_GE(windows, 3);
    host.Type("@select workspace #1 #1 A1", "@cell workspace 1 A2");
    EXPECT_EQ(countOf(": A1"), 0);
    EXPECT_EQ(countOf(": A2"), windows);
}

TEST_F(WorkspacePalette, AClickOnTheChosenRoadDoesNotRenameIt) {
    AddRoad("A1");
    GetMainWindow()->show();
    // The road just added is already the chosen one, and a click on a chosen row is what could
    // start an edit.
    const QPointF place = Tree().visualItemRect(Item("A1")).center();
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        QMouseEvent click(type, place, Tree().viewport()->mapToGlobal(place), Qt::LeftButton, Qt::LeftButton,
                          {});
        QApplication::sendEvent(Tree().viewport(), &click);
    }
    // The toolkit would wait for a second click.
    for (const QDeadlineTimer late(QApplication::doubleClickInterval() + 100); !late.hasExpired();)
        QApplication::processEvents(QEventLoop::AllEvents, 20);
    // A cell editor would be a line edit inside the viewport, so finding none means that no
    // renaming has begun.
    EXPECT_EQ(Tree().viewport()->findChild<QLineEdit*>(), nullptr);
    GetMainWindow()->hide();
}

TEST_F(WorkspacePalette, EndsTheRunningCommandBeforeItDeletes) {
    const c_RuMnBaseObjectId id = AddRoad("A1").GetId();
    host.Answer(MessageAnswer::Ok);
    // The key is pressed while the command waits for a point. The wait must come back as cancelled
    // with the road still there, since the command may be using it; the deletion follows once the
    // command has returned.
    host.Ask(
        [&] {
            AcGePoint3d point;
            EXPECT_EQ(acedGetPoint(nullptr, "", point), RTCAN);
            EXPECT_TRUE(FindObject(id));
        },
        "@key workspace Delete");
    EXPECT_FALSE(FindObject(id));
}

TEST_F(WorkspacePalette, EndsTheRunningCommandBeforeItMovesAnObject) {
    const c_RuRdRoadObject& road = AddRoad("A1");
    host.Type("@select workspace #1 #1", "@menu 32771", "@cell workspace 1 Own");
    GetMainWindow()->show();
    host.Ask([&] {
        // The drop arrives in the middle of the command, so it can only ask for the move and not
        // carry it out.
        Drag("A1", "Own");
        AcGePoint3d point;
        EXPECT_EQ(acedGetPoint(nullptr, "", point), RTCAN);
        // The road is still in its old place here. The move comes later from the event loop, which
        // is why events are processed below until the folder changes.
        EXPECT_EQ(road.GetParentFolder(), &RootFolder());
    });
    while (road.GetParentFolder() == &RootFolder()) QApplication::processEvents();
    EXPECT_EQ(Item("Own")->childCount(), 1);
    GetMainWindow()->hide();
}

TEST_F(WorkspacePalette, PastesACopyThatOutlivesItsOriginal) {
    AddRoad("A1");
    host.Answer(MessageAnswer::Ok);
    // Copies, deletes the original and only then pastes, so the copy can't lean on the road it was
    // made from.
    host.Type("@menu 32797", "@key workspace Delete", "@select workspace #1 #1", "@menu 32836");
    ASSERT_TRUE(Item("Copy of A1"));
    EXPECT_EQ(GetCommandDesignObject(), RootFolder().GetObjects().GetHead());

    // Data in the program's own format that can't be read must give one message and leave the
    // single copy as it is.
    GetClipboard().SetData(GetCestaClipboardFormat(), "damaged");
    host.Type("@select workspace #1 #1", "@menu 32836");
    EXPECT_EQ(host.Messages().size(), 1u);
    EXPECT_EQ(RootFolder().GetObjects().GetCount(), 1u);
}

TEST_F(WorkspacePalette, PastesWhatWasCopiedBeforeTheProgramWasStartedAgain) {
    AddRoad("A1");
    // The second copy is tried with the project selected. It is no object that can be copied, so
    // the road copied before must stay available.
    host.Type("@key workspace Ctrl+C", "@select workspace #1 #1", "@key workspace Ctrl+C");
    Stop();
    SetClipboard(nullptr);  // as a desktop does when the program that has copied ends
    Start();
    // Pasting needs a project to paste into, and the restarted program has to be given one.
    AddProject();
    host.Type("@menu 32836");
    EXPECT_TRUE(Item("Copy of A1"));
}

TEST_F(WorkspacePalette, SaysThatACopyCantBeKeptAndForgetsTheOneBefore) {
    AddRoad("A1");
    host.Type("@key workspace Ctrl+C");
    AddRoad("A2");
    {
        // The shortage of space lasts for this block only, so A1 is copied normally and just the
        // copy of A2 fails.
        const FullDisk full(1000);
        host.Type("@key workspace Ctrl+C");
    }
    EXPECT_TRUE(host.HasPrinted("disk"));
    // With the clipboard emptied only a kept copy could still answer. The older one of A1 must
    // not, or pasting would bring A1 when A2 was copied last.
    SetClipboard(nullptr);
    EXPECT_FALSE(ClipboardHoldsDesignObject());
}

TEST_F(WorkspacePalette, MovesAnObjectOnlyIntoAFolderOfItsProject) {
    const c_RuRdRoadObject& road = AddRoad("A1");
    host.Type("@select workspace #1 #1", "@menu 32771", "@cell workspace 1 Own");
    // The second project is needed for Foreign, a folder that A1 may not be moved into.
    AddProject();
    host.Type("@menu 32771", "@cell workspace 1 Foreign");
    GetMainWindow()->show();
    // Three drops that must change nothing: an object into another project, a folder instead of an
    // object, and data that does not come from the tree.
    Drag("A1", "Foreign");
    Drag("Foreign", "Own");
    QMimeData file;
    file.setText("a file");
    Drop(file, "Own");
    EXPECT_EQ(road.GetParentFolder(), &RootFolder());
    EXPECT_EQ(Item("Own")->childCount() + Item("Foreign")->childCount(), 0);

    Drag("A1", "Own");
    EXPECT_EQ(road.GetParentFolder()->GetName(), "Own");
    // The search must find exactly one row, the one inside Own; a second would mean that the old
    // row was left behind.
    EXPECT_EQ(Tree().findItems("A1", Qt::MatchRecursive), QList{Item("Own")->child(0)});
    GetMainWindow()->hide();
}

TEST_F(WorkspacePalette, LetsAnotherDialogChooseAnObject) {
    c_RuMnDesignObject* const road = &AddRoad("A1");
    c_RuMnDesignObject* chosen = nullptr;
    const auto choose = [&] { ShowDlgSelectObjekt(nullptr, chosen); };
    // A project is no object, so ok is refused there. A category row such as Plan stands for the
    // road it belongs to.
    host.Ask(choose, "@select workspace #1 #1", "@refused ok", "@select workspace #1 #1 A1 Plan", "@ok");
    EXPECT_EQ(chosen, road);
    // The road chosen before is still in the variable, so this also shows that cancelling sets it
    // to null.
    host.Ask(choose, "@select workspace #1 #1 A1", "@cancel");
    EXPECT_FALSE(chosen);
}

// Entries lead into the rest of the system, so that a menu and the table of actions can drift apart.
TEST_F(WorkspacePalette, OffersEachKindAllThatAppliesToIt) {
    // For each kind, popup is the index of its menu within menu 2011 and categories the menu that
    // holds those of its category rows; the sewer has none.
    const struct {
        DesignObjectKind kind;
        int popup, categories;
    } kinds[] = {{DesignObjectKind::Road, 0, 2065},
                 {DesignObjectKind::Railway, 1, 2066},
                 {DesignObjectKind::Sewer, 2, 0},
                 {DesignObjectKind::Regulation, 3, 2068}};
    const c_Ruvi_ResourceOverride resources;
    TestDesignObject object(nullptr);
    for (const auto& [kind, popup, categories] : kinds) {
        object.kind = kind;
        std::set<int> offered;
        const auto add = [&](const std::unique_ptr<QMenu>& menu) {
            for (const QAction* entry : menu->actions()) offered.insert(entry->data().toInt());
        };
        add(LoadMenu(2011, popup));
        // The popups are read until LoadMenu gives null, so their number need not be known here.
        for (int i = 0; LoadMenu(categories, i); ++i) add(LoadMenu(categories, i));
        // Checks one direction only: an action that applies to the kind must be offered in some
        // menu. An offered entry without an action is not reported.
        for (int entry = 1; entry < 34000; ++entry)
            EXPECT_TRUE(offered.contains(entry) || !FindObjectAction(MenuEntry(entry), object))
                << popup << " " << entry;
    }
}
