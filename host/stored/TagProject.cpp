/*
 * Stores tag groups under an application's name and a project key, as objects in a dictionary of
 * the drawing. A project read from a file starts as raw bytes with only its two names taken out,
 * which is enough for FindOrCreateDgroupProject to compare them. Activate turns the bytes into
 * groups on first use, and from then on Write builds the record from the groups. A project that
 * was never activated is written back byte for byte.
 */
#include "host/stored/TagProject.h"

#include "platform/database/Database.h"

namespace {

constexpr std::int16_t RecordVersion = 1;

std::string ReadName(RecordReader& in) {
    // A negative length counts as an empty name.
    const int length = in.Int16();
    return std::string(in.Bytes(length > 0 ? length : 0));
}

void WriteName(RecordWriter& out, const std::string& name) {
    out.Int16(static_cast<std::int16_t>(name.size()));
    out.Bytes(name);
}

AcDbObjectId AddProject(AcDbDictionary& projects, c_DgroupProject project) {
    const auto keyOf = [](int number) { return "TagPrj" + std::to_string(number); };
    // Entries may have gaps in their numbers: with TagPrj1 and TagPrj3 the search begins at 3,
    // finds it taken and gives TagPrj4.
    int number = projects.numEntries() + 1;
    while (projects.getAt(keyOf(number))) ++number;
    std::unique_ptr<AcDbObject> object = std::make_unique<cc::c_DgroupProjectAcDbObject>(std::move(project));
    return projects.setAt(keyOf(number), object);
}

}  // namespace

void c_DgroupProject::Read(RecordReader& in) {
    // The whole record is kept, version and names included, because Write gives it back as it is
    // while the project isn't live.
    m_record = in.Bytes(in.Remaining());
    RecordReader record(m_record);
    record.Int16();  // the version; the groups say by themselves whether they can be read
    m_appName = ReadName(record);
    m_projectKey = ReadName(record);
    m_live = false;
}

void c_DgroupProject::Write(RecordWriter& out) const {
    if (!m_live) return out.Bytes(m_record);
    out.Int16(RecordVersion);
    WriteName(out, m_appName);
    WriteName(out, m_projectKey);
    c_TagByteBuffer buffer;
    m_root.Write(buffer);
    buffer.Save(out);
}

bool c_DgroupProject::Activate(const AcDbDatabase& drawing) {
    if (m_live) return true;
    RecordReader record(m_record);
    // Version and names were taken by Read already; here they are only stepped over to reach the
    // buffer.
    record.Int16();
    ReadName(record);
    ReadName(record);
    c_TagByteBuffer buffer;
    m_live = buffer.Load(record) && m_root.Read(buffer, drawing);
    // The bytes go only after success. Until then they are all that Write has to save.
    if (m_live) m_record.clear();
    return m_live;
}

c_DgroupProject* FindOrCreateDgroupProject(std::string_view appName, std::string_view projectKey,
                                           AcDbDatabase* database) {
    using StoredProject = cc::c_DgroupProjectAcDbObject;
    if (!database) database = GetCurrentDatabase();
    if (!database || !StoredProject::desc()) return nullptr;
    const Opened<AcDbDictionary> projects(
        FindOrAddObject<AcDbDictionary>(database->namedObjectsDictionary(), "VEXO_DGROUP_PROJECTS"),
        OpenMode::Write);
    // A project with the right names that can't be activated is passed over, so a later call
    // passes it again and finds the one that was added beside it.
    for (const auto& [key, id] : projects->entries()) {
        const Opened<StoredProject> stored(id);
        if (stored && stored->project.IsOf(appName, projectKey) && stored->project.Activate(*database))
            return &stored->project;
    }
    // Also beside one that can't be read.
    const Opened<StoredProject> added(AddProject(*projects, c_DgroupProject(appName, projectKey)));
    return &added->project;
}

ErrorStatus cc::c_DgroupProjectAcDbObject::dwgInFields(AcDbDwgFiler& filer) {
    AcDbObject::dwgInFields(filer);
    if (filer.filerType() == AcDbDwgFiler::Type::File) project.Read(filer.in());
    return filer.filerStatus();
}

ErrorStatus cc::c_DgroupProjectAcDbObject::dwgOutFields(AcDbDwgFiler& filer) const {
    AcDbObject::dwgOutFields(filer);
    if (filer.filerType() == AcDbDwgFiler::Type::File) project.Write(filer.out());
    return filer.filerStatus();
}
