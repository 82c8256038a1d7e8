#pragma once

#include <string_view>

class SectionedRoute;

// The cross sections show each additional axis and grade line as a line of its name, and find only one line
// of each name: what follows the axis would go over to an element that is called the same. Letter case
// counts.

// Whether an additional axis or grade line has that name, also one that not all sections meet.
bool HasAdditionalLine(const SectionedRoute& route, std::string_view name);
// Whether an element has it, drawn or calculated, in a section or a characteristic profile.
bool HasElement(const SectionedRoute& route, std::string_view name);
