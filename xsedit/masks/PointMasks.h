#pragma once

#include <cstdint>

class c_FlagList;
class SectionedRoute;
enum class MarkedPoints : std::uint32_t;

// The user picks a drawn cross section, and then switches its points in and out of a list of (element type
// number, point id) by their markers. The list holds for every section of the design object. What he has
// switched stays, however he ends. False when he picked no section.

// One of the lists of the section's design object.
bool EditMarkedPoints(MarkedPoints which);
// A list of the caller's. A section of another object than `owner` is refused, since type numbers mean other
// elements there.
bool EditPointFlags(c_FlagList& flags, const SectionedRoute& owner);

// As the body of a command.
template <MarkedPoints Which>
bool MaskCommand() {
    return EditMarkedPoints(Which);
}
