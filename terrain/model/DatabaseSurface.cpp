/*
 * Keeps what a surface is made of: its lists of point groups and string groups, the index that
 * finds points by place, and its stored form. The records themselves stand in the database and the
 * surface has only their ids, so lookups pass over ids whose record is gone. Measured points go
 * into groups that take part in the triangulation unless told otherwise, calculated ones into
 * groups made to stay out of it. Changes to what the groups list mark the triangulation out of
 * date here, and it is built anew when a height is next asked for.
 */
#include "terrain/model/DatabaseSurface.h"

#include "host/drawing/DrawingUtilities.h"
#include "terrain/files/StringCodec.h"
#include "terrain/model/BreakLine.h"
#include "terrain/model/GroundMarks.h"
#include "terrain/model/TerrainDatabase.h"

#include <unordered_set>

namespace {

// The first version stored its triangulation, which is built anew on first use.
void SkipOldTriangulation(RecordReader& in) {
    // Nothing is kept. The reads only move past the old data, so that whatever follows is read
    // from its proper place.
    const std::int32_t points = in.Int32();
    if (!in.HasRoomFor(points, 32)) return;
    for (std::int32_t i = 0; i < points && in.Ok(); ++i) {
        in.Bytes(24);
        ReadString(in, CodePage::System);
        ReadString(in, CodePage::System);
    }
    const std::int32_t lines = in.Int32();
    if (!in.HasRoomFor(lines, SmallestOldBreakLine)) return;
    for (std::int32_t i = 0; i < lines && in.Ok(); ++i) ReadOldBreakLine(in);
}

// As a point of a group. A pole's hook, a rail, or a point of a surveyed section may stand over the surface.
bool IsInTriangulation(const c_RuTrDatabase& database, const c_RuTrTocka& tocka) {
    const c_RuTrSkupTock* const group = database.FindSkupTockOf(tocka.id);
    return group && group->included && !IsGroundMark(tocka);
}

}  // namespace

std::string c_RuTrPovrsina::GetDisplayName() const {
    return IsCivil() ? m_name + " (C3D-" + m_civilName + ")" : m_name;
}

// The triangulation isn't marked out of date when the kind changes, as it follows from the groups
// and these stay. Only those who depend on the ground's heights have to learn of it.
void c_RuTrPovrsina::SetCivilSurface(std::string_view civilName) {
    m_civilName = civilName;
    m_kind = Kind::Civil;
    NoteGroundChanged();
}

void c_RuTrPovrsina::SetDatabaseSurface() {
    m_kind = Kind::Database;
    NoteGroundChanged();
}

void c_RuTrPovrsina::InitNewSurfaceSettings() {
    constexpr int Colours[] = {5, 2, 4, 6};
    m_settings.layer = MakeNameOfRecord("RUTR_" + m_name);
    // The two lowest bits of the id choose the colour: ids 4, 5, 6 and 7 give 5, 2, 4 and 6, and
    // id 8 starts again with 5. So surfaces with successive ids differ.
    m_settings.colour = Colours[m_id.value & 3];
}

// Before the surface is in a database its list is empty, so the loop never gets to the null
// m_database. The other loops over groups rely on this too.
const c_RuTrSkupTock* c_RuTrPovrsina::FindSkupTockByType(SkupTockType type) const {
    for (const c_RuTrSkupTockId& id : m_skupineTock) {
        const c_RuTrSkupTock* group = m_database->FindSkupTock(id);
        if (group && group->type == type) return group;
    }
    return nullptr;
}

const c_RuTrSkupNizov* c_RuTrPovrsina::FindSkupNizovByType(SkupNizovType type) const {
    for (const c_RuTrSkupNizovId& id : m_skupineNizov) {
        const c_RuTrSkupNizov* group = m_database->FindSkupNizov(id);
        if (group && group->type == type) return group;
    }
    return nullptr;
}

