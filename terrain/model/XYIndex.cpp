#include "terrain/model/XYIndex.h"

#include <bit>

bool c_RuTrXYIndex::Find(double x, double y, c_RuTrTockaId& id) const {
    const auto found = m_points.find({x, y});
    if (found == m_points.end()) return false;
    id = found->second;
    return true;
}

bool c_RuTrXYIndex::Add(double x, double y, const c_RuTrTockaId& id) {
    return m_points.try_emplace({x, y}, id).second;
}

bool c_RuTrXYIndex::Remove(double x, double y) {
    return m_points.erase({x, y}) > 0;
}

// Coordinates on a grid differ in few bits, all of them high ones: the products spread them over the whole
// number. Adding 0 makes the two zeros one.
std::size_t c_RuTrXYIndex::Hash::operator()(const Position& position) const {
    std::uint64_t hash = std::bit_cast<std::uint64_t>(position.x + 0.0) * 0x9E3779B97F4A7C15u;
    hash = (hash ^ hash >> 32 ^ std::bit_cast<std::uint64_t>(position.y + 0.0)) * 0xC2B2AE3D27D4EB4Fu;
    return hash ^ hash >> 29;
}
