/*
 * Writes the workspace to a model file and reads it back. SaveToFile takes the modified flags
 * away, has WriteFile send the record through Save, and gives the flags back when that fails.
 * LoadFromFile checks header and version, then Load reads head, projects and terrain in the order
 * in which Save wrote them. While it does, the LoadingScope in force decides what LoadingHas
 * answers, so that older layouts pass through the same code. The terrain comes last, so a failure
 * in the head or the projects leaves the current one untouched.
 */
#include "design/workspace/Workspace.h"
#include "model/application/DesignResources.h"
#include "model/application/WorkspaceTexts.h"
#include "model/records/ModelFile.h"
#include "model/records/RecordText.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Backups.h"
#include "platform/os/Format.h"
#include "platform/os/JobMeter.h"
#include "terrain/application/TerrainApplication.h"

namespace {

constexpr std::string_view Magic = "RUVI Workspace File";

// Files without an id counter number each project's objects from the start; this keeps them apart.
constexpr std::uint32_t IdsOfOldProject = 10000;

bool Fail(std::string_view message) {
    RuviMessageBoxText(message, MessageButtons::Ok, MessageIcon::Error);
    return false;
}

bool Fail(WorkspaceText what, FileCause why) {
    Fail(LoadRuviString(what));
    return Fail(LoadRuviString(why));
}

// These causes are told as a file that can't be opened, all others as a failure of writing.
bool IsFailureToCreate(FileCause cause) {
    return cause == FileCause::NotFound || cause == FileCause::BadPath || cause == FileCause::AccessDenied;
}

// Checked before the body is read, since the version decides which fields the body has.
bool IsReadable(std::uint32_t version) {
    if (version > GetCurrentFileVersion()) return Fail(LoadRuviString(WorkspaceText::NewerVersion));
    return FileVersion(version) >= FileVersion::OldestReadable ||
           Fail(LoadRuviString(WorkspaceText::TooOldVersion));
}

bool LoadTerrain(RecordReader& in) {
    c_ZeminApp& terrain = *GetZeminApp();
    const bool isRead = LoadingHas(FileVersion::TerrainBody)
                            ? terrain.ReadBody(in)
                            : terrain.ReadFromOldWorkspace(in, static_cast<int>(GetLoadingFileVersion()));
    // Only after success: when reading fails, the path is left as it was.
    if (isRead) terrain.ForgetProjectPath();
    return isRead;
}

// Unless the list is emptied, when it goes.
struct FlagsToSetAgain {
    // Only the flags: nothing has changed, so the host's undo needn't stop here.
    ~FlagsToSetAgain() {
        for (c_RuMnBaseObject* object : objects) object->c_RuMnBaseObject::SetModified(true);
    }
    std::vector<c_RuMnBaseObject*> objects;
};

}  // namespace

bool c_RuMnDesignWorkspace::SaveToFile(std::string_view path) {
    // Files store the flags, and what is read from one is not modified.
    FlagsToSetAgain modified{ClearModifiedFlags()};
    // On this return the destructor of `modified` sets the flags again, so the objects still count
    // as changed.
    if (!WriteFile(path)) return false;
    const UnstoppableStep isSaved;
    MarkSaved();
    // With the list emptied the destructor has nothing to set, and the flags stay cleared.
    modified.objects.clear();
    return true;
}

bool c_RuMnDesignWorkspace::WriteFile(std::string_view path) const {
    // Tested before the writing starts, so that a file of another kind isn't replaced.
    if (HoldsSomethingElse(path, Magic)) return Fail(LoadRuviString(WorkspaceText::NoWorkspaceFile));
    JobMeter meter = MeterOfFile(path, 1);
    meter.next();
    const FileCause cause = SaveModelFile(path, Magic, [this](RecordWriter& out) { return Save(out); });
    if (cause == FileCause::None) {
        NoteFileAsKnown(path);
        return true;
    }
    return Fail(IsFailureToCreate(cause) ? WorkspaceText::CannotOpenFile : WorkspaceText::WritingFailed,
                cause);
}

