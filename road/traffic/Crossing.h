#pragma once

#include "model/objects/BaseObject.h"
#include "platform/geometry/Curves.h"

#include <memory>
#include <string>

class AcDbEntity;
class AcDbPolyline;
class c_RuRdRoadObject;

// A zebra crossing between two edges of the carriageway. Its stripes are laid along the line from its first
// point to its second. Its id names its block and its group in the drawing. Lengths are metres.
class c_RuRdPrehod : public c_RuMnBaseObject {
public:
    static constexpr std::string_view BlockPrefix = "RuViBlkPrehod";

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
    // It has a boundary, and didn't turn out to be without stripes when it was drawn.
    bool IsValid() const { return m_isValid; }
    std::string GetBlockName() const;

    // The reference line is one of the two long sides. Finds the boundary, and so whether it is valid.
    void SetParameters(double width, double stripeWidth, double gap, bool symmetric,
                       const AcGeLine2d& referenceLine);
    // The quadrilateral between the long sides and the edges, which are drawn in by the edge offset of the
    // settings. False unless each side meets each edge once, and for sizes or a slant that give no stripes.
    bool CalcBoundary();
    // A parallel of each edge: the two that face each other, or the two others. False, with both null, when
    // an edge lacks one.
    bool CreateOffsetCurves(std::unique_ptr<AcDbPolyline>& first, std::unique_ptr<AcDbPolyline>& second,
                            double distance, bool inner) const;
    // What the boundary leaves of the stripe whose middle lies `s` from the first point. `stop` says that it
    // cuts into the stripe's end on the reference line. False when there can be no stripes at all.
    bool CalcStripe(double s, AcGePoint2dArray& clipped, bool& stop) const;
    // All that are painted, each a polygon that ends with its first point.
    std::vector<AcGePoint2dArray> CalcStripes() const;
    // Filled or as an outline, as the settings say. False when the drawing lacks the block.
    bool AddStripe(const AcGePoint2dArray& points, std::string_view blockName) const;

    // Width and angle alone. No workspace holds this record.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    friend class c_RuRdPrometneOznake;

    bool CanHaveStripes() const;
    std::vector<AcGePoint2dArray> CalcRun(double start, double step) const;

    const c_RuRdRoadObject& m_road;
    std::unique_ptr<AcDbPolyline> m_firstEdge;
    std::unique_ptr<AcDbPolyline> m_secondEdge;
    std::unique_ptr<AcDbPolyline> m_firstOffset;
    std::unique_ptr<AcDbPolyline> m_secondOffset;
    AcGePoint2dArray m_boundary;
    AcGeLine2d m_referenceLine{{}, {}};
    AcGePoint2d m_firstPoint;
    AcGePoint2d m_secondPoint;
    double m_stripeAngle = 0;
    double m_width = 0;
    double m_stripeWidth = 0;
    double m_gap = 0;
    bool m_symmetric = true;
    bool m_hasParameters = false;
    bool m_isValid = false;
};

// None unless the line crosses the edge exactly once.
std::optional<AcGePoint2d> FindOnlyCrossing(const AcDbEntity& edge, const AcGeLine2d& line);

// -1 for no points.
double GetPolygonArea(const AcGePoint2dArray& points);
