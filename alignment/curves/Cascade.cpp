/*
 * Models a sudden change of height at one station of a vertical alignment, held as a position and
 * the heights before and after it. Both ends of the step go through Step(), from which the
 * polylines and curve pieces are made. Turning the road round swaps the heights and marks the step
 * as turned, which moves its points slightly back until a new station is set or it is turned
 * again.
 */
#include "alignment/curves/Cascade.h"

#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/CurveUtilities.h"
#include "platform/os/Record.h"

namespace {

// Metres. After turning, what stood right on a step would have the height that lay beyond it. So the step
// stands a little before that, by less than is shown.
constexpr double AsideWhenTurned = 0.0001;

}  // namespace

c_RuMnKrivVertKaskada::c_RuMnKrivVertKaskada(c_RuMnAlignment* alignment)
    : c_RuMnKrivVertKaskada(alignment, c_RuMnAlgnPosDefinition(), 0, 0) {}

c_RuMnKrivVertKaskada::c_RuMnKrivVertKaskada(c_RuMnAlignment* alignment,
                                             const c_RuMnAlgnPosDefinition& position, double firstHeight,
                                             double secondHeight)
    : GradePoint(ObjectType::Cascade, alignment), m_state{position, firstHeight, secondHeight} {}

bool c_RuMnKrivVertKaskada::SetStac(double stac, bool undo) {
    if (!BeginChange(undo)) return false;
    // The new station is meant for the step as it runs now, so the shift from an earlier turning
    // no longer applies. SetVisini leaves the mark alone, as the position stays.
    m_state.isTurned = false;
    return m_state.position.SetDefStac(stac, true);
}

bool c_RuMnKrivVertKaskada::SetVisini(double firstHeight, double secondHeight, bool undo) {
    if (!BeginChange(undo)) return false;
    m_state.firstHeight = firstHeight;
    m_state.secondHeight = secondHeight;
    return true;
}

bool c_RuMnKrivVertKaskada::Calculate(c_RuMnKrivina* prev, c_RuMnKrivina*) {
    SetStacAfter(prev);
    return true;
}

void c_RuMnKrivVertKaskada::TurnRound() {
    std::swap(m_state.firstHeight, m_state.secondHeight);
    // Turning twice must give back the first state, so the mark toggles instead of being set.
    // Without a step there is no side to choose, and it is cleared.
    m_state.isTurned = !m_state.isTurned && IsStep();
}

bool c_RuMnKrivVertKaskada::GetPointOfStep(double height, c_Point2d& out) const {
    if (!GetPointAtHeight(height, out)) return false;
    // A step from 100 to 102 at x = 50 runs from 102 to 100 once turned, and stands at 49.9999: at
    // 50 itself the height is then already 100.
    if (m_state.isTurned && IsStep()) out.x -= AsideWhenTurned;
    return true;
}

bool c_RuMnKrivVertKaskada::GetTeme(c_Point2d& out) const {
    return GetPointOfStep((m_state.firstHeight + m_state.secondHeight) / 2, out);
}

AcGePoint2dArray c_RuMnKrivVertKaskada::Step() const {
    c_Point2d start, end;
    if (!GetZacetek(start) || !GetKonec(end)) return {};
    return {start, end};
}

int c_RuMnKrivVertKaskada::AddToPolyline(AcDbPolyline& polyline) const {
    for (const AcGePoint2d& point : Step()) polyline.appendVertex(point);
    // This counts all vertices in the polyline, also those that were there before.
    return polyline.numVerts();
}

int c_RuMnKrivVertKaskada::AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    for (const AcGePoint2d& point : Step()) polyline.AddVertex(GetStac(), point.x, point.y, 0);
    return polyline.numVerts();
}

int c_RuMnKrivVertKaskada::AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                                  double toStac) const {
    // The step is added whole or not at all, as both its ends share one station. Outside the range
    // the result is 0, even if the polyline has vertices already.
    return IsOutsideStations(fromStac, toStac) ? 0 : AddToAlgnPolyline(polyline);
}

int c_RuMnKrivVertKaskada::AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const {
    if (IsOutsideX(fromX, toX)) return 0;
    // Here x serves as the station too, so a turned step is entered at its shifted place, where
    // AddToAlgnPolyline enters GetStac().
    for (const AcGePoint2d& point : Step()) polyline.AddVertex(point.x, point.x, point.y, 0);
    return polyline.numVerts();
}

int c_RuMnKrivVertKaskada::AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const {
    const AcGePoint2dArray step = Step();
    if (step.empty()) return 0;
    // The length of the piece is the distance between the two ends of the step, not a length along
    // the stations.
    pieces.Add(NewAcGePolyline2d(step), GetStac(), step.front().distanceTo(step.back()));
    return 1;
}

bool c_RuMnKrivVertKaskada::GetDataVal(DataType id, c_RuMnDataVal& out) const {
    return GetApexValue(id, out) || c_RuMnKrivina::GetDataVal(id, out);
}

bool c_RuMnKrivVertKaskada::Save(RecordWriter& out) const {
    // The record knows no turned steps.
    c_RuMnAlgnPosDefinition position = m_state.position;
    // The shifted x is written as the station instead, so that the step is found on the same side
    // after loading. Only the copy changes: the element keeps its own position and mark.
    if (c_Point2d step; m_state.isTurned && IsStep() && position.HasPoint() && GetZacetek(step))
        position.SetDefStac(step.x, true);
    if (!c_RuMnKrivina::Save(out) || !position.Save(out)) return false;
    out.Real(m_state.firstHeight);
    out.Real(m_state.secondHeight);
    return true;
}

bool c_RuMnKrivVertKaskada::Load(RecordReader& in) {
    // The order must match Save: base record, position, first height, second height.
    if (!c_RuMnKrivina::Load(in) || !LoadPosition(in, m_state.position)) return false;
    m_state.firstHeight = in.Real();
    m_state.secondHeight = in.Real();
    return in.Ok();
}
