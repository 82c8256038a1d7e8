/*
 * Lists the ground points along a road's axis and lets the user delete, import or gather them
 * again. There is nothing to confirm at the end: the buttons work directly on the road's ground
 * object, and the grid is a view of it that fill() rebuilds. Rows carry point ids, through which
 * deletions find their points. Both ways of deleting ask mayDelete first.
 */
#include "alignment/ground/TerrainLine.h"
#include "host/prompts/Deletion.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/window/controls/EditGrid.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/lists/ListDialogs.h"
#include "road/ui/shared/ColumnTitles.h"
#include "terrain/model/TerrainRecords.h"

#include <QPushButton>

#include <numeric>

namespace {

enum class TerrainLineText { PointsRemain = 105 };

// Counted from zero, so it has to follow the order given to setColumns: row number 0, name 1,
// station 2.
constexpr int StationColumn = 2;

// The ground's points along the axis, and how they are gathered. Every button changes the road at once.
class c_DlgRdVpZemin : public Dialog {
public:
    explicit c_DlgRdVpZemin(c_RuRdRoadObject& road);

private:
    void fill();
    // Asks when points of the user's own are among them: only those that came from the surface can come back.
    bool mayDelete(const std::vector<int>& rows);
    void deleteSelected();
    void clear();
    void applySources();

    const c_RuMnUnits& m_units;
    c_RuMnVpZemin& m_ground;
    EditGrid& m_rows = place<EditGrid>("rows");
};

c_DlgRdVpZemin::c_DlgRdVpZemin(c_RuRdRoadObject& road)
    : Dialog(2081), m_units(road.GetUnits()), m_ground(road.GetVpZemin()) {
    m_rows.setColumns({{LoadRuviString(ColumnText::RowNumber), 60, Qt::AlignRight},
                       {LoadRuviString(ColumnText::Name), 80},
                       {LoadRuviString(ColumnText::Station), 80, Qt::AlignRight},
                       {LoadRuviString(ColumnText::Height), 80, Qt::AlignRight},
                       {LoadRuviString(ColumnText::Description), 120},
                       {"ID", 60, Qt::AlignRight}});
    for (int column = 1; column < m_rows.columnCount(); ++column) m_rows.setReadOnly(column);
    fill();

    // Ticked at first, so points that were removed stay away when the sources are applied, unless
    // the user clears it.
    setChecked("keepRemoved", true);
    setChecked("surface", m_ground.GetUseSampling());
    addNumber("step", "%.1lf").positive().setValue(m_ground.GetSampleStep());
    // The step can be typed only while its source is ticked; applySources likewise ignores it
    // otherwise.
    enableWhile("surface", {"step"});
    setChecked("points", m_ground.GetUseNearPoints());
    addNumber("distance", "%.1lf").notNegative().setValue(m_ground.GetNearDistance());
    enableWhile("points", {"distance"});

    control<QPushButton>("apply")->setDefault(true);  // Enter in a field must not remove points
    m_rows.onDeleteKey([this] { deleteSelected(); });
    onClick("delete", [this] { deleteSelected(); });
    onClick("clear", [this] { clear(); });
    onClick("apply", [this] { applySources(); });
    onClick("import", [this, &road] {
        OpenDlgRdImpVpZemin(road);
        fill();
    });
}

// A null point gets no row, but the numbering follows the index: with the second of three missing,
// the rows read 1 and 3. A row's place is therefore no index into the points, and the id stored
// with it is used instead.
void c_DlgRdVpZemin::fill() {
    m_rows.setRowCount(0);
    const c_RuTrTockeOnCurve& points = *m_ground.GetPoints();
    for (int i = 0; i < points.GetCount(); ++i) {
        const c_RuTrTocka* point = points.GetTocka(i);
        if (!point) continue;
        m_rows.addRow({std::to_string(i + 1), point->name, m_units.FormatStacValue(points.GetParams()[i]),
                       m_units.Format(point->point.z, UnitFor::ProfileValues), point->opis,
                       std::to_string(point->id.value)},
                      point->id);
    }
}

bool c_DlgRdVpZemin::mayDelete(const std::vector<int>& rows) {
    const c_RuTrTockaIdArray& own = m_ground.GetIncludedIds();
    std::vector<std::string> stations;
    for (const int row : rows)
        if (std::ranges::find(own, m_rows.rowData<c_RuTrTockaId>(row)) != own.end())
            stations.push_back(m_rows.text(row, StationColumn));
    // Nothing selected, or only points that aren't the user's own, needs no question.
    if (stations.empty()) return true;
    const std::string title = windowTitle().toStdString();
    // Names only the user's own points: if the selected ones lie at three stations, the text gives
    // the first and the last in row order.
    return MayDelete(stations.size() == 1
                         ? FormatText("%s: %s", title, stations[0])
                         : FormatText("%s: %s - %s", title, stations.front(), stations.back()));
}

void c_DlgRdVpZemin::deleteSelected() {
    if (!mayDelete(m_rows.selectedRows())) return;
    m_rows.removeSelectedRows([this](int row) { m_ground.RemovePoint(m_rows.rowData<c_RuTrTockaId>(row)); });
}

void c_DlgRdVpZemin::clear() {
    std::vector<int> all(m_rows.rowCount());
    // Every row index, so three rows give 0, 1 and 2.
    std::iota(all.begin(), all.end(), 0);
    if (!mayDelete(all)) return;
    m_ground.ClearPoints();
    fill();
    // Counted after the clearing, since ClearPoints can leave some; the grid then still shows
    // them.
    if (m_ground.GetPoints()->GetCount() > 0) RuviMessageBox(TerrainLineText::PointsRemain);
}

void c_DlgRdVpZemin::applySources() {
    const bool surface = isChecked("surface"), points = isChecked("points");
    // Both numbers are tested before anything is written, so a refused one leaves the ground as it
    // was. The number of an unticked source isn't tested, and its stored value stays.
    if ((surface && !number("step").valueOrRefuse()) || (points && !number("distance").valueOrRefuse()))
        return;
    m_ground.SetUseSampling(surface);
    if (surface) m_ground.SetSampleStep(*number("step").value());
    m_ground.SetUseNearPoints(points);
    if (points) m_ground.SetNearDistance(*number("distance").value());
    // Comes before Recalc, so that the points released here are considered in the same
    // calculation.
    if (!isChecked("keepRemoved")) m_ground.ClearExcluded();
    m_ground.Recalc();
    fill();
}

}  // namespace

void OpenDlgRdVpZemin(c_RuRdRoadObject& road) {
    // Lives until run() has returned, so it also covers the texts loaded while the dialog is
    // built.
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdVpZemin(road).run();
}
