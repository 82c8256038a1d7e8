#include "xsection/points/ObjectPool.h"

#include <sys/mman.h>

#include <array>
#include <cstdint>
#include <new>

namespace {

// The address sanitizer watches only what is allocated one by one.
#ifdef __SANITIZE_ADDRESS__
constexpr bool IsPooling = false;
#else
constexpr bool IsPooling = true;
#endif

constexpr std::size_t Alignment = alignof(std::max_align_t);
constexpr std::size_t BlockSize = 256 * 1024;

constexpr std::size_t RoundUp(std::size_t size) {
    return (size + Alignment - 1) / Alignment * Alignment;
}

struct FreePlace {
    FreePlace* next;
};

void* Map(std::size_t size) {
    void* const memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    return memory;
}

// Begins at a multiple of its size. It comes from the system: the general allocator finds no room for such a
// block among those that it got back, and would grow with each calculation.
void* MapBlock() {
    const auto beyond = [](void* memory) { return reinterpret_cast<std::uintptr_t>(memory) % BlockSize; };
    void* const block = Map(BlockSize);  // mostly follows the last one
    if (beyond(block) == 0) return block;
    munmap(block, BlockSize);

    auto* const wide = static_cast<std::byte*>(Map(2 * BlockSize));
    const std::size_t before = (BlockSize - beyond(wide)) % BlockSize;
    if (before > 0) munmap(wide, before);
    munmap(wide + before + BlockSize, BlockSize - before);
    return wide + before;
}

}  // namespace

// An object's address tells its block.
struct alignas(Alignment) ObjectPool::Block {
    static Block& Of(void* object) {
        const auto address = reinterpret_cast<std::uintptr_t>(object);
        return *reinterpret_cast<Block*>(address - address % BlockSize);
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
    // The last one with room stays, for those that come and go.
    if (--block.taken > 0 || (m_withRoom == &block && !block.next)) return;
    Unlink(block);
    munmap(&block, BlockSize);
}

void ObjectPool::AddBlock() {
    Link(*new (MapBlock()) Block);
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
