#pragma once

#include <string_view>
#include <utility>

// Behind a sidewalk or a swale lies a berm in a cut, and a shoulder elsewhere: the names of their types, side
// by side. What the user has built on the one goes on along the other. Both begin at the same place, but have
// widths of their own.
inline constexpr std::pair<std::string_view, std::string_view> BermsAndShoulders[] = {
    {"BERMA_LEVO", "BANKINA_LEVO"}, {"BERMA_DESNO", "BANKINA_DESNO"}};

// Of those, the one that lies there where the other one doesn't; empty for any other name.
constexpr std::string_view FindOtherStrip(std::string_view name) {
    for (const auto& [berm, shoulder] : BermsAndShoulders) {
        if (name == berm) return shoulder;
        if (name == shoulder) return berm;
    }
    return {};
}

// The elements with one point, number 1, that each calculation lays into a section: where the grade line
// crosses it over the axis, and over the middle of a track, which may have moved aside. What the user has
// built beside a track can be used on a road.
inline constexpr std::string_view AxisPointName = "OS1", TrackPointName = "OS_TIRA";

// The halves of a median and the grass between them, which has no width where they meet. What the user has
// put on the one goes on along the others.
inline constexpr std::string_view MedianGround[] = {"LOCILNI_BANKINA_LEVO", "LOCILNI_BANKINA_DESNO",
                                                    "LOCILNI_ZATRAVITEV"};
