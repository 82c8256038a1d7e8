#pragma once

#include "alignment/curves/GradePoint.h"
#include "host/geometry/Arc2d.h"

// An apex of a grade line, rounded by a circular vertical curve: clockwise on a crest, counter-clockwise in a
// sag. The first and the last break have no curve, nor has one between equal grades. A radius that is too
// large isn't refused: the curve then reaches into its neighbours.
class c_RuMnKrivVertLom : public GradePoint {
public:
    // To be loaded.
    explicit c_RuMnKrivVertLom(c_RuMnAlignment* alignment = nullptr);
    // The position lies on the axis.
    c_RuMnKrivVertLom(c_RuMnAlignment* alignment, const c_RuMnAlgnPosDefinition& position, double height,
                      double radius);

    CurveKind GetType() const override { return CurveKind::GradeBreak; }
    const c_RuMnAlgnPosDefinition& GetPosDefinition() const override { return m_state.position; }
    double GetVisina() const { return m_state.height; }
    const c_Arc2d& GetLok() const { return m_state.curve; }

    // False outside an edit, and for a negative radius. The station is one of the axis; the break keeps that
    // place in the plan when the axis changes.
    bool SetStac(double stac, bool undo);
    bool SetVisina(double height, bool undo);
    bool SetRadij(double radius, bool undo);

    bool Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) override;
    CurveSnapshot TakeSnapshot() const override { return m_state; }
    void RestoreSnapshot(const CurveSnapshot& snapshot) override { m_state = std::any_cast<State>(snapshot); }

    double GetLength() const override { return HasLok() ? m_state.curve.GetLength() : 0; }
    bool GetZacetek(c_Point2d& out) const override {
        return m_state.curve.GetStartPoint(out) || GetTeme(out);
    }
    bool GetKonec(c_Point2d& out) const override { return m_state.curve.GetEndPoint(out) || GetTeme(out); }
    bool GetTeme(c_Point2d& out) const override { return GetPointAtHeight(m_state.height, out); }
    // Without a curve, that of the last one it had.
    int GetSmer() const override { return m_state.curve.direction; }
    void GetExtents(c_Extents2d& out) const override;

    bool HasLok() const override { return m_state.curve.valid; }
    double GetRadij() const override { return m_state.radius; }
    double GetDolzinaLoka() const override { return GetLength(); }
    double GetStacKoncaLoka() const override { return GetEndStac(); }
    double GetZunanjiOdmik() const override;

    c_Point2d GetNearestPoint(const c_Point2d& p, double& localStac) const override;
    bool GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const override;
    bool GetPointAtX(double x, c_Point2d& out) const override;

    int AddToPolyline(AcDbPolyline& polyline) const override;
    int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const override;
    // These two give 0 when the break lies outside the range.
    int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const override;
    int AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const override;
    // Gives 0, whatever it adds.
    int AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const override;

    bool GetDataVal(DataType id, c_RuMnDataVal& out) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

protected:
    // Up to this deflection the break stays a sharp corner.
    virtual double GetLargestSharpDeflection() const { return 0; }

private:
    struct State {
        c_RuMnAlgnPosDefinition position;
        double height;
        double radius;
        c_Arc2d curve;
    };

    bool GetArrivalPoint(c_Point2d& out) const override { return GetTeme(out); }
    bool GetDeparturePoint(c_Point2d& out) const override { return GetTeme(out); }
    void CalcCurve(const c_RuMnKrivina* prev, const c_RuMnKrivina* next);
    int AddCurveBetween(c_RuMnAlgnPolyline& polyline, double from, double to) const;

    State m_state;
};

// The break of a railway, which gets no vertical curve for a slight change of grade: 2 per mille, unless the
// design object's settings say otherwise.
class c_RuMnKrivRailVertLom : public c_RuMnKrivVertLom {
public:
    using c_RuMnKrivVertLom::c_RuMnKrivVertLom;

    CurveKind GetType() const override { return CurveKind::RailGradeBreak; }

private:
    double GetLargestSharpDeflection() const override;
};
