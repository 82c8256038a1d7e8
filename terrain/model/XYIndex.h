#pragma once

#include "terrain/model/SlotTable.h"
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
    struct Entry {
        double x = 0;
        double y = 0;
        c_RuTrTockaId id{};
        bool isTaken = false;

        bool IsTaken() const { return isTaken; }
        std::uint64_t Hash() const;
    };

    const Entry* EntryAt(double x, double y) const;

    SlotTable<Entry> m_entries;
};
