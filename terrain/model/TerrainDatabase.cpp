/*
 * Keeps a project's surfaces, points, point groups, strings and string groups, numbered from
 * rising counters. A point names one owner itself; further groups and its strings stand in two
 * side tables, and a point without an owner is listed in m_ownTocke. New points first go through
 * TakeThere, which may give one that stands there already. Points that are let go pass through
 * Release, which removes them unless a surface or a design object still has them. Changes mark the
 * surfaces concerned, which update themselves later. Read takes in the records and then makes the
 * links between them anew.
 */
#include "terrain/model/TerrainDatabase.h"

#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Predicates.h"
#include "terrain/files/StringCodec.h"
#include "terrain/model/GroundMarks.h"
#include "terrain/model/PointReferences.h"

#include <cmath>
#include <functional>
#include <set>
#include <unordered_set>

namespace {

constexpr double Apart = 0.000001;  // metres between coordinates that would be the same

// 0 when every number has been given out.
template <typename Id>
Id NextId(Id& last) {
    // The counter isn't turned back when a record goes, so its number isn't given to another. At
    // the largest number it stands still, and callers take the empty id as failure.
    return last.value < INT32_MAX ? Id(++last.value) : Id();
}

// The type of the result follows the map: a const map gives a pointer to const. One template so
// serves both the lookups for callers and those that change records.
template <typename Map, typename Id>
auto FindIn(Map& map, const Id& id) -> decltype(&map.begin()->second) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}

// Whether a file can hold it.
bool IsPoint(const AcGePoint3d& p) {
    // The height is checked apart and more mildly. One that is finite but too large to triangulate
    // is still a point here, and Read then leaves out just that point instead of failing the file.
    return cdt::IsUsablePoint({p.x, p.y, 0}) && std::isfinite(p.z);
}

// Whether a new point takes the place of the one that stands there: a measured one that of one that was only
// calculated, and isn't the vertex of a string either.
template <typename Nizi>
bool GivesWay(const c_RuTrTocka& there, const c_RuTrTocka& tocka, const Nizi& niziOfTocka) {
    return tocka.IsUserPoint() && !there.IsUserPoint() && !niziOfTocka.contains(there.id);
}

void TakeOut(c_RuTrXYIndex& index, const c_RuTrTocka& tocka) {
    // The index is searched by coordinates, so this must come before the point is changed.
    index.Remove(tocka.point.x, tocka.point.y, [&](const c_RuTrTockaId& id) { return id == tocka.id; });
}

bool IsSamePlace(const AcGePoint2d& a, const AcGePoint2d& b) {
    return a.isEqualTo(b);
}

bool IsSamePlace(const AcGePoint3d& a, const AcGePoint3d& b) {
    return a.plan().isEqualTo(b.plan()) && std::abs(a.z - b.z) <= AcGeTol().equalPoint;
}

// Each point takes at most one later twin away.
template <typename Point>
void RemoveDuplicates(std::vector<Point>& points) {
    // The twin needn't be the next point: A B A becomes A B, which opens a closed line. Of A A A
    // two stay, since the first takes the second away and the last has none behind it.
    for (std::size_t i = 0; i < points.size(); ++i) {
        const auto isTwin = [&](const Point& point) { return IsSamePlace(points[i], point); };
        const auto twin = std::find_if(points.begin() + i + 1, points.end(), isTwin);
        if (twin != points.end()) points.erase(twin);
    }
}

// Each coordinate is treated by itself, so two points of a line due north get different x as well.
void Separate(AcGePoint2d& point, const AcGePoint2d& before) {
    if (point.x == before.x) point.x += Apart;
    if (point.y == before.y) point.y += Apart;
}

void Separate(AcGePoint3d& point, const AcGePoint3d& before) {
    if (point.x == before.x) point.x += Apart;
    if (point.y == before.y) point.y += Apart;
    if (point.z == before.z) point.z += Apart;
}

template <typename Point>
std::vector<Point> LinePoints(std::vector<Point> points, bool removeDuplicates, bool separate) {
    if (removeDuplicates) RemoveDuplicates(points);
    // Each point is compared with its neighbour as already moved: x of 5, 5, 5 becomes 5,
    // 5.000001, 5.
    for (std::size_t i = 1; separate && i < points.size(); ++i) Separate(points[i], points[i - 1]);
    return points;
}

// The records of one kind stand behind a version, a mark of older readers and their number, which this reads.
// 0 for more records than the file can hold.
std::int32_t ReadRecordCount(RecordReader& in) {
    constexpr std::size_t SmallestRecord = 16;
    in.UInt16();
    in.UInt8();
    const std::int32_t count = in.Int32();
    // A damaged count is caught here, before a loop runs on it: 1000 records need at least 16000
    // bytes ahead.
    return in.HasRoomFor(count, SmallestRecord) ? count : 0;
}

// Hands each record to `keep`.
template <typename Record, typename Id, typename GetId, typename Keep>
void ReadRecords(RecordReader& in, Id& lastId, GetId getId, Keep keep) {
    // A negative counter from the file is raised to that of an empty id. The loop then lifts it to
    // the largest id met, so that NextId can't give out a number that is in use.
    lastId = std::max(lastId, Id());
    std::int32_t left = ReadRecordCount(in);
    JobMeter meter({}, in.Position() + in.Remaining());
    for (; left > 0; --left) {
        meter.reach(in.Position());
        Record record;
        // A record that can't be read ends this kind, since the place of the next one is unknown.
        // Those before it stay.
        if (!record.Read(in)) return;
        const Id id = std::invoke(getId, record);
        // Skipped only after it was read, so that the reader stands at the next record.
        if (id.value <= 0) continue;
        lastId = std::max(lastId, id);
        keep(std::move(record));
    }
}

template <typename Map, typename Id, typename GetId>
void ReadRecords(RecordReader& in, Map& records, Id& lastId, GetId getId) {
    using Record = typename Map::mapped_type;
    ReadRecords<Record>(in, lastId, getId, [&](Record record) {
        // Taken before the record is moved away. Of two records with the same id the later one
        // stays.
        const Id id = std::invoke(getId, record);
        records.insert_or_assign(id, std::move(record));
    });
}

// Must keep to the layout that ReadRecordCount takes apart.
void WriteRecordCount(RecordWriter& out, std::size_t count) {
    out.UInt16(1);
    out.UInt8(1);
    out.Int32(static_cast<std::int32_t>(count));
}

