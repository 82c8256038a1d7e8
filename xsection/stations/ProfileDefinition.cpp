/*
 * Keeps a cross section's place on the axis, its name, flags and ground points, and makes empty
 * sections by kind from a table of registered makers. The ground is a cache: its getters have the
 * list refresh it, samples come in through SetSampledPoints, which thins them where the user's own
 * points say more, and SetGround joins what is left with the added points and calculates the
 * offsets. Whether the cache still holds is read from m_ground together with m_position and
 * m_sampledPosition. A method that moves the section must therefore compare these places before it
 * overwrites m_sampledPosition.
 */
#include "xsection/stations/ProfileDefinition.h"

#include "alignment/Alignment.h"
#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/OwnMeasures.h"
#include "xsection/stations/StationList.h"
#include "xsection/stations/UndoOfPlaces.h"

#include <map>

namespace {

// The table is built at the first call, so a kind can be registered during static initialization,
// whatever the order in which source files are initialized.
std::map<PrProfilDefKind, PrProfilDefMaker>& Makers() {
    static std::map<PrProfilDefKind, PrProfilDefMaker> makers;
    return makers;
}

// A definition that isn't listed is a passing one, and is not saved.
void MarkModified(const c_RuMnPrProfilDef& definition) {
    SectionedRoute* object = definition.GetDesignObject();
    // The flags and points of a passing definition can thus be changed without ending the list's
    // axis edits or marking the design object as changed.
    if (!object || !object->GetPrProfilDefSeznam().Contains(&definition)) return;
    object->GetPrProfilDefSeznam().EndAxisEdits();
    object->MarkChanged();
}

// On the same ground, from one end to the other.
bool LiesAlike(const c_RuMnAlgnPosition& a, const c_RuMnAlgnPosition& b) {
    // The angles are compared exactly, so even a slight turn of the axis counts as a move. The
    // station plays no part.
    return a.GetPoint().IsEqual(b.GetPoint()) && a.GetAngle() == b.GetAngle();
}

// Metres around a calculated point for which it stands.
double ReachOf(const c_RuMnPrProfilDefSeznam::Sampling& sampling) {
    // With a nearWidth of 0.5 and a step of 2 the reach is 1, half the way to the next section;
    // with a nearWidth of 3 it is 3.
    return std::max(sampling.nearWidth, sampling.step / 2);
}

// Null for rails and poles that stand on it.
const c_RuTrTocka* FindGround(const c_RuTrTockaId& id) {
    const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
    return tocka && !IsGroundMark(*tocka) ? tocka : nullptr;
}

}  // namespace

// The first registration of a kind gives null, since operator[] adds an empty entry. Taking a kind
// out leaves such an entry in the table, which is why MakePrProfilDef tests the maker as well as
// the key.
PrProfilDefMaker RegisterPrProfilDefKind(PrProfilDefKind kind, PrProfilDefMaker make) {
    return std::exchange(Makers()[kind], make);
}

std::unique_ptr<c_RuMnPrProfilDef> MakePrProfilDef(PrProfilDefKind kind, c_RuMnPrProfilDefSeznam* seznam) {
    // Plain is made here without a look at the table, so a maker registered for that kind is not
    // used.
    if (kind == PrProfilDefKind::Plain) return std::make_unique<c_RuMnPrProfilDef>(seznam);
    const auto found = Makers().find(kind);
    return found != Makers().end() && found->second ? found->second(seznam) : nullptr;
}

// m_profil is made from GetDesignObject(), which reads m_seznam, so m_seznam must stay declared
// before m_profil. The flags are stored as given, without what SetFlags does besides.
c_RuMnPrProfilDef::c_RuMnPrProfilDef(c_RuMnPrProfilDefSeznam* seznam, std::uint32_t flags,
                                     std::string_view name, const c_RuMnAlgnPosDefinition* position)
    : c_RuMnBaseObject(ObjectType::ProfileDefinition),
      m_seznam(seznam),
      m_flags(flags),
      m_name(name),
      m_position(position ? *position : c_RuMnAlgnPosDefinition()),
      m_profil(std::make_unique<c_RuMnPrProfil>(GetDesignObject(), this)) {}

