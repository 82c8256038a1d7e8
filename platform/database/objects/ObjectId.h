#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <vector>

class AcDbDatabase;
class AcDbObject;

// The number by which a drawing file knows an object. It never changes and is never given twice in one
// drawing; 0 names nothing.
using AcDbHandle = std::uint64_t;
// The highest that a file may hold. Those above are left for new objects.
inline constexpr AcDbHandle HighestHandle = ~AcDbHandle(0xFFFFFFFF);

// Names an object of an open drawing, also one that is erased or not read yet. An id stays safe to use
// when its object or its whole drawing is gone: it then simply doesn't open.
class AcDbObjectId {
public:
    AcDbObjectId() = default;

    bool isNull() const { return m_database == 0; }
    explicit operator bool() const { return !isNull(); }
    // Null when the drawing has been closed.
    AcDbDatabase* database() const;
    // 0 for the null id, for a closed drawing, and for an erased object that nothing can bring back any more.
    AcDbHandle handle() const;

    auto operator<=>(const AcDbObjectId&) const = default;

private:
    friend class AcDbDatabase;
    friend struct std::hash<AcDbObjectId>;
    AcDbObjectId(std::uint32_t database, std::uint32_t slot, std::uint32_t tenant)
        : m_database(database), m_slot(slot), m_tenant(tenant) {}

    std::uint32_t m_database = 0;  // numbers of drawings are never used twice in one run
    std::uint32_t m_slot = 0;
    std::uint32_t m_tenant = 0;  // how many objects the slot has had before
};

using AcDbObjectIdArray = std::vector<AcDbObjectId>;

template <>
struct std::hash<AcDbObjectId> {
    std::size_t operator()(const AcDbObjectId& id) const {
        return std::hash<std::uint64_t>()(std::uint64_t(id.m_database) << 32 | id.m_slot);
    }
};
