/*
 * Numbers the texts that the constants tree and its dialogs load with LoadRuviString.
 */
#pragma once

enum class ConstantsText {
    BreakSlope = 4178,
    BreakBermWidth = 4179,
    BreakBermFall = 4180,
    StretchOffTheAxis = 53000,
    StretchIsTaken = 53001,
    StretchIsReversed = 53002,
    StretchKeepsValue = 53003,
    ValueTitle = 53011,
    BreaksButton = 53012,
};
