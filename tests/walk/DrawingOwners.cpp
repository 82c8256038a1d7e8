/*
 * Looks for what is left in the drawing without an owner, in two passes that fill one sorted set.
 * The first goes through the stored pictures of the workspace's projects for objects that can't be
 * found any more. The second gathers the ids that the pictures and the stored surface groups list,
 * and then holds each entity of the drawing against them. Equal messages fall together in the set,
 * so the text has one line for each kind of stray.
 */
#include "tests/walk/DrawingOwners.h"

#include "design/workspace/Workspace.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "host/stored/TagProject.h"
#include "platform/database/Database.h"
#include "platform/editor/view/Picking.h"
#include "platform/os/Format.h"
#include "tests/RecordOf.h"

#include <cstdio>
#include <set>

namespace {

// Calls `visit` with the numbers in its key and the entities of each picture of that project.
template <typename Visit>
void VisitPictures(std::string_view project, Visit visit) {
    const Opened<Ruvi_AcListProjects> registry = Ruvi_AcListProjects::OpenProjectRegistry(false);
    std::string key;
    if (!registry || !registry->FindProjectKey(project, key)) return;
    const Opened<AcDbDictionary> named(GetCurrentDatabase()->namedObjectsDictionary());
    const Opened<AcDbDictionary> pictures(named->getAt(key));
    if (!pictures) return;
    for (const auto& [name, id] : pictures->entries()) {
        int kind = 0;
        long object = 0;
        // A name such as "3_120" gives kind 3 and object 120; an entry not named so is passed
        // over.
        if (std::sscanf(name.c_str(), "%d_%ld", &kind, &object) != 2) continue;
        if (const Opened<Ruvi_AcListObjects> list{id}) visit(kind, object, list->GetIds());
    }
}

void Collect(const c_TagGroup& group, std::set<AcDbObjectId>& entities) {
    for (const c_TagGroup::Entity& entity : group.GetEntities()) entities.insert(entity.id);
    for (const auto& child : group.GetChildren()) Collect(*child, entities);
}

// Those of the surfaces, as a file of the drawing would hold them.
void CollectTagged(std::set<AcDbObjectId>& entities) {
    const AcDbDatabase& drawing = *GetCurrentDatabase();
    const Opened<AcDbDictionary> named(drawing.namedObjectsDictionary());
    const Opened<AcDbDictionary> projects(named->getAt("VEXO_DGROUP_PROJECTS"));
    if (!projects) return;
    for (const auto& [name, id] : projects->entries()) {
        const Opened<cc::c_DgroupProjectAcDbObject> holder(id);
        if (!holder) continue;
        // The project goes through its record into a fresh one, so what is collected is what a
        // reader of that record gets, not what the live object holds.
        const std::string record = RecordOf(holder->project);
        RecordReader in(record);
        c_DgroupProject stored;
        stored.Read(in);
        if (stored.Activate(drawing)) Collect(stored.GetRoot(), entities);
    }
}

bool IsThere(const AcDbObjectId& id) {
    return bool(Opened<AcDbEntity>(id));
}

}  // namespace

std::string FindStrayEntities() {
    std::set<std::string> strays;
    for (const c_RuMnDesignProject& project : GetCurrentWorkspace()->GetProjects().Items())
        VisitPictures(project.GetGuid(), [&](int kind, long object, const AcDbObjectIdArray& ids) {
            // A picture counts only while at least one of its entities can still be opened; a list
            // of ids that are all gone is no stray.
            if (std::ranges::any_of(ids, IsThere) && !FindObject(c_RuMnBaseObjectId(object)))
                strays.insert(FormatText("picture %d of gone object %ld", kind, object));
        });

    std::set<AcDbObjectId> owned;
    std::string project;
    // Counts from 1 until no name is found. All owners must be gathered before the loop over the
    // drawing, or entities of a later project would be reported.
    for (int index = 1; GetProjectNameByIndex(index, project); ++index)
        VisitPictures(project,
                      [&](int, long, const AcDbObjectIdArray& ids) { owned.insert(ids.begin(), ids.end()); });
    CollectTagged(owned);
    for (const AcDbObjectId& id : EntitiesInDrawingOrder()) {
        const Opened<AcDbEntity> entity(id);
        if (!entity || owned.contains(id)) continue;
        // The path that a surface was asked to cross is the user's to erase.
        const bool isOfUser =
            entity->layer() == "cdt_intersect" || (entity->layer() == "0" && entity->xData().empty());
        if (!isOfUser) strays.insert(FormatText("%s on %s", entity->isA()->name, entity->layer()));
    }
    std::string text;
    for (const std::string& stray : strays) text += stray + "\n";
    return text;
}
