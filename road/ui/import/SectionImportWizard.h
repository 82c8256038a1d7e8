#pragma once

class c_RuRdRoadObject;

// Asks how a text file of surveyed cross sections is written, and reads it.
void ImportSections(c_RuRdRoadObject& road);
// The same, but it expects a field book whose sections the road has already, by name.
void ImportGroundOfNamedSections(c_RuRdRoadObject& road);
