#pragma once

#include "terrain/model/SlotTable.h"
#include "terrain/model/TerrainIds.h"

#include <unordered_map>

// The ids that points have in another terrain.
using NewTockaIds = std::unordered_map<c_RuTrTockaId, c_RuTrTockaId>;

// The terrain points that a design object keeps, by id. A point that is deleted from the terrain leaves every
// such list. A calculated point stays in the terrain only while some list holds it.
class c_RuTrRefListaTock {
public:
    c_RuTrRefListaTock() = default;
    c_RuTrRefListaTock(const c_RuTrRefListaTock& other);
    c_RuTrRefListaTock& operator=(const c_RuTrRefListaTock& other);
    virtual ~c_RuTrRefListaTock();

    // Inserts before the index, or at the end for a negative one. False for an id that names nothing, and
    // when it is listed already and may not be twice.
    bool Insert(const c_RuTrTockaId& id, int index, bool noDuplicates);
    // Takes the first occurrence out; false when the id isn't listed.
    bool Remove(const c_RuTrTockaId& id);
    void RemoveAll();
    // Takes the same time however long the list is.
    bool Contains(const c_RuTrTockaId& id) const;
    const c_RuTrTockaIdArray& GetIdArray() const { return m_ids; }

    // Version 1, the count and the ids (int32 each). Read adds the ids that aren't listed yet.
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;

protected:
    // Removes the first occurrence from this list alone, with whatever a derived list keeps beside the id.
    virtual bool RemoveLocal(const c_RuTrTockaId& id);

    c_RuTrTockaIdArray m_ids;

private:
    friend class TockaReferences;
};

// Knows which lists hold a point. The lists enter themselves; the terrain database tells when points go.
class TockaReferences {
public:
    static TockaReferences& Get();

    // A list is entered once under an id, however often it lists it.
    void AddRef(const c_RuTrTockaId& id, c_RuTrRefListaTock* list);
    bool RemoveRef(const c_RuTrTockaId& id, c_RuTrRefListaTock* list);
    bool HasRef(const c_RuTrTockaId& id, const c_RuTrRefListaTock* list) const;
    bool IsListed(const c_RuTrTockaId& id) const { return FindAny(id) != nullptr; }
    // Takes the id out of all lists.
    void NotifyRemoved(const c_RuTrTockaId& id);

    // Each listed id once.
    c_RuTrTockaIdArray GetListed() const;
    // For another terrain in place of this one. An id that has no new one leaves its lists.
    void Renumber(const NewTockaIds& newIds);

private:
    struct Reference {
        c_RuTrTockaId id{};
        c_RuTrRefListaTock* list = nullptr;

        bool IsTaken() const { return list != nullptr; }
        std::uint64_t Hash() const { return id.value; }
    };

    const Reference* Find(const c_RuTrTockaId& id, const c_RuTrRefListaTock* list) const;
    const Reference* FindAny(const c_RuTrTockaId& id) const;

    SlotTable<Reference> m_references;
};
