#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <functional>
#include <string_view>

// Which entities can be picked; null for all.
using EntityFilter = std::function<bool(const AcDbObjectId&)>;

// As acedEntSel, but of the entities that `accepts` takes, whatever covers them. Where there is none the user
// is told what he needs to pick, and asked again; Enter alone gives RTNONE.
int acedPickAmong(const EntityFilter& accepts, std::string_view need, std::string_view prompt,
                  AcDbObjectId& entity, AcGePoint3d& point);
// That of the question that waits.
const EntityFilter& GetEntityFilter();

// Shows an entity as picked while the running command asks further questions.
void MarkEntity(const AcDbObjectId& entity);
void UnmarkEntities();
const AcDbObjectIdArray& GetMarkedEntities();
