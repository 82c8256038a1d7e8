#include "road/ui/points/DistancePointsWindow.h"

// There is no window yet that could show the road.
void UpdateDistancePointsDialog(const c_RuRdRoadObject&) {}
