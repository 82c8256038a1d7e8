#pragma once

#include "host/geometry/Point2d.h"
#include "model/objects/ObjectId.h"
#include "terrain/model/TerrainIds.h"

#include <functional>
#include <memory>
#include <optional>
#include <ranges>
#include <unordered_set>

class AcGeLineSeg2d;
class c_RuMnAlgnPosDefinition;
class c_RuMnAlignment;
class SectionedRoute;
class c_RuMnKrivina;
class c_RuMnPrProfilDef;
class RegularStations;
enum class AlignmentChange;
struct AxisEdits;
struct EditOfPlaces;
struct GroundPlace;
struct SectionPlaces;

// The cross sections of a design object, in order of station along its axis; those without a station come
// last. The list makes them, names them "P1", "P2" ... (automatic ones "D1", "D2" ...), keeps them in step
// with the axis and takes their ground from the terrain.
//
// A station holds one section. A new one is dropped where one stands already, unless that is automatic and
// the new one is not. A pointer to a definition is good until it is removed.
//
// What the list has made by its settings it also takes away again, but never the user's work: a section that
// holds any stays as one of his own. Where he has carried something along the road, only the sections in
// which it begins, ends or changes count as such, for a new section has all that both its neighbours have.
//
// When the axis changes, the user's work and his own sections keep their places in the plan. The others stand
// at the regular stations and at the main points of the curves.
//
// Changes mark the design object modified, but for automatic sections, which come and go with mere drawing.
class c_RuMnPrProfilDefSeznam {
public:
    // Both must outlive the list.
    c_RuMnPrProfilDefSeznam(SectionedRoute* designObject, c_RuMnAlignment* alignment);
    ~c_RuMnPrProfilDefSeznam();
    c_RuMnPrProfilDefSeznam(const c_RuMnPrProfilDefSeznam&) = delete;
    c_RuMnPrProfilDefSeznam& operator=(const c_RuMnPrProfilDefSeznam&) = delete;

    void SetDesignObject(SectionedRoute* designObject) { m_designObject = designObject; }
    SectionedRoute* GetDesignObject() const { return m_designObject; }
    c_RuMnAlignment* GetAlignment() const { return m_alignment; }

    int GetCount() const { return static_cast<int>(m_definitions.size()); }
    // Null for an index that there isn't.
    c_RuMnPrProfilDef* GetAt(int index) const;
    // For `for (c_RuMnPrProfilDef& section : list.Items())`.
    auto Items() const {
        return m_definitions |
               std::views::transform([](const auto& one) -> c_RuMnPrProfilDef& { return *one; });
    }
    // -1 when it isn't listed.
    int IndexOf(const c_RuMnPrProfilDef* definition) const;
    bool Contains(const c_RuMnPrProfilDef* definition) const { return IndexOf(definition) >= 0; }
    // Without regard to case; null when there is none. One that the user has named so comes before one that
    // the program has.
    c_RuMnPrProfilDef* FindByName(std::string_view name) const;
    // The index of a section nearer to the station than the tolerance, or -1. `next` is that of the first
    // section after it, -1 when none follows.
    int FindByStac(double stac, int& next, double tolerance) const;
    // The nearest sections before and after a station that pass on their work; null where there is none.
    struct Neighbours {
        const c_RuMnPrProfilDef* before = nullptr;
        const c_RuMnPrProfilDef* after = nullptr;
    };
    Neighbours FindNeighbours(double stac) const;

    // Automatic sections, which a recalculation adds for a finer road body and removes again. These give
    // how many they added.
    //
    // From the start station to the end of the axis.
    int AddByInterval(double step);
    bool AddAtStac(double stac);
    // At the ends of a curve and of its arc. With `project` the curve lies in the plan, on any axis; without,
    // it is one of a grade line. With `limit`, only between the two stations.
    int AddAtCurveMainPoints(const c_RuMnKrivina* curve, bool project, bool limit, double from, double to);

    // The user's sections. Without a name the list numbers them. These give the index, -1 when none was
    // added.
    //
    // Only on the axis.
    int AddNamedAtStac(std::optional<std::string_view> name, double stac);
    int AddNamedAtStac(std::optional<std::string_view> name, std::string_view description, double stac);
    // Through a point of the plan. With points, its ground alone, it takes the place of one standing there;
    // without, a regular one that stands there becomes the user's own.
    int AddAtPosition(std::optional<std::string_view> name, std::string_view description,
                      const c_Point2d& point, const c_RuTrTockaIdArray* points);
    // Metres from an older section within which a surveyed one takes its place.
    static constexpr double SameSurveyedStation = 0.01;
    // Where the axis passes between the two points that are nearest to each other; none where it doesn't.
    std::optional<c_Point2d> FindAxisCrossing(const c_RuTrTockaIdArray& points) const;
    // A surveyed section: where the axis passes between the two of its points that are nearest to each other.
    int AddAtAxisCrossing(std::optional<std::string_view> name, std::string_view description,
                          const c_RuTrTockaIdArray& points);

