#pragma once

#include "alignment/ground/ChosenPoints.h"
#include "alignment/positions/PositionDefinition.h"
#include "model/values/DataType.h"
#include "terrain/model/GroundStamp.h"
#include "terrain/model/SectionPoints.h"

class c_RuMnDataVal;
class SectionedRoute;
class c_RuMnPrElement;
class c_RuMnPrProfil;
class c_RuMnPrProfilDefSeznam;
class c_RuMnUnits;
struct SectionPlace;

// Where a section comes from, and where it takes its ground. Files store these bits.
struct PrProfilDefFlag {
    enum : std::uint32_t {
        NamedByUser = 1,  // renumbering keeps the name
        AtInterval = 2,
        AtMainPoint = 4,
        TerrainFromPoints = 16,  // the added points alone; nothing is sampled
        FromOldFile = 32,
        TerrainFromSurface = 64,
        TerrainFromNearPoints = 128,
        Automatic = 256,  // a recalculation's own; it gives way to any other section at its station
        AtStep = 512,  // work of the user's has a step here, and its form was taken from the nearer section
        HasRunningMeasures = 1024,    // nobody gave it its measures: they run on from the sections around it
        HasMeasuresOfAnother = 2048,  // a list gave them to a section of another name that would stand here
        Surveyed = 4096,  // a profile was measured for it; older files don't say so, and what was built there
                          // stands on the profile's rails and poles too
        TerrainBesideProfile = 8192,  // also when the points of its profile have been deleted since
        OnFormerProfile = 16384,      // of a copy, for whose original it has been measured again since
    };
};

// The class of a definition. Files store these numbers.
enum class PrProfilDefKind : std::int32_t { Plain = 0, Road = 1, Railway = 2 };

// One cross section of a design object: its place on the axis, its name, its ground, and the profile that is
// evaluated there. Offsets are metres from the axis, positive to the right.
//
// Its ground is what the station list has sampled and what the user has added, less what the user has
// removed. It is sampled anew when it is asked for after the section has moved or the terrain has changed.
// Where the section has a profile of its own, nothing is sampled between the ends of that.
class c_RuMnPrProfilDef : public c_RuMnBaseObject {
public:
    // For a list, but not yet in it. The list, which may be null, must outlive the definition.
    explicit c_RuMnPrProfilDef(c_RuMnPrProfilDefSeznam* seznam, std::uint32_t flags = 0,
                               std::string_view name = {}, const c_RuMnAlgnPosDefinition* position = nullptr);
    ~c_RuMnPrProfilDef() override;
    c_RuMnPrProfilDef(const c_RuMnPrProfilDef&) = delete;
    c_RuMnPrProfilDef& operator=(const c_RuMnPrProfilDef&) = delete;

    // All but the profile, the sampled points and what a kind adds.
    void CopyFrom(const c_RuMnPrProfilDef& other);

    virtual PrProfilDefKind GetKind() const { return PrProfilDefKind::Plain; }
    c_RuMnPrProfilDefSeznam* GetSeznam() const { return m_seznam; }
    // Null without a list.
    SectionedRoute* GetDesignObject() const;
    const c_RuMnPrProfil& GetProfil() const { return *m_profil; }
    c_RuMnPrProfil& GetProfil() { return *m_profil; }

    // Unless the flag NamedByUser is set, a name lasts until the list next renumbers.
    const std::string& GetName() const;
    void SetName(std::string_view name);
    const std::string& GetDescription() const { return m_description; }
    void SetDescription(std::string_view description) { m_description = description; }

    // Of PrProfilDefFlag.
    std::uint32_t GetFlags() const { return m_flags; }
    bool HasFlags(std::uint32_t mask) const { return (m_flags & mask) == mask; }
    bool IsAutomatic() const { return HasFlags(PrProfilDefFlag::Automatic); }
    // Whether what comes to stand beside it takes over what it holds. Where a wall has a step, that is
    // decided by the sections in which the user has made it so.
    bool PassesWorkOn() const { return !(m_flags & (PrProfilDefFlag::Automatic | PrProfilDefFlag::AtStep)); }
    // After a change by the user it does.
    void TakeAsOfUser() { SetFlag(PrProfilDefFlag::AtStep, false); }
    // Whether there is anything here that only the user can make again: a name, points of the ground,
    // elements and labels, or deletions.
    bool HoldsUserWork() const;
    // False for an element that a calculation lays into the section's own profile.
    virtual bool IsOfUser(const c_RuMnPrElement& /*element*/) const { return true; }
    // Those that the user has added to the profile.
    std::vector<const c_RuMnPrProfil*> GetCharacteristicProfiles() const;
    void SetFlags(std::uint32_t flags);
    // The section keeps the ground as it was last taken, whatever becomes of the terrain.
    void SetTerrainFromPoints(bool on) { SetFlag(PrProfilDefFlag::TerrainFromPoints, on); }
    void SetTerrainFromSurface(bool on) { SetFlag(PrProfilDefFlag::TerrainFromSurface, on); }
    void SetTerrainFromNearPoints(bool on) { SetFlag(PrProfilDefFlag::TerrainFromNearPoints, on); }

