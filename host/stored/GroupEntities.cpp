#include "host/stored/GroupEntities.h"

#include "platform/database/Database.h"
#include "platform/database/ModuleData.h"
#include "platform/database/entities/Entity.h"

#include <limits>

namespace {

// Older releases read the count as a 16-bit number. A longer list has this in its place, and the true count
// follows as a 32-bit number.
constexpr std::int16_t CountFollows = -1;

std::int16_t ShortCount(const AcDbObjectIdArray& ids) {
    constexpr std::size_t Highest = std::numeric_limits<std::int16_t>::max();
    return ids.size() <= Highest ? static_cast<std::int16_t>(ids.size()) : CountFollows;
}

}  // namespace

void Ruvi_AcListObjects::AppendId(const AcDbObjectId& id) {
    assertWriteEnabled();
    // Pictures that are replaced one by one would fill the list with entities that are gone. To open each of
    // hundreds of thousands would take longer than drawing a picture.
    if (m_ids.size() == m_ids.capacity()) {
        std::erase_if(m_ids, [](const AcDbObjectId& one) { return one.handle() == 0; });
        m_ids.reserve(2 * m_ids.size() + 1);
    }
    if (m_ids.empty()) m_dataRevision = GetModuleDataRevision();
    m_ids.push_back(id);
}

bool Ruvi_AcListObjects::MayBeOld() const {
    return !m_ids.empty() && m_dataRevision != GetModuleDataRevision();
}

void Ruvi_AcListObjects::EraseAll() {
    assertWriteEnabled();
    if (MayBeOld()) database()->undoJournal().stopHere();
    for (const AcDbObjectId& id : m_ids)
        if (const Opened<AcDbEntity> entity{id, OpenMode::Write})
            if (entity->ownerId() == database()->modelSpace()) entity->erase();
    m_ids.clear();
}

ErrorStatus Ruvi_AcListObjects::dwgOutFields(AcDbDwgFiler& filer) const {
    AcDbObject::dwgOutFields(filer);
    const std::int16_t count = ShortCount(m_ids);
    filer.out().Int16(count);
    if (count == CountFollows) filer.out().Int32(static_cast<std::int32_t>(m_ids.size()));
    for (const AcDbObjectId& id : m_ids) filer.writeSoftPointerId(id);
    return filer.filerStatus();
}

ErrorStatus Ruvi_AcListObjects::dwgInFields(AcDbDwgFiler& filer) {
    constexpr std::size_t BytesOfId = 8;
    const ErrorStatus status = AcDbObject::dwgInFields(filer);
    if (status != ErrorStatus::eOk) return status;
    std::int32_t count = filer.in().Int16();
    if (count == CountFollows) count = filer.in().Int32();
    filer.in().Records(m_ids, count, BytesOfId, [&] { return filer.readSoftPointerId(); });
    return filer.filerStatus();
}

// The picture that undo brings back may be older than the modules' data.
std::unique_ptr<AcDbObject> Ruvi_AcListObjects::copyForUndo() const {
    auto copy = std::make_unique<Ruvi_AcListObjects>();
    copy->m_ids = m_ids;
    return copy;
}

ErrorStatus Ruvi_AcListObjects::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    filer.writeItem(100, ClassName);
    const std::int16_t count = ShortCount(m_ids);
    filer.writeItem(70, count);
    if (count == CountFollows) filer.writeItem(90, static_cast<std::int32_t>(m_ids.size()));
    for (const AcDbObjectId& id : m_ids) filer.writeItem(330, id);
    return filer.filerStatus();
}

ErrorStatus Ruvi_AcListObjects::dxfInFields(AcDbDxfFiler& filer) {
    const ErrorStatus status = AcDbObject::dxfInFields(filer);
    if (status != ErrorStatus::eOk) return status;
    if (!filer.atSubclassData(ClassName)) return ErrorStatus::eBadDxfSequence;
    for (DxfItem item; filer.readItem(item);) {
        if (item.code == 330) {
            m_ids.push_back(filer.readObjectId(item));
        } else if (item.code != 70 && item.code != 90) {  // the counts follow from the ids
            filer.pushBackItem();
            break;
        }
    }
    return filer.filerStatus();
}
