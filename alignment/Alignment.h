#pragma once

#include "alignment/StationHistory.h"
#include "alignment/curves/Curve.h"
#include "alignment/positions/Position.h"
#include "host/geometry/Extents2d.h"

#include <optional>
#include <span>
#include <string>

class AcDbEntity;
class CurveLookup;
class c_PolyArc3d;
class c_RuMnAlgnPosDefinition;
enum class AlignmentChange;
enum class Extend;
enum class TransitionType : std::uint32_t;

// Stations nearer to each other than this, in metres, are one station.
inline constexpr double StationTolerance = 0.00001;

// An axis in the plan, or a grade line in the plane of station (x) and height (y): curve elements in order,
// with a straight from the end of each to the start of the next. It owns its elements. After every change it
// computes them again, has the positions on it evaluated anew, and tells its design object.
//
// Stations run from 0 at the start of the first element. A station on a joint belongs to what lies before it.
class c_RuMnAlignment : public c_RuMnBaseObject {
public:
    explicit c_RuMnAlignment(Route* owner = nullptr);
    ~c_RuMnAlignment() override;
    c_RuMnAlignment(const c_RuMnAlignment&) = delete;
    c_RuMnAlignment& operator=(const c_RuMnAlignment&) = delete;

    // Takes the other's name, owner and copies of its elements. Ids aren't copied.
    void CopyFrom(const c_RuMnAlignment& other);

    Route* GetOwner() const { return m_owner; }
    void SetOwner(Route* owner) { m_owner = owner; }
    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // All 0 when empty.
    const c_Extents2d& GetExtents() const { return m_extents; }
    double GetEndStac() const;

    // The elements. Null stands for none.

    auto Items() const { return m_curves.Items(); }
    int GetCount() const { return static_cast<int>(m_curves.GetCount()); }
    bool IsEmpty() const { return m_curves.IsEmpty(); }
    c_RuMnKrivina* GetFirstKrivina() const { return m_curves.GetHead(); }
    c_RuMnKrivina* GetLastKrivina() const { return m_curves.GetTail(); }
    c_RuMnKrivina* GetNextKrivina(const c_RuMnKrivina* krivina) const;
    c_RuMnKrivina* GetPrevKrivina(const c_RuMnKrivina* krivina) const;
    // From 0.
    c_RuMnKrivina* GetKrivinaAt(std::size_t index) const { return m_curves.GetAt(index); }

    // The element that is nearest to p, and the one whose apex is; of equal ones the first.
    c_RuMnKrivina* FindKrivinaNearPoint(const c_Point2d& p) const;
    c_RuMnKrivina* FindKrivinaByTeme(const c_Point2d& p) const;
    // The last element that starts at or before a station, or an x.
    c_RuMnKrivina* FindKrivinaBeforeStac(double stac) const;
    c_RuMnKrivina* FindKrivinaBeforeX(double x) const;
    // The nearest tangent between two elements on which p has a foot.
    bool FindTangentNearPoint(const c_Point2d& p, c_Point2d& foot, c_RuMnKrivina*& before,
                              c_RuMnKrivina*& after) const;
    // The length of the straight between two elements; negative when their tangents overlap.
    bool GetPremaMedKrivinami(const c_RuMnKrivina* a, const c_RuMnKrivina* b, double& length) const;

    // Changes

    // Inserts before an element of this alignment, or appends for null. `notify` tells the design object.
    bool InsertKrivina(const c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivina> krivina, bool notify,
                       bool undo);
    // A horizontal curve on the given arc, with notification and undo.
    bool InsertKrivinaLokPreh(const c_RuMnKrivina* before, const c_Arc2d& arc, TransitionType transitionType,
                              double entryLength, double exitLength);
    // With undo the element lives on, marked erased, in the undo store; without, it is destroyed.
    bool RemoveKrivina(c_RuMnKrivina* krivina, bool undo);
    // From 0, with undo.
    bool RemoveKrivinaAt(int index);
    // Destroys the elements and their undo steps. The design object isn't told.
    void DeleteAll();

    // For a grade line whose axis runs the other way now: its last element becomes the first.
    void TurnRound();

    // Moves the straight between two horizontal curves onto a line that runs as the road does, as one undo
    // step: their apexes slide along the straights before and after. False when one of those is missing, or
    // parallel to the line.
    bool SetTangenta(c_RuMnKrivina* a, c_RuMnKrivina* b, const c_Line2d& line);

    // Append an element for each vertex. In the plan a corner becomes a curve of radius 0 and a bulge an arc.
    // For a grade line the vertices are points of the design object's drawn long section, and become breaks
    // with the default vertical curve.
    void CreateFromPolyline(const AcDbPolyline& polyline, bool plan, bool notify);
    // Each element is an undo step.
    void CreateFromPolylineWithUndo(const c_PolyArc3d& polyArc, bool plan, bool defaultVertCurve);

    // Between these two, changes compute nothing. They nest; each EndUpdate computes and tells the owner.
    bool BeginUpdate();
    bool EndUpdate();
    bool IsUpdateSuspended() const { return m_updateDepth != 0; }

    // Computes the elements and the extents. Neither the positions nor the design object hear of it.
    void Recalc();
    void CalcExtents();
    // Told by an element at the end of an edit that changed it.
    void UpdateExtents(c_RuMnKrivina* krivina);