// Defined here, where Profile.h is included: the header only declares c_RuMnPrProfil, and a
// unique_ptr can't delete an incomplete type.
c_RuMnPrProfilDef::~c_RuMnPrProfilDef() = default;

void c_RuMnPrProfilDef::CopyFrom(const c_RuMnPrProfilDef& other) {
    // Goes first, while m_seznam is still this section's former list, so that it is that list's
    // renumbering which is awaited.
    SetName(other.GetName());
    m_seznam = other.m_seznam;
    // Stored directly: SetFlags would sample or expire the ground of this section, which is
    // replaced below anyway.
    m_flags = other.m_flags;
    m_description = other.m_description;
    m_position = other.m_position;
    m_sampledPosition = other.m_sampledPosition;
    m_sampledRevision = other.m_sampledRevision;
    m_terrainPoints = other.m_terrainPoints;
    m_chosen = other.m_chosen;
    m_ground = other.m_ground;
    m_groundPolyline = other.m_groundPolyline;
}

SectionedRoute* c_RuMnPrProfilDef::GetDesignObject() const {
    return m_seznam ? m_seznam->GetDesignObject() : nullptr;
}

// The list's last renumbering must have taken effect before a name is read, or what it depends on is changed.
void c_RuMnPrProfilDef::AwaitName() const {
    if (m_seznam) m_seznam->GiveNames();
}

const std::string& c_RuMnPrProfilDef::GetName() const {
    AwaitName();
    return m_name;
}

void c_RuMnPrProfilDef::SetName(std::string_view name) {
    // Waits even though the old name is discarded, or a renumbering that is still due could write
    // over the new one.
    AwaitName();
    m_name = name;
}

// Compares the old flags with the new ones and acts on the difference while m_flags still holds
// the old ones. Only then are the new ones stored.
void c_RuMnPrProfilDef::SetFlags(std::uint32_t flags) {
    using Flag = PrProfilDefFlag;
    // Bits that differ. Masked with flags they are those being set, with m_flags those being
    // cleared: from 66 to 18 the difference is 80, of which 16, TerrainFromPoints, is being set
    // and 64, TerrainFromSurface, cleared.
    const std::uint32_t changed = flags ^ m_flags;
    if (changed & (Flag::NamedByUser | Flag::Automatic)) AwaitName();
    // The last sampling has to happen before the new flags are stored: with TerrainFromPoints in
    // m_flags, SetSampledPoints would no longer let samples give way to the user's points.
    if (changed & flags & Flag::TerrainFromPoints)
        KeepSampledPoints();
    else if (changed & (Flag::TerrainFromPoints | Flag::TerrainFromSurface | Flag::TerrainFromNearPoints))
        m_ground.Expire();
    // A line that was all of the ground stays as it is, and the terrain goes on beside it.
    if (changed & m_flags & Flag::TerrainFromPoints && GetAddedPoints().size() > 1 && SampledPoints().empty())
        m_chosen.SetProfile(GetAddedPoints());
    // NoteTerrainBeside may still change TerrainBesideProfile, so the flags that result can differ
    // from those passed in.
    m_flags = flags;
    NoteTerrainBeside();
}

void c_RuMnPrProfilDef::NoteTerrainBeside() {
    // Only TerrainFromPoints clears the bit here. That the profile has become empty doesn't, so
    // the section still knows that the terrain went on beside it.
    if (HasFlags(PrProfilDefFlag::TerrainFromPoints)) m_flags &= ~PrProfilDefFlag::TerrainBesideProfile;
    if (HasProfileInTerrain()) m_flags |= PrProfilDefFlag::TerrainBesideProfile;
}

bool c_RuMnPrProfilDef::HasOwnValues() const {
    // TerrainFromPoints counts even where no point has been added, since the ground is then no
    // longer the list's choice.
    return m_flags & (PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromPoints) ||
           !m_description.empty() || !GetAddedPoints().empty() || !GetRemovedPoints().empty();
}

bool c_RuMnPrProfilDef::HasProfile() const {
    // With TerrainFromPoints the added points are the whole ground and so form a line by
    // themselves. Otherwise only those marked as profile in m_chosen do.
    if (HasFlags(PrProfilDefFlag::TerrainFromPoints)) return !GetAddedPoints().empty();
    return !m_chosen.Profile().empty();
}

