// How a road follows the edits of its alignments.

#include "alignment/Alignment.h"
#include "alignment/route/DistancePoints.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "model/application/DesignResources.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/Jobs.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/NewEntities.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SectionMeter.h"
#include "road/sections/SectionProblems.h"
#include "road/sections/SectionRun.h"
#include "road/widening/EdgeAxes.h"
#include "road/widening/Widening.h"
#include "xsection/stations/SectionsToRedraw.h"
#include "xsection/stations/StationList.h"

namespace {

struct CurveValues {
    WideningValues widening;
    std::optional<c_RuRdPrecniSklonKrivina> crossFall;
};

void KeepRecordsInStep(c_RuRdRoadObject& road, AlignmentChange change, const c_RuMnKrivina& curve) {
    if (change == AlignmentChange::Removed) return road.SetRazsiritev(curve, {});
    c_RuRdPrecniSklonKrivina record;
    if (!road.GetPrecniSklonKrivineRecord(&curve, record)) {
        if (change != AlignmentChange::Inserted) return;
        record.slope =
            CalcPrecniSklon(road.GetNastavitve().GetDouble(Setting::DesignSpeed), curve.GetRadij());
    }
    road.SetPrecniSklonKrivine(&curve, record);
}

// Whether the picture of each can be replaced alone: not when the user has erased some, or has another
// drawing open.
bool IsEachInDrawing(const c_RuMnPrecniToRedrawList& sections) {
    return std::ranges::all_of(sections, [](const c_RuMnPrecniToRedraw& drawn) {
        return drawn.entities.empty() ? !drawn.isOld : bool(Opened<AcDbEntity>(drawn.entities.front()));
    });
}

}  // namespace

void c_RuRdRoadObject::SetRazsiritev(const c_RuMnKrivina& curve, const WideningValues& values) {
    c_RuMnBaseObjectId removed;
    if (values.IsSet())
        m_widenings->SetRazsiritev(&curve, values);
    else if (m_widenings->RemoveRazsiritev(&curve, removed))
        RemoveRazsiritevOsi(removed);
}

std::any c_RuRdRoadObject::TakeCurveValues(const c_RuMnKrivina& curve) const {
    CurveValues values;
    if (const c_RuRdRazsiritev* widening = m_widenings->FindRazsiritev(&curve))
        values.widening = widening->GetValues();
    if (c_RuRdPrecniSklonKrivina record; m_curveCrossFalls->Lookup(&curve, record)) values.crossFall = record;
    return values;
}

void c_RuRdRoadObject::RestoreCurveValues(const c_RuMnKrivina& curve, const std::any& values) {
    const auto& [widening, crossFall] = std::any_cast<const CurveValues&>(values);
    SetRazsiritev(curve, widening);
    if (crossFall) SetPrecniSklonKrivine(&curve, *crossFall);
}

void c_RuRdRoadObject::VisitRelativePositions(
    const std::function<void(const c_RuMnKrivRelativePos&)>& visit) const {
    c_RuMnDesignObject::VisitRelativePositions(visit);
    for (const c_RuRdPrSkloniOdsek& stretch : *m_crossFallSections) std::ranges::for_each(stretch, visit);
}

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
    const bool wereDrawn = m_revisionOfDrawnPrecni == GetRevisionOnGround(*this);
    c_RuMnDesignObject::OnAlignmentChanged(alignment, change, curve, extents);
    const bool isAxis = &alignment == &GetOs();
    if (isAxis && curve) KeepRecordsInStep(*this, change, *curve);
    if (alignment.IsUpdateSuspended()) return;

    if (isAxis) {
        GetNiveleta().Recalc();
        for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->GetNiveleta().Recalc();
        GetPrProfilDefSeznam().UpdateAfterAlignmentChange(&alignment, change, curve);
        m_distancePoints->Recalculate();
        // A curve that was removed no longer knows its neighbours.
        RebuildWideningsAround(*this, change == AlignmentChange::Removed ? nullptr : curve);
    } else if (curve) {
        EnsureRazsiritveOsi();
    }
    // The axis of a lane mustn't be replaced while it is being edited.
    if (!FindDodatniPasOfOs(alignment.GetName())) UpdateDodatniPasOsi(isAxis && curve ? &extents : nullptr);

    m_isFollowingEdit = true;
    DrawOs(false);
    DrawVp();
    m_isFollowingEdit = false;
    LetPrecniFollow(changesHeights && wereDrawn);
    PrintLostElements(*this);
}

