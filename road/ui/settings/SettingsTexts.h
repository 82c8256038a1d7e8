/*
 * Numbers of the texts that the settings dialogs load with LoadRuviString; each has to match its
 * entry in the resources.
 */
#pragma once

enum class SettingsText {
    RoadCaption = 3980,
    RowField = 3981,
    RowTitle = 3982,
    RowTitleHeight = 3984,
    RowValueHeight = 3985,

    AboutCentre = 52000,
    AboutInnerEdge = 4154,
    AboutAxis = 4204,
    AboutInnerEdgeFallingOutwards = 4205,

    UnitsCaption = 4176,
    Metres = 4001,
    Kilometres = 4002,
    KilometresPlusMetres = 4003,
    PerMille = 4004,
    Percent = 4005,
    Gon = 4006,
    Degrees = 4007,
};
