#pragma once

#include "app/palette/MenuEntry.h"

#include <functional>

class c_RuMnDesignObject;

using ObjectAction = std::function<void(c_RuMnDesignObject&)>;

// What a menu entry, or the button that stands for it, does with the object. Null where it doesn't apply to
// the object's kind.
const ObjectAction* FindObjectAction(MenuEntry entry, const c_RuMnDesignObject& object);
