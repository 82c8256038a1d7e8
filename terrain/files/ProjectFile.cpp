/*
 * Saves and loads a project: a header with the magic text and versions, then a body with the
 * source's name, the database, the break lines and the surfaces. WriteBody and Read must keep to
 * the same order. Reading fills a new Project, which takes the place of the present one after
 * everything was read. The surfaces are held elsewhere, behind a pointer that SetProjectSurfaces
 * sets and that both directions share.
 */
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/view/View.h"
#include "platform/os/Backups.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/files/OldProject.h"
#include "terrain/files/StringCodec.h"

#include <fstream>

namespace {

constexpr std::string_view Magic = "Vexo.Terrain data file";
constexpr int BodyVersion = 6;

// Not owned. While it is null, projects are written with an empty record of surfaces, and one that
// has any is refused.
ProjectSurfaces* projectSurfaces = nullptr;

bool ReadHeader(RecordReader& in, ProjectFileHeader& header) {
    if (in.Bytes(Magic.size()) != Magic) return false;
    header.wordA = in.Int32();
    header.wordB = in.Int32();
    header.version = in.Int32();
    return true;
}

// Older versions pass and newer ones don't. The numbers 2, 0, 0 are turned down first, since
// version 0 would pass as an old one.
bool IsSupported(const ProjectFileHeader& header) {
    const bool isForeign = header.wordA == 2 && header.wordB == 0 && header.version == 0;
    return !isForeign && header.version <= ProjectFileHeader().version;
}

// Gives false so that callers can show the message and leave in one statement.
bool Fail(ZeminText message) {
    ZeminErrorBox(LoadZeminString(message));
    return false;
}

// Keeps the file that is about to be replaced: one of an older version under that version's name too. The
// save goes on without a backup where none can be written.
void KeepBackups(const std::string& path) {
    ProjectFileHeader header;
    if (c_ZeminApp::PeekProjectFileHeader(path, header) && header.version != ProjectFileHeader().version) {
        const std::string stem = path.substr(0, path.find_last_not_of(".spr") + 1);
        KeepBackupAs(path, stem + FormatText("_v%d.bak", header.version));
    }
    KeepBackup(path);
}

// A record of no surfaces. Projects before version 6 have no other.
std::string NoSurfaces() {
    RecordWriter out;
    out.Int32(1);   // the version
    out.UInt32(0);  // the last id
    out.Int32(0);   // their number
    return out.Take();
}

bool WriteSurfaces(RecordWriter& out) {
    if (projectSurfaces) return projectSurfaces->Write(out);
    out.Bytes(NoSurfaces());
    return true;
}

bool ReadSurfaces(RecordReader& in) {
    if (projectSurfaces) return projectSurfaces->Read(in);
    // Passes over the version and the last id. A number other than 0 fails the reading, since
    // nobody is there to take the surfaces.
    in.Int32();
    in.UInt32();
    return in.Int32() == 0 && in.Ok() && in.Remaining() == 0;
}

// For projects of the time before there were any: those of the project before must not go into them.
bool LeaveNoSurfaces() {
    // Goes the same way as a record from a file, so that whoever holds the surfaces takes in an
    // empty one.
    const std::string none = NoSurfaces();
    RecordReader in(none);
    return ReadSurfaces(in);
}

void ReadBreakLines(RecordReader& in, std::vector<c_RuTrNamed3dBreakLine>& lines) {
    constexpr std::size_t SmallestLine = 4 + 4 + 4 + c_Extents2d::RecordSize;
    in.Int32();  // the version
    in.List(lines, SmallestLine, [&] {
        c_RuTrNamed3dBreakLine line;
        line.Read(in);
        return line;
    });
}

// Unlike the newer list, this one has no version in front, and its names are in the system's code
// page.
void ReadOldBreakLines(RecordReader& in, bool withExtents, std::vector<c_RuTrNamed3dBreakLine>& lines) {
    constexpr std::size_t SmallestLine = 4 + 4;
    in.List(lines, SmallestLine, [&] {
        c_RuTrNamed3dBreakLine line(ReadString(in, CodePage::System));
        line.vertices.Read(in);
        // They have to be read for the reader to reach the next line, even though the extents are
        // updated right after.
        if (withExtents) line.extents.Read(in);
        line.UpdateExtents();
        return line;
    });
}

}  // namespace

void SetProjectSurfaces(ProjectSurfaces* surfaces) {
    projectSurfaces = surfaces;
}

bool c_ZeminApp::PeekProjectFileHeader(std::string_view path, ProjectFileHeader& header) {
    // Room for the magic text and the three numbers of 4 bytes behind it. A shorter file has no
    // header.
    std::string start(Magic.size() + 12, '\0');
    std::ifstream file(NativePath(path), std::ios::binary);
    if (!file.read(start.data(), std::ssize(start))) return false;
    RecordReader in(start);
    return ReadHeader(in, header);
}

