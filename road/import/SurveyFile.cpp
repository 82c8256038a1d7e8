/*
 * Reads lines of a survey file into records, column by column, and adds the points to the terrain.
 * Lines of sections and of long profiles both go through ParseLine, which returns how many columns
 * it filled, or a negative number if the line doesn't fit. What was left out is gathered on the
 * way until TakeReport hands it out and clears it. ShowSectionsRead takes it for its message, and
 * the destructor prompts whatever remains.
 */
#include "road/import/SurveyFile.h"

#include "alignment/route/StationFormat.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/DataType.h"
#include "platform/os/Format.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/files/Coordinate.h"

#include <algorithm>
#include <ranges>

namespace {

// Characters.
constexpr std::size_t LongestName = 64;
constexpr std::size_t LongestDescription = 128;
constexpr std::size_t LongestQuotedLine = 80;

constexpr int Misfit = -1;

// Null for a column that holds no number in that kind of file.
std::optional<double>* NumberOf(SurveyRecord& record, DataType column, bool isProfile) {
    using enum DataType;
    // Columns that share a field exclude each other: with two of them in one line, the later
    // overwrites the earlier. In a long profile the terrain height takes the field that Y has in
    // sections.
    switch (column) {
        case X:
        case Station:
        case OffsetFromAxis:
        case OffsetFromPrevious:
            return &record.first;
        case Y:
            return &record.second;
        case TerrainHeight:
            return isProfile ? &record.second : nullptr;
        case Z:
        case HeightAboveAxis:
        case HeightAbovePrevious:
            return &record.height;
        case LevelReading:
        case ReferenceLevelReading:
            return isProfile ? nullptr : &record.reading;
        default:
            return nullptr;
    }
}

// Empties the record, so that no half-read values remain, and marks it, so that PassLineOver
// doesn't report the line once more.
int Refuse(SurveyRecord& record) {
    record = {};
    record.isRefused = true;
    return Misfit;
}

bool IsAbsoluteHeight(DataType column) {
    return column == DataType::TerrainHeight || column == DataType::Z;
}

bool IsHeight(DataType column) {
    using enum DataType;
    return IsAbsoluteHeight(column) || column == HeightAboveAxis || column == HeightAbovePrevious;
}

bool IsText(DataType column) {
    return column == DataType::Name || column == DataType::Description;
}

// Whether the line begins with a name and a number, and each column has a cell of its own between tabs, texts
// at the end aside. Else tabs may stand among blanks.
bool BeginsWithNameInCell(std::string_view line, const c_DataDescArray& columns) {
    if (columns.size() < 2 || columns[0] != DataType::Name || IsText(columns[1])) return false;
    line = Trim(line);
    const auto filled = std::ranges::count_if(std::views::split(line, '\t'), [](const auto& cell) {
        return !Trim({cell.begin(), cell.end()}).empty();
    });
    // Counts the columns up to the last one with a number. For name, X, Y, Z and description that
    // is 4, so a line without a description still passes.
    const auto lastNumber = std::find_if_not(columns.rbegin(), columns.rend(), IsText);
    return filled >= columns.rend() - lastNumber && IsWholeName(line.substr(0, line.find('\t')));
}

}  // namespace

bool IsWholeName(std::string_view cell) {
    cell = Trim(cell);
    double number = 0;
    // Only the last word of the cell is scanned. Without a blank, find_last_of gives npos, and
    // adding 1 wraps to 0, which takes the whole cell.
    return ScanReal(cell.substr(cell.find_last_of(' ') + 1), number) == 0 &&
           cell.find('=') == std::string_view::npos;
}

SurveyFile::~SurveyFile() {
    // Empty if the report has been taken before, so nothing is shown twice.
    if (const std::string report = TakeReport(); !report.empty()) GetEditorInterface().Prompt(report);
}

// Each reason on a line of its own.
std::string SurveyFile::TakeReport() {
    std::string report;
    for (const auto& [reason, count, first] : std::exchange(m_leftOut, {}))
        report += FormatText(LoadRuviString(reason), count, first);
    return report + std::exchange(m_ofOthers, {});
}

void SurveyFile::LeaveOut(ImportText reason, std::string_view what) {
    m_leftOut.Add(reason, FirstCharacters(what, LongestQuotedLine));
}

void SurveyFile::Tell(ImportText sentence, std::string_view names) {
    if (!names.empty()) m_ofOthers += FormatText(LoadRuviString(sentence), names);
}

// Such as the "Š" of "Š1", which is a token of its own.
bool SurveyFile::BeginsWithLetterBeyondAscii() const {
    // The cast is needed where char is signed: bytes from 0x80 on would be negative there and fail
    // the comparison.
    return tokenKind == Character && static_cast<unsigned char>(tokenText.front()) >= 0x80;
}

void SurveyFile::PassLineOver(const SurveyRecord& record) {
    const std::string_view line = Trim(GetLine());
    if (!record.isRefused && !line.empty()) LeaveOut(ImportText::LinesWithoutColumns, line);
}

