#pragma once

#include "alignment/curves/Transition.h"

#include <functional>

class AcDbArc;
struct Corner;

// What shapes a horizontal curve between its straights.
struct CurveShape {
    double radius = 0;
    double entryLength = 0;
    double exitLength = 0;
    TransitionType entryType = TransitionType::Clothoid;
    TransitionType exitType = TransitionType::Clothoid;
};

// A bend of an axis: an entry transition, a circular arc and an exit transition, any of which may be missing.
// It is defined in one of two ways:
//
// - By its apex and a radius. The arc is fitted between the straights to the neighbours. The first and the
//   last apex, and one on a straight line, have no arc; radius 0 is a plain corner.
// - By its arc. The straights touch the circle, and the apex follows from them. Between two such curves that
//   turn the same way, one circle inside the other, there is no straight but a partial transition. It belongs
//   to the smaller circle, and its length is computed.
//
// Transitions that would take more than the whole arc are shortened in proportion, and left out between two
// arcs that turn opposite ways and come too near each other for them. The lengths that were entered stay, and
// count again when there is room. CurveProblems.h tells the user.
class c_RuMnKrivLokPreh : public AnchoredCurve {
public:
    // To be loaded.
    explicit c_RuMnKrivLokPreh(c_RuMnAlignment* alignment);
    c_RuMnKrivLokPreh(c_RuMnAlignment* alignment, const c_Arc2d& arc, double entryLength, double exitLength);
    c_RuMnKrivLokPreh(c_RuMnAlignment* alignment, const c_Point2d& apex, double radius, double entryLength,
                      double exitLength);

    CurveKind GetType() const override { return CurveKind::HorizontalCurve; }

    // The definition. The setters give false outside an edit, and for a negative radius or length. The
    // geometry follows when the edit ends.

    bool IsDefinedByApex() const { return m_state.byApex; }
    bool SetTeme(const c_Point2d& apex, bool undo);
    bool SetLok(const c_Arc2d& arc, bool undo);
    // Its present radius and transitions between two straights. One that leads round more than half a circle
    // is given by its arc.
    bool SetCorner(const Corner& corner, bool undo);
    // The straights on either side stay. A given circle moves between them, and goes on meeting a
    // neighbouring circle or an end of the axis. False, with nothing changed, where it has no room for that.
    bool SetShape(const CurveShape& shape, bool undo);
    // As it was entered, whatever became of the transitions.
    CurveShape GetShape() const;
    // These change the shape in one value.
    bool SetRadij(double radius, bool undo);
    bool SetDolzinaPrehodnice1(double length, bool undo);
    bool SetDolzinaPrehodnice2(double length, bool undo);
    // The length A^2 / R; false for radius 0.
    bool SetKlotoidaA1(double parameter, bool undo);
    bool SetKlotoidaA2(double parameter, bool undo);
    // As they were set, whatever became of the transitions. A dialog shows these, so that it doesn't hand
    // back a shortened length.
    double GetEnteredEntryLength() const { return m_state.entryLength; }
    double GetEnteredExitLength() const { return m_state.exitLength; }

    bool GetTipPrehodnic(TransitionType& entry, TransitionType& exit) const;
    // Needs no edit, records no undo and doesn't mark the curve modified.
    bool SetTipPrehodnic(TransitionType entry, TransitionType exit);

    // What the last calculation gave.

    // By how much the road turns in it, which may be more than half a circle; and by how much it would from
    // one direction to another, to the same side.
    double GetTurn() const;
    double GetTurnBetween(double in, double out) const;

    // The arc that is travelled, between the transitions; invalid when there is none.
    const c_Arc2d& GetLok() const { return m_state.arc; }
    const c_RuMnKrivPrehodnica& GetPrehodnica1() const { return m_entry; }
    const c_RuMnKrivPrehodnica& GetPrehodnica2() const { return m_exit; }
    // Or left out altogether, between arcs that were given end to end.
    bool AreTransitionsShortened() const;
    // Of a curve defined by its arc: the way to the next curve leaves the circle before that from the
    // previous one has reached it. The arc has no length then, and the axis a kink or a gap.
    bool EndsBeforeItBegins() const;
    // Whether two neighbours are joined by a partial transition in place of a straight.
    static bool IsSestavljenaKrivina(const c_RuMnKrivina* first, const c_RuMnKrivina* second);

    // The main points with the direction of travel; false when that part is missing.
    bool GetZacetekPrehodnice1(c_Point2d& point, double& direction) const;
    bool GetZacetekLoka(c_Point2d& point, double& direction) const;
    bool GetKonecLoka(c_Point2d& point, double& direction) const;
    bool GetKonecPrehodnice2(c_Point2d& point, double& direction) const;

    // The three parts for drawing. False without an arc of some length, which the host would show as a
    // circle.
    bool GetAcDbArc(AcDbArc& arc) const;
    int AddPrehodnica1ToPolyline(AcDbPolyline& polyline) const;
    int AddPrehodnica2ToPolyline(AcDbPolyline& polyline) const;

    // As every element.

