/*
 * Keeps the user's choices about terrain points as three id lists and answers whether a sampled
 * point stands where a choice was made. Include and Exclude move a point between two of the lists,
 * and the profile is held as a part of the included ones, so what takes an included point away
 * must see to the profile too. ChosenPlaces copies the coordinates when it is made and doesn't
 * follow later changes of the lists.
 */
#include "alignment/ground/ChosenPoints.h"

#include "terrain/application/TerrainApplication.h"

namespace {

constexpr double SamePlace = 0.001;  // metres

// The ids come as a copy, since they may be the list's own array, which RemoveAll empties.
void Assign(c_RuTrRefListaTock& list, const c_RuTrTockaIdArray ids) {
    list.RemoveAll();
    for (const c_RuTrTockaId& id : ids) list.Insert(id, -1, true);
}

bool MoveOver(const c_RuTrTockaId& id, c_RuTrRefListaTock& from, c_RuTrRefListaTock& to) {
    // Inserts before it removes, so the point is on one of the lists throughout.
    if (!to.Insert(id, -1, true)) return false;
    if (from.Contains(id)) from.Remove(id);
    return true;
}

}  // namespace

bool ChosenPoints::Include(c_RuTrTockaId id) {
    return MoveOver(id, m_excluded, m_included);
}

bool ChosenPoints::Exclude(c_RuTrTockaId id) {
    if (m_profile.Contains(id)) m_profile.Remove(id);
    return MoveOver(id, m_included, m_excluded);
}

bool ChosenPoints::Drop(c_RuTrTockaId id) {
    if (m_profile.Contains(id)) m_profile.Remove(id);
    return m_included.Remove(id);
}

void ChosenPoints::SetIncluded(const c_RuTrTockaIdArray& ids) {
    Assign(m_included, ids);
    // Filters the profile again, since some of its points may no longer be included.
    SetProfile(Profile());
}

void ChosenPoints::Replace(const NewTockaIds& successors) {
    // Works on copies and assigns the included points first, because SetProfile drops ids that
    // aren't included yet.
    c_RuTrTockaIdArray included = Included(), profile = Profile();
    for (c_RuTrTockaIdArray* const ids : {&included, &profile})
        for (c_RuTrTockaId& id : *ids)
            if (const auto its = successors.find(id); its != successors.end()) id = its->second;
    Assign(m_included, included);
    SetProfile(profile);
}

void ChosenPoints::SetProfile(const c_RuTrTockaIdArray& ids) {
    c_RuTrTockaIdArray included = ids;
    std::erase_if(included, [&](const c_RuTrTockaId& id) { return !IsIncluded(id); });
    Assign(m_profile, included);
}

void ChosenPoints::Save(RecordWriter& out) const {
    Included().Write(out);
    Excluded().Write(out);
}

bool ChosenPoints::Load(RecordReader& in) {
    for (c_RuTrRefListaTock* list : {&m_included, &m_excluded}) {
        c_RuTrTockaIdArray ids;
        ids.Read(in);
        Assign(*list, ids);
    }
    return in.Ok();
}

ChosenPlaces::ChosenPlaces(const ChosenPoints& chosen) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    terrain.GetTockePoints2d(chosen.Included(), m_places);
    terrain.GetTockePoints2d(chosen.Excluded(), m_places);
    std::ranges::sort(m_places, {}, &AcGePoint2d::x);
}

bool ChosenPlaces::Has(const c_RuTrTockaId& id) const {
    AcGePoint2d point;
    if (m_places.empty() || !GetZeminApp()->GetDatabase().GetTocka2d(id, point)) return false;
    // The places are sorted by x, so for x = 10 only those from 9.999 to 10.001 have their
    // distance measured.
    auto place = std::ranges::lower_bound(m_places, point.x - SamePlace, {}, &AcGePoint2d::x);
    for (; place != m_places.end() && place->x <= point.x + SamePlace; ++place)
        if (place->distanceTo(point) <= SamePlace) return true;
    return false;
}
