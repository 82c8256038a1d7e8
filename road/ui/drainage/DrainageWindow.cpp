/*
 * Shows the drains on the left and right of a road in two lists, with buttons to add, edit, draw
 * and delete them. fill() rebuilds both lists from the road's folders whenever the road or its
 * drains change here. The buttons and the double click go through runOnRow, which finds the drain
 * again by the id in its row, except for adding, which needs no row. Editing and drawing hide the
 * window and pass the drain to the drawing commands.
 */
#include "road/ui/drainage/DrainageWindow.h"

#include "alignment/Alignment.h"
#include "design/objects/DesignObjectPointer.h"
#include "design/workspace/Folder.h"
#include "host/prompts/Deletion.h"
#include "host/ui/ListControl.h"
#include "host/ui/PaletteActions.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/ui/curves/CurveRows.h"
#include "road/ui/drainage/DrainageCommands.h"
#include "road/ui/shared/ColumnTitles.h"
#include "road/ui/shared/RoadWindow.h"
#include "xsection/calc/SectionInput.h"

namespace {

enum class DrainageText { Kind = 4037 };

// Asks for the name and kind of a new drain. The caller reads the two public members once the
// dialog has been accepted.
class c_DlgRdOdvodnjaObjekt : public Dialog {
public:
    explicit c_DlgRdOdvodnjaObjekt(QWidget* parent) : Dialog(2050, parent) {
        bindText("name", name).trimmed().notEmpty();
        bindRadios(
            {{"drain", DrainageKind::Drain}, {"ditch", DrainageKind::Ditch}, {"sewer", DrainageKind::Sewer}},
            kind);
    }

    std::string name;
    DrainageKind kind = DrainageKind::Drain;
};

class c_DlgOdvListTemen : public Dialog {
public:
    c_DlgOdvListTemen(const c_RuRdOdvodnjaObject& drain, QWidget* parent) : Dialog(2051, parent) {
        using enum DataType;
        // Used for the headings and for the rows alike, so the two can't get out of step.
        const c_DataDescArray columns{ApexNumber, ApexStation, ApexHeight, GradeBefore, GradeAfter};
        c_ListCtrlEx& rows = place<c_ListCtrlEx>("vertices");
        SetCurveColumns(rows, columns);
        AddCurveRows(rows, columns, drain.GetNiveleta(), drain.GetUnits());
    }
};

struct SideControls {
    const char* list;
    const char* add;
    const char* edit;
    const char* draw;
    const char* remove;
};

// The names follow the order of the fields in SideControls; two of them swapped would put an
// action on the wrong button.
constexpr BySide<SideControls> Controls{{"left", "addLeft", "editLeft", "drawLeft", "deleteLeft"},
                                        {"right", "addRight", "editRight", "drawRight", "deleteRight"}};

// Its rows hold the ids of their drains.
class c_DlgRdOdvodnja : public Dialog {
public:
    c_DlgRdOdvodnja();

    void setRoad(c_RuRdRoadObject& road);

private:
    using DrainAction = void (c_DlgRdOdvodnja::*)(c_RuRdOdvodnjaObject& drain);

    void setUp(Side side);
    c_RuMnFolderOfObjects* folderOf(Side side) const;
    void fill();
    void runOnRow(Side side, int row, DrainAction action);

    void add(Side side);
    void remove(c_RuRdOdvodnjaObject& drain);
    void edit(c_RuRdOdvodnjaObject& drain);
    void draw(c_RuRdOdvodnjaObject& drain);
    void listVertices(c_RuRdOdvodnjaObject& drain);

