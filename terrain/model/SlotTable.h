#pragma once

#include "terrain/cdt/LargeMemory.h"

#include <bit>
#include <cstdint>
#include <utility>
#include <vector>

// A hash table in one array. A road that is moved enters and removes many thousand points all over a large
// survey, and each allocation and each step to another part of the memory counts.
//
// An Entry has `Hash()`, which several may share, and `IsTaken()`, which is false only as it is made by
// default. Pointers to entries are good until the next change.
template <typename Entry>
class SlotTable {
public:
    // One of the entries with that hash of which `matches` holds; null when there is none.
    template <typename Matches>
    const Entry* Find(std::uint64_t hash, Matches matches) const {
        for (std::size_t slot = OwnSlotOf(hash); m_slots[slot].IsTaken(); slot = After(slot))
            if (matches(m_slots[slot])) return &m_slots[slot];
        return nullptr;
    }

    void Add(const Entry& entry) {
        if (3 * ++m_count > 2 * m_slots.size())
            for (const Entry& old : std::exchange(m_slots, Slots(2 * m_slots.size())))
                if (old.IsTaken()) Place(old);
        Place(entry);
    }

    // What Find gave; false for null.
    bool Remove(const Entry* entry) {
        if (!entry) return false;
        std::size_t slot = entry - m_slots.data();
        m_slots[slot] = {};
        --m_count;
        // Those that had to go past it look for their slots again.
        for (slot = After(slot); m_slots[slot].IsTaken(); slot = After(slot))
            Place(std::exchange(m_slots[slot], {}));
        return true;
    }

    template <typename Visit>
    void ForEach(Visit visit) const {
        for (const Entry& entry : m_slots)
            if (entry.IsTaken()) visit(entry);
    }

private:
    using Slots = std::vector<Entry, cdt::c_LargeAllocator<Entry>>;

    // The product spreads hashes that follow one another over the whole table.
    std::size_t OwnSlotOf(std::uint64_t hash) const {
        return hash * 0x9E3779B97F4A7C15u >> (64 - std::countr_zero(m_slots.size()));
    }
    std::size_t After(std::size_t slot) const { return (slot + 1) & (m_slots.size() - 1); }
    // In its own slot, or in the first free one after it.
    void Place(const Entry& entry) {
        std::size_t slot = OwnSlotOf(entry.Hash());
        while (m_slots[slot].IsTaken()) slot = After(slot);
        m_slots[slot] = entry;
    }

    Slots m_slots = Slots(8);  // a power of two, and never full
    std::size_t m_count = 0;
};
