#pragma once

#include <vector>

class c_RuRdRoadObject;

// The railways that a railway lists as its neighbours, in the order of its list, and then those that list it.
std::vector<c_RuRdRoadObject*> FindRelatedTracks(const c_RuRdRoadObject& track);
