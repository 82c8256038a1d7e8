/*
 * Keeps named objects as a list of keys and ids, and reads and writes that list as groups of a
 * drawing file. Entries whose object is erased stay in the list, so looking up, counting and
 * saving each pass over ids that don't open. In a file the key comes before its id: takeItem holds
 * the key back until the id completes the entry.
 */
#include "platform/database/tables/Dictionary.h"

#include "platform/database/Database.h"

#include <algorithm>

const AcRxClass* AcDbDictionary::desc() {
    static const AcRxClass description =
        HostClass<AcDbDictionary>("AcDbDictionary", AcDbObject::desc(), "DICTIONARY");
    return &description;
}

AcDbObjectId AcDbDictionary::getAt(std::string_view key) const {
    // Several entries may have the same key, so the search goes on past one whose object is
    // erased.
    for (const auto& [known, id] : m_entries)
        if (EqualsNoCase(known, key) && Opened<AcDbObject>(id)) return id;
    return {};
}

AcDbObjectId AcDbDictionary::setAt(std::string_view key, std::unique_ptr<AcDbObject>& object) {
    AcDbDatabase* const drawing = database();
    // Checked before the object is moved, so that the caller still has it after a failure.
    if (!drawing || !object || key.empty()) return {};
    assertWriteEnabled();
    // The new object has no entry yet, so getAt below still finds the one that it replaces.
    const AcDbObjectId id = drawing->addObject(std::move(object), objectId());
    // Entries of erased objects stay, before or after the present one: undo may bring their objects back.
    const Opened<AcDbObject> old(getAt(key), OpenMode::Write);
    const auto found = std::find_if(m_entries.begin(), m_entries.end(), [&](const auto& entry) {
        return EqualsNoCase(entry.first, key) && (!old || entry.second == old->objectId());
    });
    if (found == m_entries.end()) {
        m_entries.emplace_back(key, id);
        return id;
    }
    // A damaged drawing may have something there that belongs elsewhere.
    if (old && old->ownerId() != objectId()) {
        // Only the entry is redirected; the object that it named isn't erased, as it has another
        // owner.
        found->second = id;
        return id;
    }
    if (old) old->erase();
    // Goes in before the old entry, so the key keeps its place: setting B in A, B, C gives A, new
    // B, erased B, C.
    m_entries.emplace(found, key, id);
    return id;
}

int AcDbDictionary::numEntries() const {
    return static_cast<int>(entries().size());
}

std::vector<std::pair<std::string, AcDbObjectId>> AcDbDictionary::entries() const {
    // Works on a copy, as the erased entries must stay in m_entries.
    auto present = m_entries;
    std::erase_if(present, [](const auto& entry) { return !Opened<AcDbObject>(entry.second); });
    return present;
}

bool AcDbDictionary::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 3:
            m_readKey = item.text;
            return true;
        case 280:
            m_isHardOwner = item.integer() != 0;
            return true;
        case 281:
            m_cloning = item.integer();
            return true;
        // Either code is taken, whatever group 280 said; on saving, m_isHardOwner alone chooses
        // between them.
        case 350:
        case 360:
            m_entries.emplace_back(std::move(m_readKey), filer.readObjectId(item));
            // A string that was moved from may hold anything, so it is emptied for the next entry.
            m_readKey.clear();
            return true;
    }
    return AcDbObject::takeItem(item, filer);
}

ErrorStatus AcDbDictionary::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, "AcDbDictionary");
    if (m_isHardOwner) filer.writeItem(280, 1);
    filer.writeItem(281, m_cloning);
    for (const auto& [key, id] : entries()) {
        filer.writeItem(3, key);
        filer.writeItem(m_isHardOwner ? 360 : 350, id);
    }
    return filer.filerStatus();
}

const AcRxClass* AcDbDictionaryWithDefault::desc() {
    static const AcRxClass description = HostClass<AcDbDictionaryWithDefault>(
        "AcDbDictionaryWithDefault", AcDbDictionary::desc(), "ACDBDICTIONARYWDFLT", LateClass);
    return &description;
}

void AcDbDictionaryWithDefault::setDefaultId(const AcDbObjectId& id) {
    assertWriteEnabled();
    m_default = id;
}

bool AcDbDictionaryWithDefault::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // Keys, ids and flags go on to the plain dictionary, which shares the record.
    if (item.code != 340) return AcDbDictionary::takeItem(item, filer);
    m_default = filer.readObjectId(item);
    return true;
}

ErrorStatus AcDbDictionaryWithDefault::dxfOutFields(AcDbDxfFiler& filer) const {
    // The base writes its entries first, so that the default stands under the subclass mark of its
    // own class.
    AcDbDictionary::dxfOutFields(filer);
    filer.writeItem(100, "AcDbDictionaryWithDefault");
    filer.writeItem(340, m_default);
    return filer.filerStatus();
}
