#pragma once

#include "platform/database/objects/Object.h"
#include "platform/database/objects/StoredXData.h"

#include <map>

class RecordDifference;

// Groups of an object's record that its class doesn't know, as text of a drawing file. They are written
// back at the end of the subclass in which they stood. Entities and entries of tables have a RecordDifference
// in their place.
struct KeptGroups {
    std::string subclass;
    std::string groups;
};

// What other programs have attached to a vertex.
struct AttachedGroups {
    std::string ownership;  // before its owner
    std::string xdata;
};

// What only a drawing file, or an object of it, knows. Most objects have none.
struct KeptOfFile {
    // For an object whose class nobody knows: the name of its record, all groups below, and the records that
    // follow it.
    std::string recordName;
    std::string followers;

    std::string ownership;  // reactors and extension dictionary, which stand before the owner
    // Of the records that follow it and are no objects here: vertices, and last the mark of their end. 0 for
    // one that has none yet.
    std::vector<AcDbHandle> followerHandles;
    std::map<std::size_t, AttachedGroups> attachedToFollowers;  // by their number from 1; most have none

    std::vector<KeptGroups> groups;
};

struct AcDbObject::Extras {
    // An empty one when nothing was kept.
    const KeptOfFile& kept() const {
        static const KeptOfFile none;
        return m_kept ? *m_kept : none;
    }
    bool hasKept() const { return m_kept != nullptr; }
    KeptOfFile& toKeep() {
        if (!m_kept) m_kept = std::make_unique<KeptOfFile>();
        return *m_kept;
    }

    StoredXData xdata;
    std::shared_ptr<const RecordDifference> difference;  // null for most; many share one

private:
    std::unique_ptr<KeptOfFile> m_kept;
};
