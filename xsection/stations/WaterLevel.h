#pragma once

#include <optional>
#include <string_view>

class c_RuMnPrProfilDef;

// The element types of the lines that show the water in a section: a short one that marks its level, and one
// from shore to shore. They are results of a hydraulic calculation, which hold for that place alone: a
// section beside it has none.
inline constexpr std::string_view WaterLevelType = "RUVI_WATER_ELEVATION";
inline constexpr std::string_view WaterSurfaceType = "RUVI_TR_WATER_ELEVATION";

inline bool IsWaterLine(std::string_view typeName) {
    return typeName == WaterLevelType || typeName == WaterSurfaceType;
}

// A level is given, not calculated, so it holds however the design has changed.
std::optional<double> GetWaterLevel(const c_RuMnPrProfilDef& section);
