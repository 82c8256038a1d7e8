#pragma once

#include <cstddef>
#include <new>
#include <utility>

namespace cdt {

void* AllocateLarge(std::size_t bytes);
void FreeLarge(void* memory);

// For vectors of millions of elements. Large ones lie in large pages where the system has them: a
// triangulation is walked all over, and with small pages it would wait for addresses more than for data. All
// are aligned to whole cache lines. Elements made without a value hold anything.
template <typename T>
struct c_LargeAllocator {
    using value_type = T;

    c_LargeAllocator() = default;
    template <typename U>
    c_LargeAllocator(const c_LargeAllocator<U>&) {}
    bool operator==(const c_LargeAllocator&) const = default;

    T* allocate(std::size_t count) { return static_cast<T*>(AllocateLarge(count * sizeof(T))); }
    void deallocate(T* memory, std::size_t) { FreeLarge(memory); }

    template <typename U, typename... Arguments>
    void construct(U* element, Arguments&&... arguments) {
        if constexpr (sizeof...(arguments) == 0) {
            new (element) U;
        } else {
            new (element) U(std::forward<Arguments>(arguments)...);
        }
    }
};

}  // namespace cdt
