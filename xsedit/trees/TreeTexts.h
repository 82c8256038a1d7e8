/*
 * Numbers of the display strings that LoadRuviString fetches; several are format patterns, whose
 * placeholders must match the arguments passed to FormatText.
 */
#pragma once

enum class TreeText {
    Vector = 50032,
    Intersection = 50033,
    RayIntersection = 50034,
    Fixed = 50035,
    GlobalIntersection = 50036,
    Global = 50037,
    Middle = 50038,
    SeparateXY = 50039,
    ElementIntersection = 50040,
    Conditional = 50041,
    Unknown = 50042,
    Unconditional = 50043,
    Title = 50044,
    Alternative = 50045,
    Characteristic = 50046,
    DeletePoint = 50047,
    DeleteElement = 50048,
};