void SurveyFile::ShowSectionsRead(int count, int moved) {
    std::string text = FormatText(LoadRuviString(ImportText::SectionsRead), count);
    if (moved > 0) text += FormatText(LoadRuviString(ImportText::SectionsMoved), moved);
    RuviMessageBoxText(text + TakeReport(), MessageButtons::Ok,
                       count > 0 ? MessageIcon::None : MessageIcon::Error);
}

int SurveyFile::ParsePrecniLine(const c_DataDescArray& columns, SurveyRecord& record) {
    return ParseLine(Survey::Sections, columns, record);
}

// Parses a text as if it were the current line, then puts back the line, the reasons for leaving
// out and the heights found, which parsing may change. A text that doesn't fit or is refused gives
// an empty record, without the mark of a refusal.
SurveyRecord SurveyFile::TryPrecniLine(std::string_view text, const c_DataDescArray& columns) {
    const std::string line = GetLine();
    const auto leftOut = m_leftOut;
    const HeightsFound heights = m_heights;
    SetLine(std::string(text));
    SurveyRecord record;
    const bool fits = ParsePrecniLine(columns, record) >= 0;
    SetLine(line);
    m_leftOut = leftOut;
    m_heights = heights;
    return fits ? record : SurveyRecord();
}

int SurveyFile::ParseVpZeminLine(const c_DataDescArray& columns, SurveyRecord& record) {
    return ParseLine(Survey::Profile, columns, record);
}

int SurveyFile::ParseLine(Survey survey, const c_DataDescArray& columns, SurveyRecord& record) {
    record = {};
    record.line = Trim(GetLine());
    const auto fullLine = [&] {
        // Found at the first call and kept for the lines that follow.
        if (!m_fullLine) m_fullLine = FindFullLine(GetContent(), '\n', columns.size());
        return FullLine{columns.size(), m_fullLine->cells, m_fullLine->isIndented};
    };
    // The tokens below are read from the line as set here, so this must come before the first of
    // them.
    if (const auto filled = FillEmptyCells(WithoutIndent(GetLine(), fullLine), fullLine)) SetLine(*filled);
    const bool hasNameInCell = BeginsWithNameInCell(GetLine(), columns);
    int count = 0;
    for (const DataType column : columns) {
        // A line may end before its columns do. The count tells the caller how many were filled, 0
        // for an empty line.
        if (GetNextToken() == LineEnd) break;
        // Left for the next column, the "-1" of a name "P-1" would be taken for a coordinate.
        const std::string rest = TakeRestOfColumn(hasNameInCell && count == 0);
        // A number without a point may be a name, such as 12. With 12.5 in the name column, the
        // line is a misfit, as NumberOf has no field for a name.
        const bool isText = tokenKind == Word || BeginsWithLetterBeyondAscii() ||
                            (tokenKind == Number && tokenText.find('.') == std::string::npos);
        std::optional<double>* number = NumberOf(record, column, survey == Survey::Profile);
        if (column == DataType::Name && isText) {
            record.name = FirstCharacters(Trim(tokenText + rest), LongestName);
        } else if (column == DataType::Description && isText) {
            record.description = FirstCharacters(tokenText + rest, LongestDescription);
        } else if (number && tokenKind == Number) {
            // A station such as 1+250 comes as the token 1 and the rest +250, and both are read
            // together. In other number columns, anything left after the token refuses the line.
            const bool isShownStation = column == DataType::Station && rest.starts_with('+');
            *number = isShownStation ? ReadShownStation(m_units, tokenText + rest) : ParseReal(tokenText);
            if ((!rest.empty() && !isShownStation) || !*number || !std::isfinite(**number)) {
                RefuseLine();
                return Refuse(record);
            }
            if (IsHeight(column) && !IsGroundHeight(**number)) {
                // The fresh record isn't marked as refused, so the line is reported here. Refuse
                // then marks the caller's record, which keeps a later PassLineOver silent.
                PassLineOver({});
                return Refuse(record);
            }
            // Heights relative to the axis or the previous point aren't gathered, nor is a height
            // of 0, though it stays in the record.
            if (IsAbsoluteHeight(column) && **number != 0) m_heights.Add(**number);
        } else {
            // The record keeps what was read so far and isn't marked as refused, so the caller
            // must go by the result. PassLineOver would still report this line.
            return Misfit;
        }
        ++count;
    }
    return count;
}

void AddSurveyedPoint(c_RuTrTockaIdArray& ids, const AcGePoint3d& point, const SurveyRecord& record) {
    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrTockaId id = terrain.AddImportedTocka(terrain.EnsureFirstPovrsina(), point,
                                                      record.name.value_or(""), record.description);
    // A point that got no id is dropped silently, so ids may grow by fewer than the points handed
    // in.
    if (id != c_RuTrTockaId()) ids.push_back(id);
}

// Adds the point to the database directly, without naming a surface as AddSurveyedPoint does. The
// terrain is marked as modified only once the point has got an id.
void AddPointBesideTerrain(c_RuTrTockaIdArray& ids, const AcGePoint3d& point, const SurveyRecord& record) {
    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrTockaId id = terrain.GetDatabase().AddOwnTocka(
        c_RuTrTocka(point, false, record.name.value_or(""), record.description));
    if (id == c_RuTrTockaId()) return;
    ids.push_back(id);
    terrain.SetModified(true);
}