// `included` counts only for a group that is made here. One that exists is returned with the
// setting it has, even if that is the opposite.
const c_RuTrSkupTock* c_RuTrPovrsina::EnsureSkupTock(SkupTockType type, bool included) {
    if (!m_database) return nullptr;
    if (const c_RuTrSkupTock* group = FindSkupTockByType(type)) return group;
    return m_database->FindSkupTock(m_database->AddSkupTock(m_id, c_RuTrSkupTock(type, included)));
}

const c_RuTrSkupNizov* c_RuTrPovrsina::EnsureSkupNizov(SkupNizovType type) {
    if (!m_database) return nullptr;
    if (const c_RuTrSkupNizov* group = FindSkupNizovByType(type)) return group;
    return m_database->FindSkupNizov(m_database->AddSkupNizov(m_id, c_RuTrSkupNizov(type)));
}

void c_RuTrPovrsina::GetNizIds(std::vector<c_RuTrNizId>& ids) const {
    for (const c_RuTrSkupNizovId& id : m_skupineNizov)
        if (const c_RuTrSkupNizov* group = m_database->FindSkupNizov(id))
            ids.insert(ids.end(), group->GetNizIds().begin(), group->GetNizIds().end());
}

// Only points that several groups list go through the set; the rest are appended at once, which
// spares a hash entry for each. With A in two included groups and B in the first alone, the first
// gives A and B, and the second skips A because its insertion fails.
void c_RuTrPovrsina::GetTockaIdsOfIncludedGroups(c_RuTrTockaIdArray& ids) const {
    std::unordered_set<c_RuTrTockaId> shared;
    for (const c_RuTrSkupTockId& id : m_skupineTock) {
        const c_RuTrSkupTock* group = m_database->FindSkupTock(id);
        if (!group || !group->included) continue;
        for (const c_RuTrTockaId& tocka : group->GetTockaIds())
            if (!m_database->IsInSeveralGroups(tocka) || shared.insert(tocka).second) ids.push_back(tocka);
    }
}

// Groups that take no part in the triangulation count here too: a surface with nothing but
// calculated points isn't empty.
bool c_RuTrPovrsina::IsEmpty() const {
    for (const c_RuTrSkupTockId& id : m_skupineTock) {
        const c_RuTrSkupTock* group = m_database->FindSkupTock(id);
        if (group && !group->IsEmpty()) return false;
    }
    std::vector<c_RuTrNizId> nizi;
    GetNizIds(nizi);
    return nizi.empty();
}

bool c_RuTrPovrsina::AddTockaToSkupTock(const c_RuTrTockaId& id, const c_RuTrSkupTockId& group) {
    c_RuTrSkupTock* skupTock = m_database ? m_database->SkupTock(group) : nullptr;
    c_RuTrTocka* tocka = m_database ? m_database->Tocka(id) : nullptr;
    if (!skupTock || skupTock->povrsina != m_id || !tocka) return false;
    // A calculated point at the place is no obstacle, but a user point is, and that includes this
    // very point if it is there already.
    const c_RuTrTocka* there = m_database->TockaAt(*this, tocka->point);
    if (there && there->IsUserPoint()) return false;

    m_database->ListInSkupTock(*tocka, *skupTock);
    AddToXYIndex(*tocka);
    MarkOutOfDate();
    return true;
}

bool c_RuTrPovrsina::AddNizToSkupNizov(const c_RuTrNizId& id, const c_RuTrSkupNizovId& group) {
    c_RuTrSkupNizov* skupNizov = m_database ? m_database->SkupNizov(group) : nullptr;
    c_RuTrNiz* niz = m_database ? m_database->Niz(id) : nullptr;
    if (!skupNizov || skupNizov->povrsina != m_id || !niz) return false;
    // All vertices are checked before the first change, so that a refusal halfway leaves the
    // string and the group as they were. A vertex without a record refuses the whole string.
    for (const c_RuTrTockaId& vertex : niz->GetTockaIds()) {
        const c_RuTrTocka* tocka = m_database->FindTocka(vertex);
        const c_RuTrTocka* there = tocka ? m_database->TockaAt(*this, tocka->point) : nullptr;
        if (!tocka || (there && there->IsUserPoint())) return false;
    }

    skupNizov->m_nizi.Add(id);
    niz->skupNizov = group;
    niz->povrsina = m_id;
    MarkOutOfDate();
    return true;
}

