/*
 * Ties a design object to its folder and project: a change is passed up to the project, and
 * destruction is told to the pointers that still name the object. Reading from a record goes
 * through ReadDesignObject, which has an object of the kind made and then lets it load itself.
 */
#include "design/objects/DesignObject.h"

#include "design/objects/DesignObjectMakers.h"
#include "design/objects/DesignObjectPointer.h"
#include "design/workspace/Project.h"

c_RuMnDesignObject::c_RuMnDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : SectionedRoute(name), m_parent(parent) {}

c_RuMnDesignObject::~c_RuMnDesignObject() {
    DesignObjectPointer::Release(*this);
}

c_RuMnDesignProject* c_RuMnDesignObject::GetProject() const {
    return m_parent ? m_parent->GetProject() : nullptr;
}

void c_RuMnDesignObject::SetModified(bool modified) {
    // Filling an object from a workspace file changes nothing that the user would have to save.
    if (CurrentObjectMap() && CurrentObjectMap()->IsLoading()) return;
    c_RuMnBaseObject::SetModified(modified);
    // Only a set flag goes up. Clearing one object's flag says nothing about the project, where
    // changes of other objects may still be unsaved.
    if (c_RuMnDesignProject* project = GetProject(); project && modified) project->SetModified(true);
}

bool c_RuMnDesignObject::Load(RecordReader& in) {
    const RouteBeingLoaded loading(this);
    return SectionedRoute::Load(in);
}

std::unique_ptr<c_RuMnDesignObject> ReadDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent,
                                                     RecordReader& in) {
    std::unique_ptr<c_RuMnDesignObject> object = in.Ok() ? MakeDesignObject(kind, parent) : nullptr;
    const RouteBeingLoaded alsoForTheKindsOwnPart(object.get());
    if (object && object->Load(in) && in.Ok()) return object;
    in.Fail();
    return nullptr;
}
