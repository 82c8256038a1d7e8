#include "app/GroundFollower.h"

#include "alignment/Alignment.h"
#include "app/KeptGround.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/PictureData.h"
#include "model/application/DesignResources.h"
#include "platform/database/Database.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Record.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/sections/BodiesInTime.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/drawing/DrawnGroups.h"
#include "terrain/ui/PaletteCommands.h"

#include <algorithm>
#include <functional>
#include <set>

namespace {

constexpr std::string_view SavedState = "RuviSavedState", SavedObjects = "RuviSavedObjects";
enum GroupCode { ApplicationName = 1001, Text = 1000, Number = 1071 };

std::string HashOf(const RecordWriter& record) {
    return std::to_string(std::hash<std::string>()(record.Data()));
}

// The pictures show the ground too, which objects don't keep themselves.
std::string StateOfGround() {
    RecordWriter out(RecordWriter::Use::Compared);
    for (const auto& surface : GetZeminApp()->GetDatabase().GetPovrsine()) surface->WriteShape(out);
    return HashOf(out);
}

ResultBuffer StateOf(const c_RuMnDesignObject& object, const std::string& ground) {
    RecordWriter out(RecordWriter::Use::Compared);
    object.Save(out);
    return ResultBuffer().add(ApplicationName, SavedState).add(Text, HashOf(out)).add(Text, ground);
}

bool IsShown(const c_RuMnDesignObject& object) {
    return IsDrawn(object, DrawingGroup::Plan) || IsDrawn(object, DrawingGroup::Profile) ||
           IsDrawn(object, DrawingGroup::Sections);
}

std::vector<c_RuMnDesignObject*> FindDrawnObjects() {
    std::vector<c_RuMnDesignObject*> drawn = GetCurrentWorkspace()->GetAllObjects();
    std::erase_if(drawn, [](const c_RuMnDesignObject* object) { return !IsShown(*object); });
    return drawn;
}

// All that the workspace has, whether or not it's drawn.
ResultBuffer NumbersOfObjects() {
    ResultBuffer numbers;
    numbers.add(ApplicationName, SavedObjects);
    for (const c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects())
        numbers.add(Number, static_cast<std::int32_t>(object->GetId().GetId()));
    return numbers;
}

// What the workspace had when the state of that object was saved.
std::set<std::int32_t> GetObjectsSavedWith(const c_RuMnDesignObject& object) {
    std::set<std::int32_t> numbers;
    if (FindDrawingGroupItems(object, DrawingGroup::SavedState).empty()) return numbers;
    const DrawingGroupScope group(object, DrawingGroup::SavedState);
    for (const ResultItem& item : GetGraphicalInterface().GetObjectGroupXData(SavedObjects))
        if (item.code == Number) numbers.insert(item.integer());
    return numbers;
}

// A workspace that is opened again can bring them back, but not their pictures.
bool WasSavedWithDeletedObjects(const c_RuMnDesignObject& object) {
    return std::ranges::any_of(GetObjectsSavedWith(object), [](std::int32_t number) {
        return !FindObject<c_RuMnDesignObject>(c_RuMnBaseObjectId(static_cast<std::uint32_t>(number)));
    });
}

// The names of those that the workspace has got since the drawing was saved, and that it doesn't show. What
// the user hadn't drawn then, he may not want in this drawing. Where that doesn't say, those are named that
// it has shown before.
std::string FindMissingObjects(const std::vector<c_RuMnDesignObject*>& drawn) {
    std::set<std::int32_t> known;
    for (const c_RuMnDesignObject* const object : drawn) known.merge(GetObjectsSavedWith(*object));
    const auto isMissing = [&](const c_RuMnDesignObject& object) {
        return known.empty() ? !FindDrawingGroupItems(object, DrawingGroup::Plan).empty()
                             : !known.contains(static_cast<std::int32_t>(object.GetId().GetId()));
    };
    std::string names;
    for (c_RuMnDesignObject* const object : GetCurrentWorkspace()->GetAllObjects())
        if (!object->GetOs().IsEmpty() && std::ranges::find(drawn, object) == drawn.end() &&
            isMissing(*object))
            AddToList(names, object->GetName());
    return names;
}

AcDbObjectIdArray FindDesignPictures() {
    AcDbObjectIdArray pictures;
    if (const c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace())
        for (const c_RuMnDesignProject& project : workspace->GetProjects().Items())
            for (const auto& [owner, entities] : GetPicturesByOwner(project.GetGuid()))
                pictures.insert(pictures.end(), entities.begin(), entities.end());
    return pictures;
}

// False where the object was drawn since the drawing was last saved.
bool HasSavedState(const c_RuMnDesignObject& object) {
    return !FindDrawingGroupItems(object, DrawingGroup::SavedState).empty();
}

ResultBuffer SavedStateOf(const c_RuMnDesignObject& object) {
    if (!HasSavedState(object)) return {};
    const DrawingGroupScope group(object, DrawingGroup::SavedState);
    return GetGraphicalInterface().GetObjectGroupXData(SavedState);
}

// Drawings of earlier versions don't say, or know nothing of the ground.
bool WasSavedOtherwise(const c_RuMnDesignObject& object, const std::string& ground) {
    if (!HasSavedState(object)) return false;
    const ResultBuffer saved = SavedStateOf(object);
    ResultBuffer now = StateOf(object, ground);
    if (saved.size() + 1 == now.size()) now.pop_back();
    return saved != now;
}

bool WasSavedOnOtherGround(const c_RuMnDesignObject& object, const std::string& ground) {
    const ResultBuffer saved = SavedStateOf(object), now = StateOf(object, ground);
    return saved.size() == now.size() && saved.back() != now.back();
}

}  // namespace

