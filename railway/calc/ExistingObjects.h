#pragma once

class TrackSide;
struct MarkedObjects;

// Puts the existing tracks and the poles into a section, each measured against the nearest of its designed
// tracks. Without a block for them in the settings, existing tracks are left out.
void BuildMarkedPointObjects(const TrackSide& section, const MarkedObjects& marked);
