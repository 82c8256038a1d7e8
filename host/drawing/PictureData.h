#pragma once

#include "platform/database/objects/ObjectId.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class ResultBuffer;

// What an application has stored with each picture of a kind that the drawing shows, but for those of the
// projects that are left out.
std::vector<ResultBuffer> GetPictureData(int kind, std::string_view application,
                                         const std::function<bool(const std::string& project)>& isLeftOut);

// The entities that the drawing shows for a project, by the first number of their groups.
std::map<long, AcDbObjectIdArray> GetPicturesByOwner(std::string_view project);

// What no project has drawn, but the user himself or another program.
AcDbObjectIdArray FindEntitiesWithoutPicture();
