#pragma once

#include "platform/geometry/Points.h"

#include <optional>
#include <string_view>

// "x,y" or "x,y,z"; from the base "@dx,dy", "@dx,dy,dz" and "@length<degrees". A height that isn't typed is
// 0, or that of the base.
std::optional<AcGePoint3d> ReadPoint(std::string_view text, const AcGePoint3d& base);

// Radians of "45", "45.5d" or "45d30'15.5\"". A minus sign counts for all of it.
std::optional<double> ReadAngle(std::string_view text);
