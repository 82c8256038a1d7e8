/*
 * Holds the ids of a group's members in order and carries them, with the description and two
 * flags, between a drawing file and memory. Both saving and asking for the members go through
 * entities().
 */
#include "platform/database/tables/Group.h"

const AcRxClass* AcDbGroup::desc() {
    static const AcRxClass description = HostClass<AcDbGroup>("AcDbGroup", AcDbObject::desc(), "GROUP");
    return &description;
}

AcDbObjectIdArray AcDbGroup::entities() const {
    // Filters a copy: an erased member stays in m_entities and counts again if undo brings it
    // back.
    AcDbObjectIdArray present = m_entities;
    std::erase_if(present, [](const AcDbObjectId& id) { return !Opened<AcDbObject>(id); });
    return present;
}

bool AcDbGroup::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 70:
            m_isAnonymous = item.integer();
            return true;
        case 71:
            m_isSelectable = item.integer();
            return true;
        case 300:
            m_description = item.text;
            return true;
        case 340:
            m_entities.push_back(filer.readObjectId(item));
            return true;
    }
    // Codes not handled above belong to the part that all objects share.
    return AcDbObject::takeItem(item, filer);
}

ErrorStatus AcDbGroup::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, "AcDbGroup");
    filer.writeItem(300, m_description);
    filer.writeItem(70, m_isAnonymous);
    filer.writeItem(71, m_isSelectable);
    for (const AcDbObjectId& id : entities()) filer.writeItem(340, id);
    return filer.filerStatus();
}
