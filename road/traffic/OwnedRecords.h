#pragma once

#include "platform/os/Record.h"

#include <memory>

// A count and the records of items that a list owns.

template <typename Item>
bool SaveOwnedRecords(RecordWriter& out, const std::vector<std::unique_ptr<Item>>& items) {
    bool saved = true;
    out.List(items, [&](const auto& item) { saved = item->Save(out) && saved; });
    return saved;
}

// Replaces the items. Each is made from the arguments and then read.
template <typename Item, typename... Arguments>
bool LoadOwnedRecords(RecordReader& in, std::vector<std::unique_ptr<Item>>& items,
                      const Arguments&... arguments) {
    constexpr std::size_t LeastSize = 2 * sizeof(std::uint32_t);  // that of a sign without a path
    return in.List(items, LeastSize, [&] {
        auto item = std::make_unique<Item>(arguments...);
        if (!item->Load(in)) in.Fail();
        return item;
    });
}
