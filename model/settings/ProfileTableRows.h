#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

class RecordReader;
class RecordWriter;

// What a band of the table under the longitudinal profile shows.
enum class ProfileBand : std::uint32_t {
    None = 0,
    // At each cross section, or along the axis.
    SectionName = 1000,
    SectionStation = 1001,
    SectionTerrainHeight = 1002,
    SectionGradeLineHeight = 1003,
    SectionHeightDifference = 1004,
    PlanumHeight = 1005,
    Directions = 1008,
    Grades = 1009,
    Twist = 1010,
    CrossFalls = 1011,
    SectionSpacing = 1012,
    SectionStation2 = 1013,
    SectionKilometres = 1014,
    // The heights of the asphalt's edges, by the number of the point in the section.
    LeftAsphaltEdge2 = 1015,
    LeftAsphaltEdge4 = 1016,
    LeftAsphaltEdge6 = 1017,
    RightAsphaltEdge3 = 1018,
    RightAsphaltEdge5 = 1019,
    RightAsphaltEdge7 = 1020,
    // Not offered to the user.
    Station = 2000,
    TerrainHeight = 2001,
    GradeLineHeight = 2002,

    WaterLevel = 3000,
};

// "???" for a number that is none of them.
std::string GetVpTableFieldName(ProfileBand field);
// Those that the user may choose, in the order in which they are offered.
std::span<const ProfileBand> GetVpTableFieldIds();
// The band that a number in a file stands for: two of them have changed their numbers.
ProfileBand ProfileBandFromStored(std::uint32_t stored);

// A band of that table. Its sizes are on paper, so they grow with Setting::ProfileScale.
struct c_RuMnVpTableVrstica {
    c_RuMnVpTableVrstica() = default;
    c_RuMnVpTableVrstica(ProfileBand field, std::string title, std::string layerPart, double rowHeight,
                         double titleHeight, double valueHeight);
    // Leaves the text style as it is.
    void Set(ProfileBand field, std::string title, std::string layerPart, double rowHeight,
             double titleHeight, double valueHeight);

    bool operator==(const c_RuMnVpTableVrstica&) const = default;
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    ProfileBand field = ProfileBand::None;
    double rowHeight = 2;  // centimetres
    std::string title;
    double titleHeight = 4;  // millimetres
    double valueHeight = 2;  // millimetres
    std::string layerPart;   // follows the profile's layer prefix
    std::string textStyle;
};

// From the top down.
class c_RuMnVpTableVrsticaList : public std::vector<c_RuMnVpTableVrstica> {
public:
    using vector::vector;

    bool IsEqual(const c_RuMnVpTableVrsticaList& other) const { return *this == other; }
    bool IsDifferent(const c_RuMnVpTableVrsticaList& other) const { return !IsEqual(other); }

    bool Save(RecordWriter& out) const;
    // Appends. Those that were read before a damaged one stay.
    bool Load(RecordReader& in);
};
