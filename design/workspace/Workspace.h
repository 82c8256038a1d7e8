#pragma once

#include "design/workspace/Project.h"

// The root of the design model: the projects that stand in one file, together with the terrain. There is one
// at a time, which the functions below make and replace. Its objects are found by FindObject.
class c_RuMnDesignWorkspace : public c_RuMnBaseObject {
public:
    c_RuMnDesignWorkspace();
    ~c_RuMnDesignWorkspace() override;

    // The host's undo stops at a change.
    void SetModified(bool modified) override;

    const std::string& GetName() const { return m_name; }
    // The file that Save writes; empty while there is none.
    const std::string& GetPath() const { return m_path; }
    // The file's name, with a star while there are changes that aren't saved.
    std::string GetTitle() const;

    const c_DbList<c_RuMnDesignProject>& GetProjects() const { return m_projects; }
    c_RuMnDesignProject* AddProject(std::unique_ptr<c_RuMnDesignProject> project);

    // Project by project, in the order of each root folder's GetAllObjects.
    std::vector<c_RuMnDesignObject*> GetAllObjects() const;
    // The object's place among them, from 1; 0 when it isn't one of them.
    int GetObjectOrdinal(const c_RuMnDesignObject* object) const;
    // Gives each new object a place for its longitudinal profile, which it keeps wherever it is moved: its
    // ordinal, or where another has that, one above all.
    void PlaceProfiles();

    c_RuMnBaseObjectId NewObjectId() { return m_ids->NewObjectId(); }

    // Whether dropping the workspace would lose something. It doesn't rely on the modified flag alone, but
    // compares all that the user has made in its projects with what was last saved or read, so that no change
    // escapes it. The terrain counts its own.
    bool HasUnsavedChanges() const;
    // Offers to save them. False when the user wants to keep the workspace open, and when saving fails.
    bool MayDrop();

    // The save commands. They ask for a file where they need one and say what fails.
    bool Save();
    bool SaveAs();

    // Writes a new file, then makes the old one a backup beside it; until then the old one stays as it was.
    // What fails is told to the user. Afterwards nothing counts as modified.
    bool SaveToFile(std::string_view path);

    // The record ends with the terrain. Load is for a new workspace that is the current one; it replaces the
    // terrain only when all else has been read.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

private:
    friend void DeleteCurrentWorkspace();
    friend bool CreateNewWorkspace();
    friend bool OpenWorkspace(std::string_view path);

    static std::unique_ptr<c_RuMnDesignWorkspace> MakeCurrent(
        std::unique_ptr<c_RuMnDesignWorkspace> workspace);

    bool MayDrop(std::string_view question);
    bool LoadFromFile(std::string_view path);
    bool LoadHead(RecordReader& in);
    bool LoadProjects(RecordReader& in);
    bool SaveProjects(RecordWriter& out) const;
    bool WriteFile(std::string_view path) const;
    bool SaveAndRemember(const std::string& path);
    std::vector<c_RuMnBaseObject*> ClearModifiedFlags();
    bool IsMarkedChanged() const;
    std::size_t Fingerprint() const;
    void MarkSaved();

    std::string m_name = "NoName";
    std::string m_path;
    std::shared_ptr<ObjectMap> m_ids = std::make_shared<ObjectMap>();
    c_DbList<c_RuMnDesignProject> m_projects;
    std::size_t m_savedFingerprint = 0;
    std::uint64_t m_savedTerrain = 0;  // its count of changes then
};

// Null before the first one is made, and after DeleteCurrentWorkspace.
c_RuMnDesignWorkspace* GetCurrentWorkspace();

// These offer to save the current workspace, and replace it and the terrain. False means that both are still
// what they were; the user has been told why, or has given up.
bool CreateNewWorkspace();
// Without a path the user chooses the file.
bool OpenWorkspace(std::string_view path = {});

// Without a question. The terrain stays.
void DeleteCurrentWorkspace();