// A section that has lost all of its own ground takes both sources by itself. Any other choice is the user's.
bool c_RuMnPrProfilDef::HasTerrainBeside() const {
    using Flag = PrProfilDefFlag;
    if (HasProfile() || HasFlags(Flag::TerrainFromPoints)) return HasProfileInTerrain();
    // HasFlags asks for both source bits, so its negation holds as soon as one is missing. A
    // surveyed section without points gives true with the surface alone, but false with both
    // sources unless TerrainBesideProfile is set.
    return HasFlags(Flag::Surveyed) && (HasFlags(Flag::TerrainBesideProfile) ||
                                        !HasFlags(Flag::TerrainFromSurface | Flag::TerrainFromNearPoints));
}

bool c_RuMnPrProfilDef::IsOfList() const {
    // One of the two bits is enough here, whereas HasFlags would ask for both.
    return m_flags & (PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint) && !HasOwnValues();
}

bool c_RuMnPrProfilDef::HoldsUserWork() const {
    const auto isSet = [](const std::optional<double>& measure) { return measure.has_value(); };
    // Deletions count as work too: a profile that looks empty may be so because the user took
    // something out of it.
    if (HasOwnValues() || !m_profil->GetDeletedTypes().empty()) return true;
    if (std::ranges::any_of(MeasuresOf(*this), isSet)) return true;
    for (int i = 0; i < m_profil->GetTmplCount(); ++i)
        for (const c_RuMnPrElement& element : m_profil->GetTmpl(i)->GetElements().Items())
            if (IsOfUser(element)) return true;
    return !GetCharacteristicProfiles().empty();
}

std::vector<const c_RuMnPrProfil*> c_RuMnPrProfilDef::GetCharacteristicProfiles() const {
    std::vector<const c_RuMnPrProfil*> profiles;
    // The profile also refers to its calculation, or to the design object's own one.
    for (int i = 0; i < m_profil->GetReferencedProfilCount(); ++i) {
        const c_RuMnPrProfil* const profile = m_profil->GetReferencedProfil(i);
        if (profile && !profile->GetProfilDef() && profile != &GetDesignObject()->GetPrProfil())
            profiles.push_back(profile);
    }
    return profiles;
}

// Leaves m_sampledPosition alone. If the section comes to lie elsewhere, IsGroundCurrent sees the
// difference and the ground is taken anew when next asked for. A null alignment changes nothing.
bool c_RuMnPrProfilDef::AttachToAlignment(const c_RuMnAlignment* alignment) {
    if (!alignment) return false;
    m_position.SetAlignment(alignment);
    alignment->CalcPosition(m_position);
    return m_position.IsValid();
}

bool c_RuMnPrProfilDef::SetStac(double stac) {
    // With a station of the user's it is no longer one of the list's own sections, so IsOfList
    // turns false.
    SetFlags(m_flags & ~(PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint));
    m_position.SetDefStac(stac, false);
    // Without a point NotePlace would keep the last place and merely give it the new station. That
    // suits an axis that has become shorter, but not a station the user has just chosen.
    if (!m_position.HasPoint()) m_sampledPosition = {};
    NotePlace();
    return true;
}

void c_RuMnPrProfilDef::TakeFrom(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
    constexpr std::uint32_t Sources =
        PrProfilDefFlag::TerrainFromSurface | PrProfilDefFlag::TerrainFromNearPoints;
    // Only a section of the list's own takes the neighbours' sources. In any other the choice of
    // ground stays as it is.
    if (IsOfList()) SetFlags((m_flags & ~Sources) | GroundSourcesBetween(before, after));
    // The result becomes AtStep, which makes PassesWorkOn false, so a section whose form was only
    // taken from a neighbour doesn't hand it on.
    SetFlag(PrProfilDefFlag::AtStep, TakeFromNeighbours(*this, before, after));
}

