/*
 * Keeps a drawing's objects in slots and finds them by id or by handle. An id holds the drawing's
 * number, a slot and a tenant count: the number leads through a list shared by all drawings, and
 * the tenant tells whether the slot still serves the object the id was made for. A handle leads to
 * its slot through an index and may have one before its object is there. Objects enter through
 * addObject, stay in place when erased, and give up their slots in freeErased. Changes are passed
 * on to reactors, and additions and erasures also to the undo journal.
 */
#include "platform/database/Database.h"

#include "platform/database/ModuleData.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/database/objects/ObjectCopier.h"
#include "platform/database/objects/ObjectExtras.h"

#include <algorithm>
#include <set>

namespace {

// By their numbers; null for those that are closed. It is never destroyed: a drawing that is still open at
// the program's end may go after it.
std::vector<AcDbDatabase*>& Databases() {
    // Entry 0 is null from the start, so the first drawing gets the number 1 and an id with number
    // 0 belongs to no drawing.
    static auto* const databases = new std::vector<AcDbDatabase*>{nullptr};
    return *databases;
}

AcDbDatabase* currentDatabase = nullptr;
std::uint64_t moduleDataRevision = 0;

// With one entity farther out than this, a view of all of the drawing would show nothing.
bool IsWithinReach(const AcGeBoundBlock2d& box) {
    // A coordinate that is not a number fails these comparisons too, so such a box also counts as
    // out of reach.
    constexpr double Farthest = 1e15;
    return box.minPoint().x > -Farthest && box.minPoint().y > -Farthest && box.maxPoint().x < Farthest &&
           box.maxPoint().y < Farthest;
}

}  // namespace

AcDbDatabase* AcDbObjectId::database() const {
    return Databases()[m_database];
}

AcDbHandle AcDbObjectId::handle() const {
    const AcDbDatabase* const drawing = database();
    const AcDbDatabase::Slot* const slot = drawing ? drawing->slotOf(*this) : nullptr;
    return slot ? slot->handle : 0;
}

// Null alike for a closed drawing, a freed slot, a slot whose object isn't there yet and an erased
// object.
AcDbObject* acdbOpenObject(const AcDbObjectId& id, OpenMode) {
    const AcDbDatabase* const drawing = id.database();
    AcDbObject* const object = drawing ? drawing->objectOf(id) : nullptr;
    return object && !object->isErased() ? object : nullptr;
}

void acdbCloseObject(AcDbObject* object) {
    if (!object->m_changed) return;
    // Cleared before the reactors are told, so that one which opens and closes the same object
    // without changing it doesn't set off another round.
    object->m_changed = false;
    if (AcDbDatabase* const drawing = object->database()) drawing->objectWasClosed(object->objectId());
}

AcDbDatabase* GetCurrentDatabase() {
    return currentDatabase;
}

void SetCurrentDatabase(AcDbDatabase* database) {
    currentDatabase = database;
}

void NoteModuleDataChanged() {
    // The revision grows even when no drawing is open; only the stop of undo needs a current one.
    ++moduleDataRevision;
    if (currentDatabase) currentDatabase->undoJournal().stopHere();
}

std::uint64_t GetModuleDataRevision() {
    return moduleDataRevision;
}

// The size of the list before the push is the index this drawing gets. Entries are never removed,
// so a number is not given out twice and an old id can't lead into a newer drawing.
AcDbDatabase::AcDbDatabase(Empty) : m_number(static_cast<std::uint32_t>(Databases().size())) {
    Databases().push_back(this);
}

// Reactors are told first, while everything can still be found. The members are destroyed after
// this body, so by then ids of this drawing already lead to no drawing.
AcDbDatabase::~AcDbDatabase() {
    tellReactors([this](AcDbDatabaseReactor& reactor) { reactor.databaseClosing(*this); });
    if (currentDatabase == this) currentDatabase = nullptr;
    Databases()[m_number] = nullptr;
}

void AcDbDatabase::reclassifyAll(const std::vector<std::unique_ptr<AcRxClass>>& removed) {
    // Goes over a copy, so that the loop stays valid if the list grows meanwhile.
    for (AcDbDatabase* const drawing : std::vector(Databases()))
        if (drawing) drawing->reclassify(removed);
}

AcDbObjectId AcDbDatabase::tableStyleDictionary() {
    return dictionary("ACAD_TABLESTYLE");
}

AcDbObjectId AcDbDatabase::dictionary(std::string_view key) {
    return FindOrAddObject<AcDbDictionary>(m_namedObjects, key);
}

void AcDbDatabase::setCurrentLayer(const AcDbObjectId& layer) {
    m_currentLayer = layer;
    m_modified = true;
}

