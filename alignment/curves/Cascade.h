#pragma once

#include "alignment/curves/GradePoint.h"

// A step in a grade line: it arrives at the first height and leaves from the second, at one station. The step
// counts as no length, and its middle as the apex.
//
// What stands right on a step has the height at which the line arrives, and keeps it when the axis is turned.
class c_RuMnKrivVertKaskada : public GradePoint {
public:
    // To be loaded.
    explicit c_RuMnKrivVertKaskada(c_RuMnAlignment* alignment = nullptr);
    // The position lies on the axis.
    c_RuMnKrivVertKaskada(c_RuMnAlignment* alignment, const c_RuMnAlgnPosDefinition& position,
                          double firstHeight, double secondHeight);

    CurveKind GetType() const override { return CurveKind::Cascade; }
    const c_RuMnAlgnPosDefinition& GetPosDefinition() const override { return m_state.position; }
    double GetVisina1() const { return m_state.firstHeight; }
    double GetVisina2() const { return m_state.secondHeight; }

    // False outside an edit. The station is one of the axis; the cascade keeps that place in the plan when
    // the axis changes.
    bool SetStac(double stac, bool undo);
    bool SetVisini(double firstHeight, double secondHeight, bool undo);

    bool Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) override;
    void TurnRound() override;
    CurveSnapshot TakeSnapshot() const override { return m_state; }
    void RestoreSnapshot(const CurveSnapshot& snapshot) override { m_state = std::any_cast<State>(snapshot); }

    bool GetZacetek(c_Point2d& out) const override { return GetPointOfStep(m_state.firstHeight, out); }
    bool GetKonec(c_Point2d& out) const override { return GetPointOfStep(m_state.secondHeight, out); }
    bool GetTeme(c_Point2d& out) const override;

    // Two vertices, one over the other. With a range, 0 when the cascade lies outside.
    int AddToPolyline(AcDbPolyline& polyline) const override;
    int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const override;
    int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const override;
    int AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const override;
    // The piece is as long as the step is high. Gives the number of pieces added.
    int AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const override;

    bool GetDataVal(DataType id, c_RuMnDataVal& out) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    struct State {
        c_RuMnAlgnPosDefinition position;
        double firstHeight;
        double secondHeight;
        bool isTurned = false;
    };

    bool IsStep() const { return GetPrev() && GetNext() && m_state.firstHeight != m_state.secondHeight; }
    bool GetPointOfStep(double height, c_Point2d& out) const;
    // Start and end, or none.
    AcGePoint2dArray Step() const;

    State m_state;
};
