#pragma once

#include "model/objects/BaseObject.h"

#include <vector>

class ObjectIdRemap;

// Refers to an object of the current workspace by its id. It is looked up at each use, so a reference to an
// object that is gone gives null. A value: one that waits for an id remap may be copied, moved and destroyed,
// and its copies are renumbered with it.
class c_RuMnObjectRef {
public:
    c_RuMnObjectRef() = default;
    explicit c_RuMnObjectRef(c_RuMnBaseObjectId id) : m_id(id) {}
    explicit c_RuMnObjectRef(const c_RuMnBaseObject* object) { SetObject(object); }
    c_RuMnObjectRef(const c_RuMnObjectRef& other) { *this = other; }
    c_RuMnObjectRef& operator=(const c_RuMnObjectRef& other) {
        m_id = other.m_id;
        if (s_waiting > 0) WaitFor(other.FindRemap());
        return *this;
    }
    ~c_RuMnObjectRef() {
        if (s_waiting > 0) WaitFor(nullptr);
    }

    void SetObject(const c_RuMnBaseObject* object);
    c_RuMnBaseObjectId GetId() const { return m_id; }
    bool IsSameId(const c_RuMnObjectRef& other) const { return m_id == other.m_id; }
    bool operator==(const c_RuMnObjectRef& other) const { return IsSameId(other); }

    // Null also when the object is no T.
    template <typename T = c_RuMnBaseObject>
    T* GetObjectPtr() const {
        return FindObject<T>(m_id);
    }

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in, bool queueForRemap = true);

private:
    friend class ObjectIdRemap;

    // The remap in whose queue it stands. Sections hold references by the million, and hardly any ever waits,
    // so that none of them knows.
    ObjectIdRemap* FindRemap() const;
    // Null for none.
    void WaitFor(ObjectIdRemap* remap);

    inline static std::size_t s_waiting = 0;  // in all queues

    c_RuMnBaseObjectId m_id;
};

class c_RuMnObjectsRefList : public std::vector<c_RuMnObjectRef> {
public:
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};
