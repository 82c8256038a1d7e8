#pragma once

#include "host/geometry/Point2d.h"

#include <optional>
#include <vector>

class c_RuMnDesignObject;

// The older object of the same kind on whose line the axis runs there, to the millimetre; null when there is
// none. Two tracks, carriageways and roads that meet have lines of their own.
const c_RuMnDesignObject* FindOriginalAt(const c_RuMnDesignObject& object, const c_Point2d& place);

// Of a road and its copy, as a variant or what is built of it so far, the original has the terrain. What is
// measured for the copy leaves that as it is where it has heights.
//
// For each place on the object's axis, the original whose terrain it is. To be asked before the survey adds
// any point. Null for no place.
std::vector<const c_RuMnDesignObject*> FindOriginals(const c_RuMnDesignObject& object,
                                                     const std::vector<std::optional<c_Point2d>>& places);
