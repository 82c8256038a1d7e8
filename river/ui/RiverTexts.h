/*
 * Numbers the texts that the river code shows, for LoadRuviString, message boxes and keyword
 * questions.
 */
#pragma once

// The values are written out, so that a new entry doesn't shift the others.
enum class RiverText {
    NotARegulation = 125,

    BankKeywords = 52700,
    WhichBank = 52701,
    ChangeKeywords = 52702,
    WhichChange = 52703,
    // Takes the count of points, which may be 0.
    PointsRemoved = 52704,
    PointsMissing = 52706,  // the river's name, count

    OffAxis = 52710,
    NothingMarked = 52711,
    WithoutMarkedPoints = 52712,
    WithoutGround = 52713,
    WithoutBanks = 52714,
    FlowsUphill = 52715,
    WithoutCorners = 52716,
    CrossingSections = 52717,
    BesideBanks = 52718,
    BankInChannel = 52719,

    ResultsDamaged = 52720,
    NoResults = 52721,
    LevelsImported = 52722,
    WithoutLevel = 52723,
    FirstOfSeveral = 52724,
    CalculatedElsewhere = 52725,
    NamedAlike = 52726,
    LevelsOfOthers = 52727,  // of which rivers, this one's name in the file

    CannotWrite = 52730,
    CannotRead = 52731,
    Exported = 52732,
};
