#pragma once

#include "host/drawing/ObjectGroup.h"
#include "platform/editor/Documents.h"

class c_RuMnDesignObject;

// The pictures that a design object draws, each of which is replaced as a whole. Drawings store these
// numbers.
enum class DrawingGroup {
    Plan = 1,
    Profile = 2,
    Sections = 9,
    ProfileApexBand = 10,
    TrafficItem = 11,  // one for each item
    SectionMarkers = 12,
    PlanLeftBank = 15,
    PlanRightBank = 16,
    ProfileLeftBank = 17,
    ProfileRightBank = 18,
    SectionGroundInPlan = 19,
    ProfileGroundInPlan = 20,
    ProfileWater = 22,
    StakeOut = 23,
    ResultantSlopes = 24,
    Body3d = 30,
    SheetFrames = 31,  // one for each place
    SavedState = 32,   // no picture, but what the object was like when the drawing was saved
};

// While it stands the document is locked, what is drawn belongs to that picture of the object, and links name
// the object's project. Scopes nest.
//
//     DrawingGroupScope picture(road, DrawingGroup::Plan);
//     picture.Erase();  // what was drawn before
//     ... draw ...
class DrawingGroupScope {
public:
    DrawingGroupScope(const c_RuMnDesignObject& object, DrawingGroup group, long item = 0);

    void Erase() { m_group.EraseGroup(); }
    // For an entity that wasn't added through the drawing interface.
    void Add(const AcDbObjectId& entity) { m_group.Add(entity); }

private:
    DocumentLock m_lock;
    c_ObjectGroupGuard m_group;
};

// Whether anything of that picture is still in the drawing.
bool IsDrawn(const c_RuMnDesignObject& object, DrawingGroup group);
void EraseDrawingGroup(const c_RuMnDesignObject& object, DrawingGroup group, long item = 0);
// The items that have had such a picture in the drawing, in this sitting or an earlier one.
std::vector<long> FindDrawingGroupItems(const c_RuMnDesignObject& object, DrawingGroup group);
// What those pictures are made of. Erased entities are among them; they don't open.
AcDbObjectIdArray GetDrawnEntities(const c_RuMnDesignObject& object, DrawingGroup group);
// All its pictures but those of its traffic equipment, which knows what of them has to stay.
void EraseDrawingGroups(const c_RuMnDesignObject& object);
// These too: for an object that is about to be deleted.
void EraseAllDrawingGroups(const c_RuMnDesignObject& object);
// Whether the host's undo could bring all of them back: not once the model has changed since they were drawn.
bool CanUndoErasing(const c_RuMnDesignObject& object);
