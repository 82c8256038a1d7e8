#pragma once

#include "xsection/points/PointReference.h"

#include <vector>

class c_RuMnPrElemPoint;
class c_RuMnPrElementArray;

// For a carriageway whose edge has moved onto a grade line. Each point that has no height of its own, as the
// crown and such an edge have, is put on the straight between its neighbours that have. Those outside all of
// these go on as they fell. Where a lane beside the carriageway has that edge, only it tilts: the carriageway
// stays. `laneEdges` are the outer edges of such lanes.
void TiltLanes(c_RuMnPrElementArray& elements, const c_RuMnPrElemTipId& surface,
               const std::vector<c_RuMnPrPointReference>& laneEdges);
// Whether a motorway's two lanes meet there. That point hangs on the grade line as the crown of a road does,
// but lies beside the axis, and moves with the edges.
bool IsLaneJoint(const c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& point);
// Whether a point has been put there.
bool IsTilted(const c_RuMnPrElemPoint& point);
