/*
 * Keeps a tree of groups of drawn entities and turns it into bytes and back. c_TagGroup::Write
 * appends version, kind, id, data, entities and children to a c_TagByteBuffer, each child in the
 * same form, and ReadRecord takes them in exactly that order. The buffer's Save and Load then move
 * those bytes to and from a drawing's record, chunk by chunk. Both reading paths fill a fresh
 * object and move it into place only when the reader reports no failure.
 */
#include "host/stored/TagGroup.h"

#include "platform/database/Database.h"
#include "platform/os/Record.h"

#include <algorithm>

namespace {

constexpr std::uint32_t ChunkSize = 4096;
constexpr std::int16_t GroupVersion = 2;
// The bytes of a group without data, entities or children: version 2, kind 2, id 8 and three
// counts of 4 each.
constexpr std::size_t SmallestGroup = 24;
// A handle and a tag value of 8 bytes each.
constexpr std::size_t EntityRecord = 16;

}  // namespace

void c_TagByteBuffer::Write(std::string_view bytes) {
    m_size += static_cast<std::uint32_t>(bytes.size());
    while (!bytes.empty()) {
        if (m_chunks.empty() || m_chunks.back().bytes.size() == m_chunks.back().capacity) {
            const auto count = static_cast<std::uint32_t>(bytes.size());
            // With 96 bytes free in the last chunk, a piece of 5000 first fills these; the other
            // 4904 get one chunk of 4096 * (4904 / 4096 + 1) = 8192.
            m_chunks.push_back({count <= ChunkSize ? ChunkSize : ChunkSize * (count / ChunkSize + 1), {}});
            m_chunks.back().bytes.reserve(m_chunks.back().capacity);
        }
        Chunk& last = m_chunks.back();
        const std::string_view fitting = bytes.substr(0, last.capacity - last.bytes.size());
        last.bytes += fitting;
        bytes.remove_prefix(fitting.size());
    }
}

bool c_TagByteBuffer::Read(std::uint32_t count, std::string& bytes) {
    if (count > GetUnread()) return false;
    bytes.clear();
    bytes.reserve(count);
    // Chunks that were read already are passed over by their length. At position 4000 with chunks
    // of 4096 and 100 bytes, a read of 150 takes 96 from the first and 54 from the second.
    std::size_t skip = m_position;
    for (const Chunk& chunk : m_chunks) {
        const std::size_t skipHere = std::min(skip, chunk.bytes.size());
        bytes.append(chunk.bytes, skipHere, count - bytes.size());
        skip -= skipHere;
    }
    m_position += count;
    return true;
}

bool c_TagByteBuffer::Load(RecordReader& in) {
    c_TagByteBuffer loaded;
    in.UInt32();  // the block's version; there is only one form
    const std::uint32_t size = in.UInt32();
    const std::uint32_t chunkCount = in.UInt32();
    std::uint64_t stored = 0;
    // 8 is the size of a chunk's two counts, the least that one takes in the record.
    in.Records(loaded.m_chunks, chunkCount, 8, [&] {
        Chunk chunk{in.UInt32(), {}};
        const std::uint32_t used = in.UInt32();
        // Write subtracts the used bytes from the capacity without a sign, so a chunk must never
        // hold more than its capacity.
        if (used > chunk.capacity) in.Fail();
        chunk.bytes = in.Bytes(used);
        stored += used;
        return chunk;
    });
    // GetUnread relies on m_size, so it has to match what the chunks hold. The sum has 64 bits and
    // can't wrap round to a matching value.
    if (stored != size) in.Fail();
    if (!in.Ok()) return false;
    loaded.m_size = size;
    *this = std::move(loaded);
    return true;
}

void c_TagByteBuffer::Save(RecordWriter& out) const {
    out.UInt32(1);
    out.UInt32(m_size);
    out.UInt32(static_cast<std::uint32_t>(m_chunks.size()));
    for (const Chunk& chunk : m_chunks) {
        out.UInt32(chunk.capacity);
        out.UInt32(static_cast<std::uint32_t>(chunk.bytes.size()));
        out.Bytes(chunk.bytes);
    }
}

