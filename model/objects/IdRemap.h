#pragma once

#include "model/objects/ObjectRef.h"

#include <unordered_set>

// Stands while records are read into a workspace in which their ids may be taken: a pasted object, a profile
// from a file, a copy through memory. The objects that are read keep the fresh ids they were made with, and
// Apply makes the references among them follow. References to other objects stay as they are, unless the
// records come from another workspace. They are of the current version.
//
//     ObjectIdRemap remap;
//     auto object = std::make_unique<...>();
//     if (!object->Load(in)) return nullptr;
//     remap.Apply();
//
// A remap within another one is a remap of its own.
class ObjectIdRemap {
public:
    ObjectIdRemap();
    ~ObjectIdRemap();
    ObjectIdRemap(const ObjectIdRemap&) = delete;
    ObjectIdRemap& operator=(const ObjectIdRemap&) = delete;

    void Apply(bool isFromHere = true);

    // Null when there is none.
    static ObjectIdRemap* Active();

private:
    friend class c_RuMnObjectRef;
    friend void AddObjectIdPair(c_RuMnBaseObjectId stored, c_RuMnBaseObjectId now);

    void ForgetQueue();

    ObjectIdRemap* m_outer;
    LoadingScope m_loading;
    std::unordered_map<c_RuMnBaseObjectId, c_RuMnBaseObjectId> m_newIds;
    std::unordered_set<c_RuMnObjectRef*> m_queue;
};

bool IsObjectIdRemapActive();

// Tells the active remap which object stands for a stored id.
void AddObjectIdPair(c_RuMnBaseObjectId stored, c_RuMnBaseObjectId now);
