#pragma once

#include "platform/geometry/Points.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <optional>

// Finds out of many things those near a place without asking each: a binary tree of boxes over a list in its
// order. It suits pieces of a path, whose neighbours in the list lie near each other.
class BoxTree {
public:
    // `boxOf(i)` gives the box of each thing.
    template <class BoxOf>
    BoxTree(std::size_t count, BoxOf boxOf)
        : m_leaves(std::bit_ceil(std::max<std::size_t>(count, 1))), m_boxes(2 * m_leaves) {
        for (std::size_t i = 0; i < count; ++i) m_boxes[m_leaves + i] = boxOf(i);
        for (std::size_t node = m_leaves - 1; node > 0; --node) {
            m_boxes[node] = m_boxes[2 * node];
            m_boxes[node].extend(m_boxes[2 * node + 1]);
        }
    }

    // Whether `test(i)` holds for any thing whose box meets the block.
    template <class Test>
    bool anyNear(const AcGeBoundBlock2d& block, Test test, std::size_t node = 1) const {
        if (m_boxes[node].isDisjoint(block)) return false;
        if (node >= m_leaves) return test(node - m_leaves);
        return anyNear(block, test, 2 * node) || anyNear(block, test, 2 * node + 1);
    }

    // Finds the thing with the least `distanceOf(i)`, which is no less than the distance from p to its box.
    // Only things that may be nearer than those asked before are asked; of equal ones the first counts.
    template <class DistanceOf>
    std::optional<std::size_t> nearest(const AcGePoint2d& p, DistanceOf distanceOf) const {
        Nearest best;
        visitNearest(p, 1, distanceOf, best);
        return std::isfinite(best.distance) ? std::optional(best.index) : std::nullopt;
    }

    // Calls `visit(i, j)` for each thing i here and j there whose boxes meet.
    template <class Visit>
    void forEachPair(const BoxTree& other, Visit visit) const {
        visitPairs(1, other, 1, visit);
    }

private:
    struct Nearest {
        double distance = INFINITY;
        std::size_t index = SIZE_MAX;
    };

    template <class DistanceOf>
    void visitNearest(const AcGePoint2d& p, std::size_t node, DistanceOf& distanceOf, Nearest& best) const {
        // Rounding must not hide a thing that is just as near.
        if (m_boxes[node].isEmpty() || m_boxes[node].distanceTo(p) > best.distance + 1e-9) return;
        if (node >= m_leaves) {
            const Nearest found{distanceOf(node - m_leaves), node - m_leaves};
            if (found.distance < best.distance ||
                (found.distance == best.distance && found.index < best.index))
                best = found;
            return;
        }
        const std::size_t near =
            2 * node + (m_boxes[2 * node + 1].distanceTo(p) < m_boxes[2 * node].distanceTo(p));
        visitNearest(p, near, distanceOf, best);
        visitNearest(p, near ^ 1, distanceOf, best);
    }

    template <class Visit>
    void visitPairs(std::size_t node, const BoxTree& other, std::size_t otherNode, Visit& visit) const {
        if (m_boxes[node].isDisjoint(other.m_boxes[otherNode])) return;
        const bool isLeaf = node >= m_leaves;
        const bool isOtherLeaf = otherNode >= other.m_leaves;
        if (isLeaf && isOtherLeaf) return visit(node - m_leaves, otherNode - other.m_leaves);
        if (isOtherLeaf || (!isLeaf && node <= otherNode)) {
            visitPairs(2 * node, other, otherNode, visit);
            visitPairs(2 * node + 1, other, otherNode, visit);
        } else {
            visitPairs(node, other, 2 * otherNode, visit);
            visitPairs(node, other, 2 * otherNode + 1, visit);
        }
    }

    std::size_t m_leaves;
    std::vector<AcGeBoundBlock2d> m_boxes;  // the children of node n are 2n and 2n + 1
};
