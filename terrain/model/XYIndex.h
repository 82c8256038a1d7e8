#pragma once

#include "terrain/model/TerrainIds.h"

// Finds the point of a surface that stands at a plan position, in the same time however many there are. Two
// positions are one when their coordinates are equal.
class c_RuTrXYIndex {
public:
    // False, with `id` as it was, when no point stands there.
    bool Find(double x, double y, c_RuTrTockaId& id) const;
    // False when the place is taken: the first point keeps it.
    bool Add(double x, double y, const c_RuTrTockaId& id);
    // False when nothing was there.
    bool Remove(double x, double y);
    void Clear() { *this = {}; }

private:
    // One array, since a road that is moved asks for many thousand places all over a large survey, and each step to
    // another part of the memory counts. A point lies in its own slot or in the first free one after it.
    struct Slot {
        double x = 0;
        double y = 0;
        c_RuTrTockaId id;
        bool isTaken = false;
    };

    std::size_t OwnSlotOf(double x, double y) const;
    // The one that holds the place, or the free one that would.
    std::size_t SlotOf(double x, double y) const;
    std::size_t After(std::size_t slot) const { return (slot + 1) & (m_slots.size() - 1); }
    void Grow();

    std::vector<Slot> m_slots = std::vector<Slot>(8);  // a power of two, and never full
    std::size_t m_count = 0;
};
