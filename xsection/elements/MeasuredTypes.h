#pragma once

#include <string_view>

// Begins the names of the areas and lengths that the calculation of a section measures.
inline constexpr std::string_view MeasuredPrefix = "AUTO_KOLICINA_";
