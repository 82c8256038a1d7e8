/*
 * Removes entries from ordered lists of data types, and stores the lists as a count followed by
 * the numbers.
 */
#include "model/values/DataType.h"

#include "platform/os/Record.h"

#include <algorithm>

namespace {

// The count has 16 bits; this one says that one of 32 follows.
constexpr std::uint16_t LongCount = 0xFFFF;

}  // namespace

void c_DataDescArray::RemoveType(DataType type) {
    if (const auto found = std::ranges::find(*this, type); found != end()) erase(found);
}

void c_DataDescArray::RemoveTypes(const c_DataDescArray& types) {
    // Erasing from the list that the loop runs over would invalidate its iterators.
    if (&types == this) return clear();
    for (const DataType type : types) RemoveType(type);
}

bool c_DataDescArray::Save(RecordWriter& out) const {
    // 65534 entries still fit the short count; from 65535 on, the marker is written and the real
    // count follows in 32 bits.
    out.UInt16(static_cast<std::uint16_t>(std::min<std::size_t>(size(), LongCount)));
    if (size() >= LongCount) out.UInt32(static_cast<std::uint32_t>(size()));
    for (const DataType type : *this) out.UInt32(static_cast<std::uint32_t>(type));
    return true;
}

bool c_DataDescArray::Load(RecordReader& in) {
    std::uint32_t count = in.UInt16();
    if (count == LongCount) count = in.UInt32();
    return in.Records(*this, count, sizeof(DataType), [&] { return static_cast<DataType>(in.UInt32()); });
}
