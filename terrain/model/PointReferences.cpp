/*
 * Keeps lists of point ids and one registry of which list holds which id. Insert and Remove update
 * both, so that Contains is a hash lookup and a point's deletion reaches its lists without
 * searching the others. A pair of id and list is entered once, and must stay until the last
 * occurrence leaves the list.
 */
#include "terrain/model/PointReferences.h"

#include <algorithm>
#include <unordered_set>
#include <utility>

c_RuTrRefListaTock::c_RuTrRefListaTock(const c_RuTrRefListaTock& other) {
    *this = other;
}

c_RuTrRefListaTock& c_RuTrRefListaTock::operator=(const c_RuTrRefListaTock& other) {
    if (this == &other) return *this;
    c_RuTrRefListaTock::RemoveAll();
    // The registry knows lists by address, so a copy has to enter itself, id by id.
    for (const c_RuTrTockaId& id : other.m_ids) c_RuTrRefListaTock::Insert(id, -1, false);
    return *this;
}

// Otherwise the registry would keep a pointer to a list that is gone.
c_RuTrRefListaTock::~c_RuTrRefListaTock() {
    c_RuTrRefListaTock::RemoveAll();
}

bool c_RuTrRefListaTock::Insert(const c_RuTrTockaId& id, int index, bool noDuplicates) {
    if (!id || (noDuplicates && Contains(id))) return false;
    const bool appends = index < 0 || index > std::ssize(m_ids);
    m_ids.insert(appends ? m_ids.end() : m_ids.begin() + index, id);
    TockaReferences::Get().AddRef(id, this);
    return true;
}

bool c_RuTrRefListaTock::Remove(const c_RuTrTockaId& id) {
    if (!RemoveLocal(id)) return false;
    // With 7 listed twice, the first Remove leaves the entry and the second takes it out.
    if (std::find(m_ids.begin(), m_ids.end(), id) == m_ids.end()) TockaReferences::Get().RemoveRef(id, this);
    return true;
}

void c_RuTrRefListaTock::RemoveAll() {
    for (const c_RuTrTockaId& id : m_ids) TockaReferences::Get().RemoveRef(id, this);
    m_ids.clear();
}

bool c_RuTrRefListaTock::Contains(const c_RuTrTockaId& id) const {
    return TockaReferences::Get().HasRef(id, this);
}

// Leaves the registry alone: Remove and NotifyRemoved see to that.
bool c_RuTrRefListaTock::RemoveLocal(const c_RuTrTockaId& id) {
    return m_ids.RemoveId(id) >= 0;
}

bool c_RuTrRefListaTock::Read(RecordReader& in) {
    in.Int32();  // the version
    c_RuTrTockaIdArray ids;
    ids.Read(in);
    for (const c_RuTrTockaId& id : ids) Insert(id, -1, true);
    return in.Ok();
}

bool c_RuTrRefListaTock::Write(RecordWriter& out) const {
    out.Int32(1);
    return m_ids.Write(out);
}

TockaReferences& TockaReferences::Get() {
    static TockaReferences references;
    return references;
}

auto TockaReferences::Find(const c_RuTrTockaId& id, const c_RuTrRefListaTock* list) const
    -> const Reference* {
    // The hash uses the id alone, which lets FindAny look an id up without knowing a list.
    return m_references.Find(Reference{id}.Hash(),
                             [&](const Reference& one) { return one.id == id && one.list == list; });
}

auto TockaReferences::FindAny(const c_RuTrTockaId& id) const -> const Reference* {
    return m_references.Find(Reference{id}.Hash(), [&](const Reference& one) { return one.id == id; });
}

void TockaReferences::AddRef(const c_RuTrTockaId& id, c_RuTrRefListaTock* list) {
    if (!HasRef(id, list)) m_references.Add({id, list});
}

bool TockaReferences::RemoveRef(const c_RuTrTockaId& id, c_RuTrRefListaTock* list) {
    return m_references.Remove(Find(id, list));
}

bool TockaReferences::HasRef(const c_RuTrTockaId& id, const c_RuTrRefListaTock* list) const {
    return Find(id, list) != nullptr;
}

void TockaReferences::NotifyRemoved(const c_RuTrTockaId& id) {
    while (const Reference* const reference = FindAny(id)) {
        // Fetched first, since the entry that leads to the list is removed next.
        c_RuTrRefListaTock& list = *reference->list;
        m_references.Remove(reference);
        while (list.RemoveLocal(id)) continue;
    }
}

c_RuTrTockaIdArray TockaReferences::GetListed() const {
    c_RuTrTockaIdArray ids;
    m_references.ForEach([&](const Reference& one) { ids.push_back(one.id); });
    std::ranges::sort(ids);
    ids.erase(std::unique(ids.begin(), ids.end()), ids.end());
    return ids;
}

void TockaReferences::Renumber(const NewTockaIds& newIds) {
    // Leaves only ids that have a new number, so at() below can't throw.
    for (const c_RuTrTockaId& id : GetListed())
        if (!newIds.contains(id)) NotifyRemoved(id);

    std::unordered_set<c_RuTrRefListaTock*> lists;
    // Emptied before the new entries go in, since a new id can equal another point's old one, as
    // with 5 to 6 and 6 to 7.
    std::exchange(m_references, {}).ForEach([&](const Reference& one) { lists.insert(one.list); });
    for (c_RuTrRefListaTock* const list : lists) {
        for (c_RuTrTockaId& id : list->m_ids) {
            id = newIds.at(id);
            AddRef(id, list);
        }
    }
}
