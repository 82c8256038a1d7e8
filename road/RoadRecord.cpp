/*
 * Writes a road as one record and reads it back, from records of older file versions too. Nothing
 * here searches for a part, so loading must take the parts in the very order in which saving puts
 * them. The file version decides which parts are there and in which form, and three helpers read
 * what older versions kept in between. A part that can't be read ends the loading with false. What
 * depends on several parts together is worked out afterwards, in a separate finishing step.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/DistancePoints.h"
#include "design/workspace/Folder.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "road/RoadDefaults.h"
#include "road/RoadObject.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/lanes/AdditionalLane.h"
#include "road/profile/TableRecord.h"
#include "road/sections/BoundLines.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/RoadDefinition.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/Widening.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/StationList.h"

namespace {

// Rows of the profile's table, which some versions wrote and none has used.
bool SkipSpareTableRows(RecordReader& in) {
    // The fields are read in their stored order only to bring the reader to what follows the rows.
    // A reader that has failed ends the loop, so a damaged count can't keep it running.
    for (std::uint32_t count = in.UInt32(); count > 0 && in.Ok(); --count) {
        in.UInt32();
        ReadRecordText(in);
        for (int size = 0; size < 3; ++size) in.Real();
        ReadRecordText(in);
        ReadRecordText(in);
    }
    return in.Ok();
}

}  // namespace

bool c_RuRdRoadObject::Save(RecordWriter& out) const {
    // The chain stops at the first part that fails, and the parts after it are not written. A part
    // added here needs the same place in Load, behind a test of the version that brings it.
    const bool isWritten = c_RuMnDesignObject::Save(out) && m_crossFallSections->Save(out) &&
                           m_parameters->Save(out) && m_widenings->Save(out) && m_lanes.left->Save(out) &&
                           m_lanes.right->Save(out) && m_curveCrossFalls->Save(out) &&
                           m_distancePoints->Save(out) && m_drainage.left->Save(out) &&
                           m_drainage.right->Save(out) && m_traffic->Save(out);
    out.Bool(m_regulacijaOption);
    return isWritten;
}

bool c_RuRdRoadObject::Load(RecordReader& in) {
    if (!c_RuMnDesignObject::Load(in) || !LoadOldBeginning(in)) return false;
    if (LoadingHas(FileVersion::CrossFallSections) && !m_crossFallSections->Load(in)) return false;
    if (!m_parameters->LoadAndMerge(in) || !LoadOldTableRows(in)) return false;
    // Both branches read widenings from the same place in the record; only their form depends on
    // the version.
    if (!(LoadingHas(FileVersion::WideningRuns) ? m_widenings->Load(in) : m_widenings->LoadOld(in)))
        return false;
    if (LoadingHas(FileVersion::AdditionalLanes) && !(m_lanes.left->Load(in) && m_lanes.right->Load(in)))
        return false;
    if (LoadingHas(FileVersion::CurveCrossFalls) && !m_curveCrossFalls->Load(in)) return false;
    if (!m_distancePoints->Load(in)) return false;
    // Points from versions before this one stay here as they were read.
    if (LoadingHas(FileVersion::DistancePointStations)) m_distancePoints->Recalculate();
    if (!LoadOldStationList(in)) return false;
    if (LoadingHas(FileVersion::DrainageFolders) &&
        !(m_drainage.left->Load(in) && m_drainage.right->Load(in)))
        return false;
    if (LoadingHas(FileVersion::TrafficEquipment) && !m_traffic->Load(in)) return false;
    if (LoadingHas(FileVersion::RegulationOption)) m_regulacijaOption = in.Bool();
    return in.Ok();
}

bool c_RuRdRoadObject::LoadOldBeginning(RecordReader& in) {
    // The settings once stood at the start of the road's own part. The defaults come second, so
    // that they are added to settings already loaded.
    if (!LoadingHas(FileVersion::SettingsInDesignObject) && !ChangeNastavitve()->Load(in)) return false;
    if (!LoadingHas(FileVersion::AllSettings)) ChangeNastavitve()->AddRoadDefaults();
    if (LoadingHas(FileVersion::CrossFallSections)) return true;
    // The cross-falls of the two sides were alignments then.
    c_RuMnAlignment dropped(this);
    // One object takes both alignments in turn and is then thrown away. Without the two reads, the
    // parameters would be read from the wrong place.
    return dropped.Load(in) && dropped.Load(in);
}

bool c_RuRdRoadObject::LoadOldTableRows(RecordReader& in) {
    // The rows exist from the version that brought them up to the one before they were dropped.
    // They stand ahead of what LoadOldVpTabela reads, so they must be skipped first.
    const bool hasSpareRows =
        LoadingHas(FileVersion::SpareTableRows) && !LoadingHas(FileVersion::NoSpareTableRows);
    if (hasSpareRows && !SkipSpareTableRows(in)) return false;
    return LoadOldVpTabela(*this, in);
}

bool c_RuRdRoadObject::LoadOldStationList(RecordReader& in) {
    using enum FileVersion;
    // The list stood here in two separate spans of versions. Outside both, nothing is read and the
    // result is true, since a list that isn't due is no failure.
    const bool isHere = (LoadingHas(StationListInRoad) && !LoadingHas(StationListInDesignObject)) ||
                        (LoadingHas(StationListInRoadAgain) && !LoadingHas(NoStationListInRoad));
    return !isHere || GetPrProfilDefSeznam().LoadRecord(in, static_cast<int>(GetLoadingFileVersion()));
}

void c_RuRdRoadObject::FinishLoading() {
    const Following whatIsStored(*this);
    c_RuMnDesignObject::FinishLoading();
    m_parameters->FinishLoading();
    FinishLoadingWidenings();
    m_crossFallSections->FinishLoading(GetOs());
    if (GetDodatnaOsElementPoints().WereSavedInAnyOrder()) BindLanesBeforeTheirGradeLines(*this);
    KeepOnlyWideEdgings(*this);
    // Both came together. Since then the edges of the lanes are marked only where the user wants them.
    if (!GetVpZemin().WasSavedWithPlaces()) ShowOuterEdges(*this);
    MarkBothCarriageways(*this);
    m_reach->Follow(*this);
    m_endsOfGradeLines->Follow(*this);
    // Sections that are not of the road's own type give null here and are passed over.
    for (c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items())
        if (c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section))
            NoteHeightsOfEdges(*this, *ofRoad);
    m_traffic->FinishLoading();
    for (const Side side : BothSides) {
        // Each folder is registered before the drains in it finish their own loading.
        m_drainage[side]->RegisterInWorkspace();
        for (c_RuMnDesignObject* drain : m_drainage[side]->GetAllObjects()) drain->FinishLoading();
    }
}
