#pragma once

#include "platform/geometry/Points.h"

// The part of the current drawing that is seen.
void GetCurrentViewExtents(AcGeBoundBlock2d& box);
