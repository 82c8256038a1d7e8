#pragma once

class c_RuMnPrElemPoint;
class c_RuMnPrElementArray;
struct c_RuMnPrElemTipId;

// For a carriageway whose edge has moved onto a grade line. Each point that has no height of its own, as the
// crown and such an edge have, is put on the straight between its neighbours that have. Those outside all of
// these go on as they fell.
void TiltLanes(c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& surface);
// Whether a point has been put there.
bool IsTilted(const c_RuMnPrElemPoint& point);
