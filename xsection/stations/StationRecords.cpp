// The records of the station list and of its definitions.

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "model/objects/IdRemap.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/RegularStations.h"
#include "xsection/stations/StationList.h"

namespace {

// Class versions, each named for what came with it.
enum DefinitionVersion { TerrainPointIds = 2, ChosenPointIds = 3, SampledPosition = 4, ProfileIds = 5 };
// Load compares with these by "at least", except for WithFirstNumber: version 2 alone holds that
// number, so later versions must not read it.
enum ListVersion {
    WithFirstNumber = 2,
    PerpendicularOffsets = 4,
    PlacesKeptFree = 5,
    NearWidth = 6,
    EndOfWork = 7
};

// Bytes that a definition takes at the least. ReadDefinitions holds the count against it before it
// reads any.
constexpr std::size_t SmallestDefinition = 16;

// Reads two lists only to get past them, so that the reader stands at the next field.
void SkipPointLists(RecordReader& in) {
    ct_TerrainPointsArray dropped;
    dropped.Read(in);
    dropped.Read(in);
}

// Of up to four lists of offsets and heights, that with the user's points.
ct_TerrainPointsArray ReadOldSectionGround(RecordReader& in) {
    // All the lists have to be read, whichever is wanted, as the description follows them. Index 2
    // exists only where four are read, so files with the ground in the third list must be ones
    // with four lists.
    const int count = LoadingHas(FileVersion::FourSectionGrounds) ? 4 : 1;
    const int wanted = LoadingHas(FileVersion::SectionGroundInThirdList) ? 2 : 0;
    std::vector<ct_TerrainPointsArray> lists;
    for (int i = 0; i < count; ++i) lists.push_back(ReadOldGround(in));
    return std::move(lists[wanted]);
}

// None for a mark that names no class.
std::optional<PrProfilDefKind> ReadOldKind(RecordReader& in, const SectionedRoute* owner) {
    // Three ages of files: the newest hold the kind itself, those between hold a type code, and
    // the oldest hold nothing. For the oldest nothing is read and the owner decides; without an
    // owner the section is a road's.
    if (LoadingHas(FileVersion::SectionKindMarks)) return PrProfilDefKind(in.Int32());
    if (!LoadingHas(FileVersion::SectionClassMarks)) {
        const bool isRailway = owner && owner->GetObjectKind() == DesignObjectKind::Railway;
        return isRailway ? PrProfilDefKind::Railway : PrProfilDefKind::Road;
    }
    enum TypeCode { Plain = int(ObjectType::ProfileDefinition), Road = 10001, Railway = 11001 };
    switch (in.Int32()) {
        case Plain:
            return PrProfilDefKind::Plain;
        case Road:
            return PrProfilDefKind::Road;
        case Railway:
            return PrProfilDefKind::Railway;
        default:
            return std::nullopt;
    }
}

// Appends as many definitions as the count says. `readOne` gives null for one that can't be read.
template <typename ReadOne>
bool ReadDefinitions(RecordReader& in, std::vector<std::unique_ptr<c_RuMnPrProfilDef>>& definitions,
                     ReadOne readOne) {
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, SmallestDefinition)) return false;
    // A null from `readOne` fails the reader, which ends the loop. The definitions read until then
    // stay in the list, so callers have to heed the result.
    for (std::int32_t i = 0; i < count && in.Ok(); ++i) {
        if (auto definition = readOne())
            definitions.push_back(std::move(definition));
        else
            in.Fail();
    }
    return in.Ok();
}

}  // namespace

// The order of fields is that of Load and LoadGround. When comparing, the sampled position, the
// terrain points and the drawn profile are left out, so records that differ only in these count as
// equal.
bool c_RuMnPrProfilDef::Save(RecordWriter& out) const {
    // Older programs read a section whose ground is all its own, or all the terrain's.
    const bool hasProfileInTerrain = !m_chosen.Profile().empty();
    out.Int32(hasProfileInTerrain ? ProfileIds : SampledPosition);
    c_RuMnBaseObject::Save(out);
    out.UInt32(m_flags);
    WriteRecordText(out, GetName());
    if (!out.IsComparing()) RefreshGround();
    if (!m_position.Save(out)) return false;
    if (!out.IsComparing()) {
        m_sampledPosition.Save(out);
        m_terrainPoints.Write(out);
    }
    m_chosen.Save(out);
    // Written only under version 5, the one that makes LoadGround read it.
    if (hasProfileInTerrain) m_chosen.Profile().Write(out);
    WriteRecordText(out, m_description);
    return out.IsComparing() || m_profil->Save(out);
}

