#pragma once

enum class LabelText {
    DimensionLine = 160,
    DirectionKeywords = 161,  // Horizontalno Vertikalno Posevno
    Direction = 162,
    BlockMenu = 163,
    BlockMenuKeywords = 164,  // Dodajanje Brisanje Izhod, as 170 and 236
    MeasureMenu = 169,
    DimensionMenuKeywords = 170,
    SlopeMenu = 232,
    MenuKeywords = 236,
    SlopeFormat = 237,
    SlopeFormatKeywords = 238,  // Procent Razmerje
    HeightPlace = 244,
    HeightPlaceKeywords = 245,  // Levozgoraj levOspodaj Desnozgoraj deSnospodaj
    BlockScale = 50300,
    AreasMenu = 50301,
};
