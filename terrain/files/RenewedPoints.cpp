#include "terrain/files/RenewedPoints.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/files/FormerPlaces.h"
#include "terrain/model/PointReferences.h"

#include <unordered_set>

namespace {

constexpr SkupTockType SurveyTypes[] = {SkupTockType::FromFiles, SkupTockType::FromBlocks,
                                        SkupTockType::FromEntities};

constexpr double Farthest = 1;  // metres

// Of a file's points. Surveys that have nothing but their numbers in common share one place in hundreds.
constexpr double LeastShare = 0.25;

// More points than that of one name have a code, which doesn't say which of them comes again.
constexpr std::size_t MostOfOneName = 4;

double ColumnOf(double x) {
    return std::floor(x / Farthest);
}

std::pair<double, double> OrderOf(const AcGePoint2d& place) {
    return {ColumnOf(place.x), place.y};
}

struct CommonWay {
    AcGeVector2d way;
    std::int64_t count = 0;  // of the ways that differ from it by less than the tolerance
};

constexpr double WayTolerance = 0.5;  // metres; a transformation also turns and stretches a little

bool IsAlike(const AcGeVector2d& a, const AcGeVector2d& b) {
    return (a - b).length() < WayTolerance;
}

CommonWay FindCommonWay(const std::vector<AcGeVector2d>& ways) {
    const auto cellOf = [](const AcGeVector2d& way) {
        return std::pair(std::floor(way.x / WayTolerance), std::floor(way.y / WayTolerance));
    };
    std::map<std::pair<double, double>, CommonWay> sums;
    for (const AcGeVector2d& way : ways) {
        CommonWay& sum = sums[cellOf(way)];
        sum.way = sum.way + way;
        ++sum.count;
    }
    if (sums.empty()) return {};
    const CommonWay& most =
        std::ranges::max_element(sums, {}, [](const auto& sum) { return sum.second.count; })->second;
    const AcGeVector2d way = most.way * (1.0 / most.count);
    return {way, std::ranges::count_if(ways, [&](const AcGeVector2d& one) { return IsAlike(one, way); })};
}

// The points of a grid, or along a line at equal distances, also move by a common way when another place was
// surveyed alike. Then only a way that is short beside their distances means something.
bool IsLongInGrid(const AcGeVector2d& way, const AcGePoint2dArray& places) {
    std::vector<AcGeVector2d> steps;
    for (std::size_t i = 1; i < places.size(); ++i) steps.push_back(places[i] - places[i - 1]);
    const CommonWay step = FindCommonWay(steps);
    return 4 * step.count > std::ssize(steps) && 2 * way.length() > step.way.length();
}

}  // namespace

RenewedPoints::RenewedPoints(c_RuTrDatabase& database, const c_RuTrSkupTock& group)
    : m_database(database), m_group(group), m_lastBefore(database.GetLastTockaId()) {
    std::unordered_set<c_RuTrTockaId> shared;
    for (const c_RuTrSkupTock* const former : GetFormerGroups())
        for (const c_RuTrTockaId& id : former->GetTockaIds())
            if (!database.IsInSeveralGroups(id) || shared.insert(id).second)
                AddFormer(*database.FindTocka(id), former->id);
    AddKept();
    for (auto& [name, points] : m_points) {
        std::ranges::sort(points.formers, {}, [](const Former& former) { return OrderOf(former.place); });
        points.reach = ReachAmong(points.formers);
    }
}

void RenewedPoints::AddFormer(const c_RuTrTocka& tocka, const c_RuTrSkupTockId& group) {
    if (!tocka.name.empty()) m_points[tocka.name].formers.push_back({tocka.point.plan(), tocka.id, group});
}

