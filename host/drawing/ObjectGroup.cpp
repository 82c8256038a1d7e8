/*
 * Keeps the entities drawn for each project in groups that are stored in the drawing, under keys
 * joined from a kind and further numbers, such as 3_12_0. Drawing code begins a group, adds ids to
 * it and ends it; in between, the current group and the stack of outer ones in c_ObjectArxGraphInt
 * decide where the ids go, so every group that began needs its end. The free functions don't touch
 * that state: they walk a project's dictionary and choose groups by the beginning of their keys.
 * Erased entities keep their ids in a group, so the functions that report what is shown test each
 * id first.
 */
#include "host/drawing/ObjectGroup.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/PictureData.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "platform/editor/view/Picking.h"
#include "platform/os/Format.h"

#include <charconv>
#include <unordered_set>

namespace {

// The dictionary that holds the project's groups.
AcDbObjectId GetProjectDictionary(std::string_view project) {
    // This isn't a pure lookup: a project that the registry doesn't know is added to it, and its
    // dictionary is made. Functions that only search therefore ask FindProjectIndex first, where 0
    // means unknown, so that a question doesn't leave a new project in the drawing.
    const Opened<Ruvi_AcListProjects> registry = Ruvi_AcListProjects::OpenProjectRegistry(true);
    if (!registry) return {};
    std::string key;
    if (!registry->FindProjectKey(project, key)) registry->AddProject(project, {}, key);
    return FindOrAddObject<AcDbDictionary>(GetCurrentDatabase()->namedObjectsDictionary(), key);
}

// Gives ids rather than working on the groups in place, so the dictionary is no longer held open
// when EraseGroupsThatBegin opens the groups for writing.
AcDbObjectIdArray GroupsThatBegin(std::string_view project, const std::string& beginning) {
    if (FindProjectIndex(project) == 0) return {};
    const Opened<AcDbDictionary> groups(GetProjectDictionary(project));
    AcDbObjectIdArray found;
    if (groups)
        for (const auto& [key, id] : groups->entries())
            if (key.starts_with(beginning)) found.push_back(id);
    return found;
}

void EraseGroupsThatBegin(std::string_view project, const std::string& beginning) {
    for (const AcDbObjectId& id : GroupsThatBegin(project, beginning))
        if (const Opened<Ruvi_AcListObjects> group{id, OpenMode::Write}) group->EraseAll();
}

// Erased ones stay in their group.
bool IsThere(const AcDbObjectId& entity) {
    return bool(Opened<AcDbEntity>(entity));
}

}  // namespace

// Its keys begin with a kind and a first number like those of BeginObjectGroup, so a search for
// "3_12_" finds both 3_12_7 and 3_12_7_1_0.
bool c_ObjectArxGraphInt::BeginObjectGroup5(std::string_view project, int kind, long a, long b, long c,
                                            long d) {
    return BeginGroupOfKey(project, FormatText("%d_%ld_%ld_%ld_%ld", kind, a, b, c, d));
}

bool c_ObjectArxGraphInt::BeginObjectGroup(std::string_view project, int kind, long id1, long id2) {
    return BeginGroupOfKey(project, FormatText("%d_%ld_%ld", kind, id1, id2));
}

// The group that was current goes on the stack, a null id for the outermost. Beginning A and then
// B leaves null and A there; the first end returns to A, the second to no group. When it fails
// nothing is pushed, so no EndObjectGroup may follow.
bool c_ObjectArxGraphInt::BeginGroupOfKey(std::string_view project, const std::string& key) {
    const AcDbObjectId group = FindOrAddObject<Ruvi_AcListObjects>(GetProjectDictionary(project), key);
    if (!group) return false;
    m_groupStack.push_back(std::exchange(m_currentGroup, group));
    return true;
}

// One end too many isn't an error: it leaves no current group and still gives true.
bool c_ObjectArxGraphInt::EndObjectGroup() {
    m_currentGroup = {};
    if (m_groupStack.empty()) return true;
    m_currentGroup = m_groupStack.back();
    m_groupStack.pop_back();
    return true;
}

// Empties the current group but leaves it current, so that what is drawn next is recorded in it.
// The result is true even when the group couldn't be opened.
bool c_ObjectArxGraphInt::EraseObjectGroup() {
    if (const Opened<Ruvi_AcListObjects> group{m_currentGroup, OpenMode::Write}) group->EraseAll();
    return true;
}

bool c_ObjectArxGraphInt::AddToObjectGroup(const AcDbObjectId& id) {
    if (const Opened<Ruvi_AcListObjects> group{m_currentGroup, OpenMode::Write}) group->AppendId(id);
    return true;
}

AcDbObjectIdArray c_ObjectArxGraphInt::GetObjectGroupIds() {
    const Opened<Ruvi_AcListObjects> group(m_currentGroup);
    return group ? group->GetIds() : AcDbObjectIdArray();
}

bool c_ObjectArxGraphInt::SetObjectGroupXData(const ResultBuffer& xdata) {
    if (const Opened<Ruvi_AcListObjects> group{m_currentGroup, OpenMode::Write}) group->setXData(xdata);
    return true;
}

