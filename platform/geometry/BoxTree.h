#pragma once

#include "platform/geometry/Points.h"

#include <bit>

// Finds out of many things those near a place without asking each: a binary tree of boxes over a list in its
// order. It suits pieces of a path, whose neighbours in the list lie near each other.
class BoxTree {
public:
    template <class Thing, class BoxOf>
    BoxTree(const std::vector<Thing>& things, BoxOf boxOf)
        : m_leaves(std::bit_ceil(things.size() + 1)), m_boxes(2 * m_leaves) {
        for (std::size_t i = 0; i < things.size(); ++i) m_boxes[m_leaves + i] = boxOf(things[i]);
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

    // Calls `visit(i, j)` for each thing i here and j there whose boxes meet.
    template <class Visit>
    void forEachPair(const BoxTree& other, Visit visit) const {
        visitPairs(1, other, 1, visit);
    }

private:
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
