/*
 * Issues ids, finds objects by them and holds the map that is current. Ids met in files raise the
 * same counter that new ones are taken from.
 */
#include "model/objects/ObjectMap.h"

#include <algorithm>
#include <utility>

namespace {

std::shared_ptr<ObjectMap> currentMap;

}  // namespace

c_RuMnBaseObjectId ObjectMap::NewObjectId() {
    // A file can bring the counter to its end; it then starts over, past the ids that are taken.
    do {
        // From the initial 1, the first id is 2. After the largest 32-bit value the sum wraps to
        // 0, which the loop passes over.
        m_lastId.SetId(m_lastId.GetId() + 1);
    } while (!m_lastId || m_objects.contains(m_lastId));
    return m_lastId;
}

void ObjectMap::RaiseLastId(c_RuMnBaseObjectId id) {
    m_lastId = std::max(m_lastId, id);
}

c_RuMnBaseObject* ObjectMap::Find(c_RuMnBaseObjectId id) const {
    const auto found = m_objects.find(id);
    return found == m_objects.end() ? nullptr : found->second;
}

const std::shared_ptr<ObjectMap>& CurrentObjectMap() {
    return currentMap;
}

std::shared_ptr<ObjectMap> SetCurrentObjectMap(std::shared_ptr<ObjectMap> map) {
    return std::exchange(currentMap, std::move(map));
}

// Remembers the earlier state, so that a guard within a file load doesn't end the loading.
WithoutIds::WithoutIds() : m_map(CurrentObjectMap().get()), m_wasLoading(m_map && m_map->IsLoading()) {
    if (m_map) m_map->SetLoading(true);
}

WithoutIds::~WithoutIds() {
    if (m_map) m_map->SetLoading(m_wasLoading);
}
