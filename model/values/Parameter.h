#pragma once

#include <cstdint>

// The parameters that shape a cross section. They stand in a tree of folders (c_RuMnDataValFolder). Lengths
// are metres; what is named a slope or a fall is a SlopeRatio.
enum class Parameter : std::uint32_t {
    // Of a carriageway, in the sub-folders of its folder General.
    AsphaltThickness1 = 20000,
    AsphaltThickness2 = 20001,
    AsphaltThickness3 = 20018,
    BaseCourseMinThickness1 = 20002,
    BaseCourseMinThickness2 = 20133,
    BaseCourseFillSlope = 20136,
    BaseCourseBreakPlace = 20134,  // a BaseCourseBreak
    BaseCourseBreakDistance = 20135,
    BaseCourseFall = 20021,
    PlanumFall = 20004,
    TopsoilThickness = 20003,

    // Of an edge of the road, in the folders that their names begin with; the first two in DrainageMode.
    CutDrainageKind = 20005,  // a CutDrainage
    HasSidewalk = 20006,
    SidewalkWidth = 20100,
    SidewalkThickness1 = 20101,
    SidewalkThickness2 = 20141,
    SidewalkFall = 20102,
    SidewalkBaseMinThickness1 = 20103,
    SidewalkBaseMinThickness2 = 20142,
    SidewalkBaseFall = 20104,
    SidewalkEdgingWidth = 20105,
    SidewalkEdgingHeight = 20140,
    GutterWidth = 20106,
    GutterThickness = 20107,
    GutterFall = 20108,
    KerbWidth = 20109,
    KerbHeight = 20110,
    KerbHeightAboveRoad = 20111,
    KerbChamferWidth = 20112,
    SwaleWidth = 20113,
    SwaleThickness = 20114,
    SwaleDepth = 20115,
    DrainPipeDiameter = 20116,
    DrainPipeTrenchSlope = 20117,
    DrainPipeDistance = 20118,  // from the asphalt
    DrainPipeDepth = 20119,
    DrainPipeDrawn = 20137,
    DitchDepth = 20120,
    DitchBottomWidth = 20121,
    DitchSlope = 20122,
    CutSlope = 20123,  // this and the next four in Slopes
    FillSlope = 20124,
    SlopeThickness = 20146,
    CutSlopeBreaks = 20138,
    FillSlopeBreaks = 20139,
    BermWidth = 20125,
    BermFall = 20126,
    BermThickness = 20145,
    ShoulderWidth = 20127,
    ShoulderThickness = 20144,
    ShoulderMinFall = 20128,
    DrainingLength = 20129,
    DrainingBankHeight = 20130,
    DrainingFall = 20131,
    BaseCourseWideningFall1 = 20022,
    BaseCourseWideningFall2 = 20023,
    PlanumWideningFall1 = 20019,
    PlanumWideningFall2 = 20020,
    CorridorWidth = 20143,

    // Of a motorway's median: in its folder General and below it,
    MedianKind = 20024,  // a MedianEdge
    MedianAsphaltThickness = 20035,
    MedianDrainPipeDiameter = 20037,
    MedianDrainPipeTrenchSlope = 20036,
    MedianDrainPipeDistance = 20039,
    MedianDrainPipeDepth = 20040,
    MedianDrainPipeDrawn = 20038,
    MedianDitchDepth = 20045,
    MedianDitchBottomWidth = 20046,
    MedianDitchSlope = 20047,
    // and in MedianLeft and MedianRight and below them.
    MedianWidthLeft = 20007,
    MedianWidthRight = 20008,
    MedianGutterWidth = 20028,
    MedianGutterThickness = 20029,
    MedianGutterFall = 20030,
    MedianKerbWidth = 20031,
    MedianKerbHeight = 20032,
    MedianKerbHeightAboveRoad = 20033,
    MedianKerbChamferWidth = 20034,
    MedianShoulderWidth = 20025,
    MedianShoulderThickness = 20026,
    MedianShoulderFall = 20027,
    MedianBaseCourseFall = 20041,
    MedianFollowsBaseCourse = 20042,
    MedianBaseCourseFallBetween = 20043,
    MedianFollowsBaseCourseBetween = 20044,

    // Of a railway, in Track.
    RailAndSleeperKind = 21000,  // a RailAndSleeper
    BallastShoulder = 21001,
    BallastSlope = 21002,
    BallastWidth = 21003,
    TrackPlanumWidthLeft = 21004,
    TrackPlanumWidthRight = 21005,
    TrackPlanumFall = 21006,
    TrackPlanumFollowsCant = 21007,
    TrackPlanumBreak = 21008,
    LimitCant = 21009,
    TrackShoulderWidening = 21010,

    // Only in old files; merging moves them to their present places.
    OldMedianShoulderWidthLeft = 20009,
    OldMedianShoulderFallLeft = 20010,
    OldMedianShoulderWidthRight = 20011,
    OldMedianShoulderFallRight = 20012,
    OldMedianDitchDepth = 20013,
    OldMedianDrainPipeDepth = 20014,
    OldSlopeThickness = 20015,
    OldShoulderThickness = 20016,
    OldBermThickness = 20017,
};

// The choices of those parameters that aren't yes or no.
enum class CutDrainage { Swale = 1, Ditch = 2 };
enum class MedianEdge { ShoulderOnly = 1, GutterAndKerb = 2 };
enum class BaseCourseBreak { AtAsphaltEdge = 0, AtAxis = 1 };
enum class RailAndSleeper { Uic60OnConcrete = 0, Uic60OnWood = 1, S49OnConcrete = 2, S49OnWood = 3 };

// The folders of the tree:
//
//     Root
//         Motorway
//             MotorwayLeft: a carriageway, and OuterEdgeLeft: an edge
//             MotorwayRight: a carriageway, and OuterEdgeRight: an edge
//             Median
//                 General: DrainPipe, Ditch
//                 MedianLeft, MedianRight: Gutter, Kerb, Shoulder, BaseCourse
//         Road: a carriageway, and Left and Right: an edge each
//         Track, in a railway's tree alone
//
// A carriageway is General with Asphalt, BaseCourse, Planum and Topsoil. An edge is DrainageMode to Corridor,
// BaseCourse and Planum.
enum class ParameterFolder : std::uint32_t {
    Root = 0,
    Road = 1,
    Motorway = 2,
    MotorwayLeft = 3,
    MotorwayRight = 4,
    General = 10,
    Left = 11,
    Right = 12,
    Asphalt = 13,
    BaseCourse = 14,
    Planum = 15,
    Topsoil = 16,
    Median = 17,
    MedianGeneral = 18,  // in no tree
    MedianLeft = 19,
    MedianRight = 20,
    OuterEdgeLeft = 21,
    OuterEdgeRight = 22,
    DrainageMode = 200,
    Sidewalk = 201,
    Gutter = 202,
    Kerb = 203,
    Swale = 204,
    DrainPipe = 205,
    Ditch = 206,
    Slopes = 207,
    Berm = 208,
    Shoulder = 209,
    Draining = 210,
    Corridor = 211,
    Superstructure = 1000,  // in no tree
    Track = 1001,
};