void c_RuMnPrProfilDef::KeepPlace() {
    const PositionKind kind = m_position.GetKind();
    if (kind == PositionKind::FollowingStation || kind == PositionKind::Crossing) return;
    // A section that is still at its last point keeps its definition, for instance one relative to
    // a curve. Only one that has moved is pinned to where it last stood.
    const bool stays = m_position.HasPoint() && m_position.GetPoint().IsEqual(m_sampledPosition.GetPoint());
    if (!stays) KeepLastPlace();
}

void c_RuMnPrProfilDef::KeepLastPlace() {
    if (m_sampledPosition.HasPoint()) m_position.SetDefStac(GetSampledPlace());
}

void c_RuMnPrProfilDef::StandAsThen(const SectionPlace& then) {
    // Must come before m_sampledPosition is overwritten, or the restored place would be compared
    // with itself and the old ground would pass as current.
    if (!m_sampledPosition.HasPoint() || !LiesAlike(then.stood, m_sampledPosition)) m_ground.Expire();
    m_position = then.position;
    m_sampledPosition = then.stood;
    m_sampledRevision = then.revision;
}

void c_RuMnPrProfilDef::TieWhereItStood() {
    const c_RuMnAlgnPosDefinition position = m_position;
    // The section is put back to its last place just for TieToGradeLine, so that heights are tied
    // where they were valid. The position it has been given since is then restored.
    KeepPlace();
    TieToGradeLine(*this);
    m_position = position;
}

// Leaves the argument untouched when there is no station, as the two getters below do with theirs,
// so the result has to be checked.
bool c_RuMnPrProfilDef::GetStac(double& stac) const {
    const c_RuMnAlgnPosition& place = m_position.GetPosition();
    if (place.HasStac()) stac = place.GetStac();
    return place.HasStac();
}

bool c_RuMnPrProfilDef::GetPlanPoint(c_Point2d& point) const {
    const c_RuMnAlgnPosition& place = m_position.GetPosition();
    if (place.HasPoint()) point = place.GetPoint();
    return place.HasPoint();
}

bool c_RuMnPrProfilDef::GetPositionValue(double& direction) const {
    const c_RuMnAlgnPosition& place = m_position.GetPosition();
    if (place.HasAngle()) direction = place.GetAngle();
    return place.HasAngle();
}

bool c_RuMnPrProfilDef::GetTerrainHeight(double& height) const {
    double stac = 0;
    return GetDesignObject() && GetStac(stac) && GetDesignObject()->GetVisinaZemina(stac, height);
}

bool c_RuMnPrProfilDef::GetNiveletaHeight(double& height) const {
    double stac = 0;
    return GetDesignObject() && GetStac(stac) && GetDesignObject()->GetVisinaNivelete(stac, height);
}

bool c_RuMnPrProfilDef::IsGroundCurrent() const {
    // Only point and angle matter. If the axis grows before the section and its station goes from
    // 100 to 120 while it stays put in the plan, the ground is still current.
    return m_ground.IsCurrent() && m_sampledPosition.HasPoint() &&
           LiesAlike(m_position.GetPosition(), m_sampledPosition);
}

// That the ground is taken only when it is asked for is no change of the section.
void c_RuMnPrProfilDef::RefreshGround() const {
    // The getters are const, yet the list has to fill the points in, hence the cast. Without a
    // list the ground stays as it was last set.
    if (m_seznam) m_seznam->RefreshTerrain(const_cast<c_RuMnPrProfilDef*>(this), false);
}

const c_RuTrTockeOnCurve& c_RuMnPrProfilDef::GetTerrainPoints() const {
    RefreshGround();
    return m_terrainPoints;
}

const c_PolyLine2d& c_RuMnPrProfilDef::GetGroundPolyline() const {
    RefreshGround();
    return m_groundPolyline;
}

c_RuTrTockaIdArray c_RuMnPrProfilDef::SampledPoints() const {
    c_RuTrTockaIdArray ids = m_terrainPoints.GetIdArray();
    // m_terrainPoints holds samples and added points together; what is not in m_chosen was
    // sampled. This is right only while both belong together, so methods that replace or drop
    // added points must call this first.
    std::erase_if(ids, [&](const c_RuTrTockaId& id) { return m_chosen.IsIncluded(id); });
    return ids;
}