bool c_RuTrPovrsina::MoveNizToSkupNizov(const c_RuTrNizId& id, const c_RuTrSkupNizovId& from,
                                        const c_RuTrSkupNizovId& to) {
    c_RuTrSkupNizov* source = m_database ? m_database->SkupNizov(from) : nullptr;
    c_RuTrSkupNizov* target = m_database ? m_database->SkupNizov(to) : nullptr;
    if (!source || !target || source == target) return false;
    // A string that the first group doesn't list is left where it is, and the triangulation stays
    // valid.
    if (!source->m_nizi.Remove(id)) return true;
    target->m_nizi.Add(id);
    if (c_RuTrNiz* niz = m_database->Niz(id)) niz->skupNizov = to;
    MarkOutOfDate();  // of break lines that cross, the first one wins
    return true;
}

c_RuTrTockaId c_RuTrPovrsina::AddImportedTocka(const AcGePoint3d& p, std::string_view name,
                                               std::string_view opis) {
    return AddUserTocka(SkupTockType::Imported, p, name, opis);
}

c_RuTrTockaId c_RuTrPovrsina::AddManualTocka(const AcGePoint3d& p, std::string_view name,
                                             std::string_view opis) {
    return AddUserTocka(SkupTockType::Manual, p, name, opis);
}

c_RuTrTockaId c_RuTrPovrsina::AddIntersectionTocka(const AcGePoint3d& p) {
    return AddCalculatedTocka(SkupTockType::Intersections, p);
}

c_RuTrTockaId c_RuTrPovrsina::AddTriangulationTocka(const AcGePoint3d& p) {
    return AddCalculatedTocka(SkupTockType::Triangulation, p);
}

c_RuTrTockaId c_RuTrPovrsina::AddUserTocka(SkupTockType type, const AcGePoint3d& p, std::string_view name,
                                           std::string_view opis) {
    const c_RuTrSkupTock* group = EnsureSkupTock(type);
    // The group is null only without a database, so this check also covers the uses of m_database
    // below.
    if (!group) return {};
    const c_RuTrTocka* there = FindInPlaceOf(c_RuTrTocka(p, true));
    if (there && (there->IsUserPoint() || m_database->m_niziOfTocka.contains(there->id))) {
        const c_RuTrTockaId id = there->id;
        // Noted before the setters run, while the record still has its former place, name and
        // description.
        if (m_database->m_changedTocke) m_database->m_changedTocke->push_back(*there);
        m_database->SetTockaPoint(id, p);
        // A survey of sections doesn't name its points, but a file that was read before does.
        if (!name.empty()) m_database->SetTockaName(id, name);
        if (!opis.empty()) m_database->SetTockaOpis(id, opis);
    }
    return m_database->AddTocka(group->id, c_RuTrTocka(p, true, name, opis));
}

// What stands at the place decides. A sampled point takes the new height. Another one keeps its
// own: if it is in the triangulation, or as high to within a rounding, its id is returned. Over or
// under one that isn't, say a pole's hook 7 m above the ground, an own point is added, since the
// hook's height would be wrong for the ground.
c_RuTrTockaId c_RuTrPovrsina::AddCalculatedTocka(SkupTockType type, const AcGePoint3d& p) {
    if (!m_database) return {};
    if (const c_RuTrTocka* there = m_database->TockaAt(*this, p)) {
        const bool isOver = std::abs(there->point.z - p.z) > c_RuTrXYIndex::Rounding;
        if (m_database->IsSampled(there->id))
            m_database->SetTockaPoint(there->id, p);
        else if (isOver && !IsInTriangulation(*m_database, *there))
            return m_database->AddOwnTocka(c_RuTrTocka(p, false));
        return there->id;
    }
    // A group made here is left out of the triangulation; otherwise heights sampled from the
    // surface would come back as points that shape it.
    const c_RuTrSkupTock* group = EnsureSkupTock(type, false);
    return group ? m_database->AddTocka(group->id, c_RuTrTocka(p, false)) : c_RuTrTockaId();
}

