/*
 * Carries the arguments of a command from a palette or dialog to the moment the host runs it. A
 * launch function first stores what the command needs in the variables here, then sends the
 * command's name. The command later collects it through a Take function, which also resets it, so
 * an argument serves one run.
 */
#include "road/ui/commands/Launchers.h"

#include "design/objects/DesignObjectPointer.h"
#include "host/prompts/EditorInterface.h"
#include "road/RoadObject.h"
#include "road/ui/commands/CommandObject.h"

#include <optional>
#include <utility>

namespace {

DesignObjectPointer ownerOfDistancePoints;
DesignObjectPointer objectOfOpisi;
std::optional<std::pair<AcGePoint2d, AcGePoint2d>> viewWindow;
bool isViewWindowPending = false;
bool zoomsAlways = true;

}  // namespace

void SendDesignCommand(std::string_view command) {
    GetEditorInterface().SendCommandToDocument(std::string(command) + "\n", true);
}

void Launcher::operator()(c_RuMnDesignObject& object) const {
    // Stored before the send, because the command reads it only when it runs; a later launch
    // replaces it.
    SetCommandDesignObject(&object);
    SendDesignCommand(command);
}

void LaunchDrawOs(c_RuMnDesignObject& object, bool withTrup) {
    Launcher{withTrup ? "ruvidrawoswithtrup" : "ruvidrawos"}(object);
}

void LaunchDrawProfiliList(c_RuMnDesignObject& object) {
    Launcher{"RuViDrawProfiliList"}(object);
    LaunchZoomWindow(object);
}

void LaunchZoomOs(c_RuMnDesignObject& object, bool always) {
    zoomsAlways = always;
    Launcher{"ruvizoomos"}(object);
}

void LaunchZemin() {
    SendDesignCommand("RuViZemin");
}

void LaunchNewDistPoint(c_RuRdRoadObject& road) {
    ownerOfDistancePoints.Set(&road);
    SendDesignCommand("RuViNewDistPoint");
}

void LaunchOpisiObjektov(c_RuMnDesignObject& object) {
    objectOfOpisi.Set(&object);
    SendDesignCommand("RuViOpisiObjektov");
}

void SetPendingViewWindow(const AcGePoint2d& first, const AcGePoint2d& second) {
    viewWindow.emplace(first, second);
    RaisePendingViewWindow();
}

void RaisePendingViewWindow() {
    isViewWindowPending = true;
}

c_RuRdRoadObject* TakePendingDistancePoints() {
    return ToRoadObject(ownerOfDistancePoints.Take());
}

c_RuMnDesignObject* TakePendingOpisiObjektov() {
    return objectOfOpisi.Take();
}

bool TakePendingViewWindow(AcGePoint2d& first, AcGePoint2d& second) {
    // The flag is cleared even when there is no window. The corners stay in viewWindow, so
    // RaisePendingViewWindow can offer them again.
    if (!std::exchange(isViewWindowPending, false) || !viewWindow) return false;
    std::tie(first, second) = *viewWindow;
    return true;
}

bool TakeZoomAlways() {
    // Going back to true confines a launcher's false to the next zoom.
    return std::exchange(zoomsAlways, true);
}