    // The place. Beyond the end of the axis a section may still have its station, but nothing else.

    const c_RuMnAlgnPosDefinition& GetPosition() const { return m_position; }
    // Evaluates the position on the alignment, whose edits it follows from now on. True when it lies on it.
    bool AttachToAlignment(const c_RuMnAlignment* alignment);
    // A station that the user has chosen. The list stays in its order until its SortByStac.
    bool SetStac(double stac);
    bool GetStac(double& stac) const;
    bool GetPlanPoint(c_Point2d& point) const;
    // The direction of the axis, in radians.
    bool GetPositionValue(double& direction) const;
    // The curve to which the position is relative; null for other positions.
    c_RuMnKrivina* GetRelativeKrivina() const { return m_position.GetRelativeKrivina(); }
    // Of the long profile's lines at the station.
    bool GetTerrainHeight(double& height) const;
    bool GetNiveletaHeight(double& height) const;

    // The ground

    // By offset.
    const c_RuTrTockeOnCurve& GetTerrainPoints() const;
    const c_RuTrTockaIdArray& GetAddedPoints() const { return m_chosen.Included(); }
    const c_RuTrTockaIdArray& GetRemovedPoints() const { return m_chosen.Excluded(); }
    // Whether the added points are a line of ground, and not single ones in that of the terrain.
    bool HasProfile() const;
    // Whether it is all of the ground between its ends, and the terrain goes on beside it.
    bool HasProfileInTerrain() const { return !HasFlags(PrProfilDefFlag::TerrainFromPoints) && HasProfile(); }
    // The same, also when the points of its profile have been deleted since.
    bool HasTerrainBeside() const;
    // Whether the point is added beside such a profile.
    bool IsBesideProfile(const c_RuTrTockaId& id) const {
        return HasTerrainBeside() && m_chosen.IsIncluded(id) && !m_chosen.IsInProfile(id);
    }
    // Also when the points of its profile have been deleted from the terrain since.
    bool WasSurveyed() const { return HasFlags(PrProfilDefFlag::Surveyed) || HasProfile(); }
    // Makes the terrain points and their offsets anew, as all of the following do.
    void RecalcTerrainPoints();

    void SetSampledPoints(c_RuTrTockaIdArray ids);
    // Where the section lay then, or when the list last followed the axis.
    const c_RuMnAlgnPosition& GetSampledPosition() const { return m_sampledPosition; }
    KnownPlace GetSampledPlace() const {
        return {m_sampledPosition.GetPoint(), m_sampledPosition.GetStac(), m_sampledRevision};
    }
    // Whether it still lies there, on the same terrain.
    bool IsGroundCurrent() const;
    // In place of the added points.
    void SetTerrainPoints(const c_RuTrTockaIdArray& ids);
    // In place of the former profile and of all added points. Where the terrain went on beside that, it goes
    // on beside this one; else these alone are the ground.
    void SetProfile(const c_RuTrTockaIdArray& ids);
    // Others in the places of added points, as where one gets another height.
    void ReplaceTerrainPoints(const NewTockaIds& successors);
    // False when it was added already.
    bool AddTerrainPoint(const c_RuTrTockaId& id) { return AddTerrainPoints({id}) > 0; }
    // It stays out at later samplings too. One of a profile only leaves that, and the terrain keeps its own
    // height there. False when it is none of the terrain points.
    bool RemoveTerrainPoint(const c_RuTrTockaId& id) { return RemoveTerrainPoints({id}) > 0; }
    // These give the number of points for which it succeeded.
    int AddTerrainPoints(c_RuTrTockaIdArray ids);
    int RemoveTerrainPoints(c_RuTrTockaIdArray ids);

    // Offset and height where the section crosses the terrain's 3D break lines. Null sets none.
    const c_PolyLine2d& GetGroundPolyline() const;
    void SetGroundPolyline(const c_PolyLine2d* polyline);

