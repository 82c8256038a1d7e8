#pragma once

#include "host/text/Characters.h"
#include "platform/os/Format.h"

#include <string_view>

// Reads a word of a point file. What follows the number doesn't count. But "300,205" is no coordinate: it
// would lose its decimals.
inline bool ReadCoordinate(std::string_view word, double& value) {
    const std::size_t length = ScanReal(word, value);
    const std::string_view rest = word.substr(length);
    return length > 0 && !(rest.size() > 1 && rest[0] == ',' && IsDigit(rest[1]));
}

// Grids and field books have -9999 and the like where they know no height. No ground lies so low.
inline bool IsGroundHeight(double z) {
    return z >= -9000;
}
