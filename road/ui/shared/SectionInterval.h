#pragma once

#include <optional>
#include <string>

class c_RuRdRoadObject;

// Why the road can't have a section every `interval` metres from a station on: there would be more than the
// program can carry. None when it can.
std::optional<std::string> RefusalOfInterval(const c_RuRdRoadObject& road, double from, double interval);
