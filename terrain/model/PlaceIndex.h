#pragma once

#include "platform/geometry/BoxTree.h"

#include <span>

// The order, by index, in which places near each other mostly follow one another. Equal places keep theirs.
std::vector<std::size_t> OrderByPlace(const AcGePoint2dArray& places);

// Finds records of a surface by where they lie, without asking all of them.
template <typename Id>
class PlaceIndex {
public:
    // With a box for each id, none of them empty.
    PlaceIndex(std::vector<Id> ids, const std::vector<AcGeBoundBlock2d>& boxes)
        : m_ids(std::move(ids)),
          m_order(OrderByPlace(CornersOf(boxes))),
          m_tree((m_ids.size() + GroupSize - 1) / GroupSize, [&](std::size_t group) {
              AcGeBoundBlock2d box;
              for (const std::size_t i : Group(group)) box.extend(boxes[i]);
              return box;
          }) {}

    // All whose boxes meet one of the blocks, and some beside them, in the order in which they were given.
    std::vector<Id> FindNear(std::span<const AcGeBoundBlock2d> blocks) const {
        std::vector<std::size_t> groups;
        for (const AcGeBoundBlock2d& block : blocks) {
            m_tree.anyNear(block, [&](std::size_t group) {
                groups.push_back(group);
                return false;
            });
        }
        std::sort(groups.begin(), groups.end());
        groups.erase(std::unique(groups.begin(), groups.end()), groups.end());

        std::vector<std::size_t> found;
        for (const std::size_t group : groups)
            found.insert(found.end(), Group(group).begin(), Group(group).end());
        std::sort(found.begin(), found.end());
        std::vector<Id> ids;
        for (const std::size_t i : found) ids.push_back(m_ids[i]);
        return ids;
    }

private:
    // Neighbours share a box, which saves most of the tree's memory.
    static constexpr std::size_t GroupSize = 8;

    std::span<const std::size_t> Group(std::size_t group) const {
        const std::size_t first = group * GroupSize;
        return std::span(m_order).subspan(first, std::min(GroupSize, m_order.size() - first));
    }
    static AcGePoint2dArray CornersOf(const std::vector<AcGeBoundBlock2d>& boxes) {
        AcGePoint2dArray corners;
        corners.reserve(boxes.size());
        for (const AcGeBoundBlock2d& box : boxes) corners.push_back(box.minPoint());
        return corners;
    }

    std::vector<Id> m_ids;
    std::vector<std::size_t> m_order;
    BoxTree m_tree;
};