// In the order of their ids, so that a project which didn't change gives the same file again.
template <typename Map>
void WriteRecords(RecordWriter& out, const Map& records) {
    // Pointers are sorted and not the records, which can be large and would have to be copied.
    std::vector<const typename Map::value_type*> ordered;
    ordered.reserve(records.size());
    for (const auto& entry : records) ordered.push_back(&entry);
    std::sort(ordered.begin(), ordered.end(), [](auto* a, auto* b) { return a->first < b->first; });
    WriteRecordCount(out, ordered.size());
    JobMeter meter({}, ordered.size());
    for (const auto* entry : ordered) meter.next(), entry->second.Write(out);
}

void WriteRecords(RecordWriter& out, const TockaStore& tocke) {
    WriteRecordCount(out, tocke.Size());
    JobMeter meter({}, tocke.Size());
    tocke.ForEach([&](const c_RuTrTocka& tocka) { meter.next(), tocka.Write(out); });
}

// A point that has become one, or is none any more, shapes its surfaces otherwise.
void NoteMark(const std::vector<c_RuTrPovrsina*>& povrsine, bool wasMark, bool isMark) {
    // A point that turns into a mark, or back, enters or leaves the triangulation. One that stays
    // a mark leaves the triangles alone, but what it says may have changed, so the ground is noted
    // as changed. For an ordinary point that stays one there is nothing to do.
    if (wasMark != isMark)
        for (c_RuTrPovrsina* povrsina : povrsine) povrsina->MarkOutOfDate();
    else if (isMark)
        NoteGroundChanged();
}

}  // namespace

// With a "0" behind it: readers in old drawings compare names of that length.
c_RuTrDatabase::c_RuTrDatabase() : m_name(NewHexName() + "0") {}

// The first surface steps in only when no default was set. A default that has been removed gives
// null.
c_RuTrPovrsina* c_RuTrDatabase::GetDefaultPovrsina() const {
    if (m_defaultPovrsina) return FindPovrsina(m_defaultPovrsina);
    return m_povrsine.empty() ? nullptr : m_povrsine.front().get();
}

c_RuTrPovrsina* c_RuTrDatabase::FindPovrsina(const c_RuTrPovrsinaId& id) const {
    for (const auto& povrsina : m_povrsine)
        if (povrsina->m_id == id) return povrsina.get();
    return nullptr;
}

const c_RuTrTocka* c_RuTrDatabase::FindTocka(const c_RuTrTockaId& id) const {
    return m_tocke.Find(id);
}

const c_RuTrSkupTock* c_RuTrDatabase::FindSkupTock(const c_RuTrSkupTockId& id) const {
    return FindIn(m_skupineTock, id);
}

const c_RuTrNiz* c_RuTrDatabase::FindNiz(const c_RuTrNizId& id) const {
    return FindIn(m_nizi, id);
}

const c_RuTrSkupNizov* c_RuTrDatabase::FindSkupNizov(const c_RuTrSkupNizovId& id) const {
    return FindIn(m_skupineNizov, id);
}

c_RuTrTocka* c_RuTrDatabase::Tocka(const c_RuTrTockaId& id) {
    return m_tocke.Find(id);
}

c_RuTrSkupTock* c_RuTrDatabase::SkupTock(const c_RuTrSkupTockId& id) {
    return FindIn(m_skupineTock, id);
}

c_RuTrNiz* c_RuTrDatabase::Niz(const c_RuTrNizId& id) {
    return FindIn(m_nizi, id);
}

c_RuTrSkupNizov* c_RuTrDatabase::SkupNizov(const c_RuTrSkupNizovId& id) {
    return FindIn(m_skupineNizov, id);
}

const c_RuTrSkupTock* c_RuTrDatabase::FindSkupTockOf(const c_RuTrTockaId& id) const {
    const c_RuTrTocka* tocka = FindTocka(id);
    // A vertex that only a string owns has the string's number in skupTock, which a group may have
    // as well. Without isInGroup the lookup could find a group that has nothing to do with the
    // point.
    return tocka && tocka->isInGroup ? FindSkupTock(tocka->skupTock) : nullptr;
}

c_RuTrPovrsinaId c_RuTrDatabase::AddPovrsina(std::unique_ptr<c_RuTrPovrsina> povrsina) {
    const c_RuTrPovrsinaId id = NextId(m_lastPovrsina);
    // The surface handed over is dropped in this case, as the database didn't take it.
    if (!id) return {};
    povrsina->m_id = id;
    povrsina->m_database = this;
    m_povrsine.push_back(std::move(povrsina));
    return id;
}

c_RuTrSkupTockId c_RuTrDatabase::AddSkupTock(const c_RuTrPovrsinaId& povrsina, c_RuTrSkupTock group) {
    c_RuTrPovrsina* owner = FindPovrsina(povrsina);
    // The number is drawn once the owner is found, so a call for an unknown surface uses none up.
    const c_RuTrSkupTockId id = owner ? NextId(m_lastSkupTock) : c_RuTrSkupTockId();
    if (!id) return {};
    group.id = id;
    group.povrsina = povrsina;
    group.m_database = this;
    owner->m_skupineTock.push_back(id);
    m_skupineTock.emplace(id, std::move(group));
    return id;
}

c_RuTrSkupNizovId c_RuTrDatabase::AddSkupNizov(const c_RuTrPovrsinaId& povrsina, c_RuTrSkupNizov group) {
    c_RuTrPovrsina* owner = FindPovrsina(povrsina);
    const c_RuTrSkupNizovId id = owner ? NextId(m_lastSkupNizov) : c_RuTrSkupNizovId();
    if (!id) return {};
    group.id = id;
    group.povrsina = povrsina;
    group.m_database = this;
    owner->m_skupineNizov.push_back(id);
    m_skupineNizov.emplace(id, std::move(group));
    return id;
}

c_RuTrNizId c_RuTrDatabase::AddNiz(const c_RuTrSkupNizovId& group, c_RuTrNiz niz) {
    c_RuTrSkupNizov* owner = SkupNizov(group);
    const c_RuTrNizId id = owner ? NextId(m_lastNiz) : c_RuTrNizId();
    if (!id) return {};
    // A string's number is kept in the type of a group's id, so that it can stand as the owner of
    // a point. Groups and strings are counted separately and can have the same number; a point's
    // isInGroup tells which is meant.
    niz.id = c_RuTrSkupTockId(id.value);
    niz.skupNizov = group;
    niz.povrsina = owner->povrsina;
    niz.m_database = this;
    owner->m_nizi.Add(id);
    m_nizi.emplace(id, std::move(niz));
    return id;
}

