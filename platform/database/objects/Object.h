#pragma once

#include "platform/database/objects/Filer.h"
#include "platform/database/objects/ObjectId.h"
#include "platform/database/objects/ResultBuffer.h"
#include "platform/database/objects/RxClass.h"

#include <memory>
#include <utility>

// Anything that a drawing stores. An object is made outside any drawing and belongs to whoever made it;
// once it is added to a drawing, the drawing owns it and it is reached by its id, through Opened.
class AcDbObject {
public:
    AcDbObject();
    AcDbObject(const AcDbObject&) = delete;
    AcDbObject& operator=(const AcDbObject&) = delete;
    virtual ~AcDbObject();

    static const AcRxClass* desc();
    virtual const AcRxClass* isA() const;
    bool isKindOf(const AcRxClass* description) const { return isA()->isDerivedFrom(description); }

    // Null, 0 and null for an object outside any drawing.
    const AcDbObjectId& objectId() const { return m_id; }
    AcDbDatabase* database() const { return m_id.database(); }
    AcDbHandle handle() const { return m_handle; }
    // The dictionary, table or block that holds the object.
    const AcDbObjectId& ownerId() const { return m_owner; }

    bool isErased() const { return m_erased; }
    // An erased object doesn't open any more and isn't saved; erase(false) brings it back.
    ErrorStatus erase(bool erasing = true);

    // Every operation that changes the object calls this first: the drawing then counts as changed, the
    // change can be undone, and what shows the object is told when it is closed.
    void assertWriteEnabled();

    // Replaces the data of each application that the list names, and registers those names in the
    // drawing. An application name without items after it takes its data away.
    void setXData(const ResultBuffer& data);
    // The items of one application, its name first; of all applications for an empty name. Empty for none.
    ResultBuffer xData(std::string_view application = {}) const;

    // The object's record in a drawing file, each after that of the class above it. The DXF form is the one
    // that drawings are saved in.
    virtual ErrorStatus dwgInFields(AcDbDwgFiler& filer);
    virtual ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const;
    virtual ErrorStatus dxfInFields(AcDbDxfFiler& filer);
    virtual ErrorStatus dxfOutFields(AcDbDxfFiler& filer) const;
    // True for a class whose DXF groups don't hold all of its data: its binary record is then saved with
    // them.
    virtual bool needsBinaryRecord() const { return false; }
    // For undo, a copy of what the class itself holds. Null where the records above are quick enough to copy
    // by.
    virtual std::unique_ptr<AcDbObject> copyForUndo() const { return nullptr; }

    // Told to the object itself after it was erased or brought back.
    virtual void erased(bool /*erasing*/) {}

protected:
    // Takes one group of the object's record; false when the class doesn't know it. What nobody knows is
    // kept and written back.
    virtual bool takeItem(const DxfItem& item, AcDbDxfFiler& filer);

private:
    friend class AcDbDatabase;
    friend void acdbCloseObject(AcDbObject* object);
    friend class DrawingReader;
    friend class DrawingWriter;
    friend class DxfInFiler;
    friend class DxfOutFiler;
    friend class ObjectCopier;
    friend class UndoJournal;

    struct Extras;  // extended data and what only a file knows: most objects have none
    Extras& extras();

    // An object of a class that nobody knows keeps its record as it was read. It is a plain AcDbObject or
    // AcDbEntity.
    static std::unique_ptr<AcDbObject> makeUnknown(std::string_view dxfName, bool isEntity);
    bool isUnknown() const;
    std::string_view dxfName() const;

    AcDbObjectId m_id;
    AcDbObjectId m_owner;
    AcDbHandle m_handle = 0;
    std::unique_ptr<Extras> m_extras;
    std::uint32_t m_knownInStep = 0;  // see UndoJournal
    bool m_wasAddedInThatStep = false;
    bool m_erased = false;
    bool m_changed = false;
};

enum class OpenMode { Read, Write };

// The object of an id when it exists and isn't erased, else null. It may be open already, any number of
// times and for writing too: there is one thread. closeObject tells those who show it what was changed.
AcDbObject* acdbOpenObject(const AcDbObjectId& id, OpenMode mode);
void acdbCloseObject(AcDbObject* object);

// Opens an object for as long as it stands:
//
//     if (Opened<AcDbLine> line{id}) length += line->length();
//
// It is empty when the id doesn't open or names an object of another class.
template <typename T>
class Opened {
public:
    Opened() = default;
    explicit Opened(const AcDbObjectId& id, OpenMode mode = OpenMode::Read) {
        AcDbObject* object = acdbOpenObject(id, mode);
        if (object && object->isKindOf(T::desc()))
            m_object = static_cast<T*>(object);
        else if (object)
            acdbCloseObject(object);
    }
    Opened(Opened&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    Opened& operator=(Opened&& other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }
    ~Opened() { close(); }

    void close() {
        if (m_object) acdbCloseObject(std::exchange(m_object, nullptr));
    }

    explicit operator bool() const { return m_object != nullptr; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    T* get() const { return m_object; }

private:
    T* m_object = nullptr;
};
