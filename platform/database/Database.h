#pragma once

#include "platform/database/Undo.h"
#include "platform/database/dxf/FileRemainder.h"
#include "platform/database/objects/HandleIndex.h"
#include "platform/database/tables/Dictionary.h"
#include "platform/database/tables/SymbolTables.h"

#include <array>

// Hears what happens in one drawing. All calls come after the fact, but for databaseClosing.
class AcDbDatabaseReactor {
public:
    virtual ~AcDbDatabaseReactor() = default;
    virtual void objectAppended(const AcDbObjectId&) {}
    virtual void objectModified(const AcDbObjectId&) {}
    virtual void objectErased(const AcDbObjectId&, bool /*erased*/) {}
    virtual void databaseClosing(AcDbDatabase&) {}
};

// One drawing in memory: all its objects, and the tables and dictionaries through which they are found.
// Several can stand side by side; one of them may be the current one.
class AcDbDatabase {
public:
    // A new drawing: layer "0", the common linetypes, the styles "STANDARD", an empty model space.
    AcDbDatabase();
    ~AcDbDatabase();
    AcDbDatabase(const AcDbDatabase&) = delete;
    AcDbDatabase& operator=(const AcDbDatabase&) = delete;

    AcDbSymbolTable& layers() { return m_layers; }
    AcDbSymbolTable& linetypes() { return m_linetypes; }
    AcDbSymbolTable& textStyles() { return m_textStyles; }
    AcDbSymbolTable& dimStyles() { return m_dimStyles; }
    AcDbSymbolTable& regApps() { return m_regApps; }
    AcDbSymbolTable& blocks() { return m_blocks; }

    AcDbObjectId modelSpace() const { return m_modelSpace; }
    AcDbObjectId namedObjectsDictionary() const { return m_namedObjects; }
    AcDbObjectId tableStyleDictionary();

    // What new entities get that name nothing else.
    AcDbObjectId currentLayer() const { return m_currentLayer; }
    void setCurrentLayer(const AcDbObjectId& layer);
    AcDbObjectId byLayerLinetype() const { return m_byLayerLinetype; }
    AcDbObjectId currentDimStyle() const { return m_currentDimStyle; }

    // Null when no object of this drawing has the handle.
    AcDbObjectId getObjectId(AcDbHandle handle) const;

    // The entry of the same name in this drawing's table, for an entry of another drawing. What is missing
    // is copied.
    AcDbObjectId sameEntry(const AcDbObjectId& entry);

    // Registers an application name for extended data. Doing it again is harmless.
    void registerApplication(std::string_view name);

    // The stored box around model space, at first that of the entities read. Empty for an empty drawing.
    const AcDbExtents& extents() const { return m_extents; }
    void setExtents(const AcDbExtents& extents) { m_extents = extents; }
    // Measures the entities anew.
    void updateExtents();

    // Makes a block of that name from another drawing's model space, with all that it needs. The source
    // stays as it is. Null when the name is taken or can't be one.
    AcDbObjectId insertAsBlock(std::string_view name, AcDbDatabase& source);

    // Changed since it was made, read or saved.
    bool isModified() const { return m_modified; }
    void setModified(bool modified) { m_modified = modified; }

    UndoJournal& undoJournal() { return m_undo; }

    void addReactor(AcDbDatabaseReactor* reactor);
    void removeReactor(AcDbDatabaseReactor* reactor);

    // For the classes that hold objects. The drawing takes the object over and gives it an id and a handle
    // (the given one when it isn't 0 and still free).
    AcDbObjectId addObject(std::unique_ptr<AcDbObject> object, const AcDbObjectId& owner,
                           AcDbHandle handle = 0);

private:
    friend class AcRxClassDictionary;
    friend class AcDbDwgFiler;
    friend class DxfInFiler;
    friend class DxfOutFiler;
    friend class ObjectCopier;
    friend class AcDbObject;
    friend class AcDbObjectId;
    friend class AcDbPicturedEntity;
    friend class DrawingReader;
    friend class DrawingWriter;
    friend class UndoJournal;
    friend AcDbObject* acdbOpenObject(const AcDbObjectId& id, OpenMode mode);
    friend void acdbCloseObject(AcDbObject* object);

