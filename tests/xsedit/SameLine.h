#pragma once

#include "platform/geometry/Points.h"

#include <gtest/gtest.h>

// The same vertices in the same order, to a hundredth of a millimetre.
inline testing::AssertionResult SameLine(const AcGePoint2dArray& found, const AcGePoint2dArray& expected) {
    const auto near = [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.distanceTo(b) < 1e-5; };
    if (std::equal(found.begin(), found.end(), expected.begin(), expected.end(), near))
        return testing::AssertionSuccess();
    testing::AssertionResult failure = testing::AssertionFailure() << "found";
    for (const AcGePoint2d& point : found) failure << " (" << point.x << ", " << point.y << ")";
    return failure;
}
