/*
 * Looks up values by key and moves them to and from a record, as a count followed by key and value
 * in turn. Load merges into what the map already holds.
 */
#include "model/values/DataValueMap.h"

#include "model/records/FileVersion.h"
#include "platform/os/Record.h"

namespace {

// The keys that the very first files used for something else.
bool IsRetired(ValueId key) {
    return !LoadingHas(FileVersion::RenumberedSettings) && key.number >= 1000 && key.number <= 1100;
}

}  // namespace

const c_RuMnDataVal* c_RuMnDataValMap::Lookup(ValueId key) const {
    const auto found = m_values.find(key);
    return found == m_values.end() ? nullptr : &found->second;
}

bool c_RuMnDataValMap::Save(RecordWriter& out) const {
    bool saved = true;
    out.List(m_values, [&](const auto& entry) {
        out.UInt32(entry.first.number);
        // The value's Save stands first, so that a failure doesn't stop later values from being
        // written.
        saved = entry.second.Save(out) && saved;
    });
    return saved;
}

bool c_RuMnDataValMap::Load(RecordReader& in) {
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, sizeof(ValueId))) return false;
    for (std::int32_t i = 0; i < count; ++i) {
        const ValueId key(in.UInt32());
        c_RuMnDataVal value;
        // Retired keys have their value read too, because the next entry begins behind it.
        if (!value.Load(in)) return false;
        if (!IsRetired(key)) SetAt(key, std::move(value));
    }
    return in.Ok();
}
