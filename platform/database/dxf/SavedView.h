#pragma once

#include "platform/geometry/Points.h"

#include <optional>
#include <vector>

struct KeptGroups;

// The part of the plan that was seen when a drawing was saved. Files keep it in the record of the active
// viewport.
struct SavedView {
    AcGePoint2d center;
    double height = 0;   // in drawing units
    double shape = 1.6;  // width to height
};

// The groups of an entry in a file's table of viewports.
using ViewportRecord = std::vector<KeptGroups>;

bool IsActive(const ViewportRecord& viewport);
// None for a view that is oblique or turned, or has no size.
std::optional<SavedView> GetViewOf(const ViewportRecord& viewport);
// Everything else that the record holds stays as it is.
void SetViewOf(ViewportRecord& viewport, const SavedView& view);
