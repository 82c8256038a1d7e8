/*
 * Lists the additional lanes of a road, one list for each side, and lets the user add, edit and
 * delete them. Edits go into the road at once, and noteChange() refills the list and remembers
 * that something changed. LaneDialog only collects the input; the test whether the lane fits, and
 * the change itself, are made here. The axes and the drawing are brought up to date once, after
 * the dialog has closed.
 */
#include "road/ui/lanes/LanesDialog.h"

#include "host/prompts/Deletion.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/BetweenSections.h"
#include "road/ui/lanes/LaneDialog.h"
#include "road/ui/settings/SettingsDialogs.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

enum class LaneText {
    Number = 4131,
    Start = 4132,
    End = 4133,
    Width = 4134,
    CannotBePlaced = 4135,
    EdgeIsHeld = 51123,
};

// A grade line that the lane's edge followed, as for the thresholds of houses, now lifts the road's own edge.
void NameLinesThatHoldTheEdge(const c_RuRdRoadObject& road, Side side, double stac) {
    for (const c_RuMnDodatnaOsElementPoint& bound : road.GetDodatnaOsElementPoints()) {
        const int point = bound.point.pointId;
        if (bound.kind != AdditionalLine::GradeLine ||
            !road.GetAsfaltTypes().Contains(bound.point.elementType) ||
            (point != PointId::FirstWideningEdge[side] && point != PointId::SecondWideningEdge[side]))
            continue;
        const c_RuMnAlignment* const line = road.FindDodatnaNiveleta(bound.name);
        // The height isn't used. The call tells whether the line has one at this station, and only
        // then is it named.
        if (double height = 0; line && road.GetVisinaNiveleteAlgn(*line, stac, height))
            acutPrintf(LoadRuviString(LaneText::EdgeIsHeld), bound.name);
    }
}

}  // namespace

c_DlgRdDodatniPasovi::c_DlgRdDodatniPasovi(c_RuRdRoadObject& road, QWidget* parent)
    : Dialog(2076, parent), m_road(road) {
    addSide(Side::Left, "left", "addLeft", "editLeft", "deleteLeft");
    addSide(Side::Right, "right", "addRight", "editRight", "deleteRight");
}

void c_DlgRdDodatniPasovi::addSide(Side side, const char* list, const char* add, const char* edit,
                                   const char* remove) {
    m_lists[side] = &place<c_ListCtrlEx>(list);
    m_lists[side]->setColumns({{LoadRuviString(LaneText::Number), 40, Qt::AlignRight},
                               {LoadRuviString(LaneText::Start), 80, Qt::AlignRight},
                               {LoadRuviString(LaneText::End), 80, Qt::AlignRight},
                               {LoadRuviString(LaneText::Width), 80, Qt::AlignRight}});
    // The lambdas run long after addSide has returned, so they hold the side by value.
    m_lists[side]->onDoubleClick([=, this] { editSelected(side); });
    onClick(add, [=, this] { editLane(side, nullptr); });
    onClick(edit, [=, this] { editSelected(side); });
    onClick(remove, [=, this] { deleteSelected(side); });
    fillList(side);
}

void c_DlgRdDodatniPasovi::fillList(Side side) {
    c_ListCtrlEx& list = *m_lists[side];
    const c_RuMnUnits& units = m_road.GetUnits();
    // Rows follow the order of the road's lanes, since editSelected and deleteSelected use the row
    // as an index into them. The number is the count of rows so far plus one.
    list.refill([&] {
        for (const c_RuRdDodatniPas& lane : m_road.GetDodatniPasovi(side).Items())
            list.addRow(
                {std::to_string(list.rowCount() + 1), units.FormatStacValue(lane.GetStart().GetStac()),
                 units.FormatStacValue(lane.GetEndStac()), FormatText("%.3lf", lane.GetParameters().width)});
    });
}

void c_DlgRdDodatniPasovi::editLane(Side side, const c_RuRdDodatniPas* lane) {
    c_DlgRdDodatniPas dialog(m_road, lane, this);
    c_RuMnAlgnPosDefinition start;
    // Runs while the dialog is still open. It also fills `start`, which SetParameters needs below,
    // so the position is found before the range is tested.
    const auto fits = [&] {
        return m_road.SetPositionOnOs(dialog.station(), start, true) &&
               m_road.GetDodatniPasovi(side).IsRangeFree(dialog.station(), dialog.lastStation(), lane);
    };
    dialog.acceptOnlyIf(fits, LoadRuviString(LaneText::CannotBePlaced));
    if (dialog.run() != Accepted) return;
    // OK without a change returns before noteChange(), so it causes no redrawing. A new lane
    // always goes on.
    if (lane && dialog.station() == lane->GetStart().GetStac() &&
        dialog.parameters() == lane->GetParameters())
        return;

    // The lane is created only after the dialog was accepted, so cancelling leaves none behind.
    if (!lane) lane = &m_road.AddDodatniPas(side);
    m_road.ChangeDodatniPasovi(side)(*lane).SetParameters(start, dialog.parameters());
    noteChange(side);
    AcDbPolyline outline;
    LaneStatus status{};
    const auto lanes = m_road.ChangeDodatniPasovi(side);  // it enters the measures of fillets
    // The outline itself is dropped. The call is made for the measures it enters and for the
    // status; when it fails, the lane stays and the user is told why.
    if (!m_road.BuildDodatniPasPolyline(outline, side, lanes(*lane), status))
        RuviMessageBoxText(DescribeLaneStatus(status));
    PrintIfUnseen(m_road, lane->GetStart().GetStac(), lane->GetEndStac());
}

void c_DlgRdDodatniPasovi::editSelected(Side side) {
    if (const int row = m_lists[side]->selectedRow(); row >= 0)
        editLane(side, m_road.GetDodatniPasovi(side).GetAt(row));
}

void c_DlgRdDodatniPasovi::deleteSelected(Side side) {
    const int row = m_lists[side]->selectedRow();
    if (row < 0) return;
    const std::string name = m_lists[side]->text(row, 1) + " - " + m_lists[side]->text(row, 2);
    if (!MayDelete(name)) return;
    const c_RuRdDodatniPas& lane = *m_road.GetDodatniPasovi(side).GetAt(row);
    // Worked out while the lane still exists, for the message after its removal. A lane from 100
    // to 180 gives 140.
    const double middle = (lane.GetStart().GetStac() + lane.GetEndStac()) / 2;
    // The lane's axis goes first, because its id is read from the lane. RemoveAt ends the lane,
    // and the reference must not be used after it.
    m_road.RemoveDodatniPasOs(side, lane.GetId());
    m_road.ChangeDodatniPasovi(side)->RemoveAt(row);
    // Comes after the removal, when the lane no longer has an edge that the lines could follow.
    NameLinesThatHoldTheEdge(m_road, side, middle);
    noteChange(side);
}

void c_DlgRdDodatniPasovi::noteChange(Side side) {
    m_hasChanged = true;
    fillList(side);
}

void OpenDlgRdDodatniPasovi(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    c_DlgRdDodatniPasovi dialog(road);
    dialog.run();
    // The result of run() doesn't matter, because edits are in the road already, however the
    // dialog was closed.
    if (!dialog.hasChanged()) return;
    road.UpdateDodatniPasOsi();
    road.DrawOs(false);
    // Last, so that the drawn sections follow a road whose lane axes have been updated.
    road.GetDrawnSections().Follow();
}
