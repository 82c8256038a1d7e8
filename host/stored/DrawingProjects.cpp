/*
 * Keeps a numbered list of projects inside the drawing, as one object in its named objects
 * dictionary. The functions at the end open it through OpenProjectRegistry, look a project up by
 * name or index and, in GetProjectIndexOrAdd, add a missing one. A record has no field for its
 * index: GetIndex reads it from the key each time. The four field methods save and load the list
 * in binary and DXF form, and each reader must take the fields in the order in which its writer
 * puts them.
 */
#include "host/stored/DrawingProjects.h"

#include "platform/database/Database.h"
#include "platform/os/Format.h"

#include <algorithm>

namespace {

// This and the start of the keys are stored in drawings: with other values, what was saved before
// is no longer found.
constexpr std::string_view RegistryKey = "RUVI_PROJECTS";
constexpr std::string_view StartOfKey = "RUVIP";
constexpr std::size_t LongestText = 2047;    // in a binary record, in bytes
constexpr int HighestIndex = 1'000'000'000;  // a damaged drawing may have any; there must be room for more

// The value of the next item, which must have that code.
bool ReadExpected(AcDbDxfFiler& filer, int code, std::string_view what, DxfItem& item) {
    if (filer.readItem(item)) {
        if (item.code == code) return true;
        filer.pushBackItem();
    }
    // Reached at the end of the data as well as at a wrong code; dxfInFields then stops and hands
    // on the filer's status.
    filer.setError(ErrorStatus::eInvalidDxfCode,
                   FormatText("\nError: expected group code %d (%s)", code, what));
    return false;
}

}  // namespace

int Ruvi_AcListProjects::c_ProjectRecord::GetIndex() const {
    if (!key.starts_with(StartOfKey)) return 0;
    // 0 means no usable index: "RUVIP12" gives 12, while "RUVIP0" and "RUVIP2000000000" both give
    // 0.
    const auto index = ParseInteger(std::string_view(key).substr(StartOfKey.size())).value_or(0);
    return index > 0 && index <= HighestIndex ? static_cast<int>(index) : 0;
}

Opened<Ruvi_AcListProjects> Ruvi_AcListProjects::OpenProjectRegistry(bool create) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing || !desc()) return {};
    const AcDbObjectId root = drawing->namedObjectsDictionary();
    // Only `create` may add the registry; a mere lookup leaves the drawing without one.
    const AcDbObjectId registry = create ? FindOrAddObject<Ruvi_AcListProjects>(root, RegistryKey)
                                         : Opened<AcDbDictionary>(root)->getAt(RegistryKey);
    return Opened<Ruvi_AcListProjects>(registry, OpenMode::Write);
}

// Without its key a project can't be found again.
const Ruvi_AcListProjects::c_ProjectRecord* Ruvi_AcListProjects::FindByName(std::string_view name) const {
    // A record with an unusable key is passed over, so GetProjectIndexOrAdd registers the name
    // again under a new key. Of two usable records with the same name the first counts.
    const auto found = std::find_if(
        m_projects.begin(), m_projects.end(),
        [&](const c_ProjectRecord& project) { return project.name == name && project.GetIndex() != 0; });
    return found == m_projects.end() ? nullptr : &*found;
}

bool Ruvi_AcListProjects::FindIndexByName(std::string_view name, int& index) const {
    const c_ProjectRecord* const project = FindByName(name);
    index = project ? project->GetIndex() : 0;
    return project != nullptr;
}

bool Ruvi_AcListProjects::GetNameByIndex(int index, std::string& name) const {
    for (const c_ProjectRecord& project : m_projects) {
        if (project.GetIndex() != index) continue;
        name = project.name;
        return true;
    }
    return false;
}

bool Ruvi_AcListProjects::FindProjectKey(std::string_view name, std::string& key) const {
    const c_ProjectRecord* const project = FindByName(name);
    if (project) key = project->key;
    return project != nullptr;
}

int Ruvi_AcListProjects::AddProject(std::string_view name, std::string_view extraText, std::string& key) {
    assertWriteEnabled();
    m_counter = std::clamp(m_counter, 0, HighestIndex);
    // The counter may be lower than the keys in a damaged drawing, and an index must not be issued
    // twice. With a counter of 2 and a key "RUVIP5" it becomes 5, and the new project gets
    // "RUVIP6" and index 6.
    for (const c_ProjectRecord& project : m_projects) m_counter = std::max(m_counter, project.GetIndex());
    key = std::string(StartOfKey) + std::to_string(++m_counter);
    // The name isn't looked up here; the caller does that first, or the list gets a second record
    // of it.
    m_projects.push_back({key, std::string(name), std::string(extraText)});
    return m_counter;
}

