#pragma once

#include <cstdint>

// The versions of the model's files, each named for what came with it. A reader asks
//
//     if (LoadingHas(FileVersion::TransitionCentres)) ...
//
// In rising order; what came with one version under several names stands there several times.
enum class FileVersion : std::uint32_t {
    StationListInRoad = 3,
    RenumberedSettings = 4,
    UnitKinds = 6,
    BlockScales = 6,
    BlockObjectSwitches = 6,
    SettingsInDesignObject = 7,
    DrainageFolders = 8,
    RoadsOfDrains = 9,
    DrainageKinds = 10,
    CurveCrossFalls = 11,
    EvaluatedPositions = 14,
    OldestReadable = 17,
    IdCounter = 18,
    StationOffset = 19,
    SortedSections = 20,
    BlockFileNames = 20,
    FourSectionGrounds = 21,
    TerrainLinePlanPoints = 23,
    SecondDistance = 24,
    AdditionalLanes = 27,
    CrossFallSections = 28,
    TerrainLineSampling = 29,
    SixteenUnits = 30,
    SpareTableRows = 33,
    CrossFallRuns = 36,
    DistancePointStations = 39,
    DistancePointSorting = 40,
    SectionIds = 41,
    BoundPositions = 42,
    SectionWidths = 43,
    TrafficEquipment = 46,
    LaneCrossFallSwitch = 46,
    CrossingLayer = 47,
    SectionClassMarks = 49,
    SectionGroundInThirdList = 50,
    TerrainLineSpareByte = 51,
    BlockObjectTexts = 52,
    VersionedPointLists = 53,
    TerrainBody = 53,
    StationListInDesignObject = 54,
    StationListInRoadAgain = 55,
    SectionKindMarks = 55,
    NoStationListInRoad = 56,
    OwnProfile = 58,
    TerrainLineOnSurface = 59,
    TableRows = 60,
    CharacteristicProfiles = 61,
    AreaTypes = 62,
    AdditionalAlignments = 63,
    AlignmentNames = 63,
    TransitionCentres = 64,
    NoAreaTypes = 65,
    RiverBanks = 66,
    OwnersOfElementTypes = 67,
    ElevationVariants = 68,
    RecordsOfElementKinds = 69,
    SignPostIds = 70,
    RegulationOption = 71,
    BodyHatches = 72,
    DescriptionValueIds = 73,
    OldMarkedPoints = 77,
    ElementPoints = 78,
    NoSpareTableRows = 80,
    AreaDrawingOption = 81,
    IdCounterAlone = 83,
    LaneIds = 84,
    LaneVersions = 85,
    WideningRuns = 89,
    SecondOldMarkedPoints = 90,
    WorkspaceMarker = 94,
    MarkedPoints = 95,
    AllSettings = 95,
    FormerRoads = 96,
    BoundLinesInOrder = 96,
    Current = 96,
};

// The version that every writer produces.
constexpr std::uint32_t GetCurrentFileVersion() {
    return static_cast<std::uint32_t>(FileVersion::Current);
}

// The version of the records that are being read: the current one, unless a LoadingScope says otherwise.
std::uint32_t GetLoadingFileVersion();

inline bool LoadingHas(FileVersion version) {
    return GetLoadingFileVersion() >= static_cast<std::uint32_t>(version);
}

// What is added to every id that is read. The oldest files number each project's objects from the start.
std::uint32_t GetLoadIdOffset();

// While it stands, records are read as those of that version, and with that id offset. Scopes nest. One
// without arguments is for records that were written a moment ago.
class LoadingScope {
public:
    explicit LoadingScope(std::uint32_t version = GetCurrentFileVersion(), std::uint32_t idOffset = 0);
    ~LoadingScope();
    LoadingScope(const LoadingScope&) = delete;
    LoadingScope& operator=(const LoadingScope&) = delete;

private:
    std::uint32_t m_versionBefore;
    std::uint32_t m_idOffsetBefore;
};
