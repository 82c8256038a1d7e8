#pragma once

#include <malloc.h>

#include <cstddef>

// Allocated and not yet freed. Asking takes milliseconds where much is.
inline std::size_t BytesInUse() {
    const auto info = mallinfo2();
    return info.uordblks + info.hblkhd;
}

inline double MegabytesInUse() {
    return static_cast<double>(BytesInUse()) / 1e6;
}
