/*
 * Sorts places along a Morton curve, whose keys interleave the bits of x and y.
 */
#include "terrain/model/PlaceIndex.h"

#include "terrain/cdt/Builder.h"

std::vector<std::uint32_t> OrderByPlace(const AcGePoint2dArray& places) {
    AcGeBoundBlock2d box;
    for (const AcGePoint2d& place : places) box.extend(place);
    const AcGeVector2d size = box.maxPoint() - box.minPoint();
    // One scale for both axes keeps the proportions; the longer side maps to 0x7FFFFFFF, and 1e-6
    // keeps a single place from dividing by zero.
    const double scale = 0x7FFFFFFF / std::max({size.x, size.y, 1e-6});

    std::vector<std::pair<std::uint64_t, std::uint32_t>> keys;
    keys.reserve(places.size());
    for (const AcGePoint2d& place : places) {
        const AcGeVector2d way = (place - box.minPoint()) * scale;
        keys.emplace_back(cdt::MortonKey(way.x, way.y), static_cast<std::uint32_t>(keys.size()));
    }
    // Equal keys are ordered by their index.
    std::sort(keys.begin(), keys.end());
    std::vector<std::uint32_t> order;
    order.reserve(keys.size());
    for (const auto& [key, index] : keys) order.push_back(index);
    return order;
}
