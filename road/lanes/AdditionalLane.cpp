/*
 * Keeps the additional lanes along one side of a road and reads and writes them. A lane is fixed
 * by its start and three lengths along the axis; its end is worked out from these and stored
 * beside them. Loading first settles the record's version and then takes one of two paths, each of
 * which has to consume exactly the fields its version wrote. The array owns the lanes, finds them
 * by station or id, and shares the numbering of ids with the array of the other side.
 */
#include "road/lanes/AdditionalLane.h"

#include "alignment/Alignment.h"
#include "platform/os/System.h"

namespace {

// Oldest also stands for records that have no version number at all. A change to what Save writes
// needs a new value here, with Current raised to it, and a branch in LoadShape.
enum LaneVersion : std::int32_t { Oldest = 0, WithTangents = 3, WithRadii = 4, Current = WithRadii };

void SkipReals(RecordReader& in, int count) {
    in.Bytes(count * sizeof(double));
}

}  // namespace

bool c_RuRdDodatniPas::SetParameters(const c_RuMnAlgnPosDefinition& start, const LaneParameters& parameters) {
    m_parameters = parameters;
    m_start = start;
    // The start and the parameters have to be set by now, as GetEndStac adds them up: from 100
    // with 30, 50 and 20 the end is 200. Copying the start first gives the end its other settings.
    m_end = m_start;
    m_end.SetDefStac(GetEndStac(), true);
    return true;
}

double c_RuRdDodatniPas::GetEndStac() const {
    return m_start.GetStac() + m_parameters.entryTaper + m_parameters.fullWidthLength +
           m_parameters.exitTaper;
}

void c_RuRdDodatniPas::TurnRound() {
    std::swap(m_start, m_end);
    std::swap(m_parameters.entryTaper, m_parameters.exitTaper);
    // The corners count from the lane's start, so the last becomes the first. The length at full
    // width is the same from both ends.
    std::ranges::reverse(m_parameters.fillets);
}

bool c_RuRdDodatniPas::Save(RecordWriter& out) const {
    out.Int32(LaneVersion::Current);
    if (!m_start.Save(out) || !m_end.Save(out)) return false;
    out.Real(m_parameters.width);
    out.Real(m_parameters.crossFall);
    out.Bool(m_parameters.hasCrossFall);
    // All four switches come first, then the four radii, then the four tangents. LoadShape reads
    // them in these groups.
    for (const LaneFillet& fillet : m_parameters.fillets) out.Bool(fillet.byRadius);
    for (const LaneFillet& fillet : m_parameters.fillets) out.Real(fillet.radius);
    for (const LaneFillet& fillet : m_parameters.fillets) out.Real(fillet.tangent);
    out.Real(m_parameters.entryTaper);
    out.Real(m_parameters.fullWidthLength);
    out.Real(m_parameters.exitTaper);
    out.Bool(m_hasAddition);
    return true;
}

bool c_RuRdDodatniPas::Load(RecordReader& in) {
    m_parameters = {};
    const std::int32_t version = LoadingHas(FileVersion::LaneVersions) ? in.Int32() : LaneVersion::Oldest;
    if (version < LaneVersion::Oldest || version > LaneVersion::Current) {
        WriteDebugText("c_RuRdDodatniPas: unknown version or kind\n");
        // Only marks the reader as failed; the check that follows ends the loading.
        in.Fail();
    }
    if (!in.Ok() || !m_start.Load(in) || !m_end.Load(in)) return false;
    m_parameters.width = in.Real();
    m_parameters.crossFall = in.Real();
    if (version == LaneVersion::Oldest)
        LoadOldestShape(in);
    else
        LoadShape(in, version);
    return in.Ok();
}

void c_RuRdDodatniPas::LoadOldestShape(RecordReader& in) {
    if (LoadingHas(FileVersion::LaneCrossFallSwitch)) m_parameters.hasCrossFall = in.Bool();
    m_parameters.entryTaper = in.Real();
    m_parameters.exitTaper = in.Real();
    // This record has no length at full width, so it is what the tapers leave between the stored
    // ends: from 100 to 200 with tapers of 30 and 20 it is 50.
    m_parameters.fullWidthLength =
        m_end.GetStac() - m_start.GetStac() - m_parameters.entryTaper - m_parameters.exitTaper;
    // These values aren't used, but they have to be read past so that the next field is found.
    SkipReals(in, 2);
    m_hasAddition = in.Bool();
    SkipReals(in, 2);
}