// Those that lines of the surface have kept of a survey that was deleted; and, since they take their ground
// from the first surface, those that design objects have.
void RenewedPoints::AddKept() {
    const c_RuTrPovrsina* const povrsina = m_database.FindPovrsina(m_group.povrsina);
    std::unordered_set<c_RuTrTockaId> kept;
    const auto add = [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = m_database.FindTocka(id);
        if (tocka && !tocka->skupTock && tocka->IsUserPoint() && kept.insert(id).second)
            AddFormer(*tocka, {});
    };
    std::vector<c_RuTrNizId> nizi;
    povrsina->GetNizIds(nizi);
    for (const c_RuTrNizId& id : nizi)
        if (const c_RuTrNiz* const niz = m_database.FindNiz(id))
            std::ranges::for_each(niz->GetTockaIds(), add);
    if (povrsina != m_database.GetPovrsine().front().get()) return;
    for (const c_RuTrTockaId& id : TockaReferences::Get().GetListed())
        if (m_database.IsOwn(id)) add(id);
}

std::vector<const c_RuTrSkupTock*> RenewedPoints::GetFormerGroups() const {
    std::vector<const c_RuTrSkupTock*> groups;
    for (const SkupTockType type : SurveyTypes)
        groups.push_back(m_database.FindPovrsina(m_group.povrsina)->FindSkupTockByType(type));
    std::erase(groups, nullptr);
    return groups;
}

// Among the points of a flight, which all have the same code, some other one is always near.
double RenewedPoints::ReachAmong(const std::vector<Former>& formers) {
    if (formers.size() <= MostOfOneName) return Farthest;
    AcGeBoundBlock2d box;
    for (const Former& former : formers) box.extend(former.place);
    const AcGeVector2d size = box.maxPoint() - box.minPoint();
    const double count = static_cast<double>(formers.size());
    const double apart = std::max(std::sqrt(size.x * size.y / count), std::max(size.x, size.y) / count);
    return std::min(Farthest, apart / 3);
}

// The nearest that no other point was found to be.
auto RenewedPoints::FindFormer(Points& points, const AcGePoint2d& place) -> Former* {
    Former* nearest = nullptr;
    const double reach = points.reach;
    double distance = reach;
    const auto orderOf = [](const Former& former) { return OrderOf(former.place); };
    for (const double column : {ColumnOf(place.x) - 1, ColumnOf(place.x), ColumnOf(place.x) + 1}) {
        const std::pair last(column, place.y + reach);
        auto former =
            std::ranges::lower_bound(points.formers, std::pair(column, place.y - reach), {}, orderOf);
        for (; former != points.formers.end() && orderOf(*former) <= last; ++former) {
            if (const double there = former->place.distanceTo(place); !former->isFound && there <= distance) {
                distance = there;
                nearest = &*former;
            }
        }
    }
    return nearest;
}

auto RenewedPoints::Take(const c_RuTrTocka& tocka) -> Answer {
    ++m_shown;
    const auto found = m_points.find(tocka.name.Get());
    if (found == m_points.end()) return TakeAtPlace(tocka);
    Points& points = found->second;
    ++m_known, ++points.known;
    Former* const former = FindFormer(points, tocka.point.plan());
    if (!former) {
        const Answer answer = TakeAtPlace(tocka);
        if (answer == Answer::AddNow && points.formers.size() <= MostOfOneName) points.far.push_back(tocka);
        return answer;
    }
    if (former->place != tocka.point.plan()) {
        points.beside.push_back(tocka);
        return Answer::Waits;
    }
    former->isFound = true;
    m_found.push_back(former->id);
    ++m_again, ++points.again;
    Move there{former->id, former->group, tocka};
    if (!former->group || !HasOtherHeight(there)) return Answer::AddNow;
    m_otherHeights.push_back(std::move(there));
    return Answer::WaitsForHeight;
}

// One without a former name, which may stand right where a former one does.
auto RenewedPoints::TakeAtPlace(const c_RuTrTocka& tocka) -> Answer {
    c_RuTrTockaId id;
    const c_RuTrPovrsina& povrsina = *m_database.FindPovrsina(m_group.povrsina);
    if (!povrsina.FindTockaAtXY(tocka.point.x, tocka.point.y, id) || id > m_lastBefore) return Answer::AddNow;
    const c_RuTrSkupTock* const group = m_database.FindSkupTockOf(id);
    if (!group || std::ranges::count(SurveyTypes, group->type) == 0) return Answer::AddNow;
    m_found.push_back(id);
    Move there{id, group->id, tocka};
    if (!HasOtherHeight(there)) return Answer::AddNow;
    m_otherHeights.push_back(std::move(there));
    return Answer::WaitsForHeight;
}

