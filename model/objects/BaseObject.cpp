#include "model/objects/BaseObject.h"

#include "model/objects/IdRemap.h"

c_RuMnBaseObject::c_RuMnBaseObject(ObjectType type) : m_type(type) {
    RegisterInWorkspace();
}

c_RuMnBaseObject::~c_RuMnBaseObject() {
    Unregister();
}

bool c_RuMnBaseObject::BeginEdit() {
    SetFlag(InEdit, true);
    return true;
}

bool c_RuMnBaseObject::EndEdit() {
    SetFlag(InEdit, false);
    SetModified(false);
    return true;
}

void c_RuMnBaseObject::SetModified(bool modified) {
    SetFlag(Modified, modified);
}

bool c_RuMnBaseObject::SetErased() {
    SetFlag(Erased, true);
    return true;
}

bool c_RuMnBaseObject::Unerase() {
    SetFlag(Erased, false);
    return true;
}

void c_RuMnBaseObject::RegisterInWorkspace() {
    const auto& map = CurrentObjectMap();
    if (m_map || !map) return;
    if (!m_id) {
        if (map->IsLoading()) return;
        m_id = map->NewObjectId();
    }
    m_map = map;
    map->m_objects[m_id] = this;
    map->RaiseLastId(m_id);
    SetFlag(Registered, true);
}

bool c_RuMnBaseObject::Save(RecordWriter& out) const {
    out.UInt32(static_cast<std::uint32_t>(m_type));
    // Lines that follow from others are made anew, with new ids, whenever they are calculated.
    if (!out.IsComparing()) m_id.Save(out);
    // Whether it was saved since is nothing of its own.
    out.UInt8(out.IsComparing() ? m_flags & ~Modified : m_flags);
    return true;
}

bool c_RuMnBaseObject::Load(RecordReader& in) {
    if (ObjectType(in.UInt32()) != m_type) in.Fail();
    return LoadIdAndFlags(in);
}

bool c_RuMnBaseObject::LoadIdAndFlags(RecordReader& in) {
    c_RuMnBaseObjectId stored;
    stored.Load(in);
    const std::uint8_t flags = in.UInt8();
    if (!in.Ok()) return false;

    if (IsObjectIdRemapActive()) {
        if (flags & Registered) AddObjectIdPair(stored, m_id);
    } else if (stored) {
        Unregister();
        m_id = stored;
        RegisterInWorkspace();
    }
    m_flags = flags;
    SetFlag(Registered, m_map != nullptr);
    return true;
}

void c_RuMnBaseObject::SetFlag(Flag flag, bool set) {
    m_flags = set ? m_flags | flag : m_flags & ~flag;
}

// A damaged file can give two objects one id; the entry is that of the later one.
void c_RuMnBaseObject::Unregister() {
    if (m_map && m_map->Find(m_id) == this) m_map->m_objects.erase(m_id);
    m_map.reset();
}
