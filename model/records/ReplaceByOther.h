#pragma once

#include "platform/os/Record.h"

// Puts a value in the place of another. False when both would be saved alike, which is no change.
template <typename Value>
bool ReplaceByOther(Value& stored, const Value& value) {
    RecordWriter before, now;
    stored.Save(before);
    value.Save(now);
    stored = value;
    return before.Data() != now.Data();
}
