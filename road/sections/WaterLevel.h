#pragma once

#include <optional>
#include <string_view>

class c_RuMnPrProfilDef;

// The element type of the short level line that marks the water in a section.
inline constexpr std::string_view WaterLevelType = "RUVI_WATER_ELEVATION";

// A level is given, not calculated, so it holds however the design has changed.
std::optional<double> GetWaterLevel(const c_RuMnPrProfilDef& section);