    BySide<c_ListCtrlEx*> m_lists{};
    PaletteActions m_actions{RuviResources()};
    // Both callbacks call fill(), which uses m_lists, so this stays declared after it and is
    // destroyed first.
    DesignObjectPointer m_road{[this] { fill(); }, [this] { fill(); }};
};

c_DlgRdOdvodnja::c_DlgRdOdvodnja() : Dialog(2049) {
    for (const Side side : BothSides) setUp(side);
}

void c_DlgRdOdvodnja::setUp(Side side) {
    constexpr int ColumnWidth = 80;
    const SideControls& names = Controls[side];
    c_ListCtrlEx* const list = m_lists[side] = &place<c_ListCtrlEx>(names.list);
    list->setColumns({{LoadRuviString(ColumnText::Name), ColumnWidth},
                      {LoadRuviString(ColumnText::Station), ColumnWidth},
                      {LoadRuviString(DrainageText::Kind), ColumnWidth}});
    list->onDoubleClick(
        [this, side, list] { runOnRow(side, list->selectedRow(), &c_DlgRdOdvodnja::listVertices); });

    // The inner lambda copies what it uses, because it outlives this function. It asks for the
    // focused row on each click, while the double click above takes the selected one.
    const auto onButton = [&](const char* button, DrainAction action) {
        onClick(button, [this, side, list, action] { runOnRow(side, list->focusedRow(), action); });
    };
    onButton(names.edit, &c_DlgRdOdvodnja::edit);
    onButton(names.draw, &c_DlgRdOdvodnja::draw);
    onButton(names.remove, &c_DlgRdOdvodnja::remove);
    onClick(names.add, [this, side] { m_actions.Run([this, side] { add(side); }); });
}

void c_DlgRdOdvodnja::setRoad(c_RuRdRoadObject& road) {
    m_road.Set(&road);
    fill();
}

// Null without a road.
c_RuMnFolderOfObjects* c_DlgRdOdvodnja::folderOf(Side side) const {
    const c_RuRdRoadObject* const road = ToRoadObject(m_road.Get());
    if (!road) return nullptr;
    return side == Side::Left ? &road->GetOdvodnjaFolder1() : &road->GetOdvodnjaFolder2();
}

void c_DlgRdOdvodnja::fill() {
    setSubject(m_road.Get() ? m_road.Get()->GetName() : "");
    for (const Side side : BothSides) {
        const c_RuMnFolderOfObjects* const folder = folderOf(side);
        const SideControls& names = Controls[side];
        // Without a road none of the buttons can be used, so the actions behind them start with
        // one.
        enable({names.add, names.edit, names.draw, names.remove}, folder != nullptr);
        m_lists[side]->refill([&] {
            // Returns from within the refill, so that a list whose road is gone ends up empty
            // instead of keeping its old rows.
            if (!folder) return;
            for (c_RuMnDesignObject& object : folder->GetObjects().Items()) {
                const c_RuRdOdvodnjaObject* const drain = ToOdvodnjaObject(&object);
                // An object that is no drain still gets its row, with an empty kind.
                m_lists[side]->addRow(
                    {object.GetName(), "", drain ? GetOdvodnjaVrstaName(drain->GetVrsta()) : ""},
                    object.GetId());
            }
        });
    }
}

void c_DlgRdOdvodnja::runOnRow(Side side, int row, DrainAction action) {
    // The row is negative when the list has none selected or focused.
    if (row < 0) return;
    // Takes the id along, not a pointer, as the drain may be gone by the time the action runs. In
    // that case the lists are filled anew and the action is dropped.
    m_actions.Run([this, action, id = m_lists[side]->rowData<c_RuMnBaseObjectId>(row)] {
        auto* const drain = FindObject<c_RuRdOdvodnjaObject>(id);
        drain ? (this->*action)(*drain) : fill();
    });
}

void c_DlgRdOdvodnja::add(Side side) {
    c_DlgRdOdvodnjaObjekt dialog(this);
    // The folder is fetched after the dialog has closed, so a road that went away meanwhile gives
    // null and nothing is added.
    c_RuMnFolderOfObjects* const folder = dialog.run() == Accepted ? folderOf(side) : nullptr;
    if (!folder) return;
    // The folder takes ownership of the drain.
    folder->AddObject(std::make_unique<c_RuRdOdvodnjaObject>(folder, m_road.Get(), dialog.kind, dialog.name));
    fill();
    // Counts on the new drain being the last one in its folder: with three rows, row 2 is
    // selected.
    m_lists[side]->selectRow(m_lists[side]->rowCount() - 1);
}

void c_DlgRdOdvodnja::remove(c_RuRdOdvodnjaObject& drain) {
    if (!MayDelete(drain.GetName())) return;
    // The drawing goes first, while the drain surely exists; after RemoveObject the reference must
    // not be used.
    drain.EraseDrawing();
    drain.GetParentFolder()->RemoveObject(&drain);
    fill();
    // Asked for again, because the road can be null.
    if (c_RuMnDesignObject* const road = m_road.Get()) road->RedrawQueuedPrecni();
}

void c_DlgRdOdvodnja::edit(c_RuRdOdvodnjaObject& drain) {
    // Only hidden, so the window keeps its road and lists.
    hide();
    LaunchEditOdvodnjaVp(drain);
}

void c_DlgRdOdvodnja::draw(c_RuRdOdvodnjaObject& drain) {
    hide();
    LaunchDrawOdvodnjaVp(drain);
}

void c_DlgRdOdvodnja::listVertices(c_RuRdOdvodnjaObject& drain) {
    c_DlgOdvListTemen(drain, this).run();
}

// The only instance; ShowRoadWindow gets the pointer itself and DestroyDlgRdOdvodnja empties it.
std::unique_ptr<c_DlgRdOdvodnja> window;

}  // namespace

void OpenDlgRdOdvodnja(c_RuRdRoadObject& road) {
    ShowRoadWindow(window, road);
}

void DestroyDlgRdOdvodnja() {
    // Does nothing when no window exists.
    window.reset();
}
