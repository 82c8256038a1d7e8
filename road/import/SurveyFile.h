#pragma once

#include "host/text/ParseTextFile.h"
#include "terrain/model/TerrainIds.h"

#include <optional>

class c_DataDescArray;
struct AcGePoint3d;

enum class ImportText { NumbersRefused = 51400 };

// What one line of a survey says.
struct SurveyRecord {
    std::optional<std::string> name;
    std::optional<double> first;    // X, a station or an offset
    std::optional<double> second;   // Y, or the height in a profile by stations
    std::optional<double> height;   // absolute or relative
    std::optional<double> reading;  // on a levelling staff
    std::string description;
};

// A text file of surveyed points. It counts the lines that are refused because a number in them would be cut
// short, and tells the user of them when it is closed.
class SurveyFile : public c_ParseTextFile {
public:
    explicit SurveyFile(std::string_view path) : c_ParseTextFile(std::string(path)) {}
    ~SurveyFile() override;

    // Both read the current line and give the number of columns that it had. -1 when a value doesn't fit its
    // column: those before it are kept, unless the line is refused.
    int ParsePrecniLine(const c_DataDescArray& columns, SurveyRecord& record);
    int ParseVpZeminLine(const c_DataDescArray& columns, SurveyRecord& record);

    void RefuseLine();
    int GetRefusedCount() const { return m_refusedCount; }

private:
    enum class Survey { Sections, Profile };

    int ParseLine(Survey survey, const c_DataDescArray& columns, SurveyRecord& record);

    int m_refusedCount = 0;
    std::string m_firstRefused;
};

// Makes a point in the terrain's first surface and appends its id, unless the terrain refuses it.
void AddSurveyedPoint(c_RuTrTockaIdArray& ids, const AcGePoint3d& point, const SurveyRecord& record = {});