AcDbObjectId AcDbDatabase::getObjectId(AcDbHandle handle) const {
    const std::uint32_t slot = m_slotOfHandle.at(handle);
    // A handle that was only referred to has a slot but no object, and counts as not found here,
    // unlike in idOf.
    return slot != HandleIndex::None && m_slots[slot].object ? idAt(slot) : AcDbObjectId();
}

AcDbObjectId AcDbDatabase::idOf(AcDbHandle handle) {
    if (handle == 0 || handle > HighestHandle) return {};
    const std::uint32_t slot = m_slotOfHandle.at(handle);
    // Makes the slot ahead of its object, so that a reference read early and the object added
    // later under that handle get the same id.
    return slot == HandleIndex::None ? addSlot(handle) : idAt(slot);
}

AcDbObjectId AcDbDatabase::newId() {
    // While a file is read, the next number could still turn up in it as another object's handle,
    // so the slot stays without one until giveMissingHandles.
    return addSlot(m_isReading ? 0 : m_nextHandle);
}

AcDbObjectId AcDbDatabase::addSlot(AcDbHandle handle) {
    // With no free slot, a new one is put on the free list first, and both cases go on the same
    // way. The id is made with the slot's present tenant.
    if (m_freeSlots.empty()) {
        m_freeSlots.push_back(static_cast<std::uint32_t>(m_slots.size()));
        m_slots.emplace_back();
    }
    const AcDbObjectId id = idAt(m_freeSlots.back());
    m_freeSlots.pop_back();
    if (handle) giveHandle(id, handle);
    return id;
}

bool AcDbDatabase::giveHandle(const AcDbObjectId& id, AcDbHandle handle) {
    if (handle == 0 || m_slotOfHandle.at(handle) != HandleIndex::None) return false;
    Slot& slot = m_slots[id.m_slot];
    // The slot, its object and the index all hold the handle and have to change together.
    slot.handle = handle;
    if (slot.object) slot.object->m_handle = handle;
    m_slotOfHandle.put(handle, id.m_slot);
    // Keeps the next handle above all given ones: if it is 10, handle 25 moves it to 26 and handle
    // 7 leaves it at 10.
    m_nextHandle = std::max(m_nextHandle, handle + 1);
    return true;
}

void AcDbDatabase::giveMissingHandles() {
    m_isReading = false;
    // The next handle lies above all handles read, so it is free, and giveHandle moves it on each
    // time.
    for (std::uint32_t slot = 0; slot < m_slots.size(); ++slot)
        if (!m_slots[slot].handle) giveHandle(idAt(slot), m_nextHandle);
}

void AcDbDatabase::registerApplication(std::string_view name) {
    if (m_regApps.has(name)) return;
    auto application = std::make_unique<AcDbRegAppTableRecord>();
    application->setName(name);
    m_regApps.add(std::move(application));
}

void AcDbDatabase::updateExtents() {
    const BlockBudget budget(this);
    m_extents = {};
    const Opened<AcDbBlockTableRecord> space(m_modelSpace);
    for (const AcDbObjectId& id : space->entities()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        const auto extents = entity->geometricExtents();
        // Entities without extents or out of reach are passed over, so the box need not hold
        // everything in the drawing.
        if (extents && IsWithinReach(extents->plan())) m_extents.add(*extents);
    }
}

void AcDbDatabase::addReactor(AcDbDatabaseReactor* reactor) {
    m_reactors.push_back(reactor);
}

void AcDbDatabase::removeReactor(AcDbDatabaseReactor* reactor) {
    std::erase(m_reactors, reactor);
}

// A reactor may take itself or another out while it is told.
template <typename Tell>
void AcDbDatabase::tellReactors(Tell tell) {
    // The copy keeps the loop valid while the list changes, and the search in the real list passes
    // over a reactor taken out before its turn. One added meanwhile hears only of the next event.
    for (AcDbDatabaseReactor* const reactor : std::vector(m_reactors))
        if (std::find(m_reactors.begin(), m_reactors.end(), reactor) != m_reactors.end()) tell(*reactor);
}

AcDbObjectId AcDbDatabase::addObject(std::unique_ptr<AcDbObject> object, const AcDbObjectId& owner,
                                     AcDbHandle handle) {
    // A handle whose slot already holds an object, even an erased one, is taken, and the new
    // object gets a fresh id. A slot that was only reserved for the handle is filled instead.
    AcDbObjectId id = getObjectId(handle) ? AcDbObjectId() : idOf(handle);
    if (!id) id = newId();
    AcDbObject& added = *object;
    added.m_id = id;
    added.m_handle = id.handle();
    added.m_owner = owner;
    // Setting up the object before it was added is no modification, so its first close reports
    // nothing by itself.
    added.m_changed = false;
    m_slots[id.m_slot].object = std::move(object);
    m_modified = true;
    m_undo.wasAdded(added);
    if (added.m_extras)
        for (const std::string_view name : added.m_extras->xdata.Applications()) registerApplication(name);
    // Told last, when the object can be opened by its id and its applications are registered.
    tellReactors([&](AcDbDatabaseReactor& reactor) { reactor.objectAppended(id); });
    return id;
}

