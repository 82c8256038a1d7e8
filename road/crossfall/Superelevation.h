#pragma once

class c_PolyLine2d;

// The least cross-fall that drains a carriageway, and the most that a curve is given. Percent.
inline constexpr double LeastCrossFall = 2.5;
inline constexpr double GreatestCrossFall = 7;

// The share of the centrifugal force that the cross-fall takes at a design speed in km/h. Above 120 km/h it
// is so large that nearly every curve gets the greatest cross-fall.
double CalcFaktorHitrosti(double speed);

// The cross-fall that an arc needs, in percent between the two limits. The least for a curve without radius.
double CalcPrecniSklon(double speed, double radius);

// Appends (distance, value) of a run that is flat at both ends and rises from 0 to the value, or falls from
// it to 0. Gives the number of points: none without a length.
int CalcPrehodPolyline(double value, double length, bool rising, c_PolyLine2d& points);
