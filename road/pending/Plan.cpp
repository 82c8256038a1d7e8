/*
 * Gives DrawOs an empty body, so calling it draws nothing.
 */
#include "road/RoadObject.h"

void c_RuRdRoadObject::DrawOs(bool) {}
