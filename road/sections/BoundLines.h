#pragma once

class c_RuMnDesignObject;
struct c_RuMnDodatnaOsElementPoint;

// Whether the point follows that additional axis or grade line at a station, where the user has bound it to
// several lines. The one that he bound last holds where it runs. When an axis runs along more than half of a
// former one, and begins and ends at the same edge, it is that one laid anew, and holds beyond its own ends
// too, except where it has begun on the former one. Of two that only overlap, as the tapers of an exit and an
// entry lane, the wider one holds there.
bool IsFollowedAt(const c_RuMnDesignObject& object, const c_RuMnDodatnaOsElementPoint& bound, double stac);

// Tells at which lines bound before a point still stands beside the one to which it was bound last.
void TellOfFormerLines(const c_RuMnDesignObject& object);
