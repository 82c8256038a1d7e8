#pragma once

#include "design/objects/DesignObject.h"

// Owns design objects and further folders. What changes it marks the workspace modified.
class c_RuMnFolderOfObjects : public c_RuMnBaseObject, public c_DbListElement<c_RuMnFolderOfObjects> {
public:
    // Readers limit how deep records nest; this leaves room for what the objects in the deepest folder hold.
    static constexpr int MaxDepth = 32;

    // The parent is a project, a folder, a design object (a road keeps its drains in folders), or null.
    explicit c_RuMnFolderOfObjects(c_RuMnBaseObject* parent, std::string_view name = {});

    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name);

    // Null when the parent is no folder.
    c_RuMnFolderOfObjects* GetParentFolder() const;
    bool IsRootFolder() const { return !GetParentFolder(); }
    // Null for a folder that stands in none.
    c_RuMnDesignProject* GetProject() const;

    const c_DbList<c_RuMnDesignObject>& GetObjects() const { return m_objects; }
    const c_DbList<c_RuMnFolderOfObjects>& GetSubFolders() const { return m_subFolders; }
    // Its own objects, then those of each sub-folder in the same way.
    std::vector<c_RuMnDesignObject*> GetAllObjects() const;

    // These append, and give what they appended.
    template <typename T>
    T* AddObject(std::unique_ptr<T> object) {
        return static_cast<T*>(Append(std::move(object)));
    }
    // Null in a folder that lies MaxDepth below its root.
    c_RuMnFolderOfObjects* AddSubFolder(std::string_view name);

    // These hand over what they take out, so that dropping the result deletes it. Null when it isn't here.
    std::unique_ptr<c_RuMnDesignObject> RemoveObject(const c_RuMnDesignObject* object);
    std::unique_ptr<c_RuMnFolderOfObjects> RemoveSubFolder(const c_RuMnFolderOfObjects* folder);

    // Load is for an empty folder. An object of a kind that nobody has registered fails the record.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    c_RuMnDesignObject* Append(std::unique_ptr<c_RuMnDesignObject> object);
    int GetDepth() const;
    void MarkChanged();
    bool LoadSubFolders(RecordReader& in);
    bool LoadObjects(RecordReader& in);

    c_RuMnBaseObject* m_parent;
    std::string m_name;
    c_DbList<c_RuMnDesignObject> m_objects;
    c_DbList<c_RuMnFolderOfObjects> m_subFolders;
};
