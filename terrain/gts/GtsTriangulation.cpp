/*
 * Hands each operation on a surface's triangulation to the GTS functions through one owned handle,
 * and gathers break line crossings and counts beside it until the next clearing.
 */
#include "terrain/gts/GtsTriangulation.h"

void c_RuTrDmr::Clear() {
    m_handle.reset();
    m_crossings.clear();
    m_IntersConstraintCount = 0;
    m_AddedConstraintCount = 0;
}

bool c_RuTrDmr::CreateFromBox(const AcGeBoundBlock2d& box) {
    Clear();
    m_handle.reset(DmrCreate(box.minPoint().x, box.minPoint().y, box.maxPoint().x, box.maxPoint().y));
    // The handle is never null here, even on false, so segments offered afterwards still count as
    // added.
    return IsBuilt();
}

bool c_RuTrDmr::AddConstraintSegment(const AcGePoint3d& p1, const AcGePoint3d& p2) {
    if (!m_handle) return false;
    ++m_AddedConstraintCount;
    const std::size_t known = m_crossings.size();
    const bool isAdded = DmrAddConstraint(m_handle.get(), p1.x, p1.y, p1.z, p2.x, p2.y, p2.z, m_crossings);
    // Counts the segment once, however many places it appends: if the list grows from 2 to 5, this
    // adds 1.
    m_IntersConstraintCount += m_crossings.size() > known;
    return isAdded;
}

bool c_RuTrDmr::AddPoint(const AcGePoint3d& p) {
    return DmrAddPoint(m_handle.get(), p.x, p.y, p.z);
}

bool c_RuTrDmr::GetZ(const AcGePoint2d& p, double& z) const {
    return DmrGetZ(m_handle.get(), p.x, p.y, z);
}

std::vector<c_Point2d> c_RuTrDmr::CrossEdges(const AcGePoint2d& from, const AcGePoint2d& to) const {
    std::vector<c_Point2d> crossings;
    // The result is dropped, so an empty list can also mean that there is no triangulation.
    DmrCrossEdges(m_handle.get(), from, to, crossings);
    return crossings;
}

void c_RuTrDmr::DrawTriangles(std::string_view layer) const {
    DmrDrawTriangles(m_handle.get(), layer);
}