// Metres along the axis, to one side of the section's line or the other.
double c_RuMnPrProfilDef::WayFrom(const c_RuMnAlgnPosition& place, const c_RuTrTocka& tocka) const {
    const AcGeVector2d way = tocka.point.plan() - AcGePoint2d(place.GetPoint());
    const AcGeVector2d toRight = RightOf(place.GetAngle());
    // The cross product leaves out the part across the axis: with toRight (1, 0), a point at (3,
    // 5) from the place gives 3 * 0 - 5 * 1 = -5, whatever its offset of 3.
    return way.x * toRight.y - way.y * toRight.x;
}

// Whether the section stands where its profile was measured, which may cross it askew.
bool c_RuMnPrProfilDef::MeetsProfile(const c_RuMnAlgnPosition& place) const {
    const double reach = ReachOf(m_seznam->GetSampling());
    // If none of the profile's points is found, least stays infinite and the profile isn't met.
    double least = INFINITY, most = -INFINITY;
    for (const c_RuTrTockaId& id : m_chosen.Profile()) {
        const c_RuTrTocka* const tocka = GetZeminApp()->GetDatabase().FindTocka(id);
        if (!tocka) continue;
        least = std::min(least, WayFrom(place, *tocka));
        most = std::max(most, WayFrom(place, *tocka));
    }
    // The profile is met when its extent along the axis overlaps the reach. With a reach of 1,
    // points from -4 to 6 meet it, while points from 2 to 6 all lie too far to one side.
    return least <= reach && most >= -reach;
}

// A calculated point was made for this section's line, as one whose height the user has changed. Once the
// section has moved away, it says nothing about the ground there, and neither does a profile.
bool c_RuMnPrProfilDef::CountsAt(const c_RuMnAlgnPosition& place, const c_RuTrTockaId& chosen) const {
    const c_RuTrTocka* tocka = GetZeminApp()->GetDatabase().FindTocka(chosen);
    // A point that can't be found is not dropped on account of distance, and where the added
    // points are all of the ground there is no sample to replace them.
    if (!tocka || HasFlags(PrProfilDefFlag::TerrainFromPoints)) return true;
    if (!m_seznam || !place.HasPoint()) return true;
    if (m_chosen.IsInProfile(chosen)) return MeetsProfile(place);
    // One of the user's own points counts wherever the section goes; a calculated one only within
    // reach of the line.
    return tocka->IsUserPoint() || std::abs(WayFrom(place, *tocka)) <= ReachOf(m_seznam->GetSampling());
}

// Across the axis.
double c_RuMnPrProfilDef::OffsetOf(const c_RuTrTocka& tocka) const {
    return CalcPrecniOffset(m_position.GetPoint(), m_position.GetAngle(), tocka.point.plan(), true);
}

// The points are calculated anew wherever the section has moved. As long as it stays there, one that the user
// has changed or left out takes the place of that which is nearest to it.
void c_RuMnPrProfilDef::GiveWayToChanges(c_RuTrTockaIdArray& sampled) const {
    if (GetRemovedPoints().empty()) return;
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto isCalculated = [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* tocka = terrain.FindTocka(id);
        return tocka && !tocka->IsUserPoint();
    };
    // Keyed by offset, and only calculated points: a surveyed point among the samples is never
    // given up for a change made beside it.
    std::map<double, c_RuTrTockaId> calculated;
    for (const c_RuTrTockaId& id : sampled)
        if (isCalculated(id)) calculated.emplace(OffsetOf(*terrain.FindTocka(id)), id);
    c_RuTrTockaIdArray replaced;
    for (const c_RuTrTockaId& id : GetRemovedPoints()) {
        if (!isCalculated(id) || !CountsHere(id)) continue;
        const double offset = OffsetOf(*terrain.FindTocka(id));
        const auto distance = [&](const auto& one) { return std::abs(one.first - offset); };
        // With a reach of 1, a point left out at 5.0 and samples at 4.6 and 6.2, the one at 4.6
        // goes. On an empty map this is end(), which is tested before it is used.
        const auto nearest = std::ranges::min_element(calculated, {}, distance);
        if (nearest != calculated.end() && distance(*nearest) <= ReachOf(m_seznam->GetSampling()))
            replaced.push_back(nearest->second);
    }
    // Erased only after the loop, so that every removed point is compared with the full set of
    // samples and their order doesn't matter.
    std::erase_if(sampled,
                  [&](const c_RuTrTockaId& id) { return std::ranges::find(replaced, id) != replaced.end(); });
}

