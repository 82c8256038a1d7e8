#pragma once

#include "platform/database/objects/ObjectId.h"

#include <string_view>
#include <vector>

// Records all that is drawn while it stands in the object group of a picture:
//
//     c_ObjectGroupGuard group(project, GroupOfSurface, surfaceId, 0);
//     group.EraseGroup();  // the picture drawn before
//     ... draw ...
class c_ObjectGroupGuard {
public:
    // Without a drawing no group begins, and the operations do nothing.
    c_ObjectGroupGuard(std::string_view project, int kind, long id1, long id2);
    ~c_ObjectGroupGuard();
    c_ObjectGroupGuard(const c_ObjectGroupGuard&) = delete;
    c_ObjectGroupGuard& operator=(const c_ObjectGroupGuard&) = delete;

    // False when no group began.
    bool EraseGroup();
    // For an entity that wasn't added through the drawing interface.
    void Add(const AcDbObjectId& id);

private:
    bool m_began;
};

// The second numbers of those groups of the drawing whose keys begin so.
std::vector<long> FindObjectGroups(std::string_view project, int kind, long id1);

// Erase all pictures of a project that has drawn into the drawing, or those whose keys begin so.
void EraseObjectGroups(std::string_view project);
void EraseObjectGroups(std::string_view project, int kind, long id1);
// Whether undo could bring those back: not those that may be old.
bool CanUndoErasing(std::string_view project, int kind, long id1);
