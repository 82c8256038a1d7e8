#pragma once

#include "platform/database/Database.h"
#include "platform/database/dxf/DxfText.h"

#include <unordered_map>

// Copies objects from one drawing to another, or within one, with all that they need there.
class ObjectCopier {
public:
    ObjectCopier(AcDbDatabase& source, AcDbDatabase& target) : m_source(source), m_target(target) {}

    // A copy outside any drawing, to be added to the target.
    std::unique_ptr<AcDbObject> copy(const AcDbObject& object);
    // Copies a block's entities and its origin to another block.
    void copyContents(const AcDbObjectId& fromBlock, const AcDbObjectId& toBlock);

    // What stands in the target for an object that others need: the entry of a table or dictionary with the
    // same name, which is copied when it is missing. Null for other objects.
    AcDbObjectId copyOf(AcDbHandle handle);
    // The same for a reference as it stands in a record. References that don't need their object are kept
    // only when it was copied too.
    void appendCopied(const DxfItem& reference, std::string& text);
    // The same for an entry that a group names: its name in the target.
    std::string nameOfCopy(const DxfItem& name);

private:
    void copyDifference(const AcDbObject& from, AcDbObject& to);
    AcDbObjectId copyOfEntry(const AcDbSymbolTableRecord& entry);
    AcDbObjectId copyInDictionary(const AcDbObject& object);
    std::string freeAnonymousName(std::string_view name);

    AcDbDatabase& m_source;
    AcDbDatabase& m_target;
    std::unordered_map<AcDbHandle, AcDbObjectId> m_copies;
    int m_depth = 0;
};
