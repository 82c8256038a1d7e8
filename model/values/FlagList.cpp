/*
 * Keeps pairs of numbers in a plain vector, searched from the front. SetFlag adds no duplicates,
 * but Append can, and switching a flag off removes all its copies.
 */
#include "model/values/FlagList.h"

#include <algorithm>

bool c_FlagList::HasFlag(std::uint32_t first, std::uint32_t second) const {
    return std::ranges::find(*this, value_type(first, second)) != end();
}

void c_FlagList::SetFlag(std::uint32_t first, std::uint32_t second, bool on) {
    if (!on)
        std::erase(*this, value_type(first, second));
    else if (!HasFlag(first, second))
        emplace_back(first, second);
}

void c_FlagList::Append(const c_FlagList& other) {
    // The count is taken beforehand, so a list appended to itself is doubled once instead of
    // growing without end.
    for (std::size_t i = 0, count = other.size(); i < count; ++i) push_back(other[i]);
}

bool c_FlagList::Save(RecordWriter& out) const {
    out.List(*this, [&](const value_type& flag) {
        out.UInt32(flag.first);
        out.UInt32(flag.second);
    });
    return true;
}

bool c_FlagList::Load(RecordReader& in) {
    return in.List(*this, 2 * sizeof(std::uint32_t), [&] { return value_type{in.UInt32(), in.UInt32()}; });
}
