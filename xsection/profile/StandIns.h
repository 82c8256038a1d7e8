#pragma once

#include <string_view>
#include <utility>

// Behind a sidewalk or a swale lies a berm in a cut, and a shoulder elsewhere: the names of their types, side
// by side. What the user has built on the one goes on along the other. Both begin at the same place, but have
// widths of their own.
inline constexpr std::pair<std::string_view, std::string_view> BermsAndShoulders[] = {
    {"BERMA_LEVO", "BANKINA_LEVO"}, {"BERMA_DESNO", "BANKINA_DESNO"}};