    // Stations and points. False on an empty alignment, and beyond its ends.

    bool GetPositionAtStac(c_RuMnAlgnStacPoint& out, double stac) const;
    // Moves a valid position on by so many metres.
    bool GetPositionAtStacOffset(c_RuMnAlgnStacPoint& position, double offset) const;
    bool GetPointAtStac(double stac, c_Point2d& point, double* angle = nullptr) const;
    // The point of a grade line at a station x of the axis. At a cascade, the height at which it arrives.
    bool GetVisinaAtStac(double x, c_Point2d& out) const;

    // The nearest point of the alignment, ends included, and its station.
    bool GetStacAtPoint(const c_Point2d& p, c_Point2d& foot, double& stac) const;
    bool ProjectPoint(const c_Point2d& p, c_Point2d& foot, double& stac) const {
        return GetStacAtPoint(p, foot, stac);
    }
    // The same station, but none for a point before the start or beyond the end.
    std::optional<double> GetStacBeside(const c_Point2d& p) const;
    // Where a place that the alignment has passed is now. As long as an end that was cut off doesn't reach
    // it, it keeps its distance along the road that was: a station beyond the end, or less than 0. For an
    // alignment that isn't empty.
    double GetStacOfPlace(const KnownPlace& place) const;
    // Of the alignment's present state.
    std::uint64_t GetRevision() const { return m_revision; }

    void GetRelativePosAtStac(c_RuMnKrivRelativePos& out, double stac) const;
    bool GetRelativePosAtPoint(const c_Point2d& p, c_RuMnKrivRelativePos& out) const;
    // Evaluates the definition on this alignment now; false for one that defines nothing.
    bool CalcPosition(const c_RuMnAlgnPosDefinition& definition) const;

    // Crossings. Extend::First lets the polyline or the normal go on beyond its ends.

    // Fills `results` as far as they reach, and gives the number: the crossings nearest to `nearestTo` in
    // order of distance, or without it the first that are met, each element's before those of the straight
    // that leads to it.
    int IntersectWithPolyline(const AcDbPolyline& polyline, std::span<c_RuMnAlgnStacPoint> results,
                              Extend extend, const c_Point2d* nearestTo = nullptr) const;
    // Where the normal at a station meets an entity: nearest to the alignment, or else first along the
    // normal. Read as a text along it would be, the normal reaches lengthA backwards and lengthB forwards,
    // and begins there.
    bool IntersectNormalAtStac(double stac, const AcDbEntity& entity, c_Point2d& out, Extend extend,
                               bool nearest, double lengthA, double lengthB) const;

    // Outlines. These append.

    void AddToPolyline(AcDbPolyline& polyline) const;
    void BuildAlgnPolyline(c_RuMnAlgnPolyline& polyline) const;
    // False when an end lies off the alignment, and for a range without length, which gives one vertex.
    bool BuildAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const;
    // For grade lines: the vertices have their x as station.
    void BuildAlgnPolylineRangeX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const;
    // With the straights, in order of station.
    void GetAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const;

    // Load replaces the elements and computes nothing: the record holds the geometry.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    friend class c_RuMnAlgnPosDefinition;
    friend class c_RuMnKrivina;
    friend class c_RuUndoManager;

    // A change is made in three steps: the list, then Refresh, then NotifyOwner.
    bool Lists(const c_RuMnKrivina* krivina) const;
    c_RuMnKrivina* Link(const c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivina> krivina, bool undo);
    std::unique_ptr<c_RuMnKrivina> Unlink(c_RuMnKrivina* krivina);
    void Refresh();
    void Renew();
    // What stands relative to the element, or to the straight between its neighbours, keeps its place. For
    // null, the element is yet to come.
    void KeepPlaces(const c_RuMnKrivina* prev, const c_RuMnKrivina* krivina, const c_RuMnKrivina* next) const;
    // `next` follows the element, or did until its removal.
    void NotifyOwner(AlignmentChange change, c_RuMnKrivina* krivina, const c_RuMnKrivina* next);
    void RenumberKrivine();
    // Puts the positions on this alignment out of date. True when it is an axis that runs the other way now.
    bool NewRevision();
    bool IsAxis() const;

    void AppendPlanCurves(const c_PolyArc3d& vertices, bool notify, bool undo);
    void AppendGradeBreaks(const c_PolyArc3d& vertices, bool defaultVertCurve, bool undo);

    // None where the road has turned away, so that nothing of it lies beside the place.
    std::optional<double> FindStacOfPlace(const KnownPlace& place, const StationHistory::Trace& trace) const;
    double GetStacBetweenOthers(const KnownPlace& place, double along) const;
    const CurveLookup& Lookup() const;
    void ForgetLookup();

    c_DbList<c_RuMnKrivina> m_curves;
    Route* m_owner;
    std::string m_name;
    c_Extents2d m_extents;
    int m_updateDepth = 0;

    std::uint64_t m_revision = 0;
    std::uint64_t m_loadedRevision = 0;  // which positions from the same file are up to date with
    StationHistory m_history;            // of an axis
    mutable bool m_isPlacingPosition = false;
    mutable std::unique_ptr<CurveLookup> m_lookup;
    mutable std::uint64_t m_lookupRevision = 0;  // the latest of all alignments when it was made
};