const c_RuTrTocka* c_RuTrDatabase::TockaAt(const c_RuTrPovrsina& povrsina, const AcGePoint3d& p) const {
    c_RuTrTockaId id;
    return povrsina.FindTockaAtXY(p.x, p.y, id) ? FindTocka(id) : nullptr;
}

// Those that design objects have kept of what was measured. They take their ground from the first surface.
c_RuTrTockaIdArray c_RuTrDatabase::KeptTockeAt(const c_RuTrPovrsina& povrsina, const AcGePoint3d& p) const {
    c_RuTrTockaIdArray kept;
    // The surface given is one of the list, so there is a first one.
    if (&povrsina != m_povrsine.front().get()) return kept;
    constexpr double Rounding = c_RuTrXYIndex::Rounding;
    m_ownTocke.VisitNear(p.x, p.y, Rounding, [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka& tocka = *FindTocka(id);
        if (c_RuTrXYIndex::IsWithin(Rounding, tocka.point.plan(), p.plan()) && tocka.IsUserPoint() &&
            IsOwn(id))
            kept.push_back(id);
    });
    return kept;
}

// The point that a new one is taken for, since it stands at the same place; 0 when that has another height.
// None when there is room for the new one: a line may run up a wall whose top was drawn a hair beside its
// foot.
std::optional<c_RuTrTockaId> c_RuTrDatabase::TakeThere(c_RuTrPovrsina& povrsina, const c_RuTrTocka& tocka,
                                                       bool isOfNiz) {
    c_RuTrTockaIdArray there;
    // Looks in the surface first, then among kept points, then for a line that the point meets.
    // Each later search is made only if those before found nothing, and the last two only for a
    // measured point.
    if (const c_RuTrTocka* found = povrsina.FindInPlaceOf(tocka)) there.push_back(found->id);
    if (!there.empty() && GivesWay(*FindTocka(there[0]), tocka, m_niziOfTocka)) {
        // Only a calculated point that is no vertex gets here. It is removed altogether, and the
        // search goes on as if the place had been free.
        RemoveTocka(there[0]);
        there.clear();
    }
    // There may be several kept points here. All of them are brought up to date below, and the
    // first one is given back.
    if (there.empty() && tocka.IsUserPoint()) there = KeptTockeAt(povrsina, tocka.point);
    // Without a string on either side there is no line to meet, and the search is spared.
    if (there.empty() && tocka.IsUserPoint() && (isOfNiz || !m_niziOfTocka.empty()))
        if (const c_RuTrTocka* const met = povrsina.FindMeeting(tocka, isOfNiz)) there.push_back(met->id);
    if (there.empty()) return std::nullopt;

    const c_RuTrTocka& first = *FindTocka(there[0]);
    // An owner that isn't a group is a string, so the point found is a vertex of its own.
    const bool meetsLine = isOfNiz || (first.skupTock && !first.isInGroup);
    const double rounding =
        meetsLine && tocka.IsUserPoint() ? c_RuTrXYIndex::Centimetre : c_RuTrXYIndex::Rounding;
    const bool isSame = std::abs(first.point.z - tocka.point.z) <= rounding;
    // A calculated point changes nothing: it gets the point with the same height, or 0.
    if (!tocka.IsUserPoint()) return isSame ? there[0] : c_RuTrTockaId();
    // From here the new point is measured. A vertex at height 105 beside an owned point at 100 has
    // room if x or y differ at all. At exactly the same x and y the next line gives 0. A kept
    // point without an owner passes both tests and takes the new height in Describe.
    if (!isSame && first.skupTock && isOfNiz && first.point.plan() != tocka.point.plan()) return std::nullopt;
    if (!isSame && (first.skupTock || !cdt::IsUsablePoint(tocka.point))) return c_RuTrTockaId();
    for (const c_RuTrTockaId& id : there) Describe(*Tocka(id), tocka, isOfNiz);
    return there[0];
}

// One that was only kept takes all that a measured point says, and so does a line's own vertex, which is
// measured now; others take what they lack.
void c_RuTrDatabase::Describe(c_RuTrTocka& there, const c_RuTrTocka& tocka, bool isOfNiz) {
    const bool takesAll = !there.skupTock || (!there.isInGroup && !isOfNiz);
    const auto takes = [&](const RareText& text, const RareText& measured) {
        // An empty text isn't taken even where all else is, since it would wipe out one that is
        // known.
        return !measured.empty() && (takesAll || text.empty());
    };
    const bool takesName = takes(there.name, tocka.name), takesOpis = takes(there.opis, tocka.opis);
    if (!takesAll && !takesName && !takesOpis) return;
    // The record is noted before the first change, so that PutBack can restore it from the copy.
    // The setters below note it again before their own changes.
    if (m_changedTocke) m_changedTocke->push_back(there);
    if (takesAll) SetTockaPoint(there.id, tocka.point);
    if (takesName) SetTockaName(there.id, tocka.name);
    if (takesOpis) SetTockaOpis(there.id, tocka.opis);
}

void c_RuTrDatabase::PutBack(const c_RuTrTocka& before) {
    c_RuTrTocka* tocka = Tocka(before.id);
    if (!tocka) return;
    // The setters note what they change. Without this pause, the way back would be noted as
    // further changes.
    auto* const noted = std::exchange(m_changedTocke, nullptr);
    SetTockaPoint(before.id, before.point);
    SetTockaName(before.id, before.name);
    SetTockaOpis(before.id, before.opis);
    m_changedTocke = noted;
    // After SetTockaPoint, which clears the Corrected flag when the height changes.
    tocka->flags = before.flags;
    // A point that is in a group by now keeps it. Otherwise the former owner is set, and with none
    // the point goes back to m_ownTocke.
    if (!tocka->isInGroup) SetOwner(*tocka, before.skupTock, false);
}

