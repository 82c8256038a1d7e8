/*
 * Copies objects within a drawing or into another by writing each as a DXF record in memory and
 * reading that into a new object. Within one drawing references stay as they are. Between two,
 * copyOf finds or makes the counterpart of what a reference names, and since making it runs copy
 * again, the calls nest. m_copies leads from source handles to target ids: it keeps an object from
 * being copied twice and ends cycles, while m_depth bounds the nesting.
 */
#include "platform/database/objects/ObjectCopier.h"

#include "platform/database/dxf/DxfInFiler.h"
#include "platform/database/dxf/DxfOutFiler.h"
#include "platform/database/dxf/RecordDifference.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/objects/ObjectExtras.h"

namespace {

// Blocks within blocks.
constexpr int DeepestNesting = 100;

}  // namespace

std::unique_ptr<AcDbObject> ObjectCopier::copy(const AcDbObject& object) {
    // A table's texts stand in its picture. Others need theirs only to look the same in another drawing.
    if (object.isKindOf(&m_source == &m_target ? AcDbTable::desc() : AcDbPicturedEntity::desc()))
        static_cast<const AcDbPicturedEntity&>(object).makePicture(m_source);
    std::string record;
    DxfOutFiler(m_source, record, DxfOutFiler::For::Copy).writeObject(object);

    const bool isEntity = object.isKindOf(AcDbEntity::desc());
    // An unknown object has only a record name to be made from, as its isA gives no more than a
    // general class.
    std::unique_ptr<AcDbObject> copy =
        object.isUnknown() ? AcDbObject::makeUnknown(object.dxfName(), isEntity) : object.isA()->create();
    DxfInFiler filer(m_target, record, this);
    filer.nextRecord();
    copyDifference(object, *copy);
    if (!isEntity) {
        filer.readObject(*copy);
        return copy;
    }
    auto& entity = static_cast<AcDbEntity&>(*copy);
    filer.readEntity(entity);
    if (object.isA() == AcDbBlockReference::desc()) {
        const auto& attributes = static_cast<const AcDbBlockReference&>(object).attributes();
        const auto& copied = static_cast<const AcDbBlockReference&>(entity).attributes();
        // The copied attributes exist only once the entity is read. They are paired by index, so
        // they must come in the source's order and be no more than it has.
        for (std::size_t i = 0; i < copied.size(); ++i) copyDifference(*attributes[i], *copied[i]);
    }
    if (&m_source == &m_target) entity.wasCopied();
    return copy;
}

void ObjectCopier::copyDifference(const AcDbObject& from, AcDbObject& to) {
    if (!from.m_extras || !from.m_extras->difference) return;
    // This refers to the copy's own pointer. Within one drawing both objects share one difference;
    // for another drawing the next line replaces the copy's alone and leaves the source's
    // untouched.
    auto& copied = to.extras().difference = from.m_extras->difference;
    if (&m_source != &m_target) copied = std::make_shared<RecordDifference>(copied->copiedBy(*this));
}

void ObjectCopier::copyContents(const AcDbObjectId& fromBlock, const AcDbObjectId& toBlock) {
    const Opened<AcDbBlockTableRecord> from(fromBlock), to(toBlock, OpenMode::Write);
    to->setOrigin(from->origin());
    // By number: a block that holds itself grows while it is copied.
    const std::size_t count = from->entities().size();
    for (std::size_t i = 0; i < count; ++i) {
        // The list is asked for anew at each step, since appending to the same block may move it.
        // Erased entities don't open and are left out.
        const Opened<AcDbEntity> entity(from->entities()[i]);
        if (!entity) continue;
        std::unique_ptr<AcDbEntity> copied(static_cast<AcDbEntity*>(copy(*entity).release()));
        // Recorded at once, so that a reference from a later entity finds this copy.
        m_copies[entity->handle()] = to->appendEntity(copied);
    }
}

AcDbObjectId ObjectCopier::copyOf(AcDbHandle handle) {
    if (&m_source == &m_target) return m_target.idOf(handle);
    // Null for one that is being copied: a damaged file may let objects own each other.
    const auto [known, isNew] = m_copies.try_emplace(handle);
    if (!isNew) return known->second;
    const Opened<AcDbObject> object(m_source.getObjectId(handle));
    AcDbObjectId copied;
    // At the limit the answer is null, and it is recorded like any other, so that this handle
    // isn't tried again.
    if (object && m_depth < DeepestNesting) {
        ++m_depth;
        copied = object->isKindOf(AcDbSymbolTableRecord::desc())
                     ? copyOfEntry(static_cast<const AcDbSymbolTableRecord&>(*object))
                     : copyInDictionary(*object);
        --m_depth;
    }
    // Looked up again rather than through known, since the nested copies may have added to the
    // map.
    return m_copies[handle] = copied;
}

