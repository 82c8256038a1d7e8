#pragma once

#include "platform/os/NumberFormat.h"

class Route;

// For the number fields and cells of dialogs: a station of the route's axis, which the user sees and types
// with the route's offset. The route must outlive the field.
NumberFormat StationFormat(const Route& route);
