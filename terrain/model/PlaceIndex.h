#pragma once

#include "platform/geometry/BoxTree.h"

#include <span>

// The order, by index, in which places near each other mostly follow one another. Equal places keep theirs.
std::vector<std::uint32_t> OrderByPlace(const AcGePoint2dArray& places);

// Finds records of a surface by where they lie, without asking all of them. An Item has `Box()`, which isn't
// empty.
template <typename Item>
class PlaceIndex {
public:
    explicit PlaceIndex(const std::vector<Item>& items)
        : m_entries(ByPlace(items)),
          m_tree((items.size() + GroupSize - 1) / GroupSize, [&](std::size_t group) {
              AcGeBoundBlock2d box;
              for (const Entry& entry : Group(group)) box.extend(entry.item.Box());
              return box;
          }) {}

    // All whose boxes meet the `box` of one of the areas and of which `isWanted(area, item)` holds, in the
    // order in which they were given.
    template <typename Area, typename IsWanted>
    std::vector<Item> FindNear(const std::vector<Area>& areas, IsWanted isWanted) const {
        std::vector<const Entry*> found;
        for (const Area& area : areas) {
            m_tree.anyNear(area.box, [&](std::size_t group) {
                for (const Entry& entry : Group(group))
                    if (!entry.item.Box().isDisjoint(area.box) && isWanted(area, entry.item))
                        found.push_back(&entry);
                return false;
            });
        }
        std::ranges::sort(found, {}, &Entry::index);
        found.erase(std::unique(found.begin(), found.end()), found.end());
        std::vector<Item> items;
        for (const Entry* entry : found) items.push_back(entry->item);
        return items;
    }

private:
    // Neighbours share a box, which saves most of the tree's memory.
    static constexpr std::size_t GroupSize = 8;

    struct Entry {
        Item item;
        std::uint32_t index;  // as it was given
    };

    static std::vector<Entry> ByPlace(const std::vector<Item>& items) {
        AcGePoint2dArray corners;
        corners.reserve(items.size());
        for (const Item& item : items) corners.push_back(item.Box().minPoint());
        std::vector<Entry> entries;
        entries.reserve(items.size());
        for (const std::uint32_t i : OrderByPlace(corners)) entries.push_back({items[i], i});
        return entries;
    }
    std::span<const Entry> Group(std::size_t group) const {
        const std::size_t first = group * GroupSize;
        return std::span(m_entries).subspan(first, std::min(GroupSize, m_entries.size() - first));
    }

    std::vector<Entry> m_entries;
    BoxTree m_tree;
};
