#pragma once

// Angles are radians. Directions run counter-clockwise from the x axis.

// Direction of a vector, in [0, 2 pi); 0 for one without length.
double GetVectorAngle(double dy, double dx);

// The direction halfway between two, in (-pi, pi].
double GetMeanAngle(double a1, double a2);

// The turn counter-clockwise from one direction to another, in [0, 2 pi]; a whole turn stays one.
double GetAngleDifference(double from, double to);

// Inclination of a grade.
double PercentToAngle(double grade);
double PerMilleToAngle(double grade);

// The direction for a text along a line, so that it can be read from below or from the right. Takes
// [0, 2 pi), gives (-pi / 2, pi / 2].
double GetReadableTextAngle(double angle);