c_RuTrTockaId c_RuTrDatabase::StoreTocka(c_RuTrTocka tocka, const c_RuTrSkupTockId& owner,
                                         c_RuTrPovrsina& povrsina) {
    // Checked before a number is drawn, so that a useless point uses none up.
    if (!cdt::IsUsablePoint(tocka.point)) return {};
    const c_RuTrTockaId id = NextId(m_lastTocka);
    if (!id) return {};
    tocka.id = id;
    tocka.skupTock = owner;
    // The owner is named but the point isn't listed yet. Until the caller lists it, SkupineOf
    // gives nothing for it.
    tocka.isInGroup = false;
    // The index comes first, because Put takes the record away.
    povrsina.AddToXYIndex(tocka);
    m_tocke.Put(std::move(tocka));
    return id;
}

c_RuTrTockaId c_RuTrDatabase::AddTocka(const c_RuTrSkupTockId& group, c_RuTrTocka tocka) {
    c_RuTrSkupTock* skupTock = SkupTock(group);
    c_RuTrPovrsina* povrsina = skupTock ? FindPovrsina(skupTock->povrsina) : nullptr;
    if (!povrsina) return {};
    const bool userPoint = tocka.IsUserPoint();
    const std::optional<c_RuTrTockaId> there = TakeThere(*povrsina, tocka, false);
    // A calculated point makes do with what stands there, in whichever group that is, and isn't
    // listed in this one. The answer can be 0, when the height there is another.
    if (there && !userPoint) return *there;
    const c_RuTrTockaId id = there ? *there : StoreTocka(std::move(tocka), group, *povrsina);
    // Ends here for a place that is taken at another height, and for a point that the group has
    // already.
    if (!id || !ListInSkupTock(*Tocka(id), *skupTock)) return id;
    // StoreTocka has put a new point into the index. One that was there may have been kept without
    // a surface, or belong to another.
    if (there) povrsina->AddToXYIndex(*Tocka(id));
    // A calculated point is no reason to build the triangles anew. But GetTockePlaces holds the
    // points of included groups, and that index has to go.
    if (userPoint)
        povrsina->MarkOutOfDate();
    else if (skupTock->included)
        povrsina->ForgetPlaces();
    return id;
}

c_RuTrTockaId c_RuTrDatabase::AddTockaToNiz(const c_RuTrNizId& niz, c_RuTrTocka tocka) {
    c_RuTrNiz* owner = Niz(niz);
    c_RuTrPovrsina* povrsina = owner ? FindPovrsina(owner->povrsina) : nullptr;
    if (!povrsina) return {};
    const std::optional<c_RuTrTockaId> there = TakeThere(*povrsina, tocka, true);
    // The string stands as the owner of a new vertex, by its number.
    const c_RuTrTockaId id = there ? *there : StoreTocka(std::move(tocka), owner->id, *povrsina);
    if (!id) return {};
    ListInNiz(id, *owner);
    if (there) povrsina->AddToXYIndex(*Tocka(id));
    povrsina->MarkOutOfDate();
    return id;
}

// Makes a point that belongs to no surface and so marks none out of date. It lasts while a design
// object refers to it; RemoveUnlistedTocke takes it away after that.
c_RuTrTockaId c_RuTrDatabase::AddOwnTocka(c_RuTrTocka tocka) {
    const c_RuTrTockaId id = cdt::IsUsablePoint(tocka.point) ? NextId(m_lastTocka) : c_RuTrTockaId();
    if (!id) return {};
    tocka.id = id;
    tocka.skupTock = {};
    tocka.isInGroup = false;
    m_ownTocke.Add(tocka.point.x, tocka.point.y, id);
    m_tocke.Put(std::move(tocka));
    return id;
}

bool c_RuTrDatabase::IsOwn(const c_RuTrTockaId& id) const {
    const c_RuTrTocka* tocka = FindTocka(id);
    // The missing owner isn't proof enough: a point that its last group let go can still be the
    // vertex of a string.
    return tocka && !tocka->skupTock && !m_niziOfTocka.contains(id);
}

bool c_RuTrDatabase::IsSampled(const c_RuTrTockaId& id) const {
    const c_RuTrTocka* tocka = FindTocka(id);
    // Such a point follows the ground and doesn't make it, so SetTockaPoint doesn't note a change
    // of the ground for it.
    return tocka && tocka->skupTock && !ShapesSurface(*tocka);
}

// Keeps m_ownTocke to the points without an owner: one enters as its owner goes and leaves as it
// gets one. Passing from one owner to another leaves the index alone. The index works by
// coordinates, so the point must still stand where it was entered.
void c_RuTrDatabase::SetOwner(c_RuTrTocka& tocka, const c_RuTrSkupTockId& owner, bool isGroup) {
    if (tocka.skupTock && !owner) m_ownTocke.Add(tocka.point.x, tocka.point.y, tocka.id);
    if (!tocka.skupTock && owner) TakeOut(m_ownTocke, tocka);
    tocka.skupTock = owner;
    tocka.isInGroup = isGroup;
}

// False when the group lists the point already.
bool c_RuTrDatabase::ListInSkupTock(c_RuTrTocka& tocka, c_RuTrSkupTock& group) {
    if (std::ranges::count(SkupineOf(tocka), group.id) > 0) return false;
    // The first group is named in the point, further ones go into the table. A point in groups 3
    // and 7 has 3 as its owner and one entry for 7. A group also takes over a point that only a
    // string owned.
    if (tocka.isInGroup)
        m_moreSkupineOfTocka.emplace(tocka.id, group.id);
    else
        SetOwner(tocka, group.id, true);
    group.m_tocke.Add(tocka.id);
    return true;
}

void c_RuTrDatabase::ListInNiz(const c_RuTrTockaId& id, c_RuTrNiz& niz) {
    // Listed without asking whether it is there, since a closed string has the same vertex twice.
    // The table then gets two entries as well.
    niz.m_tocke.Add(id);
    m_niziOfTocka.emplace(id, niz.GetNizId());
    if (c_RuTrTocka& tocka = *Tocka(id); !tocka.skupTock) SetOwner(tocka, niz.id, false);
}

// After the group has taken the point out of its list.
void c_RuTrDatabase::Unlist(c_RuTrTocka& tocka, const c_RuTrSkupTockId& group) {
    const auto [first, last] = m_moreSkupineOfTocka.equal_range(tocka.id);
    if (tocka.isInGroup && tocka.skupTock == group) {
        // When the group that the point names goes, the first of the others moves up and leaves
        // the table. With 3 named and 7 in the table, letting go of 3 leaves 7 named and the table
        // empty. The entry is erased only after SetOwner has used it.
        SetOwner(tocka, first == last ? c_RuTrSkupTockId() : first->second, first != last);
        if (first != last) m_moreSkupineOfTocka.erase(first);
    } else {
        const auto entry = std::find_if(first, last, [&](const auto& one) { return one.second == group; });
        if (entry != last) m_moreSkupineOfTocka.erase(entry);
    }
}