void c_RuRdDodatniPas::LoadShape(RecordReader& in, std::int32_t version) {
    m_parameters.hasCrossFall = in.Bool();
    if (version >= LaneVersion::WithRadii) {
        for (LaneFillet& fillet : m_parameters.fillets) fillet.byRadius = in.Bool();
        for (LaneFillet& fillet : m_parameters.fillets) fillet.radius = in.Real();
    }
    if (version >= LaneVersion::WithTangents) {
        for (LaneFillet& fillet : m_parameters.fillets) fillet.tangent = in.Real();
        m_parameters.entryTaper = in.Real();
        m_parameters.fullWidthLength = in.Real();
        m_parameters.exitTaper = in.Real();
    } else {
        // Versions 1 and 2 come here. Their tapers, full length and tangents keep the zeros that
        // Load has set.
        SkipReals(in, 11);
    }
    m_hasAddition = in.Bool();
}

const c_RuRdDodatniPas* c_RuRdDodatniPasoviArray::GetAt(int index) const {
    return index >= 0 && index < GetCount() ? m_lanes[index].get() : nullptr;
}

c_RuRdDodatniPas& c_RuRdDodatniPasoviArray::Add(std::unique_ptr<c_RuRdDodatniPas> lane) {
    return *m_lanes.emplace_back(std::move(lane));
}

bool c_RuRdDodatniPasoviArray::RemoveAt(int index) {
    if (!GetAt(index)) return false;
    m_lanes.erase(m_lanes.begin() + index);
    return true;
}

int c_RuRdDodatniPasoviArray::FindIndexAtStac(double stac) const {
    // Both ends are widened by the tolerance, so a station at a lane's very start or end still
    // finds it.
    for (int i = 0; i < GetCount(); ++i)
        if (stac - m_lanes[i]->GetStart().GetStac() > -StationTolerance &&
            stac - m_lanes[i]->GetEndStac() < StationTolerance)
            return i;
    return -1;
}

const c_RuRdDodatniPas* c_RuRdDodatniPasoviArray::FindById(std::uint32_t id) const {
    const auto found = std::ranges::find(m_lanes, id, &c_RuRdDodatniPas::GetId);
    return found == m_lanes.end() ? nullptr : found->get();
}

bool c_RuRdDodatniPasoviArray::IsRangeFree(double from, double to, const c_RuRdDodatniPas* except) const {
    return std::ranges::none_of(Items(), [&](const c_RuRdDodatniPas& lane) {
        return &lane != except && lane.GetStart().GetStac() <= to && from <= lane.GetEndStac();
    });
}

std::uint32_t c_RuRdDodatniPasoviArray::FirstFreeId() const {
    std::uint32_t id = m_nextId;
    // Looks at the lanes as well as the counter, in case a lane was added with a higher id.
    for (const c_RuRdDodatniPas& lane : Items()) id = std::max(id, lane.GetId() + 1);
    return id;
}

std::uint32_t c_RuRdDodatniPasoviArray::TakeNewId(const c_RuRdDodatniPasoviArray& otherSide) {
    // With 4 free here and 7 on the other side, 7 is given out and this counter goes to 8. The
    // other side's counter stays, but takes this one into account at its next turn.
    m_nextId = std::max(FirstFreeId(), otherSide.FirstFreeId());
    return m_nextId++;
}

bool c_RuRdDodatniPasoviArray::Save(RecordWriter& out) const {
    out.UInt32(m_nextId);
    bool saved = true;
    out.List(m_lanes, [&](const auto& lane) {
        out.UInt32(lane->GetId());
        // Save stands before `saved`, so the remaining lanes are still written after one has
        // failed.
        saved = lane->Save(out) && saved;
    });
    return saved;
}

bool c_RuRdDodatniPasoviArray::Load(RecordReader& in) {
    const bool storesIds = LoadingHas(FileVersion::LaneIds);
    m_nextId = storesIds ? in.UInt32() : 1;
    constexpr std::size_t LeastLaneSize = 8 * sizeof(double);
    return in.List(m_lanes, LeastLaneSize, [&] {
        // Without stored ids the lanes are numbered from 1 in the file's order, and m_nextId ends
        // up behind the last.
        auto lane = std::make_unique<c_RuRdDodatniPas>(storesIds ? in.UInt32() : m_nextId++);
        if (!lane->Load(in)) in.Fail();
        return lane;
    });
}
