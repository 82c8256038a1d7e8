#pragma once

#include "model/objects/DesignObjectKind.h"

#include <memory>

class c_RuMnDesignObject;
class c_RuMnFolderOfObjects;

// Road, railway and the other kinds register here how an empty one of them is made, so that a workspace file
// can be read by a model that knows none of them. Null takes a kind out again. Gives the maker there was.
using DesignObjectMaker = std::unique_ptr<c_RuMnDesignObject> (*)(c_RuMnFolderOfObjects* parent);
DesignObjectMaker RegisterDesignObjectKind(DesignObjectKind kind, DesignObjectMaker make);

// Without a name, and not yet in its parent's list. Null for a kind that nobody has registered.
std::unique_ptr<c_RuMnDesignObject> MakeDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent);
