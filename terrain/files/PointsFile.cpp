/*
 * Brings points from a text file into a surface and writes them out again. On import, PointOfLine
 * turns the lines into points, which are gathered first and added to the group in one go by
 * AddSurvey, since lines of height zero can't be judged before the other heights are known. On
 * export, LineOfPoint writes lines in the form that PointOfLine reads.
 */
#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/files/Coordinate.h"
#include "terrain/files/PointLines.h"
#include "terrain/files/SurveyRead.h"
#include "terrain/model/AddedByJob.h"

#include <algorithm>

namespace {

// None when the line holds no point.
std::optional<c_RuTrTocka> PointOfLine(std::string_view line) {
    std::vector<std::string_view> words = GetWords(line);
    // An empty first cell is an empty name. It is put back as a word, so that ";1;2;3" has four
    // words and its coordinates start at the second.
    if (line.starts_with(';')) words.insert(words.begin(), "");
    if (words.size() < 3) return std::nullopt;
    // Three words are bare coordinates; with four or more, the first is the name. A fifth is the
    // description, and those behind it are passed over.
    const std::size_t x = words.size() == 3 ? 0 : 1;
    AcGePoint3d p;
    if (!ReadCoordinate(words[x], p.x) || !ReadCoordinate(words[x + 1], p.y) ||
        !ReadCoordinate(words[x + 2], p.z) || !cdt::IsUsablePoint(p) || !IsGroundHeight(p.z))
        return std::nullopt;
    const std::string_view name = x == 1 ? words[0] : "";
    return c_RuTrTocka(p, true, name, words.size() > 4 ? words[4] : "");
}

// A text so that it is read back as one word.
std::string AsWord(std::string text) {
    // Quotes inside the text would end the word early, so they are dropped: a"b c becomes "ab c".
    std::erase_if(text, [](char c) { return c == '"' || c == '\''; });
    // Turns line breaks and tabs into spaces, before the search for spaces below decides on
    // quotes. The unsigned type matters: as negative chars, letters beyond ASCII would be replaced
    // too.
    std::ranges::replace_if(
        text, [](unsigned char c) { return c < ' '; }, ' ');
    return !text.empty() && text.find_first_of(" ;") == std::string::npos ? text : '"' + text + '"';
}

std::string LineOfPoint(const c_RuTrTocka& tocka) {
    const auto& [x, y, z] = tocka.point;
    std::string line = FormatText("%.8lf %.8lf %.8lf", x, y, z);
    // A description is only found behind a name, be it an empty one.
    if (!tocka.name.empty() || !tocka.opis.empty()) line = AsWord(tocka.name) + ' ' + line;
    if (!tocka.opis.empty()) line += ' ' + AsWord(tocka.opis);
    return line + '\n';
}

}  // namespace

int c_ZeminApp::ImportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return -1;
    const c_RuTrSkupTock& group = *surface->EnsureSkupTock(SkupTockType::FromFiles);
    const AddedByJob added(*m_project.database, group.id);
    const int count = ReadPointsFile(path, group);
    // An import that brought nothing clears the name of the source.
    m_project.sourceName = count > 0 ? path : "";
    return count;
}

int c_ZeminApp::ReadPointsFile(std::string_view path, const c_RuTrSkupTock& group) {
    // The two lists run in parallel: the point at an index came from the line whose number has the
    // same index.
    struct Lines {
        std::vector<long> numbers;
        std::vector<c_RuTrTocka> points;
    };
    Lines lines, atZero;  // the latter until it is known how high the others lie
    HeightsFound heights;
    const auto takeLine = [&](std::string_view line, long number) -> std::optional<ZeminText> {
        auto tocka = PointOfLine(line);
        if (!tocka) return ZeminText::LinesPassedOver;
        const bool isAtZero = tocka->point.z == 0;
        // Zeros are kept out, so that they have no say in whether the ground can lie at zero.
        if (!isAtZero) heights.Add(tocka->point.z);
        Lines& kind = isAtZero ? atZero : lines;
        kind.numbers.push_back(number);
        kind.points.push_back(std::move(*tocka));
        return std::nullopt;
    };
    ReadPointLines(path, takeLine);
    const auto tell = [&](ZeminText reason, std::size_t count, long first) {
        PrintZeminText(reason, count, first, QuotePointLine(path, first));
    };
    if (!atZero.numbers.empty() && heights.IsNoGroundAtZero()) {
        tell(ZeminText::LinesOfHeightZero, atZero.numbers.size(), atZero.numbers[0]);
    } else {
        // They go behind the others, so the numbers may no longer ascend: 1, 3 and then 2.
        std::ranges::move(atZero.numbers, std::back_inserter(lines.numbers));
        std::ranges::move(atZero.points, std::back_inserter(lines.points));
    }
    const SurveyRead read = AddSurvey(*m_project.database, group, std::move(lines.points));
    // The refused are indexes into the points handed over. Those were moved away, but the numbers
    // are still here to name the line.
    if (!read.refused.empty())
        tell(ZeminText::LinesAtTakenPlaces, read.refused.size(), lines.numbers[read.refused[0]]);
    read.Print();
    read.heights.Print();
    // Of 100 lines with 3 there twice and 2 refused, 95 are counted. Zeros that were left out
    // aren't among the 100.
    return static_cast<int>(std::ssize(lines.numbers) - read.twice - std::ssize(read.refused));
}

bool c_ZeminApp::ExportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) const {
    const c_RuTrDatabase& database = *m_project.database;
    const c_RuTrPovrsina* surface = database.FindPovrsina(povrsina);
    if (!surface) return false;
    c_RuTrTockaIdArray ids;
    surface->GetTockaIdsOfIncludedGroups(ids);
    FileSaver file(path);
    JobMeter meter({}, ids.size());
    for (const c_RuTrTockaId& id : ids) {
        meter.next();
        if (const c_RuTrTocka* tocka = database.FindTocka(id)) file.Write(LineOfPoint(*tocka));
    }
    if (file.Commit() != FileCause::None) return false;
    PrintZeminText(ZeminText::PointsWritten, ids.size());
    std::vector<c_RuTrNizId> lines;
    surface->GetNizIds(lines);
    // Strings without the constraint aren't break lines, so the user isn't told of them.
    const auto isBreakLine = [&](const c_RuTrNizId& id) {
        const c_RuTrNiz* const niz = database.FindNiz(id);
        return niz && niz->constraint;
    };
    if (const auto count = std::ranges::count_if(lines, isBreakLine); count > 0)
        PrintZeminText(ZeminText::BreakLinesNotWritten, count);
    return true;
}
