#pragma once

#include "model/values/DataValue.h"

// A slope as it is typed: rise, a colon and run, with or without blanks. None for any other text.
std::optional<SlopeRatio> ParseSlopeRatio(std::string_view text);
