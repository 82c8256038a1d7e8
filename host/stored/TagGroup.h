#pragma once

#include "platform/database/objects/ObjectId.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class AcDbDatabase;
class RecordReader;
class RecordWriter;

// Bytes in chunks, the form in which a drawing stores a tree of tag groups. Small pieces share chunks of 4096
// bytes; a piece that needs more gets one chunk for its rest.
class c_TagByteBuffer {
public:
    void Write(std::string_view bytes);
    // The next `count` bytes; false, with nothing read, when fewer are left.
    bool Read(std::uint32_t count, std::string& bytes);
    std::uint32_t GetUnread() const { return m_size - m_position; }
    // The next Read begins at the start.
    void Rewind() { m_position = 0; }
    void Reset() { *this = {}; }

    // The buffer as a record of the drawing: 1, the count of bytes, the count of chunks, then each chunk's
    // capacity, its count of bytes and these. A record that can't be read leaves the buffer as it was.
    bool Load(RecordReader& in);
    void Save(RecordWriter& out) const;

private:
    struct Chunk {
        std::uint32_t capacity = 0;
        std::string bytes;
    };

    std::vector<Chunk> m_chunks;
    std::uint32_t m_size = 0;
    std::uint32_t m_position = 0;
};

// Remembers which entities were drawn for a purpose, so that they can be erased before it is drawn again.
// Groups stand in a tree; one is found in its parent by the caller's kind and id.
class c_TagGroup {
public:
    explicit c_TagGroup(std::uint16_t kind = 0, std::uint64_t id = 0) : m_kind(kind), m_id(id) {}

    // The group belongs to this one and lives as long.
    c_TagGroup& FindOrCreateChild(std::uint16_t kind, std::uint64_t id);
    // The tag value is the caller's own, for example the number of the triangle that was drawn.
    void RecordEntity(const AcDbObjectId& id, std::uint64_t tagValue);
    // Erases the entities of this group and of all below it. Those that are gone already don't matter. Gives
    // 0.
    int EraseAll();

    struct Entity {
        AcDbObjectId id;
        std::uint64_t tagValue = 0;
    };
    std::uint16_t GetKind() const { return m_kind; }
    std::uint64_t GetId() const { return m_id; }
    const std::vector<Entity>& GetEntities() const { return m_entities; }
    const std::vector<std::unique_ptr<c_TagGroup>>& GetChildren() const { return m_children; }

    // Any bytes that the caller wants to keep with the group.
    std::string data;

    // Appends the group and all below it. Entities are stored by their handles; one that doesn't open any
    // more has handle 0 and isn't found again.
    void Write(c_TagByteBuffer& buffer) const;
    // Replaces the group by the one that the rest of the buffer holds; `database` knows the entities. False,
    // with the group as it was, when the record is damaged or of a newer version.
    bool Read(c_TagByteBuffer& buffer, const AcDbDatabase& database);

private:
    void ReadRecord(RecordReader& in, const AcDbDatabase& database);

    std::uint16_t m_kind;
    std::uint64_t m_id;
    std::vector<std::unique_ptr<c_TagGroup>> m_children;
    std::vector<Entity> m_entities;
    // Those that were erased here: undo may bring them back, and they are still of this group then.
    std::vector<Entity> m_erased;
};
