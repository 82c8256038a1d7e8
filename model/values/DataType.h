#pragma once

#include <cstdint>
#include <vector>

class RecordReader;
class RecordWriter;

// Names a datum wherever the user chooses which one goes where: the columns of an import or a list, the
// attributes of a label block. Files hold the numbers, and may hold others than these.
enum class DataType : std::uint32_t {
    None = 1,  // a column to pass over

    // Of points and cross sections.
    Name = 100,
    Number = 101,
    X = 102,
    Y = 103,
    Station = 104,
    TerrainHeight = 105,
    Height1 = 106,
    Height2 = 107,
    Height3 = 108,
    Height4 = 109,
    GradeLineHeight = 110,
    GradeLineAboveTerrain = 111,
    Number1 = 112,
    Text1 = 113,
    Number2 = 114,
    Text2 = 115,
    Angle1 = 116,
    Angle2 = 117,
    Description = 118,
    Z = 119,
    Hectometre = 122,
    Kilometre = 123,
    // Where the neighbouring tracks of a railway cross the section.
    Track1Station = 124,
    Track2Station = 125,
    Track3Station = 126,
    Track4Station = 127,
    Track5Station = 128,
    Track6Station = 129,
    Track7Station = 130,
    Track8Station = 131,

    // Three runs of plain numbers without a fixed meaning.
    FirstValueA = 2000,
    LastValueA = 2004,
    FirstValueB = 3000,
    LastValueB = 3003,
    FirstValueC = 4000,
    LastValueC = 4006,

    // Of the curves of an axis or a grade line.
    ApexLabel = 5000,
    CurveNumber = 5001,
    ApexNumber = 5002,
    CurveLength = 5003,  // with its transitions
    ArcLength = 5004,
    Radius = 5005,
    EntryTransitionLength = 5006,
    ExitTransitionLength = 5007,
    Deflection = 5008,
    EntryTangent = 5009,
    ExitTangent = 5010,
    EntryTangentX = 5011,
    ExitTangentX = 5012,
    ExternalDistance = 5013,
    ApexStation = 5014,
    ApexX = 5015,
    ApexY = 5016,
    EntryClothoidParameter = 5017,
    ExitClothoidParameter = 5018,
    GradeBefore = 5019,
    GradeAfter = 5020,
    ApexHeight = 5021,
    StartStation = 5022,
    EndStation = 5023,
    DistanceToNextApex = 5024,
    DistanceFromPreviousApex = 5025,
    Superelevation = 5026,
    RailCant = 5100,     // metres
    SectionCant = 5101,  // millimetres, as a text

    // The main points of a horizontal curve, each as label, station, x and y.
    StraightToTransitionLabel = 5110,
    StraightToTransitionStation = 5111,
    StraightToTransitionX = 5112,
    StraightToTransitionY = 5113,
    TransitionToArcLabel = 5120,
    TransitionToArcStation = 5121,
    TransitionToArcX = 5122,
    TransitionToArcY = 5123,
    ArcToTransitionLabel = 5130,
    ArcToTransitionStation = 5131,
    ArcToTransitionX = 5132,
    ArcToTransitionY = 5133,
    TransitionToStraightLabel = 5140,
    TransitionToStraightStation = 5141,
    TransitionToStraightX = 5142,
    TransitionToStraightY = 5143,
    StraightToArcLabel = 5150,
    StraightToArcStation = 5151,
    StraightToArcX = 5152,
    StraightToArcY = 5153,
    ArcToStraightLabel = 5160,
    ArcToStraightStation = 5161,
    ArcToStraightX = 5162,
    ArcToStraightY = 5163,

    // Of a calculated cross section.
    LeftAsphaltEdgeHeight = 5200,
    RightAsphaltEdgeHeight = 5201,
    BaseCourseHeight = 5202,
    // Of a railway's section against the points that were measured on the existing track.
    TrackShift = 5203,
    ExistingRailHeight = 5204,
    TrackLift = 5205,
    PoleHeight = 5206,
    PoleDistance = 5207,

    // Columns of a field book.
    OffsetFromAxis = 5300,
    OffsetFromPrevious = 5301,
    HeightAboveAxis = 5302,
    HeightAbovePrevious = 5303,
    LevelReading = 5304,
    ReferenceLevelReading = 5305,

    // The areas of a cross section. Those with a number alone are never calculated.
    CutArea = 5400,
    Quantity1 = 5401,
    Quantity2 = 5402,
    FillArea = 5403,
    BaseCourseArea = 5404,
    Quantity3 = 5405,
    Quantity4 = 5406,
    Quantity5 = 5407,

    // What the slope arrow in a cross section shows.
    MarkedSlope = 22001,
};

// The one so many places on in a run: DataType::Track1Station + 2 is the third track's.
constexpr DataType operator+(DataType type, int places) {
    return static_cast<DataType>(static_cast<std::uint32_t>(type) + static_cast<std::uint32_t>(places));
}

// Both ends count.
constexpr bool IsBetween(DataType type, DataType first, DataType last) {
    return first <= type && type <= last;
}

// An ordered choice of data: the columns of a file, or what a dialog offers.
class c_DataDescArray : public std::vector<DataType> {
public:
    using vector::vector;

    // Each removes only the first occurrence.
    void RemoveType(DataType type);
    void RemoveTypes(const c_DataDescArray& types);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