void c_RuTrPovrsina::Clear() {
    m_skupineTock.clear();
    m_skupineNizov.clear();
    m_index.Clear();
    m_dmr.Clear();
    m_toldCrossings.clear();
}

bool c_RuTrPovrsina::FindTockaAtXY(double x, double y, c_RuTrTockaId& id) const {
    // Only equal coordinates count, without any tolerance, and an entry whose record is gone
    // doesn't hold the place. `id` is written only on success, so callers can keep a former value
    // in it.
    const c_RuTrTockaId there = m_index.Find(x, y, [&](const c_RuTrTockaId& one) {
        const c_RuTrTocka* tocka = m_database->FindTocka(one);
        return tocka && tocka->point.x == x && tocka->point.y == y;
    });
    if (there) id = there;
    return bool(there);
}

// A calculated point is looked up by its place alone. For a measured one, other measured points
// count within a rounding, but calculated ones only at exactly the same place.
const c_RuTrTocka* c_RuTrPovrsina::FindInPlaceOf(const c_RuTrTocka& added) const {
    if (!added.IsUserPoint()) return m_database->TockaAt(*this, added.point);
    const AcGePoint2d place = added.point.plan();
    const c_RuTrTocka* found = nullptr;
    const auto isNearer = [&](const c_RuTrTocka& tocka) {
        // Between a measured and a calculated point the distance doesn't matter. A calculated one
        // at distance 0 gives way to a measured one half a rounding off, in whichever order they
        // are visited. Within one kind the nearer wins, and of two equally near the first.
        if (!found || tocka.IsUserPoint() != found->IsUserPoint()) return !found || tocka.IsUserPoint();
        return tocka.point.plan().distanceTo(place) < found->point.plan().distanceTo(place);
    };
    m_index.VisitNear(place.x, place.y, c_RuTrXYIndex::Rounding, [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = m_database->FindTocka(id);
        if (!tocka) return;
        const bool isThere = tocka->IsUserPoint() ? c_RuTrXYIndex::IsWithin(c_RuTrXYIndex::Rounding,
                                                                            tocka->point.plan(), place)
                                                  : tocka->point.plan() == place;
        if (isThere && isNearer(*tocka)) found = tocka;
    });
    return found;
}

const c_RuTrTocka* c_RuTrPovrsina::FindMeeting(const c_RuTrTocka& added, bool isOfNiz) const {
    constexpr double Centimetre = c_RuTrXYIndex::Centimetre;
    const AcGePoint2d place = added.point.plan();
    const c_RuTrTocka* nearest = nullptr;
    m_index.VisitNear(place.x, place.y, Centimetre, [&](const c_RuTrTockaId& id) {
        const c_RuTrTocka* const tocka = m_database->FindTocka(id);
        // A new vertex of a string looks for points in groups, and a new point for those in none,
        // so that two of the same sort are never joined. The height must agree to a centimetre as
        // well: a line that passes over a point at another height doesn't meet it.
        if (!tocka || !tocka->IsUserPoint() || tocka->isInGroup != isOfNiz ||
            !c_RuTrXYIndex::IsWithin(Centimetre, tocka->point.plan(), place) ||
            std::abs(tocka->point.z - added.point.z) > Centimetre)
            return;
        if (!nearest || tocka->point.plan().distanceTo(place) < nearest->point.plan().distanceTo(place))
            nearest = tocka;
    });
    return nearest;
}

