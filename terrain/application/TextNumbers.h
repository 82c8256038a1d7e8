#pragma once

// The texts of the terrain's language libraries, by the numbers under which the libraries hold them. Behind
// each stands what the program puts into its placeholders, in this order: counts are "%ld", heights "%lf".
//
// No text begins or ends with a line feed, and no prompt with a colon: whoever shows one on the command line
// adds these, and the default between them. A prompt with keywords names them: "New point [Nove/Obstojece]".
enum class ZeminText : unsigned {
    // Points typed and picked
    NewPointPrompt = 102,
    NewPointKeywords =
        103,  // keywords; must hold "Nove" (two new points) and "Obstojece" (two existing ones)
    SecondIsNoTerrainPoint = 104,
    PointBetweenPrompt = 105,
    NamePrompt = 106,
    DescriptionPrompt = 107,
    FirstOfTwoPointsPrompt = 108,
    SecondOfTwoPointsPrompt = 109,
    HeightPrompt = 110,
    FootNotBetweenPoints = 111,
    FirstIsNoTerrainPoint = 112,
    SurfaceHasNoPoints = 113,
    SelectDrawnPoints = 122,
    SelectDrawnPointsAndLines = 482,
    SelectOnePoint = 125,
    PointChanged = 133,
    EntityIsNoTerrainPoint = 134,
    RecordsDeleted = 135,  // count
    HeightHere = 136,      // height
    NoHeightHere = 138,

    // Break lines
    SelectBreakLines = 123,
    BreakLinesAdded = 124,  // a label; the count follows it
    SelectStrings = 126,
    AreStringsConstraintsPrompt = 128,
    StringsMadeConstraints = 129,  // count
    StringsMadeOrdinary = 130,     // count
    DesignsLeftOut = 419,          // count
    BreakLinesCross = 418,         // x, y, height of the older line, height of the other
    BreakLinesRenewed = 467,       // count
    BreakLinesBeside = 468,        // count, x and y of the first
    KeepOldBreakLinesPrompt = 273,
    YesNoKeywords = 274,  // keywords; must hold "Da"

    // Terrain read from the drawing
    SelectTerrainEntities = 120,
    SelectBlocks = 127,
    ProgressLabel = 178,
    LowestHeightPrompt = 237,
    HighestHeightPrompt = 305,
    EntitiesUsed = 306,        // used, selected
    EntitiesPassedOver = 494,  // count
    EntitiesOutOfRange = 307,  // count, lowest height, highest height
    TerrainAdded = 308,        // points, strings or segments
    HeightsFound = 309,        // lowest height, highest height
    BlocksUsed = 310,          // used, selected
    BlocksOutOfRange = 311,    // count, lowest height, highest height
    PointsAdded = 313,         // count
    BlockNamePrompt = 32796,
    HeightTagPrompt = 33151,
    NameTagPrompt = 33152,
    DescriptionTagPrompt = 33153,

    // What an import leaves out. Of lines of a file: count, number of the first, its text.
    LinesPassedOver = 409,
    LinesAtTakenPlaces = 410,
    LinesWithoutXyz = 411,
    LinesOfHeightZero = 474,
    // Of what a drawing holds: count, x and y of the first, what is written there.
    PointsAtTakenPlaces = 412,
    PointsTooFarOut = 413,
    BreakLinesAtTakenPlaces = 414,
    UprightPieces = 415,
    BlocksWithoutHeight = 416,
    VerticesMoved = 417,

    // The project and its file
    WritingFailed = 276,
    CannotOpenOrCreate = 277,  // its first 30 characters are shown, above the file's path
    ReadingFailed = 278,
    UnsupportedVersion = 279,
    NoTerrainFile = 280,
    SavingFailed = 281,
    SaveChangesQuestion = 282,  // yes, no, cancel
    FirstSurfaceName = 283,
    SecondSurfaceName = 314,
    ProjectSaved = 430,    // path
    DesignsStandOn = 475,  // name of a surface

    // The palette
    NoPointGroupSelected = 115,
    GroupDeleted = 116,
    TypedHeightsDeleted = 495,  // a line for each
    ExportTitle = 121,
    BlockNameIsEmpty = 131,
    TreeRoot = 284,
    ImportEntitiesTip = 285,
    ImportBlocksTip = 286,
    ImportFileTip = 287,
    NewPointTip = 288,
    DeletePointsTip = 289,
    ChangePointTip = 290,
    DrawSurfaceTip = 291,
    DrawTriangulationTip = 292,
    EraseSurfaceDrawingTip = 293,
    HeightTip = 294,
    SurfaceDeleted = 316,
    BlockIsMissing = 420,  // its name, its file
    Line = 461,
    PointsOfSurface = 462,      // its name
    HeightsLeftOut = 463,       // count
    PointsThereBefore = 464,    // count
    PointsRecoded = 483,        // count
    PointsNowGround = 485,      // count, x and y of the first
    NumbersForCodes = 486,      // count, x and y of the first
    PointsRenewed = 465,        // count
    SurveyMoved = 466,          // metres
    HeightsMoved = 492,         // metres
    PointsAmongFormer = 471,    // count, metres, x and y of the farthest
    PlacesAmongFormer = 487,    // count, the farthest ones
    FormerGroundLeft = 489,     // points, break lines, metres, x and y of the farthest
    PointsInSections = 479,     // count
    PointsNotInSurvey = 472,    // count, name, x and y of the first
    DeletedPointsAgain = 484,   // count, x and y of the first
    NamesElsewhere = 480,       // count, name, x and y of the first
    VerticesLeft = 481,         // count, x and y of the first
    PointsFarAway = 473,        // kilometres, count, x and y of the first
    PointsTakenForPoles = 476,  // count, x and y of the first
    MarksInSmallLetters = 488,  // count, x and y of the first, its code in capitals
    MarksAmongFormer = 477,     // count, code
    LinesAlongRails = 493,      // count, x and y of the first
    TrianglesRead = 469,        // count
    DrawingProgress = 317,
    TriangulationProgress = 318,

    // Why something can't be chosen
    SelectSurfaceFirst = 400,
    SurfaceIsEmpty = 401,
    CivilSurfaceIsFixed = 402,  // it is changed where it was made
    GridIsFixed = 403,
    GroupIsEmpty = 404,
    UseSurfaceMenu = 405,
    NoCivilSurfaces = 406,
    SurfaceKeepsKind = 407,
    MakeSurfaceFirst = 408,

    // The points of a surface: read, asked for, drawn and removed
    PointsRead = 50000,          // count
    NoPointsRead = 50001,        // path
    PointsWritten = 490,         // count
    BreakLinesNotWritten = 491,  // count
    PointPrompt = 50002,
    PointsDrawn = 50003,    // count
    PointsRemoved = 50005,  // count
    NoSurface = 50006,
    SelectPointsToRemove = 50007,
    NoEntitySelected = 50008,
    SelectAreas = 50009,
    NoLineSelected = 50010,
    NeedsClosedPolyline = 50011,
    SurfaceNameNeeded = 50012,
    ChooseCivilSurface = 50013,
    LineCrossings = 50014,  // count

    // Blocks that mark points
    NoBlockSelected = 50020,
    BlocksSelected = 50021,       // count, count of different ones
    BlockNotSelected = 50022,     // its name
    AttributeNotSelected = 50023  // its tag
};
