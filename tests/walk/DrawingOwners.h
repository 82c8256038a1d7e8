#pragma once

#include "platform/database/objects/ObjectId.h"

#include <string>

// The entities of the pictures that the workspace's design objects have in the drawing.
AcDbObjectIdArray FindDesignPictures();

// What the modules have drawn, but which belongs to nothing that is still there: each kind on a line.
std::string FindStrayEntities();
