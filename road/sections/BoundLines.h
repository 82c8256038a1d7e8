#pragma once

#include <functional>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
class SectionedRoute;
struct c_RuMnDodatnaOsElementPoint;

// Of several lines to which the user has bound a point, the one that he bound last holds wherever a section
// meets it. Elsewhere the one before does.

using IsLineMet = std::function<bool(const c_RuMnDodatnaOsElementPoint&)>;

// Whether the point follows that line in a section that meets it. `isMet` says which others this meets.
bool IsFollowed(const SectionedRoute& route, const c_RuMnDodatnaOsElementPoint& bound,
                const IsLineMet& isMet);
// Whether it did so when the section was last calculated.
bool IsFollowedIn(const c_RuMnPrProfilDef& section, const c_RuMnDodatnaOsElementPoint& bound);

// Tells which lines hold the point that was bound last beyond the ends of its new one, and where it jumps
// from one to the other.
void TellOfFormerLines(const c_RuMnDesignObject& object);
// Tells which grade line holds the height of a point that has just been bound to an axis. Farther out the
// road falls less to it.
void TellOfHeightThatStays(const c_RuMnDesignObject& object);
