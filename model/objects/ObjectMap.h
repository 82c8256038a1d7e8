#pragma once

#include "model/objects/ObjectId.h"

#include <memory>
#include <unordered_map>

class c_RuMnBaseObject;

// The ids of one workspace: issues them, and finds the object of each. It owns no object. Objects share it
// with their workspace, so that each leaves the map that it entered, whichever is current by then: a file can
// be read beside the open workspace.
class ObjectMap {
public:
    c_RuMnBaseObjectId NewObjectId();

    // The last id that was issued or met in a file; 1 at first. It never goes down.
    c_RuMnBaseObjectId GetLastId() const { return m_lastId; }
    void RaiseLastId(c_RuMnBaseObjectId id);

    // Null when no object has the id.
    c_RuMnBaseObject* Find(c_RuMnBaseObjectId id) const;

    // While a file is read, new objects get no id: theirs stand in the file.
    bool IsLoading() const { return m_loading; }
    void SetLoading(bool loading) { m_loading = loading; }

private:
    friend class c_RuMnBaseObject;

    std::unordered_map<c_RuMnBaseObjectId, c_RuMnBaseObject*> m_objects;
    c_RuMnBaseObjectId m_lastId{1};
    bool m_loading = false;
};

// The map of the current workspace; null without one.
const std::shared_ptr<ObjectMap>& CurrentObjectMap();

// Objects that are made while it stands get no id: copies that nothing refers to, made by the million, would
// use the ids up.
class WithoutIds {
public:
    WithoutIds();
    ~WithoutIds();
    WithoutIds(const WithoutIds&) = delete;
    WithoutIds& operator=(const WithoutIds&) = delete;

private:
    ObjectMap* m_map;
    bool m_wasLoading;
};

// Gives back the map that was current.
std::shared_ptr<ObjectMap> SetCurrentObjectMap(std::shared_ptr<ObjectMap> map);
