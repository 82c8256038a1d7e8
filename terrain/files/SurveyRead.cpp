#include "terrain/files/SurveyRead.h"

#include "platform/geometry/Median.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/files/FormerPoints.h"
#include "terrain/files/SurveyShift.h"
#include "terrain/model/PointReferences.h"

#include <algorithm>
#include <map>
#include <unordered_map>
#include <unordered_set>

namespace {

using Former = FormerPoints::Former;

constexpr double Beside = 0.1;  // metres within which two points may be one, whatever their names

// From a former point to the new one.
struct Way {
    AcGeVector2d aside;
    double up = 0;
};
using Ways = std::vector<std::optional<Way>>;  // none for a new point that has no former one

bool AreAlike(const Way& a, const Way& b) {
    constexpr double Rounded = 0.015;  // metres by which ways differ whose ends were rounded to centimetres
    return (a.aside - b.aside).length() <= Rounded && std::abs(a.up - b.up) <= TwiceRounded;
}

// A survey that was adjusted anew keeps its figure: a point lies right where it did, or has gone the same way
// as those that were measured just before and after it. What was measured along the same edge on another day
// doesn't.
bool IsInFigure(const Ways& ways, std::size_t index) {
    constexpr std::size_t Next = 2;  // foot and top may take turns
    const auto& way = ways[index];
    if (!way || way->aside.length() <= Beside) return way.has_value();
    int others = 0, alike = 0;
    for (std::size_t i = index - std::min(index, Next); i <= std::min(index + Next, ways.size() - 1); ++i) {
        if (i == index || !ways[i]) continue;
        ++others;
        alike += AreAlike(*ways[i], *way);
    }
    return alike > 0 && 3 * alike >= others;
}

bool IsOtherHeight(double a, double b) {
    return std::abs(a - b) > c_RuTrXYIndex::Rounding;
}

// One source has millimetres where the other was rounded to centimetres: that is the same height.
bool IsRounded(double a, double b) {
    return std::abs(a - b) <= 0.005 + c_RuTrXYIndex::Rounding;
}

// Such as "PR3". One like "21" may be a code.
bool IsNameOfProfile(std::string_view name) {
    constexpr std::string_view Digits = "0123456789";
    return name.find_first_of(Digits) != std::string_view::npos &&
           name.find_first_not_of(Digits) != std::string_view::npos;
}

// Whether a point's name counts on from a former one's, as that of the point with the id did. Each import
// gives its points ids in a row.
bool IsNumberedFrom(const c_RuTrTocka& former, const c_RuTrTocka& now, const c_RuTrTockaId& id) {
    const auto split = [](const std::string& name) {
        const std::size_t number = name.find_last_not_of("0123456789") + 1;
        return std::pair(name.substr(0, number), ParseInteger(name.substr(number)));
    };
    const auto [formerText, formerNumber] = split(former.name);
    const auto [text, number] = split(now.name);
    return formerNumber && number && text == formerText &&
           *number - *formerNumber == id.value - former.id.value;
}

// A survey on its way into the terrain.
class Survey {
public:
    Survey(c_RuTrDatabase& database, const c_RuTrSkupTock& group, std::vector<c_RuTrTocka> points)
        : m_database(database),
          m_group(group),
          m_lastBefore(database.GetLastTockaId()),
          m_points(std::move(points)),
          m_isDone(m_points.size()),
          m_ids(m_points.size()) {}

    SurveyRead AddToTerrain() {
        LinesAlongMarks alongMarks(m_database, Surface());
        CollectOffGround();
        FindFormers();
        Renew();
        m_read.inSections = CountInSections();
        AddOthers();
        m_read.recoded = m_codes.TakeOver(m_database);
        m_read.alongMarks = alongMarks.TakeOutOfGround();
        FindAmong();
        FindMissing();
        FindDeleted();
        if (m_read.among.GetCount() <= m_read.deleted) m_read.among.ForgetNewPoints();  // told as such
        if (m_read.renewed > 0 || !m_read.recoded.points.empty() || m_read.alongMarks.count > 0)
            DrawAnew(*m_database.FindPovrsina(m_group.povrsina));
        m_read.far = FindFarPoints(m_database, Surface(), m_lastBefore);
        m_read.marks = FindMarks(m_database, Surface(), m_lastBefore, m_read.recoded.points);
        return std::move(m_read);
    }

private:
    // Points that come again together, or not at all.
    struct Batch {
        std::int64_t known = 0;
        std::int64_t paired = 0;
        std::int64_t inFigure = 0;
    };
    struct OfName {
        FormerPoints formers;
        std::int64_t known = 0;  // in the survey
        bool isOfProfile = false;
        Batch batch;  // unless the name says which point is meant

