#pragma once

#include "terrain/BreakLine.h"
#include "terrain/TerrainDatabase.h"

// The surfaces that a project has beside its database, as its file sees them. Their list stands above the
// project and registers here while it exists.
class ProjectSurfaces {
public:
    virtual ~ProjectSurfaces() = default;
    virtual bool Write(RecordWriter& out) const = 0;
    // Replaces the surfaces. False when the record can't be read; some may then be listed.
    virtual bool Read(RecordReader& in) = 0;
};
void SetProjectSurfaces(ProjectSurfaces* surfaces);

// What stands in front of a project in its file.
struct ProjectFileHeader {
    std::int32_t wordA = 1;
    std::int32_t wordB = 0;
    std::int32_t version = 1;
};

// The terrain application: the open terrain project.
class c_ZeminApp {
public:
    // Reading a project and starting a new one replace the database: keep no pointer into it across them.
    c_RuTrDatabase& GetDatabase() { return *m_project.database; }
    std::vector<c_RuTrNamed3dBreakLine>& GetBreakLines() { return m_project.breakLines; }
    void ClearBreakLines() { m_project.breakLines.clear(); }

    // The project in a file of its own. What fails is told to the user. A save first writes the new file,
    // then makes the old one a backup beside it; until then the old one stays as it was. Reading replaces the
    // open project when the file is read whole, and otherwise leaves it.
    bool WriteProjectFile(std::string_view path) const;
    bool ReadProjectFile(std::string_view path);
    // False when it is no terrain file.
    static bool PeekProjectFileHeader(std::string_view path, ProjectFileHeader& header);

    // The project as part of another record, as workspace files hold it. Nothing is told to the user; a
    // record that can't be read leaves the open project as it was.
    bool WriteBody(RecordWriter& out) const;
    bool ReadBody(RecordReader& in);
    // The terrain in workspace files before version 53.
    bool ReadFromOldWorkspace(RecordReader& in, int workspaceVersion);

private:
    struct Project {
        std::string sourceName;  // the text file from which points were last read
        std::unique_ptr<c_RuTrDatabase> database = std::make_unique<c_RuTrDatabase>();  // never null
        std::vector<c_RuTrNamed3dBreakLine> breakLines;
    };

    Project m_project;
};

// Made when it is first asked for; never null.
c_ZeminApp* GetZeminApp();
