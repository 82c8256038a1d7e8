// How a road follows the edits of its alignments.

#include "alignment/Alignment.h"
#include "alignment/route/DistancePoints.h"
#include "model/settings/DesignSettings.h"
#include "road/FormerCurves.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/BetweenProfiles.h"
#include "road/sections/BoundLines.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionProblems.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/stations/StationList.h"

namespace {

// Travels inside the std::any from TakeCurveValues to RestoreCurveValues. An empty crossFall means
// that the curve had no record of its own.
struct CurveValues {
    WideningValues widening;
    std::optional<c_RuRdPrecniSklonKrivina> crossFall;
};

// A removed curve loses its widening here, and its cross-fall record is left alone. An inserted
// one without a record gets one, with the slope computed from the design speed and its radius. For
// other changes a curve without a record stays without.
void KeepRecordsInStep(c_RuRdRoadObject& road, AlignmentChange change, const c_RuMnKrivina& curve) {
    if (change == AlignmentChange::Removed) return road.SetRazsiritev(curve, {});
    c_RuRdPrecniSklonKrivina record;
    if (!road.GetPrecniSklonKrivineRecord(&curve, record)) {
        if (change != AlignmentChange::Inserted) return;
        record.slope =
            CalcPrecniSklon(road.GetNastavitve().GetDouble(Setting::DesignSpeed), curve.GetRadij());
        // A straight that gets a bend keeps its cross-fall on both sides of it.
        if (c_RuRdPrecniSklonKrivina before;
            curve.GetNext() && road.GetPrecniSklonKrivineRecord(curve.GetPrev(), before))
            record.GoOnAfter(before);
    }
    // Also reached when the curve had a record already: reading gives a computed slope as the
    // curve and the speed now are, so storing it again keeps the map up to date.
    road.SetPrecniSklonKrivine(&curve, record);
}

}  // namespace

// Unset values take out the curve's entry together with the axes built for it, which are found by
// the id that the list hands back. If there was no entry, the road isn't marked as changed. New
// values build no axes here.
void c_RuRdRoadObject::SetRazsiritev(const c_RuMnKrivina& curve, const WideningValues& values) {
    c_RuMnBaseObjectId removed;
    if (values.IsSet())
        m_widenings->SetRazsiritev(&curve, values);
    else if (m_widenings->RemoveRazsiritev(&curve, removed))
        RemoveRazsiritevOsi(removed);
    else
        return;
    MarkChanged();
}

// Reads the map itself and not GetPrecniSklonKrivineRecord, so that a computed slope is taken as
// it was stored.
std::any c_RuRdRoadObject::TakeCurveValues(const c_RuMnKrivina& curve) const {
    CurveValues values;
    if (const c_RuRdRazsiritev* widening = m_widenings->FindRazsiritev(&curve))
        values.widening = widening->GetValues();
    if (c_RuRdPrecniSklonKrivina record; m_curveCrossFalls->Lookup(&curve, record)) values.crossFall = record;
    return values;
}

// The any must hold a CurveValues, or the cast throws. Unset widening values remove the widening
// that the curve has now, but a missing cross-fall leaves the present record as it is.
void c_RuRdRoadObject::RestoreCurveValues(const c_RuMnKrivina& curve, const std::any& values) {
    const auto& [widening, crossFall] = std::any_cast<const CurveValues&>(values);
    SetRazsiritev(curve, widening);
    if (!crossFall) return;
    // As it was kept: undo brings the curves back one by one, and with the last of them the axis is turned.
    m_curveCrossFalls->SetAt(&curve, *crossFall);
    // Needed besides the call above, which marks nothing when there was no widening to remove.
    MarkChanged();
}

void c_RuRdRoadObject::VisitRelativePositions(
    const std::function<void(const c_RuMnKrivRelativePos&)>& visit) const {
    c_RuMnDesignObject::VisitRelativePositions(visit);
    for (const c_RuRdPrSkloniOdsek& stretch : *m_crossFallSections)
        for (const c_RuRdPrSklonOnAlgn& point : stretch)
            if (point.GetRelativePos()) visit(*point.GetRelativePos());
}

