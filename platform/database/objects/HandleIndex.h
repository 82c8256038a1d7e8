#pragma once

#include "platform/database/objects/ObjectId.h"

#include <unordered_map>
#include <vector>

// Finds an object's slot by its handle. Handles mostly follow one another, so that a list does for them; a
// damaged or a strange file may hold any.
class HandleIndex {
public:
    static constexpr std::uint32_t None = 0xFFFFFFFF;

    std::uint32_t at(AcDbHandle handle) const {
        if (handle < m_near.size() && m_near[handle] != None) return m_near[handle];
        const auto found = m_far.find(handle);
        return found == m_far.end() ? None : found->second;
    }

    void put(AcDbHandle handle, std::uint32_t slot) {
        // Slots are numbered from 0, so that the list is never much longer than there are objects. Redrawing
        // uses the slots again with ever higher handles, and the list soon stops growing.
        if (handle > 4 * std::uint64_t(slot) + 4096) {
            m_far[handle] = slot;
            return;
        }
        if (handle >= m_near.size()) m_near.resize(handle + 1, None);
        m_near[handle] = slot;
    }

    void remove(AcDbHandle handle) {
        if (handle < m_near.size()) m_near[handle] = None;
        m_far.erase(handle);
    }

private:
    std::vector<std::uint32_t> m_near;
    std::unordered_map<AcDbHandle, std::uint32_t> m_far;
};
