#pragma once

#include "model/objects/ObjectMap.h"

// What kind of object a record holds. Files and links in drawings store these numbers.
enum class ObjectType : std::uint32_t {
    HorizontalCurve = 2,
    Transition = 3,
    GradeBreak = 4,
    RelativePoint = 6,
    Cascade = 7,
    Alignment = 1000,
    Profile = 1100,
    ProfileElement = 1101,
    ProfileDefinition = 1102,
    Template = 1103,
    Description = 1104,
    BodyHatch = 1106,
    BodyLine = 1107,
    Workspace = 2000,
    Project = 2001,
    Folder = 2002,
    DesignObject = 2003,
    Widening = 10000,
    SignPost = 10100,
    CrossingOrRoadMark = 10101,
    Cant = 11000,
};

// The root of all that the workspace stores or that is referred to by id. A new object takes the next id of
// the current workspace and can be found under it until it is destroyed. Without a workspace, and while one
// is read, it gets none.
//
// A copy is another object: it has an id of its own, and assigning leaves id and flags as they are. So
// derived classes can be copied member by member.
class c_RuMnBaseObject {
public:
    explicit c_RuMnBaseObject(ObjectType type);
    virtual ~c_RuMnBaseObject();

    ObjectType GetTypeCode() const { return m_type; }
    c_RuMnBaseObjectId GetId() const { return m_id; }

    // Curve elements can be changed only between these two. Ending also clears the modified flag.
    bool BeginEdit();
    virtual bool EndEdit();
    bool IsInEdit() const { return m_flags & InEdit; }

    // Of a curve element: changed during this edit. Of a design object and what holds it: since the last
    // save.
    virtual void SetModified(bool modified);
    bool IsModified() const { return m_flags & Modified; }

    // An erased object was taken out of its container, and lives on for undo.
    bool SetErased();
    bool Unerase();
    bool IsErased() const { return m_flags & Erased; }

    // Makes sure that the object can be found in the current workspace. One that was made while a file was
    // read and has no record there gets its id now, once the reading is over.
    void RegisterInWorkspace();

    // Derived classes call these first. Load gives the object the id that is stored, except under an id
    // remap, where it keeps its own. The record of another kind of object fails.
    virtual bool Save(RecordWriter& out) const;
    virtual bool Load(RecordReader& in);

protected:
    c_RuMnBaseObject(const c_RuMnBaseObject& other) : c_RuMnBaseObject(other.m_type) {}
    c_RuMnBaseObject& operator=(const c_RuMnBaseObject&) { return *this; }

    // What follows the type code in the record.
    bool LoadIdAndFlags(RecordReader& in);

private:
    enum Flag : std::uint8_t { Erased = 0x01, InEdit = 0x04, Modified = 0x08, Registered = 0x10 };

    void SetFlag(Flag flag, bool set);
    void Unregister();

    ObjectType m_type;
    c_RuMnBaseObjectId m_id;
    std::uint8_t m_flags = 0;
    std::shared_ptr<ObjectMap> m_map;  // in which it is entered
};

// The object of the current workspace that has the id; null when there is none, or it is no T.
template <typename T = c_RuMnBaseObject>
T* FindObject(c_RuMnBaseObjectId id) {
    const auto& map = CurrentObjectMap();
    return map ? dynamic_cast<T*>(map->Find(id)) : nullptr;
}
