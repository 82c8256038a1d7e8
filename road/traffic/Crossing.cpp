/*
 * Sets up a zebra crossing, keeps its sizes, and writes and reads its record. The constructor
 * works out the slant and copies the sizes from the road's settings, but the crossing gives no
 * stripes until SetParameters has run. That call also finds the boundary, on which validity
 * depends. The road is held by reference and must outlive the crossing.
 */
#include "road/traffic/Crossing.h"

#include "platform/database/entities/Polylines.h"
#include "road/RoadObject.h"
#include "road/traffic/TrafficEquipment.h"

c_RuRdPrehod::c_RuRdPrehod(const c_RuRdRoadObject& road, const AcGePoint2d& firstPoint,
                           const AcGePoint2d& secondPoint, const AcGePoint2d& directionPoint,
                           std::unique_ptr<AcDbPolyline> firstEdge, std::unique_ptr<AcDbPolyline> secondEdge)
    : c_RuMnBaseObject(ObjectType::CrossingOrRoadMark),
      m_road(road),
      m_firstEdge(std::move(firstEdge)),
      m_secondEdge(std::move(secondEdge)),
      m_firstPoint(firstPoint),
      m_secondPoint(secondPoint) {
    const c_Point2d middle = firstPoint + (secondPoint - firstPoint) * 0.5;
    // The angle is taken at the middle. With points (0, 0) and (10, 0) and the direction point at
    // (5, 3) it is a right angle, and the stripes stand square to the line.
    m_stripeAngle = middle.GetAngleBetween(directionPoint, secondPoint);
    const c_RuRdPrometneNastavitve& settings = road.GetPrometneOznake().GetNastavitve();
    m_width = settings.crossingWidth;
    m_stripeWidth = settings.stripeWidth;
    m_gap = settings.gap;
}

c_RuRdPrehod::~c_RuRdPrehod() = default;

std::string c_RuRdPrehod::GetBlockName() const {
    return std::string(BlockPrefix) + std::to_string(GetId().GetId()) + "l";
}

void c_RuRdPrehod::SetParameters(double width, double stripeWidth, double gap, bool symmetric,
                                 const AcGeLine2d& referenceLine) {
    m_width = width;
    m_stripeWidth = stripeWidth;
    m_gap = gap;
    m_symmetric = symmetric;
    m_referenceLine = referenceLine;
    m_hasParameters = true;
    // Comes last, since the calculation reads the sizes and the flag set above.
    m_isValid = CalcBoundary();
}

bool c_RuRdPrehod::Save(RecordWriter& out) const {
    out.Real(m_width);
    out.Real(m_stripeAngle);
    return true;
}

bool c_RuRdPrehod::Load(RecordReader& in) {
    const double width = in.Real();
    const double stripeAngle = in.Real();
    // Both values are read before either is stored, so a failed read changes nothing.
    if (!in.Ok()) return false;
    m_width = width;
    m_stripeAngle = stripeAngle;
    m_hasParameters = true;
    return true;
}