bool c_RuMnDesignWorkspace::LoadFromFile(std::string_view path) {
    std::string content;
    // Obtained before the file is read but called only when all has loaded, so a file that fails
    // is not noted as known.
    const auto noteAsKnown = LookAtFile(path);
    if (ReadFile(path, content) != FileCause::None)
        return Fail(FormatText("%.30s\n%.80s", LoadRuviString(WorkspaceText::CannotOpenFile), path));
    RecordReader in(content);
    const std::optional<std::uint32_t> version = ReadModelFileHeader(in, Magic);
    if (!version) return Fail(LoadRuviString(WorkspaceText::NoWorkspaceFile));
    if (!in.Ok()) return Fail(WorkspaceText::ReadingFailed, in.Cause());
    if (!IsReadable(*version)) return false;

    JobMeter meter = MeterOfFile(path, 1);
    meter.next();
    const LoadingScope loading(*version);
    // When the reader reports no fault of its own and Load still fails, the content is to blame,
    // and the file is called damaged.
    if (!Load(in)) return Fail(WorkspaceText::ReadingFailed, in.Ok() ? FileCause::Damaged : in.Cause());
    m_path = path;
    noteAsKnown();
    return true;
}

bool c_RuMnDesignWorkspace::Save(RecordWriter& out) const {
    out.UInt16(static_cast<std::uint16_t>(FileVersion::WorkspaceMarker));
    if (!c_RuMnBaseObject::Save(out)) return false;
    WriteRecordText(out, m_name);
    // LoadHead raises the counter to this again, so that objects made after loading don't get an
    // id that is already in use.
    m_ids->GetLastId().Save(out);
    if (!SaveProjects(out)) return false;
    // Heights that were sampled for a road which has moved or gone since are not worth keeping.
    GetZeminApp()->GetDatabase().RemoveUnlistedTocke();
    return GetZeminApp()->WriteBody(out);
}

bool c_RuMnDesignWorkspace::SaveProjects(RecordWriter& out) const {
    out.UInt32(m_projects.GetCount());
    return std::ranges::all_of(m_projects.Items(), [&](const auto& project) { return project.Save(out); });
}

bool c_RuMnDesignWorkspace::Load(RecordReader& in) {
    m_ids->SetLoading(true);
    const bool isRead = LoadHead(in) && LoadProjects(in) && LoadTerrain(in);
    // Reset before the result is looked at, so that a failed load doesn't leave the map in its
    // loading state.
    m_ids->SetLoading(false);
    if (!isRead) return false;

    const UnstoppableStep terrainIsReplaced;
    const LoadingScope currentVersion;
    // By now every project has been read, so an object can find others whatever their order in the
    // file.
    for (c_RuMnDesignObject* object : GetAllObjects()) object->FinishLoading();
    PlaceProfiles();
    return true;
}

bool c_RuMnDesignWorkspace::LoadHead(RecordReader& in) {
    if (LoadingHas(FileVersion::WorkspaceMarker)) in.UInt16();
    if (!c_RuMnBaseObject::Load(in)) return false;
    m_name = ReadRecordText(in);
    if (LoadingHas(FileVersion::IdCounter)) {
        // Files between the two versions have one more number before the counter; it is skipped to
        // keep the reader in step.
        if (!LoadingHas(FileVersion::IdCounterAlone)) in.UInt32();
        m_ids->RaiseLastId(c_RuMnBaseObjectId(in.UInt32()));
    }
    return in.Ok();
}

bool c_RuMnDesignWorkspace::LoadProjects(RecordReader& in) {
    // With a counter in the file the step is 0 and ids stay as they are. Without one, the first
    // project gets the offset 20000 and the second 30000; after two projects the last id is raised
    // to 40000, above both ranges as long as each project's own numbers stay below 10000.
    const std::uint32_t idStep = LoadingHas(FileVersion::IdCounter) ? 0 : IdsOfOldProject;
    std::uint32_t idOffset = idStep;
    for (std::uint32_t count = in.UInt32(); count > 0; --count) {
        idOffset += idStep;
        const LoadingScope ids(GetLoadingFileVersion(), idOffset);
        if (!m_projects.AddTail(std::make_unique<c_RuMnDesignProject>())->Load(in)) return false;
    }
    if (!LoadingHas(FileVersion::IdCounter)) {
        m_ids->RaiseLastId(c_RuMnBaseObjectId(idOffset + idStep));
        // Files without the counter have a number here, which must be read over so that the
        // terrain starts at the right place.
        in.UInt32();
    }
    return in.Ok();
}