bool c_RuMnPrProfilDef::Load(RecordReader& in) {
    const int version = in.Int32();
    if (!c_RuMnBaseObject::Load(in)) return false;
    m_flags = in.UInt32();
    m_name = ReadRecordText(in);
    if (!m_position.Load(in)) return false;
    if (version >= SampledPosition && !m_sampledPosition.Load(in)) return false;
    LoadGround(in, version);
    m_description = ReadRecordText(in);
    return in.Ok() && m_profil->ReadRecord(in, false);
}

// Where a version has no point ids yet, two lists stand in their place. Version 1 thus skips four
// lists, and version 2 reads the terrain points and then skips two.
void c_RuMnPrProfilDef::LoadGround(RecordReader& in, int version) {
    if (version >= TerrainPointIds)
        m_terrainPoints.Read(in);
    else
        SkipPointLists(in);
    if (version >= ChosenPointIds)
        m_chosen.Load(in);
    else
        SkipPointLists(in);
    if (version >= ProfileIds) {
        c_RuTrTockaIdArray profile;
        profile.Read(in);
        m_chosen.SetProfile(profile);
        NoteTerrainBeside();
    }
    if (!IsObjectIdRemapActive()) m_ground.ComesWithTerrain();
}

// Reads the older layout, which depends on the version of the whole file. The scope comes first
// because LoadingHas, here and in the helpers, answers for that version. The ground is only kept
// in m_oldGround until FinishLoading can place it.
bool c_RuMnPrProfilDef::LoadRecord(RecordReader& in, int fileVersion) {
    const LoadingScope loading(fileVersion, GetLoadIdOffset());
    if (LoadingHas(FileVersion::SectionIds)) {
        in.UInt32();  // the type code, of which each class had its own
        if (!LoadIdAndFlags(in)) return false;
    }
    m_flags = in.UInt32();
    // Set after the flags are read, since reading replaces them all.
    if (!LoadingHas(FileVersion::SectionClassMarks)) m_flags |= PrProfilDefFlag::FromOldFile;
    m_name = ReadRecordText(in);
    if (!m_position.Load(in)) return false;
    m_oldGround = ReadOldSectionGround(in);
    m_description = ReadRecordText(in);
    return in.Ok();
}

// Completes what LoadRecord has begun. The exchange empties m_oldGround, so a second call does
// nothing, nor does a call for a section without old ground.
void c_RuMnPrProfilDef::FinishLoading() {
    const std::optional<ct_TerrainPointsArray> ground = std::exchange(m_oldGround, std::nullopt);
    if (!ground) return;
    RegisterInWorkspace();
    m_profil = std::make_unique<c_RuMnPrProfil>(GetDesignObject(), this);

    // The old ground is offsets and heights along the section, so it can be placed in plan only
    // from a point and an angle. Without these the section gets no terrain points from it.
    if (ground->GetCount() == 0 || !m_position.HasPoint() || !m_position.HasAngle()) return;
    ct_TerrainPointsArray planPoints;
    ground->GetWorldPoints(m_position.GetPoint(), m_position.GetAngle(), planPoints);
    SetTerrainPoints(ImportOldGround(planPoints));
}

// The version is the lowest that holds what the list has, and brings all fields of the lower ones
// with it. With m_endedWork set, version 7 is written, and so are the places kept free and the
// near width, even if empty or as usual.
bool c_RuMnPrProfilDefSeznam::Save(RecordWriter& out) const {
    // Older programs read a list in which nothing was deleted, no work stands in all sections only since others
    // have gone, and points are looked for as near as usual.
    const ListVersion version = m_endedWork                                    ? EndOfWork
                                : m_sampling.nearWidth != Sampling().nearWidth ? NearWidth
                                : m_keptFree.empty()                           ? PerpendicularOffsets
                                                                               : PlacesKeptFree;
    out.Int32(version);
    out.Real(m_interval);
    out.Bool(m_atCurveMainPoints);
    out.Real(m_startStac);
    out.Real(m_sampling.leftWidth);
    out.Real(m_sampling.rightWidth);
    out.Real(m_sampling.step);
    out.Bool(m_sampling.perpendicularOffsets);

    out.Int32(1);  // the version of the array
    out.Int32(GetCount());
    for (const c_RuMnPrProfilDef& definition : Items()) {
        // The kind goes ahead of the definition, because Load has to make the right object before
        // that can read itself.
        out.Int32(static_cast<std::int32_t>(definition.GetKind()));
        if (!definition.Save(out)) return false;
    }
    if (version >= PlacesKeptFree)
        out.List(m_keptFree, [&](const c_RuMnAlgnPosDefinition& place) { place.Save(out); });
    if (version >= NearWidth) out.Real(m_sampling.nearWidth);
    if (version >= EndOfWork) out.Bool(m_endedWork);
    return true;
}

