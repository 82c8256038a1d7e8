#pragma once

#include "platform/geometry/Points.h"
#include "terrain/gts/GtsMesh.h"

#include <cstdint>
#include <memory>

// The triangulation of a database surface. Without one, every operation gives false or does nothing.
class c_RuTrDmr {
public:
    void Clear();
    // Begins a new triangulation, for points in the box. False when it can't be made.
    bool CreateFromBox(const AcGeBoundBlock2d& box);
    // An edge of a break line. It gets common points with the earlier ones that it crosses.
    bool AddConstraintSegment(const AcGePoint3d& p1, const AcGePoint3d& p2);
    // False where a point stands already: the first one keeps its height.
    bool AddPoint(const AcGePoint3d& p);
    // The fast way to begin with a whole survey.
    void AddPoints(std::span<const c_Point25d> points) { DmrAddPoints(m_handle.get(), points); }
    // Gives the point that stands at this place its height. False where there is none.
    bool SetZ(const c_Point25d& p) { return DmrSetZ(m_handle.get(), p.x, p.y, p.z); }
    // False when GTS failed on the way.
    bool IsBuilt() const { return DmrIsBuilt(m_handle.get()); }

    // False, with z untouched, outside the points.
    bool GetZ(const AcGePoint2d& p, double& z) const;
    // Where a straight way crosses edges, in order: the length from its start, and the height there.
    std::vector<c_Point2d> CrossEdges(const AcGePoint2d& from, const AcGePoint2d& to) const;
    void DrawTriangles(std::string_view layer) const;

    const std::vector<BreakLineCrossing>& GetCrossings() const { return m_crossings; }
    std::uint32_t GetIntersConstraintCount() const { return m_IntersConstraintCount; }
    std::uint32_t GetAddedConstraintCount() const { return m_AddedConstraintCount; }

private:
    std::unique_ptr<DmrHandle, decltype(&DmrDestroy)> m_handle{nullptr, DmrDestroy};
    std::vector<BreakLineCrossing> m_crossings;
    std::uint32_t m_IntersConstraintCount = 0;  // segments that crossed earlier ones at another height
    std::uint32_t m_AddedConstraintCount = 0;   // all segments offered
};