bool c_ZeminApp::WriteProjectFile(std::string_view path) const {
    // Keeps a save from replacing a file that belongs to something else.
    if (HoldsSomethingElse(path, Magic)) return Fail(ZeminText::NoTerrainFile);
    const ProjectFileHeader header;
    FileSaver file(path);
    RecordWriter out(file);
    out.Bytes(Magic);
    out.Int32(header.wordA);
    out.Int32(header.wordB);
    out.Int32(header.version);
    JobMeter meter = MeterOfFile(path, 1);
    meter.next();
    WriteBody(out);
    // Must come before Finish, so that what the writer still holds gets into the file.
    out.Flush();
    FileCause cause = file.Finish();
    if (cause == FileCause::None) {
        // The backups are made between Finish and Commit: after the new file is known to be
        // written, so that a failed save leaves them alone, and while the former one is still in
        // its place.
        KeepBackups(NativePath(path));
        cause = file.Commit();
    }
    switch (cause) {
        case FileCause::None:
            NoteFileAsKnown(path);
            return true;
        case FileCause::NotFound:
        case FileCause::BadPath:
        case FileCause::AccessDenied:
            return Fail(ZeminText::CannotOpenOrCreate);
        default:
            return Fail(ZeminText::WritingFailed);
    }
}

bool c_ZeminApp::ReadProjectFile(std::string_view path) {
    std::string content;
    // Taken before the file is read, but called at the end, so that a file that failed to load
    // isn't noted as known.
    const auto noteAsKnown = LookAtFile(path);
    if (ReadFile(path, content) != FileCause::None) {
        const std::string reason = LoadZeminString(ZeminText::CannotOpenOrCreate);
        ZeminErrorBox(FormatText("%.30s\n%.80s", reason, path));
        return false;
    }
    RecordReader in(content);
    ProjectFileHeader header;
    if (!ReadHeader(in, header)) return Fail(ZeminText::NoTerrainFile);
    if (!IsSupported(header)) return Fail(ZeminText::UnsupportedVersion);
    Project project;
    JobMeter meter = MeterOfFile(path, 1);
    meter.next();
    if (!Read(in, project)) return Fail(ZeminText::ReadingFailed);
    ReplaceUnderDesign(std::move(project));
    noteAsKnown();
    return true;
}

bool c_ZeminApp::WriteBody(RecordWriter& out) const {
    const WaitCursor wait;
    out.Int32(BodyVersion);
    WriteUtf8String(out, m_project.sourceName);
    m_project.database->Write(out);
    out.Int32(1);  // the version of the break lines
    out.List(m_project.breakLines, [&](const c_RuTrNamed3dBreakLine& line) { line.Write(out); });
    return WriteSurfaces(out);
}

bool c_ZeminApp::ReadBody(RecordReader& in) {
    Project project;
    if (!Read(in, project)) return false;
    Replace(std::move(project));
    NoteGroundRead();
    return true;
}

// Surfaces don't go into `project` but straight to their holder. So they come last, once the rest
// was read without failure.
bool c_ZeminApp::Read(RecordReader& in, Project& project) const {
    const WaitCursor wait;
    const int version = in.Int32();
    project.sourceName = ReadString(in, version >= 4 ? CodePage::Utf8 : CodePage::System);
    // Versions 3 and 4 have one more byte here, which has to be skipped to reach the database.
    if (version == 3 || version == 4) in.UInt8();
    if (version >= 2)
        project.database->Read(in);
    else
        ReadOldProject(in, true, *project.database);
    ReadBreakLines(in, project.breakLines);
    // A disk that failed may have left zeros in place of the rest, which read as empty lists of an old
    // version.
    return in.Ok() && (version >= 6 ? ReadSurfaces(in) : in.Remaining() == 0 && LeaveNoSurfaces());
}

// Break lines came with version 35 and their extents with 37, so a workspace of version 36 has
// lines without extents. The present surfaces are cleared after the reader proved Ok; a record cut
// short leaves them and the project as they were.
bool c_ZeminApp::ReadFromOldWorkspace(RecordReader& in, int workspaceVersion) {
    Project project;
    project.sourceName = ReadString(in, CodePage::Utf8);
    ReadOldProject(in, workspaceVersion >= 35, *project.database);
    if (workspaceVersion >= 35) ReadOldBreakLines(in, workspaceVersion >= 37, project.breakLines);
    if (!in.Ok() || !LeaveNoSurfaces()) return false;
    Replace(std::move(project));
    NoteGroundRead();
    return true;
}
