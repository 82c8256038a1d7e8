#pragma once

#include "platform/os/Record.h"

// While it stands, records are written only to be compared with others. They leave out all that a calculation
// writes into, since that takes place whenever somebody looks at an object. Who changes there what the user
// has made marks the object as modified.
class ComparingScope {
public:
    ComparingScope();
    ~ComparingScope();
    ComparingScope(const ComparingScope&) = delete;
    ComparingScope& operator=(const ComparingScope&) = delete;

private:
    bool m_before;
};

bool IsComparing();

// Puts a value in the place of another. False when both would be saved alike, which is no change.
template <typename Value>
bool ReplaceByOther(Value& stored, const Value& value) {
    RecordWriter before, now;
    stored.Save(before);
    value.Save(now);
    stored = value;
    return before.Data() != now.Data();
}
