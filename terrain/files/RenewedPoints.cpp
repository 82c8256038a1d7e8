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

CommonWay FindCommonWay(const std::vector<AcGeVector2d>& ways, double tolerance) {
    const auto cellOf = [&](const AcGeVector2d& way) {
        return std::pair(std::floor(way.x / tolerance), std::floor(way.y / tolerance));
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
    return {way, std::ranges::count_if(
                     ways, [&](const AcGeVector2d& one) { return (one - way).length() < tolerance; })};
}

constexpr double Exact = 0.02;  // metres: coordinates that were rounded twice

bool AreNearlyAll(std::int64_t count, std::int64_t all) {
    return 10 * count >= 9 * all;
}

double MiddleOf(std::vector<double> values) {
    const auto middle = values.begin() + std::ssize(values) / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

// Whether nearly all are the same, to a rounding and in height too.
bool AreOneWay(const std::vector<AcGeVector3d>& ways) {
    if (ways.empty()) return false;
    std::vector<double> x, y, z;
    for (const AcGeVector3d& way : ways) x.push_back(way.x), y.push_back(way.y), z.push_back(way.z);
    const AcGeVector3d one{MiddleOf(x), MiddleOf(y), MiddleOf(z)};
    const auto alike = std::ranges::count_if(ways, [&](const AcGeVector3d& way) {
        return std::hypot(way.x - one.x, way.y - one.y) <= Exact && std::abs(way.z - one.z) <= Exact;
    });
    return AreNearlyAll(alike, std::ssize(ways));
}

// The points of a grid, or of profiles at equal distances, keep their figure also when another place was
// surveyed alike. Then only a way that is short beside their distances means something.
bool IsLongInGrid(const AcGeVector2d& way, const AcGePoint3dArray& places) {
    std::vector<AcGeVector2d> steps;
    for (std::size_t i = 1; i < places.size(); ++i) {
        const AcGeVector2d step = places[i].plan() - places[i - 1].plan();
        steps.push_back(step.x < -Exact || (step.x < Exact && step.y < 0) ? -step : step);  // there and back
    }
    const CommonWay step = FindCommonWay(steps, 2 * Exact);
    return 8 * step.count > std::ssize(steps) && 2 * way.length() > step.way.length();
}

AcGePoint2d CentreOf(const AcGePoint3dArray& places) {
    AcGeVector2d sum;
    for (const AcGePoint3d& place : places) sum = sum + (place.plan() - places[0].plan());
    return places[0].plan() + sum * (1.0 / std::ssize(places));
}

// The narrower side of a rectangle over which as many points spread as far.
double WidthOf(const AcGePoint3dArray& places) {
    const AcGePoint2d centre = CentreOf(places);
    double xx = 0, xy = 0, yy = 0;
    for (const AcGePoint3d& place : places) {
        const AcGeVector2d v = place.plan() - centre;
        xx += v.x * v.x, xy += v.x * v.y, yy += v.y * v.y;
    }
    const double squaresAcross = (xx + yy) / 2 - std::hypot((xx - yy) / 2, xy);
    return std::sqrt(12 * std::max(squaresAcross, 0.0) / static_cast<double>(places.size()));
}

// A house or a platform that was built twice has the same figure too, but never stands on the other one. Nor
// do the points of one kerb or track say that the survey has moved.
bool IsShortBesideExtent(const AcGeVector2d& way, const AcGePoint3dArray& places) {
    return 4 * std::max(way.length(), Farthest) <= WidthOf(places);
}

// How many lie where they did after one shift and turn, which also stretches them by what two systems of
// coordinates differ; and at their heights but for one difference.
std::int64_t CountInOneFigure(const AcGePoint3dArray& before, const AcGePoint3dArray& now) {
    constexpr double MostStretch = 1e-4;
    const AcGePoint2d centreBefore = CentreOf(before), centreNow = CentreOf(now);
    double along = 0, across = 0, squares = 0;
    std::vector<double> raised;
    for (std::size_t i = 0; i < before.size(); ++i) {
        const AcGeVector2d a = before[i].plan() - centreBefore, b = now[i].plan() - centreNow;
        along += a.dot(b), across += a.cross(b), squares += a.dot(a);
        raised.push_back(now[i].z - before[i].z);
    }
    if (squares == 0) return 0;
    const double stretch = std::clamp(std::hypot(along, across) / squares, 1 - MostStretch, 1 + MostStretch);
    const double turn = std::atan2(across, along), raisedAll = MiddleOf(raised);
    std::int64_t count = 0;
    for (std::size_t i = 0; i < before.size(); ++i) {
        const AcGePoint2d there = centreNow + (before[i].plan() - centreBefore).rotatedBy(turn) * stretch;
        count += there.distanceTo(now[i].plan()) <= Exact && std::abs(raised[i] - raisedAll) <= Exact;
    }
    return count;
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
        points.reach = Farthest;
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

// Whether all points of a code stand beside former ones by the same way.
bool RenewedPoints::HaveMovedAlike(Points& points) const {
    std::vector<AcGeVector3d> ways;
    for (const c_RuTrTocka& tocka : points.beside)
        if (const Former* const former = FindFormer(points, tocka.point.plan() - m_shift))
            ways.push_back(tocka.point - m_database.FindTocka(former->id)->point);
    return AreNearlyAll(std::ssize(ways), std::ssize(points.beside)) && AreOneWay(ways);
}

// Without length unless nearly all points whose names say something keep their figure beside the former ones.
AcGeVector2d RenewedPoints::FindShift() const {
    constexpr std::int64_t Fewest = 10;  // a house's corners may be numbered as another one's
    constexpr double Near = 0.5;         // metres; a transformation also turns and stretches a little
    struct Pair {
        const Former* former;
        AcGePoint3d now;

        AcGeVector2d Way() const { return now.plan() - former->place; }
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
                for (const Former& former : points.formers) pairs.push_back({&former, tocka.point});
        }
    }
    if (!isFar) return {};
    std::vector<AcGeVector2d> ways;
    for (const Pair& pair : pairs) ways.push_back(pair.Way());
    const CommonWay common = FindCommonWay(ways, Near);
    if (common.count < Fewest) return {};

    std::erase_if(pairs, [&](const Pair& pair) { return (pair.Way() - common.way).length() >= Near; });
    std::ranges::sort(pairs, {}, [](const Pair& pair) { return pair.former->id; });
    AcGePoint3dArray before, now;
    for (const Pair& pair : pairs) {
        before.push_back(m_database.FindTocka(pair.former->id)->point);
        now.push_back(pair.now);
    }
    const bool isSame = AreNearlyAll(CountInOneFigure(before, now), shown + m_again) &&
                        IsShortBesideExtent(common.way, before) && !IsLongInGrid(common.way, before);
    return isSame ? common.way : AcGeVector2d();
}

// Leaves those without a former one. A name that comes several times may be a code: then most must have one.
auto RenewedPoints::FindMoves() -> std::vector<Move> {
    std::vector<Move> moves;
    for (auto& [name, points] : m_points) {
        if (m_shift.length() > 0) std::ranges::move(points.far, std::back_inserter(points.beside));
        if (!HaveMovedAlike(points)) points.reach = ReachAmong(points.formers);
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
    if (!move.renewed.opis.empty()) m_database.SetTockaOpis(move.former, move.renewed.opis);
    if (!move.formerGroup) m_database.AddTocka(m_group.id, move.renewed);
    return true;
}

// Of the points that were added, when their names said nothing.
std::int64_t RenewedPoints::CountBeside() const {
    c_RuTrTockaIdArray formers, added;
    for (const c_RuTrSkupTock* const group : GetFormerGroups())
        for (const c_RuTrTockaId& id : group->GetTockaIds())
            if (id <= m_lastBefore)
                formers.push_back(id);
            else if (group == &m_group)
                added.push_back(id);
    return 2 * std::ssize(added) < m_shown ? 0 : CountPointsBeside(m_database, formers, added);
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
        result.beside = CountBeside();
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
// the few between them were left out, perhaps as blunders. More in a row are another survey.
void RenewedPoints::FindMissing(Result& result) {
    constexpr std::ptrdiff_t MostInARow = 3;
    if (2 * std::ssize(m_found) <= m_shown) return;
    std::ranges::sort(m_found);
    for (const c_RuTrSkupTock* const group : GetFormerGroups()) {
        c_RuTrTockaIdArray row;
        bool isAfterFound = false;
        for (const c_RuTrTockaId& id : group->GetTockaIds()) {
            if (!std::ranges::binary_search(m_found, id)) {
                row.push_back(id);
                continue;
            }
            if (isAfterFound && !row.empty() && std::ssize(row) <= MostInARow) {
                if (result.missing == 0) result.firstMissing = *m_database.FindTocka(row.front());
                result.missing += std::ssize(row);
            }
            row.clear();
            isAfterFound = true;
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