ErrorStatus Ruvi_AcListProjects::dwgOutFields(AcDbDwgFiler& filer) const {
    AcDbObject::dwgOutFields(filer);
    filer.out().Int32(m_counter);
    filer.out().Int16(static_cast<std::int16_t>(m_projects.size()));
    for (const c_ProjectRecord& project : m_projects)
        for (const std::string* text : {&project.key, &project.name, &project.extraText})
            filer.out().Text(*text, CodePage::Utf8, LongestText);
    return filer.filerStatus();
}

ErrorStatus Ruvi_AcListProjects::dwgInFields(AcDbDwgFiler& filer) {
    constexpr std::size_t SmallestRecord = 12;  // three empty texts
    const ErrorStatus status = AcDbObject::dwgInFields(filer);
    if (status != ErrorStatus::eOk) return status;
    RecordReader& in = filer.in();
    m_counter = in.Int32();
    const int count = in.Int16();
    in.Records(m_projects, count, SmallestRecord, [&] {
        c_ProjectRecord project;
        for (std::string* text : {&project.key, &project.name, &project.extraText})
            *text = in.Text(CodePage::Utf8, LongestText);
        return project;
    });
    return filer.filerStatus();
}

ErrorStatus Ruvi_AcListProjects::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbObject::dxfOutFields(filer);
    // A list with the one project "North" and a counter of 1 becomes code 100 with the class name,
    // 90 with 1, 70 with 1, and then code 1 three times: "RUVIP1", "North" and the empty extra
    // text.
    filer.writeItem(100, ClassName);
    filer.writeItem(90, m_counter);
    filer.writeItem(70, static_cast<std::int32_t>(m_projects.size()));
    for (const c_ProjectRecord& project : m_projects)
        for (const std::string* text : {&project.key, &project.name, &project.extraText})
            filer.writeItem(1, *text);
    return filer.filerStatus();
}

ErrorStatus Ruvi_AcListProjects::dxfInFields(AcDbDxfFiler& filer) {
    const ErrorStatus status = AcDbObject::dxfInFields(filer);
    if (status != ErrorStatus::eOk) return status;
    if (!filer.atSubclassData(ClassName)) return ErrorStatus::eBadDxfSequence;

    DxfItem item;
    if (!ReadExpected(filer, 90, "projects counter", item)) return filer.filerStatus();
    m_counter = item.integer();
    if (!ReadExpected(filer, 70, "projects count", item)) return filer.filerStatus();
    for (int left = item.integer(); left > 0; --left) {
        c_ProjectRecord project;
        for (std::string* text : {&project.key, &project.name, &project.extraText}) {
            // A record that breaks off is dropped, as it joins the list only with all three texts;
            // those read before it stay.
            if (!ReadExpected(filer, 1, "prj_dict_key", item)) return filer.filerStatus();
            *text = item.text;
        }
        m_projects.push_back(std::move(project));
    }
    return filer.filerStatus();
}

int GetProjectIndexOrAdd(std::string_view projectName) {
    const Opened<Ruvi_AcListProjects> registry = Ruvi_AcListProjects::OpenProjectRegistry(true);
    int index = 0;
    std::string key;
    // Without a registry the index stays 0 and nothing is added. For a known project
    // FindIndexByName has already filled it in, and AddProject is not called.
    if (registry && !registry->FindIndexByName(projectName, index))
        index = registry->AddProject(projectName, {}, key);
    return index;
}

int FindProjectIndex(std::string_view projectName) {
    const Opened<Ruvi_AcListProjects> registry = Ruvi_AcListProjects::OpenProjectRegistry(false);
    int index = 0;
    // The result can be ignored, since a miss sets the index to 0.
    if (registry) registry->FindIndexByName(projectName, index);
    return index;
}

bool GetProjectNameByIndex(int index, std::string& name) {
    const Opened<Ruvi_AcListProjects> registry = Ruvi_AcListProjects::OpenProjectRegistry(false);
    return registry && registry->GetNameByIndex(index, name);
}
