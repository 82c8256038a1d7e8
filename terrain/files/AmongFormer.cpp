/*
 * Finds where new or corrected points stand at other heights than the former ground, and reports
 * these places. FindAmongFormer sorts the surface's points by survey, builds a ground from the
 * former ones alone and measures the new ones against it; PartlyCorrected looks for corrected and
 * uncorrected points that take turns. Both feed an AmongFormer, which gathers them in a grid of
 * squares. Only when it is asked for a count or printed does it join the squares into places and
 * drop those where the former ground was replaced.
 */
#include "terrain/files/AmongFormer.h"

#include "terrain/application/TerrainPrompts.h"
#include "terrain/files/NewGround.h"

#include <numbers>
#include <ranges>

namespace {

bool IsFormer(PointOf of) {
    return of == PointOf::FormerGround || of == PointOf::BothSurveys;
}

// Where a survey has corrected some of the former points, and others stay.
class PartlyCorrected {
public:
    PartlyCorrected(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                    const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                    const std::unordered_map<c_RuTrTockaId, double>& heightsBefore, SurveyedGround& ground)
        : m_database(database),
          m_surface(surface),
          m_ofWhich(ofWhich),
          m_heightsBefore(heightsBefore),
          m_ground(ground) {}

    void AddTo(AmongFormer& among);

private:
    bool IsCorrected(const c_RuTrTocka& tocka) const { return m_heightsBefore.contains(tocka.id); }
    double HeightBefore(const c_RuTrTocka& tocka) const {
        const auto before = m_heightsBefore.find(tocka.id);
        return before != m_heightsBefore.end() ? before->second : tocka.point.z;
    }
    std::vector<const c_RuTrTocka*> FindOthersAround(const c_RuTrTocka& tocka);
    double FindStepOverOthers(const c_RuTrTocka& tocka);
    double FindStep(const c_RuTrTocka& corrected);

    // All of these are references, so an object of this class must not outlive the arguments of
    // FindAmongFormer or the ground built there.
    const c_RuTrDatabase& m_database;
    const c_RuTrPovrsina& m_surface;
    const std::function<PointOf(const c_RuTrTocka&)>& m_ofWhich;
    const std::unordered_map<c_RuTrTockaId, double>& m_heightsBefore;
    SurveyedGround& m_ground;
};

// The former ones beside a corrected point, and the corrected ones beside a former point.
std::vector<const c_RuTrTocka*> PartlyCorrected::FindOthersAround(const c_RuTrTocka& tocka) {
    std::vector<const c_RuTrTocka*> others;
    // The neighbours come from the former ground as bare places, so each is looked up again in the
    // surface to learn which point it is. One that no longer has a point there is passed over.
    for (const c_Point25d* const place : m_ground.FindNeighbours(tocka.point.plan())) {
        c_RuTrTockaId id;
        if (!m_surface.FindTockaAtXY(place->x, place->y, id)) continue;
        const c_RuTrTocka& neighbour = *m_database.FindTocka(id);
        if (IsCorrected(neighbour) != IsCorrected(tocka) &&
            (IsCorrected(neighbour) || m_ofWhich(neighbour) == PointOf::FormerGround))
            others.push_back(&neighbour);
    }
    return others;
}

// How far the point now lies over others on either side of it. Zero where there are none, or where the ground
// was as uneven before.
double PartlyCorrected::FindStepOverOthers(const c_RuTrTocka& tocka) {
    constexpr double Opposite = 165 * std::numbers::pi / 180;
    const std::vector<const c_RuTrTocka*> others = FindOthersAround(tocka);
    const c_Point2d place = tocka.point.plan();
    // Only pairs that lie more than 165 degrees apart as seen from the point count, and the widest
    // of them decides. A wider pair replaces the step even with 0.
    double widest = Opposite, step = 0;
    for (const c_RuTrTocka* const a : others)
        for (const c_RuTrTocka* const b : others) {
            const c_Point2d from = a->point.plan(), to = b->point.plan();
            const double angle = place.GetAngleBetween(from, to);
            if (angle <= widest) continue;
            widest = angle;
            const double share =
                place.GetDistanceTo(from) / (place.GetDistanceTo(from) + place.GetDistanceTo(to));
            // The height between the two others is taken in proportion to the distances. With a 3
            // m away at 10.0 and b 1 m away at 10.4, share is 0.75 and the height 10.3; a point at
            // 10.8 lies 0.5 over it.
            const double now = tocka.point.z - std::lerp(a->point.z, b->point.z, share);
            const double before = HeightBefore(tocka) - std::lerp(HeightBefore(*a), HeightBefore(*b), share);
            // The correction must have moved the point by more than it was off before. On the same
            // side that means more than double: from 0.3 to 0.5 gives no step, from 0.3 to 0.7
            // does.
            const bool isEven = std::abs(now - before) > std::abs(before);
            step = isEven && std::abs(now) > std::abs(before) + AmongFormer::Least ? now : 0;
        }
    return step;
}

// Likewise, or over a former point that stands between corrected ones.
double PartlyCorrected::FindStep(const c_RuTrTocka& corrected) {
    double step = FindStepOverOthers(corrected);
    // The sign is turned because a former point that lies over the corrected ones means that these
    // lie under it. Whichever step is larger in size is kept.
    for (const c_RuTrTocka* const former : FindOthersAround(corrected))
        if (const double over = -FindStepOverOthers(*former); std::abs(over) > std::abs(step)) step = over;
    return step;
}

// Some former points also stick in between those at the border of a stretch that was corrected as a whole.
void PartlyCorrected::AddTo(AmongFormer& among) {
    constexpr std::size_t LeastShare = 10;  // one in so many
    std::vector<const c_RuTrTocka*> corrected;
    for (const auto& [id, before] : m_heightsBefore)
        if (const c_RuTrTocka* const tocka = m_database.FindTocka(id)) corrected.push_back(tocka);
    // The map has no fixed order, so sorting by place makes the result independent of it.
    SortByPlace(corrected);
    std::vector<std::pair<AcGePoint2d, double>> steps;
    for (const c_RuTrTocka* const tocka : corrected)
        if (const double step = FindStep(*tocka); step != 0) steps.emplace_back(tocka->point.plan(), step);
    // With 40 corrected points, 3 steps are dropped as a mere border effect and 4 are kept.
    if (LeastShare * steps.size() < corrected.size()) return;
    for (const auto& [place, step] : steps) among.Add(place, step);
}

// The new points at other heights than the former ground. Their z is how far they lie over it.
std::vector<AcGePoint3d> FindOff(std::vector<const c_RuTrTocka*> added, SurveyedGround& former) {
    std::vector<AcGePoint3d> off;
    SortByPlace(added);
    for (const c_RuTrTocka* const tocka : added) {
        const std::optional<double> height = former.FindHeight(tocka->point.plan());
        // There is no former height here, so there is nothing to compare with, and the point is
        // left out.
        if (!height) continue;
        const double above = tocka->point.z - *height;
        if (std::abs(above) > AmongFormer::Least) off.emplace_back(tocka->point.x, tocka->point.y, above);
    }
    return off;
}

}  // namespace

