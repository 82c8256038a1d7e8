/*
 * Hands out vertices and edge pairs, first from the lists of freed ones, then from the blocks.
 * What is freed stays in its block, marked by its height or by missing origins, so that the
 * ForEach methods skip it.
 */
#include "terrain/cdt/Pools.h"

namespace cdt {

c_Point25d* c_cdtPools::AllocVertex() {
    if (m_freeVertices.empty()) return m_vertices.Take();
    c_Point25d* vertex = m_freeVertices.back();
    m_freeVertices.pop_back();
    return vertex;
}

void c_cdtPools::FreeVertex(c_Point25d* vertex) {
    vertex->z = CDT_DELETED_Z;
    m_freeVertices.push_back(vertex);
}

c_cdtEdge* c_cdtPools::AllocEdgePair() {
    c_cdtEdge* e;
    if (m_freeEdges.empty()) {
        e = m_edges.Take()->half;
    } else {
        e = m_freeEdges.back();
        m_freeEdges.pop_back();
    }
    e[0] = {.next = nullptr, .sym = &e[1], .org = nullptr, .flags = 0, .stamp = 0, .number = 0};
    e[1] = {.next = nullptr, .sym = &e[0], .org = nullptr, .flags = CDT_SECOND_HALF, .stamp = 0, .number = 0};
    return e;
}

void c_cdtPools::FreeEdgePair(c_cdtEdge* either) {
    // The list must hold first halves: AllocEdgePair writes e[0] and e[1] from there.
    c_cdtEdge* first = either->Has(CDT_SECOND_HALF) ? either->sym : either;
    first->org = first->sym->org = nullptr;
    m_freeEdges.push_back(first);
}

void c_cdtPools::ReserveEdges(std::size_t points) {
    // A triangulation of n points has fewer than 3n edges: 1000 points get room for 3000 pairs.
    constexpr std::size_t EdgesAPoint = 3;
    m_edges.Reserve(EdgesAPoint * points);
}

void c_cdtPools::ResetEdges() {
    // Callers may keep an edge as the place to start their next search: without an origin it is known to be
    // gone.
    ForEachEdge([](c_cdtEdge* e) { e->org = e->sym->org = nullptr; });
    // Only after the loop, since emptied blocks have no edges left to visit.
    m_edges.Reset();
    m_freeEdges.clear();
}

void c_cdtPools::ResetVertices() {
    m_vertices.Reset();
    m_freeVertices.clear();
}

std::function<void()> c_cdtPools::Keep() {
    // The free lists must match the marks in the restored elements, so both are kept together.
    return [this, vertices = m_vertices.Keep(), edges = m_edges.Keep(), freeVertices = m_freeVertices,
            freeEdges = m_freeEdges] {
        vertices();
        edges();
        m_freeVertices = freeVertices;
        m_freeEdges = freeEdges;
    };
}

}  // namespace cdt
