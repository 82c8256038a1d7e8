#pragma once

#include <cstdint>
#include <optional>

class TrackSide;
enum class DataType : std::uint32_t;
struct MarkedObjects;
struct TrackGeometry;

// Puts the existing tracks and the poles into a section, each measured against the nearest of its designed
// tracks. Without a block for them in the settings, existing tracks are left out.
void BuildMarkedPointObjects(const TrackSide& section, const MarkedObjects& marked);

// One of DataType::TrackShift to PoleDistance, for the existing track and the pole nearest to a designed
// track. None when there is no such thing.
std::optional<double> MeasureExisting(DataType type, const MarkedObjects& marked, const TrackGeometry& track);