auto AmongFormer::SquareAt(const AcGePoint2d& place) -> Place& {
    constexpr double Square = 20;  // metres, as from a measured profile to the next
    // Rounding puts the middle of a square on a multiple of 20: x from -10 to 10 falls in column
    // 0, and 47 in column 2. A square that is not there yet is created empty.
    return m_squares[{std::llround(place.x / Square), std::llround(place.y / Square)}];
}

void AmongFormer::Add(const AcGePoint2d& place, double above, bool isWithin) {
    const double off = std::abs(above);
    // A point with only new ones around it says nothing about how the two grounds meet, so it adds
    // 0 there. Any other counts with its full difference.
    SquareAt(place).Add({1, off, place, isWithin ? 0 : off});
}

void AmongFormer::AddFormerBeside(const AcGePoint2d& place, double over) {
    // Raises only the difference at the meeting line. With a count of 0 and -1 for off, it can
    // neither add a point nor become the farthest.
    SquareAt(place).Add({0, -1, {}, std::abs(over)});
}

void AmongFormer::AddLeft(const AcGePoint2d& place, double over) {
    m_left.Add({1, std::abs(over), place, 0});
}

void AmongFormer::SetLeft(std::int64_t points, std::int64_t lines) {
    m_pointsLeft = points;
    m_linesLeft = lines;
}

// Squares that touch are one place. From the one that lies farthest off.
auto AmongFormer::FindPlaces() const -> std::vector<Place> {
    std::vector<Place> places;
    // Works on a copy, as squares are taken out while they are joined. Taking them out also
    // ensures that none is visited twice.
    for (auto left = m_squares; !left.empty();) {
        Place& place = places.emplace_back();
        std::vector<decltype(left)::node_type> next;
        for (next.push_back(left.extract(left.begin())); !next.empty();) {
            const auto square = std::move(next.back());
            next.pop_back();
            place.Add(square.mapped());
            const auto [column, row] = square.key();
            // Squares that touch at a corner join as well: (0, 0) and (1, 1) are one place, while
            // (3, 1) stays apart if column 2 is empty.
            for (const int across : {-1, 0, 1})
                for (const int along : {-1, 0, 1})
                    if (auto beside = left.extract({column + across, row + along}))
                        next.push_back(std::move(beside));
        }
    }
    // Must follow the joining, since the farthest point and the meeting line may lie in different
    // squares of one place.
    std::erase_if(places, [](const Place& place) { return place.IsReplaced(); });
    std::ranges::stable_sort(places, std::greater(), &Place::off);
    return places;
}

