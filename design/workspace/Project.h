#pragma once

#include "design/workspace/Folder.h"

// A tree of folders with design objects. Drawings know it by its GUID text, so it can be renamed.
class c_RuMnDesignProject : public c_RuMnBaseObject, public c_DbListElement<c_RuMnDesignProject> {
public:
    explicit c_RuMnDesignProject(std::string_view name = {});

    const std::string& GetName() const { return m_name; }
    void SetName(std::string_view name);

    // Empty until NewGuid; then 32 hexadecimal digits and a "0".
    const std::string& GetGuid() const { return m_guid; }
    void NewGuid();

    c_RuMnFolderOfObjects& GetRootFolder() { return m_root; }
    const c_RuMnFolderOfObjects& GetRootFolder() const { return m_root; }
    c_RuMnFolderOfObjects* AddFolder(std::string_view name) { return m_root.AddSubFolder(name); }
    // To the end of the folder. False unless both belong to this project.
    bool MoveObjectToFolder(c_RuMnDesignObject* object, c_RuMnFolderOfObjects* folder);

    // A number for a new description in a cross section; none is given twice.
    std::uint32_t NewDescriptionValueId();

    // A set flag passes on to the current workspace.
    void SetModified(bool modified) override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    std::string m_name;
    std::string m_guid;
    c_RuMnFolderOfObjects m_root;
    std::uint32_t m_nextDescriptionValueId = 20000;
};