    struct Empty {};
    explicit AcDbDatabase(Empty);  // a drawing without anything, to be read into

    struct Slot {
        std::unique_ptr<AcDbObject> object;
        AcDbHandle handle = 0;
        std::uint32_t tenant = 0;
    };

    AcDbObjectId idAt(std::uint32_t slot) const { return {m_number, slot, m_slots[slot].tenant}; }
    // Null when the id's object has been freed.
    const Slot* slotOf(const AcDbObjectId& id) const;
    // Frees those of them that are erased entities; their slots serve again.
    void freeErased(const AcDbObjectIdArray& ids);

    // The id of a handle, also when its object isn't read yet or will never be.
    AcDbObjectId idOf(AcDbHandle handle);
    AcDbObjectId newId();
    AcDbObjectId addSlot(AcDbHandle handle);
    // False when the handle is taken.
    bool giveHandle(const AcDbObjectId& id, AcDbHandle handle);
    // While a file is read, objects without a handle wait until all handles of the file are known.
    void giveMissingHandles();
    // Also an erased one.
    AcDbObject* objectOf(const AcDbObjectId& id) const;
    std::array<AcDbSymbolTable*, 6> tables();
    // The table whose entries a group with that code names; null for codes that hold other things.
    AcDbSymbolTable* tableNamedBy(int code);
    // Adds what every drawing has and this one lacks.
    void complete();
    void completeLayers();
    void completeBlocks();
    AcDbObjectId dictionary(std::string_view key);
    AcDbObjectId addUnknown(AcDbDictionary& dictionary, std::string_view key, const std::string& record);

    // Gives every object of all open drawings the class that its record has now.
    static void reclassifyAll(const std::vector<std::unique_ptr<AcRxClass>>& removed);
    void reclassify(const std::vector<std::unique_ptr<AcRxClass>>& removed);
    bool replaceObject(const AcDbObjectId& id, bool isLosingClass);

    template <typename Tell>
    void tellReactors(Tell tell);
    void objectWasErased(const AcDbObject& object);
    void objectWasClosed(const AcDbObjectId& id);
    // Puts another state of an object in its place, and gives the present one.
    void swapState(std::unique_ptr<AcDbObject>& state);

    std::uint32_t m_number;
    std::vector<Slot> m_slots;
    std::vector<std::uint32_t> m_freeSlots;
    HandleIndex m_slotOfHandle;
    AcDbHandle m_nextHandle = 1;
    bool m_isReading = false;
    AcDbSymbolTable m_layers{*this, AcDbLayerTableRecord::desc()};
    AcDbSymbolTable m_linetypes{*this, AcDbLinetypeTableRecord::desc()};
    AcDbSymbolTable m_textStyles{*this, AcDbTextStyleTableRecord::desc()};
    AcDbSymbolTable m_dimStyles{*this, AcDbDimStyleTableRecord::desc()};
    AcDbSymbolTable m_regApps{*this, AcDbRegAppTableRecord::desc()};
    AcDbSymbolTable m_blocks{*this, AcDbBlockTableRecord::desc()};
    AcDbObjectId m_modelSpace;
    AcDbObjectId m_namedObjects;
    AcDbObjectId m_currentLayer;
    AcDbObjectId m_byLayerLinetype;
    AcDbObjectId m_currentTextStyle;
    AcDbObjectId m_currentDimStyle;
    AcDbExtents m_extents;
    FileRemainder m_remainder;
    UndoJournal m_undo{*this};
    std::vector<AcDbDatabaseReactor*> m_reactors;
    bool m_modified = false;
};

// The drawing that commands work on; null when none is open.
AcDbDatabase* GetCurrentDatabase();
void SetCurrentDatabase(AcDbDatabase* database);

// A module calls this when it changes data of its own. The host can't take that back, and a drawing that went
// back without it would lie: undo stops here.
void NoteModuleDataChanged();