void AmongFormer::Place::Add(const Place& other) {
    count += other.count;
    offFormer = std::max(offFormer, other.offFormer);
    // On a tie the earlier point stays. The -1 of an empty place lets the first real point in,
    // even one with a difference of 0.
    if (other.off <= off) return;
    off = other.off;
    farthest = other.farthest;
}

// Where the new points meet the former ground they lie much nearer to it than between. A survey that was too
// high as a whole is as far off there.
bool AmongFormer::Place::IsReplaced() const {
    constexpr double Share = 0.25;
    // With the farthest point 2 m off, a meeting difference of 0.4 m is under the limit of 0.5 m
    // and the place is dropped; with 0.6 m it stays.
    return offFormer < Share * off;
}

std::int64_t AmongFormer::CountIn(const std::vector<Place>& places) {
    std::int64_t count = 0;
    for (const Place& place : places) count += place.count;
    return count;
}

std::int64_t AmongFormer::GetCount() const {
    return CountIn(FindPlaces());
}

void AmongFormer::Print() const {
    constexpr std::size_t MostNamed = 5;
    constexpr std::int64_t LittleLeft = 10;  // one for so many new points
    const std::vector<Place> places = FindPlaces();
    const std::int64_t count = CountIn(places);
    if (!places.empty()) {
        const auto& [x, y] = places.front().farthest;
        PrintZeminText(ZeminText::PointsAmongFormer, count, places.front().off, x, y);
    }
    std::string others;
    // The first place has been named above, so this takes the second to the sixth. The number
    // printed with them still covers all the others: of 8 places it says 7 and names 5.
    for (const Place& place : places | std::views::take(1 + MostNamed) | std::views::drop(1))
        others += FormatText("%s%.3lf, %.3lf (%.2lf m)", others.empty() ? "" : "; ", place.farthest.x,
                             place.farthest.y, place.off);
    if (!others.empty()) PrintZeminText(ZeminText::PlacesAmongFormer, places.size() - 1, others);
    const std::int64_t left = m_pointsLeft + m_linesLeft;
    // With 200 points among the former ground, up to 20 left-over points and lines are reported,
    // but not 21. If no place remains, any number is.
    if (left > 0 && (places.empty() || LittleLeft * left <= count))
        PrintZeminText(ZeminText::FormerGroundLeft, m_pointsLeft, m_linesLeft, m_left.off, m_left.farthest.x,
                       m_left.farthest.y);
}

AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                            const std::unordered_map<c_RuTrTockaId, double>& heightsBefore) {
    const PartsOfGround parts = CollectGround(database, surface);
    SurveyedGround former;
    std::vector<const c_RuTrTocka*> added;
    bool hasOthers = false;  // former ones that the new survey lacks
    for (const c_RuTrTocka* const tocka : parts.points) {
        const PointOf of = ofWhich(*tocka);
        // Points of both surveys go in at their present, corrected height. Their old heights
        // matter only in PartlyCorrected.
        if (IsFormer(of)) former.AddPoint(tocka->point);
        if (of == PointOf::NewSurvey) added.push_back(tocka);
        hasOthers |= of == PointOf::FormerGround;
    }
    // A break line shapes the former ground only if both its ends belong to it; one that leads to
    // a new point would bring in the new survey.
    for (const auto& [line, from, to] : parts.pieces)
        if (IsFormer(ofWhich(*from)) && IsFormer(ofWhich(*to))) former.AddBreakLine(from->point, to->point);

    AmongFormer among;
    const bool isPartlyCorrected = !heightsBefore.empty() && hasOthers;
    // The ground is built only if there is something to measure against it, and nothing is
    // reported when building fails.
    if ((added.empty() && !isPartlyCorrected) || !former.Build()) return among;
    std::vector<AcGePoint3d> off = FindOff(std::move(added), former);
    if (!off.empty()) NewGround(database, surface, parts, ofWhich, std::move(off)).AddTo(among);
    if (isPartlyCorrected) PartlyCorrected(database, surface, ofWhich, heightsBefore, former).AddTo(among);
    return among;
}