// For a point that a group or a string of the surface has let go of.
void c_RuTrDatabase::Release(const c_RuTrTockaId& id, c_RuTrPovrsina* povrsina) {
    c_RuTrTocka* tocka = Tocka(id);
    if (!tocka) return;
    const std::vector<c_RuTrPovrsina*> povrsine = PovrsineOf(*tocka);
    // A surface that still shows up has the point through another group or string, so its index
    // must keep it.
    if (povrsina && std::ranges::count(povrsine, povrsina) == 0) povrsina->RemoveFromXYIndex(*tocka);
    if (!povrsine.empty()) return;
    // No surface has the point any more. If a design object refers to it, it stays without an
    // owner; otherwise it is removed, and pointers to it are no longer good.
    if (TockaReferences::Get().IsListed(id))
        SetOwner(*tocka, {}, false);
    else
        RemoveTocka(id);
}

// A survey's point goes on shaping the surface.
bool c_RuTrDatabase::MoveTockaToNiz(const c_RuTrTockaId& id, const c_RuTrNizId& niz) {
    c_RuTrTocka* tocka = Tocka(id);
    c_RuTrNiz* target = Niz(niz);
    if (!tocka || !target) return false;

    // The string must have the point before the imported groups let go of it. Otherwise Release
    // could find no surface for it and remove it.
    ListInNiz(id, *target);
    // SkupineOf gives a copy, so the memberships may change during the walk.
    for (const c_RuTrSkupTockId& group : SkupineOf(*tocka))
        if (SkupTock(group)->type == SkupTockType::Imported) RemoveTockaFromSkupTock(id, group);
    // ListInNiz left the owner alone if there was one. If that was an imported group, the point
    // has none now, and the string takes its place.
    if (!tocka->skupTock) SetOwner(*tocka, target->id, false);
    for (c_RuTrPovrsina* povrsina : PovrsineOf(*tocka)) {
        povrsina->AddToXYIndex(*tocka);
        povrsina->MarkOutOfDate();
    }
    return true;
}

// That which the point names comes first.
std::vector<c_RuTrSkupTockId> c_RuTrDatabase::SkupineOf(const c_RuTrTocka& tocka) const {
    std::vector<c_RuTrSkupTockId> skupine;
    if (tocka.isInGroup) skupine.push_back(tocka.skupTock);
    const auto [first, last] = m_moreSkupineOfTocka.equal_range(tocka.id);
    for (auto it = first; it != last; ++it) skupine.push_back(it->second);
    return skupine;
}

// Those to whose groups and strings the point belongs; one can come more than once.
std::vector<c_RuTrPovrsina*> c_RuTrDatabase::PovrsineOf(const c_RuTrTocka& tocka) const {
    std::vector<c_RuTrPovrsina*> povrsine;
    const auto add = [&](const c_RuTrSkupTock* group) {
        c_RuTrPovrsina* povrsina = group ? FindPovrsina(group->povrsina) : nullptr;
        if (povrsina) povrsine.push_back(povrsina);
    };
    for (const c_RuTrSkupTockId& id : SkupineOf(tocka)) add(FindSkupTock(id));
    const auto [first, last] = m_niziOfTocka.equal_range(tocka.id);
    for (auto it = first; it != last; ++it) add(FindNiz(it->second));
    return povrsine;
}

// Calculated points are mostly left out of the triangulation. Those of old projects are in it.
bool c_RuTrDatabase::ShapesSurface(const c_RuTrTocka& tocka) const {
    const c_RuTrSkupTock* group = FindSkupTockOf(tocka.id);
    // One of the three is enough, so a calculated point counts as soon as it is a vertex or its
    // group is included.
    return tocka.IsUserPoint() || m_niziOfTocka.contains(tocka.id) || (group && group->included);
}

bool c_RuTrDatabase::RemoveTocka(const c_RuTrTockaId& id) {
    const c_RuTrTocka* tocka = FindTocka(id);
    if (!tocka) return false;
    // Asked first, because it depends on the strings and groups that are taken away below.
    const bool shapesSurface = ShapesSurface(*tocka);
    for (c_RuTrPovrsina* povrsina : PovrsineOf(*tocka)) {
        povrsina->RemoveFromXYIndex(*tocka);
        if (shapesSurface) povrsina->MarkOutOfDate();
    }
    if (TockaReferences::Get().IsListed(id)) NoteGroundChanged();
    // Must come before the entries in the table are erased, since SkupineOf reads them.
    for (const c_RuTrSkupTockId& group : SkupineOf(*tocka)) SkupTock(group)->m_tocke.Remove(id);
    m_moreSkupineOfTocka.erase(id);
    const auto [first, last] = m_niziOfTocka.equal_range(id);
    for (auto it = first; it != last; ++it) Niz(it->second)->m_tocke.Remove(id);
    m_niziOfTocka.erase(first, last);
    // The references are told while the record is still there.
    TockaReferences::Get().NotifyRemoved(id);
    if (!tocka->skupTock) TakeOut(m_ownTocke, *tocka);
    // The record goes last: `tocka` points at it and is used up to the line before.
    m_tocke.Remove(id);
    return true;
}

int c_RuTrDatabase::RemoveUnlistedTocke() {
    c_RuTrTockaIdArray unlisted;
    for (const auto& [groupId, group] : m_skupineTock) {
        // Other groups are left alone, even if they hold calculated points.
        if (group.type != SkupTockType::Intersections && group.type != SkupTockType::Triangulation) continue;
        for (const c_RuTrTockaId& id : group.GetTockaIds()) {
            const c_RuTrTocka* tocka = TockaReferences::Get().IsListed(id) ? nullptr : FindTocka(id);
            // Collected and not removed at once: RemoveTocka changes the very lists that are
            // walked here, and m_ownTocke below as well.
            if (tocka && !ShapesSurface(*tocka)) unlisted.push_back(id);
        }
    }
    m_ownTocke.ForEach([&](const c_RuTrTockaId& id) {
        if (IsOwn(id) && !TockaReferences::Get().IsListed(id)) unlisted.push_back(id);
    });
    for (const c_RuTrTockaId& id : unlisted) RemoveTocka(id);
    return static_cast<int>(unlisted.size());
}

