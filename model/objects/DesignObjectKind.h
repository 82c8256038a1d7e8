#pragma once

#include <cstdint>

// What a design object is. Files store these numbers.
enum class DesignObjectKind : std::uint32_t {
    Road = 0,
    Railway = 1,
    Sewer = 2,
    Drainage = 3,
    Regulation = 7,
};
