/*
 * Copies the open project's name and the keys of the listed surfaces, and later erases the
 * pictures filed under them, provided that the open project has another name by then.
 */
#include "terrain/commands/ProjectPictures.h"

#include "host/drawing/ObjectGroup.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"

ProjectPictures::ProjectPictures() : m_database(GetZeminDatabaseName()) {
    const c_trPovrsinaList* const list = c_trPovrsinaList::Get();
    if (!list) return;
    for (const auto& surface : list->GetSurfaces()) m_surfaces.push_back(surface->GetKey());
}

void ProjectPictures::EraseIfReplaced() const {
    if (m_database == GetZeminDatabaseName()) return;
    EraseObjectGroups(m_database);
    for (const std::string& key : m_surfaces) EraseTinPictures(key);
}
