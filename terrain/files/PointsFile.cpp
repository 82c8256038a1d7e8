#include "host/text/Words.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/files/Coordinate.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

namespace {

// None when the line holds no point.
std::optional<c_RuTrTocka> PointOfLine(std::string_view line) {
    const std::vector<std::string_view> words = GetWords(line);
    if (words.size() < 3) return std::nullopt;
    const std::size_t x = words.size() == 3 ? 0 : 1;
    AcGePoint3d p;
    if (!ReadCoordinate(words[x], p.x) || !ReadCoordinate(words[x + 1], p.y) ||
        !ReadCoordinate(words[x + 2], p.z))
        return std::nullopt;
    const std::string_view name = x == 1 ? words[0] : "";
    return c_RuTrTocka(p, true, name, words.size() > 4 ? words[4] : "");
}

// The lines of a file that hold something, but no point.
class PassedLines {
public:
    void Add(long number, std::string_view text) {
        if (text.empty() || m_count++ > 0) return;
        m_firstNumber = number;
        m_firstText = CutText(text, 80);  // enough to know it by
    }
    void Report() const {
        if (m_count > 0)
            acutPrintf("\n" + LoadZeminString(ZeminText::LinesPassedOver), m_count, m_firstNumber,
                       m_firstText);
    }

private:
    long m_count = 0;
    long m_firstNumber = 0;
    std::string m_firstText;
};

// A text so that it is read back as one word.
std::string AsWord(std::string text) {
    std::erase_if(text, [](char c) { return c == '"' || c == '\''; });
    std::ranges::replace_if(
        text, [](unsigned char c) { return c < ' '; }, ' ');
    return text.find_first_of(" ;") == std::string::npos ? text : '"' + text + '"';
}

std::string LineOfPoint(const c_RuTrTocka& tocka) {
    const auto& [x, y, z] = tocka.point;
    std::string line = FormatText("%.8lf %.8lf %.8lf", x, y, z);
    if (!tocka.name.empty()) line = AsWord(tocka.name) + ' ' + line;
    if (!tocka.opis.empty()) line += ' ' + AsWord(tocka.opis);
    return line + '\n';
}

}  // namespace

int c_ZeminApp::ImportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) {
    c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return -1;
    const int count = ReadPointsFile(path, *surface->EnsureSkupTock(SkupTockType::FromFiles));
    m_project.sourceName = count > 0 ? path : "";
    return count;
}

int c_ZeminApp::ReadPointsFile(std::string_view path, const c_RuTrSkupTock& group) {
    std::string content;
    if (ReadFile(path, content) != FileCause::None) return 0;
    content = TextOfFile(content);
    ProgressMeter progress(std::filesystem::path(path).filename().string());
    int count = 0;
    PassedLines passed;
    long number = 0;
    for (const auto line : std::views::split(content, '\n')) {
        const std::string_view text(line.begin(), line.end());
        ++number;
        auto tocka = PointOfLine(text);
        if (tocka && m_project.database->AddTocka(group.id, std::move(*tocka)))
            ++count;
        else
            passed.Add(number, Trim(text));
        progress.set(int(100 * (line.begin() - content.begin()) / std::ssize(content)));
    }
    passed.Report();
    return count;
}

bool c_ZeminApp::ExportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) const {
    const c_RuTrPovrsina* surface = m_project.database->FindPovrsina(povrsina);
    if (!surface) return false;
    c_RuTrTockaIdArray ids;
    surface->GetTockaIdsOfIncludedGroups(ids);
    FileSaver file(path);
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* tocka = m_project.database->FindTocka(id)) file.Write(LineOfPoint(*tocka));
    return file.Commit() == FileCause::None;
}