void c_RuTrPovrsina::AddToXYIndex(const c_RuTrTocka& tocka) {
    c_RuTrTockaId there;
    if (!FindTockaAtXY(tocka.point.x, tocka.point.y, there))
        m_index.Add(tocka.point.x, tocka.point.y, tocka.id);
}

void c_RuTrPovrsina::RemoveFromXYIndex(const c_RuTrTocka& tocka) {
    // Looked up by the point's present coordinates, so it has to run before the point is moved.
    // The comparison by id leaves the entry alone when another point holds the same place.
    m_index.Remove(tocka.point.x, tocka.point.y, [&](const c_RuTrTockaId& one) { return one == tocka.id; });
}

// Points of groups come first: where a string's vertex stands at the same place, they keep it.
void c_RuTrPovrsina::IndexPoints() {
    const auto index = [this](const c_RuTrTockaIdArray& ids) {
        for (const c_RuTrTockaId& id : ids)
            if (const c_RuTrTocka* tocka = m_database->FindTocka(id)) AddToXYIndex(*tocka);
    };
    for (const c_RuTrSkupTockId& id : m_skupineTock)
        if (const c_RuTrSkupTock* group = m_database->FindSkupTock(id)) index(group->GetTockaIds());
    std::vector<c_RuTrNizId> nizi;
    GetNizIds(nizi);
    for (const c_RuTrNizId& id : nizi)
        if (const c_RuTrNiz* niz = m_database->FindNiz(id)) index(niz->GetTockaIds());
}

// Each field is read under the version that brought it, in the order in which Write puts them.
// What an older record lacks keeps the value of the new surface: before version 5 the kind is thus
// Database at first, and before version 7 the settings are the default ones.
bool c_RuTrPovrsina::Read(RecordReader& in) {
    const int version = in.Int16();
    const CodePage codePage = version >= 6 ? CodePage::Utf8 : CodePage::System;
    m_id.Read(in);
    if (version >= 5) m_kind = Kind(in.Int32());
    m_name = ReadString(in, codePage);
    // Versions 1 and 2 have one more byte here. It isn't used, but must be passed for the lists to
    // be read rightly.
    if (version <= 2) in.UInt8();
    if (version >= 7) m_settings.Read(in);
    // The 4 is the size of one id in bytes.
    in.List(m_skupineTock, 4, [&] { return c_RuTrSkupTockId(in.Int32()); });
    in.List(m_skupineNizov, 4, [&] { return c_RuTrSkupNizovId(in.Int32()); });
    if (version >= 2)
        in.Int32();  // the triangulation's version, which is all that is stored of it
    else
        SkipOldTriangulation(in);
    if (version >= 4) m_civilName = ReadString(in, codePage);
    // Version 4 had the civil surface's name but no kind, so the kind is inferred. With the name
    // "EG" and no point group the surface becomes a civil one; with a point group it stays a
    // database surface that still knows the name.
    if (version == 4 && !m_civilName.empty() && m_skupineTock.empty()) m_kind = Kind::Civil;
    // The index needs the places of the points, which come from the database's records and not
    // from this one. After a failed read the lists may be incomplete, so nothing is indexed.
    if (in.Ok()) IndexPoints();
    return in.Ok();
}

bool c_RuTrPovrsina::Write(RecordWriter& out) const {
    // Must stay in step with Read: a field that is added, dropped or moved needs a higher number
    // here and a branch there, or records written before are misread from that field on.
    out.Int16(7);
    m_id.Write(out);
    out.Int32(static_cast<std::int32_t>(m_kind));
    WriteUtf8String(out, m_name);
    m_settings.Write(out);
    // Read takes each id as one 32-bit number, so an id has to be written in just that size.
    out.List(m_skupineTock, [&](const c_RuTrSkupTockId& id) { id.Write(out); });
    out.List(m_skupineNizov, [&](const c_RuTrSkupNizovId& id) { id.Write(out); });
    out.Int32(2);  // the triangulation's version; it is built anew after reading
    WriteUtf8String(out, m_civilName);
    return true;
}
