#pragma once

#include "platform/os/Record.h"

// A count and the records of values that have a Save and a Load of their own.

template <typename Container>
bool SaveRecords(RecordWriter& out, const Container& list) {
    bool saved = true;
    out.List(list, [&](const auto& one) { saved = one.Save(out) && saved; });
    return saved;
}

// The list grows as it is read, so a damaged count costs no memory. What was read before a failure stays.
template <typename Container>
bool AppendRecords(RecordReader& in, Container& list) {
    const std::int32_t count = in.Int32();
    if (!in.HasRoomFor(count, 1)) return false;
    for (std::int32_t i = 0; i < count; ++i) {
        typename Container::value_type one;
        if (!one.Load(in)) return false;
        list.push_back(std::move(one));
    }
    return in.Ok();
}

template <typename Container>
bool LoadRecords(RecordReader& in, Container& list) {
    list.clear();
    return AppendRecords(in, list);
}
