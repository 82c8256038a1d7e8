#pragma once

#include "model/values/DataValue.h"

#include <map>

// Values by key. They are saved in the order of their keys.
class c_RuMnDataValMap {
public:
    // Null for a key that it lacks.
    const c_RuMnDataVal* Lookup(ValueId key) const;
    // Replaces what the key held.
    void SetAt(ValueId key, c_RuMnDataVal value) { m_values.insert_or_assign(key, std::move(value)); }
    void RemoveAll() { m_values.clear(); }
    std::size_t GetCount() const { return m_values.size(); }

    bool operator==(const c_RuMnDataValMap&) const = default;
    bool Save(RecordWriter& out) const;
    // Keeps the values of the keys that the record lacks.
    bool Load(RecordReader& in);

private:
    std::map<ValueId, c_RuMnDataVal> m_values;
};