bool c_RuMnPrProfilDefSeznam::Load(RecordReader& in) {
    RemoveAll();
    const int version = in.Int32();
    m_interval = in.Real();
    m_atCurveMainPoints = in.Bool();
    m_startStac = in.Real();
    // The number is read even without a design object to take it, or the fields after it would be
    // read from the wrong place.
    if (version == WithFirstNumber) {
        const int firstNumber = in.Int32();
        if (m_designObject)
            m_designObject->ChangeNastavitve()->SetInt(Setting::FirstSectionNumber, firstNumber);
    }
    LoadWidths(in);
    // The order in the condition matters: the flag is read only if the version has it, and is
    // false otherwise.
    m_sampling.perpendicularOffsets = version >= PerpendicularOffsets && in.Bool();

    in.Int32();  // the version of the array
    const bool isRead = ReadDefinitions(in, m_definitions, [&] {
        Definition definition = MakePrProfilDef(PrProfilDefKind(in.Int32()), this);
        return definition && definition->Load(in) ? std::move(definition) : nullptr;
    });
    constexpr std::size_t SmallestPlace = 8;
    if (isRead && version >= PlacesKeptFree)
        in.List(m_keptFree, SmallestPlace, [&] {
            c_RuMnAlgnPosDefinition place;
            place.Load(in);
            return place;
        });
    // Older versions get the usual width. The check after it turns down zero, negative, infinite
    // and undefined widths, whether read or not.
    m_sampling.nearWidth = isRead && version >= NearWidth ? in.Real() : Sampling().nearWidth;
    if (!std::isfinite(m_sampling.nearWidth) || m_sampling.nearWidth <= 0) in.Fail();
    // Asks the reader first, so that after any failure the flag is false and not a chance value.
    m_endedWork = in.Ok() && version >= EndOfWork && in.Bool();
    return in.Ok();
}

// The older layout of the list. Files without section widths leave the start station, the widths
// and the step as they were. Sorting is only noted here and done in FinishLoading, once the
// sections have their places.
bool c_RuMnPrProfilDefSeznam::LoadRecord(RecordReader& in, int fileVersion) {
    const LoadingScope loading(fileVersion, GetLoadIdOffset());
    RemoveAll();
    m_interval = in.Real();
    m_atCurveMainPoints = in.Bool();
    if (LoadingHas(FileVersion::SectionWidths)) {
        m_startStac = in.Real();
        LoadWidths(in);
    }
    m_sortWhenLoaded = !LoadingHas(FileVersion::SortedSections);

    return ReadDefinitions(in, m_definitions, [&] {
        const std::optional<PrProfilDefKind> kind = ReadOldKind(in, m_designObject);
        Definition definition = kind ? MakePrProfilDef(*kind, this) : nullptr;
        return definition && definition->LoadRecord(in, fileVersion) ? std::move(definition) : nullptr;
    });
}

// One infinite or undefined width makes the sum so too, hence one test does for both.
void c_RuMnPrProfilDefSeznam::LoadWidths(RecordReader& in) {
    m_sampling.leftWidth = in.Real();
    m_sampling.rightWidth = in.Real();
    m_sampling.step = in.Real();
    if (!std::isfinite(m_sampling.leftWidth + m_sampling.rightWidth)) in.Fail();
}

// Each section is finished before the list is sorted, and the gaps come last, since KeepGapsFree
// relies on the order of stations.
void c_RuMnPrProfilDefSeznam::FinishLoading() {
    for (c_RuMnPrProfilDef& definition : Items()) {
        definition.FinishLoading();
        definition.NoteLoadedPlace();
        // Older files name curves that are gone.
        const c_RuMnKrivRelativePos* place = definition.GetPosition().GetRelativePos();
        // A place relative to a missing curve has nothing to refer to, so its value is taken as
        // the station itself.
        if (place && !place->GetKrivina()) definition.SetStac(place->GetValue());
    }
    if (std::exchange(m_sortWhenLoaded, false)) {
        SortByStac();
        Renumber();
    }
    KeepGapsFree();
}

// Older files don't tell which sections the user has deleted. Behind the last regular one the series may
// never have been continued.
void c_RuMnPrProfilDefSeznam::KeepGapsFree() {
    // Takes the last one met, not the greatest, so the sections must be in order. With no regular
    // section it stays -1, and no station from 0 up is below it.
    double last = -1;
    for (const c_RuMnPrProfilDef& section : Items())
        if (section.HasFlags(PrProfilDefFlag::AtInterval)) last = StationOf(section);
    int next = -1;
    for (const double stac : FindRegularStations().GetFree()) {
        c_RuMnAlgnPosDefinition place(m_alignment, stac, true);
        // With regular sections at 0, 20 and 60 and free stations 40, 80 and 100, only 40 is kept
        // free, being below 60. A station where some section stands is passed over, and a place
        // already in m_keptFree isn't added twice.
        if (stac < last && FindByStac(stac, next, SameStation) < 0 && !IsKeptFree(place))
            m_keptFree.push_back(std::move(place));
    }
}