    bool Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) override;
    CurveSnapshot TakeSnapshot() const override;
    void RestoreSnapshot(const CurveSnapshot& snapshot) override;

    double GetLength() const override { return m_entry.GetLength() + GetDolzinaLoka() + m_exit.GetLength(); }
    bool GetZacetek(c_Point2d& out) const override;
    bool GetKonec(c_Point2d& out) const override;
    bool GetTeme(c_Point2d& out) const override;
    int GetSmer() const override { return m_state.arc.direction; }
    void GetExtents(c_Extents2d& out) const override;

    bool HasPrehodnica1() const override { return !m_entry.IsZeroLength(); }
    bool HasPrehodnica2() const override { return !m_exit.IsZeroLength(); }
    double GetDolzinaPrehodnice1() const override { return m_entry.GetLength(); }
    double GetDolzinaPrehodnice2() const override { return m_exit.GetLength(); }
    double GetKlotoidaA1() const override { return std::sqrt(GetRadij() * GetDolzinaPrehodnice1()); }
    double GetKlotoidaA2() const override { return std::sqrt(GetRadij() * GetDolzinaPrehodnice2()); }

    bool HasLok() const override { return m_state.arc.valid; }
    double GetRadij() const override { return m_state.circle.radius; }
    double GetDolzinaLoka() const override { return HasLok() ? m_state.arc.GetLength() : 0; }
    double GetStacZacetkaLoka() const override { return GetStac() + m_entry.GetLength(); }
    double GetStacKoncaLoka() const override { return GetStacZacetkaLoka() + GetDolzinaLoka(); }
    double GetZunanjiOdmik() const override;

    c_Point2d GetNearestPoint(const c_Point2d& p, double& localStac) const override;
    bool GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const override;
    bool GetPointAtX(double, c_Point2d&) const override { return false; }
    // A fraction outside [0, 1] counts as a half.
    bool GetRelativePoint(RelativeKind kind, double value, c_Point2d& out) const override;
    bool GetRelativeLocalStac(RelativeKind kind, double value, double& out) const override;

    bool GetTangentaPrej(const c_RuMnKrivina* prev, c_Line2d& out) const override;
    bool GetTangentaPotem(const c_RuMnKrivina* next, c_Line2d& out) const override;
    bool GetTangentaToKrog(const c_Arc2d& circle, c_Line2d& out) const override;
    bool GetTangentaToTocka(const c_Point2d& p, c_Line2d& out) const override;
    bool GetTangentaFromKrog(const c_Arc2d& circle, c_Line2d& out) const override;
    bool GetTangentaFromTocka(const c_Point2d& p, c_Line2d& out) const override;

    int AddToPolyline(AcDbPolyline& polyline) const override;
    int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const override;
    // 0 when the curve lies outside the range.
    int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const override;
    // Gives the number of pieces added.
    int AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const override;

    // A main point that the curve doesn't have gives false.
    bool GetDataVal(DataType id, c_RuMnDataVal& out) const override;
    void GetDataValIds(c_DataDescArray& ids) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    enum class Side { Entry, Exit };
    struct Joint;
    struct Meeting;
    // What may give way when the circle moves.
    struct Adaptation {
        bool turnsStraights, leavesOutEntry, leavesOutExit;
    };

    struct State {
        bool byApex = false;
        c_Point2d apex;
        // The arc that was given. Defined by the apex, only its radius is given, and the rest is fitted.
        c_Arc2d circle;
        double entryLength = 0;
        double exitLength = 0;
        bool hasMovedForTransitions = false;  // in this sitting, along straights that stayed

        c_Arc2d arc;
        double share = 1;  // of the entered lengths that the transitions have
    };

    bool GetArrivalPoint(c_Point2d& out) const override;
    bool GetDeparturePoint(c_Point2d& out) const override;

    // Whether the straights touch its circle, rather than end in a point.
    bool HasGivenCircle() const { return !m_state.byApex && GetRadij() != 0; }
    const c_RuMnKrivPrehodnica& TransitionAt(Side side) const {
        return side == Side::Entry ? m_entry : m_exit;
    }
    const c_RuMnKrivina* NeighbourAt(Side side) const { return side == Side::Entry ? GetPrev() : GetNext(); }
    double EnteredLength(Side side) const {
        return side == Side::Entry ? m_state.entryLength : m_state.exitLength;
    }
    bool MeetsAsGiven(Side side, const c_RuMnKrivina* neighbour) const;
    bool IsTooNearAt(Side side) const;
    double GetLackAt(Side side) const;
    double FittedLength(Side side) const;
    double Shift(Side side) const;
    c_Arc2d ShiftedCircle(Side side) const;

    void FitArcCurvesFromHere();
    template <typename Room>
    void FitShare(Room room);
    Joint StraightJoint(Side side, double toStraight, double transition) const;
    Joint FindJoint(Side side, const c_RuMnKrivina* neighbour) const;
    const c_Arc2d* CircleTouchedAt(Side side) const;
    using Centres = std::function<std::unique_ptr<AcGeCurve2d>(double transition)>;
    Centres CentresHeldAt(Side side, double radius) const;
    bool HasLongerTransitionsThan(const CurveShape& shape) const;
    Meeting MeetingAt(Side side, double newRadius) const;
    bool Holds(const Meeting& before) const;
    bool MoveBetween(const Meeting& entry, const Meeting& exit, const c_Arc2d& former, const Adaptation& how);
    bool Reshape(const CurveShape& shape);
    double RoomForArc(const Joint& entry, const Joint& exit) const;
    double RoomBetweenNeighbours() const;
    void CalcFromTeme(const c_RuMnKrivina* prev, const c_RuMnKrivina* next);
    void CalcFromLok(const c_RuMnKrivina* prev, const c_RuMnKrivina* next);
    void LayOut(const Joint& entry, const Joint& exit);
    void DeriveApex();
    void RecallShare();

    double ArcDirectionAt(double length) const;
    void AddArcRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const;
    bool GetMainPointValue(DataType id, c_RuMnDataVal& out) const;

    State m_state;
    c_RuMnKrivPrehodnica m_entry;
    c_RuMnKrivPrehodnica m_exit;
};
