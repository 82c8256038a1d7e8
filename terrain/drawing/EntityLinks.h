#pragma once

#include "platform/database/objects/Object.h"
#include "terrain/model/TerrainIds.h"

// Entities in a drawing that show a terrain point or a string name it in their extended data, with the
// project that it belongs to: GetProjectIndexOrAdd of the database's name.

// Lets the current drawing hold such data; for every drawing that is loaded.
void RegisterZeminRegApp();

ResultBuffer BuildTockaXData(int projectNumber, const c_RuTrTockaId& id, const c_RuTrPovrsinaId& povrsina);
ResultBuffer BuildNizXData(int projectNumber, const c_RuTrNizId& id, const c_RuTrPovrsinaId& povrsina);

// True when the entity shows a record of the open terrain project. One of another project gives its ids all
// the same; otherwise the id is 0. Entities of older drawings name no surface and get the first one.
bool ReadTockaXData(const AcDbObjectId& entity, c_RuTrTockaId& id, c_RuTrPovrsinaId& povrsina);
bool ReadTockaXData(const AcDbObject& entity, c_RuTrTockaId& id, c_RuTrPovrsinaId& povrsina);
bool ReadNizXData(const AcDbObjectId& entity, c_RuTrNizId& id, c_RuTrPovrsinaId& povrsina);
bool ReadNizXData(const AcDbObject& entity, c_RuTrNizId& id, c_RuTrPovrsinaId& povrsina);
