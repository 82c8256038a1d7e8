#pragma once

#include "model/objects/BaseObject.h"
#include "platform/geometry/Points.h"

#include <memory>

class AcDbPolyline;
class c_RuRdRoadObject;

// A zebra crossing between two edges of the carriageway. Its stripes are laid along the line from its first
// point to its second. Its id names its block and its group in the drawing. Lengths are metres.
class c_RuRdPrehod : public c_RuMnBaseObject {
public:
    // The stripes slant as the direction point lies from the middle between the two points. Its three sizes
    // are those of the road's traffic settings.
    c_RuRdPrehod(const c_RuRdRoadObject& road, const AcGePoint2d& firstPoint, const AcGePoint2d& secondPoint,
                 const AcGePoint2d& directionPoint, std::unique_ptr<AcDbPolyline> firstEdge,
                 std::unique_ptr<AcDbPolyline> secondEdge);
    ~c_RuRdPrehod() override;

    const c_RuRdRoadObject& GetRoad() const { return m_road; }
    const AcGePoint2d& GetFirstPoint() const { return m_firstPoint; }
    const AcGePoint2d& GetSecondPoint() const { return m_secondPoint; }
    const AcDbPolyline* GetFirstEdge() const { return m_firstEdge.get(); }
    const AcDbPolyline* GetSecondEdge() const { return m_secondEdge.get(); }

    // Radians between the stripes and the line through the two points, from 0 to pi.
    double GetStripeAngle() const { return m_stripeAngle; }
    // Across that line.
    double GetWidth() const { return m_width; }
    double GetStripeWidth() const { return m_stripeWidth; }
    double GetGap() const { return m_gap; }
    // Whether the run of stripes is centred on the first point, or begins there.
    bool IsSymmetric() const { return m_symmetric; }
    bool HasParameters() const { return m_hasParameters; }

    // Width and angle alone. No workspace holds this record.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    const c_RuRdRoadObject& m_road;
    std::unique_ptr<AcDbPolyline> m_firstEdge;
    std::unique_ptr<AcDbPolyline> m_secondEdge;
    AcGePoint2d m_firstPoint;
    AcGePoint2d m_secondPoint;
    double m_stripeAngle = 0;
    double m_width = 0;
    double m_stripeWidth = 0;
    double m_gap = 0;
    bool m_symmetric = true;
    bool m_hasParameters = false;
};
