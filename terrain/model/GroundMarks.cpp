#include "terrain/model/GroundMarks.h"

#include "terrain/application/TerrainApplication.h"

namespace {

std::vector<GroundMarks::KnowsName>& Standing() {
    static std::vector<GroundMarks::KnowsName> standing;
    return standing;
}

// Where there are such points, the triangles are others with and without them.
void NoteMarksOf(GroundMarks::KnowsName knows) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto isMark = [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = terrain.FindTocka(id);
        return tocka && !tocka->name.empty() && knows(tocka->name);
    };
    for (const auto& surface : terrain.GetPovrsine()) {
        c_RuTrTockaIdArray tocke;
        surface->GetTockaIdsOfIncludedGroups(tocke);
        if (std::ranges::any_of(tocke, isMark)) surface->MarkOutOfDate();
    }
}

}  // namespace

GroundMarks::GroundMarks(KnowsName knows) : m_knows(knows) {
    const bool isFirst = std::ranges::count(Standing(), knows) == 0;
    Standing().push_back(knows);
    if (isFirst) NoteMarksOf(knows);
}

GroundMarks::~GroundMarks() {
    Standing().erase(std::ranges::find(Standing(), m_knows));
    if (std::ranges::count(Standing(), m_knows) == 0) NoteMarksOf(m_knows);
}

bool IsGroundMark(std::string_view name) {
    return !name.empty() && std::ranges::any_of(Standing(), [&](auto knows) { return knows(name); });
}

bool IsGroundMark(const c_RuTrTocka& tocka) {
    return IsGroundMark(tocka.name);
}
