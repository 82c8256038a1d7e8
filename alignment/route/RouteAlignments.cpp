/*
 * Keeps the main and additional alignments of a route, finds them by index, name or nearness, and
 * answers what lies at a station. Lookups by name turn into an index first, and At turns that into
 * a pointer or null, so adding and removing need no checks of their own. Each alignment is made
 * with the route as its owner and reports back through OnAlignmentChanged, which brings dependent
 * parts up to date. Axis queries go through the virtual GetOs, while grade lines come from the
 * route itself.
 */
#include "alignment/Alignment.h"
#include "alignment/curves/GradePoint.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/BlockObject.h"
#include "alignment/route/Route.h"
#include "platform/database/entities/Polylines.h"

#include <cmath>

namespace {

using Alignments = Route::Alignments;

// The size of the array when none has the name.
int IndexOf(const Alignments& alignments, std::string_view name) {
    const auto hasName = [&](const auto& alignment) { return EqualsNoCase(alignment->GetName(), name); };
    return static_cast<int>(std::ranges::find_if(alignments, hasName) - alignments.begin());
}

// Null for an index outside the array. That covers both the size, which IndexOf gives for an
// unknown name, and MainAlignment, which is -1.
c_RuMnAlignment* At(const Alignments& alignments, int index) {
    return index >= 0 && index < std::ssize(alignments) ? alignments[index].get() : nullptr;
}

bool FindIndex(std::string_view mainName, const Alignments& additional, std::string_view name, int& index) {
    const int found = EqualsNoCase(name, mainName) ? Route::MainAlignment : IndexOf(additional, name);
    // With two additional alignments an unknown name gives 2, the size, and index keeps its old
    // value. MainAlignment can never equal a size, so the main one is found even when the array is
    // empty.
    if (found == std::ssize(additional)) return false;
    index = found;
    return true;
}

c_RuMnAlignment* FindNearest(const Alignments& alignments, const c_Point2d& point) {
    const auto distance = [&](const auto& alignment) {
        c_Point2d foot;
        double stac = 0;
        // An alignment without a foot counts as infinitely far and loses to one that has a foot.
        // If none has one, all are equal and the first is returned, so a result doesn't prove that
        // the point has a foot on it.
        return alignment->GetStacAtPoint(point, foot, stac) ? foot.GetDistanceTo(point) : HUGE_VAL;
    };
    return alignments.empty() ? nullptr : std::ranges::min_element(alignments, {}, distance)->get();
}

std::unique_ptr<AcDbPolyline> PerpendicularAt(const c_Point2d& point, double direction) {
    constexpr double Reach = 1000;
    auto line = std::make_unique<AcDbPolyline>();
    // The vertices lie 1000 to either side, so the point is in the middle of the line.
    line->addVertexAt(0, PointBeside(point, direction, -Reach));
    line->addVertexAt(1, PointBeside(point, direction, Reach));
    return line;
}

}  // namespace

// --- Which there are

double Route::GetOsEndStac() const {
    return GetOs().GetEndStac();
}

int Route::GetOsKrivinaCount() const {
    return GetOs().GetCount();
}

c_RuMnAlignment* Route::GetOsAt(int index) const {
    return index == MainAlignment ? &GetOs() : At(m_dodatneOsi, index);
}

c_RuMnAlignment* Route::GetNiveletaAt(int index) const {
    return index == MainAlignment ? m_niveleta.get() : At(m_dodatneNivelete, index);
}

bool Route::FindOsIndex(std::string_view name, int& index) const {
    return FindIndex(OsName, m_dodatneOsi, name, index);
}

bool Route::FindNiveletaIndex(std::string_view name, int& index) const {
    return FindIndex(NiveletaName, m_dodatneNivelete, name, index);
}

c_RuMnAlignment* Route::FindDodatnaOs(std::string_view name) const {
    return At(m_dodatneOsi, IndexOf(m_dodatneOsi, name));
}

c_RuMnAlignment* Route::FindDodatnaNiveleta(std::string_view name) const {
    return At(m_dodatneNivelete, IndexOf(m_dodatneNivelete, name));
}

c_RuMnAlignment* Route::FindNearestDodatnaOs(const c_Point2d& planPoint) const {
    return FindNearest(m_dodatneOsi, planPoint);
}

c_RuMnAlignment* Route::FindNearestDodatnaNiveleta(const c_Point2d& profilePoint) const {
    return FindNearest(m_dodatneNivelete, profilePoint);
}

// --- Changes

std::unique_ptr<c_RuMnAlignment> Route::MakeAlignment(std::string_view name) {
    auto alignment = std::make_unique<c_RuMnAlignment>(this);
    alignment->SetName(std::string(name));
    return alignment;
}

c_RuMnAlignment* Route::AddAlignment(Alignments& alignments, std::string_view name) {
    // Only the array itself is searched, so an axis and a grade line may share a name.
    if (At(alignments, IndexOf(alignments, name))) return nullptr;
    MarkChanged();
    return alignments.emplace_back(MakeAlignment(name)).get();
}

bool Route::RemoveAlignment(Alignments& alignments, int index) {
    if (!At(alignments, index)) return false;
    // This destroys the alignment, so pointers to it end here, and those behind it move down by
    // one index. With three, removing 0 makes the former 1 and 2 into 0 and 1.
    alignments.erase(alignments.begin() + index);
    MarkChanged();
    return true;
}

