#pragma once

#include "platform/database/objects/ObjectExtras.h"

#include <string>
#include <string_view>

// Before release 13 records had no subclasses. A record that the host keeps as it is gets them, so that it
// can stand in a file of today.

// The last subclass of such a record. `flags` is the value of its group 70.
std::string SubclassOfOldRecord(std::string_view dxfName, int flags);

// Puts the groups under their subclasses.
void GiveSubclasses(std::string_view dxfName, const std::string& subclass, std::vector<KeptGroups>& groups);
// The same for the vertices of a mesh.
std::string VerticesWithSubclasses(const std::string& vertices, const std::string& subclass);

// A record without subclasses with those under which its class writes the same groups now. What the class
// doesn't write goes to the last one.
std::string WithSubclassesOf(const std::string& written, const std::string& record);

// Header variables that later releases don't know.
bool IsOldVariable(std::string_view name);
