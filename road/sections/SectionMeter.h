#pragma once

#include "platform/os/JobMeter.h"

// For a walk over that many sections.
JobMeter MeterOfSections(std::size_t count);
