/*
 * Looks through the points of a surface after a reading and gathers what the user should know
 * about their marks: codes that only count in capitals, raised marks, and new marks where former
 * ones already lie. The first two are judged for new and recoded points, the last for new points
 * only. FindMarks collects in one pass and compares afterwards, and Print reports each count that
 * isn't 0.
 */
#include "terrain/files/MarksRead.h"

#include "platform/geometry/BoxTree.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/model/GroundMarks.h"

#include <map>
#include <unordered_set>

namespace {

bool LiesBetween(const AcGePoint2d& place, const AcGePoint2d& from, const AcGePoint2d& to) {
    constexpr double Aside = 0.5;  // metres
    const AcGeVector2d way = to - from, there = place - from;
    const double along = there.dot(way), length = way.length();
    // Stays without a division by the length: for a way from (0, 0) to (10, 0), the place (4, 0.3)
    // gives 40 within 0 to 100, and 3 against 5.
    return along >= 0 && along <= length * length && std::abs(way.cross(there)) <= Aside * length;
}

// Marks that were measured one after the other. Those of two tracks may take turns, rail by rail.
bool LiesAmong(const AcGePoint2d& place, const AcGePoint2dArray& marks) {
    // Each mark is joined with up to four that follow it, so rails that take turns are still met.
    // This relies on the list keeping the order in which the points came.
    constexpr std::size_t Next = 4;
    for (std::size_t i = 0; i < marks.size(); ++i)
        for (std::size_t next = i + 1; next < marks.size() && next <= i + Next; ++next)
            if (LiesBetween(place, marks[i], marks[next])) return true;
    return false;
}

void NoteSmall(const c_RuTrTocka& tocka, MarksRead& read) {
    std::string code = GetGroundMarkInCapitals(tocka);
    // Each such code is counted, but only the first leaves its place and its spelling.
    if (code.empty() || read.small++ > 0) return;
    read.firstSmall = tocka.point.plan();
    read.inCapitals = std::move(code);
}

}  // namespace

MarksRead FindMarks(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const c_RuTrTockaId& lastBefore, const c_RuTrTockaIdArray& recoded) {
    MarksRead read;
    const std::unordered_set<c_RuTrTockaId> isRecoded(recoded.begin(), recoded.end());
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    std::map<std::string_view, AcGePoint2dArray> former;
    AcGePoint2dArray allFormer;
    std::vector<std::pair<std::string_view, AcGePoint2d>> added;
    for (const c_RuTrTockaId& id : ids) {
        const c_RuTrTocka& tocka = *database.FindTocka(id);
        const AcGePoint2d place = tocka.point.plan();
        // Ids up to lastBefore belong to former points. These count as newly coded only if the
        // survey has recoded them.
        const bool isNew = id > lastBefore, hasNewCode = isNew || isRecoded.contains(id);
        if (hasNewCode) NoteSmall(tocka, read);
        if (!MayBeGroundMark(tocka)) continue;
        const std::string_view code = GetGroundMark(tocka);
        if (code.empty()) continue;
        if (IsRaisedGroundMark(tocka)) {
            if (hasNewCode && read.raised++ == 0) read.firstRaised = place;
        } else if (isNew) {
            added.emplace_back(code, place);
        } else {
            former[code].push_back(place);
            allFormer.push_back(place);
        }
    }
    // The tree holds indexes into allFormer, so that list must be complete here and stay unchanged
    // while the tree is used.
    const BoxTree marks(allFormer.size(), [&](std::size_t i) {
        return AcGeBoundBlock2d{allFormer[i], allFormer[i]};
    });
    // Where each place on the rails has a number of its own, no code says that both are of one rail.
    const auto liesBesideFormer = [&](const AcGePoint2d& place) {
        constexpr double MeasuredAgain = 0.1;  // metres
        AcGeBoundBlock2d around{place, place};
        around.grow(MeasuredAgain);
        // The box only preselects: a mark 0.08 aside in both directions lies inside it, yet is
        // 0.113 away and fails the exact test.
        return marks.anyNear(around,
                             [&](std::size_t i) { return allFormer[i].distanceTo(place) <= MeasuredAgain; });
    };
    for (const auto& [code, place] : added) {
        // The first test ignores the code, the second only looks among former marks of the same
        // code. A code without former marks gets an empty list here, which gives false.
        const bool isAgain = liesBesideFormer(place) || LiesAmong(place, former[code]);
        if (isAgain && read.again++ == 0) read.code = code;
    }
    return read;
}

void MarksRead::Print() const {
    if (raised > 0) PrintZeminText(ZeminText::PointsTakenForPoles, raised, firstRaised.x, firstRaised.y);
    if (small > 0)
        PrintZeminText(ZeminText::MarksInSmallLetters, small, firstSmall.x, firstSmall.y, inCapitals);
    if (again > 0) PrintZeminText(ZeminText::MarksAmongFormer, again, code);
}
