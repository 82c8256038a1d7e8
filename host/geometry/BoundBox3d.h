#pragma once

#include "platform/geometry/Points.h"

#include <algorithm>

// A box around whatever was added to it. A new one is all zero and not valid: it holds nothing yet.
struct c_BoundBox3d {
    double minX = 0;
    double minY = 0;
    double minZ = 0;
    double maxX = 0;
    double maxY = 0;
    double maxZ = 0;
    bool valid = false;

    c_BoundBox3d() = default;
    explicit c_BoundBox3d(const AcGeBoundBlock2d& block) { SetFromBoundBlock(block); }

    // The block's rectangle at height 0; an empty block leaves the box not valid.
    void SetFromBoundBlock(const AcGeBoundBlock2d& block) {
        *this = {};
        if (block.isEmpty()) return;
        AddXY(block.minPoint().x, block.minPoint().y);
        AddXY(block.maxPoint().x, block.maxPoint().y);
    }

    // The border belongs to the box.
    bool ContainsXY(double x, double y) const {
        return valid && x >= minX && x <= maxX && y >= minY && y <= maxY;
    }

    // Widens the box in the plan.
    void AddXY(double x, double y) {
        if (!valid) {
            *this = {};
            minX = maxX = x;
            minY = maxY = y;
            valid = true;
            return;
        }
        minX = std::min(minX, x);
        maxX = std::max(maxX, x);
        minY = std::min(minY, y);
        maxY = std::max(maxY, y);
    }
};