ResultBuffer c_ObjectArxGraphInt::GetObjectGroupXData(std::string_view application) {
    const Opened<Ruvi_AcListObjects> group(m_currentGroup);
    return group ? group->xData(application) : ResultBuffer();
}

c_ObjectGroupGuard::c_ObjectGroupGuard(std::string_view project, int kind, long id1, long id2)
    : m_began(GetGraphicalInterface().BeginObjectGroup(project, kind, id1, id2)) {}

// Ending a group that never began would take the enclosing one off the stack.
c_ObjectGroupGuard::~c_ObjectGroupGuard() {
    if (m_began) GetGraphicalInterface().EndObjectGroup();
}

// Without the test of m_began the current group would be the enclosing one, and its picture would
// be erased.
bool c_ObjectGroupGuard::EraseGroup() {
    return m_began && GetGraphicalInterface().EraseObjectGroup();
}

void c_ObjectGroupGuard::Add(const AcDbObjectId& id) {
    GetGraphicalInterface().AddToObjectGroup(id);
}

std::vector<long> FindObjectGroups(std::string_view project, int kind, long id1) {
    if (FindProjectIndex(project) == 0) return {};
    const Opened<AcDbDictionary> groups(GetProjectDictionary(project));
    if (!groups) return {};
    // The underscore at the end closes the number: "3_12_" matches 3_12_7 but not 3_120_7.
    const std::string beginning = FormatText("%d_%ld_", kind, id1);
    std::vector<long> found;
    for (const auto& [key, group] : groups->entries()) {
        if (!key.starts_with(beginning)) continue;
        const char* const end = key.data() + key.size();
        // The number must reach to the end of the key. From 3_12_7 comes 7, while 3_12_7_1_0 stops
        // at the underscore after the 7 and is passed over.
        if (long id2 = 0; std::from_chars(key.data() + beginning.size(), end, id2).ptr == end)
            found.push_back(id2);
    }
    return found;
}

std::vector<ResultBuffer> GetPictureData(int kind, std::string_view application,
                                         const std::function<bool(const std::string& project)>& isLeftOut) {
    const std::string beginning = std::to_string(kind) + "_";
    std::vector<ResultBuffer> data;
    std::string project;
    // Projects count from 1, and the first index without a name ends the loop.
    for (int index = 1; GetProjectNameByIndex(index, project); ++index) {
        if (isLeftOut(project)) continue;
        const Opened<AcDbDictionary> groups(GetProjectDictionary(project));
        if (!groups) continue;
        for (const auto& [key, id] : groups->entries()) {
            if (!key.starts_with(beginning)) continue;
            const Opened<Ruvi_AcListObjects> group(id);
            // One entity that can still be opened is enough for the picture to count as shown; a
            // group whose entities are all erased gives no data.
            if (group && std::ranges::any_of(group->GetIds(), IsThere))
                data.push_back(group->xData(application));
        }
    }
    return data;
}

// Kinds are merged: the entities of 1_12_0 and 4_12_3 both come under 12. An owner whose entities
// are all erased has no entry.
std::map<long, AcDbObjectIdArray> GetPicturesByOwner(std::string_view project) {
    if (FindProjectIndex(project) == 0) return {};
    const Opened<AcDbDictionary> groups(GetProjectDictionary(project));
    if (!groups) return {};
    std::map<long, AcDbObjectIdArray> pictures;
    for (const auto& [key, id] : groups->entries()) {
        const Opened<Ruvi_AcListObjects> group(id);
        int kind = 0;
        long owner = 0;
        // Both numbers must be read, so keys that don't begin with two of them are skipped.
        if (!group || std::sscanf(key.c_str(), "%d_%ld_", &kind, &owner) != 2) continue;
        for (const AcDbObjectId& entity : group->GetIds())
            if (Opened<AcDbEntity>(entity)) pictures[owner].push_back(entity);
    }
    return pictures;
}

// Collects what all projects show and takes it away from the drawing's entities; the others keep
// their drawing order.
AcDbObjectIdArray FindEntitiesWithoutPicture() {
    std::unordered_set<AcDbObjectId> drawn;
    std::string project;
    for (int index = 1; GetProjectNameByIndex(index, project); ++index)
        for (const auto& [owner, entities] : GetPicturesByOwner(project))
            drawn.insert(entities.begin(), entities.end());
    AcDbObjectIdArray others = EntitiesInDrawingOrder();
    std::erase_if(others, [&](const AcDbObjectId& entity) { return drawn.contains(entity); });
    return others;
}

void EraseObjectGroups(std::string_view project) {
    EraseGroupsThatBegin(project, {});
}

void EraseObjectGroups(std::string_view project, int kind, long id1) {
    EraseGroupsThatBegin(project, FormatText("%d_%ld_", kind, id1));
}

// A single group that may be old makes the answer false. When no group matches, the answer is
// true.
bool CanUndoErasing(std::string_view project, int kind, long id1) {
    return std::ranges::none_of(GroupsThatBegin(project, FormatText("%d_%ld_", kind, id1)),
                                [](const AcDbObjectId& id) {
                                    const Opened<Ruvi_AcListObjects> group(id);
                                    return group && group->MayBeOld();
                                });
}
