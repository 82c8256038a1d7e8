#pragma once

#include <algorithm>
#include <cstdlib>

// The members of a group, by id and in the order in which they were added. A survey's group has millions of
// points, and they are removed one at a time: so a removed member is only struck out, and the rest closes up
// when the list is next asked for as a whole.
//
// Ids is a vector of ids. Members are mostly added as their ids are issued, which makes a binary search do;
// otherwise the list is searched from its start.
template <typename Ids>
class MemberList {
public:
    using Id = typename Ids::value_type;

    // An id that names nothing isn't listed.
    void Add(const Id& id) {
        if (id.value <= 0) return;
        m_ascending = m_ascending && (m_ids.empty() || std::abs(m_ids.back().value) <= id.value);
        m_ids.push_back(id);
    }

    bool Contains(const Id& id) const { return Find(id) < m_ids.size(); }

    // Strikes out the first occurrence; false when the id isn't listed.
    bool Remove(const Id& id) {
        const std::size_t index = Find(id);
        if (index == m_ids.size()) return false;
        m_ids[index].value = -id.value;
        ++m_struckOut;
        return true;
    }

    void Clear() { *this = {}; }

    std::size_t Size() const { return m_ids.size() - m_struckOut; }
    // Good until the next change.
    const Ids& All() const {
        if (m_struckOut > 0) std::erase_if(m_ids, [](const Id& id) { return id.value < 0; });
        m_struckOut = 0;
        return m_ids;
    }

private:
    // The index of the first occurrence that isn't struck out; the number of entries when there is none.
    std::size_t Find(const Id& id) const {
        auto place = m_ids.begin();
        if (id.value <= 0) {
            place = m_ids.end();
        } else if (m_ascending) {
            place = std::lower_bound(m_ids.begin(), m_ids.end(), id.value, [](const Id& member, int value) {
                return std::abs(member.value) < value;
            });
            while (place != m_ids.end() && place->value == -id.value) ++place;
            if (place != m_ids.end() && *place != id) place = m_ids.end();
        } else {
            place = std::find(m_ids.begin(), m_ids.end(), id);
        }
        return static_cast<std::size_t>(place - m_ids.begin());
    }

    mutable Ids m_ids;  // a struck-out id is negative
    mutable std::size_t m_struckOut = 0;
    bool m_ascending = true;
};
