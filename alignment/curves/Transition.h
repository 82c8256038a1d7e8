#pragma once

#include "alignment/curves/AnchoredCurve.h"
#include "host/geometry/Arc2d.h"

// Files store these numbers. Any other gives a transition without shape.
enum class TransitionType : std::uint32_t { Clothoid = 1, CubicParabola = 2 };

// The entry or exit transition of a horizontal curve, which holds it and gives it its station. A full one
// lies between a straight and the curve's arc; a partial one, always a clothoid, between the larger circle of
// a neighbour and that arc. With a length of 0 it is absent.
//
// Its own direction leads towards the arc, so that of an exit transition is against the travel. What every
// element answers is in the direction of travel, unless said otherwise.
class c_RuMnKrivPrehodnica : public AnchoredCurve {
public:
    // The start radius of a full transition.
    static constexpr double OnStraight = -1;

    explicit c_RuMnKrivPrehodnica(c_RuMnAlignment* alignment = nullptr);

    CurveKind GetType() const override { return CurveKind::Transition; }
    bool IsZeroLength() const { return m_state.length == 0; }
    // Partial.
    bool IsDelna() const { return !IsZeroLength() && m_state.startRadius != OnStraight; }

    TransitionType GetTip() const { return IsDelna() ? TransitionType::Clothoid : m_state.type; }
    // The type that it has whenever it is a full one. Nothing is computed again.
    bool SetTip(TransitionType type);

    // What a full transition of this type takes: how far the circle stands off the straight, the angle by
    // which the arc begins later, and how much of the straight before the circle's foot on it.
    double GetPremik(double length, double radius) const;
    double GetTurnAngle(double length, double radius) const;
    double GetWayOnStraight(double length, double radius) const;

    // A full transition. `toStraight` is the direction from the arc's centre square onto the straight.
    bool SetFromLok(double toStraight, double length, const c_Arc2d& arc, bool entry);
    // The partial transition between the curve's own circle and a larger one around it. False when none fits:
    // it is absent then.
    bool SetDelna(const c_Arc2d& own, const c_Arc2d& other, bool entry, double& length);
    // Gives other values, all in its own direction, to a transition that has sound radii; else false.
    bool SetGeometry(const c_Point2d& start, double direction, int turn, double startRadius, double endRadius,
                     double length, bool entry);
    // Makes it absent. The type stays.
    void Clear();

    // In its own direction: where it starts, which way, and where it reaches the arc.
    bool GetZacetnaTocka(c_Point2d& out) const;
    double GetStartDirection() const { return m_state.direction; }
    bool GetKoncnaTocka(c_Point2d& out) const;
    // Of a full transition: the piece of the straight that it runs beside, and its point beside the place x
    // metres along that.
    bool GetTangentLine(c_Line2d& out) const;
    bool GetPointAtAbscisa(double x, c_Point2d& out) const;
    // Appends points of the curve, whose chords keep within 4 mm of it; gives the array's new length.
    int GetTocke(AcGePoint2dArray& points) const;

    bool Calculate(c_RuMnKrivina*, c_RuMnKrivina*) override { return false; }
    CurveSnapshot TakeSnapshot() const override { return m_state; }
    void RestoreSnapshot(const CurveSnapshot& snapshot) override { m_state = std::any_cast<State>(snapshot); }

    double GetLength() const override { return m_state.length; }
    bool GetZacetek(c_Point2d& out) const override;
    bool GetKonec(c_Point2d& out) const override;
    int GetSmer() const override;
    // Left alone when it is absent.
    void GetExtents(c_Extents2d& out) const override;

    // This local station counts in its own direction.
    c_Point2d GetNearestPoint(const c_Point2d& p, double& localStac) const override;
    bool GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const override;
    bool GetPointAtX(double, c_Point2d&) const override { return false; }
    bool GetRelativePoint(RelativeKind, double, c_Point2d& out) const override { return GetZacetek(out); }
    bool GetRelativeLocalStac(RelativeKind, double, double&) const override { return false; }

    int AddToPolyline(AcDbPolyline& polyline) const override;
    int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const override;
    // 0 when nothing of it lies in the range.
    int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const override;
    // Gives the number of pieces added.
    int AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    // All in its own direction.
    struct State {
        TransitionType type = TransitionType::Clothoid;
        c_Point2d start;
        double direction = 0;
        double startRadius = OnStraight;
        double endRadius = 0;
        double length = 0;
        int turn = c_Arc2d::CounterClockwise;
        bool entry = true;
        c_Point2d end;
        // Of a partial one. They are stored, but old files lack them, so nothing is computed from them.
        c_Point2d startCentre;
        c_Point2d endCentre;
        // In the direction of travel; empty until it is asked for. A road is drawn again after every edit of
        // its heights, too.
        mutable AcGePoint2dArray outline;
    };

    // Local coordinates: x from the start in the start direction, y towards the side it turns to. The way is
    // the length from the start, in its own direction.
    AcGeVector2d LocalPoint(double way) const;
    double TurnAt(double way) const;
    AcGeVector2d LocalTangent(double way) const;
    c_Point2d ToPlan(const AcGeVector2d& local) const;
    AcGeVector2d ToLocal(const c_Point2d& p) const;

    void CalcPoints();
    const AcGePoint2dArray& Outline() const;
    double DistanceAhead(double way, const AcGeVector2d& local) const;
    double FootBetween(double from, double to, const AcGeVector2d& local) const;
    void AddVertex(c_RuMnAlgnPolyline& polyline, double localStac) const;

    State m_state;
};