bool RenewedPoints::HasOtherHeight(const Move& move) const {
    return std::abs(m_database.FindTocka(move.former)->point.z - move.renewed.point.z) >
           c_RuTrXYIndex::Rounding;
}

// Without length unless most points whose names say something stand a common way beside their former ones.
AcGeVector2d RenewedPoints::FindShift() const {
    constexpr std::int64_t Fewest = 10;  // a house's corners may be numbered as another one's
    struct Pair {
        const Former* former;
        AcGeVector2d way;
    };
    std::vector<Pair> pairs;
    std::int64_t shown = 0;
    bool isFar = false;
    for (const auto& [name, points] : m_points) {
        if (points.formers.size() > MostOfOneName) continue;
        isFar = isFar || !points.far.empty();
        for (const auto* const tocke : {&points.far, &points.beside}) {
            shown += std::ssize(*tocke);
            for (const c_RuTrTocka& tocka : *tocke)
                for (const Former& former : points.formers)
                    pairs.push_back({&former, tocka.point.plan() - former.place});
        }
    }
    if (!isFar) return {};
    std::vector<AcGeVector2d> ways;
    for (const Pair& pair : pairs) ways.push_back(pair.way);
    const CommonWay common = FindCommonWay(ways);
    if (common.count < Fewest || 2 * common.count < shown + m_again) return {};

    std::erase_if(pairs, [&](const Pair& pair) { return !IsAlike(pair.way, common.way); });
    std::ranges::sort(pairs, {}, [](const Pair& pair) { return pair.former->id; });
    AcGePoint2dArray places;
    for (const Pair& pair : pairs) places.push_back(pair.former->place);
    return IsLongInGrid(common.way, places) ? AcGeVector2d() : common.way;
}

