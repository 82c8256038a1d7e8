#pragma once

enum class SectionProfileText {
    HeightRow = 156,
    OffsetRow = 157,
    NoCharacteristicProfile = 159,
    Station = 3978,  // across the section, from its left end
};
