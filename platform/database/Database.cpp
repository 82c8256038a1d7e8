#include "platform/database/Database.h"

#include <algorithm>

namespace {

// So many handles are never given out; a file that claims one is damaged.
constexpr AcDbHandle LastHandle = AcDbHandle(1) << 62;

// By their numbers; null for those that are closed.
std::vector<AcDbDatabase*>& Databases() {
    static std::vector<AcDbDatabase*> databases{nullptr};
    return databases;
}

AcDbDatabase* currentDatabase = nullptr;

}  // namespace

AcDbDatabase* AcDbObjectId::database() const {
    return Databases()[m_database];
}

AcDbHandle AcDbObjectId::handle() const {
    const AcDbDatabase* const drawing = database();
    return drawing ? drawing->m_slots[m_slot].handle : 0;
}

AcDbObject* acdbOpenObject(const AcDbObjectId& id, OpenMode) {
    const AcDbDatabase* const drawing = id.database();
    AcDbObject* const object = drawing ? drawing->m_slots[id.m_slot].object.get() : nullptr;
    return object && !object->isErased() ? object : nullptr;
}

void acdbCloseObject(AcDbObject* object) {
    if (!object->m_changed) return;
    object->m_changed = false;
    if (AcDbDatabase* const drawing = object->database()) drawing->objectWasClosed(object->objectId());
}

AcDbDatabase* GetCurrentDatabase() {
    return currentDatabase;
}

void SetCurrentDatabase(AcDbDatabase* database) {
    currentDatabase = database;
}

AcDbDatabase::AcDbDatabase(Empty) : m_number(static_cast<std::uint32_t>(Databases().size())) {
    Databases().push_back(this);
}

AcDbDatabase::~AcDbDatabase() {
    tellReactors([this](AcDbDatabaseReactor& reactor) { reactor.databaseClosing(*this); });
    if (currentDatabase == this) currentDatabase = nullptr;
    Databases()[m_number] = nullptr;
}

AcDbObjectId AcDbDatabase::tableStyleDictionary() {
    const Opened<AcDbDictionary> root(m_namedObjects);
    constexpr std::string_view key = "ACAD_TABLESTYLE";
    if (const AcDbObjectId found = root->getAt(key)) return found;
    std::unique_ptr<AcDbObject> dictionary = std::make_unique<AcDbDictionary>();
    return root->setAt(key, dictionary);
}

void AcDbDatabase::setCurrentLayer(const AcDbObjectId& layer) {
    m_currentLayer = layer;
    m_modified = true;
}

AcDbObjectId AcDbDatabase::getObjectId(AcDbHandle handle) const {
    const std::uint32_t slot = m_slotOfHandle.at(handle);
    return slot != HandleIndex::None && m_slots[slot].object ? AcDbObjectId(m_number, slot) : AcDbObjectId();
}

AcDbObjectId AcDbDatabase::idOf(AcDbHandle handle) {
    if (handle == 0 || handle > LastHandle) return {};
    std::uint32_t slot = m_slotOfHandle.at(handle);
    if (slot == HandleIndex::None) {
        slot = static_cast<std::uint32_t>(m_slots.size());
        m_slots.push_back({nullptr, handle});
        m_slotOfHandle.put(handle, slot);
        m_nextHandle = std::max(m_nextHandle, handle + 1);
    }
    return AcDbObjectId(m_number, slot);
}

void AcDbDatabase::registerApplication(std::string_view name) {
    if (m_regApps.has(name)) return;
    auto application = std::make_unique<AcDbRegAppTableRecord>();
    application->setName(name);
    m_regApps.add(std::move(application));
}

void AcDbDatabase::updateExtents() {
    m_extents = {};
    const Opened<AcDbBlockTableRecord> space(m_modelSpace);
    for (const AcDbObjectId& id : space->entities()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity) continue;
        if (const auto extents = entity->geometricExtents()) m_extents.add(*extents);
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
    for (AcDbDatabaseReactor* const reactor : std::vector(m_reactors))
        if (std::find(m_reactors.begin(), m_reactors.end(), reactor) != m_reactors.end()) tell(*reactor);
}

AcDbObjectId AcDbDatabase::addObject(std::unique_ptr<AcDbObject> object, const AcDbObjectId& owner,
                                     AcDbHandle handle) {
    AcDbObjectId id = getObjectId(handle) ? AcDbObjectId() : idOf(handle);
    if (!id) id = newId();
    AcDbObject& added = *object;
    added.m_id = id;
    added.m_handle = id.handle();
    added.m_owner = owner;
    added.m_changed = false;
    m_slots[id.m_slot].object = std::move(object);
    m_modified = true;
    for (const ResultItem& item : added.xData())
        if (item.code == 1001) registerApplication(item.text());
    tellReactors([&](AcDbDatabaseReactor& reactor) { reactor.objectAppended(id); });
    return id;
}

void AcDbDatabase::objectWasErased(const AcDbObjectId& id, bool erased) {
    m_modified = true;
    tellReactors([&](AcDbDatabaseReactor& reactor) { reactor.objectErased(id, erased); });
}

void AcDbDatabase::objectWasClosed(const AcDbObjectId& id) {
    tellReactors([&](AcDbDatabaseReactor& reactor) { reactor.objectModified(id); });
}

AcDbObjectId AcDbDatabase::sameEntry(const AcDbObjectId& entry) {
    if (entry.database() == this) return entry;
    const Opened<AcDbSymbolTableRecord> foreign(entry);
    if (!foreign) return {};
    for (AcDbSymbolTable* const table :
         {&m_linetypes, &m_layers, &m_textStyles, &m_regApps, &m_dimStyles, &m_blocks}) {
        const AcDbObjectIdArray known = table->ids();
        if (known.empty() || Opened<AcDbObject>(known.front())->isA() != foreign->isA()) continue;
        if (const AcDbObjectId found = table->find(foreign->name())) return found;
        std::unique_ptr<AcDbSymbolTableRecord> copy(
            static_cast<AcDbSymbolTableRecord*>(foreign->isA()->create().release()));
        copy->setName(foreign->name());
        return table->add(std::move(copy));
    }
    return {};
}
