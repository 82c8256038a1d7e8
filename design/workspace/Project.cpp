/*
 * Holds a project's name, GUID text, description counter and folder tree, and saves them in that
 * order. Changes in the tree arrive at SetModified and go on to the current workspace.
 */
#include "design/workspace/Project.h"

#include "design/workspace/Workspace.h"
#include "model/records/RecordText.h"
#include "platform/os/System.h"

c_RuMnDesignProject::c_RuMnDesignProject(std::string_view name)
    : c_RuMnBaseObject(ObjectType::Project), m_name(name), m_root(this, name) {}

void c_RuMnDesignProject::SetName(std::string_view name) {
    m_name = name;
    SetModified(true);
}

void c_RuMnDesignProject::NewGuid() {
    // Drawing groups are found by this text, so pictures drawn under an earlier one are no longer
    // found for the project's objects.
    m_guid = NewGuidText();
    std::erase_if(m_guid, [](char c) { return c == '{' || c == '-' || c == '}'; });
    m_guid += '0';
    SetModified(true);
}

bool c_RuMnDesignProject::MoveObjectToFolder(c_RuMnDesignObject* object, c_RuMnFolderOfObjects* folder) {
    if (!object || !folder || object->GetProject() != this || folder->GetProject() != this) return false;
    // GetParentFolder can't be null here, as GetProject has just found this project through it.
    // All refusals come before the removal, so a refused move leaves the object in its place.
    std::unique_ptr<c_RuMnDesignObject> moved = object->GetParentFolder()->RemoveObject(object);
    return moved && folder->AddObject(std::move(moved));
}

std::uint32_t c_RuMnDesignProject::NewDescriptionValueId() {
    return m_nextDescriptionValueId++;
}

void c_RuMnDesignProject::SetModified(bool modified) {
    c_RuMnBaseObject::SetModified(modified);
    if (modified && GetCurrentWorkspace()) GetCurrentWorkspace()->SetModified(true);
}

bool c_RuMnDesignProject::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    WriteRecordText(out, m_name);
    WriteRecordText(out, m_guid);
    out.UInt32(m_nextDescriptionValueId);
    return m_root.Save(out);
}

bool c_RuMnDesignProject::Load(RecordReader& in) {
    if (!c_RuMnBaseObject::Load(in)) return false;
    m_name = ReadRecordText(in);
    m_guid = ReadRecordText(in);
    // Files without IdCounter have a number here that isn't used; it is still read, or all that
    // follows would be read from the wrong place. Without DescriptionValueIds the counter keeps
    // its starting value, 20000.
    if (!LoadingHas(FileVersion::IdCounter)) in.UInt32();
    if (LoadingHas(FileVersion::DescriptionValueIds)) m_nextDescriptionValueId = in.UInt32();
    return m_root.Load(in);
}
