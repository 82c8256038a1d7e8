#include "terrain/files/RenewedPoints.h"

#include "terrain/drawing/DrawnGroups.h"

#include <unordered_set>

namespace {

constexpr double Farthest = 1;  // metres

// Of a file's points. Surveys that have nothing but their numbers in common share one place in hundreds.
constexpr double LeastShare = 0.25;

}  // namespace

RenewedPoints::RenewedPoints(c_RuTrDatabase& database, const c_RuTrSkupTock& group)
    : m_database(database), m_group(group) {
    std::unordered_set<c_RuTrTockaId> shared;
    for (const c_RuTrSkupTock* const former : GetFormerGroups()) {
        for (const c_RuTrTockaId& id : former->GetTockaIds()) {
            const c_RuTrTocka& tocka = *database.FindTocka(id);
            if (tocka.name.empty() || (database.IsInSeveralGroups(id) && !shared.insert(id).second)) continue;
            m_points[tocka.name].formers.push_back({tocka.point.plan(), id, former->id});
        }
    }
    for (auto& [name, points] : m_points)
        std::ranges::sort(points.formers, {}, [](const Former& former) { return former.place.x; });
}

std::vector<const c_RuTrSkupTock*> RenewedPoints::GetFormerGroups() const {
    std::vector<const c_RuTrSkupTock*> groups;
    for (const SkupTockType type : {SkupTockType::FromFiles, SkupTockType::FromBlocks})
        groups.push_back(m_database.FindPovrsina(m_group.povrsina)->FindSkupTockByType(type));
    std::erase(groups, nullptr);
    return groups;
}

// The nearest that no other point was found to be.
auto RenewedPoints::FindFormer(Points& points, const AcGePoint2d& place) -> Former* {
    Former* nearest = nullptr;
    double distance = Farthest;
    auto former = std::ranges::lower_bound(points.formers, place.x - Farthest, {},
                                           [](const Former& one) { return one.place.x; });
    for (; former != points.formers.end() && former->place.x <= place.x + Farthest; ++former) {
        if (const double there = former->place.distanceTo(place); !former->isFound && there <= distance) {
            distance = there;
            nearest = &*former;
        }
    }
    return nearest;
}

auto RenewedPoints::Take(const c_RuTrTocka& tocka) -> Answer {
    const auto found = m_points.find(tocka.name.Get());
    if (found == m_points.end()) return Answer::AddNow;
    Points& points = found->second;
    ++m_known, ++points.known;
    Former* const former = FindFormer(points, tocka.point.plan());
    if (!former) return Answer::AddNow;
    if (former->place != tocka.point.plan()) {
        points.beside.push_back(tocka);
        return Answer::Waits;
    }
    former->isFound = true;
    ++m_again, ++points.again;
    Move there{former->id, former->group, tocka};
    if (!HasOtherHeight(there)) return Answer::AddNow;
    m_otherHeights.push_back(std::move(there));
    return Answer::WaitsForHeight;
}

bool RenewedPoints::HasOtherHeight(const Move& move) const {
    return std::abs(m_database.FindTocka(move.former)->point.z - move.renewed.point.z) >
           c_RuTrXYIndex::Rounding;
}

// Leaves those without a former one. A name that comes several times may be a code: then most must have one.
auto RenewedPoints::FindMoves() -> std::vector<Move> {
    std::vector<Move> moves;
    for (auto& [name, points] : m_points) {
        std::vector<Move> ofName;
        std::erase_if(points.beside, [&](c_RuTrTocka& tocka) {
            Former* const former = FindFormer(points, tocka.point.plan());
            if (!former) return false;
            former->isFound = true;
            ofName.push_back({former->id, former->group, std::move(tocka)});
            return true;
        });
        const bool isSurveyedAgain =
            points.known == 1 || 2 * (points.again + std::ssize(ofName)) > points.known;
        for (Move& move : ofName)
            if (isSurveyedAgain)
                moves.push_back(std::move(move));
            else
                points.beside.push_back(std::move(move.renewed));
    }
    return moves;
}

bool RenewedPoints::MoveToFreePlace(const Move& move) {
    const AcGePoint3d& place = move.renewed.point;
    c_RuTrTockaId there;
    if (m_database.FindPovrsina(m_group.povrsina)->FindTockaAtXY(place.x, place.y, there)) {
        if (!m_database.IsSampled(there)) return false;
        m_database.RemoveTocka(there);
    }
    m_database.SetTockaPoint(move.former, place);
    m_database.SetTockaOpis(move.former, move.renewed.opis);
    return true;
}

auto RenewedPoints::Finish() -> Result {
    std::vector<Move> moves = FindMoves();
    const std::int64_t moved = std::ssize(moves), otherHeights = std::ssize(m_otherHeights);
    const bool comesAgain = m_again + moved >= LeastShare * m_known;
    const auto hasOtherHeight = [&](const Move& move) { return HasOtherHeight(move); };
    const bool isAdjusted =
        comesAgain && moved > 0 &&
        2 * (std::ranges::count_if(moves, hasOtherHeight) + otherHeights) > m_again + moved;
    for (const Move& move : m_otherHeights)
        if (isAdjusted) m_database.SetTockaPoint(move.former, move.renewed.point);
    // One may have to wait until another has left its new place.
    while (comesAgain && std::erase_if(moves, [&](const Move& move) { return MoveToFreePlace(move); }) > 0)
        continue;
    // Where the point is there already, as a section's, the former one only has to go.
    for (Move& move : moves) {
        if (comesAgain) m_database.RemoveTockaFromSkupTock(move.former, move.formerGroup);
        m_database.AddTocka(m_group.id, std::move(move.renewed));
    }
    for (auto& [name, points] : m_points)
        for (c_RuTrTocka& tocka : points.beside) m_database.AddTocka(m_group.id, std::move(tocka));
    const Result result{(comesAgain ? moved : 0) + (isAdjusted ? otherHeights : 0),
                        isAdjusted ? 0 : otherHeights};
    for (const c_RuTrSkupTock* const group : GetFormerGroups())
        if (result.renewed > 0 && IsDrawn(*group)) group->Draw();
    return result;
}
