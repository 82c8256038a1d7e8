/*
 * Wraps the number that names an object so that it can be ordered, hashed and stored as 32 bits,
 * and converts from a plain number only when asked to.
 */
#pragma once

#include "model/records/FileVersion.h"
#include "platform/os/Record.h"

#include <compare>
#include <functional>

// Names an object of the current workspace; 0 is none.
class c_RuMnBaseObjectId {
public:
    constexpr c_RuMnBaseObjectId() = default;
    constexpr explicit c_RuMnBaseObjectId(std::uint32_t id) : m_id(id) {}

    constexpr std::uint32_t GetId() const { return m_id; }
    void SetId(std::uint32_t id) { m_id = id; }
    constexpr explicit operator bool() const { return m_id != 0; }
    auto operator<=>(const c_RuMnBaseObjectId&) const = default;

    void Save(RecordWriter& out) const { out.UInt32(m_id); }
    // Adds the load id offset; none stays none.
    bool Load(RecordReader& in) {
        m_id = in.UInt32();
        // With an offset of 100, a stored 7 becomes 107, while 0 stays 0 and still means none.
        if (m_id != 0) m_id += GetLoadIdOffset();
        return in.Ok();
    }

private:
    std::uint32_t m_id = 0;
};

template <>
struct std::hash<c_RuMnBaseObjectId> {
    std::size_t operator()(c_RuMnBaseObjectId id) const { return id.GetId(); }
};
