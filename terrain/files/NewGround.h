#pragma once

#include "terrain/files/AmongFormer.h"
#include "terrain/files/SurveyedGround.h"

// The ground of a new survey by itself. It shows what stays of the former ground between new points.
class NewGround {
public:
    // `off` has the new points that lie off the former ground. Their z is how far they lie over it.
    NewGround(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface, const PartsOfGround& parts,
              const std::function<PointOf(const c_RuTrTocka&)>& ofWhich, std::vector<AcGePoint3d> off);

    void AddTo(AmongFormer& among);

private:
    bool WasThere(const c_Point2d& place) const;
    bool JoinsFormer(const AcGePoint2d& place);
    double FindAbove(const c_Point2d& place) const;
    bool IsLeft(const AcGePoint3d& former, AmongFormer& among);
    bool IsLeft(const AcGePoint3d& from, const AcGePoint3d& to, AmongFormer& among);
    bool SticksOut(const AcGePoint3d& former, double over, const SurveyedGround::Corners& corners) const;

    const c_RuTrDatabase& m_database;
    const c_RuTrPovrsina& m_surface;
    const PartsOfGround& m_parts;
    const std::function<PointOf(const c_RuTrTocka&)>& m_ofWhich;
    std::vector<AcGePoint3d> m_off;
    SurveyedGround m_ground;
};
