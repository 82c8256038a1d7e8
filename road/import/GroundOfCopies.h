#pragma once

#include "host/geometry/Point2d.h"
#include "terrain/model/TerrainIds.h"

#include <optional>
#include <vector>

class c_RuMnDesignObject;

// Of a road and its copy, as a variant or what is built of it so far, the original has the terrain. What is
// measured for the copy leaves that as it is where it has heights.
//
// For each place on the object's axis, the original whose terrain it is. To be asked before the survey adds
// any point. Null for no place, and where the axis doesn't run on the line of an older object of the same
// kind.
std::vector<const c_RuMnDesignObject*> FindOriginals(const c_RuMnDesignObject& object,
                                                     const std::vector<std::optional<c_Point2d>>& places);
// Whether the same profile has been measured for that object too, as where a file was read for each: these
// points, to the millimetre.
bool HasSameProfile(const c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points);
