#include "terrain/model/XYIndex.h"

bool c_RuTrXYIndex::Find(double x, double y, c_RuTrTockaId& id) const {
    const Entry* const entry = EntryAt(x, y);
    if (entry) id = entry->id;
    return entry != nullptr;
}

bool c_RuTrXYIndex::Add(double x, double y, const c_RuTrTockaId& id) {
    if (EntryAt(x, y)) return false;
    m_entries.Add({x, y, id, true});
    return true;
}

bool c_RuTrXYIndex::Remove(double x, double y) {
    return m_entries.Remove(EntryAt(x, y));
}

auto c_RuTrXYIndex::EntryAt(double x, double y) const -> const Entry* {
    return m_entries.Find(Entry{x, y}.Hash(),
                          [&](const Entry& entry) { return entry.x == x && entry.y == y; });
}

// Coordinates on a grid differ in few bits, all of them high ones: the products spread them over the whole
// number. Adding 0 makes the two zeros one.
std::uint64_t c_RuTrXYIndex::Entry::Hash() const {
    std::uint64_t hash = std::bit_cast<std::uint64_t>(x + 0.0) * 0x9E3779B97F4A7C15u;
    hash = (hash ^ hash >> 32 ^ std::bit_cast<std::uint64_t>(y + 0.0)) * 0xC2B2AE3D27D4EB4Fu;
    return hash ^ hash >> 32;
}
