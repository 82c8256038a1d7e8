#pragma once

#include "host/geometry/Point2d.h"

#include <string>
#include <string_view>
#include <vector>

class c_PolyLine2d;

// A terrain point of a cross section: x is the offset from the axis and y the height; z is 0. Placed in the
// plan, x, y and z are what they are called.
struct c_RuTrTerrainPoint : c_Point25d {
    std::string name;
    std::string description;
};

// The terrain points of a cross section, with their own copies of names and heights.
class ct_TerrainPointsArray {
public:
    // Appends a point and gives its index.
    int AddPoint(double x, double y, double z, std::string_view name, std::string_view description);
    void Copy(const ct_TerrainPointsArray& other) { *this = other; }
    void RemoveAll();
    // False for an index that there isn't.
    bool RemoveAt(int index);

    // By x. Points at the same x keep their order.
    void Sort();
    bool IsSorted() const { return m_sorted; }

    int GetCount() const { return static_cast<int>(m_points.size()); }
    // An index that there isn't ends the program's step with std::out_of_range.
    c_RuTrTerrainPoint& operator[](int index) { return m_points.at(index); }
    const c_RuTrTerrainPoint& operator[](int index) const { return m_points.at(index); }
    auto begin() const { return m_points.begin(); }
    auto end() const { return m_points.end(); }

    // Replaces the polyline by the points' x and y, and gives their number.
    int GetPolyLine2d(c_PolyLine2d& out) const;
    // Replaces `out` by the points in the plan, where the section crosses an axis of the given direction
    // (radians) at the origin: offsets run to the right. Gives their number.
    int GetWorldPoints(const AcGePoint2d& origin, double direction, ct_TerrainPointsArray& out) const;

    // Replace the points.
    bool Read(RecordReader& in);
    // The layout of workspace files before version 53.
    bool ReadOld(RecordReader& in, int workspaceVersion);
    bool Write(RecordWriter& out) const;

private:
    std::vector<c_RuTrTerrainPoint> m_points;
    bool m_sorted = true;
};
