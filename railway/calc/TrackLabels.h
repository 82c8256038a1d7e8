#pragma once

class TrackSide;

// These label a railway's section that is built and calculated. What it lacks gets no label.

// The falls of sub-ballast and formation at the axis, and their heights there.
void AddTamponSlopeLabel(const TrackSide& section);
void AddPlanumSlopeLabel(const TrackSide& section);
void AddPlanumAxisElevation(const TrackSide& section);
void AddTamponAxisElevation(const TrackSide& section);

// The ratios of cut and fill slopes.
void AddSlopeLabels(const TrackSide& section);
void AddDitchBottomElevations(const TrackSide& section);
// From the axis to the formation's edges, the ditches and the ends of the slopes.
void AddDimensions(const TrackSide& section);

// The section's name over the track. A main track leaves that to the neighbours that the section shows, whose
// blocks show their own stations.
void AddTrackNameBlock(const TrackSide& section);
