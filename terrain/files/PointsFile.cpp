#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/HeightsFound.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/files/Coordinate.h"
#include "terrain/files/PointLines.h"
#include "terrain/model/AddedByJob.h"

#include <algorithm>
#include <map>

namespace {

// Grids have -9999 and the like where they know no height. No ground lies so low.
constexpr double LowestGround = -9000;

// None when the line holds no point.
std::optional<c_RuTrTocka> PointOfLine(std::string_view line) {
    std::vector<std::string_view> words = GetWords(line);
    if (line.starts_with(';')) words.insert(words.begin(), "");
    if (words.size() < 3) return std::nullopt;
    const std::size_t x = words.size() == 3 ? 0 : 1;
    AcGePoint3d p;
    if (!ReadCoordinate(words[x], p.x) || !ReadCoordinate(words[x + 1], p.y) ||
        !ReadCoordinate(words[x + 2], p.z) || !cdt::IsUsablePoint(p) || p.z < LowestGround)
        return std::nullopt;
    const std::string_view name = x == 1 ? words[0] : "";
    return c_RuTrTocka(p, true, name, words.size() > 4 ? words[4] : "");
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

// Points that come again under their names, as from a survey that was adjusted anew. They take the place of
// the former ones, which lie within a metre: side by side they would make a saw of the ground. Right at the
// old place the former height stays, as with all points: it may have been corrected by hand.
class RenewedPoints {
public:
    RenewedPoints(c_RuTrDatabase& database, const c_RuTrSkupTock& group) : m_database(database) {
        for (const c_RuTrTockaId& id : group.GetTockaIds())
            if (const std::string& name = database.FindTocka(id)->name.Get(); !name.empty())
                m_points[name].formers.push_back(id);
    }

    // False for a point that isn't one of them.
    bool Take(const c_RuTrTocka& tocka) {
        constexpr double Farthest = 1;
        const auto found = m_points.find(tocka.name.Get());
        if (found == m_points.end() || found->second.formers.size() != 1) return false;
        const AcGePoint3d& former = m_database.FindTocka(found->second.formers.front())->point;
        const double moved = former.plan().distanceTo(tocka.point.plan());
        if (moved == 0 || moved > Farthest) return false;
        found->second.renewed.push_back(tocka);
        return true;
    }

    // Gives the number of points that have moved. A name that comes several times is a code: these are handed
    // to `add`.
    std::int64_t Finish(const std::function<void(c_RuTrTocka)>& add) {
        std::int64_t moved = 0;
        for (auto& [name, point] : m_points) {
            if (point.renewed.size() != 1) {
                for (c_RuTrTocka& tocka : point.renewed) add(std::move(tocka));
            } else if (m_database.SetTockaPoint(point.formers.front(), point.renewed.front().point)) {
                m_database.SetTockaOpis(point.formers.front(), point.renewed.front().opis);
                ++moved;
            }
        }
        return moved;
    }

private:
    struct NamedPoint {
        c_RuTrTockaIdArray formers;
        std::vector<c_RuTrTocka> renewed;
    };
    c_RuTrDatabase& m_database;
    std::map<std::string, NamedPoint, std::less<>> m_points;
};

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
    HeightsFound heights;
    std::int64_t thereBefore = 0, twice = 0;
    const c_RuTrTockaId lastBefore = m_project.database->GetLastTockaId();
    RenewedPoints renewed(*m_project.database, group);
    const auto take = [&](std::string_view line) -> std::optional<ZeminText> {
        auto tocka = PointOfLine(line);
        if (!tocka) return ZeminText::LinesPassedOver;
        const double z = tocka->point.z;
        if (renewed.Take(*tocka)) {
            heights.Add(z);
            return std::nullopt;
        }
        const c_RuTrTockaId last = m_project.database->GetLastTockaId();
        const c_RuTrTockaId id = m_project.database->AddTocka(group.id, std::move(*tocka));
        if (!id) return ZeminText::LinesAtTakenPlaces;
        thereBefore += id <= lastBefore;
        twice += id > lastBefore && id <= last;
        heights.Add(z);
        return std::nullopt;
    };
    const std::int64_t count = ReadPointLines(path, take);
    const std::int64_t moved =
        renewed.Finish([&](c_RuTrTocka tocka) { m_project.database->AddTocka(group.id, std::move(tocka)); });
    if (moved > 0) PrintZeminText(ZeminText::PointsRenewed, moved);
    if (thereBefore > 0) PrintZeminText(ZeminText::PointsThereBefore, thereBefore);
    heights.Print();
    return static_cast<int>(count - twice);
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