        bool IsOfOne() const { return known == 1 && formers.AreFew(); }
    };
    // A point whose name is known.
    struct Known {
        std::size_t index;
        OfName* ofName;
        Former* former = nullptr;
        Way way = {};  // but for the survey's shift
    };

    // What stands in a former point's place now.
    using Successors = std::unordered_map<c_RuTrTockaId, c_RuTrTockaId>;

    const c_RuTrTocka& Now(const Known& known) const { return m_points[known.index]; }
    bool HasMoved(const Known& known) const { return known.former->place.plan() != Now(known).point.plan(); }
    bool HasOtherHeight(const Known& known) const {
        return IsOtherHeight(known.former->place.z, Now(known).point.z);
    }

    const c_RuTrPovrsina& Surface() const { return *m_database.FindPovrsina(m_group.povrsina); }
    std::vector<const c_RuTrSkupTock*> GetSurveys() const;
    void CollectOffGround();
    void CollectNames();
    void CollectKept();
    void DropRepeated();
    std::int64_t PairUp(const SurveyShift& shift);
    void Part();
    Batch& BatchOf(OfName& ofName) { return ofName.IsOfOne() ? m_numbered : ofName.batch; }
    void FillBatches();
    bool ComesAgain(const Known& known);
    void NoteNameElsewhere(const Known& known);
    std::optional<SurveyShift> FindShift();
    void FindFormers();
    void Renew();
    c_RuTrTockaId FindOther(const Known& known, const AcGePoint3d& place) const;
    bool MoveToFreePlace(const Known& known);
    std::vector<Known> GoWhereOthersStand(std::vector<Known> moves);
    void GiveWay(const Known& move, Successors& successors);
    bool StayBeside(const Known& move, const c_RuTrTockaId& foot);
    void ChangePlaces(const std::vector<Known>& moves);
    void LeadLinesOn(const Successors& successors);
    void LeadOn(const c_RuTrNizId& line, const Successors& successors);
    void CountRenewed(const c_RuTrTocka& now);
    std::int64_t CountInSections() const;
    void TakeRoundedHeight(AcGePoint3d& place) const;
    void CompareCode(const c_RuTrTocka& now);
    void Add(std::size_t index);
    void AddOthers();
    void FindAmong();
    AmongFormer FindBeside(const std::unordered_set<c_RuTrTockaId>& again) const;
    void FindMissing();
    bool IsThere(std::int64_t id) const { return m_database.FindTocka(c_RuTrTockaId(id)) != nullptr; }
    bool AreGone(std::int64_t first, std::int64_t count) const;
    bool IsWholeGap(std::int64_t first, std::int64_t count) const;
    std::optional<double> FindLongestNumberedStep() const;
    void FindDeleted();