// A point that was added some decimetres beside the section's line says how high the ground is at its offset.
void c_RuMnPrProfilDef::GiveWayToAdded(c_RuTrTockaIdArray& sampled) const {
    constexpr double SameOffset = 0.0001;  // metres: a wall stands within a millimetre
    // Points of the profile are left to GiveWayToProfile, which clears the whole stretch between
    // its ends and not just single offsets.
    std::vector<double> added;
    for (const c_RuTrTockaId& id : m_chosen.Included())
        if (const c_RuTrTocka* const tocka = FindGround(id);
            tocka && !m_chosen.IsInProfile(id) && CountsHere(id))
            added.push_back(OffsetOf(*tocka));
    if (added.empty()) return;
    std::erase_if(sampled, [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const other = FindGround(id);
        return other && std::ranges::any_of(added, [&](double offset) {
                   return std::abs(OffsetOf(*other) - offset) <= SameOffset;
               });
    });
}

// From end to end the profile says how high the ground is.
void c_RuMnPrProfilDef::GiveWayToProfile(c_RuTrTockaIdArray& sampled) const {
    constexpr double AtEnd = 0.001;  // metres
    // Once the section has moved away from the profile, the samples stay whole, in keeping with
    // CountsAt, which then leaves out the profile's points.
    if (m_chosen.Profile().empty() || !MeetsProfile(m_position.GetPosition())) return;
    // If no point of the profile is found as ground, the interval stays inverted and nothing is
    // erased.
    double left = INFINITY, right = -INFINITY;
    for (const c_RuTrTockaId& id : m_chosen.Profile())
        if (const c_RuTrTocka* const measured = FindGround(id)) {
            left = std::min(left, OffsetOf(*measured));
            right = std::max(right, OffsetOf(*measured));
        }
    std::erase_if(sampled, [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const other = FindGround(id);
        // For a profile from -4 to 6 a sample at 6.0005 goes and one at 6.002 stays, so the ground
        // doesn't get two points at the profile's end.
        return other && OffsetOf(*other) > left - AtEnd && OffsetOf(*other) < right + AtEnd;
    });
}

// Takes the samples by value, because m_terrainPoints, from which callers derive them, is emptied
// before it is filled again.
void c_RuMnPrProfilDef::SetGround(c_RuTrTockaIdArray sampled) {
    const ChosenPlaces chosen(m_chosen);
    std::erase_if(sampled, [&](const c_RuTrTockaId& id) { return chosen.Has(id); });
    m_terrainPoints.RemoveAll();
    for (const c_RuTrTockaId& id : sampled) m_terrainPoints.AddTocka(id, 0, true);
    // Added points that don't count here are only left out of the terrain points. They stay in
    // m_chosen and come back if the section returns.
    for (const c_RuTrTockaId& id : m_chosen.Included())
        if (CountsHere(id)) m_terrainPoints.AddTocka(id, 0, true);

    // Without a valid position there is nothing to measure offsets from, so the points are listed
    // but not placed.
    if (!m_position.IsValid()) return;
    const bool perpendicular = m_seznam && m_seznam->GetSampling().perpendicularOffsets;
    m_terrainPoints.CalcPrecniOffsets(m_position.GetPoint(), m_position.GetAngle(), perpendicular);
}

void c_RuMnPrProfilDef::RecalcTerrainPoints() {
    SetGround(SampledPoints());
}

void c_RuMnPrProfilDef::SetSampledPoints(c_RuTrTockaIdArray ids) {
    // Noting the place and renewing the stamp together make IsGroundCurrent true. Either alone
    // would have the next getter sample again.
    NotePosition();
    m_ground.Renew();
    // With TerrainFromPoints the added points are not weighed against samples, and without a valid
    // position there are no offsets to compare.
    if (!HasFlags(PrProfilDefFlag::TerrainFromPoints) && m_position.IsValid()) {
        GiveWayToChanges(ids);
        GiveWayToAdded(ids);
        GiveWayToProfile(ids);
    }
    SetGround(std::move(ids));
}

