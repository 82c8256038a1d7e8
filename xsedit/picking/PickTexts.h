/*
 * Names the numbers of the texts that picking shows; each number has to go on matching its text,
 * and the words noted beside some are the keywords that answers are compared with.
 */
#pragma once

enum class PickText {
    CantOpenEntity = 128,
    NoSectionElement = 132,
    PickSection = 133,
    Length = 140,
    OffsetX = 141,
    OffsetY = 142,
    Slope = 145,
    PickElement = 149,
    PickElementKeywords = 150,  // Seznam
    PickMarker = 151,
    NoPointOfElement = 152,
    OtherSection = 154,
    SecondPointKeywords = 196,  // Seznam
    SecondPoint = 197,
    ElementAdded = 213,
    StartPoint = 234,
    StartPointKeywords = 235,  // Seznam Novatocka Os
    AreaAdded = 247,
    DescriptionAdded = 248,
    NeedsStartPoint = 50000,
    PointWithoutPlace = 50001,
};
