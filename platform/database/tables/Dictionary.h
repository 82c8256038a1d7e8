#pragma once

#include "platform/database/objects/Object.h"

// Named objects in a drawing, other dictionaries among them. Keys compare without regard to case and keep
// the order in which they were set.
class AcDbDictionary : public AcDbObject {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    // Null when nothing, or only an erased object, lies under the key.
    AcDbObjectId getAt(std::string_view key) const;
    // The dictionary takes the object over; what lay under the key before is erased. On failure (the
    // dictionary stands in no drawing) the id is null and the caller keeps the object.
    AcDbObjectId setAt(std::string_view key, std::unique_ptr<AcDbObject>& object);
    // Without erased ones.
    int numEntries() const;
    std::vector<std::pair<std::string, AcDbObjectId>> entries() const;

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    std::vector<std::pair<std::string, AcDbObjectId>> m_entries;
    bool m_isHardOwner = false;
    int m_cloning = 1;      // what other programs do with an entry that both drawings of a copy have
    std::string m_readKey;  // the key of the entry whose id comes next in a drawing file
};

// A dictionary that names one of its entries for whoever asks in vain. Other programs keep the plot styles
// in one.
class AcDbDictionaryWithDefault : public AcDbDictionary {
public:
    static const AcRxClass* desc();
    const AcRxClass* isA() const override { return desc(); }

    void setDefaultId(const AcDbObjectId& id);

    ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const override;

protected:
    bool takeItem(const DxfItem& item, AcDbDxfFiler& filer) override;

private:
    AcDbObjectId m_default;
};

// The object of that class under the key of a dictionary; one that is missing is made, in place of
// whatever else stands there. Null when there is no such dictionary.
template <typename T>
AcDbObjectId FindOrAddObject(const AcDbObjectId& dictionaryId, std::string_view key) {
    const Opened<AcDbDictionary> dictionary(dictionaryId, OpenMode::Write);
    if (!dictionary) return {};
    if (const AcDbObjectId found = dictionary->getAt(key); Opened<T>(found)) return found;
    std::unique_ptr<AcDbObject> made = std::make_unique<T>();
    return dictionary->setAt(key, made);
}
