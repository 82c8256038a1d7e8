#include "platform/database/Database.h"
#include "platform/database/dxf/DxfInFiler.h"
#include "platform/database/dxf/DxfOutFiler.h"
#include "platform/database/dxf/RecordClass.h"

#include <algorithm>

// An object changes its class by way of its record in a drawing file, which both classes can read.

void AcDbDatabase::reclassify(const std::vector<std::unique_ptr<AcRxClass>>& removed) {
    const bool wasModified = m_modified;
    m_undo.forget();  // it may know objects of a class that goes
    // By number: objects that come to life may add others.
    for (std::size_t i = 0; i < m_slots.size(); ++i) {
        const AcDbObject* const object = m_slots[i].object.get();
        if (!object) continue;
        const bool isLosingClass = std::any_of(removed.begin(), removed.end(), [&](const auto& description) {
            return object->isKindOf(description.get());
        });
        const AcDbObjectId id = object->objectId();
        if ((isLosingClass || object->isUnknown()) && replaceObject(id, isLosingClass)) objectWasClosed(id);
    }
    m_modified = wasModified;
}

// False when the object stays as it is: nobody knows its class, or the class can't read the record.
bool AcDbDatabase::replaceObject(const AcDbObjectId& id, bool isLosingClass) {
    const AcDbObject& old = *objectOf(id);
    const bool mayBeKnown = SharesRecordName(old.dxfName()) || GetClassDictionary().atDxfName(old.dxfName());
    if (!isLosingClass && !mayBeKnown) return false;
    std::string record;
    DxfOutFiler(*this, record).writeObject(old);

    DxfInFiler filer(*this, record);
    const std::string_view dxfName = filer.nextRecord();
    const AcRxClass* const description = isLosingClass ? nullptr : ClassOfRecord(dxfName, filer.ahead());
    const bool isEntity = old.isKindOf(AcDbEntity::desc());
    if (!isLosingClass && (!description || description->isDerivedFrom(AcDbEntity::desc()) != isEntity))
        return false;

    std::unique_ptr<AcDbObject> object =
        description ? description->create() : AcDbObject::makeUnknown(dxfName, isEntity);
    object->m_id = old.m_id;
    object->m_handle = old.m_handle;
    object->m_owner = old.m_owner;
    object->m_erased = old.m_erased;
    bool isTilted = false;
    if (isEntity) {
        auto& entity = static_cast<AcDbEntity&>(*object);
        filer.readEntity(entity);
        isTilted = entity.isTilted();
    } else {
        filer.readObject(*object);
    }
    if (!isLosingClass && (isTilted || !filer.error().empty())) return false;
    m_slots[id.m_slot].object = std::move(object);
    return true;
}
