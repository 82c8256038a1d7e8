#pragma once

class c_RuRdRoadObject;

// An edge of the asphalt that the user has bound to an additional axis stays there when the road moves, and
// its lane gets wider or narrower. Names each such line on the command line. To be called after an edit of the
// road's axis, before the sections follow that.
void TellOfLinesLeftBehind(const c_RuRdRoadObject& road);

// Ground that was measured along the axis stays as well, and the longitudinal profile goes on showing it.
// Says how far it lies beside the axis, after an edit that has changed that by metres.
void TellOfGroundLeftBehind(const c_RuRdRoadObject& road);
