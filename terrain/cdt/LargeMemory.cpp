#include "terrain/cdt/LargeMemory.h"

#include <sys/mman.h>

#include <cstdlib>

namespace cdt {

void* AllocateLarge(std::size_t bytes) {
    constexpr std::size_t CacheLine = 64, LargePage = 2 << 20;
    const std::size_t alignment = bytes < LargePage ? CacheLine : LargePage;
    const std::size_t whole = (bytes + alignment - 1) / alignment * alignment;
    void* memory = std::aligned_alloc(alignment, whole);
    if (!memory) throw std::bad_alloc();
    // Only a wish: where it isn't granted, all works as well.
    if (alignment == LargePage) madvise(memory, whole, MADV_HUGEPAGE);
    return memory;
}

void FreeLarge(void* memory) {
    std::free(memory);
}

}  // namespace cdt