void AcDbDatabase::objectWasErased(const AcDbObject& object) {
    m_modified = true;
    m_undo.wasErasedOrBack(object);
    tellReactors(
        [&](AcDbDatabaseReactor& reactor) { reactor.objectErased(object.objectId(), object.isErased()); });
}

void AcDbDatabase::objectWasClosed(const AcDbObjectId& id) {
    tellReactors([&](AcDbDatabaseReactor& reactor) { reactor.objectModified(id); });
}

void AcDbDatabase::swapState(std::unique_ptr<AcDbObject>& state) {
    const AcDbObjectId id = state->m_id;
    std::swap(m_slots[id.m_slot].object, state);
    // The incoming state takes the erased flag of the one it replaces: the swap changes what the
    // object holds, not whether it is erased.
    objectOf(id)->m_erased = state->m_erased;
    state->erased(true);  // whoever has a picture in the drawing lets go of it
    m_modified = true;
    objectWasClosed(id);
}

AcDbObjectId AcDbDatabase::sameEntry(const AcDbObjectId& entry) {
    AcDbDatabase* const source = entry.database();
    return !source || source == this ? entry : ObjectCopier(*source, *this).copyOf(entry.handle());
}

AcDbObjectId AcDbDatabase::insertAsBlock(std::string_view name, AcDbDatabase& source) {
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName(name);
    // The block has to be in the table before anything is copied, because its id is the owner of
    // the copies. A null id ends it there.
    const AcDbObjectId id = m_blocks.add(std::move(record));
    if (id) ObjectCopier(source, *this).copyContents(source.modelSpace(), id);
    return id;
}

AcDbObject* AcDbDatabase::objectOf(const AcDbObjectId& id) const {
    const Slot* const slot = slotOf(id);
    return slot ? slot->object.get() : nullptr;
}

const AcDbDatabase::Slot* AcDbDatabase::slotOf(const AcDbObjectId& id) const {
    // The drawing's number is compared first, as a slot number of another drawing means nothing
    // here and may lie beyond the end. If slot 5 is freed under tenant 0, it goes on as tenant 1,
    // and the old id finds nothing.
    return id.m_database == m_number && m_slots[id.m_slot].tenant == id.m_tenant ? &m_slots[id.m_slot]
                                                                                 : nullptr;
}

void AcDbDatabase::freeErased(const AcDbObjectIdArray& ids) {
    std::set<AcDbObjectId> owners;
    std::vector<bool> isFreed(m_slots.size());
    for (const AcDbObjectId& id : ids) {
        const AcDbObject* const object = objectOf(id);
        // An id that comes twice finds no object the second time, so its slot can't get on the
        // free list twice.
        if (!object || !object->isErased() || !object->isKindOf(AcDbEntity::desc())) continue;
        // It may own objects, which only it tells to be gone.
        if (object->m_extras && !object->m_extras->kept().ownership.empty()) continue;
        // The owner and the handle are read before the slot is overwritten, which destroys the
        // object.
        owners.insert(object->ownerId());
        Slot& slot = m_slots[id.m_slot];
        m_slotOfHandle.remove(slot.handle);
        slot = {nullptr, 0, slot.tenant + 1};
        m_freeSlots.push_back(id.m_slot);
        isFreed[id.m_slot] = true;
    }
    // Each block is swept once for all its freed entities. Comparing slots alone is enough, since
    // none of them has been given out again yet.
    for (const AcDbObjectId& owner : owners)
        if (const Opened<AcDbBlockTableRecord> block{owner})
            std::erase_if(block->m_entities, [&](const AcDbObjectId& id) { return isFreed[id.m_slot]; });
}

std::array<AcDbSymbolTable*, 6> AcDbDatabase::tables() {
    return {&m_linetypes, &m_layers, &m_textStyles, &m_regApps, &m_dimStyles, &m_blocks};
}

// Five of the six tables can be named this way; that of the registered applications has no code
// here.
AcDbSymbolTable* AcDbDatabase::tableNamedBy(int code) {
    switch (code) {
        case 2:
            return &m_blocks;
        case 3:
            return &m_dimStyles;
        case 6:
            return &m_linetypes;
        case 7:
            return &m_textStyles;
        case 8:
            return &m_layers;
    }
    return nullptr;
}
