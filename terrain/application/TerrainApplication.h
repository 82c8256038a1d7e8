#pragma once

#include "terrain/model/BreakLine.h"
#include "terrain/model/TerrainDatabase.h"

#include <functional>

class c_PolyLine2d;

// The surfaces that a project has beside its database, as its file sees them. Their list stands above the
// project and registers here while it exists.
class ProjectSurfaces {
public:
    virtual ~ProjectSurfaces() = default;
    virtual bool Write(RecordWriter& out) const = 0;
    // Replaces the surfaces, with which a file ends. False when they can't be read, or anything stands behind
    // them; they then stay.
    virtual bool Read(RecordReader& in) = 0;
};
void SetProjectSurfaces(ProjectSurfaces* surfaces);

// Who shows the project hears here that another one has taken its place.
void SetProjectListener(std::function<void()> replaced);
// Who draws what follows from an edit hears here that a palette has made one. Of commands the host tells.
void SetPaletteListener(std::function<void()> done);
void TellPaletteListener();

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

    // Whether there is something to save. Whoever changes the terrain sets it: nothing else keeps the user's
    // work from being dropped without a question.
    bool IsModified() const { return m_modified; }
    void SetModified(bool modified);
    // Grows with each change. The terrain is saved in two kinds of files, and being saved in one of them
    // doesn't tell whether the other is up to date.
    std::uint64_t GetChangeCount() const { return m_changeCount; }

    // The project commands. They ask the user what they need to know and say what fails; false means that the
    // open project is still the same.
    //
    // The points that design objects list go along into the other project, as their own: what the user has
    // measured or typed in their ground stays, and the rest is sampled anew.
    //
    // An empty project without a file, with up to two surfaces that the language library names. Drops the
    // open one: callers ask MayDropProject first. The surfaces beside the database stay.
    void NewProject(bool withFirstSurface, bool withSecondSurface);
    // Without a path the user chooses the file.
    bool OpenProject(std::string_view path = {});
    bool SaveProject();
    bool SaveProjectAs();
    // Offers to save what was changed, or asks before a terrain goes that only the workspace holds. False
    // when the user wants to keep the project open, and when saving fails.
    bool MayDropProject();
    // The file that SaveProject writes; empty while the project has none.
    const std::string& GetProjectPath() const { return m_path; }
    // For a project that was read as part of another file: the file of the one before isn't its own.
    void ForgetProjectPath() { m_path.clear(); }

    // Points as text, one a line: name, x, y, z and description, or x, y and z alone. Blanks and ";" part
    // them; texts that hold such stand in quotes, as an empty name does. The user is told of other lines.
    //
    // Adds the points of a file to the surface and gives the number of lines whose point it took; -1 when
    // there is no such surface. The caller marks the project modified.
    int ImportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path);
    int ReadPointsFile(std::string_view path, const c_RuTrSkupTock& group);
    // The points that take part in the surface's triangulation. False when they can't be written; the old
    // file then stays.
    bool ExportPointsFile(const c_RuTrPovrsinaId& povrsina, std::string_view path) const;

    // For design objects, which know points and surfaces by id. What names nothing gives false, 0 or null,
    // and changes nothing.
    bool GetTockaPoint(const c_RuTrTockaId& id, AcGePoint3d& out) const;
    bool PovrsinaExists(const c_RuTrPovrsinaId& id) const;
    c_RuTrPovrsina* GetDefaultPovrsina() const { return m_project.database->GetDefaultPovrsina(); }
    // The first surface; a terrain without any gets that of a new project.
    c_RuTrPovrsinaId EnsureFirstPovrsina();
    void SetDefaultPovrsina(const c_RuTrPovrsinaId& id) { m_project.database->SetDefaultPovrsina(id); }

    // The ground along a plan curve and at a place, see c_RuTrPovrsina. Those that list points give their
    // number, and -1 for a surface that doesn't exist; GetTockeNearCurve gives 0 however many there are.
    int SampleCurveHeights(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve, double step,
                           double firstOffset, bool includeEnd, c_RuTrTockeOnCurve& out);
    int IntersectCurveWithNizi(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve,
                               c_RuTrTockeOnCurve& out);
    int GetTockeNearCurve(const c_RuTrPovrsinaId& povrsina, const AcGeCurve2d& curve, double width,
                          double extension, c_RuTrTockeOnCurve& out) const;
    bool GetZ(const c_RuTrPovrsinaId& povrsina, double x, double y, double& z);

    // The crossings of a plan segment with the break lines, in order from its first point: as points, and as
    // distance and height. Both are expected empty. Gives their number.
    int GetBreakLineCrossings(const c_Line2d& segment, c_PolyLine25d& points, c_PolyLine2d& profile) const;

    // Add a user point, or move and rename the one that stands there. Give its id.
    c_RuTrTockaId AddImportedTocka(const c_RuTrPovrsinaId& povrsina, const AcGePoint3d& p,
                                   std::string_view name, std::string_view opis);
    c_RuTrTockaId AddManualTocka(const c_RuTrPovrsinaId& povrsina, const AcGePoint3d& p,
                                 std::string_view name, std::string_view opis);
    // Makes a string of points, which leave their groups.
    c_RuTrNizId AddNizToPovrsina(const c_RuTrPovrsinaId& povrsina, SkupNizovType type,
                                 const c_RuTrTockaIdArray& ids);
    // A new text marks the project modified; who only moves a point does that itself.
    bool SetTockaName(const c_RuTrTockaId& id, std::string_view name);
    bool SetTockaOpis(const c_RuTrTockaId& id, std::string_view opis);
    bool SetTockaPoint(const c_RuTrTockaId& id, const AcGePoint3d& p);

    // The project in a file of its own. What fails is told to the user. A save first writes the new file,
    // then makes the old one a backup beside it; until then the old one stays as it was. Reading replaces the
    // open project when the file is read whole, and otherwise leaves it.
    bool WriteProjectFile(std::string_view path) const;
    bool ReadProjectFile(std::string_view path);
    // False when it is no terrain file.
    static bool PeekProjectFileHeader(std::string_view path, ProjectFileHeader& header);

    // The project as the last part of another record, as workspace files hold it, with the design objects on
    // it. Nothing is told to the user; a record that can't be read leaves the open project as it was.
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

    bool Read(RecordReader& in, Project& project) const;
    void Replace(Project project);
    void ReplaceUnderDesign(Project project);
    bool SaveProjectTo(const std::string& path);

    Project m_project;
    bool m_modified = false;
    std::uint64_t m_changeCount = 0;
    std::string m_path;
    std::string m_lastPath;  // of the last save; the user looks for projects in its folder
};

// Made when it is first asked for; never null.
c_ZeminApp* GetZeminApp();

// The open project's name in drawings.
const std::string& GetZeminDatabaseName();
// Where the terrain palettes keep their places.
std::string GetZeminPaletteSetXmlPath();
