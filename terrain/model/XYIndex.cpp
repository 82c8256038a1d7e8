#include "terrain/model/XYIndex.h"

// The numbers of cells differ in few bits, all of them high ones: the products spread them over the whole
// number. Adding 0 makes the two zeros one.
std::uint32_t c_RuTrXYIndex::HashOfCell(double column, double row) {
    std::uint64_t hash = std::bit_cast<std::uint64_t>(column + 0.0) * 0x9E3779B97F4A7C15u;
    hash = (hash ^ hash >> 32 ^ std::bit_cast<std::uint64_t>(row + 0.0)) * 0xC2B2AE3D27D4EB4Fu;
    return static_cast<std::uint32_t>(hash >> 32);
}
