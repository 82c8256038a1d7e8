#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/files/Coordinate.h"
#include "terrain/files/FarPoints.h"
#include "terrain/files/PointLines.h"
#include "terrain/files/RenewedPoints.h"
#include "terrain/model/AddedByJob.h"

#include <algorithm>

namespace {

// None when the line holds no point.
std::optional<c_RuTrTocka> PointOfLine(std::string_view line) {
    std::vector<std::string_view> words = GetWords(line);
    if (line.starts_with(';')) words.insert(words.begin(), "");
    if (words.size() < 3) return std::nullopt;
    const std::size_t x = words.size() == 3 ? 0 : 1;
    AcGePoint3d p;
    if (!ReadCoordinate(words[x], p.x) || !ReadCoordinate(words[x + 1], p.y) ||
        !ReadCoordinate(words[x + 2], p.z) || !cdt::IsUsablePoint(p) || !IsGroundHeight(p.z))
        return std::nullopt;
    const std::string_view name = x == 1 ? words[0] : "";
    return c_RuTrTocka(p, true, name, words.size() > 4 ? words[4] : "");
}

// Where all others lie so high, no shore leads down to the sea.
bool IsNoGroundAtZero(const HeightsFound& others) {
    constexpr double High = 20;  // metres
    return others.lowest <= others.highest && others.lowest > High;
}

// A text so that it is read back as one word.
std::string AsWord(std::string text) {
    std::erase_if(text, [](char c) { return c == '"' || c == '\''; });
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
    m_project.sourceName = count > 0 ? path : "";
    return count;
}

int c_ZeminApp::ReadPointsFile(std::string_view path, const c_RuTrSkupTock& group) {
    struct Line {
        long number = 0;
        std::string text;
        c_RuTrTocka tocka;
    };
    HeightsFound heights;
    std::int64_t thereBefore = 0, twice = 0, refused = 0;
    const c_RuTrTockaId lastBefore = m_project.database->GetLastTockaId();
    RenewedPoints renewed(*m_project.database, group);
    std::optional<Line> firstRefused;
    const auto take = [&](c_RuTrTocka tocka, std::string_view line, long number) {
        const double z = tocka.point.z;
        using Answer = RenewedPoints::Answer;
        if (const Answer answer = renewed.Take(tocka); answer != Answer::AddNow) {
            if (answer == Answer::WaitsForHeight && !firstRefused)
                firstRefused = {number, std::string(line), {}};
            heights.Add(z);
            return true;
        }
        const c_RuTrTockaId last = m_project.database->GetLastTockaId();
        const c_RuTrTockaId id = m_project.database->AddTocka(group.id, std::move(tocka));
        if (!id) return false;
        thereBefore += id <= lastBefore;
        twice += id > lastBefore && id <= last;
        heights.Add(z);
        return true;
    };
    std::vector<Line> atZero;  // until it is known how high the others lie
    const auto takeLine = [&](std::string_view line, long number) -> std::optional<ZeminText> {
        auto tocka = PointOfLine(line);
        if (!tocka) return ZeminText::LinesPassedOver;
        if (tocka->point.z == 0)
            atZero.push_back({number, std::string(line), std::move(*tocka)});
        else if (!take(std::move(*tocka), line, number))
            return ZeminText::LinesAtTakenPlaces;
        return std::nullopt;
    };
    std::int64_t count = ReadPointLines(path, takeLine);
    if (!atZero.empty() && IsNoGroundAtZero(heights)) {
        PrintZeminText(ZeminText::LinesOfHeightZero, atZero.size(), atZero[0].number, atZero[0].text);
        count -= std::ssize(atZero);
    } else {
        for (Line& line : atZero) {
            if (take(std::move(line.tocka), line.text, line.number)) continue;
            ++refused;
            if (!firstRefused) firstRefused = std::move(line);
        }
    }
    const RenewedPoints::Result result = renewed.Finish();
    refused += result.refused;
    if (refused > 0)
        PrintZeminText(ZeminText::LinesAtTakenPlaces, refused, firstRefused->number, firstRefused->text);
    result.Print();
    if (thereBefore > 0) PrintZeminText(ZeminText::PointsThereBefore, thereBefore);
    heights.Print();
    FindFarPoints(*m_project.database, *m_project.database->FindPovrsina(group.povrsina), lastBefore).Print();
    return static_cast<int>(count - twice - refused);
}

bool c_ZeminApp::ExportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) const {
    const c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return false;
    c_RuTrTockaIdArray ids;
    surface->GetTockaIdsOfIncludedGroups(ids);
    FileSaver file(path);
    JobMeter meter({}, ids.size());
    for (const c_RuTrTockaId& id : ids) {
        meter.next();
        if (const c_RuTrTocka* tocka = m_project.database->FindTocka(id)) file.Write(LineOfPoint(*tocka));
    }
    return file.Commit() == FileCause::None;
}