bool c_RuTrDatabase::RemoveSkupTockTocke(const c_RuTrSkupTockId& id) {
    c_RuTrSkupTock* group = SkupTock(id);
    if (!group) return false;
    group->EraseDrawing();
    // The group is emptied at once and a copy walked. Unlist expects the point to be out of the
    // list, and Release may remove points while the loop runs. The group itself stays, without
    // points.
    const c_RuTrTockaIdArray members = group->GetTockaIds();
    group->m_tocke.Clear();
    c_RuTrPovrsina* povrsina = FindPovrsina(group->povrsina);
    if (povrsina) povrsina->MarkOutOfDate();
    for (const c_RuTrTockaId& member : members) {
        if (c_RuTrTocka* tocka = Tocka(member)) Unlist(*tocka, id);
        Release(member, povrsina);
    }
    return true;
}

bool c_RuTrDatabase::RemoveTockaFromSkupTock(const c_RuTrTockaId& id, const c_RuTrSkupTockId& group) {
    c_RuTrSkupTock* skupTock = SkupTock(group);
    c_RuTrTocka* tocka = Tocka(id);
    // Taking the point out is the last condition, so when the group doesn't list it, nothing has
    // been changed yet.
    if (!skupTock || !tocka || !skupTock->m_tocke.Remove(id)) return false;
    c_RuTrPovrsina* povrsina = FindPovrsina(skupTock->povrsina);
    if (povrsina) povrsina->MarkOutOfDate();
    Unlist(*tocka, group);
    // May remove the point, so `tocka` must not be used after this.
    Release(id, povrsina);
    return true;
}

bool c_RuTrDatabase::RemoveNizTocke(const c_RuTrNizId& id) {
    c_RuTrNiz* niz = Niz(id);
    if (!niz) return false;
    const c_RuTrTockaIdArray vertices = niz->GetTockaIds();
    niz->m_tocke.Clear();
    for (const c_RuTrTockaId& vertex : vertices) {
        const auto [first, last] = m_niziOfTocka.equal_range(vertex);
        // Erases one entry for each time the vertex is listed. One that stands twice in the string
        // comes twice in the loop, and so loses both.
        const auto own = std::find_if(first, last, [&](const auto& entry) { return entry.second == id; });
        if (own != last) m_niziOfTocka.erase(own);
    }
    c_RuTrPovrsina* povrsina = FindPovrsina(niz->povrsina);
    if (povrsina) povrsina->MarkOutOfDate();
    // Only after the loop above, or a vertex that stands twice would still seem to belong to the
    // string. If the first call removed it, the second finds no record and does nothing.
    for (const c_RuTrTockaId& vertex : vertices) Release(vertex, povrsina);
    return true;
}

bool c_RuTrDatabase::RemoveNiz(const c_RuTrNizId& id) {
    if (!RemoveNizTocke(id)) return false;
    // The string's record is still there, since RemoveNizTocke only empties it.
    if (c_RuTrSkupNizov* group = SkupNizov(Niz(id)->skupNizov)) group->m_nizi.Remove(id);
    m_nizi.erase(id);
    return true;
}

// Puts the new strings at the places of the former ones, so the order in a group is kept. A group
// of 1, 2, 3, 5, 6 in which 5 and 6 stand for 2 becomes 1, 5, 6, 3. At their old places at the
// end, 5 and 6 are listed already and passed over.
void c_RuTrDatabase::ReplaceNizi(const NiziInStead& inStead) {
    std::set<c_RuTrSkupNizov*> groups;
    for (const auto& [former, now] : inStead)
        if (const c_RuTrNiz* niz = FindNiz(former)) groups.insert(SkupNizov(niz->skupNizov));
    // A string whose group isn't found has put a null into the set.
    groups.erase(nullptr);
    for (c_RuTrSkupNizov* group : groups) {
        const std::vector<c_RuTrNizId> before = group->GetNizIds();
        std::unordered_set<c_RuTrNizId> listed;
        const auto list = [&](const c_RuTrNizId& niz) {
            if (listed.insert(niz).second) group->m_nizi.Add(niz);
        };
        group->m_nizi.Clear();
        for (const c_RuTrNizId& niz : before) {
            const auto [first, last] = inStead.equal_range(niz);
            if (first == last) list(niz);
            for (auto it = first; it != last; ++it) list(it->second);
        }
    }
    // A former string with two in its stead comes twice here; the second call finds nothing to
    // remove.
    for (const auto& [former, now] : inStead) RemoveNiz(former);
}

bool c_RuTrDatabase::RemoveSkupNizovNizi(const c_RuTrSkupNizovId& id) {
    c_RuTrSkupNizov* group = SkupNizov(id);
    if (!group) return false;
    group->EraseDrawing();
    const std::vector<c_RuTrNizId> members = group->GetNizIds();
    // Emptied first, so that RemoveNiz doesn't change the list while its members are walked. The
    // copy above still names them.
    group->m_nizi.Clear();
    for (const c_RuTrNizId& niz : members) RemoveNiz(niz);
    if (c_RuTrPovrsina* povrsina = FindPovrsina(group->povrsina)) povrsina->MarkOutOfDate();
    return true;
}

bool c_RuTrDatabase::RemoveSkupNizov(const c_RuTrSkupNizovId& id) {
    if (!RemoveSkupNizovNizi(id)) return false;
    // The group is still there: the call above empties it and leaves its record.
    if (c_RuTrPovrsina* povrsina = FindPovrsina(SkupNizov(id)->povrsina))
        std::erase(povrsina->m_skupineNizov, id);
    m_skupineNizov.erase(id);
    return true;
}

bool c_RuTrDatabase::ClearPovrsina(const c_RuTrPovrsinaId& id) {
    c_RuTrPovrsina* povrsina = FindPovrsina(id);
    if (!povrsina) return false;
    povrsina->EraseDrawnGroups();
    povrsina->EraseTriangles();
    // Neither call changes the surface's list of groups, so it can be walked directly. It names
    // groups that are gone until Clear below.
    for (const c_RuTrSkupTockId& group : povrsina->m_skupineTock) {
        RemoveSkupTockTocke(group);
        m_skupineTock.erase(group);
    }
    for (const c_RuTrSkupNizovId& group : povrsina->m_skupineNizov) {
        RemoveSkupNizovNizi(group);
        m_skupineNizov.erase(group);
    }
    povrsina->Clear();
    povrsina->MarkOutOfDate();
    return true;
}

