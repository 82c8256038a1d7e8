#pragma once

#include "host/geometry/Point2d.h"
#include "model/values/DataType.h"

#include <optional>

// The line along which an apex of a grade line may move.
enum class ApexPath { KeepStation, KeepHeight, AlongPrevious, AlongNext };

// An apex of a grade line with its neighbours, each as (station, height). It finds the place on a path at
// which a condition holds: GradeBefore or GradeAfter in percent, Station, or GradeLineHeight.
struct ApexConditions {
    std::optional<c_Point2d> previous;
    c_Point2d apex;
    std::optional<c_Point2d> next;

    // Those that can be asked for on the path.
    c_DataDescArray On(ApexPath path) const;
    // None when a neighbour that it needs is missing, or the condition holds nowhere or everywhere.
    std::optional<c_Point2d> Solve(ApexPath path, DataType condition, double value) const;
};
