#pragma once

#include "platform/geometry/Points.h"

#include <functional>
#include <optional>
#include <utility>

using PointPair = std::pair<AcGePoint3d, AcGePoint3d>;

// Asks for new terrain points one after the other until the user ends it, and gives the number of those that
// `add` accepts. A point lies where the user says, at the height that they give, or on the line between two
// others, at the height that the line has there. `pickTwo` asks for two points of the terrain to lay that
// line through; without it the user can only name new ones.
int PlacePoints(const std::function<bool(const AcGePoint3d&)>& add,
                const std::function<std::optional<PointPair>()>& pickTwo = {});

// Asks for a place and tells its height. False when the user gives none.
bool TellHeight(const std::function<bool(double x, double y, double& z)>& getZ);
