#pragma once

#include "railway/calc/TrackFinder.h"

// Joins the parts of one track, each by station, that were found separately: those before and behind a
// stretch where it wasn't measured, as in a tunnel, and those of surveys at different times.
std::vector<std::vector<TrackPlace>> JoinTracks(std::vector<std::vector<TrackPlace>> tracks);