    c_RuTrDatabase& m_database;
    const c_RuTrSkupTock& m_group;
    c_RuTrTockaId m_lastBefore;
    std::vector<c_RuTrTocka> m_points;
    std::vector<bool> m_isDone;
    c_RuTrTockaIdArray m_ids;  // of the former points that come again, and of new ones
    std::unordered_map<std::string, OfName> m_names;
    std::vector<Known> m_known;
    Batch m_numbered;            // all whose names say which point is meant
    c_RuTrTockaIdArray m_again;  // former points that came again
    std::unordered_map<c_RuTrTockaId, double> m_heightsBefore;  // of those that have moved
    std::unordered_set<c_RuTrTockaId> m_elsewhere;  // those whose names the survey has elsewhere
    std::unordered_set<c_RuTrTockaId> m_offGround;  // those that shaped no ground before
    CodesOfSurvey m_codes;
    SurveyRead m_read;
};

std::vector<const c_RuTrSkupTock*> Survey::GetSurveys() const {
    std::vector<const c_RuTrSkupTock*> groups;
    for (const SkupTockType type :
         {SkupTockType::FromFiles, SkupTockType::FromBlocks, SkupTockType::FromEntities})
        groups.push_back(Surface().FindSkupTockByType(type));
    std::erase(groups, nullptr);
    return groups;
}

// Where surveyed sections have brought points of the same file, the terrain has only lines through them.
void Survey::CollectOffGround() {
    std::vector<c_RuTrNizId> lines;
    Surface().GetNizIds(lines);
    c_RuTrTockaIdArray ofBreakLines;
    for (const c_RuTrNizId& line : lines) {
        const c_RuTrNiz* const niz = m_database.FindNiz(line);
        if (!niz) continue;
        for (const c_RuTrTockaId& id : niz->GetTockaIds())
            if (niz->constraint)
                ofBreakLines.push_back(id);
            else if (!m_database.FindSkupTockOf(id))
                m_offGround.insert(id);
    }
    for (const c_RuTrTockaId& id : ofBreakLines) m_offGround.erase(id);
}

void Survey::CollectNames() {
    std::unordered_set<c_RuTrTockaId> shared;
    for (const c_RuTrSkupTock* const group : GetSurveys())
        for (const c_RuTrTockaId& id : group->GetTockaIds()) {
            const c_RuTrTocka& tocka = *m_database.FindTocka(id);
            if (!tocka.name.empty() && (!m_database.IsInSeveralGroups(id) || shared.insert(id).second))
                m_names[tocka.name].formers.Add(tocka, group->id);
            m_codes.AddFormer(tocka);
        }
    CollectKept();
    for (std::size_t i = 0; i < m_points.size() && !m_names.empty(); ++i)
        if (const auto ofName = m_names.find(m_points[i].name); ofName != m_names.end()) {
            m_known.push_back({i, &ofName->second});
            ++ofName->second.known;
        }
    DropRepeated();
    for (auto& [name, ofName] : m_names) {
        ofName.formers.Sort();
        ofName.isOfProfile = ofName.known > 1 && IsNameOfProfile(name);
    }
}

// Those that lines of the surface have kept of a survey that was deleted; and, since they take their ground
// from the first surface, those that design objects have. Where the surface has the point itself, theirs is
// only what it was before.
void Survey::CollectKept() {
    std::unordered_set<c_RuTrTockaId> kept;
    const auto isInSurface = [&](const c_RuTrTocka& tocka) {
        c_RuTrTockaId there;
        return Surface().FindTockaAtXY(tocka.point.x, tocka.point.y, there) && there != tocka.id &&
               m_database.FindTocka(there)->name == tocka.name;
    };
    const auto add = [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = m_database.FindTocka(id);
        if (tocka && !tocka->skupTock && tocka->IsUserPoint() && !tocka->name.empty() &&
            kept.insert(id).second && !isInSurface(*tocka))
            m_names[tocka->name].formers.Add(*tocka, {});
    };
    std::vector<c_RuTrNizId> lines;
    Surface().GetNizIds(lines);
    for (const c_RuTrNizId& id : lines)
        if (const c_RuTrNiz* const niz = m_database.FindNiz(id))
            std::ranges::for_each(niz->GetTockaIds(), add);
    if (&Surface() != m_database.GetPovrsine().front().get()) return;
    for (const c_RuTrTockaId& id : TockaReferences::Get().GetListed())
        if (m_database.IsOwn(id)) add(id);
}

// A line that stands twice in the file is one point, not two of that name.
void Survey::DropRepeated() {
    const auto lineOf = [&](const Known& known) {
        const auto& [x, y, z] = Now(known).point;
        return std::tuple(known.ofName, x, y, z);
    };
    std::vector<Known> lines;
    std::ranges::copy_if(m_known, std::back_inserter(lines),
                         [](const Known& known) { return known.ofName->known > 1; });
    std::ranges::stable_sort(lines, {}, lineOf);
    for (std::size_t i = 1; i < lines.size(); ++i) {
        if (lineOf(lines[i]) != lineOf(lines[i - 1])) continue;
        m_isDone[lines[i].index] = true;
        --lines[i].ofName->known;
        ++m_read.twice;
    }
    std::erase_if(m_known, [&](const Known& known) { return m_isDone[known.index]; });
}

void Survey::Part() {
    for (auto& [name, ofName] : m_names)
        for (Former& former : ofName.formers.All()) former.isTaken = false;
    for (Known& known : m_known) known.former = nullptr;
}

// Those that stand where they did come first. Gives the number of points that have a former one.
std::int64_t Survey::PairUp(const SurveyShift& shift) {
    std::int64_t count = 0;
    for (const double farthest : {TwiceRounded, FormerPoints::Farthest})
        for (Known& known : m_known) {
            if (known.former) continue;
            FormerPoints& formers = known.ofName->formers;
            const double reach = std::min(farthest, formers.GetReach());
            const AcGePoint2d before = shift.PlaceBefore(Now(known).point.plan());
            known.former = formers.FindNearest(before, reach);
            if (!known.former) continue;
            known.former->isTaken = true;
            known.way = {before - known.former->place.plan(), Now(known).point.z - known.former->place.z};
            ++count;
        }
    return count;
}

// Codes go with the names that say which point is meant, and only count where these are too few to know a
// way.
std::optional<SurveyShift> Survey::FindShift() {
    std::vector<NamedAlike> named, coded;
    std::int64_t points = 0;
    for (const Known& known : m_known) {
        const AcGePoint3d& now = Now(known).point;
        FormerPoints& formers = known.ofName->formers;
        if (formers.AreFew()) {
            ++points;
            for (const Former& former : formers.All()) named.push_back({former.place, now});
        } else if (const Former* const former = formers.FindNearest(now.plan())) {
            coded.push_back({former->place, now});
        }
    }
    if (points >= FewestShifted) return FindSurveyShift(std::move(named), points);
    const std::int64_t beside = std::ssize(coded);
    return FindSurveyShift(std::move(coded), beside);
}

void Survey::FindFormers() {
    CollectNames();
    if (PairUp({}) < std::ssize(m_known)) {
        Part();
        const SurveyShift shift = FindShift().value_or(SurveyShift());
        PairUp(shift);
        if (shift.Length() > FormerPoints::Farthest) m_read.shift = shift.Length();
    }
    FillBatches();
    const auto others =
        std::ranges::stable_partition(m_known, [&](const Known& known) { return ComesAgain(known); });
    for (const Known& known : others) NoteNameElsewhere(known);
    m_known.erase(others.begin(), others.end());
}

// A profile may also have been measured again where it was, by hand.
void Survey::FillBatches() {
    Ways ways;
    for (const Known& known : m_known) ways.push_back(known.former ? std::optional(known.way) : std::nullopt);
    for (std::size_t i = 0; i < ways.size(); ++i) {
        OfName& ofName = *m_known[i].ofName;
        Batch& batch = BatchOf(ofName);
        ++batch.known;
        batch.paired += ways[i].has_value();
        batch.inFigure += ofName.isOfProfile ? ways[i].has_value() : IsInFigure(ways, i);
    }
}

// Of those that have nothing but their numbers in common, one in hundreds has a former point by chance.
bool Survey::ComesAgain(const Known& known) {
    const Batch& batch = BatchOf(*known.ofName);
    const std::int64_t least = batch.known / (known.ofName->IsOfOne() ? 4 : 2);
    return known.former && 2 * batch.inFigure > batch.paired && batch.inFigure > least;
}

void Survey::NoteNameElsewhere(const Known& known) {
    if (!known.former && !known.ofName->formers.AreFew()) return;
    const Former& former = known.former ? *known.former : known.ofName->formers.All().front();
    const AcGePoint2d place = Now(known).point.plan();
    c_RuTrTockaId there;  // under another name, as in a file that was numbered anew
    if (former.place.plan() == place ||
        (Surface().FindTockaAtXY(place.x, place.y, there) && !m_database.IsSampled(there)))
        return;
    for (const Former& one : known.ofName->formers.All()) m_elsewhere.insert(one.id);
    if (m_read.elsewhere++ == 0) m_read.firstElsewhere = *m_database.FindTocka(former.id);
}

void Survey::Renew() {
    std::vector<Known> moves;
    for (const Known& known : m_known) {
        if (!HasMoved(known) && (!known.former->group || !HasOtherHeight(known))) {
            Add(known.index);  // before another one takes its place
            continue;
        }
        m_isDone[known.index] = true;
        m_ids[known.index] = known.former->id;
        m_again.push_back(known.former->id);
        m_heightsBefore.emplace(known.former->id, known.former->place.z);
        if (HasOtherHeight(known) && m_database.FindTocka(known.former->id)->IsCorrected()) {
            m_read.refused.push_back(known.index);
            m_points[known.index].point.z = known.former->place.z;
        }
        if (HasMoved(known) || HasOtherHeight(known))
            moves.push_back(known);
        else
            m_codes.Compare(*m_database.FindTocka(known.former->id), Now(known));
    }
    NewPlaces places;
    std::vector<double> raised;
    for (const Known& move : moves) {
        places.emplace(move.former->id, Now(move).point);
        raised.push_back(std::abs(Now(move).point.z - move.former->place.z));
    }
    if (!moves.empty()) m_read.raised = MedianOf(std::move(raised));
    m_read.lines = LeadLinesAlong(m_database, Surface(), places);
    // One may have to wait until another has left its new place.
    while (!moves.empty()) {
        const auto isDone = [&](const Known& move) { return MoveToFreePlace(move); };
        if (std::erase_if(moves, isDone) == 0) moves = GoWhereOthersStand(std::move(moves));
    }
}

c_RuTrTockaId Survey::FindOther(const Known& known, const AcGePoint3d& place) const {
    c_RuTrTockaId there;
    return Surface().FindTockaAtXY(place.x, place.y, there) && there != known.former->id ? there
                                                                                         : c_RuTrTockaId();
}

// All of these have another point at their new places. Gives those that have to wait for another one.
auto Survey::GoWhereOthersStand(std::vector<Known> moves) -> std::vector<Known> {
    std::unordered_set<c_RuTrTockaId> leaving;
    for (const Known& move : moves) leaving.insert(move.former->id);
    const auto waits = [&](const Known& move) { return leaving.contains(FindOther(move, Now(move).point)); };
    const auto staying = std::ranges::stable_partition(moves, waits).begin();
    if (staying != moves.end()) {
        Successors successors;
        for (auto move = staying; move != moves.end(); ++move) GiveWay(*move, successors);
        LeadLinesOn(successors);
        moves.erase(staying, moves.end());
        return moves;
    }
    ChangePlaces(moves);
    return {};
}

// To a point that stays where it is, as a section's or a line's: the former one only has to go.
void Survey::GiveWay(const Known& move, Successors& successors) {
    const c_RuTrTocka& now = Now(move);
    const c_RuTrTockaId there = FindOther(move, now.point);
    if (const c_RuTrTockaId id = m_database.AddTocka(m_group.id, now)) {
        successors[move.former->id] = id;
        m_again.push_back(id);
        m_heightsBefore.emplace(id, move.former->place.z);
        m_database.RemoveTockaFromSkupTock(move.former->id, move.former->group);
        CountRenewed(now);
    } else if (!StayBeside(move, there)) {
        m_read.refused.push_back(move.index);
    }
}

// Where rounding has put the top of a wall right above its foot, it stays as far behind that as it was.
bool Survey::StayBeside(const Known& move, const c_RuTrTockaId& foot) {
    const c_RuTrTocka* const tocka = m_database.FindTocka(foot);
    if (!tocka) return false;
    const auto its = std::ranges::find(m_known, foot, [](const Known& known) { return known.former->id; });
    const AcGePoint2d before = its != m_known.end() ? its->former->place.plan() : tocka->point.plan();
    const AcGeVector2d behind = move.former->place.plan() - before;
    if (behind.length() > TwiceRounded) return false;
    AcGePoint3d& place = m_points[move.index].point;
    place = place + AcGeVector3d(behind.x, behind.y, 0);
    return MoveToFreePlace(move);
}

// Where names were exchanged, the points stay, with all that was built on them, and take what is new.
void Survey::ChangePlaces(const std::vector<Known>& moves) {
    std::unordered_set<c_RuTrTockaId> taken;
    Successors successors;
    for (const Known& move : moves) {
        const c_RuTrTocka& now = Now(move);
        const c_RuTrTockaId there = FindOther(move, now.point);
        if (there) successors[move.former->id] = there;
        m_isDone[move.index] = there && taken.insert(there).second;
        if (!m_isDone[move.index]) continue;  // the survey has two at one place
        m_database.SetTockaPoint(there, now.point);
        m_database.SetTockaName(there, now.name);
        if (!now.opis.empty()) m_database.SetTockaOpis(there, now.opis);
        CountRenewed(now);
    }
    for (const Known& move : moves)
        if (taken.contains(move.former->id))
            successors.erase(move.former->id);
        else
            m_database.RemoveTockaFromSkupTock(move.former->id, move.former->group);
    LeadLinesOn(successors);
}

// Lines through a former point go on through the one in its stead. Where another line runs there already, as
// when the corrected lines were read first, one is enough.
void Survey::LeadLinesOn(const Successors& successors) {
    if (successors.empty()) return;
    std::vector<c_RuTrNizId> lines, led;
    Surface().GetNizIds(lines);
    std::map<std::pair<c_RuTrSkupNizovId, c_RuTrTockaIdArray>, c_RuTrNizId> others;
    std::erase_if(lines, [&](const c_RuTrNizId& line) { return !m_database.FindNiz(line); });
    for (const c_RuTrNizId& line : lines) {
        const c_RuTrNiz& niz = *m_database.FindNiz(line);
        const auto isFormer = [&](const c_RuTrTockaId& id) { return successors.contains(id); };
        if (std::ranges::any_of(niz.GetTockaIds(), isFormer))
            led.push_back(line);
        else
            others.emplace(std::pair(niz.skupNizov, niz.GetTockaIds()), line);
    }
    c_RuTrDatabase::NiziInStead inStead;
    for (const c_RuTrNizId& line : led) {
        LeadOn(line, successors);
        const c_RuTrNiz& niz = *m_database.FindNiz(line);
        c_RuTrTockaIdArray ids = niz.GetTockaIds();
        for (int way = 0; way < 2; ++way, std::ranges::reverse(ids))
            if (const auto other = others.find({niz.skupNizov, ids}); other != others.end()) {
                m_database.SetNizConstraint(other->second, niz.constraint);
                inStead.emplace(line, other->second);
                break;
            }
    }
    m_database.ReplaceNizi(inStead);
}

void Survey::LeadOn(const c_RuTrNizId& line, const Successors& successors) {
    std::vector<c_RuTrTocka> vertices;
    for (const c_RuTrTockaId& id : m_database.FindNiz(line)->GetTockaIds()) {
        const auto successor = successors.find(id);
        const c_RuTrTocka* const vertex =
            m_database.FindTocka(successor != successors.end() ? successor->second : id);
        if (vertex) vertices.push_back(*vertex);
    }
    m_database.RemoveNizTocke(line);
    for (c_RuTrTocka& vertex : vertices) m_database.AddTockaToNiz(line, std::move(vertex));
}

bool Survey::MoveToFreePlace(const Known& known) {
    const Former& former = *known.former;
    const c_RuTrTocka& now = Now(known);
    if (const c_RuTrTockaId there = FindOther(known, now.point)) {
        if (!m_database.IsSampled(there)) return false;
        m_database.RemoveTocka(there);
    }
    m_codes.Compare(*m_database.FindTocka(former.id), now);
    m_database.SetTockaPoint(former.id, now.point);
    if (!former.group) m_database.AddTocka(m_group.id, now);
    CountRenewed(now);
    return true;
}

void Survey::CountRenewed(const c_RuTrTocka& now) {
    ++m_read.renewed;
    m_read.heights.Add(now.point.z);
}

// Cross sections and terrain lines bring their points by another import, without names, and keep them.
std::int64_t Survey::CountInSections() const {
    FormerPoints formers;
    for (const c_RuTrTockaId& id : TockaReferences::Get().GetListed()) {
        const c_RuTrTocka* const tocka = m_database.FindTocka(id);
        const c_RuTrSkupTock* const group = tocka ? m_database.FindSkupTockOf(id) : nullptr;
        if (tocka && tocka->IsUserPoint() && (!group || group->type == SkupTockType::Imported))
            formers.Add(*tocka, {});
    }
    if (formers.All().empty()) return 0;
    formers.Sort();
    return std::ranges::count_if(m_points, [&](const c_RuTrTocka& now) {
        Former* const former = formers.FindNearest(now.point.plan(), Beside);
        if (former) former->isTaken = true;  // a wall's top comes behind its foot
        return former && std::abs(former->place.z - now.point.z) > TwiceRounded;
    });
}

void Survey::TakeRoundedHeight(AcGePoint3d& place) const {
    c_RuTrTockaId id;
    if (!Surface().FindTockaAtXY(place.x, place.y, id)) return;
    const c_RuTrTocka& there = *m_database.FindTocka(id);
    if (there.isInGroup && there.IsUserPoint() && IsRounded(there.point.z, place.z)) place.z = there.point.z;
}

void Survey::CompareCode(const c_RuTrTocka& now) {
    const c_RuTrTocka* const there = Surface().FindInPlaceOf(now);
    if (there && there->id <= m_lastBefore && there->isInGroup && there->IsUserPoint() &&
        !IsOtherHeight(there->point.z, now.point.z))
        m_codes.Compare(*there, now);
}

void Survey::Add(std::size_t index) {
    m_isDone[index] = true;
    TakeRoundedHeight(m_points[index].point);
    CompareCode(m_points[index]);
    const AcGePoint3d place = m_points[index].point;
    const c_RuTrTockaId last = m_database.GetLastTockaId();
    c_RuTrTockaId id = m_database.AddTocka(m_group.id, std::move(m_points[index]));
    if (!id) {
        m_read.refused.push_back(index);
        Surface().FindTockaAtXY(place.x, place.y, id);
    } else {
        m_read.heights.Add(place.z);
        m_read.thereBefore += id <= m_lastBefore;
        m_read.twice += id > m_lastBefore && id <= last;
    }
    if (id <= m_lastBefore || id > last) m_ids[index] = id;
    if (id && id <= m_lastBefore) m_again.push_back(id);
}

void Survey::AddOthers() {
    JobMeter meter({}, m_points.size());
    for (std::size_t i = 0; i < m_points.size(); ++i) {
        meter.next();
        if (!m_isDone[i]) Add(i);
    }
    std::ranges::sort(m_read.refused);
}

// Where the file has no names, new ones, or codes.
void Survey::FindAmong() {
    const std::unordered_set<c_RuTrTockaId> again(m_again.begin(), m_again.end());
    m_read.among = FindBeside(again);
    if (m_read.among.GetCount() > 0) {
        m_read.elsewhere = 0;  // says the same
        return;
    }
    const auto ofWhich = [&](const c_RuTrTocka& tocka) {
        if (m_offGround.contains(tocka.id)) return PointOf::NewSurvey;
        if (m_heightsBefore.contains(tocka.id)) return PointOf::BothSurveys;
        if (tocka.id > m_lastBefore) return PointOf::NewSurvey;
        const bool isToldWithLine = m_read.lines.left > 0 && !tocka.isInGroup;
        if (isToldWithLine) return PointOf::Neither;
        return again.contains(tocka.id) ? PointOf::BothSurveys : PointOf::FormerGround;
    };
    m_read.among = FindAmongFormer(m_database, Surface(), ofWhich, m_heightsBefore);
}

// Those that lie right beside former ones, and more than rounding over or under them. None unless that's most
// of what is new: another survey of the same ground meets the former one only here and there, and a wall's
// top lies beside its foot.
AmongFormer Survey::FindBeside(const std::unordered_set<c_RuTrTockaId>& again) const {
    constexpr std::int64_t Fewest = 10;
    FormerPoints formers;
    c_RuTrTockaIdArray added;
    for (const c_RuTrSkupTock* const group : GetSurveys())
        for (const c_RuTrTockaId& id : group->GetTockaIds()) {
            if (again.contains(id)) continue;
            if (id <= m_lastBefore)
                formers.Add(*m_database.FindTocka(id), group->id);
            else if (group == &m_group)
                added.push_back(id);
        }
    formers.Sort();
    AmongFormer otherHeights;
    if (m_read.renewed == 0)  // those that are refused stand right there
        for (const std::size_t index : m_read.refused) {
            const c_RuTrTocka* const there = Surface().FindInPlaceOf(m_points[index]);
            const AcGePoint3d& place = m_points[index].point;
            otherHeights.Add(place.plan(), there ? place.z - there->point.z : 0);
        }
    std::int64_t beside = otherHeights.GetCount();
    Ways ways;
    for (const c_RuTrTockaId& id : added) {
        const AcGePoint3d& place = m_database.FindTocka(id)->point;
        Former* const former = formers.FindNearest(place.plan(), formers.GetReach());
        ways.emplace_back();
        if (!former) continue;
        former->isTaken = true;
        ways.back() = {place.plan() - former->place.plan(), place.z - former->place.z};
    }
    for (std::size_t i = 0; i < ways.size(); ++i) {
        if (!IsInFigure(ways, i)) continue;
        ++beside;
        if (!IsRounded(ways[i]->up, 0))
            otherHeights.Add(m_database.FindTocka(added[i])->point.plan(), ways[i]->up);
    }
    const std::int64_t others = std::ssize(m_points) - m_read.renewed - m_read.thereBefore - m_read.twice;
    return beside >= Fewest && 2 * beside > others ? otherHeights : AmongFormer();
}

// Points that were read together have ids that follow one another. Where nearly all of them have come again,
// the few between them were left out, perhaps as blunders. More in a row are another survey.
void Survey::FindMissing() {
    constexpr std::ptrdiff_t MostInARow = 3;
    if (2 * std::ssize(m_again) <= std::ssize(m_points)) return;
    std::ranges::sort(m_again);
    for (const c_RuTrSkupTock* const group : GetSurveys()) {
        c_RuTrTockaIdArray row;
        bool isAfterFound = false;
        for (const c_RuTrTockaId& id : group->GetTockaIds()) {
            if (id > m_lastBefore) continue;  // between vertices of lines that were read first
            if (!std::ranges::binary_search(m_again, id)) {
                row.push_back(id);
                continue;
            }
            if (isAfterFound && std::ssize(row) <= MostInARow)
                for (const c_RuTrTockaId& left : row)
                    if (!m_elsewhere.contains(left) && m_read.missing++ == 0)
                        m_read.firstMissing = *m_database.FindTocka(left);
            row.clear();
            isAfterFound = true;
        }
    }
    // For each that is missing, or the survey is a part of the former. But beside points with new heights or
    // places, any that stays makes a saw of the ground.
    constexpr std::int64_t LeastFound = 4;
    const bool isCorrection = 2 * m_read.renewed > std::ssize(m_again);
    if (!isCorrection && LeastFound * m_read.missing > std::ssize(m_again)) m_read.missing = 0;
}

bool Survey::AreGone(std::int64_t first, std::int64_t count) const {
    const std::int64_t end = first + count;
    if (first < 1 || end - 1 > m_lastBefore.value) return false;
    for (std::int64_t id = first; id < end; ++id)
        if (IsThere(id)) return false;
    return true;
}

// Whether no further ids are gone beside these.
bool Survey::IsWholeGap(std::int64_t first, std::int64_t count) const {
    const std::int64_t end = first + count;
    return (first == 1 || IsThere(first - 1)) && (end > m_lastBefore.value || IsThere(end));
}

// None unless each was named with the next number.
std::optional<double> Survey::FindLongestNumberedStep() const {
    double longest = 0;
    const c_RuTrTocka* before = nullptr;
    for (const c_RuTrTockaId& id : m_ids) {
        const c_RuTrTocka* const former = id <= m_lastBefore ? m_database.FindTocka(id) : nullptr;
        if (before && former) {
            if (!IsNumberedFrom(*before, *former, former->id)) return {};
            longest = std::max(longest, before->point.plan().distanceTo(former->point.plan()));
        }
        before = former;
    }
    return longest;
}

// Nothing is left of a deleted point but its id. Where the survey has new points beside a former one, and
// just as many ids are gone there, these were deleted, perhaps as blunders. Others were measured elsewhere,
// and have other numbers than the deleted ones had. At an end of the survey more may be gone, of the one that
// was read before it or after it: there only the numbers tell.
void Survey::FindDeleted() {
    const std::optional<double> longest = FindLongestNumberedStep();
    const auto isOther = [&](const c_RuTrTocka* former, const c_RuTrTocka& now, std::int64_t deleted) {
        return !former || (former->point.plan().distanceTo(now.point.plan()) > 2 * *longest &&
                           !IsNumberedFrom(*former, now, c_RuTrTockaId(deleted)));
    };
    const c_RuTrTocka* before = nullptr;
    std::vector<const c_RuTrTocka*> added;  // since that one
    const auto addIfGap = [&](std::int64_t first, const c_RuTrTocka* behind) {
        const std::int64_t count = std::ssize(added);
        if (count == 0 || !AreGone(first, count)) return;
        const bool isNumbered =
            behind ? IsNumberedFrom(*behind, *added.front(), c_RuTrTockaId(first))
                   : IsNumberedFrom(*before, *added.back(), c_RuTrTockaId(first + count - 1));
        const bool isAtEnd = !before || !behind;
        if (!IsWholeGap(first, count) && !(isAtEnd && isNumbered)) return;
        if (longest && isOther(before, *added.front(), first) &&
            isOther(behind, *added.back(), first + count - 1))
            return;
        if (m_read.deleted == 0) m_read.firstDeleted = added.front()->point.plan();
        m_read.deleted += count;
    };
    for (const c_RuTrTockaId& id : m_ids) {
        const c_RuTrTocka* const tocka = m_database.FindTocka(id);
        if (!tocka) continue;
        if (id > m_lastBefore) {
            added.push_back(tocka);
            continue;
        }
        addIfGap(before ? before->id.value + 1 : id.value - std::ssize(added), tocka);
        before = tocka;
        added.clear();
    }
    if (before) addIfGap(before->id.value + 1, nullptr);
}

}  // namespace

