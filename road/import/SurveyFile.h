#pragma once

#include "host/text/LeftOut.h"
#include "host/text/ParseTextFile.h"
#include "host/text/Words.h"
#include "platform/os/Text.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/model/TerrainIds.h"

#include <optional>

class c_DataDescArray;
class c_RuMnUnits;
struct AcGePoint3d;

enum class ImportText {
    // Why something was left out. Each text has the count, and the line or the section that was the first.
    NumbersRefused = 51400,
    LinesWithoutColumns = 51401,
    HeadersIncomplete = 51402,
    SectionsUnknown = 51403,
    SectionsOffAxis = 51404,
    SectionsMisread = 51405,
    SectionsWithoutPoints = 51406,
    PointsIncomplete = 51407,
    PointsOffAxis = 51408,
    StationsTaken = 51409,
    LinesBeforeMarker = 51412,
    HeightsNotMeasured = 51419,
    SectionsBesideFormer = 51413,  // these aren't left out
    NamesakesStay = 51431,         // nor these, with their station
    TypedKept = 51416,
    TypedGone = 51417,
    NamesRepeated = 51420,
    PointsScattered = 51421,
    TakenForPoles = 51422,
    MarksInSmallLetters = 51423,
    NumbersInDoubt = 51424,
    TerrainKept = 51425,  // with the original's name
    HeaderHeightsUnused = 51427,
    PointsForHeaders = 51428,
    FarOffTerrain = 51429,
    BenchmarksUnused = 51430,
    HeadersInDoubt = 51433,
    SurveyedWider = 51434,
    CopiesStay = 51435,     // these are design objects
    GoneToProfile = 51436,  // with their former station

    SectionsRead = 51410,        // count
    SectionsMoved = 51411,       // count
    TerrainChanged = 51426,      // the names of other design objects
    FormerGroundBeside = 51437,  // the names of sections
    FormerGroundStays = 51432,   // count of points
    TracksKept = 51414,          // count, the first and the last section
    TracksInDoubt = 51418,       // the first section, its station, the last section, its station
    CantOfCurves = 51415,        // differs from the list's, by that many millimetres
};

// What one line of a survey says.
struct SurveyRecord {
    std::optional<std::string> name;
    std::optional<double> first;    // X, a station or an offset
    std::optional<double> second;   // Y, or the height in a profile by stations
    std::optional<double> height;   // absolute or relative
    std::optional<double> reading;  // on a levelling staff
    std::string description;
    std::string line;
    bool isRefused = false;  // a number in the line is none that can be used, so it has no values
};

// Whether a cell before a tab holds nothing but a name, of several words perhaps. One that ends with a
// number, or has a track's "(s=", may hold the station too, behind a blank.
bool IsWholeName(std::string_view cell);

// A text file of surveyed points, whose stations may be written as the units show them. When it is closed, it
// tells the user what was left out of it, and why.
class SurveyFile : public c_ParseTextFile {
public:
    SurveyFile(std::string_view path, const c_RuMnUnits& units)
        : c_ParseTextFile(std::string(path)), m_units(units) {}
    ~SurveyFile() override;

    // Both read the current line and give the number of columns that it had. -1 when a value doesn't fit its
    // column: those before it are kept, unless the line is refused.
    int ParsePrecniLine(const c_DataDescArray& columns, SurveyRecord& record);
    int ParseVpZeminLine(const c_DataDescArray& columns, SurveyRecord& record);
    // What a text would say as such a line. Nothing is told of it, and the current line stays.
    SurveyRecord TryPrecniLine(std::string_view text, const c_DataDescArray& columns);

    void LeaveOut(ImportText reason, std::string_view what);
    // What the import has done to others, or left as it was there. Nothing when there is none.
    void Tell(ImportText sentence, std::string_view names);
    // For the current line. Blank ones and those whose numbers were refused don't count here.
    void PassLineOver(const SurveyRecord& record);
    // Once all lines are read, whether an absolute height is the 0 of an instrument that measured none.
    bool IsNotMeasured(double height) const { return height == 0 && m_heights.IsNoGroundAtZero(); }
    void RefuseLine() { LeaveOut(ImportText::NumbersRefused, Trim(GetLine())); }
    // Shows the number of sections read, that of those among them which were there and have moved, and right
    // now what was left out. None is an error.
    void ShowSectionsRead(int count, int moved);

private:
    enum class Survey { Sections, Profile };

    bool BeginsWithLetterBeyondAscii() const;
    int ParseLine(Survey survey, const c_DataDescArray& columns, SurveyRecord& record);

    std::string TakeReport();

    const c_RuMnUnits& m_units;
    std::optional<FullLine> m_fullLine;  // once it was asked for
    LeftOut<ImportText, std::string> m_leftOut;
    std::string m_ofOthers;
    HeightsFound m_heights;  // absolute ones but 0
};

// Makes a point in the terrain's first surface and appends its id, unless the terrain refuses it.
void AddSurveyedPoint(c_RuTrTockaIdArray& ids, const AcGePoint3d& point, const SurveyRecord& record = {});
// The same beside all surfaces, for a list of one design object. What is read into the terrain later doesn't
// change it.
void AddPointBesideTerrain(c_RuTrTockaIdArray& ids, const AcGePoint3d& point,
                           const SurveyRecord& record = {});
