#pragma once

#include "host/geometry/Point2d.h"

#include <optional>
#include <vector>

class c_RuMnDesignObject;

// A road and its copy, as a variant or what is built of it so far, stand on the same terrain. What is
// measured for one of them isn't the other's ground, so it leaves the terrain as it is where that has
// heights.
//
// For each place on the object's axis, whether another object runs there on the same line and on such ground.
// To be asked before the survey adds any point. False for no place.
std::vector<bool> FindGroundOfCopies(const c_RuMnDesignObject& object,
                                     const std::vector<std::optional<c_Point2d>>& places);
