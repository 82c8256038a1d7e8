#pragma once

class c_RuRdRoadObject;

// Asks for the two edges of the carriageway, a line across it from which the crossing is set off, and the
// sizes of the stripes, which the road remembers; then draws it. One on which no stripe fits isn't kept.
void AddPrehod(c_RuRdRoadObject& road);
// The one nearest to a picked point.
void DeletePrehod(c_RuRdRoadObject& road);
