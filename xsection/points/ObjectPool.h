#pragma once

#include <cstddef>

// Room for objects of one size, which lie close together in blocks. A block goes back when its last object
// does. For one thread only.
class ObjectPool {
public:
    static constexpr std::size_t LargestSize = 512;

    // In bytes, the same in every call.
    void* Take(std::size_t size);
    void GiveBack(void* object, std::size_t size);

private:
    struct Block;

    void AddBlock();
    void Link(Block& block);
    void Unlink(Block& block);

    Block* m_withRoom = nullptr;  // the first of those that have any
};

// The points and elements of sections: a calculation makes and frees them by the million. Between those that
// stay, the general allocator would search longer each time, so what derives from this has pools of its own.
class PooledObject {
public:
    static void* operator new(std::size_t size);
    static void operator delete(void* object, std::size_t size);
};
