#pragma once

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <ranges>
#include <vector>

// The members of a group, by id and in the order in which they were added. A survey's group has millions of
// points, and they are removed one at a time: so a removed member is only struck out, and the rest closes up
// when the list is next asked for as a whole.
//
// Ids is a vector of ids. Members are mostly added as their ids are issued, which makes a binary search do.
// Another list is searched from its start, or if it is long, through an order of its own.
template <typename Ids>
class MemberList {
public:
    using Id = typename Ids::value_type;

    // An id that names nothing isn't listed.
    void Add(const Id& id) {
        if (id.value <= 0) return;
        m_ascending = m_ascending && (m_ids.empty() || std::abs(m_ids.back().value) <= id.value);
        const bool isGreatest = !m_byId.empty() && std::abs(m_ids[m_byId.back()].value) <= id.value;
        if (isGreatest)
            m_byId.push_back(static_cast<std::uint32_t>(m_ids.size()));
        else
            m_byId.clear();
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
        if (m_struckOut > 0) std::erase_if(m_ids, [](const Id& id) { return id.value < 0; }), m_byId.clear();
        m_struckOut = 0;
        return m_ids;
    }

private:
    // The index of the first occurrence that isn't struck out; the number of entries when there is none.
    std::size_t Find(const Id& id) const {
        constexpr std::size_t LongList = 1000;
        if (id.value <= 0) return m_ids.size();
        if (m_ascending) return FindIn(std::views::iota(std::size_t(0), m_ids.size()), id);
        if (m_ids.size() < LongList) return std::ranges::find(m_ids, id) - m_ids.begin();
        if (m_byId.empty()) {
            m_byId.resize(m_ids.size());
            std::iota(m_byId.begin(), m_byId.end(), 0);
            std::ranges::stable_sort(m_byId, {}, [&](std::size_t i) { return std::abs(m_ids[i].value); });
        }
        return FindIn(m_byId, id);
    }
    // The indices come in the order of the ids.
    template <typename Indices>
    std::size_t FindIn(const Indices& indices, const Id& id) const {
        const auto idAt = [&](std::size_t i) { return std::abs(m_ids[i].value); };
        auto place = std::ranges::lower_bound(indices, id.value, {}, idAt);
        while (place != indices.end() && m_ids[*place].value == -id.value) ++place;
        return place != indices.end() && m_ids[*place] == id ? *place : m_ids.size();
    }

    mutable Ids m_ids;  // a struck-out id is negative
    mutable std::vector<std::uint32_t> m_byId;  // their indices, while a long list needs them
    mutable std::size_t m_struckOut = 0;
    bool m_ascending = true;
};
