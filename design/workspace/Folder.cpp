/*
 * Keeps a tree of folders that own design objects, and writes and reads it as nested records. A
 * folder knows only its parent, whose type decides how the search for the project and the notice
 * of a change go on upwards. Objects are added by Append, which marks the change and places
 * profiles; loading puts them straight into the lists and does neither.
 */
#include "design/workspace/Folder.h"

#include "design/workspace/Workspace.h"
#include "model/records/RecordText.h"

c_RuMnFolderOfObjects::c_RuMnFolderOfObjects(c_RuMnBaseObject* parent, std::string_view name)
    : c_RuMnBaseObject(ObjectType::Folder), m_parent(parent), m_name(name) {}

void c_RuMnFolderOfObjects::SetName(std::string_view name) {
    m_name = name;
    MarkChanged();
}

c_RuMnFolderOfObjects* c_RuMnFolderOfObjects::GetParentFolder() const {
    return dynamic_cast<c_RuMnFolderOfObjects*>(m_parent);
}

c_RuMnDesignProject* c_RuMnFolderOfObjects::GetProject() const {
    // Climbs one parent for each call. A drain folder in a road goes on from the road to the
    // road's own folder, and so up to the project. A null parent fails all three casts and gives
    // null.
    if (const c_RuMnFolderOfObjects* folder = GetParentFolder()) return folder->GetProject();
    if (const c_RuMnDesignObject* object = ToDesignObject(m_parent)) return object->GetProject();
    return dynamic_cast<c_RuMnDesignProject*>(m_parent);
}

std::vector<c_RuMnDesignObject*> c_RuMnFolderOfObjects::GetAllObjects() const {
    std::vector<c_RuMnDesignObject*> all;
    for (c_RuMnDesignObject& object : m_objects.Items()) all.push_back(&object);
    // Depth first, and this order is what the workspace's GetObjectOrdinal counts by. Folders that
    // an object keeps for itself, such as a road's drain folders, aren't entered.
    for (const c_RuMnFolderOfObjects& folder : m_subFolders.Items())
        std::ranges::copy(folder.GetAllObjects(), std::back_inserter(all));
    return all;
}

c_RuMnDesignObject* c_RuMnFolderOfObjects::Append(std::unique_ptr<c_RuMnDesignObject> object) {
    object->SetParentFolder(this);
    MarkChanged();
    c_RuMnDesignObject* const added = m_objects.AddTail(std::move(object));
    // Has to follow AddTail, because PlaceProfiles finds the objects by walking the folders.
    if (c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace()) workspace->PlaceProfiles();
    return added;
}

c_RuMnFolderOfObjects* c_RuMnFolderOfObjects::AddSubFolder(std::string_view name) {
    // The root has depth 0, so the deepest folder that can be made has depth 32, and that one
    // takes no sub-folder.
    if (GetDepth() >= MaxDepth) return nullptr;
    MarkChanged();
    return m_subFolders.AddTail(std::make_unique<c_RuMnFolderOfObjects>(this, name));
}

std::unique_ptr<c_RuMnDesignObject> c_RuMnFolderOfObjects::RemoveObject(const c_RuMnDesignObject* object) {
    std::unique_ptr<c_RuMnDesignObject> removed = m_objects.Remove(object);
    if (!removed) return nullptr;
    // The object may outlive this folder or go to another one, so it must not keep pointing here.
    // Until it is added again its GetProject gives null.
    removed->SetParentFolder(nullptr);
    MarkChanged();
    return removed;
}

std::unique_ptr<c_RuMnFolderOfObjects> c_RuMnFolderOfObjects::RemoveSubFolder(
    const c_RuMnFolderOfObjects* folder) {
    std::unique_ptr<c_RuMnFolderOfObjects> removed = m_subFolders.Remove(folder);
    if (!removed) return nullptr;
    removed->m_parent = nullptr;
    // Called on this folder, since the one taken out has no way up to the project any more.
    MarkChanged();
    return removed;
}

int c_RuMnFolderOfObjects::GetDepth() const {
    // Counts folders only. The first folder in a road is a root again, with depth 0, however deep
    // the road itself lies.
    return IsRootFolder() ? 0 : GetParentFolder()->GetDepth() + 1;
}

// A folder has no use for the flag: it goes to the project or design object that holds the tree.
void c_RuMnFolderOfObjects::MarkChanged() {
    if (c_RuMnFolderOfObjects* folder = GetParentFolder())
        folder->MarkChanged();
    else if (auto* object = dynamic_cast<c_RuMnDesignObject*>(m_parent))
        object->MarkChanged();
    else if (m_parent)
        m_parent->SetModified(true);
}

bool c_RuMnFolderOfObjects::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    WriteRecordText(out, m_name);
    // Load reads in this same order: name, sub-folders with their count, then objects with theirs.
    out.UInt32(m_subFolders.GetCount());
    for (const c_RuMnFolderOfObjects& folder : m_subFolders.Items())
        if (!folder.Save(out)) return false;
    out.UInt32(m_objects.GetCount());
    for (const c_RuMnDesignObject& object : m_objects.Items()) {
        // Stands before the object's own record, because the reader must know the kind to make an
        // object that can read the rest.
        out.UInt32(static_cast<std::uint32_t>(object.GetObjectKind()));
        if (!object.Save(out)) return false;
    }
    return true;
}

bool c_RuMnFolderOfObjects::Load(RecordReader& in) {
    const RecordNesting nesting(in);
    if (!c_RuMnBaseObject::Load(in)) return false;
    m_name = ReadRecordText(in);
    return LoadSubFolders(in) && LoadObjects(in);
}

bool c_RuMnFolderOfObjects::LoadSubFolders(RecordReader& in) {
    // The count only bounds the loop. If it is too high, the first folder that can't be read ends
    // the loading.
    for (std::uint32_t count = in.UInt32(); count > 0; --count) {
        auto folder = std::make_unique<c_RuMnFolderOfObjects>(this);
        if (!folder->Load(in)) return false;
        m_subFolders.AddTail(std::move(folder));
    }
    return in.Ok();
}

bool c_RuMnFolderOfObjects::LoadObjects(RecordReader& in) {
    for (std::uint32_t count = in.UInt32(); count > 0; --count) {
        const auto kind = DesignObjectKind(in.UInt32());
        std::unique_ptr<c_RuMnDesignObject> object = ReadDesignObject(kind, this, in);
        if (!object) return false;
        // Not by Append, which would run PlaceProfiles over a half-read tree after each object.
        m_objects.AddTail(std::move(object));
    }
    return in.Ok();
}