bool c_RuTrDatabase::RemovePovrsina(const c_RuTrPovrsinaId& id) {
    if (!ClearPovrsina(id)) return false;
    // The search can't fail, since ClearPovrsina has just found the surface.
    m_povrsine.erase(std::find_if(m_povrsine.begin(), m_povrsine.end(),
                                  [&](const auto& povrsina) { return povrsina->m_id == id; }));
    return true;
}

// The surfaces stay, without content. So do the counters, and the points that design objects still
// refer to.
void c_RuTrDatabase::ClearAll() {
    for (const auto& povrsina : m_povrsine) ClearPovrsina(povrsina->m_id);
}

bool c_RuTrDatabase::SetTockaName(const c_RuTrTockaId& id, std::string_view name) {
    c_RuTrTocka* tocka = Tocka(id);
    if (!tocka) return false;
    if (m_changedTocke) m_changedTocke->push_back(*tocka);
    // The text can decide whether a point is a ground mark, so this is asked before and after the
    // change, and NoteMark compares the two.
    const bool wasMark = MayBeGroundMark(*tocka);
    tocka->name = name;
    NoteMark(PovrsineOf(*tocka), wasMark, MayBeGroundMark(*tocka));
    return true;
}

bool c_RuTrDatabase::SetTockaOpis(const c_RuTrTockaId& id, std::string_view opis) {
    c_RuTrTocka* tocka = Tocka(id);
    if (!tocka) return false;
    if (m_changedTocke) m_changedTocke->push_back(*tocka);
    // The description is handled as the name is, since it may make a point a mark as well.
    const bool wasMark = MayBeGroundMark(*tocka);
    tocka->opis = opis;
    NoteMark(PovrsineOf(*tocka), wasMark, MayBeGroundMark(*tocka));
    return true;
}

bool c_RuTrDatabase::SetTockaPoint(const c_RuTrTockaId& id, const AcGePoint3d& p) {
    c_RuTrTocka* tocka = Tocka(id);
    if (!tocka || !cdt::IsUsablePoint(p)) return false;
    // Nothing is noted or marked for a point that stays where it is, which spares a new
    // triangulation.
    if (tocka->point == p) return true;
    const bool shapesSurface = ShapesSurface(*tocka);
    if (m_changedTocke) m_changedTocke->push_back(*tocka);
    if (!IsSampled(id)) NoteGroundChanged();
    const std::vector<c_RuTrPovrsina*> povrsine = PovrsineOf(*tocka);
    // The indexes are searched by coordinates, so the point leaves them at its old place and
    // enters them again at the new one below.
    for (c_RuTrPovrsina* povrsina : povrsine) povrsina->RemoveFromXYIndex(*tocka);
    const bool isMoved = tocka->point.plan() != p.plan();
    if (!tocka->skupTock) TakeOut(m_ownTocke, *tocka);
    // The flag belonged to the height that is replaced. CorrectTocka sets it again after this
    // call.
    if (tocka->point.z != p.z) tocka->flags &= ~c_RuTrTocka::Corrected;
    tocka->point = p;
    if (!tocka->skupTock) m_ownTocke.Add(p.x, p.y, id);
    for (c_RuTrPovrsina* povrsina : povrsine) {
        povrsina->AddToXYIndex(*tocka);
        if (isMoved) povrsina->ForgetPlaces();
        // A point that moved in plan needs new triangles. Where only the height changed, from 100
        // to 101 say, the place is noted and UpdateTriangulation sets the height into the
        // triangles that are there.
        if (shapesSurface && isMoved) povrsina->MarkOutOfDate();
        if (shapesSurface && !isMoved) povrsina->MarkHeightChanged(p.plan());
    }
    return true;
}

bool c_RuTrDatabase::CorrectTocka(const c_RuTrTockaId& id, const AcGePoint3d& p, std::string_view name,
                                  std::string_view opis) {
    c_RuTrTocka* const tocka = Tocka(id);
    if (!tocka) return false;
    const double before = tocka->point.z;
    SetTockaPoint(id, p);
    // Compared with the height that the point has now and not with the one given: a point that
    // SetTockaPoint refuses leaves the height, and no flag is set. The texts are taken even then.
    if (tocka->point.z != before) tocka->flags |= c_RuTrTocka::Corrected;
    // Both texts must be compared before the setters below replace them.
    if (tocka->name.Get() != name) tocka->flags |= c_RuTrTocka::TypedName;
    if (tocka->opis.Get() != opis) tocka->flags |= c_RuTrTocka::TypedOpis;
    return SetTockaName(id, name) && SetTockaOpis(id, opis);
}

bool c_RuTrDatabase::SetNizConstraint(const c_RuTrNizId& id, bool constraint) {
    c_RuTrNiz* niz = Niz(id);
    if (!niz) return false;
    c_RuTrPovrsina* povrsina = FindPovrsina(niz->povrsina);
    // Only a real change is worth a new triangulation.
    if (povrsina && niz->constraint != constraint) povrsina->MarkOutOfDate();
    niz->constraint = constraint;
    return true;
}

bool c_RuTrDatabase::GetTocka2d(const c_RuTrTockaId& id, AcGePoint2d& out) const {
    const c_RuTrTocka* tocka = FindTocka(id);
    // For an unknown id `out` keeps what it had.
    if (tocka) out = tocka->point.plan();
    return tocka != nullptr;
}

bool c_RuTrDatabase::GetTocka3d(const c_RuTrTockaId& id, AcGePoint3d& out) const {
    const c_RuTrTocka* tocka = FindTocka(id);
    if (tocka) out = tocka->point;
    return tocka != nullptr;
}

void c_RuTrDatabase::GetTockePoints2d(const c_RuTrTockaIdArray& ids, AcGePoint2dArray& out) const {
    // Appends, and leaves out unknown ids. The points then no longer match the ids by index.
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* tocka = FindTocka(id)) out.push_back(tocka->point.plan());
}

