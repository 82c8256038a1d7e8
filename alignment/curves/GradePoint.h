#pragma once

#include "alignment/curves/AnchoredCurve.h"
#include "alignment/positions/PositionDefinition.h"

// What the elements of a grade line share: each stands at a position on the axis, whose station is its x, and
// has no points while that station is unknown. Unless a kind says otherwise it has no length.
class GradePoint : public AnchoredCurve {
public:
    virtual const c_RuMnAlgnPosDefinition& GetPosDefinition() const = 0;

    double GetLength() const override { return 0; }
    bool GetZacetek(c_Point2d& out) const override { return GetTeme(out); }
    bool GetKonec(c_Point2d& out) const override { return GetTeme(out); }
    int GetSmer() const override { return 0; }

    c_Point2d GetNearestPoint(const c_Point2d& p, double& localStac) const override;
    // The start, for exactly 0; and the apex, for exactly its x.
    bool GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const override;
    bool GetPointAtX(double x, c_Point2d& out) const override;
    // Every kind of relative position is the start.
    bool GetRelativePoint(RelativeKind, double, c_Point2d& out) const override { return GetZacetek(out); }
    bool GetRelativeLocalStac(RelativeKind, double, double& out) const override;

    // The apex as one vertex with direction 0. The ranges aren't looked at.
    int AddToPolyline(AcDbPolyline& polyline) const override;
    int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const override;
    int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const override;
    int AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const override;
    int AddAcGeCurves(c_RuMnAcGeCurveDataArray&) const override { return 0; }

protected:
    using AnchoredCurve::AnchoredCurve;

    // The point at its station; false without one.
    bool GetPointAtHeight(double height, c_Point2d& out) const;
    bool IsOutsideStations(double fromStac, double toStac) const;
    bool IsOutsideX(double fromX, double toX) const;
    // What breaks and cascades show in tables: radius, apex and grades. False for other ids.
    bool GetApexValue(DataType id, c_RuMnDataVal& out) const;
    // The position of a break or a cascade, which old files hold relative to a curve of the axis.
    static bool LoadPosition(RecordReader& in, c_RuMnAlgnPosDefinition& position);
};
