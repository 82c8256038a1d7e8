/*
 * Keeps one window that lists the distance points of a road and lets the user sort, add and delete
 * them and set the distance limit. FillList builds the rows from the road and remembers their
 * texts in m_listed. An update compares the road with these texts and fills the list only when
 * they differ. Commands change the road through ChangeDistancePointsSeznam, while reading goes
 * through points, which needs a road to be set.
 */
#include "road/ui/points/DistancePointsWindow.h"

#include "alignment/route/DistancePoints.h"
#include "design/objects/DesignObjectPointer.h"
#include "host/prompts/Deletion.h"
#include "host/text/NumberText.h"
#include "host/ui/ListControl.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/shared/RoadWindow.h"

#include <QMenuBar>

namespace {

enum class DistancePointText { Number = 3986, Distance = 3987, Name = 3988, Station = 4157 };

// Counted from 0 in the order of setColumns. Only the columns that are read back when points are
// deleted are named.
enum Column { StationColumn = 1, NameColumn = 3 };

// These numbers and those in SortEntries must match the commands of the menu resource.
enum MenuCommand { NewPoint = 32789, Settings = 32790, DeletePoints = 32816 };

struct SortEntry {
    int command;
    DistancePointOrder order;
    bool ascending;
};

using enum DistancePointOrder;
// Each key has an ascending and a descending entry. Both markOrder and runCommand go through this
// table, so a new order needs only a new line here and its menu entry.
constexpr SortEntry SortEntries[] = {{32820, ByStation, true},  {32821, ByStation, false},
                                     {32822, ByDistance, true}, {32823, ByDistance, false},
                                     {32824, ByName, true},     {32825, ByName, false}};

class c_DlgDistancePointsNastavitve : public Dialog {
public:
    explicit c_DlgDistancePointsNastavitve(double& limit) : Dialog(2034) {
        bindNumber("limit", limit, "%.3lf").positive();
    }
};

// A point off the alignment has no distance to show. Otherwise three decimals are written and the
// zeros at the end cut, so 12.500 becomes 12.5.
std::string DistanceText(const c_RuMnDistancePoint& point) {
    if (point.IsNotOnAlignment()) return "---";
    std::string text = FormatText("%.3lf", point.distance);
    return TrimTrailingZeros(text);
}

class c_DlgDistancePoints : public Dialog {
public:
    c_DlgDistancePoints();

    // Null while no road is set, so callers must check it before they use points.
    c_RuRdRoadObject* road() const { return ToRoadObject(m_road.Get()); }
    void setRoad(c_RuRdRoadObject& road);
    // Fills the list anew where it shows anything else than the road has now.
    void followRoad();

private:
    void FillList();
    std::vector<std::vector<std::string>> listPoints() const;
    const c_RuMnDistancePointsSeznam& points() const { return road()->GetDistancePointsSeznam(); }
    const QPixmap& pictureOf(const c_RuMnDistancePoint& point) const;
    void markOrder();
    void runCommand(int command);
    void deleteSelected();

