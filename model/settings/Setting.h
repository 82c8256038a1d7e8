#pragma once

#include <cstdint>

// The keys of a design object's drawing settings. The end of a name tells the type: a Layer or a Prefix is a
// text, a Block a block description. Layers are stored without the prefix of their view.
enum class Setting : std::uint32_t {
    // The plan's layers.
    PlanLayerPrefix = 10000,
    PlanTangentsLayer = 10001,
    PlanApexesLayer = 10002,
    AxisLayer = 10004,
    CurveLabelsLayer = 10005,
    HectometresLayer = 10006,
    KilometresLayer = 10007,
    PlanGradesLayer = 10008,
    StakeOutLayer = 10009,
    ResultantSlopesLayer = 10010,
    BodyHatchLayer = 10108,
    BodyOutlineLayer = 10109,
    BodyDitchLayer = 10110,
    BodyBermLayer = 10111,
    BodySlopeLayer = 10112,
    BodyRoadEdgeLayer = 10113,
    BodyGutterLayer = 10114,
    BodySidewalkLayer = 10115,
    PlanLeftBankLayer = 10124,  // the banks only of a river regulation
    PlanRightBankLayer = 10125,

    // The plan.
    PlanScale = 10100,                // real, 1 : this
    DrawCurveLabels = 10101,          // switch, on again after loading an old file
    DrawGradeMarksInPlan = 10120,     // switch, on again after loading an old file
    RebuildWideningAxes = 10103,      // switch: after each edit of the axis
    BodyHatchSpacing = 10107,         // real, metres along the axis
    DrawSlopeHatching = 22003,        // switch; it also gives the body its lines of ditches and slopes
    DrawStakeOutMarks = 10126,        // switch
    StakeOutMarksShowHeight = 10127,  // switch: beside their number
    FirstStakeOutNumber = 10147,      // integer
    CurveLabelBlock = 10102,
    SectionOnAxisBlock = 10104,
    MainPointLeftBlock = 10116,
    MainPointRightBlock = 10117,
    HectometreBlock = 10118,
    KilometreBlock = 10119,
    GradeApexInPlanBlock = 10121,
    GradeBeforeInPlanBlock = 10122,
    GradeAfterInPlanBlock = 10123,
    StakeOutHeightBlock = 10128,
    StakeOutNumberBlock = 10129,
    StakeOutHeightAndNumberBlock = 10130,

    // The arrows of the slope that grade and cross fall give together.
    DrawResultantSlopes = 10131,  // switch
    ResultantSlopeLeftBlock = 10132,
    ResultantSlopeRightBlock = 10133,
    ResultantSlopeStep = 10134,        // real, metres
    ResultantSlopesByStep = 10135,     // switch
    ResultantSlopeLowerLimit = 10136,  // real, percent
    ResultantSlopeUpperLimit = 10137,
    ResultantSlopeColourBelow = 10138,  // integers
    ResultantSlopeColourBetween = 10139,
    ResultantSlopeColourAbove = 10140,
    ResultantSlopeSecondColourBelow = 10141,
    ResultantSlopeSecondColourBetween = 10142,
    ResultantSlopeSecondColourAbove = 10143,
    ResultantSlopeBlockFactor = 10144,  // real

    // The longitudinal profile.
    ProfileLayerPrefix = 11000,
    ProfileTerrainLayer = 11001,
    GradeLineLayer = 11002,
    ProfileTangentsLayer = 11003,
    ProfileApexBlocksLayer = 11004,
    ProfileApexVerticalsLayer = 11005,
    ProfileScaleBarLayer = 11104,
    ProfileLeftBankLayer = 11109,
    ProfileRightBankLayer = 11110,
    ProfileScale = 11100,  // reals, 1 : this
    ProfileHeightScale = 11101,
    ProfileOriginX = 11102,  // reals
    ProfileOriginY = 11103,
    ProfilePlace = 11115,        // integer from 1: the workspace's profiles stand one above the other
    ProfileMarginBelow = 11107,  // reals, metres: how far the datum lies under the lowest height
    ProfileMarginAbove = 11108,
    GradeBreakBlock = 11105,
    SecondGradeBreakBlock = 11106,
    DrawProfileTerrainLabels = 10145,     // switch
    CrossFallMarksAtChangesOnly = 11111,  // switch; this and the next three for the band of cross falls
    CrossFallMarksBetween = 11112,        // switch
    CrossFallMarksMaxSpacing = 11113,     // real, metres
    CrossFallMarkTextGap = 11114,         // real, drawing units

    // The cross sections.
    SectionScale = 11500,  // real, 1 : this
    SectionLayerPrefix = 11501,
    DrawSectionTerrainLabels = 10146,  // switch
    SectionNameBlock = 11502,
    Track1SectionNameBlock = 11503,  // with the station of a neighbouring track
    Track2SectionNameBlock = 11504,
    Track3SectionNameBlock = 11505,
    Track4SectionNameBlock = 11506,
    Track5SectionNameBlock = 11507,
    Track6SectionNameBlock = 11508,
    Track7SectionNameBlock = 11509,
    Track8SectionNameBlock = 11510,
    ExistingTrackBlock = 10105,
    SectionTitleBlock = 10106,
    SectionAreasBlock = 22002,
    SectionAreasOffsetX = 20048,  // reals, metres from the first point of the planum
    SectionAreasOffsetY = 20049,

    // What a new curve gets; reals, metres.
    NewVerticalRadius = 12000,
    NewRadius = 12001,
    NewTransitionLength = 12002,

    // The road.
    FirstSectionNumber = 14000,  // integers
    FirstCurveNumber = 14001,
    DesignSpeed = 15000,     // real, km/h
    LaneWidth = 15001,       // real
    LaneCount = 15002,       // integer
    ExtraWidthLeft = 15003,  // reals, metres, along the whole axis
    ExtraWidthRight = 15004,
    SuperelevationMode = 15005,  // integer: what the carriageway turns about
    DualCarriageway = 15007,     // switch
    StraightsFallRight = 15008,  // switch, where no fall was typed: the axis was turned round

    // The railway.
    UseNeighbouringTracks = 16000,   // switch, off again after loading an old file
    NeighbouringTracks = 16001,      // object references
    VerticalCurveThreshold = 21011,  // real, per mille: a smaller change of grade isn't rounded
};

// The one so many places on in a run: Setting::SectionNameBlock + 3 is that for the third track.
constexpr Setting operator+(Setting setting, int places) {
    return static_cast<Setting>(static_cast<std::uint32_t>(setting) + static_cast<std::uint32_t>(places));
}
