/*
 * Stores references as bare ids and tracks which of them wait for an id remap. Load enters a
 * reference in the active remap's queue by its address, and setting it anew takes it out, so that
 * Apply leaves the new id alone.
 */
#include "model/objects/ObjectRef.h"

#include "model/objects/IdRemap.h"

void c_RuMnObjectRef::SetObject(const c_RuMnBaseObject* object) {
    // Being findable is no part of an object's value.
    if (object) const_cast<c_RuMnBaseObject*>(object)->RegisterInWorkspace();
    *this = c_RuMnObjectRef(object ? object->GetId() : c_RuMnBaseObjectId());
}

bool c_RuMnObjectRef::Save(RecordWriter& out) const {
    m_id.Save(out);
    return true;
}

bool c_RuMnObjectRef::Load(RecordReader& in, bool queueForRemap) {
    WaitFor(queueForRemap ? ObjectIdRemap::Active() : nullptr);
    return m_id.Load(in);
}

ObjectIdRemap* c_RuMnObjectRef::FindRemap() const {
    ObjectIdRemap* remap = s_waiting > 0 ? ObjectIdRemap::Active() : nullptr;
    while (remap && !remap->m_queue.contains(const_cast<c_RuMnObjectRef*>(this))) remap = remap->m_outer;
    return remap;
}

void c_RuMnObjectRef::WaitFor(ObjectIdRemap* remap) {
    ObjectIdRemap* const before = FindRemap();
    if (before == remap) return;
    // Leaves the old queue before it enters another, so that a reference stands in one at most and
    // s_waiting matches the total of the queues.
    if (before) s_waiting -= before->m_queue.erase(this);
    if (remap) s_waiting += remap->m_queue.insert(this).second;
}

bool c_RuMnObjectsRefList::Save(RecordWriter& out) const {
    out.List(*this, [&](const c_RuMnObjectRef& reference) { reference.Save(out); });
    return true;
}

bool c_RuMnObjectsRefList::Load(RecordReader& in) {
    return in.List(*this, sizeof(std::uint32_t), [&] {
        // This local is what Load puts in the queue; copies of it join the queue too, so the
        // list's element still waits once the local is gone.
        c_RuMnObjectRef reference;
        reference.Load(in);
        return reference;
    });
}
