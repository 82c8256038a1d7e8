#pragma once

#include "alignment/curves/Curve.h"

// An element whose straights are tied to two points of it: the one before aims at its arrival point, the one
// after leaves from its departure point. Unless a kind says otherwise, these are its start and its end. Every
// straight runs in the direction of travel.
class AnchoredCurve : public c_RuMnKrivina {
public:
    bool GetTangentaPrej(const c_RuMnKrivina* prev, c_Line2d& out) const override;
    bool GetTangentaPotem(const c_RuMnKrivina* next, c_Line2d& out) const override;
    bool GetTangentaToKrog(const c_Arc2d& circle, c_Line2d& out) const override;
    bool GetTangentaToTocka(const c_Point2d& p, c_Line2d& out) const override;
    bool GetTangentaFromKrog(const c_Arc2d& circle, c_Line2d& out) const override;
    bool GetTangentaFromTocka(const c_Point2d& p, c_Line2d& out) const override;

    // The rectangle of its start and its end.
    void GetExtents(c_Extents2d& out) const override;

protected:
    using c_RuMnKrivina::c_RuMnKrivina;

    virtual bool GetArrivalPoint(c_Point2d& out) const { return GetZacetek(out); }
    virtual bool GetDeparturePoint(c_Point2d& out) const { return GetKonec(out); }
};
