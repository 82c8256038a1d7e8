/*
 * Draws helper lines and dots in a road's traffic style and erases them when the object is
 * destroyed, so it has to live as long as the user needs to see them.
 */
#pragma once

#include "design/objects/DrawingGroups.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "road/RoadObject.h"
#include "road/traffic/TrafficEquipment.h"

// What guides the user while equipment is placed. It lies on the traffic layer, and goes with this object.
class ConstructionLines {
public:
    explicit ConstructionLines(const c_RuRdRoadObject& road)
        : m_style(road.GetPrometneOznake().GetNastavitve()),
          m_picture(road, DrawingGroup::TrafficItem, NoItem) {}
    ~ConstructionLines() { m_picture.Erase(); }

    void AddLine(const c_Point2d& from, const c_Point2d& to, int colour,
                 std::string_view linetype = {}) const {
        Drawing().AddLine(c_Point25d(from), c_Point25d(to), m_style.layer, colour, linetype);
    }
    void AddDot(const c_Point2d& centre) const {
        AcDbObjectId dot;
        Drawing().AddCircle(dot, centre, m_style.dotRadius, m_style.layer, m_style.dotColour, {});
    }

private:
    static constexpr long NoItem = -1;

    // Lines and dots are both drawn through here, so the layer is there before anything is put on
    // it.
    c_ObjectArxGraphInt& Drawing() const {
        GetGraphicalInterface().EnsureLayer(m_style.layer, m_style.layerColour);
        return GetGraphicalInterface();
    }

    // Refers to the road's own settings, so the road must outlive this object.
    const TrafficStyle& m_style;
    DrawingGroupScope m_picture;
};