AcDbObjectId ObjectCopier::copyOfEntry(const AcDbSymbolTableRecord& entry) {
    for (AcDbSymbolTable* const table : m_target.tables()) {
        if (entry.isA() != table->m_entries) continue;
        const auto* const block = entry.isA() == AcDbBlockTableRecord::desc()
                                      ? static_cast<const AcDbBlockTableRecord*>(&entry)
                                      : nullptr;
        const bool isAnonymous = block && block->isAnonymous();
        const std::string name = isAnonymous ? freeAnonymousName(entry.name()) : entry.name();
        // An entry that already has the name in the target is used as it stands, and nothing is
        // copied. An anonymous block has been given a free name by now, so it is copied under
        // that.
        if (const AcDbObjectId found = table->find(name)) return found;

        std::unique_ptr<AcDbObject> copied = copy(entry);
        static_cast<AcDbSymbolTableRecord&>(*copied).setName(name);
        const AcDbObjectId id = table->insert(m_target.addObject(std::move(copied), table->m_id));
        // Must come before copyContents: an entity inside that refers back to this block then gets
        // the new id, where copyOf would otherwise still answer null.
        m_copies[entry.handle()] = id;
        if (block) copyContents(entry.objectId(), id);
        return id;
    }
    return {};
}

// Climbs from owner to owner up to the named objects dictionary, then finds or makes each step
// under the same key on the way back. An object whose owner isn't a dictionary gives null.
AcDbObjectId ObjectCopier::copyInDictionary(const AcDbObject& object) {
    if (object.objectId() == m_source.namedObjectsDictionary()) return m_target.namedObjectsDictionary();
    const Opened<AcDbDictionary> owner(object.ownerId());
    if (!owner) return {};
    const Opened<AcDbDictionary> targetOwner(copyOf(owner->handle()), OpenMode::Write);
    if (!targetOwner) return {};
    for (const auto& [key, id] : owner->entries()) {
        if (id != object.objectId()) continue;
        if (const AcDbObjectId found = targetOwner->getAt(key)) return found;
        const bool isDictionary = object.isA() == AcDbDictionary::desc();
        // A dictionary on the way starts empty, so that its other entries don't come along; each
        // follows only when something asks for it.
        std::unique_ptr<AcDbObject> copied = isDictionary ? std::make_unique<AcDbDictionary>() : copy(object);
        return targetOwner->setAt(key, copied);
    }
    return {};
}

// Two drawings give the same numbers to blocks that have nothing in common.
std::string ObjectCopier::freeAnonymousName(std::string_view name) {
    // The first two characters are kept and the number is counted up from 1: "*U12" becomes "*U3"
    // where the target has "*U1" and "*U2".
    const std::string kind(name.substr(0, 2));
    int number = 1;
    while (m_target.blocks().has(kind + std::to_string(number))) ++number;
    return kind + std::to_string(number);
}

void ObjectCopier::appendCopied(const DxfItem& reference, std::string& text) {
    if (&m_source == &m_target) {
        text += reference.text;
        return;
    }
    const int kind = reference.code / 10;
    // Codes 340 to 349, 390 to 399 and 480 to 489 bring their object along. Any other, such as
    // 330, is followed only to what m_copies already holds, and else becomes a null handle, so
    // that one object doesn't draw in all that it points to.
    const bool needsObject = kind == 34 || kind == 39 || kind == 48;
    const auto known = m_copies.find(reference.handle());
    AcDbObjectId id;
    if (needsObject)
        id = copyOf(reference.handle());
    else if (known != m_copies.end())
        id = known->second;
    text += HandleText(id.handle());
}

std::string ObjectCopier::nameOfCopy(const DxfItem& name) {
    const AcDbObjectId entry = m_source.tableNamedBy(name.code)->find(name.text);
    const Opened<AcDbSymbolTableRecord> copied(entry ? copyOf(entry.handle()) : AcDbObjectId());
    // The name may differ from the source's, as with an anonymous block. One that the source's
    // table lacks, or that can't be copied, stays as it was.
    return copied ? copied->name() : std::string(name.text);
}