// Leaves those without a former one. A name that comes several times may be a code: then most must have one.
auto RenewedPoints::FindMoves() -> std::vector<Move> {
    std::vector<Move> moves;
    for (auto& [name, points] : m_points) {
        if (m_shift.length() > 0) std::ranges::move(points.far, std::back_inserter(points.beside));
        std::vector<Move> ofName;
        std::erase_if(points.beside, [&](c_RuTrTocka& tocka) {
            Former* const former = FindFormer(points, tocka.point.plan() - m_shift);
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
        const bool isItself = there > m_lastBefore && m_database.FindTocka(there)->name == move.renewed.name;
        if (!isItself && !m_database.IsSampled(there)) return false;
        m_database.RemoveTocka(there);
    }
    m_database.SetTockaPoint(move.former, place);
    if (!move.renewed.name.empty()) m_database.SetTockaName(move.former, move.renewed.name);
    if (!move.renewed.opis.empty()) m_database.SetTockaOpis(move.former, move.renewed.opis);
    if (!move.formerGroup) m_database.AddTocka(m_group.id, move.renewed);
    return true;
}

// Of the points that were added, when their names said nothing.
auto RenewedPoints::FindMovesByPlace(Result& result) const -> std::vector<Move> {
    c_RuTrTockaIdArray formers, added;
    for (const c_RuTrSkupTock* const group : GetFormerGroups())
        for (const c_RuTrTockaId& id : group->GetTockaIds())
            if (id <= m_lastBefore)
                formers.push_back(id);
            else if (group == &m_group)
                added.push_back(id);
    if (2 * std::ssize(added) < m_shown) return {};
    const PointsAgain again = FindByPlace(m_database, formers, added);
    std::vector<Move> moves;
    for (const auto& [former, now] : again.points)
        moves.push_back({former, m_database.FindSkupTockOf(former)->id, *m_database.FindTocka(now)});
    if (again.haveMovedAlike) return moves;
    result.beside = std::ranges::count_if(moves, [&](const Move& move) { return HasOtherHeight(move); });
    return {};
}

auto RenewedPoints::Finish() -> Result {
    m_shift = FindShift();
    std::vector<Move> moves = FindMoves();
    const bool comesAgain = m_again + std::ssize(moves) >= LeastShare * m_known;
    if (!comesAgain)
        for (Move& move : std::exchange(moves, {})) m_database.AddTocka(m_group.id, std::move(move.renewed));
    Result result;
    if (moves.empty()) {
        AddThoseBeside();
        moves = FindMovesByPlace(result);
    }
    if (!moves.empty() && m_shift.length() > Farthest) result.shift = m_shift.length();

    const std::int64_t moved = std::ssize(moves), otherHeights = std::ssize(m_otherHeights);
    const auto hasOtherHeight = [&](const Move& move) { return HasOtherHeight(move); };
    const bool isAdjusted = moved > 0 && 2 * (std::ranges::count_if(moves, hasOtherHeight) + otherHeights) >
                                             std::ssize(m_found) + moved;
    for (const Move& move : m_otherHeights)
        if (isAdjusted) m_database.SetTockaPoint(move.former, move.renewed.point);
    (isAdjusted ? result.renewed : result.refused) = otherHeights;
    result.renewed += moved;
    for (const Move& move : moves) m_found.push_back(move.former);
    // One may have to wait until another has left its new place.
    while (std::erase_if(moves, [&](const Move& move) { return MoveToFreePlace(move); }) > 0) continue;
    // Where the point is there already, as a section's, the former one only has to go.
    for (Move& move : moves) {
        m_database.RemoveTockaFromSkupTock(move.former, move.formerGroup);
        m_database.AddTocka(m_group.id, std::move(move.renewed));
    }
    AddThoseBeside();
    FindMissing(result);
    if (result.renewed > 0) DrawAnew();
    return result;
}

// Those that have waited in vain.
void RenewedPoints::AddThoseBeside() {
    for (auto& [name, points] : m_points)
        for (c_RuTrTocka& tocka : std::exchange(points.beside, {}))
            m_database.AddTocka(m_group.id, std::move(tocka));
}

// Points that were read together have ids that follow one another. Where nearly all of them have come again,
// the others were left out, perhaps as blunders.
void RenewedPoints::FindMissing(Result& result) {
    if (2 * std::ssize(m_found) <= m_shown) return;
    std::ranges::sort(m_found);
    for (const c_RuTrSkupTock* const group : GetFormerGroups()) {
        for (const c_RuTrTockaId& id : group->GetTockaIds()) {
            if (id < m_found.front() || id > m_found.back() || std::ranges::binary_search(m_found, id))
                continue;
            if (result.missing++ == 0) result.firstMissing = *m_database.FindTocka(id);
        }
    }
    constexpr std::int64_t LeastFound = 4;  // for each that is missing, or the survey is a part of the former
    if (LeastFound * result.missing > std::ssize(m_found)) result.missing = 0;
}

// The points and the lines through them.
void RenewedPoints::DrawAnew() const {
    for (const c_RuTrSkupTock* const group : GetFormerGroups())
        if (IsDrawn(*group)) group->Draw();
    for (const c_RuTrSkupNizovId& id : m_database.FindPovrsina(m_group.povrsina)->GetSkupNizovIds())
        if (const c_RuTrSkupNizov* const group = m_database.FindSkupNizov(id); group && IsDrawn(*group))
            group->Draw();
}

void RenewedPoints::Result::Print() const {
    if (renewed > 0) PrintZeminText(ZeminText::PointsRenewed, renewed);
    if (shift > 0) PrintZeminText(ZeminText::SurveyMoved, shift);
    if (beside > 0) PrintZeminText(ZeminText::PointsBeside, beside);
    if (missing > 0)
        PrintZeminText(ZeminText::PointsNotInSurvey, missing, firstMissing.name.Get(), firstMissing.point.x,
                       firstMissing.point.y);
}
