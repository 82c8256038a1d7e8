#pragma once

#include <string>

// What the modules have drawn, but which belongs to nothing that is still there: each kind on a line.
std::string FindStrayEntities();
