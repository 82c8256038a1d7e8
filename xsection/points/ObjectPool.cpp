#include "xsection/points/ObjectPool.h"

#include <array>
#include <cstdint>
#include <cstdlib>
#include <new>

namespace {

// The address sanitizer watches only what is allocated one by one.
#ifdef __SANITIZE_ADDRESS__
constexpr bool IsPooling = false;
#else
constexpr bool IsPooling = true;
#endif

constexpr std::size_t Alignment = alignof(std::max_align_t);
constexpr std::size_t BlockDistance = 16 * 1024;
// Leaves room for what the allocator notes between two blocks, so that they follow each other without a gap.
constexpr std::size_t BlockSize = BlockDistance - 2 * sizeof(void*);

constexpr std::size_t RoundUp(std::size_t size) {
    return (size + Alignment - 1) / Alignment * Alignment;
}

struct FreePlace {
    FreePlace* next;
};

}  // namespace

// It begins at a multiple of the distance, so that an object's address tells its block.
struct alignas(Alignment) ObjectPool::Block {
    static Block& Of(void* object) {
        const auto address = reinterpret_cast<std::uintptr_t>(object);
        return *reinterpret_cast<Block*>(address - address % BlockDistance);
    }
    bool HasRoomFor(std::size_t size) const { return free || fresh + size <= BlockSize; }

    Block* previous = nullptr;
    Block* next = nullptr;
    FreePlace* free = nullptr;            // given back
    std::uint32_t fresh = sizeof(Block);  // from here on nothing was ever taken
    std::uint32_t taken = 0;
};

void* ObjectPool::Take(std::size_t size) {
    size = RoundUp(size);
    if (!m_withRoom) AddBlock();
    Block& block = *m_withRoom;
    void* place = block.free;
    if (place) {
        block.free = block.free->next;
    } else {
        place = reinterpret_cast<std::byte*>(&block) + block.fresh;
        block.fresh += static_cast<std::uint32_t>(size);
    }
    ++block.taken;
    if (!block.HasRoomFor(size)) Unlink(block);
    return place;
}

void ObjectPool::GiveBack(void* object, std::size_t size) {
    Block& block = Block::Of(object);
    if (!block.HasRoomFor(RoundUp(size))) Link(block);
    block.free = new (object) FreePlace{block.free};
    if (--block.taken > 0) return;
    Unlink(block);
    std::free(&block);
}

void ObjectPool::AddBlock() {
    void* memory = nullptr;
    if (posix_memalign(&memory, BlockDistance, BlockSize) != 0) throw std::bad_alloc();
    Link(*new (memory) Block);
}

void ObjectPool::Link(Block& block) {
    block.previous = nullptr;
    block.next = m_withRoom;
    if (block.next) block.next->previous = &block;
    m_withRoom = &block;
}

void ObjectPool::Unlink(Block& block) {
    (block.previous ? block.previous->next : m_withRoom) = block.next;
    if (block.next) block.next->previous = block.previous;
}

namespace {

constinit std::array<ObjectPool, ObjectPool::LargestSize / Alignment + 1> pools;

ObjectPool* PoolFor(std::size_t size) {
    return IsPooling && size <= ObjectPool::LargestSize ? &pools[RoundUp(size) / Alignment] : nullptr;
}

}  // namespace

void* PooledObject::operator new(std::size_t size) {
    ObjectPool* const pool = PoolFor(size);
    return pool ? pool->Take(size) : ::operator new(size);
}

void PooledObject::operator delete(void* object, std::size_t size) {
    ObjectPool* const pool = PoolFor(size);
    if (!object) return;
    if (pool)
        pool->GiveBack(object, size);
    else
        ::operator delete(object, size);
}
