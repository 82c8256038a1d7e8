#pragma once

#include "terrain/model/SlotTable.h"
#include "terrain/model/TerrainIds.h"

// Finds the point that stands at a plan position, in the same time however many there are. Two positions are
// one when their coordinates are equal.
//
// It holds only the points' ids, and asks `stands(id)` whether the point stands at the position.
class c_RuTrXYIndex {
public:
    // 0 when no point stands there.
    template <typename Stands>
    c_RuTrTockaId Find(double x, double y, Stands stands) const {
        const Entry* const entry = EntryAt(x, y, stands);
        return entry ? entry->id : c_RuTrTockaId();
    }
    // Of several at a place, Find gives any.
    void Add(double x, double y, const c_RuTrTockaId& id) { m_entries.Add({HashOf(x, y), id}); }
    // False when nothing was there.
    template <typename Stands>
    bool Remove(double x, double y, Stands stands) {
        return m_entries.Remove(EntryAt(x, y, stands));
    }
    void Clear() { *this = {}; }

    template <typename Visit>
    void ForEach(Visit visit) const {
        m_entries.ForEach([&](const Entry& entry) { visit(entry.id); });
    }

private:
    struct Entry {
        std::uint32_t hash = 0;
        c_RuTrTockaId id{};

        bool IsTaken() const { return bool(id); }
        std::uint64_t Hash() const { return hash; }
    };

    template <typename Stands>
    const Entry* EntryAt(double x, double y, Stands stands) const {
        const std::uint32_t hash = HashOf(x, y);
        return m_entries.Find(hash,
                              [&](const Entry& entry) { return entry.hash == hash && stands(entry.id); });
    }
    static std::uint32_t HashOf(double x, double y);

    SlotTable<Entry> m_entries;
};
