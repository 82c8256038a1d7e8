#include "terrain/model/XYIndex.h"

// Coordinates on a grid differ in few bits, all of them high ones: the products spread them over the whole
// number. Adding 0 makes the two zeros one.
std::uint32_t c_RuTrXYIndex::HashOf(double x, double y) {
    std::uint64_t hash = std::bit_cast<std::uint64_t>(x + 0.0) * 0x9E3779B97F4A7C15u;
    hash = (hash ^ hash >> 32 ^ std::bit_cast<std::uint64_t>(y + 0.0)) * 0xC2B2AE3D27D4EB4Fu;
    return static_cast<std::uint32_t>(hash >> 32);
}
