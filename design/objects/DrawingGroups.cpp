/*
 * Finds and erases what a design object has drawn. A group is addressed by the project's GUID
 * text, the group number, the object's id and an item number, which is 0 unless a picture is drawn
 * once for each item. DrawingGroupScope makes such a group the one in use, and the entities are
 * then read through the graphical interface while the scope stands.
 */
#include "design/objects/DrawingGroups.h"

#include "design/workspace/Project.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/Database.h"
#include "xsection/links/EntityLinks.h"

#include <algorithm>
#include <ranges>

namespace {

// The numbers 1 to 31, including gaps such as 3 to 8 that name no picture. SavedState, 32, lies
// outside, so erasing the pictures leaves it alone; a new picture has to fall within this range to
// be erased with the others.
constexpr auto AllGroups = std::views::iota(int(DrawingGroup::Plan), int(DrawingGroup::SheetFrames) + 1);

std::string_view ProjectKeyOf(const c_RuMnDesignObject& object) {
    const c_RuMnDesignProject* project = object.GetProject();
    return project ? project->GetGuid() : std::string_view();
}

}  // namespace

DrawingGroupScope::DrawingGroupScope(const c_RuMnDesignObject& object, DrawingGroup group, long item)
    : m_group(ProjectKeyOf(object), static_cast<int>(group), object.GetId().GetId(), item) {
    SetXDataProjectNumber(ProjectKeyOf(object));
}

bool IsDrawn(const c_RuMnDesignObject& object, DrawingGroup group) {
    // Answered before a scope locks the document and changes the project that links name.
    if (FindDrawingGroupItems(object, group).empty()) return false;
    const DrawingGroupScope picture(object, group);
    return std::ranges::any_of(GetGraphicalInterface().GetObjectGroupIds(),
                               [](const AcDbObjectId& id) { return bool(Opened<AcDbEntity>(id)); });
}

void EraseDrawingGroup(const c_RuMnDesignObject& object, DrawingGroup group, long item) {
    // The temporary scope lives to the end of the statement, so the document stays locked while
    // the group is erased.
    DrawingGroupScope(object, group, item).Erase();
}

std::vector<long> FindDrawingGroupItems(const c_RuMnDesignObject& object, DrawingGroup group) {
    return FindObjectGroups(ProjectKeyOf(object), static_cast<int>(group), object.GetId().GetId());
}

AcDbObjectIdArray GetDrawnEntities(const c_RuMnDesignObject& object, DrawingGroup group) {
    AcDbObjectIdArray entities;
    for (const long item : FindDrawingGroupItems(object, group)) {
        // Not by a scope: links that are drawn next would name this object's project.
        const c_ObjectGroupGuard picture(ProjectKeyOf(object), static_cast<int>(group),
                                         object.GetId().GetId(), item);
        std::ranges::copy(GetGraphicalInterface().GetObjectGroupIds(), std::back_inserter(entities));
    }
    return entities;
}

void EraseDrawingGroups(const c_RuMnDesignObject& object) {
    const DocumentLock lock;
    for (const int group : AllGroups)
        if (group != int(DrawingGroup::TrafficItem))
            EraseObjectGroups(ProjectKeyOf(object), group, object.GetId().GetId());
}

void EraseAllDrawingGroups(const c_RuMnDesignObject& object) {
    const DocumentLock lock;
    for (const int group : AllGroups) EraseObjectGroups(ProjectKeyOf(object), group, object.GetId().GetId());
}

bool CanUndoErasing(const c_RuMnDesignObject& object) {
    // One group that can't come back makes the answer false, as undo would then restore only a
    // part of the pictures.
    return std::ranges::all_of(AllGroups, [&](int group) {
        return CanUndoErasing(ProjectKeyOf(object), group, object.GetId().GetId());
    });
}
