#pragma once

#include "platform/editor/input/InputSource.h"

// What an answer picks in the drawing. Null entity: a place where there is none.
struct PickedEntity {
    AcDbObjectId entity;
    AcGePoint3d point;
};

// None for an answer that names no place.
std::optional<PickedEntity> PickOf(const InputAnswer& answer);

// Takes out those on locked layers, which the user can't change, and says how many they were.
void LeaveOutLocked(AcDbObjectIdArray& entities);