    // The sections that the settings below ask for; these give how many they added or removed. Adding leaves
    // alone those that are there.
    int AddIntervalDefs();
    int RemoveIntervalDefs();
    // They follow the curve, which must be a horizontal one.
    int AddAtCurveMainPointsRelative(const c_RuMnKrivina* curve);
    // For null, those of every curve.
    int RemoveAtCurveMainPoints(const c_RuMnKrivina* curve);

    // Those that the settings have asked for, nearer to the station than so many metres, and that hold
    // nothing but what the others give them: the nearest first. None at the ends of the axis.
    std::vector<c_RuMnPrProfilDef*> FindGivenBeside(double stac, double distance) const;
    // To a station that the user has chosen. False off the axis and where another section stands.
    bool MoveTo(c_RuMnPrProfilDef& section, double stac);

    // These delete what they remove. False when it isn't listed. No edit of the axis brings back one that the
    // list had made: it takes a change of the settings below, or the removal of all.
    bool RemoveAt(int index);
    bool Remove(const c_RuMnPrProfilDef* definition) { return RemoveAt(IndexOf(definition)); }
    bool RemoveAll();
    // Those that have all flags of the mask (PrProfilDefFlag); gives their number.
    int RemoveByFlags(std::uint32_t mask);

    // Regular sections every so many metres from the start station; none for 0. Setting keeps those whose
    // station is still a regular one, and ignores a negative interval.
    void SetInterval(double interval);
    void SetStartStac(double stac);
    void SetAtCurveMainPoints(bool on);
    double GetInterval() const { return m_interval; }
    double GetStartStac() const { return m_startStac; }
    bool GetAtCurveMainPoints() const { return m_atCurveMainPoints; }

    // How the ground of a section is taken; metres.
    struct Sampling {
        double leftWidth = 30;  // of the section line
        double rightWidth = 30;
        double step = 5;                   // between heights on the surface
        double nearWidth = 1;              // within which terrain points are taken
        bool perpendicularOffsets = true;  // else a point's offset is its whole distance from the axis point
        bool operator==(const Sampling&) const = default;
    };
    const Sampling& GetSampling() const { return m_sampling; }
    // Holds for each section from its next sampling.
    void SetSampling(const Sampling& sampling);

    // Something in the sections is changed that they keep: the next edit of the axis starts from how they are
    // now.
    void EndAxisEdits();

    // Follows an edit of the axis, ground included; ignores other alignments. What goes with the edit is back
    // as it was when another edit, or undo, has a place for it.
    void UpdateAfterAlignmentChange(const c_RuMnAlignment* alignment, AlignmentChange change,
                                    const c_RuMnKrivina* curve);
    // Continues the regular sections to the end of the axis, also where the user had deleted the last ones,
    // or drops those beyond it.
    void UpdateIntervalDefs();
    // From the design object's first section number. A section that the user named keeps its name, and
    // counts. Where that is a number that another one would get, the others number on past it.
    void Renumber();
    void SortByStac();

    // Gives a new section what those around its place both have: a wall that runs through them gets no hole.
    // Before the first section or behind the last one, it gets what all of them have. One that is added has
    // it already.
    void TakeFromNeighbours(c_RuMnPrProfilDef& section) const;

    // From the left end to the right one; null when the section has no point. These and the following take
    // also a definition that isn't listed.
    std::unique_ptr<AcGeLineSeg2d> MakeCrossLine(const c_RuMnPrProfilDef* definition) const;
    // Takes the ground as the definition's flags say. 1, or -1 when the section has no point.
    int SampleTerrain(c_RuMnPrProfilDef* definition) const;
    // Where the sections stand, without automatic ones: what the long profile has there too. Only a section
    // whose ground isn't simply the surface's gives a height.
    std::vector<GroundPlace> ListGroundOnAxis() const;
    // Only the crossings with the terrain's 3D break lines, within these widths. 1 or -1 likewise.
    int SetBreakLineProfile(c_RuMnPrProfilDef* definition, double leftWidth, double rightWidth) const;
    // Without force only when the section has moved since it was sampled: 0 when there was nothing to do.
    int RefreshTerrain(c_RuMnPrProfilDef* definition, bool force) const;

