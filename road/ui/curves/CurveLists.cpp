/*
 * Shows the curves of an axis or the breaks of a grade line as a list from which they can be
 * opened, and for breaks also made and deleted. Both dialogs share CurveList, which fills the rows
 * through AddCurveRows and finds an element again by the index kept in its row. After each
 * accepted change showChange fills the list anew, because indices and values may have moved, and
 * then prints what couldn't be built.
 */
#include "alignment/Alignment.h"
#include "host/prompts/Deletion.h"
#include "host/ui/ListControl.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/curves/CurveRows.h"

namespace {

// A row for each element of an alignment that counts, in their order. Its data is the element's index.
class CurveList : public Dialog {
protected:
    // The columns are set before the first fill, since the cells of a row follow the order of
    // m_columns.
    CurveList(int layout, c_RuRdRoadObject& road, c_RuMnAlignment& alignment, c_DataDescArray columns)
        : Dialog(layout), m_road(road), m_alignment(alignment), m_columns(std::move(columns)) {
        SetCurveColumns(m_rows, m_columns);
        fill();
        onClick("copy", [this] { m_rows.CopyToClipboard(); });
    }

    // Null when none is selected.
    c_RuMnKrivina* selected() const {
        // The element comes from the row's data, not from the row number: AddCurveRows leaves out
        // some elements, so the two can differ.
        if (m_rows.selectedRow() < 0) return nullptr;
        return m_alignment.GetKrivinaAt(m_rows.rowData<int>(m_rows.focusedRow()));
    }

    void showChange() {
        fill();
        TellCurveProblems(m_alignment);
    }

    c_RuRdRoadObject& m_road;
    c_RuMnAlignment& m_alignment;
    c_ListCtrlEx& m_rows = place<c_ListCtrlEx>("rows");

private:
    void fill() {
        // Used for the first filling and for each later one, so rows never keep an index from
        // before a change.
        m_rows.refill([this] { AddCurveRows(m_rows, m_columns, m_alignment, m_road.GetUnits()); });
    }

    c_DataDescArray m_columns;
};

using enum DataType;

class c_DlgRdOsListKrivin : public CurveList {
public:
    explicit c_DlgRdOsListKrivin(c_RuRdRoadObject& road)
        : CurveList(6104, road, road.GetOs(),
                    {ApexNumber, StartStation, EndStation, CurveLength, ApexX, ApexY, Radius,
                     EntryTransitionLength, ExitTransitionLength}) {
        m_rows.onDoubleClick([this] {
            if (selected() && EditOsKrivina(m_road, *selected())) showChange();
        });
    }
};

class c_DlgRdVpListKrivin : public CurveList {
public:
    explicit c_DlgRdVpListKrivin(c_RuRdRoadObject& road)
        : CurveList(
              2070, road, road.GetNiveleta(),
              {ApexNumber, ApexStation, ApexHeight, Radius, EntryTangent, DistanceToNextApex, GradeAfter}) {
        // Only deletion works on the whole selection; a double click opens one element.
        m_rows.allowMultiSelection();
        m_rows.onDoubleClick([this] {
            if (selected() && EditVpKrivina(m_road, *selected())) showChange();
        });
        m_rows.onDeleteKey([this] { deleteSelected(); });
        onClick("new", [this] {
            if (NewVpKrivina(m_road)) showChange();
        });
        onClick("delete", [this] { deleteSelected(); });
    }

private:
    // Builds the text for the question before deletion, each break as its label with its station
    // in brackets. It must run while the indices are still valid, so before anything is removed.
    std::string namesOf(const std::vector<int>& breaks) const {
        std::string names;
        for (const int index : breaks) {
            std::string label, station;
            m_alignment.GetKrivinaAt(index)->GetDataValText(ApexLabel, label, m_road.GetUnits());
            m_alignment.GetKrivinaAt(index)->GetDataValText(ApexStation, station, m_road.GetUnits());
            AddToList(names, FormatText("%s (%s)", label, station));
        }
        return names;
    }

    void deleteSelected() {
        std::vector<int> breaks;
        for (const int row : m_rows.selectedRows()) breaks.push_back(m_rows.rowData<int>(row));
        // Nothing is touched if no row is selected or the user declines.
        if (breaks.empty() || !MayDelete(namesOf(breaks))) return;
        // The highest index goes first, so that a removal doesn't shift those still to come. With
        // 1 and 3 selected, removing 1 first would turn 3 into 2, and the wrong break would go.
        std::ranges::sort(breaks, std::greater());
        m_alignment.BeginUpdate();
        for (const int index : breaks) m_alignment.RemoveKrivinaAt(index);
        m_alignment.EndUpdate();
        // The remaining rows still hold the old indices until this fills them again.
        showChange();
    }
};

}  // namespace

void OpenDlgRdOsListKrivin(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdOsListKrivin(road).run();
    RefreshPrecniKonstantePalette();  // its stretches have followed
}

void OpenDlgRdVpListKrivin(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdVpListKrivin(road).run();
}
