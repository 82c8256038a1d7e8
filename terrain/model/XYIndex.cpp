#include "terrain/model/XYIndex.h"

#include <bit>
#include <utility>

bool c_RuTrXYIndex::Find(double x, double y, c_RuTrTockaId& id) const {
    const Slot& slot = m_slots[SlotOf(x, y)];
    if (slot.isTaken) id = slot.id;
    return slot.isTaken;
}

bool c_RuTrXYIndex::Add(double x, double y, const c_RuTrTockaId& id) {
    Slot& slot = m_slots[SlotOf(x, y)];
    if (slot.isTaken) return false;
    slot = {x, y, id, true};
    if (3 * ++m_count > 2 * m_slots.size()) Grow();
    return true;
}

bool c_RuTrXYIndex::Remove(double x, double y) {
    std::size_t slot = SlotOf(x, y);
    if (!m_slots[slot].isTaken) return false;
    m_slots[slot] = {};
    --m_count;
    // Those that had to go past it look for their slots again.
    for (slot = After(slot); m_slots[slot].isTaken; slot = After(slot)) {
        const Slot moved = std::exchange(m_slots[slot], {});
        m_slots[SlotOf(moved.x, moved.y)] = moved;
    }
    return true;
}

// Coordinates on a grid differ in few bits, all of them high ones: the products spread them over the whole
// number. Adding 0 makes the two zeros one.
std::size_t c_RuTrXYIndex::OwnSlotOf(double x, double y) const {
    std::uint64_t hash = std::bit_cast<std::uint64_t>(x + 0.0) * 0x9E3779B97F4A7C15u;
    hash = (hash ^ hash >> 32 ^ std::bit_cast<std::uint64_t>(y + 0.0)) * 0xC2B2AE3D27D4EB4Fu;
    hash = (hash ^ hash >> 32) * 0x9E3779B97F4A7C15u;
    return hash >> (64 - std::countr_zero(m_slots.size()));
}

std::size_t c_RuTrXYIndex::SlotOf(double x, double y) const {
    std::size_t slot = OwnSlotOf(x, y);
    while (m_slots[slot].isTaken && !(m_slots[slot].x == x && m_slots[slot].y == y)) slot = After(slot);
    return slot;
}

void c_RuTrXYIndex::Grow() {
    for (const Slot& slot : std::exchange(m_slots, std::vector<Slot>(2 * m_slots.size())))
        if (slot.isTaken) m_slots[SlotOf(slot.x, slot.y)] = slot;
}