GroundFollower::GroundFollower() : m_editor(FindHostService<AcEditor>("AcEditor")) {
    if (m_editor) m_editor->addReactor(this);
    SetPaletteListener([this] { follow(); });
    SetDesignPictures(FindDesignPictures);
    SetGroundListener(NoteGroundUnderDesign);
    m_drawn.Renew();
}

GroundFollower::~GroundFollower() {
    SetPaletteListener({});
    SetDesignPictures({});
    SetGroundListener({});
    if (m_editor) m_editor->removeReactor(this);
}

void GroundFollower::follow() {
    if (!GetCurrentWorkspace()) return;
    if (m_workspace.lock() != CurrentObjectMap()) followChangesWhileClosed();
    followGround();
    followEdits();
}

void GroundFollower::drawingOpened() {
    m_workspace.reset();
    if (!GetCurrentWorkspace()) return;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects())
        if (c_RuRdRoadObject* const road = ToRoadObject(object)) road->GetDrawnSections().Forget();
}

// The drawing has followed the workspace that leaves, and no longer shows what was saved with it.
void GroundFollower::commandWillStart(const std::string& name) {
    if (name == "RuViOpenWorkspace" || name == "RuViNewWorkspace") noteState(States::Outdated);
}

void GroundFollower::noteState(States which) {
    if (!GetCurrentWorkspace() || !GetCurrentDatabase()) return;
    std::vector<c_RuMnDesignObject*> shown = FindDrawnObjects();
    if (shown.empty()) return;
    const std::string ground = StateOfGround();
    if (which == States::Outdated)
        std::erase_if(shown, [&](const c_RuMnDesignObject* object) {
            return HasSavedState(*object) && !WasSavedOtherwise(*object, ground) &&
                   !WasSavedWithDeletedObjects(*object);
        });
    if (shown.empty()) return;  // and the drawing stays as it is

    const DocumentLock lock;
    GetCurrentDatabase()->undoJournal().endStep();  // undo goes on with what was done before
    for (const std::string_view application : {SavedState, SavedObjects})
        GetCurrentDatabase()->registerApplication(application);
    const ResultBuffer objects = NumbersOfObjects();
    for (const c_RuMnDesignObject* object : shown) {
        const DrawingGroupScope group(*object, DrawingGroup::SavedState);
        GetGraphicalInterface().SetObjectGroupXData(StateOf(*object, ground));
        GetGraphicalInterface().SetObjectGroupXData(objects);
    }
}

void GroundFollower::followChangesWhileClosed() {
    m_workspace = CurrentObjectMap();
    if (!GetCurrentDatabase()) return;
    const c_Ruvi_ResourceOverride resources;
    const std::vector<c_RuMnDesignObject*> drawn = FindDrawnObjects();
    if (const std::string missing = FindMissingObjects(drawn); !missing.empty())
        acutPrintf("\n" + LoadRuviString(DrawnSectionText::NotDrawnHere), missing);
    if (drawn.empty()) return;
    const std::string ground = StateOfGround();
    if (std::ranges::any_of(drawn,
                            [&](const auto* object) { return WasSavedOnOtherGround(*object, ground); }))
        for (const auto& surface : GetZeminApp()->GetDatabase().GetPovrsine()) DrawAnew(*surface);
    std::string names;
    for (c_RuMnDesignObject* object : drawn) {
        if (!WasSavedOtherwise(*object, ground)) continue;
        AddToList(names, object->GetName());
        if (c_RuRdRoadObject* const road = ToRoadObject(object)) {
            road->GetDrawnSections().TakeForOld();
            continue;
        }
        if (IsDrawn(*object, DrawingGroup::Plan)) object->DrawOs(false);
        if (IsDrawn(*object, DrawingGroup::Profile)) object->DrawVp();
    }
    if (names.empty()) return;
    acutPrintf("\n" + LoadRuviString(DrawnSectionText::ChangedWhileClosed), names);
    NoteModuleDataChanged();  // undo would bring back the old pictures
}

void GroundFollower::followEdits() {
    const c_Ruvi_ResourceOverride resources;
    for (c_RuMnDesignObject* object : GetCurrentWorkspace()->GetAllObjects()) {
        c_RuRdRoadObject* const road = ToRoadObject(object);
        if (!road) continue;
        UpdateDistancePointsDialog(*road);
        if (IsShown(*road)) road->GetBodiesInTime().CalculateUnknown(*road);
        PrintChangedBodies(*road);  // before the plan has only the carriageway calculated
        const bool hasFollowed = road->GetDrawnSections().FollowChanges();
        // Undo would take these pictures alone back.
        if (road->DrawWhatWaits() || hasFollowed) NoteModuleDataChanged();
        PrintChangedBodies(*road);
        road->GetDrawnSections().ForgetTold();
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