    // For tables and labels. False for a type that a section doesn't know; one that it knows but can't give
    // now is true, with the value empty.
    virtual bool GetDataVal(DataType type, c_RuMnDataVal& value) const;
    bool GetDataValText(DataType type, std::string& text, const c_RuMnUnits& units) const;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    // The record of workspace files before version 58. It has no profile, and holds the ground as offsets and
    // heights, which wait for FinishLoading.
    virtual bool LoadRecord(RecordReader& in, int fileVersion);
    // Once the workspace's terrain is read and ids are issued again: makes terrain points of that ground, and
    // gives ids to what had no record.
    void FinishLoading();

protected:
    // Whether the user has said anything that holds for this section alone, such as its name or its ground.
    virtual bool HasOwnValues() const;

private:
    friend class c_RuMnPrProfilDefSeznam;  // gives the names, and says where its own sections go

    // Whether the list has made it, and the user has given it nothing of its own since.
    bool IsOfList() const;
    // A new one stands between these two: it takes the ground as they do, and what both hold of the user's.
    void TakeFrom(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after);
    // From now on it stays where it last stood in the plan, whatever becomes of the stations and the curves.
    void KeepPlace();
    void KeepLastPlace();  // whatever place it had been given
    void StandAsThen(const SectionPlace& then);
    // What stands in it at a fixed height goes with the grade line when the section is moved after this.
    void TieWhereItStood();
    // False when it has left the axis since.
    bool NotePlace();
    // The station from which it has moved too far away for a change that the user had made in its ground, if
    // it has since this was last asked.
    std::optional<double> TakeGroundLeft() { return std::exchange(m_groundLeft, std::nullopt); }
    void NotePosition();
    void NoteRevision();
    bool NoteStanding();
    void NoteLoadedPlace();
    void ForgetGround();

    void SetFlag(std::uint32_t flag, bool on) { SetFlags(on ? m_flags | flag : m_flags & ~flag); }
    void NoteTerrainBeside();
    void AwaitName() const;
    void RefreshGround() const;
    c_RuTrTockaIdArray SampledPoints() const;
    void SetGround(c_RuTrTockaIdArray sampled);
    double OffsetOf(const c_RuTrTocka& tocka) const;
    void GiveWayToChanges(c_RuTrTockaIdArray& sampled) const;
    void GiveWayToAdded(c_RuTrTockaIdArray& sampled) const;
    void GiveWayToProfile(c_RuTrTockaIdArray& sampled) const;
    void KeepSampledPoints();
    double WayFrom(const c_RuMnAlgnPosition& place, const c_RuTrTocka& tocka) const;
    bool MeetsProfile(const c_RuMnAlgnPosition& place) const;
    bool CountsAt(const c_RuMnAlgnPosition& place, const c_RuTrTockaId& chosen) const;
    bool CountsHere(const c_RuTrTockaId& chosen) const { return CountsAt(m_position.GetPosition(), chosen); }
    void LoadGround(RecordReader& in, int version);

    c_RuMnPrProfilDefSeznam* m_seznam;
    std::uint32_t m_flags;
    std::string m_name;
    std::string m_description;
    c_RuMnAlgnPosDefinition m_position;
    c_RuMnAlgnPosition m_sampledPosition;
    std::uint64_t m_sampledRevision = RevisionOfFile;  // of the axis
    bool m_stoodOnAxis = false;
    std::optional<double> m_groundLeft;
    c_RuTrTockeOnCurve m_terrainPoints;
    ChosenPoints m_chosen;
    GroundStamp m_ground;
    c_PolyLine2d m_groundPolyline;
    std::unique_ptr<c_RuMnPrProfil> m_profil;
    std::optional<ct_TerrainPointsArray> m_oldGround;  // between LoadRecord and FinishLoading
};

// Road and railway register here how an empty definition of theirs is made, so that a list can be read by a
// model that knows neither. Null takes a kind out again. Gives the maker there was.
using PrProfilDefMaker = std::unique_ptr<c_RuMnPrProfilDef> (*)(c_RuMnPrProfilDefSeznam* seznam);
PrProfilDefMaker RegisterPrProfilDefKind(PrProfilDefKind kind, PrProfilDefMaker make);

// Null for a kind that nobody has registered.
std::unique_ptr<c_RuMnPrProfilDef> MakePrProfilDef(PrProfilDefKind kind, c_RuMnPrProfilDefSeznam* seznam);
