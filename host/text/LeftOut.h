#pragma once

#include <algorithm>
#include <vector>

// What an import has left out: for each reason how many there were, and the first of them, by which the user
// finds it.
//
//     leftOut.Add(Text::NotOnTheAxis, name);
//     for (const auto& [reason, count, first] : leftOut) Print(reason, count, first);
template <typename Reason, typename First>
class LeftOut {
public:
    struct Entry {
        Reason reason;
        long count;
        First first;
    };

    void Add(Reason reason, const First& one) {
        const auto entry = std::ranges::find(m_entries, reason, &Entry::reason);
        if (entry == m_entries.end())
            m_entries.push_back({reason, 1, one});
        else
            ++entry->count;
    }

    // In the order in which the reasons came up.
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

private:
    std::vector<Entry> m_entries;
};
