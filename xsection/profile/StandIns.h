#pragma once

#include <string_view>
#include <utility>

// Behind a sidewalk or a swale lies a berm in a cut, and a shoulder elsewhere: the names of their types, side
// by side. What the user has built on the one goes on along the other. Both begin at the same place, but have
// widths of their own.
inline constexpr std::pair<std::string_view, std::string_view> BermsAndShoulders[] = {
    {"BERMA_LEVO", "BANKINA_LEVO"}, {"BERMA_DESNO", "BANKINA_DESNO"}};

// The elements with one point, number 1, that each calculation lays into a section: where the grade line
// crosses it over the axis, and over the middle of a track, which may have moved aside. What the user has
// built beside a track can be used on a road.
inline constexpr std::string_view AxisPointName = "OS1", TrackPointName = "OS_TIRA";

// The slope behind that strip rises in a cut and falls in a fill. Both begin at the strip's outer edge,
// unless a cut is drained by a ditch: then neither a sidewalk nor a swale is there.
struct SlopesOfSide {
    std::string_view cut, fill, sidewalk, swale;
};
inline constexpr SlopesOfSide SlopesBehindStrips[] = {
    {"BREZINA_VKOP_LEVO", "BREZINA_NASIP_LEVO", "PLOCNIK_LEVO", "MULDA_LEVO"},
    {"BREZINA_VKOP_DESNO", "BREZINA_NASIP_DESNO", "PLOCNIK_DESNO", "MULDA_DESNO"}};
