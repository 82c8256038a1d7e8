#pragma once

#include "platform/os/Record.h"

#include <utility>

// A set of pairs of numbers, in the order in which they were set.
class c_FlagList : public std::vector<std::pair<std::uint32_t, std::uint32_t>> {
public:
    bool HasFlag(std::uint32_t first, std::uint32_t second) const;
    void SetFlag(std::uint32_t first, std::uint32_t second, bool on);
    // All pairs of the other list, also those that this one has.
    void Append(const c_FlagList& other);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
