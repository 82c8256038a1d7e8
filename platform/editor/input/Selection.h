#pragma once

#include "platform/editor/input/EntityPicking.h"
#include "platform/editor/input/InputSource.h"

// What an answer picks in the drawing. Null entity: a place where there is none.
struct PickedEntity {
    AcDbObjectId entity;
    AcGePoint3d point;
};

// None for an answer that names no place.
std::optional<PickedEntity> PickOf(const InputAnswer& answer, const EntityFilter& accepts = {});

// How far from a place lies what the user means by it, in drawing units: around the cursor what a hand can
// aim at, and around typed coordinates what they may be rounded by.
double PickReach();
double TypedReach();

// Takes out those on locked layers, which the user can't change, and says how many they were.
void LeaveOutLocked(AcDbObjectIdArray& entities);
