#pragma once

class c_RuRgRegulacijaObject;

// Both ask for the file. What fails is told to the user, and changes neither a file nor the river.

// Names the sections that the file doesn't show as they were designed.
void ExportHecRasGeo(c_RuRgRegulacijaObject& river);
// The levels show when profile and sections are next drawn.
void ImportHecRasWaterEl(c_RuRgRegulacijaObject& river);