// Children are held by pointer, so the reference stays good when later ones make the vector grow.
c_TagGroup& c_TagGroup::FindOrCreateChild(std::uint16_t kind, std::uint64_t id) {
    const auto found = std::find_if(m_children.begin(), m_children.end(), [&](const auto& child) {
        return child->m_kind == kind && child->m_id == id;
    });
    if (found != m_children.end()) return **found;
    return *m_children.emplace_back(std::make_unique<c_TagGroup>(kind, id));
}

void c_TagGroup::RecordEntity(const AcDbObjectId& id, std::uint64_t tagValue) {
    m_entities.push_back({id, tagValue});
}

int c_TagGroup::EraseAll() {
    std::erase_if(m_erased, [](const Entity& entity) { return entity.id.handle() == 0; });
    // The entities move to m_erased before the loop, which thus also covers those of earlier
    // calls: one that undo brought back is erased again.
    m_erased.insert(m_erased.end(), m_entities.begin(), m_entities.end());
    m_entities.clear();
    for (const Entity& entity : m_erased)
        if (const Opened<AcDbEntity> drawn{entity.id, OpenMode::Write}) drawn->erase();
    for (const auto& child : m_children) child->EraseAll();
    return 0;
}

// Piece by piece, so that only the caller's data can need a chunk above the usual size.
void c_TagGroup::Write(c_TagByteBuffer& buffer) const {
    RecordWriter piece;
    piece.Int16(GroupVersion);
    piece.UInt16(m_kind);
    piece.UInt64(m_id);
    piece.Int32(static_cast<std::int32_t>(data.size()));
    buffer.Write(piece.Take());
    buffer.Write(data);

    std::vector<Entity> entities = m_entities;
    // Entities that were erased here but open again are written like the others, and after reading
    // they stand in m_entities.
    std::copy_if(m_erased.begin(), m_erased.end(), std::back_inserter(entities),
                 [](const Entity& entity) { return bool(Opened<AcDbObject>(entity.id)); });
    piece.Int32(static_cast<std::int32_t>(entities.size()));
    buffer.Write(piece.Take());
    for (const Entity& entity : entities) {
        const Opened<AcDbObject> object(entity.id);
        // The count is already written, so an entity that doesn't open still needs its 16 bytes.
        piece.UInt64(object ? object->handle() : 0);
        piece.UInt64(entity.tagValue);
        buffer.Write(piece.Take());
    }

    piece.Int32(static_cast<std::int32_t>(m_children.size()));
    buffer.Write(piece.Take());
    for (const auto& child : m_children) child->Write(buffer);
}

bool c_TagGroup::Read(c_TagByteBuffer& buffer, const AcDbDatabase& database) {
    std::string bytes;
    // This takes all that is unread, so the buffer stands at its end afterwards, even when the
    // record turns out to be damaged. Rewind comes before another try.
    buffer.Read(buffer.GetUnread(), bytes);
    RecordReader in(bytes);
    c_TagGroup group;
    group.ReadRecord(in, database);
    if (in.Ok()) *this = std::move(group);
    return in.Ok();
}

void c_TagGroup::ReadRecord(RecordReader& in, const AcDbDatabase& database) {
    const RecordNesting nesting(in);
    const int version = in.Int16();
    // Versions 1 and 2 are read alike.
    if (version < 1 || version > GroupVersion) return in.Fail();
    m_kind = in.UInt16();
    m_id = in.UInt64();
    data = in.Bytes(static_cast<std::uint32_t>(in.Int32()));

    const int entityCount = in.Int32();
    if (!in.HasRoomFor(entityCount, EntityRecord)) return;
    for (int i = 0; i < entityCount; ++i) {
        const AcDbObjectId id = database.getObjectId(in.UInt64());
        // Read even when the id is null, or the next entity would begin in the middle of this one.
        const std::uint64_t tagValue = in.UInt64();
        if (id) RecordEntity(id, tagValue);
    }
    in.List(m_children, SmallestGroup, [&] {
        auto child = std::make_unique<c_TagGroup>();
        child->ReadRecord(in, database);
        return child;
    });
}
