#pragma once

// Prompts begin with a line feed; messages don't. A list of keywords holds the words that the user types,
// " _ ", and the words that the program knows.
enum class EditorText {
    // The profile.
    AddBreakKeywords = 101,
    AddBreak = 102,
    EditBreakKeywords = 103,
    EditBreak = 104,

    // The plan.
    AddArcKeywords = 4062,
    AddArc = 4063,
    InsertArcBefore = 4064,
    InsertedArc = 4065,
    AddedArcSecondPoint = 4066,
    EditCurveKeywords = 4067,
    EditCurve = 4068,
    NoCurve = 4069,
    MoveApexKeywords = 4070,
    MoveApex = 4071,
    ChangeArcKeywords = 4072,
    ChangeArc = 4073,
    ChangedArcSecondPoint = 4074,
    DeleteCurve = 4075,
    NoCurveToDelete = 4076,
    AddApexKeywords = 4077,
    AddApex = 4078,
    InsertApexBefore = 4079,
    InsertedApex = 4080,

    // Sections that are picked in the plan.
    PickSectionKeywords = 4081,
    PickSection = 4082,
    OffAxis = 4083,
    PlaceSection = 4084,
    SectionStation = 4085,
    TypeStation = 4086,

    // Tangents.
    TangentKeywords = 4089,
    TangentOperation = 4090,
    PickTangent = 4091,
    OffsetDistance = 4092,
    OffsetSide = 4093,
    PickTangentKeywords = 4094,
    Pivot = 4095,
    PivotOffTangent = 4096,
    Direction = 4097,
    RotationTitle = 4098,
    PolarTitle = 4099,
    ParallelTitle = 4100,
    DirectionKeywords = 4101,
    TurnAngle = 4102,
    DeflectedCurve = 4103,
    DeflectionTitle = 4104,
    DeflectedTangent = 4105,
    ForeignTangent = 4106,
    Deflection = 4107,
    DeflectedCurveKeywords = 4108,

    // Stretches of cross-fall.
    PointRefused = 4136,
    StretchRefused = 4137,
    StretchCancelled = 4138,
    NoStretches = 4139,
    StretchDeleted = 4140,
    StretchRange = 4141,

    // Joining two curves.
    TooFewCurves = 4167,
    JoinMethod = 4168,
    JoinMethodKeywords = 4169,
    JoinPivot = 4170,
    JoinPivotKeywords = 4171,
    NoTangent = 4172,
    Lengthening = 4173,
    LengtheningKeywords = 4174,
    JoinedTangent = 4175,

    NoArc = 51200,
    TangentStays = 51201,
    NoAngle = 51202,
    NoRadius = 51203,
    EmptyStretch = 51204,
    NothingToUndo = 51205,
    CornerTooFlat = 51206,
    RegulationArcKeywords = 51208,
    RegulationArc = 51209,

    // The profile, continued.
    NoElement = 54000,
    MoveBreak = 54001,
    MoveBreakKeywords = 54002,
    DeleteBreak = 54003,
    EditCascade = 54004,
    EditCascadeKeywords = 54005,

    // Sections that are picked in the profile.
    PickInProfile = 54006,
    TypeStationInProfile = 54007,
    PlaceFromProfile = 54008,
    StationFromProfile = 54009,

    // The questions for stretches of cross-fall.
    StretchAction = 54010,
    StretchActionKeywords = 54011,
    StretchStation = 54012,
    StretchStationKeywords = 54013,
    StretchCrossFall = 54014,
    PickStretch = 54015,

    // Additional axes and grade lines.
    PickPolyline = 54016,
    WhichAxis = 54017,
    WhichAxisKeywords = 54018,
    AxisName = 54019,
    AxisExists = 54020,
    PickAxis = 54021,
    PickedAxis = 54022,
    NoSuchAxis = 54023,
    WhichGradeLine = 54024,
    WhichGradeLineKeywords = 54025,
    GradeLineName = 54026,
    GradeLineExists = 54027,
    PickGradeLine = 54028,
    PickedGradeLine = 54029,
    NoSuchGradeLine = 54030,
    YesNoKeywords = 54031,
    NameKeywords = 54032,

    // Partial transitions.
    WhichArcKeywords = 54033,
    WhichArc = 54034,
    WhichTransition = 54035,
    TransitionLength = 54036,
    NewTransitionLength = 54037,
    NoPartialTransition = 54038,
    NoNeighbouringArc = 54039,
    TransitionImpossible = 54040,

    // The search that joins two curves.
    Attempt = 54041,
    Joined = 54042,
    NotJoined = 54043,

    // Arcs: one through three points, and three in the corner of two lines.
    ThirdPoint = 54044,
    FirstLine = 54045,
    SecondLine = 54046,
    LinesDontCross = 54047,
    PickCorner = 54048,
    MiddleRadius = 54049,

    NoStation = 54050,
    ApexTaken = 54051,

    // An axis that goes on with a polyline.
    PolylineAlongAxis = 54052,
    StraightToPolyline = 54053,
    PolylineLeadsBack = 54054,
    NoPolyline = 54057,

    PartsJoined = 54056,

    AxisNameTaken = 54059,
    NameIsInSections = 54060,

    ArcAtEnd = 54061,
    NoApexAhead = 54062,
};