    c_ListCtrlEx& m_rows = place<c_ListCtrlEx>("points");
    QMenuBar& m_menu = addMenuBar(2027, [this](int command) { runCommand(command); });
    const QPixmap m_far = LoadBitmap("DISTANCE_FAR");
    const QPixmap m_near = LoadBitmap("DISTANCE_NEAR");
    const QPixmap m_offAxis = LoadBitmap("DISTANCE_OFF_AXIS");
    // The texts as last filled in, against which followRoad compares.
    std::vector<std::vector<std::string>> m_listed;
    // Declared last and so destroyed first, before the list and the menu that its callbacks use.
    DesignObjectPointer m_road{[this] { FillList(); }, [this] { FillList(); }};
};

c_DlgDistancePoints::c_DlgDistancePoints() : Dialog(2027) {
    m_rows.setColumns({{LoadRuviString(DistancePointText::Number), 40},
                       {LoadRuviString(DistancePointText::Station), 80, Qt::AlignRight},
                       {LoadRuviString(DistancePointText::Distance), 80, Qt::AlignRight},
                       {LoadRuviString(DistancePointText::Name), 120}});
    m_rows.allowMultiSelection();
    m_rows.onDeleteKey([this] { deleteSelected(); });
}

void c_DlgDistancePoints::setRoad(c_RuRdRoadObject& shown) {
    // The same road is only compared, so that the selection is not lost when nothing has changed.
    if (&shown == road()) return followRoad();
    m_road.Set(&shown);
    FillList();
}

void c_DlgDistancePoints::followRoad() {
    if (road() && listPoints() != m_listed) FillList();
}

// The size is read before the row is added, so the first point gets the number 0.
std::vector<std::vector<std::string>> c_DlgDistancePoints::listPoints() const {
    std::vector<std::vector<std::string>> rows;
    for (const auto& point : points().GetPoints())
        rows.push_back({std::to_string(rows.size()), road()->GetUnits().FormatStacValue(point->stac),
                        DistanceText(*point), point->name});
    return rows;
}

void c_DlgDistancePoints::FillList() {
    setSubject(road() ? road()->GetName() : "");
    m_rows.clear();
    // Without a road the list stays empty and the menu is disabled, as its commands have nothing
    // to work on.
    m_menu.setEnabled(road());
    if (!road()) return;
    m_listed = listPoints();
    for (std::size_t i = 0; i < m_listed.size(); ++i) {
        // Row i belongs to point i, because m_listed was made from the same points just above. The
        // pointer goes into the row for deleteSelected.
        c_RuMnDistancePoint* const point = points().GetPoints()[i].get();
        m_rows.setIcon(m_rows.addRow(m_listed[i], point), pictureOf(*point));
    }
    markOrder();
}

const QPixmap& c_DlgDistancePoints::pictureOf(const c_RuMnDistancePoint& point) const {
    if (point.IsNotOnAlignment()) return m_offAxis;
    // A point exactly at the limit counts as far: with a limit of 5, 4.999 is near and 5 is far.
    return point.distance < points().distanceLimit ? m_near : m_far;
}

// The entry of the direction, and that of the key above it.
void c_DlgDistancePoints::markOrder() {
    for (const SortEntry& sort : SortEntries) {
        QAction* const entry = FindMenuEntry(m_menu, sort.command);
        if (!entry) continue;
        // Sorted by distance downwards, both distance entries mark their parent menu, but only
        // 32823 gets a check itself.
        const bool isKey = sort.order == points().GetOrder();
        entry->setChecked(isKey && sort.ascending == points().IsAscending());
        if (const auto* key = qobject_cast<QMenu*>(entry->parent())) {
            key->menuAction()->setCheckable(true);
            key->menuAction()->setChecked(isKey);
        }
    }
}

void c_DlgDistancePoints::runCommand(int command) {
    if (!road()) return;
    if (command == NewPoint) return LaunchNewDistPoint(*road());
    if (command == DeletePoints) return deleteSelected();
    if (command == Settings) {
        // The dialog edits a copy, so that cancelling or keeping the same limit does not touch the
        // road.
        double limit = points().distanceLimit;
        if (c_DlgDistancePointsNastavitve(limit).run() != Accepted || limit == points().distanceLimit) return;
        road()->ChangeDistancePointsSeznam()->distanceLimit = limit;
    }
    // After a change of the limit no entry matches and nothing is sorted. The list is still filled
    // again, because the pictures depend on the limit.
    for (const SortEntry& sort : SortEntries)
        if (sort.command == command) road()->ChangeDistancePointsSeznam()->Sort(sort.order, sort.ascending);
    FillList();
}

void c_DlgDistancePoints::deleteSelected() {
    std::vector<int> rows = m_rows.selectedRows();
    std::string names;
    for (const int row : rows) {
        const std::string name = m_rows.text(row, NameColumn);
        // A point without a name is listed in the question by its station.
        AddToList(names, name.empty() ? m_rows.text(row, StationColumn) : name);
    }
    if (rows.empty() || !MayDelete(names)) return;
    // From the bottom up, so that the remaining row numbers stay right. With rows 2 and 5,
    // removing 2 first would move the other to 4.
    std::ranges::sort(rows, std::greater());
    for (const int row : rows) {
        // The pointer is read from the row before the row goes.
        road()->ChangeDistancePointsSeznam()->RemovePoint(m_rows.rowData<c_RuMnDistancePoint*>(row));
        m_rows.removeRow(row);
    }
}

// Made when first shown and kept until DestroyDistancePointsDialog.
std::unique_ptr<c_DlgDistancePoints> window;

}  // namespace

void ShowDistancePointsDialog(c_RuRdRoadObject& road) {
    ShowRoadWindow(window, road);
}

// A change in any road other than the one shown is ignored.
void UpdateDistancePointsDialog(const c_RuRdRoadObject& road) {
    if (window && window->road() == &road) window->followRoad();
}

void DestroyDistancePointsDialog() {
    window.reset();
}
