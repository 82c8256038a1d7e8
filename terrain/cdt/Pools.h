#pragma once

#include "terrain/cdt/Edge.h"
#include "terrain/cdt/LargeMemory.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

namespace cdt {

// Height of a vertex that isn't in use. No live vertex may have it.
inline constexpr double CDT_DELETED_Z = -1e100;

// Elements handed out one after the other from large arrays, so that a surface of millions of points costs
// few allocations and no element ever moves.
template <typename T>
class c_cdtBlocks {
public:
    T* Take() {
        if (m_withRoom.empty()) Add(NextCapacity());
        Block& block = m_withRoom.back();
        T* taken = &block.emplace_back();
        if (block.size() == block.capacity()) {
            m_full.push_back(std::move(block));
            m_withRoom.pop_back();
        }
        return taken;
    }

    void Reserve(std::size_t count) {
        std::size_t room = 0;
        for (const Block& block : m_withRoom) room += block.capacity() - block.size();
        if (room < count) Add(count - room);
    }

    // Everything counts as never handed out; the arrays stay.
    void Reset() {
        std::move(m_full.begin(), m_full.end(), std::back_inserter(m_withRoom));
        m_full.clear();
        for (Block& block : m_withRoom) block.clear();
    }

    // Copies the elements, and gives what makes them again what they are now, each in its place.
    std::function<void()> Keep() {
        std::vector<std::pair<const T*, Block>> copies;
        for (const auto* blocks : {&m_full, &m_withRoom})
            for (const Block& block : *blocks) copies.emplace_back(block.data(), block);
        return [this, copies = std::move(copies), capacity = m_capacity] {
            std::vector<Block> blocks = std::exchange(m_full, {});
            std::ranges::move(std::exchange(m_withRoom, {}), std::back_inserter(blocks));
            for (const auto& [place, elements] : copies) {
                Block& block = *std::ranges::find(blocks, place, [](const Block& b) { return b.data(); });
                block.assign(elements.begin(), elements.end());
                (block.size() == block.capacity() ? m_full : m_withRoom).push_back(std::move(block));
            }
            m_capacity = capacity;
        };
    }

    // Calls visit(first, count) with the elements of each block that were handed out, in that order.
    template <typename Visit>
    void ForEachBlock(Visit visit) const {
        for (const auto* blocks : {&m_full, &m_withRoom}) {
            // The blocks only keep the elements: those who have one may change it.
            for (const Block& block : *blocks) visit(const_cast<T*>(block.data()), block.size());
        }
    }

private:
    // Doubles what there is, from little on; but in a large surface room that stays empty would be a waste.
    std::size_t NextCapacity() const {
        return std::max({std::size_t{64}, std::min(m_capacity, std::size_t{16384}), m_capacity / 16});
    }

    // Never grows beyond the capacity it starts with.
    using Block = std::vector<T, c_LargeAllocator<T>>;

    void Add(std::size_t capacity) {
        m_withRoom.emplace_back().reserve(capacity);
        m_capacity += capacity;
    }

    std::size_t m_capacity = 0;
    std::vector<Block> m_full;
    std::vector<Block> m_withRoom;
};

// Hands out the vertices and edges of a surface and takes them back. Their addresses stay good for as long
// as the pools live, so edges and callers keep plain pointers.
class c_cdtPools {
public:
    // The vertex holds whatever it held before.
    c_Point25d* AllocVertex();
    void FreeVertex(c_Point25d* vertex);

    // The first half of a new edge, without flags; the caller sets both origins.
    c_cdtEdge* AllocEdgePair();
    void FreeEdgePair(c_cdtEdge* either);

    // Makes room at once for the edges of so many more points.
    void ReserveEdges(std::size_t points);

    // Takes back all edges or all vertices, whoever still refers to them.
    void ResetEdges();
    void ResetVertices();

    // See c_cdtBlocks.
    std::function<void()> Keep();

    // Calls visit(first, count) for every run of vertices in use that lie one after the other, in the order
    // in which they were handed out.
    template <typename Visit>
    void ForEachVertexRun(Visit visit) const {
        m_vertices.ForEachBlock([&](c_Point25d* vertex, std::size_t count) {
            c_Point25d* const end = vertex + count;
            const auto isDeleted = [](const c_Point25d& v) { return v.z == CDT_DELETED_Z; };
            while ((vertex = std::find_if_not(vertex, end, isDeleted)) != end) {
                c_Point25d* const runEnd = std::find_if(vertex, end, isDeleted);
                visit(vertex, static_cast<std::size_t>(runEnd - vertex));
                vertex = runEnd;
            }
        });
    }

    // Calls visit(edge) with the first half of every edge in use, or of a sample: every step-th.
    template <typename Visit>
    void ForEachEdge(Visit visit, std::size_t step = 1) const {
        m_edges.ForEachBlock([&](Pair* pairs, std::size_t count) {
            for (std::size_t i = 0; i < count; i += step) {
                if (pairs[i].half[0].org) visit(&pairs[i].half[0]);
            }
        });
    }

private:
    struct alignas(64) Pair {
        c_cdtEdge half[2];
    };

    c_cdtBlocks<c_Point25d> m_vertices;
    c_cdtBlocks<Pair> m_edges;
    // The one freed last is handed out first: it is still in the cache.
    std::vector<c_Point25d*> m_freeVertices;
    std::vector<c_cdtEdge*> m_freeEdges;
};

}  // namespace cdt
