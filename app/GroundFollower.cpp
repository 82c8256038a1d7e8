#include "app/GroundFollower.h"

#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "model/application/DesignResources.h"
#include "platform/database/Database.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "terrain/application/TerrainApplication.h"

GroundFollower::GroundFollower() : m_editor(FindHostService<AcEditor>("AcEditor")) {
    if (m_editor) m_editor->addReactor(this);
    SetPaletteListener([this] { follow(); });
    m_drawn.Renew();
}

GroundFollower::~GroundFollower() {
    SetPaletteListener({});
    if (m_editor) m_editor->removeReactor(this);
}

void GroundFollower::follow() {
    if (!GetCurrentWorkspace()) return;
    followGround();
    followEdits();
}

void GroundFollower::followEdits() {
    const c_Ruvi_ResourceOverride resources;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        c_RuRdRoadObject* const road = ToRoadObject(object);
        if (!road) continue;
        const bool hasFollowed = road->GetDrawnSections().FollowChanges();
        // Undo would take these pictures alone back.
        if (road->DrawWhatWaits() || hasFollowed) NoteModuleDataChanged();
    }
}

void GroundFollower::followGround() {
    GroundStamp opened;
    opened.ComesWithTerrain();  // the pictures of a workspace that was opened are as they were saved
    if (m_drawn.IsCurrent() || opened.IsCurrent()) return m_drawn.Renew();

    const c_Ruvi_ResourceOverride resources;
    // For a road it is a change like any other.
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
        if (!ToRoadObject(object) && IsDrawn(*object, DrawingGroup::Profile)) object->DrawVp();
    m_drawn.Renew();
    NoteModuleDataChanged();  // undo would bring back pictures of the old ground
}