c_RuMnAlignment* Route::AddDodatnaOs(std::string_view name) {
    return AddAlignment(m_dodatneOsi, name);
}

c_RuMnAlignment* Route::AddDodatnaNiveleta(std::string_view name) {
    return AddAlignment(m_dodatneNivelete, name);
}

bool Route::RemoveDodatnaOsAt(int index) {
    return RemoveAlignment(m_dodatneOsi, index);
}

bool Route::RemoveDodatnaOs(std::string_view name) {
    return RemoveAlignment(m_dodatneOsi, IndexOf(m_dodatneOsi, name));
}

bool Route::RemoveDodatnaNiveleta(std::string_view name) {
    return RemoveAlignment(m_dodatneNivelete, IndexOf(m_dodatneNivelete, name));
}

void Route::TurnRound() {
    // The axis already runs the new way when this is called, so only the grade lines over it are
    // turned.
    m_niveleta->TurnRound();
    for (const auto& gradeLine : m_dodatneNivelete) gradeLine->TurnRound();
}

void Route::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange, c_RuMnKrivina*,
                               const c_Extents2d&) {
    MarkChanged();
    // Any change marks the route, but only the route's own main axis moves what follows. The test
    // is against m_os and not GetOs(), which may be the axis of another object. During a suspended
    // update the positions wait, which saves placing them after every single edit.
    if (alignment.IsUpdateSuspended() || &alignment != m_os.get()) return;
    for (const c_RuMnBlockObject& block : *m_blockObjects) alignment.CalcPosition(block.GetPosition());
    // Their breaks have moved with the axis, and the vertical curves must go with them.
    for (const auto& gradeLine : m_dodatneNivelete) gradeLine->Recalc();
    // The ground is taken along the axis, so heights found for its old course no longer hold.
    m_vpZemin->Invalidate();
}

void Route::VisitRelativePositions(const std::function<void(const c_RuMnKrivRelativePos&)>& visit) const {
    // Starting at MainAlignment brings in the main grade line: with two additional ones, i runs
    // through -1, 0 and 1.
    for (int i = MainAlignment; i < GetDodatnaNiveletaCount(); ++i) {
        for (const c_RuMnKrivina& element : GetNiveletaAt(i)->Items()) {
            const auto* point = dynamic_cast<const GradePoint*>(&element);
            // Elements that aren't grade points, and points that have no relative position, are
            // passed over.
            if (const auto* position = point ? point->GetPosDefinition().GetRelativePos() : nullptr)
                visit(*position);
        }
    }
}

// --- At a station

bool Route::GetDodatnaStacAtStac(bool horizontal, double stac, int index, double& out) const {
    c_Point2d point;
    if (!horizontal) {
        if (!m_niveleta->GetVisinaAtStac(stac, point)) return false;
        out = stac;
        return true;
    }
    const c_RuMnAlignment* additional = GetOsAt(index);
    double direction = 0;
    if (!additional || !GetOs().GetPointAtStac(stac, point, &direction)) return false;
    // There is room for one crossing only, and a count of 0 means that the additional axis isn't
    // met, in which case out is left as it was.
    c_RuMnAlgnStacPoint nearest[1];
    if (additional->IntersectWithPolyline(*PerpendicularAt(point, direction), nearest, Extend::First,
                                          &point) == 0)
        return false;
    out = nearest[0].stac;
    return true;
}

bool Route::GetDodatnaStacByProjection(bool horizontal, double stac, int index, double& out) const {
    const c_RuMnAlignment* additional = horizontal ? GetOsAt(index) : GetNiveletaAt(index);
    c_Point2d point;
    const bool hasPoint =
        horizontal ? GetOs().GetPointAtStac(stac, point) : m_niveleta->GetVisinaAtStac(stac, point);
    c_Point2d foot;
    double length = 0;
    if (!additional || !hasPoint || !additional->GetStacAtPoint(point, foot, length)) return false;
    // In the plan the station is the length along the axis. In the profile x is the station, so a
    // foot at (30, 4) gives 30, whatever the sloping length up to it.
    out = horizontal ? length : foot.x;
    return true;
}

bool Route::GetVisinaNivelete(double stac, double& height) const {
    return GetVisinaNiveleteAlgn(*m_niveleta, stac, height);
}

bool Route::GetVisinaNiveleteAlgn(const c_RuMnAlignment& niveleta, double stac, double& height) const {
    c_Point2d point;
    if (!niveleta.GetVisinaAtStac(stac, point)) return false;
    // Points on a grade line are (station, height), so y is the height. It is left alone when the
    // line doesn't reach the station.
    height = point.y;
    return true;
}

bool Route::GetVisinaZemina(double stac, double& height) const {
    return m_vpZemin->GetVisinaAtStac(stac, height);
}

bool Route::GetOsPositionAtStac(double stac, c_RuMnAlgnPosition& out) const {
    c_RuMnAlgnStacPoint found;
    if (!GetOs().GetPositionAtStac(found, stac)) {
        // A failed search empties the position, so that no earlier one is taken for the answer.
        out.Reset();
        return false;
    }
    out.SetFromStacPoint(found);
    return true;
}

bool Route::SetPositionOnOs(double stac, c_RuMnAlgnPosDefinition& position, bool followPoint) const {
    // The position is redefined before its validity is asked, so it has changed even when false is
    // returned.
    position.SetAlignment(&GetOs());
    position.SetDefStac(stac, followPoint);
    return position.IsValid();
}
