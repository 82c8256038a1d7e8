#pragma once

#include <string>

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// The blocks along the axis. They are drawn into the picture that is current; a kind whose block can't be had
// is left out, and nothing is said.

// At each full 100 m of the stations that the user sees, but not at 0.
void DrawOsKilometri(const c_RuMnDesignObject& object, const std::string& hectometreLayer,
                     const std::string& kilometreLayer);

// Where transitions and arcs begin and end: the point's name and station, and what lies before and after it.
void DrawOsStacOpisi(const c_RuMnDesignObject& object);

// Each curve's data at its apex.
void DrawOsBloki(const c_RuMnDesignObject& object, const std::string& layer);

// The breaks of the grade line, with the grades that meet there.
void DrawOsBlokiPolozaji(const c_RuRdRoadObject& road, const std::string& layer);

// The labels that the user has put along the axis, each on its own layer behind the prefix.
void DrawOsBlockObjects(const c_RuMnDesignObject& object, const std::string& prefix);
