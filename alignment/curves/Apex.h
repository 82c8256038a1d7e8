#pragma once

#include "host/geometry/Point2d.h"

#include <optional>

class c_RuMnKrivina;

// None for null, and for an element that has no apex.
std::optional<c_Point2d> ApexOf(const c_RuMnKrivina* krivina);
