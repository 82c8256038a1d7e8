/*
 * Holds the one design object that commands act on and vets its kind before a command body runs.
 * Launchers store it through the setter, and the OnObject and OnRoad templates fetch it through
 * the Require functions, so a body is entered only with a fitting object.
 */
#include "road/ui/commands/CommandObject.h"

#include "design/objects/DesignObjectPointer.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "road/RoadObject.h"

namespace {

enum class CommandObjectText { NoObject = 50800, WrongKind = 50801 };

DesignObjectPointer commandObject;

}  // namespace

c_RuMnDesignObject* GetCommandDesignObject() {
    return commandObject.Get();
}

void SetCommandDesignObject(c_RuMnDesignObject* object) {
    commandObject.Set(object);
}

c_RuMnDesignObject* RequireCommandObject(ObjectKinds kinds) {
    c_RuMnDesignObject* const object = commandObject.Get();
    if (object && kinds.Has(object->GetObjectKind())) return object;
    // GetName is reached only for an object of the wrong kind; null picks the other text.
    ReportFailure(object ? FormatText(LoadRuviString(CommandObjectText::WrongKind), object->GetName())
                         : LoadRuviString(CommandObjectText::NoObject));
    return nullptr;
}

c_RuRdRoadObject* RequireCommandRoad(ObjectKinds kinds) {
    return ToRoadObject(RequireCommandObject(kinds));
}

DesignCommandScope::DesignCommandScope() {
    GetDisplay().focusDrawing();
}