// As the section's own, since others sample the same places: the profile has a point on the axis.
void c_RuMnPrProfilDef::KeepSampledPoints() {
    // Brings the samples up to date first, since from now on they are kept as they are.
    RefreshGround();
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    c_RuTrTockaIdArray sampled = SampledPoints();
    for (c_RuTrTockaId& id : sampled)
        if (terrain.IsSampled(id)) id = terrain.AddOwnTocka(*terrain.FindTocka(id));
    SetGround(sampled);
}

void c_RuMnPrProfilDef::NotePosition() {
    const auto isLeft = [&](const c_RuTrTockaId& id) {
        return CountsAt(m_sampledPosition, id) && !CountsHere(id);
    };
    // Has to be asked before m_sampledPosition is overwritten: the former station is what
    // TakeGroundLeft reports, and the former place is needed to tell a change left behind just now
    // from one that didn't count before either.
    if (m_sampledPosition.HasPoint() &&
        (std::ranges::any_of(GetAddedPoints(), isLeft) || std::ranges::any_of(GetRemovedPoints(), isLeft)))
        m_groundLeft = m_sampledPosition.GetStac();
    m_sampledPosition = m_position.GetPosition();
    NoteRevision();
}

void c_RuMnPrProfilDef::NoteRevision() {
    if (const c_RuMnAlignment* axis = m_position.GetAlignment()) m_sampledRevision = axis->GetRevision();
}

// Off the axis it has only a station, and the last place stands.
bool c_RuMnPrProfilDef::NotePlace() {
    // Expiring comes first, because NotePosition sets m_sampledPosition to the present place.
    // After that a moved section would look as if it had stayed, and would keep the ground of its
    // old place.
    if (!IsGroundCurrent()) m_ground.Expire();
    if (m_position.HasPoint())
        NotePosition();
    else if (m_sampledPosition.HasPoint() && m_position.HasStac())
        m_sampledPosition.SetStac(m_position.GetStac()), NoteRevision();
    return NoteStanding();
}

bool c_RuMnPrProfilDef::NoteStanding() {
    const bool stoodOnAxis = std::exchange(m_stoodOnAxis, m_position.HasPoint());
    // False only at the step from on the axis to off it. Asked again while still off the axis it
    // gives true, so a departure is reported once.
    return m_stoodOnAxis || !stoodOnAxis;
}

// Older files don't say where the ground was taken.
void c_RuMnPrProfilDef::NoteLoadedPlace() {
    if (!m_sampledPosition.HasPoint()) NotePlace();
    // Sets m_stoodOnAxis from the loaded position, so that a section which later leaves the axis
    // is noticed.
    NoteStanding();
}

void c_RuMnPrProfilDef::ForgetGround() {
    // Only the samples go; added points that count here are put back. With m_sampledPosition empty
    // as well, the ground isn't current and will be sampled when asked for.
    SetGround({});
    m_sampledPosition = {};
}

void c_RuMnPrProfilDef::SetTerrainPoints(const c_RuTrTockaIdArray& ids) {
    // Taken before m_chosen changes, or a former added point that is not among the new ones would
    // be mistaken for a sample and stay.
    const c_RuTrTockaIdArray sampled = SampledPoints();
    m_chosen.SetIncluded(ids);
    MarkModified(*this);
    SetGround(sampled);
}

void c_RuMnPrProfilDef::SetProfile(const c_RuTrTockaIdArray& ids) {
    using Flag = PrProfilDefFlag;
    // Asked before anything changes, since the flags and points below are what it is read from.
    const bool isInTerrain = HasTerrainBeside();
    if (!isInTerrain) {
        // SetFlags may first turn samples into points of the section's own; SetSampledPoints below
        // then clears them, as the new profile is to be the only ground.
        SetFlags((m_flags & ~(Flag::TerrainFromSurface | Flag::TerrainFromNearPoints)) |
                 Flag::TerrainFromPoints);
        m_chosen = ChosenPoints();
    }
    m_chosen.SetIncluded(ids);
    if (isInTerrain) m_chosen.SetProfile(ids);
    m_flags &= ~Flag::OnFormerProfile;
    NoteTerrainBeside();
    MarkModified(*this);
    SetSampledPoints({});
    // SetSampledPoints has just stamped an empty sampling as current. Expiring it has the terrain
    // beside the new profile taken at the next request.
    if (isInTerrain) m_ground.Expire();
}

