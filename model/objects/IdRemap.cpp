/*
 * Keeps the active id remap and renumbers the references that wait in it. Remaps are chained
 * through m_outer, so they must end in the reverse order of their making. Apply uses up both the
 * pairs and the queue.
 */
#include "model/objects/IdRemap.h"

#include <utility>

namespace {

ObjectIdRemap* activeRemap = nullptr;

}  // namespace

ObjectIdRemap::ObjectIdRemap() : m_outer(std::exchange(activeRemap, this)) {}

ObjectIdRemap::~ObjectIdRemap() {
    ForgetQueue();
    activeRemap = m_outer;
}

void ObjectIdRemap::Apply(bool isFromHere) {
    for (c_RuMnObjectRef* reference : m_queue) {
        const auto found = m_newIds.find(reference->m_id);
        if (found != m_newIds.end())
            reference->m_id = found->second;
        else if (!isFromHere)
            reference->m_id = {};
    }
    ForgetQueue();
    m_newIds.clear();
}

ObjectIdRemap* ObjectIdRemap::Active() {
    return activeRemap;
}

void ObjectIdRemap::ForgetQueue() {
    // s_waiting counts over all queues, so this queue's share must come off before it is emptied.
    c_RuMnObjectRef::s_waiting -= m_queue.size();
    m_queue.clear();
}

bool IsObjectIdRemapActive() {
    return activeRemap != nullptr;
}

void AddObjectIdPair(c_RuMnBaseObjectId stored, c_RuMnBaseObjectId now) {
    if (activeRemap) activeRemap->m_newIds[stored] = now;
}