SurveyRead AddSurvey(c_RuTrDatabase& database, const c_RuTrSkupTock& group, std::vector<c_RuTrTocka> points) {
    return Survey(database, group, std::move(points)).AddToTerrain();
}

void SurveyRead::Print() const {
    if (renewed > 0) PrintZeminText(ZeminText::PointsRenewed, renewed);
    if (renewed > 0 && shift > 0) PrintZeminText(ZeminText::SurveyMoved, shift);
    constexpr double Plausible = 5;  // metres
    if (raised > Plausible) PrintZeminText(ZeminText::HeightsMoved, raised);
    among.Print();
    if (elsewhere > 0)
        PrintZeminText(ZeminText::NamesElsewhere, elsewhere, firstElsewhere.name.Get(),
                       firstElsewhere.point.x, firstElsewhere.point.y);
    if (inSections > 0) PrintZeminText(ZeminText::PointsInSections, inSections);
    if (missing > 0)
        PrintZeminText(ZeminText::PointsNotInSurvey, missing, firstMissing.name.Get(), firstMissing.point.x,
                       firstMissing.point.y);
    if (deleted > 0) PrintZeminText(ZeminText::DeletedPointsAgain, deleted, firstDeleted.x, firstDeleted.y);
    lines.Print();
    if (thereBefore > 0) PrintZeminText(ZeminText::PointsThereBefore, thereBefore);
    recoded.Print();
    far.Print();
    marks.Print();
    alongMarks.Print();
}
