#pragma once

// The entries of the workspace palette's menus, by the numbers that they have in the language library.
enum class MenuEntry {
    NewFolder = 32771,
    NewObject = 32772,
    NewProject = 32775,
    Paste = 32836,
    Rename = 32840,
    Delete = 32841,
    Move = 32842,
    MoveToFirstFolder = 40000,  // and so on for the others

    // Of a design object
    Copy = 32797,
    Recalculate = 32802,
    EraseDrawing = 32798,
    OtherObjects = 32799,
    AdditionalCourses = 32792,
    Settings = 32786,
    Units = 32800,
    DistancePoints = 32787,

    // Of its plan
    EditAxis = 32773,
    EditAdditionalAxis = 33192,
    AxisFromPolyline = 32838,
    DrawPlan = 32780,
    ZoomToPlan = 32778,
    PlanInfo = 32783,
    PlanCurves = 32805,
    StakeOut = 32810,
    StakeOutTable = 32788,
    Lanes = 32801,
    Banks = 33300,

    // Of its longitudinal profile
    EditGradeLine = 32774,
    EditAdditionalGradeLine = 33193,
    EditCrossFall = 32782,
    DrawProfile = 32781,
    ZoomToProfile = 32779,
    ProfileInfo = 32811,
    VerticalCurves = 32806,
    WrittenProfile = 32812,
    TerrainLine = 32815,
    Drainage = 32803,

    // Of its cross sections
    SectionList = 32785,
    Constants = 32776,
    SectionTable = 32813,
    DrawSectionMarks = 2014,
    DrawSectionGround = 32804,
    DrawSheets = 32830,
    ZoomToSheets = 32777,
    Volumes = 32814,
    Totals = 32769,
    Areas = 217,
    DrawSection = 33301,
    EditChannel = 33302,
    RiverExportPoints = 33303,
    RiverExport = 215,
    WaterLevels = 32770,

    // Of a road's traffic equipment
    PlaceSign = 32826,
    PlaceRoadMark = 32829,
    PlaceCrossing = 32835,
    DeleteTraffic = 32831,
    TrafficOverview = 32827,
    TrafficSettings = 32828,

    // Of a road's resultant slopes
    DrawResultantSlopes = 33205,
    EraseResultantSlopes = 33207,
    ResultantSlopeSettings = 33208,
};
