/*
 * Compares two plan polylines point by point for a test, and lists the found points when they
 * differ.
 */
#pragma once

#include "platform/geometry/Points.h"

#include <gtest/gtest.h>

#include <algorithm>

// The same vertices in the same order.
inline testing::AssertionResult SameLine(const AcGePoint2dArray& found, const AcGePoint2dArray& expected,
                                         double tolerance = 1e-9) {
    // Strictly less, so a tolerance of 0 would refuse even equal points.
    const auto near = [&](const AcGePoint2d& a, const AcGePoint2d& b) { return a.distanceTo(b) < tolerance; };
    // With both ends given, arrays of different length are unequal.
    if (std::equal(found.begin(), found.end(), expected.begin(), expected.end(), near))
        return testing::AssertionSuccess();
    testing::AssertionResult failure = testing::AssertionFailure() << "found";
    for (const AcGePoint2d& point : found) failure << " (" << point.x << ", " << point.y << ")";
    return failure;
}
