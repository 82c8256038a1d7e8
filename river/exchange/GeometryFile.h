#pragma once

#include "river/exchange/ExportedSection.h"

#include <span>
#include <string>

class c_RuMnDesignObject;

// The river's name in these files, and in those that come back.
std::string HecRasStreamId(const c_RuMnDesignObject& river);

// The content of a HEC-RAS GIS import file (".geo"), in the system's code page: the axis as a stream with one
// reach, and the sections, which are given by rising station.
//
// The water is taken to flow towards station 0. So the reach runs from the end of the axis to its start, and
// each section from what is its right end here, and its left to somebody who looks downstream.
std::string WriteHecRasGeo(const c_RuMnDesignObject& river, std::span<const ExportedSection> sections);
