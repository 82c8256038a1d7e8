#pragma once

#include <malloc.h>
#include <sys/resource.h>

#include <cstddef>

// Allocated and not yet freed. Asking takes milliseconds where much is.
inline std::size_t BytesInUse() {
    const auto info = mallinfo2();
    return info.uordblks + info.hblkhd;
}

inline double MegabytesInUse() {
    return static_cast<double>(BytesInUse()) / 1e6;
}

// The most that the program has held so far, with all that lay between.
inline double PeakMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return static_cast<double>(usage.ru_maxrss) * 1024 / 1e6;
}