void c_RuTrDatabase::GetTockePoints3d(const c_RuTrTockaIdArray& ids, AcGePoint3dArray& out) const {
    for (const c_RuTrTockaId& id : ids)
        if (const c_RuTrTocka* tocka = FindTocka(id)) out.push_back(tocka->point);
}

AcGePolyline2d c_RuTrDatabase::GetNizPolyline2d(const c_RuTrNizId& id, bool removeDuplicates,
                                                bool separate) const {
    AcGePoint2dArray points;
    // An unknown string gives a polyline without points.
    if (const c_RuTrNiz* niz = FindNiz(id)) niz->GetPoints2d(points);
    return AcGePolyline2d(LinePoints(std::move(points), removeDuplicates, separate));
}

AcGePolyline3d c_RuTrDatabase::GetNizPolyline3d(const c_RuTrNizId& id, bool removeDuplicates,
                                                bool separate) const {
    AcGePoint3dArray points;
    if (const c_RuTrNiz* niz = FindNiz(id)) niz->GetPoints3d(points);
    return AcGePolyline3d(LinePoints(std::move(points), removeDuplicates, separate));
}

bool c_RuTrDatabase::Read(RecordReader& in) {
    const int version = in.Int32();
    // The version decides what follows: from 3 on the name is UTF-8, and from 2 on the default
    // surface comes after it. An older project keeps an empty default, and GetDefaultPovrsina then
    // gives the first surface.
    m_name = ReadString(in, version >= 3 ? CodePage::Utf8 : CodePage::System);
    if (version >= 2) m_defaultPovrsina.Read(in);
    m_lastPovrsina.Read(in);
    m_lastSkupNizov.Read(in);
    m_lastSkupTock.Read(in);
    m_lastNiz.Read(in);
    m_lastTocka.Read(in);

    ReadRecords<c_RuTrTocka>(in, m_lastTocka, &c_RuTrTocka::id,
                             [&](c_RuTrTocka tocka) { m_tocke.Put(std::move(tocka)); });
    // Earlier versions took heights beyond all measure from surveys, where they often stand for none.
    const auto leftOut = m_tocke.RemoveIf([&](const c_RuTrTocka& tocka) {
        // A bad x or y, or a height that isn't finite, means a damaged file and fails the reading.
        // A height that is finite but too large costs only this point.
        if (!IsPoint(tocka.point)) in.Fail();
        return !cdt::IsUsablePoint(tocka.point);
    });
    // A file that failed gives no such message.
    if (leftOut > 0 && in.Ok()) PrintZeminText(ZeminText::HeightsLeftOut, leftOut);
    ReadRecords(in, m_skupineTock, m_lastSkupTock, &c_RuTrSkupTock::id);
    ReadRecords(in, m_nizi, m_lastNiz, &c_RuTrNiz::GetNizId);
    ReadRecords(in, m_skupineNizov, m_lastSkupNizov, &c_RuTrSkupNizov::id);

    for (auto& [id, group] : m_skupineTock) group.m_database = this;
    // Needs both the points and the groups, which are all read by now.
    NoteMembers();
    for (auto& [id, group] : m_skupineNizov) group.m_database = this;
    for (auto& [id, niz] : m_nizi) {
        niz.m_database = this;
        // A string can list vertices whose points were left out above. They get no entry here but
        // stay in its list, so whoever walks a string must expect ids without a point.
        for (const c_RuTrTockaId& vertex : niz.GetTockaIds())
            if (FindTocka(vertex)) m_niziOfTocka.emplace(vertex, id);
    }

    m_lastPovrsina = std::max(m_lastPovrsina, c_RuTrPovrsinaId());
    for (std::int32_t left = ReadRecordCount(in); left > 0; --left) {
        auto povrsina = std::make_unique<c_RuTrPovrsina>();
        povrsina->m_database = this;
        if (!povrsina->Read(in)) break;
        if (povrsina->m_id.value <= 0) continue;
        m_lastPovrsina = std::max(m_lastPovrsina, povrsina->m_id);
        m_povrsine.push_back(std::move(povrsina));
    }
    return in.Ok();
}

// What the points know of their groups.
void c_RuTrDatabase::NoteMembers() {
    std::vector<std::pair<c_RuTrTocka*, c_RuTrSkupTockId>> inOthers;
    for (const auto& [id, group] : m_skupineTock) {
        for (const c_RuTrTockaId& member : group.GetTockaIds()) {
            c_RuTrTocka* tocka = Tocka(member);
            // In the first pass a point keeps the group that it names in the file. Other groups
            // that list it have to wait, because it isn't known yet whether the named one will
            // turn up.
            if (tocka && tocka->skupTock == id)
                tocka->isInGroup = true;
            else if (tocka)
                inOthers.emplace_back(tocka, id);
        }
    }
    for (const auto& [tocka, group] : inOthers) {
        // When the named group didn't list the point, the first of the others becomes its owner,
        // and the rest go into the table.
        if (tocka->isInGroup)
            m_moreSkupineOfTocka.emplace(tocka->id, group);
        else
            tocka->skupTock = group, tocka->isInGroup = true;
    }
    // Last, when the owners are settled: what has none now belongs into m_ownTocke.
    m_tocke.ForEach([&](const c_RuTrTocka& tocka) {
        if (!tocka.skupTock) m_ownTocke.Add(tocka.point.x, tocka.point.y, tocka.id);
    });
}

bool c_RuTrDatabase::Write(RecordWriter& out) const {
    // Goes with the UTF-8 name and the default surface that follow. Read takes the parts in this
    // same order, so a change here needs a new version and a branch there.
    out.Int32(3);
    WriteUtf8String(out, m_name);
    m_defaultPovrsina.Write(out);
    m_lastPovrsina.Write(out);
    m_lastSkupNizov.Write(out);
    m_lastSkupTock.Write(out);
    m_lastNiz.Write(out);
    m_lastTocka.Write(out);
    JobMeter meter({}, 100);
    meter.next(95);  // there are far more points than all else
    WriteRecords(out, m_tocke);
    meter.next(5);
    WriteRecords(out, m_skupineTock);
    WriteRecords(out, m_nizi);
    WriteRecords(out, m_skupineNizov);
    // The surfaces come last, and unsorted: their order counts, as the first one stands in for a
    // missing default.
    WriteRecordCount(out, m_povrsine.size());
    for (const auto& povrsina : m_povrsine) povrsina->Write(out);
    return true;
}