// Without a changed curve all widenings are rebuilt, otherwise those of the curve and its direct
// neighbours: for index 4 these are 3, 4 and 5.
void RebuildWideningsAround(c_RuRdRoadObject& road, const c_RuMnKrivina* changed) {
    if (!road.GetNastavitve().IsOn(Setting::RebuildWideningAxes)) return;
    for (const c_RuMnKrivina& curve : road.GetOs().Items()) {
        if (changed && std::abs(curve.GetIndex() - changed->GetIndex()) > 1) continue;
        if (const c_RuRdRazsiritev* widening = road.GetRazsiritve().FindRazsiritev(&curve))
            road.BuildRazsiritevOsi(*widening, curve);
    }
}

void c_RuRdRoadObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                          c_RuMnKrivina* curve, const c_Extents2d& extents) {
    // The sections of a road take nothing else from its grade line than the height.
    const bool changesHeights = &alignment == &GetNiveleta() && GetObjectKind() == DesignObjectKind::Road;
    // Has to be asked before the edit is passed on, since the answer is about the sections as they
    // stood until now.
    const bool wereDrawn = m_drawnSections->AreCurrent();
    const bool isAxis = &alignment == &GetOs();
    std::vector<std::string> withoutRoom;  // as the breaks of grade stood before
    std::set<c_RuMnBaseObjectId> offProfiles;
    if (isAxis && !alignment.IsUpdateSuspended()) {
        withoutRoom = FindGradesWithoutRoom(*this);
        offProfiles = ListSectionsOffProfiles(*this);
    }
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    // Must come before KeepRecordsInStep, which drops the widening of a removed curve.
    if (isAxis && change == AlignmentChange::Removed) m_formerCurves->Keep(*this, *curve);
    if (isAxis && curve) KeepRecordsInStep(*this, change, *curve);
    // While updates are suspended the records still follow each curve, but checks, axes and
    // drawing wait.
    if (alignment.IsUpdateSuspended()) return;

    if (isAxis) {
        const bool haveOtherWidenings = change == AlignmentChange::Removed || m_formerCurves->GiveBack(*this);
        const auto [cutOff, ledOn] = m_crossFallSections->Follow(change);
        TellOfCrossFallsCutOff(*this, cutOff);
        TellOfCrossFallsLedOn(*this, ledOn);
        TellOfCrossFallsWithoutRoom(*this);
        TellOfLinesLeftBehind(*this);
        TellOfGroundLeftBehind(*this);
        // The grade lines of the road and its drains lie along the axis, so they are recalculated
        // before their heights and grades are checked.
        GetNiveleta().Recalc();
        TellOfHeightsLeftBehind(*this);
        for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->GetNiveleta().Recalc();
        TellOfGradesWithoutRoom(*this, withoutRoom);
        GetPrProfilDefSeznam().UpdateAfterAlignmentChange(&alignment, change, curve);
        if (const auto off = FindSectionsOffProfiles(*this, offProfiles)) PrintSectionProblem(*this, *off);
        m_distancePoints->Recalculate();
        // A curve that was removed no longer knows its neighbours.
        RebuildWideningsAround(*this, haveOtherWidenings ? nullptr : curve);
    } else if (curve) {
        EnsureRazsiritveOsi();
    }
    if (&alignment == &GetNiveleta()) TellOfHeightsLeftBehind(*this);
    if (isAxis || &alignment == &GetNiveleta()) m_reach->Follow(*this);
    if (isAxis) m_endsOfGradeLines->Follow(*this);
    // The axis of a lane mustn't be replaced while it is being edited.
    constexpr c_Extents2d Nowhere{INFINITY, INFINITY, -INFINITY, -INFINITY};
    // An edited curve of the axis concerns the lanes within its box. A road's grade line moves no
    // lane in plan, so it passes the inverted box, which nothing can lie in. Any other edit passes
    // null, and all lanes are updated.
    if (!FindDodatniPasOfOs(alignment.GetName()))
        UpdateDodatniPasOsi(isAxis && curve ? &extents : changesHeights ? &Nowhere : nullptr);

    // Drawing reads this flag through IsFollowingEdit and calculates no sections while it is set.
    // It is cleared before the drawn sections follow.
    m_isFollowingEdit = true;
    DrawOs(false);
    DrawVp();
    m_isFollowingEdit = false;
    m_drawnSections->Follow(changesHeights && wereDrawn);
    PrintLostElements(*this);
}