    bool Save(RecordWriter& out) const;
    // These replace the definitions.
    bool Load(RecordReader& in);
    // The record of workspace files before version 58.
    bool LoadRecord(RecordReader& in, int fileVersion);
    // Once the workspace's terrain is read and ids are issued again: see c_RuMnPrProfilDef::FinishLoading.
    void FinishLoading();

private:
    friend class c_RuMnPrProfilDef;
    using Definition = std::unique_ptr<c_RuMnPrProfilDef>;
    using SectionSet = std::unordered_set<const c_RuMnPrProfilDef*>;
    using Condition = std::function<bool(const c_RuMnPrProfilDef& section)>;

    Definition Create(std::uint32_t flags, std::optional<std::string_view> name,
                      const c_RuMnAlgnPosDefinition& position) const;
    int Insert(Definition definition);
    int InsertNew(Definition definition);
    bool AddUnnamed(std::uint32_t flags, const c_RuMnAlgnPosDefinition& position);
    int AddAtCutEnds();
    bool TakeFromBoth(c_RuMnPrProfilDef& section) const;
    // What stood in all sections when these were their places goes on in those that have come since before
    // the first or behind the last of them, as an excavation does along a river.
    void GoOnBeyondEnds(const SectionPlaces& before) const;
    int AddSeries(double first, double end, double step, std::uint32_t flags);
    Definition TakeBack(std::uint32_t flags, const c_RuMnAlgnPosDefinition& position);
    template <typename Predicate>
    int RemoveIf(Predicate isRemoved);
    SectionSet FindGiven(const Condition& isAsked) const;
    int Withdraw(const Condition& isUnwanted);
    int TakeOut(const SectionSet& sections);
    void RemakeIntervalDefs();
    void MarkModified();
    void ForgetFreeStations();
    void KeepFree(const c_RuMnPrProfilDef& left);
    void KeepGapsFree();
    // One on the axis without any work of the user's.
    static bool IsIdle(const c_RuMnPrProfilDef& section);
    bool HasIdle() const;
    // To be called when sections have gone or come back.
    void NoteEndOfWork(bool hadIdle) { m_endedWork = (m_endedWork || hadIdle) && !HasIdle(); }
    bool IsKeptFree(const c_RuMnAlgnPosDefinition& place) const;
    // Of one that was made for a curve's main point: whether it no longer goes along with that.
    static bool HasKeptPlace(const c_RuMnPrProfilDef& section);
    // Whether the main point needs no section of its own.
    bool IsStoodFor(const c_RuMnAlgnPosDefinition& mainPoint) const;
    bool IsAtEndOfAxis(double stac) const;
    // Those that are nearer to the station than the tolerance, one of each curve.
    std::vector<c_RuMnAlgnPosDefinition> FindMainPoints(double stac, double tolerance) const;
    bool IsLeftOut(const c_RuMnKrivina* curve) const;

    RegularStations FindRegularStations() const;
    void FollowAxis(const AxisEdits& edits);
    SectionSet FindMovable(const SectionSet& given) const;
    SectionSet KeepPlaces(std::vector<c_RuMnPrProfilDef*>& staying, const SectionSet& given) const;
    bool GoWhereWanted(c_RuMnPrProfilDef& section, RegularStations& regular) const;
    SectionSet FindMisplaced(const SectionSet& movable, const SectionSet& given = {}) const;
    SectionPlaces TakePlaces() const;
    std::shared_ptr<const SectionPlaces> SharePlaces() const;
    SectionSet BringBack(const SectionPlaces& places);
    void GoBackTo(const SectionPlaces& then);
    AxisEdits GoBackToFirstEdit(const std::shared_ptr<const SectionPlaces>& now);
    void LetUndoTakeBack(const EditOfPlaces& edit) const;
    void TakeBackPlaces(const EditOfPlaces& edit);
    void TakeBackAroundChanges(const EditOfPlaces& edit);
    void SortAndNumber();
    void GiveNames() const;
    void LoadWidths(RecordReader& in);

    SectionedRoute* m_designObject;
    c_RuMnAlignment* m_alignment;
    double m_interval = 20;
    double m_startStac = 0;
    bool m_atCurveMainPoints = true;
    Sampling m_sampling;
    std::vector<Definition> m_definitions;
    std::vector<Definition> m_withdrawn;  // which may be wanted again, and drawn where they were
    // Null once the user has changed something in the sections.
    std::shared_ptr<const AxisEdits> m_axisEdits;
    // Of the axis, to which undo has brought the sections back as they were.
    std::optional<std::uint64_t> m_takenBackTo;
    // Whether the user's work stands in all sections only because those without any have gone: it doesn't go
    // on where new ones come beyond it.
    bool m_endedWork = false;
    // Regular stations and main points whose section the user has deleted or moved away.
    std::vector<c_RuMnAlgnPosDefinition> m_keptFree;
    // The first number, while names wait to be given: that is done when one is asked for, not at each of
    // thousands of insertions.
    mutable std::optional<int> m_numberFrom;
    bool m_sortWhenLoaded = false;
};
