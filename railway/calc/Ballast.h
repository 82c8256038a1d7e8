#pragma once

class TrackSide;

// Rails, sleeper, the top of the ballast and the mark of the grade height. They need nothing else.
void BuildTrack(const TrackSide& section);
// The ballast's slopes down to the formation, which must have been calculated, and the heights of its edges.
void BuildBallastSlopes(const TrackSide& section);