void c_RuMnPrProfilDef::ReplaceTerrainPoints(const NewTockaIds& successors) {
    const c_RuTrTockaIdArray sampled = SampledPoints();
    m_chosen.Replace(successors);
    MarkModified(*this);
    SetGround(sampled);
}

int c_RuMnPrProfilDef::AddTerrainPoints(c_RuTrTockaIdArray ids) {
    int added = 0;
    for (const c_RuTrTockaId& id : ids) added += m_chosen.Include(id);
    if (added == 0) return 0;
    MarkModified(*this);
    // Here the samples may be derived after the change: a sample that has just been added moves
    // from one group to the other and is listed once.
    RecalcTerrainPoints();
    return added;
}

int c_RuMnPrProfilDef::RemoveTerrainPoints(c_RuTrTockaIdArray ids) {
    const c_RuTrTockaIdArray sampled = SampledPoints();
    const bool isAllMeasured = HasFlags(PrProfilDefFlag::TerrainFromPoints) && sampled.empty();
    // Noted before the loop, which may take the last point out of the profile.
    const bool isPartlyMeasured = !m_chosen.Profile().empty();
    int removed = 0;
    for (const c_RuTrTockaId& id : ids) {
        // Points that aren't in the ground now are passed over, and so is an added one that
        // doesn't count at the present place.
        if (!m_terrainPoints.Contains(id)) continue;
        const bool isOfProfile = isAllMeasured || m_chosen.IsInProfile(id);
        // A point of the profile is only dropped, so the terrain may give its own height there.
        // Any other is remembered as excluded and stays out at later samplings.
        removed += isOfProfile ? m_chosen.Drop(id) : m_chosen.Exclude(id);
    }
    if (removed == 0) return 0;
    if (isPartlyMeasured) m_ground.Expire();  // the profile may end elsewhere now
    MarkModified(*this);
    SetGround(sampled);
    return removed;
}

void c_RuMnPrProfilDef::SetGroundPolyline(const c_PolyLine2d* polyline) {
    m_groundPolyline = polyline ? *polyline : c_PolyLine2d();
}

bool c_RuMnPrProfilDef::GetDataVal(DataType type, c_RuMnDataVal& value) const {
    // Cleared first, so that a known type without a value at present gives true and an empty
    // value.
    value.Clear();
    c_Point2d point;
    double real = 0;
    double ground = 0;
    switch (type) {
        case DataType::Name:
            value.SetString(GetName());
            return true;
        case DataType::Description:
            value.SetString(m_description);
            return true;
        case DataType::X:
        case DataType::Y:
            if (GetPlanPoint(point)) value.SetDouble(type == DataType::X ? point.x : point.y);
            return true;
        case DataType::Station:
            if (GetStac(real)) value.SetDouble(real);
            return true;
        case DataType::TerrainHeight:
            if (GetTerrainHeight(ground)) value.SetDouble(ground);
            return true;
        case DataType::GradeLineHeight:
            if (GetNiveletaHeight(real)) value.SetDouble(real);
            return true;
        case DataType::GradeLineAboveTerrain:
            // Both heights are needed: a grade line at 251.3 over ground at 249.8 gives 1.5, and
            // if either is missing the value stays empty.
            if (GetNiveletaHeight(real) && GetTerrainHeight(ground)) value.SetDouble(real - ground);
            return true;
        default:
            return false;
    }
}

bool c_RuMnPrProfilDef::GetDataValText(DataType type, std::string& text, const c_RuMnUnits& units) const {
    c_RuMnDataVal value;
    const bool known = GetDataVal(type, value);
    // An unknown type empties the text too, so the caller isn't left with that of an earlier call.
    text = known ? units.FormatByDataType(type, value) : std::string();
    return known;
}