void c_RuRdRoadObject::LetPrecniFollow(bool atNewHeights) {
    constexpr std::ptrdiff_t Handful = 10;
    if (!atNewHeights && !m_sectionsWait) ListDrawnSections(*this);
    for (c_RuMnPrecniToRedraw& drawn : *m_precniToRedraw)
        drawn.isOld = drawn.isOld || !atNewHeights || drawn.HasOtherHeight();
    m_revisionOfDrawnPrecni = atNewHeights ? std::optional(GetRevisionOnGround(*this)) : std::nullopt;
    m_sectionsWait = std::ranges::count(*m_precniToRedraw, true, &c_RuMnPrecniToRedraw::isOld) > Handful;
    if (!m_sectionsWait) DrawOldPrecni();
}

bool c_RuRdRoadObject::DrawWhatWaits() {
    // Without an axis there is nothing to stake out, and the points wait on until it is back.
    const bool isLaid = !GetOs().IsEmpty();
    const bool drawsStakeOut = m_stakeOutWaits && (isLaid || IsDrawn(*this, DrawingGroup::StakeOut));
    const bool drawsSections = std::exchange(m_sectionsWait, false);
    if (!drawsStakeOut && !drawsSections) return false;
    const auto draw = [&] {
        if (drawsStakeOut) DrawPrecniOpisi(GetNastavitve().GetPlanLayer(Setting::StakeOutLayer));
        if (drawsSections) DrawOldPrecni();
    };
    if (!RunJob(draw, LoadRuviString(DrawnSectionText::PutOff))) {
        // Points are set out from the former, so they are tried again after the next command.
        m_stakeOutWaits = drawsStakeOut;
        m_revisionOfDrawnPrecni.reset();
        if (drawsSections) MarkAsOld(*this);
    } else if (drawsStakeOut) {
        m_stakeOutWaits = !isLaid;
    }
    PrintLostElements(*this);
    return true;
}

void c_RuRdRoadObject::RedrawQueuedPrecni() {
    ListDrawnSections(*this);
    const KeptByJob revisionBefore(m_revisionOfDrawnPrecni);
    m_revisionOfDrawnPrecni.reset();
    DrawOldPrecni();
}

void c_RuRdRoadObject::DrawOldPrecni() {
    const DocumentLock lock;
    const KeptByJob drawnBefore(*m_precniToRedraw);
    const KeptByJob revisionBefore(m_revisionOfDrawnPrecni);
    const KeptByJob waitedBefore(m_sectionsWait);
    m_sectionsWait = false;
    m_precniToRedraw->RemoveDeleted();
    KeepSheetsInOrder(*this);
    if (m_revisionOfDrawnPrecni != GetRevisionOnGround(*this) || !IsEachInDrawing(*m_precniToRedraw)) {
        EraseDrawingGroup(*this, DrawingGroup::Sections);
        for (c_RuMnPrecniToRedraw& drawn : *m_precniToRedraw) drawn.isOld = true;
    }

    const SectionRun run(*this);
    JobMeter meter =
        MeterOfSections(std::ranges::count(*m_precniToRedraw, true, &c_RuMnPrecniToRedraw::isOld));
    for (c_RuMnPrecniToRedraw& drawn : *m_precniToRedraw) {
        if (!drawn.isOld) continue;
        meter.next();
        for (const AcDbObjectId& entity : drawn.entities) GetGraphicalInterface().EraseEntity(entity);
        const NewEntities picture;
        c_RuMnPrProfilDef* const section = drawn.GetProfilDef();
        if (!section)
            ShowTempPrecniAtPoint(drawn.point, drawn.placement, false);
        else if (GetPrProfilDefSeznam().Contains(section))  // and isn't waiting for the axis to come back
            DrawPrecniAt(*section, drawn.placement, false);
        drawn.NoteDrawn(picture.Get());
        if (section) ForgetDefinitions(*section);
    }
    m_revisionOfDrawnPrecni = GetRevisionOnGround(*this);
}
